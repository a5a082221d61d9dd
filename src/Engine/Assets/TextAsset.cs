using System.Text;

namespace Engine;

/// <summary>A text or binary asset.</summary>
public sealed class TextAsset : EngineObject, IPackedAsset<TextAsset>
{
    string? text;

    public byte[] Bytes { get; init; } = [];

    /// <summary>Gets the content as UTF-8 text, without a byte order mark.</summary>
    public string Text => text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith("\uFEFF"u8) ? Bytes.AsSpan(3) : Bytes);

    static string IPackedAsset<TextAsset>.Kind => "text";
    static TextAsset IPackedAsset<TextAsset>.Read(AssetData data) => new() { Bytes = data.Bytes.ToArray() };
}

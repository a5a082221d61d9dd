/*
 * Converts a font to and from the binary form of a packed "font" asset. Write and Read must go
 * through the same fields in the same order, because nothing in the data identifies them: the
 * font's metrics and part count, then each part's numbers followed by the length and bytes of its
 * font file.
 */
using System.Text;
using Engine;

namespace WidgetKit;

public sealed partial class KitFont : IPackedAsset<KitFont>
{
    static string IPackedAsset<KitFont>.Kind => "font";
    static KitFont IPackedAsset<KitFont>.Read(AssetData data) => Read(data.Name, data.Bytes);

    /// <summary>A typeface in the font, with its relative size and vertical offset.</summary>
    public readonly record struct Part(byte[] File, int Index, float Scale, float Raise);

    public static byte[] Write(int size, float ascent, float lineHeight, IReadOnlyCollection<Part> parts)
    {
        using var memory = new MemoryStream();
        using var w = new BinaryWriter(memory, Encoding.UTF8);
        w.Write(size);
        w.Write(ascent);
        w.Write(lineHeight);
        w.Write(parts.Count);
        foreach (var part in parts)
        {
            w.Write(part.Index);
            w.Write(part.Scale);
            w.Write(part.Raise);
            w.Write(part.File.Length);
            w.Write(part.File);
        }
        return memory.ToArray();
    }

    public static KitFont Read(string name, ReadOnlyMemory<byte> data)
    {
        using var r = new BinaryReader(new MemoryReader(data), Encoding.UTF8);
        var size = r.ReadInt32();
        float ascent = r.ReadSingle(), lineHeight = r.ReadSingle();
        // A count of 0 or less gives an empty array, which the KitFont constructor rejects with an
        // exception. At most 16 parts are read.
        var faces = new FontFace[Math.Clamp(r.ReadInt32(), 0, 16)];
        float[] scale = new float[faces.Length], raise = new float[faces.Length];
        for (var i = 0; i < faces.Length; i++)
        {
            var index = r.ReadInt32();
            (scale[i], raise[i]) = (r.ReadSingle(), r.ReadSingle());
            var length = r.ReadInt32();
            faces[i] = FontFace.Shared(data.Span.Slice((int)r.BaseStream.Position, length), index);
            // Slicing does not move the reader, so it has to skip the file's bytes to reach the
            // next part.
            r.BaseStream.Position += length;
        }
        return new KitFont(faces) { Name = name, Size = size, Ascent = ascent, LineHeight = lineHeight, Scale = scale, Raise = raise };
    }
}

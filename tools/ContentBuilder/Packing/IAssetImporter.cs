using System.Reflection;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Turns source files of some kind into packed assets. Every class of this program that implements it takes part, by its
/// extensions; the longest match wins (".atlas.json" before ".json").
/// </summary>
public interface IAssetImporter
{
    IReadOnlyList<string> Extensions { get; }

    /// <summary>Changes when the results would, though the source did not. By default that is all code here and below.</summary>
    string Version => CodeVersion.Of(typeof(CodeVersion), typeof(Engine.EngineObject), typeof(WidgetKit.Widget));

    /// <summary>May run on any thread. Throws a <see cref="ContentException"/> for a faulty source.</summary>
    void Import(SourceAsset source);
}

/// <summary>
/// Makes source files out of whole folders that aren't packed file by file. The results go on like files that lay in the content
/// folder under these paths.
/// </summary>
public interface IContentProducer
{
    string Name => GetType().FullName!;

    /// <summary>Whether only few of its kind fit into a small machine's memory at once.</summary>
    bool IsLarge => false;

    /// <summary>Folders below the content folder that it reads. What lies in the first one is packed by nobody else.</summary>
    IReadOnlyList<string> Folders { get; }

    /// <summary>Changes when the results would, though no file did. By default that is all code here and below.</summary>
    string Version => CodeVersion.Of(typeof(CodeVersion), typeof(Engine.EngineObject), typeof(WidgetKit.Widget));

    IEnumerable<(string Path, byte[] Bytes)> Produce(string content);
}

/// <summary>Says which sources some code was built from: the same in each folder, and in debug and release builds.</summary>
public static class CodeVersion
{
    public static string Of(params ReadOnlySpan<Type> inAssemblies)
    {
        var all = "";
        foreach (var type in inAssemblies) all += type.Assembly.GetType("SourceVersion")!.GetMethod("Get", BindingFlags.Static | BindingFlags.NonPublic)!.Invoke(null, null);
        return all;
    }
}

/// <summary>A fault in a source, with its place: one clear line for whoever wrote it.</summary>
public sealed class ContentException(string message) : Exception(message);

/// <summary>One source file on its way into a bundle.</summary>
public sealed class SourceAsset(string path, string folder, string name, byte[] bytes)
{
    internal readonly List<PackedAsset> Packed = [];
    internal readonly SortedSet<string> References = new(StringComparer.Ordinal);
    internal readonly List<(string Relative, byte[] Hash)> Beside = [];

    /// <summary>Below the content folder, for messages.</summary>
    public string Path => path;
    /// <summary>The file's name without extension: what its asset is called.</summary>
    public string Name => name;
    public byte[] Bytes => bytes;

    /// <summary>Another file that this one names, relative to it. Changes of it count from now on.</summary>
    public byte[] ReadBeside(string relative)
    {
        var file = System.IO.Path.GetFullPath(System.IO.Path.Combine(folder, relative));
        if (!File.Exists(file)) throw new ContentException($"{path}: the file {relative} does not exist");
        var data = File.ReadAllBytes(file);
        Beside.Add((relative, System.Security.Cryptography.SHA256.HashData(data)));
        return data;
    }

    /// <summary>Adds an asset of a kind that <see cref="IPackedAsset{T}"/> types read, under this file's name or another.</summary>
    public void Add(string kind, ReadOnlySpan<byte> data, string? assetName = null) => Packed.Add(PackedAsset.Pack(assetName ?? name, kind, data));

    /// <summary>Says that an asset names something in another bundle.</summary>
    public void Refer(string bundle) => References.Add(bundle);

    public ContentException Fault(string what) => new($"{path}: {what}");
}

using System.Reflection;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Converts one type of source file into packed assets. All classes in this program that implement this interface are used automatically. If several
/// match a file, the longest extension wins (".atlas.json" before ".json").
/// </summary>
public interface IAssetImporter
{
    IReadOnlyList<string> Extensions { get; }

    /// <summary>
    /// A version that changes whenever the importer's output could change for the same source. By default it covers the code of this program, the
    /// engine and the UI toolkit.
    /// </summary>
    string Version => CodeVersion.Of(typeof(CodeVersion), typeof(Engine.EngineObject), typeof(WidgetKit.Widget));

    /// <summary>Imports one file. Can be called on any thread. Throws a <see cref="ContentException"/> if there is an error in the source.</summary>
    void Import(SourceAsset source);
}

/// <summary>
/// Creates source files from code, or from whole folders that are not packed file by file. The results are then imported as if they were files in the
/// content folder.
/// </summary>
public interface IContentProducer
{
    string Name => GetType().FullName!;

    /// <summary>Whether this producer needs a lot of memory. Only a few of these run at once.</summary>
    bool IsLarge => false;

    /// <summary>The folders that the producer reads, relative to the content folder. The files in the first folder are not packed individually.</summary>
    IReadOnlyList<string> Folders { get; }

    /// <summary>
    /// A version that changes whenever the output could change for the same files. By default it covers the code of this program, the engine and the
    /// UI toolkit.
    /// </summary>
    string Version => CodeVersion.Of(typeof(CodeVersion), typeof(Engine.EngineObject), typeof(WidgetKit.Widget));

    IEnumerable<(string Path, byte[] Bytes)> Produce(string content);
}

/// <summary>Identifies the source code that assemblies were built from. The version is the same for every checkout, and in debug and release builds.</summary>
public static class CodeVersion
{
    public static string Of(params ReadOnlySpan<Type> inAssemblies)
    {
        var all = "";
        foreach (var type in inAssemblies) all += type.Assembly.GetType("SourceVersion")!.GetMethod("Get", BindingFlags.Static | BindingFlags.NonPublic)!.Invoke(null, null);
        return all;
    }
}

/// <summary>An error in a source file. The message says where it is and is shown to the author of the file.</summary>
public sealed class ContentException(string message) : Exception(message);

/// <summary>A source file that is being imported.</summary>
public sealed class SourceAsset(string path, string folder, string name, byte[] bytes)
{
    internal readonly List<PackedAsset> Packed = [];
    internal readonly SortedSet<string> References = new(StringComparer.Ordinal);
    internal readonly List<(string Relative, byte[] Hash)> Beside = [];

    /// <summary>The path relative to the content folder, for error messages.</summary>
    public string Path => path;
    /// <summary>The file name without its extension, which is the default name of the asset.</summary>
    public string Name => name;
    public byte[] Bytes => bytes;

    /// <summary>Reads another file that the source refers to, by its relative path. The source is imported again whenever that file changes.</summary>
    public byte[] ReadBeside(string relative)
    {
        var file = System.IO.Path.GetFullPath(System.IO.Path.Combine(folder, relative));
        if (!File.Exists(file)) throw new ContentException($"{path}: the file {relative} does not exist");
        var data = File.ReadAllBytes(file);
        Beside.Add((relative, System.Security.Cryptography.SHA256.HashData(data)));
        return data;
    }

    /// <summary>Adds an asset. It has the name of the source file unless another one is given.</summary>
    /// <param name="kind">The type of the asset, as defined by its <see cref="IPackedAsset{T}"/> class.</param>
    public void Add(string kind, ReadOnlySpan<byte> data, string? assetName = null) => Packed.Add(PackedAsset.Pack(assetName ?? name, kind, data));

    /// <summary>Adds a reference to another bundle, which is then loaded together with this one.</summary>
    public void Refer(string bundle) => References.Add(bundle);

    public ContentException Fault(string what) => new($"{path}: {what}");
}

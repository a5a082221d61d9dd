using Engine;

namespace LuaFramework;

/// <summary>Finds scripts by name, either in the script bundles or as files in search paths such as "scripts/?.lua".</summary>
public abstract class LuaFileLoader
{
    /// <summary>The scripts, keyed by bundle prefix and file name in lower case, such as "lua_system_krmain.lua".</summary>
    readonly Dictionary<string, byte[]> scripts = [];
    readonly List<string> searchPaths = [];

    public bool BundleMode { get; protected set; }

    public IReadOnlyList<string> SearchPaths => searchPaths;

    public void AddSearchPath(string path) => searchPaths.Add(path.Contains('?') ? path : path.TrimEnd('/') + "/?.lua");

    /// <summary>Adds the scripts of a bundle. They replace existing scripts with the same key.</summary>
    public void AddScripts(string bundleName, IEnumerable<TextAsset> texts)
    {
        var prefix = bundleName.Replace(".assetbundle", "");
        foreach (var text in texts)
            scripts[prefix + text.Name.ToLowerInvariant()] = text.Bytes;
    }

    public virtual byte[]? ReadFile(string fileName) => BundleMode ? ReadScript(fileName) : ReadSearched(fileName);

    byte[] ReadScript(string fileName)
    {
        var key = KeyOf(fileName);
        return scripts.TryGetValue(key, out var text)
            ? text
            : throw new KeyNotFoundException($"Cannot find the script '{fileName}' ({key}) in the script bundles.");
    }

    /// <summary>Returns the key of a script. For example, the script a/b/c.lua is in the bundle lua_a_b and has the key "lua_a_bc.lua".</summary>
    static string KeyOf(string fileName)
    {
        var name = fileName.Replace('\\', '/').ToLowerInvariant();
        var slash = name.LastIndexOf('/');
        var key = slash > 0 ? "lua_" + name[..slash].Replace('/', '_') + name[(slash + 1)..] : "lua" + name;
        return key.EndsWith(".lua") ? key : key + ".lua";
    }

    byte[]? ReadSearched(string fileName)
    {
        var bare = fileName.EndsWith(".lua") ? fileName[..^4] : fileName;
        if (Path.IsPathRooted(fileName))
            return ReadIfThere(bare + ".lua");
        return searchPaths.Select(path => ReadIfThere(path.Replace("?", bare))).FirstOrDefault(text => text != null);
    }

    protected static byte[]? ReadIfThere(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;
}

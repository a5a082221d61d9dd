using System.Text;
using ContentBuilder.Tables;
using Engine;

/// <summary>The scripts of the content folder, with the same names as in their bundles but not packed.</summary>
static class ScriptFiles
{
    public static readonly string Folder = FindFolder();

    /// <summary>
    /// Returns the scripts with the names of their bundles. The folder a/b becomes the bundle lua_a_b. The tables for scripts are included, but are
    /// empty.
    /// </summary>
    public static IEnumerable<(string bundle, TextAsset text)> All() =>
        FromFolder().Append(("lua_system_kr.assetbundle", Text("Tables.lua", Encoding.UTF8.GetBytes(ScriptTables.Write(new Dictionary<string, string>())))));

    static IEnumerable<(string bundle, TextAsset text)> FromFolder() =>
        from path in Directory.EnumerateFiles(Folder, "*.lua", SearchOption.AllDirectories).Order()
        let folder = Path.GetRelativePath(Folder, Path.GetDirectoryName(path)!).Replace(Path.DirectorySeparatorChar, '_')
        select ($"lua_{folder.ToLowerInvariant()}.assetbundle", Text(Path.GetFileName(path), File.ReadAllBytes(path)));

    public static TextAsset Text(string name, byte[] bytes) => new() { Name = name, Bytes = bytes };

    static string FindFolder()
    {
        var folder = AppContext.BaseDirectory;
        while (folder != null && !Directory.Exists(Path.Combine(folder, "content", "scripts")))
            folder = Path.GetDirectoryName(folder);
        return Path.Combine(folder ?? throw new DirectoryNotFoundException("content/scripts"), "content", "scripts");
    }
}

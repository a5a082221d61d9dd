namespace ContentBuilder;

/// <summary>Where a source file is packed: into a bundle under an asset name, or copied unchanged.</summary>
public readonly record struct Destination(string Bundle, string? AssetPath, string? PlainFile)
{
    /// <summary>
    /// Returns the destination of a source file. "plain/x" is copied to "x". "builtin/a/B.json" becomes the asset "a/B" of the built-in assets.
    /// "scripts/a/b/c.lua" is added to the script bundle of its folder. Every other file becomes a bundle of its own at the same path, in lower case
    /// except for the top folder. Files that differ only in their extension share a bundle. A folder "x.bundle/" becomes one bundle "x" with
    /// everything in it.
    /// </summary>
    public static Destination Of(string path)
    {
        var parts = path.Split('/');
        if (parts.Length < 2) throw new ContentException($"{path}: files must be in a folder for their kind. See content/README.md");
        switch (parts[0])
        {
            case "plain": return new Destination("", null, string.Join('/', parts[1..]));
            case "builtin": return new Destination(Engine.BuiltIn.BundleId, string.Join('/', parts[1..]), null);
            case "scripts": return new Destination(ScriptBundles.BundleOf(parts[1..^1]), parts[^1], null);
        }
        var whole = Array.FindIndex(parts, static p => p.EndsWith(".bundle", StringComparison.Ordinal));
        var segments = whole < 0 ? parts : parts[..(whole + 1)];
        var last = whole < 0 ? Importers.Stem(segments[^1]) : segments[^1][..^".bundle".Length];
        return new Destination(string.Join('/', [segments[0], .. segments[1..^1].Append(last).Select(static s => s.ToLowerInvariant())]), parts[^1], null);
    }
}

/// <summary>The script bundles. Each folder of scripts is one bundle, and a list file contains all their names.</summary>
public static class ScriptBundles
{
    public const string ListName = "LuaAssetBundleList.txt", Folder = "LuaBundle";

    public static string BundleOf(IEnumerable<string> folders) => $"{Folder}/{string.Join('_', folders.Prepend("lua")).ToLowerInvariant()}";

    /// <summary>Returns the content of the list file, with one bundle name per line.</summary>
    public static string List(string content)
    {
        var root = Path.Combine(content, "scripts");
        var names = !Directory.Exists(root) ? [] : Directory.EnumerateFiles(root, "*.lua", SearchOption.AllDirectories)
            .Select(f => Path.GetRelativePath(root, Path.GetDirectoryName(f)!).Replace('\\', '/'))
            .Select(static f => BundleOf(f == "." ? [] : f.Split('/'))[(Folder.Length + 1)..] + Engine.BundleFormat.Extension);
        return string.Concat(names.Distinct().Order(StringComparer.Ordinal).Select(static n => n + "\n"));
    }
}

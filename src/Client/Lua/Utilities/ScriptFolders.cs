using Engine;

namespace LuaFramework;

/// <summary>
/// The folders that scripts may reach: the game's saved data with its patches, its cache, and the system's temporary files.
/// What counts is where a path really leads, after ".." and links.
/// </summary>
public static class ScriptFolders
{
    static string[] Writable => [Folders.Persistent, Folders.Cache, Path.GetTempPath()];

    /// <summary>Whether scripts may change what lies there: inside one of the folders, never a folder itself.</summary>
    public static bool MayWrite(string path)
    {
        var folders = Resolved(Writable);
        return !string.IsNullOrEmpty(path) && Resolve(path) is { } target &&
            folders.Any(folder => Holds(folder, target)) && !folders.Any(folder => folder == target || Holds(target, folder));
    }

    /// <summary>The packaged content can be read too.</summary>
    public static bool MayRead(string path) =>
        !string.IsNullOrEmpty(path) && Resolve(path) is { } target &&
        Resolved([.. Writable, Folders.StreamingAssets, Folders.Data]).Any(folder => folder == target || Holds(folder, target));

    static string[] Resolved(IEnumerable<string> folders) =>
        [.. folders.Where(folder => folder.Length > 0).Select(Resolve).OfType<string>()];

    static bool Holds(string folder, string path) => path.StartsWith(folder.TrimEnd('/') + "/", StringComparison.Ordinal);

    /// <summary>The path without links, "." and "..": parts that don't exist yet stay as they are.</summary>
    static string? Resolve(string path)
    {
        const int mostLinks = 40;
        var rest = new Stack<string>(Parts(Path.GetFullPath(path)).Reverse());
        var at = "/";
        for (var links = 0; rest.TryPop(out var part);)
        {
            if (part is "." or "..")
            {
                at = part == "." ? at : Path.GetDirectoryName(at) ?? "/";
                continue;
            }
            var next = Path.Combine(at, part);
            if (new FileInfo(next).LinkTarget is not { } target)
            {
                at = next;
                continue;
            }
            if (++links > mostLinks)
                return null;
            if (Path.IsPathRooted(target))
                at = "/";
            foreach (var targetPart in Parts(target).Reverse())
                rest.Push(targetPart);
        }
        return at;
    }

    static string[] Parts(string path) => path.Replace('\\', '/').Split('/', StringSplitOptions.RemoveEmptyEntries);
}

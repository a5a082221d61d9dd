using Engine;

namespace LuaFramework;

/// <summary>
/// The folders that scripts can access: the game's saved data including patches, its cache, and a folder for temporary files. The player's secrets
/// and settings are also in the folder of saved data, but scripts cannot access them. Paths are checked after resolving ".." and links.
/// </summary>
public static class ScriptFolders
{
    /// <summary>The prefixes of the files in the folder of saved data that scripts cannot access. Copies of these files have additional extensions.</summary>
    static readonly string[] closed = ["preferences.", "secrets.", "Platform."];

    public static string Temporary => Path.Combine(Path.GetTempPath(), App.Identifier + "-scripts");

    static string[] Writable => [Folders.Persistent, Folders.Cache, Temporary];

    /// <summary>Whether scripts can write to a path. It must be inside one of the writable folders, and cannot be such a folder itself.</summary>
    public static bool MayWrite(string path)
    {
        var folders = Resolved(Writable);
        return !string.IsNullOrEmpty(path) && Resolve(path) is { } target && !IsClosed(target) &&
            folders.Any(folder => Holds(folder, target)) && !folders.Any(folder => folder == target || Holds(target, folder));
    }

    /// <summary>Whether scripts can read a path. This includes the packaged content.</summary>
    public static bool MayRead(string path) =>
        !string.IsNullOrEmpty(path) && Resolve(path) is { } target && !IsClosed(target) &&
        Resolved([.. Writable, Folders.StreamingAssets, Folders.Data]).Any(folder => folder == target || Holds(folder, target));

    /// <summary>Whether scripts can copy a folder with everything in it. The folder of saved data and its parents are excluded.</summary>
    public static bool MayReadAll(string path) =>
        MayRead(path) && Resolve(path) is { } target && Resolve(Folders.Persistent) is { } saved && saved != target && !Holds(target, saved);

    static bool IsClosed(string path) =>
        Path.GetDirectoryName(path) == Resolve(Folders.Persistent) &&
        Array.Exists(closed, start => Path.GetFileName(path).StartsWith(start, StringComparison.OrdinalIgnoreCase));

    static string[] Resolved(IEnumerable<string> folders) =>
        [.. folders.Where(folder => folder.Length > 0).Select(Resolve).OfType<string>()];

    static bool Holds(string folder, string path) => path.StartsWith(folder.TrimEnd('/') + "/", StringComparison.Ordinal);

    /// <summary>Resolves links, "." and ".." in a path. Parts that do not exist are kept. Returns null if there are too many links.</summary>
    static string? Resolve(string path)
    {
        const int maxLinks = 40;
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
            if (++links > maxLinks)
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

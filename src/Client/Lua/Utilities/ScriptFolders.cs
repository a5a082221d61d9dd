using Engine;

namespace LuaFramework;

/// <summary>
/// The folders that scripts may reach: the game's saved data with its patches, its cache, and temporary files of their own. The player's
/// secrets and settings lie there too, and stay out of reach. What counts is where a path really leads, after ".." and links.
/// </summary>
public static class ScriptFolders
{
    /// <summary>How the names of those begin, in the folder of saved data; copies of them have further endings.</summary>
    static readonly string[] closed = ["preferences.", "secrets.", "Platform."];

    public static string Temporary => Path.Combine(Path.GetTempPath(), App.Identifier + "-scripts");

    static string[] Writable => [Folders.Persistent, Folders.Cache, Temporary];

    /// <summary>Whether scripts may change what lies there: inside one of the folders, never a folder itself.</summary>
    public static bool MayWrite(string path)
    {
        var folders = Resolved(Writable);
        return !string.IsNullOrEmpty(path) && Resolve(path) is { } target && !IsClosed(target) &&
            folders.Any(folder => Holds(folder, target)) && !folders.Any(folder => folder == target || Holds(target, folder));
    }

    /// <summary>The packaged content can be read too.</summary>
    public static bool MayRead(string path) =>
        !string.IsNullOrEmpty(path) && Resolve(path) is { } target && !IsClosed(target) &&
        Resolved([.. Writable, Folders.StreamingAssets, Folders.Data]).Any(folder => folder == target || Holds(folder, target));

    /// <summary>Whether scripts may copy all that lies there.</summary>
    public static bool MayReadAll(string path) =>
        MayRead(path) && Resolve(path) is { } target && Resolve(Folders.Persistent) is { } saved && saved != target && !Holds(target, saved);

    static bool IsClosed(string path) =>
        Path.GetDirectoryName(path) == Resolve(Folders.Persistent) &&
        Array.Exists(closed, start => Path.GetFileName(path).StartsWith(start, StringComparison.OrdinalIgnoreCase));

    static string[] Resolved(IEnumerable<string> folders) =>
        [.. folders.Where(folder => folder.Length > 0).Select(Resolve).OfType<string>()];

    static bool Holds(string folder, string path) => path.StartsWith(folder.TrimEnd('/') + "/", StringComparison.Ordinal);

    /// <summary>The path without links, "." and "..": parts that don't exist yet stay as they are.</summary>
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

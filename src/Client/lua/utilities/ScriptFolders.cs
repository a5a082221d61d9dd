using Engine;

namespace LuaFramework;

/// <summary>
/// The folders that scripts may reach: the game's saved data with its patches, its cache, and the system's temporary files.
/// What counts is where a path really leads, after ".." and links.
/// </summary>
public static class ScriptFolders
{
    private static string[] Writable => [Folders.Persistent, Folders.Cache, Path.GetTempPath()];

    /// <summary>Whether scripts may change what lies there: inside one of the folders, never a folder itself.</summary>
    public static bool CanWrite(string path) => Check(path, Writable);

    /// <summary>The packaged content can be looked at too.</summary>
    public static bool CanRead(string path) => Check(path, [.. Writable, Folders.StreamingAssets]);

    private static bool Check(string path, string[] folders)
    {
        string[] real = [.. folders.Where(folder => folder.Length > 0).Select(Resolve).OfType<string>()];
        if (!string.IsNullOrEmpty(path) && Resolve(path) is { } target &&
            real.Any(folder => Holds(folder, target)) && !real.Any(folder => folder == target || Holds(target, folder)))
            return true;
        Log.Error($"A script asked for '{path}', which lies outside the game's folders.");
        return false;
    }

    private static bool Holds(string folder, string path) => path.StartsWith(folder.TrimEnd('/') + "/", StringComparison.Ordinal);

    /// <summary>The path without links, "." and "..": parts that don't exist yet stay as they are.</summary>
    private static string? Resolve(string path)
    {
        const int mostLinks = 40;
        var rest = new Stack<string>(Parts(Path.GetFullPath(path)).Reverse());
        string at = "/";
        for (int links = 0; rest.TryPop(out string? part);)
        {
            if (part is "." or "..")
            {
                at = part == "." ? at : Path.GetDirectoryName(at) ?? "/";
                continue;
            }
            string next = Path.Combine(at, part);
            if (new FileInfo(next).LinkTarget is not { } target)
            {
                at = next;
                continue;
            }
            if (++links > mostLinks)
                return null;
            if (Path.IsPathRooted(target))
                at = "/";
            foreach (string targetPart in Parts(target).Reverse())
                rest.Push(targetPart);
        }
        return at;
    }

    private static string[] Parts(string path) => path.Replace('\\', '/').Split('/', StringSplitOptions.RemoveEmptyEntries);
}

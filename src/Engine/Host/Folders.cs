namespace Engine;

/// <summary>The folders that the game uses. Paths use "/" and do not end with a separator. They can be read on any thread.</summary>
public static class Folders
{
    /// <summary>The folder of the executable.</summary>
    public static string Data { get; internal set; } = Clean(AppContext.BaseDirectory);
    /// <summary>The folder of the packaged, read-only content.</summary>
    public static string StreamingAssets { get; internal set; } = FindContent();
    /// <summary>The folder for data that is kept on this machine, such as settings and patches.</summary>
    public static string Persistent { get; internal set; } = "";
    /// <summary>The folder for data that may be deleted at any time.</summary>
    public static string Cache { get; internal set; } = "";
    /// <summary>Whether files written to these folders are kept after this run.</summary>
    public static bool AreLasting { get; private set; }
    /// <summary>The folder for the player's screenshots. It is created when the first one is saved.</summary>
    public static string Pictures { get; private set; } = "";

    /// <summary>Uses the user's own folders. Returns false if they are not writable, and gives the reason.</summary>
    internal static bool TryUseHome(out string why)
    {
        var home = $"{Clean(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify))}/{App.Identifier}";
        try
        {
            Use(home, home + "/Cache");
            if (Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } own)
                Pictures = $"{Clean(own)}/{App.Title}";
            File.Create($"{home}/.writable", 1, FileOptions.DeleteOnClose).Dispose();
            why = "";
            return AreLasting = true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            why = $"Cannot write to {home}: {e.Message}";
            return false;
        }
    }

    internal static void Use(string persistent, string cache)
    {
        Directory.CreateDirectory(Persistent = Clean(persistent));
        Directory.CreateDirectory(Cache = Clean(cache));
        Pictures = Persistent + "/Pictures";
        AreLasting = false;
    }

    internal static string Clean(string path) => path.Replace('\\', '/').TrimEnd('/');

    /// <summary>
    /// Finds the content beside the executable, where it is after publishing, or in the output folder of the content builder in a source tree.
    /// </summary>
    static string FindContent()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside)) return Clean(beside);
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (at.GetFiles("*.slnx").Length > 0) return Clean(Path.Combine(at.FullName, ".cache", "content"));
        return Clean(beside);
    }
}

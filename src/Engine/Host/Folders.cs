namespace Engine;

/// <summary>"/" separates, none at the end. Readable from any thread.</summary>
public static class Folders
{
    /// <summary>The program itself.</summary>
    public static string Data { get; internal set; } = Clean(AppContext.BaseDirectory);
    /// <summary>The packaged content, read-only.</summary>
    public static string StreamingAssets { get; internal set; } = FindContent();
    /// <summary>What stays on this machine: settings, patches.</summary>
    public static string Persistent { get; internal set; } = "";
    /// <summary>What may be deleted at any time.</summary>
    public static string Cache { get; internal set; } = "";
    /// <summary>Whether what is written there outlives this run.</summary>
    public static bool AreLasting { get; private set; }
    /// <summary>Where the player finds the pictures that he took; made with the first of them.</summary>
    public static string Pictures { get; private set; } = "";

    /// <summary>False when nothing can be kept there; <paramref name="why"/> says what is in the way.</summary>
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

    /// <summary>Beside the program once it is published; in a source tree, where the content builder packs.</summary>
    static string FindContent()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside)) return Clean(beside);
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (at.GetFiles("*.slnx").Length > 0) return Clean(Path.Combine(at.FullName, ".cache", "content"));
        return Clean(beside);
    }
}

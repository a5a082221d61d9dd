/*
 * Packs the chosen parts of the content into a temporary folder when Folder is first read, and
 * deletes that folder when the process exits.
 */
using ContentBuilder;

/// <summary>Only what windows need of the content: the rest takes longer to pack.</summary>
internal static class PackedWindows
{
    /// <summary>
    /// Pack runs once, on the first use of Folder. By then Root is set, although it is declared
    /// below.
    /// </summary>
    private static readonly Lazy<string> packed = new(Pack);

    public static readonly string Root = Path.GetDirectoryName(Path.GetDirectoryName(ScriptFiles.Folder))!;
    public static string Folder => packed.Value;

    private static string Pack()
    {
        string folder = Directory.CreateTempSubdirectory("windows-").FullName;
        // The recursive delete removes the links, not the content they point to.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(folder + "/content");
        foreach (string part in (string[])["ui", "builtin", "scripts", "tables"])
            Directory.CreateSymbolicLink($"{folder}/content/{part}", Path.Combine(Root, "content", part));
        // The cache lies outside the temporary folder, so it remains for the next run.
        new Packer(folder + "/content", folder + "/packed", Path.Combine(Root, ".cache", "window-tests")).Pack();
        return folder + "/packed";
    }
}

/// <summary>
/// Replaces a file as a whole: the new content is written beside it and takes its place only when it is complete on the disk.
/// Whatever happens in between, the old or the new file stands there, never half of one.
/// </summary>
public static class SafeFile
{
    const string Beside = ".new";

    /// <summary>The steps of a write, for tests that let one of them fail.</summary>
    internal static Action<string>? Step { get; set; }

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var beside = path + Beside;
        Step?.Invoke("create");
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            file.Write(content[..(content.Length / 2)]);
            Step?.Invoke("write");
            file.Write(content[(content.Length / 2)..]);
            file.Flush(flushToDisk: true);
        }
        Step?.Invoke("replace");
        File.Move(beside, path, overwrite: true);
        Step?.Invoke("done");
    }

    /// <summary>Puts a damaged file aside under a name of its own, so that the next write doesn't destroy what could be saved of it.</summary>
    public static string KeepDamaged(string path)
    {
        for (var i = 1; ; i++)
        {
            var kept = $"{path}.damaged{i}";
            if (File.Exists(kept)) continue;
            File.Move(path, kept);
            return kept;
        }
    }
}

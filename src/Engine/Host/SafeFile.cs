namespace Engine;

/// <summary>Files that are either the old ones or the new ones, whatever happens meanwhile.</summary>
public static class SafeFile
{
    public static void Write(string path, ReadOnlySpan<byte> data)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            file.Write(data);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }

    /// <summary>Puts a damaged file aside, so that nothing is lost and a new one can begin.</summary>
    internal static void PutAside(string path, string why)
    {
        Log.Warning($"{path} is damaged ({why}); it is kept as {path}.damaged and a new one begins.");
        try { File.Move(path, path + ".damaged", overwrite: true); }
        catch (IOException e) { Log.Warning(e.Message); }
    }
}

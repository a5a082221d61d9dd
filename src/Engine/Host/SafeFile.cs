using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>Writes files atomically. If the program is interrupted, a file has either its old or its new content.</summary>
public static class SafeFile
{
    const int TakenOnLinux = 11, TakenOnMac = 35, TakenOnWindows = unchecked((int)0x80070020);

    /// <summary>Called before each step of a write. Tests throw an exception here to simulate a crash.</summary>
    internal static Action<string>? Before { get; set; }

    public static void Write(string path, ReadOnlySpan<byte> data)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = TemporaryPath(path);
        Before?.Invoke("create");
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            Before?.Invoke("write");
            file.Write(data[..(data.Length / 2)]);
            Before?.Invoke("write the rest");
            file.Write(data[(data.Length / 2)..]);
            file.Flush(flushToDisk: true);
        }
        Replace(path);
    }

    /// <summary>
    /// Replaces many files at once. Each one must have been written to its <see cref="TemporaryPath"/>. All of them are first flushed to disk in
    /// parallel, which is ten times as fast as flushing them one by one.
    /// </summary>
    public static void Replace(IReadOnlyCollection<string> paths)
    {
        try
        {
            Parallel.ForEach(paths, static path =>
            {
                using var file = File.OpenHandle(TemporaryPath(path), FileMode.Open, FileAccess.ReadWrite);
                RandomAccess.FlushToDisk(file);
            });
        }
        catch (AggregateException e)
        {
            ExceptionDispatchInfo.Throw(e.InnerExceptions[0]);
        }
        foreach (var path in paths) Replace(path);
    }

    static void Replace(string path)
    {
        Before?.Invoke("replace");
        MoveFolderAway(path);
        File.Move(TemporaryPath(path), path, overwrite: true);
    }

    /// <summary>Moves a folder out of the way if it has the same name as the file.</summary>
    public static void MoveFolderAway(string path)
    {
        if (Directory.Exists(path)) RenameDamaged(path, "it is a folder");
    }

    /// <summary>
    /// Locks a file that several programs may change. Waits for up to half a second if another program holds the lock, which is released by disposing
    /// of the result.
    /// </summary>
    public static IDisposable Lock(string path)
    {
        for (var tries = 1; ; tries++)
        {
            try { return OpenLock(path); }
            catch (IOException) when (tries < 50) { Thread.Sleep(10); }
        }
    }

    /// <summary>Locks a file, or returns null if another program holds the lock. Locks are also released when the program ends.</summary>
    public static IDisposable? TryLock(string path)
    {
        try { return OpenLock(path); }
        catch (IOException e) when (e.HResult is TakenOnLinux or TakenOnMac or TakenOnWindows) { return null; }
    }

    static FileStream OpenLock(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        path += ".lock";
        MoveFolderAway(path);
        return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }

    public static string TemporaryPath(string path) => path + ".new";

    /// <summary>Renames a damaged file so that its content is kept and a new file can be written.</summary>
    public static void RenameDamaged(string path, string why)
    {
        try
        {
            var aside = path + ".damaged";
            for (var i = 2; Path.Exists(aside); i++) aside = $"{path}.damaged{i}";
            Directory.Move(path, aside); // Directory.Move also moves files.
            Log.Warning($"{path} is damaged ({why}). It was renamed to {aside} and will be replaced with a new file.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} is damaged ({why}) and cannot be renamed: {e.Message}");
        }
    }
}

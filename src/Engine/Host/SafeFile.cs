using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>Files that are either the old ones or the new ones, whatever happens meanwhile.</summary>
public static class SafeFile
{
    const int TakenOnLinux = 11, TakenOnMac = 35, TakenOnWindows = unchecked((int)0x80070020);

    /// <summary>Called before each step of a write; a test ends the program there by an exception.</summary>
    internal static Action<string>? Before { get; set; }

    public static void Write(string path, ReadOnlySpan<byte> data)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = Beside(path);
        Before?.Invoke("create");
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            Before?.Invoke("write");
            file.Write(data[..(data.Length / 2)]);
            Before?.Invoke("write the rest");
            file.Write(data[(data.Length / 2)..]);
            file.Flush(flushToDisk: true);
        }
        Settle(path);
    }

    /// <summary>
    /// Many files at once: each was written beside its place (see <see cref="Beside"/>), and all take their places once the disk has
    /// every one of them. Flushed side by side they need a tenth of the time.
    /// </summary>
    public static void Settle(IReadOnlyCollection<string> paths)
    {
        try
        {
            Parallel.ForEach(paths, static path =>
            {
                using var file = File.OpenHandle(Beside(path), FileMode.Open, FileAccess.ReadWrite);
                RandomAccess.FlushToDisk(file);
            });
        }
        catch (AggregateException e)
        {
            ExceptionDispatchInfo.Throw(e.InnerExceptions[0]);
        }
        foreach (var path in paths) Settle(path);
    }

    static void Settle(string path)
    {
        Before?.Invoke("replace");
        MakeRoom(path);
        File.Move(Beside(path), path, overwrite: true);
    }

    /// <summary>A folder where a file belongs counts as a damaged file.</summary>
    public static void MakeRoom(string path)
    {
        if (Directory.Exists(path)) PutAside(path, "it is a folder");
    }

    /// <summary>For files that two programs may change at once: the second one waits until the first disposes of its claim.</summary>
    public static IDisposable Claim(string path)
    {
        for (var tries = 1; ; tries++)
        {
            try { return Lock(path); }
            catch (IOException) when (tries < 50) { Thread.Sleep(10); }
        }
    }

    /// <summary>None while another program has its claim, which ends with that program at the latest.</summary>
    public static IDisposable? TryClaim(string path)
    {
        try { return Lock(path); }
        catch (IOException e) when (e.HResult is TakenOnLinux or TakenOnMac or TakenOnWindows) { return null; }
    }

    static FileStream Lock(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        path += ".lock";
        MakeRoom(path);
        return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }

    public static string Beside(string path) => path + ".new";

    /// <summary>Puts a damaged file aside under a name of its own, so that nothing is lost and a new one can begin.</summary>
    public static void PutAside(string path, string why)
    {
        try
        {
            var aside = path + ".damaged";
            for (var i = 2; Path.Exists(aside); i++) aside = $"{path}.damaged{i}";
            Directory.Move(path, aside); // Files, too.
            Log.Warning($"{path} is damaged ({why}); it is kept as {aside} and a new one begins.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} is damaged ({why}) and can't be put aside: {e.Message}");
        }
    }
}

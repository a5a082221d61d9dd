using System.Collections;
using System.Globalization;
using Engine;
using GCGame;

/// <summary>Downloads one large file at a time, and resumes interrupted downloads.</summary>
public class HttpDownLoad
{
    /// <summary>The results that are passed to the callback.</summary>
    public const int Complete = 1, Incomplete = 3, Unreachable = 10;

    const int Ok = 200, Partial = 206;

    public static HttpDownLoad instance { get; private set; } = new();
    static HttpDownLoad() => GameStatics.EndWithGame(static () => instance = new HttpDownLoad());

    /// <summary>The fraction of the file that is on the disk, from 0 to 1.</summary>
    public float progress { get; private set; }
    public bool isDone { get; private set; }
    public bool isError, isStop;

    /// <summary>Stops the download in the next frame. The part received so far is kept.</summary>
    public void Stop() => isStop = true;

    /// <param name="callBack">Receives one of the results above, and an error message if the server could not be reached.</param>
    public IEnumerator Start(string url, string filePath, Action<int, string>? callBack)
    {
        (progress, isDone, isError, isStop) = (0f, false, false, false);
        using var question = new WebRequest("HEAD", url);
        question.Send();
        yield return question;
        var error = question.Error;
        if (!long.TryParse(question.Header("Content-Length"), NumberStyles.None, CultureInfo.InvariantCulture, out var total) && error.Length == 0)
            error = $"The server did not return the size of {url}";
        if (error.Length > 0)
        {
            Log.Error(error);
            isError = true;
            callBack?.Invoke(Unreachable, error);
            yield break;
        }
        if (Open(filePath, total) is { } file)
        {
            if (file.Length < total) yield return Continue(url, file, total);
            else progress = 1f;
            file.Dispose();
        }
        isDone = progress >= 1f;
        callBack?.Invoke(isDone ? Complete : Incomplete, "");
    }

    FileStream? Open(string path, long total)
    {
        try
        {
            Utils.CheckTargetPath(path, true);
            if (new FileInfo(path) is { Exists: true } present && present.Length > total) present.Delete();
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.Read);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error($"Cannot write {path}: {e.Message}");
            isError = true;
            return null;
        }
    }

    IEnumerator Continue(string url, FileStream file, long total)
    {
        using var answer = new WebRequest("GET", url) { MaxBytes = total };
        answer.SetHeader("Range", string.Create(CultureInfo.InvariantCulture, $"bytes={file.Length}-{total}"));
        answer.Target = new Rest(file, answer);
        answer.Send();
        while (!answer.Done && !isStop)
        {
            yield return Wait.Frame;
            progress = file.Length == total ? 1f : Math.Min((float)file.Length / total, MathF.BitDecrement(1f));
        }
        if (answer.Error.Length == 0) yield break;
        Log.Error(answer.Error);
        isError = true;
    }

    /// <summary>
    /// Appends the received data to the file. If the server sends the whole file instead of the rest, the file is overwritten. Error pages are
    /// ignored.
    /// </summary>
    sealed class Rest(FileStream file, WebRequest answer) : Stream
    {
        bool hasBegun;

        public override void Write(byte[] buffer, int offset, int count)
        {
            if (count == 0 || answer.Status is not (Ok or Partial)) return;
            if (!hasBegun && answer.Status == Ok) file.SetLength(0);
            if (!hasBegun) file.Seek(0, SeekOrigin.End);
            hasBegun = true;
            file.Write(buffer, offset, count);
            file.Flush();
        }

        public override bool CanRead => false;
        public override bool CanSeek => false;
        public override bool CanWrite => true;
        public override long Length => throw new NotSupportedException();
        public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
        public override void Flush() { }
        public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
        public override void SetLength(long value) => throw new NotSupportedException();
    }
}

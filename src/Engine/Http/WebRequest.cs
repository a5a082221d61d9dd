using System.Net.Http.Headers;
using System.Text;

namespace Engine;

/// <summary>
/// A GET, HEAD or POST request. "file://" URLs and plain paths, which are relative to the packaged folder, work like web addresses. The data can be
/// read while it arrives. A request never completes in the frame in which it was sent.
/// </summary>
public sealed class WebRequest(string method, string address, byte[]? body = null) : Operation, IDisposable
{
    static readonly HttpClient client = new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.FromMinutes(5) }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>
    /// How long each frame waits for a running request. Only set in headless runs, whose frames would otherwise pass faster than any server responds.
    /// </summary>
    internal static TimeSpan Patience { get; set; }

    /// <summary>The default size limit in bytes. It is enough for text, lists and single images. Larger downloads set their own.</summary>
    const long DefaultBytes = 16 << 20;

    /// <summary>The minimum speed in bytes per second. Slower downloads count as stalled.</summary>
    const int MinBytesPerSecond = 1024;

    readonly List<(string Name, string Value)> headers = [];
    readonly CancellationTokenSource cancel = new();
    readonly MemoryStream arrived = new();
    readonly Dictionary<string, string> answerHeaders = new(StringComparer.OrdinalIgnoreCase);
    Task<string>? work;
    int sentIn;
    bool ended;
    long received, expected;

    public string Method { get; } = method.ToUpperInvariant();
    public string Address { get; } = address;
    public byte[]? Body { get; } = body;
    /// <summary>The time limit for the whole request. 0 for no limit.</summary>
    public int TimeoutSeconds { get; set; }
    /// <summary>
    /// The time after which a stalled download is cancelled. 0 for no limit. Use it for downloads of any size. It has no effect if <see
    /// cref="TimeoutSeconds"/> is set.
    /// </summary>
    public int SilenceSeconds { get; set; }
    /// <summary>The maximum size of a response from the web. Longer responses are an error.</summary>
    public long MaxBytes { get; set; } = DefaultBytes;
    /// <summary>The stream that receives the data instead of <see cref="Bytes"/>. It is written once per frame.</summary>
    public Stream? Target { get; set; }

    /// <summary>Whether the server responded with a status of 400 or above.</summary>
    public bool HttpError { get; private set; }
    /// <summary>
    /// Whether the request failed for any reason other than <see cref="HttpError"/>, such as an unreachable server, a timeout or a full disk.
    /// </summary>
    public bool NetworkError { get; private set; }
    /// <summary>The error message, or an empty string on success. Callers search it for fixed phrases such as "time out" and "not found".</summary>
    public string Error { get; private set; } = "";
    public int Status { get; private set; }
    public long Received => Interlocked.Read(ref received);
    public override float Progress => Done ? 1f : Interlocked.Read(ref expected) is > 0 and var all ? Maths.Clamp01((float)Received / all) : 0f;

    public byte[] Bytes
    {
        get
        {
            lock (arrived) return Target is null ? arrived.ToArray() : [];
        }
    }

    /// <summary>Gets the response as UTF-8 text, without a byte order mark.</summary>
    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    protected override bool WorkDone => ended && Clock.Frame > sentIn;

    public void SetHeader(string name, string value) => headers.Add((name, value));

    /// <summary>Returns a header of the response, or null if it is missing.</summary>
    public string? Header(string name)
    {
        lock (answerHeaders) return answerHeaders.GetValueOrDefault(name);
    }

    public void Send()
    {
        if (work is not null) return;
        sentIn = Clock.Frame;
        if (TimeoutSeconds > 0) cancel.CancelAfter(TimeSpan.FromSeconds(TimeoutSeconds));
        RestartStallTimer();
        work = Task.Run(Fetch);
    }

    /// <summary>Cancels the request if it is still running. <see cref="Target"/> can be closed afterwards.</summary>
    public void Dispose()
    {
        Target = null;
        cancel.Cancel();
    }

    protected internal override void Advance()
    {
        if (work is null || ended) return;
        if (Patience > TimeSpan.Zero && !work.IsCompleted) work.Wait(Patience);
        var over = work.IsCompleted;
        var fault = Target is { } target ? HandOver(target) : "";
        if (!over && fault.Length == 0) return;
        if (fault.Length > 0) cancel.Cancel();
        Error = fault.Length > 0 ? fault : work.Result;
        NetworkError = Error.Length > 0 && !HttpError;
        ended = true;
    }

    /// <summary>Writes the received data to the target. Returns an error message if that fails, for example because the disk is full.</summary>
    string HandOver(Stream target)
    {
        try
        {
            lock (arrived)
            {
                target.Write(arrived.GetBuffer(), 0, (int)arrived.Length);
                arrived.SetLength(0);
            }
            return "";
        }
        catch (IOException e)
        {
            return e.Message;
        }
    }

    /// <summary>Runs the request on a worker thread. Returns an error message, or an empty string on success.</summary>
    async Task<string> Fetch()
    {
        try
        {
            if (LocalFile() is { } file) return await ReadFile(file);
            if (!Uri.TryCreate(Address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https")) return $"MalformedURLException: {Address}";
            using var question = new HttpRequestMessage(new HttpMethod(Method), uri);
            if (Body is not null) question.Content = new ByteArrayContent(Body);
            foreach (var (name, value) in headers)
                if (!question.Headers.TryAddWithoutValidation(name, value)) question.Content?.Headers.TryAddWithoutValidation(name, value);
            if (question.Content is { Headers.ContentType: null } content) content.Headers.ContentType = new MediaTypeHeaderValue("application/x-www-form-urlencoded");
            using var answer = await client.SendAsync(question, HttpCompletionOption.ResponseHeadersRead, cancel.Token);
            lock (answerHeaders)
                foreach (var (name, values) in answer.Headers.Concat(answer.Content.Headers)) answerHeaders[name] = string.Join(", ", values);
            RestartStallTimer();
            Status = (int)answer.StatusCode;
            Interlocked.Exchange(ref expected, answer.Content.Headers.ContentLength ?? 0);
            if (!await Take(await answer.Content.ReadAsStreamAsync(cancel.Token), MaxBytes)) return $"too large: more than {MaxBytes} bytes";
            HttpError = Status >= 400;
            return !HttpError ? "" : Status == 404 ? "404 not found" : $"{Status} {answer.ReasonPhrase}";
        }
        catch (OperationCanceledException)
        {
            return "time out";
        }
        catch (HttpRequestException e)
        {
            return Name(e);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidOperationException or FormatException)
        {
            return e.Message;
        }
    }

    static string Name(HttpRequestException e) => e.HttpRequestError switch
    {
        HttpRequestError.NameResolutionError => $"UnknownHostException: {e.Message}",
        HttpRequestError.SecureConnectionError => $"Unacceptable certificate: {e.Message}",
        HttpRequestError.ConnectionError => $"unreachable: {e.Message}",
        _ => e.Message,
    };

    string? LocalFile()
    {
        if (Uri.TryCreate(Address, UriKind.Absolute, out var uri)) return uri.IsFile ? uri.LocalPath : null;
        return Address.Contains("://", StringComparison.Ordinal) || Address.Length == 0 ? null : $"{Folders.StreamingAssets}/{Address}";
    }

    async Task<string> ReadFile(string path)
    {
        if (!File.Exists(path)) return $"{path} not found";
        await using var file = File.OpenRead(path);
        Interlocked.Exchange(ref expected, file.Length);
        Status = 200;
        await Take(file, long.MaxValue);
        return "";
    }

    /// <summary>Reads the response. Returns false if it is longer than the maximum.</summary>
    async Task<bool> Take(Stream from, long most)
    {
        var part = new byte[64 * 1024];
        var news = 0;
        for (int n; (n = await from.ReadAsync(part, cancel.Token)) > 0;)
        {
            if (Interlocked.Add(ref received, n) > most) return false;
            lock (arrived) arrived.Write(part, 0, n);
            news += n;
            if (news < SilenceSeconds * MinBytesPerSecond) continue;
            RestartStallTimer();
            news = 0;
        }
        return true;
    }

    void RestartStallTimer()
    {
        if (SilenceSeconds > 0 && TimeoutSeconds == 0) cancel.CancelAfter(TimeSpan.FromSeconds(SilenceSeconds));
    }
}

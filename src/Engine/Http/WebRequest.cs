namespace Engine;

// Stand-in: every request fails as if there were no network.

/// <summary>A web request; "file://" addresses and plain paths in the packaged folder work like web addresses.</summary>
public sealed partial class WebRequest(string method, string address, byte[]? body = null) : Operation, IDisposable
{
    public string Method { get; } = method;
    public string Address { get; } = address;
    public byte[]? Body { get; } = body;
    public int TimeoutSeconds { get; set; }
    public bool HttpError { get; private set; }
    public bool NetworkError { get; private set; } = true;
    public string Error { get; private set; } = "unreachable";
    public int Status { get; private set; }
    public long Received { get; private set; }
    public byte[] Bytes { get; private set; } = [];
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
    public Stream? Target { get; set; }
    protected override bool WorkDone => true;

    public void SetHeader(string name, string value) { }
    public string? Header(string name) => null;
    public void Send() { }
    public void Dispose() { }
}

namespace Connection;

/// <summary>One end of a link within the process.</summary>
public sealed class MemoryLink : ILink
{
    readonly RecordBuffer incoming = new();
    MemoryLink other;

    MemoryLink(MemoryLink? other)
    {
        this.other = other ?? this;
        if (other == null)
            this.other = new MemoryLink(this);
    }

    public LinkState State { get; private set; } = LinkState.Open;

    public static (MemoryLink Client, MemoryLink Server) CreatePair()
    {
        var client = new MemoryLink(null);
        return (client, client.other);
    }

    public void Send(ReadOnlySpan<byte> record)
    {
        if (State == LinkState.Open)
            other.incoming.Write(record);
    }

    public bool TryReceive(out ReadOnlySpan<byte> record)
    {
        // What was sent before the other end closed still arrives.
        if (incoming.TryRead(out record))
            return true;
        if (other.State == LinkState.Closed)
            State = LinkState.Closed;
        return false;
    }

    public void Flush()
    {
    }

    public void Close() => State = LinkState.Closed;
}

/// <summary>A server that can be reached within the process.</summary>
public interface ILinkHost
{
    /// <summary>False when nobody listens on the port.</summary>
    bool Accept(ILink link, int port);

    void Step(double seconds);
}

/// <summary>
/// Links to a server in the same process. Where a client would wait for an answer the server takes steps without any
/// time passing, so nothing ever sleeps.
/// </summary>
public sealed class MemoryTransport(ILinkHost host) : ITransport
{
    const int StepsToAnswer = 8;

    /// <summary>The client's end of the newest link, for a test to cut.</summary>
    public ILink? Newest { get; private set; }

    public ILink Connect(string address, int port)
    {
        (var client, var server) = MemoryLink.CreatePair();
        if (!host.Accept(server, port))
            client.Close();
        return Newest = client;
    }

    public bool Wait(ILink? link, int round)
    {
        host.Step(0);
        return round < StepsToAnswer;
    }
}

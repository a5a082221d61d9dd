namespace Connection;

/// <summary>One end of a connection within the process.</summary>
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
        // Records sent before the other end closed can still be read.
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

/// <summary>A server that accepts connections from the same process.</summary>
public interface ILinkHost
{
    /// <summary>Accepts a connection. Returns false if nothing is listening on the port.</summary>
    bool Accept(ILink link, int port);

    void Step(double seconds);
}

/// <summary>
/// Connects to a server in the same process. Instead of waiting for a response, the client runs server ticks in which no time passes, so it never
/// sleeps.
/// </summary>
public sealed class MemoryTransport(ILinkHost host) : ITransport
{
    const int StepsToAnswer = 8;

    /// <summary>Gets the client's end of the newest connection so that tests can close it.</summary>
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

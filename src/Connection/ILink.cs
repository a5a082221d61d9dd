namespace Connection;

public enum LinkState
{
    Connecting,
    Open,
    Closed
}

/// <summary>A two-way connection for records between a client and a server.</summary>
public interface ILink
{
    LinkState State { get; }

    void Send(ReadOnlySpan<byte> record);

    /// <summary>Gets the next record without waiting. The record is valid until the next call.</summary>
    bool TryReceive(out ReadOnlySpan<byte> record);

    /// <summary>Sends buffered data.</summary>
    void Flush();

    void Close();
}

/// <summary>Connects a client to a server.</summary>
public interface ITransport
{
    /// <summary>Starts connecting. The link's state shows the progress.</summary>
    ILink Connect(string address, int port);

    /// <summary>Waits briefly for a response. Returns false if there is no point in waiting any longer.</summary>
    /// <param name="round">The number of earlier calls for the same response.</param>
    bool Wait(ILink? link, int round);
}

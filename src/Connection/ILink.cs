namespace Connection;

public enum LinkState
{
    Connecting,
    Open,
    Closed
}

/// <summary>A two-way road for records between a client and a server.</summary>
public interface ILink
{
    LinkState State { get; }

    void Send(ReadOnlySpan<byte> record);

    /// <summary>The next record, readable until the next call. Never waits.</summary>
    bool TryReceive(out ReadOnlySpan<byte> record);

    /// <summary>Passes on what was not sent at once.</summary>
    void Flush();

    void Close();
}

/// <summary>How a client reaches a server.</summary>
public interface ITransport
{
    /// <summary>Begins to connect; the link's state tells how it goes.</summary>
    ILink Connect(string address, int port);

    /// <summary>
    /// Lets a little time pass for an answer to come; the rounds of one wait count from 0. False when waiting longer is
    /// no use.
    /// </summary>
    bool Wait(ILink? link, int round);
}

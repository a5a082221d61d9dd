using System.Net;
using System.Net.Sockets;

namespace Connection;

/// <summary>Transfers records over a non-blocking TCP socket.</summary>
public sealed class TcpLink : ILink
{
    const int ReadSize = 65_536;

    /// <summary>The limit for unsent bytes. A receiver that is this far behind is considered lost.</summary>
    const int MaxUnsent = 5 << 20;

    const int MaxReadsAtClose = 64;

    readonly Socket socket;
    readonly Task? connecting;
    readonly bool isGathering;
    readonly RecordBuffer incoming = new();
    readonly RecordBuffer outgoing = new();
    LinkState state;

    /// <summary>Whether sending has failed. Data that the other side sent earlier can still be read.</summary>
    bool isDeaf;

    /// <summary>
    /// Creates the server's end of a connection. It buffers everything until the next flush. In a crowded scene, each player is sent hundreds of
    /// small records per server tick, and players must not receive changes before they have been saved.
    /// </summary>
    public TcpLink(Socket accepted)
    {
        socket = accepted;
        isGathering = true;
        state = LinkState.Open;
        Prepare();
    }

    public TcpLink(string address, int port)
    {
        socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        state = LinkState.Connecting;
        connecting = IPAddress.TryParse(address, out var ip)
            ? socket.ConnectAsync(ip, port)
            : socket.ConnectAsync(address, port);
    }

    public LinkState State
    {
        get
        {
            if (state == LinkState.Connecting && connecting!.IsCompleted)
            {
                if (connecting.IsCompletedSuccessfully)
                {
                    state = LinkState.Open;
                    Prepare();
                }
                else
                {
                    _ = connecting.Exception;
                    Close();
                }
            }
            return state;
        }
    }

    public void Send(ReadOnlySpan<byte> record)
    {
        if (state == LinkState.Closed || isDeaf)
            return;
        outgoing.Write(record);
        if (outgoing.Size > MaxUnsent)
            Close();
        else if (!isGathering)
            Flush();
    }

    public void Flush()
    {
        if (State != LinkState.Open || isDeaf)
            return;
        while (outgoing.Size > 0)
        {
            var sent = socket.Send(outgoing.Held, SocketFlags.None, out var error);
            isDeaf = error is not (SocketError.Success or SocketError.WouldBlock);
            if (error != SocketError.Success)
                return;
            outgoing.Skip(sent);
        }
    }

    public bool TryReceive(out ReadOnlySpan<byte> record)
    {
        record = default;
        try
        {
            if (incoming.TryRead(out record))
                return true;
            while (State == LinkState.Open)
            {
                var received = socket.Receive(incoming.Reserve(ReadSize), SocketFlags.None, out var error);
                if (error == SocketError.WouldBlock)
                    return false;
                if (error != SocketError.Success || received == 0)
                {
                    Close();
                    return false;
                }
                incoming.Commit(received);
                if (incoming.TryRead(out record))
                    return true;
            }
        }
        catch (InvalidDataException)
        {
            Close();
        }
        return false;
    }

    /// <summary>Waits until there is data to read or the connection attempt has ended. Returns false if the time runs out.</summary>
    public bool WaitToRead(TimeSpan atMost) => State switch
    {
        LinkState.Open => socket.Poll(atMost, SelectMode.SelectRead),
        LinkState.Connecting => Task.WaitAny([connecting!], atMost) == 0,
        _ => true
    };

    public void Close()
    {
        if (state == LinkState.Open)
        {
            Flush();
            SayGoodbye();
        }
        state = LinkState.Closed;
        socket.Dispose();
    }

    /// <summary>
    /// Shuts the connection down and reads the remaining data. Closing a socket with unread data would reset the connection, and the other side might
    /// never receive the last records sent to it.
    /// </summary>
    void SayGoodbye()
    {
        try
        {
            socket.Shutdown(SocketShutdown.Send);
            for (var i = 0; i < MaxReadsAtClose && socket.Receive(incoming.Reserve(ReadSize), SocketFlags.None, out _) > 0; i++)
            {
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The other side has disconnected.
        }
    }

    void Prepare()
    {
        try
        {
            socket.Blocking = false;
            socket.NoDelay = true;
        }
        catch (SocketException)
        {
            Close(); // The other side has disconnected.
        }
    }
}

public sealed class TcpTransport : ITransport
{
    /// <summary>Called repeatedly while this thread waits for a response, so that the window keeps responding. Returns false to stop waiting.</summary>
    [field: ThreadStatic]
    public static Func<bool>? WhileWaiting { get; set; }

    public ILink Connect(string address, int port) => new TcpLink(address, port);

    public bool Wait(ILink? link, int round)
    {
        var time = TimeSpan.FromMilliseconds(20);
        if (link is TcpLink { State: not LinkState.Closed } open)
        {
            if (open.WaitToRead(time))
                return true;
        }
        else
        {
            Thread.Sleep(time); // The next connection attempt is not due yet.
        }
        return WhileWaiting?.Invoke() ?? true;
    }
}

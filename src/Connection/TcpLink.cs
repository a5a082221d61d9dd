using System.Net;
using System.Net.Sockets;

namespace Connection;

/// <summary>Records over a TCP socket that never blocks its user.</summary>
public sealed class TcpLink : ILink
{
    const int ReadSize = 65_536;

    /// <summary>A reader this far behind is as good as gone.</summary>
    const int MaxUnsent = 5 << 20;

    const int MaxReadsAtClose = 64;

    readonly Socket socket;
    readonly Task? connecting;
    readonly bool isGathering;
    readonly RecordBuffer incoming = new();
    readonly RecordBuffer outgoing = new();
    LinkState state;

    /// <summary>Nothing can be sent any more; what the other end sent before is still read.</summary>
    bool isDeaf;

    /// <summary>
    /// The server's end of a link. It gathers what is sent until the next flush: in a crowd, hundreds of small records go to
    /// every player in each step, and none may hear of what isn't saved yet.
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

    /// <summary>Waits until there is something to read, or a connection; false when the time is up.</summary>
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

    /// <summary>A socket closed with unread bytes breaks the line, and the other end may lose what was sent last.</summary>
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
            // The other end has gone already.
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
            Close(); // The other end has gone already.
        }
    }
}

public sealed class TcpTransport : ITransport
{
    /// <summary>
    /// Called again and again while this thread waits for an answer, so that a window can stay alive; gives false when waiting longer is no
    /// use.
    /// </summary>
    [field: ThreadStatic]
    public static Func<bool>? Meanwhile { get; set; }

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
            Thread.Sleep(time); // The next link is not due yet.
        }
        return Meanwhile?.Invoke() ?? true;
    }
}

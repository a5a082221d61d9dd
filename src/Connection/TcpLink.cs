using System.Net;
using System.Net.Sockets;

namespace Connection;

/// <summary>Records over a TCP socket that never blocks its user.</summary>
public sealed class TcpLink : ILink
{
    private const int ReadSize = 65_536;

    /// <summary>A reader this far behind is as good as gone.</summary>
    private const int MaxUnsent = 8 << 20;

    private const int MostReadsAtClose = 64;

    /// <summary>More than this is not kept back for a flush.</summary>
    private const int MaxGathered = 32_768;

    private readonly Socket socket;
    private readonly Task? connecting;
    private readonly bool isGathering;
    private readonly RecordBuffer incoming = new();
    private readonly RecordBuffer outgoing = new();
    private LinkState state;

    /// <summary>Nothing can be sent any more; what the other end sent before is still read.</summary>
    private bool isDeaf;

    /// <summary>
    /// The server's end of a link. It gathers what is sent until the next flush: in a crowd, hundreds of small records go to
    /// every player in each step.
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
        connecting = IPAddress.TryParse(address, out IPAddress? ip)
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
        else if (!isGathering || outgoing.Size > MaxGathered)
            Flush();
    }

    public void Flush()
    {
        if (State != LinkState.Open || isDeaf)
            return;
        while (outgoing.Size > 0)
        {
            int sent = socket.Send(outgoing.Held, SocketFlags.None, out SocketError error);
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
                int received = socket.Receive(incoming.Reserve(ReadSize), SocketFlags.None, out SocketError error);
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

    /// <summary>Waits until there is something to read, or until the time is up.</summary>
    public void WaitToRead(TimeSpan atMost)
    {
        if (State == LinkState.Open)
            socket.Poll(atMost, SelectMode.SelectRead);
        else if (state == LinkState.Connecting)
            Task.WhenAny(connecting!, Task.Delay(atMost)).Wait();
    }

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
    private void SayGoodbye()
    {
        try
        {
            socket.Shutdown(SocketShutdown.Send);
            for (int i = 0; i < MostReadsAtClose && socket.Receive(incoming.Reserve(ReadSize), SocketFlags.None, out _) > 0; i++)
            {
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The other end has gone already.
        }
    }

    private void Prepare()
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
    public ILink Connect(string address, int port) => new TcpLink(address, port);

    public bool Wait(ILink? link, int round)
    {
        var time = TimeSpan.FromMilliseconds(20);
        if (link is TcpLink { State: not LinkState.Closed } open)
            open.WaitToRead(time);
        else
            Thread.Sleep(time); // The next link is not due yet.
        return true;
    }
}

using System.Net;
using System.Net.Sockets;
using Connection;

namespace Server.Net;

/// <summary>Listens for clients over TCP. Each call to <see cref="PassOn"/> passes the new connections to the server.</summary>
public sealed class ServerLinks : IDisposable
{
    /// <summary>The maximum number of connections accepted in each step so that a rush of new clients does not delay those in the game.</summary>
    const int MaxAtOnce = 100;

    readonly List<(TcpListener Listener, int Port)> listeners = [];

    public void Listen(string address, int port)
    {
        var listener = new TcpListener(IPAddress.Parse(address), port);
        try
        {
            listener.Start();
        }
        catch (SocketException e)
        {
            throw new SocketException(e.ErrorCode, $"Cannot listen on {address}:{port}: {e.Message}");
        }
        listeners.Add((listener, port));
    }

    public void PassOn(ILinkHost host)
    {
        foreach ((var listener, var port) in listeners)
        {
            for (var i = 0; i < MaxAtOnce && listener.Pending(); i++)
                Accept(listener, port, host);
        }
    }

    static void Accept(TcpListener listener, int port, ILinkHost host)
    {
        try
        {
            var link = new TcpLink(listener.AcceptSocket());
            if (!host.Accept(link, port))
                link.Close();
        }
        catch (SocketException e)
        {
            ServerLog.Info($"Cannot accept a connection: {e.Message}"); // The client has disconnected, or there are too many connections.
        }
    }

    public void Dispose()
    {
        foreach ((var listener, _) in listeners)
            listener.Dispose();
    }
}

using System.Net;
using System.Net.Sockets;
using Connection;

namespace Server.Net;

/// <summary>Listens for clients over TCP and hands their links on, one call at a time.</summary>
public sealed class ServerLinks : IDisposable
{
    private readonly List<(TcpListener Listener, int Port)> listeners = [];

    public void Listen(string address, int port)
    {
        var listener = new TcpListener(IPAddress.Parse(address), port);
        listener.Start();
        listeners.Add((listener, port));
    }

    public void PassOn(ILinkHost host)
    {
        foreach ((TcpListener listener, int port) in listeners)
        {
            while (listener.Pending())
            {
                var link = new TcpLink(listener.AcceptSocket());
                if (!host.Accept(link, port))
                    link.Close();
            }
        }
    }

    public void Dispose()
    {
        foreach ((TcpListener listener, _) in listeners)
            listener.Dispose();
    }
}

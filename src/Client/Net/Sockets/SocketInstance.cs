/*
 * Keeps at most one open socket and passes calls on to SocketAPI. The socket is null before
 * connect, after close and after a failed attempt; the checks then return false and data calls
 * return 0, whereas a socket error while sending or receiving yields -1.
 */
using System.Net.Sockets;
using SPacket.Socket_API;

namespace SPacket.SocketInstance;

/// <summary>A TCP connection that can be closed and opened again.</summary>
public class SocketInstance
{
    Socket? m_SocketID;
    string m_host = "";
    int m_port;

    public bool IsValid => m_SocketID != null;
    public bool IsConnected => m_SocketID is { Connected: true };
    public bool IsCanSend => m_SocketID != null && m_SocketID.Poll(0, SelectMode.SelectWrite);
    /// <summary>
    /// Does not wait. Poll also reports true once the other side has closed the connection, so a
    /// receive after it can return 0.
    /// </summary>
    public bool IsCanReceive => m_SocketID != null && m_SocketID.Poll(0, SelectMode.SelectRead);

    /// <summary>Returns an empty string on success, or an error message.</summary>
    public string connect(string IP, int port)
    {
        (m_host, m_port) = (IP, port);
        close();
        m_SocketID = SocketAPI.Connect(m_host, m_port, out var result);
        return result;
    }

    public void close()
    {
        if (m_SocketID != null) SocketAPI.Close(m_SocketID);
        m_SocketID = null;
    }

    public int receive(byte[] buff, int nLen, SocketFlags flags) => m_SocketID == null ? 0 : SocketAPI.Recv(m_SocketID, buff, nLen, flags);
    public int Send(byte[] buff, int nLen, SocketFlags flags) => m_SocketID == null ? 0 : SocketAPI.Send(m_SocketID, buff, nLen, flags);
    public int available() => m_SocketID == null ? 0 : SocketAPI.available(m_SocketID);
}

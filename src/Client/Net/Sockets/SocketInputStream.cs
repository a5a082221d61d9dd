using System.Net.Sockets;

namespace SPacket.SocketInstance;

/// <summary>A buffer for bytes that have been received but not read.</summary>
public class SocketInputStream(SocketInstance? sock, uint BufferLen = SocketInputStream.DEFAULT_SOCKET_INPUT_BUFFER_SIZE,
    uint MaxBufferLen = 4 * SocketInputStream.DEFAULT_SOCKET_INPUT_BUFFER_SIZE) : SocketRing(sock, BufferLen, MaxBufferLen)
{
    public const uint DEFAULT_SOCKET_INPUT_BUFFER_SIZE = 262_144;

    /// <summary>Reads the given number of bytes, or none if fewer are available.</summary>
    public uint Read(byte[] buf, uint len)
    {
        if (!Peek(buf, len)) return 0;
        m_Head = (m_Head + len) % m_BufferLen;
        return len;
    }

    public bool Peek(byte[] buf, uint len)
    {
        if (len == 0 || len > Length()) return false;
        CopyOut(buf, len);
        return true;
    }

    public bool Skip(uint len)
    {
        if (len == 0 || len > Length()) return false;
        m_Head = (m_Head + len) % m_BufferLen;
        return true;
    }

    /// <summary>
    /// Receives as much as fits, and enlarges the buffer if more data is waiting. If the buffer would exceed its maximum size, all buffered data is
    /// discarded.
    /// </summary>
    public uint Fill()
    {
        if (m_pSocket == null) return 0;
        uint total = 0;
        // One byte must stay free, because a full buffer would look empty. The free space may be split into two parts.
        while (m_BufferLen - 1 - Length() is > 0 and var room)
        {
            var piece = Math.Min(room, m_BufferLen - m_Tail);
            var received = Receive(piece);
            if (received < 0) return SOCKET_ERROR;
            total += (uint)received;
            // Do not receive again, because that would block if there is no more data.
            if (received < piece || m_pSocket.available() == 0) return total;
        }

        var waiting = (uint)m_pSocket.available();
        if (waiting == 0) return total;
        if (m_MaxBufferLen < waiting + m_BufferLen + 1)
        {
            Initsize(DEFAULT_SOCKET_INPUT_BUFFER_SIZE);
            return SOCKET_ERROR;
        }
        Resize(waiting + 1);
        var rest = Receive(waiting);
        return rest < 0 ? SOCKET_ERROR : total + (uint)rest;
    }

    int Receive(uint size)
    {
        var staging = Staging(size);
        var received = m_pSocket!.receive(staging, (int)size, SocketFlags.None);
        if (received > 0) CopyIn(staging, (uint)received);
        return received;
    }
}

using System.Net.Sockets;

namespace SPacket.SocketInstance;

/// <summary>A buffer for bytes that have been written but not sent.</summary>
public class SocketOutputStream(SocketInstance? sock, uint BufferLen = SocketOutputStream.DEFAULT_SOCKET_OUTPUT_BUFFER_SIZE,
    uint MaxBufferLen = 16 * SocketOutputStream.DEFAULT_SOCKET_OUTPUT_BUFFER_SIZE) : SocketRing(sock, BufferLen, MaxBufferLen)
{
    public const uint DEFAULT_SOCKET_OUTPUT_BUFFER_SIZE = 8192;

    /// <summary>Returned if the first of the two parts of a wrapped buffer could not be sent.</summary>
    const uint FirstPieceFailed = 0xFFFFFFFC;

    public uint Write(byte[] buf, uint len)
    {
        var space = m_BufferLen - Length();
        if (len + 1 >= space && !Resize(len + 2 - space)) return 0;
        CopyIn(buf, len);
        return len;
    }

    /// <summary>
    /// Returns the number of bytes sent, or an error code. If sending fails, the remaining bytes are kept for the next call, unless the socket has
    /// been closed.
    /// </summary>
    public uint Flush()
    {
        if (m_pSocket == null) return 0;
        if (m_BufferLen > m_MaxBufferLen)
        {
            Initsize(DEFAULT_SOCKET_OUTPUT_BUFFER_SIZE);
            return SOCKET_ERROR;
        }

        uint total = 0;
        while (Length() > 0)
        {
            var isWrapped = m_Tail < m_Head;
            var piece = isWrapped ? m_BufferLen - m_Head : Length();
            var staging = Staging(piece);
            CopyOut(staging, piece);
            int sent;
            try
            {
                sent = m_pSocket.Send(staging, (int)piece, SocketFlags.None);
            }
            catch (ObjectDisposedException e)
            {
                DebugLogger.LogError($"Cannot send the remaining {Length()} bytes: {e.Message}");
                break;
            }
            if (sent == 0) return 0;
            if (sent < 0) return isWrapped ? FirstPieceFailed : SOCKET_ERROR;
            m_Head = (m_Head + (uint)sent) % m_BufferLen;
            total += (uint)sent;
        }
        CleanUp();
        return total;
    }
}

namespace SPacket.SocketInstance;

/// <summary>A ring buffer for a socket. Its data extends from head to tail and may wrap around. If head and tail are equal, the buffer is empty.</summary>
public abstract class SocketRing
{
    public const uint SOCKET_ERROR = 0xFFFFFFFF;

    protected readonly SocketInstance? m_pSocket;
    protected byte[] m_Buffer;
    protected byte[] m_BufferTemp;
    protected uint m_BufferLen;
    protected readonly uint m_MaxBufferLen;
    protected uint m_Head;
    protected uint m_Tail;

    protected SocketRing(SocketInstance? sock, uint BufferLen, uint MaxBufferLen)
    {
        (m_pSocket, m_BufferLen, m_MaxBufferLen) = (sock, BufferLen, MaxBufferLen);
        (m_Buffer, m_BufferTemp) = (new byte[BufferLen], new byte[BufferLen]);
    }

    public uint Length() => m_Head <= m_Tail ? m_Tail - m_Head : m_BufferLen - m_Head + m_Tail;

    /// <summary>Clears the buffer and changes its size.</summary>
    public void Initsize(uint size)
    {
        m_BufferLen = Math.Min(size, m_MaxBufferLen);
        m_Buffer = new byte[m_BufferLen];
        CleanUp();
    }

    /// <summary>Enlarges the buffer by at least half.</summary>
    public bool Resize(uint size)
    {
        var held = Length();
        var larger = new byte[m_BufferLen + Math.Max(size, m_BufferLen / 2)];
        CopyOut(larger, held);
        (m_Buffer, m_BufferLen, m_Head, m_Tail) = (larger, (uint)larger.Length, 0, held);
        return true;
    }

    public void CleanUp() => m_Head = m_Tail = 0;

    public void ClearBufferTemp() => Array.Clear(m_BufferTemp);

    /// <summary>Returns an empty buffer of at least the given size for a call to the socket.</summary>
    protected byte[] Staging(uint size)
    {
        if (m_BufferTemp.Length < size) m_BufferTemp = new byte[size];
        else ClearBufferTemp();
        return m_BufferTemp;
    }

    protected void CopyOut(byte[] target, uint size)
    {
        var first = Math.Min(size, m_BufferLen - m_Head);
        Array.Copy(m_Buffer, m_Head, target, 0, first);
        Array.Copy(m_Buffer, 0, target, first, size - first);
    }

    protected void CopyIn(byte[] source, uint size)
    {
        var first = Math.Min(size, m_BufferLen - m_Tail);
        Array.Copy(source, 0, m_Buffer, m_Tail, first);
        Array.Copy(source, first, m_Buffer, 0, size - first);
        m_Tail = (m_Tail + size) % m_BufferLen;
    }
}

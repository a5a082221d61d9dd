using System.Buffers.Binary;

/// <summary>Received records that have not been processed yet.</summary>
public class ClientNetRecvBuf
{
    public const int BUF_SIZE_MAX = 1_048_576;

    /// <summary>The size of the length field that precedes each packet.</summary>
    public const int SIZE_LEN = 4;

    const int NoBuffer = -2;
    const int TooLong = -3;

    static ClientNetRecvBuf? m_Instance;

    readonly byte[] m_RecvBuf = new byte[BUF_SIZE_MAX];
    int m_nCurDataSize;
    int m_nCurOptIndex;

    static ClientNetRecvBuf() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static ClientNetRecvBuf GetInstance() => m_Instance ??= new ClientNetRecvBuf();

    public byte[] DataBuffer => m_RecvBuf;
    public int DataBufferSize => BUF_SIZE_MAX;
    public int CurDataSize => m_nCurDataSize;
    public bool HasMore => m_nCurOptIndex < m_nCurDataSize;

    public int SetCurDataSize(int nSize)
    {
        if (nSize < 0) return -1;
        if (nSize > BUF_SIZE_MAX) return -2;
        return m_nCurDataSize = nSize;
    }

    public void Clear() => m_nCurDataSize = m_nCurOptIndex = 0;

    /// <summary>
    /// Copies the next packet and returns its length. Returns 0 if there is none or if it is empty. Returns -3 if it is damaged or does not fit in
    /// the buffer, in which case it is not removed.
    /// </summary>
    public int GetOneDataPack(byte[]? buf, int nBufSize)
    {
        if (!HasMore) return 0;
        if (buf == null) return NoBuffer;
        if (nBufSize < 1 || !IsNextWhole()) return TooLong;
        var length = NextLength();
        if (length > nBufSize) return TooLong;
        Array.Copy(m_RecvBuf, m_nCurOptIndex + SIZE_LEN, buf, 0, length);
        m_nCurOptIndex += SIZE_LEN + length;
        return length;
    }

    /// <summary>
    /// Discards a record that could not be read, and returns a description of it for the log. If its length is invalid, the start of the next record
    /// is unknown, so all remaining data is discarded.
    /// </summary>
    public string SkipOne()
    {
        if (!IsNextWhole())
        {
            var lost = m_nCurDataSize - m_nCurOptIndex;
            m_nCurOptIndex = m_nCurDataSize;
            return $"{lost} bytes of invalid data";
        }
        var length = NextLength();
        m_nCurOptIndex += SIZE_LEN + length;
        return $"a packet of {length} bytes";
    }

    int NextLength() => BinaryPrimitives.ReadInt32LittleEndian(m_RecvBuf.AsSpan(m_nCurOptIndex));

    bool IsNextWhole()
    {
        var room = m_nCurDataSize - m_nCurOptIndex - SIZE_LEN;
        return room >= 0 && NextLength() >= 0 && NextLength() <= room;
    }
}

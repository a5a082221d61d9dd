/*
 * Walks a cursor through one packet at a time. Init keeps a reference to the buffer and resets the
 * state, then each To method gets its bytes from Take, which moves the cursor. Because the state
 * is static, a second Init abandons the packet in progress, and two parses must not overlap.
 * Callers can read a whole layout and check IsTooShort once at the end.
 */
using System.Buffers.Binary;

namespace WLPNetwork.Packet;

/// <summary>
/// Reads the fields of a packet in the older format, one after another, in little-endian order. Past the end of the packet, it returns 0 and sets
/// <see cref="IsTooShort"/>.
/// </summary>
public static class PackParser
{
    /// <summary>The result of parsing a packet that is shorter than its layout.</summary>
    public const int TooShort = -3;

    static byte[]? m_packBuf;
    static int m_nPackSize;
    static int m_nCurOffset;

    public static bool IsTooShort { get; private set; }

    /// <summary>
    /// Returns 0, or -1 without a buffer and -2 for a size below 1. On failure, the state of the
    /// previous packet stays in place.
    /// </summary>
    public static int Init(byte[]? buf, int nSize)
    {
        if (buf == null) return -1;
        if (nSize < 1) return -2;
        (m_packBuf, m_nPackSize, m_nCurOffset, IsTooShort) = (buf, Math.Min(nSize, buf.Length), 0, false);
        return 0;
    }

    public static void Clear() => (m_packBuf, m_nPackSize, m_nCurOffset) = (null, 0, 0);

    public static int GetPackSize() => m_nPackSize;
    public static int GetParsedSize() => m_nCurOffset;

    public static byte ToByte() => Take(1) is { Length: 1 } bytes ? bytes[0] : (byte)0;
    public static short ToInt16() => (short)ToUInt16();
    public static ushort ToUInt16() => Take(2) is { Length: 2 } bytes ? BinaryPrimitives.ReadUInt16LittleEndian(bytes) : (ushort)0;
    public static int ToInt32() => (int)ToUInt32();
    public static uint ToUInt32() => Take(4) is { Length: 4 } bytes ? BinaryPrimitives.ReadUInt32LittleEndian(bytes) : 0;
    public static long ToInt64() => (long)ToUInt64();
    public static ulong ToUInt64() => Take(8) is { Length: 8 } bytes ? BinaryPrimitives.ReadUInt64LittleEndian(bytes) : 0;
    public static float ToFloat() => BitConverter.UInt32BitsToSingle(ToUInt32());

    public static int BlockCopy(byte[]? buf, int nOffset, int nSize)
    {
        if (m_packBuf == null) return -1;
        if (buf == null) return -2;
        if (nOffset < 0) return -3;
        if (nSize < 0) return -4;
        var bytes = Take(nSize);
        if (bytes.Length > buf.Length - nOffset) return -3;
        bytes.CopyTo(buf.AsSpan(nOffset));
        return bytes.Length == nSize ? nSize : TooShort;
    }

    static ReadOnlySpan<byte> Take(int size)
    {
        if (m_packBuf == null) return default;
        // Subtracting avoids the overflow that adding a huge size to the offset could cause.
        if (size > m_nPackSize - m_nCurOffset)
        {
            IsTooShort = true;
            // Moving to the end makes later reads fail too: with 3 bytes left, ToUInt32 returns 0,
            // and so does a ToByte after it.
            m_nCurOffset = m_nPackSize;
            return default;
        }
        m_nCurOffset += size;
        return m_packBuf.AsSpan(m_nCurOffset - size, size);
    }
}

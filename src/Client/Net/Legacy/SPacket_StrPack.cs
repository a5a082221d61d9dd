using System.Runtime.CompilerServices;

namespace WLPNetwork.Packet;

/// <summary>A header followed by strings, each of which is preceded by its length in two bytes.</summary>
public class SPacket_StrPack<T> where T : struct
{
    public T m_Value;
    public ushort m_iLen;
    public byte[] m_szBuff = new byte[2];

    /// <summary>
    /// Copies the first non-empty string and a terminating zero byte, then clears all strings. Returns the string's length, or 0 if none was copied.
    /// </summary>
    public int GetStr(byte[] szOut)
    {
        var text = FindText();
        if (text.IsEmpty || text.Length >= szOut.Length) return 0;
        text.CopyTo(szOut);
        szOut[text.Length] = 0;
        var length = text.Length;
        Array.Clear(m_szBuff);
        return length;
    }

    public int GetStrLen(byte[] szOut) => FindText().Length;

    /// <summary>Does nothing, because such packets are only received. Returns the given length.</summary>
    public ushort AddStr(byte[] szIn, int iInLen) => (ushort)iInLen;

    public int GetTotleSize()
    {
        var size = LegacyLayout.SizeOf(m_Value);
        return size + size % 2 + m_iLen + 2;
    }

    ReadOnlySpan<byte> FindText()
    {
        var end = Math.Min(m_iLen, m_szBuff.Length);
        for (var offset = 0; offset + 2 <= end;)
        {
            int length = Unsafe.ReadUnaligned<ushort>(ref m_szBuff[offset]);
            offset += 2;
            if (length == 0 || length > end - offset) return default;
            if (m_szBuff[offset] != 0) return m_szBuff.AsSpan(offset, length);
            offset += length;
        }
        return default;
    }
}

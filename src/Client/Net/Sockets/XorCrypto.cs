using System.Text;

namespace SPacket.SocketInstance;

/// <summary>Obscures data so that it cannot be read at a glance. This is not encryption and must not be relied on to protect secrets.</summary>
public static class XorCrypto
{
    const int KeyDigits = 32;

    static byte[] s_Key = [];
    static int s_KeySize;

    static XorCrypto() => GameStatics.EndWithGame(static () => (s_Key, s_KeySize) = ([], 0));

    /// <summary>Sets the key, which must be the same on both sides. It consists of 32 hexadecimal digits in upper case.</summary>
    public static void SetKey(string key)
    {
        if (key.Length != KeyDigits || !key.All(digit => char.IsAsciiHexDigitUpper(digit)))
            throw new ArgumentException($"The key must be {KeyDigits} hexadecimal digits in upper case.");
        s_Key = Encoding.ASCII.GetBytes(key);
        s_KeySize = s_Key.Length;
    }

    public static void XorEncrypt(byte[] Buf, int nSize) => _Xor(Buf, nSize);
    public static void XorDecrypt(byte[] Buf, int nSize) => _Xor(Buf, nSize);

    static void _Xor(byte[] Buf, int nSize)
    {
        if (s_KeySize == 0) throw new InvalidOperationException("No key was set.");
        for (var i = 0; i < nSize; i++) Buf[i] ^= s_Key[i % s_KeySize];
    }
}

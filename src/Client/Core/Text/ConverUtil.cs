using System.Text;

/// <summary>
/// Converts between GBK, which the servers use, and UTF-8. Characters that GBK lacks, such as ö and ß, take four bytes. A converted string ends at
/// its first zero byte, because the protocol pads its fields with zeros. It is truncated to 10,239 bytes, but never in the middle of a character.
/// </summary>
public class ConverUtil
{
    const int BUFFER_SIZE = 10240;

    static readonly Encoding gbk = CodePagesEncodingProvider.Instance.GetEncoding("gb18030")!;

    public static byte[] gbkToUtf8(byte[]? srcStr) => conver(srcStr, Encoding.UTF8, gbk);
    public static string gbkToUtf8String(byte[]? srcStr) => Encoding.UTF8.GetString(gbkToUtf8(srcStr));
    public static byte[] utf8ToGbk(byte[]? srcStr) => conver(srcStr, gbk, Encoding.UTF8);
    public static byte[] utf8ToGbkString(string? srcStr) => srcStr == null ? [] : utf8ToGbk(Encoding.UTF8.GetBytes(srcStr));

    static byte[] conver(byte[]? srcStr, Encoding to, Encoding from)
    {
        if (srcStr == null) return [];
        ReadOnlySpan<char> text = from.GetString(srcStr);
        if (text.IndexOf('\0') is >= 0 and var end) text = text[..end];
        var bytes = new byte[Math.Min(to.GetMaxByteCount(text.Length), BUFFER_SIZE - 1)];
        to.GetEncoder().Convert(text, bytes, flush: true, out _, out var length, out _);
        return length == bytes.Length ? bytes : bytes[..length];
    }
}

using Scripting;

/// <summary>The body of a message that a script has encoded. Scripts see the bytes as a string.</summary>
public class LuaMessageBuffer
{
    [BytesAsText] public byte[] buffer;

    public LuaMessageBuffer(byte[] bytes) => buffer = bytes;

    /// <summary>Copies the first <paramref name="length"/> bytes of a string or array.</summary>
    public LuaMessageBuffer(byte[] bytes, int length)
    {
        if (length < 0 || length > bytes.Length)
            throw new ArgumentException($"Cannot read {length} bytes from a buffer of {bytes.Length} bytes.");
        buffer = bytes[..length];
    }
}

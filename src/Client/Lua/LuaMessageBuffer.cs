using Scripting;

/// <summary>The body of a message that a script has encoded. Scripts see the bytes as their own text.</summary>
public class LuaMessageBuffer
{
    [BytesAsText] public byte[] buffer;

    public LuaMessageBuffer(byte[] bytes) => buffer = bytes;

    /// <summary>
    /// Takes the first bytes of a text or of an array that the game handed out. A script can name no other memory.
    /// </summary>
    public LuaMessageBuffer(byte[] bytes, int length)
    {
        if (length < 0 || length > bytes.Length)
            throw new ArgumentException($"The buffer holds {bytes.Length} bytes, not {length}.");
        buffer = bytes[..length];
    }
}

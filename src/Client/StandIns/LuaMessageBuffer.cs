// Stand-in: only the bytes of a message that a script has encoded.
public class LuaMessageBuffer(byte[] bytes)
{
    public byte[] buffer = bytes;
}

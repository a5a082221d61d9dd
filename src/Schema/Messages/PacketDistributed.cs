using System.Numerics;
using Google.Protobuf;
using Google.Protobuf.Reflection;

/// <summary>
/// A message of the game protocol or a record inside one. The classes come out of the .proto files beside this one.
/// Whoever takes a message from its pool owns it until <see cref="ResetAndRecycle"/>, which sending calls by default.
/// </summary>
public abstract class PacketDistributed : IBufferMessage
{
    protected MessageID packetID;

    /// <summary>The encoded size, once asked for; -1 before. A message is filled completely before it is sent.</summary>
    protected int memoizedSerializedSize = -1;

    // Callers name the id they want and cast the result; only the dispatcher passes an id that may not exist, and tests for null.
#nullable disable annotations
    /// <summary>Takes an empty message from its class's pool. The result is null for an id that no message has.</summary>
    public static PacketDistributed CreatePacket(MessageID packetID)
#nullable restore annotations
    {
        var packet = MessagePools.Acquire(packetID);
        if (packet == null) return null!;
        packet.ClearValues();
        packet.packetID = packetID;
        return packet;
    }

    public MessageID GetPacketID() => packetID;

    /// <summary>Sends the message to the game server.</summary>
    public void SendPacket(bool recycle = true)
    {
        MessageSender.Required.SendPacket(this);
        if (recycle) ResetAndRecycle();
    }

    /// <summary>Sends the message to the second server, which keeps relations between players.</summary>
    public void SendPacketToSRS(bool recycle = true)
    {
        MessageSender.Required.SendPacketToSRS(this);
        if (recycle) ResetAndRecycle();
    }

    /// <summary>Reads the first <paramref name="nLen"/> bytes into this message, on top of what it holds.</summary>
    public PacketDistributed ParseFrom(byte[] data, int nLen) => ParseFrom(data.AsSpan(0, nLen));

    public PacketDistributed ParseFrom(ReadOnlySpan<byte> body)
    {
        MessageExtensions.MergeFrom(this, body);
        return this;
    }

    /// <summary>Writes the body into a span of exactly <see cref="SerializedSize"/> bytes.</summary>
    public void WriteTo(Span<byte> body) => MessageExtensions.WriteTo(this, body);

    public abstract int SerializedSize();
    public void WriteTo(CodedOutputStream data) => data.WriteRawMessage(this);

    public PacketDistributed MergeFrom(CodedInputStream input, PacketDistributed _Inst)
    {
        if (_Inst.GetType() != GetType()) throw new InvalidCastException($"{_Inst.GetType().Name} can't take the fields of {GetType().Name}");
        input.ReadRawMessage(_Inst);
        return _Inst;
    }

    /// <summary>Whether every required field is set, in this message and in those it holds.</summary>
    public abstract bool IsInitialized();

    /// <summary>Empties the message, with those it holds, and gives it back to its pool.</summary>
    public abstract void ResetAndRecycle();

    public abstract void InternalMergeFrom(ref ParseContext input);
    public abstract void InternalWriteTo(ref WriteContext output);

    /// <summary>
    /// Forgets the values of the last use, which recycling leaves in place. Code that reads an optional field without testing
    /// its flag then finds 0 or nothing.
    /// </summary>
    internal virtual void ClearValues() { }

    /// <summary>Passes over a field this class doesn't know, whatever its kind.</summary>
    protected static void SkipField(ref ParseContext input) => UnknownFieldSet.MergeFieldFrom(null, ref input);

    /// <summary>Bytes of a whole number on the wire: one for every seven bits. Negative ones take ten.</summary>
    protected static int SizeOf(ulong value) => (BitOperations.Log2(value | 1) * 9 + 73) >> 6;
    protected static int SizeOf(uint value) => (BitOperations.Log2(value | 1) * 9 + 73) >> 6;
    protected static int SizeOf(long value) => SizeOf((ulong)value);
    protected static int SizeOf(int value) => SizeOf((ulong)value);

    MessageDescriptor IMessage.Descriptor => MessageDescriptors.Of(GetType().Name);
    int IMessage.CalculateSize() => SerializedSize();
    void IMessage.MergeFrom(CodedInputStream input) => input.ReadRawMessage(this);
}

/// <summary>The way out of the program for messages.</summary>
public interface IMessageSender
{
    void SendPacket(PacketDistributed packet);
    void SendPacketToSRS(PacketDistributed packet);
}

/// <summary>Whom messages are sent through; the network manager installs itself here.</summary>
public static class MessageSender
{
    public static IMessageSender? Current { get; set; }

    internal static IMessageSender Required => Current ?? throw new NullReferenceException("There is no network manager to send through");
}

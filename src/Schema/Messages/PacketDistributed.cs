using System.Numerics;
using Google.Protobuf;
using Google.Protobuf.Reflection;

/// <summary>
/// A message of the game protocol, or a type that is used inside messages. The classes are generated from the .proto files in this folder. A message
/// taken from its pool belongs to the caller until <see cref="ResetAndRecycle"/> is called, which sending does by default.
/// </summary>
public abstract class PacketDistributed : IBufferMessage
{
    protected MessageID packetID;

    /// <summary>
    /// The encoded size, or -1 if it has not been calculated yet. Set all fields before sending a message, because later changes do not update the
    /// size.
    /// </summary>
    protected int memoizedSerializedSize = -1;

    // Most callers pass a fixed ID and cast the result, so it is not marked as nullable. Only the dispatcher passes IDs that may not exist, and it
    // checks for null.
#nullable disable annotations
    /// <summary>Takes an empty message from its pool. Returns null if no message has this ID.</summary>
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

    /// <summary>Sends the message to the relation server, which manages relations between players, such as friendships.</summary>
    public void SendPacketToSRS(bool recycle = true)
    {
        MessageSender.Required.SendPacketToSRS(this);
        if (recycle) ResetAndRecycle();
    }

    /// <summary>Merges the first <paramref name="nLen"/> bytes of the data into this message.</summary>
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
        if (_Inst.GetType() != GetType()) throw new InvalidCastException($"Cannot read a {GetType().Name} into a {_Inst.GetType().Name}");
        input.ReadRawMessage(_Inst);
        return _Inst;
    }

    /// <summary>Returns whether all required fields are set, including those of nested messages.</summary>
    public abstract bool IsInitialized();

    /// <summary>Marks all fields as missing, and returns the message and its nested messages to their pools.</summary>
    public abstract void ResetAndRecycle();

    public abstract void InternalMergeFrom(ref ParseContext input);
    public abstract void InternalWriteTo(ref WriteContext output);

    /// <summary>
    /// Resets the field values, which <see cref="ResetAndRecycle"/> leaves unchanged. Code that reads an optional field without checking whether it
    /// is set then gets the default value.
    /// </summary>
    internal virtual void ClearValues() { }

    /// <summary>Skips an unknown field of any type.</summary>
    protected static void SkipField(ref ParseContext input) => UnknownFieldSet.MergeFieldFrom(null, ref input);

    /// <summary>Returns the encoded size of an integer. Each byte holds seven bits, and negative numbers always take ten bytes.</summary>
    protected static int SizeOf(ulong value) => (BitOperations.Log2(value | 1) * 9 + 73) >> 6;
    protected static int SizeOf(uint value) => (BitOperations.Log2(value | 1) * 9 + 73) >> 6;
    protected static int SizeOf(long value) => SizeOf((ulong)value);
    protected static int SizeOf(int value) => SizeOf((ulong)value);

    MessageDescriptor IMessage.Descriptor => MessageDescriptors.Of(GetType().Name);
    int IMessage.CalculateSize() => SerializedSize();
    void IMessage.MergeFrom(CodedInputStream input) => input.ReadRawMessage(this);
}

/// <summary>Sends messages to the servers.</summary>
public interface IMessageSender
{
    void SendPacket(PacketDistributed packet);
    void SendPacketToSRS(PacketDistributed packet);
}

/// <summary>Provides the sender for all messages. The network manager sets it when it starts.</summary>
public static class MessageSender
{
    public static IMessageSender? Current { get; set; }

    internal static IMessageSender Required => Current ?? throw new NullReferenceException("Cannot send the message, because there is no network manager");
}

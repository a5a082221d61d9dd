/*
 * Builds a message for each ID from its protobuf descriptor, passes it to the client's handler and
 * collects whatever goes wrong. Body encodes the fields of one message, Write encodes a single
 * field and calls Body again for a nested message, and Number supplies the numeric values. The
 * test runs once for each member of Values. Faults are gathered in a list instead of ending the
 * loop, so one run names every message that fails.
 */
using Engine;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using SPacket.SocketInstance;

namespace ClientTests.Net;

/// <summary>Tests that no message from the server can break the client, whatever values it contains.</summary>
public class HandlerTests
{
    /// <summary>
    /// None leaves the body empty, so no field is set. Lowest combines the smallest numbers with
    /// empty byte fields, while Plain and Highest share a text with format and pattern characters.
    /// </summary>
    public enum Values { None, Plain, Lowest, Highest }

    [Theory]
    [InlineData(Values.None)]
    [InlineData(Values.Plain)]
    [InlineData(Values.Lowest)]
    [InlineData(Values.Highest)]
    public void Handlers_accept_every_message_with_any_values(Values values)
    {
        using var world = new VillageWorld();
        world.Enter();
        var handlers = new PacketFactoryManagerInstance();
        handlers.Init();
        var faults = new List<string>();
        var current = "";
        void Listen(string text, string trace, LogKind kind)
        {
            // An exception that the client catches and logs never reaches the catch block below,
            // so it is counted here. Ordinary logged errors are not faults, because a handler may
            // reject a value that way.
            if (kind == LogKind.Exception) faults.Add($"{current}: {text} {trace}");
        }

        // The event is static, so the listener has to be removed in the finally block, or it would
        // go on receiving the logs of later tests.
        Log.Received += Listen;
        try
        {
            for (var id = 1; id < (int)MessageID.PACKET_SIZE; id++)
            {
                // IDs without a message class or without a descriptor are skipped.
                if (PacketDistributed.CreatePacket((MessageID)id) is not { } message || MessageDescriptors.Of(message.GetType().Name) is not { } type) continue;
                current = type.Name;
                try
                {
                    handlers.GetPacketHandler((MessageID)id)?.Execute(message.ParseFrom(Body(type, values, 0)));
                    message.ResetAndRecycle();
                    // Work that a handler leaves for the next step runs here, while current still
                    // names the message that caused it.
                    world.Game.Step();
                }
                catch (Exception error)
                {
                    faults.Add($"{current}: {error}");
                }
            }
        }
        finally
        {
            Log.Received -= Listen;
            world.Game.TakeErrors();
        }
        Assert.True(faults.Count == 0, $"{faults.Count} faults:\n{string.Join("\n", faults)}");
    }

    /// <summary>Returns an encoded message in which every list has two elements.</summary>
    static byte[] Body(MessageDescriptor type, Values values, int depth)
    {
        if (values == Values.None) return [];
        using var body = new MemoryStream();
        // The inner using ends before ToArray, because the output buffers its bytes and writes
        // them to the stream when disposed. The stream has to stay open for that call.
        using (var output = new CodedOutputStream(body, leaveOpen: true))
            foreach (var field in type.Fields.InFieldNumberOrder())
                for (var i = 0; i < (field.IsRepeated ? 2 : 1); i++) Write(output, field, values, depth);
        return body.ToArray();
    }

    static void Write(CodedOutputStream output, FieldDescriptor field, Values values, int depth)
    {
        // Ends the recursion for message types that contain themselves. Fields of the outer
        // message have depth 0, so messages are nested up to three levels below it.
        if (field.FieldType == FieldType.Message && depth > 2) return;
        // Nested messages and bytes are both written with a length in front. Any other type is
        // written as a varint, which fits integers, booleans and enums.
        var isText = field.FieldType is FieldType.Message or FieldType.Bytes;
        output.WriteTag(field.FieldNumber, isText ? WireFormat.WireType.LengthDelimited : WireFormat.WireType.Varint);
        if (field.FieldType == FieldType.Message) output.WriteBytes(ByteString.CopyFrom(Body(field.MessageType, values, depth + 1)));
        else if (isText) output.WriteBytes(ByteString.CopyFromUtf8(values == Values.Lowest ? "" : "a*{0}[b]%"));
        else output.WriteUInt64(Number(field.FieldType, values));
    }

    /// <summary>Returns a value for a numeric field. The player has the ID 1, so most messages with plain values refer to the player.</summary>
    static ulong Number(FieldType type, Values values) => (type, values) switch
    {
        (_, Values.Plain) => 1,
        (FieldType.Int64 or FieldType.UInt64, Values.Lowest) => unchecked((ulong)long.MinValue),
        (_, Values.Lowest) => unchecked((ulong)int.MinValue),
        (FieldType.Int64, _) => long.MaxValue,
        (FieldType.UInt64, _) => ulong.MaxValue,
        (FieldType.UInt32, _) => uint.MaxValue,
        _ => int.MaxValue,
    };
}

/*
 * Compares the exact bytes that the client hands to the connection library for each kind of
 * sender: protobuf messages, scripts, and older records made from the fields of a class. Each case
 * in Frames is an action that runs inside the test, after NetWorld has installed its
 * RecordedLibrary, which keeps the frames as hexadecimal text. Invalid input is tested separately,
 * because it must produce no frame at all.
 */
using WLPNetwork.Packet;

namespace ClientTests.Net;

public sealed class SendTests : IDisposable
{
    readonly NetWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// For protobuf messages and scripts, the first four bytes are a header that ends with the ID,
    /// high byte first, and the body follows. In the ping, 0801 sets field 1 to 1 and 10AC02 sets
    /// field 2 to 300, as 0x2C + 2 * 128. A null frame means that nothing may be sent.
    /// </summary>
    public static TheoryData<string, Action, string?> Frames => new()
    {
        { "a ping", () => Ping(1, 300).SendPacket(), "FE000001" + "080110AC02" },
        { "a value of 0 that was set", () => New<CG_Init_ScnOK>(MessageID.PACKET_CG_INIT_SCNOK, m => m.SetInitScnRet(0)).SendPacket(), "FE000004" + "0800" },
        { "a message without fields", () => New<CG_Revival>(MessageID.PACKET_CG_REVIVAL).SendPacket(), "FE000089" },
        { "a large id", () => New<CG_Transfer>(MessageID.PACKET_CG_TRANSFER, m => { m.SetProfession(2); m.SetTransferOp(1); }).SendPacket(), "FE00021B" + "08021001" },
        { "for the second server", () => Ping(1, null).SendPacketToSRS(), "00900001" + "0801" },
        { "nothing for the second server", () => New<CG_Revival>(MessageID.PACKET_CG_REVIVAL).SendPacketToSRS(), null },
        { "from a script", () => ForScripts.SendMessage(0x1234, new LuaMessageBuffer([7, 8])), "FD001234" + "0708" },
        { "without a body, from a script", () => ForScripts.SendMessage(5, new LuaMessageBuffer([])), "FD000005" },
        { "from a script for the second server", () => ForScripts.SendMessageToSRS(5, new LuaMessageBuffer([9])), "01900005" + "09" },
        { "id 0 from a script", () => ForScripts.SendMessage(0, new LuaMessageBuffer([7])), null },
        { "scene ready", () => ClientNetMng.SendOldClientData(new SPacket_Byte((byte)ePacketByte.CTS_BYTE_InScnOK, 0)), "0B1700" },
        { "a record without padding", () => ClientNetMng.SendOldClientData(new Odd()), "01" + "0200" + "FFFFFFFF" + "0304" + "05000600" },
        { "bytes", () => ClientNetMng.SendData_Bytes([1, 2, 3], 2), "0102" },
    };

    [Theory]
    [MemberData(nameof(Frames))]
    public void Messages_are_encoded_for_their_receiver(string what, Action send, string? frame)
    {
        send();
        // Single also fails if an action sends more than one frame.
        Assert.True(frame == null ? world.Library.Frames.Count == 0 : world.Library.Frames.Single() == frame, what);
        Assert.Empty(world.Errors);
    }

    [Fact]
    public void Invalid_messages_are_reported_and_not_sent()
    {
        // A message with missing required fields throws when it is sent, not when it is created.
        Assert.Throws<UninitializedMessageException>(() => New<CG_SRS_Test>(MessageID.PACKET_CG_SRS_TEST).SendPacket());
        Assert.Throws<ArgumentException>(() => ForScripts.SendMessage(5, new LuaMessageBuffer(new byte[65_533])));
        ClientNetMng.SendData_Bytes([1], 2);
        ForScripts.SendMessage(5, new LuaMessageBuffer(null!));
        ForScripts.SendSelectChar(-1);
        // The three calls before this line log an error and return, unlike the two above them,
        // which throw.
        Assert.Equal(3, world.Errors.Count);
        Assert.Empty(world.Library.Frames);
        Assert.Empty(world.Library.Calls);

        // When the library refuses a frame, the sender gets no exception, and a warning is the
        // only trace.
        world.Library.Answer = -1;
        Ping(1, 2).SendPacket();
        Assert.Single(world.Warnings, static text => text.StartsWith("Cannot send a frame"));
    }

    static ClientNetMngForLua ForScripts { get; } = new();

    /// <summary>
    /// Without a time the field stays unset and is left out of the frame, which differs from
    /// setting it to 0.
    /// </summary>
    static CG_PING Ping(uint noparam, uint? time) => New<CG_PING>(MessageID.PACKET_CG_PING, ping =>
    {
        ping.SetNoparam(noparam);
        if (time is { } value) ping.SetLocaltime(value);
    });

    /// <summary>
    /// The ID and the type argument must belong together, or the cast throws.
    /// </summary>
    static T New<T>(MessageID id, Action<T>? fill = null) where T : PacketDistributed
    {
        var message = (T)PacketDistributed.CreatePacket(id);
        fill?.Invoke(message);
        return message;
    }

    /// <summary>
    /// Fields are written in the order of their declaration, low byte first and without gaps,
    /// private ones included: 1 + 2 + 4 + 2 + 4 = 13 bytes. The string and the long are left out.
    /// Moving a field changes the expected frame.
    /// </summary>
    sealed class Odd
    {
#pragma warning disable CS0414
        public byte a = 1;
        readonly short b = 2;
        public int c = -1;
        public string notOnTheWire = "x";
        public long neitherThis = 9;
        public byte[] d = [3, 4];
        public ushort[] e = [5, 6];
#pragma warning restore CS0414
    }
}

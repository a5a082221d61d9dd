/*
 * Checks the generated message classes against exact protobuf bytes, and the way packets are
 * created by id and sent. Examples pairs messages with their encoding, which is tested for writing
 * and for reading back. Other tests feed hand-made bytes to ParseFrom to see that unknown fields
 * are skipped and damaged input is rejected. The sending test replaces the process-wide
 * MessageSender.Current by a recording Sender and must clear it afterwards.
 */
using Google.Protobuf;

namespace Schema.Tests;

public class MessageTests
{
    /// <summary>
    /// A tag is the field number times 8 plus the wire type, so 08 is field 1 as a number and 0A is
    /// field 1 with a length. 300 becomes AC 02, because 44 + 2 * 128 = 300. A field set to 0 is
    /// still written, and -1 takes ten bytes, because it is extended to 64 bits.
    /// </summary>
    public static TheoryData<PacketDistributed, string> Examples => new()
    {
        { new CG_Use_Skill { NSkillIndex = 5, NSkillDirection = 300 }, "08 05 10 AC 02" },
        { new CG_PING { Noparam = 1, Localtime = 300 }, "08 01 10 AC 02" },
        { new CG_Init_ScnOK { InitScnRet = 0 }, "08 00" },
        { new GC_WorldBoss_DamageRank { BossHp = -1 }, "28 FF FF FF FF FF FF FF FF FF 01" },
        { DamageRank(), "0A 06 08 64 12 02 61 62 28 07" },
        { new GC_StartEscort(), "" },
        // Field numbers from 16 upwards need two bytes for their tag. Field 5 is declared before field 4, but written after it.
        { Mail(), "10 01 BA 01 02 C2 BB C0 01 05" },
        { new GC_RANK_SINGLE_PLAYER { Name = ByteString.CopyFrom(0x61), Occupation = 3 }, "20 03 2A 01 61" },
    };

    static GC_WorldBoss_DamageRank DamageRank()
    {
        var message = new GC_WorldBoss_DamageRank { BossHp = 7 };
        message.AddSTongData(new WorldBossRankList { NDamge = 100, SzName = ByteString.CopyFrom(0x61, 0x62) });
        return message;
    }

    static GC_Mail Mail() => new() { Type = 1, StrText = ByteString.CopyFrom(0xC2, 0xBB), YinLiang = 5 };

    [Theory]
    [MemberData(nameof(Examples))]
    public void Messages_are_serialised_to_the_exact_bytes(PacketDistributed message, string bytes)
    {
        var expected = Bytes(bytes);
        // The size is calculated before writing, so an error in SerializedSize shows up here as
        // well.
        var body = new byte[message.SerializedSize()];
        message.WriteTo(body.AsSpan());
        Assert.Equal(expected, body);

        // Reads the bytes into a new message of the same class and writes it through the stream
        // overload, which must agree with the span overload.
        var again = (PacketDistributed)Activator.CreateInstance(message.GetType())!;
        again.ParseFrom(expected, expected.Length);
        var stream = new MemoryStream();
        // Disposing the output flushes its buffer, so this has to happen before the stream is
        // read.
        using (var output = new CodedOutputStream(stream, leaveOpen: true)) again.WriteTo(output);
        Assert.Equal(expected, stream.ToArray());
    }

    [Theory]
    [InlineData("F8 07 05")] // A variable-length number.
    [InlineData("F9 07 01 02 03 04 05 06 07 08")] // Eight bytes.
    [InlineData("FA 07 02 08 09")] // A byte string whose content looks like a known field.
    [InlineData("FB 07 08 09 FC 07")] // A group.
    [InlineData("FD 07 01 02 03 04")] // Four bytes.
    [InlineData("0A 02 08 09")] // A known field number with a different type.
    public void Unknown_fields_are_skipped(string unknown)
    {
        // The unknown field is placed between two known ones. Skipping too few or too many bytes
        // would spoil the second value.
        var body = Bytes($"08 05 {unknown} 10 AC 02");
        var message = (CG_Use_Skill)new CG_Use_Skill().ParseFrom(body, body.Length);
        Assert.Equal((5, 300), ((int)message.NSkillIndex, (int)message.NSkillDirection));
        Assert.False(message.HasWSkillTargetID);
    }

    [Theory]
    [InlineData("08")] // Ends within a field.
    [InlineData("0A 06 08 64")] // A nested message that is longer than the body.
    [InlineData("0A FF FF FF FF 0F")] // A negative length.
    [InlineData("0A FF FF FF FF 07")] // A length of two gigabytes in a body of six bytes.
    [InlineData("00")] // Field numbers start at 1.
    [InlineData("0C")] // The end of a group that was never started.
    [InlineData("28 FF FF FF FF FF FF FF FF FF FF 01")] // A number that is too long.
    public void Damaged_messages_are_rejected(string bytes)
    {
        var body = Bytes(bytes);
        // Whatever the damage, callers get this one exception type and not, for example, an index
        // or memory error.
        Assert.Throws<InvalidProtocolBufferException>(() => new GC_WorldBoss_DamageRank().ParseFrom(body, body.Length));
    }

    [Fact]
    public void Excessive_nesting_is_rejected()
    {
        // Each FB 07 starts a group in field 127 that never ends. A recursive reader without a
        // depth limit would overflow the stack, which ends the whole process and cannot be caught.
        var body = Enumerable.Repeat(new byte[] { 0xFB, 0x07 }, 100_000).SelectMany(group => group).ToArray();
        Assert.Throws<InvalidProtocolBufferException>(() => new GC_WorldBoss_DamageRank().ParseFrom(body, body.Length));
    }

    [Fact]
    public void Required_fields_are_checked_in_nested_messages()
    {
        var message = new GC_WorldBoss_DamageRank();
        Assert.True(message.IsInitialized());
        message.AddSTongData(new WorldBossRankList { NDamge = 1 });
        // The outer message has no unset required fields of its own. It is incomplete because
        // SzName is missing in the entry, and an empty value is enough to set it.
        Assert.False(message.IsInitialized());
        message.GetSTongData(0).SzName = ByteString.Empty;
        Assert.True(message.IsInitialized());
    }

    [Fact]
    public void Repeated_fields_keep_their_order_and_single_ones_their_last_value()
    {
        // List entries and values of field 5 alternate, so entries must be collected even if they
        // are not adjacent.
        var body = Bytes("0A 02 08 01 28 05 0A 02 08 02 28 06");
        var message = (GC_WorldBoss_DamageRank)new GC_WorldBoss_DamageRank().ParseFrom(body, body.Length);
        Assert.Equal([1UL, 2UL], message.sTongDataList.Select(entry => entry.NDamge));
        Assert.Equal(6, message.BossHp);
    }

    [Fact]
    public void Resetting_clears_flags_and_lists_but_keeps_the_last_value()
    {
        var message = DamageRank();
        Assert.Equal(10, message.SerializedSize());
        message.ResetAndRecycle();
        // BossHp still returns 7 after the reset, so its value means nothing unless HasBossHp is
        // true.
        Assert.Equal((false, 7, 0, 0), (message.HasBossHp, message.BossHp, message.sTongDataCount, message.SerializedSize()));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50_000)]
    [InlineData(65535)]
    public void An_id_without_a_message_returns_null(int id) => Assert.Null(PacketDistributed.CreatePacket((MessageID)id));

    [Fact]
    public void Every_id_creates_the_message_of_that_name()
    {
        // Relies on the ids having no gaps between PACKET_NONE and PACKET_SIZE.
        for (var id = MessageID.PACKET_NONE + 1; id < MessageID.PACKET_SIZE; id++)
        {
            var message = PacketDistributed.CreatePacket(id);
            Assert.Equal(id, message.GetPacketID());
            Assert.Equal(id.ToString(), "PACKET_" + message.GetType().Name.ToUpperInvariant());
        }
    }

    [Fact]
    public void A_message_is_recycled_after_sending_unless_told_otherwise()
    {
        var sender = new Sender();
        MessageSender.Current = sender;
        try
        {
            var message = new CG_PING { Noparam = 1 };
            // Recycles by default, so the flag is cleared once the call returns.
            message.SendPacket();
            Assert.False(message.HasNoparam);
            message.Noparam = 2;
            message.SendPacketToSRS(recycle: false);
            Assert.True(message.HasNoparam);
            Assert.Equal(["game 1", "relations 2"], sender.Sent);
        }
        finally
        {
            MessageSender.Current = null;
        }
    }

    sealed class Sender : IMessageSender
    {
        public List<string> Sent { get; } = [];
        /// <summary>
        /// The value is turned into text immediately, because the message may be reset right after
        /// sending.
        /// </summary>
        public void SendPacket(PacketDistributed packet) => Sent.Add($"game {((CG_PING)packet).Noparam}");
        public void SendPacketToSRS(PacketDistributed packet) => Sent.Add($"relations {((CG_PING)packet).Noparam}");
    }

    static byte[] Bytes(string text) => Convert.FromHexString(text.Replace(" ", ""));
}

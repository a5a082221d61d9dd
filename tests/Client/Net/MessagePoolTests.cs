/*
 * Tests how messages are taken from pools and given back, and how the registry maps message IDs to
 * handlers. The constructor fills the static pools through GameManager, and Dispose uninstalls
 * them so that later tests start without them. Take and CreatePacket hand out messages, while
 * ResetAndRecycle returns them, together with the messages nested in them.
 */
using SPacket.SocketInstance;

namespace Client.Tests.Net;

/// <summary>Tests for message pools, and for the handlers for each message ID.</summary>
public sealed class MessagePoolTests : IDisposable
{
    public MessagePoolTests()
    {
        var registry = new ObjPoolManager();
        registry.Init();
        GameManager.InitPacketBareObjectPools(registry);
    }

    public void Dispose() => MessagePools.Install(null);

    [Fact]
    public void A_recycled_message_is_empty_when_it_is_reused()
    {
        var message = GC_Mail.Take();
        message.Type = 3;
        message.StrText = Google.Protobuf.ByteString.CopyFromUtf8("secret");
        message.ResetAndRecycle();
        // Recycling does not clear the values at once, so a recycled message can still show old
        // data until it is reused.
        Assert.Equal(3, message.Type);

        var again = GC_Mail.Take();
        Assert.Same(message, again);
        // 0x50 is the tag of field 10 as a varint, so these two bytes set only ItemID2, to 7.
        again.ParseFrom([0x50, 0x07], 2);
        Assert.Equal((0, false, 0, 7), (again.Type, again.HasType, again.StrText.Length, again.ItemID2));
    }

    [Fact]
    public void A_pool_keeps_one_message_and_takes_back_nested_ones()
    {
        var mails = GC_Mails.Take();
        // Twice field 1 with a length of 2, each time holding field 2 as a varint: two mails with
        // the values 1 and 2, in 8 bytes.
        mails.ParseFrom([0x0A, 0x02, 0x10, 0x01, 0x0A, 0x02, 0x10, 0x02], 8);
        var (first, second) = (mails.GetMails(0), mails.GetMails(1));
        Assert.NotSame(first, second);
        Assert.Equal(0, GameManager.GC_MailPool.Count);

        mails.ResetAndRecycle();
        // Both nested mails come back, but there is room for one. The first is kept and the second
        // is dropped.
        Assert.Equal(1, GameManager.GC_MailPool.Count);
        Assert.Same(first, PacketDistributed.CreatePacket(MessageID.PACKET_GC_MAIL));
    }

    [Fact]
    public void Other_threads_do_not_use_the_pools()
    {
        PacketDistributed? other = null;
        var thread = new Thread(() =>
        {
            other = PacketDistributed.CreatePacket(MessageID.PACKET_GC_MAIL);
            other.ResetAndRecycle();
        });
        thread.Start();
        thread.Join();
        // If the other thread had recycled its message into the pool, this call would return that
        // same message.
        Assert.NotSame(other, PacketDistributed.CreatePacket(MessageID.PACKET_GC_MAIL));
    }

    [Fact]
    public void Every_message_has_its_handler()
    {
        var registry = new PacketFactoryManagerInstance();
        Assert.True(registry.Init());
        Assert.Null(registry.GetPacketHandler(MessageID.PACKET_NONE));
        // PACKET_SIZE is one past the last valid ID, so it lies outside the table, whereas
        // PACKET_NONE has an empty entry.
        Assert.Throws<IndexOutOfRangeException>(() => registry.GetPacketHandler(MessageID.PACKET_SIZE));
        // The names must match exactly: PACKET_GC_MAIL belongs to GC_MAILHandler.
        for (var id = MessageID.PACKET_NONE + 1; id < MessageID.PACKET_SIZE; id++)
            Assert.Equal(id + "Handler", "PACKET_" + registry.GetPacketHandler(id)!.GetType().Name);

        var ping = registry.GetPacketHandler(MessageID.PACKET_CG_PING)!;
        registry.AddPacketHander(MessageID.PACKET_CG_PING, new GC_MAILHandler());
        registry.RemovePacket(ping);
        // Neither adding a handler for an occupied ID nor removing one changes the registry.
        Assert.Same(ping, registry.GetPacketHandler(MessageID.PACKET_CG_PING));
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_ERROR, ping.Execute(null));
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_CONTINUE, ping.Execute(new CG_PING()));
        Assert.Throws<InvalidCastException>(() => ping.Execute(new GC_Mail()));
    }
}

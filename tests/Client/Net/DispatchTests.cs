/*
 * Feeds raw records to the network layer and checks which handler receives them, how many errors
 * are logged and whether pooled messages are returned. Library.Deliver adds length prefixes to
 * packets, while DeliverRaw takes bytes that may be damaged; world.Step then lets the client
 * process them. RecordingHandler notes the legacy packets with id 77 in a static list, which the
 * constructor clears for each test. CountingPool counts messages taken and returned, so a message
 * lost on an error path shows up as a difference.
 */
using System.Diagnostics;
using AIToolkit;
using Engine;
using WLPNetwork.Packet;

namespace ClientTests.Net;

public sealed class DispatchTests : IDisposable
{
    readonly NetWorld world = new();
    readonly CountingPool pool = new();

    public DispatchTests()
    {
        // One pool serves the ids from 1 to PACKET_SIZE - 1, so its two counters cover all of
        // them.
        MessagePools.Install([.. Enumerable.Repeat(pool, (int)MessageID.PACKET_SIZE - 1)]);
        GameTimer.instance.ServerTimeStamp = 0;
        PacketHandlerMng.GetInstance().AddPacketHandler(77, new RecordingHandler());
        RecordingHandler.Seen.Clear();
    }

    public void Dispose()
    {
        MessagePools.Install(null);
        world.Dispose();
    }

    /// <summary>
    /// In the first two rows the id is 2 and the body 08 09 is protobuf field 1 with value 9, which
    /// becomes the server time. After a leading 0 the second byte decides the route. The last two
    /// rows must change nothing and log nothing.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 0xFB, 0, 2, 0, 8, 9 }, 9)]
    [InlineData(new byte[] { 0, 0xFB, 2, 0, 8, 9 }, 9)]
    [InlineData(new byte[] { 0xFD, 0, 2, 0, 8, 9 }, 0)]
    [InlineData(new byte[] { 0xFF }, 0)]
    public void The_first_byte_determines_the_route(byte[] packet, double time)
    {
        world.Library.Deliver(packet);
        world.Step();
        Assert.Equal(time, GameTimer.instance.ServerTimeStamp);
        Assert.Empty(world.Errors);
        Assert.Equal(pool.Taken, pool.Returned);
    }

    [Fact]
    public void Legacy_packets_are_passed_to_their_handler_unchanged()
    {
        // Packet 77 reaches the handler with its id byte, as 4D. Packet 78 has no handler and is
        // dropped without an error.
        world.Library.Deliver([77, 1, 2], [78, 1], [0, 1, 2]);
        world.Step();
        Assert.Equal(["4D0102"], RecordingHandler.Seen);
        Assert.Empty(world.Errors);
    }

    /// <summary>
    /// These records must each cause exactly one error. Entries made with Record have a correct
    /// length, so the next record can still be found; the last three damage the length itself.
    /// </summary>
    public static TheoryData<string, byte[]> Damage => new()
    {
        { "a single zero", Record([0]) },
        { "a message without an id", Record([0xFB, 0]) },
        { "a packet for scripts without an id", Record([0xFC, 0, 1]) },
        { "an empty record", Record([]) },
        { "an oversized record", Record(new byte[262_145]) },
        { "an oversized body", Record([0xFB, .. new byte[131_080]]) },
        { "a negative length, which hides the rest", [0xFF, 0xFF, 0xFF, 0xFF] },
        { "a length past the end", [200, 0, 0, 0, 1] },
        { "half a length", [1, 0] },
    };

    [Theory]
    [MemberData(nameof(Damage))]
    public void A_damaged_record_does_not_affect_the_others(string what, byte[] damaged)
    {
        // The two added zeros give ToInt32 the four bytes it needs even for [1, 0]. If the length
        // is negative, 200 or incomplete, the start of the next record is unknown, so none is
        // appended or expected.
        var hidesRest = BitConverter.ToInt32([.. damaged, 0, 0]) is < 0 or 200 || damaged.Length < 4;
        world.Library.DeliverRaw([.. Record([77, 1]), .. damaged, .. hidesRest ? [] : Record([77, 2])]);
        world.Step();
        Assert.Equal(hidesRest ? ["4D01"] : ["4D01", "4D02"], RecordingHandler.Seen);
        Assert.True(world.Errors.Count == 1, what);
        Assert.Equal(pool.Taken, pool.Returned);
    }

    [Theory]
    [InlineData(new byte[] { 0xFB, 0, 2, 0, 8 }, "cut off")]
    [InlineData(new byte[] { 0xFB, 0, 0, 0 }, "no message has id 0")]
    [InlineData(new byte[] { 0xFB, 0, 0x3E, 2 }, "id 574 is past the table")]
    public void After_an_invalid_message_the_next_record_is_handled_at_once(byte[] packet, string what)
    {
        // Unlike a damaged length, a bad message leaves the record boundary intact, so one Step
        // must reach the second record.
        world.Library.Deliver(packet, [77, 1]);
        world.Step();
        Assert.Single(RecordingHandler.Seen);
        Assert.True(world.Errors.Count == 1, what);
        Assert.Equal(pool.Taken, pool.Returned);
    }

    [Fact]
    public void Many_damaged_records_are_spread_over_several_frames()
    {
        world.Library.Deliver([.. Enumerable.Repeat<byte[]>([0], 50), [77, 1]]);
        world.Step();
        // One frame stops after 20 errors, so 50 bad records take 20 + 20 + 10, and the good
        // record follows in the third frame.
        Assert.Equal(20, world.Errors.Count);
        for (var i = 0; i < 2; i++) world.Step();
        Assert.Equal((50, 1), (world.Errors.Count, RecordingHandler.Seen.Count));
    }

    [Fact]
    public void Packets_wait_while_a_scene_loads_and_are_then_handled_first()
    {
        // Loading starts while the first packet is being handled, so the second must wait although
        // it came in the same delivery. Act is cleared before loading ends, or the next packet
        // would pause the queue again.
        RecordingHandler.Act = () => world.Net.SetLoadingScn(true);
        world.Library.Deliver([77, 1], [77, 2]);
        world.Library.Deliver([77, 3]);
        world.Step();
        world.Step();
        Assert.Equal(["4D01"], RecordingHandler.Seen);
        RecordingHandler.Act = null;
        world.Net.SetLoadingScn(false);
        world.Step();
        Assert.Equal(["4D01", "4D02", "4D03"], RecordingHandler.Seen);
    }

    /// <summary>Takes a few seconds by default. Set FUZZ_PACKETS=1000000 for a longer run.</summary>
    [Fact]
    public void Random_and_mutated_records_only_cause_log_entries()
    {
        var packets = int.TryParse(Environment.GetEnvironmentVariable("FUZZ_PACKETS"), out var count) ? count : 400_000;
        // The counting pool creates the same message type for every id, so it is removed to let
        // the random packets reach other message classes.
        MessagePools.Install(null);
        var random = new Random(11);
        var console = Console.Error;
        Console.SetError(TextWriter.Null);
        DebugLogger.isErrorLogOutput = false;
        try
        {
            var memory = new List<long>();
            for (var i = 0; i < packets; i++)
            {
                // This takes one sample in the middle of each third: for 400,000 packets at
                // 66,666, 199,999 and 333,332. The count must be at least 3, because packets / 3
                // is a divisor.
                if (i % (packets / 3) == packets / 6) memory.Add(GC.GetTotalMemory(true));
                world.Library.DeliverRaw(RandomRecords(random));
                world.Step();
                world.ClearRecords();
                // A random packet may have started loading a scene, which would hold back the
                // packets after it.
                world.Net.SetLoadingScn(false);
                // Some packets create characters, which only appear and disappear in the next frames.
                if (i % 500 == 0) FrameLoop.Step(0.02f);
            }
            // If every packet were kept, memory would grow by 13 MB in each third of the run. Data that is loaded on first use only affects one of
            // the thirds, so the smaller increase is checked.
            Assert.InRange(Math.Min(memory[1] - memory[0], memory[2] - memory[1]), long.MinValue, 5 << 20);
        }
        finally
        {
            DebugLogger.isErrorLogOutput = true;
            Console.SetError(console);
        }
        RecordingHandler.Seen.Clear();
        world.Library.Deliver([77, 1]);
        world.Step();
        world.Step();
        Assert.Contains("4D01", RecordingHandler.Seen);
    }

    static byte[] RandomRecords(Random random)
    {
        // The length is 1 to 199 bytes, hence the length checks before bytes 1 to 3 are set. The
        // fourth outcome of the switch leaves the packet fully random.
        var packet = new byte[random.Next(1, 200)];
        random.NextBytes(packet);
        switch (random.Next(4))
        {
            case 0:
                (packet[0], packet[^1]) = (0xFB, 0);
                // This gives ids from 0 to 767, both valid ones and ones past the table.
                if (packet.Length > 3) (packet[2], packet[3]) = ((byte)random.Next(256), (byte)random.Next(3));
                break;
            case 1:
                if (packet.Length > 3) (packet[0], packet[1], packet[2], packet[3]) = (0, 0xD0, (byte)random.Next(5), 0);
                break;
            case 2:
                packet[0] = 34;
                break;
        }
        var record = Record(packet);
        // One record in eight gets a random byte in its length prefix. In the highest byte, a
        // value from 128 makes the length negative.
        if (random.Next(8) == 0) record[random.Next(4)] = (byte)random.Next(256);
        return record;
    }

    /// <summary>
    /// The length does not count its own four bytes: [77, 1] becomes 02 00 00 00 4D 01.
    /// </summary>
    static byte[] Record(byte[] packet) => [.. BitConverter.GetBytes(packet.Length), .. packet];

    sealed class RecordingHandler : IPacketHandler
    {
        public static readonly List<string> Seen = [];
        public static Action? Act;

        public int ParseFromBytes(byte[] packBuf, int nPackBufSize)
        {
            Seen.Add(Convert.ToHexString(packBuf, 0, nPackBufSize));
            return nPackBufSize;
        }

        public int DoProcessing()
        {
            // Act runs in the middle of processing, which lets a test change the state between two
            // packets of one frame.
            Act?.Invoke();
            return 0;
        }
    }

    sealed class CountingPool : IMessagePool
    {
        public int Taken, Returned;

        public PacketDistributed Acquire()
        {
            Taken++;
            return new GC_RET_PING();
        }

        public void Release(PacketDistributed message) => Returned++;
    }
}

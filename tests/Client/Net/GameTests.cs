/*
 * Runs the client's network code against a GameServer in the same process, joined by a
 * MemoryTransport. Nothing runs by itself: the first two tests call server.Step and world.Step to
 * move packets between the sides, while the third reads records straight from a ConnectionLibrary
 * over a SlowTransport. Time is simulated as well, through ManualClock or a local variable, so
 * minutes of play pass without waiting.
 */
using Connection;
using Server;
using WLPNetwork.Packet;

namespace ClientTests.Net;

/// <summary>Tests with client and server in one process, from the login to entering the world.</summary>
public sealed class GameTests : IDisposable
{
    readonly GameServer server = new(new ServerSettings { ProofRounds = Credentials.MinRounds }, seed: 1);
    readonly ManualClock clock = new();
    readonly NetWorld world;

    public GameTests()
    {
        // The role list is static and keeps entries from earlier tests, while the login test
        // expects it to be empty.
        LoginData.loginRoleList.Clear();
        world = new NetWorld(new ConnectionLibrary(new MemoryTransport(server), clock));
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_player_can_log_in_create_a_character_and_enter_the_world()
    {
        Assert.Equal(LoginResult.Success, ClientNetMng.SendLoginALL("", "", "token", "", "", "", "memory", 3100));
        Tick();
        Assert.Empty(LoginData.loginRoleList);

        PlayerPreferenceData.SkipNewBieCopyScene = true;
        ClientNetMng.SendCreateChar(0, 1, 2, ConverUtil.utf8ToGbk("林夕"u8.ToArray()));
        Tick();
        Tick();
        Tick();
        Assert.Equal(server.World.Start, world.Net.clientCI!.iCurScnID);
        Assert.Equal(server.Players[0].Character!.Id, world.Net.clientCI.nCharID);
        Assert.True(world.Net.bLoadingScn);
        // The server creates the figure only after the client reports that the scene is ready,
        // which is done by hand below because no scene is loaded here.
        Assert.Null(server.Players[0].Figure);
        Assert.Empty(world.Errors);

        world.Net.SetLoadingScn(false);
        ClientNetMng.SendOldClientData(new SPacket_Byte((byte)ePacketByte.CTS_BYTE_InScnOK, 0));
        Tick();
        Assert.NotNull(server.Players[0].Figure);

        world.Net.OnApplicationQuit();
        Tick();
        Assert.Empty(server.Players);
    }

    [Fact]
    public void Loading_a_scene_can_take_minutes()
    {
        ClientNetMng.SendLogin("ada", "secret", "memory", 3100, 1);
        world.Net.SetLoadingScn(true);
        for (var second = 0; second < 180; second++)
        {
            // Both clocks must advance together: 180 passes of one second make three minutes of
            // loading without traffic from a player.
            clock.Seconds++;
            server.Step(1);
            world.Step();
        }
        Assert.Single(server.Players);
        Assert.Equal(SlotStatus.Connected, ClientNetMng.GetSlotStatus());
    }

    [Fact]
    public void On_a_slow_connection_records_arrive_late_but_in_order()
    {
        double time = 0;
        // The fixed seed repeats the same delays in each run; about one record in 50 takes 0.45
        // seconds instead of 0.15.
        var random = new Random(1);
        var slow = new SlowTransport(new MemoryTransport(server), () => time, () => random.Next(50) == 0 ? 0.45 : 0.15);
        var library = new ConnectionLibrary(slow);
        Assert.Equal(LoginResult.Success, library.Login("ada", "secret", "memory", 3100, 1, "", 8));
        var buffer = new byte[1 << 16];
        // Takes what the login left behind, because the loop below reads each record as a numbered
        // test packet.
        library.RecvAllCmds(buffer, buffer.Length);

        var sentAt = new List<double>();
        var order = new List<byte>();
        for (; time < 4; time += 0.02)
        {
            if (sentAt.Count < 100)
            {
                server.Players[0].SendPacket([(byte)sentAt.Count]);
                sentAt.Add(time);
            }
            // A record is a length of four bytes and then the packet, here one byte. Records
            // therefore start 5 bytes apart, with the number at offset 4: the second one is read
            // from buffer[9].
            for (int size = library.RecvAllCmds(buffer, buffer.Length), at = 0; at < size; at += 5)
            {
                // The upper bound is the longest delay plus one polling step, 0.45 + 0.02 = 0.47,
                // with a little room for rounding.
                Assert.InRange(time - sentAt[buffer[at + 4]], 0.149, 0.48);
                order.Add(buffer[at + 4]);
            }
        }
        Assert.Equal(Enumerable.Range(0, 100).Select(number => (byte)number), order);
    }

    /// <summary>
    /// The server steps first, so that its replies can reach the client within the same tick.
    /// </summary>
    void Tick()
    {
        server.Step(0.02);
        world.Step();
    }

    /// <summary>A clock that the test advances.</summary>
    sealed class ManualClock : TimeProvider
    {
        public int Seconds = 1;
        public override long TimestampFrequency => 1;
        public override long GetTimestamp() => Seconds;
    }
}

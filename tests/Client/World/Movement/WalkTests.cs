/*
 * Plays the client against a server in the same process and compares the player's position on
 * screen with the one the server holds. A test enters the village, moves the player by keys, by a
 * tap or by an order to run, and steps the game at 30 frames per second. Where others matter, a
 * second player named bea joins and her received messages are examined. The limits per frame are
 * multiples of the distance a player covers in one frame, so a correction by the server shows up
 * as a step that is too long or too short.
 */
using ClientTests.Net;
using Connection;
using Engine;

/// <summary>Tests for walking through the village, as seen by the player, the server and others.</summary>
public sealed class WalkTests : IDisposable
{
    /// <summary>
    /// Tests that need other tables or another map dispose this world first and then assign a new
    /// one, which Dispose releases at the end.
    /// </summary>
    VillageWorld world = new();
    static ClientCha Self => VillageWorld.Self;
    static Vector3 At => Self.Transform.Position;

    public void Dispose() => world.Dispose();

    /// <summary>Messages arrive 150 ms late, and one in fifty 450 ms late.</summary>
    [Fact]
    public void The_player_is_never_pulled_back_on_a_slow_connection()
    {
        // The fixed seed delays the same messages in each run, so a failure can be repeated.
        var random = new Random(1);
        // The delays are measured on the game's own clock, in seconds, so they pass with the
        // simulated frames and not in real time.
        ConnectionLibrary.Current = new ConnectionLibrary(new SlowTransport(new MemoryTransport(world.Game.Server),
            static () => Clock.UnscaledNow, () => random.Next(50) == 0 ? 0.45 : 0.15));
        world.Enter();
        var bea = world.Join("bea");
        world.Game.Step(30);
        var step = Self.GetSpeed() / 30f;
        var held = "";
        foreach (var keys in (string[])["w", "wd", "d", "s", "sa", "w", "a", "wd"])
        {
            // Only the difference between the two sets of keys is sent. From "w" to "wd", w stays
            // down and d is added. From "d" to "s", both changes happen before the next frame, so
            // the player does not stop in between.
            foreach (var key in held.Except(keys)) InputFeed.KeyUp(key);
            foreach (var key in keys.Except(held)) InputFeed.KeyDown(key);
            held = keys;
            var last = At;
            for (var frame = 0; frame < 45; frame++)
            {
                world.Game.Step();
                var moved = GlobalFunction.GetDistance2D(last, At) / step;
                // A stop, a pull back or a diagonal that is faster than a straight line would all
                // leave this range.
                Assert.True(moved is > 0.95f and < 1.05f, $"{moved} times the normal step in frame {frame} of {keys} at {At}.");
                last = At;
            }
        }
        foreach (var key in held) InputFeed.KeyUp(key);
        // Two seconds are enough for the messages that are 450 ms late to arrive before the
        // positions are compared.
        world.Game.Step(60);
        var figure = world.Game.Server.Players[0].Figure!;
        Assert.InRange(figure.DistanceTo(At.x, At.z), 0, 0.02);
        Assert.NotEmpty(bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
    }

    [Fact]
    public void A_click_on_the_ground_moves_the_player_there_and_notifies_others()
    {
        world.Enter();
        var bea = world.Join("bea");
        var ground = new SceneObject("ground") { Layer = Layers.Number("Ground") };
        // The box is centred at a height of 1.5 and is 1 high, so its top lies at 2. It covers the
        // village from 0 to Side in both directions.
        ground.Transform.Position = new Vector3(VillageWorld.Side / 2f, 1.5f, VillageWorld.Side / 2f);
        ground.Add<BoxCollider>().Size = new Vector3(VillageWorld.Side, 1f, VillageWorld.Side);
        world.Game.Step(60);
        // Discards what bea has received so far, so that the list below contains only messages
        // caused by the tap.
        bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE);

        var goal = At + new Vector3(4f, 0f, 3f);
        world.Game.Run.Tap(Camera.Main!.WorldToScreen(goal));
        Assert.True(Self.PathFinderIns.IsAutoPath());
        Assert.True(world.Game.StepUntil(static () => !Self.PathFinderIns.IsAutoPath(), 120));
        world.Game.Step(10);
        Assert.InRange(GlobalFunction.GetDistance2D(goal, At), 0f, 0.2f);
        var received = bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Where(static move => move.WID == Self.objID).ToList();
        // The goal is 5 units away, which fits into one section. Others therefore get one message
        // for the start and one for the end.
        Assert.Equal([(uint)PathFinder.MoveStatus.AutoFindPath, (uint)PathFinder.MoveStatus.JoyStickMove], received.Select(static move => move.MoveType));
        Assert.InRange(GlobalFunction.GetDistance2D(goal, new Vector3(received[1].Posx / 100f, 0f, received[1].Posz / 100f)), 0f, 0.2f);
    }

    /// <summary>
    /// Sections are at most 25 units long, so the first run has one section and the second has
    /// three, of 25, 25 and 10.
    /// </summary>
    [Theory]
    [InlineData(25f)]
    [InlineData(60f)]
    public void A_run_continues_on_the_server_after_a_reconnection(float distance)
    {
        world.Enter();
        var figure = world.Game.Server.Players[0].Figure!;
        var goal = At + new Vector3(-distance, 0f, 0f);
        Self.RunTo(goal);
        world.Game.Step(30);
        ClientCI.OnNetBreak();
        world.Game.Step(30);
        ClientCI.OnNetReConnected();
        world.Game.Step(3);
        // The limit of 600 frames keeps a run that never ends from blocking the test. The check of
        // the goal then fails.
        for (var frames = 0; Self.PathFinderIns.IsAutoPath() && frames < 600; frames++)
        {
            Assert.InRange(figure.DistanceTo(At.x, At.z), 0, 1);
            world.Game.Step();
        }
        world.Game.Step(3);
        Assert.InRange(GlobalFunction.GetDistance2D(goal, At), 0f, 0.2f);
        Assert.InRange(figure.DistanceTo(At.x, At.z), 0, 0.05);
    }

    [Theory]
    [InlineData("Rest")]
    [InlineData("Home")]
    public void Buttons_that_need_a_standing_player_stop_the_run_first(string button)
    {
        world.Dispose();
        world = new VillageWorld(more: ("CastType", """[{ "CastTypeID": 1, "MoveBreak": 1 }, { "CastTypeID": 2, "MoveBreak": 1 }]"""));
        world.Enter();
        world.Game.Step(30);
        Self.RunTo(At + new Vector3(20f, 0f, 0f));
        world.Game.Step(30);
        Assert.True(Self.PathFinderIns.IsAutoPath());
        // Doubled braces stand for single ones here, so Lua receives a table with the button's
        // name, such as { Name = 'Rest' }.
        LuaManager.GetInstance().DoString($"Pause:OnClick({{ Name = '{button}' }})");
        world.Game.Step(10);
        Assert.True(Self.castManager!.IsCasting());
        Assert.False(Self.PathFinderIns.IsAutoPath());
    }

    /// <summary>
    /// The server moves the character in a straight line to the end of each section. On the client, the character runs around the shore, and the
    /// player may take over with the keys at any point.
    /// </summary>
    [Fact]
    public void A_player_who_runs_around_the_lake_is_never_pulled_back()
    {
        world.Dispose();
        var map = Bundle.Open($"{PackedContent.Folder}/Map/lantern_lake.scn.txt{BundleManager.m_bundleExt}")!;
        world = new VillageWorld(map.Read<TextAsset>("lantern_lake.scn.txt")!.Bytes);
        world.Enter();
        world.Game.Step(30);
        var step = Self.GetSpeed() / 30f;
        Vector3 last = At, far = new(5.5f, 0f, 65.5f);
        for (var round = 0; round < 8; round++)
        {
            Self.RunTo(far);
            // The run lasts 90 frames in the first round and 349 in the last, so the keys take
            // over at different places along the shore.
            Go(90 + 37 * round, "run");
            InputFeed.KeyDown('s');
            Go(20, "keys");
            InputFeed.KeyUp('s');
            Go(10, "rest");
        }
        Self.RunTo(far);
        Assert.True(world.Game.StepUntil(static () => !Self.PathFinderIns.IsAutoPath(), 2000));
        Assert.InRange(GlobalFunction.GetDistance2D(far, At), 0f, 0.2f);

        // The variable last is shared by all calls, so a jump between two phases is caught as well
        // as one within a phase.
        void Go(int frames, string how)
        {
            for (var i = 0; i < frames; i++)
            {
                world.Game.Step();
                // When the keys take over, the last step of the run and the first step by keyboard are both taken in the same frame.
                Assert.True(GlobalFunction.GetDistance2D(last, At) < step * 2.05f, $"From {last} to {At} in frame {i} of {how}.");
                last = At;
            }
        }
    }
}

/*
 * Drives a player through simulated key presses and network events, then checks both where the
 * player ends up and which messages the client queued for the server. Hold presses a key for a
 * number of frames, the shared MovementWorld runs those frames, and TakeMoves hands over the
 * movement messages collected so far and removes them. A test that counts messages therefore has
 * to empty the queue before the part it measures. The later tests leave the keyboard aside and
 * cover the target ring, mission reports and memory use.
 */
using Engine;
using static PathFinder.MoveStatus;

/// <summary>Tests for movement with the keyboard, and for the resulting messages to the server.</summary>
public sealed class PlayerControlTests : IDisposable
{
    /// <summary>
    /// The test framework creates a new instance of this class for each test, so no position, key
    /// or queued message carries over.
    /// </summary>
    readonly MovementWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Converts seconds to frames at 30 per second, and adds 0.5 so that a product just below a
    /// whole number is not cut down: 0.1 gives 3 frames and 2 gives 60. No frame runs after the key
    /// is released, so the game reacts to the release only in the next step.
    /// </summary>
    void Hold(char key, float seconds)
    {
        InputFeed.KeyDown(key);
        world.Game.Step((int)(seconds * 30f + 0.5f));
        InputFeed.KeyUp(key);
    }

    [Fact]
    public void The_forward_key_moves_the_player_away_from_the_camera_at_running_speed()
    {
        var start = world.At;
        Hold('w', 2f);
        var distance = world.At - start;
        Assert.Equal(0f, distance.x, 0.01f);
        Assert.InRange(distance.z, 9.5f, 10.5f);
    }

    [Fact]
    public void Movement_is_reported_twice_a_second_and_its_end_once()
    {
        Hold('w', 2f);
        // These frames let the game notice the released key and send the final message. Two
        // seconds at two reports a second, plus the end, give the 5 to 6 messages expected below.
        world.Game.Step(20);
        var moves = world.TakeMoves();
        Assert.InRange(moves.Count, 5, 6);
        Assert.All(moves, static move => Assert.Equal((uint)JoyStickMove, move.MoveType));
        Assert.All(moves.SkipLast(1), static move => Assert.False(move.HasFrame));
        Assert.Equal((true, 0u), (moves[^1].HasFrame, moves[^1].Frame));
        // Positions are sent in hundredths of a unit, so they are divided by 100 before the
        // comparison.
        Assert.Equal(world.At.z, moves[^1].Posz / 100f, 0.02f);
    }

    [Fact]
    public void A_wall_ahead_is_reported_to_the_server()
    {
        // Blocks the row z = 53 for x from 0 to 99, so that the player meets a wall straight
        // ahead.
        for (var x = 0; x < 100; x++) SceneMng.Instance.SetGridWalkable(x, 53, false);
        Hold('w', 0.1f);
        var move = world.TakeMoves()[0];
        // The direction is scaled by 10,000, so straight ahead is (0, 10,000). A blocked way is
        // marked with frame 1, while the end of a movement has frame 0.
        Assert.Equal((true, 1u, 0, 10_000), (move.HasFrame, move.Frame, move.Dx, move.Dy));
        Hold('w', 2f);
        Assert.InRange(world.At.z, 51.9f, 53f);
    }

    [Fact]
    public void A_small_turn_rotates_the_player_but_keeps_the_reported_direction()
    {
        Hold('w', 0.5f);
        Camera.Main!.Transform.Euler = new Vector3(0f, 20f, 0f);
        var start = world.At;
        Hold('w', 0.4f);
        // At about 5 units a second, 0.4 seconds along the turned camera would shift x by about
        // 0.68, so an unchanged x proves that the old direction was kept.
        Assert.Equal(start.x, world.At.x, 0.01f);
        Assert.Equal(20f, world.Player.chaRotation.Euler.y, 0.5f);

        Camera.Main.Transform.Euler = new Vector3(0f, 60f, 0f);
        // Discards earlier messages, so that the count below covers only the turn by 60 degrees.
        world.TakeMoves();
        Hold('w', 0.1f);
        Assert.True(world.At.x > start.x + 0.2f);
        Assert.InRange(world.TakeMoves().Count, 1, 2);
    }

    [Fact]
    public void A_rooted_player_cannot_move()
    {
        world.Player.EnableFlag(GlobalDefine.RoleFlagType.MOVE, false);
        var start = world.At;
        Hold('w', 0.5f);
        Assert.Equal(start, world.At);
    }

    [Fact]
    public void After_reconnecting_no_moves_are_sent_until_the_server_confirms_the_position()
    {
        ClientCI.OnNetBreak();
        Hold('w', 1f);
        Assert.Empty(world.TakeMoves());
        ClientCI.OnNetReConnected();
        Assert.Equal([(uint)StopAutoFindPath, (uint)CurPosition], world.TakeMoves().Select(static move => move.MoveType));
        Hold('w', 0.1f);
        Assert.Empty(world.TakeMoves());
        // The reconnection alone is not enough: moves stay blocked until this call.
        ClientCI.OnServerPullBackPosition();
        Hold('w', 0.1f);
        Assert.NotEmpty(world.TakeMoves());
    }

    [Fact]
    public void A_coloured_ring_shows_whether_the_target_is_friend_or_foe()
    {
        var template = new SceneObject("ring") { Active = false };
        template.Add<Particles>();
        world.Control.targetEffectTemplate = template;
        world.Control.ReUsePlayerControl();
        var other = MovementWorld.Create(20, GlobalDefine.ClientChaType.ClientCha_NPC, 53f, 50f);
        (world.Player.GetGroup, other.GetGroup) = (2, 3);
        world.Player.SetTargetChaID(20);
        var ring = world.Control.targetEffect!;
        // The player is in group 2, so a target in group 3 is a foe with a red ring, and one in
        // group 2 is a friend. The target stays selected, so the colour has to follow the group
        // within one frame.
        foreach (var (group, red) in ((int, float)[])[(3, 1f), (2, 0f)])
        {
            other.GetGroup = group;
            world.Game.Step();
            Assert.Equal((true, 53f, red), (ring.Active, ring.Transform.Position.x, world.Control.targetEffectParticle!.StartColour.r));
        }
        world.Control.ClearState();
        Assert.False(ring.Active);
        world.Game.Step();
        world.Player.targetNpcID = 20;
        world.Player.SetTargetChaID(0);
        world.Game.Step();
        Assert.Equal((false, -1), (ring.Active, world.Player.targetNpcID));
    }

    [Fact]
    public void Reaching_a_mission_location_is_reported_to_the_server()
    {
        const int near = 5, far = 6, guarded = 7, thing = 30;
        string Row(int id, int type, int x) =>
            $$"""{ "Id": {{id}}, "MissionType": {{type}}, "ExploreSceneID": {{GameManager.gameManager.RunningScene}}, "ExploreX": {{x}}, "ExploreZ": 50, "EXploreRadius": 3 }""";
        world.Game.Tables["MissionDictionary"] = $"[{Row(near, 5, 49)}, {Row(far, 5, 60)}, {Row(guarded, 6, 52)}]";
        GCGame.Table.TableManager.Reset();
        // The two Lua tables differ in spelling and are separate globals. Under one name, the
        // second assignment would replace the first.
        LuaManager.GetInstance().DoString($$"""
            MissionManager = { GetAllMissionID = function() return { {{near}}, {{far}}, {{guarded}} } end, GetMissionState = function(id) return id == {{guarded}} and 2 or 1 end }
            MissionManger = { GetClientObjIDCurOwnMission = function(id) return {{thing}} end }
            """);
        MovementWorld.Create(thing, GlobalDefine.ClientChaType.ClientCha_NPC, 52f, 50f);
        // Repeated updates must not repeat a report: twenty calls yield one for each mission
        // within its radius of 3, and none for the far one.
        for (var i = 0; i < 20; i++) world.Control.UpdateMission();
        Assert.Equal([(near, 5u), (guarded, 6u)],
            world.Take<CG_Misssion_Update>(MessageID.PACKET_CG_MISSSION_UPDATE).Select(static report => ((int)report.MissionID, report.Type)));
        Assert.Null(ObjManager.Instance.GetObj(thing));
    }

    [Fact]
    public void Walking_allocates_almost_no_memory()
    {
        InputFeed.KeyDown('w');
        // The first 30 frames are left out of the measurement, so that one-time allocations at the
        // start of walking do not count. The limit then allows about 100 bytes a frame.
        world.Game.Step(30);
        var before = GC.GetAllocatedBytesForCurrentThread();
        world.Game.Step(100);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000);
        InputFeed.KeyUp('w');
    }
}

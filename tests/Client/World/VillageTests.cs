/*
 * Runs a client against an in-memory server, with a second player, bea, who is driven by messages
 * alone. The tests send her moves, step the game and watch her character as this client shows it.
 * Two of them call SlowDown before entering, so that the connections are made through the delayed
 * transport, and then check her movement frame by frame. Distances per frame are a character's
 * speed divided by 30, the number of frames in a second.
 */
using ClientTests.Net;
using Connection;
using Engine;
using Server.Tests;

/// <summary>Tests with the player and others on the same server.</summary>
public sealed class VillageTests : IDisposable
{
    readonly VillageWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Two_players_see_each_other_arrive_walk_and_leave()
    {
        world.Enter();
        var bea = world.Join("bea");
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea") != null));
        var other = VillageWorld.Find("bea")!;
        Assert.Equal((true, true, false), (VillageWorld.Self.IsMainPlayer(), other.IsPlayer(), other.IsMainPlayer()));

        var from = other.Transform.Position;
        for (var i = 1; i <= 10; i++)
        {
            // Ten reports, one unit apart, with only the last marked as standing. The 60 frames
            // after the loop let the shown character catch up.
            bea.Walk(from.x + i, from.z, 90, stands: i == 10);
            world.Game.Step(7);
        }
        world.Game.Step(60);
        Assert.InRange(other.Transform.Position.x, from.x + 9.9f, from.x + 10.1f);
        Assert.InRange(other.Transform.Euler.y, 89f, 91f);

        var player = world.Game.Server.Players.Single(static p => p.Character!.Name == "bea");
        player.Wear(0, 2);
        // The weapon found is also the failure message, so a timeout tells what she held instead.
        Assert.True(world.Game.StepUntil(() => Weapon(other) == "staff"), Weapon(other));
        player.Wear(0, 1);
        Assert.True(world.Game.StepUntil(() => Weapon(other) == "sword"), Weapon(other));

        bea.Library.LeaveGame();
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea") == null));
    }

    /// <summary>Delays messages by 150 ms, and one in fifty by 450 ms.</summary>
    void SlowDown()
    {
        // The fixed seed makes the same sequence of delays in each run.
        var random = new Random(1);
        // At 30 frames per second the usual delay is 4.5 frames and the long one 13.5.
        ConnectionLibrary.Current = new ConnectionLibrary(new SlowTransport(new MemoryTransport(world.Game.Server),
            static () => Clock.UnscaledNow, () => random.Next(50) == 0 ? 0.45 : 0.15));
    }

    /// <summary>Returns the name of the weapon in the character's hand.</summary>
    static string Weapon(ClientCha cha) =>
        cha.Object.GetAllInTree<Transform>(true).Select(static t => t.Name).FirstOrDefault(static name => name is "sword" or "staff") ?? "nothing";

    [Fact]
    public void The_player_keeps_the_same_character_object_when_the_scene_changes()
    {
        SceneChangeTests.Pack("maple_pass", SceneMngTests.Map(VillageWorld.Side, VillageWorld.Side), VillageWorld.Scene);
        world.Enter();
        var self = VillageWorld.Self;
        // Exists only on this client, to show that the scene change clears out everyone but the
        // player.
        VillageWorld.Create(4000);
        Assert.True(ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ReqEnterFuben, 102, 0, 0, true));
        // Waits for both conditions, since the scene number alone doesn't mean that the player has
        // been created again.
        Assert.True(world.Game.StepUntil(static () => GameManager.gameManager.RunningScene == 102 && VillageWorld.Self != null));
        Assert.Same(self, VillageWorld.Self);
        Assert.True(self.Object.ActiveInTree && self.Get<PlayerControl>()!.bIsInUse);
        Assert.Equal(80f, self.Transform.Position.x, 0.1f);
        Assert.Null(ObjManager.Instance.GetObj(4000));

        world.Game.Step(60);
        // Unlike the change above, this one doesn't keep the player: its object is gone and no
        // character IDs remain.
        ClientNetMng.EnterScene(0);
        world.Game.Step(60);
        Assert.True(self == null);
        Assert.Empty(ObjManager.Instance.allClientChaIdInScene);
    }

    /// <summary>When other players click to move, this client plans their paths itself.</summary>
    [Fact]
    public void On_a_slow_connection_others_run_to_a_clicked_place_without_stopping()
    {
        SlowDown();
        world.Enter();
        var bea = world.Join("bea");
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea") != null));
        var other = VillageWorld.Find("bea")!;
        foreach (var x in (float[])[100f, 80f, 95f, 75f])
        {
            Vector3 from = other.Transform.Position, goal = new(x, 0f, from.z);
            // Only the goal is sent, in hundredths, so the way there has to be worked out on this
            // side.
            var run = new CG_Client_Obj_Move { MoveType = (uint)PathFinder.MoveStatus.AutoFindPath, Posx = (uint)(x * 100f), Posz = (uint)(from.z * 100f), FDirRad = 0 };
            bea.Send(run, MessageID.PACKET_CG_CLIENT_OBJ_MOVE);
            float step = other.GetSpeed() / 30f, left = GlobalFunction.GetDistance2D(from, goal);
            // The number of frames the run should take, rounded up. At speed 5, for example, a
            // step is 1/6, so 20 units need about 120 frames and one more.
            int frames = (int)(left / step) + 1, moved = 0;
            for (var frame = 0; frame < frames + 60; frame++)
            {
                // Reports the arrival when the sender would have got there. The 60 further frames
                // leave time for delayed messages to come in.
                if (frame == frames) bea.Walk(x, from.z, 90, stands: true);
                world.Game.Step();
                var now = GlobalFunction.GetDistance2D(other.Transform.Position, goal);
                Assert.True(now <= left + 0.01f, $"Back from {left} to {now} before the goal.");
                // Counts only frames with at least about half a step of progress. A jump would
                // make the total too low, and creeping along at reduced speed would make it too
                // high.
                if (now < left - step / 2f) moved++;
                left = now;
            }
            Assert.InRange(left, 0f, 0.05f);
            Assert.InRange(moved, frames - 2, frames + 1);
        }
    }

    [Fact]
    public void On_a_slow_connection_others_walk_evenly_and_never_backwards()
    {
        SlowDown();
        world.Enter();
        var bea = world.Join("bea");
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea") != null));
        var other = VillageWorld.Find("bea")!;
        int walked = 0, stood = 0;
        // Both counters add up over the four walks, so the limit of 5% applies to all of them
        // together.
        foreach (var to in (float[])[70f, 145f, 70f, 145f]) Walk(to);
        Assert.InRange(stood / (float)walked, 0f, 0.05f);

        void Walk(float to)
        {
            const int ReportInterval = 15;
            float from = other.Transform.Position.x, last = from, step = other.GetSpeed() / 30f;
            // Multiplying by the direction makes the count positive both ways: from 145 to 70 at
            // 1/6 per frame, -75 / (1/6) * -1 is 450.
            int direction = Math.Sign(to - from), frames = (int)((to - from) / step * direction);
            for (var frame = 0; frame < frames + 60; frame++)
            {
                var expected = from + direction * step * Math.Min(frame, frames);
                // Reports go out every 15 frames, with a last one on arrival. The angle is 90 when
                // walking towards larger x and 270 the other way.
                if (frame == frames || frame < frames && frame % ReportInterval == 0) bea.Walk(expected, other.Transform.Position.z, 180 - 90 * direction, frame == frames);
                world.Game.Step();
                var at = other.Transform.Position.x;
                Assert.True((at - last) * direction >= -0.001f, $"Back from {last} to {at}.");
                // The shown character may lag behind the sender, but must not run ahead on a
                // guess.
                Assert.True((expected - at) * direction >= -0.01f, "Ahead of the expected position.");
                // Leaves out the first 30 frames, since even the first report needs up to 0.45
                // seconds, or 13.5 frames, to arrive.
                if (frame > 30 && frame < frames)
                {
                    walked++;
                    if (MathF.Abs(at - last) < step / 2f) stood++;
                }
                last = at;
            }
            // The frame count is cut to a whole number, so the last report can be almost one step
            // short of the target, about 0.17 at speed 5.
            Assert.InRange(last, to - 0.2f, to + 0.2f);
        }
    }
}

/*
 * Checks which animation clip a character plays, and at what speed or point in time, after its
 * state or movement changes. Show must come first, since the animation controller is read from a
 * character whose model is loaded and visible. The tests then run, mount, kill or leave the
 * character idle, and compare the controller's current clip with the expected one.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Tests for the animations that characters play in each state, with the demo's models.</summary>
public sealed class StateClipTests : IDisposable
{
    const string Mounts = """[{ "Id": 1, "RideAnimRun": "ride", "RideAnimIdle": "ride_rest", "RideAnimIdle02": "idle_look" }]""";

    readonly VillageWorld world = new VillageWorld(more: ("MountModel", Mounts)).Open();

    public void Dispose() => world.Dispose();

    ClientCha Show(ClientCha cha)
    {
        VillageWorld.LookFromAbove();
        // Loading takes a number of frames that is not fixed, so the test waits for the model's
        // state instead of counting steps.
        Assert.True(world.Game.StepUntil(() => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        world.Game.Step(2);
        return cha;
    }

    /// <summary>Players would notice at once if feet slid over the ground or ran on the spot.</summary>
    [Theory]
    [InlineData("self", 1f)]
    [InlineData("other", 1f)]
    [InlineData("other", 1.5f)]
    [InlineData("monster", 1f)]
    public void The_running_animation_matches_the_speed_of_the_character(string who, float scale)
    {
        var cha = Show(who switch { "self" => VillageWorld.CreateSelf(), "other" => VillageWorld.Create(12, 12, role: 1), _ => VillageWorld.Create(13) });
        cha.modelObj!.Transform.LocalScale = Vector3.One * scale;
        var goal = new Vector3(65f, 0f, 50f);
        if (who == "other") cha.Adjust(0f, 1f, goal.x, goal.z, 1f, 0f, 90f);
        else cha.SureRunToPosition(goal);
        // Lets the character get into its run before the distance is measured.
        world.Game.Step(15);
        var from = cha.Transform.Position;
        world.Game.Step(30);
        var ground = GlobalFunction.GetDistance2D(from, cha.Transform.Position);
        var clip = cha.animationController!.currAnimationState!;
        Assert.Equal("run", clip.Name);
        // The table holds the speed in hundredths. A larger model takes longer strides, so at
        // scale 1.5 the clip must play at two thirds of its usual speed for the same ground speed.
        var stride = TableManager.GetRoleModelByID(cha.objModelID, 0)!.ReferenceSpeed / 100f * scale;
        // No time factor is needed as long as the 30 measured steps amount to one second.
        Assert.InRange(clip.Speed * stride / ground, 0.95f, 1.05f);
    }

    [Fact]
    public void Rider_and_mount_play_matching_animations()
    {
        ClientCha rider = Show(VillageWorld.CreateSelf()), mount = Show(VillageWorld.Create(12, 12, role: 1));
        // Without a state manager, the second character cannot replace the clips that the rider
        // chooses for it.
        mount.stateManager = null;
        // The mount manager gets the second character's controllers, so clips for the mount are
        // played and read there.
        rider.mountManager = new MountMng(rider)
        {
            mountID = 1, mountModelID = 1, animationController = mount.animationController, visualManager = mount.visualManager,
        };
        world.Game.Step(2);
        Assert.Equal(("ride_rest", "ride_rest"), Clips());
        rider.RunTo(new Vector3(60f, 0f, 50f));
        world.Game.Step(5);
        Assert.Equal(("ride", "ride"), Clips());
        // The mount's clip must follow the rider's speed: at 9.2, for example, it would play at 2.
        Assert.Equal(rider.GetSpeed() / 4.6f, mount.animationController!.currAnimationState!.Speed, 0.01f);

        (string?, string?) Clips() => (rider.animationController!.currAnimationName, mount.animationController!.currAnimationName);
    }

    [Theory]
    [InlineData(RoleState.STATE_IDLE, false, "dead", 0f)]
    [InlineData(RoleState.STATE_IDLE, true, "dead", 1f)]
    [InlineData(RoleState.STATE_DIE, false, "dead", 1f)]
    [InlineData(RoleState.STATE_HITDOWN, false, "hit_down", 0f)]
    public void Dying_characters_fall_unless_they_already_lie_on_the_ground(RoleState before, bool cameDead, string clip, float at)
    {
        var cha = Show(VillageWorld.Create(12));
        cha.stateManager!.ChangeState(before, 1f, true);
        cha.isCreateDead = cameDead;
        // The change is forced, so that even a character in STATE_DIE enters that state again.
        cha.stateManager.ChangeState(RoleState.STATE_DIE, 0f, true);
        // No step runs in between, so the time is the one at which the clip was entered: 0 starts
        // the fall, 1 shows its end. After STATE_HITDOWN the old clip stays, as the character is
        // already down.
        Assert.Equal((clip, at), (cha.animationController!.currAnimationName, cha.animationController.currAnimationState!.NormalTime));
    }

    [Fact]
    public void Idle_characters_look_around_now_and_then()
    {
        var cha = Show(VillageWorld.CreateSelf());
        for (var look = 0; look < 2; look++)
        {
            var start = Clock.Now;
            Assert.True(world.Game.StepUntil(() => Clip() == "idle_look", 2000, 0.1f));
            // The clock is read again for the second look, so this checks the pause between two
            // looks. Frames already ran in Show before the first reading, so the first wait may be
            // shorter.
            Assert.True(Clock.Now - start > (look == 0 ? 8f : 9.9f));
            Assert.True(world.Game.StepUntil(() => Clip() == "idle", 60, 0.1f));
        }

        string? Clip() => cha.animationController!.currAnimationName;
    }
}

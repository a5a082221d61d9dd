/*
 * Tests how MainCameraControl places the camera around a target, and how input, conversations,
 * areas, scripted moves and screen effects change that. The constructor builds a tagged camera,
 * steps once, and snaps it to a hero, so every test starts at a settled distance of 15. Most tests
 * then change one influence, step a number of frames and compare the position or the state of an
 * effect. Frame counts stand for time, at about 30 a second.
 */
using Engine;

/// <summary>Tests for the main camera, which follows its target and can be controlled by other code.</summary>
public sealed class CameraTests : IDisposable
{
    readonly GameFixture game = new();
    readonly MainCameraControl control;
    readonly Transform hero = new SceneObject("hero").Transform;

    public CameraTests()
    {
        var camera = new SceneObject("Main Camera") { Tag = "MainCamera" };
        camera.Add<Camera>();
        control = camera.Add<MainCameraControl>();
        // The control gets one frame to start before it is given a target.
        game.Step();
        hero.Position = new Vector3(50f, 3f, 50f);
        control.SetFollowTarget(hero);
        // Places the camera at once. Without this it would still be gliding when a test begins.
        control.ForceCameraToLookAtTarget();
    }

    public void Dispose() => game.Dispose();

    Vector3 Eye => control.Transform.Position;
    /// <summary>
    /// Measured to the point that the camera looks at, which is the hero's position plus an offset,
    /// and not to the hero's feet.
    /// </summary>
    float Away => Vector3.Distance(Eye, hero.Position + control.CenterOffset);

    [Fact]
    public void The_camera_looks_at_its_target_from_the_set_distance()
    {
        Assert.Equal(15f, Away, 3);
        Assert.True(Vector3.Angle(control.Transform.Forward, hero.Position + control.CenterOffset - Eye) < 0.1f);
    }

    [Fact]
    public void The_camera_moves_closer_while_a_border_is_in_the_way()
    {
        (OccTransparent.IsEdgeValid, OccTransparent.EdgeValidDis) = (true, 9f);
        control.ForceCameraToLookAtTarget();
        // Only the actual distance shrinks to 9. The chosen distance stays 15, so the camera can
        // return to it once the border is gone.
        Assert.Equal((9f, 15f), (MathF.Round(Away, 3), control.CurrentDistance));
        // The field is static, so it is also set back for the tests that follow.
        OccTransparent.IsEdgeValid = false;
        control.ForceCameraToLookAtTarget();
        Assert.Equal(15f, Away, 3);
    }

    [Theory]
    [InlineData(10f, false)]
    [InlineData(30f, true)]
    public void The_camera_glides_after_a_walking_target_and_jumps_after_a_teleport(float distance, bool jumps)
    {
        hero.Position += new Vector3(distance, 0f, 0f);
        game.Step();
        // A distance of 15 after a single frame means that the camera has jumped. After a walk of
        // 10 it still lags behind, and needs the frames below to catch up.
        Assert.Equal(jumps, MathF.Abs(Away - 15f) < 0.01f);
        game.Step(90);
        Assert.Equal(15f, Away, 1);
    }

    static ClientCha Someone(string name) => new SceneObject(name).Add<ClientCha>();

    [Fact]
    public void Dragging_tilts_the_view_and_the_mouse_wheel_zooms()
    {
        ObjManager.Instance.PlayerCha = Someone("player");
        control.zSpeed = 0.5f;
        Assert.Equal(control.MaxPitch, control.Transform.Euler.x, 0.01f);
        var at = new Vector2(500f, 300f);
        InputFeed.TouchBegan(1, at);
        game.Step();
        for (var i = 1; i <= 3; i++)
        {
            // Positions are absolute, so each of the three moves is 60 further than the one
            // before.
            InputFeed.TouchMoved(1, at + new Vector2(0f, 60f * i));
            game.Step();
        }
        InputFeed.TouchEnded(1, at);
        game.Step();
        // Each of the three moves lowers the angle by ySpeed * 0.02. The finger is lifted back at
        // the starting point, and that jump must not count as another drag.
        Assert.Equal(control.MaxPitch - 3f * control.ySpeed * 0.02f, control.Transform.Euler.x, 0.01f);
        var before = control.CurrentDistance;
        InputFeed.Wheel(1f);
        game.Step(10);
        Assert.True(control.CurrentDistance < before);
        InputFeed.Wheel(-2f);
        game.Step(20);
        Assert.True(control.CurrentDistance > before);
    }

    /// <summary>
    /// While the player talks, its parts are moved to a hidden layer. They must get their own
    /// layers back both when the conversation ends normally and when the camera is destroyed in the
    /// middle of it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_is_visible_again_after_a_conversation(bool isCameraDestroyed)
    {
        int hidden = Layers.Number("HideLayer"), city = Layers.Number("CityCha"), effects = Layers.Number("CollisionCha");
        ClientCha player = ObjManager.Instance.PlayerCha = Someone("player"), npc = Someone("npc");
        player.Object.Layer = city;
        var glow = Hang("glow", effects);
        npc.Transform.Position = new Vector3(10f, 0f, 10f);
        player.targetNPC = npc;
        control.CarryForwardCamera();
        // The camera stands 1.5 above the NPC and 3 away from it along z. Attached parts are
        // hidden together with the player.
        Assert.Equal((new Vector3(10f, 1.5f, 13f), hidden, hidden), (Eye, player.Object.Layer, glow.Layer));
        // Attached during the conversation and already on the hidden layer, so there is no earlier
        // layer to restore. It gets the player's layer instead.
        var sword = Hang("sword", hidden);

        if (isCameraDestroyed) EngineObject.DestroyNow(control.Object);
        else control.SetCameraZoomin(false);
        Assert.Equal((city, effects, city), (player.Object.Layer, glow.Layer, sword.Layer));

        SceneObject Hang(string name, int layer)
        {
            var part = new SceneObject(name) { Layer = layer };
            part.Transform.SetParent(player.Transform, false);
            return part;
        }
    }

    // The distance can be set from 4 to the maximum, and the angle from 20 to 50 degrees.
    [Theory]
    [InlineData(15f, 40f, 22f, true)]
    [InlineData(10f, 40f, 22f, false)]
    [InlineData(15f, 35f, 22f, false)]
    [InlineData(5f, 20f, 9f, true)]
    public void Names_are_hidden_if_the_camera_is_low_or_close(float distance, float pitch, float maxDistance, bool shown)
    {
        var names = new SceneObject("names' camera").Add<Camera>();
        // Inactive until all references are set, so that the manager does not start with missing
        // ones.
        var plates = new SceneObject("names") { Active = false };
        var manager = plates.Add<HeadInfoManager>();
        manager.CameraForNameBoard = names;
        manager.VisiblePanel = manager.FirstPanel = manager.SecondPanel = manager.ThirdPanel = manager.FourthPanel = plates.Transform;
        plates.Active = true;
        (control.CurrentDistance, control.MaxDistance, control.DefaultPitch) = (distance, maxDistance, pitch);
        control.InvalidMainCameraParam();
        game.Step();
        // With a maximum of 22, both 10 instead of 15 and 35 instead of 40 degrees are enough to
        // hide the names. With a maximum of 9, they are shown even at distance 5 and 20 degrees.
        Assert.Equal(shown, names.Enabled);
        // Photo mode is set directly, because it would end at once without a player character.
        (GameManager.Photographer.Enabled, GameManager.Photographer.inPose) = (false, true);
        control.CurrentDistance = maxDistance;
        game.Step();
        // The distance is now at its maximum, but in photo mode the names must stay as they were.
        // The cases that start hidden show that the new distance is ignored.
        Assert.Equal(shown, names.Enabled);
    }

    /// <summary>
    /// An area whose distance is simply set by the test. It ignores the point, so the hero's
    /// position has no influence on the results.
    /// </summary>
    sealed class Place : AreaTOD.AreaShape
    {
        public float Away;
        public override bool isNearAreaFast(Vector3 point) => Away < GradientDistance;
        public override float PointDistance(Vector3 point) => Away;
    }

    // The distances from two areas with the camera angles (40, 8) and (20, 0), and the resulting angles. The default angles are (10, -4).
    [Theory]
    [InlineData(9f, 9f, 10f, -4f)]
    [InlineData(0f, 9f, 40f, 8f)]
    [InlineData(2.5f, 9f, 25f, 2f)]
    [InlineData(0f, 0f, 30f, 4f)]
    public void Areas_change_the_camera_angles(float first, float second, float yaw, float pitch)
    {
        var areas = new SceneObject("areas").Add<AreaCamCtrlManager>();
        (areas.defaultRaw, areas.defaultPitch) = (10f, -4f);
        areas.areaCamCtrls = [Area(first, 40f, 8f), Area(second, 20f, 0f)];
        EngineEffectsInterface.MainPlayerTrans = hero;
        game.Step();
        // Far from both areas the defaults apply. At 2.5 the result is halfway between the default
        // and the area: (10 + 40) / 2 = 25 and (-4 + 8) / 2 = 2. Inside both areas their angles
        // are averaged: (40 + 20) / 2 = 30 and (8 + 0) / 2 = 4.
        Assert.Equal((yaw, pitch), (control.areaRawAngle, control.areaPitchAngle));
        EngineObject.DestroyNow(areas.Object);
        // Without the manager nothing would update the angles any more, so its destruction has to
        // set them back to zero.
        Assert.Equal((0f, 0f), (control.areaRawAngle, control.areaPitchAngle));

        static AreaCamCtrl Area(float away, float yaw, float pitch)
        {
            var place = new SceneObject("area");
            place.Add<Place>().Away = away;
            var area = place.Add<AreaCamCtrl>();
            (area.CameraRawDegree, area.CameraPitchDegree) = (yaw, pitch);
            return area;
        }
    }

    [Fact]
    public void The_camera_follows_its_target_again_after_a_scripted_move()
    {
        var ended = 0;
        // The first handler fails on purpose. The second must still be called, and the failure
        // must be recorded as exactly one error.
        control.OnMoveCameraEnded += static () => throw new InvalidOperationException("One fails.");
        control.OnMoveCameraEnded += () => ended++;
        Assert.True(control.MoveCamera(new Vector3(0f, 2f, 5f), Quaternion.Identity, new Vector3(0f, 2f, 8f), Quaternion.Identity, 0.2f, 0.5f));
        game.Step(10);
        // The given positions are relative to the target, so the end of the move is the hero's
        // position plus (0, 2, 8).
        Assert.Equal(hero.Position + new Vector3(0f, 2f, 8f), Eye);
        game.Step(10);
        Assert.Equal((1, 15f), (ended, MathF.Round(Away, 2)));
        Assert.Single(game.TakeErrors());
    }

    [Fact]
    public void A_camera_shake_fades_out_and_restores_the_position()
    {
        var before = Eye;
        control.ShakeCamera(new Vector3(0.2f, 0f, 0f), 0.5f);
        game.Step(4);
        // After 4 frames the shake is still running, and the camera is never further off than the
        // given strength of 0.2.
        Assert.True(control.IsCameraShaking() && MathF.Abs(Eye.x - before.x) <= 0.2f);
        game.Step(30);
        Assert.False(control.IsCameraShaking());
        // Compared exactly, so a shake that left a small remainder behind would fail.
        Assert.Equal(before, Eye);
    }

    // The maximum distance, the zoom speed, and the expected distance after mounting. The initial distance is 5.
    [Theory]
    [InlineData(22, 2, 8f)]
    [InlineData(6, 2, 6f)]
    [InlineData(22, 0, 5f)]
    public void The_camera_zooms_out_for_a_rider_within_its_limits(int maxDistance, int speed, float expected)
    {
        game.Tables["SceneInfo"] = $$"""
            [{ "Id": 9, "MinDistance": 4, "MaxDistance": {{maxDistance}}, "DefaultDistance": 5, "ZSpeed": {{speed}}, "YSpeed": 10,
               "DefaultPitch": 20, "MinPitch": 10, "MaxPitch": 80, "MinRaw": -90, "MaxRaw": 90, "FOV": 30 }]
            """;
        // The new row has to be in use before InitCamera runs, because the expected distances
        // follow from its limits and its zoom speed.
        GCGame.Table.TableManager.Reset();
        GameManager.gameManager.RunningScene = 9;
        CrossLogicSceneData.CleanUp();
        var rider = ObjManager.Instance.PlayerCha = new SceneObject("rider").Add<ClientCha>();
        control.InitCamera();
        game.Step();
        rider.InitMountManager();
        // Setting the ID is enough to make the character count as mounted.
        rider.mountManager!.mountID = 1;
        game.Step(60);
        var pitch = control.Transform.Euler.x;
        game.Step(60);
        // Mounting moves the camera from 5 to 8, or only to 6 if that is the maximum. With a zoom
        // speed of 0 it stays at 5. The angle must not drift during the second 60 frames.
        Assert.Equal((expected, pitch), (control.CurrentDistance, control.Transform.Euler.x));
    }

    [Fact]
    public void A_fade_ends_exactly_at_its_target()
    {
        if (control.blackScreenMask == null) control.blackScreenMask = new SceneObject("mask");
        if (control.blackScreenCamera == null) control.blackScreenCamera = new SceneObject("figures").Add<Camera>();
        // Tries 13 durations from 0.1 to about 0.94 seconds, most of which are not a whole number
        // of frames.
        for (var seconds = 0.1f; seconds < 1f; seconds += 0.07f)
        {
            foreach (var goal in (float[])[0.7f, 0f])
            {
                control.BlackScreen(goal, seconds);
                // 32 frames take a little over a second, longer than the longest fade.
                game.Step(32);
                // The comparison is exact, so the last frame must neither stop short of the goal
                // nor pass it. The extra camera only runs while something is dark.
                Assert.Equal((goal, goal > 0f), (control.blackScreenCurrAlpha, control.blackScreenCamera.Enabled));
            }
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_background_fades_whether_or_not_the_camera_control_is_enabled(bool isControlled)
    {
        control.Enabled = isControlled;
        var trigger = control.Object.Add<BackGroundBlackTrigger>();
        (trigger.fadeInTime, trigger.stayTime, trigger.fadeOutTime) = (1f, 1f, 1f);
        // The frames add up to 0.5, 1.5, 2.5 and 3.5 seconds: halfway through the fade in, during
        // the stay, halfway through the fade out, and after the end.
        foreach (var (frames, alpha) in (ReadOnlySpan<(int, float)>)[(15, 0.5f), (30, 1f), (30, 0.5f), (30, 0f)])
        {
            game.Step(frames);
            Assert.Equal(alpha, trigger.blackScreenCurrAlpha, 0.1f);
        }
    }

    // The quality level and the expected blend amount after the fade.
    [Theory]
    [InlineData(QualityLevel.High, 0.2f)]
    [InlineData(QualityLevel.VeryLow, 1f)]
    public void Dead_players_see_the_world_in_grey(QualityLevel level, float left)
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(level);
        MainCameraControl.EnableGreySceneEffect(true);
        var grey = control.mainCamGreySceneEffect!;
        Assert.True(grey.Enabled);
        game.Step(60);
        // At high quality the blend amount fades down to 0.2 within two seconds. At very low
        // quality it stays at 1.
        Assert.Equal(left, grey.BlendAmount, 0.02f);
        MainCameraControl.EnableGreySceneEffect(false);
        // Switching the effect off also resets the amount, so the next death starts from 1 again.
        Assert.Equal((false, 1f), (grey.Enabled, grey.BlendAmount));
    }

    [Fact]
    public void The_water_effect_lasts_for_the_given_time()
    {
        control.EnableWaterEffect();
        control.SetWaterEffect(1f);
        // 25 frames are about 0.83 seconds, still within the given second. The 10 frames below
        // bring the total to about 1.17.
        game.Step(25);
        Assert.True(control.waterEffect!.Enabled);
        game.Step(10);
        Assert.False(control.waterEffect.Enabled);
    }

    /// <summary>
    /// -400 becomes -40 and 370 becomes 10, and both are then raised to the minimum of 20. Without
    /// the first step, 370 would be cut to 50 instead.
    /// </summary>
    [Theory]
    [InlineData(-400f, 20f)]
    [InlineData(370f, 20f)]
    [InlineData(35f, 35f)]
    public void Angles_are_normalised_before_they_are_clamped(float angle, float expected) =>
        Assert.Equal(expected, MainCameraControl.ClampAngle(angle, 20f, 50f));
}

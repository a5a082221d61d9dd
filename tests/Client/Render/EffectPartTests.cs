using Engine;

public sealed class EffectPartTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    public static TheoryData<Type> Parts => [.. typeof(SwordEmitter).Assembly.GetTypes().Where(static type => typeof(Component).IsAssignableFrom(type) && !type.IsAbstract
        && (type.Namespace == "EngineEffectSpace" || typeof(ImageEffect).IsAssignableFrom(type) || names.Contains(type.Name))).OrderBy(static type => type.Name)];

    static readonly HashSet<string> names = [.. """
        LightningBolt AutoHideParticleSystem PositionEffect PositionFollow RayObject RandomGo CloudTail GroundEffect UVAnimation PoemShow BoomChain Fireworks SwordEmitter
        BattleSoulMaker RainMeshGenerate iceMagic DynamicBoneWindController BlackScreenTrigger BackGroundBlackTrigger FadeScreenEffect UIEaseEffect UITextureDissolve
        UIParticleSystemSimulate UIEffect_ZPositionHandler ScrollViewItemEffect ChairPhysicsSim VehiclePhysicsSim HitFlySimulation AnimationTest CamCtrl FlyCam
        UnderCamera followCamera CameraRockTest ImageFilterEffect
        """.Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>All fields of the component are empty. This may cause errors in the log, but must not change anything else in the scene.</summary>
    [Theory]
    [MemberData(nameof(Parts))]
    public void An_empty_component_can_be_enabled_disabled_and_destroyed(Type part)
    {
        var eye = new SceneObject("eye") { Tag = "MainCamera" };
        var camera = eye.Add<Camera>();
        var sun = new SceneObject("mainlight").Add<Light>();
        sun.Shadows = ShadowKind.Soft;
        game.Step();
        game.TakeErrors();
        var before = World();
        // The second component is still enabled when it is destroyed.
        foreach (var frames in (int[])[200, 101])
        {
            var holder = typeof(ImageEffect).IsAssignableFrom(part) || part == typeof(BackGroundBlackTrigger) ? eye : new SceneObject("effect");
            if (holder != eye) holder.Add<MeshRenderer>();
            var component = holder.Add(part)!;
            for (var i = 0; i < frames; i++)
            {
                if (!component.IsDoomed) component.Enabled = i % 2 == 0;
                game.Step();
            }
            EngineObject.DestroyNow(component);
            if (holder != eye) EngineObject.DestroyNow(holder);
            game.Step(2);
        }
        Assert.InRange(game.TakeErrors().Length, 0, 151);
        Assert.Equal(before, World());

        string World() => $"sees {camera.CullingMask:X}, layer {eye.Layer}, time {Clock.Scale}, {sun.Shadows}: "
            + string.Join(", ", MemoryUse.Sample(typeof(SceneObject)).Select(static found => found.Name).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Braids_swing_in_the_wind()
    {
        var plait = new SceneObject("plait");
        plait.Add<SpringBone>();
        var wind = plait.Add<DynamicBoneWindController>();
        game.Step(60);
        var calm = plait.Transform.Rotation;
        wind.noWindTime = 0f;
        game.Step(60);
        Assert.InRange(Quaternion.Angle(calm, plait.Transform.Rotation), 3f, 40f);
    }

    [Fact]
    public void Swords_start_in_a_circle_and_move_inwards()
    {
        var sword = new SceneObject("sword");
        new SceneObject("blade").Transform.SetParent(sword.Transform, false);
        var ring = new SceneObject("ring") { Active = false };
        var emitter = ring.Add<SwordEmitter>();
        (emitter.Sword, emitter.SwordCount) = (sword, 4);
        ring.Active = true;
        Vector3[] start = [new(5f, 2f, 0f), new(0f, 2f, 5f), new(-5f, 2f, 0f), new(0f, 2f, -5f)];
        for (var i = 0; i < 4; i++) Assert.True(Vector3.Distance(start[i], ring.Transform.Child(i).LocalPosition) < 0.001f);
        game.Step(10);
        for (var i = 0; i < 4; i++) Assert.True(ring.Transform.Child(i).LocalPosition.Length < start[i].Length - 0.5f);
    }

    [Fact]
    public void Fireworks_with_missing_values_do_not_start()
    {
        var night = new SceneObject("night") { Active = false };
        var show = night.Add<Fireworks>();
        (show.m_ResObj, show.m_delays, show.m_positions, show.m_rotations, show.m_durations) = (new SceneObject("burst"), [0.1f, 0.1f], new Vector3[2], new Vector3[2], [1f]);
        night.Active = true;
        game.Step(30);
        Assert.Equal(0, night.Transform.ChildCount);
        Assert.Single(game.TakeErrors());
        show.m_durations = [1f, 1f];
        night.Active = false;
        night.Active = true;
        game.Step(30);
        Assert.Equal(2, night.Transform.ChildCount);
    }

    /// <summary>A cutscene may start while the screen is still fading in from the previous one.</summary>
    [Fact]
    public void A_new_black_screen_is_not_removed_by_the_previous_fade()
    {
        new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        var fade = new SceneObject("fade").Add<FadeScreenEffect>();
        fade.EnableBlackScreenEffect(false);
        fade.StartBlackScreenFade(0.5f);
        game.Step(5);
        fade.StopAllFadingEffect();
        fade.EnableBlackScreenEffect(false);
        game.Step(30);
        Assert.True(fade.Get<MeshRenderer>()!.Enabled);
        var ends = 0;
        fade.fadeEffectStopHandler += () => ends++;
        fade.StartBlackScreenFade(0.5f);
        game.Step(30);
        Assert.Equal((1, false), (ends, fade.Get<MeshRenderer>()!.Enabled));
    }

    /// <summary>Effects are reused, even if they were deactivated halfway through.</summary>
    [Fact]
    public void A_deactivated_mask_is_hidden_when_its_effect_is_reused()
    {
        var night = new SceneObject("night") { Active = false };
        var mask = new SceneObject("mask") { Active = false };
        mask.Transform.SetParent(night.Transform, false);
        mask.Add<ScreenPlane>();
        var trigger = night.Add<BlackScreenTrigger>();
        trigger.fadeInTime = 0f;
        night.Active = true;
        trigger.StartBlackScreen();
        game.Step(3);
        Assert.Equal((true, 1f), (mask.Active, trigger.blackScreenCurrAlpha));
        night.Active = false;
        night.Active = true;
        game.Step(3);
        Assert.Equal((false, 0f), (mask.Active, trigger.blackScreenCurrAlpha));
    }

    [Fact]
    public void Only_open_ground_gets_wet()
    {
        var ground = new Mesh
        {
            Vertices = [new(0f, 0f, 0f), new(0f, 0f, 1f), new(1f, 0f, 0f), new(5f, 0f, 0f), new(5f, 0f, 1f), new(6f, 0f, 0f)],
            Colours = [new(1f, 0f, 0f, 1f), new(1f, 0f, 0f, 1f), new(0.9f, 0f, 0f, 1f), new(1f, 0f, 0f, 1f), new(0.2f, 0f, 0f, 1f), new(1f, 0f, 0f, 1f)],
            Triangles = [0, 1, 2, 3, 4, 5],
        };
        var wet = RainMeshGenerate.OpenPartsOf(ground);
        Assert.Equal([new(5f, 0f, 0f), new(5f, 0f, 1f), new Vector3(6f, 0f, 0f)], wet.Vertices);
        Assert.Equal([0, 1, 2], wet.Triangles);
    }
}

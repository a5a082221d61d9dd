/*
 * Checks how EngineEffectsInterface picks a quality level and its settings, and how it passes them
 * on to registered components, scene objects and character effects. Tests set up Device, a
 * configuration file or preferences, then call the interface and inspect the results. The
 * interface is static, and a component has to be registered, or a scene object found by
 * OpenNewScene, before a level change reaches it. UpdateLogic stands for one frame, and CloseScene
 * drops the registrations.
 */
using AreaTOD;
using Engine;
using static SingleEffectQualityConf;

public sealed class QualityTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Copies the four values of a setting, one for each quality level, starting with the lowest.
    /// </summary>
    static int[] Row(SingleEffectQualityConf conf) => [.. EngineEffectsInterface.GetConfValues(conf)];

    static T Make<T>(string name = "") where T : Component, new() => new SceneObject(name).Add<T>();

    [Theory]
    [InlineData(1536, MemoryLevel.Low)]
    [InlineData(1537, MemoryLevel.Medium)]
    [InlineData(2536, MemoryLevel.Medium)]
    [InlineData(2537, MemoryLevel.High)]
    public void Devices_are_rated_by_their_memory(int megabytes, MemoryLevel level)
    {
        // The limits belong to the lower class: 1536 is still Low and 2536 still Medium.
        Device.Memory = megabytes;
        Assert.Equal(level, EngineEffectsInterface.GetMemoryLevel());
    }

    [Fact]
    public void A_configuration_file_changes_the_settings_for_the_device()
    {
        (Device.Memory, Device.Graphics, Device.Model) = (1000, "Turbo 640 by Owl", "Fox 12 Pro");
        // The file must be in place before InitEffectQualityConfig reads it. With 1000 MB the
        // device is rated Low, so [LowMemConfig] applies and [MediumMemConfig] does not.
        Configure("""
            [DefaultConfig]
            ShadowEnable = 3,3,3
            RagdollEnable = 1,1,x,1
            WaterAreaEnable = 3, 3, +3 ,3,9
            DLSSystemEnable = 1,2,3,4 ; why
            8 = 5,5,5,5
            40 = 1,1,1,1
            Sum = 1,1,1,1
            shadowenable = 1,1,1,1
            ActorEffectLevel = 1,1,1,1
            [LowMemConfig]
            ActorEffectLevel = 2,2,2,2
            ActorShaderLevel = 2,2,2,2
            [MediumMemConfig]
            ActorShaderLevel = 7,7,7,7
            [640 Owl]
            UIPoolMaxCount = 7,7,7,7
            [OwlXX640]
            UIPoolMaxCount = 3,3,3,3
            [Fox 12]
            ActorEffectLevel = 4,4,4,4
            [PlayerPref]
            GuideFlag = seen
            """);
        EngineEffectsInterface.InitEffectQualityConfig();
        // Three values are too few and the key shadowenable has the wrong case, so both lines are
        // ignored and the defaults stay.
        Assert.Equal([0, 1, 2, 3], Row(ShadowEnable));
        // One unreadable value, the x, discards the whole line.
        Assert.Equal([0, 0, 1, 1], Row(RagdollEnable));
        // Spaces and a plus sign are accepted, and the fifth value is dropped.
        Assert.Equal([3, 3, 3, 3], Row(WaterAreaEnable));
        Assert.Equal([1, 2, 3, 4], Row(DLSSystemEnable));
        // The key 8 sets SkillEffectEnable by its number. Later matches win: ActorEffectLevel goes
        // from 1 to 2 for low memory and to 4 for the model, which contains "Fox 12". [OwlXX640]
        // matches the graphics name although its two words occur there in the other order.
        Assert.Equal((5, 4, 2, 3), (Row(SkillEffectEnable)[0], Row(ActorEffectLevel)[0], Row(ActorShaderLevel)[0], Row(UIPoolMaxCount)[0]));
        // Sum is not a setting that a file can change, and the unknown key 40 must not cause an
        // error either.
        Assert.Equal(0, EngineEffectsInterface.GetSingleEffectQualityConf(Sum));
        Assert.Equal("seen", Preferences.GetText("GuideFlag"));
    }

    static void Configure(string text)
    {
        // Asks the parser for the path, so that the file lies where the configuration is looked
        // up. The folder may not exist yet.
        var path = new ConfigParaser().GetConfigPath("RenderConfigAndroid");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    [Fact]
    public void The_saved_and_the_current_quality_level_are_independent()
    {
        EngineEffectsInterface.SetQualitySaveData(QualityLevel.High);
        // Saving High stores 3 but leaves the current level at Low, where it starts.
        Assert.Equal((QualityLevel.Low, 3, 20), (EngineEffectsInterface.GetQualityLevel(), PlayerPreferenceData.GameQualityLevel, PlayerPreferenceData.MaxPlayerNum));
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        Assert.Equal((QualityLevel.VeryLow, 3), (EngineEffectsInterface.GetQualityLevel(), PlayerPreferenceData.GameQualityLevel));
        EngineEffectsInterface.ValidSavedQualityToRunTimeData();
        Assert.Equal(QualityLevel.High, EngineEffectsInterface.GetQualityLevel());

        // 77 is not a quality level, as a damaged preference might contain. Looking up a setting
        // must still give a usable value.
        PlayerPreferenceData.GameQualityLevel = 77;
        EngineEffectsInterface.ValidSavedQualityToRunTimeData();
        Assert.Equal(20, EngineEffectsInterface.GetSingleEffectQualityConf(ShowActorCountEnable));
    }

    // Scene 0 is the login, 14 the tutorial, and -1 a loading scene.
    [Theory]
    [InlineData(0, 101, true)]
    [InlineData(-1, 101, true)]
    [InlineData(14, 101, true)]
    [InlineData(101, 102, false)]
    [InlineData(0, 14, false)]
    [InlineData(14, 0, false)]
    public void The_saved_quality_level_applies_when_the_player_enters_the_world(int from, int to, bool counts)
    {
        PlayerPreferenceData.GameQualityLevel = (int)QualityLevel.Medium;
        // The current level differs from the saved one, so the result reveals whether the saved
        // one was applied. That happens on the way from scene 0, -1 or 14 into the world, but not
        // between two world scenes or between login and tutorial.
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        LoadingWindow.ValidGameQualityByChangeScene(from, to);
        Assert.Equal(counts ? QualityLevel.Medium : QualityLevel.High, EngineEffectsInterface.GetQualityLevel());
    }

    /// <summary>
    /// Records the levels and counts the frames it receives, so that duplicate and missing calls
    /// both show up.
    /// </summary>
    sealed class Follower : Component, EngineEffect, UpdateEffect
    {
        public readonly List<QualityLevel> Levels = [];
        public int Steps;
        public void SetQualityLevel(QualityLevel level) => Levels.Add(level);
        public void UpdateLogic() => Steps++;
    }

    [Fact]
    public void Components_follow_the_quality_level_until_their_scene_closes()
    {
        var (follower, doomed, water, areas) = (Make<Follower>(), Make<Follower>(), Make<WaterArea>(), Make<AreaTODManager>());
        // Registering null must be harmless.
        EngineEffectsInterface.RegisiterEngineEffect(null);
        // Registered twice on purpose: each level and frame must still arrive once.
        for (var i = 0; i < 2; i++)
        {
            EngineEffectsInterface.RegisiterEngineEffect(follower);
            EngineEffectsInterface.RegisiterUpdateEffect(follower);
        }
        EngineEffectsInterface.RegisiterUpdateEffect(doomed);
        EngineEffectsInterface.RegisiterEngineEffect(doomed);
        // Destroyed while registered, so the next update has to skip it; its Steps must stay 0.
        EngineObject.DestroyNow(doomed.Object);
        EngineEffectsInterface.RegisterWaterArea(water);
        EngineEffectsInterface.RegisterAreaTODManager(areas);
        // Registration applies the current level, Low, straight away: water is hidden and the
        // global TOD is off.
        Assert.Equal((false, true, true, false), (water.Object.Active, areas.Object.Active, areas.AreaTODEnable, areas.GlobalTODEnable));

        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Medium);
        EngineEffectsInterface.UpdateLogic();
        Assert.Equal((true, true), (water.Object.Active, areas.GlobalTODEnable));
        EngineEffectsInterface.CloseScene();
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        EngineEffectsInterface.UpdateLogic();
        // Low came with the registration and Medium with the change. VeryLow is missing because
        // CloseScene had already removed the follower, and for the same reason the water stays
        // active.
        Assert.Equal([QualityLevel.Low, QualityLevel.Medium], follower.Levels);
        Assert.Equal((1, 0, true), (follower.Steps, doomed.Steps, water.Object.Active));
    }

    [Fact]
    public void Ground_can_start_wet_but_choosing_a_medium_level_dries_it()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Medium);
        var terrain = Make<TerrainEffectControl>();
        EngineEffectsInterface.RegisterTerrainEffectControl(terrain);
        Assert.True(terrain.m_bEnabled);
        // Sets the level that is already current. This must not be skipped as unchanged, because
        // it is what clears m_bEnabled, which registration left alone.
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Medium);
        Assert.Equal((true, false), (terrain.Enabled, terrain.m_bEnabled));
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        Assert.False(terrain.Enabled);
    }

    [Fact]
    public void Small_objects_and_effects_of_a_scene_depend_on_the_quality_level()
    {
        SceneObject grass = new("grass") { Tag = "MiscObjSmall" }, effects = new("texiao"), sun = new("mainlight");
        sun.Add<Light>();
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        // Finds the grass by its tag and the other two by their names, so they must exist before
        // this call.
        EngineEffectsInterface.OpenNewScene();
        Assert.Equal((false, false, 0.7f), (grass.Active, effects.Active, EngineEffectsInterface.mCurrShadowIntensity));
        Assert.Same(sun.Get<Light>(), EngineEffectsInterface.m_SceneMainLight);
        var glow = new SceneObject("in a window");
        EngineEffectsInterface.RegisterUIEffectObject(glow);
        // An object registered later takes on the current level immediately.
        Assert.False(glow.Active);

        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Low);
        Assert.True(grass.Active && effects.Active && glow.Active);
        PlayerPreferenceData.HideSceneEffect = true;
        // The preference hides the scene effects although the level allows them; small objects do
        // not depend on it.
        EngineEffectsInterface.SetSceneEffectActiveByConf();
        Assert.True(grass.Active && !effects.Active);
    }

    static MaterialEffectController Nobody() => new(new SceneObject("figure"), null, 1, true);

    static MaterialEffectController Other()
    {
        var controller = Nobody();
        controller.isOtherPlayer = true;
        return controller;
    }

    /// <summary>
    /// Requests a slot for the controller and tells whether its effects are shown afterwards.
    /// </summary>
    static bool Ask(MaterialEffectController controller)
    {
        EngineEffectsInterface.HangEffectAutoHideApply(controller);
        return controller.HangEffectEnabled;
    }

    [Fact]
    public void Only_a_limited_number_of_other_players_show_their_effects()
    {
        MaterialEffectController[] others = [Other(), Other(), Other(), Other()];
        Assert.Equal([true, true, true, false], others.Select(Ask));
        // Asking again must neither use up another slot nor take one away.
        Assert.Equal([true, true, true, false], others.Select(Ask));
        // The fourth never had a slot, so its release must not free one. Releasing the first does,
        // and the fourth then takes its place.
        EngineEffectsInterface.HangEffectAutoHideRelease(others[3]);
        Assert.False(Ask(others[3]));
        EngineEffectsInterface.HangEffectAutoHideRelease(others[0]);
        Assert.True(Ask(others[3]) && !Ask(others[0]));

        // Characters of the previous scene no longer count, so removing them must not free a slot.
        EngineEffectsInterface.CloseScene();
        foreach (var other in others) EngineEffectsInterface.UnRegisterMaterialEffectController(other);
        Assert.Equal([true, true, true, false], Enumerable.Range(0, 4).Select(static _ => Ask(Other())));

        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        var self = Nobody();
        self.isMainPlayer = true;
        // The limit concerns other players; the player's own character and figures that are
        // neither keep their effects even at the lowest level.
        Assert.Equal((true, true, false), (Ask(self), Ask(Nobody()), Ask(Other())));
        EngineEffectsInterface.HangEffectAutoHideRelease(self);
        Assert.False(self.HangEffectEnabled);
    }

    [Fact]
    public void At_low_levels_the_environment_is_updated_every_other_frame()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Low);
        Assert.Equal([(true, false), (false, true), (true, false)], Frames(3));
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        // The alternation continues across the change of level: the last frame calculated, so this
        // one applies. From Medium on, both happen in each frame.
        Assert.Equal([(false, true)], Frames(1));
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Medium);
        Assert.Equal([(true, true), (true, true)], Frames(2));
    }

    /// <summary>
    /// Runs the given number of frames and notes after each one which halves of the work are due.
    /// Occluders share the frame of the calculation.
    /// </summary>
    static (bool, bool)[] Frames(int count) => [.. Enumerable.Range(0, count).Select(static _ =>
    {
        EngineEffectsInterface.UpdateLogic();
        return (AreaTODManager.m_bNeedUpdateCalculate && OccTransparent.m_bNeedUpdate, AreaTODManager.m_bNeedUpdateApply);
    })];

    sealed class Flash : LightningEffect
    {
        public float Strength;
        public override float GetPostEffectFactor() => Strength;
    }

    [Theory]
    [InlineData(QualityLevel.Medium, false)]
    [InlineData(QualityLevel.High, true)]
    public void Lightning_tints_the_screen_at_the_highest_level(QualityLevel level, bool coloured)
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(level);
        var (flash, picture) = (Make<Flash>(), Make<ColourGrading>());
        EngineEffectsInterface.InitColorGradingEffect(picture);
        EngineEffectsInterface.RegisterLightningEffect(flash);
        flash.Strength = 0.5f;
        // The strength is polled here, so changing it has no effect until the next update.
        // BlendAmount follows it at both levels, but the picture is enabled only at High.
        EngineEffectsInterface.UpdateLogic();
        Assert.Equal((0.5f, coloured), (picture.BlendAmount, picture.Enabled));
        // Without lightning the grading must be switched off again, whatever the level.
        flash.Strength = 0f;
        EngineEffectsInterface.UpdateLogic();
        Assert.False(picture.Enabled);
    }
}

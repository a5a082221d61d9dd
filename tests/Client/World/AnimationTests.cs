/*
 * Plays generated clips on a character and reads the x position of one bone to tell whether, and
 * how far, the animation has moved. The constructor installs two figures with clips of the same
 * names and creates a character whose model loads over several frames, so most tests begin with
 * WaitForModel. Buffs 7 and 8 both stop animations. The tests cover stopping and resuming,
 * sequences of clips, changes of model or body, and the footstep sounds that animation events
 * trigger.
 */
using Engine;

/// <summary>Tests for the animations of characters, and for buffs that stop them.</summary>
public sealed class AnimationTests : IDisposable
{
    /// <summary>
    /// Both buffs use the same effect, so a test can hold two stops at once and end them one by
    /// one.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(null,
        ("BuffTable", """[{ "Id": 7, "AddType": 1, "EffectID": 1, "Time": -1 }, { "Id": 8, "AddType": 1, "EffectID": 1, "Time": -1 }]"""),
        ("BuffEffect", """[{ "Id": 1, "AnimStop": 1 }]""")).Open();
    readonly ClientCha cha;

    public AnimationTests()
    {
        foreach (var figure in (string[])["mossback", "lantern_keeper"])
        {
            InstalledBundle.Write(BundleManager.PathModelPrefab, figure, InstalledBundle.Template(figure, """{ "name": "figure", "children": [ { "name": "bone" } ] }"""));
            InstalledBundle.Write(BundleManager.PathAnimationAsset, $"{figure}_clips", Slide("idle", 20f), Slide("hit", 0.5f), Slide("hurt", 0.5f));
        }
        cha = VillageWorld.Create(11);
    }

    public void Dispose() => world.Dispose();

    /// <summary>Creates a clip that moves the bone by one unit per second, starting at 1.</summary>
    static PackedAsset Slide(string name, float seconds)
    {
        var clip = new Clip();
        // One more key than seconds × Clip.Rate is needed to include both ends: a clip of 0.5
        // seconds runs from x = 1 to x = 1.5. Starting at 1 makes the first pose differ from a
        // bone that no clip has touched.
        clip.SetTrack("bone", [.. Enumerable.Range(0, (int)(seconds * Clip.Rate) + 1).Select(static i => new Vector3(1f + i / Clip.Rate, 0f, 0f))], [], []);
        return PackedAsset.Pack(name, Clip.Kind, clip.Pack());
    }

    /// <summary>
    /// The bone is looked up on each read, because modelObj can be replaced during a test.
    /// </summary>
    float Bone => cha.modelObj!.Transform.Find("bone")!.LocalPosition.x;

    void WaitForModel() => Assert.True(world.Game.StepUntil(() => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));

    /// <summary>
    /// Compares the bone before and after three frames, so each call also moves the game forward by
    /// that time.
    /// </summary>
    bool Moves()
    {
        var before = Bone;
        world.Game.Step(3);
        return Bone != before;
    }

    void Stop(int buffType) => cha.buffManager!.AddBuff(BuffFactory.CreateBuff(buffType, cha));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_animation_resumes_when_the_last_buff_that_stops_it_ends(bool isStoppedBeforeModelLoads)
    {
        if (!isStoppedBeforeModelLoads)
        {
            WaitForModel();
            Assert.True(Moves());
        }
        // In the second case the buffs come before the model has loaded, so the stop has to be
        // applied to a model that appears later.
        Stop(7);
        Stop(8);
        WaitForModel();
        Assert.False(Moves());
        // The model is in the first pose of its clip, not in its bind pose.
        Assert.True(Bone >= 1f);
        // Buff 8 is still active, so removing buff 7 alone must not start the animation.
        cha.buffManager!.RemoveBuff(7, false);
        Assert.False(Moves());
        cha.buffManager.RemoveBuff(8, false);
        Assert.True(Moves());
    }

    [Fact]
    public void A_stopped_sequence_of_clips_resumes_where_it_stopped()
    {
        WaitForModel();
        cha.stateManager = null;
        AnimationParameter Once(string name) => new() { animationName = name, wrapMode = WrapMode.Once };
        cha.animationController!.PlayAnimationGroup([Once("hurt"), Once("hit")]);
        // A frame is 1/30 second, so the stop comes about 0.17 seconds into "hurt". The 30 frames
        // that follow would be enough to finish both clips if time still counted.
        world.Game.Step(5);
        Stop(7);
        world.Game.Step(30);
        Assert.Equal("hurt", cha.animationController.currAnimationName);
        cha.buffManager!.RemoveBuff(7, false);
        Assert.True(Moves());
        // With the three frames of Moves, the sequence has now played 5 + 3 + 10 = 18 frames or
        // 0.6 seconds, which is past the 0.5 seconds of "hurt".
        world.Game.Step(10);
        Assert.Equal("hit", cha.animationController.currAnimationName);
    }

    [Fact]
    public void A_stop_that_ends_during_a_transformation_also_ends_for_the_original_model()
    {
        WaitForModel();
        var own = cha.animationController;
        Stop(7);
        var shape = cha.ChangeModel(4);
        // The transformed model gets its own controller, and the buff must be removed only after
        // the switch. The original controller was stopped and is not the current one at that
        // moment.
        Assert.True(world.Game.StepUntil(() => cha.animationController != own));
        cha.buffManager!.RemoveBuff(7, false);
        cha.ChangeModelBack(shape);
        Assert.True(Moves());
        // A second stop shows that the original controller still reacts to buffs after the change
        // back.
        Stop(7);
        Assert.False(Moves());
    }

    [Fact]
    public void A_hit_pauses_the_animation_for_exactly_the_given_time()
    {
        WaitForModel();
        // A negative time must not pause anything.
        cha.animationController!.SetLockFrameTime(-1f);
        Assert.True(Moves());
        var before = Bone;
        cha.animationController.SetLockFrameTime(0.1f);
        // Three frames of 0.033 seconds make 0.099, just short of the pause of 0.1, so the bone
        // has not moved.
        world.Game.Step(3, 0.033f);
        Assert.Equal(before, Bone);
        world.Game.Step(3, 0.033f);
        // The pause ends inside the fourth frame, and the rest of that frame is played. Six frames
        // last 0.198 seconds, so the bone moves by 0.098.
        Assert.Equal(before + 6f * 0.033f - 0.1f, Bone, 0.001f);
    }

    // The clips in order, and the clip that is playing after 0.6 and 1.2 seconds.
    [Theory]
    [InlineData("hit hurt idle", "hurt", "idle")]
    [InlineData("hit - hurt", "hurt", null)]
    [InlineData("hit missing hurt", "hurt", null)]
    [InlineData("idle hit", "idle", "idle")]
    public void Clips_play_one_after_another(string clips, string? second, string? third)
    {
        WaitForModel();
        var controller = cha.animationController!;
        // Remove the state manager, which would otherwise set its own clip every frame.
        cha.stateManager = null;
        // "-" stands for a null entry and "missing" for a clip that does not exist, and both are
        // passed over. "idle" loops, so a clip after it never gets its turn. The others last 0.5
        // seconds each, so two of them are over after 1.2 seconds and the current name is null.
        Assert.True(controller.PlayAnimationGroup([.. clips.Split(' ').Select(static name =>
            name == "-" ? null : new AnimationParameter { animationName = name, wrapMode = name == "idle" ? WrapMode.Loop : WrapMode.Once })]));
        world.Game.Step(18);
        Assert.Equal(second, controller.currAnimationName);
        world.Game.Step(18);
        Assert.Equal(third, controller.currAnimationName);
    }

    [Fact]
    public void A_new_body_plays_its_own_idle_clip_and_releases_the_old_clips()
    {
        WaitForModel();
        // "hit" is started first, so that finding "idle" later proves that the new body has chosen
        // its clip anew.
        Assert.True(cha.animationController!.PlayAnimation("hit"));
        cha.visualManager!.defaultRoleModelID = 4;
        var isReady = false;
        cha.SetEquipVisual(new int[13], (_, _, _, _) =>
        {
            cha.InitVisualComponents();
            isReady = true;
        }, null, null, null);
        Assert.True(world.Game.StepUntil(() => isReady));
        Assert.Equal("idle", cha.animationController.currAnimationName);
        Assert.True(Moves());
        // Only bundles that are no longer in use may go: the old clips must be gone and those of
        // the new body must still be loaded.
        BundleManager.ReleaseSingleBundle();
        Assert.Equal((false, true), (Bundle.Find("mossback_clips") != null, Bundle.Find("lantern_keeper_clips") != null));
    }

    [Fact]
    public void Clips_that_arrive_after_the_body_has_changed_back_are_ignored()
    {
        WaitForModel();
        // No frame runs between the two changes, so the clips of body 4 are still on their way
        // when body 3, the first one, is set again.
        foreach (var body in (int[])[4, 3])
        {
            cha.visualManager!.defaultRoleModelID = body;
            cha.SetEquipVisual(new int[13], null, null, null, null);
        }
        world.Game.Step(20);
        Assert.Equal("mossback_clips", cha.animationController!.modelAnimationPath);
        Assert.True(Moves());
    }

    sealed class Lake : WaterArea
    {
        public bool Shallow;
        /// <summary>
        /// The assignment fills the out parameter, and "|| true" makes the result true for either
        /// value, so every position counts as inside the lake.
        /// </summary>
        public override bool IsCharactorIn(Transform cha, out bool isShallow) => (isShallow = Shallow) || true;
    }

    // The character, the ground, and the expected sounds of two steps.
    [Theory]
    [InlineData("player", "land", "1101 1101")]
    [InlineData("player", "shallow", "142 142")]
    [InlineData("player", "deep", "258")]
    [InlineData("rider", "land", "77 77")]
    [InlineData("other", "land", "")]
    public void Only_the_players_own_footsteps_are_heard(string who, string ground, string sounds)
    {
        // The character has model 3 and the mount has model 5, so the sound tells whose row was
        // used. In water the sound depends on the depth instead, and the deep one is heard once
        // for two steps.
        world.Game.Tables["RoleModel"] = """[{ "Id": 3, "FootStepSound": 1101 }, { "Id": 5, "FootStepSound": 77 }]""";
        world.Game.Tables["MountModel"] = """[{ "Id": 1 }]""";
        int[] known = [77, 142, 258, 1101];
        SoundBox.Fill(world.Game, 10f, known, [.. known.Select(static id => SoundBox.Row(id))]);
        if (ground != "land")
        {
            var lake = new SceneObject("lake").Add<Lake>();
            lake.Shallow = ground == "shallow";
            EngineEffectsInterface.RegisterWaterArea(lake);
        }
        if (who != "other") ObjManager.Instance.PlayerCha = cha;
        cha.InitMountManager();
        if (who == "rider") (cha.mountManager!.mountID, cha.mountManager.mountModelID) = (1, 5);
        var listener = AnimationEventListener.CreateAnimationEventListener(cha.Object)!;
        listener.InitAnimationEventListener(cha);
        for (var i = 0; i < 2; i++)
        {
            // The event is sent by name, as a clip would raise it, and the ten frames separate the
            // two steps.
            cha.Object.Send("OnAnimationEvent", 0);
            world.Game.Step(10);
        }
        Assert.Equal(sounds, SoundBox.Heard);
    }
}

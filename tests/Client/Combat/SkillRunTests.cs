/*
 * Runs skills frame by frame on a player in a small fight world and checks which step is active,
 * when hits occur and whether the player is free afterwards. The tables define one skill group for
 * each situation, such as combos, automatic sequences, endless loops, parries and early endings.
 * Tests start a group, advance the world directly or through PlayOut, and mostly finish with
 * AssertFree. That last check starts a skill of its own, so a skill is running again when it
 * returns.
 */
using Engine;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for the steps of running skills, the timing of their triggers, and their clean-up.</summary>
public sealed class SkillRunTests : IDisposable
{
    /// <summary>
    /// These are group ids, not method ids. A step number passed to a skill is an index into the
    /// group's Methods list, so index 1 of Combo is method 21.
    /// </summary>
    const int Flurry = 1, Once = 2, Combo = 3, Dance = 4, Echo = 5, Swarm = 6, Leap = 7, Parry = 8, Quitter = 9, Brief = 10;

    /// <summary>
    /// Triggers of type 1 run by frame: TriggerCondition [0, 25, 5] means every fifth frame from 0
    /// to 25. Trigger 2 jumps to index 0, which is the step that contains it, and unit 1 launches
    /// itself through triggers 3 and 4. Both loops are intended. Step 23 has no MethodFrame, and
    /// trigger 5 jumps to index 99, which no group has.
    /// </summary>
    readonly FightWorld world = new(
        ("MethodGroup", """
            [{ "GroupId": 1, "Methods": [10] }, { "GroupId": 2, "Methods": [11] },
             { "GroupId": 3, "Methods": [20, 21, 22] }, { "GroupId": 4, "Methods": [20, 23, 22], "AutoPlaySkill": 1, "CanMove": 1 },
             { "GroupId": 5, "Methods": [30, 20] }, { "GroupId": 6, "Methods": [31] }, { "GroupId": 7, "Methods": [32] }, { "GroupId": 8, "Methods": [33] },
             { "GroupId": 9, "Methods": [34, 20] }, { "GroupId": 10, "Methods": [35, 20] }]
            """),
        ("MethodMain", """
            [{ "MethodId": 10, "GroupId": 1, "MethodFrame": 25, "HitNumLimit": 3, "TriggerIDList": [1] },
             { "MethodId": 11, "GroupId": 2, "MethodFrame": 25, "HitNumLimit": 3, "HitOnce": 1, "TriggerIDList": [1] },
             { "MethodId": 20, "GroupId": 3, "MethodFrame": 5 }, { "MethodId": 21, "GroupId": 3, "MethodFrame": 5 }, { "MethodId": 22, "GroupId": 3, "MethodFrame": 5 },
             { "MethodId": 23, "GroupId": 4 },
             { "MethodId": 30, "MethodFrame": 25, "TriggerIDList": [2, 2] },
             { "MethodId": 31, "MethodFrame": 25, "TriggerIDList": [3, 3] },
             { "MethodId": 32, "MethodFrame": 25, "TriggerIDList": [5] },
             { "MethodId": 33, "MethodFrame": 25, "HitNumLimit": 1, "TriggerIDList": [6] },
             { "MethodId": 34, "MethodFrame": 25, "HitNumLimit": 3, "TriggerIDList": [1, 7, 8] },
             { "MethodId": 35, "MethodFrame": 25, "TriggerIDList": [9] }]
            """),
        ("MethodTrigger", """
            [{ "TriggerId": 1, "TriggerType": 1, "TriggerMethod": 0, "TriggerCondition": [0, 25, 5], "ShortData": [1], "FloatData": [0, 0, 0, 3] },
             { "TriggerId": 2, "TriggerType": 1, "TriggerMethod": 20, "ByteData": [0], "ShortData": [0, 100] },
             { "TriggerId": 3, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [1], "FloatData": [0, 0, 0, 0, 1, 50] },
             { "TriggerId": 4, "TriggerType": 1, "TriggerMethod": 12, "TriggerCondition": [0, 50], "ShortData": [1], "FloatData": [0, 0, 0, 0, 1, 50] },
             { "TriggerId": 5, "TriggerType": 1, "TriggerMethod": 20, "TriggerCondition": [5, 5], "ByteData": [99], "ShortData": [0, 100] },
             { "TriggerId": 6, "TriggerType": 4, "TriggerMethod": 0, "TriggerCondition": [100, 1, 1], "ShortData": [1], "FloatData": [0, 0, 0, 3] },
             { "TriggerId": 7, "TriggerType": 0, "TriggerMethod": 13 },
             { "TriggerId": 8, "TriggerType": 0, "TriggerMethod": 20, "ByteData": [1], "ShortData": [0, 100] },
             { "TriggerId": 9, "TriggerType": 3, "TriggerMethod": 13 }]
            """),
        ("MethodUnit", """[{ "MethodUnitID": 1, "ModelMethodMainID": 20, "TriggerIDList": [3, 3, 4] }]"""));

    ClientCha Player => world.Player;

    public void Dispose() => world.Dispose();

    /// <summary>Advances the game until the skill has ended. Returns the number of frames, or -1 if the skill does not end.</summary>
    int PlayOut(Action<MethodMain>? each = null)
    {
        for (var frames = 0; frames < 500; frames++)
        {
            // The check comes before the frame is advanced, so the result is the number of frames
            // taken, and 0 if no skill was running. The callback sees the state before each frame.
            if (Player.currMethod is not { } step) return frames;
            each?.Invoke(step);
            world.Step();
        }
        return -1;
    }

    /// <summary>
    /// An idle state and a free movement flag could still hide a blocked skill system, so the last
    /// line proves that a new skill can start.
    /// </summary>
    void AssertFree()
    {
        world.Step(5);
        Assert.Null(Player.currMethod);
        Assert.Equal((RoleState.STATE_IDLE, true), (Player.GetCurrStateType(), Player.IsEnbleFlag(RoleFlagType.MOVE)));
        Assert.True(world.Use(Flurry));
    }

    /// <summary>A hit that is due in the last frame is skipped. Four monsters are in range, but each hit affects at most three.</summary>
    [Theory]
    [InlineData(Flurry, 15)]
    [InlineData(Once, 3)]
    public void Hits_happen_in_the_right_frames(int group, int hits)
    {
        // The monsters stand at distances from 1 to 1.3, all within the hit range of 3. Flurry
        // hits in frames 0, 5, 10, 15 and 20, so five hits on three targets make 15. Once may hit
        // only one time, which leaves 3.
        for (var i = 0; i < 4; i++) FightWorld.Monster(20 + i, 0f, 1f + 0.1f * i);
        Assert.True(world.Use(group));
        // The count is sampled during play because the step is no longer the player's current one
        // when the skill has ended.
        var max = 0;
        Assert.InRange(PlayOut(step => max = Math.Max(max, step.collisionChaNum)), 25, 26);
        Assert.Equal(hits, max);
        AssertFree();
    }

    [Fact]
    public void A_hit_pauses_the_skill_for_a_moment()
    {
        Assert.True(world.Use(Flurry));
        world.Step(3);
        Player.SetLockFrameTime(0.2f);
        // After three frames, 22 or 23 of the usual 25 or 26 would remain. The pause adds about
        // five.
        Assert.InRange(PlayOut(), 27, 28);
    }

    [Fact]
    public void Each_press_continues_the_combo()
    {
        var group = default(MethodMainGroup);
        // The fourth press wraps round from the last step to the first.
        foreach (var step in new[] { 20, 21, 22, 20 })
        {
            Assert.True(world.Use(Combo));
            Assert.Equal(step, Player.currMethod!.methodMainModel!.methodMainID);
            // The first pass stores the group and later passes compare with it. A new group object
            // would mean that the skill was restarted instead of continued.
            Assert.Same(group ??= Player.currMethod.ownerGroup, Player.currMethod.ownerGroup);
            Assert.False(Player.IsEnbleFlag(RoleFlagType.MOVE));
            // Two frames are fewer than the five of a step, so the next press arrives while the
            // step is still running.
            world.Step(2);
        }
        Assert.True(world.Use(Combo, 1));
        Assert.Equal(21, Player.currMethod!.methodMainModel!.methodMainID);
        Assert.True(world.Use(Flurry));
        Assert.True(Player.BreakCurMethod());
        AssertFree();
    }

    [Fact]
    public void Some_skills_continue_by_themselves()
    {
        Assert.True(world.Use(Dance));
        Assert.True(Player.IsEnbleFlag(RoleFlagType.MOVE));
        var steps = new HashSet<int>();
        PlayOut(step => steps.Add(step.methodMainModel!.methodMainID));
        // Step 23 has no duration, so it is passed without ever being seen between two frames.
        Assert.Equal([20, 22], steps);
        AssertFree();
    }

    /// <summary>Invalid step numbers can come from the server and from the tables.</summary>
    [Theory]
    [InlineData(Combo, 9998, false)]
    [InlineData(Combo, int.MaxValue, false)]
    [InlineData(9999, 0, false)]
    [InlineData(Leap, 0, true)]
    public void A_step_that_does_not_exist_ends_the_skill(int group, int step, bool begins)
    {
        Assert.Equal(begins, world.Use(group, step));
        // Leap starts normally and jumps to the missing index in frame 5, so eight frames are
        // enough to get past it.
        if (begins) world.Step(8);
        AssertFree();
        // An invalid step also ends a skill that is already running.
        Assert.True(world.Use(Combo));
        Assert.False(world.Use(Combo, 9998));
        AssertFree();
    }

    [Theory]
    [InlineData(Echo, "Skill steps or units start each other in an endless loop. Check their triggers.")]
    [InlineData(Swarm, "Skill steps or units start each other in an endless loop. Check their triggers.", "More than 1000 skill units are active. New ones are ignored.")]
    public void Endless_loops_in_the_tables_are_reported_once(int group, params string[] errors)
    {
        // Echo restarts its own step in frame 0. In Swarm, each unit launches two more of its kind
        // in its first frame and further ones later, so their number also runs into the limit of
        // 1000.
        Assert.True(world.Use(group));
        world.Step(10);
        Assert.Equal(errors, world.Game.TakeErrors().Distinct());
        // The units are removed separately because they exist apart from the step that launched
        // them.
        SceneMng.Instance.RemoveAllMethodUnit();
        Player.BreakCurMethod();
        AssertFree();
    }

    /// <summary>Once the parry has absorbed enough damage, the attacker's own hit is returned.</summary>
    [Fact]
    public void A_parry_strikes_back_once()
    {
        var attacker = FightWorld.Monster(20, 0f, 2f);
        Assert.True(attacker.UseSkill(Flurry, Quaternion.Identity, 0, 0));
        var hit = attacker.currMethod!;
        Assert.True(world.Use(Parry));
        var parry = Player.currMethod!;
        // The parry answers at 100 damage. The first 60 is too little, and the second brings the
        // total to 120 and triggers the strike. The two after it must not trigger another.
        parry.OnOwnerGetDamage(hit, 60f);
        Assert.Equal((0, 0), (parry.collisionChaNum, parry.methodTargetID));
        for (var i = 0; i < 3; i++) parry.OnOwnerGetDamage(hit, 60f);
        Assert.Equal((1, 20), (parry.collisionChaNum, parry.methodTargetID));
        // The returned strike uses the attacker's own method, not that of the parry.
        Assert.Same(hit.methodMainModel, parry.GetModelMethodMainCopyFirst());
        parry.BreakMethod(true, true, true);
        AssertFree();
    }

    /// <summary>Fights between many characters must not cause garbage collections.</summary>
    [Fact]
    public void A_running_skill_allocates_no_memory()
    {
        FightWorld.Monster(20, 0f, 1f);
        long max = 0;
        // The first rounds may allocate for one-time work such as compiling methods. At least
        // three rounds run, and up to five more follow while memory is still being allocated. The
        // maximum is reset in each round, so only the last one counts.
        for (var round = 0; round < 3 || round < 8 && max > 0; round++)
        {
            Assert.True(world.Use(Flurry));
            max = 0;
            PlayOut(_ =>
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                // Only this extra update is measured. The normal frame that PlayOut runs
                // afterwards may allocate.
                SceneMng.Instance.Update();
                max = Math.Max(max, GC.GetAllocatedBytesForCurrentThread() - before);
            });
            world.Step(5);
        }
        Assert.Equal(0, max);
    }

    [Theory]
    [InlineData(7, Combo, 0, 20, 2)]
    [InlineData(7, Combo, 2, 21, 2)]
    [InlineData(7, 0, 0, null, 2)]
    [InlineData(7, 9999, 9999, null, 2)]
    [InlineData(99, Combo, 0, null, 0)]
    public void The_server_starts_and_ends_skills(uint who, uint group, uint step, int? running, uint answer)
    {
        // Group 0 is the server's order to end a skill, so one must be running first.
        if (group == 0) Assert.True(world.Use(Combo));
        // The step number in the message is one higher than the client's index: 2 starts method 21
        // at index 1, while 0 starts the first step. The direction 11570 must turn the player to
        // 90 degrees.
        var message = new GC_Use_Skill { WID = who, NMethodGroupID = group, NMethodMainIndex = step, NSkillDirection = 11570 };
        Assert.Equal(answer, new GC_USE_SKILLHandler().Execute(message));
        Assert.Equal(group == 9999 ? 1 : 0, world.Game.TakeErrors().Length);
        Assert.Equal(running, Player.currMethod?.methodMainModel?.methodMainID);
        if (running != null) Assert.Equal(90f, Player.chaRotation.Euler.y, 0.1f);
        else AssertFree();
    }

    [Fact]
    public void Players_can_act_again_after_the_scene_removes_their_skill()
    {
        Assert.True(world.Use(Combo));
        SceneMng.Instance.RemoveAllMethodMainGroup();
        Assert.Null(Player.currMethod);
        // The scene removes the skill without the player's involvement, so the movement lock must
        // be released here as well.
        Assert.True(Player.IsEnbleFlag(RoleFlagType.MOVE));
        Assert.True(world.Use(Combo));
    }

    /// <summary>When this skill hits, it ends and then triggers a jump to its second step. The jump must be ignored.</summary>
    [Fact]
    public void A_skill_that_has_ended_does_not_start_again()
    {
        FightWorld.Monster(20, 0f, 1f);
        world.Use(Quitter);
        AssertFree();
    }

    /// <summary>This skill ends when its first step ends.</summary>
    [Fact]
    public void A_skill_that_ends_when_it_is_used_again_starts_from_the_beginning()
    {
        for (var i = 0; i < 3; i++)
        {
            Assert.True(world.Use(Brief));
            // Using the skill again ends its first step and thereby the skill. The new use must
            // therefore start at method 35 and not continue with method 20.
            Assert.Equal(35, Player.currMethod!.methodMainModel!.methodMainID);
            world.Step(2);
        }
        PlayOut();
        AssertFree();
    }
}

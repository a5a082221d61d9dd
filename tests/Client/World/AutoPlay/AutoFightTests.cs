/*
 * Runs AI characters in a scene built from a few table rows and checks where they go and whom they
 * attack. StartAI prepares a character and registers its AIEntity, and Run then advances the game
 * with a GameUpdater in the scene. AI values such as the start and target positions are read from
 * the entity through BBKEY keys. The tests of the timers and of the follow distances call their
 * classes directly and let no game time pass.
 */
using AIToolkit;
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Tests for characters controlled by the AI in a scene without a server.</summary>
public sealed class AutoFightTests : IDisposable
{
    /// <summary>
    /// The rows depend on each other by number: role 1 has method group 1, which names skill 5 and
    /// method 1. A change to one of these numbers must be made in the other rows too.
    /// </summary>
    readonly FightWorld world = new(
        ("MethodGroup", """[{ "GroupId": 1, "SkillId": 5, "Methods": [1], "AIUseSkillProbability": 1, "AIUseSkillDistance": 2 }]"""),
        ("PlayerSkill", """[{ "SkillId": 5, "SkillGroupID": 1, "SkillType": 1, "SkillLevelNum": 1 }]"""),
        ("MethodMain", """[{ "MethodId": 1, "GroupId": 1, "MethodFrame": 10 }]"""),
        ("RoleAttr", """[{ "Id": 1, "Character": 1, "AttackWaitTime": 25 }]"""),
        ("RoleModel", """[{ "Id": 1 }]"""),
        ("RoleMethodGroup", """[{ "RoleID": 1, "MethodGroupIDList": [1] }]"""));

    public AutoFightTests()
    {
        world.Data.SkillManager.SetSkillLevel(5, 1);
        // Errors reported during the setup are discarded here.
        world.Game.TakeErrors();
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The character gets attribute and model row 1 and a state manager before its entity is
    /// initialized. Init must find the row, since it returns null otherwise, and IsDoingAI is set
    /// last.
    /// </summary>
    static AIEntity StartAI(ClientCha cha)
    {
        (cha.objAttrID, cha.objModelID) = (1, 1);
        cha.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        var entity = cha.Object.Add<AIEntity>();
        cha.aiEntity = entity;
        AIEnityManager.instance.AddEntity(entity);
        Assert.NotNull(entity.Init(true));
        cha.IsDoingAI = true;
        return entity;
    }

    void Run(float seconds)
    {
        // The updater is created on the first call and then stays in the scene, so a test may go
        // on with StepUntil afterwards. A second is 30 frames.
        if (SceneObject.Find("updater") == null) new SceneObject("updater").Add<GameUpdater>();
        world.Game.Step((int)(seconds * 30f));
    }

    [Fact]
    public void The_AI_goes_to_the_nearest_enemy_and_attacks()
    {
        var entity = StartAI(world.Player);
        ClientCha near = FightWorld.Monster(20, 8f, 0f), far = FightWorld.Monster(21, -15f, 0f);
        // The enemies have no AI, so they do not get their state managers from StartAI.
        near.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        far.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        var attacks = 0;
        for (var i = 0; i < 150; i++)
        {
            var former = world.Player.currMethod;
            // The game advances one frame at a time, so that no change of method is missed. A
            // method that lasts several frames counts as one attack.
            Run(1f / 30f);
            if (world.Player.currMethod is { } step && step != former) attacks++;
        }
        Assert.Equal(near.objID, entity.AITargetObjID);
        Assert.InRange(Vector3.Distance(world.Player.Transform.Position, near.Transform.Position), 0f, entity.AttackDistance);
        Assert.InRange(attacks, 3, 20);
        // The other enemy becomes the next target. When no enemy is left, the character returns to the start.
        near.isDie = true;
        Run(1f);
        Assert.Equal(far.objID, entity.AITargetObjID);
        far.isDie = true;
        Run(8f);
        // The start is the position the entity has stored, and the character must come back to
        // within 0.2 units of it.
        Assert.InRange(Vector3.Distance(world.Player.Transform.Position, entity.GetBBValue(AIEntity.BBKEY_INITPOSITION, Vector3.Zero)), 0f, 0.2f);
    }

    /// <summary>The camera looks north. A tall enemy stands south of the player, where it hides the player from the camera.</summary>
    /// <param name="tall">The position of the enemy along z, relative to the player.</param>
    /// <param name="hindrance">An obstacle that prevents the player from walking around the enemy.</param>
    [Theory]
    [InlineData(-4f, "")]
    [InlineData(-3f, "roots")]
    [InlineData(-4f, "walls")]
    public void The_player_attacks_a_tall_enemy_from_the_visible_side_if_possible(float tall, string hindrance)
    {
        StartAI(world.Player);
        var enemy = FightWorld.Monster(20, 0f, tall);
        enemy.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        enemy.SetHeight(5f);
        enemy.SetRadius(1.6f);
        enemy.SetCollisionRadius(1.6f);
        // A player who cannot move must attack from where he stands, which is why this case puts
        // the enemy 3 units away and not 4.
        if (hindrance == "roots") world.Player.EnableFlag(RoleFlagType.MOVE, false);
        if (hindrance == "walls")
            foreach (var x in (float[])[48.5f, 52.5f]) Navigation.SetMapObstructionsLine(x, 0f, x, 99f, false);
        Run(3f);
        var off = world.Player.Transform.Position - enemy.Transform.Position;
        // The player starts north of the enemy, with a positive z offset. Only without a hindrance
        // may the offset fall below 1, which means that he has walked round to the side or the
        // front.
        Assert.Equal(hindrance == "", off.z < 1f);
        Assert.InRange(off.Length, 1.6f, 4f);
        // Whichever side the player ends up on, he must still attack.
        Assert.True(world.Game.StepUntil(() => world.Player.currMethod != null));
    }

    /// <summary>The camera is south of the player, where the monsters come from.</summary>
    [Fact]
    public void Monsters_do_not_block_the_view_of_the_player_they_attack()
    {
        ClientCha[] monsters = [FightWorld.Monster(20, 0f, -9f), FightWorld.Monster(21, 0.5f, -7f)];
        foreach (var monster in monsters)
        {
            monster.SetRadius(0.8f);
            StartAI(monster).SetBehaviourType(BehaviorType.AUTO_FIGHT_MONSTER);
        }
        Run(6f);
        foreach (var monster in monsters)
        {
            var off = monster.Transform.Position - world.Player.Transform.Position;
            Assert.InRange(off.Length, 0.5f, 3f);
            // A monster may stand south of the player only if it is at least its own radius of 0.8
            // to the side. North of the player any x is allowed.
            Assert.True(off.z >= 0f || MathF.Abs(off.x) >= 0.8f, $"The monster is at {off}.");
        }
    }

    [Fact]
    public void The_AI_does_nothing_without_a_table_row_or_while_it_is_disabled()
    {
        var unknown = FightWorld.Monster(20, 8f, 0f);
        // There is no attribute row 99, so Init returns null although the entity is registered and
        // its AI is switched on. The player is the opposite case, with a valid entity but the AI
        // switched off.
        unknown.objAttrID = 99;
        var entity = unknown.Object.Add<AIEntity>();
        AIEnityManager.instance.AddEntity(entity);
        Assert.Null(entity.Init(true));
        unknown.IsDoingAI = true;
        var idle = StartAI(world.Player);
        world.Player.IsDoingAI = false;
        Run(1f);
        // After 30 frames updateIntenal is still 0 for both, so neither has counted any time
        // towards an update.
        Assert.Equal((0f, 0f), (entity.updateIntenal, idle.updateIntenal));
    }

    [Fact]
    public void The_AI_ignores_target_positions_inside_walls()
    {
        var entity = StartAI(world.Player);
        entity.SetTargetPosition(new Vector3(-5f, 0f, 10f));
        // The rejected position was not stored, so the read returns the default given here, which
        // is zero.
        Assert.Equal(Vector3.Zero, entity.GetBBValue(AIEntity.BBKEY_TARGETPOSITION, Vector3.Zero));
        entity.SetTargetPosition(new Vector3(60f, 0f, 60f));
        Run(4f);
        Assert.InRange(Vector3.Distance(TMath(world.Player.Transform.Position), new Vector3(60f, 0f, 60f)), 0f, 0.2f);
        // Having walked to the target, the character has it as its start position, and a zero
        // target must leave that unchanged.
        entity.SetTargetPosition(Vector3.Zero);
        Assert.Equal(new Vector3(60f, 0f, 60f), entity.GetBBValue(AIEntity.BBKEY_INITPOSITION, Vector3.Zero));

        // Heights are removed before comparing, because the target lies at y = 0 and the ground
        // may not.
        static Vector3 TMath(Vector3 v) => Quorvel.TMathUtils.Vector3ZeroY(v);
    }

    /// <summary>Both characters share the same tree nodes.</summary>
    [Fact]
    public void Each_character_has_its_own_timers()
    {
        ClientCha stuck = FightWorld.Monster(20, 8f, 0f), walker = FightWorld.Monster(21, -8f, 0f);
        var all = new[] { stuck, walker }.Select(static cha => new AIEntityWorkingData { entity = StartAI(cha), entityTF = cha.Transform, entityCha = cha, deltaTime = 0.3f })
            .ToArray();
        foreach (var one in all)
        {
            one.entity.SetBBValue(AIEntity.BBKEY_TARGETPOSITION, new Vector3(90f, 0f, 90f));
            // The expected turns show that an update counts as 0.5 seconds and not as the
            // deltaTime of 0.3: a wait of 2 seconds ends after four updates, while 0.3 would need
            // seven.
            one.entity.updateInterval = 0.5f;
        }
        int[] gaveUp = [0, 0], waited = [0, 0];
        NOD_MoveToPosition walk = new(AIEntity.BBKEY_TARGETPOSITION);
        NOD_WaitTime pause = new(2f);
        for (var turn = 1; turn < 8; turn++)
        {
            // The walker moves one unit each turn and so never gives up, which leaves its entry at
            // 0. The other one stays in place and gives up in turn 5.
            walker.SetPositionWLP(42f + turn, 50f);
            for (var i = 0; i < 2; i++)
            {
                // Both characters go through the same node, so a timer kept in the node would mix
                // their times. A finished character is not updated again, which keeps its first
                // turn on record.
                if (gaveUp[i] == 0 && walk.Update(all[i]) == Quorvel.TBTRunningStatus.FINISHED) gaveUp[i] = turn;
                // The second character starts to wait one update later.
                if (turn > i && waited[i] == 0 && pause.Update(all[i]) == Quorvel.TBTRunningStatus.FINISHED) waited[i] = turn;
            }
        }
        Assert.Equal([5, 0], gaveUp);
        Assert.Equal([4, 5], waited);
    }

    [Theory]
    [InlineData(0, 2f, 1.5f)]
    [InlineData(3, 6f, 4.5f)]
    public void Followers_further_back_keep_a_greater_distance(int place, float near, float tooNear)
    {
        var follow = new GroupFollowData();
        follow.ResetFollowParam(place);
        // In both cases the distance that is too near is three quarters of the minimum: 1.5 of 2
        // and 4.5 of 6.
        Assert.Equal((20f, near, tooNear), (follow.MaxMemberDis, follow.MinMemberDis, follow.MinNeedStopDis));
    }

    [Fact]
    public void A_follower_stays_near_the_team_leader()
    {
        var entity = StartAI(world.Player);
        entity.SetBehaviourType(BehaviorType.AUTO_FOLLOW);
        Run(1f);
        var start = world.Player.Transform.Position;
        var leader = MovementWorld.Create(30, ClientChaType.ClientCha_OtherPlayer, 70f, 50f);
        world.Data.iCurScnID = 5;
        // The leader is said to be in scene 6 while the current scene is 5, so the player must not
        // move yet.
        entity.SetGroupFollowData(new GroupFollowData { iCapTainObjID = 30, iScnTableID = 6, iScnUniqueID = (uint)ClientCha.CurLineUniqueID });
        Run(1f);
        Assert.Equal(start, world.Player.Transform.Position);
        // This changes the stored object itself, so the AI sees the leader in its own scene
        // without a new call of SetGroupFollowData.
        entity.GetBBValue<GroupFollowData>(AIEntity.BBKEY_GROUPFOLLOWDATA, null)!.iScnTableID = 5;
        Run(6f);
        Assert.InRange(Vector3.Distance(world.Player.Transform.Position, leader.Transform.Position), 1f, 2.5f);
    }
}

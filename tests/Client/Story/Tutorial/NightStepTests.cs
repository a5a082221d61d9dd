/*
 * Runs steps of the tutorial one at a time in a small world and checks their effect on characters,
 * the clock and the windows. NightWorld.Play starts a step and returns its group, whose
 * bCurrentLogicImplRunComplete tells whether the step has ended, either at once or after some
 * frames. Characters come from NightWorld.Monster, or from a generator with its own table in the
 * tests of the boss. Much of the state is reached through statics, so each test holds its world in
 * a using variable that disposes it at the end.
 */
using Engine;
using NewbieLogicScripts;
using static GlobalDefine;

/// <summary>Tests for the player in the tutorial, and for the effects of single steps on the player and other characters.</summary>
public sealed class NightStepTests
{
    /// <summary>
    /// Attribute IDs of the boss before and after its change of form.
    /// </summary>
    const int Boss = 2368, Other = 4595;

    static ClientCha Player => NightWorld.Player;
    static int Flag(int index) => ClientCI.GetClientCI()!.GetFlag(index);

    [Fact]
    public void The_player_starts_the_night_with_special_attributes_and_skills()
    {
        using var world = new NightWorld();
        var data = ClientCI.GetClientCI()!;
        var role = GCGame.Table.TableManager.GetRoleAttrByID(1, 0)!;
        Assert.Equal((9999, "Ada", 2, 1), (Player.objID, Player.Name, Player.GetPKMode, Player.GetGroup));
        Assert.Equal((232, 3, 0, 0), (Flag(22), Flag(23), Flag(24), Flag(25)));
        // The points called PZ start at 0, although their maximum is taken from the role.
        Assert.Equal((role.HP, 0, role.PZ, 100), (data.GetAtb(CharAtb.ChgAtb_HP), data.GetAtb(CharAtb.ChgAtb_PZ), data.GetAtb(CharAtb.ChgAtb_MaxPZ), data.GetAtb(CharAtb.ChgAtb_SkillMoveSpeedCent)));
        Assert.Equal([40, 41, 42, 43, 44, 45], data.SkillManager.SkillLearnList.Keys.Select(static id => (int)id));
        Assert.False(Player.IsEnbleFlag(RoleFlagType.CHANGE_PZ_POINT));
        Assert.True(Player.buffManager!.HasBuff(NewbieLogic.FreezeBuff));
    }

    /// <param name="roles">The rows of the table of tutorial characters.</param>
    /// <param name="complaint">The expected error.</param>
    /// <param name="hasHero">Whether the player is created despite the error. If not, the only remaining step is the one that leads to the village.</param>
    [Theory]
    [InlineData("[]", "Profession is not exist", false)]
    [InlineData("""[{ "Id": 3, "RoleAttrID": 99999 }]""", "no role 99999", false)]
    [InlineData("""[{ "Id": 3, "RoleAttrID": 1, "Attack": 40, "Skill": [41, 40, 43, 44], "Flat": 45 }]""", "skill 40 twice", true)]
    public void Incomplete_tables_are_reported_and_skipped(string roles, string complaint, bool hasHero)
    {
        // The first two tables leave no role from which the player could be made. The third names
        // skill 40 both as the attack and in the list, which is reported but does not prevent the
        // player from being created.
        using var world = new NightWorld(roles);
        Assert.Contains(world.Errors, error => error.Contains(complaint));
        Assert.Equal(hasHero, Player != null);
        Assert.Equal(!hasHero, ((LogicGroup)world.Night.mainGroup!).currentLogicImpl is Guide_ExitNewbieCopyScene);
    }

    [Theory]
    [InlineData(19, 50)]
    [InlineData(20, 20)]
    public void Players_cannot_die_before_the_story_allows_it(int percent, int then)
    {
        using var world = new NightWorld();
        ClientCI.GetClientCI()!.SetAtb((int)CharAtb.ChgAtb_MaxHP, 1000, -1);
        // With a maximum of 1000, the cases start at 190 and 200 health. The next frame raises 190
        // to 500 but leaves 200 alone, so the rescue applies only below 20 percent.
        ClientCI.GetClientCI()!.SetAtb((int)CharAtb.ChgAtb_HP, percent * 10, -1);
        world.Night.OnFrame();
        Assert.Equal(then * 10, ClientCI.GetClientCI()!.GetAtb(CharAtb.ChgAtb_HP));
    }

    [Fact]
    public void Leaving_in_the_middle_restores_everything()
    {
        using var world = new NightWorld();
        var hero = GameManager.gameManager.PlayerDataPool.currentRoleData;
        world.Night.allTagedObjs[Guide_Camera.tagName] = Animated(Guide_Camera.animation1).Object;
        NightWorld.Play(new PlayAnimationAndFrezzMainPlayer());
        // Slows the clock by hand, as an interrupted step could leave it, so that its return to 1
        // can be checked.
        Clock.Scale = 0.2f;
        // During the night, the stored role data itself holds other equipment in slots 0 and 5.
        // Unless 3 and 0 were put back, the player would keep the look of the tutorial.
        Assert.Equal((8, 7), (hero.chaEquipVisual[0], hero.chaEquipVisual[5]));
        // Without a user interface there is no layer to hide, so this check then passes by itself.
        Assert.True(UIManager.Instance == null || UIManager.Instance.IsHideLayer(UIPathData.UIType.TYPE_BASE));
        // The step is still unfinished, so everything has to be restored by the destruction of the
        // night rather than by the end of the step.
        EngineObject.DestroyNow(world.Night.Object);
        Assert.Equal((3, 0, 1f), (hero.chaEquipVisual[0], hero.chaEquipVisual[5], Clock.Scale));
        Assert.True(UIManager.Instance == null || !UIManager.Instance.IsHideLayer(UIPathData.UIType.TYPE_BASE));
    }

    [Theory]
    [InlineData(67.99f, false)]
    [InlineData(68f, true)]
    public void A_boundary_can_be_crossed_anywhere(float z, bool isThere)
    {
        using var world = new NightWorld();
        // The player stays more than 73 units away from the target in x, so ending at z 68 shows
        // that x need not match. The boundary itself counts as crossed.
        Player.SetPositionWLP(20f, z);
        var group = NightWorld.Play(new TickPlayerToEnterRegion { targetPosition = new Vector2(93.48f, 68f) });
        world.Game.Step(2);
        Assert.Equal(isThere, group.bCurrentLogicImplRunComplete);
    }

    /// <summary>The reported number of monsters includes the player.</summary>
    [Fact]
    public void A_fight_ends_with_the_last_monster()
    {
        using var world = new NightWorld();
        NightWorld.Monster(20, 201);
        var reported = 0;
        var group = NightWorld.Play(new Guide_WaitAllMonsterToDie { TickMonsterNum = (count, _) => reported = count });
        world.Game.Step(2);
        // One monster and the player make 2, so the fight is over when 1 is left, not 0.
        Assert.Equal((2, false), (reported, group.bCurrentLogicImplRunComplete));
        // The removal runs as a separate step, while group still refers to the one that waits for
        // the monsters.
        NightWorld.Play(new Guide_RemoveCha { roleAttrId = 201 });
        world.Game.Step(2);
        Assert.True(group.bCurrentLogicImplRunComplete);
    }

    [Theory]
    [InlineData(0.51f, false)]
    [InlineData(0.5f, true)]
    public void A_step_can_wait_until_a_monster_has_lost_enough_health(float share, bool ends)
    {
        using var world = new NightWorld();
        var monster = NightWorld.Monster(20, 201);
        (monster.maxHitPoint, monster.hitPoint) = (100f, share * 100f);
        // Health is compared as soon as the step starts, and exactly half is enough to end it.
        Assert.Equal(ends, NightWorld.Play(new Guide_WatchHP { attrId = 201, hpPercent = 0.5f }).bCurrentLogicImplRunComplete);
        // No character has ID 99. The step must then end at once, or the story would wait forever.
        Assert.True(NightWorld.Play(new Guide_WatchHP { attrId = 99, hpPercent = 0.5f }).bCurrentLogicImplRunComplete);
    }

    /// <summary>Time runs more slowly while a button is explained. The explanation ends with its guide or after a given time, whichever comes first.</summary>
    [Theory]
    [InlineData(-1, -1f, "")]
    [InlineData(40, -1f, "guide")]
    [InlineData(-1, 1f, "time")]
    [InlineData(40, 1f, "guide")]
    [InlineData(40, 1f, "time")]
    public void A_button_is_explained_until_the_guide_or_the_time_ends(int guide, float seconds, string end)
    {
        using var world = new NightWorld();
        var group = new LogicGroup();
        world.Night.mainGroup = group;
        group.Init("", [new Guide_SkillOpen { iGuideId = guide, fWaitTime = seconds, fTimeSlowPercent = 0.5f }]);
        group.StartExcute();
        // A value of -1 means that there is no guide or no time limit. With neither, nothing could
        // end the explanation, so the step finishes immediately and time runs at full speed.
        Assert.Equal(end.Length > 0 ? 0.5f : 1f, Clock.Scale);
        // Clearing this flag ends the guide, and the group moves on within the assignment, as no
        // frame is played before the checks below.
        if (end == "guide") NewBieGuideManager.Instance.bHasGuideLogic = false;
        else if (end == "time") Assert.True(world.Game.StepUntil(static () => Clock.Scale == 1f, 90));
        Assert.Equal((null, 1f), (group.preDefinedataContext[0], Clock.Scale));
        // The callback must also be gone when the time ran out first. Otherwise a guide that ends
        // later could still act on a step that is over.
        Assert.Null(NewBieGuideManager.Instance.OnGuideLogicComplete);
    }

    [Theory]
    [InlineData(GuideShiJianPoSui.ShiJianPoSuiType.PoSui1, "posui01")]
    [InlineData(GuideShiJianPoSui.ShiJianPoSuiType.PoSui2, "posui02")]
    public void The_lantern_breaks_piece_by_piece(GuideShiJianPoSui.ShiJianPoSuiType part, string clip)
    {
        using var world = new NightWorld();
        var lantern = Animated(clip, clip + "_idle");
        world.Night.allTagedObjs[Guide_Shijian.tagName] = lantern.Object;
        NightWorld.Play(new GuideShiJianPoSui { shiJianPoSuiIndex = part });
        world.Game.Step(2);
        // The breaking clip has to be seen first, and the idle clip must follow by itself within
        // 30 steps.
        Assert.True(lantern.IsPlaying(clip));
        Assert.True(world.Game.StepUntil(() => lantern.IsPlaying(clip + "_idle"), 30));
    }

    static ClipPlayer Animated(params string[] clips)
    {
        var player = new SceneObject("animated").Add<ClipPlayer>();
        var turn = new Clip();
        // Five equal keys give a clip that takes a little time but changes nothing, so a test can
        // observe both that it plays and that it ends.
        turn.SetTrack("", [.. Enumerable.Repeat(Vector3.One, 5)], [], []);
        foreach (var name in clips) player.Add(turn, name);
        return player;
    }

    /// <summary>
    /// The boss uses two skills at first. After losing enough health, it is replaced by its second form, which has the same health and belongs to the
    /// same side.
    /// </summary>
    [Fact]
    public void The_boss_changes_form_after_losing_enough_health()
    {
        using var world = Bosses();
        var group = NightWorld.Play(new Guide_GenMonster { genMonsterType = Guide_GenMonster.GenMonsterType.FiveWave });
        var first = UtilsForLua.GetClientChaByAttrID(Boss)!;
        // Kept in a variable because the boss loses this check when it changes form, and the test
        // calls it at that very moment.
        var mayUse = first.XinShouGuan_UserCheckCanUseSkill!;
        (first.maxHitPoint, first.hitPoint, first.GetGroup) = (1000f, 601f, 2);
        Assert.Equal((true, true, false), (mayUse(282), mayUse(283), mayUse(284)));
        first.hitPoint = 600f;
        // The values are evaluated from left to right: at 600 the skill is refused, and right
        // after that call the check is found to be detached, without a frame in between.
        Assert.Equal((false, null), (mayUse(282), first.XinShouGuan_UserCheckCanUseSkill));
        // The replacement takes some frames. Waiting for both conditions makes sure that the first
        // form is gone before the second is examined.
        Assert.True(world.Game.StepUntil(static () => UtilsForLua.GetClientChaByAttrID(Boss) == null && NewbieLogic.instance!.secondGroupStart));
        var second = UtilsForLua.GetClientChaByAttrID(Other)!;
        Assert.Equal((600f, 2, null), (second.hitPoint, second.GetGroup, second.XinShouGuan_UserCheckCanUseSkill));
    }

    [Fact]
    public void A_fight_without_its_boss_is_reported_and_ends()
    {
        using var world = Bosses("[]");
        var group = NightWorld.Play(new Guide_GenMonster { genMonsterType = Guide_GenMonster.GenMonsterType.FiveWave });
        // Without rows for the generator there is no boss to wait for, so the step reports this
        // and ends instead of blocking the night.
        Assert.True(group.bCurrentLogicImplRunComplete);
        Assert.Contains(world.Game.TakeErrors(), static error => error.Contains("boss 2368"));
    }

    static NightWorld Bosses(string? waves = null)
    {
        // Priority numbers the waves: 0 to 3 bring one monster each, 4 brings the boss with a
        // companion, and 5 brings its second form.
        var world = new NightWorld(null, ("ClientMonsterGenerator", waves ?? string.Concat("[",
            string.Join(',', Enumerable.Range(0, 4).Select(static wave => $$"""{ "Id": 14, "AttrID": 201, "PosX": 60, "PosZ": 60, "Priority": {{wave}} }""")),
            """, { "Id": 14, "AttrID": 2368, "PosX": 60, "PosZ": 60, "Priority": 4 }, { "Id": 14, "AttrID": 4609, "PosX": 62, "PosZ": 60, "Priority": 4 }, { "Id": 14, "AttrID": 4595, "PosX": 64, "PosZ": 60, "Priority": 5 }]""")));
        // The number must match the Id of the rows above, and the world with its tables must exist
        // before the generator reads them. The caller has to dispose the returned world.
        new SceneObject("MonsterGenerator").Add<MonsterGenerator>().Init(14);
        return world;
    }

    /// <summary>The character does not cast while it is hidden.</summary>
    [Fact]
    public void A_character_casts_in_random_places_until_its_step_ends()
    {
        using var world = new NightWorld();
        var caller = NightWorld.Monster(20, 201);
        caller.Object.Active = false;
        var group = NightWorld.Play(new Guide_RandomNpc { npcAttrID = 201, npcSkillID = 495, minPosition = new Vector2(88f, 148f), width = 10f, height = 6f });
        world.Game.Step(5);
        // The character is still at its first position, so a hidden character is not moved either.
        Assert.Equal(50f, caller.Transform.Position.x);
        caller.Object.Active = true;
        for (var i = 0; i < 90; i++)
        {
            world.Game.Step();
            // The area begins at the minimum position and extends by width in x and height in z:
            // 88 + 10 = 98 and 148 + 6 = 154. Checking each of the 90 frames catches even a single
            // place outside it.
            Assert.InRange(caller.Transform.Position.x, 88f, 98f);
            Assert.InRange(caller.Transform.Position.z, 148f, 154f);
        }
        group.PopCurrentLogicImplAndExcuteNextImpl();
        // Ending the step removes the character from the game, rather than just stopping its
        // casts.
        Assert.Null(ObjManager.Instance.GetObj(20));
    }
}

/*
 * Tests the rules for learning, using, interrupting and cooling down skills on a small set of
 * tables instead of the real content. Each test sets levels, mana or cooldowns through the skill
 * manager and then asks the manager or the player what is allowed. The constructor selects a mode
 * in which skills run on the client itself, and one test switches to online mode to check the
 * request to the server. The last test replaces the skill groups to see how monsters choose.
 */
using GCGame.Table;
using static GlobalDefine;

/// <summary>Tests for the skills that the player has learned, can learn and can use.</summary>
public sealed class SkillBookTests : IDisposable
{
    /// <summary>
    /// These are ids from the PlayerSkill rows below. Strike has four levels, while Maxed has only
    /// one and is therefore complete at level 1.
    /// </summary>
    const short Strike = 5, Maxed = 6;

    /// <summary>
    /// Groups 1 and 2 share cooldown 3, so using one blocks the other. Group 4 has a row of its own
    /// but is missing from the list of role 1. Skill 99 can be learned according to its list but
    /// has no row.
    /// </summary>
    readonly FightWorld world = new(
        ("PlayerSkill", """
            [{ "SkillId": 5, "SkillGroupID": 1, "SkillType": 2, "SkillLevelReq": 3, "SkillLevelReqStep": 5, "SkillLevelNum": 4, "ManaCostIncrease": 10 },
             { "SkillId": 6, "SkillGroupID": 2, "SkillType": 2, "SkillLevelNum": 1 }]
            """),
        ("MethodGroup", """
            [{ "GroupId": 1, "Methods": [1], "SkillId": 5, "ManaPointCost": 20, "CoolDownIdx": 3, "CoolDown": 2 },
             { "GroupId": 2, "Methods": [1], "SkillId": 6, "CoolDownIdx": 3, "CoolDown": 1, "BreakOtherSkill": 1 },
             { "GroupId": 3, "Methods": [1], "SkillId": 5, "RagePointCost": 1000 },
             { "GroupId": 4, "Methods": [1], "SkillId": 5 }]
            """),
        ("MethodMain", """[{ "MethodId": 1, "GroupId": 1, "MethodFrame": 25 }]"""),
        ("RoleMethodGroup", """[{ "RoleID": 1, "MethodGroupIDList": [1, 2, 3] }]"""),
        ("PlayerLearnSkill", """[{ "SkillId": 2, "LearnSkill": [6, 99, 5] }]"""),
        ("PlayerSkillCost", """[{ "SkillLevel": 1, "MoneyCost": 100 }, { "SkillLevel": 2, "MoneyCost": 100, "Career": [2], "ItemCost": ["301*1"] }]"""));

    SkillLogicManager Book => world.Data.SkillManager;

    public SkillBookTests()
    {
        // Model 1 matches the RoleID in RoleMethodGroup. Without it the player would have no skill
        // groups.
        world.Player.objModelID = 1;
        world.Data.SetAtb((int)CharAtb.ChgAtb_Profesion, 2, 0);
        GameManager.gameManager.ClientNetType = ClientNetConnectType.HalfOnLine;
    }

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(3, 0.5f, true, 0.5f)]
    [InlineData(3, -2f, true, 0f)]
    [InlineData(16, 5f, false, 0f)]
    [InlineData(-1, 5f, false, 0f)]
    public void Cooldowns_expire(int index, float seconds, bool isSet, float left)
    {
        // The parts of the tuple are evaluated from left to right, so the cooldown is set before
        // it is read. A negative time is accepted as 0, while the indexes -1 and 16 are refused.
        Assert.Equal((isSet, left), (Book.SetCoolDown(index, seconds), Book.GetCoolDown(index)));
        Book.Update(0.3f);
        Assert.Equal(MathF.Max(left - 0.3f, 0f), Book.GetCoolDown(index), 0.001f);
        // The second update passes the end: 0.5 falls to 0.2 and then to 0, not to -0.1.
        Book.Update(0.3f);
        Assert.Equal(0f, Book.GetCoolDown(index));
    }

    /// <summary>Scripts can set lists of any length, but the skill bar must keep its number of slots.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(30)]
    public void The_skill_bar_always_has_the_same_number_of_slots(int given)
    {
        Book.OwnSkillInfo = [.. Enumerable.Repeat(8, given)];
        Assert.Equal(MAX_SKILLNUM, Book.OwnSkillInfo.Length);
        // Slot 0 is filled by any list that is not empty, but slot 19 only by the list of 30.
        // Shorter lists leave the remaining slots unset.
        Assert.Equal((given > 0, given > 19), (Book.IsSkillIndexConfig(0), Book.IsSkillIndexConfig(19)));
        Assert.False(Book.IsSkillIndexConfig(20) || Book.IsSkillConfiged(-1));
    }

    /// <summary>There are no costs for the third level, so it cannot be learned.</summary>
    [Theory]
    [InlineData(Strike, 0, 2, 100, false)]
    [InlineData(Strike, 0, 3, 99, false)]
    [InlineData(Strike, 0, 3, 100, true)]
    [InlineData(Strike, 1, 6, 100, false)] // An item is missing.
    [InlineData(Strike, 2, 99, 999, false)]
    [InlineData(Maxed, 1, 99, 999, false)]
    public void A_new_skill_level_has_requirements_and_costs(short skill, short level, int playerLevel, int money, bool isAllowed)
    {
        if (level > 0) Book.SetSkillLevel(skill, level);
        // Completes the other skill, so that the flag checked at the end can only be caused by
        // Strike.
        if (skill != Maxed) Book.SetSkillLevel(Maxed, 1);
        world.Data.SetAtb((int)CharAtb.ChgAtb_Level, playerLevel, 0);
        world.Data.SetBigtAtb((int)CharBigAtb.ChgBigAtb_Money, money);
        Assert.Equal(isAllowed, Book.IsCouldLevelUp(FightWorld.Models.GetModelPlayerSkillByID(skill), false));
        // The flag is read after several updates, which pass no time and so leave cooldowns alone.
        for (var i = 0; i < 20; i++) Book.Update(0f);
        if (skill == Strike) Assert.Equal(isAllowed, world.Data.isHaveSkillLearnOrUp);
    }

    /// <summary>Group 1 costs 20 mana at level 1 and 10 more for each further level. Group 3 costs rage. Group 4 does not belong to this character.</summary>
    [Theory]
    [InlineData(1, 0, 99f, false)]
    [InlineData(1, 1, 20f, true)]
    [InlineData(1, 2, 29f, false)]
    [InlineData(1, 2, 30f, true)]
    [InlineData(3, 1, 99f, false)]
    [InlineData(4, 1, 99f, false)]
    [InlineData(9999, 1, 99f, false)]
    public void A_skill_can_be_used_if_it_is_learned_and_affordable(int group, short level, float mana, bool isAllowed)
    {
        // Setting a talent is enough to make the skill known at level 1, as the case with exactly
        // 20 mana shows.
        if (level > 0) Book.SetSkillTalent(Strike, 0);
        if (level > 1) Book.SetSkillLevel(Strike, level);
        (world.Player.manaPoint, world.Player.ragePoint) = (mana, 0f);
        // This must be asked before sending, because sending spends the mana and starts the
        // cooldown. Rage is 0, so group 3 fails however much mana there is.
        Assert.Equal(isAllowed, world.Player.CanUseSkill(group, false));
        Assert.Equal(isAllowed, world.Player.SendSkill(group, Engine.Vector3.Forward, 0, -1));
        if (!isAllowed) return;
        // Level 2 costs 10 + 2 * 10 = 30 mana, so 30 leaves 0. The cooldown of 2 comes from the
        // row of group 1.
        Assert.Equal((mana - 10f - level * 10f, 2f), (world.Player.manaPoint, Book.GetCoolDown(3)));
    }

    /// <summary>Only some skills can interrupt a step at first. Later, any skill can. The two skills in this test share a cooldown.</summary>
    [Fact]
    public void Some_skills_can_interrupt_others()
    {
        Book.SetSkillLevel(Strike, 1);
        Book.SetSkillLevel(Maxed, 1);
        Assert.True(world.Player.SendSkill(1, Engine.Vector3.Forward, 0, -1));
        // Group 2 may break other skills but is still held back by the shared cooldown. Clearing
        // it leaves the interruption rule as the only difference between the two groups.
        Assert.False(world.Player.CanUseSkill(2, false));
        Book.SetCoolDown(3, 0f);
        Assert.Equal((false, true), (world.Player.CanUseSkill(1, false), world.Player.CanUseSkill(2, false)));
        world.Player.currMethod!.canManualBreak = true;
        Assert.True(world.Player.CanUseSkill(1, false));
    }

    [Theory]
    [InlineData(1f, 0f, 11570u)]
    [InlineData(0f, 1f, 10000u)]
    public void Online_skills_are_requested_from_the_server(float x, float z, uint direction)
    {
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        Assert.False(world.Player.SendSkill(1, new Engine.Vector3(x, 0f, z), 20, -1));
        // A skill that is not learned is refused on the client, without a message.
        Assert.Empty(world.Place.Take<CG_Use_Skill>(MessageID.PACKET_CG_USE_SKILL));
        Book.SetSkillLevel(Strike, 1);
        // The height of 5 must not change the direction sent. Forward is 10000, and a quarter turn
        // towards x adds 1570.
        Assert.True(world.Player.SendSkill(1, new Engine.Vector3(x, 5f, z), 20, -1));
        var request = Assert.Single(world.Place.Take<CG_Use_Skill>(MessageID.PACKET_CG_USE_SKILL));
        Assert.Equal((1u, direction, 20u), (request.NSkillIndex, request.NSkillDirection, request.WSkillTargetID));
        Assert.Equal(RoleState.STATE_PREPARE_SKILL, world.Player.GetCurrStateType());
    }

    /// <summary>Skills are chosen by weight. Group 3 is reserved for the monster's death, so it is only used when the monster is forced to use it.</summary>
    [Fact]
    public void Monsters_choose_their_own_skills()
    {
        world.Game.Tables["MethodGroup"] = """
            [{ "GroupId": 1, "Methods": [1], "AIUseSkillProbability": 30 }, { "GroupId": 2, "Methods": [1], "AIUseSkillProbability": 70 },
             { "GroupId": 3, "Methods": [1], "AIUseSkillProbability": 200, "AIUseSkillType": 2 }]
            """;
        // The tables were already loaded by the world, so they must be reset and initialized again
        // before the new rows count.
        TableManager.Reset();
        FightWorld.Models.Init();
        var monster = FightWorld.Monster(20, 0f, 5f);
        // Without a model the monster has no list of groups and so nothing to choose from.
        Assert.Null(monster.AIChooseSkill());
        monster.objModelID = 1;
        Engine.Dice.Seed(3);
        var chosen = Enumerable.Range(0, 1000).Select(_ => monster.AIChooseSkill()!.methodGroupID).ToLookup(static id => id);
        // Group 1 has 30 of the 100 usable weight, so about 300 of 1000 choices are expected. If
        // group 3 were included, its weight of 200 would push this down to about 100.
        Assert.InRange(chosen[1].Count(), 250, 350);
        Assert.Empty(chosen[3]);
        monster.AIMustUseMethodGroupID = 3;
        Assert.Equal(3, monster.AIChooseSkill()!.methodGroupID);
    }
}

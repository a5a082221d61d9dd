/*
 * Calculates damage, costs, level requirements and talents from small in-memory tables and
 * compares them with values worked out by hand. The fixture supplies the tables, and a separate
 * model manager reads them once before each test. Several rows point to ids that do not exist or
 * launch themselves, so the tests also pin down how lookups and sums treat broken or circular
 * data.
 */
using GCGame.Table;
using static MethodManager;

/// <summary>Tests for the values calculated from the skill tables.</summary>
public sealed class SkillModelTests : IDisposable
{
    /// <summary>
    /// Sweep hits in frames 0, 5 and 10, so it deals 3 × 100 = 300, and at level 3 it deals 3 ×
    /// (100 + 2 × 20) = 420. Cut hits once for 100 × 0.5 = 50. Rain launches four units in each of
    /// the frames 0 and 1, and each unit deals Cut's 50, which makes 400. Echo's unit launches
    /// itself again, and this loop must not add to the first 50.
    /// </summary>
    const int Sweep = 10, Cut = 11, Volley = 12, Rain = 13, Echo = 14, Silent = 15;

    readonly GameFixture game = new(new()
    {
        ["PlayerSkill"] = """
            [{ "SkillId": 5, "SkillGroupID": 1, "SkillType": 2, "SkillLevelReq": 7, "SkillLevelReqStep": 5, "SkillLevelNum": 9, "ManaCostIncrease": 3,
               "CoolDownIncrease": 1, "HitDamageStep": 20, "SkillTalentGroupIDs": [2, 3], "SkillTalentNames": ["Storm"] }]
            """,
        ["MethodGroup"] = """
            [{ "GroupId": 1, "Methods": [10, 99, 11], "SkillId": 5, "ManaPointCost": 10, "CoolDown": 2 },
             { "GroupId": 2, "Methods": [12], "SkillId": 77, "ManaPointCost": 10, "CoolDown": 2 }]
            """,
        ["MethodMain"] = """
            [{ "MethodId": 10, "GroupId": 1, "HitPhysicDamage": 100, "DamageCalcCent": 1, "TriggerIDList": [1], "AnimationParams": [1, 99, 2] },
             { "MethodId": 11, "GroupId": 1, "HitPhysicDamage": 100, "DamageCalcCent": 0.5, "HitOnce": 1, "TriggerIDList": [1, 99] },
             { "MethodId": 12, "TriggerIDList": [2, 2] },
             { "MethodId": 13, "TriggerIDList": [3] },
             { "MethodId": 14, "TriggerIDList": [4] },
             { "MethodId": 15, "HitPhysicDamage": 100, "DamageCalcCent": 1 }]
            """,
        ["MethodTrigger"] = """
            [{ "TriggerId": 1, "TriggerType": 1, "TriggerMethod": 0, "TriggerCondition": [0, 10, 5] },
             { "TriggerId": 2, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [1], "ByteData": [1] },
             { "TriggerId": 3, "TriggerType": 1, "TriggerMethod": 17, "ShortData": [1, 4], "TriggerCondition": [0, 1] },
             { "TriggerId": 4, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [2] }]
            """,
        ["MethodUnit"] = """
            [{ "MethodUnitID": 1, "ModelMethodMainID": 11, "TriggerIDList": [1] },
             { "MethodUnitID": 2, "ModelMethodMainID": 11, "TriggerIDList": [1, 4] }]
            """,
        ["MethodAnimation"] = """[{ "AnimationId": 1, "AnimationName": "up" }, { "AnimationId": 2, "AnimationName": "down" }]""",
        ["PlayerSkillCost"] = """[{ "SkillLevel": 2, "Career": [1, 1, -1, 3], "ItemCost": ["301*5", "302*6", "303*7", "none"] }]""",
    }, start: false);

    /// <summary>
    /// Field initialisers run from top to bottom, so the tables exist before the constructor calls
    /// Init.
    /// </summary>
    readonly MethodManager models = new();

    public SkillModelTests() => models.Init();

    public void Dispose() => game.Dispose();

    /// <summary>Level 3 adds 40 damage to each hit of a step that belongs to a player skill.</summary>
    [Theory]
    [InlineData(Sweep, 1, 300f)]
    [InlineData(Sweep, 3, 420f)]
    [InlineData(Sweep, 0, 300f)]
    [InlineData(Cut, 1, 50f)]
    [InlineData(Volley, 1, 50f)]
    [InlineData(Rain, 1, 400f)]
    [InlineData(Echo, 1, 50f)]
    [InlineData(Silent, 1, 0f)]
    public void The_damage_of_a_step_includes_the_units_it_launches(int step, int level, float damage) =>
        Assert.Equal(damage, models.GetModelMethodMainByID(step)!.GetMethodMainDamage(level, DamageType.DAMAGETYPE_PHYSIC));

    [Fact]
    public void Levels_and_talents_change_a_skill()
    {
        var skill = models.GetModelPlayerSkillByID(5)!;
        Assert.Equal((7, 11), (skill.getSkillNextLevelReq(1), skill.getSkillNextLevelReq(3)));
        // Level 3 is two steps above level 1, so the mana cost is 10 + 2 × 3 = 16 and the cooldown
        // 2 + 2 × 1 = 4. The damage is Sweep's 300 plus Cut's 50, because the missing method 99
        // between them is skipped.
        Assert.Equal((16, 4f, 350f), (skill.getSkillManaCost(3, 0), skill.getSkillCoolDown(3, 0), skill.GetPlayerSkillDamage(1, 0, DamageType.DAMAGETYPE_PHYSIC)));
        // Index 0 gives the skill's own group and 1 and 2 the talent groups. Index 3 is out of
        // range and falls back to the own group.
        Assert.Equal([1, 2, 3, 1], new[] { 0, 1, 2, 3 }.Select(skill.GetMethodGroupId));
        Assert.Equal(("Storm", "", -1, 0), (skill.GetTalentName(1), skill.GetTalentName(2), skill.GetTalentLevelReq(1), skill.GetTalentNum()));
        // This group does not belong to a player skill.
        var group = models.GetModelMethodGroupByID(2)!;
        // Skill 77 has no row, so the mana cost is 0 despite the 10 in the group's row, while the
        // cooldown stays at 2 without any increase.
        Assert.Equal((0, 2f), (group.GetMethodGroupManaCost(3), group.GetMethodGroupCoolDown(3)));
    }

    [Fact]
    public void Missing_table_rows_cause_no_errors()
    {
        // The missing animation 99 leaves no gap: the found ones move forward and the null ends up
        // last.
        Assert.Equal(["up", "down", null], models.GetModelMethodMainByID(Sweep)!.methodAnimations!.Select(static a => a?.animationName));
        Assert.Null(models.GetModelMethodMainByID(9999));
        Assert.Null(models.GetModelPlayerSkillByMethodGroupID(9999));
        // A failed lookup must not leave an entry in the pool.
        Assert.False(models.modelMethodMainPool.ContainsKey(9999));
    }

    [Theory]
    [InlineData("301*5", 301, 5, 0)]
    [InlineData("x*5", 0, 0, 1)]
    [InlineData("301*", 301, 0, 1)]
    [InlineData("*5", 0, 0, 0)]
    [InlineData("", 0, 0, 0)]
    public void Item_costs_are_written_with_an_asterisk(string text, int item, int count, int errors)
    {
        var cost = new SkillLearnItemCost(text);
        Assert.Equal((item, count, errors), (cost.itemId, cost.itemCount, game.TakeErrors().Length));
    }

    [Fact]
    public void The_first_column_of_a_profession_sets_its_cost()
    {
        var cost = models.GetModelPlayerSkillCostByID(2)!;
        // Profession 1 has two columns, and the first (301) wins over the second (302). The text
        // "none" gives a cost with count 0, and -1 gives null although a column carries that
        // number.
        Assert.Equal((301, 0, null), (cost.GetSkillLearnItemCost(1)!.itemId, cost.GetSkillLearnItemCost(3)!.itemCount, cost.GetSkillLearnItemCost(-1)));
    }
}

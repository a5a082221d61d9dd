/*
 * Checks what skills do to fighters by running them from small tables written in each test.
 * Prepare fills the tables for methods and triggers, lets Ada and Bea enter, places them and has
 * Ada use skill 1. The test then passes frames and compares health, position and state with the
 * packets that the clients received. Other tables must be set before Prepare, because the players
 * enter there. Two tests replace the static ServerLog.Write, so the class shares a collection with
 * LogTests, and xUnit does not run them in parallel.
 */
using System.Numerics;
using Rules;
using Server.Accounts;
using Server.Combat;

namespace Server.Tests.Combat;

/// <summary>The effects of skills. Ada stands at (50, 50) with Bea 3 m in front of her, and both face along z.</summary>
[Collection(nameof(LogTests))]
public sealed class SkillTests
{
    /// <summary>
    /// The condition [10, 10] makes this trigger fire at frame 10, so most tests pass 11 frames
    /// before they look at the result.
    /// </summary>
    const string Strike = """{"TriggerId": 10, "TriggerType": 1, "TriggerCondition": [10, 10], "ShortData": [2], "FloatData": [0, 0, 0, 4, 90]}""";

    readonly Arena arena = new();
    /// <summary>
    /// Both are null until Prepare has run.
    /// </summary>
    GameClient ada = null!, bea = null!;

    Fighter Striker => arena.FighterOf("ada");
    Fighter Victim => arena.FighterOf("bea");

    /// <param name="step">Additional columns for the skill step.</param>
    /// <param name="triggers">The triggers. Number 10 belongs to the skill step.</param>
    void Prepare(string step, params string[] triggers)
    {
        // The text in step is pasted between two columns, so it must be empty or end with a comma.
        // Method 1 does 20 damage and method 2 does 70, so the health lost tells which of them has
        // hit.
        arena["MethodMain"] = $$"""
            [{"MethodId": 1, "GroupId": 1, "MethodFrame": 50, "HitFrame": 25, "HitNumLimit": 3, "HitOnce": 1, "HitComboNum": 1, "HitPhysicDamage": 20, {{step}}
              "TriggerIDList": [10]},
             {"MethodId": 2, "GroupId": 1, "MethodFrame": 50, "HitNumLimit": 3, "HitPhysicDamage": 70, "TriggerIDList": [20]}]
            """;
        arena["MethodTrigger"] = $"[{string.Join(',', triggers)}]";
        (ada, bea) = (arena.Enter("ada"), arena.Enter("bea"));
        Arena.Put(Striker, 50, 50);
        Arena.Put(Victim, 50, 53);
        // The request is only sent here and no frame passes. A test can still move Bea or let her
        // act before the skill begins.
        Arena.Use(ada, 1, 0, Victim.Figure.Id);
    }

    [Fact]
    public void A_push_ends_at_a_wall_for_every_client()
    {
        Prepare("""  "HitMoveSpeedZ": 20, "HitMoveFrame": 25, "HitAffectPlayer": 1, """, Strike);
        arena.Pass(11);
        // The wall is at 60 and Bea stands at 53, which leaves 7 m. At a speed of 20 this takes
        // 0.35 s, so both the target and the time sent to clients must be shortened. With the full
        // time, they would show a slower push than the server calculates.
        var push = bea.Take<GC_Force_Move>(MessageID.PACKET_GC_FORCE_MOVE).Single();
        Assert.Equal((Victim.Figure.Id, 5000u), (push.ObjID, push.DesX));
        Assert.InRange(push.DesY, 5980u, 5999u);
        Assert.InRange(push.TotalTime, 330u, 350u);
        arena.Pass(10);
        Assert.InRange(Victim.Place.Y, 59.8f, 60f);
    }

    [Theory]
    [InlineData(2, 8, 1000)] // Knocked down.
    [InlineData(4, 6, 1000)] // Thrown into the air.
    public void A_knocked_down_fighter_is_helpless_and_cannot_be_hit_on_the_ground(int hitType, int state, int milliseconds)
    {
        Prepare($""" "HitType": {hitType}, """, Strike);
        arena.Pass(11);
        var told = bea.Take<GC_Change_State>(MessageID.PACKET_GC_CHANGE_STATE).Single(change => change.WID == Victim.Figure.Id);
        Assert.Equal((state, milliseconds), (told.NStateType, told.NStateTime));
        // Fighters are off balance in the air, and regain their balance on the ground.
        Assert.Equal(state == 6, arena.Battle.Now < Victim.OffBalanceUntil);
        // Bea asks for a skill while she is helpless. It must be dropped and not kept for later,
        // as Run is still null further below.
        Arena.Use(bea, 1);
        // Ada's own skill lasts 50 frames, so she can strike again only after this pass.
        arena.Pass(40);
        Assert.True(arena.Battle.Now >= Victim.OffBalanceUntil);
        Arena.Use(ada, 1);
        arena.Pass(12);
        // Bea began with 600, so only the first blow of 20 has counted.
        Assert.Equal(580, Victim.Atbs[Atb.Health]);
        Assert.Null(Victim.Run);
        arena.Pass(30);
        Arena.Use(bea, 1);
        arena.Pass(1);
        Assert.NotNull(Victim.Run);
    }

    [Fact]
    public void A_dash_stops_in_front_of_its_target()
    {
        Prepare("", """{"TriggerId": 10, "TriggerType": 1, "TriggerMethod": 3, "ByteData": [0, 2, 1], "FloatData": [0, 10, 25]}""");
        arena.Pass(10);
        // Bea stands at 53 and the dash ends 1 m in front of her, at 52.
        Assert.InRange(Striker.Place.Y, 51.9f, 52.1f);
        // The tolerance must stay a double. As an integer, xUnit would take it for a number of
        // decimal places.
        Assert.Equal(5200, (int)bea.Take<GC_Force_Move>(MessageID.PACKET_GC_FORCE_MOVE).Single().DesY, 2.0);
    }

    /// <summary>After 5 frames, the arrow has flown 2 m. It hits within half a metre, and its own step defines the damage.</summary>
    [Theory]
    [InlineData(52.9f, 530)]
    [InlineData(53.3f, 600)]
    [InlineData(50.9f, 600)]
    public void An_arrow_only_hits_near_its_current_position(float z, int health)
    {
        arena["MethodUnit"] = """[{"MethodUnitID": 7, "ModelMethodMainID": 2, "TriggerIDList": [11]}]""";
        // Trigger 10 launches unit 7, and the unit's own trigger 11 hits at its frame 5 with
        // method 2. A hit therefore leaves 600 - 70 = 530.
        Prepare("", """{"TriggerId": 10, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [7], "FloatData": [0, 1, 0, 0, 10, 20]}""",
            """{"TriggerId": 11, "TriggerType": 1, "TriggerCondition": [5, 5], "ShortData": [1], "FloatData": [0, 0, 0, 0.5, 0]}""");
        // Replaces the place given by Prepare before the first frame. At 53.3 Bea is still too far
        // ahead of the arrow, and at 50.9 it has already passed her, which does not count as a
        // hit.
        Arena.Put(Victim, 50, z);
        arena.Pass(4);
        Assert.Equal(600, Victim.Atbs[Atb.Health]);
        arena.Pass(5);
        Assert.Equal(health, Victim.Atbs[Atb.Health]);
    }

    [Theory]
    [InlineData(180, 600)]
    [InlineData(0, 580)]
    public void A_guard_blocks_hits_from_the_front(float yaw, int health)
    {
        arena["PlayerSkill"] = """[{"SkillId": 1, "SkillGroupID": 1, "SkillType": 6, "SkillLevelReq": 1, "SkillLevelNum": 5, "IsAutoLearn": 1}]""";
        Prepare("", Strike);
        // Bea starts her guard before any frame passes, so it is up when the blow lands. Ada
        // stands at a lower z: with 180 Bea faces her, and with 0 she turns her back.
        Arena.Use(bea, 1, yaw);
        arena.Pass(11);
        Assert.Equal(health, Victim.Atbs[Atb.Health]);
        // The bit with the value 4 marks a blocked blow. The attacker gets the message in both
        // cases.
        Assert.Equal(health == 600 ? 4u : 0u, ada.Take<GC_AttackImpact>(MessageID.PACKET_GC_ATTACKIMPACT).First(blow => blow.NDesID == Victim.Figure.Id).NAttckType & 4);
    }

    [Fact]
    public void A_heavy_hit_breaks_a_guard_and_stuns()
    {
        arena["PlayerSkill"] = """[{"SkillId": 1, "SkillGroupID": 1, "SkillType": 6, "SkillLevelReq": 1, "SkillLevelNum": 5, "IsAutoLearn": 1}]""";
        Prepare(""" "BreakDef": 1, """, Strike);
        arena.Pass(3);
        // She faces Ada just as in the test where the guard holds, so only BreakDef can make the
        // difference. The 3 and 8 frames again add up to 11.
        Arena.Use(bea, 1, 180);
        arena.Pass(8);
        Assert.Equal((580, null), (Victim.Atbs[Atb.Health], Victim.Run));
        Assert.Equal((5, 3000), ada.Take<GC_Change_State>(MessageID.PACKET_GC_CHANGE_STATE).Select(state => (state.NStateType, state.NStateTime)).Single());
    }

    [Fact]
    public void A_skill_that_interrupts_itself_frees_its_caster()
    {
        Prepare("", """{"TriggerId": 10, "TriggerType": 1, "TriggerCondition": [4, 4], "TriggerMethod": 13}""");
        arena.Pass(3);
        Assert.NotNull(Striker.Run);
        // The trigger fires at frame 4, so the skill still runs after 3 frames and has ended after
        // 5, long before its 50 frames are over.
        arena.Pass(2);
        Assert.Null(Striker.Run);
        // Others are told about state 0, or they would go on showing the skill.
        Assert.Equal(0, bea.Take<GC_Change_State>(MessageID.PACKET_GC_CHANGE_STATE).Single().NStateType);
    }

    /// <summary>The parry uses the attacker's hit, which does 20 damage, instead of the one in its own step.</summary>
    [Theory]
    [InlineData(20, 580)]
    [InlineData(21, 600)]
    public void A_parry_strikes_back_after_enough_damage(int least, int health)
    {
        arena["PlayerSkill"] =
            """[{"SkillId": 1, "SkillGroupID": 1, "SkillLevelReq": 1, "SkillLevelNum": 5, "IsAutoLearn": 1}, {"SkillId": 2, "SkillGroupID": 2, "SkillLevelReq": 1, "SkillLevelNum": 5, "IsAutoLearn": 1}]""";
        // Each method gets its own skill, so that Bea can answer with method 2 while Ada strikes
        // with method 1.
        arena["MethodGroup"] = """[{"GroupId": 1, "SkillId": 1, "Methods": [1]}, {"GroupId": 2, "SkillId": 2, "Methods": [2]}]""";
        Prepare("", Strike, $$"""{"TriggerId": 20, "TriggerType": 4, "TriggerCondition": [{{least}}, 1, 1], "ByteData": [1], "ShortData": [1], "FloatData": [0, 0, 0, 4]}""");
        Arena.Use(bea, 2);
        arena.Pass(11);
        // Ada loses the 20 of her own blow, not the 70 of method 2. Bea is at 580 in both rows, as
        // the parry does not spare her the damage. One point short of the required damage, she
        // does not strike back.
        Assert.Equal((health, 580), (Striker.Atbs[Atb.Health], Victim.Atbs[Atb.Health]));
    }

    /// <summary>Summoned monsters fight on the summoner's side and leave after a while if there are no enemies.</summary>
    [Fact]
    public void Summoned_monsters_fight_for_their_summoner()
    {
        Prepare("", """{"TriggerId": 10, "TriggerType": 1, "TriggerCondition": [5, 5], "TriggerMethod": 22, "ShortData": [201, 2], "FloatData": [0, 2, 1]}""");
        arena.Pass(6);
        var called = arena.Battle.Fighters.Where(static fighter => fighter.IsSummoned).ToList();
        Assert.Equal([Hostility.Players, Hostility.Players], called.Select(static fighter => fighter.Figure.Group));
        // The monsters appear around a point 2 m in front of Ada, at most 1 m from it. The extra
        // 0.01 allows for rounding.
        Assert.All(called, fighter => Assert.InRange(Vector2.Distance(fighter.Place, new(50, 52)), 0, 1.01f));
        arena.Pass(25 * 15);
        // With no enemy near, both are still there after 15 seconds and must be gone 10 seconds
        // later.
        Assert.Equal(2, arena.Battle.Fighters.Count(static fighter => fighter.IsSummoned));
        arena.Pass(25 * 10);
        Assert.DoesNotContain(arena.Battle.Fighters, static fighter => fighter.IsSummoned);
    }

    [Fact]
    public void Arrows_hit_nobody_after_their_shooter_has_left()
    {
        arena["MethodUnit"] = """[{"MethodUnitID": 7, "ModelMethodMainID": 2, "TriggerIDList": [11]}]""";
        Prepare("", """{"TriggerId": 10, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [7], "FloatData": [0, 1, 0, 0, 0, 100]}""",
            """{"TriggerId": 11, "TriggerType": 1, "TriggerCondition": [5, 50], "ShortData": [1], "FloatData": [0, 0, 0, 9, 0]}""");
        arena.Pass(2);
        var victim = Victim;
        ada.Library.LeaveGame();
        arena.Pass(20);
        Assert.Equal(600, victim.Atbs[Atb.Health]);
        // Leaving the game keeps a player in the list, so 2 means that neither was dropped because
        // of an error.
        Assert.Equal(2, arena.Server.Players.Count);
    }

    [Fact]
    public void Skills_that_start_each_other_endlessly_are_stopped()
    {
        var errors = new List<string>();
        var write = ServerLog.Write;
        ServerLog.Write = errors.Add;
        try
        {
            // Unit 7 runs triggers 10 and 12, and both launch unit 7 again, so every arrow brings
            // new ones without limit.
            arena["MethodUnit"] = """[{"MethodUnitID": 7, "ModelMethodMainID": 2, "TriggerIDList": [10, 12]}]""";
            Prepare("", """{"TriggerId": 10, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [7], "FloatData": [0, 0, 0, 0, 1, 500]}""",
                """{"TriggerId": 12, "TriggerType": 1, "TriggerCondition": [1, 99], "TriggerMethod": 12, "ShortData": [7], "FloatData": [0, 0, 0, 0, 1, 500]}""");
            arena.Pass(100);
        }
        finally
        {
            // The log is static, so it must be restored even when the test fails, or later tests
            // would write into this list.
            ServerLog.Write = write;
        }
        // The endless chain must be reported, but not again in each of the 100 frames.
        Assert.InRange(errors.Count(error => error.Contains("without end", StringComparison.Ordinal)), 1, 2);
        Assert.Equal(2, arena.Server.Players.Count);
    }

    /// <summary>Sends 300 invalid requests within a few seconds.</summary>
    [Fact]
    public void Invalid_requests_are_logged_once_and_do_not_disturb_the_fight()
    {
        var lines = new List<string>();
        var write = ServerLog.Write;
        ServerLog.Write = lines.Add;
        try
        {
            Prepare("", Strike);
            for (var i = 0; i < 300; i++)
            {
                // There are three kinds of invalid number, each sent 100 times, and one line is
                // expected for each kind.
                Arena.Use(bea, i % 3 == 0 ? 9999 : i % 3 == 1 ? 3 : -1, 0, uint.MaxValue);
                // No other frames pass in this test, so Ada's strike has to land during these
                // calls, between the invalid requests.
                arena.Pass(0);
            }
        }
        finally
        {
            ServerLog.Write = write;
        }
        Assert.InRange(lines.Count(line => line.StartsWith("bea", StringComparison.Ordinal)), 3, 3);
        Assert.Equal(20u, ada.Take<GC_AttackImpact>(MessageID.PACKET_GC_ATTACKIMPACT).Single().NDamageNumber);
    }
}

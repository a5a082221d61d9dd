/*
 * Launches skill units in a small fight world whose tables are written inline, then checks where
 * they fly, when they vanish and how often they hit. Send starts a method on the player when none
 * is running, creates a unit from it and starts that unit. The tests then advance the game in
 * small steps and read the unit itself or look up its scene object, which is named "MethodUnit"
 * plus the row's ID. Units depend on the player's current method and its target, so a monster must
 * exist before a skill is aimed at it.
 */
using Engine;

/// <summary>Tests for the movement of units launched by skills, such as projectiles.</summary>
public sealed class SkillUnitTests : IDisposable
{
    const int Target = 20;

    /// <summary>
    /// The rows refer to one another by ID. Methods 1 and 4 last 250 frames and so outlive the
    /// flights, while method 3 ends after 5 frames and lets group 2 go on to method 4. That
    /// method's trigger 2 launches unit 8, and trigger 1 lets unit 7 hit through method 2.
    /// </summary>
    readonly FightWorld world = new(
        ("MethodMain", """
            [{ "MethodId": 1, "MethodFrame": 250 }, { "MethodId": 2, "HitOnce": 1, "HitNumLimit": 5, "DamageCalcCent": 1 },
             { "MethodId": 3, "MethodFrame": 5 }, { "MethodId": 4, "MethodFrame": 250, "TriggerIDList": [2] }]
            """),
        ("MethodGroup", """[{ "GroupId": 1, "Methods": [1] }, { "GroupId": 2, "Methods": [3, 4], "AutoPlaySkill": 1 }]"""),
        ("MethodUnit", """
            [{ "MethodUnitID": 1, "ModelMethodMainID": 1 },
             { "MethodUnitID": 2, "MethodUnitType": 1, "ModelMethodMainID": 1 },
             { "MethodUnitID": 3, "MethodUnitType": 2, "ModelMethodMainID": 1, "FloatData": [8, 25] },
             { "MethodUnitID": 4, "MethodUnitType": 3, "ModelMethodMainID": 1, "FloatData": [0, 0, 20] },
             { "MethodUnitID": 5, "MethodUnitType": 4, "ModelMethodMainID": 1 },
             { "MethodUnitID": 6, "MethodUnitType": 3, "ModelMethodMainID": 1, "ShortData": [0, 1] },
             { "MethodUnitID": 7, "ModelMethodMainID": 2, "TriggerIDList": [1] },
             { "MethodUnitID": 8, "ModelMethodMainID": 1 }]
            """),
        ("MethodTrigger", """
            [{ "TriggerId": 1, "TriggerType": 1, "TriggerMethod": 0, "ShortData": [1], "FloatData": [0, 0, 0, 1] },
             { "TriggerId": 2, "TriggerType": 1, "TriggerMethod": 12, "ShortData": [8, 1], "FloatData": [0, 0, 0, 0, 0, 250] }]
            """));

    public void Dispose() => world.Dispose();

    MethodUnit? Send(int id, Vector3 from, float speed, float life, float climb = 0f, float gravity = 0f, int group = 0, int target = 0)
    {
        // A running method is kept, together with the target it was started with. A test that
        // needs another target must break the method first.
        if (world.Player.currMethod == null) Assert.True(world.Use(1, 0, target));
        var unit = SkillTrigger.GenerateOneMethodUnit(id, world.Player.currMethod!, from, 0f, speed, life, group, climb, gravity, 0, 0);
        // Null is passed on to the caller, because a refused launch is an expected result in some
        // tests.
        if (unit != null) Assert.True(unit.StartMethod());
        return unit;
    }

    /// <summary>Positions are relative to the player, who faces along z. The target is ten units in front of the player.</summary>
    [Theory]
    [InlineData(1, 0f, 10f, 3f, 0.5f, 0f, 0f, 5f)]
    [InlineData(1, 0f, 10f, 3f, 3.1f, null, null, null)]
    [InlineData(2, 0f, 10f, 9f, 5f, 0f, 0f, 10f)] // Waits at its target.
    [InlineData(3, 0f, 8f, 9f, 1.5f, 0f, 0f, 8f)]
    [InlineData(3, 0f, 8f, 9f, 3.2f, null, null, null)] // Flies to the end, waits for a second and returns.
    [InlineData(4, 0f, 10f, 3f, 1.9f, 0f, 0f, 19f)]
    [InlineData(4, 0f, 10f, 3f, 2.1f, null, null, null)]
    [InlineData(4, 0f, 10f, 1.5f, 1.4f, 0f, 0f, 14f)]
    [InlineData(5, 2f, 2f, 9f, 1.5708f, 2f, 0f, 0f)] // A quarter of a circle around the player.
    public void Each_type_of_unit_moves_in_its_own_way(int unit, float ahead, float speed, float life, float seconds, float? x, float? y, float? z)
    {
        FightWorld.Monster(Target, 0f, 10f);
        var sent = Send(unit, new Vector3(0f, 0f, ahead), speed, life, target: Target)!;
        // Stopping half a step early keeps rounding from adding a step: 0.5 seconds give exactly
        // 50 steps.
        for (var t = 0f; t < seconds - 0.005f; t += 0.01f) world.Game.Step(1, 0.01f);
        // Unit 3 covers 8 units at speed 8 in one second, waits for one and returns in one, so it
        // is gone at 3.2 seconds. Unit 4 is gone after 21 units, although its life of 3 seconds is
        // not over.
        Assert.Equal(x == null, SceneObject.Find($"MethodUnit{unit}") == null);
        if (x == null) return;
        var place = sent.GetTriggerPosition() - world.Player.shadow.pos;
        // Unit 5 circles at radius 2 with speed 2, which is one radian per second, so 1.5708
        // seconds take it from ahead of the player to the side.
        Assert.InRange((place - new Vector3(x.Value, y!.Value, z!.Value)).Length, 0f, 0.15f);
    }

    /// <summary>The upward speed is chosen so that the unit lands on its target.</summary>
    [Fact]
    public void A_thrown_unit_lands_on_its_target()
    {
        FightWorld.Monster(Target, 0f, 10f);
        // Ten units at speed 10 take one second. With gravity -20 the unit must start upwards at
        // 10, and its peak is 10 * 10 / 40 = 2.5.
        var bomb = Send(6, Vector3.Zero, 10f, 3f, gravity: -20f, target: Target)!;
        var highest = 0f;
        // 99 steps end just before the landing at one second. The three steps further down pass
        // it.
        for (var i = 0; i < 99; i++)
        {
            world.Game.Step(1, 0.01f);
            if (!bomb.IsVanish()) highest = MathF.Max(highest, bomb.GetTriggerPosition().y - world.Player.shadow.pos.y);
        }
        Assert.InRange(highest, 2.4f, 2.7f);
        world.Game.Step(3, 0.01f);
        Assert.Null(SceneObject.Find("MethodUnit6"));
    }

    /// <summary>If the target moves during the first step, the second step must hit its new position.</summary>
    [Fact]
    public void A_later_step_aims_at_the_current_position_of_its_target()
    {
        var target = FightWorld.Monster(Target, 0f, 10f);
        Assert.True(world.Use(2, 0, Target));
        world.Step(2);
        target.SetPositionWLP(57f, 60f);
        // These steps carry the skill past the 5 frames of method 3, so unit 8 is launched after
        // the target has moved.
        world.Step(6);
        Assert.InRange(Vector3.Distance(target.shadow.pos, SceneObject.Find("MethodUnit8")!.Transform.Position), 0f, 0.1f);
    }

    [Fact]
    public void Homing_units_disappear_without_a_target()
    {
        Assert.Null(Send(2, Vector3.Zero, 5f, 5f));
        Assert.Null(Send(99, Vector3.Zero, 5f, 5f));
        Assert.Null(SceneObject.Find("MethodUnit2"));
        FightWorld.Monster(Target, 0f, 10f);
        // Without this, Send would reuse the method that was started without a target.
        world.Player.BreakCurMethod();
        var spark = Send(2, Vector3.Zero, 5f, 5f, target: Target)!;
        ObjManager.Instance.RemoveObj(Target, 0f);
        world.Step(2);
        Assert.Null(SceneObject.Find("MethodUnit2"));
        // The unit must also let go of the removed character, not just vanish.
        Assert.Null(spark.Target);
    }

    /// <summary>Two units hit the same target.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(0, 2)]
    public void Units_of_the_same_group_hit_a_target_only_once(int group, int hits)
    {
        FightWorld.Monster(Target, 0f, 3f);
        // Both units stand still on the target, and no step follows, so the hits must be counted
        // by the time Send returns. Group 1 shares one hit between the units, while group 0 lets
        // both count their own.
        MethodUnit first = Send(7, new Vector3(0f, 0f, 3f), 0f, 5f, group: group)!, second = Send(7, new Vector3(0f, 0f, 3f), 0f, 5f, group: group)!;
        Assert.Equal(hits, first.collisionChaNum + second.collisionChaNum);
    }
}

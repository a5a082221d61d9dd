using Engine;
using static GlobalDefine;

/// <summary>Tests for the actions that skills can trigger, in frame 0 of a step.</summary>
public sealed class SkillTriggerTests : IDisposable
{
    const int Target = 20, Step = 1, Other = 2;

    readonly FightWorld world = new(
        ("MethodUnit", """[{ "MethodUnitID": 1, "ModelMethodMainID": 1 }]"""));

    ClientCha Player => world.Player;

    public void Dispose() => world.Dispose();

    /// <summary>Uses a skill whose first step has the given trigger and whose second step has none.</summary>
    MethodMain Fire(string trigger, int target = 0)
    {
        world.Game.Tables["MethodTrigger"] = $$"""[{ "TriggerId": 1, "TriggerType": 1, {{trigger}} }]""";
        world.Game.Tables["MethodGroup"] = """[{ "GroupId": 1, "Methods": [1, 2] }]""";
        world.Game.Tables["MethodMain"] = """[{ "MethodId": 1, "MethodFrame": 50, "HitNumLimit": 3, "TriggerIDList": [1, 2] }, { "MethodId": 2, "MethodFrame": 50 }]""";
        GCGame.Table.TableManager.Reset();
        FightWorld.Models.Init();
        Assert.True(world.Use(1, target: target));
        return Player.currMethod!;
    }

    Vector3 Covered => Player.transCached.Position - new Vector3(50f, Player.transCached.Position.y, 50f);

    /// <summary>
    /// The skill makes its caster opaque again in frame 47 of 50. This must happen even if the skill is interrupted or a long frame skips the end.
    /// </summary>
    [Theory]
    [InlineData("runs", 0.2f)]
    [InlineData("continues", 0.2f)]
    [InlineData("is interrupted", 1f)]
    [InlineData("ends late", 1f)]
    public void A_skill_does_not_leave_its_caster_transparent(string course, float alpha)
    {
        var body = new SceneObject("body").Add<MeshRenderer>();
        body.Transform.SetParent(Player.Transform, false);
        (body.Mesh, body.SharedMaterial) = (Mesh.Cube(), new Material(Shader.Find("Custom/ShaderForPlayer")));
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Player.InitMaterialEffectController(true);
        Fire(""" "TriggerMethod": 16, "FloatData": [0.2, 5] }, { "TriggerId": 2, "TriggerType": 1, "TriggerCondition": [47, 47], "TriggerMethod": 16, "FloatData": [1, 5] """);
        world.Step(10);
        if (course == "is interrupted") Player.BreakCurMethod();
        if (course == "continues") Assert.True(world.Use(1, 1));
        if (course == "ends late")
        {
            world.Step(35);
            world.Game.Step(1, 0.3f);
            Assert.Null(Player.currMethod);
        }
        world.Step(10);
        Assert.Equal(alpha, body.SharedMaterial!.Colour.a, 3);
    }

    /// <summary>The target is two units ahead and has a radius of half a unit, like the player. An unobstructed dash covers ten units.</summary>
    [Theory]
    [InlineData("[0, 0]", "[0, 0, 1]", "[0, 10, 25]", 10f)]
    [InlineData("[0, 1]", "[0, 0, 1]", "[0, 10, 25]", 3f)] // Passes through the target.
    [InlineData("[0, 2]", "[0, 0, 1]", "[0, 10, 25]", 1f)] // Stops at the target.
    [InlineData("[1, 0]", "[0, 0, 1]", "[0, 10, 25, -20]", 5f)] // Slows down, but does not reverse.
    [InlineData("[0, 0]", "[0, 0, 1]", "[0, 10, 0]", 0f)]
    [InlineData("[0, 7]", "[0, 0, 1]", "[0, 10, 25]", 0f)]
    public void The_end_of_a_dash_depends_on_its_type(string bytes, string shorts, string floats, float distance)
    {
        var monster = FightWorld.Monster(Target, 0f, 2f);
        if (distance > 3f) monster.GetGroup = Player.GetGroup;
        Player.SetRadius(0.5f);
        Fire($""" "TriggerMethod": 3, "ByteData": {bytes}, "ShortData": {shorts}, "FloatData": {floats} """, Target);
        world.Step(30);
        Assert.Equal(distance, Covered.z, 0.15f);
    }

    /// <summary>In an online game, the server moves the player, so the client does not perform the dash by itself.</summary>
    [Fact]
    public void Online_dashes_wait_for_the_server()
    {
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        Fire(""" "TriggerMethod": 3, "ShortData": [0, 0, 1], "FloatData": [0, 10, 25] """);
        world.Step(30);
        Assert.Equal(0f, Covered.z, 0.01f);
    }

    [Theory]
    [InlineData("[0, 0]", "[0, 0]", Step)]
    [InlineData("[0, 100]", "[0, 0]", Other)]
    [InlineData("[5, 100]", "[0, 0]", Step)] // The caster does not have the required buff.
    [InlineData("[0, 100, 1]", "[0, 0]", Step)] // Nobody has been hit.
    [InlineData("[0, 100, -1, -1]", "[0, 0]", Other)]
    [InlineData("[0, 100]", "[1, 0]", Step)] // The target is too far away.
    [InlineData("[0, 100]", "[3, 1]", Other)]
    [InlineData("[0, 100]", "[0, 3]", Step)]
    public void Jumps_to_another_step_have_conditions(string shorts, string floats, int step)
    {
        FightWorld.Monster(Target, 0f, 2f);
        Fire($""" "TriggerMethod": 20, "ByteData": [1], "ShortData": {shorts}, "FloatData": {floats} """, Target);
        Assert.Equal(step, Player.currMethod!.methodMainModel!.methodMainID);
    }

    [Fact]
    public void Units_in_a_ring_are_evenly_spaced()
    {
        Fire(""" "TriggerMethod": 18, "ShortData": [1, 4], "FloatData": [0, 0, 0, 0, 0, 50, 3, 0, 360] """);
        Assert.Equal([(0, 3), (3, 0), (0, -3), (-3, 0)], UnitPlaces());
    }

    [Fact]
    public void Scattered_units_appear_in_the_same_places_each_time()
    {
        const string rain = """ "TriggerMethod": 17, "ShortData": [1, 20, 77], "FloatData": [0, 0, 0, 0, 0, 50, 30] """;
        Dice.Seed(1);
        var next = Dice.State;
        Fire(rain);
        Assert.Equal(next, Dice.State);
        var first = UnitPlaces();
        Assert.True(first.Distinct().Count() > 10);
        SceneMng.Instance.RemoveAllMethodUnit();
        world.Game.Step();
        Dice.Seed(2);
        Player.BreakCurMethod();
        Fire(rain);
        Assert.Equal(first, UnitPlaces());
    }

    (int, int)[] UnitPlaces() =>
        [.. SceneMng.Instance.MethodUnits.Select(unit => unit.GetTriggerPosition() - Player.shadow.pos).Select(static p => ((int)MathF.Round(p.x), (int)MathF.Round(p.z)))];

    /// <summary>Only three of the five monsters can be hit.</summary>
    [Fact]
    public void A_hit_reaches_the_nearest_enemies()
    {
        foreach (var i in new[] { 4, 2, 5, 1, 3 }) FightWorld.Monster(Target + i, 0f, i);
        var step = Fire(""" "TriggerMethod": 0, "ShortData": [1], "FloatData": [0, 0, 0, 9] """, Target + 1);
        Assert.Equal((3, 1), (step.collisionChaNum, step.collisionTargetChaNum));
    }

    /// <summary>The server uses the shared rules, so they must hit the same characters as the client's own code.</summary>
    [Theory]
    [InlineData("[0]", "[0.5, 0, 2, 3, 4]")]
    [InlineData("[1]", "[0, 0, 1, 5, 3]")]
    [InlineData("[2]", "[0, 0, -1, 6, 70, 25]")]
    [InlineData("[3]", "[0, 0, 0, 9, 9]")]
    public void The_shared_rules_and_the_client_agree_on_who_is_hit(string shorts, string floats)
    {
        const float yaw = 37f;
        var monster = FightWorld.Monster(Target, 0f, 0f);
        var reached = 0;
        for (var i = 0; i < 60; i++)
        {
            var place = new System.Numerics.Vector2(50f + i % 8 - 3.6f, 50f + i / 8 - 2.3f);
            monster.SetPositionWLP(place.X, place.Y);
            if (i == 0) Fire($""" "TriggerMethod": 0, "TriggerCondition": [0, 1000], "ShortData": {shorts}, "FloatData": {floats} """);
            Player.SetChaRotation(new Vector3(0f, yaw, 0f), true, true);
            var step = Player.currMethod!;
            var trigger = FightWorld.Models.GetTriggerByID(1)!;
            step.collisionChaNum = 0;
            trigger.ImplementTrigger(step, new SkillTriggerData());
            var isReached = Rules.Area.Of(trigger.shortData, trigger.floatData).Reaches(new(50f, 50f), yaw, place, monster.GetCollisionRadius());
            Assert.Equal((i, isReached), (i, step.collisionChaNum > 0));
            if (isReached) reached++;
        }
        Assert.Equal(shorts != "[3]", reached is > 5 and < 50);
    }

    /// <summary>Summoned monsters fight on the caster's side and return to the place where they appeared.</summary>
    [Fact]
    public void Summoned_monsters_are_allies_of_their_caster()
    {
        world.Game.Tables["RoleAttr"] = """[{ "Id": 201, "ModelId": 1, "TargetSelection": 1 }]""";
        world.Game.Tables["RoleModel"] = """[{ "Id": 1, "Scale": 1 }]""";
        Fire(""" "TriggerMethod": 22, "ShortData": [201, 2], "FloatData": [0, 5, 1] """);
        var summoned = ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha.objAttrID == 201).ToList();
        Assert.Equal(2, summoned.Count);
        Assert.All(summoned, cha =>
        {
            Assert.False(ClientCha.IsEnemy(Player, cha));
            Assert.InRange(GlobalFunction.GetDistance2D(cha.BornPostion, new Vector3(50f, 0f, 55f)), 0f, 2f);
        });
        world.Game.TakeErrors();
    }
}

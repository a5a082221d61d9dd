/*
 * Runs each skill of the packed tables against three sturdy monsters and checks that all its steps
 * occur, that it hurts them if it should, and that the player is idle and free to move afterwards.
 * The skill list comes from the MethodGroup table, so a new row there becomes a new test case.
 * Within a case, the skill is used again whenever the current step allows it until each step has
 * been seen. The remaining frames let it run out before the final checks.
 */
using System.Text.Json.Nodes;
using ContentBuilder.Tables;
using Engine;
using static GlobalDefine;

/// <summary>Uses every skill of the demo once, in a scene where fights are resolved by the client.</summary>
public sealed class PackedSkillTests : IDisposable
{
    /// <summary>
    /// At 25 skill frames a second, 250 frames are 10 seconds, which must cover all steps of a
    /// skill and its end.
    /// </summary>
    const int Victim = 20, MaxFrames = 250;

    /// <summary>
    /// Read once and kept static, because the test cases are listed from it before any instance
    /// exists.
    /// </summary>
    static readonly IReadOnlyDictionary<string, string> rows = TableSources.Read($"{Path.GetDirectoryName(ScriptFiles.Folder)}/tables");

    static readonly string[] tables =
    [
        "MethodGroup", "MethodMain", "MethodTrigger", "MethodUnit", "MethodAnimation", "PlayerSkill", "Effects", "BuffTable", "BuffEffect", "BuffValue",
        "RoleAttr", "RoleModel"
    ];

    /// <summary>
    /// FightWorld stores its own buff rows first and these tables afterwards, so the BuffTable
    /// given here replaces the small built-in one.
    /// </summary>
    readonly FightWorld world = new([.. tables.Select(static t => (t, rows[t]))]);

    public void Dispose() => world.Dispose();

    public static IEnumerable<object[]> Skills =>
        JsonNode.Parse(rows["MethodGroup"])!.AsArray().Select(static row => new object[] { (int)row!["GroupId"]!, (string)row["GroupName"]! });

    /// <summary>
    /// Skills that do no damage here. The first one summons helpers between the caster and the enemy. The others are only used for entrances and
    /// effects.
    /// </summary>
    static readonly int[] harmless = [233, 279, 287, 439, 495];

    [Theory, MemberData(nameof(Skills))]
    public void Every_skill_runs_all_its_steps_and_leaves_nothing_behind(int skill, string name)
    {
        ClientCha[] victims = [FightWorld.Monster(Victim, 0f, 1.8f), FightWorld.Monster(Victim + 1, 1f, 1.7f), FightWorld.Monster(Victim + 2, -1f, 1.7f)];
        var model = FightWorld.Models.GetModelMethodGroupByID(skill)!;
        // The health is large so that the victims outlast the skill, since a dead target would
        // leave the fight early.
        foreach (var victim in victims) victim.hitPoint = victim.maxHitPoint = 100000f;
        // The reserves are high enough that no step is refused for its cost.
        world.Player.manaPoint = world.Player.maxManaPoint = world.Player.ragePoint = world.Player.maxRagePoint = 3000f;
        var before = victims.Sum(static v => v.hitPoint);

        var steps = new HashSet<int>();
        for (var frame = 0; frame < MaxFrames; frame++)
        {
            var running = world.Player.currMethod;
            // Once all steps have been seen, the skill is not used again. Until then it is used
            // when nothing is running or the running step may be broken off. No step is given, so
            // the game itself has to choose the next one.
            if (steps.Count < model.methodMainIDs!.Length && running is null or { canManualBreak: true })
                Assert.True(world.Use(skill, target: Victim), $"{name} is rejected after {steps.Count} steps.");
            // The running step is read again, because Use may just have replaced the one read
            // above, and it is recorded before the frame can end it.
            if (world.Player.currMethod is { } step) steps.Add(step.methodMainModel!.methodMainID);
            world.Step();
        }

        // The ids that were seen are sorted, so this also requires the table to list the steps of
        // a skill in ascending order.
        Assert.Equal(model.methodMainIDs!, steps.Order());
        // Damage is expected unless the skill is listed as harmless or is a dodge or a defence. A
        // playerSkillID of 0 means that there is no player skill to look up, so such a skill has
        // to hurt.
        var hurts = !harmless.Contains(skill) && (model.playerSkillID is 0
            || FightWorld.Models.GetModelPlayerSkillByID(skill)!.skillType is not (SkillType.SKILLTYPE_SIDEWAY or SkillType.SKILLTYPE_DEFEND_SKILL));
        Assert.Equal(hurts, victims.Sum(static v => v.hitPoint) < before);
        Assert.Null(world.Player.currMethod);
        Assert.Equal(RoleState.STATE_IDLE, world.Player.GetCurrStateType());
        Assert.True(world.Player.IsEnbleFlag(RoleFlagType.MOVE));
        // The models for transformations are not available in this test.
        Assert.All(world.Game.TakeErrors(), static fault => Assert.Contains("cannot change the model", fault));
        Assert.All(model.methodMainIDs!.SelectMany(UnitsOf), static unit => Assert.Null(SceneObject.Find($"MethodUnit{unit}")));
    }

    /// <summary>Returns the units launched by a step.</summary>
    static IEnumerable<int> UnitsOf(int step) => FightWorld.Models.GetModelMethodMainByID(step)!.methodTriggerIDs!.Select(static id => FightWorld.Models.GetTriggerByID(id)!)
        .Where(static t => t.TriggerMethod is TriggerMethod.TRIGGER_METHOD_METHODUNIT or TriggerMethod.TRIGGER_METHOD_CIRCLEMETHODUNITS).Select(static t => (int)t.shortData[0]);
}

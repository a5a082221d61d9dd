/*
 * Checks that learning a skill loads the effects it can show, so that playing one calls back
 * within the same call. The test installs bundles for four effects and counts them three times:
 * with nothing loaded, after the skill is learned, and after a scene change has released them.
 * Each count relies on the state that the step before it left behind.
 */
using Engine;

/// <summary>The effects of a skill must be loaded before its first use. Otherwise they would appear a few frames late.</summary>
public sealed class SkillEffectTests : IDisposable
{
    const int Skill = 5;

    /// <summary>
    /// The four effects hang on different links of skill 5: method 1 names effect 1, trigger 1
    /// effect 2, unit 1 effect 3, and the unit's method 2 effect 4. Unit 1 also lists trigger 2,
    /// which launches unit 1 again, so the search for effects must survive a cycle.
    /// </summary>
    readonly FightWorld world = new(
        ("PlayerSkill", """[{ "SkillId": 5, "SkillGroupID": 1 }]"""),
        ("MethodGroup", """[{ "GroupId": 1, "Methods": [1], "SkillId": 5 }]"""),
        ("MethodMain", """[{ "MethodId": 1, "HitEffectId": 1, "TriggerIDList": [1, 2] }, { "MethodId": 2, "HitEffectId": 4 }]"""),
        ("MethodTrigger", """[{ "TriggerId": 1, "TriggerMethod": 2, "FloatData": [2] }, { "TriggerId": 2, "TriggerMethod": 12, "ShortData": [1] }]"""),
        ("MethodUnit", """[{ "MethodUnitID": 1, "EffectID": 3, "ModelMethodMainID": 2, "TriggerIDList": [2] }]"""),
        ("Effects", "[" + string.Join(',', Enumerable.Range(1, 4).Select(static id =>
            $$"""{ "EffectID": {{id}}, "EffectPath": "glow{{id}}", "EffectPathLow": "dim{{id}}", "MaxNumInScene": -1, "MaxNumInHangingPoint": 1 }""")) + "]"));

    public void Dispose() => world.Dispose();

    [Fact]
    public void Effects_of_learned_skills_are_loaded_in_advance()
    {
        for (var id = 1; id <= 4; id++)
            foreach (var name in (string[])[$"glow{id}", $"dim{id}"])
                InstalledBundle.Write(BundleManager.PathEffectPrefab, name, InstalledBundle.Template(name));
        Assert.Equal(0, CountShown());
        world.Game.Step(30);
        BundleManager.ReleaseSingleBundle();

        world.Data.SkillManager.SetSkillLevel(Skill, 1);
        world.Game.Step(60);
        Assert.Equal(8, CountShown());
        BundlePreLoadManager.Instance.ReleaseBundle_ChangeSceneType();
        world.Game.Step(30);
        Assert.Equal(0, CountShown());
    }

    /// <summary>Returns the number of effects that appear as soon as they are played.</summary>
    static int CountShown()
    {
        // A callback that comes after the return is not counted, which is what separates loaded
        // effects from late ones.
        var shown = 0;
        foreach (var isMine in (bool[])[true, false])
        {
            for (var id = 1; id <= 4; id++)
                GameManager.gameManager.EffectManager!.PlayEffect(id, null, default, Quaternion.Identity, 0.1f, out _, 0, isMine, 1f, (root, _) => shown += root != null ? 1 : 0);
        }
        return shown;
    }
}

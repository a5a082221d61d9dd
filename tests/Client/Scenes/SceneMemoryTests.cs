/*
 * Repeats a fight, a cutscene and a scene change, and checks by weak references that nothing of
 * the closed scenes is still reachable. Play creates the objects and records them, the test then
 * enters the village again, and after the last round it runs the script and .NET collectors before
 * it looks at the references.
 */
using System.Runtime.CompilerServices;
using Engine;

/// <summary>Tests that the objects of a scene are freed when it closes. Otherwise its textures would stay in memory too.</summary>
public sealed class SceneMemoryTests
{
    const int Changes = 10;

    /// <summary>A skill that hits everyone nearby as soon as it starts.</summary>
    static readonly (string, string)[] skill =
    [
        ("MethodTrigger", """[{ "TriggerId": 1, "TriggerType": 1, "TriggerMethod": 0, "ShortData": [1], "FloatData": [0, 0, 0, 20] }]"""),
        ("MethodGroup", """[{ "GroupId": 1, "Methods": [1] }]"""),
        ("MethodMain", """[{ "MethodId": 1, "MethodFrame": 250, "HitNumLimit": 3, "TriggerIDList": [1] }]"""),
        ("BuffTable", """[{ "Id": 2, "AddType": 2 }, { "Id": 4, "AddType": 2, "Time": -1 }, { "Id": 108, "AddType": 2 }]"""),
    ];

    [Fact]
    public void Nothing_remains_of_ten_scenes_with_a_fight_and_a_cutscene()
    {
        using var world = new VillageWorld(more: skill).Open();
        var tracked = new List<WeakReference>();
        for (var i = 0; i < Changes; i++)
        {
            Play(world.Game, tracked);
            ClientNetMng.EnterScene(VillageWorld.Village);
            // The old "place" must disappear first. Otherwise the next wait would find it and end
            // before the scene has changed.
            Assert.True(world.Game.StepUntil(static () => SceneObject.Find("place") == null));
            Assert.True(world.Game.StepUntil(static () => SceneObject.Find("place") != null));
            world.Game.Step(2);
        }
        // Objects that were only referenced by scripts are freed in the second collection.
        for (var i = 0; i < 2; i++)
        {
            LuaManager.GetInstance().LuaGC();
            world.Game.Step();
        }
        GC.Collect();
        Assert.Equal(3 * Changes, tracked.Count);
        // Survivors are listed by their text, so a failure shows which objects were kept.
        // References whose target is gone yield null and are dropped.
        Assert.Equal([], tracked.Select(static one => one.Target?.ToString()).OfType<string>());
    }

    /// <summary>
    /// Must not be inlined: its local variables could otherwise live on in the caller's frame and
    /// keep the objects reachable during the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static void Play(GameFixture game, List<WeakReference> tracked)
    {
        GameManager.gameManager.ClientNetType = GlobalDefine.ClientNetConnectType.Client_Local;
        var player = VillageWorld.CreateSelf();
        player.GetGroup = Rules.Hostility.Players;
        var monster = VillageWorld.Create(900, x: 51f);
        Assert.True(game.StepUntil(() => player.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        Assert.True(player.UseSkill(1, Quaternion.Identity, 0, -1));
        game.Step(3);
        // Confirms that the hit has linked the two characters. Without such references between
        // objects the test would prove little.
        Assert.True(monster.attackCha == player);
        var cutscene = new SceneObject("cutscene").Add<CutsceneInit>();
        // The static property now refers to the camera of this scene, so it is one of the
        // references that must not outlast the scene.
        Assert.True(CutsceneInit.MainCamera == Camera.Main);
        tracked.AddRange([new(monster), new(Camera.Main), new(cutscene)]);
    }
}

/*
 * Tests how the scene keeps its running skills and units: adding, updating, removing and returning
 * them to their pools. Fields are initialised in the order of their declaration, so the game
 * exists before the scene is fetched. Most tests add units that write their name to the updated
 * list, which then shows which ones ran and in what order.
 */
using Engine;

/// <summary>Tests for the running skills and skill units of a scene.</summary>
public sealed class RunningSkillsTests : IDisposable
{
    readonly GameFixture game = new(start: false);
    readonly SceneMng scene = SceneMng.Instance;
    readonly List<string> updated = [];

    public void Dispose() => game.Dispose();

    /// <param name="during">Called in each update.</param>
    sealed class Unit(List<string> updated, string name, Action? during = null) : MethodUnit
    {
        /// <summary>
        /// Replaces the normal update, so a unit here only records itself. The name is added before
        /// the callback runs, which lets the callback rely on the length of the list.
        /// </summary>
        public override void Update()
        {
            updated.Add(name);
            during?.Invoke();
        }
    }

    [Fact]
    public void Removed_units_are_not_updated_again()
    {
        // The last unit is created before the middle one, which needs its Vanish method. The order
        // in which they are added is what decides the order of the updates.
        Unit first = new(updated, "first"), last = new(updated, "last"), middle = new(updated, "middle", last.Vanish);
        foreach (var unit in (Unit[])[first, middle, last]) scene.AddMethodUnit(unit);
        scene.Update();
        first.Vanish();
        scene.Update();
        // The last unit was removed during the first update, but was still included in it.
        Assert.Equal(["first", "middle", "last", "middle"], updated);
        // The first and the last unit have gone back to the pool, and the middle one is still
        // running. A unit in the pool must no longer be marked as vanished, or it would disappear
        // again on its next use.
        Assert.Equal(2, scene.methodUnitPool.GetPoolSize());
        Assert.False(first.IsVanish());
    }

    [Fact]
    public void Units_added_during_an_update_are_included_in_it()
    {
        var child = new Unit(updated, "child");
        // The condition is true only in the parent's first update, when its own name is the single
        // entry, so the child is added just once.
        scene.AddMethodUnit(new Unit(updated, "parent", () => { if (updated.Count == 1) scene.AddMethodUnit(child); }));
        scene.Update();
        Assert.Equal(["parent", "child"], updated);
    }

    [Fact]
    public void Units_of_the_same_group_share_their_list_of_hit_characters()
    {
        game.Tables["MethodMain"] = """[{ "MethodId": 5 }, { "MethodId": 6 }]""";
        var models = new MethodManager();
        ModelMethodMain step = models.GetModelMethodMainByID(5)!, otherStep = models.GetModelMethodMainByID(6)!;
        ClientCha wolf = new SceneObject("wolf").Add<ClientCha>(), bear = new SceneObject("bear").Add<ClientCha>();
        // Units share their list when the group, the step, the global id and the source character
        // all match. Below, the first unit matches in all four, and each other one differs in a
        // single value. Group 0 and a missing step also count as no match.
        var first = new MethodUnit { unitGroup = 1, methodMainModel = step, globalID = 9, sourceChaObjID = 3 };
        first.beAttackChaSet.Add(wolf);
        scene.AddMethodUnit(first);
        (MethodUnit Unit, int Struck)[] others =
        [
            (new MethodUnit { unitGroup = 1, methodMainModel = step, globalID = 9, sourceChaObjID = 3 }, 2),
            (new MethodUnit { unitGroup = 1, methodMainModel = otherStep, globalID = 9, sourceChaObjID = 3 }, 1),
            (new MethodUnit { unitGroup = 1, methodMainModel = step, globalID = 10, sourceChaObjID = 3 }, 1),
            (new MethodUnit { unitGroup = 1, methodMainModel = step, globalID = 9, sourceChaObjID = 4 }, 1),
            (new MethodUnit { unitGroup = 2, methodMainModel = step, globalID = 9, sourceChaObjID = 3 }, 1),
            (new MethodUnit { unitGroup = 0, methodMainModel = step, globalID = 9, sourceChaObjID = 3 }, 1),
            (new MethodUnit { unitGroup = 1, globalID = 9, sourceChaObjID = 3 }, 1),
        ];
        foreach (var (unit, struck) in others)
        {
            // The bear is added before the unit joins the scene. A count of 2 therefore means that
            // the shared list holds the wolf and that the unit's own entry was kept, while 1 means
            // that the unit has only its own.
            unit.beAttackChaSet.Add(bear);
            scene.AddMethodUnit(unit);
            Assert.Equal(struck, unit.beAttackChaSet.Count);
        }
    }

    [Fact]
    public void Adding_a_skill_twice_or_removing_an_unknown_one_logs_an_error()
    {
        var unit = new Unit(updated, "unit");
        var group = new MethodMainGroup();
        // The first pass is valid and the second repeats it, so exactly one error of each kind is
        // expected. The same holds for the removal below.
        for (var i = 0; i < 2; i++)
        {
            scene.AddMethodUnit(unit);
            scene.AddMethodMainGroup(group);
        }
        Assert.Equal(["重復添加MethodUnit!", "重復添加MethodMainGroup!"], game.TakeErrors());
        scene.Update();
        // The rejected second addition must not make the unit run twice in one update.
        Assert.Single(updated);
        for (var i = 0; i < 2; i++)
        {
            scene.RemoveMethodUnit(unit);
            scene.RemoveMethodMainGroup(group);
        }
        Assert.Equal(["刪除不存在的MethodUnit!", "刪除不存在的MethodMainGroup!"], game.TakeErrors());
        // One object in each pool shows that the failed removal did not return it a second time,
        // which would let two users receive the same object.
        Assert.Equal((1, 1), (scene.methodUnitPool.GetPoolSize(), scene.methodGroupPool.GetPoolSize()));
    }

    [Fact]
    public void A_new_scene_starts_without_running_skills()
    {
        scene.AddMethodUnit(new Unit(updated, "one"));
        scene.AddMethodUnit(new Unit(updated, "two"));
        scene.AddMethodMainGroup(new MethodMainGroup());
        scene.RemoveAllMethodUnit();
        scene.RemoveAllMethodMainGroup();
        // An update after the removal proves that nothing is left in the list, and the pool sizes
        // prove that the objects were returned and not just dropped.
        scene.Update();
        Assert.Empty(updated);
        Assert.Equal((2, 1), (scene.methodUnitPool.GetPoolSize(), scene.methodGroupPool.GetPoolSize()));
    }
}

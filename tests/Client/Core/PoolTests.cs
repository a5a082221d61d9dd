/*
 * Checks the pools for plain objects, lists and scene copies, and with them the singletons, the
 * slot container, the tick list and the background file tasks. Most tests compare references,
 * since that shows whether an object was reused, in which order, and whether a full pool dropped
 * it. ListPool, Singleton, CThreadWork and the frame mark of CustomTick are shared by all tests,
 * so a test that depends on such state sets or clears it first. Problems that a pool reports
 * without throwing are read through the fixture's TakeErrors.
 */
using Engine;
using KRCommon;
using WidgetKit;

public sealed class PoolTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose()
    {
        // The list pool is static and would carry its lists over into the next test.
        ListPool.Instance.Clear();
        world.Dispose();
    }

    [Fact]
    public void A_pool_is_first_in_first_out_and_keeps_statistics()
    {
        var pool = new BareObjectPool<List<int>>(1, true);
        Assert.Equal((1, 1), (pool.CreateCount, pool.Count));
        // The first call takes the object made in advance and the second has to create one, which
        // brings CreateCount to 2.
        List<int> first = pool.Acquire(), second = pool.Acquire();
        Assert.Equal(2, pool.CreateCount);
        pool.Release(first);
        pool.Release(second);
        // There is room for one object: the first is kept and the second dropped, yet both count
        // as released.
        Assert.Equal((1, 1, 2), (pool.Count, pool.DropCount, pool.ReleaseCount));

        pool.Capacity = 3;
        // The object is already in the pool, so it is now held twice. Validate detects this, and
        // the next two calls hand out the same object. The raised capacity is needed, or the
        // duplicate would have been dropped.
        pool.Release(first);
        Assert.False(pool.Validate());
        Assert.Same(first, pool.Acquire());
        Assert.Same(first, pool.Acquire());
        // The pool is empty at this point and is filled up to its capacity of 3.
        pool.AdaptCapacity();
        Assert.Equal(3, pool.Count);
    }

    [Fact]
    public void Pools_are_found_by_name_and_type()
    {
        var registry = new ObjPoolManager();
        registry.Init();
        var pool = registry.AddBareObjectPool<List<int>>("lists", 1, true);
        Assert.Equal("There already exists a bare object pool with name 'lists'",
            Assert.Throws<ArgumentException>(() => registry.AddBareObjectPool<List<int>>("lists", 1, true)).Message);
        Assert.Same(pool, registry.GetBareObjectPool<List<int>>("lists"));
        // A known name with the wrong element type throws, whereas a lookup that finds no pool
        // returns null.
        Assert.Throws<InvalidOperationException>(() => registry.GetBareObjectPool<HashSet<int>>("lists"));
        Assert.Null(registry.GetBareObjectPool<HashSet<int>>());
        // Destroying the registry drops the one idle list, hence a DropCount of 1, and forgets the
        // name.
        registry.Destroy();
        Assert.Equal(1, pool.DropCount);
        Assert.Null(registry.GetBareObjectPool("lists"));
    }

    [Fact]
    public void A_destroyed_singleton_is_created_again()
    {
        var first = Singleton<PlayerData>.Instance;
        Assert.Same(first, Singleton<PlayerData>.getInstance());
        Singleton<PlayerData>.DestroyInstance();
        Assert.NotSame(first, Singleton<PlayerData>.GetInstance());
    }

    [Fact]
    public void The_list_pool_holds_up_to_fifty_lists()
    {
        var pool = ListPool.Instance;
        pool.Clear();
        // Select is lazy; ToList makes the fifty requests happen here, before the next one.
        var lent = Enumerable.Range(0, 50).Select(_ => Lend()).ToList();
        Assert.Equal(50, lent.Distinct(ReferenceEqualityComparer.Instance).Count());
        // A request beyond the fifty still gets a list, but the pool does not grow.
        var extra = Lend();
        Assert.Equal(50, pool.Size());

        extra.Add("x");
        // Giving a list back empties it, so a caller must not go on using it.
        pool.Remove(extra);
        pool.Remove(lent[0]);
        Assert.Empty(extra);
        Assert.NotSame(lent[0], Lend());

        pool.Clear();
        var again = Lend();
        pool.Remove(again);
        Assert.Same(again, Lend());
        // This list did not come from the pool, so Remove must leave its contents alone.
        List<string> stranger = ["y"];
        pool.Remove(stranger);
        Assert.Single(stranger);

        static List<string> Lend()
        {
            ListPool.Instance.Get(out List<string> list, 20);
            return list;
        }
    }

    [Fact]
    public void A_list_pool_grows_by_one_record_at_a_time()
    {
        var records = new ExtensibleListPool<object>(3);
        // The pool was created with 3 records, so index 3 is the next free one and adds a record.
        // Index 5 would skip index 4 and is refused.
        records.GetItem(3, out var grown);
        Assert.Same(grown, records.Data[3]);
        Assert.Equal("Index error!5", Assert.Throws<InvalidOperationException>(() => records.GetItem(5, out _)).Message);
    }

    /// <summary>
    /// Counts its resets, which shows whether the pool took the object back or dropped it.
    /// </summary>
    sealed class Piece : IResetable
    {
        public int Resets;
        public void Reset() => Resets++;
        public void Store() { }
    }

    [Fact]
    public void A_full_pool_drops_an_object_without_resetting_it()
    {
        var pool = new ObjectPoolWithReset<Piece>(2, 2);
        Piece a = pool.New(), b = pool.New(), c = pool.New();
        pool.Store(a);
        pool.Store(b);
        pool.Store(c);
        // The first two are reset as they are stored. The third finds the pool full and is dropped
        // untouched.
        Assert.Equal((1, 1, 0), (a.Resets, b.Resets, c.Resets));
        // The object stored last comes out first, unlike in BareObjectPool.
        Assert.Same(b, pool.New());
        Assert.Same(a, pool.New());
    }

    [Fact]
    public void A_pool_keeps_unused_copies_up_to_its_limit()
    {
        var template = new SceneObject("ghost");
        var pool = new KRGameObjectPool("GhostPool", template, 2, 3);
        var five = pool.CreateObject(5);
        Assert.Equal((5, 3), (five.Distinct().Count(), pool.UnUsedObjCount));
        // Copies are handed out inactive, so the caller has to activate them.
        Assert.All(five, copy => Assert.False(copy.Active));

        // Three unused copies are already waiting, so this one is destroyed instead of kept.
        // Releasing it again returns false.
        Assert.True(pool.ReleaseObject(five[0]));
        Assert.True(five[0].IsDoomed);
        Assert.False(pool.ReleaseObject(five[0]));

        // A missing template gives null and a reported error, not an exception.
        Assert.Null(new KRGameObjectPool("Empty", null, 2, 3).CreateObject());
        Assert.Equal(["GameObjectPool Empty obj prefab is null"], world.TakeErrors());
    }

    [Fact]
    public void A_full_pool_returns_null()
    {
        var pool = new GameObjectPool("items", 1);
        var template = new SceneObject("template");
        var got = new List<SceneObject?>();
        // The pool takes 256 copies of one element. The 257th request still gets its callback, but
        // with null, so a caller waiting for an answer is not left hanging.
        for (var i = 0; i < 257; i++)
            pool.OnLoaded(template, new GameObjectPool.LoadBundleParam { m_objName = "row", m_delFun = (item, _, _) => got.Add(item) });
        Assert.Equal(256, got.Count(item => item != null));
        Assert.True(got[^1] == null);
        Assert.Equal(["Pool has reached capacity size, Element name:row"], world.TakeErrors());
    }

    [Theory]
    [InlineData(63, false)]
    [InlineData(64, true)]
    [InlineData(65, false)]
    public void A_pool_that_holds_exactly_its_maximum_number_of_names_refuses_to_load(int names, bool refused)
    {
        var pool = new GameObjectPool("items", 4);
        var template = new SceneObject("template");
        // Each call uses a new name, because the limit under test concerns different names, not
        // copies of one.
        for (var i = 0; i < names; i++) pool.OnLoaded(template, new GameObjectPool.LoadBundleParam { m_objName = "row" + i });
        var answered = false;
        // A refusal invokes the callback with null before the call returns, so the flag can be
        // checked right away.
        pool.CreateUIFromBundle(UIInfo.CameraUI, "other", (item, _, _) => answered = item == null, null, null);
        Assert.Equal(refused, answered);
        // Takes the reported errors without checking them; this test is only about the answer.
        world.TakeErrors();
    }

    /// <summary>"+" adds an item, and a digit frees that slot. The expected slots are listed in the order in which they were assigned.</summary>
    [Theory]
    [InlineData("+++", "012")]
    [InlineData("+++1+", "0121")]
    [InlineData("+++20+++", "012023")]
    [InlineData("+++012+++", "012210")]
    public void Slots_are_stable_and_the_last_freed_one_is_reused_first(string steps, string given)
    {
        var pool = new UIScriptPool<string>(0);
        var slots = "";
        foreach (var step in steps)
        {
            // Items are numbered as they are added, so slot 1 first holds "x1". The check on
            // removal relies on this: the steps may free only slots that still hold their first
            // item. In "+++20+++" slots 2 and 0 are freed, then 0 and 2 are reused and 3 is new,
            // giving "012023".
            if (step == '+') slots += pool.Add("x" + slots.Length);
            else Assert.Equal("x" + step, pool.Remove(step - '0'));
        }
        Assert.Equal(given, slots);
        Assert.Equal("x" + (slots.Length - 1), pool[slots[^1] - '0']);
        // Each ?? goes on only if the value before it was null, so all three accesses outside the
        // range are tried.
        Assert.Null(pool[-1] ?? pool[pool.count] ?? pool.Remove(pool.count));
        pool.CheckCount();
    }

    /// <summary>
    /// Records its name on each tick and keeps the slot number the list assigns to it; -1 means it
    /// is in no list. Then runs inside the tick, so a script can change the list while the list is
    /// being processed.
    /// </summary>
    sealed class Ticked(List<string> seen, string name) : ICustomTick
    {
        int slot = -1;
        public Action? Then;
        public void SetIndex(int index) => slot = index;
        public int GetIndex() => slot;
        public void OnCustomLateUpdate() { }

        public void OnCustomUpdate()
        {
            seen.Add(name);
            Then?.Invoke();
        }
    }

    [Fact]
    public void Scripts_are_ticked_from_newest_to_oldest_for_two_frames()
    {
        var seen = new List<string>();
        var list = new CustomTick<Ticked>(4, true, false);
        Ticked a = new(seen, "a"), b = new(seen, "b"), c = new(seen, "c");
        list.AddScript(a);
        list.AddScript(b);
        list.AddScript(c);
        list.OnUpdate();
        Assert.Empty(seen);

        // Scripts are ticked only in the frame marked here and the one after it. The third update
        // falls outside, so each script is recorded twice.
        CustomTick<Ticked>.uiOpenFrame = Clock.Frame;
        list.OnUpdate();
        world.Step();
        list.OnUpdate();
        world.Step();
        list.OnUpdate();
        Assert.Equal("cbacba", string.Concat(seen));

        seen.Clear();
        CustomTick<Ticked>.uiOpenFrame = Clock.Frame;
        // The script removes itself during its own tick, and that pass ends there with "cb". The
        // next update ticks the remaining two, adding "ca".
        b.Then = () => list.RemoveScript(b);
        list.OnUpdate();
        Assert.Equal("cb", string.Concat(seen));
        Assert.Equal(-1, b.GetIndex());
        // The script has already been removed, and a second removal must do no harm.
        list.RemoveScript(b);
        list.OnUpdate();
        Assert.Equal("cbca", string.Concat(seen));
        list.ClearAllScript();
        list.OnUpdate();
        Assert.Equal(4, seen.Count);
    }

    [Fact]
    public void Widgets_are_ticked_by_the_game()
    {
        // Widgets are registered with the tick list of the running game, so the game must be
        // started before the label is created.
        world.StartGame();
        var label = new SceneObject("label").Add<Label>();
        Assert.True(label.GetIndex() >= 0);
        label.Object.Active = false;
        Assert.Equal(-1, label.GetIndex());
    }

    [Fact]
    public void File_tasks_finish_even_if_reading_fails()
    {
        // Every path ending in 7 fails, which is 30 of the 300 tasks. The others return one byte.
        var tasks = Enumerable.Range(0, 300)
            .Select(i => new CPathBytes(i.ToString(), path => path.EndsWith('7') ? throw new IOException("gone") : [(byte)path.Length])).ToList();
        tasks.ForEach(CThreadWork.Instance.AddTask);
        // The tasks finish on another thread, so the test waits, for at most five seconds. A
        // failed read must still set m_Done and leaves m_Data null, or whoever waits for it would
        // never go on.
        Assert.True(SpinWait.SpinUntil(() => tasks.All(task => task.m_Done), 5000));
        Assert.All(tasks, task => Assert.Equal(task.m_Path.EndsWith('7'), task.m_Data == null));
    }
}

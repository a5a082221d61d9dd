/*
 * Checks when the engine calls components, in which order, and what happens if a callback throws,
 * destroys something or changes the hierarchy. A Witness notes its callbacks in the static list
 * Seen and can run an action in one of them; a test steps the run, fetches the notes with Take and
 * compares them with an expected sequence. The list outlives a test, so the constructor clears it,
 * and Take empties it so that the next comparison starts afresh. Tree builds hierarchies that stay
 * inactive until the test switches on the root.
 */
using Engine;

namespace EngineTests;

/// <summary>Records every callback, and runs an extra action in one of them.</summary>
public sealed class Witness : Component
{
    public static readonly List<string> Seen = [];

    /// <summary>
    /// Used in place of the object's name if it is not empty, to tell apart two witnesses on one
    /// object.
    /// </summary>
    public string label = "";
    /// <summary>
    /// Compared with the whole text given to Note, so a pause would have to be written as "pause
    /// True". The empty default matches no callback.
    /// </summary>
    public string when = "";
    /// <summary>
    /// Runs whenever the chosen callback occurs, not just the first time, unless the action clears
    /// this field itself.
    /// </summary>
    public Action<Witness>? then;

    void Note(string what)
    {
        // Noted before the action runs, so the callback is in the list even if the action throws,
        // and callbacks set off by the action come after it.
        Seen.Add($"{what} {(label.Length > 0 ? label : Name)}");
        if (when == what) then?.Invoke(this);
    }

    public override void OnWake() => Note("wake");
    public override void OnEnabled() => Note("on");
    public override void OnStart() => Note("start");
    public override void OnDisabled() => Note("off");
    public override void OnDestroyed() => Note("end");
    public override void OnFrame() => Note("frame");
    public override void OnFixedStep() => Note("step");
    public override void OnFrameEnd() => Note("late");
    public override void OnQuit() => Note("quit");
    public override void OnPause(bool paused) => Note($"pause {paused}");
    public override void OnFocus(bool focused) => Note($"focus {focused}");
}

public sealed class LifecycleTests : IDisposable
{
    readonly Headless run = Headless.Create();

    public LifecycleTests() => Witness.Seen.Clear();
    public void Dispose() => run.Dispose();

    static string[] Take()
    {
        var seen = Witness.Seen.ToArray();
        Witness.Seen.Clear();
        return seen;
    }

    static SceneObject Tree(string name, params SceneObject[] children)
    {
        // Inactive before the witness is added, because a component added to an active object
        // wakes at once.
        var o = new SceneObject(name) { Active = false };
        o.Add<Witness>();
        foreach (var child in children)
        {
            child.Transform.SetParent(o.Transform, false);
            // Switched on only after it has been attached. Below an inactive parent this wakes
            // nothing yet, but activating the root later wakes the whole tree.
            child.Active = true;
        }
        return o;
    }

    [Fact]
    public void Components_wake_immediately_and_start_in_the_next_frame()
    {
        var o = new SceneObject("a");
        var w = o.Add<Witness>();
        Assert.Equal(["wake a", "on a"], Take());
        run.Step(0.02f);
        Assert.Equal(["start a", "step a", "frame a", "late a"], Take());

        EngineObject.Destroy(o);
        // Destroy only marks the object. It still differs from null and receives the callbacks of
        // the next frame, after which "off" and "end" follow.
        Assert.True(o != null && o.IsDoomed && w.IsDoomed);
        run.Step(0.001f);
        Assert.Equal(["frame a", "late a", "off a", "end a"], Take());
        Assert.True(o == null && w == null);
        run.Step();
        Assert.Empty(Take());
    }

    [Fact]
    public void Components_created_in_a_frame_start_before_it_is_drawn()
    {
        var opener = new SceneObject("a").Add<Witness>();
        (opener.when, opener.then) = ("frame", static w =>
        {
            w.then = null;
            new SceneObject("b").Add<Witness>();
        }
        );
        Take();
        run.Step(0.001f);
        // "b" is created during the frame callbacks. It starts before the late callbacks and takes
        // part in them, but gets no "frame" of its own in this frame.
        Assert.Equal(["start a", "frame a", "wake b", "on b", "start b", "late a", "late b"], Take());
    }

    sealed class Bomb : EngineObject
    {
        internal override void DestroyCore() => throw new InvalidOperationException("boom");
    }

    [Fact]
    public void An_exception_while_destroying_an_object_does_not_affect_others()
    {
        // Created without an object, to cover destroying a component that is attached to nothing.
        Witness loose = new();
        var o = new SceneObject("a");
        EngineObject.Destroy(loose);
        // Stands between the two others, so "a" is only destroyed if the engine carries on after
        // the exception.
        EngineObject.Destroy(new Bomb());
        EngineObject.Destroy(o);
        run.Step();
        Assert.True(loose == null && o == null);
        Assert.Contains("boom", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Parents_wake_before_their_children()
    {
        var o = Tree("a", Tree("b", Tree("c")), Tree("d"));
        // Added after the children were attached, yet it must wake before them: the components of
        // an object come first, in the order of adding, then its children depth first.
        o.Add<Witness>().label = "a2";
        run.Step(0.001f);
        Assert.Empty(Take());
        o.Active = true;
        Assert.Equal(["wake a", "on a", "wake a2", "on a2", "wake b", "on b", "wake c", "on c", "wake d", "on d"], Take());
        run.Step(0.001f);
        // Only the first five notes are compared, because the frame callbacks follow them.
        Assert.Equal(["start a", "start a2", "start b", "start c", "start d"], Take()[..5]);
        o.Active = false;
        Assert.Equal(["off a", "off a2", "off b", "off c", "off d"], Take());
        o.Active = true;
        run.Step(0.001f);
        // Switching a tree on again calls "on" once more, but a component wakes and starts only
        // once.
        Assert.DoesNotContain(Take(), static s => s.StartsWith("wake") || s.StartsWith("start"));
    }

    /// <summary>
    /// A row holds the callback of "b" in which the action runs, the action, and the notes expected
    /// from "b" and its next sibling "c". The part of "c" shows whether the change disturbed the
    /// rest. If "b" is destroyed while waking, it gets "end" without "on" or "off", and "c" goes on
    /// as usual; if the parent is switched off in "on", "c" does not wake at all.
    /// </summary>
    public static TheoryData<string, Action<Witness>, string> Interferences => new()
    {
        { "wake", w => w.Enabled = false, "wake b,wake c,on c,start c" },
        { "wake", w => w.Object.Active = false, "wake b,wake c,on c,start c" },
        { "wake", w => w.Transform.SetParent(null, true), "wake b,on b,wake c,on c,start b,start c" },
        { "wake", w => EngineObject.DestroyNow(w.Object), "wake b,end b,wake c,on c,start c" },
        { "on", w => w.Transform.Parent!.Object.Active = false, "wake b,on b,off b" },
        { "on", w => EngineObject.DestroyNow(w), "wake b,on b,off b,end b,wake c,on c,start c" },
        { "on", w => throw new InvalidOperationException("oops"), "wake b,on b,wake c,on c,start b,start c" },
        { "start", w => w.Enabled = false, "wake b,on b,wake c,on c,start b,off b,start c" },
    };

    [Theory]
    [MemberData(nameof(Interferences))]
    public void Callbacks_can_change_their_own_hierarchy(string when, Action<Witness> then, string expected)
    {
        SceneObject b = Tree("b"), c = Tree("c");
        var top = new SceneObject("top") { Active = false };
        foreach (var child in new[] { b, c })
        {
            child.Transform.SetParent(top.Transform, false);
            child.Active = true;
        }
        (b.Get<Witness>()!.when, b.Get<Witness>()!.then) = (when, then);
        top.Active = true;
        run.Step(0.001f);
        Assert.Equal(expected, string.Join(',', Take().Where(static s => !s.StartsWith("frame") && !s.StartsWith("late"))));
        // One of the rows throws on purpose. Its error is taken away unchecked, since only the
        // order of callbacks matters here.
        run.TakeErrors();
    }

    [Fact]
    public void Destroying_an_object_destroys_its_children_after_it()
    {
        var a = Tree("a", Tree("b"), Tree("c"));
        a.Active = true;
        var c = a.Transform.Child(1).Object;
        // Objects that are moved out of the tree before it is destroyed survive.
        (a.Get<Witness>()!.when, a.Get<Witness>()!.then) = ("end", _ => c.Transform.SetParent(null, true));
        EngineObject.Destroy(a);
        // Destroying the parent marks its descendants at once. Moving "c" out of the tree takes
        // the mark away again, which is checked after the step.
        Assert.True(c.IsDoomed);
        Take();
        run.Step(0.001f);
        // The children are destroyed after the "end" of their parent, which is why that callback
        // can still save one of them.
        Assert.Equal(["off a", "end a", "off b", "end b"], Take()[^4..]);
        Assert.True(c != null && !c.IsDoomed && c.ActiveInTree);

        var d = Tree("d", Tree("e"));
        var e = d.Transform.Child(0);
        EngineObject.DestroyNow(e.Object);
        // DestroyNow takes effect before it returns: without a step the child is no longer
        // counted, and its transform equals null too.
        Assert.Equal(0, d.Transform.ChildCount);
        Assert.True(e == null);
    }

    [Fact]
    public void Destroyed_objects_equal_null_and_throw_when_used()
    {
        var o = new SceneObject("a");
        var w = o.Add<Witness>();
        // With the static type object, == would compare plain references and not notice the
        // destruction, so Alive is used for such a variable.
        object plain = w;
        var dictionary = new Dictionary<EngineObject, int> { [w] = 1 };
        w.label = "own field";
        // Due after 0.5 seconds: the component still exists after the first step of 0.3 and is
        // gone after the second, at 0.6.
        EngineObject.Destroy(w, 0.5f);
        run.Step(0.3f);
        Assert.True(w != null);
        run.Step(0.3f);
        Assert.True(w == null && !(bool)w! && !EngineObject.Alive(plain) && o != null);
        // Fields declared by the component itself stay readable, and the dictionary still finds
        // its key, so hash code and equality must not change on destruction. Members of the engine
        // such as Transform throw instead.
        Assert.Equal(("own field", 1), (w!.label, dictionary[w]));
        Assert.Contains("Witness \"a\" was destroyed", Assert.Throws<InvalidOperationException>(() => w.Transform).Message);
        EngineObject.DestroyNow(o);
        Assert.Throws<InvalidOperationException>(() => o.Transform);
        // Destroying an object a second time, or null, must not throw.
        EngineObject.Destroy(o);
        EngineObject.DestroyNow(null);
    }

    [Fact]
    public void An_exception_ends_only_its_own_callback()
    {
        Witness bad = new SceneObject("bad").Add<Witness>(), good = new SceneObject("good").Add<Witness>();
        (bad.when, bad.then) = ("frame", _ => throw new InvalidOperationException("oops"));
        run.Step(0.001f);
        Assert.Contains("frame good", Take());
        Assert.Equal("InvalidOperationException: oops (Witness.OnFrame on \"bad\")", Assert.Single(run.TakeErrors()));
        run.Step(0.001f);
        // The notes of the first frame were already taken, so this one is from the second: a
        // component that threw is not switched off. It throws again in that frame, which gives one
        // new error.
        Assert.Contains("late bad", Take());
        Assert.Single(run.TakeErrors());
        Assert.True(good != null);
    }

    [Fact]
    public void Components_are_notified_of_focus_pause_and_quit()
    {
        var w = new SceneObject("a").Add<Witness>();
        new SceneObject("b") { Active = false }.Add<Witness>();
        run.Step();
        Take();
        run.SetFocus(false);
        run.SetPaused(true);
        // Sets the same value again, which is not a change and must not cause a second notice.
        run.SetPaused(true);
        run.SetPaused(false);
        App.Quit();
        Assert.True(App.QuitRequested);
        // Quit only records the request. End carries it out here: "quit" comes before the objects
        // are switched off and destroyed. The inactive "b" is told nothing at all.
        FrameLoop.End();
        Assert.Equal(["focus False a", "pause True a", "pause False a", "quit a", "off a", "end a"], Take());
        Assert.True(w == null);
    }

    [Fact]
    public void Objects_are_found_depth_first_by_name_and_tag()
    {
        var root = new SceneObject("root");
        foreach (var name in new[] { "a", "b", "a" }) new SceneObject(name).Transform.SetParent(root.Transform, false);
        var second = root.Transform.Child(1);
        new SceneObject("deep").Transform.SetParent(second, false);
        second.Child(0).Object.Tag = "Effect";
        second.Child(0).Object.Add<Witness>();
        Assert.Same(second.Child(0), root.Transform.Find("b/deep"));
        Assert.Same(second.Child(0).Object, SceneObject.Find("deep"));
        Assert.Same(second.Child(0).Object, SceneObject.Find("root/b/deep"));
        Assert.Same(second.Child(0).Object, SceneObject.FindTagged("Effect"));
        Assert.Null(SceneObject.FindTagged("nothing of the kind"));
        var all = new List<Component>();
        root.GetAllInTree(true, all);
        // An object without added components still gives one entry; "deep" gives two because of
        // its Witness.
        Assert.Equal(["root", "a", "b", "deep", "deep", "a"], all.Select(static c => c.Name));

        root.Transform.Child(2).Index = 0;
        second.SetParent(null, true);
        // Moving the last "a" to the front makes "b" the third child. Taking "b" out leaves two,
        // and the indices still start at 0.
        Assert.Equal((2, 0), (root.Transform.ChildCount, root.Transform.Child(0).Index));
        second.Object.Active = false;
        Assert.Null(SceneObject.Find("deep"));
        Assert.Null(SceneObject.FindTagged("Effect"));
        // A search from a transform also finds inactive objects, unlike the two searches through
        // the whole scene above, for which an inactive parent is enough to hide "deep".
        Assert.Same(second.Child(0), second.Find("deep"));
    }

    [Fact]
    public void A_waking_component_can_find_objects_that_wake_later()
    {
        var camera = new SceneObject("eye") { Tag = "MainCamera" };
        camera.Add<Camera>();
        var root = Tree("root", camera);
        // The camera is a child and wakes after the root's callback, so Camera.Main must not
        // depend on the camera having woken.
        Camera? found = null;
        (root.Get<Witness>()!.when, root.Get<Witness>()!.then) = ("wake", _ => found = Camera.Main);
        root.Active = true;
        Assert.Same(camera.Get<Camera>(), found);
    }

    [Fact]
    public void Messages_reach_every_component_with_the_method()
    {
        var o = new SceneObject("a");
        o.Add<Listener>();
        o.Add<Witness>();
        var l = o.Add<Listener>();
        o.Send("Hear", 5);
        o.Send("Hear", "7");
        o.Send("Hear");
        // The last listener is checked, so delivery must go on past the first one and past the
        // Witness, which has no such method. The text "7" was converted to a number, and the call
        // without an argument chose the overload that adds -1.
        Assert.Equal([5, 7, -1], l.Heard);
        o.Send("Unknown", null, false);
        Assert.Empty(run.TakeErrors());
        o.Send("Unknown");
        Assert.Contains("has the method Unknown", Assert.Single(run.TakeErrors()));
        var below = new SceneObject("below");
        below.Transform.SetParent(o.Transform, false);
        // The sender has no listener of its own, so the message has to climb to the parent.
        below.SendUp("Hear", 9);
        Assert.Equal([5, 7, -1, 9], l.Heard);
        Assert.Empty(run.TakeErrors());
        below.SendUp("Unknown");
        Assert.Contains("has the method Unknown", Assert.Single(run.TakeErrors()));
    }

    public class Speaker : Component
    {
        public readonly List<int> Heard = [];
        /// <summary>
        /// Private and declared in the base class. Reflection on Listener does not list such
        /// methods, so the search has to go through the base types as well.
        /// </summary>
        void Hear(int n) => Heard.Add(n);
        void Hear() => Heard.Add(-1);
    }

    public sealed class Listener : Speaker;
}

/*
 * Checks which object a pointer event reaches, in which order receivers are called, and what
 * happens when an object is destroyed by its own event. Tests place blocks with Target and feed
 * them input through a KitStage. An EventRecorder on a block writes the calls it receives as text
 * into the shared list, whose order the tests compare. xUnit creates the class anew for each test,
 * so the constructor starts every test with an empty list.
 */
using Engine;
using WidgetKit;
using static WidgetKitTests.KitStage;

namespace WidgetKitTests;

public class EventTests
{
    /// <summary>
    /// Static, so that recorders can reach it without a reference to the test. This works because
    /// xUnit runs the tests of one class one after another.
    /// </summary>
    static readonly List<string> events = [];

    public EventTests() => events.Clear();

    /// <summary>Records all events that its object receives.</summary>
    sealed class EventRecorder : Component
    {
        /// <summary>
        /// The last value tells whether KitCamera.Current is set during the event.
        /// </summary>
        public void OnPress(bool down) => events.Add($"{Name} press {down} {KitCamera.Current != null}");
        public void OnClick() => events.Add($"{Name} click");
        public void OnDoubleClick() => events.Add($"{Name} double");
        public void OnDragStart() => events.Add($"{Name} drag start");
        public void OnDragEnd() => events.Add($"{Name} drag end {KitCamera.Current != null}");
        public void OnDrop(SceneObject what) => events.Add($"{Name} takes {what.Name}");
    }

    static SceneObject Target(KitStage stage, string name, float x = 0f, int depth = 0, SceneObject? parent = null)
    {
        var block = stage.Add<Block>(parent, x);
        (block.Object.Name, block.Depth) = (name, depth);
        block.Object.Add<BoxCollider>();
        // Enabled again after the collider was added, as in Build.Touchable.
        block.Enabled = false;
        block.Enabled = true;
        block.Object.Add<EventRecorder>();
        return block.Object;
    }

    [Fact]
    public void All_receivers_are_notified_of_a_click_in_order()
    {
        using var stage = new KitStage();
        var target = Target(stage, "A");
        var button = target.Add<Button>();
        button.onClick.Add(() => events.Add("bound"));
        // A second recorder on the same object shows that a message goes to both components and
        // not just to the first.
        target.Add<EventRecorder>();
        KitCamera.OnPress = (o, down) => events.Add($"all press {o.Name} {down}");
        KitCamera.OnClick += o => events.Add($"all click {o.Name}");
        KitCamera.OnClick += _ => events.Add("all click too");
        stage.Tap(target);
        // The camera's general handlers come before the object's own in each phase. "bound" comes
        // last, although the button was added between the two recorders.
        Assert.Equal(["all press A True", "A press True True", "A press True True", "all press A False", "A press False True", "A press False True",
            "all click A", "all click too", "A click", "A click", "bound"], events);
        Assert.Null(KitCamera.Current);

        events.Clear();
        stage.Tap(target);
        // The second tap reports an ordinary click as well as the double one. The last five
        // entries leave out the presses and the general handlers.
        Assert.Equal(["A click", "A click", "bound", "A double", "A double"], events[^5..]);
    }

    [Fact]
    public void Double_clicks_work_at_low_frame_rates()
    {
        using var stage = new KitStage();
        var target = Target(stage, "A");
        // A step of 0.3 seconds follows each event, so the two presses lie 0.6 seconds apart and
        // must still make a double click.
        foreach (var act in (Action<Vector2>[])[InputFeed.PointerDown, InputFeed.PointerUp, InputFeed.PointerDown, InputFeed.PointerUp])
        {
            act(KitStage.At(target));
            stage.Run.Step(0.3f);
        }
        Assert.Equal("A double", events[^1]);
    }

    /// <summary>The distance from the first click in pixels, the seconds after it, and whether the new button reacts.</summary>
    [Theory]
    [InlineData(0f, 0.1f, false)]
    [InlineData(0f, 0.4f, false)]
    [InlineData(0f, 0.6f, true)]
    [InlineData(100f, 0.1f, true)]
    public void Buttons_can_ignore_a_second_click_right_after_another(float beside, float after, bool answers)
    {
        using var stage = new KitStage();
        SceneObject first = Target(stage, "first"), next = Target(stage, "next", beside, depth: 1);
        next.Add<Button>().ignoresSecondClick = true;
        // The button is hidden during the first tap and appears afterwards, like a window that
        // opens under the finger.
        next.Active = false;
        stage.Tap(first);
        next.Active = true;
        // Further clicks are also ignored if they follow quickly.
        for (var press = 0; press < (answers ? 1 : 3); press++)
        {
            events.Clear();
            // Turns seconds into steps at 30 a second: 0.1 gives 3 and 0.6 gives 18.
            stage.Run.Step((int)(after * 30f));
            stage.Tap(next);
            Assert.Equal(answers, events.Contains("next click"));
        }
    }

    [Fact]
    public void The_topmost_widget_that_can_react_is_hit()
    {
        using var stage = new KitStage();
        SceneObject low = Target(stage, "low"), high = Target(stage, "high", depth: 3), other = stage.Add<Panel>().Object, above = Target(stage, "above", parent: other);
        // The panel's depth outweighs the widget's: "above" has depth 0 but beats "high" with 3.
        other.Get<Panel>()!.Depth = 5;
        Assert.Equal("above", Hit());
        // A fully transparent panel lets touches through, but an alpha of 0.01 is enough to catch
        // them. The widget's own alpha of 0 does not matter.
        other.Get<Panel>()!.Alpha = 0f;
        Assert.Equal("high", Hit());
        other.Get<Panel>()!.Alpha = 0.01f;
        above.Get<Widget>()!.Alpha = 0f;
        Assert.Equal("above", Hit());
        other.Get<Panel>()!.Depth = -1;
        Assert.Equal("high", Hit());
        // A scale of zero leaves no area to hit.
        high.Transform.LocalScale = default;
        Assert.Equal("low", Hit());
        low.Layer = 20;
        Assert.Equal("above", Hit());
        // Leaves out the layer of "above". "low" is on layer 20, yet it is not hit either.
        KitCamera.All[0].EventMask = 1 << 20;
        Assert.Null(Hit());
        KitCamera.All[0].EventMask = -1;
        (other.Get<Panel>()!.Clipping, other.Get<Panel>()!.BaseClip) = (Clipping.Clip, new Vector4(200f, 0f, 50f, 50f));
        // The clip region is 50 wide around x = 200, so the middle of the window lies outside it.
        Assert.Null(Hit());
        Assert.Null(above.Get<Button>());

        static string? Hit()
        {
            var o = KitCamera.Hit(new Vector2(GameWindow.Width / 2f, GameWindow.Height / 2f), out _);
            return o != null ? o.Name : null;
        }
    }

    [Fact]
    public void Touches_outside_widgets_go_to_the_game_world()
    {
        using var stage = new KitStage();
        var world = new SceneObject("world");
        world.Add<EventRecorder>();
        KitCamera.FallThrough = world;
        KitCamera.OnClick = o => events.Add($"all click {o.Name}");
        stage.Run.Tap(new Vector2(5f, 5f));
        // An object without a widget receives the same events as one with, but it does not become
        // selected.
        Assert.Equal(["world press True True", "world press False True", "all click world", "world click"], events);
        Assert.True(KitCamera.Selected == null);

        events.Clear();
        // Moving 85 pixels makes this a drag, which must not end in a click.
        stage.Run.Drag(new Vector2(5f, 5f), new Vector2(5f, 90f));
        Assert.DoesNotContain("world click", events);
    }

    [Fact]
    public void An_item_can_be_dragged_to_another_panel()
    {
        using var stage = new KitStage();
        SceneObject from = stage.Add<Panel>(x: -200f).Object, to = stage.Add<Panel>(x: 200f).Object,
            thing = Target(stage, "thing", parent: from), place = Target(stage, "place", parent: to);
        (from.Get<Panel>()!.Clipping, from.Get<Panel>()!.BaseClip) = (Clipping.Clip, new Vector4(0f, 0f, 150f, 150f));
        thing.Add<DragItem>();
        place.Add<DropTarget>().Accept = item =>
        {
            // The target moves the item to its own panel and returns true to accept it.
            item.Transform.SetParent(to.Transform, false);
            item.Transform.LocalPosition = default;
            return true;
        };
        stage.Run.Drag(At(thing), At(place));
        // The drop comes before the end of the drag, and the camera is still set at that point.
        Assert.Equal(["thing drag start", "place takes thing", "thing drag end True"], events.Where(static t => t.Contains("drag") || t.Contains("takes")));
        // The widget changes panels only when a frame runs, not when its parent is set.
        stage.Run.Step();
        Assert.Equal(to.Get<Panel>(), thing.Get<Widget>()!.Panel);
        Assert.DoesNotContain(thing.Get<Widget>()!, from.Get<Panel>()!.Widgets);

        // An item that is not dropped on a target returns to its place.
        stage.Run.Drag(At(thing), new Vector2(30f, 30f));
        // Gives the item time to glide back.
        stage.Run.Step(60);
        Assert.Equal(to.Transform, thing.Transform.Parent);
        Assert.Equal(0f, thing.Transform.LocalPosition.x, 0.1f);
    }

    [Fact]
    public void Objects_can_be_destroyed_in_their_own_events()
    {
        using var stage = new KitStage();
        // Destroys once in the middle of the event and once deferred, because the code that sends
        // events has to survive both.
        foreach (var now in (bool[])[true, false])
        {
            SceneObject target = Target(stage, "A"), dragged = Target(stage, "B", 200f);
            ObjectListener.On(target).Pressed = (o, _) => Die(o);
            ObjectListener.On(dragged).Dragged = (o, _) => Die(o);
            stage.Tap(target);
            stage.Run.Drag(At(dragged), At(dragged) + new Vector2(100f, 0f));
            stage.Run.Step(2);
            // The variables still hold references, but the engine's == treats a destroyed object
            // as null.
            Assert.True(target == null && dragged == null);

            void Die(SceneObject o)
            {
                if (now) EngineObject.DestroyNow(o);
                else EngineObject.Destroy(o);
            }
        }
    }
}

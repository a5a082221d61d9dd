/*
 * Checks the immediate-mode GUI of the developer pages through simulated input. Show puts a
 * drawing delegate on a Page component, and the engine calls it again in later frames, so controls
 * report clicks and new values through captured variables. The tests then send input with run.Tap,
 * run.Drag or InputFeed and compare those variables or the texts and places in Gui.Shown. GUI
 * places count y from the top of the window, but the pointer counts it from the bottom, so pointer
 * positions are written as GameWindow.Height minus y.
 */
using Engine;

namespace EngineTests;

public sealed class GuiTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    sealed class Page : Component
    {
        public Action? Draw;
        public override void OnDevPage() => Draw?.Invoke();
    }

    void Show(Action draw)
    {
        new SceneObject("page").Add<Page>().Draw = draw;
        // The page must have been drawn before a test continues, because PlaceOf and the
        // assertions read Gui.Shown.
        run.Step(2);
    }

    static Vector2 PlaceOf(string text)
    {
        // The first match is used and a missing text throws, so texts on a test page should be
        // unique. For a place at y 100 with a height of 20, the pointer goes to Height - 110,
        // three pixels inside the left edge.
        var place = Gui.Shown.First(s => s.Text == text).Place;
        return new Vector2(place.x + 3f, GameWindow.Height - place.Centre.y);
    }

    [Fact]
    public void A_click_takes_effect_when_the_button_is_released()
    {
        var (clicks, on, chosen) = (0, false, 0);
        Show(() =>
        {
            Gui.BeginHorizontal();
            if (Gui.Button("First", 80f)) clicks++;
            // The two buttons add different amounts, so a total of 10 shows that Second was
            // clicked exactly once and First not at all.
            if (Gui.Button("Second", 80f)) clicks += 10;
            Gui.EndHorizontal();
            on = Gui.Toggle(on, "Switch");
            chosen = Gui.Toolbar(chosen, ["A", "B", "C"]);
        });
        run.Tap(PlaceOf("Second"));
        run.Tap(PlaceOf("Switch"));
        run.Tap(PlaceOf("C"));
        Assert.Equal((10, true, 2), (clicks, on, chosen));
        // A press on one button and a release on another is not a click.
        run.Drag(PlaceOf("First"), PlaceOf("Second"));
        Assert.Equal(10, clicks);
    }

    [Fact]
    public void Scaled_pages_respond_to_clicks_at_their_visible_position()
    {
        var clicks = 0;
        Show(() =>
        {
            Gui.Matrix = Matrix4.Pose(default, Quaternion.Identity, new Vector3(2f, 2f, 1f));
            Gui.Space(100f);
            if (Gui.Button("Far", 50f)) clicks++;
        });
        // Shown contains places in window pixels, after scaling: the space of 100 becomes 200.
        Assert.Equal(200f, Gui.Shown[0].Place.y, 0.5f);
        // x 60 lies outside the unscaled width of 50 but inside the scaled width of 100, so this
        // also checks the horizontal scale. The second tap, 110 from the top, is where the button
        // would be without scaling, and must miss.
        run.Tap(new Vector2(60f, GameWindow.Height - 220f));
        Assert.Equal(1, clicks);
        run.Tap(new Vector2(60f, GameWindow.Height - 110f));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Scrolling_to_the_end_returns_the_actual_position()
    {
        var position = default(Vector2);
        Show(() =>
        {
            position = Gui.BeginScroll(position, 200f, 100f);
            for (var i = 0; i < 50; i++) Gui.Label($"line {i}");
            Gui.EndScroll();
            Gui.Label("below");
        });
        Assert.Contains(Gui.Shown, static s => s.Text == "line 0");
        // Callers may ask for the end with a huge value. BeginScroll must return the real limit
        // within the next frame: about 50 lines of 22 minus the visible 100, which is 1000.
        position.y = float.MaxValue;
        run.Step();
        Assert.InRange(position.y, 900f, 1200f);
        Assert.Contains(Gui.Shown, static s => s.Text == "line 49");
        Assert.DoesNotContain(Gui.Shown, static s => s.Text == "line 0");
        // The scroll view takes up its own height of 100 in the layout, not the height of its
        // contents.
        Assert.InRange(Gui.Shown.First(static s => s.Text == "below").Place.y, 100f, 102f);
    }

    [Fact]
    public void Windows_can_be_dragged_and_block_clicks_on_what_is_behind()
    {
        var place = new Rect(100f, 100f, 200f, 120f);
        var (above, below) = (0, 0);
        Show(() =>
        {
            Gui.BeginArea(new Rect(0f, 0f, 400f, 400f));
            // This button covers the whole area under the window and is drawn earlier in the
            // frame. It must still leave the click to the window that appears later.
            if (Gui.Button("Below", 400f, 400f)) below++;
            Gui.EndArea();
            // Window returns the moved rectangle, so a caller has to store it for a drag to have
            // an effect.
            place = Gui.Window(1, place, _ =>
            {
                if (Gui.Button("Above")) above++;
                Gui.DragWindow(new Rect(0f, 0f, 200f, 20f));
            }, "Title");
        });
        run.Tap(PlaceOf("Above"));
        Assert.Equal((1, 0), (above, below));
        // The drag begins 110 from the top, inside the 20-pixel strip that DragWindow declares at
        // the top of the window. It moves 40 to the right and 30 down, from (100, 100) to (140,
        // 130).
        run.Drag(new Vector2(150f, GameWindow.Height - 110f), new Vector2(190f, GameWindow.Height - 140f));
        Assert.Equal(140f, place.x, 1f);
        Assert.Equal(130f, place.y, 1f);
    }

    [Fact]
    public void The_game_ignores_touches_on_a_page()
    {
        Show(static () => Gui.Window(1, new Rect(100f, 100f, 200f, 120f), static _ => Gui.Label("Here"), "Title"));
        var touches = 0;
        // The hook adds up the touches that game code sees in each frame, so even a touch visible
        // for a single frame is noticed.
        FrameLoop.Hook(FramePhase.Widgets, () => touches += InputState.Touches.Count);
        // The drag starts on the window and ends far outside it. A touch that began on a page must
        // stay hidden from the game until it is released.
        run.Drag(PlaceOf("Here"), new Vector2(600f, 50f));
        Assert.Equal(0, touches);
        run.Tap(new Vector2(600f, 50f));
        Assert.NotEqual(0, touches);
    }

    [Fact]
    public void Long_text_is_wrapped_and_boxes_grow_with_it()
    {
        Show(static () =>
        {
            Gui.BeginArea(new Rect(0f, 0f, 150f, 400f));
            Gui.BeginVertical("box");
            Gui.Label("one two three four five six seven eight nine ten eleven twelve thirteen\nlast");
            Gui.EndVertical();
            Gui.Label("below");
            Gui.EndArea();
        });
        Assert.InRange(Gui.Shown[0].Place.width, 60f, 150f);
        // At 22 per line, the place of the next label shows that the box grew to between four and
        // eight lines.
        Assert.InRange(Gui.Shown.First(static s => s.Text == "below").Place.y, 4 * 22f, 8 * 22f);
    }

    [Fact]
    public void An_exception_leaves_no_group_open()
    {
        Show(static () =>
        {
            // Try must close the scroll view and the row that the exception left open. The next
            // label then starts below the view's height of 50, not beside or inside it.
            Gui.Try(static () =>
            {
                Gui.BeginScroll(default, 100f, 50f);
                Gui.BeginHorizontal();
                throw new InvalidOperationException();
            }, static _ => { });
            Gui.Label("below");
        });
        Assert.Equal(51f, Gui.Shown.First(static s => s.Text == "below").Place.y, 2f);
    }

    [Fact]
    public void A_slider_that_scales_its_own_page_follows_the_pointer()
    {
        var scale = 1f;
        Show(() =>
        {
            Gui.Matrix = Matrix4.Pose(default, Quaternion.Identity, new Vector3(scale, scale, 1f));
            Gui.Label("Scale");
            scale = Gui.Slider(scale, 0.5f, 4f, 350f);
        });
        // The slider changes by 0.01 per pixel.
        var from = new Vector2(56f, GameWindow.Height - 34f);
        InputFeed.PointerDown(from);
        run.Step(2);
        Assert.Equal(1f, scale, 0.05f);
        for (var i = 1; i <= 10; i++)
        {
            // Every 10 window pixels must add 0.1 although the page itself grows. If the pointer
            // were converted with the changing scale, the value would feed back into itself and
            // jump. The second frame of each step would reveal such a drift.
            InputFeed.PointerMoved(from + new Vector2(i * 10f, 0f));
            run.Step(2);
            Assert.Equal(1f + i * 0.1f, scale, 0.1f);
        }
        InputFeed.PointerUp(from);
        run.Step();
    }

    [Fact]
    public void Text_fields_accept_input()
    {
        var text = "ab";
        Show(() => text = Gui.TextField(text, 4, 100f));
        // No field has the focus yet, so this text must be ignored.
        InputFeed.Text("x");
        run.Step();
        Assert.Equal("ab", text);
        run.Tap(PlaceOf("ab"));
        run.PressKey(Keys.End);
        // Only two of the four characters fit the limit of 4. The rest is cut off and the part
        // that fits is kept.
        InputFeed.Text("cdef");
        run.Step();
        Assert.Equal("abcd", text);
        run.PressKey(Keys.Backspace);
        Assert.Equal("abc", text);
    }

    [Theory]
    [InlineData("a <b>b</b> c", "a b c")]
    [InlineData("1 < 2 > 1", "1 < 2 > 1")]
    [InlineData("<color=#FF0000>r<color=yellow>y</color></color>", "ry")]
    [InlineData("<colour=x>", "<colour=x>")]
    public void Tags_are_not_displayed(string text, string printed)
    {
        var seen = "";
        Show(() => Gui.Label(text));
        // The expected text is compared with what GuiText.Read returns, one character at a time
        // with its formatting ignored.
        foreach (var (character, _, _) in GuiText.Read(text)) seen += character;
        Assert.Equal(printed, seen);
    }
}

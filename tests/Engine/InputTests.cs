/*
 * Feeds raw input events to a headless engine and checks what a game sees of them in InputState.
 * Events are queued through InputFeed and become visible when the run steps, so tests feed first,
 * then step, then compare. Where the sequence matters, a Reader component writes the state down as
 * short text, one entry for each frame and one for each fixed step. Start has to come before any
 * input, because it adds the reader and throws away what the first step recorded.
 */
using Engine;

namespace EngineTests;

public sealed class InputTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    sealed class Reader : Component
    {
        public readonly List<string> Frames = [], Steps = [];
        public override void OnFrame() => Frames.Add(Read());
        public override void OnFixedStep() => Steps.Add(Read());

        /// <summary>
        /// Puts finger and phase of the touches first, then "+w" for pressed, "w" for held and "-w"
        /// for released. A new touch and a key that has just gone down give "0Began+ww"; no input
        /// gives an empty string.
        /// </summary>
        static string Read()
        {
            var text = string.Join(' ', InputState.Touches.Select(static t => $"{t.Finger}{t.Phase}"));
            if (InputState.KeyPressed('w')) text += "+w";
            if (InputState.KeyHeld('w')) text += "w";
            if (InputState.KeyReleased('w')) text += "-w";
            return text;
        }
    }

    Reader Start()
    {
        var reader = new SceneObject("reader").Add<Reader>();
        // A very short step lets the new component start, so that the first entry after clearing
        // belongs to the first step the test itself makes.
        run.Step(0.001f);
        reader.Frames.Clear();
        reader.Steps.Clear();
        return reader;
    }

    [Theory]
    [InlineData(0.01f)] // more frames than steps
    [InlineData(0.02f)]
    [InlineData(0.05f)] // more steps than frames
    public void Each_press_and_release_is_seen_by_one_frame_and_one_fixed_step(float seconds)
    {
        var reader = Start();
        InputFeed.PointerDown(new Vector2(5f, 5f));
        InputFeed.KeyDown('w');
        // Released before any frame has run. The press must still be seen as held in the first
        // entry, so the release has to wait for a later one.
        InputFeed.KeyUp('w');
        run.Step(3, seconds);
        InputFeed.PointerUp(new Vector2(5f, 5f));
        run.Step(4, seconds);
        foreach (var seen in new[] { reader.Frames, reader.Steps })
        {
            Assert.Single(seen, static s => s.Contains("0Began"));
            Assert.Single(seen, static s => s.Contains("0Ended"));
            Assert.Single(seen, static s => s.Contains("+w"));
            Assert.Single(seen, static s => s.Contains("-w"));
            // Frames and fixed steps run at different rates but must begin with the same entry, so
            // one must not use up an event before the other has seen it. The empty last entry
            // shows that nothing lingers.
            Assert.Equal("0Began+ww", seen[0]);
            Assert.Equal("", seen[^1]);
        }
    }

    [Fact]
    public void The_mouse_counts_as_a_touch_and_quick_taps_are_not_lost()
    {
        var reader = Start();
        InputFeed.PointerMoved(new Vector2(1f, 1f));
        InputFeed.PointerDown(new Vector2(2f, 2f));
        InputFeed.PointerMoved(new Vector2(4f, 9f));
        InputFeed.PointerUp(new Vector2(4f, 9f));
        InputFeed.PointerDown(new Vector2(0f, 0f));
        InputFeed.PointerUp(new Vector2(0f, 0f));
        run.Step();
        // The pointer has already been fed as far as (4, 9) and back to (0, 0), but the frame
        // shows the place of the press; what follows waits for later frames.
        Assert.True(InputState.ButtonPressed && InputState.Pointer == new Vector2(2f, 2f));
        run.Step();
        // The move from (2, 2) to (4, 9) arrives together with the release: a delta of (2, 7), of
        // which the axis reports half, 3.5.
        Assert.True(InputState.ButtonReleased && InputState.Touches[0].Delta == new Vector2(2f, 7f) && InputState.Axis("Mouse Y") == 3.5f);
        run.Step(3);
        Assert.Equal(["0Began", "0Ended", "0Began", "0Ended", ""], reader.Frames);
    }

    [Fact]
    public void Fingers_keep_their_numbers_and_losing_focus_releases_everything()
    {
        var reader = Start();
        InputFeed.TouchBegan(1, new Vector2(1f, 1f));
        InputFeed.TouchBegan(2, new Vector2(9f, 9f));
        InputFeed.KeyDown('w');
        run.Step();
        InputFeed.TouchMoved(2, new Vector2(10f, 9f));
        InputFeed.TouchEnded(1, new Vector2(1f, 1f));
        run.Step();
        // No KeyUp or TouchEnded was fed for "w" and finger 2. Losing focus must release both, and
        // the touch ends as Cancelled, not as Ended.
        run.SetFocus(false);
        run.Step(2);
        Assert.Equal(["1Began 2Began+ww", "1Ended 2Movedw", "2Cancelled-w", ""], reader.Frames);
    }

    [Fact]
    public void Losing_focus_discards_pending_input()
    {
        var reader = Start();
        InputFeed.KeyDown('w');
        InputFeed.KeyUp('w');
        InputFeed.KeyDown('w');
        // The first press and its release come out together in one entry without "held", and the
        // second press is dropped instead of appearing in a later frame.
        run.SetFocus(false);
        run.Step(4);
        Assert.Equal(["+w-w", "", "", ""], reader.Frames);
    }

    [Theory]
    [InlineData(1, 1, 2)]
    [InlineData(1, 16, 2)] // a touchpad
    [InlineData(100, 1, 30)]
    [InlineData(-100, 1, 30)]
    public void The_mouse_wheel_simulates_a_pinch_gesture(int notches, int parts, int steps)
    {
        Start();
        InputFeed.PointerMoved(new Vector2(100f, 100f));
        float? last = null;
        var changed = 0;
        // The cast prevents an integer division, which would turn 1 / 16 into 0. Sixteen small
        // turns must have the same effect as one whole notch.
        for (var i = 0; i < parts; i++) InputFeed.Wheel((float)notches / parts);
        for (var i = 0; i < 60; i++)
        {
            run.Step();
            if (i == 0) Assert.Equal(Math.Sign(notches), Math.Sign(InputState.Axis("Mouse ScrollWheel")));
            var t = InputState.Touches;
            if (t.Count == 0) continue;
            Assert.True(t.Count == 2 && t.All(static x => x.FromWheel));
            // Frames in which the two fingers touch down or lift are left out; only the distances
            // of moving frames are compared.
            if (!t.All(static x => x.Phase == TouchPhase.Moved)) continue;
            var distance = Vector2.Distance(t[0].Position, t[1].Position);
            if (last is { } before)
            {
                Assert.Equal(Math.Sign(notches), Math.Sign(distance - before));
                changed++;
            }
            last = distance;
        }
        // The gesture is spread over several frames, at least 30 for 100 notches, yet it must be
        // over within the 60 frames of the loop.
        Assert.True(changed >= steps);
        Assert.Empty(InputState.Touches);
        Assert.False(InputState.Button);
    }

    [Fact]
    public void Keys_are_hidden_from_the_game_while_typing()
    {
        Start();
        InputState.Typing = true;
        InputFeed.KeyDown('w');
        InputFeed.Text("w");
        InputFeed.KeyDown(Keys.Escape);
        InputFeed.KeyDown(Keys.Backspace);
        run.Step();
        Assert.Equal((false, true), (InputState.KeyHeld('w'), InputState.KeyPressed(Keys.Escape)));
        // Key and text events are separate entries in the order in which they were fed. Taking
        // them empties the queue, as the next line shows.
        Assert.Equal([new('w'), new(Keys.None, "w"), new(Keys.Escape), new(Keys.Backspace)], InputState.TakeStrokes());
        Assert.Empty(InputState.TakeStrokes());
        Assert.Empty(InputState.HeldKeys);
        InputState.Typing = false;
        run.Step();
        // The key was not released in the meantime, so it counts as held as soon as typing ends.
        Assert.True(InputState.KeyHeld('w') && InputState.TakeStrokes().Length == 0);
        Assert.Equal([Keys.Backspace, Keys.Escape, 'w'], InputState.HeldKeys);
    }
}

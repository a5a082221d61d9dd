namespace Engine;

/// <summary>
/// The input as seen by frames or by fixed steps, which have separate views. If a key or finger is pressed and released between two samples, the
/// release waits for the next sample so that quick taps are not missed.
/// </summary>
sealed class InputView
{
    public readonly List<InputEvent> Queue = [];
    public readonly SortedSet<int> Held = [];
    public readonly HashSet<int> Pressed = [], Released = [];
    /// <summary>The held keys that woke the game. They are ignored until they are released.</summary>
    public readonly HashSet<int> Waking = [];
    public readonly List<TouchPoint> Touches = [];

    /// <summary>
    /// The touches that began on a developer page or woke the game, which the game ignores. While there are any, <see cref="open"/> contains all
    /// others.
    /// </summary>
    readonly HashSet<int> elsewhere = [];
    readonly List<TouchPoint> open = [];
    bool wakes;

    /// <summary>The keys and text entered since the last sample. Unlike key presses, they never wait for the next sample, so they keep their order.</summary>
    readonly List<Stroke> strokes = [];

    /// <summary>The keys that are held at the end of <see cref="strokes"/>, including presses that still wait for the next sample.</summary>
    readonly HashSet<int> down = [];

    /// <summary>The number of events in the queue that are left over from the last sample.</summary>
    int late;

    readonly WheelPinch pinch = new();
    readonly List<InputEvent> waiting = [];
    /// <summary>The fingers and keys whose remaining events wait for the next sample.</summary>
    readonly HashSet<(bool Key, int Code)> full = [];
    Vector2 mouse;

    public Vector2 Pointer { get; private set; }
    public Vector2 PointerDelta { get; private set; }
    public bool Button { get; private set; }
    public bool ButtonPressed { get; private set; }
    public bool ButtonReleased { get; private set; }
    public float Wheel { get; private set; }
    public string Composition { get; private set; } = "";

    /// <summary>Updates the state with the events that arrived since the last sample.</summary>
    public void Take()
    {
        Begin();
        for (var i = 0; i < Queue.Count; i++)
        {
            var e = Queue[i];
            if (i >= late) Write(e);
            wakes |= e.OnlyWakes;
            if (!full.Contains(Source(e))) Apply(e);
            else waiting.Add(e);
        }
        Queue.Clear();
        Queue.AddRange(waiting);
        late = waiting.Count;
        waiting.Clear();
        pinch.Advance(Touches, mouse);
        FollowPointer();
        PartTouches();
    }

    public IReadOnlyList<TouchPoint> OpenTouches => elsewhere.Count == 0 ? Touches : open;

    /// <summary>Separates the touches that the game ignores. Whether a touch is ignored depends on where it began, not on where it moves.</summary>
    void PartTouches()
    {
        foreach (var t in Touches)
        {
            if (t.Phase != TouchPhase.Began) continue;
            if (wakes || Gui.Covers(t.Position)) elsewhere.Add(t.Finger);
            else elsewhere.Remove(t.Finger);
        }
        if (elsewhere.Count == 0) return;
        if (Touches.Count == 0) elsewhere.Clear();
        open.Clear();
        foreach (var t in Touches)
            if (!elsewhere.Contains(t.Finger)) open.Add(t);
    }

    public Stroke[] TakeStrokes()
    {
        if (strokes.Count == 0) return [];
        Stroke[] taken = [.. strokes];
        strokes.Clear();
        return taken;
    }

    public string Typed => string.Concat(strokes.Select(static stroke => stroke.Text));

    public void Clear()
    {
        Queue.Clear();
        late = 0;
        down.Clear();
        Held.Clear();
        Waking.Clear();
        Touches.Clear();
        elsewhere.Clear();
        pinch.Clear();
        mouse = Pointer = default;
        Button = false;
        Composition = "";
        Begin();
    }

    /// <summary>Hides this sample from all later readers. Keys that are held now do not count as pressed afterwards.</summary>
    public void Suppress()
    {
        Touches.Clear();
        pinch.Clear();
        Button = false;
        Begin();
    }

    void Begin()
    {
        Pressed.Clear();
        Released.Clear();
        strokes.Clear();
        full.Clear();
        Wheel = 0f;
        PointerDelta = default;
        ButtonPressed = ButtonReleased = wakes = false;
        for (var i = Touches.Count - 1; i >= 0; i--)
        {
            var t = Touches[i];
            if (t.Phase is TouchPhase.Ended or TouchPhase.Cancelled)
            {
                Touches.RemoveAt(i);
                continue;
            }
            t.Phase = TouchPhase.Stationary;
            t.Delta = default;
            Touches[i] = t;
        }
    }

    void Write(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.KeyDown when !e.OnlyWakes && !Waking.Contains(e.Code):
                down.Add(e.Code);
                strokes.Add(new Stroke(e.Code, "", down.Contains(Keys.LeftControl) || down.Contains(Keys.RightControl),
                    down.Contains(Keys.LeftShift) || down.Contains(Keys.RightShift)));
                break;
            case InputKind.KeyUp:
                down.Remove(e.Code);
                break;
            case InputKind.Text when !e.OnlyWakes:
                strokes.Add(new Stroke(Keys.None, e.Text));
                break;
            case InputKind.ReleaseAll:
                down.Clear();
                break;
        }
    }

    static (bool, int) Source(in InputEvent e) => e.Kind switch
    {
        InputKind.KeyDown or InputKind.KeyUp => (true, e.Code),
        InputKind.TouchBegan or InputKind.TouchMoved or InputKind.TouchEnded or InputKind.TouchCancelled => (false, e.Code),
        _ => (false, -1),
    };

    void Apply(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.Pointer:
                mouse = e.Position;
                break;
            case InputKind.Wheel:
                Wheel += e.Position.y;
                pinch.Turn(e.Position.y);
                break;
            case InputKind.TouchBegan when IndexOf(e.Code) < 0:
                Touches.Add(new TouchPoint { Finger = e.Code, Phase = TouchPhase.Began, Position = e.Position });
                full.Add((false, e.Code));
                break;
            case InputKind.TouchMoved:
                MoveTouch(e.Code, e.Position, TouchPhase.Moved);
                break;
            case InputKind.TouchEnded:
                MoveTouch(e.Code, e.Position, TouchPhase.Ended);
                break;
            case InputKind.TouchCancelled when IndexOf(e.Code) is >= 0 and var at:
                MoveTouch(e.Code, Touches[at].Position, TouchPhase.Cancelled);
                break;
            case InputKind.KeyDown when e.OnlyWakes && !Held.Contains(e.Code):
                Waking.Add(e.Code);
                full.Add((true, e.Code));
                break;
            case InputKind.KeyDown when !Waking.Contains(e.Code):
                if (Held.Add(e.Code))
                {
                    Pressed.Add(e.Code);
                    full.Add((true, e.Code));
                }
                break;
            case InputKind.KeyUp when Waking.Remove(e.Code):
                break;
            case InputKind.KeyUp when Held.Remove(e.Code):
                Released.Add(e.Code);
                full.Add((true, e.Code));
                break;
            case InputKind.Text:
                Composition = "";
                break;
            case InputKind.Composition:
                Composition = e.Text;
                break;
            case InputKind.ReleaseAll:
                ReleaseAll();
                break;
        }
    }

    int IndexOf(int finger) => Touches.FindIndex(t => t.Finger == finger);

    void MoveTouch(int finger, Vector2 position, TouchPhase phase)
    {
        var at = IndexOf(finger);
        if (at < 0) return;
        var t = Touches[at];
        t.Delta += position - t.Position;
        t.Position = position;
        if (phase != TouchPhase.Moved) full.Add((false, finger));
        // If a finger is reported again at the same position, it is stationary.
        if (phase != TouchPhase.Moved || t.Delta != default) t.Phase = phase;
        Touches[at] = t;
    }

    void ReleaseAll()
    {
        // Discard waiting presses, which would otherwise come after their release.
        waiting.Clear();
        foreach (var key in Held) Released.Add(key);
        Held.Clear();
        Waking.Clear();
        for (var i = 0; i < Touches.Count; i++) MoveTouch(Touches[i].Finger, Touches[i].Position, TouchPhase.Cancelled);
    }

    void FollowPointer()
    {
        var first = Touches.FindIndex(static t => !t.FromWheel);
        var down = first >= 0 && Touches[first].Phase is not (TouchPhase.Ended or TouchPhase.Cancelled);
        var at = first >= 0 ? Touches[first].Position : mouse;
        // A new touch elsewhere is not a movement of the pointer.
        PointerDelta = down && !Button ? default : at - Pointer;
        Pointer = at;
        ButtonPressed = down && !Button;
        ButtonReleased = !down && Button;
        Button = down;
    }
}

/// <summary>Simulates a pinch gesture around the pointer while the mouse wheel turns.</summary>
sealed class WheelPinch
{
    const int FirstFinger = 100, StepsPerNotch = 4, MaxSteps = 40;
    const float Start = 120f, Min = 20f, Max = 400f, StepShare = 0.01f;

    int steps;
    /// <summary>The fraction of a step that has not been added yet. Touchpads and fine wheels report fractions of a notch.</summary>
    float turned;
    bool down;
    /// <summary>The distance between the two fingers in pixels. It is kept between gestures, because readers compare it with the last distance.</summary>
    float distance = Start;

    /// <summary>
    /// Adds steps to the gesture. If the wheel turns back, the gesture reverses immediately. The number of steps is limited so that the gesture ends
    /// soon after a freely spinning wheel stops.
    /// </summary>
    public void Turn(float notches)
    {
        if (steps * notches < 0f) steps = 0;
        turned += notches * StepsPerNotch;
        var whole = (int)turned;
        steps = Math.Clamp(steps + whole, -MaxSteps, MaxSteps);
        turned -= whole;
    }

    public void Clear()
    {
        steps = 0;
        turned = 0f;
        down = false;
        distance = Start;
    }

    public void Advance(List<TouchPoint> touches, Vector2 centre)
    {
        if (steps == 0 && !down) return;
        if (!down)
        {
            down = true;
            for (var i = 0; i < 2; i++)
                touches.Add(new TouchPoint { Finger = FirstFinger + i, Phase = TouchPhase.Began, Position = Place(i), FromWheel = true });
            return;
        }
        var step = Math.Sign(steps);
        steps -= step;
        // Approach the limit without reaching it. Otherwise the fingers could cross, which would reverse the zoom.
        if (step != 0) distance += ((step > 0 ? Max : Min) - distance) * StepShare;
        down = step != 0;
        for (var i = 0; i < touches.Count; i++)
        {
            var t = touches[i];
            if (!t.FromWheel) continue;
            var to = Place(t.Finger - FirstFinger);
            t.Delta = to - t.Position;
            t.Position = to;
            t.Phase = down ? TouchPhase.Moved : TouchPhase.Ended;
            touches[i] = t;
        }

        Vector2 Place(int i) => centre + new Vector2((i == 0 ? -0.5f : 0.5f) * distance, 0f);
    }
}

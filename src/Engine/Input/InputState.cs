namespace Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

public struct TouchPoint
{
    /// <summary>0 for the mouse, others keep their number from beginning to end.</summary>
    public int Finger;
    public TouchPhase Phase;
    /// <summary>Pixels from the bottom left.</summary>
    public Vector2 Position, Delta;
    /// <summary>One of the two fingers that stand for a turned mouse wheel. Widgets take no notice of them.</summary>
    public bool FromWheel;
}

/// <summary>
/// Touches, keys and pointer as sampled for this frame. The mouse is a touch, its wheel a pinch. Every edge is seen by exactly one
/// frame and, asked during fixed steps, by exactly one step.
/// </summary>
public static class InputState
{
    internal static readonly InputView Frame = new(), Step = new();

    static bool typing;

    /// <summary>Nobody sees the game: what comes down meanwhile reaches nobody until it is let go. Only <see cref="Active"/> tells of it.</summary>
    public static bool Asleep { get; set; }

    static InputView View => Clock.InFixedStep ? Step : Frame;

    /// <summary>Without those that began on a developer's page, or woke the game.</summary>
    public static IReadOnlyList<TouchPoint> Touches => View.OpenTouches;

    /// <summary>With those.</summary>
    public static IReadOnlyList<TouchPoint> AllTouches => View.Touches;

    /// <summary>The mouse, or the first finger.</summary>
    public static Vector2 Pointer => View.Pointer;
    public static bool Button => View.Button;
    public static bool ButtonPressed => View.ButtonPressed;
    public static bool ButtonReleased => View.ButtonReleased;

    /// <summary>An input field has the focus: meanwhile all keys but Escape read as up.</summary>
    public static bool Typing
    {
        get => typing || Gui.Editing;
        set => typing = value;
    }

    /// <summary>
    /// The field takes a password: its letters come from the keys alone. An input method shows them, and may write others another day.
    /// </summary>
    public static bool Secret { get; set; }

    /// <summary>
    /// What was typed in this frame, in its order, with the repetitions of held keys; for input fields. Whoever takes it is the only one.
    /// </summary>
    public static Stroke[] TakeStrokes() => Gui.Editing ? [] : View.TakeStrokes();
    /// <summary>The letters among them that nobody has taken yet.</summary>
    public static string Typed => View.Typed;
    /// <summary>What an input method is composing and has not entered yet.</summary>
    public static string Composition => View.Composition;
    /// <summary>Where the text is being entered, in pixels from the bottom left: input methods open their lists there.</summary>
    public static Rect Caret { get; set; }

    public static bool AnyKeyHeld => View.Held.Count > 0;
    public static bool AnyKeyPressed => View.Pressed.Count > 0;
    /// <summary>In ascending order.</summary>
    public static IReadOnlyCollection<int> HeldKeys => Typing ? [] : View.Held;
    /// <summary>Something is touched or pressed, or the pointer moved.</summary>
    public static bool Active => View.Touches.Count > 0 || View.Held.Count > 0 || View.Waking.Count > 0 || View.PointerDelta != default;

    public static bool KeyHeld(int code) => Readable(code) && View.Held.Contains(code);
    public static bool KeyPressed(int code) => Readable(code) && View.Pressed.Contains(code);
    public static bool KeyReleased(int code) => Readable(code) && View.Released.Contains(code);

    /// <summary>"Mouse X", "Mouse Y", "Mouse ScrollWheel"; 0 for any other name.</summary>
    public static float Axis(string name) => name switch
    {
        // Half a pixel a unit: a moderate drag passes the limit of 2 that the camera asks for.
        "Mouse X" => View.PointerDelta.x * 0.5f,
        "Mouse Y" => View.PointerDelta.y * 0.5f,
        "Mouse ScrollWheel" => View.Wheel * 0.1f,
        _ => 0f,
    };

    static bool Readable(int code) => !Typing || code == Keys.Escape;

    internal static void Clear()
    {
        Frame.Clear();
        Step.Clear();
        Typing = Secret = Asleep = false;
        Caret = default;
    }
}

/// <summary>Printable keys by their ASCII code (letters small), the rest above 255.</summary>
public static class Keys
{
    public const int None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Delete = 127,
        Up = 273, Down = 274, Right = 275, Left = 276, Insert = 277, Home = 278, End = 279, PageUp = 280, PageDown = 281,
        F1 = 282, F2 = 283, F3 = 284, F4 = 285, F5 = 286, F6 = 287, F7 = 288, F8 = 289, F9 = 290, F10 = 291, F11 = 292, F12 = 293,
        RightShift = 303, LeftShift = 304, RightControl = 305, LeftControl = 306, RightAlt = 307, LeftAlt = 308;
}

/// <summary>A key that went down, with what was held then, or a text that keys or an input method gave.</summary>
public readonly record struct Stroke(int Key, string Text = "", bool Control = false, bool Shift = false);

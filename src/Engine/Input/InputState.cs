namespace Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

public struct TouchPoint
{
    /// <summary>0 for the mouse. A finger keeps its number until it is lifted.</summary>
    public int Finger;
    public TouchPhase Phase;
    /// <summary>In pixels from the bottom left.</summary>
    public Vector2 Position, Delta;
    /// <summary>Whether this is one of the two fingers that simulate the mouse wheel. Widgets ignore them.</summary>
    public bool FromWheel;
}

/// <summary>
/// The touches, keys and pointer of the current frame. The mouse counts as a touch, and its wheel as a pinch gesture. Each press and release is
/// visible in exactly one frame, and in exactly one fixed step for code that runs there.
/// </summary>
public static class InputState
{
    internal static readonly InputView Frame = new(), Step = new();

    static bool typing;

    /// <summary>
    /// Whether the screen is off to save power. Input that begins during this time only wakes the game. It is ignored until it is released, and only
    /// affects <see cref="Active"/>.
    /// </summary>
    public static bool Asleep { get; set; }

    static InputView View => Clock.InFixedStep ? Step : Frame;

    /// <summary>Gets the touches, except those that began on a developer page or woke the game.</summary>
    public static IReadOnlyList<TouchPoint> Touches => View.OpenTouches;

    /// <summary>Gets all touches, including those that <see cref="Touches"/> leaves out.</summary>
    public static IReadOnlyList<TouchPoint> AllTouches => View.Touches;

    /// <summary>The position of the mouse or the first finger.</summary>
    public static Vector2 Pointer => View.Pointer;
    public static bool Button => View.Button;
    public static bool ButtonPressed => View.ButtonPressed;
    public static bool ButtonReleased => View.ButtonReleased;

    /// <summary>Whether an input field has focus. All keys except Escape then appear as released.</summary>
    public static bool Typing
    {
        get => typing || Gui.Editing;
        set => typing = value;
    }

    /// <summary>
    /// Whether the current field takes a password. Its text is read directly from the keys, because input methods would display it and might change
    /// it.
    /// </summary>
    public static bool Secret { get; set; }

    /// <summary>Returns and clears the keys and text entered in this frame, in order and including key repeats. Used by input fields.</summary>
    public static Stroke[] TakeStrokes() => Gui.Editing ? [] : View.TakeStrokes();
    /// <summary>Gets the text that has been typed but not taken yet.</summary>
    public static string Typed => View.Typed;
    /// <summary>Gets the text that an input method is still composing.</summary>
    public static string Composition => View.Composition;
    /// <summary>The position of the text cursor, in pixels from the bottom left. Input methods open their suggestions there.</summary>
    public static Rect Caret { get; set; }

    public static bool AnyKeyHeld => View.Held.Count > 0;
    public static bool AnyKeyPressed => View.Pressed.Count > 0;
    /// <summary>Gets the held keys in ascending order.</summary>
    public static IReadOnlyCollection<int> HeldKeys => Typing ? [] : View.Held;
    /// <summary>Whether there is any input: a touch, a key or a movement of the pointer.</summary>
    public static bool Active => View.Touches.Count > 0 || View.Held.Count > 0 || View.Waking.Count > 0 || View.PointerDelta != default;

    public static bool KeyHeld(int code) => Readable(code) && View.Held.Contains(code);
    public static bool KeyPressed(int code) => Readable(code) && View.Pressed.Contains(code);
    public static bool KeyReleased(int code) => Readable(code) && View.Released.Contains(code);

    /// <summary>Returns the value of "Mouse X", "Mouse Y" or "Mouse ScrollWheel", and 0 for any other name.</summary>
    public static float Axis(string name) => name switch
    {
        // Half a unit per pixel so that a moderate drag exceeds the camera's threshold of 2.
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

/// <summary>Key codes. Printable keys have the ASCII code of their lower-case character, and most others are above 255.</summary>
public static class Keys
{
    public const int None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Delete = 127,
        Up = 273, Down = 274, Right = 275, Left = 276, Insert = 277, Home = 278, End = 279, PageUp = 280, PageDown = 281,
        F1 = 282, F2 = 283, F3 = 284, F4 = 285, F5 = 286, F6 = 287, F7 = 288, F8 = 289, F9 = 290, F10 = 291, F11 = 292, F12 = 293,
        RightShift = 303, LeftShift = 304, RightControl = 305, LeftControl = 306, RightAlt = 307, LeftAlt = 308;
}

/// <summary>A pressed key with its modifiers, or text that was typed or entered with an input method.</summary>
public readonly record struct Stroke(int Key, string Text = "", bool Control = false, bool Shift = false);

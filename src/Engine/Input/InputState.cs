namespace Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

public struct TouchPoint
{
    public int Finger;
    public TouchPhase Phase;
    /// <summary>Pixels from the bottom left.</summary>
    public Vector2 Position, Delta;
}

/// <summary>Touches, keys and pointer as sampled for this frame. The mouse is a touch.</summary>
public static partial class InputState
{
    // Stand-in: nothing is ever touched or pressed until devices feed this.
    public static IReadOnlyList<TouchPoint> Touches { get; } = [];
    public static Vector2 Pointer => default;
    public static bool Button => false;
    public static bool ButtonPressed => false;
    public static bool ButtonReleased => false;
    public static string Typed => "";
    public static bool AnyKeyHeld => false;
    public static bool KeyHeld(int code) => false;
    public static bool KeyPressed(int code) => false;
    public static bool KeyReleased(int code) => false;
    /// <summary>"Mouse X", "Mouse Y", "Mouse ScrollWheel".</summary>
    public static float Axis(string name) => 0f;
}

/// <summary>Printable keys by their ASCII code, the rest above 255.</summary>
public static partial class Keys
{
    public const int None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Delete = 127,
        Up = 273, Down = 274, Right = 275, Left = 276, Insert = 277, Home = 278, End = 279, PageUp = 280, PageDown = 281,
        F1 = 282, F2 = 283, F3 = 284, F4 = 285, F5 = 286, F6 = 287, F7 = 288, F8 = 289, F9 = 290, F10 = 291, F11 = 292, F12 = 293,
        RightShift = 303, LeftShift = 304, RightControl = 305, LeftControl = 306, RightAlt = 307, LeftAlt = 308;
}

namespace Engine;

/// <summary>Receives input from devices and tests. It takes effect in the next frame. Positions are in pixels from the bottom left.</summary>
public static class InputFeed
{
    public const int MouseFinger = 0;

    static bool mouseDown;

    public static void PointerMoved(Vector2 position)
    {
        Add(new InputEvent(InputKind.Pointer, 0, position));
        if (mouseDown) Add(new InputEvent(InputKind.TouchMoved, MouseFinger, position));
    }

    public static void PointerDown(Vector2 position)
    {
        if (mouseDown) return;
        mouseDown = true;
        Add(new InputEvent(InputKind.Pointer, 0, position));
        Add(new InputEvent(InputKind.TouchBegan, MouseFinger, position));
    }

    public static void PointerUp(Vector2 position)
    {
        if (!mouseDown) return;
        mouseDown = false;
        Add(new InputEvent(InputKind.TouchEnded, MouseFinger, position));
    }

    /// <summary>Turns the mouse wheel by a number of notches. Forward is positive and spreads two simulated fingers around the pointer.</summary>
    public static void Wheel(float notches) => Add(new InputEvent(InputKind.Wheel, 0, new Vector2(0f, notches)));

    /// <param name="finger">The number of the finger, starting at 1. 0 is the mouse.</param>
    public static void TouchBegan(int finger, Vector2 position) => Add(new InputEvent(InputKind.TouchBegan, finger, position));
    public static void TouchMoved(int finger, Vector2 position) => Add(new InputEvent(InputKind.TouchMoved, finger, position));
    public static void TouchEnded(int finger, Vector2 position) => Add(new InputEvent(InputKind.TouchEnded, finger, position));
    public static void TouchCancelled(int finger) => Add(new InputEvent(InputKind.TouchCancelled, finger, default));

    /// <summary>Presses a key. Further calls are repeats of the held key.</summary>
    public static void KeyDown(int code) => Add(new InputEvent(InputKind.KeyDown, code, default));
    public static void KeyUp(int code) => Add(new InputEvent(InputKind.KeyUp, code, default));
    public static void Text(string text) => Add(new InputEvent(InputKind.Text, 0, default, text));
    public static void Composition(string text) => Add(new InputEvent(InputKind.Composition, 0, default, text));

    /// <summary>Releases all keys and touches. Called when the window loses focus, because their release will not be reported.</summary>
    public static void ReleaseAll()
    {
        mouseDown = false;
        Add(new InputEvent(InputKind.ReleaseAll, 0, default));
    }

    internal static void Clear() => mouseDown = false;

    static void Add(InputEvent e)
    {
        e = e with { OnlyWakes = InputState.Asleep };
        InputState.Frame.Queue.Add(e);
        InputState.Step.Queue.Add(e);
    }
}

enum InputKind { Pointer, TouchBegan, TouchMoved, TouchEnded, TouchCancelled, Wheel, KeyDown, KeyUp, Text, Composition, ReleaseAll }

readonly record struct InputEvent(InputKind Kind, int Code, Vector2 Position, string Text = "", bool OnlyWakes = false);

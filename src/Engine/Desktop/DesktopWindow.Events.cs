using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class DesktopWindow
{
    /// <summary>
    /// The fingers on the screen, which are numbered from 1. Finger n is at index n - 1, which contains its SDL ID plus one, or 0 if the number is
    /// free.
    /// </summary>
    readonly List<ulong> fingers = [];
    /// <summary>
    /// The keys that were already held when a text field got focus. They were pressed for walking, so their repeats are not typed into the field.
    /// </summary>
    readonly HashSet<SDL_Scancode> heldBefore = [];
    bool isMute;
    string clipboard = "";
    bool pointerVisible = true;
    Rect caret;

    /// <summary>Handles the events since the last frame.</summary>
    public void ReadEvents()
    {
        // This comes before the events, because text typed after a change of focus belongs to the new field.
        TakeText(InputState.Typing && !InputState.Secret);
        SDL_Event e;
        while (SDL_PollEvent(&e)) Handle(e);
        if (GameWindow.Clipboard != clipboard) SDL_SetClipboardText(clipboard = GameWindow.Clipboard);
        if (GameWindow.PointerVisible == pointerVisible) return;
        pointerVisible = GameWindow.PointerVisible;
        if (pointerVisible) SDL_ShowCursor();
        else SDL_HideCursor();
    }

    /// <summary>Enables text input only while a text field has focus. Otherwise a Chinese input method would intercept the keys for walking.</summary>
    void TakeText(bool wanted)
    {
        if (wanted != SDL_TextInputActive(window))
        {
            if (wanted) SDL_StartTextInput(window);
            else SDL_StopTextInput(window);
        }
        if (wanted) ShowCaretToInputMethod();
    }

    /// <summary>Sends the position of the text cursor to the system so that input methods open their suggestions beside it.</summary>
    void ShowCaretToInputMethod()
    {
        if (InputState.Caret.Equals(caret)) return;
        caret = InputState.Caret;
        var density = SDL_GetWindowPixelDensity(window);
        var area = new SDL_Rect
        {
            x = (int)(caret.x / density), y = (int)((GameWindow.Height - caret.Top) / density),
            w = Math.Max(1, (int)(caret.width / density)), h = (int)(caret.height / density)
        };
        SDL_SetTextInputArea(window, &area, 0);
    }

    void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT: App.Quit(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED: ReadSize(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                App.SetFocus(true);
                // Some systems do not report that a window was restored, only that it has gained focus.
                SetMinimised(false);
                ReadClipboard();
                break;
            case SDL_EventType.SDL_EVENT_CLIPBOARD_UPDATE: ReadClipboard(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                InputFeed.ReleaseAll();
                App.SetFocus(false);
                break;
            // The system can also switch to full screen, for example through the window menu.
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                GameWindow.FullScreen = fullScreen = e.Type == SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: SetMinimised(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED: SetMinimised(false); break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION: InputFeed.PointerMoved(Place(e.motion.x, e.motion.y)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.button == 1: InputFeed.PointerDown(Place(e.button.x, e.button.y)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.button == 1: InputFeed.PointerUp(Place(e.button.x, e.button.y)); break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL: InputFeed.Wheel(e.wheel.y); break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN: InputFeed.TouchBegan(Finger(e.tfinger), Place(e.tfinger)); break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: InputFeed.TouchMoved(Finger(e.tfinger), Place(e.tfinger)); break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                InputFeed.TouchEnded(Finger(e.tfinger), Place(e.tfinger));
                Forget(e.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                InputFeed.TouchCancelled(Finger(e.tfinger));
                Forget(e.tfinger);
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN when IsFullScreenKey(e.key):
                if (!e.key.repeat) GameWindow.FullScreen = !GameWindow.FullScreen;
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                InputFeed.KeyDown(Code(e.key));
                NoteHeld(e.key);
                if (InputState.Secret && !isMute) WriteSecret(e.key);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                InputFeed.KeyUp(Code(e.key));
                NoteHeld(e.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when InputState.Secret || isMute: break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT: InputFeed.Text(Marshal.PtrToStringUTF8((nint)e.text.text) ?? ""); break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING: InputFeed.Composition(Marshal.PtrToStringUTF8((nint)e.edit.text) ?? ""); break;
        }
    }

    /// <summary>
    /// Updates <see cref="heldBefore"/> and decides whether to ignore the text of this key, which arrives in a separate event after this one.
    /// </summary>
    void NoteHeld(in SDL_KeyboardEvent key)
    {
        isMute = key.repeat && heldBefore.Contains(key.scancode);
        if (key.repeat) return;
        if (key.down && !InputState.Typing) heldBefore.Add(key.scancode);
        else heldBefore.Remove(key.scancode);
    }

    /// <summary>Pauses or resumes the game, and lets the screen lock while the game is minimised.</summary>
    static void SetMinimised(bool on)
    {
        App.SetPaused(on);
        if (on) SDL_EnableScreenSaver();
        else SDL_DisableScreenSaver();
    }

    /// <summary>Returns whether the key switches to full screen: F11 or Alt+Enter. The game does not receive these keys.</summary>
    static bool IsFullScreenKey(in SDL_KeyboardEvent key) =>
        key.key == SDL_Keycode.SDLK_F11 || key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;

    /// <summary>Converts window coordinates from the top left to pixels from the bottom left.</summary>
    Vector2 Place(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        return new Vector2(x * density, GameWindow.Height - y * density);
    }

    static Vector2 Place(in SDL_TouchFingerEvent finger) => new(finger.x * GameWindow.Width, (1f - finger.y) * GameWindow.Height);

    void Forget(in SDL_TouchFingerEvent finger) => fingers[Finger(finger) - 1] = 0;

    int Finger(in SDL_TouchFingerEvent finger)
    {
        var id = (ulong)finger.fingerID + 1;
        var known = fingers.IndexOf(id);
        if (known >= 0) return known + 1;
        var free = fingers.IndexOf(0);
        if (free < 0)
        {
            free = fingers.Count;
            fingers.Add(0);
        }
        fingers[free] = id;
        return free + 1;
    }

    /// <summary>
    /// Types a key into a password field. If the key cannot be typed, shows a notice, because players cannot see that the character is missing.
    /// </summary>
    static void WriteSecret(in SDL_KeyboardEvent e)
    {
        const SDL_Keymod shortcut = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_GUI;
        if ((e.mod & shortcut) != 0) return;
        if (Letter(e) is { Length: > 0 } letter) InputFeed.Text(letter);
        else if (!e.repeat && IsForSigns(e.scancode)) GameWindow.ShowToast("This character cannot be typed in a password. Paste it instead.");
    }

    /// <summary>
    /// Returns whether the key types text on every keyboard layout. If the system reports no character for such a key, it is a dead key, which adds
    /// an accent to the next character.
    /// </summary>
    static bool IsForSigns(SDL_Scancode place) => place is >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_0
        or >= SDL_Scancode.SDL_SCANCODE_MINUS and <= SDL_Scancode.SDL_SCANCODE_SLASH or SDL_Scancode.SDL_SCANCODE_NONUSBACKSLASH;

    /// <summary>Returns the character of a key, or an empty string for dead keys.</summary>
    static string Letter(in SDL_KeyboardEvent e)
    {
        var key = ((int)e.key - (int)SDL_Keycode.SDLK_KP_DIVIDE) switch
        {
            var pad and >= 0 and < 4 => "/*-+"[pad],
            var pad and > 4 and < 16 => (e.mod & SDL_Keymod.SDL_KMOD_NUM) != 0 ? "1234567890."[pad - 5] : '\0',
            _ => (uint)SDL_GetKeyFromScancode(e.scancode, e.mod, false),
        };
        if (!Rune.IsValid(key) || new Rune(key) is var letter && Rune.IsControl(letter)) return "";
        // Caps Lock inverts the case of letters. SDL does not do this for letters typed with Shift or for letters in the digit row, so do it here.
        var isLeft = (e.mod & SDL_Keymod.SDL_KMOD_CAPS) != 0 && key == (uint)SDL_GetKeyFromScancode(e.scancode, e.mod & ~SDL_Keymod.SDL_KMOD_CAPS, false);
        return (!isLeft ? letter : Rune.IsUpper(letter) ? Rune.ToLowerInvariant(letter) : Rune.ToUpperInvariant(letter)).ToString();
    }

    /// <summary>Converts a key to the engine's key code. Printable keys have the same codes in SDL.</summary>
    static int Code(in SDL_KeyboardEvent e) => e.key switch
    {
        // On French keyboards, Z and Q are where other layouts have W and A, which players use for walking. Swap them.
        SDL_Keycode.SDLK_Z when e.scancode == SDL_Scancode.SDL_SCANCODE_W => 'w',
        SDL_Keycode.SDLK_W when e.scancode == SDL_Scancode.SDL_SCANCODE_Z => 'z',
        SDL_Keycode.SDLK_Q when e.scancode == SDL_Scancode.SDL_SCANCODE_A => 'a',
        SDL_Keycode.SDLK_A when e.scancode == SDL_Scancode.SDL_SCANCODE_Q => 'q',
        SDL_Keycode.SDLK_UP => Keys.Up,
        SDL_Keycode.SDLK_DOWN => Keys.Down,
        SDL_Keycode.SDLK_LEFT => Keys.Left,
        SDL_Keycode.SDLK_RIGHT => Keys.Right,
        SDL_Keycode.SDLK_INSERT => Keys.Insert,
        SDL_Keycode.SDLK_HOME => Keys.Home,
        SDL_Keycode.SDLK_END => Keys.End,
        SDL_Keycode.SDLK_PAGEUP => Keys.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Keys.PageDown,
        SDL_Keycode.SDLK_LSHIFT => Keys.LeftShift,
        SDL_Keycode.SDLK_RSHIFT => Keys.RightShift,
        SDL_Keycode.SDLK_LCTRL => Keys.LeftControl,
        SDL_Keycode.SDLK_RCTRL => Keys.RightControl,
        SDL_Keycode.SDLK_LALT => Keys.LeftAlt,
        SDL_Keycode.SDLK_RALT => Keys.RightAlt,
        SDL_Keycode.SDLK_KP_ENTER => Keys.Enter,
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Keys.F1 + (int)(e.key - SDL_Keycode.SDLK_F1),
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_0 => "1234567890"[(int)(e.key - SDL_Keycode.SDLK_KP_1)],
        // Some layouts have other characters in the digit row, such as accented letters.
        _ when e.scancode is >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_0 && !char.IsAsciiLetterOrDigit((char)e.key) =>
            "1234567890"[e.scancode - SDL_Scancode.SDL_SCANCODE_1],
        _ => (uint)e.key < 128 ? (int)e.key : Keys.None,
    };

    void ReadClipboard()
    {
        if (SDL_GetClipboardText() is { } text) GameWindow.Clipboard = clipboard = text;
    }
}

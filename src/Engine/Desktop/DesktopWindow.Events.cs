using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class DesktopWindow
{
    /// <summary>Which finger has which of our numbers, from 1 on; 0 for a free one. Ids are stored one higher.</summary>
    readonly List<ulong> fingers = [];
    /// <summary>Held since before anybody wrote: whoever still walks when he clicks into the chat doesn't mean those letters.</summary>
    readonly HashSet<SDL_Scancode> heldBefore = [];
    bool isMute;
    string clipboard = "";
    bool pointerVisible = true;
    Rect caret;

    /// <summary>Takes in what happened since the last frame.</summary>
    public void ReadEvents()
    {
        // Before the events: whatever is typed after the focus has moved is for the new field.
        TakeText(InputState.Typing && !InputState.Secret);
        SDL_Event e;
        while (SDL_PollEvent(&e)) Handle(e);
        if (GameWindow.Clipboard != clipboard) SDL_SetClipboardText(clipboard = GameWindow.Clipboard);
        if (GameWindow.PointerVisible == pointerVisible) return;
        pointerVisible = GameWindow.PointerVisible;
        if (pointerVisible) SDL_ShowCursor();
        else SDL_HideCursor();
    }

    /// <summary>Only while there is a place for it: an input method that writes Chinese would keep the keys that walk for itself.</summary>
    void TakeText(bool wanted)
    {
        if (wanted != SDL_TextInputActive(window))
        {
            if (wanted) SDL_StartTextInput(window);
            else SDL_StopTextInput(window);
        }
        if (wanted) ShowCaretToInputMethod();
    }

    /// <summary>Input methods open their lists beside the place where the text goes.</summary>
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
                // Not every system says that a window came back.
                SetMinimised(false);
                ReadClipboard();
                break;
            case SDL_EventType.SDL_EVENT_CLIPBOARD_UPDATE: ReadClipboard(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                InputFeed.ReleaseAll();
                App.SetFocus(false);
                break;
            // The system has ways of its own to fill the screen.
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

    /// <summary>The text of a key follows it.</summary>
    void NoteHeld(in SDL_KeyboardEvent key)
    {
        isMute = key.repeat && heldBefore.Contains(key.scancode);
        if (key.repeat) return;
        if (key.down && !InputState.Typing) heldBefore.Add(key.scancode);
        else heldBefore.Remove(key.scancode);
    }

    /// <summary>A game that nobody sees doesn't keep the screen from locking.</summary>
    static void SetMinimised(bool on)
    {
        App.SetPaused(on);
        if (on) SDL_EnableScreenSaver();
        else SDL_DisableScreenSaver();
    }

    /// <summary>F11, or Alt and Enter. The game hears nothing of them.</summary>
    static bool IsFullScreenKey(in SDL_KeyboardEvent key) =>
        key.key == SDL_Keycode.SDLK_F11 || key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;

    /// <summary>From points below the top left to pixels above the bottom left.</summary>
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

    /// <summary>Nobody sees what a password lacks, so a key that should have written something and can't is told.</summary>
    static void WriteSecret(in SDL_KeyboardEvent e)
    {
        const SDL_Keymod shortcut = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_GUI;
        if ((e.mod & shortcut) != 0) return;
        if (Letter(e) is { Length: > 0 } letter) InputFeed.Text(letter);
        else if (!e.repeat && IsForSigns(e.scancode)) GameWindow.ShowToast("This character cannot be typed in a password. Paste it instead.");
    }

    /// <summary>A key that writes something on every keyboard. One that writes nothing is dead: it waits for another to put an accent on.</summary>
    static bool IsForSigns(SDL_Scancode place) => place is >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_0
        or >= SDL_Scancode.SDL_SCANCODE_MINUS and <= SDL_Scancode.SDL_SCANCODE_SLASH or SDL_Scancode.SDL_SCANCODE_NONUSBACKSLASH;

    /// <summary>What a key writes by itself; nothing for dead keys.</summary>
    static string Letter(in SDL_KeyboardEvent e)
    {
        var key = ((int)e.key - (int)SDL_Keycode.SDLK_KP_DIVIDE) switch
        {
            var pad and >= 0 and < 4 => "/*-+"[pad],
            var pad and > 4 and < 16 => (e.mod & SDL_Keymod.SDL_KMOD_NUM) != 0 ? "1234567890."[pad - 5] : '\0',
            _ => (uint)SDL_GetKeyFromScancode(e.scancode, e.mod, false),
        };
        if (!Rune.IsValid(key) || new Rune(key) is var letter && Rune.IsControl(letter)) return "";
        // Caps lock turns every letter round. SDL leaves those that Shift has made large, and those in the row of digits.
        var isLeft = (e.mod & SDL_Keymod.SDL_KMOD_CAPS) != 0 && key == (uint)SDL_GetKeyFromScancode(e.scancode, e.mod & ~SDL_Keymod.SDL_KMOD_CAPS, false);
        return (!isLeft ? letter : Rune.IsUpper(letter) ? Rune.ToLowerInvariant(letter) : Rune.ToUpperInvariant(letter)).ToString();
    }

    /// <summary>Printable keys have the same numbers here and there.</summary>
    static int Code(in SDL_KeyboardEvent e) => e.key switch
    {
        // French keyboards have other letters where the hand that walks lies. They change places.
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
        // Some countries have letters of their own, or other signs, in the row of digits.
        _ when e.scancode is >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_0 && !char.IsAsciiLetterOrDigit((char)e.key) =>
            "1234567890"[e.scancode - SDL_Scancode.SDL_SCANCODE_1],
        _ => (uint)e.key < 128 ? (int)e.key : Keys.None,
    };

    void ReadClipboard()
    {
        if (SDL_GetClipboardText() is { } text) GameWindow.Clipboard = clipboard = text;
    }
}

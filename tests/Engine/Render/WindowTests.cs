/*
 * Tests the window, its input and its graphics, mostly on an off-screen `Stage`. Input tests put
 * SDL events into the queue with `Push`, let `stage.Step` read them and then check `InputState` or
 * `App`. Other tests resize the window, count draws, textures and shader variants, or start the
 * desktop program as a separate process. The last test needs only the headless engine.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;
using SDL;

namespace EngineTests;

public sealed class WindowTests
{
    [Fact]
    public void The_window_can_be_resized_minimised_and_lose_focus()
    {
        using var stage = new Stage(320, 180);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Clear = ClearMode.Colour;
        camera.Background = Colour.Red;
        camera.Object.Add<DemoScene.Bloom>();
        var cube = new SceneObject("cube").Add<MeshRenderer>();
        (cube.Mesh, cube.SharedMaterial, cube.Transform.Position) = (Mesh.Cube(), new Material(Shader.Find("Engine/Lit")), new Vector3(0f, 0f, 10f));
        // The pixel lies near the right edge, beside the cube in the middle, so it shows the
        // camera's background.
        Assert.Equal(Colour.Red, stage.Shoot().Get(300, 100));
        var resized = 0;
        GameWindow.Resized += () => resized++;
        stage.Window.Resize(200, 120);
        // Three frames run after the resize, but the event must be raised only once.
        stage.Step(3);
        Assert.Equal((200, 120, 1), (GameWindow.Width, GameWindow.Height, resized));
        Assert.Equal(200f / 120f, camera.ActualAspect, 0.001f);
        // The pixel is close to the corner of the new size, so a picture that does not fill the
        // resized window fails.
        Assert.Equal(Colour.Red, stage.Shoot().Get(190, 110));
        Assert.NotEqual(0, Rendering.Draws);
        App.SetPaused(true);
        App.SetFocus(false);
        stage.Step(2);
        // No draw calls are made while the game is paused and out of focus, and the next picture
        // shows that drawing resumes.
        Assert.Equal(0, Rendering.Draws);
        App.SetPaused(false);
        App.SetFocus(true);
        Assert.Equal(Colour.Red, stage.Shoot().Get(100, 100));
    }

    [Fact]
    public unsafe void Window_events_reach_the_game()
    {
        using var stage = new Stage(320, 180);
        Push(SDL_EventType.SDL_EVENT_MOUSE_MOTION, static e => (e->motion.x, e->motion.y) = (40f, 30f));
        Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, static e => (e->button.button, e->button.x, e->button.y) = (1, 40f, 30f));
        Push(SDL_EventType.SDL_EVENT_KEY_DOWN, static e => e->key.key = SDL_Keycode.SDLK_W);
        Push(SDL_EventType.SDL_EVENT_KEY_DOWN, static e => e->key.key = SDL_Keycode.SDLK_UP);
        Push(SDL_EventType.SDL_EVENT_FINGER_DOWN, static e => (e->tfinger.fingerID, e->tfinger.x, e->tfinger.y) = ((SDL_FingerID)77, 0.5f, 0.25f));
        // All the events above are waiting in the queue and are handled within this one frame.
        stage.Step();
        // SDL counts y from the top and the game from the bottom: 180 - 30 = 150.
        Assert.True(InputState.Pointer == new Vector2(40f, 150f));
        Assert.True(InputState.ButtonPressed && InputState.KeyPressed('w') && InputState.KeyHeld(Keys.Up));
        // The mouse button also appears as a touch, with the number `MouseFinger`, and has to be
        // left out.
        var finger = Assert.Single(InputState.Touches, static t => t.Finger != InputFeed.MouseFinger);
        // Finger positions arrive as fractions of the window: 0.5 × 320 = 160 and (1 - 0.25) × 180
        // = 135. The SDL number 77 becomes the small number 1.
        Assert.Equal((1, new Vector2(160f, 135f)), (finger.Finger, finger.Position));
        Push(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST, static _ => { });
        Push(SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED, static _ => { });
        stage.Step();
        // No event has released the key or the button, so losing the window must release both. The
        // screen saver is allowed while the game is in the background and blocked again after it
        // is restored.
        Assert.True(!App.Focused && App.Paused && !InputState.KeyHeld('w') && !InputState.Button && SDL3.SDL_ScreenSaverEnabled());
        Push(SDL_EventType.SDL_EVENT_WINDOW_RESTORED, static _ => { });
        stage.Step();
        Assert.False(App.Paused || SDL3.SDL_ScreenSaverEnabled());
        Push(SDL_EventType.SDL_EVENT_QUIT, static _ => { });
        stage.Step();
        Assert.True(App.QuitRequested);
    }

    /// <summary>
    /// SDL copies the event into its queue, so it may live on the stack. A text pointer inside it
    /// is copied only as a pointer, so the text must stay allocated until a frame has read it.
    /// </summary>
    static unsafe void Push(SDL_EventType type, Filling fill)
    {
        SDL_Event e = default;
        e.type = (uint)type;
        fill(&e);
        SDL3.SDL_PushEvent(&e);
    }

    /// <summary>
    /// Each case has the key's letter, its place on a US keyboard and the expected code. Z at the
    /// place of W counts as 'w', but Z at the place of Y stays 'z', so the place decides only for
    /// certain pairs. On the digit row a letter such as ą gives way to the digit.
    /// </summary>
    [Theory]
    [InlineData(SDL_Keycode.SDLK_Z, SDL_Scancode.SDL_SCANCODE_W, 'w')] // French: W is identified by its position
    [InlineData(SDL_Keycode.SDLK_Q, SDL_Scancode.SDL_SCANCODE_A, 'a')]
    [InlineData(SDL_Keycode.SDLK_A, SDL_Scancode.SDL_SCANCODE_Q, 'q')] // French: the swapped keys must not produce the same code
    [InlineData(SDL_Keycode.SDLK_W, SDL_Scancode.SDL_SCANCODE_Z, 'z')]
    [InlineData((SDL_Keycode)'ą', SDL_Scancode.SDL_SCANCODE_1, '1')] // Lithuanian
    [InlineData(SDL_Keycode.SDLK_KP_7, SDL_Scancode.SDL_SCANCODE_KP_7, '7')]
    [InlineData(SDL_Keycode.SDLK_KP_0, SDL_Scancode.SDL_SCANCODE_KP_0, '0')]
    [InlineData(SDL_Keycode.SDLK_M, SDL_Scancode.SDL_SCANCODE_SEMICOLON, 'm')]
    [InlineData(SDL_Keycode.SDLK_Z, SDL_Scancode.SDL_SCANCODE_Y, 'z')] // German
    public unsafe void Keys_match_their_letter_except_the_walking_keys_on_French_keyboards(SDL_Keycode key, SDL_Scancode place, int expected)
    {
        using var stage = new Stage(320, 180);
        Push(SDL_EventType.SDL_EVENT_KEY_DOWN, e => (e->key.key, e->key.scancode) = (key, place));
        stage.Step();
        Assert.Equal([expected], InputState.HeldKeys);
        // The release must lead to the same code as the press, or the key would remain held.
        Push(SDL_EventType.SDL_EVENT_KEY_UP, e => (e->key.key, e->key.scancode) = (key, place));
        stage.Step();
        Assert.Empty(InputState.HeldKeys);
    }

    [Fact]
    public unsafe void Passwords_are_read_from_keys_and_not_from_input_methods()
    {
        using var stage = new Stage(320, 180);
        (InputState.Typing, InputState.Secret) = (true, true);
        stage.Step();
        // `Secret` takes precedence over `Typing`, so SDL's text input stays off and the
        // characters have to come from the key events.
        Assert.False(SDL3.SDL_TextInputActive(SDL3.SDL_GetKeyboardFocus()));
        foreach (var (place, with) in new[]
        {
            (SDL_Scancode.SDL_SCANCODE_A, SDL_Keymod.SDL_KMOD_NONE), (SDL_Scancode.SDL_SCANCODE_A, SDL_Keymod.SDL_KMOD_LSHIFT),
            (SDL_Scancode.SDL_SCANCODE_A, SDL_Keymod.SDL_KMOD_CAPS), (SDL_Scancode.SDL_SCANCODE_A, SDL_Keymod.SDL_KMOD_CAPS | SDL_Keymod.SDL_KMOD_LSHIFT),
            (SDL_Scancode.SDL_SCANCODE_1, SDL_Keymod.SDL_KMOD_RSHIFT),
            (SDL_Scancode.SDL_SCANCODE_V, SDL_Keymod.SDL_KMOD_LCTRL), (SDL_Scancode.SDL_SCANCODE_BACKSPACE, SDL_Keymod.SDL_KMOD_NONE),
            (SDL_Scancode.SDL_SCANCODE_KP_7, SDL_Keymod.SDL_KMOD_NUM), (SDL_Scancode.SDL_SCANCODE_KP_7, SDL_Keymod.SDL_KMOD_NONE),
            (SDL_Scancode.SDL_SCANCODE_KP_PLUS, SDL_Keymod.SDL_KMOD_NONE), (SDL_Scancode.SDL_SCANCODE_KP_ENTER, SDL_Keymod.SDL_KMOD_NUM),
        })
        {
            // SDL works out the key from the place and the modifiers, so Shift with 1 already
            // arrives as '!' on a US layout.
            var key = SDL3.SDL_GetKeyFromScancode(place, with, true);
            Push(SDL_EventType.SDL_EVENT_KEY_DOWN, e => (e->key.key, e->key.scancode, e->key.mod) = (key, place, with));
        }
        // Text from an input method that arrives late is ignored.
        var late = Marshal.StringToCoTaskMemUTF8("late");
        Push(SDL_EventType.SDL_EVENT_TEXT_INPUT, e => e->text.text = (byte*)late);
        stage.Step();
        // The event held only a pointer to this text, so it is freed after the frame that reads
        // it.
        Marshal.FreeCoTaskMem(late);
        // Shift and Caps Lock each give 'A' and together give 'a'. Ctrl+V and Backspace leave no
        // trace, nor do keypad 7 without Num Lock, keypad Enter and the late text.
        Assert.Equal("aAAa!7+", InputState.Typed);
    }

    [Fact]
    public unsafe void A_key_held_before_typing_started_enters_no_text()
    {
        using var stage = new Stage(320, 180);
        var letter = Marshal.StringToCoTaskMemUTF8("w");
        // The key goes down while typing is still off, like a walking key held when a text field
        // opens.
        Key(down: true, repeat: false);
        stage.Step();
        InputState.Typing = true;
        // The held key now repeats and brings text with it, which must be dropped because the
        // press came before typing began. Only after a release does a new press enter the letter.
        Write(repeat: true);
        Assert.Equal("", InputState.Typed);
        Key(down: false, repeat: false);
        Write(repeat: false);
        Assert.Equal("w", InputState.Typed);
        Write(repeat: true);
        Assert.Equal("w", InputState.Typed);
        Marshal.FreeCoTaskMem(letter);

        void Write(bool repeat)
        {
            // The key event has to come first, because a text event does not say whether it comes
            // from a repeated key.
            Key(down: true, repeat);
            Push(SDL_EventType.SDL_EVENT_TEXT_INPUT, e => e->text.text = (byte*)letter);
            stage.Step();
        }

        static void Key(bool down, bool repeat) => Push(down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP,
            e => (e->key.scancode, e->key.key, e->key.down, e->key.repeat) = (SDL_Scancode.SDL_SCANCODE_W, SDL_Keycode.SDLK_W, down, repeat));
    }

    /// <summary>If text input were always enabled, an input method would intercept the keys for walking.</summary>
    [Fact]
    public unsafe void Text_input_is_only_enabled_while_typing()
    {
        using var stage = new Stage(320, 180);
        var window = SDL3.SDL_GetKeyboardFocus();
        // The last step back to false checks that text input is also switched off again, not just
        // left off at the start.
        foreach (var typing in new[] { false, true, false })
        {
            InputState.Typing = typing;
            stage.Step();
            Assert.Equal(typing, (bool)SDL3.SDL_TextInputActive(window));
        }
    }

    [Fact]
    public void Temporary_textures_for_old_window_sizes_are_freed()
    {
        using var stage = new Stage(320, 180);
        // Both textures are returned, but only the one of 320 by 180 is rented again in the frames
        // below. The other stays unused and must be freed.
        RenderTexture old = RenderTexture.Rent(300, 170), used = RenderTexture.Rent(320, 180);
        old.Return();
        used.Return();
        for (var i = 0; i < 6; i++)
        {
            stage.Step();
            RenderTexture.Rent(320, 180).Return();
        }
        // Both variables still refer to objects, so `== null` is true here only because the
        // engine's comparison treats a freed texture as null.
        Assert.True(old == null && used != null);
    }

    /// <summary>Some systems block the event loop while a window is dragged, and only request redraws.</summary>
    [Fact]
    public void The_game_continues_while_its_window_is_dragged()
    {
        using var stage = new Stage(320, 180);
        int before = Clock.Frame, sizes = 0;
        GameWindow.Resized += () => sizes++;
        // `Held` asks for another redraw while its own frame is running. That request must not
        // start a frame inside the frame.
        stage.Window.Held = () =>
        {
            Ask();
            stage.Shoot();
        };
        stage.Window.Resize(200, 120);
        Ask();
        // No `Step` follows the resize, so the single new frame must have come from `Held` before
        // `Resize` and `Ask` returned. The new size must have been reported once by then.
        Assert.Equal((before + 1, 1, 200), (Clock.Frame, sizes, GameWindow.Width));

        static unsafe void Ask()
        {
            SDL_Event e = default;
            e.type = (uint)SDL_EventType.SDL_EVENT_WINDOW_EXPOSED;
            e.window.data1 = 1;
            SDL3.SDL_PushEvent(&e);
        }
    }

    [Fact]
    public void Each_window_compiles_its_shaders_once()
    {
        for (var i = 0; i < 2; i++)
        {
            using var stage = new Stage(320, 180);
            new SceneObject("Camera").Add<Camera>();
            var cube = new SceneObject("cube").Add<MeshRenderer>();
            (cube.Mesh, cube.SharedMaterial, cube.Transform.Position) = (Mesh.Cube(), new Material(Shader.Find("Engine/Lit")), new Vector3(0f, 0f, 10f));
            stage.Step(3);
            // The second round opens a new window in the same process. The count must be 1 again:
            // the shader is compiled for the new window, but not once more for each of the three
            // frames.
            Assert.Equal(1, Shader.Find("Engine/Lit")!.Gpu!.Variants);
        }
    }

    /// <summary>
    /// A separate delegate is needed because C# does not allow pointer types as type arguments, as
    /// in `Action&lt;SDL_Event*&gt;`.
    /// </summary>
    unsafe delegate void Filling(SDL_Event* e);

    /// <summary>Starts the game's executable without a display.</summary>
    [Fact]
    public void The_program_prints_an_error_if_there_is_no_display()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "Lanternlake.slnx"))) folder = folder.Parent;
        var program = Path.Combine(folder!.FullName, "src/Desktop/bin/Debug/net10.0/Desktop.dll");
        // The test applies only to Linux and only if the program has been built in its debug
        // configuration. Otherwise it ends here without checking anything.
        if (!OperatingSystem.IsLinux() || !File.Exists(program)) return;
        var start = new ProcessStartInfo("dotnet", [program]) { RedirectStandardError = true, RedirectStandardOutput = true };
        // Without both variables and with the x11 driver forced, SDL finds no display even if the
        // tests run on a desktop.
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        start.Environment["SDL_VIDEO_DRIVER"] = "x11";
        using var run = Process.Start(start)!;
        // The errors are read to the end before waiting, because a program that fills the pipe
        // would otherwise block and never exit.
        var said = run.StandardError.ReadToEnd();
        run.WaitForExit();
        Assert.Equal(1, run.ExitCode);
        Assert.StartsWith("Cannot open a window: ", said);
    }

    [Fact]
    public void Damaged_meshes_and_textures_are_replaced_with_placeholders()
    {
        using var run = Headless.Create();
        var mesh = Mesh.Cube();
        // This is the first corner of the second triangle, and 900 is far beyond the 24 vertices
        // of the cube.
        mesh.Triangles[3] = 900;
        Assert.Equal(12, Mesh.Read(new AssetData("Tower", "town", mesh.Pack(), null!))!.Triangles.Length / 3);
        // 40 × 40 pixels of four bytes are 6400 values, but only 200 bytes of the packed data
        // remain. The width of 16 instead of 40 shows that a placeholder was returned.
        Assert.Equal(16, Picture.Read(new AssetData("Wall", "town", new Picture(40, 40).Pack().AsMemory(0, 200), null!))!.Width);
        Assert.Equal(["Cannot read the mesh Tower in town: a triangle uses vertex 900, but there are only 24.", "Cannot read the texture Wall in town: an array of 6400 values is truncated."],
            run.TakeErrors());
        var picture = new Picture(4, 4);
        // Unlike `Read`, `Load` supplies no placeholder: it returns false and leaves the picture
        // at its old size.
        Assert.False(picture.Load([1, 2, 3]));
        Assert.Equal(4, picture.Width);
    }
}

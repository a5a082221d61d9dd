using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The game's desktop window. It owns the OpenGL context and passes input events to the engine.</summary>
public sealed unsafe partial class DesktopWindow : IDisposable
{
    readonly SDL_Window* window;
    SDL_GLContextState* context;
    int swapInterval = -1;
    bool fullScreen, inHeldFrame;
    readonly GCHandle self;

    DesktopWindow(SDL_Window* window, SDL_GLContextState* context)
    {
        this.window = window;
        this.context = context;
        Rendering.Attach(static name => SDL_GL_GetProcAddress(name));
        Rendering.Device!.QueryDriver();
        if (Rendering.Device.Software) KeepNativeMemory();
        ReadSize();
        self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(self));
    }

    /// <summary>
    /// Gets or sets the method that runs a frame while the window is being moved or resized. Some systems block the event loop during that time and
    /// only request redraws. Without these frames the game would freeze and lose its connection.
    /// </summary>
    public Action? Held { get; set; }

    /// <summary>Opens the window. Returns null if there is no display or no OpenGL 3.3.</summary>
    /// <param name="offscreen">Whether to render without a display server.</param>
    /// <param name="why">The reason for the failure.</param>
    public static DesktopWindow? Open(string title, int width, int height, out string why, bool offscreen = false)
    {
        why = "";
        if (offscreen) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        // The click that activates the window also counts as a click in the game.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        // The name that appears in task bars and is used by window rules and screen savers.
        SDL_SetAppMetadata(title, null, title);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            why = $"Cannot open a window: {SDL_GetError()}";
            return null;
        }
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        var scale = ScaleFor(width, height);
        var window = SDL_CreateWindow(title, (int)(width * scale), (int)(height * scale),
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        var context = window is null ? null : SDL_GL_CreateContext(window);
        if (context is null)
        {
            why = $"The game needs a graphics driver with OpenGL 3.3: {SDL_GetError()}";
            if (window is not null) SDL_DestroyWindow(window);
            SDL_Quit();
            return null;
        }
        ShowIcon(window, App.Icon);
        var opened = new DesktopWindow(window, context);
        if (!offscreen) GameWindow.ImageDialogue = opened.ChooseImage;
        return opened;
    }

    static void ShowIcon(SDL_Window* window, string file)
    {
        if (!File.Exists(file)) return;
        var (width, height, rgba) = PictureFile.Read(File.ReadAllBytes(file));
        fixed (byte* pixels = rgba)
        {
            var surface = SDL_CreateSurfaceFrom(width, height, SDL_PIXELFORMAT_RGBA32, (nint)pixels, width * 4);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Shows an error before the game window exists.</summary>
    internal static void ShowError(string title, string text) => SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    /// <summary>Returns the factor by which to enlarge the window on high-DPI screens, as far as it fits on the screen.</summary>
    static float ScaleFor(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(display, &room)) return 1f;
        var most = MathF.Min((float)room.w / width, (float)room.h / height);
        return MathF.Max(1f, MathF.Min(SDL_GetDisplayContentScale(display), most));
    }

    /// <summary>
    /// Makes the C library keep freed memory. The software renderer allocates large buffers for every draw call, and returning them to the system
    /// each time makes it four times as slow.
    /// </summary>
    static void KeepNativeMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        const int trimThreshold = -1, topPad = -2, mapThreshold = -3;
        try
        {
            SetAllocator(mapThreshold, 256 << 20);
            SetAllocator(trimThreshold, 256 << 20);
            SetAllocator(topPad, 16 << 20);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries do not have this setting.
        }
    }

    /// <summary>Returns unused memory of the C library to the system, such as that of the last scene's textures.</summary>
    internal static void ReturnNativeMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            TrimAllocator(0);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries do not have this function.
        }
    }

    [DllImport("libc", EntryPoint = "mallopt")]
    static extern int SetAllocator(int what, int value);

    [DllImport("libc", EntryPoint = "malloc_trim")]
    static extern int TrimAllocator(nint left);

    /// <summary>Shows the rendered frame.</summary>
    public void Present()
    {
        if (swapInterval != App.VerticalSync) SDL_GL_SetSwapInterval(swapInterval = App.VerticalSync);
        if (fullScreen != GameWindow.FullScreen) SDL_SetWindowFullscreen(window, fullScreen = GameWindow.FullScreen);
        SDL_GL_SwapWindow(window);
    }

    public void Resize(int width, int height)
    {
        SDL_SetWindowSize(window, width, height);
        SDL_SyncWindow(window);
    }

    /// <summary>Compiles one shader or all of them in every relevant variant. Returns an error for each variant that fails.</summary>
    public IReadOnlyList<string> CheckShaders(string? name = null) => Rendering.Device!.CheckShaders(name);

    public void Dispose()
    {
        if (context is null) return;
        SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(self));
        self.Free();
        GameWindow.ImageDialogue = null;
        Rendering.Detach();
        SDL_GL_DestroyContext(context);
        context = null;
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Watch(nint handle, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == 1) ((DesktopWindow)GCHandle.FromIntPtr(handle).Target!).RunHeld();
        return true;
    }

    void RunHeld()
    {
        if (inHeldFrame || !MainThread.IsCurrent || Held is not { } frame) return;
        inHeldFrame = true;
        try
        {
            ReadSize();
            frame();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        inHeldFrame = false;
    }

    /// <summary>
    /// Shows a frame while another one is still being processed, such as during loading. Events are pumped so that the system does not consider the
    /// game frozen, but they are handled in the next frame. Returns false if the player has closed the window.
    /// </summary>
    internal bool ShowIntermediateFrame(Action draw)
    {
        if (inHeldFrame) return true;
        inHeldFrame = true;
        try
        {
            SDL_PumpEvents();
            draw();
            Present();
            return !SDL_HasEvent((uint)SDL_EventType.SDL_EVENT_QUIT);
        }
        finally
        {
            inHeldFrame = false;
        }
    }

    void ReadSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        if (SDL_GetWindowDisplayScale(window) is > 0f and var scale) GameWindow.Dpi = 96f * scale;
        // A minimised window may report a size of 0. Keep the last size.
        if (width <= 0 || height <= 0 || (width == GameWindow.Width && height == GameWindow.Height)) return;
        (GameWindow.Width, GameWindow.Height) = (width, height);
        GameWindow.RaiseResized();
    }
}

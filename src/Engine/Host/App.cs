namespace Engine;

public enum PlatformKind { DesktopPlayer = 2, Editor = 7, Phone8 = 8, Phone11 = 11 }

/// <summary>The state and settings of the running program.</summary>
public static partial class App
{
    /// <summary>One to three numbers from 0 to 99, separated by dots.</summary>
    public static string Version { get; set; } = "1.0.0";
    /// <summary>The title of the window. Defaults to the name of the executable.</summary>
    public static string Title { get; set; } = AppDomain.CurrentDomain.FriendlyName;
    /// <summary>The path of the window's icon, a PNG file. If it does not exist, the system shows a default icon.</summary>
    public static string Icon { get; set; } = Path.Combine(AppContext.BaseDirectory, "icon.png");
    /// <summary>The name of the folder for settings.</summary>
    public static string Identifier { get; set; } = AppDomain.CurrentDomain.FriendlyName;
    public static int VersionCode { get; set; } = 1;
    /// <summary>The platform that the game pretends to run on. It determines which tables, folders and notices are used. A setting can change it.</summary>
    public static PlatformKind Kind { get; set; } = PlatformKind.Phone11;
    /// <summary>The maximum number of frames per second: 30 by default, 20 to save power, and 60 in test scenes. 0 for no limit.</summary>
    public static int TargetFrameRate { get; set; } = 30;
    public static int VerticalSync { get; set; }
    public static bool Focused { get; private set; } = true;
    /// <summary>Whether the window is minimised.</summary>
    public static bool Paused { get; private set; }
    public static bool QuitRequested { get; private set; }

    /// <summary>Shows a frame while another one is still being processed. Returns false if the player has closed the window.</summary>
    internal static Func<bool>? DrawIntermediateFrame { get; set; }

    /// <summary>
    /// Keeps the window responsive. Code that blocks the main thread calls this about 30 times per second. Returns false if the game is quitting, in
    /// which case the caller should stop waiting.
    /// </summary>
    public static bool KeepWaiting() => !MainThread.IsCurrent || (!QuitRequested && (DrawIntermediateFrame?.Invoke() ?? true));

    /// <summary>Ends the program after the current frame.</summary>
    public static void Quit() => QuitRequested = true;

    /// <summary>Called when the window gains or loses focus.</summary>
    internal static void SetFocus(bool focused)
    {
        if (Focused == focused) return;
        Focused = focused;
        if (!focused) InputFeed.ReleaseAll();
        Notify(nameof(Component.OnFocus), c => c.OnFocus(focused));
    }

    /// <summary>Called when the window is minimised or restored.</summary>
    internal static void SetPaused(bool paused)
    {
        if (Paused == paused) return;
        Paused = paused;
        Notify(nameof(Component.OnPause), c => c.OnPause(paused));
    }

    internal static void Notify(string method, Action<Component> callback)
    {
        foreach (var c in SceneObject.FindAll<Component>(false))
            if (!c.Destroyed && (c.Callbacks & CallbackSet.Application) != 0 && c.Enabled) Lifecycle.Guard(c, callback, method);
    }

    internal static void Reset()
    {
        Kind = PlatformKind.Phone11;
        TargetFrameRate = 30;
        VerticalSync = 0;
        Focused = true;
        Paused = QuitRequested = false;
        DrawIntermediateFrame = null;
    }
}

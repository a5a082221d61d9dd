namespace Engine;

public enum PlatformKind { DesktopPlayer = 2, Editor = 7, Phone8 = 8, Phone11 = 11 }

/// <summary>The running program.</summary>
public static partial class App
{
    /// <summary>One to three numbers from 0 to 99.</summary>
    public static string Version { get; set; } = "1.0.0";
    /// <summary>What the window is called. The program's file stands in until the game gives its names.</summary>
    public static string Title { get; set; } = AppDomain.CurrentDomain.FriendlyName;
    /// <summary>The picture of the window, a PNG file; without it the system shows one of its own.</summary>
    public static string Icon { get; set; } = Path.Combine(AppContext.BaseDirectory, "icon.png");
    /// <summary>What the folder of settings is called.</summary>
    public static string Identifier { get; set; } = AppDomain.CurrentDomain.FriendlyName;
    public static int VersionCode { get; set; } = 1;
    /// <summary>Tables, folders and notices are those of the second phone kind unless a setting says otherwise.</summary>
    public static PlatformKind Kind { get; set; } = PlatformKind.Phone11;
    /// <summary>30 normally, 20 to save power, 60 in test scenes.</summary>
    public static int TargetFrameRate { get; set; } = 30;
    public static int VerticalSync { get; set; }
    public static bool Focused { get; private set; } = true;
    /// <summary>Minimised.</summary>
    public static bool Paused { get; private set; }
    public static bool QuitAsked { get; private set; }

    /// <summary>Shows one more picture in the middle of a frame; false once the player wants to leave.</summary>
    internal static Func<bool>? StillLife { get; set; }

    /// <summary>
    /// Whoever must wait on the main thread calls this again and again, some 30 times a second, so that the window stays alive. False when
    /// waiting longer is no use.
    /// </summary>
    public static bool KeepWaiting() => !MainThread.IsCurrent || (!QuitAsked && (StillLife?.Invoke() ?? true));

    /// <summary>The program ends after this frame.</summary>
    public static void Quit() => QuitAsked = true;

    /// <summary>The window became the active one, or lost that.</summary>
    internal static void SetFocus(bool focused)
    {
        if (Focused == focused) return;
        Focused = focused;
        if (!focused) InputFeed.ReleaseAll();
        Tell(nameof(Component.OnFocus), c => c.OnFocus(focused));
    }

    /// <summary>The window was minimised or came back.</summary>
    internal static void SetPaused(bool paused)
    {
        if (Paused == paused) return;
        Paused = paused;
        Tell(nameof(Component.OnPause), c => c.OnPause(paused));
    }

    internal static void Tell(string method, Action<Component> callback)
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
        Paused = QuitAsked = false;
        StillLife = null;
    }
}

/*
 * Runs the life cycle of the debugger window. OnWake creates the root group and the button's
 * callbacks, OnStart registers the pages, OnFrame updates them, and OnDevPage draws either the
 * small button or the full window, depending on m_ShowFullWindow. The full window draws a toolbar
 * for each level of groups and then the selected page, whose errors are caught so that the rest
 * keeps working. The window's position is saved on closing, on quitting and on destruction.
 */
using Engine;

namespace KRCommon;

/// <summary>
/// The developer window. The component always exists, but is only shown if the game was started in developer mode. A small button displays the frame
/// rate and opens the full window.
/// </summary>
public partial class DebuggerManager : Component
{
    /// <summary>
    /// Position and size before scaling: OnDevPage applies m_WindowScale to everything it draws,
    /// this rectangle included.
    /// </summary>
    public static readonly Rect DefaultWindowRect = new(10f, 10f, 640f, 480f);

    /// <summary>The part of the window that stays visible when it is moved off the screen, so that it can be dragged back.</summary>
    const float Handle = 60f;
    const float SmallestSide = 100f, SmallestScale = 0.5f, LargestScale = 4f, CaptionHeight = 25f;

    public GuiSkin m_Skin = new()
    {
        TextSize = 13f, ButtonTextSize = 13f, LineHeight = 20f, Panel = new Colour(0.08f, 0.1f, 0.14f, 0.94f),
    };

    Rect m_WindowRect = DefaultWindowRect;
    float m_WindowScale = DefaultWindowScale;
    /// <summary>
    /// Created in OnWake. Registering, looking up or updating pages needs it, so none of that may
    /// happen earlier.
    /// </summary>
    DebuggerWindowGroup m_DebuggerWindowRoot = null!;
    bool m_ShowFullWindow;
    /// <summary>
    /// The caption strip, in the window's own coordinates. The huge width makes it span the caption
    /// whatever size the window has.
    /// </summary>
    readonly Rect m_DragRect = new(0f, 0f, float.MaxValue, CaptionHeight);
    public NcDrawFpsRect m_Fps = new();

    /// <summary>Pages that could not be drawn. Their errors are only logged once.</summary>
    readonly HashSet<IDebuggerWindow> failed = [];
    readonly Action<int> drawWindow;

    /// <summary>
    /// Keeps one delegate for all draws, as passing the method itself would create a new one each
    /// time. A field initializer cannot refer to an instance method, hence the constructor.
    /// </summary>
    public DebuggerManager() => drawWindow = DrawWindow;

    /// <summary>
    /// A screen height of 960 gives a scale of 1.5, so the window always has 640 units of height to
    /// lay itself out in.
    /// </summary>
    public static float DefaultWindowScale => GameWindow.Height / 640f;
    public static bool ActiveWindow => PlatformHelper.IsEnableDebugMode();
    public IDebuggerWindowGroup DebuggerWindowRoot => m_DebuggerWindowRoot;

    public Rect WindowRect
    {
        get => m_WindowRect;
        set => m_WindowRect = value;
    }

    public float WindowScale
    {
        get => m_WindowScale;
        set => m_WindowScale = value;
    }

    public override void OnWake()
    {
        InitFps();
        m_DebuggerWindowRoot = new DebuggerWindowGroup();
        if (!ActiveWindow) Enabled = false;
    }

    public override void OnStart()
    {
        if (!ActiveWindow) return;
        StartFps();
        foreach (var (path, page) in Pages)
        {
            // Caught per page, so one that fails does not keep the following pages from being
            // registered.
            try { RegisterDebuggerWindow(path, page); }
            catch (Exception e) { Log.Error($"Cannot open the debugger page {path}: {e.Message}"); }
        }
    }

    /// <summary>
    /// Adds the page to its group first and initializes it afterwards, so a page whose Initialize
    /// throws has already been added.
    /// </summary>
    public void RegisterDebuggerWindow(string path, IDebuggerWindow debuggerWindow, params object?[] args)
    {
        if (string.IsNullOrEmpty(path)) throw new ArgumentException("Path is invalid.");
        if (debuggerWindow is null) throw new ArgumentNullException(null, "Debugger window is invalid.");
        m_DebuggerWindowRoot.RegisterDebuggerWindow(path, debuggerWindow);
        debuggerWindow.Initialize(args);
    }

    public IDebuggerWindow? GetDebuggerWindow(string path) => m_DebuggerWindowRoot.GetDebuggerWindow(path);

    public override void OnFrame()
    {
        if (!ActiveWindow) return;
        UpdateFps();
        // Passes both the delta and the unscaled delta through the root group. The frame rate
        // sampler relies on the second one.
        m_DebuggerWindowRoot.OnUpdate(Clock.Delta, Clock.UnscaledDelta);
    }

    public override void OnDestroyed()
    {
        // Saved before the shutdown, while the settings page is still in use.
        SavePosition();
        m_DebuggerWindowRoot?.Shutdown();
    }

    public override void OnQuit() => SavePosition();

    public void InitFps()
    {
        m_Fps.SetTaskRunner(this);
        m_Fps.SetOnClickCallback(OnClickFpsButton);
    }

    public void StartFps() => m_Fps.Start();
    public void UpdateFps() => m_Fps.Update();

    public void DrawFps()
    {
        // Must come first, since the counts passed to the button below are read from the console
        // page.
        m_ConsoleWindow.RefreshCount();
        m_Fps.Draw(m_ConsoleWindow.WarningCount, m_ConsoleWindow.WarningColor, m_ConsoleWindow.ErrorCount, m_ConsoleWindow.ErrorColor,
            m_ConsoleWindow.FatalCount, m_ConsoleWindow.FatalColor);
    }

    /// <summary>
    /// Only sets the flag; the next OnDevPage then draws the full window instead of the button.
    /// </summary>
    public void OnClickFpsButton() => m_ShowFullWindow = true;

    public override void OnDevPage()
    {
        if (!GameStart.IsForDevelopers || !ActiveWindow) return;
        if (GameManager.gameManager == null)
        {
            DebugLogger.LogWaring("Oops, game manager is null, but still trying to draw debugger manager.");
            return;
        }
        if (GameManager.Debugger == null)
        {
            DebugLogger.LogWaring("Oops, game manager's debugger is null, but still trying to draw debugger manager.");
            return;
        }
        // Skin and matrix are shared by everything drawn through Gui, so the finally block puts
        // them back even if drawing throws.
        var (skin, matrix) = (Gui.Skin, Gui.Matrix);
        try
        {
            Gui.Skin = m_Skin;
            Gui.Matrix = Matrix4.Pose(default, Quaternion.Identity, new Vector3(m_WindowScale, m_WindowScale, 1f));
            if (m_ShowFullWindow) DrawFullWindow();
            else DrawFps();
        }
        finally
        {
            (Gui.Skin, Gui.Matrix) = (skin, matrix);
        }
    }

    void DrawFullWindow()
    {
        // At a scale of 1.5, a 1920 by 960 screen measures 1280 by 640 units. A window 640 wide
        // may then have x from -580 to 1220 and y from 0 to 615, which leaves 60 units or the
        // caption within reach.
        var shown = m_WindowRect = KeepOnScreen(m_WindowRect);
        var moved = Gui.Window(0, shown, drawWindow, "<b>DEBUGGER</b>");
        // Unless the window was dragged, keep the size that the settings page may have set while it was drawn.
        if ((moved.x, moved.y) != (shown.x, shown.y)) m_WindowRect = moved;
    }

    /// <summary>Moves the window back onto the screen, which may be smaller than when the position was saved.</summary>
    Rect KeepOnScreen(Rect rect) => rect with
    {
        x = Maths.Clamp(rect.x, Handle - rect.width, GameWindow.Width / m_WindowScale - Handle),
        y = Maths.Clamp(rect.y, 0f, GameWindow.Height / m_WindowScale - CaptionHeight),
    };

    public void DrawWindow(int windowId)
    {
        Gui.DragWindow(m_DragRect);
        DrawDebuggerWindowGroup(m_DebuggerWindowRoot);
    }

    /// <summary>
    /// Calls itself for nested groups, so each level adds a toolbar below the previous one.
    /// </summary>
    public void DrawDebuggerWindowGroup(IDebuggerWindowGroup? debuggerWindowGroup)
    {
        if (debuggerWindowGroup is null) return;
        var names = debuggerWindowGroup.GetDebuggerWindowNames().Select(static name => $"<b>{name}</b>");
        // Close exists on the root toolbar only and comes after the real names. With five names it
        // has index 5, equal to the window count, which the check below takes as the request to
        // close.
        if (debuggerWindowGroup == m_DebuggerWindowRoot) names = names.Append("<b>Close</b>");
        var pressed = Gui.Toolbar(debuggerWindowGroup.SelectedIndex, [.. names], 30f, GameWindow.Width);
        if (pressed >= debuggerWindowGroup.DebuggerWindowCount)
        {
            m_ShowFullWindow = false;
            SavePosition();
            return;
        }
        if (pressed != debuggerWindowGroup.SelectedIndex)
        {
            // The order matters: OnLeave must reach the old selection before the index changes,
            // and OnEnter the new one after it.
            debuggerWindowGroup.SelectedWindow?.OnLeave();
            debuggerWindowGroup.SelectedIndex = pressed;
            debuggerWindowGroup.SelectedWindow?.OnEnter();
        }
        if (debuggerWindowGroup.SelectedWindow is IDebuggerWindowGroup inner) DrawDebuggerWindowGroup(inner);
        if (debuggerWindowGroup.SelectedWindow is { } page) Draw(page);
    }

    void Draw(IDebuggerWindow page) => Gui.Try(page.OnDraw, e =>
    {
        // Add returns false for a page that failed before, so the log gets one entry while the red
        // label appears at every failed draw.
        if (failed.Add(page)) Log.Exception(e);
        Gui.Label($"<color=red>This page failed: {e.Message}</color>");
    });

    /// <summary>Saves the position of the window. The settings page does this too, but only while it is selected.</summary>
    void SavePosition()
    {
        if (GameStart.IsForDevelopers) m_GeneralSettingsWindow.OnUpdate(0f, 0f);
    }
}

/*
 * Update sums up frame rates, and the FPS task turns the sum into an average, a text and a colour
 * at a fixed interval. Two further tasks sample memory and CPU use, and Draw shows the numbers on
 * a button in a small window. SetTaskRunner must be called before Start, because Start runs the
 * tasks on that component. Start also creates the StringBuilder that the button needs, but only in
 * debug mode, so drawing depends on that.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Engine;
using Colour32 = KRCommon.DebuggerManager.ConsoleWindow.Colour32;

/// <summary>Measures the frame rate and logs it once a second. It also draws the small button that opens the developer window.</summary>
public sealed class NcDrawFpsRect
{
    const int WindowId = 1;
    const float SecondsBetweenLines = 1f, SecondsBetweenMemory = 3f, SecondsBetweenCpu = 1f;

    public float m_HorizontalOffsetRate = 0.75f, m_VerticalOffsetRate;
    public Vector2 m_DisplaySize = new(100f, 80f);
    public bool updateColor = true, allowDrag = true;
    public float frequency = 0.5f;
    public int nbDecimal = 1;
    /// <summary>
    /// The sum and the count cover only the current period; FPS sets both back to zero after
    /// reading them.
    /// </summary>
    float accum;
    int frames;
    Colour color = Colour.White;
    string sFPS = "";
    Colour m_ButtonTextColor = Colour.White;
    bool m_bUpdate = true;
    float m_AndroidFPS;
    float m_memoryUsed;
    double m_cpuRate;
    TaskHandle? MemoryTask, CPURateTask;
    public float m_Margin = 5f, m_MarginTop = 18f;
    bool bActive;
    Component m_CachedTaskRunner = null!;
    StringBuilder m_StringBuilder = null!;
    Action? m_OnClickCallback;
    /// <summary>
    /// Starts with a value other than the default of nbDecimal, so the first pass of FPS builds the
    /// format, "f1" for one decimal.
    /// </summary>
    int __nbDecimal = 2;
    string __fpsFormat = "f2";
    float __fps;

    /// <summary>
    /// Null until the window is dragged. Until then the position is worked out from the screen size
    /// in each Draw and follows a resize.
    /// </summary>
    Rect? place;
    /// <summary>The button's text, which is only updated when one of its numbers has changed.</summary>
    string buttonText = "";
    (float, float, double) shown;
    /// <summary>
    /// Kept in a field so that Draw does not allocate a new delegate on each call.
    /// </summary>
    readonly Action<int> drawWindow;

    public NcDrawFpsRect() => drawWindow = DoMyWindow;

    public static NcDrawFpsRect? Instance { get; private set; }
    static NcDrawFpsRect() => GameStatics.EndWithGame(static () => Instance = null);

    /// <summary>The frame rate of the last period, as text.</summary>
    public string Text => sFPS;
    public Colour Color => color;

    public void SetTaskRunner(Component runner) => m_CachedTaskRunner = runner;
    public void SetOnClickCallback(Action onClickCallback) => m_OnClickCallback = onClickCallback;

    public void Start()
    {
        Instance = this;
        if (!PlatformHelper.IsEnableDebugMode()) return;
        m_StringBuilder = new StringBuilder();
        m_AndroidFPS = Clock.Now + SecondsBetweenLines;
        m_bUpdate = true;
        m_CachedTaskRunner.StartTask(FPS());
        // This call toggles. As bActive is false at first, it switches the sampling on.
        if (GameStart.IsForDevelopers) ChangeMemeoryCPUState();
    }

    /// <summary>Frames in which game time is paused are not counted.</summary>
    public void Update()
    {
        if (!m_bUpdate || Clock.Delta <= 0f) return;
        // The delta contains the game speed, and the scale takes it out again: at double speed and
        // 60 real frames a second, the delta is 1/30 and 2 / (1/30) gives 60.
        accum += Clock.Scale / Clock.Delta;
        frames++;
    }

    public IEnumerator FPS()
    {
        while (true)
        {
            // If no frame was counted, for example during a pause, the last rate stays. Dividing
            // would give NaN.
            if (frames > 0) __fps = accum / frames;
            if (nbDecimal != __nbDecimal)
            {
                __nbDecimal = nbDecimal;
                // The clamp keeps the format string valid: -1 becomes "f0" and 12 becomes "f10".
                __fpsFormat = "f" + Math.Clamp(nbDecimal, 0, 10).ToString(CultureInfo.InvariantCulture);
            }
            sFPS = __fps.ToString(__fpsFormat, CultureInfo.InvariantCulture);
            // Exactly 30 is still green, while exactly 10 is already red.
            color = __fps >= 30f ? Colour.Green : __fps > 10f ? Colour.Yellow : Colour.Red;
            accum = 0f;
            frames = 0;
            // The task runs every half second by default, so only about every second pass writes a
            // line.
            if (m_AndroidFPS <= Clock.Now)
            {
                Log.Info("CTCFPS:" + sFPS);
                m_AndroidFPS = Clock.Now + SecondsBetweenLines;
            }
            yield return Wait.Seconds(frequency);
        }
    }

    public IEnumerator Memory()
    {
        while (true)
        {
            m_memoryUsed = PlatformHelper.Instance().GetPURSS();
            yield return Wait.Seconds(SecondsBetweenMemory);
        }
    }

    public IEnumerator CPURate()
    {
        while (true)
        {
            m_cpuRate = PlatformHelper.Instance().GetProcessCpuRate();
            yield return Wait.Seconds(SecondsBetweenCpu);
        }
    }

    /// <summary>
    /// Stops only the counting. The FPS task runs on and keeps showing and logging the last rate.
    /// </summary>
    public void ChangeShowHideState() => m_bUpdate = !m_bUpdate;

    public void ChangeMemeoryCPUState()
    {
        bActive = !bActive;
        // Both tasks are stopped before new ones start, so repeated toggling cannot leave two
        // samplers of the same kind running.
        m_CachedTaskRunner.StopTask(MemoryTask);
        m_CachedTaskRunner.StopTask(CPURateTask);
        MemoryTask = CPURateTask = null;
        if (!bActive) return;
        MemoryTask = m_CachedTaskRunner.StartTask(Memory());
        CPURateTask = m_CachedTaskRunner.StartTask(CPURate());
    }

    /// <summary>Draws the button. Its colour is that of the most serious message in the log.</summary>
    public void Draw(int wraningCount, Colour32 waringColor, int errorCount, Colour32 errorColor, int fatalCount, Colour32 fatalColor)
    {
        m_ButtonTextColor = fatalCount > 0 ? fatalColor.ToColour() : errorCount > 0 ? errorColor.ToColour() : wraningCount > 0 ? waringColor.ToColour() : Colour.White;
        var (width, height) = Gui.ScreenSize;
        var rect = place ?? new Rect(width * m_HorizontalOffsetRate, height * m_VerticalOffsetRate, m_DisplaySize.x, m_DisplaySize.y);
        // The inner maximum keeps the upper limit from going below zero when the window is wider
        // than the screen; the window then sits at 0.
        rect.x = Maths.Clamp(rect.x, 0f, MathF.Max(0f, width - rect.width));
        rect.y = Maths.Clamp(rect.y, 0f, MathF.Max(0f, height - rect.height));
        var moved = Gui.Window(WindowId, rect, drawWindow, "");
        if (moved.x != rect.x || moved.y != rect.y) place = moved;
    }

    public void DoMyWindow(int windowID)
    {
        // With the default size and margins the button is 100 - 2 * 5 = 90 wide and 80 - 5 - 18 =
        // 57 high. The larger top margin leaves a strip free above the button.
        float width = m_DisplaySize.x - 2f * m_Margin, height = m_DisplaySize.y - m_Margin - m_MarginTop;
        Gui.BeginArea(new Rect(m_Margin, m_MarginTop, width, height));
        // The length check covers the first drawing: if all three numbers are still zero, they
        // equal the default of the tuple and the text would stay empty.
        if (shown != (__fps, m_memoryUsed, m_cpuRate) || buttonText.Length == 0)
        {
            shown = (__fps, m_memoryUsed, m_cpuRate);
            m_StringBuilder.Clear().Append(__fps.ToString(__fpsFormat, CultureInfo.InvariantCulture)).Append(" FPS");
            m_StringBuilder.Append(CultureInfo.InvariantCulture, $"\nM: {m_memoryUsed}\nCPU: {m_cpuRate}");
            buttonText = m_StringBuilder.ToString();
        }
        var skin = Gui.Skin!;
        // The skin is shared with other controls, so its text colour is saved here and put back
        // after the button.
        var ink = skin.ButtonText;
        skin.ButtonText = m_ButtonTextColor;
        var clicked = Gui.Button(buttonText, width, height);
        skin.ButtonText = ink;
        Gui.EndArea();
        if (allowDrag) Gui.DragWindow();
        // Called last, when the area is closed and the skin is restored, so the callback cannot
        // disturb either.
        if (clicked) m_OnClickCallback?.Invoke();
    }
}

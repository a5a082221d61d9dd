/*
 * Links the game with the phone in both directions. AndroidHelper sends calls out through
 * PhoneCalls and turns the back key into closing a window or leaving. AndroidCallback and
 * IOSCallbackHelper take messages in: SDK results go to KRSDKLibs, memory warnings through
 * AndroidCallback.Warn to GameManager. AndroidHelper and AndroidCallback each keep a single
 * instance that survives changes of scene. IOSReplayKit only gives fixed answers, apart from its
 * IsOpen switch.
 */
using System.Globalization;
using Engine;
using GCGame.Table;

/// <summary>Calls into the game's own class on the phone, and the back key. Its object outlives every scene.</summary>
public class AndroidHelper : Component
{
    public const string PLATFORM_CLASS = "com.tarvolin.holta.PlatformHelper";

    static AndroidHelper? m_instance;
    /// <summary>
    /// Gives null unless Lives accepts the stored object, so callers need to check for null only.
    /// </summary>
    public static AndroidHelper? Instance => m_instance.Lives(out var helper) ? helper : null;

    public override void OnWake()
    {
        // A second copy destroys its own object and must return before the assignment below, or
        // the field would point to the copy being destroyed.
        if (m_instance != null)
        {
            Destroy(Object);
            return;
        }
        m_instance = this;
        Object.Survive();
    }

    public static void doSdk(string functionName, string json) => PhoneCalls.Static(PLATFORM_CLASS, functionName, json);
    public static void onFuncCall(string func, params object[] args) => PhoneCalls.Static(PLATFORM_CLASS, func, args);
    public static T? platformHelper<T>(string func) => PhoneCalls.Static<T>(PLATFORM_CLASS, func);
    public static T? platformHelper<T>(string func, string json) => PhoneCalls.Static<T>(PLATFORM_CLASS, func, json);
    public static T? platformHelperForString<T>(string func, params object[] args) => PhoneCalls.Static<T>(PLATFORM_CLASS, func, args);

    public override void OnFrame()
    {
        if (InputState.KeyPressed(Keys.Escape)) GoBack();
    }

    /// <summary>Closes what lies on top, else asks to leave the game.</summary>
    void GoBack()
    {
        // Until the SDK is ready, the phone's class gets the key and no window is touched. After
        // that the order matters: each step runs only if the one before it closed nothing, and
        // Exit comes last.
        if (!SDKCallback.Instance().IsInitSuccess()) onFuncCall("processKeyDown");
        else if (!CloseLoginWindows() && !CloseTopWindow()) SDKCallback.Instance().Exit();
    }

    /// <summary>
    /// Without a GameManager this is 0, the same number for which CloseLoginWindows acts.
    /// </summary>
    static int RunningScene => GameManager.gameManager != null ? GameManager.gameManager.RunningScene : 0;

    static bool CloseLoginWindows()
    {
        if (RunningScene != 0 || !UIManager.Instance.Lives(out var windows)) return false;
        var isAnyClosed = false;
        // One press closes both windows if both are open.
        foreach (var window in (UIPathData[])[UIInfo.ServerChooseListUI, UIInfo.UpdateNotice])
        {
            if (!windows.IsUIShow(window)) continue;
            UIManager.CloseUI(window);
            isAnyClosed = true;
        }
        return isAnyClosed;
    }

    static bool CloseTopWindow()
    {
        // A scene without a table row and one whose KeyCode is 0 are treated alike: nothing closes
        // here, and GoBack goes on to Exit.
        if (TableManager.GetSceneInfoByID(RunningScene, 0) is not { KeyCode: not 0 } || !UIManager.Instance.Lives(out var windows)) return false;
        // One press takes one layer, tips before menus before pop-ups. With a tip over a pop-up,
        // the first press closes the tip and the second the pop-up.
        if (windows.IsTipsUIShow()) return CloseActive(windows, UIPathData.UIType.TYPE_TIP);
        if (windows.IsMenuPopUIShow()) return CloseActive(windows, UIPathData.UIType.TYPE_MENUPOP);
        if (!windows.IsPopUIShow()) return false;
        windows.HandleLayerFunction(LayerFunctionType.CloseAllUI, UIPathData.UIType.TYPE_MESSAGE, UIPathData.UIType.TYPE_MENUPOP, UIPathData.UIType.TYPE_TIP,
            UIPathData.UIType.TYPE_MESSAGE, UIPathData.UIType.TYPE_POP);
        return true;
    }

    static bool CloseActive(UIManager windows, UIPathData.UIType layer)
    {
        if (windows.GetUIPathDataByLayer(layer) is { } window) UIManager.CloseUI(window);
        // True even if the layer names no window: the press counts as used, so it can't end in
        // Exit.
        return true;
    }
}

/// <summary>Receives what the phone tells the game.</summary>
public class AndroidCallback : Component
{
    /// <summary>
    /// Android's own levels for onTrimMemory. They arrive from the system as numbers, so the values
    /// must stay as they are.
    /// </summary>
    public const int TRIM_MEMORY_RUNNING_MODERATE = 5, TRIM_MEMORY_RUNNING_LOW = 10, TRIM_MEMORY_RUNNING_CRITICAL = 15, TRIM_MEMORY_UI_HIDDEN = 20,
        TRIM_MEMORY_BACKGROUND = 40, TRIM_MEMORY_MODERATE = 60, TRIM_MEMORY_COMPLETE = 80;

    static AndroidCallback? m_instance;
    public static AndroidCallback? Instance => m_instance.Lives(out var callback) ? callback : null;

    public override void OnWake()
    {
        if (m_instance != null)
        {
            Destroy(Object);
            return;
        }
        m_instance = this;
        Object.Survive();
    }

    public void RecvMsgResult(string msg) => KRSDKLibs.RecvResult(msg);
    /// <summary>
    /// This warning's text is not read; it is passed on as the highest level, 80.
    /// </summary>
    public void OnLowMemory(string param) => Warn(TRIM_MEMORY_COMPLETE);
    public void OnTrimMemory(string param) => Warn(param);
    public void CollectorCallbackResult(string str) => Log.Info("CollectorCallbackResult:" + str);

    static void Warn(int level)
    {
        if (GameManager.gameManager != null) GameManager.gameManager.OnLowMemoryWarning(level);
    }

    internal static void Warn(string level)
    {
        // The text "15" becomes level 15; text that is no whole number is dropped without a log
        // entry.
        if (int.TryParse(level, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)) Warn(number);
    }
}

/// <summary>The same for the other kind of phone.</summary>
public class IOSCallbackHelper : Component
{
    public override void OnWake() => Object.Survive();
    public void RecvMsgResult(string msg) => KRSDKLibs.RecvResult(msg);
    public void OnIOSLowMemoryWarning(string levelInfo) => AndroidCallback.Warn(levelInfo);
}

/// <summary>Recording of the screen, which this platform does not offer.</summary>
public class IOSReplayKit
{
    public static bool IsOpen { get; set; } = true;
    public static bool APIAvailable => false;
    public static bool isRecording => false;
    public static bool recordingAvailable => false;
    public static void StartRecording() { }
    public static bool StopRecording() => false;
    public static bool Preview() => true;
    public static bool Discard() => true;
}

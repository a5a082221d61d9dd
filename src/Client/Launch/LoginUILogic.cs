/*
 * Drives the launch as a chain of coroutines and callbacks. On the first start, OnWake sets up the
 * platform, whose callbacks lead to the server list. The list leads to the version check, and a
 * matching version leads through BeginInitGame to the resource check. When the login scene loads
 * again, OnWake skips the setup and enters the chain at the server list or the version check.
 * Static fields carry state between these scenes, and Forget resets them when the game ends.
 */
using System.Collections;
using Engine;
using GCGame;
using GCGame.Table;
using KRCommon;
using WidgetKit;
using static UserBehaviorDefine;

/// <summary>
/// Runs the launch up to the login screen. This includes the account platform, the server list, version checks, updates, bundles, tables and scripts.
/// Each login scene contains one instance.
/// </summary>
public partial class LoginUILogic : Component
{
    /// <summary>The window that opens when everything has been loaded.</summary>
    public enum LoginSelect : byte { UserNameAndPassword = 0, StartLogin = 1, ReLogin = 2, RoleChoose = 3, RoleCreate = 4 }

    public delegate void WWWLoadFileCallBack(string path, string listText, bool overWrite);

    const int NeverSleep = -1;
    const float SplashSeconds = 0.05f;

    // The following fields are kept when the player returns to the login scene.
    /// <summary>The number of preview scenes that stay loaded, which depends on the graphics quality.</summary>
    public static int maxLoadRoleSceneCount = 4;
    /// <summary>
    /// Read by the handler of the character list too, which leaves opening character selection to
    /// the login scene if this is RoleChoose.
    /// </summary>
    public static LoginSelect LoginSelectType = LoginSelect.StartLogin;
    public static bool BHasShowUpdateNotice;
    static bool m_bHasCopyTableAndLuaBundle;
    /// <summary>
    /// True only while the first instance since the start of the game is the latest. OnWake derives
    /// it from the count below.
    /// </summary>
    static bool m_bFirstEnterGame = true;
    static int m_CreateInstanceCount;
    /// <summary>
    /// May still refer to a component that is no longer alive, so read it through Instance, which
    /// returns null in that case.
    /// </summary>
    static LoginUILogic? m_instance;

    public SceneObject? m_CameraUI, m_LoadingLogin;
    public UpdateLoadingBar? m_UpdateLoadingBar;

    public static LoginUILogic? Instance() => m_instance.Lives(out var login) ? login : null;

    /// <summary>
    /// Runs once, before the class is first used, so Forget is registered a single time however
    /// many login scenes are loaded.
    /// </summary>
    static LoginUILogic() => GameStatics.EndWithGame(Forget);

    /// <summary>
    /// Repeats the initial values of the static fields above. A new static field that changes at
    /// run time needs a line here, or its value carries over into the next game.
    /// </summary>
    static void Forget()
    {
        maxLoadRoleSceneCount = 4;
        LoginSelectType = LoginSelect.StartLogin;
        BHasShowUpdateNotice = m_bHasCopyTableAndLuaBundle = false;
        m_bFirstEnterGame = true;
        m_CreateInstanceCount = 0;
        m_instance = null;
    }

    /// <summary>
    /// The first instance sets up the application and waits for the platform. Later ones request a
    /// new server list or, for a scan login, go directly to the version check.
    /// </summary>
    [DontAddProfilerSampling]
    public override void OnWake()
    {
        m_instance = this;
        // Lets the next valid server list start the version check again instead of only refreshing
        // a window.
        repeatingServerListState = 0;
        ProfilerWrapper.SetMainThread(Thread.CurrentThread);
        // The count is raised before the comparison: the first instance gets 1 and true, the
        // second gets 2 and false.
        m_bFirstEnterGame = ++m_CreateInstanceCount == 1;
        if (GameManager.gameManager != null) GameManager.gameManager.ClientNetType = GlobalDefine.ClientNetConnectType.OnLine;
        if (m_bFirstEnterGame) StartApplication();
        else if (Utils.IsScanLogin()) StartCheckAppVersion();
        else SDKGetServerList();
    }

    static void StartApplication()
    {
        var platform = SDKCallback.Instance();
        platform.Init();
        platform.gameEvent(EnumIndex.AppStart);
        // The flag is still set here because BeginInitGame clears it later. Clearing it earlier
        // would suppress this event.
        if (PlayerPreferenceData.IsAppFirstRun) platform.gameEvent(EnumIndex.AppFistRun);
        platform.gameEvent(EnumIndex.InitGameConfig);
        App.VerticalSync = 0;
        GameWindow.Rotations = ScreenRotations.Landscape;
        GameWindow.SleepTimeout = NeverSleep;
        App.TargetFrameRate = 30;
        RemotePushNotification.Register();
    }

    public override void OnDestroyed()
    {
        // If the next login scene has already woken, the field refers to its instance and must not
        // be cleared by the old one.
        if (ReferenceEquals(m_instance, this)) m_instance = null;
        foreach (var bundle in roleChooseSceneBundles)
            if (bundle != null) bundle.Close(false);
        roleChooseSceneBundles.Clear();
    }

    public override void OnFrame()
    {
        WatchUpdate();
        RemotePushNotification.CheckDeviceToken();
    }

    /// <summary>Called when the platform's initialisation has succeeded or failed. The result is handled after the splash screen.</summary>
    public void SplashScreen() => CallLater(nameof(SplashScreenEnd), SplashSeconds);
    /// <summary>
    /// SplashScreen schedules this by its name, so it has to remain callable without arguments.
    /// </summary>
    public void SplashScreenEnd() => SDKCallback.Instance().SplashScreenEnd();
    public void SDKInitSucc() => ShowNotice(false);

    public void SDKGetHost() => StartTask(RequestServerList());

    /// <summary>
    /// If servers are already known, this goes straight to the version check, with the same bar
    /// position and tip that GetServerList sets. Otherwise it asks the platform for the host and
    /// ends, and GetServerList continues the launch.
    /// </summary>
    IEnumerator RequestServerList()
    {
        SetProgress(0.4f);
        SetState(20);
        if (LoginData.serverListData.Count == 0)
        {
            SDKGetServerList();
            yield break;
        }
        SetProgress(0.5f);
        SetState(23);
        yield return BeginCheckAppVersion();
    }

    /// <summary>
    /// The old servers are removed before the request, so that none of them remain if it fails.
    /// </summary>
    public void SDKGetServerList()
    {
        ClearServerLists();
        SDKCallback.Instance().GetHost();
    }

    public void StartCheckAppVersion() => StartTask(BeginCheckAppVersion());

    /// <summary>
    /// The outcome does not come back through the coroutine but through OnCheckAppVersionFinish.
    /// </summary>
    IEnumerator BeginCheckAppVersion()
    {
        yield return AppVersionChecker.CheckAppVersion(OnCheckAppVersionFinish);
    }

    public void OnCheckAppVersionFinish(bool result)
    {
        SDKCallback.Instance().gameEvent(result ? EnumIndex.AppVersionIsSame : EnumIndex.UpdateApp);
        if (result) StartTask(BeginInitGame());
        else AppVersionIsNotMatch();
    }

    IEnumerator BeginInitGame()
    {
        // The default settings are applied once per installation. The stored flag then keeps later
        // launches from overwriting the player's own settings.
        if (PlayerPreferenceData.IsAppFirstRun)
        {
            PlayerPreferenceData.IsAppFirstRun = false;
            UserConfigData.SetSystemDefault();
        }
        m_CameraUI.SetShown(true);
        ShowLoadingBar(true);
        // The server list phase has left the bar at 0.5, and the resource check starts counting
        // from 0.
        SetProgress(0f);
        SetState("");
        BeginCheckRes();
        yield return Wait.Frame;
    }

    internal void ShowLoadingBar(bool shown)
    {
        m_UpdateLoadingBar.SetShown(shown);
    }

    /// <summary>
    /// The bar is optional. Without one, progress and texts are dropped and the launch continues.
    /// </summary>
    void SetProgress(float value)
    {
        if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.SetLoadingPrecent(value);
    }

    void SetState(int tip) => SetState(UpdateTips.GetTipByID(tip));

    void SetState(string? text)
    {
        if (m_UpdateLoadingBar != null) m_UpdateLoadingBar.SetStateString(text);
    }

    /// <summary>Called when the characters on the chosen server are known.</summary>
    public void EnterAccount()
    {
        // Without the test account, nothing happens at this point.
        if (LoginData.m_bEnableTestAccount) LoginData.Ret_Login(0);
    }

    public void SdkTokenLogin() => StartTask(LoginMessage.ShowSdkTokenLoginMessageBox());
}

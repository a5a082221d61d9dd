using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>Calls into the game's own class on the phone, and the back key. Its object outlives every scene.</summary>
public class AndroidHelper : Component
{
    public const string PLATFORM_CLASS = "com.tarvolin.holta.PlatformHelper";

    static AndroidHelper? m_instance;
    public static AndroidHelper? Instance => m_instance.Lives(out var helper) ? helper : null;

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

    public static void doSdk(string functionName, string json) => PhoneCalls.Static(PLATFORM_CLASS, functionName, json);
    public static void onFuncCall(string func, params object[] args) => PhoneCalls.Static(PLATFORM_CLASS, func, args);
    public static T? platformHelper<T>(string func) => PhoneCalls.Static<T>(PLATFORM_CLASS, func);
    public static T? platformHelper<T>(string func, string json) => PhoneCalls.Static<T>(PLATFORM_CLASS, func, json);
    public static T? platformHelperForString<T>(string func, params object[] args) => PhoneCalls.Static<T>(PLATFORM_CLASS, func, args);

    public override void OnFrame()
    {
        if (InputState.KeyPressed(Keys.Escape) && UIManager.MayGoBack) GoBack();
    }

    /// <summary>Closes what lies on top, else asks to leave the game.</summary>
    void GoBack()
    {
        if (!SDKCallback.Instance().IsInitSuccess()) onFuncCall("processKeyDown");
        else if (!SkipStory() && !LeaveTalk() && !IsHidden && !CloseLoginWindows() && !LeaveRoles() && !CloseTopWindow()) SDKCallback.Instance().Exit();
    }

    /// <summary>A story has the screen: nobody would see what closes, nor the question.</summary>
    static bool IsHidden => UIManager.Instance.Lives(out var windows) && windows.IsHideLayer(UIPathData.UIType.TYPE_MESSAGE);

    static int RunningScene => GameManager.gameManager != null ? GameManager.gameManager.RunningScene : 0;

    static bool SkipStory()
    {
        if (UIManager.Instance == null || !UIManager.Instance.IsUIShow(UIInfo.CutSceneSkip) || !DramaAnimManager.Instance.Lives(out var stories)) return false;
        stories.Skip();
        return true;
    }

    /// <summary>What is said ends as it does with its own button. Until then no question could be seen.</summary>
    static bool LeaveTalk()
    {
        if (StoryGuideLogic.Instance.Lives(out var words)) words.OnClick();
        else if (StoryDialogLogic.Instance().Lives(out var story)) story.ClickSkipHandler();
        else if (UIManager.Instance.Lives(out var windows) && windows.IsUIShow(UIInfo.MissionInfoController)) UIManager.CloseUI(UIInfo.MissionInfoController);
        else return false;
        return true;
    }

    static bool CloseLoginWindows()
    {
        if (RunningScene != 0 || !UIManager.Instance.Lives(out var windows)) return false;
        var isAnyClosed = false;
        foreach (var window in (UIPathData[])[UIInfo.ServerChooseListUI, UIInfo.UpdateNotice])
        {
            if (!windows.IsUIShow(window)) continue;
            UIManager.CloseUI(window);
            isAnyClosed = true;
        }
        return isAnyClosed;
    }

    /// <summary>The windows of the heroes have a way back, until a hero is on the way into the world.</summary>
    static bool LeaveRoles()
    {
        Action? leave = RoleSkillPreviewController.Instance().Lives(out var trial) ? trial.OnBackToRoleCreate
            : RoleCreateController.Instance().Lives(out var creation) ? creation.OnCloseClick
            : RoleChooseController.Instance().Lives(out var choice) ? choice.OnBackClick : null;
        if (RunningScene != 0 || leave is null) return false;
        if (!LoginMessage.isWaiting) leave();
        return true;
    }

    static bool CloseTopWindow()
    {
        if (TableManager.GetSceneInfoByID(RunningScene, 0) is not { KeyCode: not 0 } || !UIManager.Instance.Lives(out var windows)) return false;
        if (Array.Find(UIManager.overWindows, windows.IsUIShow) is { } top)
        {
            // What was typed so far doesn't count.
            if (top == UIInfo.NumPad && windows.GetUILogic<NumPadManager>(top).Lives(out var pad)) pad.OnCancelBtnClick();
            else UIManager.CloseUI(top);
            return true;
        }
        if (windows.IsTipsUIShow()) return CloseActive(windows, UIPathData.UIType.TYPE_TIP);
        if (windows.IsMenuPopUIShow()) return CloseActive(windows, UIPathData.UIType.TYPE_MENUPOP);
        if (!windows.IsPopUIShow()) return CloseChat(windows) || CloseMenu();
        windows.HandleLayerFunction(LayerFunctionType.CloseAllUI, UIPathData.UIType.TYPE_MESSAGE, UIPathData.UIType.TYPE_MENUPOP, UIPathData.UIType.TYPE_TIP,
            UIPathData.UIType.TYPE_MESSAGE, UIPathData.UIType.TYPE_POP);
        return true;
    }

    /// <summary>Chat belongs to the main screen, but it was opened like a window.</summary>
    static bool CloseChat(UIManager windows)
    {
        if (!windows.IsUIShow(UIInfo.ChatInfoRoot)) return false;
        UIManager.CloseUI(UIInfo.ChatInfoRoot);
        return true;
    }

    /// <summary>The menu behind the portrait is no window, but it took the main screen's place.</summary>
    static bool CloseMenu()
    {
        if (!PlayerFrameLogic.Instance().Lives(out var portrait) || !portrait.IsHidePlayerHead) return false;
        portrait.HandleCloseUI();
        return true;
    }

    static bool CloseActive(UIManager windows, UIPathData.UIType layer)
    {
        if (windows.GetUIPathDataByLayer(layer) is { } window) UIManager.CloseUI(window);
        return true;
    }
}

using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>Calls methods of the game's Java class on the phone, and handles the back key. Its scene object survives scene changes.</summary>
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

    /// <summary>Closes the topmost window, or asks whether to quit the game if none is open.</summary>
    void GoBack()
    {
        if (!SDKCallback.Instance().IsInitSuccess()) onFuncCall("processKeyDown");
        else if (!SkipStory() && !LeaveTalk() && !IsHidden && !CloseLoginWindows() && !LeaveRoles() && !CloseTopWindow()) SDKCallback.Instance().Exit();
    }

    /// <summary>Whether a cutscene hides the windows. The back key then does nothing, because the player would not see the result.</summary>
    static bool IsHidden => UIManager.Instance.Lives(out var windows) && windows.IsHideLayer(UIPathData.UIType.TYPE_MESSAGE);

    static int RunningScene => GameManager.gameManager != null ? GameManager.gameManager.RunningScene : 0;

    static bool SkipStory()
    {
        if (UIManager.Instance == null || !UIManager.Instance.IsUIShow(UIInfo.CutSceneSkip) || !DramaAnimManager.Instance.Lives(out var stories)) return false;
        stories.Skip();
        return true;
    }

    /// <summary>Continues or ends an open dialogue, as its own button would. Otherwise, the quit prompt would open unseen behind it.</summary>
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

    /// <summary>Goes back one step in the character windows, unless a character is already entering the world.</summary>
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
        if (Array.Find(UIManager.overlayWindows, windows.IsUIShow) is { } top)
        {
            // Cancel the number pad so that the typed number is not applied.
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

    /// <summary>Closes the chat. It belongs to the main screen, but players open and close it like a window.</summary>
    static bool CloseChat(UIManager windows)
    {
        if (!windows.IsUIShow(UIInfo.ChatInfoRoot)) return false;
        UIManager.CloseUI(UIInfo.ChatInfoRoot);
        return true;
    }

    /// <summary>Closes the menu that the player's portrait opens. It is not a window, but it replaces the main screen.</summary>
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

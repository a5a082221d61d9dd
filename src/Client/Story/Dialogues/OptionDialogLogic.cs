/*
 * Shows an NPC's question with two answers and follows the player's choices from page to page.
 * ShowOptionDialogUI opens the window and passes the dialogue ID through to the callback, which
 * finds the window by the static instance set in OnWake. DoShowOptionDialog clears the old
 * content, then loads the dialogue row and its first page. Each answer either leads to another
 * page or ends the dialogue, which runs the action through OptionDataManager and closes the
 * window.
 */
using Engine;
using GCGame.Table;
using WidgetKit;
using static UIEventDefaultHandler;

/// <summary>A dialogue in which an NPC asks a question that has two answers.</summary>
public class OptionDialogLogic : Component
{
    static OptionDialogLogic? m_instance;

    public TextureWidget? m_NPCHead;
    public Label? m_NPCTalk, m_NPCName, m_Button1Text, m_Button2Text;
    public SceneObject? m_Button1, m_Button2;
    Tab_NPCDialogNew? m_NpcDialogInfo;
    /// <summary>
    /// The current page, or -1 for none. It changes with the answers, while m_NpcDialogInfo stays
    /// on the row that opened the dialogue and supplies the event type at the end.
    /// </summary>
    int m_curOptionDialogId = -1;

    static OptionDialogLogic() => GameStatics.EndWithGame(static () => m_instance = null);

    public static OptionDialogLogic? Instance => m_instance.Lives(out var window) ? window : null;

    Tab_NPCOptionDialogNew? Page => m_curOptionDialogId != -1 ? TableManager.GetNPCOptionDialogNewByID(m_curOptionDialogId, 0) : null;

    public static void ShowOptionDialogUI(int nDialogId) => UIManager.ShowUI(UIInfo.OptionDialogRoot, OnShowOptionDialog, nDialogId);

    public static void OnShowOptionDialog(bool bSuccess, object? param)
    {
        if (!bSuccess) DebugLogger.LogError("load OptionDialog fail");
        else if (Instance.Lives(out var window) && param is int dialogue) window.DoShowOptionDialog(dialogue);
    }

    public override void OnWake() => m_instance = this;

    public override void OnDestroyed()
    {
        // Another window may have taken over the reference by now, and it must not be cleared.
        if (ReferenceEquals(m_instance, this)) m_instance = null;
    }

    public override void OnEnabled() => RegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI, UIInfo.OptionDialogRoot);
    public override void OnDisabled() => UnRegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI, UIInfo.OptionDialogRoot);

    public void DoShowOptionDialog(int nDialogId)
    {
        CleanUp();
        if (TableManager.GetNPCDialogNewByID(nDialogId, 0) is not { } row) return;
        m_NpcDialogInfo = row;
        m_curOptionDialogId = row.OptionDialogId;
        RefreshNPC();
        RefreshButtons();
    }

    void CleanUp()
    {
        (m_NpcDialogInfo, m_curOptionDialogId) = (null, -1);
        m_NPCHead.SetShown(false);
        foreach (var label in (ReadOnlySpan<Label?>)[m_NPCName, m_NPCTalk, m_Button1Text, m_Button2Text]) label.SetText("");
        ShowButtons(false);
    }

    /// <summary>
    /// Without a current character in NPCDialogManager, neither the speaker nor the question text
    /// is updated.
    /// </summary>
    void RefreshNPC()
    {
        if (NPCDialogManager.Instance.CareCha == null) return;
        NPCDialogManager.ShowSpeaker(m_NPCName, m_NPCHead, "Texture/MissionRole/");
        if (Page is { } page) m_NPCTalk.SetText(StrDictionary.GetClientString_WithNameSex(page.CenterText));
    }

    void RefreshButtons()
    {
        ShowButtons(true);
        if (Page is not { } page) return;
        m_Button1Text.SetText(page.Option1Text);
        m_Button2Text.SetText(page.Option2Text);
    }

    void ShowButtons(bool areShown)
    {
        m_Button1.SetShown(areShown);
        m_Button2.SetShown(areShown);
    }

    public void OnButton1(object? obj) => Answer(1, Page?.Option1NextDialog);
    public void OnButton2(object? obj) => Answer(2, Page?.Option2NextDialog);

    /// <summary>
    /// The next page is null if there is no current page, and the click is then ignored. If answer
    /// 2 leads to page 12, page 12 is shown; if it leads to -1, the dialogue ends and the event
    /// runs with option 2.
    /// </summary>
    void Answer(int option, short? next)
    {
        if (next is not { } page) return;
        if (page == -1)
        {
            OnProcessEvent(option);
            return;
        }
        m_curOptionDialogId = page;
        RefreshButtons();
        RefreshNPC();
    }

    public void OnProcessEvent(int OptionIndex)
    {
        if (m_NpcDialogInfo is not { } row) return;
        // The option is the one chosen on the last page; answers on earlier pages are not passed
        // on.
        OptionDataManager.Instance.OnExecute((OptionData.DialogEventType)row.OptionDialogType, OptionIndex);
        OnCloseClick();
    }

    public void OnCloseClick()
    {
        UIManager.CloseUI(UIInfo.OptionDialogRoot);
        if (MainCameraControl.Instance().Lives(out var camera) && camera.IsCameraZoomIn) camera.SetCameraZoomin(false);
    }

    public void HandleCloseUI() => OnCloseClick();
    public void DoRecover() { }
    public void OnRecoverOk() { }
}

/*
 * Runs the team window: its two pages, the page number of the requests, the buttons for the team
 * and the closing of the invite list. The team itself is kept in ClientGroupManager, which calls
 * back into this window to switch pages and bottom buttons when a team starts or ends. Buttons
 * that concern the team send a request to the server and do not edit the member list. The window's
 * own state is little more than two locks, one for the animation and one that limits how often the
 * team can be called together.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The team window, with the team's members and the requests to join.</summary>
public class MenuGroupLogic : Component
{
    const int CaptainsOnly = 4935, NobodyToCall = 4970, NotSoOften = 4953, Title = 5149, NotOpen = 4974, InviteLeaves = 2;
    const float CallPause = 2f;

    static MenuGroupLogic? instance;

    public GridLayout? m_GroupInfoGrid, m_GroupMsgListGrid;
    public SceneObject? m_GroupInfoPanel, m_GroupMsgListPanel, m_GroupMsgMark, m_InGroupBottom, m_OtherBottom, m_AutoAcceptCheckMark, m_GroupInvite;
    public SceneObject? m_Invite1, m_Invite2, m_Invite3, m_ChooseGroupInfo, m_ChooseGroupMsg, m_Self, m_NoMsg;
    public Label? m_GroupMsgListButtonLabel, m_PageText, m_TransLabel, m_SelfName, m_SelfLevel, m_SelfProfession;
    public TweenPlayer? playTween;
    public EngineObject? m_TopBarPrefab;
    TopBarLogic? m_TopBar;
    /// <summary>
    /// TweenLock is true while the invite list is leaving. bHasClick is true during the pause after
    /// a call.
    /// </summary>
    bool TweenLock, bHasClick;

    public static MenuGroupLogic? Instance => instance.Lives(out var window) ? window : null;
    static ClientGroupManager Team => ClientGroupManager.Instance;

    public override void OnWake() => instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(instance, this)) instance = null;
    }

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
    }

    /// <summary>
    /// Each opening starts on the members' page. The check mark is read from the manager, since the
    /// setting is kept there and not in the window.
    /// </summary>
    public override void OnEnabled()
    {
        UpdateTopBar();
        OnClickGroupInfo();
        m_AutoAcceptCheckMark.SetShown(Team.bAutoAcceptTransTogether);
    }

    void UpdateTopBar()
    {
        m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
        // Ensure may return no bar, and then there is nothing to fill in.
        if (m_TopBar == null) return;
        m_TopBar.SetUIPathData(UIInfo.Group);
        // Doubled braces print as one, so the key becomes #{5149}.
        m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, StrDictionary.GetClientDictionaryString($"#{{{Title}}}"));
        m_TopBar.SetStatusValue(StatusComponentID.SC_Content, StrDictionary.GetClientDictionaryString("#{4933}", 0, 0));
    }

    public void OnClickGroupInfo() => ShowPage(isWishes: false);
    public void OnClickGroupMsgList() => ShowPage(isWishes: true);

    /// <summary>
    /// A panel and its tab mark must change together, and exactly one of the two pages is meant to
    /// show, so all four are set from the same flag.
    /// </summary>
    void ShowPage(bool isWishes)
    {
        m_GroupInfoPanel.SetShown(!isWishes);
        m_ChooseGroupInfo.SetShown(!isWishes);
        m_GroupMsgListPanel.SetShown(isWishes);
        m_ChooseGroupMsg.SetShown(isWishes);
    }

    /// <summary>
    /// The manager calls this with true when a team starts and with false when its last member is
    /// gone.
    /// </summary>
    internal void ShowBottom(bool isInTeam)
    {
        m_InGroupBottom.SetShown(isInTeam);
        m_OtherBottom.SetShown(!isInTeam);
    }

    public static void OnClickClose() => UIManager.CloseUI(UIInfo.Group);
    public static void OnClickNextPage() => Team.OnClickNextPage();

    public static void OnClickPrePage()
    {
        if (Team.nCurPage > 1 && Team.GroupMsgUnitList.Count > 0) Team.nCurPage--;
    }

    public void ResetMsgPageText()
    {
        // Requests may have gone since the page was chosen. Without the limit, the label could
        // read 3/2.
        Team.nCurPage = Math.Min(Team.nCurPage, Team.Pages);
        m_PageText.SetText(string.Create(CultureInfo.InvariantCulture, $"{Team.nCurPage}/{Team.Pages}{Captions.Of("頁")}"));
    }

    /// <summary>
    /// GroupMsgUnitList is the manager's own list, so this drops the requests themselves and not
    /// just their rows.
    /// </summary>
    public static void DelAllGroupMsg() => Team.GroupMsgUnitList.Clear();

    public void OnClickAutoAcceptTrans()
    {
        Team.bAutoAcceptTransTogether = !Team.bAutoAcceptTransTogether;
        m_AutoAcceptCheckMark.SetShown(Team.bAutoAcceptTransTogether);
    }

    /// <summary>Hides the list of players who can be invited.</summary>
    public void OnClickOtherArea()
    {
        // A second tap while the list is leaving must not start the animation again.
        if (TweenLock || playTween == null) return;
        TweenLock = true;
        playTween.Group = InviteLeaves;
        playTween.Play();
    }

    public void MenuGroupTweenFinishHandle()
    {
        // Reacts just to the animation that OnClickOtherArea started. The list is hidden and
        // emptied here, at the end, so that its rows stay visible while it moves away.
        if (!TweenLock) return;
        TweenLock = false;
        m_GroupInvite.SetShown(false);
        if (GroupInviteLogic.Instance.Lives(out var invite)) GCGame.Utils.CleanGrid(invite.ListGrid);
    }

    public static void OnClickLeaveGroup() => ClientGroupManager.Request(CG_Group.TYPE.Rem, ClientCI.GetClientCI()?.GetCharID() ?? 0);
    public static void OnClickCreateGroup() => ClientGroupManager.Request(CG_Group.TYPE.SelfCreate, ClientCI.GetClientCI()?.GetCharID() ?? 0);
    public static void OnClickDisableButton() => CentreNoticeLogic.AddNotice(NotOpen);

    /// <summary>
    /// Tells the player the reason itself, so callers can simply stop when it returns false.
    /// </summary>
    static bool IsForCaptain()
    {
        if (Team.IsCaptain()) return true;
        CentreNoticeLogic.AddNotice(CaptainsOnly);
        return false;
    }

    public static void DismissGroup()
    {
        if (IsForCaptain()) ClientGroupManager.Request(CG_Group.TYPE.Dismiss);
    }

    public static void OnClickGroupFollow() => IsForCaptain();

    /// <summary>Summons the team if the player is its leader, or else requests to be moved to the leader.</summary>
    public void OnClickCallTogether()
    {
        var isCaptain = Team.IsCaptain();
        // A leader who is alone is told so before the pause is checked, and this click does not
        // start one.
        if (isCaptain && Team.GetGroupNum() == 1)
        {
            CentreNoticeLogic.AddNotice(NobodyToCall);
            return;
        }
        if (bHasClick)
        {
            CentreNoticeLogic.AddNotice(NotSoOften);
            return;
        }
        // Without a second member there is no leader to be moved to. This comes before the lock is
        // set, so such a click costs no waiting time.
        if (!isCaptain && Team.GetGroupNum() < 2) return;
        bHasClick = true;
        // The lock is released after 2 seconds. The method is called by its name, so if it is
        // renamed, the nameof must follow.
        CallLater(nameof(UpDateHasClick), CallPause);
        // Both requests share the same pause, so becoming the leader in between does not allow an
        // earlier second call.
        if (isCaptain) ClientGroupManager.Request(CG_Group.TYPE.CallTogether);
        else ClientGroupManager.Request(CG_Group.TYPE.TransToCaptain, 0, 0);
    }

    /// <summary>
    /// Must run after each call; until it does, OnClickCallTogether answers with the notice that it
    /// is too soon.
    /// </summary>
    public void UpDateHasClick() => bHasClick = false;
    public void ShowGridItem() { }
    public void ShowGroupMsgGridItem() { }
    public static void InitMenuGroupLogicCallBack(bool bSuccess, object? param) { }
}

/*
 * Runs the mission and team tabs of the main screen: it refreshes the member rows, keeps the
 * current tab in nShowType and reacts to clicks. A click on the team tab switches to it or opens
 * the team window, while a click on the mission tab opens the mission list and slides the panel
 * in. A call repeated every second ages the team requests held by ClientGroupManager, then updates
 * the markers here and in the team window. PlayerFrameLogic uses the static instance to slide this
 * component out and in with the rest of the screen.
 */
using Engine;
using Games.Mission;
using WidgetKit;

/// <summary>The tabs for missions and the team on the main screen, and the mount button.</summary>
public class MenuGroupInMainLogic : Component
{
    const int Mission = 1, Team = 2, MountFunction = (int)GlobalDefine.FunctionType.Mount, NoMissions = 5680;
    const int GroupOut = 12, GroupIn = 13, MissionOut = 14, MissionIn = 15;
    const float ClickPause = 0.7f;

    public static MenuGroupInMainLogic? instance;

    public SceneObject? m_MissionGrid, m_Group, m_Mission, m_GroupMsgMark, m_GridItem1, m_GridItem2, m_GridItem3, m_GridItem4, m_ControlButton, MountButton;
    public GridLayout? m_Grid;
    public Toggle? m_GroupToggle;
    public int nShowType = Mission;
    bool bHasClick, isOpen;

    static ClientGroupManager Members => ClientGroupManager.Instance;

    public override void OnWake()
    {
        instance = this;
        ShowGridItem();
    }

    public override void OnDestroyed()
    {
        // If another copy has already registered itself in OnWake, its reference must survive the
        // destruction of this one.
        if (ReferenceEquals(instance, this)) instance = null;
    }

    public override void OnEnabled() => ShowGridItem();

    public override void OnStart()
    {
        CallRepeatedly(nameof(UpdateGroupMsg), 1f, 1f);
        SetMountButtonActive(PlayerPreferenceData.IsFunctionOpen(MountFunction));
    }

    public void ShowGridItem()
    {
        // The call from OnWake can end here without effect, and OnEnabled repeats it whenever the
        // component is enabled.
        if (!Object.Active || m_Grid == null) return;
        foreach (var row in (ReadOnlySpan<SceneObject?>)[m_GridItem1, m_GridItem2, m_GridItem3, m_GridItem4])
        {
            if (row == null) continue;
            // No row is hidden here. Each one is activated and handed the whole member list, and
            // the grid is laid out only after the last row.
            row.Active = true;
            if (row.Get<GroupItemLogic>().Lives(out var member)) member.RefreshGroupMain(Members.GroupUnitList);
        }
        m_Grid.Reposition();
    }

    internal void ShowTeam(int tab)
    {
        nShowType = tab;
        m_Group.SetShown(true);
        if (m_GroupToggle != null) m_GroupToggle.Value = true;
    }

    /// <summary>Shows the team members. If they are already shown, or if there are none, opens the team window.</summary>
    public void OnClickGroup()
    {
        if (bHasClick) return;
        CallLater(nameof(UpDateHasClick), ClickPause);
        // With three members and the mission tab current, the first click only sets nShowType to
        // Team, and the second opens the window. Only opening the window sets bHasClick, so
        // switching the tab does not block the next click.
        if (Members.GetGroupNum() < 1 || nShowType == Team)
        {
            UIManager.ShowUI(UIInfo.Group, MenuGroupLogic.InitMenuGroupLogicCallBack);
            bHasClick = true;
        }
        nShowType = Team;
        m_Group.SetShown(true);
    }

    public void UpDateHasClick() => bHasClick = false;

    public void OnClickMission()
    {
        if (GameManager.gameManager.MissionManager.GetAllMissionID().Count == 0)
        {
            CentreNoticeLogic.AddNotice(NoMissions);
            return;
        }
        nShowType = Mission;
        UIManager.ShowUI(UIInfo.MissionList);
        if (MissionDialogAndLeftTabsLogic.Instance().Lives(out var tracker)) tracker.ShowRedMark(false);
        ShowMission();
    }

    public void OnClickControlBtn()
    {
        // isOpen starts as false, so the first click calls Show and the second calls Hide.
        if (isOpen) Hide();
        else Show();
        isOpen = !isOpen;
    }

    public void Hide() => HudSlide.Hide(Object);
    public void Show() => HudSlide.Show(Object);
    public void HideGroup() => HudSlide.Play(Object, GroupOut, null);
    public void ShowGroup() => HudSlide.Play(Object, GroupIn, null);
    public void HideMission() => HudSlide.Play(m_Mission, MissionOut, null);
    public void ShowMission() => HudSlide.Play(m_Mission, MissionIn, null);

    public void SetMountButtonActive(bool isActive)
    {
        MountButton.SetShown(isActive);
    }

    /// <summary>Called once a second. Removes team requests that nobody has answered in time.</summary>
    public void UpdateGroupMsg()
    {
        var requests = Members.GroupMsgUnitList;
        // Going backwards keeps RemoveAt from shifting entries that are still to be visited. The 1
        // subtracted matches the one-second repeat set in OnStart, so change both together. A
        // lifetime of 2.5 falls to 1.5, 0.5 and -0.5, and the request goes at the third call.
        for (var i = requests.Count - 1; i >= 0; i--)
            if ((requests[i].fLifeTime -= 1f) <= 0f) requests.RemoveAt(i);
        ShowRequests();
    }

    /// <summary>Shows a marker while there are unanswered team requests.</summary>
    internal void ShowRequests()
    {
        var hasRequests = Members.GroupMsgUnitList.Count > 0;
        m_GroupMsgMark.SetShown(hasRequests);
        if (MenuGroupLogic.Instance.Lives(out var window)) window.m_GroupMsgMark.SetShown(hasRequests);
    }
}

/*
 * Draws the rows of the team interface and runs the window for inviting others. Team and request
 * rows know just their position; each refresh looks up the entry for it and hides the row if there
 * is none. Clicks are sent to the server through ClientGroupManager.Request. The invite window
 * works in steps: Play clears it and starts the animation, the finish handler sizes the background
 * and chooses the friends list, and once the row resource is loaded, OnLoadItem lets a script fill
 * the grid.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>A row for a team member, in the team window or on the main screen.</summary>
public class GroupItemLogic : Component
{
    /// <summary>The position of the member, starting at 1.</summary>
    public int index;
    public Label? name;
    public Label? unitName, level, Profession;
    public Sprite? icon;
    public SceneObject? invite, circle;
    public long nCharID;

    static ClientGroupManager Team => ClientGroupManager.Instance;

    /// <summary>
    /// Null if the position is outside the list, which callers take as a sign to hide the row.
    /// </summary>
    SGroupUnit? In(List<SGroupUnit> list) => index >= 1 && index <= list.Count ? list[index - 1] : null;

    public void Refresh(List<SGroupUnit> list)
    {
        var member = In(list);
        TeamText.Write(name, member?.szName);
        TeamText.Write(unitName, member?.szName);
        TeamText.Write(level, TeamText.Level(member?.nLevel ?? 0));
        // The texts above are written even without a member, so a hidden row does not keep the
        // last member's name and level.
        Object.Active = member != null;
        if (member is null) return;
        invite.SetShown(false);
        nCharID = member.nCharID;
    }

    /// <summary>Updates the row on the main screen, where the player is not listed.</summary>
    public void RefreshGroupMain(List<SGroupUnit> list)
    {
        var member = In(list);
        // If there is no client data yet, the comparison with true still holds and the member is
        // shown.
        Object.Active = member != null && ClientCI.GetClientCI()?.IsMyself(member.nCharID) != true;
        if (!Object.Active) return;
        TeamText.Write(name, member!.szName);
        TeamText.Write(unitName, member.szName);
        // Writes the bare number, even 0, where Refresh leaves an unknown level empty.
        TeamText.Write(level, member.nLevel.ToString(CultureInfo.InvariantCulture));
        if (icon != null) icon.SpriteName = Utils.GetHeadNameByHeadPicID(member.nProssion);
        nCharID = member.nCharID;
    }

    public void OnClick()
    {
        // A click does nothing while the menu is already open. Otherwise the menu is filled in by
        // the callback once it has opened.
        if (UIManager.Instance.Lives(out var windows) && !windows.IsUIShow(UIInfo.ClickMenu)) UIManager.ShowUI(UIInfo.ClickMenu, OnOpenUIDelegate);
    }

    public void OnOpenUIDelegate(bool bSuccess, object? param)
    {
        // The member is looked up again here, because the team may have changed between the click
        // and the opening of the menu.
        if (Team.GetAt(index) is not { } member) return;
        if (ClientCI.GetClientCI()?.IsMyself(member.nCharID) == true) UIManager.CloseUI(UIInfo.ClickMenu);
        else if (bSuccess && ClickMenu.Instance.Lives(out var menu))
            menu.ConfigClickMenu((int)(Team.IsCaptain() ? MenuGroup.ClickOtherPlayerOnTeamIsCaptain : MenuGroup.ClickOtherPlayerOnTeamNotCaptain),
                member.nCharID, member.szName ?? "", 0, 0, 0);
    }
}

/// <summary>A row for a request to join the team.</summary>
public class GroupMsgItemLogic : Component
{
    const int TeamIsFull = 1145, Strength = 4770;

    /// <summary>The position of the row on its page, starting at 1.</summary>
    public int index;
    /// <summary>
    /// The position in the whole list across all pages, starting at 1.
    /// </summary>
    public int nRealIndex;
    public Label? name;
    public Label? vip, level, strength, profession;
    public Sprite? icon;
    /// <summary>
    /// The request this row drew last. The buttons answer this one, even if the list has shifted
    /// since.
    /// </summary>
    SGroupMsgUnit pMsgUnit = new();

    static ClientGroupManager Team => ClientGroupManager.Instance;

    public void Refresh(List<SGroupMsgUnit> list)
    {
        // Row 3 on page 2, with 4 rows to a page, is request 7.
        nRealIndex = index + Team.MAX_MSGNUM_IN1PAGE * (Team.nCurPage - 1);
        Object.Active = nRealIndex >= 1 && nRealIndex <= list.Count;
        if (!Object.Active) return;
        pMsgUnit = list[nRealIndex - 1];
        TeamText.Write(name, pMsgUnit.szName);
        TeamText.Write(level, TeamText.Level(pMsgUnit.nLevel));
        TeamText.Write(strength, Utils.GetDicByID(Strength) + pMsgUnit.nStrength.ToString(CultureInfo.InvariantCulture));
        if (icon != null) icon.SpriteName = Utils.GetHeadNameByHeadPicID(pMsgUnit.nProfession);
    }

    public void OnClickAgree()
    {
        // A leader with a full team is stopped here. For anybody else the answer is sent on
        // without this check.
        if (Team.IsCaptain() && Team.GetGroupNum() >= ClientGroupManager.MaxMembers) CentreNoticeLogic.AddNotice(TeamIsFull);
        else Answer(0);
    }

    public void OnClickReject() => Answer(1);

    /// <summary>
    /// 0 accepts and 1 rejects. The request is removed at once, without waiting for the server, and
    /// by character ID, so a shifted list cannot cause the wrong one to go.
    /// </summary>
    void Answer(int answer)
    {
        ClientGroupManager.Request(CG_Group.TYPE.Accept, pMsgUnit.nCharID, answer);
        Team.RemoveRequest(pMsgUnit.nCharID);
    }
}

/// <summary>A row for somebody who can be invited.</summary>
public class GroupInviteItemLogic : Component
{
    const int LevelSuffix = 5049, Sent = 5113;

    public Label? name;
    public Label? LV;
    public Sprite? icon;
    public long nCharID;

    /// <summary>
    /// Returns null if the row cannot be made, so callers must check the result.
    /// </summary>
    public static GroupInviteItemLogic? CreateItem(SceneObject grid, EngineObject resItem, string name, long charId, string displayName, int level, int headPicId)
    {
        if (!Utils.BindObjToParent(resItem, grid, name).Lives(out var row))
        {
            DebugLogger.LogError("GroupInviteItemLogic::CreateItem, curItem error!");
            return null;
        }
        if (!row.Get<GroupInviteItemLogic>().Lives(out var item))
        {
            DebugLogger.LogError("Group Invite Item error!");
            // The object is already in the grid, so it must be destroyed or an empty row would
            // remain.
            Destroy(row);
            return null;
        }
        row.SetLayer(grid.Layer, true);
        item.SetData(charId, displayName, level, headPicId);
        return item;
    }

    public void SetData(long charId, string name, int level, int icon)
    {
        nCharID = charId;
        // The parameters name and icon hide the fields of the same names, so the fields need this.
        TeamText.Write(this.name, name);
        TeamText.Write(LV, level.ToString(CultureInfo.InvariantCulture) + Utils.GetDicByID(LevelSuffix));
        if (this.icon != null) this.icon.SpriteName = Utils.GetHeadNameByHeadPicID(icon);
    }

    public void OnClickInvite()
    {
        // CanInvite has already told the player the reason when it returns false.
        if (!TeamText.CanInvite(nCharID)) return;
        CentreNoticeLogic.AddNotice(Sent);
        ClientGroupManager.Request(CG_Group.TYPE.Invite, nCharID);
    }
}

/// <summary>The window with friends and guild members to invite.</summary>
public class GroupInviteLogic : Component
{
    const int Friends = 1, Guild = 2, FriendTitle = 5079, GuildTitle = 5080, Opens = 1;

    static GroupInviteLogic? instance;

    public SceneObject? ListGrid, choosefriend, choosetong;
    public Label? title;
    public Sprite? bigbak;
    public Panel? invitePanel;
    public ScrollArea? m_scrollView;
    public TweenPlayer? playTween;
    /// <summary>
    /// True from Play until the animation's finish handler has run.
    /// </summary>
    public bool TweenLock;
    public int nType;

    public static GroupInviteLogic? Instance => instance.Lives(out var window) ? window : null;

    public override void OnWake() => instance = this;

    public override void OnDestroyed()
    {
        // Another window may have woken and taken the place since; it must not be cleared when
        // this one goes.
        if (ReferenceEquals(instance, this)) instance = null;
    }

    /// <summary>
    /// The background stays hidden and the grid empty until InviteTweenFinishHandle runs.
    /// </summary>
    public void Play()
    {
        Utils.CleanGrid(ListGrid);
        bigbak.SetShown(false);
        (nType, TweenLock) = (Friends, true);
        if (playTween != null)
        {
            playTween.Group = Opens;
            playTween.Play();
        }
        TeamText.Write(title, Utils.GetDicByID(FriendTitle));
    }

    public void InviteTweenFinishHandle()
    {
        // Acts once for each Play. A finish signal that does not belong to an opening is ignored.
        if (!TweenLock) return;
        TweenLock = false;
        // The z and w of the clip serve as its width and height, so a clip of 600 by 400 gives a
        // background of 700 by 600.
        if (bigbak != null && invitePanel != null)
        {
            (bigbak.Width, bigbak.Height) = ((int)invitePanel.FinalClip.z + 100, (int)invitePanel.FinalClip.w + 200);
            // The tap area must follow the new size of the background; its depth is kept.
            if (bigbak.Get<BoxCollider>().Lives(out var taps)) taps.Size = new Vector3(bigbak.Width, bigbak.Height, taps.Size.z);
            bigbak.Object.Active = true;
        }
        Choose(Friends);
    }

    public void OnClickFriend()
    {
        Choose(Friends);
        TeamText.Write(title, Utils.GetDicByID(FriendTitle));
    }

    public void OnClickTong()
    {
        Choose(Guild);
        TeamText.Write(title, Utils.GetDicByID(GuildTitle));
    }

    void Choose(int type)
    {
        // Must be set before the list is loaded, because OnLoadItem reads this field to decide
        // whom to list.
        nType = type;
        ShowGroupInvite(0);
        choosefriend.SetShown(type == Friends);
        choosetong.SetShown(type == Guild);
    }

    public void ShowGroupInvite(int nType)
    {
        // The parameter hides the field. 0 reloads whichever list is open, and another value
        // reloads just if that list is the open one.
        if (nType == 0 || nType == this.nType) UIManager.LoadItem(UIInfo.GroupInviteItem, OnLoadItem);
    }

    void OnLoadItem(EngineObject? resItem, object? param)
    {
        // The window or its grid may be gone by the time the resource is loaded.
        if (IsNone || ListGrid == null) return;
        // Two quick choices lead to two loads, and without this the second would add its rows
        // below the first's.
        Utils.CleanGrid(ListGrid);
        ListGrid.Active = true;
        Scripts.CallModule("Group", "AddGuests", ListGrid, resItem, nType);
        // Rows can be laid out just after the script has added them, and the scroll position is
        // reset after that.
        if (ListGrid.Get<GridLayout>().Lives(out var grid)) grid.Reposition();
        if (m_scrollView != null) m_scrollView.ResetPosition();
    }
}

/// <summary>Functions shared by the team's rows and menus.</summary>
static class TeamText
{
    const int TeamIsFull = 4938, CaptainsOnly = 4935, IsMember = 4936;

    /// <summary>
    /// Null is written as an empty text, so a reused row loses its old content.
    /// </summary>
    public static void Write(Label? label, string? text)
    {
        label.SetText(text ?? "");
    }

    public static string Level(int level) => level == 0 ? "" : GlobalFunction.GetRevivalLevel(level);

    /// <summary>Whether a character can be invited. If not, the player is shown the reason.</summary>
    public static bool CanInvite(long whom)
    {
        var team = ClientGroupManager.Instance;
        // The order decides which reason is shown: in a full team, an ordinary member is told that
        // it is full. A player without a team passes the first two checks and may invite.
        if (team.GetGroupNum() >= ClientGroupManager.MaxMembers) CentreNoticeLogic.AddNotice(TeamIsFull);
        else if (team.GetGroupNum() > 0 && !team.IsCaptain()) CentreNoticeLogic.AddNotice(CaptainsOnly);
        else if (team.Find(whom) is { } member) CentreNoticeLogic.AddNotice(IsMember, member.szName);
        else return true;
        return false;
    }
}

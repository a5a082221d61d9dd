/*
 * Holds the player's team and the open requests to join it, and passes the player's choices to the
 * server. The methods that change the lists then tell the team window, the main screen panel and
 * the player frame to redraw, skipping those that do not exist at the moment. Leadership is not
 * stored separately: whoever is first in the member list is the leader, so the order of that list
 * matters to IsCaptain, SetCaptain and the summons. Messages to the server go through Request,
 * which leaves both lists as they are.
 */
using Engine;
using GCGame.Table;

/// <summary>A member of the player's team.</summary>
public class SGroupUnit
{
    public long nCharID;
    public ushort wHead;
    public string? szName;

    /// <summary>0 if the level is unknown.</summary>
    public int nLevel;

    /// <summary>The profession, which also determines the portrait.</summary>
    public int nProssion;

    /// <summary>The position in whole units, or -1 if it is unknown.</summary>
    public float fPosX = -1f, fPosY = -1f;
}

/// <summary>A request to join the team.</summary>
public class SGroupMsgUnit
{
    public long nCharID;
    public string? szName;
    public int nLevel, nProfession, nStrength;

    /// <summary>The number of seconds until the request expires.</summary>
    public float fLifeTime = 60f;
}

/// <summary>The player's team, with the leader first. Scripts update the lists when the server sends changes.</summary>
public class ClientGroupManager : Singleton<ClientGroupManager>
{
    public enum Group_Set_Type
    {
        STC_GROUP_SET_REM = 0, STC_GROUP_SET_Captain = 1, STC_GROUP_SET_SETHP = 2, STC_GROUP_SET_CHGSCN = 3, STC_GROUP_SET_POS = 4, STC_GROUP_SET_LEVEL = 5,
        STC_GROUP_SET_CaptainChanged = 6, STC_GROUP_SET_AssignCaptain = 7, STC_GROUP_SET_KICK = 8, STC_GROUP_SET_END = 9,
    }

    public const int MaxMembers = 4;
    const int Joined = 4943, Dissolved = 4946, NoTeam = 5094, TeamTab = 2, PositionUnit = 10_000;

    readonly List<SGroupUnit> m_List = [];
    readonly List<SGroupMsgUnit> m_GroupMsgList = [];

    public int MAX_MSGNUM_IN1PAGE = 4, nGroupID = -1, nCurPage = 1;

    /// <summary>Whether the player accepts the leader's summons automatically.</summary>
    public bool bAutoAcceptTransTogether = true;

    /// <summary>
    /// A static constructor runs once, before the first instance is created, so DestroyInstance is
    /// registered a single time.
    /// </summary>
    static ClientGroupManager() => GameStatics.EndWithGame(DestroyInstance);

    /// <summary>
    /// This is the list itself, not a copy. A caller who changes it changes the team and must see
    /// to the redraw.
    /// </summary>
    public List<SGroupUnit> GroupUnitList => m_List;
    public List<SGroupMsgUnit> GroupMsgUnitList => m_GroupMsgList;
    public List<SGroupUnit> GetList() => m_List;
    public int GetGroupNum() => m_List.Count;
    /// <summary>
    /// False for an empty team.
    /// </summary>
    public bool IsCaptain() => m_List is [var first, ..] && IsMe(first.nCharID);

    /// <summary>
    /// False while the player has no character.
    /// </summary>
    static bool IsMe(long id) => ObjManager.Instance.PlayerCha is var player && player != null && player.GetcharID() == id;

    /// <summary>Returns the team member at a position, or null if there is none. The first position is 1.</summary>
    public SGroupUnit? GetAt(int nIndex) => nIndex >= 1 && nIndex <= m_List.Count ? m_List[nIndex - 1] : null;
    public SGroupUnit? Find(long nCharID) => m_List.Find(member => member.nCharID == nCharID);
    public SGroupUnit? FindFromName(string szName) => m_List.Find(member => member.szName == szName);
    public bool FindGroupMsg(long nCharID) => m_GroupMsgList.Exists(request => request.nCharID == nCharID);

    /// <summary>
    /// If nobody is found, index is the length of the list, one past the last member, so callers
    /// must test the result and not the index.
    /// </summary>
    public SGroupUnit? Find(long nCharID, out int index)
    {
        index = m_List.FindIndex(member => member.nCharID == nCharID);
        if (index >= 0) return m_List[index];
        index = m_List.Count;
        return null;
    }

    public void AddUnit(long nCharID, string szName)
    {
        // An empty list means that a team is just starting. If the first member is the player, it
        // is their own new team; otherwise they have joined somebody else's.
        if (m_List.Count == 0) Begin(IsMe(nCharID));
        // A known member is left as it is, including the name.
        if (Find(nCharID) != null) return;
        var member = Add();
        (member.nCharID, member.szName) = (nCharID, szName);
        ShowMembers();
        // Somebody who is now a member no longer needs an answer to their request.
        RemoveRequest(nCharID);
        ShowCaptain(IsCaptain());
    }

    void Begin(bool isMine)
    {
        // Somebody else leads this team, so the player is asked whether to be moved to the leader.
        if (!isMine) CheckTransToCaptain(1);
        RemoveAllGroupMsg();
        if (MenuGroupLogic.Instance.Lives(out var window))
        {
            window.OnClickGroupInfo();
            window.ShowBottom(isInTeam: true);
        }
        if (!isMine) CentreNoticeLogic.AddNotice(Joined);
        if (MenuGroupInMainLogic.instance.Lives(out var panel)) panel.ShowTeam(TeamTab);
    }

    /// <summary>
    /// The new member is blank and nothing is redrawn, so the caller must fill it in and then
    /// refresh the rows.
    /// </summary>
    public SGroupUnit Add()
    {
        var member = new SGroupUnit();
        m_List.Add(member);
        return member;
    }

    public void UpdateGroupMemberInfo(long nCharID, int nLevel, int nProfession)
    {
        if (Find(nCharID) is not { } member) return;
        (member.nLevel, member.nProssion) = (nLevel, nProfession);
        ShowMembers();
    }

    public void UpdateGroupMemberPos(long nCharID, int x, int y)
    {
        // The division is between integers and drops the fraction: 125999 becomes 12.
        if (Find(nCharID) is { } member) (member.fPosX, member.fPosY) = (x / PositionUnit, y / PositionUnit);
    }

    /// <summary>
    /// The frame shows what the caller states in selfCaptain; it is not worked out from the list.
    /// </summary>
    public void SetCaptain(long nCharID, bool selfCaptain)
    {
        ShowCaptain(selfCaptain);
        // Moves the new leader to the front and keeps the others in order, so A, B, C becomes C,
        // A, B. If the leader is already first, neither the list nor the requests are touched.
        if (Find(nCharID, out var index) is { } captain && index > 0)
        {
            m_List.RemoveAt(index);
            m_List.Insert(0, captain);
            RemoveAllGroupMsg();
        }
        ShowRequests();
        if (m_List.Count > 0) ShowMembers();
    }

    public void Remove(long nCharID) => Remove(nCharID, false, false);
    public void Remove(long nCharID, bool booKick) => Remove(nCharID, booKick, false);

    /// <param name="nCharID">The character to remove, or 0 for all members.</param>
    public void Remove(long nCharID, bool booKick, bool booNotify)
    {
        if (nCharID == 0)
        {
            RemoveAll();
        }
        else
        {
            m_List.RemoveAll(member => member.nCharID == nCharID);
            ShowMembers();
        }
        if (m_List.Count == 0 && MenuGroupLogic.Instance.Lives(out var window)) window.ShowBottom(isInTeam: false);
        // Removing the first member makes the next one the leader, so the mark must be worked out
        // again. If A leaves A, B, then B leads.
        ShowCaptain(IsCaptain());
    }

    /// <summary>
    /// Leaves the window's bottom buttons alone. Remove switches them after calling this.
    /// </summary>
    public void RemoveAll()
    {
        CentreNoticeLogic.AddNotice(Dissolved);
        ShowCaptain(false);
        m_List.Clear();
        RemoveAllGroupMsg();
        ShowMembers();
    }

    public void AddGroupMsg(long nCharID, string szName, int nLevel, int nProfession, int nStrength)
    {
        // A repeated request is ignored, so the first one keeps its level, strength and place.
        if (FindGroupMsg(nCharID)) return;
        m_GroupMsgList.Add(new SGroupMsgUnit { nCharID = nCharID, szName = szName, nLevel = nLevel, nProfession = nProfession, nStrength = nStrength });
        ShowRequests();
    }

    public void RemoveAllGroupMsg()
    {
        // The page goes back to 1 before the redraw, because the rows work out their place in the
        // list from it.
        nCurPage = 1;
        m_GroupMsgList.Clear();
        ShowRequests();
    }

    /// <param name="nPos">The position on the current page, starting at 1.</param>
    public void DelGroupMsgByPos(int nPos)
    {
        // Turns a row into an index from 0. Row 2 on page 3, with 4 rows to a page, is 2 + 8 - 1 =
        // 9.
        var index = nPos + MAX_MSGNUM_IN1PAGE * (nCurPage - 1) - 1;
        // As unsigned numbers, negative indexes become very large, so one comparison rejects both
        // ends.
        if ((uint)index < (uint)m_GroupMsgList.Count) RemoveRequest(m_GroupMsgList[index].nCharID);
    }

    /// <summary>Removes a character's request to join. Positions are not used here, because they change when other requests expire.</summary>
    public void RemoveRequest(long nCharID)
    {
        m_GroupMsgList.RemoveAll(request => request.nCharID == nCharID);
        // Removing a request can empty the last page. With 5 requests on page 2, removing one
        // leaves a single page, so the view returns to page 1.
        nCurPage = Math.Min(nCurPage, Pages);
        ShowRequests();
    }

    /// <summary>
    /// Rounds up, so 4 requests fit on one page and 5 need two. An empty list still counts as one
    /// page.
    /// </summary>
    public int Pages => Math.Max(1, (m_GroupMsgList.Count - 1) / MAX_MSGNUM_IN1PAGE + 1);

    public void OnClickNextPage()
    {
        // Stays put if this page reaches the end of the list: page 1 of 4 requests has no next
        // page, page 1 of 5 has.
        if (nCurPage * MAX_MSGNUM_IN1PAGE >= m_GroupMsgList.Count) return;
        nCurPage++;
        ShowRequests();
    }

    /// <param name="nType">0 if the leader summons the team, or 1 if the player has just joined.</param>
    public void CheckTransToCaptain(int nType)
    {
        // Refusing after joining sends nothing, while refusing the leader's summons sends an
        // answer. The summons also needs a second member, since its text names the leader who is
        // calling.
        if (nType == 1) Ask(StrDictionary.GetClientDictionaryString("#{5048}"), null);
        else if (nType == 0 && m_List.Count > 1) Ask(StrDictionary.GetClientDictionaryString("#{5042}", m_List[0].szName), MsgBoxReqTransToCaptainCancel);
    }

    void Ask(string text, Action? refuse) => MessageBoxLogic.OpenOKCancelBox(text, "", MsgBoxReqTransToCaptainOK, refuse);

    public void MsgBoxReqTransToCaptainOK()
    {
        // The team may have ended while the box was open, so it is checked again when the player
        // answers.
        if (m_List.Count == 0) CentreNoticeLogic.AddNotice(NoTeam);
        else Request(CG_Group.TYPE.TransToCaptain, 0, 0);
    }

    public void MsgBoxReqTransToCaptainCancel() => Request(CG_Group.TYPE.TransToCaptain, 0, 1);

    public void PlayerQuitGroup() => Request(CG_Group.TYPE.Rem, ClientCI.GetClientCI()?.GetCharID() ?? 0, 0);

    /// <summary>
    /// Fields are set just for the arguments that are given, so leaving out whom or answer is
    /// different from passing 0. For TransToCaptain, answer 0 agrees and 1 refuses.
    /// </summary>
    public static void Request(CG_Group.TYPE what, long? whom = null, int? answer = null)
    {
        var request = CG_Group.Take();
        request.NFlag = (int)what;
        if (whom is { } id) request.NCharID = id;
        if (answer is { } data) request.NData = data;
        request.SendPacket();
    }

    static void ShowMembers()
    {
        if (MenuGroupInMainLogic.instance.Lives(out var panel)) panel.ShowGridItem();
        if (MenuGroupLogic.Instance.Lives(out var window)) window.ShowGridItem();
    }

    static void ShowRequests()
    {
        if (MenuGroupInMainLogic.instance.Lives(out var panel)) panel.ShowRequests();
        if (MenuGroupLogic.Instance.Lives(out var window)) window.ShowGroupMsgGridItem();
    }

    static void ShowCaptain(bool isCaptain)
    {
        if (PlayerFrameLogic.Instance().Lives(out var frame)) frame.SetGroupCaptain(isCaptain);
    }
}

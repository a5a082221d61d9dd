/*
 * Requests to accept, hand in or abandon a mission go out through SendUpdate and leave the local
 * list as it is. The list changes when methods such as AddMissionToUser, CompleteMissionOver and
 * AbandonMissionOver are called. These keep several things in step: m_MissionList, the sorted IDs
 * in PlayerDataPool, the progress saved through UserConfigData, and the two mission displays. A
 * new mission has to be in the list before its status or parameters can be set, because the
 * setters look it up there.
 */
using System.Globalization;
using GCGame.Table;

namespace Games.Mission;

// Changes to the player's missions, and requests to the server.
public partial class MissionManager
{
    enum UpdateKind : uint { Accept = 0, HandIn = 1, Abandon = 4 }

    const int First = 1, GoesByItself = 1;

    /// <summary>
    /// True means only that the request was sent, not that the server agreed.
    /// </summary>
    public bool AcceptMission(int nMissionID) => Send(nMissionID, UpdateKind.Accept);

    public bool CompleteMission(int nMissionID) => TableManager.GetMissionBaseNewByID(nMissionID, 0) != null
        && GetMissionState(nMissionID) == (byte)MissionState.Mission_Completed && Send(nMissionID, UpdateKind.HandIn);

    public bool AbandonMission(int nMissionID) => IsHaveMission(nMissionID) && Send(nMissionID, UpdateKind.Abandon);

    static bool Send(int mission, UpdateKind kind)
    {
        SendUpdate(mission, (uint)kind);
        return true;
    }

    internal static void SendUpdate(int mission, uint what)
    {
        var request = CG_Misssion_Update.Take();
        request.SetMissionID((uint)mission);
        request.SetWID(-1);
        request.SetType(what);
        request.SendPacket();
    }

    /// <summary>Adds a mission and returns whether it was added. If the player already has it, only its progress is updated.</summary>
    public bool AddMissionToUser(int nMissionID, int num, byte state)
    {
        if (IsHaveMission(nMissionID))
        {
            SetMissionParam(nMissionID, 0, num);
            return false;
        }
        // AddMission leaves the status at 0, so SetMissionState follows at once. The real progress
        // is stored further down by SetMissionParam, which is why 0 is passed here.
        if (!AddMission(nMissionID, 0) || !SetMissionState(nMissionID, state, 0)) return false;
        Notify(nMissionID, "add");
        SetMissionParam(nMissionID, 0, num);
        // The first mission starts where the player arrives, so do not lead the player away from there.
        if (nMissionID != First && ObjManager.Instance.PlayerCha != null && RunningScene is not { ScnNum: > 1 }) MissionPathFinder(nMissionID, false);
        return true;
    }

    /// <summary>
    /// Refuses negative IDs and missions already held, so the Add below cannot meet a duplicate
    /// key. Protection missions also get their companion here, whose object ID is kept with the
    /// mission.
    /// </summary>
    public bool AddMission(int nMissionID, byte yQuality)
    {
        if (nMissionID < 0 || IsHaveMission(nMissionID)) return false;
        var mission = new CurOwnMission { m_nMissionID = nMissionID, m_yQuality = yQuality };
        if (GetMissionText(nMissionID) is { MissionType: (int)TableType.Table_ClientProtect }) mission.m_clientObjID = CreateClientNPC(nMissionID);
        m_MissionList.m_aMission.Add(nMissionID, mission);
        SortOwn();
        return true;
    }

    public bool DelMission(int nMissionID)
    {
        if (nMissionID < 0) return false;
        var had = m_MissionList.m_aMission.Remove(nMissionID);
        if (m_MissionList.m_aMission.Count > 0) SortOwn();
        return had;
    }

    /// <summary>
    /// GetAllMissionID builds a new list, so sorting it does not touch the dictionary, and
    /// PlayerDataPool receives a fresh list each time.
    /// </summary>
    void SortOwn()
    {
        var sorted = GetAllMissionID();
        sorted.Sort(order);
        if (GameManager.gameManager != null) GameManager.gameManager.PlayerDataPool.MissionListSortList = sorted;
    }

    /// <summary>
    /// The cast to uint also rejects negative indexes, since -1 becomes 4294967295. Only parameter
    /// 0, the progress, is saved and announced.
    /// </summary>
    public void SetMissionParam(int nMissionID, int nParamIndex, int nValue)
    {
        if (Own(nMissionID) is not { } mission || (uint)nParamIndex >= CurOwnMission.MAX_MISSION_PARAM_NUM) return;
        mission.m_nParam[nParamIndex] = nValue;
        if (nParamIndex != 0) return;
        SaveProgress(mission);
        Notify(nMissionID, "state");
    }

    /// <summary>
    /// num is not stored, only compared with the table: with a TarCount of 5, passing 5 leads the
    /// player on and passing 4 does not. The status is set first because MissionPathFinder chooses
    /// the destination from it.
    /// </summary>
    public bool SetMissionState(int nMissionID, byte nStatus, int num)
    {
        if (Own(nMissionID) is not { } mission) return false;
        mission.SetStatus(nStatus);
        SaveProgress(mission);
        Notify(nMissionID, "state");
        if (TableManager.GetMissionBaseNewByID(nMissionID, 0) is { TarType: not GoesByItself } row && num == row.TarCount) MissionPathFinder(nMissionID, false);
        return true;
    }

    /// <summary>Updates a mission whose objective is a dialogue.</summary>
    public bool SetStoryMissionState(int nMissionID, byte byState)
    {
        // A mission without both table rows has logic type -1 and is refused here too.
        if (GetMissionLogicType(nMissionID) != (int)TableType.Table_Story) return false;
        SetMissionParam(nMissionID, 0, 1);
        return SetMissionState(nMissionID, byState, 0);
    }

    /// <summary>Called when the server confirms that a mission was turned in. Only missions with an ID below 1,024 can be marked as done.</summary>
    public bool CompleteMissionOver(int nMissionID)
    {
        if (TableManager.GetMissionBaseNewByID(nMissionID, 0) is { GroupID: > 0 } row)
        {
            if (ClientCI.GetClientCI() is { } player) player.isAutoFighting = false;
            NewBieGuideManager.Instance.StartGuideGroup(row.GroupID);
        }
        // The done flag is set even if the mission is not in the list, in which case the method
        // then returns false.
        SetMissionHaveDone(nMissionID);
        NotifyMissionUI(nMissionID, "Del");
        if (!DelMission(nMissionID)) return false;
        // This still works after the mission has left the list, because SavedFor finds its type in
        // the tables.
        DeleteProgress(nMissionID);
        NotifyMissionListUI(nMissionID, "Del");
        return true;
    }

    /// <summary>
    /// Unlike CompleteMissionOver, this sets no done flag, so CanAcceptMission can allow the
    /// mission again.
    /// </summary>
    public bool AbandonMissionOver(int nMissionID)
    {
        NotifyMissionUI(nMissionID, "Del");
        if (!DelMission(nMissionID)) return false;
        NotifyMissionListUI(nMissionID, "");
        DeleteProgress(nMissionID);
        return true;
    }

    public bool SetMissionHaveDone(int nMissionID)
    {
        if ((uint)nMissionID >= DoneFlags) return false;
        // Each uint holds 32 missions, and % binds tighter than <<. ID 70 is bit 6 of element 2.
        m_MissionList.m_aMissionHaveDoneFlags[nMissionID / 32] |= 1u << nMissionID % 32;
        return true;
    }

    public void SetMissionIsView(int missionID)
    {
        if (Own(missionID) is { } mission) mission.m_isView = true;
    }

    public void SetAllMissionView()
    {
        foreach (var mission in m_MissionList.m_aMission.Values) mission.m_isView = true;
    }

    void SaveProgress(CurOwnMission mission)
    {
        if (SavedFor(mission.m_nMissionID) is { } character) UserConfigData.AddClientMission(character, mission);
    }

    void DeleteProgress(int mission)
    {
        if (SavedFor(mission) is { } character) UserConfigData.DelClientMission(character, mission);
    }

    /// <summary>
    /// Returns the character ID under which progress is saved, or null if the mission is not saved
    /// on this device or there is no player. The invariant culture keeps the key the same under
    /// every language setting.
    /// </summary>
    string? SavedFor(int mission) =>
        IsClientMission(mission) && ObjManager.Instance.PlayerCha is var player && player != null ? player.GetcharID().ToString(CultureInfo.InvariantCulture) : null;

    void Notify(int mission, string what)
    {
        NotifyMissionUI(mission, what);
        NotifyMissionListUI(mission, what);
    }

    public void NotifyMissionUI(int nMissionID, string strOpt)
    {
        var tracker = MissionDialogAndLeftTabsLogic.Instance();
        if (tracker != null) tracker.UpDateMissionFollow(nMissionID, strOpt);
    }

    public void NotifyMissionListUI(int nMissionID, string strOpt)
    {
        var window = MissionListLogic.Instance();
        // The list window is given the ID from the text row, so nothing is sent if either table
        // row is missing.
        if (Rows(nMissionID) is { } rows && window != null) window.UpDateMissionFollow(rows.Text.Id, strOpt);
    }
}

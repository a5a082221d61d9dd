using GCGame.Table;

namespace Games.Mission;

/// <summary>The player's missions. The server manages them. The client displays them, and leads the player to the next objective.</summary>
public partial class MissionManager
{
    const int DoneFlags = MissionList.MAX_CHAR_MISSION_FLAG_LEN * 32;

    static readonly SortMissionCamparer order = new();

    MissionList m_MissionList = new();
    int m_IgnoreMissionPreFlag;

    /// <summary>Whether the player automatically moves to the objective of a new mission.</summary>
    public bool bCanAutoDoNextMission = true;

    /// <summary>The mission that the player is being led to, or -1.</summary>
    public int CurMissionID = -1;
    public uint SoundUnitID;
    public bool isMissionKill;
    public int IgnoreMissionPreFlag { set => m_IgnoreMissionPreFlag = value; }

    public MissionManager() => ClearUpMissionData();

    public void ClearUpMissionData()
    {
        m_MissionList = new MissionList();
        (isMissionKill, CurMissionID, m_IgnoreMissionPreFlag) = (false, -1, 0);
    }

    CurOwnMission? Own(int id) => m_MissionList.m_aMission.GetValueOrDefault(id);

    /// <summary>Returns both table rows of a mission, or null if one of them is missing.</summary>
    static (Tab_MissionBaseNew Base, Tab_MissionDictionary Text)? Rows(int id) =>
        TableManager.GetMissionBaseNewByID(id, 0) is { } row && TableManager.GetMissionDictionaryByID(id, 0) is { } text ? (row, text) : null;

    public bool IsHaveMission(int nMissionID) => nMissionID >= 0 && Own(nMissionID) != null;
    public byte GetMissionState(int nMissionID) => Own(nMissionID)?.m_yStatus ?? 0;
    public byte GetMissionQuality(int nMissionID) => Own(nMissionID)?.m_yQuality ?? 0;

    public int GetMissionParam(int nMissionID, int nParamIndex) =>
        Own(nMissionID) is { } mission && (uint)nParamIndex < CurOwnMission.MAX_MISSION_PARAM_NUM ? mission.m_nParam[nParamIndex] : -1;

    public bool IsMissionHaveDone(int nMissionID) =>
        (uint)nMissionID < DoneFlags && (m_MissionList.m_aMissionHaveDoneFlags[nMissionID / 32] & 1u << nMissionID % 32) != 0;

    public bool IsMissionNotFaild(int nMissionID) => (MissionState)GetMissionState(nMissionID) is MissionState.Mission_Accepted or MissionState.Mission_Completed;

    public bool CanAcceptMission(int nMissionID)
    {
        if (TableManager.GetMissionBaseNewByID(nMissionID, 0) is not { } row || m_MissionList.IsMissionFull() || IsMissionHaveDone(nMissionID)) return false;
        if (IsHaveMission(nMissionID) && GetMissionState(nMissionID) != (byte)MissionState.Mission_Failed) return false;
        var player = ObjManager.Instance.PlayerCha;
        return player != null && player.chaLevel >= row.MinLv && (row.MaxLv < 1 || player.chaLevel <= row.MaxLv);
    }

    /// <summary>Whether an NPC has a mission that the player can accept.</summary>
    public bool IsHaveMissionAccepted(ClientCha_NPC oNpc) => oNpc.m_targetNPC is var giver && giver != null
        && Array.Exists(oNpc.MissionList, id => Rows(id) is { } rows && rows.Text.AcceptNpcDataID == giver.objAttrID && CanAcceptMission(id));

    public int GetMissionType(int nMissionID) => TableManager.GetMissionBaseNewByID(nMissionID, 0)?.Type ?? -1;
    public int GetMissionLogicType(int nMissionID) => Rows(nMissionID)?.Text.MissionType ?? -1;
    public int GetDailyMissionType(int nMissionID) => GetMissionLogicType(nMissionID);

    /// <summary>Whether the mission's progress is also saved on this device. This is the case for dialogue and collection missions.</summary>
    public bool IsClientMission(int nMissionID) => (TableType)GetMissionLogicType(nMissionID) is TableType.Table_Story or TableType.Table_CollectItem;

    public List<int> GetAllMissionID() => [.. m_MissionList.m_aMission.Keys.Where(static id => id >= 0)];

    public List<int> GetAllNotDailyMissionList() => GetAllMissionID().FindAll(id => Rows(id) is { } rows && rows.Text.MissionType != (int)MISSIONTYPE.MISSION_DAILY);
    public CurOwnMission? GetCurOwnMissionByMissionID(int missionID) => missionID >= 0 ? Own(missionID) : null;
    public bool GetMissionIsView(int missionID) => Own(missionID)?.m_isView ?? false;

    /// <summary>Returns the object ID of the companion for this mission, or 0 if there is none.</summary>
    public int GetClientObjIDCurOwnMission(int missionID) => Own(missionID)?.m_clientObjID ?? 0;

    public string GetColorByQuality(byte yQuality) => (MISSION_QUALITY)yQuality switch
    {
        MISSION_QUALITY.MISSION_QUALITY_GREEN => "[1fff1f]",
        MISSION_QUALITY.MISSION_QUALITY_BLUE => "[2c97f1]",
        MISSION_QUALITY.MISSION_QUALITY_PURPLE => "[b040f7]",
        MISSION_QUALITY.MISSION_QUALITY_ORANGE => "[df8e24]",
        _ => "[ffffff]",
    };

    // The following functions are only kept for existing callers.
    public bool SpecialMission_CanAccept(int nMissionID) => true;
    public int GetMissionIndexByID(int nMissionID) => 1;
    public bool Faild_OpenMissionWindow(int nMissionID) => false;
    public List<int> GetCanAcceptedMissionID(int nNum) => [];
    public bool AddMissionIDByLevel(List<int> missions, int nLevel) => true;
}

namespace Games.Mission;

public enum MissionState : byte { Mission_None = 0, Mission_Accepted = 1, Mission_Completed = 2, Mission_Failed = 3, Mission_Update = 4 }

public enum MISSIONTYPE { MISSION_INVALID = -1, MISSION_MAIN = 1, MISSION_DAILY = 2, MISSION_BRANCH = 3, MISSION_TONGLOOP = 4, MISSION_ESCORT = 5, MISSION_RACELOOP = 6 }

/// <summary>The kinds of mission objective.</summary>
public enum TableType
{
    Table_Invalid = -1, Table_Story = 1, Table_KillMonster = 2, Table_CollectItem = 3, Table_FnishiFuBen = 4, Table_Enterarea = 5, Table_ClientProtect = 6,
    Table_LevelUp = 7, Table_FindGoods = 8, Table_OperationNum = 9, Mission_Num = 10,
}

public enum MISSION_QUALITY : byte
{
    MISSION_QUALITY_NONE = 0, MISSION_QUALITY_WHITE = 1, MISSION_QUALITY_GREEN = 2, MISSION_QUALITY_BLUE = 3, MISSION_QUALITY_PURPLE = 4, MISSION_QUALITY_ORANGE = 5,
}

public enum DailyMissionType
{
    DailyMissionType_Invalid = -1, DailyMissionType_Master = 0, DailyMissionType_KillMonster = 1, DailyMissionType_CopyScene = 2, DailyMissionType_Strength = 3,
    DailyMissionType_Pvp = 4, DailyMissionType_GuildWar = 5, DailyMissionType_Award = 6, DailyMissionType_Belle = 7, DailyMissionType_Fellow = 8, DailyMissionType_Num = 9,
}

/// <summary>A mission that the player has accepted.</summary>
public class CurOwnMission
{
    public const byte MAX_MISSION_PARAM_NUM = 8;

    public int m_nMissionID;
    public byte m_yStatus, m_yFlags, m_yQuality;

    /// <summary>Whether the player has looked at the mission.</summary>
    public bool m_isView;

    /// <summary>The object ID of the companion on escort missions, or 0.</summary>
    public int m_clientObjID;

    /// <summary>The first parameter is the progress.</summary>
    public int[] m_nParam = [];

    public CurOwnMission() => CleanUp();

    public void SetStatus(byte status) => m_yStatus = status;

    public void CleanUp()
    {
        m_nMissionID = -1;
        m_yStatus = m_yFlags = m_yQuality = 0;
        if (m_nParam.Length == 0) m_nParam = new int[MAX_MISSION_PARAM_NUM];
        Array.Clear(m_nParam);
    }
}

/// <summary>The current missions, and flags for those already completed.</summary>
public class MissionList
{
    public const byte MAX_CHAR_MISSION_NUM = 9;
    public const ushort MAX_CHAR_MISSION_FLAG_LEN = 32;

    public byte m_Count;
    public readonly Dictionary<int, CurOwnMission> m_aMission = [];
    public readonly uint[] m_aMissionHaveDoneFlags = new uint[MAX_CHAR_MISSION_FLAG_LEN];

    public bool IsMissionFull() => m_aMission.Count > MAX_CHAR_MISSION_NUM;

    public void CleanUp()
    {
        m_aMission.Clear();
        Array.Clear(m_aMissionHaveDoneFlags);
    }
}

public enum MissionSortKind { MissionType = 0, AcceptLevel = 1, MissionID = 2 }

/// <summary>Sorts missions by type, starting with the main story, and then by descending level and ID.</summary>
public class SortMissionCamparer : IComparer<int>
{
    public MissionSortKind sortKind;

    public int Compare(int x, int y)
    {
        var (first, second) = (GCGame.Table.TableManager.GetMissionBaseNewByID(x, 0), GCGame.Table.TableManager.GetMissionBaseNewByID(y, 0));
        if (first == null || second == null) return (first != null).CompareTo(second != null);
        return (first.Type, -first.MinLv, -x).CompareTo((second.Type, -second.MinLv, -y));
    }
}

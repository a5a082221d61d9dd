using Engine;

/// <summary>The data of the current login, such as the character being created or played, its server, and where it enters the scene.</summary>
public class PlayerData
{
    int m_createdModelVisualId;
    string m_createdRoleName = "";
    int m_createdHeadIcon = -1;
    int m_createSlot = -1;
    string m_serverID = "-1";

    public LoginData.PlayerRoleData? m_currentRoleData;
    PlayerEnterSceneCache m_EnterSceneCache = null!;
    public bool m_IsMainPlayerDoingAI;

    /// <summary>Whether a story dialogue is playing.</summary>
    public bool IsInModelStory;

    Vector3 m_MissionGridLastPos;
    List<int>? m_MissionSortList;
    List<int>? m_MissionListSortList;

    public PlayerData() => CleanUp();

    /// <summary>Clears the character's data. The server, the flags and the mission lists are kept.</summary>
    public void CleanUp()
    {
        m_createdModelVisualId = 0;
        m_createdRoleName = "";
        m_createdHeadIcon = -1;
        m_createSlot = -1;
        m_currentRoleData = null;
        m_EnterSceneCache = new PlayerEnterSceneCache();
    }

    /// <summary>Stores the data of the character being created. If the head icon or the slot is -1, the stored value is kept.</summary>
    public void SetCreateRoleInfo(int modelVisualId, string name, int headIcon, int slot)
    {
        m_createdModelVisualId = modelVisualId;
        m_createdRoleName = name;
        if (headIcon != -1) m_createdHeadIcon = headIcon;
        if (slot != -1) m_createSlot = slot;
    }

    public void SetCurrentServerID(string serverID) => m_serverID = serverID;
    public string GetCurrentServerID() => m_serverID;

    /// <summary>The selected or newly created character. If its name or model is missing, that of the character being created is used.</summary>
    public LoginData.PlayerRoleData currentRoleData
    {
        get
        {
            var role = m_currentRoleData ??= new LoginData.PlayerRoleData(1, 0, m_createdRoleName, 1, m_createdModelVisualId, [0, 0], 0, 0, 0, 0);
            if (role.ModelVisualID == 0) role.ModelVisualID = m_createdModelVisualId;
            if (string.IsNullOrEmpty(role.name)) role.name = m_createdRoleName;
            return role;
        }
        set => m_currentRoleData = value;
    }

    public int CreateRoleSlot { get => m_createSlot; set => m_createSlot = value; }
    public int CreateRoleHeadIcon => m_createdHeadIcon;
    public string RoleName => currentRoleData.name;
    public int Profession => GCGame.Utils.GetProfessionID(currentRoleData.ModelVisualID);

    /// <summary>Where the player enters the scene, in the server's map coordinates.</summary>
    public PlayerEnterSceneCache EnterSceneCache { get => m_EnterSceneCache; set => m_EnterSceneCache = value; }
    public Vector3 MissionGridLastPos { get => m_MissionGridLastPos; set => m_MissionGridLastPos = value; }
    public List<int>? MissionSortList { get => m_MissionSortList; set => m_MissionSortList = value; }
    public List<int>? MissionListSortList { get => m_MissionListSortList; set => m_MissionListSortList = value; }
}

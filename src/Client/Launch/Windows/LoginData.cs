using Engine;

/// <summary>What is known before the first scene of the game: the account, its roles on the chosen server, and the servers.</summary>
public partial class LoginData
{
    /// <summary>The queue number while no position is known.</summary>
    public const int QueueDefaultNum = 100000;

    public static AccountData accountData = new();
    public static List<PlayerRoleData> loginRoleList = [];

    /// <summary>Fills "$N" in texts.</summary>
    public static string m_sRoleName = "xxx";
    public static bool m_sbIsMale;

    /// <summary>Changed by scripts only.</summary>
    public static int m_curQueueNum = QueueDefaultNum;

    public static ServerRegionData? serverRegionData;

    /// <summary>The game servers; the list's last entry comes first.</summary>
    public static List<ServerListData> serverListData = [];
    public static List<ServerPageData> serverPageData = [];
    public static List<ServerListData> loginserverListData = [];

    /// <summary>One of the login servers: it answers for the roles on all game servers.</summary>
    public static ServerListData? loginServerData;

    public static string m_strTestAccount = "test";

    /// <summary>The road from the login window to the role windows depends on it.</summary>
    public static bool m_bEnableTestAccount = true;

    /// <summary>Names drawn for role creation and not shown yet.</summary>
    public static List<string> m_randomNameList = [];

    static LoginData() => GameStatics.EndWithGame(Forget);

    /// <summary>A new game in the same process starts without any of this.</summary>
    static void Forget()
    {
        accountData = new AccountData();
        loginRoleList = [];
        (m_sRoleName, m_sbIsMale, m_curQueueNum, m_bEnableTestAccount) = ("xxx", false, QueueDefaultNum, true);
        (serverRegionData, loginServerData) = (null, null);
        (serverListData, serverPageData, loginserverListData, m_randomNameList) = ([], [], [], []);
    }

    public static PlayerRoleData? GetPlayerRoleData(ulong roleGUID) => loginRoleList.Find(role => role.guid == roleGUID);

    public static void UpdateRoleNameAndSex(string roleName, int profession)
    {
        m_sRoleName = roleName;
        m_sbIsMale = GlobalFunction.IsMale(profession);
    }

    /// <summary>Chooses the role to play.</summary>
    public static void UpdateLoginRoleInfo(ulong roleGUID)
    {
        GameManager.gameManager.PlayerStateChange();
        PlayerPreferenceData.LastRoleGUID = roleGUID;
        foreach (var role in loginRoleList)
            if (role.guid == roleGUID) UpdateRoleNameAndSex(role.name, role.type);
    }

    /// <summary>Takes the sex from the main player once its model stands.</summary>
    public static void UpdateRoleSexInfo()
    {
        var player = ObjManager.Instance.PlayerCha;
        if (player != null) m_sbIsMale = GlobalFunction.IsMale(player.chaProfession);
    }

    public static ServerListData? GetServerListDataByID(int id) => serverListData.Find(server => server.m_id == id);
    public static ServerListData? GetServerListDataByIP(string? ip) => serverListData.Find(server => server.m_ip == ip);

    /// <summary>The server of the last login, else a recommended one, else the last of the list.</summary>
    public static int GetRecommandServerID()
    {
        var last = PlayerPreferenceData.LastServer;
        if (GetServerListDataByID(last) is not null) return last;
        var recommended = serverListData.FindAll(static server => server.m_type > 0);
        // The last recommended one is never drawn unless it is the only one.
        if (recommended.Count > 0) return recommended[Dice.Range(0, recommended.Count - 1)].m_id;
        return serverListData.Count == 0 ? 0 : serverListData[^1].m_id;
    }

    public static void Ret_Login(int validateResult)
    {
        if (LoginUILogic.Instance().Lives(out var login)) login.LoginSuccess();
    }

    public static void SDKVarifyFail() { }
}

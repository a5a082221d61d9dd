using Engine;

/// <summary>The data used before the player enters the world, such as the account, its characters on the chosen server, and the servers.</summary>
public partial class LoginData
{
    /// <summary>The value of <see cref="m_curQueueNum"/> while the player's position in the queue is unknown.</summary>
    public const int QueueDefaultNum = 100000;

    public static AccountData accountData = new();
    public static List<PlayerRoleData> loginRoleList = [];

    /// <summary>The character's name, which replaces "$N" in dictionary strings.</summary>
    public static string m_sRoleName = "xxx";
    public static bool m_sbIsMale;

    /// <summary>The player's position in the queue, starting at 0. Only scripts change it.</summary>
    public static int m_curQueueNum = QueueDefaultNum;

    public static ServerRegionData? serverRegionData;

    /// <summary>The game servers, in the reverse order of the downloaded list.</summary>
    public static List<ServerListData> serverListData = [];
    public static List<ServerPageData> serverPageData = [];
    public static List<ServerListData> loginserverListData = [];

    /// <summary>The chosen login server, which provides the characters on all game servers.</summary>
    public static ServerListData? loginServerData;

    public static string m_strTestAccount = "test";

    /// <summary>Must be true for the character windows to open after login.</summary>
    public static bool m_bEnableTestAccount = true;

    /// <summary>Random character names that have not been suggested to the player yet.</summary>
    public static List<string> m_randomNameList = [];

    static LoginData() => GameStatics.EndWithGame(Forget);

    /// <summary>Resets everything for another game in the same process.</summary>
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

    /// <summary>Selects the character to play.</summary>
    public static void UpdateLoginRoleInfo(ulong roleGUID)
    {
        GameManager.gameManager.PlayerStateChange();
        PlayerPreferenceData.LastRoleGUID = roleGUID;
        foreach (var role in loginRoleList)
            if (role.guid == roleGUID) UpdateRoleNameAndSex(role.name, role.type);
    }

    /// <summary>Updates the gender from the character's profession, once the character is in the scene.</summary>
    public static void UpdateRoleSexInfo()
    {
        var player = ObjManager.Instance.PlayerCha;
        if (player != null) m_sbIsMale = GlobalFunction.IsMale(player.chaProfession);
    }

    public static ServerListData? GetServerListDataByID(int id) => serverListData.Find(server => server.m_id == id);
    public static ServerListData? GetServerListDataByIP(string? ip) => serverListData.Find(server => server.m_ip == ip);

    /// <summary>
    /// Returns the ID of the last server used. If the list does not contain it, returns that of a random recommended server. If there is none either,
    /// returns that of the last server in the list.
    /// </summary>
    public static int GetRecommandServerID()
    {
        var last = PlayerPreferenceData.LastServer;
        if (GetServerListDataByID(last) is not null) return last;
        var recommended = serverListData.FindAll(static server => server.m_type > 0);
        // The last recommended server is only chosen if it is the only one.
        if (recommended.Count > 0) return recommended[Dice.Range(0, recommended.Count - 1)].m_id;
        return serverListData.Count == 0 ? 0 : serverListData[^1].m_id;
    }

    public static void Ret_Login(int validateResult)
    {
        if (LoginUILogic.Instance().Lives(out var login)) login.LoginSuccess();
    }

    public static void SDKVarifyFail() { }
}

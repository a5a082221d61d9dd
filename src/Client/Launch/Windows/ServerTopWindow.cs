using System.Globalization;
using Engine;
using WidgetKit;
using static Games.GlobeDefine.GameDefine_Globe;

/// <summary>The selected server, and the fields and the button for logging in.</summary>
public class ServerTopWindow : Component
{
    /// <summary>A server that can be selected although it is not in the downloaded list.</summary>
    public class ServerData(string ip, string serverName)
    {
        public string ip = ip;
        public string serverName = serverName;
    }

    const int GamePort = 3100, OpenSound = 533, LoopingSound = 869;
    const float MessagePatience = 2f;

    public static string LoginUserName = "";

    /// <summary>The name and the address of the selected server.</summary>
    public static string LoginServerName = "", LoginServerID = "";
    public static ServerTopWindow? m_Instance;

    public Label? labelCurServer, labelVersion;
    public Sprite? curServerState;
    public InputField? UserPassword, UserName;
    public PopupList? m_ServerPopList;

    /// <summary>The address used for logging in.</summary>
    public string CurServerIp = "";

    /// <summary>Additional servers for development, which are listed in a setting.</summary>
    public List<ServerData> serverListData = [.. BuiltInServers()];

    /// <summary>Whether a login is about to start.</summary>
    public bool isSendMsg;

    /// <summary>Whether the buttons can be used.</summary>
    public bool isCGPlayOver;

    uint m_dadouSoundGuid;

    /// <summary>The login button is disabled until this time, because the characters are loading.</summary>
    float charactersDue;

    static IEnumerable<ServerData> BuiltInServers() =>
        from entry in PlatformSettings.Get("Servers").Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
        let parts = entry.Split('@')
        where parts.Length == 2
        select new ServerData(parts[1], parts[0]);

    /// <summary>Returns the window, or null if it has been destroyed.</summary>
    public static ServerTopWindow? Instance() => m_Instance.Lives(out var window) ? window : null;

    static ServerTopWindow() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        LoginUserName = LoginServerName = LoginServerID = "";
        m_Instance = null;
    }

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public override void OnStart()
    {
        if (m_ServerPopList != null)
            foreach (var server in serverListData) m_ServerPopList.AddItem(server.serverName);
        GameManager.gameManager.ClientNetType = GlobalDefine.ClientNetConnectType.OnLine;
        ShowLastServer();
        FillAccount();
        ChooseServer();
        PlaySounds();
        isCGPlayOver = false;
        SDKCallback.Instance().Relogin();
        isCGPlayOver = true;
    }

    void ShowLastServer()
    {
        if (LoginData.GetServerListDataByID(PlayerPreferenceData.LastServer) is { } last)
        {
            SetCurServerInfo(last);
        }
        else if (LoginData.serverListData.Count > 0)
        {
            PlayerPreferenceData.LastServer = LoginData.GetRecommandServerID();
            SetCurServerInfo(LoginData.GetServerListDataByID(PlayerPreferenceData.LastServer));
        }
    }

    void FillAccount()
    {
        string account = PlayerPreferenceData.LastAccount, password = account.Length > 0 ? PlayerPreferenceData.LastPsw : "";
        if (UserName != null) UserName.Value = account.Length > 0 ? account : Dice.Range(100, 100000).ToString(CultureInfo.InvariantCulture);
        if (UserPassword != null) UserPassword.Value = password.Length > 0 ? password : PlatformSettings.Get("PasswordPlaceholder");
    }

    /// <summary>Selects the last server if the scripts' list still contains it, or otherwise the first one in that list.</summary>
    public void ChooseServer()
    {
        if (!LuaManager.GetInstance().Lives(out var scripts)) return;
        var last = PlayerPreferenceData.LastServerIP;
        if (last.Length > 0 && scripts.CallFunction("ServerDataManager.IsHaveServerByIp", [last]) is [true, ..])
            SetServerData(last, PlayerPreferenceData.LastServerName);
        else
            scripts.CallFunction("ServerDataManager.SetFirstServer");
    }

    void PlaySounds()
    {
        if (!GameManager.gameManager.SoundManager.Lives(out var sounds)) return;
        sounds.PlaySoundEffect(OpenSound, 1f);
        m_dadouSoundGuid = sounds.PlaySoundEffect(LoopingSound, 1f);
    }

    public override void OnDisabled()
    {
        isSendMsg = false;
        if (m_dadouSoundGuid == 0) return;
        if (GameManager.gameManager != null && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.StopSoundEffectByGlobalID(m_dadouSoundGuid);
        m_dadouSoundGuid = 0;
    }

    public void SetCurServerInfo(LoginData.ServerListData? entry)
    {
        if (entry is null) return;
        labelCurServer.SetText(entry.m_name);
        PlayerPreferenceData.LastServer = entry.m_id;
        ShowState(entry.m_state);
    }

    /// <summary>Selects a server for the login.</summary>
    public void SetServerData(string ip, string name)
    {
        CurServerIp = LoginServerID = ip;
        PlayerPreferenceData.LastServerIP = ip;
        labelCurServer.SetText(name);
        LoginServerName = name;
        PlayerPreferenceData.LastServerName = name;
        // An address that is not in the list is kept, but the state of its server is unknown.
        if (LoginData.GetServerListDataByIP(ip) is not { } entry)
        {
            if (curServerState != null) curServerState.SpriteName = "";
            return;
        }
        GameManager.gameManager.PlayerDataPool.SetCurrentServerID(entry.m_serverId);
        ShowState(entry.m_state);
    }

    public void PopListValueChangeHandler()
    {
        if (m_ServerPopList == null) return;
        var name = m_ServerPopList.Value;
        if (serverListData.Find(server => server.serverName == name) is { } chosen) SetServerData(chosen.ip, chosen.serverName);
    }

    public string GetServerStateSprite(ServerListItem.State state) => StateSprite((int)state);

    internal static string StateSprite(int state) => (ServerListItem.State)state switch
    {
        ServerListItem.State.WeiHu => "fwq_wh",
        ServerListItem.State.YongJi or ServerListItem.State.BaoMan => "fwq_bm",
        _ => "fwq_lc",
    };

    void ShowState(int state)
    {
        if (curServerState != null) curServerState.SpriteName = StateSprite(state);
    }

    public void ChooseServerBtnHandle()
    {
        if (isCGPlayOver) UIManager.ShowUI(UIInfo.ServerChooseListUI);
    }

    /// <summary>Logs in when Enter is pressed, unless another window covers the fields. A field with focus handles the key itself.</summary>
    public override void OnFrame()
    {
        if (!InputState.KeyPressed(Keys.Enter) || !UIManager.HearsKeys(Object) || !UserName.Lives(out var name)) return;
        if (name.Get<Widget>().Lives(out var field) && KitCamera.Reaches(field)) OnBtnOkClick();
    }

    public void OnBtnOkClick()
    {
        if (!isCGPlayOver || Clock.Now < charactersDue || AsksForMore()) return;
        PopListValueChangeHandler();
        SDKCallback.Instance().Login(TextOf(UserName), TextOf(UserPassword), CurServerIp);
    }

    /// <summary>
    /// Shows an error if the name or the password is missing, and returns whether it did. The platform would otherwise log in with its own account,
    /// and players could not find their characters again by name.
    /// </summary>
    bool AsksForMore()
    {
        const int noName = 5, noPassword = 6;
        var missing = UserName != null && TextOf(UserName).Length == 0 ? noName : UserPassword != null && TextOf(UserPassword).Length == 0 ? noPassword : 0;
        if (missing != 0) LoginMessage.ShowLoginMessageBox(missing, LoginMessage.EventInvalidOperation, MESSAGEBOX_TYPE.TYPE_OK, LoginMessage.DIC_ID.TITLE);
        return missing != 0;
    }

    /// <summary>
    /// Shows a message and then logs in. Clicking the button again changes the data that this login will send, but does not start another one.
    /// </summary>
    public void TokenLogin(LoginMessage.LoginDelegate loginDelegate)
    {
        if (isSendMsg) return;
        isSendMsg = true;
        StartTask(LoginMessage.ShowConnectMessageBox());
        StartTask(LoginMessage.DoFunc_AfterMessageIsShow(() =>
        {
            isSendMsg = false;
            loginDelegate();
        }, MessagePatience));
    }

    /// <summary>
    /// Disables the login button while the characters load, because another login would give up the player's place on the server. If they
    /// never arrive, the button works again after a while.
    /// </summary>
    internal static void AwaitCharacters()
    {
        if (Instance().Lives(out var window)) window.charactersDue = Clock.Now + LoginMessage.TimeOut;
    }

    /// <summary>Logs in without the account platform.</summary>
    public void LoginAndShowMessage()
    {
        LoginMessage.ShowNameLogin(ClientNetMng.SendLogin(TextOf(UserName), TextOf(UserPassword), CurServerIp, GamePort, GameManager.AppVersion.GetServerVersion()));
        isSendMsg = false;
    }

    static string TextOf(InputField? field) => field != null ? field.Value : "";
}

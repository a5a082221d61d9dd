using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Connection;
using Engine;
using TvSdk;
using static Games.GlobeDefine.GameDefine_Globe;
using static UserBehaviorDefine;

// Login with the platform's token, and logout.
public partial class SDKCallback
{
    /// <summary>The step that follows when the platform returns a token.</summary>
    public enum CONNECT_BILLING_TYPE { UNKNOWN = 0, FRIST_LOGIN = 1, PC_SCAN_LOGIN = 2, GETROLELIST_LOGIN = 3, SCAN_LOGIN = 4, ENTERGAME_LOGIN = 5 }

    /// <summary>The step that follows when the server accepts the login.</summary>
    public enum CONNECT_GAMESERVER_TYPE { UNKNOWN = 0, GETROLLSERVER_LOGIN = 1, SCAN_LOGIN = 2, ENTERGAME_LOGIN = 3 }

    /// <summary>What triggered the last logout.</summary>
    public enum ReLoginType { UNKOWN = 0, GAME_START_RELOGIN = 1, GAME_RELOGIN = 2, USER_RELOGIN = 3, USER_LOGOUT = 4 }

    const int Tries = 3, TimedOut = 102;

    /// <summary>Details of the last login to a server, for troubleshooting.</summary>
    public static string LoginErrMsg = "";
    public static CONNECT_BILLING_TYPE m_ConnectBilling;
    public static CONNECT_GAMESERVER_TYPE m_ConnectServer;

    ReLoginType reLoginType = ReLoginType.GAME_START_RELOGIN;

    // The server, account and password for the next login.
    string host = "", userName = "", password = "";

    /// <summary>Logs in with the given account when the player presses the login button.</summary>
    public void Login(string userName, string password, string ip)
    {
        (this.userName, this.password, host) = (userName, password, ip);
        gameEvent(EnumIndex.LoginStart);
        ConnectFor(CONNECT_BILLING_TYPE.ENTERGAME_LOGIN, CONNECT_GAMESERVER_TYPE.ENTERGAME_LOGIN);
    }

    /// <summary>
    /// Shows in the server window that a login is in progress, and then starts it. If there is no token yet, requests one from the platform first.
    /// The platform's reply then calls this method again.
    /// </summary>
    void ConnectFor(CONNECT_BILLING_TYPE reason, CONNECT_GAMESERVER_TYPE purpose)
    {
        (m_ConnectBilling, m_ConnectServer) = (reason, purpose);
        if (isTokenNull()) TokenLogin((int)reason);
        else if (ServerTopWindow.Instance().Lives(out var window)) window.TokenLogin(LoginAndShowMessage);
    }

    /// <summary>Requests a token from the platform, unless there is one already.</summary>
    public void TokenLogin(int LoginType)
    {
        if (!isTokenNull()) return;
        if (!GCGame.Utils.IsScanLogin() && LoginUILogic.Instance().Lives(out var login)) login.SdkTokenLogin();
        gameEvent(EnumIndex.OpenSdkLoginUI);
        m_ConnectBilling = (CONNECT_BILLING_TYPE)LoginType;
        Game.login();
    }

    /// <summary>Requests the player's characters on all servers.</summary>
    public void DoRequireRole()
    {
        if (isTokenNull())
        {
            TokenLogin((int)CONNECT_BILLING_TYPE.GETROLELIST_LOGIN);
            return;
        }
        m_ConnectBilling = CONNECT_BILLING_TYPE.GETROLELIST_LOGIN;
        if (ServerTopWindow.Instance() == null) return;
        TakeLoginServer();
        ConnectFor(CONNECT_BILLING_TYPE.GETROLELIST_LOGIN, CONNECT_GAMESERVER_TYPE.GETROLLSERVER_LOGIN);
    }

    public void Scan()
    {
        TakeLoginServer();
        ConnectFor(CONNECT_BILLING_TYPE.SCAN_LOGIN, CONNECT_GAMESERVER_TYPE.SCAN_LOGIN);
    }

    void TakeLoginServer() => host = LoginData.loginServerData?.m_ip ?? "";

    public void LoginLoginServer(string ip) => host = ip;
    public void Relogin() { }

    /// <summary>Repeats a queued login with the token that it used before.</summary>
    public void WaitLoginServer(string saveToken)
    {
        m_Token = saveToken;
        LoginAndShowMessage();
    }

    /// <summary>Discards the token. After a login by QR code, it is kept unless <paramref name="force"/> is set.</summary>
    public void ClearToken(bool force)
    {
        if (force || !GCGame.Utils.IsScanLogin()) m_Token = null;
    }

    void LoginCallback(int code, string message, JsonObject result)
    {
        if (code == ResultCode.LOGIN_SUCCESS) DoLogin(result);
        else Game.showToast(message);
    }

    void DoLogin(JsonObject result)
    {
        Log.Info("---------------DoLogin");
        (m_ValidateInfo, m_Opcode, m_ChannelId) = (DataText(result, "validateInfo"), DataText(result, "opcode"), DataText(result, "channel_id"));
        m_Token = new JsonObject { ["validateInfo"] = m_ValidateInfo }.ToJsonString();
        gameEvent(EnumIndex.GetLoginToken);
        LoginMessage.EndSdkTokenLogin();
        switch (m_ConnectBilling)
        {
            case CONNECT_BILLING_TYPE.GETROLELIST_LOGIN: DoRequireRole(); break;
            case CONNECT_BILLING_TYPE.PC_SCAN_LOGIN: GetHost(); break;
            case CONNECT_BILLING_TYPE.SCAN_LOGIN: ConnectFor(m_ConnectBilling, CONNECT_GAMESERVER_TYPE.SCAN_LOGIN); break;
            case CONNECT_BILLING_TYPE.ENTERGAME_LOGIN: ConnectFor(m_ConnectBilling, CONNECT_GAMESERVER_TYPE.ENTERGAME_LOGIN); break;
        }
    }

    /// <summary>Logs in to the chosen server. The game pauses until this is done, but its window stays responsive.</summary>
    public void LoginAndShowMessage()
    {
        LoginErrMsg = "";
        var start = Now();
        var tried = new StringBuilder();
        var (result, attempts) = Connect(tried);
        LoginErrMsg = $"#{result},{attempts},{start},{Now()},{host},{tried}*";
        Log.Info($"The login to {host} returned {result} after {attempts} retries");
        if (result == LoginResult.Success) OnLoggedIn();
        else OnLoginFailed(result);
    }

    static string Now() => DateTime.Now.ToString("hhmmss", CultureInfo.InvariantCulture);

    /// <summary>Returns the game server or login server with the current address, or null if there is none.</summary>
    LoginData.ServerListData? ServerOfHost() => LoginData.GetServerListDataByIP(host) ?? LoginData.loginserverListData.Find(server => server.m_ip == host);

    (int Result, int Attempts) Connect(StringBuilder tried)
    {
        if (ServerOfHost() is not { } server)
        {
            Log.Warning($"The server list contains no server with the address {host}");
            return (LoginResult.Failed, 0);
        }
        var eventLog = TVSDK.Instance.GetZelkAppId();
        for (var attempt = 0; attempt < Tries; attempt++)
        {
            var address = host2ip(host.Trim(), tried).Trim();
            if (address.Length == 0) address = host;
            tried.Append(',').Append(address);
            ClientNetMng.SetProxyAddress(server.m_ip_proxy, server.m_port_proxy);
            var result = ClientNetMng.SendLoginALL(userName, password, m_Token ?? "", m_Opcode, m_ChannelId, eventLog, address, server.m_port);
            if (result != TimedOut || server.m_port_proxy < 1) return (result, attempt);
        }
        return (TimedOut, Tries);
    }

    internal static string host2ip(string hostName, StringBuilder tried)
    {
        if (IPAddress.TryParse(hostName, out _)) return hostName;
        try
        {
            if (Array.Find(LookUp(hostName), static address => address.AddressFamily is AddressFamily.InterNetwork or AddressFamily.InterNetworkV6)
                is { } found) return found.ToString();
        }
        catch (Exception e) when (e is SocketException or ArgumentException or OperationCanceledException)
        {
            Log.Warning($"Cannot find the address of {hostName}: {e.Message}");
            tried.Append(",e");
        }
        tried.Append(",null");
        return "";
    }

    /// <summary>Looks up a host name while keeping the window responsive, because this can take several seconds.</summary>
    static IPAddress[] LookUp(string hostName)
    {
        const int interval = 20, patience = 5000;
        using var ending = new CancellationTokenSource(patience);
        var look = Dns.GetHostAddressesAsync(hostName, ending.Token);
        while (Task.WaitAny([look], interval) < 0 && !ending.IsCancellationRequested && App.KeepWaiting()) { }
        return look.IsCompleted ? look.GetAwaiter().GetResult() : [];
    }

    void OnLoginFailed(int result)
    {
        LoginMessage.ShowLoginMessageBox(result, LoginMessage.EventLogin, MESSAGEBOX_TYPE.TYPE_OK, LoginMessage.DIC_ID.TITLE);
        ClearToken(false);
        if (result == LoginResult.Queued) return;
        QueueUpUIMessageController.CloseQueueUpUI();
        if (result != LoginResult.TokenRefused) return;
        Game.tokenVerify(false, "", "", TextOf(ClientNetMng.accessToken));
        if (!GCGame.Utils.IsCoolpadChannel()) TokenLogin((int)m_ConnectBilling);
    }

    void OnLoggedIn()
    {
        QueueUpUIMessageController.CloseQueueUpUI();
        m_GameUID = TextOf(ClientNetMng.gameUID);
        Game.tokenVerify(true, gameUID, TextOf(ClientNetMng.channelOID), TextOf(ClientNetMng.accessToken));
        SaveLogin();
        ReportServer(TextOf(ClientNetMng.serverID));
        gameEvent(EnumIndex.LoginSuccess);
        LoginMessage.isWaiting = false;
        MessageBoxLogic.CloseBox();
        switch (m_ConnectServer)
        {
            case CONNECT_GAMESERVER_TYPE.GETROLLSERVER_LOGIN:
                ClientNetLogic.GetInstance().SetIsInGame(false);
                if (LoginUILogic.Instance().Lives(out var login)) login.StartTask(login.TryGetServerRoleList());
                ClearToken(false);
                break;
            case CONNECT_GAMESERVER_TYPE.SCAN_LOGIN:
                TakeLoginServer();
                Game.scan();
                ClearToken(false);
                break;
            case CONNECT_GAMESERVER_TYPE.ENTERGAME_LOGIN:
                ClientNetLogic.GetInstance().SetIsInGame(true);
                ServerTopWindow.AwaitCharacters();
                break;
        }
        reLoginType = ReLoginType.UNKOWN;
        ForgetPurpose();
    }

    /// <summary>Clears the steps that would follow the next token or login.</summary>
    internal static void ForgetPurpose() => (m_ConnectBilling, m_ConnectServer) = (CONNECT_BILLING_TYPE.UNKNOWN, CONNECT_GAMESERVER_TYPE.UNKNOWN);

    /// <summary>Saves the account and the password, which are used to log in again when the player returns to character selection.</summary>
    void SaveLogin()
    {
        if (userName.Length == 0 || password.Length == 0) return;
        PlayerPreferenceData.LastAccount = userName;
        PlayerPreferenceData.LastPsw = password;
    }

    void ReportServer(string serverId)
    {
        Log.Info("The server's ID is " + serverId);
        GameManager.gameManager.PlayerDataPool.SetCurrentServerID(serverId);
        if (int.TryParse(serverId, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)) enterServer(id, ServerTopWindow.LoginServerName);
    }

    static string TextOf(byte[] buffer) => Encoding.UTF8.GetString(buffer).Trim('\0');

    /// <summary>Logs out of the game. If the token is to be cleared, the player is also logged out of the platform.</summary>
    public void LogOutFromGameInner(bool isClearToken, bool force)
    {
        Log.Info($"LogOutFromGameInner {isClearToken} {force}");
        if (isClearToken)
        {
            if (ApiAvailable(ApiCode.SWITCH_USER)) Game.switchUser();
            else if (ApiAvailable(ApiCode.LOGOUT)) Game.logout();
        }
        ClearToken(force);
        reLoginType = ReLoginType.GAME_RELOGIN;
        DoLogOut(null);
    }

    /// <summary>Returns to the login screen. If the player is there already, logs in with the given data, if there is any.</summary>
    void DoLogOut(JsonObject? result)
    {
        if (RoleCreateController.Instance().Lives(out var creation)) creation.ReturnLogin();
        else if (RoleChooseController.Instance().Lives(out var choice)) choice.ReturnLogin();
        else if (GameManager.gameManager != null && GameManager.gameManager.RunningScene != 0) GameManager.gameManager.ReLogin();
        else if (result is not null) DoLogin(result);
    }

    void LoginOutCallback(int code, string message)
    {
        if (code != ResultCode.LOGOUT)
        {
            Game.showToast(message);
            return;
        }
        ClearToken(false);
        if (reLoginType != ReLoginType.GAME_RELOGIN) DoLogOut(null);
    }

    void SwitchUserCallback(int code, string message, JsonObject result)
    {
        Log.Info($"SwitchUserCallback {reLoginType}");
        if (code != ResultCode.SWITCH_USER_SUCCESS)
        {
            Game.showToast(message);
        }
        else if (reLoginType == ReLoginType.GAME_RELOGIN)
        {
            DoLogin(result);
        }
        else
        {
            reLoginType = ReLoginType.USER_RELOGIN;
            ClearToken(false);
            DoLogOut(result);
        }
    }

    public void enterServer(int serverId, string serverName) => Game.enterServer(serverId, serverName);
    public void RoleCreate(string roleId, string roleName, int roleLevel, long roleCreateTime) => Game.roleCreate(roleId, roleName, roleLevel, roleCreateTime);
    public void RoleUpgrade(int newRoleLevel) => Game.roleUpgrade(newRoleLevel);

    public void GameStarted(string roleId, string roleName, int roleLevel, string partyName, int balance, int vipLevel, long roleCreateTime) =>
        Game.gameStarted(roleId, roleName, roleLevel, partyName, balance, vipLevel, roleCreateTime);
}

using Connection;
using Engine;

public partial class ClientNetMng
{
    /// <summary>Fixed steps between two tries of a login that waits in the queue.</summary>
    const int StepsBetweenTries = 300;

    // Filled by the library at a login, as text that ends in zero bytes.
    public static byte[] gameUID = new byte[64];
    public static byte[] channelOID = new byte[64];
    public static byte[] serverID = new byte[16];
    public static byte[] accessToken = new byte[1024];

    /// <summary>Opens a server beside the game where none is open, or says why not. Whoever runs the program may know how.</summary>
    internal static Func<string>? OpenServer;

    static string m_serverTrouble = "";

    static int m_nLoginStatus;
    static int m_nFixedUpdateCount;

    // The login that waits in the queue. Kept only while it does: these are the player's secrets.
    static string m_szLoginName = "";
    static string m_szLoginPasswd = "";
    static string m_szLoginToken = "";
    static string m_szLoginOPCode = "";
    static string m_szLoginChannelID = "";
    static string m_szLoginZELKChannelID = "";
    static string m_szLoginIP = "";
    static int m_nLoginPort;
    static int m_nLoginVersion;
    static bool isNameLogin;

    public static int SendLogin(string userName, string password, string ip, int port, int version)
    {
        if (string.IsNullOrEmpty(ip)) ip = PlayerPreferenceData.LastServerIP;
        if (string.IsNullOrEmpty(ip)) return LoginResult.NetworkError;
        AskForServer();
        var result = ConnectionLibrary.Current.Login(userName, password, ip, port, version, SDKCallback.Instance().GetDeiveId(), (int)App.Kind);
        if (TakeLoginStatus(result))
        {
            (m_szLoginName, m_szLoginPasswd) = (userName, password);
            (m_szLoginIP, m_nLoginPort, m_nLoginVersion, isNameLogin) = (ip, port, version, true);
        }
        return result;
    }

    public static int SendLoginALL(string userName, string password, string token, string opcode, string channelId, string zelkChannelId,
        string ip, int port)
    {
        ClearLoginBuffers();
        AskForServer();
        var result = ConnectionLibrary.Current.LoginAll(userName, password, token, opcode, channelId, zelkChannelId, gameUID, channelOID,
            serverID, accessToken, ip, port, ServerVersion(), SDKCallback.Instance().GetDeiveId(), (int)App.Kind);
        if (TakeLoginStatus(result))
        {
            (m_szLoginName, m_szLoginPasswd) = (userName, password);
            SaveTokenLogin(token, opcode, channelId, zelkChannelId, ip, port);
        }
        return result;
    }

    public static int SendLoginByToken(string token, string opcode, string channelId, string zelkChannelId, string ip, int port)
    {
        ClearLoginBuffers();
        AskForServer();
        var result = ConnectionLibrary.Current.LoginByToken(token, opcode, channelId, zelkChannelId, gameUID, channelOID,
            serverID, accessToken, ip, port, ServerVersion(), SDKCallback.Instance().GetDeiveId(), (int)App.Kind);
        if (TakeLoginStatus(result)) SaveTokenLogin(token, opcode, channelId, zelkChannelId, ip, port);
        return result;
    }

    internal static void AskForServer() => m_serverTrouble = OpenServer?.Invoke() ?? "";

    /// <summary>What a player is told when no server answers: with the reason, where the game knows one.</summary>
    internal static string WithTrouble(string text) => m_serverTrouble.Length == 0 ? text : $"{text}\n{m_serverTrouble}";

    /// <summary>Proxies are not in use.</summary>
    public static int SetProxyAddress(string proxyIp, int proxyPort) => LoginResult.NetworkError;

    /// <summary>What the last login came to.</summary>
    internal static int LoginStatus => m_nLoginStatus;

    /// <summary>Logs in again for a place that may have become free. -1 when no login waits.</summary>
    public static int TryLoginWhenWait()
    {
        if (m_nLoginStatus != LoginResult.Queued) return -1;
        // A login by name alone has no token that the account platform could use again.
        if (isNameLogin)
            LoginMessage.ShowNameLogin(SendLogin(m_szLoginName, m_szLoginPasswd, m_szLoginIP, m_nLoginPort, m_nLoginVersion));
        else
            SDKCallback.Instance().WaitLoginServer(m_szLoginToken);
        return 0;
    }

    /// <summary>The place in the login queue from 0, or -1.</summary>
    public static int GetConnectionWaitPosition() =>
        m_nLoginStatus == LoginResult.Queued ? ConnectionLibrary.Current.GetConnectionPosition() : -1;

    public static void OnClickCancelQueue()
    {
        ConnectionLibrary.Current.ReleaseConnection();
        ClearTryLoginInfo();
    }

    public static void ClearTryLoginInfo()
    {
        m_nLoginStatus = m_nFixedUpdateCount = 0;
        ForgetLogin();
    }

    static void StepLoginQueue()
    {
        if (m_nLoginStatus != LoginResult.Queued) return;
        m_nFixedUpdateCount++;
        if (m_nFixedUpdateCount % StepsBetweenTries == 0) TryLoginWhenWait();
    }

    /// <summary>True when the login waits and its arguments are needed again.</summary>
    static bool TakeLoginStatus(int result)
    {
        m_nLoginStatus = result;
        ForgetLogin();
        return result == LoginResult.Queued;
    }

    static void SaveTokenLogin(string token, string opcode, string channelId, string zelkChannelId, string ip, int port)
    {
        (m_szLoginToken, m_szLoginOPCode, m_szLoginChannelID, m_szLoginZELKChannelID) = (token, opcode, channelId, zelkChannelId);
        (m_szLoginIP, m_nLoginPort) = (ip, port);
    }

    static void ForgetLogin()
    {
        m_szLoginName = m_szLoginPasswd = m_szLoginToken = m_szLoginOPCode = "";
        m_szLoginChannelID = m_szLoginZELKChannelID = m_szLoginIP = "";
        m_nLoginPort = m_nLoginVersion = 0;
        isNameLogin = false;
    }

    static void ClearLoginBuffers()
    {
        Array.Clear(gameUID);
        Array.Clear(channelOID);
        Array.Clear(serverID);
        Array.Clear(accessToken);
    }

    static int ServerVersion() =>
        GameManager.gameManager != null && GameManager.AppVersion != null ? GameManager.AppVersion.GetServerVersion() : 0;
}

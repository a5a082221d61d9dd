using Connection;
using Engine;

public partial class ClientNetMng
{
    /// <summary>The number of fixed steps between attempts to log in while waiting in the queue.</summary>
    const int StepsBetweenTries = 300;

    // Filled by the connection library at login, as zero-terminated text.
    public static byte[] gameUID = new byte[64];
    public static byte[] channelOID = new byte[64];
    public static byte[] serverID = new byte[16];
    public static byte[] accessToken = new byte[1024];

    /// <summary>
    /// Starts a local server if none is running. Returns an error message, or an empty string on success. Set by the program that starts the game.
    /// </summary>
    internal static Func<string>? OpenServer;

    static string m_serverError = "";

    static int m_nLoginStatus;
    static int m_nFixedUpdateCount;

    // The arguments of a queued login. They contain secrets, so they are only kept while the login is in the queue.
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
        EnsureServer();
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
        EnsureServer();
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
        EnsureServer();
        var result = ConnectionLibrary.Current.LoginByToken(token, opcode, channelId, zelkChannelId, gameUID, channelOID,
            serverID, accessToken, ip, port, ServerVersion(), SDKCallback.Instance().GetDeiveId(), (int)App.Kind);
        if (TakeLoginStatus(result)) SaveTokenLogin(token, opcode, channelId, zelkChannelId, ip, port);
        return result;
    }

    internal static void EnsureServer() => m_serverError = OpenServer?.Invoke() ?? "";

    /// <summary>If a local server could not be started, adds the reason to an error message for the player.</summary>
    internal static string WithServerError(string text) => m_serverError.Length == 0 ? text : $"{text}\n{m_serverError}";

    /// <summary>Not supported.</summary>
    public static int SetProxyAddress(string proxyIp, int proxyPort) => LoginResult.NetworkError;

    internal static int LoginStatus => m_nLoginStatus;

    /// <summary>Repeats a queued login in case a place has become free. Returns -1 if no login is queued.</summary>
    public static int TryLoginWhenWait()
    {
        if (m_nLoginStatus != LoginResult.Queued) return -1;
        // A login by name has no token that the account platform could reuse.
        if (isNameLogin)
            LoginMessage.ShowNameLogin(SendLogin(m_szLoginName, m_szLoginPasswd, m_szLoginIP, m_nLoginPort, m_nLoginVersion));
        else
            SDKCallback.Instance().WaitLoginServer(m_szLoginToken);
        return 0;
    }

    /// <summary>Returns the position in the login queue, starting at 0, or -1 if no login is queued.</summary>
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

    /// <summary>Stores the result of a login. Returns true if it is queued, in which case its arguments must be stored too.</summary>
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

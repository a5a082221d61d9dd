/*
 * Gives access to the connection object, which registers itself in OnWake and holds the player's
 * clientCI. Logging in reports -1.
 */
using Engine;

// Stand-in: nothing is sent or received.
public class ClientNetMng : Component
{
    public static byte[]? serverID;
    static ClientNetMng? m_Instance;
    public bool bLoadingScn;
    public ClientCI? clientCI { get; set; }

    public override void OnWake() => m_Instance = this;
    /// <summary>
    /// Null until OnWake has run, in spite of the return type; GetClientCI and EnterScene check for
    /// that.
    /// </summary>
    public static ClientNetMng GetInstance() => m_Instance!;
    public void SetLoadingScn(bool boo) => bLoadingScn = boo;
    public void OnApplicationQuit() => Navigation.GameEnd();
    public static int SendLogin(string userName, string password, string ip, int port, int version) => -1;

    public static void EnterScene(int iScnID)
    {
        // EnterScene doesn't clear this flag again; that takes a call of SetLoadingScn(false).
        if (m_Instance != null) m_Instance.SetLoadingScn(true);
        LoadingWindow.LoadScene(iScnID);
    }
}

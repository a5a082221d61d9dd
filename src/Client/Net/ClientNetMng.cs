using Connection;
using Engine;

/// <summary>
/// The game's interface to the connection library. It handles logins and character slots, and sends and receives packets. It is a component of the
/// game manager's object and exists in all scenes.
/// </summary>
public partial class ClientNetMng : Component, IMessageSender
{
    const int TextTitle = 4985;
    const int EventEnterGame = 5;

    static ClientNetMng? m_Instance;

    public bool bLoadingScn;
    ClientNetLogic m_ClientNetLogic = null!;
    Action receive = null!;
    ClientCI? m_MianClientCI;

    public ClientCI? clientCI => m_MianClientCI;

    public static bool IsLoadingScene => m_Instance != null && m_Instance.bLoadingScn;

    public static ClientNetMng GetInstance() => m_Instance!;

    public override void OnWake()
    {
        if (m_Instance != null)
        {
            Destroy(Object);
            return;
        }
        Object.Survive();
        m_Instance = this;
        MessageSender.Current = this;
        m_ClientNetLogic = ClientNetLogic.GetInstance();
        receive = m_ClientNetLogic.Logic;
    }

    public override void OnFrame()
    {
        if (m_Instance == this) m_MianClientCI?.Update(Clock.Delta);
    }

    public override void OnFixedStep()
    {
        if (m_Instance != this) return;
        if (bLoadingScn) GetSlotStatus(); // Each call keeps the connection alive. Otherwise, the server would disconnect the player.
        else MessageBoxLogic.OpenUnrequested(receive);
        StepLoginQueue();
    }

    public override void OnPause(bool paused)
    {
        if (paused)
        {
            ConnectionLibrary.Current.SetClientToBack(1, ClientNetLogic.DROPTIME);
            return;
        }
        Log.Info("OnApplication Pause false");
        ConnectionLibrary.Current.SetClientToBack(0, 0);
    }

    public override void OnQuit() => OnApplicationQuit();

    /// <summary>Leaves the game and disconnects. Also called when the player returns to the login screen.</summary>
    public void OnApplicationQuit()
    {
        SendLeaveGame();
        ConnectionLibrary.Current.ReleaseNetWork();
        Navigation.GameEnd();
    }

    static ClientNetMng() => GameStatics.EndWithGame(Forget);

    /// <summary>Clears the static data of the network code.</summary>
    static void Forget()
    {
        ClearTryLoginInfo();
        ClearLoginBuffers();
        MessageSender.Current = null;
    }

    /// <summary>Creates an empty data object for the next character that the player enters the game with, replacing the previous one.</summary>
    public ClientCI CreateMainClientCI()
    {
        m_MianClientCI = new ClientCI();
        Scripts.Call("ClientCI.CreateMainClientCI");
        return m_MianClientCI;
    }

    /// <summary>Sets whether a scene is loading. Received packets wait until it has loaded.</summary>
    public void SetLoadingScn(bool boo) => bLoadingScn = boo;

    /// <summary>Returns a <see cref="SlotStatus"/> value.</summary>
    public static int GetSlotStatus() => ConnectionLibrary.Current.RequestSlotStatus();

    public static void SendCharListRequest() => ConnectionLibrary.Current.CharListReq();
    public static void SendSelectChar(int nSlected) => ConnectionLibrary.Current.SelectReq(nSlected);
    public static void SendDeleteChar(int nDelete) => ConnectionLibrary.Current.DeleteReq(nDelete);

    /// <param name="szName">The name in GBK.</param>
    public static void SendCreateChar(int nSlot, int nIcon, int nModel, byte[] szName) =>
        ConnectionLibrary.Current.CreateReq(nSlot, nIcon, nModel, szName, szName.Length);

    /// <param name="szName">The name in UTF-8.</param>
    public static void SendCreateChar(byte[] szName, int nSlot, int nIcon, int nModel) =>
        SendCreateChar(nSlot, nIcon, nModel, ConverUtil.utf8ToGbk(szName));

    public static void SendEnterGame()
    {
        var result = ConnectionLibrary.Current.EnterGame();
        LoginMessage.ShowLoginMessageBox(result, EventEnterGame, Games.GlobeDefine.GameDefine_Globe.MESSAGEBOX_TYPE.TYPE_OK, TextTitle);
    }

    public static int SendLeaveGame() => ConnectionLibrary.Current.LeaveGame();

    /// <summary>Loads a scene. 0 is the login scene.</summary>
    public static void EnterScene(int iScnID)
    {
        if (GameManager.gameManager != null && !KRTelePortPoint.IsCanPlaySounds && GameManager.gameManager.SoundManager != null)
            GameManager.gameManager.SoundManager.StopAllSoundEffect();
        if (m_Instance != null) m_Instance.SetLoadingScn(true);
        LoadingWindow.LoadScene(iScnID);
    }
}

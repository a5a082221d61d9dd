using Engine;
using Games.Mission;
using Games.Scene;
using GCGame.Table;
using KRCommon;

/// <summary>
/// The root of the running game: one component on an object that survives every scene. It creates the managers of all other
/// rooms in a fixed order, holds them, and gives them their turn in each frame.
/// <para>Services are declared as present, since most of the game runs only after they were made; code that can run earlier
/// compares them with null.</para>
/// </summary>
public partial class GameManager : Component
{
    public delegate void InitDataFinishDelegate();
    public delegate void LoadRawDataFinishDelegate(byte[] data);

    /// <summary>The one instance.</summary>
    public static GameManager gameManager = null!;

    /// <summary>Free for scripts.</summary>
    public static Shader? m_ShaderForStealth;

    /// <summary>Tables load and script types are bound on worker threads.</summary>
    public static bool IsLoadInThread = true;

    static GameManager() => GameStatics.EndWithGame(Forget);

    MethodManager m_MethodManager = null!;
    SceneLogic m_SceneLogic = null!;
    bool m_bOnLineState = true;

    /// <summary>Who moves the world of the present scene: the server, the client, or both.</summary>
    public GlobalDefine.ClientNetConnectType ClientNetType = GlobalDefine.ClientNetConnectType.OnLine;

    bool m_bShowMainPlayerServerTrace;
    ActiveScene m_ActiveScene = null!;
    MissionManager m_MissionManager = null!;
    TableManager m_TableManager = null!;
    SoundManager m_SoundManager = null!;
    EffectManager m_EffectManager = null!;
    ClientTongMgr m_TongMgr = null!;
    MountDataManager m_MountDataMgr = null!;
    ItemEventMgr m_ItemEventMgr = null!;
    ClientNetMng m_NetManager = null!;
    LuaManager m_LuaManager = null!;
    PlayerData m_PlayerDataPool = new();
    ClientNetMngForLua m_ClientNetMngForLua = null!;
    int m_RunningScene;
    bool m_IsMainPlayerDoingAI;
    AutoSearchManager m_SearchManager = null!;
    DebuggerManager m_Debugger = null!;
    LogManager m_Log = null!;
    FsmManager m_Fsm = null!;
    ProcedureManager m_Procedure = null!;
    AppVersionManager m_AppVersion = null!;
    Photographer m_Photographer = null!;
    ShareManager m_ShareManager = null!;
    ObjPoolManager m_ObjPool = null!;

    /// <summary>Notices that the player has gone and saves power.</summary>
    public PowerSavingWatcher PowerSavingWatcher = null!;

    public bool IsLowAndroid;
    /// <summary>Little memory or a single processor.</summary>
    public bool IsLow;

    /// <summary>Seconds between two refreshes of a character of the scene, for the scripts.</summary>
    public float m_NPCRefreshTime = 0.05f;

    // Slots that scripts use among themselves.
    public LoadRawDataFinishDelegate? rawDataCallback;
    public InitDataFinishDelegate? initDataCallback;
    public int m_MaxErrorNum = 5;
    public WebRequest? rawWWW;
    public int m_loadErrorNum;

    /// <summary>Set when a level was rebuilt in place; a cutscene asked for meanwhile waits for it.</summary>
    public bool m_isLevelRestartOk;

    /// <summary>Holds the models of the scene's characters; hidden while a cutscene plays.</summary>
    public SceneObject SceneNpcRoot = null!;
    public SceneObject CutSceneNpcRoot = null!;

    // Tuning values that the scripts may set, see ReadConfigFromLua.
    public bool bUsePathFinderThread;
    public float fMinAttackDistance = 2.5f;
    /// <summary>Degrees the joystick must turn before the player does.</summary>
    public float MinJoyStickRotation = 30f;
    /// <summary>Metres between a character's model and its place on the server from which the model is put back.</summary>
    public float StuckResetDistance = 6f;
    /// <summary>Metres before a way point of a long path at which the next one is sent.</summary>
    public float LongPathPreSendLong = 5f;
    public bool bEnableLocalDirSmooth = true;

    /// <summary>Frames since the scene was set up.</summary>
    public int RunningScnFrameNumber;

    /// <summary>The platform was told that this login's game began.</summary>
    public bool isSDKGameStart;

    public MethodManager MethodManager { get => m_MethodManager; set => m_MethodManager = value; }
    public SceneLogic SceneLogic { get => m_SceneLogic; set => m_SceneLogic = value; }
    public bool OnLineState { get => m_bOnLineState; set => m_bOnLineState = value; }
    public bool ShowMainPlayerServerTrace { get => m_bShowMainPlayerServerTrace; set => m_bShowMainPlayerServerTrace = value; }
    public ActiveScene ActiveScene { get => m_ActiveScene; set => m_ActiveScene = value; }
    public MissionManager MissionManager => m_MissionManager;
    public TableManager TableManager => m_TableManager;
    public SoundManager SoundManager { get => m_SoundManager; set => m_SoundManager = value; }
    public EffectManager EffectManager { get => m_EffectManager; set => m_EffectManager = value; }
    public ClientTongMgr TongMgr => m_TongMgr;
    public MountDataManager MountDataMgr => m_MountDataMgr;
    public ItemEventMgr ItemEventMgr => m_ItemEventMgr;
    public ClientNetMng ClientNetMng { get => m_NetManager; set => m_NetManager = value; }
    public LuaManager LuaManager { get => m_LuaManager; set => m_LuaManager = value; }
    public PlayerData PlayerDataPool { get => m_PlayerDataPool; set => m_PlayerDataPool = value; }
    public ClientNetMngForLua ClientNetMngForLua { get => m_ClientNetMngForLua; set => m_ClientNetMngForLua = value; }

    /// <summary>The scene's id: 0 for the login scene, -1 while a scene of the game loads.</summary>
    public int RunningScene { get => m_RunningScene; set => m_RunningScene = value; }
    public bool IsMainPlayerDoingAI { get => m_IsMainPlayerDoingAI; set => m_IsMainPlayerDoingAI = value; }
    public AutoSearchManager SearchManager { get => m_SearchManager; set => m_SearchManager = value; }

    public static DebuggerManager Debugger => Registered.m_Debugger;
    public static LogManager Log => Registered.m_Log;
    public static FsmManager Fsm => Registered.m_Fsm;
    public static ProcedureManager Procedure => Registered.m_Procedure;
    public static AppVersionManager AppVersion => Registered.m_AppVersion;
    public static Photographer Photographer => Registered.m_Photographer;
    public static ShareManager ShareManager => Registered.m_ShareManager;
    public static ObjPoolManager ObjPool => Registered.m_ObjPool;

    static GameManager Registered =>
        gameManager != null ? gameManager : throw new InvalidOperationException("Game manager instance doesn't exist.");
}

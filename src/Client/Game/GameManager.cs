using Engine;
using Games.Mission;
using Games.Scene;
using GCGame.Table;
using KRCommon;

/// <summary>
/// The root component of the running game, on an object that exists in all scenes. It creates the managers of all features in a fixed order, holds
/// references to them, and updates them every frame. Most code runs after the services have been created, so they are declared as non-nullable. Code
/// that can run earlier must compare them with null.
/// </summary>
public partial class GameManager : Component
{
    public delegate void InitDataFinishDelegate();
    public delegate void LoadRawDataFinishDelegate(byte[] data);

    public static GameManager gameManager = null!;

    /// <summary>Not used by the game itself. Available to scripts.</summary>
    public static Shader? m_ShaderForStealth;

    /// <summary>Whether tables are loaded and script types are bound on background threads.</summary>
    public static bool IsLoadInThread = true;

    static GameManager() => GameStatics.EndWithGame(Forget);

    MethodManager m_MethodManager = null!;
    SceneLogic m_SceneLogic = null!;
    bool m_bOnLineState = true;

    /// <summary>Where the current scene is simulated, which can be on the server, on the client or on both.</summary>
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

    /// <summary>Reduces power consumption while the player is away.</summary>
    public PowerSavingWatcher PowerSavingWatcher = null!;

    public bool IsLowAndroid;
    /// <summary>Whether the device has little memory or only one processor.</summary>
    public bool IsLow;

    /// <summary>The interval at which scripts update the characters in the scene, in seconds.</summary>
    public float m_NPCRefreshTime = 0.05f;

    // Storage for scripts. The game does not use these fields itself.
    public LoadRawDataFinishDelegate? rawDataCallback;
    public InitDataFinishDelegate? initDataCallback;
    public int m_MaxErrorNum = 5;
    public WebRequest? rawWWW;
    public int m_loadErrorNum;

    /// <summary>Set once a level has been rebuilt in place. A cutscene requested during the rebuild does not start until then.</summary>
    public bool m_isLevelRestartOk;

    /// <summary>The parent of all character models in the scene. It is hidden during cutscenes.</summary>
    public SceneObject SceneNpcRoot = null!;
    public SceneObject CutSceneNpcRoot = null!;

    // Tuning values that scripts can set through ReadConfigFromLua.
    public bool bUsePathFinderThread;
    public float fMinAttackDistance = 2.5f;
    /// <summary>The minimum angle, in degrees, by which the joystick must turn to change the character's direction of movement.</summary>
    public float MinJoyStickRotation = 30f;
    /// <summary>If a character's model is further than this from its position on the server, in metres, it is moved back.</summary>
    public float StuckResetDistance = 6f;
    /// <summary>On long paths, the next waypoint is sent when the player is within this distance of the current one, in metres.</summary>
    public float LongPathPreSendLong = 5f;
    public bool bEnableLocalDirSmooth = true;

    /// <summary>The number of frames since the scene was set up.</summary>
    public int RunningScnFrameNumber;

    /// <summary>Whether the platform has been notified that the game has started for this login.</summary>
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

    /// <summary>The ID of the scene: 0 for the login scene, or -1 while a scene is loading.</summary>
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

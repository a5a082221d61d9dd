using System.Collections;
using System.Diagnostics;
using Engine;
using Games.Events;
using Games.GlobeDefine;
using Games.Mission;
using Games.Scene;
using GCGame.Table;
using KRCommon;

// The start of the game, up to the creation of its services.
public partial class GameManager
{
    const int LowMemory = 768;

    Thread? loadTableThread;

    /// <summary>Whether loading the tables has finished or failed. The table thread sets this last, and the main thread checks it every frame.</summary>
    volatile bool tableIsLoaded;
    Exception? tableError;

    /// <summary>Why the game could not start, or null if there was no error.</summary>
    public string? StartError { get; private set; }

    public override void OnWake()
    {
        if (gameManager != null)
        {
            // The object is only destroyed later. Deactivate it so that it does not start in the meantime.
            Object.Active = false;
            Destroy(Object);
            return;
        }
        m_ActiveScene = new ActiveScene();
        InitDebugger();
        InitLog();
        InitAppVersion();
        gameManager = this;
        Object.Survive();
        RectangleTicks.Install();
        KRSDKLibs.InitSDKLibs();
        TableManager.Host ??= new TableHost();
        m_ObjPool = new ObjPoolManager();
        m_ObjPool.Init();
        InitPacketBareObjectPools();
    }

    public override void OnStart()
    {
        EaseFunction.Offer();
        m_loadErrorNum = 0;
        if (!m_bOnLineState) InitGame();
        if (Device.Memory < LowMemory || Device.Processors <= 1)
        {
            IsLow = IsLowAndroid = true;
            m_NPCRefreshTime = 0.09f;
        }
        AddLuaManager();
    }

    public void InitDebugger() => m_Debugger = Child<DebuggerManager>("a debugger component");
    public void InitLog() => m_Log = Child<LogManager>("a log component");
    public void InitFsm() => m_Fsm = Child<FsmManager>("a FSM component");
    public void InitProcedure() => m_Procedure = Child<ProcedureManager>("a procedure component");
    public void InitAppVersion() => m_AppVersion = Child<AppVersionManager>("a AppVersionManager");

    /// <summary>Returns a component that the object's template must contain.</summary>
    T Child<T>(string what) where T : Component
    {
        var found = Object.GetInTree<T>(inactive: true);
        return found != null ? found : throw new NullReferenceException($"You don't have {what} along with the game manager.");
    }

    /// <summary>
    /// Starts the game. The tables are loaded first, then the scripts, and finally the game services are created. This takes several frames and is
    /// only done once per process. If a table cannot be loaded, it stops early and sets <see cref="StartError"/>.
    /// </summary>
    public IEnumerator InitGameThread()
    {
        if (!GlobeVar.s_FirstInitGame) yield break;
        m_TableManager = new TableManager();
        StartError = null;
        tableError = null;
        tableIsLoaded = false;
        if (IsLoadInThread)
        {
            loadTableThread = new Thread(initTable) { Name = "Tables", IsBackground = true };
            loadTableThread.Start();
            while (!tableIsLoaded) yield return Wait.Frame;
        }
        else
        {
            initTable();
        }
        if (tableError != null)
        {
            FailStart(tableError);
            yield break;
        }
        AddLuaManager();
        yield return StartTask(m_LuaManager.StartLua());
        InitGame();
    }

    /// <summary>Loads all tables. An error is stored for the main thread, which would otherwise wait forever.</summary>
    public void initTable()
    {
        var watch = Stopwatch.StartNew();
        try
        {
            LoadTables();
        }
        catch (Exception e)
        {
            tableError = e;
        }
        Engine.Log.Warning($"Tables loaded in {watch.Elapsed.TotalSeconds} s");
        tableIsLoaded = true;
    }

    void LoadTables()
    {
        try
        {
            ReadTables();
        }
        catch (Exception e) when (UpdateHelper.DropTables())
        {
            Engine.Log.Warning($"Using the packaged tables because the updated ones cannot be read: {e.Message}");
            ReadTables();
        }
    }

    void ReadTables()
    {
        // Discard rows that were read before the tables of a new version were unpacked.
        TableManager.Reset();
        if (m_TableManager != null) m_TableManager.InitTable();
        if (TableManager.DamagedFiles.Count > 0) throw new InvalidDataException($"Table file {string.Join(", ", TableManager.DamagedFiles)} is damaged");
    }

    void FailStart(Exception reason)
    {
        StartError = "The game cannot start: " + reason.Message;
        Engine.Log.Error(StartError);
        GameWindow.ShowToast(StartError);
    }

    /// <summary>Creates the game services, once per process. Later services depend on earlier ones.</summary>
    public void InitGame()
    {
        if (m_NetManager != null) return;
        EventSystem.Instance.Init();
        if (m_SoundManager == null) m_SoundManager = Object.Add<SoundManager>();
        if (m_EffectManager == null) m_EffectManager = Object.Add<EffectManager>();
        m_NetManager = Object.Add<ClientNetMng>();
        m_SearchManager = Object.Add<AutoSearchManager>();
        m_ClientNetMngForLua = Object.Add<ClientNetMngForLua>();
        Object.Add<FPSWatcher>();
        PowerSavingWatcher = Object.Add<PowerSavingWatcher>();
        m_MethodManager = new MethodManager();
        m_MethodManager.Init();
        SpeechBubbleManager.InitGlobalSpeechMap();
        m_ItemEventMgr = new ItemEventMgr();
        m_MissionManager = new MissionManager();
        m_TongMgr = new ClientTongMgr();
        m_MountDataMgr = new MountDataManager();
        m_Photographer = Object.Add<Photographer>();
        m_ShareManager = Object.Add<ShareManager>();
        GlobeVar.s_FirstInitGame = false;
        Scripts.Call("IsTVSDK", true);
        ReadConfigFromLua();
    }

    /// <summary>Reads tuning values from the scripts. Values that the scripts do not define stay unchanged.</summary>
    public void ReadConfigFromLua()
    {
        if (Scripts.Call("IsEnablePathFinderThread") is [bool threaded, ..]) Navigation.SetUsePathFinderThread(bUsePathFinderThread = threaded);
        Ask("GetMinAttackDistance", ref fMinAttackDistance);
        Ask("GetMinJoyStickRotation", ref MinJoyStickRotation);
        Ask("GetStuckResetDistance", ref StuckResetDistance);
        Ask("GetLongPathPreSendLong", ref LongPathPreSendLong);
        if (Scripts.Call("IsEnableLocalDirSmooth") is [bool smooth, ..]) bEnableLocalDirSmooth = smooth;
    }

    static void Ask(string function, ref float value)
    {
        if (Scripts.Call(function) is [double answer, ..]) value = (float)answer;
    }

    void AddLuaManager()
    {
        if (m_LuaManager == null) m_LuaManager = Object.Add<LuaManager>();
    }
}

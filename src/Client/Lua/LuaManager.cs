using System.Collections;
using Engine;
using LuaFramework;
using Scripting;

/// <summary>
/// Owns the game's script state until the process ends. It binds the game's classes, runs the main script and calls the scripts every frame. All
/// other calls to scripts also go through this class.
/// </summary>
public partial class LuaManager : Component, IScriptHost
{
    const string MainScript = "System_KR/Main.lua";

    static LuaManager? m_Instance;
    static List<string>? m_luaBundleNames;

    static LuaManager() => GameStatics.EndWithGame(static () => m_luaBundleNames = null);

    ScriptState? m_lua;
    LuaLoader? m_lualoader;
    ScriptFunction? m_updateFunc;
    ScriptFunction? m_lateUpdateFunc;
    ScriptFunction? m_fixedUpdateFunc;
    bool luaStartComplete;
    Thread? loadLuaThread;

    /// <summary>Written last by the binding thread so that the main thread also sees everything written before it.</summary>
    volatile bool luaBindComplete;
    Exception? bindError;

    /// <summary>Why the scripts could not start, or null if there was no error.</summary>
    public string? StartError { get; private set; }

    public LuaFileLoader Loader => m_lualoader!;

    /// <summary>The number of game objects that scripts hold references to.</summary>
    internal int ObjectCount => m_lua!.ObjectCount;

    /// <summary>Returns the first instance created. It compares equal to null once its object has been destroyed.</summary>
    public static LuaManager GetInstance() => m_Instance!;

    public static bool IsValid() => m_Instance != null && m_Instance.m_lua != null && m_Instance.luaStartComplete;

    /// <summary>The file names of the script bundles, in the order in which they are opened.</summary>
    public static List<string>? LuaBundleNames
    {
        get => m_luaBundleNames;
        set
        {
            if (value is not { Count: > 0 })
                Log.Error("Set LuaBundleNames error");
            m_luaBundleNames = value;
        }
    }

    public override void OnWake()
    {
        if (m_Instance == null)
            m_Instance = this;
        InitLua();
        InitLuaLibs();
        InitLuaPath();
        if (GameManager.IsLoadInThread)
        {
            loadLuaThread = new Thread(BindLua) { Name = "Script bindings", IsBackground = true };
            loadLuaThread.Start();
        }
        else
        {
            BindLua();
        }
    }

    public void InitLua()
    {
        ScriptState.Alive = EngineObject.Alive;
        m_lua ??= new ScriptState { Log = WriteScriptLog };
        m_lualoader ??= new LuaLoader();
        m_lua.Loader = m_lualoader.ReadFile;
    }

    /// <summary>Registers the message types. In debug mode, also opens sockets for a debugger.</summary>
    public void InitLuaLibs()
    {
        if (m_lua == null)
            return;
        m_lua.LoadMessages(MessageDescriptors.Encoded);
        if (GCGame.Utils.OpenDebug())
            OpenLuaSocket();
    }

    public void OpenLuaSocket()
    {
        LuaConst.openLuaSocket = true;
        m_lua?.OpenSockets();
    }

    public void InitLuaPath()
    {
        if (m_lualoader is not { BundleMode: false })
            return;
        m_lualoader.AddSearchPath(LuaConst.bindingLuaDir);
        m_lualoader.AddSearchPath(LuaConst.luaDir);
    }

    /// <summary>Binds the game's classes. An error is stored for the main thread, which would otherwise wait forever.</summary>
    public void BindLua()
    {
        if (m_lua == null)
            return;
        try
        {
            RegisterClasses(m_lua);
            m_lua.Host = this;
        }
        catch (Exception exception)
        {
            bindError = exception;
        }
        luaBindComplete = true;
    }

    protected virtual void RegisterClasses(ScriptState state) => state.Register();

    /// <summary>Waits for the bindings, then starts the scripts. If that fails, <see cref="StartError"/> is set.</summary>
    public IEnumerator StartLua()
    {
        if (m_lua == null)
            yield break;
        while (!luaBindComplete)
            yield return Wait.Frame;
        if (bindError != null)
            ReportStartError("The game's scripts cannot be loaded", bindError);
        else
            startLua();
    }

    void startLua()
    {
        InitLuaBundle();
        m_lua!.AddConstants(typeof(UIInfo));
        m_lua.Start();
        luaStartComplete = true;
        Log.Warning("Start load Lua !!!!!");
        Try(RunMain);
        m_updateFunc = m_lua.Function("MainUpdate");
        m_lateUpdateFunc = m_lua.Function("MainLateUpdate");
        m_fixedUpdateFunc = m_lua.Function("MainFixedUpdate");
        if (StartError == null)
            Try(() => CallFunction("GameManagerLuaInitUIInfo"));
    }

    void Try(Action part)
    {
        try
        {
            part();
        }
        catch (Exception exception)
        {
            ReportStartError("The main script failed", exception);
        }
    }

    void RunMain()
    {
        DoFile(MainScript);
        using var main = m_lua!.Function("Main") ?? throw new ScriptException($"{MainScript} defines no function Main");
        main.CallAll();
    }

    public void InitLuaBundle()
    {
        if (m_lualoader is not { BundleMode: true })
            return;
        if (m_luaBundleNames == null)
        {
            Log.Error("Lua Manager luaBundleNames is null");
            return;
        }
        foreach (var name in m_luaBundleNames)
            m_lualoader.AddBundle(name);
    }

    /// <summary>Logs an error and shows it to the player, because the game cannot be played without its scripts.</summary>
    void ReportStartError(string what, Exception exception)
    {
        StartError = $"{what}: {(exception as ScriptException)?.Text ?? exception.Message}";
        Log.Error($"{what}: {exception.Message}");
        GameWindow.ShowToast(StartError);
    }

    public override void OnFrame()
    {
        m_lua?.Drain();
        if (luaStartComplete && m_updateFunc != null)
            m_updateFunc.BetterCall(Clock.Delta, Clock.UnscaledDelta);
    }

    public override void OnFixedStep()
    {
        if (luaStartComplete && m_fixedUpdateFunc != null)
            m_fixedUpdateFunc.BetterCall(Clock.FixedDelta);
    }

    public override void OnFrameEnd()
    {
        if (luaStartComplete && m_lateUpdateFunc != null)
            m_lateUpdateFunc.BetterCall();
    }

    public override void OnDestroyed()
    {
        luaStartComplete = false;
        // The binding thread must finish before the state is closed.
        loadLuaThread?.Join();
        m_lua?.Dispose();
        m_lua = null;
    }

    public void PrintAllLuaTable() { }

    void IScriptHost.Wait(ScriptWait wait, Action resume) => StartTask(ResumeAfter(wait, resume));

    static IEnumerator ResumeAfter(ScriptWait wait, Action resume)
    {
        yield return wait.Kind switch
        {
            ScriptWaitKind.Seconds => Wait.Seconds(wait.Seconds),
            ScriptWaitKind.FrameEnd => Wait.FrameEnd,
            ScriptWaitKind.Operation => wait.Operation,
            _ => Wait.Frame,
        };
        resume();
    }

    static void WriteScriptLog(ScriptLog kind, string text)
    {
        if (kind == ScriptLog.Missing) Log.Warning(text);
        else Log.Info(text);
    }
}

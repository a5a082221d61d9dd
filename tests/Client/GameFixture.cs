using System.Collections.Concurrent;
using Connection;
using ContentBuilder.Tables;
using Engine;
using GCGame.Table;
using KRCommon;
using Server;
using Server.World;

/// <summary>
/// The whole client without a display: <c>using var game = new GameFixture();</c>. It creates the services, uses a temporary folder for saved files,
/// and connects to a server in the same process. Client and server only advance in <see cref="Step"/>. A logged error fails the test unless the test
/// removes it with <see cref="TakeErrors"/>.
/// </summary>
public sealed class GameFixture : IDisposable
{
    const float FrameSeconds = 1f / 30f;

    readonly INativeLibrary formerLibrary = ConnectionLibrary.Current;
    readonly Func<string, byte[]?> formerTables = TableManager.LoadFunc;
    readonly List<string> errors = [];
    readonly Lazy<GameServer> server;

    /// <param name="tables">The rows of tables as JSON arrays, keyed by table name. Tables that are not listed are empty.</param>
    /// <param name="start">Whether to start the game itself. If not, only the engine is started.</param>
    /// <param name="content">A folder of packed content.</param>
    /// <param name="host">A running server to use instead of a new one.</param>
    public GameFixture(Dictionary<string, string>? tables = null, bool start = true, string? content = null, GameServer? host = null)
    {
        foreach (var (table, rows) in tables ?? []) Tables[table] = rows;
        server = new(() => host ?? new GameServer(Settings, seed: 1, content: new GameContent(ServersFile)));
        GameStatics.Forget();
        Run = Headless.Create(new HeadlessOptions { ErrorsFail = false, Content = content ?? ContentFolder() });
        // Scripts are loaded from the content folder instead of packed bundles. Setting an empty list logs an error, so this is done before errors
        // are recorded.
        LuaManager.LuaBundleNames = [];
        PhonePlatform.Register();
        Scenes.AddSource(name => name == "Login" ? static _ => { } : name.StartsWith("LoadingScene_", StringComparison.Ordinal) ? _ => LoadingScene() : null);
        ComponentTypes.Offer(typeof(WidgetKit.Widget).Assembly);
        ComponentTypes.Offer(typeof(GameManager).Assembly);
        Log.Received += Listen;
        TableManager.LoadFunc = Table;
        ConnectionLibrary.Current = new ConnectionLibrary(new MemoryTransport(new LazyHost(server)));
        if (start) StartGame();
    }

    public Headless Run { get; }

    byte[] Table(string file) => TableWriter.Write(file[..file.IndexOf('.')], Tables.GetValueOrDefault(file[..file.IndexOf('.')], "[]"));

    /// <summary>
    /// Returns a table for the server, with the same rows as the client's, or <c>null</c> for any other file. There are no map files, so the server
    /// treats every scene as flat.
    /// </summary>
    byte[]? ServersFile(string file) => file.EndsWith(".bin.bytes", StringComparison.Ordinal) ? Table(file) : null;

    /// <summary>Creates the objects of a loading scene. Does nothing by default.</summary>
    public Action LoadingScene { get; set; } = static () => { };
    public GameServer Server => server.Value;

    /// <summary>Whether <see cref="Step"/> also advances the server. False if another game does this.</summary>
    public bool StepsServer { get; set; } = true;

    /// <summary>The server's settings. Changes have no effect once the server is running.</summary>
    public ServerSettings Settings { get; set; } = new() { ProofRounds = Credentials.MinRounds };

    /// <summary>The rows of tables as JSON arrays, keyed by table name. Each table is read when it is first used.</summary>
    public ConcurrentDictionary<string, string> Tables { get; } = [];

    /// <summary>Returns the folder of the packed content or, if it has not been packed, of the sources that can be used without packing.</summary>
    static string ContentFolder()
    {
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (root is not null && root.GetFiles("*.slnx").Length == 0) root = root.Parent;
        var packed = $"{root}/.cache/content";
        return File.Exists(packed + "/VersionData/ResVersion.txt") ? packed : $"{root}/content/plain";
    }

    /// <summary>Creates the game manager and waits until the game has started.</summary>
    public void StartGame()
    {
        GameManager.IsLoadInThread = false;
        var game = CreateGameManager();
        Step();
        AddScripts();
        var start = game.StartTask(game.InitGameThread());
        Assert.True(StepUntil(() => start.Done), "The game did not start.");
    }

    /// <summary>Loads the scripts of the demo content. Call it after the first frame of the game manager.</summary>
    public static void AddScripts()
    {
        foreach (var (bundle, text) in ScriptFiles.All()) LuaManager.GetInstance().Loader.AddScripts(bundle, [text]);
    }

    /// <summary>Creates the game manager with the child objects from its template. It starts in the next frame.</summary>
    public static GameManager CreateGameManager()
    {
        var root = new SceneObject("GameManagerObject");
        foreach (var part in new[] { typeof(DebuggerManager), typeof(LogManager), typeof(AppVersionManager) })
        {
            var child = new SceneObject(part.Name);
            child.Transform.SetParent(root.Transform, false);
            child.Add(part);
        }
        return root.Add<GameManager>();
    }

    /// <summary>Advances client and server by the given number of frames.</summary>
    public void Step(int frames = 1, float seconds = FrameSeconds)
    {
        for (var i = 0; i < frames; i++)
        {
            if (server.IsValueCreated && StepsServer) server.Value.Step(seconds);
            Run.Step(seconds);
        }
    }

    /// <summary>Advances the game until the condition holds. Returns false if it does not hold within the given number of frames.</summary>
    public bool StepUntil(Func<bool> condition, int frames = 600, float seconds = FrameSeconds)
    {
        for (var i = 0; i < frames && !condition(); i++) Step(1, seconds);
        return condition();
    }

    /// <summary>Errors that contain one of these strings do not fail the test.</summary>
    public string[] ExpectedErrors { get; set; } = [];

    /// <summary>Returns the errors logged so far and clears them so that they do not fail the test.</summary>
    public string[] TakeErrors()
    {
        string[] taken = [.. errors];
        errors.Clear();
        return taken;
    }

    public void Dispose()
    {
        Run.Dispose();
        Log.Received -= Listen;
        ConnectionLibrary.Current = formerLibrary;
        TableManager.LoadFunc = formerTables;
        TableManager.Reset();
        GameStatics.Forget();
        errors.RemoveAll(error => ExpectedErrors.Any(error.Contains));
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }

    void Listen(string text, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception or LogKind.Assert) errors.Add(text);
    }

    /// <summary>Creates the server when the first client connects, because most tests need none.</summary>
    sealed class LazyHost(Lazy<GameServer> server) : ILinkHost
    {
        public bool Accept(ILink link, int port) => server.Value.Accept(link, port);
        public void Step(double seconds) => server.Value.Step(seconds);
    }
}

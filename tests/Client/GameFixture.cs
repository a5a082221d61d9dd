using System.Collections.Concurrent;
using Connection;
using ContentBuilder.Tables;
using Engine;
using GCGame.Table;
using KRCommon;
using Server;
using Server.World;

/// <summary>
/// The whole client without a display, in one line: <c>using var game = new GameFixture();</c>. Its services are created, it keeps
/// its files in a folder of its own, and it talks to a server in the same process. Client and server move only when stepped.
/// An error in the log that no test announced with <see cref="TakeErrors"/> fails the test.
/// </summary>
public sealed class GameFixture : IDisposable
{
    const float FrameSeconds = 1f / 30f;

    readonly INativeLibrary formerLibrary = ConnectionLibrary.Current;
    readonly Func<string, byte[]?> formerTables = TableManager.LoadFunc;
    readonly List<string> errors = [];
    readonly Lazy<GameServer> server;

    /// <param name="tables">Rows by table, as a JSON array; all other tables are empty.</param>
    /// <param name="start">False leaves everything out that comes after the engine.</param>
    /// <param name="content">A folder of packed content.</param>
    /// <param name="host">The server, when somebody else has it already.</param>
    public GameFixture(Dictionary<string, string>? tables = null, bool start = true, string? content = null, GameServer? host = null)
    {
        foreach (var (table, rows) in tables ?? []) Tables[table] = rows;
        server = new(() => host ?? new GameServer(Settings, seed: 1, content: new GameContent(ServersFile)));
        GameStatics.Forget();
        Run = Headless.Create(new HeadlessOptions { ErrorsFail = false, Content = content ?? ContentFolder() });
        // Scripts come from the content folder instead of packed bundles; the empty list complains about itself.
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

    /// <summary>The server judges by the same tables; it has no map, so that its places are flat.</summary>
    byte[]? ServersFile(string file) => file.EndsWith(".bin.bytes", StringComparison.Ordinal) ? Table(file) : null;

    /// <summary>What stands in a loading scene; nothing unless a test wants to go on from there.</summary>
    public Action LoadingScene { get; set; } = static () => { };
    public GameServer Server => server.Value;

    /// <summary>False when somebody else does.</summary>
    public bool StepsServer { get; set; } = true;

    /// <summary>Of the server, before it is first needed.</summary>
    public ServerSettings Settings { get; set; } = new() { ProofRounds = Credentials.MinRounds };

    /// <summary>Rows by table, read when the table is first asked for.</summary>
    public ConcurrentDictionary<string, string> Tables { get; } = [];

    /// <summary>The packed content, or as much of its sources as needs no packing.</summary>
    static string ContentFolder()
    {
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (root is not null && root.GetFiles("*.slnx").Length == 0) root = root.Parent;
        var packed = $"{root}/.cache/content";
        return File.Exists(packed + "/VersionData/ResVersion.txt") ? packed : $"{root}/content/plain";
    }

    /// <summary>Creates the game manager and runs the first start to its end.</summary>
    public void StartGame()
    {
        GameManager.IsLoadInThread = false;
        var game = CreateGameManager();
        Step();
        AddScripts();
        var start = game.StartTask(game.InitGameThread());
        Assert.True(StepUntil(() => start.Done), "The game did not start.");
    }

    /// <summary>Gives the game the scripts of the demo content. Call it once the game manager had its first frame.</summary>
    public static void AddScripts()
    {
        foreach (var (bundle, text) in ScriptFiles.All()) LuaManager.GetInstance().Loader.AddScripts(bundle, [text]);
    }

    /// <summary>The game manager's object with what its template holds, waiting for its first frame.</summary>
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

    /// <summary>Frames of the client, each with the server's share of the time.</summary>
    public void Step(int frames = 1, float seconds = FrameSeconds)
    {
        for (var i = 0; i < frames; i++)
        {
            if (server.IsValueCreated && StepsServer) server.Value.Step(seconds);
            Run.Step(seconds);
        }
    }

    /// <summary>False when the condition doesn't hold within the given frames.</summary>
    public bool StepUntil(Func<bool> condition, int frames = 600, float seconds = FrameSeconds)
    {
        for (var i = 0; i < frames && !condition(); i++) Step(1, seconds);
        return condition();
    }

    /// <summary>Errors that contain one of these belong to what a test tries; any other still fails it.</summary>
    public string[] ExpectedErrors { get; set; } = [];

    /// <summary>The errors logged so far, which then don't fail the test.</summary>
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

    /// <summary>Makes the server when the first client knocks: most tests need none.</summary>
    sealed class LazyHost(Lazy<GameServer> server) : ILinkHost
    {
        public bool Accept(ILink link, int port) => server.Value.Accept(link, port);
        public void Step(double seconds) => server.Value.Step(seconds);
    }
}

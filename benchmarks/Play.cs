using System.Diagnostics;
using Connection;
using Engine;
using Server;
using Server.Net;
using Server.Tests;

namespace Benchmarks;

/// <summary>The whole game with its packed content, and a server in the same process. It only moves when stepped.</summary>
sealed class Play : IDisposable
{
    readonly TextWriter console = Console.Error;
    readonly INativeLibrary formerLibrary = ConnectionLibrary.Current;
    readonly DesktopWindow? window;
    readonly GameServer server;
    readonly HandClock clock = new();

    /// <param name="draws">Into a window that nobody sees.</param>
    /// <param name="level">Of every hero, who has all the skills that belong to it.</param>
    /// <param name="forDevelopers">With the way to their window.</param>
    /// <param name="host">The server, when others play there already.</param>
    /// <param name="settings">Of the server, for plays that need more; by default nothing is closed, and no mission comes.</param>
    public Play(bool draws, int level = 1, bool forDevelopers = false, GameServer? host = null, ServerSettings? settings = null)
    {
        server = host ?? new((settings ?? new() { HasStory = false }) with { ProofRounds = Credentials.MinRounds, HeroLevel = level, WorldBossInterval = int.MaxValue }, seed: 1);
        // The game's log would bury the figures.
        Console.SetError(TextWriter.Null);
        GameBindings.Load();
        // The program has done so by the time that somebody has logged in.
        EarlyCompiler.Run(GameBindings.Assemblies);
        GameStatics.Forget();
        if (draws) window = DesktopWindow.Open("Benchmark", 1280, 720, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        Run = Headless.Create(new HeadlessOptions { ErrorsFail = false, Content = PackedContent.Folder });
        ConnectionLibrary.Current = new ConnectionLibrary(new MemoryTransport(server), clock);
        if (!SavesPower) PlayerPreferenceData.AutoOpenPowerSaving = false;
        GameStart.Begin(forDevelopers: forDevelopers);
        Until("the game manager", static () => GameManager.gameManager != null);
        LuaManager.LuaBundleNames =
            BundleManager.SplitBundleList(File.ReadAllText($"{Folders.StreamingAssets}{BundleManager.PathLuaBundle}/{BundleManager.LuaAssetBundleListFileName}"));
        var start = GameManager.gameManager.StartTask(GameManager.gameManager.InitGameThread());
        Until("the game's services", () => start.Done && LuaManager.IsValid() && UIManager.Instance != null);
        StepsServer = true;
    }

    /// <summary>A game that nobody touches soon shows less of itself, unless this is false.</summary>
    public static bool SavesPower { get; set; } = true;

    public Headless Run { get; }
    public GameServer Server => server;

    /// <summary>False when somebody else does, and until the game is ready.</summary>
    public bool StepsServer { get; set; }

    /// <summary>What each frame of a wait counts, in seconds. None: as long as the machine takes.</summary>
    public float? FrameLasts { get; set; }

    public static ClientCha? Self => ObjManager.Instance.PlayerCha;

    /// <summary>Logs in with a new character and goes all the way into its first scene.</summary>
    /// <param name="name">Of the account and the character.</param>
    /// <param name="role">Of the fourteen, which tells calling and looks.</param>
    public void Enter(string name, int role = 2) => LogIn(name, () =>
    {
        PlayerPreferenceData.SkipNewBieCopyScene = true;
        ClientNetMng.SendCreateChar(0, 1, role, LegacyPackets.Gbk.GetBytes(name));
    });

    /// <summary>Logs in with the character that the account has already.</summary>
    public void Return(string name) => LogIn(name, static () => ClientNetMng.SendSelectChar(0));

    void LogIn(string name, Action choose)
    {
        if (ClientNetMng.SendLoginALL("", "", name, "", "", "", "memory", 3100) != LoginResult.Success) throw new InvalidOperationException("The login failed.");
        Step();
        choose();
        Until("the player's character", static () => Self != null);
    }

    /// <summary>Somebody else, without a game of their own.</summary>
    public GameClient Join(string name) => new GameClient(server).Enter(server, name);

    public void StepServer(float seconds = 1f / 30f) => server.Step(seconds);

    public void Step(float seconds = 1f / 30f)
    {
        clock.Pass(seconds);
        if (StepsServer) StepServer(seconds);
        Run.Step(seconds);
        window?.Present();
    }

    /// <summary>Goes on until something has come.</summary>
    public void Until(string what, Func<bool> come)
    {
        var start = Stopwatch.GetTimestamp();
        for (var last = start; !come();)
        {
            var now = Stopwatch.GetTimestamp();
            Step(FrameLasts ?? Math.Max(0.001f, (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds));
            last = now;
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 30) throw new TimeoutException($"Nothing comes of {what}. {string.Join('\n', Run.TakeErrors())}");
        }
    }

    public void Dispose()
    {
        Run.Dispose();
        ConnectionLibrary.Current = formerLibrary;
        GameStatics.Forget();
        window?.Dispose();
        Console.SetError(console);
    }
}

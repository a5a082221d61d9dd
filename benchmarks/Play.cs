using System.Diagnostics;
using Connection;
using Engine;
using Server;
using Server.Net;
using Server.Tests;

namespace Benchmarks;

/// <summary>The whole game with its packed content, and a server in the same process. Time only passes when <see cref="Step"/> is called.</summary>
sealed class Play : IDisposable
{
    readonly TextWriter console = Console.Error;
    readonly INativeLibrary formerLibrary = ConnectionLibrary.Current;
    readonly DesktopWindow? window;
    readonly GameServer server;
    readonly HandClock clock = new();

    /// <param name="draws">Whether to draw into an invisible window.</param>
    /// <param name="level">The level of new characters. They know all skills up to this level.</param>
    /// <param name="forDevelopers">Whether the button that opens the developer window is shown.</param>
    /// <param name="host">The server to play on. If null, a new one is created.</param>
    /// <param name="settings">Settings of the server. By default all features are unlocked and there are no missions.</param>
    public Play(bool draws, int level = 1, bool forDevelopers = false, GameServer? host = null, ServerSettings? settings = null)
    {
        server = host ?? new((settings ?? new() { HasStory = false }) with { ProofRounds = Credentials.MinRounds, HeroLevel = level, WorldBossInterval = int.MaxValue }, seed: 1);
        // Hide the game's log, because it would make the results hard to find.
        Console.SetError(TextWriter.Null);
        GameBindings.Load();
        // In the real game, this compilation has finished by the time a player has logged in.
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

    /// <summary>Whether the game reduces its frame rate and resolution when there is no input.</summary>
    public static bool SavesPower { get; set; } = true;

    public Headless Run { get; }
    public GameServer Server => server;

    /// <summary>
    /// Whether <see cref="Step"/> also advances the server. This must be false before the game is ready, and if another game advances the server.
    /// </summary>
    public bool StepsServer { get; set; }

    /// <summary>The length of a frame in <see cref="Until"/>, in seconds. If null, game time advances in real time.</summary>
    public float? FrameLasts { get; set; }

    public static ClientCha? Self => ObjManager.Instance.PlayerCha;

    /// <summary>Logs in with a new character and waits until it is in its first scene.</summary>
    /// <param name="name">The name of the account and the character.</param>
    /// <param name="role">One of the fourteen combinations of class and gender.</param>
    public void Enter(string name, int role = 2) => LogIn(name, () =>
    {
        PlayerPreferenceData.SkipNewBieCopyScene = true;
        ClientNetMng.SendCreateChar(0, 1, role, LegacyPackets.Gbk.GetBytes(name));
    });

    /// <summary>Logs in with an account's existing character.</summary>
    public void Return(string name) => LogIn(name, static () => ClientNetMng.SendSelectChar(0));

    void LogIn(string name, Action choose)
    {
        if (ClientNetMng.SendLoginALL("", "", name, "", "", "", "memory", 3100) != LoginResult.Success) throw new InvalidOperationException("The login failed.");
        Step();
        choose();
        Until("the player's character", static () => Self != null);
    }

    /// <summary>Adds another player to the server, without a client that draws or simulates anything.</summary>
    public GameClient Join(string name) => new GameClient(server).Enter(server, name);

    public void StepServer(float seconds = 1f / 30f) => server.Step(seconds);

    public void Step(float seconds = 1f / 30f)
    {
        clock.Pass(seconds);
        if (StepsServer) StepServer(seconds);
        Run.Step(seconds);
        window?.Present();
    }

    /// <summary>Runs the game until a condition is met.</summary>
    /// <param name="what">A description for the error message.</param>
    public void Until(string what, Func<bool> come)
    {
        var start = Stopwatch.GetTimestamp();
        for (var last = start; !come();)
        {
            var now = Stopwatch.GetTimestamp();
            Step(FrameLasts ?? Math.Max(0.001f, (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds));
            last = now;
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 30) throw new TimeoutException($"Timed out waiting for {what}. {string.Join('\n', Run.TakeErrors())}");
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

using System.Diagnostics;
using Engine;
using Server;
using WidgetKit;

/// <summary>The whole client with the packed content, connected to a real server.</summary>
sealed class LaunchWorld : IDisposable
{
    static readonly TimeSpan longest = TimeSpan.FromSeconds(30);

    readonly DesktopWindow? window;
    readonly string folder = Directory.CreateTempSubdirectory("launch-").FullName, accounts = Directory.CreateTempSubdirectory("launch-server-").FullName;
    readonly Queue<string> lastLines = [];
    ServerHost? server;
    Headless? run;

    /// <param name="isDrawn">Whether frames are rendered. Rendering takes most of the time.</param>
    /// <param name="level">The level of new characters. They also have all skills of that level.</param>
    public LaunchWorld(bool withServer = true, string? patches = null, bool isDrawn = false, int places = 500, int level = 1)
    {
        if (isDrawn) window = DesktopWindow.Open("Launch", 1280, 720, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        // The client expects some of the default ports. A separate address makes sure that they are free.
        Settings = new ServerSettings
        {
            Address = $"127.{Random.Shared.Next(1, 255)}.{Random.Shared.Next(256)}.{Random.Shared.Next(1, 255)}", PatchFolder = patches, MaxPlayers = places, HeroLevel = level,
            HasStory = false, WorldBossInterval = int.MaxValue,
            ProofRounds = Connection.Credentials.MinRounds, DataFile = $"{accounts}/accounts.db",
        };
        if (withServer) StartServer();
    }

    /// <summary>Starts the server. After a restart, it still has its characters.</summary>
    public void StartServer() => server = ServerHost.TryStart(Settings) ?? throw new InvalidOperationException("The server could not be started.");

    public void StopServer()
    {
        server?.Dispose();
        server = null;
    }

    public ServerSettings Settings { get; }
    public PhoneRecorder Phone { get; } = new();
    public Headless Run => run ?? throw new InvalidOperationException("The game has not been started.");

    /// <summary>Starts the game. After <see cref="Quit"/> it starts again with the files of the first run.</summary>
    public void Start(string? scene = null)
    {
        GameStatics.Forget();
        Log.Received += Listen;
        run = Headless.Create(new HeadlessOptions { ErrorsFail = false, Persistent = folder, Content = PackedContent.Folder });
        PlatformSettings.Set("HostAddress", $"http://{Settings.Address}:{Settings.HttpPort}/host");
        GameStart.Begin(scene);
        PhoneCalls.Recorder = Phone;
    }

    public void Quit()
    {
        run?.Dispose();
        run = null;
        Log.Received -= Listen;
        GameStatics.Forget();
    }

    /// <summary>Advances the game by one frame. Presenting each frame keeps the graphics driver from queuing up unfinished work.</summary>
    public void Step(float seconds = 1f / 30f)
    {
        Run.Step(seconds);
        window?.Present();
    }

    /// <summary>
    /// Steps the game until the condition is met. Each frame takes some real time, because the server uses the real clock and files are loaded on
    /// other threads.
    /// </summary>
    public bool Until(Func<bool> condition, int frames = 900)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; !condition() && (i < frames || Stopwatch.GetElapsedTime(start) < longest); i++)
        {
            Step();
            Thread.Sleep(1);
        }
        return condition();
    }

    public void Await(string what, Func<bool> condition)
    {
        if (!Until(condition)) throw new TimeoutException($"Timed out waiting for {what}. Last log lines:\n{string.Join('\n', lastLines)}");
    }

    public static bool IsLoginOpen() => ServerTopWindow.Instance() is { isCGPlayOver: true, CurServerIp.Length: > 0 };

    /// <summary>Logs in with a new account and waits until the first character can be created.</summary>
    public void LogIn(string name)
    {
        Await("the login", IsLoginOpen);
        Run.Step(30);
        var login = ServerTopWindow.Instance()!;
        login.UserName!.Value = login.UserPassword!.Value = name;
        login.OnBtnOkClick();
        Await("the first character", static () => RoleCreateController.Instance() is { m_ChooseIndex: >= 0, inputName.Value.Length: > 0 });
    }

    /// <summary>Creates the character, waits for the village and closes the news.</summary>
    public void EnterVillage(string name)
    {
        RoleCreateController.Instance()!.inputName!.Value = name;
        RoleCreateController.Instance()!.OnNameOkClick();
        Await("the village", static () => GameManager.gameManager.RunningScene == 101 && ObjManager.Instance.PlayerCha != null && ObjManager.Instance.PlayerCha.modelObj != null);
        Await("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        Run.PressKey(Keys.Escape);
        Await("the end of the news", static () => !UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        Run.Step(30);
    }

    /// <summary>Sets the player's position on the server, as if they had walked there.</summary>
    public void TellServer(Vector3 place)
    {
        var figure = server!.Game.Players[0].Figure!;
        (figure.X, figure.Z) = (place.x, place.z);
    }

    public void Tap(SceneObject target)
    {
        var widget = target.Get<Widget>()!;
        var at = KitCamera.ForLayer(target.Layer)!.Camera.WorldToScreen(widget.Transform.ToWorld(widget.LocalCentre));
        Run.Tap(new Vector2(at.x, at.y));
    }

    public void Shoot(string name)
    {
        Run.Step(2);
        if (window is null) return;
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        window.Present();
        var shots = Directory.CreateDirectory($"{PackedContent.Root}/artifacts/pictures").FullName;
        File.WriteAllBytes($"{shots}/{name}.png", picture.ToPng());
    }

    void Listen(string text, string trace, LogKind kind)
    {
        if (text.StartsWith("CTCFPS", StringComparison.Ordinal)) return;
        lastLines.Enqueue($"{kind}: {text}");
        if (lastLines.Count > 30) lastLines.Dequeue();
    }

    public void Dispose()
    {
        Quit();
        StopServer();
        window?.Dispose();
        foreach (var used in new[] { folder, accounts }) Directory.Delete(used, recursive: true);
    }
}

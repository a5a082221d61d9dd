/*
 * Logs a real client in to a server, starts a cutscene that plays in a scene of its own, and
 * interrupts it at various moments. State captures what a cutscene changes as text, so a single
 * comparison before and after covers all of it, while Place and ends cover the position and the
 * notifications. HasReached and IsBackIn serve as conditions for world.Until, which runs the game
 * until they hold. The connection passes through Line, so that a test can cut it.
 */
using Connection;
using Engine;

/// <summary>
/// Tests for cutscenes that end in different ways while the client is connected to a server. Afterwards, everything must be as before, the player
/// must be back in place, and the caller must have been notified once.
/// </summary>
public sealed class EndingsTests : IDisposable
{
    const int Shots = 103, Village = 101;

    readonly LaunchWorld world = new();
    readonly Line line = new();
    int ends;

    public EndingsTests()
    {
        // Has to happen before the client connects, otherwise Line would have no link to break.
        ConnectionLibrary.Current = new ConnectionLibrary(line);
        world.Start();
        world.LogIn("Ada");
        world.EnterVillage("Ada");
        Assert.True(world.Until(static () => IsBackIn(Village)));
    }

    public void Dispose()
    {
        world.Dispose();
        // The current library is static and outlives this test, so a plain transport takes the
        // place of the one with Line.
        ConnectionLibrary.Current = new ConnectionLibrary(new TcpTransport());
    }

    static DramaAnimManager Stories => DramaAnimManager.Instance!;
    /// <summary>
    /// Null while the root object of the cutscene does not exist, so HasReached is false during
    /// loading as well.
    /// </summary>
    static Cutscene? Running => SceneObject.Find("DramaAnimRoot/cutScnInit").Lives(out var root) ? root.Get<Cutscene>() : null;
    static Vector3 Place => ObjManager.Instance.PlayerCha!.Transform.Position;

    /// <summary>Returns the state that cutscenes change, as text.</summary>
    static string State()
    {
        // The DramaActor layer is removed from the camera's mask below, so a difference in that
        // layer does not count. The actors are counted by name, which reveals any that are left
        // behind.
        var camera = GameManager.gameManager.ActiveScene!.MainCamera!;
        var layers = string.Join(' ', new[] { 14, 17, 15, 8, 18, 19 }.Select(static type => UIManager.Instance!.IsHideLayer((UIPathData.UIType)type)));
        return $"""
            windows hidden: {layers}; skip window: {UIManager.Instance!.IsUIShow(UIInfo.CutSceneSkip)}; view {camera.FieldOfView}, layers {camera.CullingMask & ~Layers.Mask("DramaActor")}, on {camera.Object.Active}
            fog {RenderSettings.Fog} {RenderSettings.FogMode}; sky {RenderSettings.Sky!.Colour}; music {SoundManager.m_EnableBGM}; {GameManager.gameManager.ClientNetType}; playing {DramaAnimManager.isPlayingCutscene}
            actors {ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Count(static cha => cha != null && cha.Name is "Hero" or "Keeper" or "Mossback 3")}
            """;
    }

    void Start()
    {
        Stories.StartPlayCutScene(Shots, -1);
        Stories.OnCutSceneEnded = () => ends++;
    }

    /// <summary>
    /// The scene number alone is not enough: the manager must also be idle and the player's model
    /// loaded, because the tests read the position next.
    /// </summary>
    static bool IsBackIn(int scene) => GameManager.gameManager.RunningScene == scene && DramaAnimManager.Instance is { cutSceneType: DramaAnimManager.DramaType.None } && ObjManager.Instance.PlayerCha.Lives(out var hero) && hero.modelObj != null;

    static bool HasReached(float second) => Running is { State: CutscenePlayer.CutsceneState.Playing } shots && shots.RunningTime >= second;

    [Fact]
    public void Everything_is_restored_however_a_cutscene_ends()
    {
        var (before, spot) = (State(), Place);
        // The number is how many cutscenes the case starts, and each must report its end, so ends
        // has to reach exactly that number. A condition that is simply true goes on without
        // waiting for the cutscene to load.
        foreach (var (name, wait, asked) in new (string, Func<bool>, int)[]
        {
            ("before its scene is loaded", static () => true, 1),
            ("in the first second", static () => HasReached(0.1f), 1),
            ("in the middle", static () => HasReached(6f), 1),
            ("replaced while loading", static () => true, 2),
            ("replaced by another", static () => HasReached(1f), 2),
            ("after a lost connection", () => HasReached(1f) && line.Break(), 1),
        })
        {
            ends = 0;
            Start();
            Assert.True(world.Until(wait), name);
            if (asked > 1)
            {
                Start();
                Assert.True(world.Until(static () => HasReached(0.5f)), name);
            }
            Stories.Skip();
            Assert.True(world.Until(() => ends == asked && IsBackIn(Village)), $"{name}: {ends} ends, in {GameManager.gameManager.RunningScene}");
            world.Run.Step(60);
            // If the server rejects the scene of the cutscene too late, the player changes scenes once more.
            world.Until(() => IsBackIn(Village) && State() == before);
            // The result of the wait above is not checked, because these assertions show how the
            // state differs. The name is on both sides so that a failure tells which case it was.
            Assert.Equal((name, asked), (name, ends));
            Assert.Equal($"{name}\n{before}", $"{name}\n{State()}");
            Assert.True(Vector3.Distance(spot, Place) < 0.5f, $"{name}: the player is at {Place}, not at {spot}");
        }
    }

    [Fact]
    public void Returning_to_the_login_ends_a_cutscene_completely()
    {
        Start();
        Assert.True(world.Until(static () => HasReached(1f)));
        GameManager.gameManager.ReLogin();
        Assert.True(world.Until(static () => GameManager.gameManager.RunningScene == 0 && ServerTopWindow.Instance() != null));
        // Gives late notifications and leftover actors time to show up before the checks.
        world.Run.Step(60);
        Assert.Equal((1, false), (ends, DramaAnimManager.isPlayingCutscene));
        Assert.Null(SceneObject.Find("Keeper"));
        Assert.True(HeadInfoManager.Instance!.CameraForNameBoard!.Enabled, "The next character sees no names.");
    }

    [Fact]
    public void After_a_server_restart_the_player_is_back_in_place()
    {
        var spot = Place;
        Start();
        Assert.True(world.Until(static () => HasReached(1f)));
        world.StopServer();
        // The client must first notice the lost connection and show its message. Only then is
        // there a box to confirm, and by that time the server is running again.
        Assert.True(world.Until(static () => MessageBoxLogic.Instance() is { EPassword: MessageBoxLogic.PASSWORD.SERVER }));
        world.StartServer();
        MessageBoxLogic.Instance()!.MessageBoxOK();
        Assert.True(world.Until(LaunchWorld.IsLoginOpen));
        world.Run.Step(30);
        Assert.Equal((1, false), (ends, DramaAnimManager.isPlayingCutscene));

        // The same character enters again, and its position is compared with the one before the
        // cutscene, so neither the cutscene nor the restart may have moved it.
        ServerTopWindow.Instance()!.OnBtnOkClick();
        Assert.True(world.Until(static () => RoleChooseController.Instance() is { IsLoadModelFinish: true }));
        RoleChooseController.Instance()!.OnEnterClick();
        Assert.True(world.Until(static () => IsBackIn(Village)));
        Assert.True(Vector3.Distance(spot, Place) < 0.5f, $"The player is at {Place}, not at {spot}.");
    }

    /// <summary>A connection to the server that can be interrupted.</summary>
    sealed class Line : ITransport
    {
        readonly TcpTransport inner = new();
        ILink? newest;

        /// <summary>
        /// Keeps the latest link, since a client that reconnects gets a new one and Break must hit
        /// the one in use.
        /// </summary>
        public ILink Connect(string address, int port) => newest = inner.Connect(address, port);
        public bool Wait(ILink? link, int round) => inner.Wait(link, round);

        /// <summary>
        /// Returns true so that it can be the last part of a wait condition: it runs only once the
        /// parts before it hold, and then ends the wait.
        /// </summary>
        public bool Break()
        {
            newest!.Close();
            return true;
        }
    }
}

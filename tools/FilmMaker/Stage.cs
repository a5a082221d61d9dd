using AreaTOD;
using Engine;

namespace FilmMaker;

/// <summary>Runs the game without a player or a server to film its scenes. Game time only advances when a frame is recorded.</summary>
sealed class Stage : IDisposable
{
    public const int Rate = 30;

    readonly string home = Directory.CreateTempSubdirectory("film-").FullName;
    readonly DesktopWindow window;
    readonly Headless game;

    public Stage(int width, int height)
    {
        GameNames.Register();
        GameBindings.Load();
        window = DesktopWindow.Open("Film", width, height, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        game = Headless.Create(new HeadlessOptions { ErrorsFail = false, Persistent = home });
        // The test scene starts all game systems without a login.
        GameStart.Begin("TestScene1");
        Until("the game", static () => GameManager.gameManager != null && GameManager.gameManager.RunningScene > 0);
        // Slow frames are normal here, so remove the frame rate warning.
        EngineObject.Destroy(GameManager.gameManager.Object.Get<FPSWatcher>()!);
        RenderSettings.AntiAliasing = 4;
    }

    public Camera Camera { get; private set; } = null!;

    /// <summary>The time-of-day system of the current scene.</summary>
    public static DLSSystem Day => SceneObject.Find("AreaTOD")!.Get<DLSSystem>()!;

    /// <summary>Loads a scene and runs it for a few seconds so that leaves and fireflies are in the air when filming starts.</summary>
    /// <param name="number">The scene's number in the design tables, or 0 for the login scene, which is built in.</param>
    public void Enter(string scene, int number)
    {
        if (number > 0)
        {
            Bundle.Open(BundleManager.GetLoadFromFileUrl(BundleManager.PathSceneData, scene, BundleManager.m_bundleExt));
            SceneMng.Instance.InitSceneMapData(number);
        }
        GameManager.gameManager.RunningScene = number;
        Scenes.Load(scene);
        Until(scene, () => Scenes.Active.Name == scene);
        Camera = SceneObject.Find("DengLuRoot/Camera").Lives(out var behindLogin) ? behindLogin.Get<Camera>()! : Camera.Main!;
        Wait(4f);
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        foreach (var feast in (string[])["FireworksGold", "FireworksRose", "FireworksJade"])
            if (SceneObject.Find(feast).Lives(out var fire)) fire.Active = false;
        Wait(6f);
    }

    public void Wait(float seconds)
    {
        const float step = 0.1f;
        for (var at = 0f; at < seconds; at += step) Frame(step, isSeen: false);
    }

    public void Look(Vector3 from, Vector3 to, float field)
    {
        Camera.Transform.Position = from;
        Camera.Transform.Rotation = Quaternion.Look(to - from);
        Camera.FieldOfView = field;
    }

    public void Frame(float seconds = 1f / Rate, bool isSeen = true)
    {
        window.ReadEvents();
        // Hide the game's windows, except in the login scene.
        if (GameManager.gameManager.Lives(out var running) && running.RunningScene > 0)
            foreach (var camera in Camera.All.Where(static c => c.Orthographic).ToArray()) camera.Enabled = false;
        RenderSettings.Resolution = isSeen ? 1f : 0.1f;
        game.Step(seconds);
        window.Present();
    }

    public static Picture Picture()
    {
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        return picture;
    }

    void Until(string what, Func<bool> condition)
    {
        for (var frames = 0; !condition(); frames++)
        {
            if (frames == 3000) throw new InvalidOperationException($"Timed out waiting for {what}.\n{string.Join('\n', game.TakeErrors())}");
            Frame(isSeen: false);
        }
    }

    public void Dispose()
    {
        game.Dispose();
        GameStatics.Forget();
        window.Dispose();
        Directory.Delete(home, true);
    }
}

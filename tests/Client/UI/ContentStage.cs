/*
 * Starts the client on packed content and lets tests open windows, tap widgets and save pictures.
 * The constructor forgets old static state, opens the off-screen window, creates the run,
 * initialises the game and then loads the bundles. Open returns the window's object, in which a
 * test can find a widget for Tap, and Shoot saves what the screen shows.
 */
using System.Collections;
using Engine;
using WidgetKit;

/// <summary>The client with the real windows and scripts, in an off-screen window for screenshots.</summary>
sealed class ContentStage : IDisposable
{
    readonly DesktopWindow window;

    public ContentStage(int width = 1280, int height = 720, string? scene = null)
    {
        GameStatics.Forget();
        window = DesktopWindow.Open("Client", width, height, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        Run = Headless.Create(new HeadlessOptions { Content = PackedContent.Folder });
        GameStart.Begin(scene);
        Assert.True(Run.StepUntil(static () => GameManager.gameManager != null));
        // Remove the login scene, which would connect to any server it finds. The tests do not need it.
        EngineObject.DestroyNow(SceneObject.Find("Login"));
        EngineObject.DestroyNow(SceneObject.Find("UI Root/Start"));
        LuaManager.LuaBundleNames =
            BundleManager.SplitBundleList(File.ReadAllText($"{Folders.StreamingAssets}{BundleManager.PathLuaBundle}/{BundleManager.LuaAssetBundleListFileName}"));
        var start = GameManager.gameManager.StartTask(GameManager.gameManager.InitGameThread());
        // Each check sleeps for a millisecond, which gives work outside the steps real time to
        // finish.
        Assert.True(Run.StepUntil(() => { Thread.Sleep(1); return start.Done && LuaManager.IsValid() && UIManager.Instance != null; }, 20_000));
        foreach (var bundle in (IEnumerator[])[BundleManager.LoadManifest(), BundleManager.LoadFontUI(), BundleManager.LoadCommonUI(),
            BundleManager.LoadLoginCommonUI(), BundleManager.LoadLoginUI(), BundleManager.LoadMainUI()])
        {
            var load = GameManager.gameManager.StartTask(bundle);
            // A bundle must be loaded before the next one starts, so the manifest is complete
            // before the others.
            Assert.True(Run.StepUntil(() => load.Done));
        }
    }

    public Headless Run { get; }

    public SceneObject Open(UIPathData path)
    {
        UIManager.ShowUI(path);
        // Some windows stay hidden while they are empty.
        Assert.True(Run.StepUntil(() => UIManager.Instance!.GetUIGameObject(path) != null), $"{path.name} does not open.");
        Run.Step(3);
        return UIManager.Instance!.GetUIGameObject(path)!;
    }

    public void Tap(SceneObject target)
    {
        var widget = target.Get<Widget>()!;
        // The camera of the target's layer converts the widget's centre from world to screen
        // coordinates. The target therefore needs a Widget, and its layer a camera.
        Run.Tap(KitCamera.ForLayer(target.Layer)!.Camera.WorldToScreen(widget.Transform.ToWorld(widget.LocalCentre)));
    }

    /// <summary>Saves a screenshot in artifacts/pictures.</summary>
    public void Shoot(string name)
    {
        // A step comes first, so that changes since the last one appear in the picture.
        Run.Step();
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        window.Present();
        var folder = Directory.CreateDirectory(Path.Combine(PackedContent.Root, "artifacts", "pictures")).FullName;
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), picture.ToPng());
    }

    public void Dispose()
    {
        // The run ends while its window still exists, and the static state is forgotten before the
        // window closes.
        Run.Dispose();
        GameStatics.Forget();
        window.Dispose();
    }
}

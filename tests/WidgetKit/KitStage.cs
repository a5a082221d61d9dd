/*
 * Starts an engine run that widget tests drive by hand, and builds a scene in it. The skin is
 * packed once per process; a stage's constructor then opens the packed bundles, reads the default
 * font from them, builds the root and runs one frame. Helpers place objects under the root or turn
 * them into screen positions for simulated input. During a step, the ticker on the root brings
 * anchors and then panels up to date. Disposing a stage leaves the packed files in place for the
 * next one.
 */
using ContentBuilder;
using ContentBuilder.Atlases;
using Engine;
using WidgetKit;

namespace WidgetKitTests;

/// <summary>
/// A test environment with a root, a camera, and the game's fonts, images and templates. Input is simulated at device level, and time only advances
/// when a test steps it. Screenshots require a window.
/// </summary>
sealed class KitStage : IDisposable
{
    /// <summary>
    /// The camera draws only this layer, through the mask 1 &lt;&lt; 14, and At looks up its camera
    /// by the object's layer. New objects therefore have to be put on it.
    /// </summary>
    public const int Layer = 14;

    /// <summary>
    /// Lazy runs PackSkin for the first stage only. It also keeps an exception, so one failed pack
    /// fails the later stages of the process too.
    /// </summary>
    static readonly Lazy<string> packed = new(PackSkin);
    readonly DesktopWindow? window;

    public KitStage(int width = 1280, int height = 720, bool visible = false)
    {
        ComponentTypes.Offer(typeof(Widget).Assembly);
        ComponentTypes.Offer(typeof(KitStage).Assembly);
        if (visible) window = DesktopWindow.Open("Widgets", width, height, out var why, offscreen: true) ?? throw new InvalidOperationException(why);
        Run = Headless.Create(new HeadlessOptions { Content = packed.Value });
        // With a window, the size was already passed to Open.
        if (!visible) Run.Resize(width, height);
        foreach (var name in (string[])["font", "logincommon", "login", "common", "main"])
            Assert.True(Bundle.Open($"{packed.Value}/ui/commondata/{name}.assetbundle") != null);
        KitFont.Default = Bundle.Find("font")!.Read<KitFont>("main");
        Root = MakeRoot();
        Run.Step();
    }

    public Headless Run { get; }
    public SceneObject Root { get; }

    public static T Asset<T>(string bundle, string name) where T : EngineObject
    {
        var found = Bundle.Find(bundle)!.Read<T>(name);
        return found != null ? found : throw new InvalidOperationException($"{bundle}:{name} is missing.");
    }

    /// <summary>Adds one of the game's ready-made parts, such as "Button".</summary>
    public SceneObject Part(string name, SceneObject? parent = null, float x = 0f, float y = 0f)
    {
        var o = SceneObject.Copy(Asset<Template>("logincommon", name), (parent != null ? parent : Root).Transform)!;
        o.SetLayer(Layer, true);
        o.Name = name;
        o.Transform.LocalPosition = new Vector3(x, y, 0f);
        return o;
    }

    /// <summary>Adds an object with one component.</summary>
    public T Add<T>(SceneObject? parent = null, float x = 0f, float y = 0f) where T : Component, new()
    {
        // Layer, parent and position are set before the component is added, so a widget starts its
        // life below the panel that should draw it.
        var o = new SceneObject(typeof(T).Name) { Layer = Layer };
        o.Transform.SetParent((parent != null ? parent : Root).Transform, false);
        o.Transform.LocalPosition = new Vector3(x, y, 0f);
        return o.Add<T>();
    }

    /// <summary>
    /// Loads the Gallery.json that lies beside the test binaries and fills its grid with twelve
    /// numbered rows. One Reposition after the loop lays them out together, and three frames let
    /// the result settle.
    /// </summary>
    public SceneObject Gallery()
    {
        var template = TemplateLoader.Load(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Gallery.json")), "Gallery.json", new Links())!;
        var gallery = SceneObject.Copy(template, Root.Transform)!;
        gallery.SetLayer(Layer, true);
        var grid = Find(gallery, "Grid").Get<GridLayout>()!;
        for (var i = 1; i <= 12; i++) Text(Part("Row", grid.Object)).Text = $"第{i}行  Lantern {i}";
        grid.Reposition();
        Run.Step(3);
        return gallery;
    }

    /// <summary>
    /// Inactive objects are searched too. The first match wins, and First throws if no object has
    /// the name.
    /// </summary>
    public static SceneObject Find(SceneObject tree, string name) =>
        tree.GetAllInTree<Transform>(inactive: true).First(t => t.Name == name).Object;

    public static Label Text(SceneObject o) => o.GetInTree<Label>(inactive: true)!;

    /// <summary>Returns the centre of an object on the screen, in pixels.</summary>
    public static Vector2 At(SceneObject o)
    {
        // A widget's position is its pivot, which may lie on an edge or corner, so its centre is
        // used instead. Objects without a widget fall back to their position.
        var widget = o.Get<Widget>();
        return KitCamera.ForLayer(o.Layer)!.Camera.WorldToScreen(widget != null ? widget.Transform.ToWorld(widget.LocalCentre) : o.Transform.Position);
    }

    public void Tap(SceneObject o) => Run.Tap(At(o));

    public void Type(string text)
    {
        InputFeed.Text(text);
        Run.Step();
    }

    /// <summary>Draws some frames and saves the last one to artifacts/pictures.</summary>
    public void Shoot(string name, int frames = 2)
    {
        // The picture is read from the frame that has not been presented yet. With two frames the
        // order is step, present, step, read, present, which is why the loop skips Present on its
        // first pass.
        if (window is null) throw new InvalidOperationException("This stage has no window.");
        for (var i = 0; i < frames; i++)
        {
            if (i > 0) window.Present();
            Run.Step();
        }
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        window.Present();
        var folder = Directory.CreateDirectory(Path.Combine(SourceTree(), "artifacts", "pictures")).FullName;
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), picture.ToPng());
    }

    public void Dispose()
    {
        // The run was created after the window, so it is released before it.
        Run.Dispose();
        window?.Dispose();
    }

    /// <summary>
    /// The root object carries the panel that widgets join when no nearer parent has one. The
    /// ticker sits there as well, because it searches downwards from its own object.
    /// </summary>
    static SceneObject MakeRoot()
    {
        var root = new SceneObject("UI Root") { Layer = Layer };
        root.Add<KitRoot>();
        var eye = new SceneObject("Camera-UI") { Layer = Layer };
        eye.Transform.SetParent(root.Transform, false);
        var camera = eye.Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far) = (true, 1f, -10f, 10f);
        (camera.Clear, camera.Background, camera.CullingMask) = (ClearMode.Colour, new Colour(0.13f, 0.2f, 0.21f), 1 << Layer);
        eye.Add<KitCamera>();
        root.Add<Panel>();
        root.Add<PanelTicker>();
        return root;
    }

    /// <summary>Packs only the content that widgets need, because packing everything takes longer.</summary>
    static string PackSkin()
    {
        var folder = Directory.CreateTempSubdirectory("skin-").FullName;
        // Recursive deletion removes the symbolic links themselves and doesn't follow them, so the
        // content in the source tree stays.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
        // The ui folder must exist before links can be created inside it.
        Directory.CreateDirectory(folder + "/content/ui");
        foreach (var part in (string[])["ui/skin", "ui/commondata", "builtin"])
            Directory.CreateSymbolicLink($"{folder}/content/{part}", Path.Combine(SourceTree(), "content", part));
        // The output folder belongs to one process, but this cache is shared through the source
        // tree, which is what the lock protects.
        var cache = Path.Combine(SourceTree(), ".cache", "kit-tests");
        // Several test processes can run at the same time, so let them pack one after another.
        IDisposable? turn;
        while ((turn = SafeFile.TryLock(cache)) is null) Thread.Sleep(20);
        // The lock is held until Pack has finished, and is released even if it throws.
        using (turn) new Packer(folder + "/content", folder + "/packed", cache) { Producers = [new SkinProducer()] }.Pack();
        return folder + "/packed";
    }

    /// <summary>
    /// Climbs from the test binaries to the nearest folder that holds a .slnx file. Parent is null
    /// above the drive's root, which ends the loop and leads to the exception.
    /// </summary>
    public static string SourceTree()
    {
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (at is not null && at.GetFiles("*.slnx").Length == 0) at = at.Parent;
        return at?.FullName ?? throw new InvalidOperationException("The tests don't run inside the source tree.");
    }

    sealed class Links : IAssetLinks
    {
        public EngineObject? Find(string reference, Type type)
        {
            // Splits at the last colon: "common:Button" has it at 6, giving the bundle "common"
            // and the asset "Button". A bundle that isn't open yields null.
            var cut = reference.LastIndexOf(':');
            var bundle = Bundle.Find(reference[..cut]);
            return bundle != null ? bundle.Read(reference[(cut + 1)..], type) : null;
        }
    }
}

/// <summary>Updates anchors and panels every frame, as the game does.</summary>
sealed class PanelTicker : Component
{
    /// <summary>
    /// Kept between frames so that the ticker doesn't create a list each time, which would count
    /// against the allocation limit in ListTests.
    /// </summary>
    readonly List<KitRect> rects = [];

    public override void OnFrameEnd()
    {
        rects.Clear();
        Object.GetAllInTree(inactive: false, rects);
        // Anchors come first, because the panels build their draw calls from the positions and
        // sizes that anchors set.
        foreach (var rect in rects) rect.OnCustomUpdate();
        Panel.UpdateAll();
    }
}

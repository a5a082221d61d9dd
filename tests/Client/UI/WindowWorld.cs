/*
 * Builds the smallest scene in which UIManager can open windows: a game fixture, a root object
 * with two cameras, and the manager itself. Tests first install window bundles with Pack or
 * PackFile, then open windows through Manager and advance time with Step. Disposing the world
 * disposes the fixture.
 */
using Engine;
using WidgetKit;

/// <summary>A running client with a UI root and cameras, for tests that create their own window bundles.</summary>
sealed class WindowWorld : IDisposable
{
    readonly GameFixture game;

    public WindowWorld(Dictionary<string, string>? tables = null)
    {
        game = new GameFixture(tables);
        var root = new SceneObject("UI Root");
        AddCamera(root, "Camera-UI", "UIMainCarema");
        AddCamera(root, "Camera-JoyStick", "");
        root.Add<KitRoot>();
        Manager = root.Add<UIManager>();
        // One frame runs here, so tests receive a manager that has already been through a frame.
        game.Step();
    }

    public UIManager Manager { get; }
    public GameFixture Game => game;
    public void Step(int frames = 20) => game.Step(frames);

    static void AddCamera(SceneObject root, string name, string tag)
    {
        var camera = new SceneObject(name) { Tag = tag };
        camera.Transform.SetParent(root.Transform, false);
        camera.Add<Camera>().Orthographic = true;
        camera.Add<KitCamera>();
    }

    /// <summary>Installs empty templates for these windows in the folder for patches.</summary>
    public void Pack(params UIPathData[] windows)
    {
        // Windows with the same group name share one bundle, and a window without a group gets a
        // bundle of its own name. Names are lowered first, so "Shop" and "shop" end up together.
        foreach (var group in windows.GroupBy(static w => (w.uiGroupName ?? w.name).ToLowerInvariant()))
            PackFile(group.Key, [.. group.Select(static w => (w.name, $$"""{ "name": "{{w.name}}", "layer": {{(int)w.uiType}} }"""))]);
    }

    public static void PackFile(string bundle, params (string Name, string Template)[] templates) =>
        InstalledBundle.Write(BundleManager.PathUIPrefab, bundle, [.. templates.Select(static t => InstalledBundle.Template(t.Name, t.Template))]);

    public void Dispose() => game.Dispose();
}

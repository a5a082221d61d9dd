/*
 * Builds the scene for the name plate tests and hands out plates. The constructor starts the game,
 * then adds the UI root, the manager and the main camera, and unless told otherwise loads the
 * bundles one by one before the plate template. Item only requests a plate; Plate also runs the
 * frames in which the manager creates it.
 */
using System.Collections;
using Engine;

/// <summary>The name plate manager with the real plate template, in front of a camera at the origin that faces along z.</summary>
sealed class PlateWorld : IDisposable
{
    public PlateWorld(bool withTemplate = true)
    {
        Game = new GameFixture(new() { ["FontStyle"] = """[{"Id": 1, "FontSize": 20}, {"Id": 41, "FontSize": 24}]""" }, content: PackedContent.Folder);
        GameManager.gameManager.ActiveScene.UIRoot = SceneObject.Copy(BuiltIn.Load("Prefab/Logic/UI Root"));
        Manager = SceneObject.Copy(BuiltIn.Load("Prefab/HeadInfo/HeadInfoRoot"))!.Get<HeadInfoManager>()!;
        Manager.CachedMainCamera = new SceneObject("Main Camera").Add<Camera>();
        if (!withTemplate) return;
        foreach (var bundle in (IEnumerator[])[BundleManager.LoadManifest(), BundleManager.LoadFontUI(), BundleManager.LoadCommonUI(),
            BundleManager.LoadLoginCommonUI(), BundleManager.LoadMainUI()])
        {
            var load = GameManager.gameManager.StartTask(bundle);
            Assert.True(Game.StepUntil(() => load.Done));
        }
        Assert.True(UIManager.LoadItem(UIInfo.HeadInfoItem, static (template, _) => HeadInfoManager.TakeTemplate(template), null, false));
        // The callback may deliver the template some frames later, and no plate can be created
        // before that.
        Assert.True(Game.StepUntil(static () => HeadInfoManager.HeadInfoPrefab != null));
    }

    public GameFixture Game { get; }
    public HeadInfoManager Manager { get; }

    /// <summary>Creates a character in view, and a holder that has requested its name plate.</summary>
    public (SceneObject Actor, UIHeadInfoHolder Holder) Item(string name)
    {
        var actor = new SceneObject(name);
        actor.Transform.Position = new Vector3(0f, 0f, 10f);
        var holder = new UIHeadInfoHolder();
        holder.CreateHeadInfo(actor, name, Colour.White, 20);
        return (actor, holder);
    }

    public UIHeadInfo Plate(string name = "Lantern")
    {
        var holder = Item(name).Holder;
        // The manager serves the newest request first, so older ones cannot delay this plate.
        Game.Step(2);
        return holder.headInfoLogic!;
    }

    public void Dispose() => Game.Dispose();
}

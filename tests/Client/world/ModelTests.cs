/*
 * Builds a figure from small packed bundles and follows its parts as the equipment and the shape
 * change. The constructor packs a template for each model and prepares the visual manager; Dress
 * then has the body and the weapon built and waits for them. Each template has a child named after
 * it, so Part can tell which body or weapon is present. Comparing a part with null tells whether
 * it was destroyed.
 */
using System.Text;
using Engine;

/// <summary>Bodies, weapons and other shapes, built from bundles.</summary>
public sealed class ModelTests : IDisposable
{
    /// <summary>
    /// The visuals 5 and 6 lead to the same hanging model 7, so changing between them changes the
    /// weapon but not its sword.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["RoleModel"] = """[{ "Id": 1, "ResPath": "hero" }, { "Id": 2, "ResPath": "wolf", "Scale": 2 }, { "Id": 3, "ResPath": "bear", "Scale": 1 }]""",
        ["HangingVisual"] = """[{ "Id": 5, "HangingModelIDDefault": [7] }, { "Id": 6, "HangingModelIDDefault": [7] }]""",
        ["Effects"] = """[{ "EffectID": 1, "MaxNumInHangingPoint": 2 }]""",
        ["HangingModel"] = """[{ "Id": 7, "ResPath": "sword", "Scale": 1, "HangingPoint": "hand" }]""",
    });

    readonly ModelObjWLP figure;

    public ModelTests()
    {
        foreach (var name in new[] { "hero", "wolf", "bear", "sword" })
            Pack(name, $$"""{ "name": "{{name}}", "children": [ { "name": "{{name}} skin" }, { "name": "bones", "children": [ { "name": "hand" } ] } ] }""");
        figure = new SceneObject("figure").Add<ModelObjWLP>();
        // The model's id must be set before InitVisualManager is called.
        figure.objModelID = 1;
        Assert.True(figure.InitVisualManager(figure.Object));
    }

    public void Dispose()
    {
        game.TakeErrors();
        game.Dispose();
    }

    /// <summary>
    /// Writes the bundle into the local folder for models. The stream is closed when the method
    /// returns, so the file is complete before anything is loaded.
    /// </summary>
    internal static void Pack(string name, string template)
    {
        var file = $"{BundleManager.LocalPathRoot}{BundleManager.PathModelPrefab}/{name}{BundleManager.m_bundleExt}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var to = File.Create(file);
        BundleFormat.Write(to, name, [], [PackedAsset.Pack(name, "template", Encoding.UTF8.GetBytes(template))]);
    }

    /// <summary>
    /// Gives null when no part has the name. The search covers the figure's whole tree.
    /// </summary>
    SceneObject? Part(string name) => figure.Object.GetAllInTree<Transform>().Select(static t => t.Object).FirstOrDefault(o => o.Name == name);

    void Dress(int weapon)
    {
        // The callback sets the flag when the visual is built. The steps after that leave time for
        // work that follows it, such as removing the former parts.
        var built = false;
        figure.SetEquipVisual([weapon, 0, 0, 0, 0, 0], (_, _, _, _) => built = true, null, null, null);
        Assert.True(game.StepUntil(() => built));
        game.Step(20);
    }

    [Fact]
    public void The_weapon_hangs_on_the_bodys_hand()
    {
        Dress(weapon: 5);
        Assert.True(Part("hero skin") != null);
        var sword = Part("sword skin")!;
        // The skin's parent is the root of the sword, and the parent of that is the hand.
        Assert.Equal("hand", sword.Transform.Parent!.Parent!.Name);
        Dress(weapon: 6);
        // The new visual uses the same model, so the old sword must be kept and not rebuilt.
        Assert.True(sword != null);

        figure.visualManager!.EnableEquipVisual(GlobalDefine.EquipVisual.EQUIPVISUAL_WEAPON, false);
        // Switching the weapon off only hides it: the same object must come back when it is
        // switched on again.
        Assert.False(sword.ActiveInTree);
        figure.visualManager.EnableEquipVisual(GlobalDefine.EquipVisual.EQUIPVISUAL_WEAPON, true);
        Assert.True(sword.ActiveInTree);
    }

    [Fact]
    public void Effects_move_to_the_new_body_and_end_with_it()
    {
        Dress(weapon: 5);
        var effect = HangingPointTests.Hang(Part("hand")!);
        // The former point is kept to show that it dies with the old body while the effect lives
        // on.
        var former = effect.onwerHangingPoint!;
        Assert.Same(figure, former.ownerModelObj);
        // The new default has no effect on its own; the body changes with the next call of Dress.
        figure.visualManager!.defaultRoleModelID = 2;
        Dress(weapon: 5);
        Assert.True(Part("wolf skin") != null && former == null && effect != null);
        // The effect now hangs on the new body's hand and sits one unit above it.
        Assert.Equal((Part("hand")!.Transform, Vector3.Up), (effect.Transform.Parent, effect.Transform.LocalPosition));
        Assert.Same(figure, effect.onwerHangingPoint!.ownerModelObj);
        // Destroying the figure destroys its tree, and with it the effect.
        EngineObject.DestroyNow(figure.Object);
        Assert.True(effect == null);
    }

    [Fact]
    public void Other_shapes_end_in_any_order()
    {
        Dress(weapon: 5);
        // The figure already has model 1, and 99 has no row: neither starts a change, so both give
        // -1 instead of a handle.
        Assert.Equal((-1, -1), (figure.ChangeModel(1), figure.ChangeModel(99)));
        // Each change has its own handle, even for the same model, and the latest one that hasn't
        // ended decides the shape: first the wolf. When both wolves have ended, the bear is left.
        int wolf = figure.ChangeModel(2), bear = figure.ChangeModel(3), again = figure.ChangeModel(2);
        game.Step(20);
        Assert.True(Part("wolf skin") != null && Part("hero skin") == null);
        figure.ChangeModelBack(wolf);
        figure.ChangeModelBack(again);
        game.Step(20);
        Assert.True(Part("bear skin") != null && Part("wolf skin") == null);
        // With the last change gone the own body returns at once: no step is taken before the
        // check.
        figure.ChangeModelBack(bear);
        Assert.True(Part("hero skin") != null && Part("bear skin") == null);
        Assert.Equal(1, figure.GetObjModelIDIncludeChangeModel());
    }
}

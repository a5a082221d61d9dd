/*
 * Builds characters from small bundles written for the test and follows their parts through
 * changes of equipment, body and shape. The constructor packs the bundles and prepares a figure
 * with model 1, Dress requests equipment and waits for it, and Part looks up a piece by name in
 * the figure's tree. Loading takes several frames, so most checks come after some steps of the
 * game. ChangeModel returns a number that ChangeModelBack needs to end that same transformation.
 */
using Engine;

/// <summary>Tests for character models built from bundles, with their bodies, weapons and transformations.</summary>
public sealed class ModelTests : IDisposable
{
    /// <summary>
    /// Visuals 5 and 6 both lead to the sword through hanging model 7, and visual 8 leads to the
    /// bow through model 9.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["RoleModel"] =
            """[{ "Id": 1, "ResPath": "hero" }, { "Id": 2, "ResPath": "wolf", "Scale": 2 }, { "Id": 3, "ResPath": "bear", "Scale": 1 }, { "Id": 4, "ResPath": "late" }]""",
        ["HangingVisual"] = """[{ "Id": 5, "HangingModelIDDefault": [7] }, { "Id": 6, "HangingModelIDDefault": [7] }, { "Id": 8, "HangingModelIDDefault": [9] }]""",
        ["Effects"] = """[{ "EffectID": 1, "MaxNumInHangingPoint": 2 }]""",
        ["HangingModel"] = """[{ "Id": 7, "ResPath": "sword", "Scale": 1, "HangingPoint": "hand" }, { "Id": 9, "ResPath": "bow", "Scale": 1, "HangingPoint": "hand" }]""",
    });

    readonly ModelObjWLP figure;

    /// <summary>
    /// No bundle is packed for "late", the path of role model 4, so tests can use that model to
    /// make loading fail.
    /// </summary>
    public ModelTests()
    {
        foreach (var name in new[] { "hero", "wolf", "bear", "sword", "bow" }) PackFigure(name);
        figure = new SceneObject("figure").Add<ModelObjWLP>();
        figure.objModelID = 1;
        Assert.True(figure.InitVisualManager(figure.Object));
    }

    public void Dispose() => game.Dispose();

    static void PackFigure(string name) =>
        Pack(name, $$"""{ "name": "{{name}}", "children": [ { "name": "{{name}} skin" }, { "name": "bones", "children": [ { "name": "hand" } ] } ] }""");

    static void Pack(string name, string template) =>
        InstalledBundle.Write(BundleManager.PathModelPrefab, name, InstalledBundle.Template(name, template));

    SceneObject? Part(string name) => figure.Object.GetAllInTree<Transform>().Select(static t => t.Object).FirstOrDefault(o => o.Name == name);

    /// <summary>
    /// The weapon goes in the first of six slots, and 0 means none. The callback reports when the
    /// build is done, and the 20 extra frames leave time for whatever is still loading or being
    /// destroyed.
    /// </summary>
    void Dress(int weapon)
    {
        var built = false;
        figure.SetEquipVisual([weapon, 0, 0, 0, 0, 0], (_, _, _, _) => built = true, null, null, null);
        Assert.True(game.StepUntil(() => built));
        game.Step(20);
    }

    [Fact]
    public void The_weapon_is_attached_to_the_hand()
    {
        Dress(weapon: 5);
        Assert.True(Part("hero skin") != null);
        var sword = Part("sword skin")!;
        // The skin is a child of the sword's root object, so the hand is two levels up.
        Assert.Equal("hand", sword.Transform.Parent!.Parent!.Name);
        Dress(weapon: 6);
        // Visual 6 uses the same hanging model as visual 5, so the existing sword object must be
        // kept and not built anew.
        Assert.True(sword != null);

        // The weapon only appears again after as many calls to show it as there were to hide it.
        foreach (var (show, shown) in ((bool, bool)[])[(false, false), (false, false), (true, false), (true, true)])
        {
            figure.visualManager!.EnableEquipVisual(GlobalDefine.EquipVisual.EQUIPVISUAL_WEAPON, show);
            Assert.Equal(shown, sword.ActiveInTree);
        }
    }

    // The lowest byte is 0 if no colour is set. The others are, from low to high, the hue, the saturation and the brightness.
    [Theory]
    [InlineData(0xFFFFFF00, 0.5f, 0.5f, 0.5f)]
    [InlineData(0xFF000001, 1f, 1f, 1f)]
    [InlineData(0xFFFF0001, 1f, 0f, 0f)]
    public void Colours_chosen_before_the_model_loads_are_applied_to_it(uint packed, float r, float g, float b)
    {
        // In 0xFF000001 only the brightness is set, which gives white, and 0xFFFF0001 adds full
        // saturation at hue 0, which gives red. In 0xFFFFFF00 the lowest byte is 0, so the other
        // bytes are ignored and the result is grey.
        figure.SetFashionHairColor(packed);
        figure.SetFashionEquipColor(packed);
        figure.InitMaterialEffectController(false);
        var colour = new Colour(r, g, b, 1f);
        Assert.Equal((colour, colour, packed), (figure.materialeffectController!.CurrentHairColor, figure.materialeffectController.CurrentClothColor,
            figure.GetFashionHairColorHSB()));
        figure.ResetFashionHairColor();
        Assert.Equal(MaterialEffectController.DefaultDyeColor, figure.materialeffectController.CurrentHairColor);
    }

    [Theory]
    [InlineData(5, 6)]
    [InlineData(5, 0, 5)]
    public void A_weapon_changed_while_loading_appears_once_and_keeps_its_bundle(params int[] weapons)
    {
        Dress(weapon: 0);
        // No frame runs between these requests, so each one arrives while the one before it is
        // still pending.
        foreach (var weapon in weapons) figure.SetEquipVisual([weapon, 0, 0, 0, 0, 0], null, null, null, null);
        game.Step(20);
        Assert.Single(figure.Object.GetAllInTree<Transform>(), static t => t.Name == "sword skin");
        // The bundle must survive this call while the sword is worn. Once the weapon is taken off,
        // it has to be unloaded without a second call.
        BundleManager.ReleaseSingleBundle();
        Assert.True(Bundle.Find("sword") != null);
        Dress(weapon: 0);
        Assert.True(Part("sword skin") == null && Bundle.Find("sword") == null);
    }

    [Fact]
    public void A_body_that_failed_to_load_is_requested_again()
    {
        figure.visualManager!.defaultRoleModelID = 4;
        figure.SetEquipVisual(new int[6], null, null, null, null);
        game.Step(20);
        Assert.True(figure.visualManager.HasBodyFailed);
        Assert.Contains("Cannot create the model late.", game.TakeErrors());
        PackFigure("late");
        // This asks for the same six zeros as before, so the new attempt has to come from the
        // failed body and not from a change of equipment.
        Dress(weapon: 0);
        Assert.True(Part("late skin") != null);
    }

    [Fact]
    public void A_rider_who_transforms_keeps_the_mount()
    {
        // Builds the mount's objects by hand, because only their place in the tree matters here.
        // Neither the transformation nor its end may destroy the steed or leave a body beneath it.
        var mount = new SceneObject("MountModelObj");
        var steed = new SceneObject("ModelObj");
        steed.Transform.SetParent(mount.Transform, false);
        mount.Transform.SetParent(figure.Transform, false);
        Dress(weapon: 0);
        var wolf = figure.ChangeModel(2);
        game.Step(20);
        Assert.True(Part("wolf skin") != null);
        figure.ChangeModelBack(wolf);
        Assert.True(steed != null && steed.Transform.ChildCount == 0);
    }

    [Fact]
    public void Effects_move_to_a_new_body_and_are_destroyed_with_it()
    {
        Dress(weapon: 5);
        var effect = HangingPointTests.Hang(Part("hand")!);
        var former = effect.onwerHangingPoint!;
        Assert.Same(figure, former.ownerModelObj);
        figure.visualManager!.defaultRoleModelID = 2;
        Dress(weapon: 5);
        // The hanging point belongs to the old hand and is destroyed with it, but the effect
        // itself must survive and get a new point on the wolf's hand.
        Assert.True(Part("wolf skin") != null && former == null && effect != null);
        Assert.Equal((Part("hand")!.Transform, Vector3.Up), (effect.Transform.Parent, effect.Transform.LocalPosition));
        Assert.Same(figure, effect.onwerHangingPoint!.ownerModelObj);
        EngineObject.DestroyNow(figure.Object);
        Assert.True(effect == null);
    }

    [Fact]
    public void A_destroyed_character_releases_all_its_bundles()
    {
        Dress(weapon: 5);
        // Visual 8 is attached and gets the number 0, while visual 0 attaches nothing and returns
        // -1.
        Assert.Equal(0, figure.visualManager!.SetOtherHangingVisual(-1, 8, null, null, null, null));
        Assert.Equal(-1, figure.visualManager.SetOtherHangingVisual(-1, 0, null, null, null, null));
        game.Step(20);
        Assert.True(Part("bow skin") != null);
        // Attachments that do not move to the new body are destroyed with the old one.
        figure.visualManager.defaultRoleModelID = 2;
        Dress(weapon: 5);
        // By now the figure has used every bundle: two bodies, a transformation, the sword and the
        // bow. A single use that is not given back would keep its bundle loaded.
        figure.ChangeModel(3);
        game.Step(20);
        EngineObject.DestroyNow(figure.Object);
        game.Step();
        BundleManager.ReleaseSingleBundle();
        Assert.Equal([], new[] { "hero", "wolf", "bear", "sword", "bow" }.Where(static name => Bundle.Find(name) != null));
    }

    [Fact]
    public void Transformations_can_end_in_any_order()
    {
        Dress(weapon: 5);
        // Both calls are refused with -1: the figure already has model 1, and model 99 has no row.
        Assert.Equal((-1, -1), (figure.ChangeModel(1), figure.ChangeModel(99)));
        // The newest transformation decides the shape, so the wolf is seen first. When both wolves
        // have ended, the bear from the middle remains, and after it the hero.
        int wolf = figure.ChangeModel(2), bear = figure.ChangeModel(3), again = figure.ChangeModel(2);
        game.Step(20);
        Assert.True(Part("wolf skin") != null && Part("hero skin") == null);
        figure.ChangeModelBack(wolf);
        figure.ChangeModelBack(again);
        game.Step(20);
        Assert.True(Part("bear skin") != null && Part("wolf skin") == null);
        figure.ChangeModelBack(bear);
        // No frame runs before this check, so the hero has to be back as soon as the last
        // transformation ends.
        Assert.True(Part("hero skin") != null && Part("bear skin") == null);
        Assert.Equal(1, figure.GetObjModelIDIncludeChangeModel());
    }

    [Fact]
    public void Effects_stay_attached_during_transformations()
    {
        Dress(weapon: 0);
        var effect = HangingPointTests.Hang(Part("hand")!);
        var wolf = figure.ChangeModel(2);
        game.Step(20);
        Assert.True(effect.Object.ActiveInTree);
        // This effect is attached to the wolf's hand, so it has to pass to the hero's hand when
        // the wolf goes. The first one makes the journey both ways.
        var later = HangingPointTests.Hang(Part("hand")!);
        figure.ChangeModelBack(wolf);
        game.Step();
        Assert.All([effect, later], hanging => Assert.Equal((true, Part("hand")), (hanging.Object.ActiveInTree, hanging.Transform.Parent!.Object)));
    }

    [Fact]
    public void A_transformation_without_a_model_keeps_the_current_shape()
    {
        Dress(weapon: 0);
        var wolf = figure.ChangeModel(2);
        var late = figure.ChangeModel(4);
        game.Step(20);
        Assert.Contains("Cannot create the model late.", game.TakeErrors());
        Assert.True(Part("wolf skin") != null);
        // The wolf ends while the failed transformation is still registered, so this also checks
        // that the failed one can be ended afterwards and leads back to the hero.
        figure.ChangeModelBack(wolf);
        figure.ChangeModelBack(late);
        Assert.True(Part("hero skin") != null);
    }
}

/*
 * Builds figures through FakeModelObj in a village opened without a server, and checks the places
 * they take, their camera, their texture and their position. Most tests get a figure from Show,
 * which relies on the world being open. xUnit creates the class anew for each test, so each one
 * starts with its own world and Dispose ends it.
 */
using Engine;

/// <summary>Tests for character models shown in windows.</summary>
public sealed class WindowModelTests : IDisposable
{
    /// <summary>
    /// These rows replace the whole RoleModel table. Row 2 leaves out the offset, the turn and the
    /// camera size, so it shows what a model without such values does.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(null, ("RoleModel", """
        [{ "Id": 1, "ResPath": "test_hero", "Scale": 1, "FakeModelScale": 1, "FakeModeRotationY": 30, "FakeModelOffsetX": 5, "FakeModelCameraSize": 4, "IdleAnim": "idle" },
         { "Id": 2, "ResPath": "test_hero" }]
        """)).Open();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Gives null when no figure can be made, as for a model without a row or when all places are
    /// taken.
    /// </summary>
    static FakeModelObj? Show(uint quality = 0, int model = 1) => FakeModelObj.CreateFakeModelRT(new int[13], 1, model, 1, "figure", 0, 0, quality, 0f);

    [Fact]
    public void Up_to_forty_models_have_their_own_position()
    {
        // ToArray matters: a lazy query would create new figures each time the asserts go through
        // it.
        var all = Enumerable.Range(0, 40).Select(static _ => Show()!).ToArray();
        Assert.Null(Show());
        Assert.Equal(40, all.Select(static m => m.Transform.Position.x).Distinct().Count());
        // Both are read before the figure is destroyed, to compare with afterwards.
        var (place, texture) = (all[7].GetFakeObjID(), all[7].FakeModelObjRT!);
        EngineObject.DestroyNow(all[7].Object);
        world.Game.Step();
        // The comparison with null asks whether the engine object still exists; the variable
        // itself still holds a reference.
        Assert.True(texture == null);
        // The freed place is the only one left, so the next figure must get the same number.
        Assert.Equal(place, Show()!.GetFakeObjID());
        Assert.Null(Show(model: 99));
    }

    [Fact]
    public void A_model_can_be_shown_in_front_of_the_windows()
    {
        InstalledBundle.Write(BundleManager.PathModelPrefab, "test_hero", InstalledBundle.Template("test_hero", """{ "name": "test_hero" }"""));
        var model = FakeModelObj.CreateFakeModel(new int[13], 1, 1, 1, "figure", 0, 0)!.Get<FakeModelObj>()!;
        Assert.True(world.Game.StepUntil(() => model.Transform.Parent == UIManager.Instance!.Transform));
        var camera = model.FakeModelCamera!;
        Assert.True(camera.ActiveAndEnabled);
        // The shift binds tighter than the &, so this tests the mask's bit for the figure's layer.
        Assert.NotEqual(0, camera.CullingMask & 1 << model.Object.Layer);
        var feet = camera.WorldToScreen(model.Transform.Position);
        Assert.True(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height).Contains(new Vector2(feet.x, feet.y)));
    }

    /// <summary>
    /// One step of quality stands for 1024 pixels: 2 gives 2048 at Medium but stays at 1024 at
    /// VeryLow. Four billion times 1024 doesn't fit in 32 bits, yet the result must be the limit,
    /// 4096.
    /// </summary>
    [Theory]
    [InlineData(QualityLevel.VeryLow, 1u, 1024)]
    [InlineData(QualityLevel.VeryLow, 2u, 1024)]
    [InlineData(QualityLevel.Medium, 2u, 2048)]
    [InlineData(QualityLevel.Medium, 4_000_000_000u, 4096)]
    public void The_texture_has_the_requested_resolution_up_to_the_limit_of_the_quality_level(QualityLevel level, uint quality, int side)
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(level);
        Assert.Equal(side, Show(quality)!.FakeModelObjRT!.Width);
    }

    [Fact]
    public void Models_have_their_own_position_and_size()
    {
        var model = Show()!;
        FakeModelObj.SetDefaultPos(new Vector3(1f, 2f, 3f));
        // The second call must not add the offset again: x is 1 + 5 = 6, not 11. The expected turn
        // of 60 is twice the 30 in the row.
        for (var i = 0; i < 2; i++) model.AdjustModelPos(1);
        Assert.Equal((new Vector3(6f, 2f, 3f), 60f), (model.Transform.LocalPosition, MathF.Round(model.Transform.LocalEuler.y)));
        // Row 1 sets a size of 4, the direct call makes it 3, and row 2, which has no size, must
        // leave the 3 alone.
        model.SetCameraSizeByModel(1);
        model.SetCameraSize(3f);
        model.SetCameraSizeByModel(2);
        Assert.Equal(3f, model.FakeModelCamera!.OrthographicSize);
        Assert.Equal("", model.GetCurPlayAnimation());
        // Without a camera the colour has nowhere to go; the test passes if the call doesn't
        // throw.
        model.FakeModelCamera = null;
        model.SetBackGroundColor(Colour.White);
    }
}

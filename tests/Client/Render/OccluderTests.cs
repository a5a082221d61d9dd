/*
 * Checks that OccTransparent swaps the material of objects between camera and player for a fading
 * copy, and later puts the shared one back. The constructor places the player 20 units in front of
 * the camera and sets the static switches, Wall puts an obstacle halfway, and Step lets the fade
 * advance. Tests then read Alpha or compare the material with paint by reference, which tells a
 * real restoration from a copy that merely looks opaque.
 */
using Engine;

/// <summary>Tests for walls and trees that turn transparent while they hide the player.</summary>
public sealed class OccluderTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the game must stay first: the objects below
    /// are created in it.
    /// </summary>
    readonly GameFixture game = new();
    readonly OccTransparent occluders = new SceneObject("eye").Add<OccTransparent>();
    readonly Material paint = new(Shader.Find("Engine/Lit"));

    public OccluderTests()
    {
        // These switches are static and keep their values between tests, so each test sets them
        // again.
        OccTransparent.bRunFunction = AutoTransparent.bRunFunction = OccTransparent.m_bNeedUpdate = AutoTransparent.m_bNeedUpdate = true;
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
        occluders.m_Hero = new SceneObject("hero");
        occluders.m_Hero.Transform.Position = new Vector3(0f, 0f, 20f);
        game.Step();
    }

    public void Dispose() => game.Dispose();

    Renderer Wall(SceneObject? parent = null, string tag = "")
    {
        var wall = new SceneObject("wall") { Layer = Layers.Number("Terrain"), Tag = tag };
        wall.Transform.Position = new Vector3(0f, 0f, 10f);
        // A child gets no collider of its own, so it can only fade together with its parent.
        // Passing true keeps its world position.
        if (parent != null) wall.Transform.SetParent(parent.Transform, true);
        else wall.Add<BoxCollider>().Size = new Vector3(4f, 4f, 1f);
        var renderer = wall.Add<MeshRenderer>();
        renderer.SharedMaterial = paint;
        return renderer;
    }

    static float Alpha(Renderer renderer) => renderer.SharedMaterial!.Colour.a;

    [Fact]
    public void A_wall_fades_with_its_parts_while_it_hides_the_player_and_is_restored_afterwards()
    {
        Renderer wall = Wall(), door = Wall(wall.Object), aside = Wall();
        aside.Transform.Position = new Vector3(30f, 0f, 10f);
        game.Step(8, 0.1f);
        Assert.Equal((0.3f, 0.3f, 1f), (Alpha(wall), Alpha(door), Alpha(aside)));
        Assert.Equal("Engine/Lit_OccTransparent", wall.SharedMaterial!.Shader!.Name);
        var copy = wall.SharedMaterial;

        // Moves the player far to the side, so that the wall no longer lies in between. After two
        // steps the wall is still partly transparent, and after five it is restored.
        occluders.m_Hero!.Transform.Position = new Vector3(60f, 0f, 20f);
        game.Step(2, 0.1f);
        Assert.InRange(Alpha(wall), 0.4f, 0.9f);
        game.Step(3, 0.1f);
        Assert.Same(paint, wall.SharedMaterial);
        // The reference itself is not null, so this holds only if the engine reports the copy as
        // destroyed.
        Assert.True(copy == null);
    }

    // The camera is at the origin and the player 20 m in front of it.
    [Theory]
    [InlineData(0f, 3.2f, 18f, true)]       // A treetop in front of the head only.
    [InlineData(0f, -1.5f, 18f, true)]      // A wall in front of the feet only.
    [InlineData(0f, 5f, 18f, false)]        // Above the player.
    [InlineData(2.5f, 0f, 4f, true)]        // Beside the player, but close to the camera.
    [InlineData(2.5f, 0f, 12f, false)]
    public void Objects_that_hide_part_of_the_view_fade(float x, float y, float z, bool fades)
    {
        var crown = Wall();
        // The wall is 4 units wide and high, so x = 2.5 leaves its edge 0.5 beside the line of
        // sight. That counts at z = 4 but not at z = 12: the checked space narrows towards the
        // player.
        crown.Transform.Position = new Vector3(x, y, z);
        game.Step(8, 0.1f);
        Assert.Equal(fades, Alpha(crown) < 1f);
    }

    [Fact]
    public void Nothing_stays_transparent_at_the_lowest_quality_level()
    {
        var wall = Wall();
        game.Step(8, 0.1f);
        EngineEffectsInterface.setQualityLevel(QualityLevel.VeryLow);
        // A single step must do, whereas a normal fade back takes several.
        game.Step(1, 0.1f);
        Assert.Same(paint, wall.SharedMaterial);
    }

    [Fact]
    public void Walls_are_opaque_again_as_soon_as_a_cutscene_disables_the_effect()
    {
        var wall = Wall();
        game.Step(8, 0.1f);
        occluders.Enabled = false;
        // No step runs in between, so disabling the component has to restore the material at once.
        Assert.Same(paint, wall.SharedMaterial);
    }

    [Fact]
    public void A_border_limits_the_distance_of_the_camera()
    {
        Wall(tag: "BorderForLookAtArea");
        game.Step();
        Assert.True(OccTransparent.IsEdgeValid);
        // The box is 1 thick, with faces at z = 9.5 and 10.5. The near face is thus 10.5 from the
        // player at z = 20.
        Assert.Equal(10.5f, OccTransparent.EdgeValidDis, 0.1f);
        occluders.m_Hero!.Transform.Position = new Vector3(60f, 0f, 20f);
        game.Step();
        Assert.False(OccTransparent.IsEdgeValid);
    }
}

/*
 * Checks the mirror camera of reflecting water and the detection of characters in a pond. The
 * reflection test listens to Camera.BeforeCull, inspects the global render settings while the
 * mirror is drawn, and can throw an exception at that point. Afterwards the settings must be those
 * of the main view again. The pond test registers a character first and creates the water later.
 */
using AreaTOD;
using Engine;

public sealed class WaterTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    /// <summary>The reflection is rendered without fog. The main camera must keep its fog, even if rendering the reflection fails.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reflection_does_not_change_the_main_view(bool fails)
    {
        RenderSettings.Fog = false;
        var eye = new SceneObject("Main Camera") { Tag = "MainCamera" }.Add<Camera>();
        eye.Transform.Position = new Vector3(0f, 2f, -5f);
        var water = new SceneObject("water") { Layer = 4 }.Add<MeshRenderer>();
        water.Mesh = new Mesh { Vertices = [new(-5f, 0f, 0f), new(0f, 0f, 9f), new(5f, 0f, 0f)], Uv = new Vector2[3], Triangles = [0, 1, 2] };
        water.SharedMaterial = new Material(Shader.Find("Water/ReflectionWaterX"));
        var mirror = water.Object.Add<ReflectionWater>();
        var mirrored = 0;
        Camera.BeforeCull += Watch;
        // Fog is switched on after two steps, so the value put back after a reflection must be the
        // current one and not one saved at the start.
        game.Step(2);
        RenderSettings.Fog = true;
        game.Step(3);
        Camera.BeforeCull -= Watch;
        // A mirror that fails is disabled, so it is drawn once. Otherwise the five steps allow up
        // to five reflections.
        Assert.InRange(mirrored, 1, fails ? 1 : 5);
        Assert.Equal((true, false, !fails), (RenderSettings.Fog, RenderSettings.SwapFaces, mirror.Enabled));
        Assert.Contains(water, eye.Drawn);
        Assert.Equal(fails ? 1 : 0, game.TakeErrors().Length);

        void Watch(Camera camera)
        {
            // The event is raised for the main camera too, which has to keep its fog and normal
            // faces.
            if (!camera.Name.StartsWith("Water Refl", StringComparison.Ordinal)) return;
            mirrored++;
            Assert.True(RenderSettings.SwapFaces && !RenderSettings.Fog);
            // The exception comes after the settings were changed, which is the moment when they
            // could remain changed.
            if (fails) throw new InvalidOperationException("no mirror");
        }
    }

    /// <summary>Some water is created only when the player raises the quality level.</summary>
    [Fact]
    public void Water_detects_characters_that_existed_before_it()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        var wader = new SceneObject("wader").Transform;
        // The character is registered before the pond exists, so the water has to look up known
        // characters when it starts instead of waiting for a new registration.
        EngineEffectsInterface.RegisterChaToVegetationCollision(wader, true);
        var pond = new SceneObject("pond") { Active = false };
        pond.Add<AreaShape>().points = [new(-5f, 0f, -5f), new(5f, 0f, -5f), new(0f, 0f, 5f)];
        pond.Add<WaterArea>().deepWaterJudgeType = WaterArea.DeepWaterJudgeType.Shallow;
        pond.Active = true;
        game.Step(2);
        Assert.True(EngineEffectsInterface.IsCharacterInWaterArea(wader, out var isShallow) && isShallow);
    }
}

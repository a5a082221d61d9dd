/*
 * Checks the parts of the environment that depend on areas and weather: distances to an outline,
 * fog and tint, rain and its sound, roofs, lightning and decals. Most tests build an inactive
 * object, fill in the fields of its components, activate it and step the game, because the
 * components are meant to start with complete data. Square builds the common ten-metre area.
 * Results are read from RenderSettings, the light, the particles or EngineEffectsInterface, which
 * are shared by everything in the scene.
 */
using AreaTOD;
using Engine;

public sealed class AreaTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The points start at the object's position and extend towards positive x and z. Square(0f,
    /// 10f) therefore covers 0 to 10 on both axes and is not centred. The object is returned
    /// inactive, so callers can add more components before they activate it.
    /// </summary>
    static SceneObject Square(float x, float size, bool convex = true)
    {
        var place = new SceneObject("area") { Active = false };
        place.Transform.Position = new Vector3(x, 0f, 0f);
        var shape = place.Add<AreaShape>();
        (shape.convex, shape.points) = (convex, [new(0f, 0f, 0f), new(size, 0f, 0f), new(size, 0f, size), new(0f, 0f, size)]);
        return place;
    }

    /// <summary>
    /// The first point is inside, so its distance is 0. The second is 12 - 10 = 2 from one side.
    /// The third is nearest to a corner, 3 away in x and 4 in z, which gives 5.
    /// </summary>
    [Theory]
    [InlineData(5f, 5f, 0f)]
    [InlineData(12f, 5f, 2f)]
    [InlineData(13f, 14f, 5f)]
    public void Distances_are_measured_from_the_edge(float x, float z, float far)
    {
        foreach (var convex in (bool[])[true, false])
        {
            var place = Square(0f, 10f, convex);
            place.Active = true;
            // The point is 100 above the area, yet the expected distances ignore it: only x and z
            // count.
            Assert.Equal(far, place.Get<AreaShape>()!.PointDistance(new Vector3(x, 100f, z)), 0.001f);
        }
    }

    [Fact]
    public void Only_the_convex_hull_includes_dents_in_the_outline()
    {
        // The second point pushes the edge at z = 0 inwards to z = 4. The hull drops it and keeps
        // four corners, so (5, 0, 1) is inside the hull but outside the outline.
        Vector3[] star = [new(0f, 0f, 0f), new(5f, 0f, 4f), new(10f, 0f, 0f), new(10f, 0f, 10f), new(0f, 0f, 10f)];
        Assert.Equal(4, Polygon.ConvexHull(star).Length);
        Assert.True(AreaShape.Contains(new Vector3(5f, 0f, 1f), Polygon.ConvexHull(star), true));
        Assert.False(AreaShape.Contains(new Vector3(5f, 0f, 1f), star, false));
        // An empty outline must give an empty hull instead of an exception.
        Assert.Empty(Polygon.ConvexHull([]));
    }

    /// <summary>At 12.5 m, the camera is halfway out of a dark area with red fog.</summary>
    [Theory]
    [InlineData(5f, 1f, 0f)]
    [InlineData(12.5f, 0.5f, 0.5f)]
    [InlineData(40f, 0f, 1f)]
    public void Areas_blend_their_fog_and_tint_with_those_of_the_scene(float x, float red, float light)
    {
        (RenderSettings.Fog, RenderSettings.FogColour) = (true, Colour.Blue);
        // The light is looked up by this name, so the tint has no effect on a light called
        // anything else.
        var sun = new SceneObject("mainlight").Add<Light>();
        var place = Square(0f, 10f);
        var area = place.Add<AreaBinding>();
        (area.fogColor, area.blendColor) = (Colour.Red, Colour.Black);
        place.Active = true;
        var eye = new SceneObject("Main Camera") { Tag = "MainCamera" };
        eye.Add<Camera>();
        // With z in the middle of the area, the side at x = 10 is the nearest one. At 12.5 the
        // camera is 2.5 away and the area has half its weight, so the blend reaches 5 m outwards.
        // The height of 30 plays no part.
        eye.Transform.Position = new Vector3(x, 30f, 5f);
        var manager = new SceneObject("manager").Add<AreaTODManager>();
        manager.m_AreaBindings.Add(area);
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
        game.Step(4);
        // The scene is blue and the area red, so the red part equals the weight of the area and
        // the blue part is the rest.
        Assert.Equal((red, 1f - red), (MathF.Round(RenderSettings.FogColour.r, 3), MathF.Round(RenderSettings.FogColour.b, 3)));
        // A black tint removes the light in proportion to the weight: 1 - 0.5 = 0.5 at the halfway
        // point.
        Assert.Equal(light, sun.Intensity, 0.001f);
        // Switching off must restore the scene's own values at once, without another step.
        manager.switchTOD(false);
        Assert.Equal((Colour.Blue, 1f), (RenderSettings.FogColour, sun.Intensity));
    }

    [Theory]
    [InlineData(QualityLevel.Medium)]
    [InlineData(QualityLevel.High)]
    public void Weather_returns_after_a_cutscene_that_disabled_it(QualityLevel level)
    {
        var manager = new SceneObject("manager").Add<AreaTODManager>();
        game.Step(2);
        EngineEffectsInterface.setQualityLevel(level);
        Assert.True(manager.ActiveAndEnabled);
        // The first event keeps enableTODSystem at its default, which switches the weather off.
        // The second one sets it.
        TodEnableEvent off = new SceneObject("off").Add<TodEnableEvent>(), on = new SceneObject("on").Add<TodEnableEvent>();
        on.enableTODSystem = true;
        off.Trigger();
        Assert.False(manager.ActiveAndEnabled);
        on.Trigger();
        // The events end in the order in which they began. The end of the first must not undo what
        // the second has switched on.
        foreach (var each in (TodEnableEvent[])[off, on]) each.Stop();
        Assert.True(manager.ActiveAndEnabled);
    }

    [Fact]
    public void Weather_can_be_switched_on_and_off_manually()
    {
        // Without LoopPlay, the weather changes only through ManualSwitch: 1 fades it in and -1
        // fades it out, each over TransitionTime.
        var sky = new SceneObject("sky") { Active = false };
        var weather = sky.Add<GlobalTOD>();
        (weather.LoopPlay, weather.TransitionTime, weather.DestColor) = (false, 1f, Colour.Grey);
        var rain = new SceneObject("drops").Add<Particles>();
        rain.Maximum = 100;
        weather.Effects.Add(rain);
        sky.Active = true;
        weather.ManualSwitch = 1;
        game.Step(15);
        var half = weather.GetCurrentWeight();
        Assert.InRange(half, 0.3f, 0.7f);
        // The particle limit follows the weight: of 100 particles, a weight between 0.3 and 0.7
        // leaves 30 to 70.
        Assert.InRange(rain.Maximum, 30, 70);
        game.Step(30);
        Assert.InRange(weather.GetCurrentWeight(), 0.9f, 1f);
        // The colour goes from white to grey, so red is 1 - 0.5 × weight. A weight of 0.9 gives
        // 0.55 and full weight gives 0.5.
        Assert.InRange(weather.GetCurrentColor().r, 0.5f, 0.55f);
        weather.ManualSwitch = -1;
        game.Step(45);
        Assert.InRange(weather.GetCurrentWeight(), 0f, 0.1f);
    }

    [Fact]
    public void Rain_is_audible_even_if_its_sound_loads_late()
    {
        new SceneObject("sounds").Add<SceneSoundsMng>().EnablePlaySounds = true;
        var sky = new SceneObject("sky") { Active = false };
        var sound = sky.Add<AudioSource>();
        (sound.Volume, sound.Loop) = (0.5f, true);
        var weather = sky.Add<GlobalTOD>();
        (weather.LoopPlay, weather.TransitionTime) = (false, 0.5f);
        sky.Active = true;
        weather.ManualSwitch = 1;
        game.Step(10);
        // The clip is handed over by a direct call, ten steps after the weather was switched on.
        // Playback must start even though the fade has already begun without a sound.
        weather.OnLoadSound2("rain", AudioClip.From(new float[800], 1, 8000), null, null, null);
        game.Step(10);
        Assert.True(sound.Playing);
        // The volume set on the source, 0.5, is the upper end of the fade, so the weather must not
        // raise it to 1.
        Assert.InRange(sound.Volume, 0.4f, 0.5f);
    }

    /// <summary>Leaving the roofed area must not start rain in fair weather.</summary>
    [Theory]
    [InlineData(true, 5f, false)]
    [InlineData(true, 50f, true)]
    [InlineData(false, 50f, false)]
    public void No_rain_falls_under_a_roof(bool rains, float x, bool falls)
    {
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
        // Drops live for just 0.1 s, so those that fell before the walker moved are gone by the
        // time they are counted.
        var rain = new SceneObject("rain").Add<Particles>();
        (rain.Rate, rain.Lifetime) = (100f, 0.1f);
        // The rain is stopped before the roof becomes active, so the area finds it already off and
        // has nothing to resume when the walker leaves.
        if (!rains) rain.Stop();
        var walker = new SceneObject("walker").Transform;
        walker.Position = new Vector3(5f, 0f, 5f);
        var roof = Square(0f, 10f);
        var dry = roof.Add<AreaEffect>();
        (dry.target, dry.effects) = (walker, [rain]);
        roof.Active = true;
        game.Step(10);
        walker.Position = new Vector3(x, 0f, 5f);
        game.Step(10);
        Assert.Equal(falls, rain.Living > 0);
    }

    [Fact]
    public void Lightning_flashes_once_per_request()
    {
        var storm = new SceneObject("storm") { Active = false };
        var lightning = storm.Add<LightningEffect>();
        // The curve falls from 1 to 0.5 and never reaches 0. A reading of 0 therefore means that
        // no flash is running, and any reading during a flash is between 0.5 and 1.
        lightning.lightningData.Add(new LightningData { LifeTime = 0.5f, Brightness = Curve.Linear(0f, 1f, 1f, 0.5f) });
        storm.Active = true;
        game.Step();
        Assert.Equal(0f, EngineEffectsInterface.GetLightningBrightnessFactor());
        lightning.ManualSwitch = 1;
        game.Step(2);
        Assert.InRange(EngineEffectsInterface.GetLightningBrightnessFactor(), 0.5f, 1f);
        game.Step(30);
        Assert.Equal(0f, EngineEffectsInterface.GetLightningBrightnessFactor());
    }

    /// <summary>The mesh has room for 100 decals.</summary>
    [Fact]
    public void Decals_follow_the_ground_and_do_not_exceed_their_mesh()
    {
        var sheet = new SceneObject("marks").Add<MeshRenderer>();
        var manager = sheet.Object.Add<DecalBatchManager>();
        // The ground rises with x, so each corner of a decal needs its own height.
        manager.delegateGetHeight = static (x, _) => new Vector3(0f, x, 0f);
        for (var i = 0; i < 120; i++) new SceneObject("mark").Add<DecalBatch>().Transform.Position = new Vector3(10f, 0f, 10f);
        game.Step(3);
        // A decal at 10 reaches 0.75 to each side. Its corners at x = 9.25 and 10.75 get the
        // heights 10 and 11, so heights here come out at the next whole number.
        Assert.Equal([new(9.25f, 10f, 9.25f), new(9.25f, 10f, 10.75f), new(10.75f, 11f, 9.25f), new Vector3(10.75f, 11f, 10.75f)], sheet.Mesh!.Vertices[..4]);
        // Each decal takes four vertices. The 120 marks would need 480, but the mesh stays at 100
        // × 4 = 400.
        Assert.Equal(400, sheet.Mesh.Vertices.Length);
    }
}

/*
 * Builds one scene with a light cycle, an area and weather, and breaks a single part of it for
 * each case. Messages are collected through the static event Log.Received, from the constructor
 * until Dispose. After 60 steps the area's green fog must be visible, and after the camera leaves
 * it must be gone, which shows that the environment kept running. The number of collected messages
 * shows whether the fault was reported once rather than in each frame.
 */
using AreaTOD;
using Engine;
using QuadTree;
using VegetationCollision;

/// <summary>Tests for scenes with missing or inconsistent data. The error must be logged once, and the environment must still work.</summary>
public sealed class BrokenSceneTests : IDisposable
{
    readonly GameFixture game = new();
    readonly List<string> told = [];

    public BrokenSceneTests() => Log.Received += Listen;

    public void Dispose()
    {
        // The event is static, so a listener left behind would keep receiving messages from later
        // tests.
        Log.Received -= Listen;
        game.Dispose();
    }

    void Listen(string text, string trace, LogKind kind)
    {
        if (kind != LogKind.Log) told.Add(text);
    }

    [Theory]
    [InlineData("corners", 1)]
    [InlineData("sun", 1)]
    [InlineData("lengths", 1)]
    [InlineData("curves", 0)]
    [InlineData("times", 0)]
    public void The_environment_still_works_if_scene_data_is_missing(string fault, int lines)
    {
        (RenderSettings.Fog, RenderSettings.FogColour) = (true, Colour.Blue);
        if (fault != "sun") new SceneObject("mainlight").Add<Light>();
        var eye = new SceneObject("Main Camera") { Tag = "MainCamera" }.Add<Camera>().Transform;
        eye.Position = new Vector3(5f, 30f, 4f);
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
        // Messages from the setup above do not count towards the expected number.
        told.Clear();

        var land = new SceneObject("land") { Active = false };
        var hours = land.Add<DLSSystem>();
        (hours.groupSum, hours.timeInterval, hours.timeFade, hours.lightScenario) = (2, 0.5f, 0.2f, [new RenderTexture(1, 1), new RenderTexture(1, 1)]);
        hours.fogColorSrc = hours.ambientLightSrc = hours.mainLightColorSrc = [Colour.Blue, Colour.Red];
        (hours.fogDensitySrc, hours.mainLightIntensitySrc, hours.mainLightDirSrc) = ([0f, 0f], [1f, 1f], new Vector3[2]);
        // groupSum promises two scenarios, so a single entry here is too short for the second one.
        hours.fogLinearFogStartEndSrc = new Vector2[fault == "lengths" ? 1 : 2];
        var areas = land.Add<AreaTODManager>();
        var wood = new SceneObject("wood") { Active = false };
        // Two corners enclose no area. The camera at x = 5, z = 4 is inside the triangle used by
        // the other cases, and about 0.7 from the line between these two corners, so green fog is
        // expected either way.
        wood.Add<AreaShape>().points = fault == "corners" ? [new(0f, 0f, 0f), new(10f, 0f, 10f)] : [new(0f, 0f, 0f), new(10f, 0f, 0f), new(10f, 0f, 10f)];
        var mood = wood.Add<AreaBinding>();
        (mood.fogColor, mood.blendColor) = (Colour.Green, Colour.Grey);
        areas.m_AreaBindings.Add(mood);
        var weather = wood.Add<GlobalTOD>();
        (weather.LoopPlay, weather.TransitionTime, weather.DestColor) = (fault == "times", 0.3f, Colour.Grey);
        if (fault == "curves") weather.ColorCurve = weather.EffectCurve = new Curve();
        // With all times at 0, a looping weather has a cycle of no length, and its progress must
        // not become invalid.
        if (fault == "times") weather.SunnyTime = weather.RainyTime = weather.TransitionTime = 0f;
        areas.m_GlobalTODs.Add(weather);
        (wood.Active, land.Active, weather.ManualSwitch) = (true, true, 1);

        game.Step(60);
        Assert.True(RenderSettings.FogColour.g > 0.5f);
        eye.Position = new Vector3(50f, 30f, 50f);
        game.Step(2);
        // Neither the scene nor the light cycle has any green, so even a small remainder would
        // come from the area.
        Assert.Equal(0f, RenderSettings.FogColour.g);
        Assert.Equal(lines, told.Count);
        game.TakeErrors();
    }
}

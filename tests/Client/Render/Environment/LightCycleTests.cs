/*
 * Checks the cycle of lighting scenarios and how it is interrupted, limited by quality and undone.
 * Begin sets up a camera, the cycle and the area manager on the inactive object mood, then
 * activates it and steps the game. The tests change the quality level or switch the system off and
 * on, and compare fog, ambient light and the sun with the values of the two scenarios. Destroying
 * mood ends both components, which must then restore the materials they changed.
 */
using AreaTOD;
using Engine;

public sealed class LightCycleTests : IDisposable
{
    readonly GameFixture game = new();
    readonly Light sun = new SceneObject("mainlight").Add<Light>();
    readonly SceneObject mood = new("mood") { Active = false };

    public void Dispose() => game.Dispose();

    /// <summary>Starts a cycle of two lighting scenarios, red and blue, of one second each. Returns the components for the cycle and for the areas.</summary>
    (DLSSystem Hours, AreaTODManager Areas) Begin()
    {
        RenderSettings.Fog = true;
        var eye = new SceneObject("Main Camera") { Tag = "MainCamera" };
        eye.Add<Camera>();
        var hours = mood.Add<DLSSystem>();
        (hours.groupSum, hours.timeInterval, hours.timeFade) = (2, 1f, 0.5f);
        (hours.lightScenario, hours.fogColorSrc, hours.ambientLightSrc) =
            ([new RenderTexture(1, 1), new RenderTexture(1, 1)], [Colour.Red, Colour.Blue], [Colour.Red, Colour.Blue]);
        (hours.mainLightColorSrc, hours.mainLightIntensitySrc, hours.mainLightDirSrc) = ([Colour.Red, Colour.Blue], [1f, 2f], [new(50f, 0f, 0f), new(20f, 90f, 0f)]);
        (hours.fogDensitySrc, hours.fogLinearFogStartEndSrc) = ([0f, 0f], [new(10f, 100f), new(20f, 200f)]);
        var areas = mood.Add<AreaTODManager>();
        // The level is set before activation, because lower levels switch the cycle off.
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
        mood.Active = true;
        game.Step(4);
        return (hours, areas);
    }

    [Fact]
    public void Lighting_fades_between_scenarios_and_stays_at_the_first_on_lower_levels()
    {
        var (hours, areas) = Begin();
        Assert.Equal((Colour.Red, Colour.Red, 1f), (RenderSettings.FogColour, sun.Colour, sun.Intensity));
        // The numbers fit steps of about 1/30 s. Together with the 4 steps in Begin, 40 steps are
        // about 1.3 s: after the first second, but within the fade of 0.5 s. Another 18 steps
        // reach about 1.9 s, when the fade is over and the next has not begun.
        game.Step(36);
        Assert.InRange(RenderSettings.FogColour.b, 0.1f, 0.9f);
        game.Step(18);
        Assert.Equal((1, Colour.Blue, 2f), (hours.currentScenario, RenderSettings.FogColour, sun.Intensity));

        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.Medium);
        game.Step(60);
        // The two components are independent: the cycle stops, while the areas and their weather
        // stay active.
        Assert.Equal((false, true, true), (hours.Enabled, areas.ActiveAndEnabled, areas.GlobalTODEnable));
        Assert.Equal((Colour.Red, Colour.Red, 1f), (RenderSettings.FogColour, RenderSettings.Ambient, sun.Intensity));
        // This quality level has no lighting cycle, so the call only keeps the areas active.
        UtilsForLua.SwitchTOD(true);
        Assert.Equal((false, true), (hours.Enabled, areas.ActiveAndEnabled));
    }

    [Fact]
    public void After_an_interruption_the_lighting_is_the_same_as_before()
    {
        var (hours, _) = Begin();
        // A long interval keeps the cycle from moving on by itself, so a difference can only come
        // from the interruption.
        hours.timeInterval = 100f;
        hours.FadeToScenario(1, 0f);
        game.Step(2);
        var (ambient, way) = (RenderSettings.Ambient, sun.Transform.Forward);
        UtilsForLua.SwitchTOD(false);
        // The second scenario differs from the scene's own lighting. This confirms that switching
        // off had an effect, since the last comparison would otherwise prove nothing.
        Assert.NotEqual((ambient, way), (RenderSettings.Ambient, sun.Transform.Forward));
        UtilsForLua.SwitchTOD(true);
        Assert.Equal((ambient, way), (RenderSettings.Ambient, sun.Transform.Forward));
    }

    /// <summary>Models stay in memory for the next scene, so their materials must be restored.</summary>
    [Fact]
    public void Tinted_materials_keep_their_fade_and_are_restored_afterwards()
    {
        // The house and its lightmap index are ready before the system starts, which is when the
        // shader of its material is replaced.
        var house = new SceneObject("house").Add<MeshRenderer>();
        var shader = Shader.Find("Engine/Unlit");
        var walls = house.SharedMaterial = new Material(shader) { Colour = Colour.White };
        house.LightmapIndex = 0;
        var (_, areas) = Begin();
        Assert.NotSame(shader, walls.Shader);
        var rain = new SceneObject("rain") { Active = false }.Add<GlobalTOD>();
        (rain.LoopPlay, rain.TransitionTime, rain.DestColor, rain.ManualSwitch) = (false, 1f, Colour.Black, 1);
        areas.m_GlobalTODs.Add(rain);
        rain.Object.Active = true;
        rain.ManualSwitch = 1;
        // Another part of the game may fade the walls while the weather tints them. The tint must
        // change the colour but leave this alpha of 0.3 alone.
        walls.Colour = Colour.White with { a = 0.3f };
        game.Step(15);
        Assert.InRange(walls.Colour.r, 0.1f, 0.9f);
        Assert.Equal(0.3f, walls.Colour.a);
        EngineObject.DestroyNow(mood);
        // The material belongs to the house, so it has to outlive the system that tinted it.
        Assert.True(walls != null);
        Assert.Equal((1f, shader), (walls!.Colour.r, walls.Shader));
    }
}

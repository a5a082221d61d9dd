using AreaTOD;
using Engine;

namespace Tour;

/// <summary>Changes to the quality level at night and in the rain.</summary>
public sealed class QualityStation() : Station(Village, x: 106, z: 58)
{
    /// <summary>Raises the quality level, switches to night and rain, and restores the previous level.</summary>
    [Fact]
    public void Returning_to_a_lower_quality_level_restores_its_look()
    {
        Desk.Wait(1);
        var before = Look();
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(0.5);
        EngineEffectsInterface.GetDLSSystem()!.FadeToScenario(1, 0f);
        var weather = EngineEffectsInterface.GetAreaTODManager()!.m_GlobalTODs[0]!;
        (weather.LoopPlay, weather.TransitionTime, weather.ManualSwitch) = (false, 1f, 1);
        Desk.Wait(2);
        Assert.NotEqual(before, Look());
        foreach (var level in new[] { QualityLevel.Medium, QualityLevel.VeryLow, QualityLevel.Low }) EngineEffectsInterface.SetQualityLevelRunTimeData(level);
        for (var i = 0; i < 100 && Look() != before; i++) Desk.Frame();
        Assert.Equal(before, Look());
        Desk.Shoot("low-again");
    }

    /// <summary>Returns a description of the lighting, the fog and the visible objects, except fireworks.</summary>
    static string Look()
    {
        var sun = EngineEffectsInterface.m_SceneMainLight!;
        var renderers = SceneObject.Find("LanternLake")!.GetAllInTree<Renderer>().Where(static r => r.GetInParents<Fireworks>() == null);
        return string.Join('\n', new object[]
        {
            RenderSettings.FogColour, RenderSettings.FogStart, RenderSettings.FogEnd, RenderSettings.Ambient, RenderSettings.AmbientGround,
                sun.Colour, sun.Intensity, sun.Transform.Forward,
            RenderSettings.Sky!.Colour, string.Join(' ',
            renderers.GroupBy(static r => r.SharedMaterial!.Name + r.SharedMaterial.Colour).Select(static g => $"{g.Key} {g.Count()}").Order()),
        });
    }
}

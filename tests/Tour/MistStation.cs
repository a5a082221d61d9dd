using Engine;

namespace Tour;

/// <summary>The pass: green light in its woods, and mist where the water falls.</summary>
public sealed class MistStation() : Station(Pass, x: 76, z: 78, level: 32)
{
    [Fact]
    public void The_air_changes_on_the_way_to_the_waterfall()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(1);
        Desk.Shoot("clear");
        var far = RenderSettings.FogEnd;
        WalkTo(new Vector3(79f, 0f, 92f), near: 2f);
        Desk.Wait(0.5);
        Desk.Shoot("mist");
        Assert.True(RenderSettings.FogEnd < far - 20f);
    }
}

using Engine;

namespace Tour;

/// <summary>The mist at the waterfall in the mountain pass.</summary>
public sealed class MistStation() : Station(Pass, x: 82, z: 109, level: 32)
{
    [Fact]
    public void Mist_lies_where_the_water_falls()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Until("the mist", static () => RenderSettings.FogStart < 15f);
        Desk.Shoot("mist");
    }
}

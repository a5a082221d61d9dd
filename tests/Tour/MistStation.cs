using Engine;

namespace Tour;

/// <summary>The mist at the waterfall in the mountain pass.</summary>
public sealed class MistStation() : Station(Pass, x: 82, z: 109, level: 32)
{
    [Fact]
    public void There_is_mist_at_the_waterfall()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Until("the mist", static () => RenderSettings.FogStart < 15f);
        Desk.Shoot("mist");
    }
}

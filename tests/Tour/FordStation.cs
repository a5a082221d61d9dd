using AreaTOD;
using Engine;

namespace Tour;

/// <summary>A walk from the shore through the shallow water to the island, where a roof provides shelter from the rain.</summary>
public sealed class FordStation() : Station(Village, x: 90, z: 53)
{
    static GlobalTOD Weather => EngineEffectsInterface.GetAreaTODManager()!.m_GlobalTODs[0]!;

    [Fact]
    public void Players_can_wade_to_the_island_and_stay_dry_under_its_roof()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(1);
        Desk.Shoot("shore");
        WalkTo(new Vector3(78f, 0f, 51.3f), near: 1.5f);
        Assert.True(EngineEffectsInterface.IsCharacterInWaterArea(Self!.Transform, out var isShallow) && !isShallow);
        Desk.Shoot("wading");
        Desk.Wait(2);
        Desk.Shoot("mirror");
        (Weather.LoopPlay, Weather.TransitionTime, Weather.ManualSwitch) = (false, 3f, 1);
        // The ford is curved, so the walk is divided into several sections.
        WalkTo(new Vector3(74f, 0f, 50.7f), near: 1f);
        WalkTo(new Vector3(62f, 0f, 52.8f), near: 1.5f);
        Desk.Shoot("rain");
        WalkTo(new Vector3(50f, 0f, 56.5f), near: 1.5f);
        WalkTo(new Vector3(44f, 0f, 61f), near: 1.5f);
        Desk.Wait(1.5);
        Desk.Shoot("roof");
    }
}

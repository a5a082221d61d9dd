/*
 * Sets the hour and the weather directly through the engine's effects interface and takes a
 * picture of each state.
 */
using AreaTOD;
using Engine;

namespace Tour;

/// <summary>A view of the village at different times of day and in the rain.</summary>
public sealed class WeatherStation() : Station(Village, x: 106, z: 58)
{
    static DLSSystem Hours => EngineEffectsInterface.GetDLSSystem()!;
    static GlobalTOD Weather => EngineEffectsInterface.GetAreaTODManager()!.m_GlobalTODs[0]!;

    [Fact]
    public void A_day_passes_and_it_rains()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(1);
        Desk.Shoot("dusk");
        foreach (var (hour, name) in new[] { (1, "night"), (2, "morning"), (3, "noon") })
        {
            Hours.FadeToScenario(hour, 0f);
            Desk.Wait(0.5);
            Desk.Shoot(name);
        }
        (Weather.LoopPlay, Weather.TransitionTime, Weather.ManualSwitch) = (false, 1f, 1);
        // Longer than the transition time of 1 set above, so the rain is fully there.
        Desk.Wait(4);
        Desk.Shoot("rain");
        WalkTo(new Vector3(108f, 0f, 61f), near: 1f);
        Desk.Shoot("puddles");
        Weather.lightningEffect!.ManualSwitch = 1;
        // One frame lets the game notice the switch; the short wait then catches the flash before
        // it fades.
        Desk.Frame();
        Desk.Wait(0.05);
        Desk.Shoot("flash");
        (Weather.TransitionTime, Weather.ManualSwitch) = (8f, -1);
        // Shorter than the transition time of 8, so the change is still under way.
        Desk.Wait(4);
        Desk.Shoot("after");
    }
}

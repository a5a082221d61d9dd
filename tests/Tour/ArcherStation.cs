/*
 * Shows the pass in high quality and then checks that the space key moves the player by more than
 * 2.
 */
using Engine;

namespace Tour;

/// <summary>An archer in the mountain pass, with mist and falling leaves.</summary>
public sealed class ArcherStation() : Station(Pass, x: 80, z: 30, level: 10, isSkilled: true, model: Archer)
{
    const int Archer = 8;

    [Fact]
    public void An_archer_dodges_through_the_mist()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(8);
        Desk.Shoot("low-air");
        // Read just before the key press, so only the dodge counts.
        var start = Self!.Transform.Position;
        Desk.Press(' ');
        Desk.Until("the player dodges", () => Vector3.Distance(start, Self!.Transform.Position) > 2f);
        Desk.Shoot("leap");
    }
}

using Engine;

namespace Tour;

/// <summary>On the way through the pass, where mist lies and leaves drive along the ground.</summary>
public sealed class ArcherStation() : Station(Pass, x: 80, z: 30, level: 10, isSkilled: true, model: Archer)
{
    const int Archer = 8;

    static int Images => Self!.Object.GetInTree<BattleSoulMaker>().Lives(out var maker) ? maker.m_soulCount : 0;

    [Fact]
    public void Images_follow_the_archer_when_he_leaps()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(8);
        Desk.Shoot("low-air");
        // The first leap fetches what the images are made of.
        for (var tries = 0; tries < 20 && Images < 2; tries++)
        {
            Desk.Press(' ');
            for (var moment = 0; moment < 12 && Images < 2; moment++) Desk.Frame();
            if (Images < 2) Desk.Wait(2.2);
        }
        Assert.True(Images >= 2, "Nothing follows him.");
        Desk.Frame();
        Desk.Shoot("leap");
        Desk.Until("they fade", static () => Images == 0);
    }
}

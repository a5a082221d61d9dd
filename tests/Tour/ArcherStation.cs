using Engine;

namespace Tour;

/// <summary>On the way through the pass, where mist lies and leaves drive along the ground.</summary>
public sealed class ArcherStation() : Station(Pass, x: 80, z: 30, level: 10, isSkilled: true, model: Archer)
{
    const int Archer = 8;

    [Fact]
    public void Images_follow_the_archer_when_he_leaps()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.Wait(8);
        Desk.Shoot("low-air");
        Desk.Press(' ');
        Desk.Until("the images", static () => Images >= 4);
        Desk.Shoot("leap");
        Desk.Until("they fade", static () => Images == 0);
    }

    static int Images => Self!.Object.GetInTree<BattleSoulMaker>().Lives(out var maker) ? maker.m_soulCount : 0;
}

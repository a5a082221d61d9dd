using Engine;

namespace Tour;

/// <summary>From the road in the pass up to the lookout, where nobody walks.</summary>
public sealed class LookoutStation() : Station(Pass, x: 73, z: 79)
{
    [Fact]
    public void A_hero_leaps_up_to_the_lookout()
    {
        WalkTo(new Vector3(67f, 0f, 79f), near: 1f, ended: static () => Self!.IsQingGongState());
        Desk.Until("he takes off", static () => Self!.IsQingGongState());
        Desk.Wait(0.9);
        Desk.Shoot("rising");
        Desk.Until("he stands at the lookout", static () => !Self!.IsQingGongState() && Self.Transform.Position.y > 20f);
        Desk.Wait(1);
        Desk.Shoot("view");
        Assert.InRange(Vector3.Distance(Self!.Transform.Position, new Vector3(49.7f, 25f, 88f)), 0f, 0.3f);
    }
}

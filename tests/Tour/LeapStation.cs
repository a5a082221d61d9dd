/*
 * Walks towards the lake until the leap begins, then checks the landing place both on the client
 * and in the figure that Fighter returns.
 */
using Engine;

namespace Tour;

/// <summary>A leap from the dock across the lake.</summary>
public sealed class LeapStation() : Station(Village, x: 90, z: 80)
{
    [Fact]
    public void A_player_can_leap_across_the_lake()
    {
        WalkTo(new Vector3(82.5f, 0f, 80f), near: 1f, ended: static () => Self!.IsQingGongState());
        Desk.Until("the leap", static () => Self!.IsQingGongState());
        Desk.Wait(0.8);
        Desk.Shoot("above-the-lake");
        // Not leaping is also true before the start, so x below 36 proves the crossing.
        Desk.Until("the player lands on the far shore", static () => !Self!.IsQingGongState() && Self.Transform.Position.x < 36f);
        Desk.Wait(0.8);
        Desk.Shoot("far-shore");
        Assert.InRange(Vector3.Distance(Self!.Transform.Position, new Vector3(34f, 5.05f, 109f)), 0f, 0.3f);
        Assert.InRange(Fighter(Self.Name).Figure.DistanceTo(34f, 109f), 0, 0.3);
    }
}

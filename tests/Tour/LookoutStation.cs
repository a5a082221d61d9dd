using Engine;

namespace Tour;

/// <summary>A leap from the road in the mountain pass to the lookout, which cannot be reached on foot.</summary>
public sealed class LookoutStation() : Station(Pass, x: 73, z: 79, level: 32)
{
    [Fact]
    public void A_player_can_leap_to_the_lookout()
    {
        // A hit by a Mossback can prevent the leap.
        for (var tries = 0; Self!.Transform.Position.y < 20f && tries < 5; tries++)
        {
            WalkTo(new Vector3(73f, 0f, 79f), near: 1.5f);
            WalkTo(new Vector3(61f, 0f, 83f), near: 1f, ended: static () => Self!.IsQingGongState());
            Desk.Until("the leap", static () => Self!.IsQingGongState());
            Desk.Wait(0.9);
            if (tries == 0) Desk.Shoot("rising");
            Desk.Until("the player lands", static () => !Self!.IsQingGongState());
        }
        Desk.Wait(1);
        Desk.Shoot("view");
        Assert.InRange(Vector3.Distance(Self!.Transform.Position, new Vector3(49.7f, 25f, 88f)), 0f, 0.3f);
    }
}

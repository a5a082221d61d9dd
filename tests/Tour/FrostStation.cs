/*
 * Plays one scenario in two halves: a fight that lasts until some enemy carries the Frozen buff,
 * then a rest, a walk that must end it, and the cast home. Foes, Nearest and Distance read the
 * live scene on each call, so the target may change or vanish between two steps. The player walks
 * off before resting, because an attack would interrupt the casts of the second half.
 */
using Engine;

namespace Tour;

/// <summary>A frozen Mossback north of the village, followed by resting and returning home.</summary>
public sealed class FrostStation() : Station(Village, x: 108, z: 96, level: 12, isSkilled: true)
{
    const int Frozen = 7, Meditation = 1, WayHome = 2;
    const char SplitWater = '4';

    [Fact]
    public void Frost_holds_a_Mossback_and_returning_home_takes_time()
    {
        Desk.Until("a Mossback lives", static () => Nearest() != null);
        // The end condition looks up the nearest foe afresh, so it can be met by another Mossback
        // than the one that set the goal.
        WalkTo(Nearest()!.Transform.Position, near: 3f, static () => Nearest().Lives(out var near) && Distance(near) < 3f);
        ClientCha? ice = null;
        Desk.Until("a Mossback freezes", () => ice != null, () =>
        {
            if (Nearest().Lives(out var foe) && Distance(foe) > 4f) WalkTo(foe.Transform.Position, near: 3f);
            Desk.Press(SplitWater);
            // Polls up to 12 times, about 1.2 seconds per key press, and stops early once a foe is
            // frozen; otherwise the action runs again.
            for (var moment = 0; moment < 12 && ice == null; moment++)
            {
                Desk.Wait(0.1);
                ice = Foes.FirstOrDefault(static foe => foe.buffManager!.HasBuff(Frozen));
            }
        });
        Desk.Wait(0.5);
        Desk.Shoot("frozen");
        Desk.Until("the ice breaks", () => ice == null || !ice.buffManager!.HasBuff(Frozen));
        Desk.Wait(0.15);
        Desk.Shoot("free");

        WalkTo(new Vector3(108f, 0f, 72f), near: 2f);
        Begin("Rest", Meditation);
        Desk.Wait(0.9);
        Desk.Shoot("rest");
        WalkTo(new Vector3(108f, 0f, 68f), near: 1f);
        // Walking the 4 units from z 72 to z 68 has to end the rest.
        Assert.False(Self!.castManager!.IsCasting());
        Begin("Home", WayHome);
        // IsHome counts too, in case the cast finishes before a check sees 1.4 seconds.
        Desk.Until("half of the cast", static () => Self!.castManager!.currTime >= 1.4f || IsHome);
        Desk.Shoot("half-way-home");
        Desk.Until("the player is at home", static () => IsHome, timeout: 10);
        Desk.Shoot("home");
    }

    /// <summary>
    /// The goal borrows the player's own height, so only the horizontal distance counts.
    /// </summary>
    static bool IsHome => Vector3.Distance(Self!.Transform.Position, new Vector3(108f, Self.Transform.Position.y, 50f)) < 3f;

    /// <summary>Starts resting or returning home. An attack interrupts it, so it may have to be repeated.</summary>
    void Begin(string button, int cast) => Desk.Until(button, () => Self!.castManager!.typeID == cast, () =>
    {
        Desk.Tap($"JoyStickRoot/Corner/FirstChild/Pause/{button}");
        Desk.Wait(0.2);
    });

    static float Distance(ClientCha cha) => Vector3.Distance(cha.Transform.Position, Self!.Transform.Position);

    static IEnumerable<ClientCha> Foes =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha));

    static ClientCha? Nearest() => Foes.MinBy(Distance);
}

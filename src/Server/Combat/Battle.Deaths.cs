using GCGame.Table;
using Server.Net;

namespace Server.Combat;

// How fighters fall, and who gains by it.
public sealed partial class Battle
{
    const int DefaultExperience = 20, BreaksInHalfOf = 2;

    /// <param name="victim">Falls.</param>
    /// <param name="step">Of the killing blow; none for those who just drop.</param>
    /// <param name="yaw">The way it went.</param>
    /// <param name="isCritical">Some bodies break under such a blow.</param>
    internal void Kill(Fighter victim, Tab_MethodMain? step = null, float yaw = 0, bool isCritical = false)
    {
        victim[Rules.Atb.Health] = 0;
        EndBuffs(victim, static buff => buff.Kind.Row.DeadOff, BuffEnd.Death);
        BreakCast(victim);
        Break(victim);
        victim.Figure.Target = null;
        victim.Leap = null;
        victim.Player?.GetOff();
        victim.TellChanges(scene);
        if (victim.Player != null)
        {
            scene.Tell(victim.Figure, Messages.Dies(victim.Figure));
            return;
        }
        if (monsters.Find(monster => monster.Fighter == victim) is { } fallen)
        {
            var hunters = fallen.Die();
            if (fallen.IsGuest)
                monsters.Remove(fallen);
            foreach (var player in hunters)
            {
                player.NoteVictory(victim.Figure, hunters);
                player.Gain(victim.Role.Exp > 0 ? victim.Role.Exp : DefaultExperience * victim.Figure.Level);
                player.Loot(victim.Figure, dice);
                player.CountFallen(victim.Figure.Role);
            }
        }
        Leave(victim);
        const int breaksBodies = 1;
        var breaks = isCritical && step?.HitDeadType == breaksBodies && victim.Role.DeadBreakUp != 0 && dice.Next(BreaksInHalfOf) == 0;
        scene.Remove(victim.Figure, breaks ? Messages.BreaksUp(victim.Figure) : Messages.Falls(victim.Figure, step?.MethodId, yaw));
    }
}

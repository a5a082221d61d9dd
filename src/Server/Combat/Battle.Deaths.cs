using GCGame.Table;
using Server.Net;

namespace Server.Combat;

// Deaths of fighters and the rewards for them.
public sealed partial class Battle
{
    const int DefaultExperience = 20, BreaksInHalfOf = 2;

    /// <param name="step">The skill step of the killing blow, or null if there was none.</param>
    /// <param name="yaw">The direction of the blow in degrees.</param>
    /// <param name="isCritical">Whether it was a critical hit, which breaks some bodies apart.</param>
    internal void Kill(Fighter victim, Tab_MethodMain? step = null, float yaw = 0, bool isCritical = false)
    {
        victim[Rules.Atb.Health] = 0;
        EndBuffs(victim, static buff => buff.Kind.Row.DeadOff, BuffEnd.Death);
        BreakCast(victim);
        Break(victim);
        victim.Figure.Target = null;
        victim.Leap = null;
        victim.Player?.GetOff();
        victim.SendChanges(scene);
        if (victim.Player != null)
        {
            scene.Broadcast(victim.Figure, Messages.Dies(victim.Figure));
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
                player.DropLoot(victim.Figure, dice);
                player.CountFallen(victim.Figure.Role);
            }
        }
        Leave(victim);
        const int breaksBodies = 1;
        var breaks = isCritical && step?.HitDeadType == breaksBodies && victim.Role.DeadBreakUp != 0 && dice.Next(BreaksInHalfOf) == 0;
        scene.Remove(victim.Figure, breaks ? Messages.BreaksUp(victim.Figure) : Messages.Falls(victim.Figure, step?.MethodId, yaw));
    }
}

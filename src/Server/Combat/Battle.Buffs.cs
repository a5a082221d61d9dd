using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Net;

namespace Server.Combat;

// Who carries which buffs, for how long, and what ends them. Clients show what they are told, and end nothing by themselves.
public sealed partial class Battle
{
    readonly HashSet<int> unknownBuffs = [];
    int lastBuff;

    /// <param name="bearer">Gets it, unless what he carries keeps it off.</param>
    /// <param name="kind">By its number in the table.</param>
    /// <param name="source">Who caused it.</param>
    /// <param name="seconds">0 or less for ever; by default what the table says.</param>
    public void Give(Fighter bearer, int kind, Fighter source, float? seconds = null)
    {
        if (!content.Buffs.TryGetValue(kind, out var found))
        {
            if (unknownBuffs.Add(kind))
                ServerLog.Error($"There is no buff {kind}; nobody gets it.");
            return;
        }
        if (bearer.IsDead || !MayCarry(bearer, found))
            return;
        var buff = new Buff(++lastBuff, found, source, seconds ?? found.Row.Time, found.ShieldFor(bearer.Atbs[Atb.MaxHealth]));
        if (MakeRoom(bearer, buff))
        {
            Enter(bearer, buff);
            foreach (var change in found.Drains)
                Drain(bearer, buff, change);
        }
        EndBuffs(bearer, other => found.Row.ExcludBuffIDs.Contains(other.Kind.Id), BuffEnd.Excluded);
    }

    static bool MayCarry(Fighter bearer, BuffKind kind) => bearer.Buffs.Count <= BuffRules.Most
        && !bearer.Buffs.Any(buff => buff.Kind.Row.ExcludBuffIDs.Contains(kind.Id))
        && !(kind.IsHarmful && (!bearer.Has(RoleFlag.HaveDebuffs) || bearer.Has(RoleFlag.Safe) || bearer.Has(RoleFlag.GuardAll)));

    /// <summary>False when the newcomer gives way to its like. Clients keep to the same rule, but they only know whole seconds: what goes is always told first.</summary>
    bool MakeRoom(Fighter bearer, Buff buff)
    {
        switch ((BuffJoin)buff.Kind.Row.AddType)
        {
            case BuffJoin.Beside:
                return true;
            case BuffJoin.InPlaceOfItsLike:
                if (bearer.Buffs.FirstOrDefault(other => other.Kind == buff.Kind) is not { } like)
                    return true;
                if (!BuffRules.Outlasts(buff.Left, like.Left))
                    return false;
                End(bearer, like, BuffEnd.Replaced);
                return true;
            case BuffJoin.InPlaceOfGroup:
                if (buff.Kind.Row.GroupTag is not 0 and var group)
                    EndBuffs(bearer, other => other.Kind.Row.GroupTag == group, BuffEnd.Replaced);
                return true;
            default:
                return false;
        }
    }

    void Enter(Fighter bearer, Buff buff)
    {
        bearer.Take(buff);
        foreach (var witness in scene.Witnesses(bearer.Figure))
            witness.Learn(bearer, buff);
        if (buff.Kind.Turns(RoleFlag.Move))
            HoldFeet(bearer);
        if (buff.Kind.Turns(RoleFlag.UseSkills))
            Break(bearer);
        if (buff.Kind.Turns(RoleFlag.Cast))
            BreakCast(bearer);
        if (buff.Kind.Turns(RoleFlag.Mount))
            bearer.Player?.GetOff();
    }

    /// <summary>Goes on with a buff that its bearer had before he came here.</summary>
    internal void GoOnWith(Fighter bearer, KeptBuff kept)
    {
        if (content.Buffs.TryGetValue(kept.Kind, out var kind))
            Enter(bearer, new Buff(++lastBuff, kind, bearer, kept.Seconds, kept.Shield));
    }

    /// <summary>Clients stop a runner by themselves, but only where they see him.</summary>
    void HoldFeet(Fighter bearer)
    {
        // The server moves runners in a straight line, so they may be inside a building.
        var place = scene.Ground.Nearest(bearer.Place);
        Put(bearer, place);
        bearer.Figure.Target = null;
        scene.Tell(bearer.Figure, Messages.Move(bearer.Figure, MoveType.Stop, (place.X, place.Y)), bearer.Player);
    }

    public void EndBuffs(Fighter bearer, Predicate<Buff> which, BuffEnd why)
    {
        for (var i = bearer.Buffs.Count - 1; i >= 0; i--)
        {
            if (which(bearer.Buffs[i]))
                End(bearer, bearer.Buffs[i], why);
        }
    }

    void End(Fighter bearer, Buff buff, BuffEnd why)
    {
        if (bearer.Drop(buff))
            scene.Tell(bearer.Figure, Messages.BuffEnds(bearer.Figure, buff, why));
    }

    void StepBuffs(Fighter bearer, float seconds)
    {
        for (var i = bearer.Buffs.Count - 1; i >= 0 && !bearer.IsDead; i--)
        {
            // A death ends several at once.
            if (i >= bearer.Buffs.Count)
                continue;
            var buff = bearer.Buffs[i];
            foreach (var change in buff.Due(seconds))
                Drain(bearer, buff, change);
            if (buff.Step(seconds))
                End(bearer, buff, BuffEnd.TimeUp);
        }
    }

    /// <summary>Poison, and what heals little by little.</summary>
    void Drain(Fighter bearer, Buff buff, Tab_BuffValue change)
    {
        if (bearer.IsDead)
            return;
        var before = bearer.Atbs[change.ValueType];
        bearer.Change(change.ValueType, Atb.HighestOf(change.ValueType), (float)BuffRules.Changed(before, change.Value, change.IsCent) - before);
        if (buff.Kind.IsHarmful)
            bearer.FoughtAt = Now;
        if (bearer.IsDead)
            Kill(bearer);
    }

    /// <summary>What is left of a blow behind all shields. A shield that has taken its fill breaks.</summary>
    int PassShields(Fighter victim, int damage)
    {
        for (var i = victim.Buffs.Count - 1; i >= 0 && damage > 0; i--)
        {
            var buff = victim.Buffs[i];
            if (buff.Shield <= 0)
                continue;
            var taken = Math.Min(buff.Shield, damage);
            (buff.Shield, damage) = (buff.Shield - taken, damage - taken);
            if (buff.Shield == 0)
                End(victim, buff, BuffEnd.Ended);
        }
        return damage;
    }

    /// <summary>What the blow leaves behind, if the dice want it.</summary>
    void LeaveBuffs(Fighter striker, Fighter victim, Tab_MethodMain step)
    {
        const int most = 3, highestThrow = 99;
        int[] kinds = Trigger.Places(step.HitBuffID, most).Select(static id => (int)id).ToArray(), frames = Trigger.Places(step.HitBuffFrame, most);
        var odds = Trigger.Places(step.HitBuffOdds, most);
        for (var i = 0; i < most; i++)
        {
            if (kinds[i] > 0 && frames[i] > 0 && odds[i] >= dice.Next(1, highestThrow + 1))
                Give(victim, kinds[i], striker, frames[i] / Timetable.FramesPerSecond);
        }
    }
}

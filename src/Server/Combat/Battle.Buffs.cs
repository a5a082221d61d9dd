using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Net;

namespace Server.Combat;

// Gives buffs to fighters and ends them. Clients only show buffs and never end them by themselves.
public sealed partial class Battle
{
    readonly HashSet<int> unknownBuffs = [];
    int lastBuff;

    /// <param name="bearer">The fighter who receives the buff, unless another buff prevents this.</param>
    /// <param name="kind">The row of the buff table.</param>
    /// <param name="source">The fighter who caused it.</param>
    /// <param name="seconds">The duration, or 0 or less if it never ends. By default, it comes from the table.</param>
    public void Give(Fighter bearer, int kind, Fighter source, float? seconds = null)
    {
        if (!content.Buffs.TryGetValue(kind, out var found))
        {
            if (unknownBuffs.Add(kind))
                ServerLog.Error($"Buff {kind} does not exist and was not applied.");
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

    static bool MayCarry(Fighter bearer, BuffKind kind) => bearer.Buffs.Count <= BuffRules.MaxCount
        && !bearer.Buffs.Any(buff => buff.Kind.Row.ExcludBuffIDs.Contains(kind.Id))
        && !(kind.IsHarmful && (!bearer.Has(RoleFlag.HaveDebuffs) || bearer.Has(RoleFlag.Safe) || bearer.Has(RoleFlag.GuardAll)));

    /// <summary>
    /// Removes the buffs that a new one replaces. Returns false if the new one is dropped instead. Clients follow the same rule, but they only know
    /// the remaining time in whole seconds, so the removal is always sent first.
    /// </summary>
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

    /// <summary>Restores a buff from the bearer's previous scene.</summary>
    internal void GoOnWith(Fighter bearer, KeptBuff kept)
    {
        if (content.Buffs.TryGetValue(kept.Kind, out var kind))
            Enter(bearer, new Buff(++lastBuff, kind, bearer, kept.Seconds, kept.Shield));
    }

    /// <summary>
    /// Stops a running fighter and sends the position. Clients also stop the figure by themselves, but each at the position shown on its own screen.
    /// </summary>
    void HoldFeet(Fighter bearer)
    {
        // The server moves runners in a straight line, so they may be inside a building.
        var place = scene.Ground.Nearest(bearer.Place);
        Put(bearer, place);
        bearer.Figure.Target = null;
        scene.Broadcast(bearer.Figure, Messages.Move(bearer.Figure, MoveType.Stop, (place.X, place.Y)), bearer.Player);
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
            scene.Broadcast(bearer.Figure, Messages.BuffEnds(bearer.Figure, buff, why));
    }

    void StepBuffs(Fighter bearer, float seconds)
    {
        for (var i = bearer.Buffs.Count - 1; i >= 0 && !bearer.IsDead; i--)
        {
            // A death removes several buffs at once, so the index may be past the end of the list.
            if (i >= bearer.Buffs.Count)
                continue;
            var buff = bearer.Buffs[i];
            foreach (var change in buff.Due(seconds))
                Drain(bearer, buff, change);
            if (buff.Step(seconds))
                End(bearer, buff, BuffEnd.TimeUp);
        }
    }

    /// <summary>Applies a recurring change, such as poison or healing over time.</summary>
    void Drain(Fighter bearer, Buff buff, Tab_BuffValue change)
    {
        if (bearer.IsDead)
            return;
        var before = bearer.Atbs[change.ValueType];
        bearer.Change(change.ValueType, Atb.MaximumOf(change.ValueType), (float)BuffRules.Changed(before, change.Value, change.IsCent) - before);
        if (buff.Kind.IsHarmful)
            bearer.FoughtAt = Now;
        if (bearer.IsDead)
            Kill(bearer);
    }

    /// <summary>Returns the damage that remains after all shields. A shield breaks when its capacity is used up.</summary>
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

    /// <summary>Applies the buffs that a hit can cause, each with its own probability.</summary>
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

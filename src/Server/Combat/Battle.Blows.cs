using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

// Resolves hits, including their damage and the victim's reaction.
public sealed partial class Battle
{
    const int DefendingSkill = 6, OffBalance = 2, InTheAir = 108;
    const int RageOfStriker = 40;

    [Flags]
    enum Impact
    {
        Warded = 4,
        BreaksWard = 8,
        Critical = 16,
        Double = 64
    }

    /// <summary>Resolves a hit. Returns false if the victim blocks it.</summary>
    internal bool Strike(SkillRun run, Fighter victim)
    {
        var (striker, step) = (run.Caster, run.Blow);
        striker.FoughtAt = victim.FoughtAt = Now;
        NoteFoes(striker, victim, isMeant: run.Target == victim);
        if (victim.Cast is { Kind.HitBreak: not 0 })
            BreakCast(victim);
        if (striker.Player is { } culprit)
            victim.Player?.Remember(culprit);
        var way = WayOfPush(run, victim);
        var wards = Wards(striker, victim, way);
        Impact impact = wards ? step.BreakDef != 0 ? Impact.BreaksWard : Impact.Warded : 0;
        if (impact == Impact.BreaksWard)
            Daze(victim, Stance.GuardBroken);

        striker.Combo = Rules.Combo.After(Now < striker.ComboUntil ? striker.Combo : 0, step.HitComboNum);
        striker.ComboUntil = Now + step.HitFrame / Timetable.FramesPerSecond;
        var blow = impact == Impact.Warded ? default : Measure(striker, victim, step);
        blow = blow with { Damage = PassShields(victim, blow.Damage) };
        impact |= (blow.IsCritical ? Impact.Critical : 0) | (blow.IsDoubleHit ? Impact.Double : 0);
        var yaw = Heading.Of(way);
        scene.Broadcast(victim.Figure, Messages.Impact(striker.Figure, victim.Figure, blow.Damage, (uint)impact, striker.Combo, step.MethodId, yaw));

        Unbalance(victim, impact == Impact.Warded ? step.HitPZ * 2 : step.HitPZ);
        if (impact == Impact.Warded)
        {
            victim.Change(Atb.Rage, Atb.MaxRage, Rage.FromBlock);
            return false;
        }
        monsters.Find(monster => monster.Fighter == victim)?.TurnOn(striker);
        Hurt(victim, blow.Damage);
        victim.Run?.OnHurt(run, blow.Damage);
        striker.Change(Atb.Rage, Atb.MaxRage, RageOfStriker);
        victim.SendChanges(scene);
        EndBuffs(striker, static buff => buff.Kind.Row.RemoveByAttack, BuffEnd.Ended);
        if (victim.IsDead)
        {
            if (victim.Player != null)
                striker.Player?.Note(Activities.Deed.Duel);
            Kill(victim, step, yaw, blow.IsCritical);
            return true;
        }
        EndBuffs(victim, static buff => buff.Kind.Row.RemoveByBeAttack, BuffEnd.Ended);
        React(victim, step, way);
        Push(victim, run);
        LeaveBuffs(striker, victim, step);
        return true;
    }

    /// <summary>
    /// Updates the main opponents of both fighters. The striker only switches to a victim that was hit by accident if there is no current opponent,
    /// and the victim remembers the nearest of several attackers.
    /// </summary>
    void NoteFoes(Fighter striker, Fighter victim, bool isMeant)
    {
        if (isMeant || striker.Foe is not { } foe || !CanFight(striker, foe))
            striker.Foe = victim;
        if (victim.Attacker is not { } attacker || !CanFight(victim, attacker)
            || Vector2.DistanceSquared(striker.Place, victim.Place) < Vector2.DistanceSquared(attacker.Place, victim.Place))
            victim.Attacker = striker;
    }

    /// <summary>Whether the victim blocks the hit. A guard blocks hits from the front. Some buffs block all hits, or those from a distance.</summary>
    bool Wards(Fighter striker, Fighter victim, Vector2 way) => victim.Has(RoleFlag.GuardAll)
        || victim.Buffs.Any(buff => Vector2.Distance(striker.Place, victim.Place) - striker.Radius - victim.Radius >= buff.Kind.FarGuard)
        || victim.Run is { } run && content.Skills.GetValueOrDefault(run.Group.SkillId)?.SkillType == DefendingSkill && Vector2.Dot(Ahead(victim.Figure.Yaw), way) <= 0;

    Blow Measure(Fighter striker, Fighter victim, Tab_MethodMain step)
    {
        var level = 0;
        Tab_PlayerSkill? skill = null;
        if (content.Groups.GetValueOrDefault(step.GroupId) is { } group && content.Skills.TryGetValue(group.SkillId, out skill))
            level = striker.Player?.LevelOf(group.SkillId) ?? 0;
        var power = new Power(
            Growth.Power(step.HitPhysicDamage, skill?.HitDamageStep ?? 0, level), Growth.Power(step.HitPhysicDamageCent, skill?.HitDamageCentStep ?? 0, level),
            Growth.Power(step.HitMagicDamage, skill?.HitDamageAPStep ?? 0, level), Growth.Power(step.HitMagicDamageCent, skill?.HitDamageCentAPStep ?? 0, level));
        var combo = striker.Combo is > 1 and <= Damage.LongestCombo ? content.Combos.GetValueOrDefault(striker.Combo)?.DamageIncreaseCent ?? 0 : 0;
        return Damage.Of(striker.Atbs, victim.Atbs, power, combo, striker.BonusAgainst(victim), dice.Next(Damage.Dice));
    }

    static void Hurt(Fighter victim, int damage)
    {
        victim.Change(Atb.Rage, Atb.MaxRage, Rage.FromDamage(victim.Atbs[Atb.Rage], damage, victim.Atbs[Atb.MaxHealth]));
        victim.Change(Atb.Health, Atb.MaxHealth, -(float)damage);
    }

    void Unbalance(Fighter victim, int by)
    {
        if (victim.Atbs[Atb.MaxPoise] == 0 || Now < victim.OffBalanceUntil)
            return;
        victim.Change(Atb.Poise, Atb.MaxPoise, by);
        if (victim.Atbs[Atb.Poise] < victim.Atbs[Atb.MaxPoise])
            return;
        victim[Atb.Poise] = 0;
        LoseBalance(victim, OffBalance, Stance.Unbalanced);
    }

    void LoseBalance(Fighter victim, int buff, float seconds)
    {
        victim.OffBalanceUntil = Math.Max(victim.OffBalanceUntil, Now + seconds);
        if (content.Buffs.ContainsKey(buff))
            Give(victim, buff, victim, seconds);
    }

    /// <summary>Restores the balance of a fighter who has been knocked down.</summary>
    void FindBalance(Fighter victim)
    {
        victim.OffBalanceUntil = Now;
        EndBuffs(victim, static buff => buff.Kind.Id is OffBalance or InTheAir, BuffEnd.Ended);
    }

    /// <summary>Applies the victim's reaction. Clients show a flinch by themselves, but must be notified of all other reactions.</summary>
    void React(Fighter victim, Tab_MethodMain step, Vector2 way)
    {
        var stance = new Stance(victim.Player != null || victim.Role.ShowFace > 1, Now < victim.OffBalanceUntil, victim.LiesFrom > Now && victim.LiesFrom < victim.HelplessUntil,
            victim.Has(RoleFlag.Float), victim.Has(RoleFlag.Fall));
        if (stance.IsLaunchedBy(step.HitType))
            LoseBalance(victim, InTheAir, Stance.Launched);
        var seconds = step.HitFrame / Timetable.FramesPerSecond;
        switch (stance.To(step.HitType))
        {
            case Reaction.Flies:
                TakeOffFeet(victim, RoleState.Float, seconds, seconds, way);
                break;
            case Reaction.Falls:
                TakeOffFeet(victim, RoleState.KnockedDown, Stance.KnockedDown, 0, way);
                break;
            case Reaction.Reels when victim.Has(RoleFlag.UseSkills):
                Daze(victim, seconds);
                break;
        }
    }

    void Daze(Fighter victim, double seconds)
    {
        Break(victim);
        victim.Player?.GetOff();
        if (victim.Figure.Target != null)
            HoldFeet(victim);
        (victim.LiesFrom, victim.HelplessUntil) = (double.PositiveInfinity, Now + seconds);
        scene.Broadcast(victim.Figure, Messages.State(victim.Figure, RoleState.Reeling, seconds));
    }

    /// <param name="victim">The fighter, who turns to face the attacker.</param>
    /// <param name="state">The victim's new state, which is either in the air or knocked down.</param>
    /// <param name="seconds">The duration of this state. Getting up takes additional time.</param>
    /// <param name="untilGround">Seconds until the victim is lying down and can no longer be hit.</param>
    /// <param name="way">The direction of the hit.</param>
    void TakeOffFeet(Fighter victim, RoleState state, double seconds, double untilGround, Vector2 way)
    {
        Break(victim);
        victim.Player?.GetOff();
        Face(victim, -way);
        victim.Figure.Target = null;
        victim.LiesFrom = Now + untilGround;
        victim.HelplessUntil = Now + seconds + Stance.GettingUp;
        scene.Broadcast(victim.Figure, Messages.State(victim.Figure, state, seconds));
    }

    void Push(Fighter victim, SkillRun run)
    {
        var step = run.Blow;
        var seconds = step.HitMoveFrame / Timetable.FramesPerSecond;
        // Players are only pushed by steps that are configured to affect them.
        if (seconds <= 0 || !victim.Has(RoleFlag.BePushed) || victim.Player != null && step.HitAffectPlayer == 0)
            return;
        var speed = Turned(run, victim, new Vector3(step.HitMoveSpeedX, 0, step.HitMoveSpeedZ), ref seconds);
        Carry(victim, new Vector2(speed.X, speed.Z), seconds, acceleration: 0, passesOthers: true);
    }

    /// <summary>Returns the direction in which the victim is pushed.</summary>
    static Vector2 WayOfPush(SkillRun run, Fighter victim)
    {
        var seconds = 0f;
        var way = Turned(run, victim, Vector3.UnitZ, ref seconds);
        return new Vector2(way.X, way.Z) is var flat && flat.LengthSquared() > 0.0001f ? Vector2.Normalize(flat) : Ahead(run.Yaw);
    }

    static Vector3 Turned(SkillRun run, Fighter victim, Vector3 speed, ref float seconds) => Rules.Push.Turned(run.Blow.HitMoveDirection, speed,
        new Solid(run.Stand, run is Missile ? 0 : run.Caster.Radius), SolidOf(run.Caster), SolidOf(victim), ref seconds);

    static Solid SolidOf(Fighter fighter) => new(fighter.Stand, fighter.Radius);

    internal static Vector2 Ahead(float yaw)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(yaw));
        return new Vector2(sin, cos);
    }

    /// <summary>Converts a vector that is relative to a facing direction, with X to the side and Y ahead, to one in the scene.</summary>
    internal static Vector2 Turned(Vector2 local, Vector2 ahead) => new(local.X * ahead.Y + local.Y * ahead.X, local.Y * ahead.Y - local.X * ahead.X);
}

using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

// What a blow does to its victim.
public sealed partial class Battle
{
    const int DefendingSkill = 6, OffBalanceBuff = 2;

    // Seconds.
    const double OffBalance = 5, StandingUp = 2, KnockedDown = 1, BrokenWard = 3;

    const int RageOfStriker = 40;

    [Flags]
    enum Impact
    {
        Warded = 4,
        BreaksWard = 8,
        Critical = 16,
        Double = 64
    }

    /// <summary>False when the blow is warded off.</summary>
    internal bool Strike(SkillRun run, Fighter victim)
    {
        var (striker, step) = (run.Caster, run.Blow);
        striker.FoughtAt = victim.FoughtAt = Now;
        if (victim.Cast is { Kind.HitBreak: not 0 })
            BreakCast(victim);
        if (striker.Player is { } culprit)
            victim.Player?.Remember(culprit);
        var way = WayOfPush(run, victim);
        var wards = Wards(striker, victim, way);
        Impact impact = wards ? step.BreakDef != 0 ? Impact.BreaksWard : Impact.Warded : 0;
        if (impact == Impact.BreaksWard)
            Daze(victim, BrokenWard);

        striker.Combo = Rules.Combo.After(Now < striker.ComboUntil ? striker.Combo : 0, step.HitComboNum);
        striker.ComboUntil = Now + step.HitFrame / Timetable.FramesPerSecond;
        var blow = impact == Impact.Warded ? default : Measure(striker, victim, step);
        blow = blow with { Damage = PassShields(victim, blow.Damage) };
        impact |= (blow.IsCritical ? Impact.Critical : 0) | (blow.IsDoubleHit ? Impact.Double : 0);
        var yaw = Heading.Of(way);
        scene.Tell(victim.Figure, Messages.Impact(striker.Figure, victim.Figure, blow.Damage, (uint)impact, striker.Combo, step.MethodId, yaw));

        Unbalance(victim, impact == Impact.Warded ? step.HitPZ * 2 : step.HitPZ);
        if (impact == Impact.Warded)
        {
            victim.Change(Atb.Rage, Atb.MostRage, Rage.OfParry);
            return false;
        }
        monsters.Find(monster => monster.Fighter == victim)?.TurnOn(striker);
        Hurt(victim, blow.Damage);
        victim.Run?.OnHurt(run, blow.Damage);
        striker.Change(Atb.Rage, Atb.MostRage, RageOfStriker);
        victim.TellChanges(scene);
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
        Push(victim, run, way);
        LeaveBuffs(striker, victim, step);
        return true;
    }

    /// <summary>A guard that is up wards off what comes from the front, some buffs whatever comes.</summary>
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
        victim.Change(Atb.Rage, Atb.MostRage, Rage.OfPain(victim.Atbs[Atb.Rage], damage, victim.Atbs[Atb.MostHealth]));
        victim.Change(Atb.Health, Atb.MostHealth, -(float)damage);
    }

    void Unbalance(Fighter victim, int by)
    {
        if (victim.Atbs[Atb.MostPoise] == 0 || Now < victim.OffBalanceUntil)
            return;
        victim.Change(Atb.Poise, Atb.MostPoise, by);
        if (victim.Atbs[Atb.Poise] < victim.Atbs[Atb.MostPoise])
            return;
        victim[Atb.Poise] = 0;
        victim.OffBalanceUntil = Now + OffBalance;
        if (content.Buffs.ContainsKey(OffBalanceBuff))
            Give(victim, OffBalanceBuff, victim, (float)OffBalance);
    }

    /// <summary>Clients let everybody flinch by themselves; what takes somebody off his feet they must be told.</summary>
    void React(Fighter victim, Tab_MethodMain step, Vector2 way)
    {
        const int toss = 1, fell = 2, fellUnbalanced = 3, tossAlways = 4;
        var isUnbalanced = Now < victim.OffBalanceUntil;
        var isFirm = victim.Player != null || victim.Role.ShowFace > 1;
        var seconds = step.HitFrame / Timetable.FramesPerSecond;
        var flies = victim.LiesFrom > Now && victim.LiesFrom < victim.HelplessUntil;
        if (flies || victim.Has(RoleFlag.Float) && (step.HitType == tossAlways || step.HitType == toss && (!isFirm || isUnbalanced)))
        {
            if (!flies || !isFirm || isUnbalanced)
                TakeOffFeet(victim, RoleState.Float, seconds, seconds, way);
        }
        else if (victim.Has(RoleFlag.Fall) && (step.HitType == fell || step.HitType == fellUnbalanced && isUnbalanced))
            TakeOffFeet(victim, RoleState.KnockedDown, KnockedDown, 0, way);
        else if (isUnbalanced && victim.Has(RoleFlag.UseSkills))
            Daze(victim, seconds);
    }

    void Daze(Fighter victim, double seconds)
    {
        Break(victim);
        victim.Player?.GetOff();
        if (victim.Figure.Target != null)
            HoldFeet(victim);
        (victim.LiesFrom, victim.HelplessUntil) = (double.PositiveInfinity, Now + seconds);
        scene.Tell(victim.Figure, Messages.State(victim.Figure, RoleState.Reeling, seconds));
    }

    /// <param name="victim">Falls facing the blow.</param>
    /// <param name="state">In the air, or at once on the ground.</param>
    /// <param name="seconds">In that state. Getting up follows by itself.</param>
    /// <param name="untilGround">Seconds before nobody strikes it any more.</param>
    /// <param name="way">Of the blow.</param>
    void TakeOffFeet(Fighter victim, RoleState state, double seconds, double untilGround, Vector2 way)
    {
        Break(victim);
        victim.Player?.GetOff();
        Face(victim, -way);
        victim.Figure.Target = null;
        victim.LiesFrom = Now + untilGround;
        victim.HelplessUntil = Now + seconds + StandingUp;
        scene.Tell(victim.Figure, Messages.State(victim.Figure, state, seconds));
    }

    void Push(Fighter victim, SkillRun run, Vector2 way)
    {
        const int sideOfUnit = 3, sideOfCaster = 4;
        var step = run.Blow;
        var seconds = step.HitMoveFrame / Timetable.FramesPerSecond;
        if (seconds <= 0 || !victim.Has(RoleFlag.BePushed) || victim.Player != null && step.HitAffectPlayer == 0)
            return;
        var speed = new Vector2(step.HitMoveSpeedX, step.HitMoveSpeedZ);
        if (step.HitMoveDirection is sideOfUnit or sideOfCaster)
        {
            // A pull ends where both touch.
            var from = step.HitMoveDirection == sideOfUnit ? run.Place : run.Caster.Place;
            var gap = Vector2.Distance(victim.Place, from) - victim.Radius - (step.HitMoveDirection == sideOfUnit && run is Missile ? 0 : run.Caster.Radius);
            if (speed.Y < 0)
                seconds = Math.Clamp(gap / -speed.Y, 0, seconds);
            speed = new Vector2(0, speed.Y);
        }
        Carry(victim, Turned(speed, way), seconds, acceleration: 0, passesOthers: true);
    }

    /// <summary>The way that is ahead for whoever is pushed.</summary>
    static Vector2 WayOfPush(SkillRun run, Fighter victim)
    {
        const int aheadOfVictim = 1, toVictim = 2, sideOfUnit = 3, sideOfCaster = 4;
        var way = run.Blow.HitMoveDirection switch
        {
            aheadOfVictim => Ahead(victim.Figure.Yaw),
            toVictim or sideOfUnit => victim.Place - run.Place,
            sideOfCaster => victim.Place - run.Caster.Place,
            _ => Ahead(run.Yaw)
        };
        return way.LengthSquared() > 0.0001f ? Vector2.Normalize(way) : Ahead(run.Yaw);
    }

    internal static Vector2 Ahead(float yaw)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(yaw));
        return new Vector2(sin, cos);
    }

    /// <summary>Something told as aside and ahead, on the ground.</summary>
    internal static Vector2 Turned(Vector2 local, Vector2 ahead) => new(local.X * ahead.Y + local.Y * ahead.X, local.Y * ahead.Y - local.X * ahead.X);
}

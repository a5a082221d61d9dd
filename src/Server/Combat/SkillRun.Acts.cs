/*
 * Carries out what a skill's triggers order while the skill runs. Do selects the action, and the
 * handlers read their parameters by position from the trigger's Bytes, Shorts and Floats, so the
 * meaning of a slot depends on the action. Judge looks for enemies in an area, strikes or merely
 * touches them, and reports the outcome through FireCollision. It also keeps the hit counters that
 * Jump reads later to decide whether another step begins. The effects on fighters are applied
 * through Battle.
 */
using System.Numerics;
using GCGame.Table;
using Rules;

namespace Server.Combat;

// The actions that triggers can perform.
abstract partial class SkillRun
{
    /// <summary>The number of hits so far, in total and on the target.</summary>
    int hits, hitsOnTarget;

    /// <summary>
    /// The firing number matters only to ScatterUnits and SendRing, which pass it to Volley. An
    /// action whose guard fails, such as FaceTarget without a target, does nothing.
    /// </summary>
    void Do(Trigger trigger, int firing)
    {
        switch (trigger.Act)
        {
            case Act.Judge:
                Judge(trigger, hurts: true);
                break;
            case Act.Touch:
                Judge(trigger, hurts: false);
                break;
            case Act.Move:
                Carry(trigger);
                break;
            case Act.SendUnit:
                Send(Volley.Single(trigger.Bytes, trigger.Shorts, trigger.Floats));
                break;
            case Act.ScatterUnits:
                Send(Volley.Strewn(firing, trigger.Bytes, trigger.Shorts, trigger.Floats));
                break;
            case Act.SendRing:
                Send(Volley.Ring(firing, trigger.Bytes, trigger.Shorts, trigger.Floats));
                break;
            // Only a missile has a speed to scale here, and only a trigger that fires by time may
            // do it.
            case Act.ScaleSpeed when this is Missile missile && trigger.Moment == Moment.Time:
                missile.ScaleSpeed(trigger.Floats[0]);
                break;
            case Act.LetBreak:
                Origin.MayBreak = trigger.Bytes[0] != 0;
                break;
            case Act.GiveBuff:
                GiveBuff(trigger);
                break;
            case Act.EndBuff when trigger.Bytes[0] != 0:
                Battle.EndBuffs(Caster, buff => buff.Kind.Id == trigger.Shorts[0], BuffEnd.Ended);
                break;
            case Act.Break:
                BreakOff();
                break;
            case Act.FaceTarget when Target != null:
                Battle.Face(Caster, Target.Place - Caster.Place);
                break;
            case Act.Jump:
                Jump(trigger);
                break;
            case Act.Die:
                Battle.Kill(Caster, Step, Caster.Figure.Yaw);
                break;
            case Act.Summon:
                Summon(trigger);
                break;
        }
    }

    /// <summary>
    /// With hurts set, only enemies for whom Strike returns true are counted. Without it, everyone
    /// found counts as a hit, but FireCollision is told that nobody was hurt.
    /// </summary>
    void Judge(Trigger trigger, bool hurts)
    {
        var isForTargetOnly = trigger.Bytes[0] != 0;
        var area = Area.Of(trigger.Shorts, trigger.Floats);
        var (place, yaw) = (Place, Yaw);
        // The nearest enemies come first, so with a limit of 3 and five in the area, the closest
        // three are chosen. The limit applies before Strike, so an enemy who blocks still takes up
        // a place. ToList fixes the choice before the first strike can change anything.
        var found = Battle.Fighters.Where(other => (!isForTargetOnly || other == Target) && Battle.AreEnemies(Caster, other)
            && area.Reaches(place, yaw, other.Place, other.Thickness)).OrderBy(other => Vector2.DistanceSquared(other.Place, place))
            .Take(isForTargetOnly ? 1 : Step.HitNumLimit).ToList();
        if (found.Count == 0)
            return;
        var hurt = false;
        foreach (var other in found)
        {
            if (hurts && !Strike(other, trigger))
                continue;
            hurt |= hurts;
            hits++;
            if (other == Target)
                hitsOnTarget++;
        }
        // This is reached even if all strikes failed, as long as someone was in the area. The
        // argument is true if at least one strike landed.
        FireCollision(hurt);
    }

    /// <summary>Returns false if the victim cannot be hit or blocks the hit.</summary>
    bool Strike(Fighter victim, Trigger trigger)
    {
        // Struck.Add comes last so that a victim who is lying down or protected is not recorded
        // and can still be hit later. A blocked hit is recorded, because this happens before
        // Battle.Strike.
        if (victim.IsDead || victim.Lies(Battle.Now) || victim.Has(RoleFlag.Safe) || Step.HitOnce != 0 && !Struck.Add(victim))
            return false;
        // Shorts[1] holds this run and Shorts[2] the victim's, both in frames. They apply before
        // the outcome is known, so a blocked hit causes them too.
        Hold(trigger.Shorts[1] / Timetable.FramesPerSecond);
        if (victim.Role.ShowFace < 2)
            victim.Run?.Hold(trigger.Shorts[2] / Timetable.FramesPerSecond);
        return Battle.Strike(this, victim);
    }

    /// <summary>Gives a buff to the caster, or to all friends or enemies within a radius.</summary>
    void GiveBuff(Trigger trigger)
    {
        const int friends = 0, foes = 1;
        var (buff, whom, radius, seconds) = (trigger.Shorts[0], trigger.Bytes[0], trigger.Floats[1], trigger.Floats[0] / Timetable.FramesPerSecond);
        var place = Place;
        // Without a positive radius, only the caster is considered. ToList ends the search before
        // the first buff is given, so nothing that Give does can disturb the loop.
        foreach (var other in Battle.Fighters.Where(other => radius > 0 ? Vector2.Distance(other.Place, place) <= radius : other == Caster).ToList())
        {
            if (!other.IsDead && whom == (Battle.AreEnemies(Caster, other) ? foes : friends))
                Battle.Give(other, buff, Caster, seconds);
        }
    }

    void Summon(Trigger trigger)
    {
        var (role, count, middle, radius) = (trigger.Shorts[0], trigger.Shorts[1], new Vector2(trigger.Floats[0], trigger.Floats[1]), trigger.Floats[2]);
        // The middle is relative to the direction of the run, so it is turned by Yaw first. The
        // square root spreads the places evenly over the circle: a draw of 0.25 gives half the
        // radius, and that inner circle holds a quarter of the area. Without it, they would crowd
        // around the middle.
        for (var i = 0; i < count; i++)
            Battle.Summon(Caster, role, Place + Battle.Turned(middle, Battle.Ahead(Yaw))
                + Battle.Ahead(360 * Battle.Dice.NextSingle()) * radius * MathF.Sqrt(Battle.Dice.NextSingle()));
    }

    /// <summary>Moves the caster ahead, towards the target, or back to where a step began.</summary>
    void Carry(Trigger trigger)
    {
        var dash = Dash.Of(trigger.Bytes, trigger.Shorts, trigger.Floats);
        if (!dash.IsPossible || !Caster.Has(RoleFlag.Move))
            return;
        dash = dash.Braked();
        // Back leads to where the given step began, Ahead has no goal, and the other kinds lead to
        // the target. If there is no goal, for instance because the target is missing, the dash
        // goes where the caster is facing.
        Vector2? goal = dash.Kind == Dash.Back ? Origin.StartOf(dash.Argument) : dash.Kind != Dash.Ahead ? Target?.Place : null;
        dash = goal is { } place
            ? dash.Towards(place - Caster.Place, Caster.Radius + (Target?.Radius ?? 0))
            : dash with { Speed = Battle.Turned(dash.Speed, Battle.Ahead(Caster.Figure.Yaw)) };
        // Until the lines above have run, the speed may still be relative to the caster, so it can
        // only be faced now.
        if (dash.TurnsCaster)
            Battle.Face(Caster, dash.Speed);
        Battle.Carry(Caster, dash.Speed, dash.Seconds, dash.Acceleration, dash.PassesOthers);
    }

    void Jump(Trigger trigger)
    {
        if (trigger.Moment is Moment.NormalEnd or Moment.End)
            return;
        // The namespace is required because the plain name Jump means this method here.
        var jump = Rules.Jump.Of(trigger.Bytes, trigger.Shorts, trigger.Floats);
        // The draw is from 0 to 99, and the distance is null without a target. The counters
        // contain only what Judge has found so far, so a jump that depends on hits must fire after
        // it. The new step stays in the same group and takes the caster's direction, not that of
        // the run.
        if (jump.Happens(Caster.Carries(jump.Buff), Battle.Dice.Next(100), hits, hitsOnTarget, Target != null ? Vector2.Distance(Target.Place, Caster.Place) : null))
            Battle.Begin(Caster, Origin.Group, jump.Step, Caster.Figure.Yaw, Target, Origin);
    }
}

using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

// Decides who can use a skill, and starts and ends skills.
public sealed partial class Battle
{
    /// <summary>Allows for small differences between the clocks of client and server, in seconds.</summary>
    const double Tolerance = 0.1;

    bool hasLoggedUnits;

    /// <summary>Returns the mana, rage and cooldown that a skill costs at this level.</summary>
    (int Mana, int Rage, float CoolDown) CostOf(Tab_MethodGroup group, int level)
    {
        content.Skills.TryGetValue(group.SkillId, out var skill);
        return (skill != null ? (int)Growth.Cost(group.ManaPointCost, skill.ManaCostIncrease, level) : 0, group.RagePointCost,
            Growth.Cost(group.CoolDown, skill?.CoolDownIncrease ?? 0, Math.Max(level, 1)));
    }

    internal bool CanUse(Fighter who, Tab_MethodGroup group, int level)
    {
        var (mana, rage, _) = CostOf(group, level);
        return !who.IsDead && who.Leap == null && MayInterrupt(who.Run, group) && (!who.IsHelpless(Now) && who.Has(RoleFlag.UseSkills) || group.ForceUseSkill != 0)
            && who.Atbs[Atb.Mana] >= mana && who.Atbs[Atb.Rage] >= rage && Now + Tolerance >= who.ReadyAt[TimerOf(group)];
    }

    static int TimerOf(Tab_MethodGroup group) => group.CoolDownIdx % 16;

    static bool MayInterrupt(StepRun? running, Tab_MethodGroup next) =>
        running is not { MayBreak: false }
        || (next.ForceUseSkill != 0 || next.BreakOtherSkill != 0) && running.Group.CanNotBreakByOtherSkill == 0 && running.Group.GroupId != next.GroupId;

    /// <summary>Pays for a skill and starts it. If it is already running, its next step starts instead.</summary>
    internal void Use(Fighter who, Tab_MethodGroup group, int level, float yaw, Fighter? target)
    {
        var (mana, rage, coolDown) = CostOf(group, level);
        who.Change(Atb.Mana, Atb.MaxMana, -mana);
        who.Change(Atb.Rage, Atb.MaxRage, -rage);
        who.ReadyAt[TimerOf(group)] = Now + coolDown;
        if (who.Cast is { Kind.SkillBreak: not 0 })
            BreakCast(who);
        if (who.IsHelpless(Now))
            who.HelplessUntil = Now; // Any skill that can be used in this state frees its caster.
        var former = who.Run?.Group == group && group.AutoPlaySkill == 0 ? who.Run : null;
        var next = former != null ? NextStep(former) : null;
        Begin(who, group, next ?? 0, yaw, target, next != null ? former : null);
    }

    /// <summary>Returns the index of the next step, or null after the last one. Steps without a duration are skipped.</summary>
    internal int? NextStep(StepRun run)
    {
        for (var i = run.Index + 1; i < run.Group.Methods.Length; i++)
        {
            if (content.Steps.TryGetValue(run.Group.Methods[i], out var step) && step.MethodFrame > 0)
                return i;
        }
        return null;
    }

    internal void Begin(Fighter who, Tab_MethodGroup group, int index, float yaw, Fighter? target, StepRun? former)
    {
        if (Run(who, group, index, target, former) is not { } run)
            return;
        who.Player?.GetOff();
        (who.Figure.Yaw, who.Figure.Target) = (yaw, null);
        scene.Broadcast(who.Figure, Messages.UseSkill(who.Figure, group.GroupId, index + 1, target?.Figure));
        run.Start();
    }

    /// <summary>Starts the next step automatically. Clients do the same, so they are not notified.</summary>
    internal void Continue(StepRun run, int index) => Run(run.Caster, run.Group, index, run.Target, run)?.Start();

    /// <summary>Prepares a step, or returns null if it does not exist.</summary>
    StepRun? Run(Fighter who, Tab_MethodGroup group, int index, Fighter? target, StepRun? former)
    {
        if ((uint)index >= (uint)group.Methods.Length || !content.Steps.TryGetValue(group.Methods[index], out var step))
            return null;
        who.Run?.End();
        return who.Run = new StepRun(this, who, target, group, index, step, former);
    }

    /// <summary>Launches a unit, such as a projectile. The number of units is limited, because tables can contain endless loops.</summary>
    internal void Launch(SkillRun sender, int unitId, Stand from, in Launch launch, int group)
    {
        const int most = 500;
        if (!content.Units.TryGetValue(unitId, out var unit) || !content.Steps.TryGetValue(unit.ModelMethodMainID, out var step)
            || unit.MethodUnitType == Flight.Homing && sender.Target == null)
            return;
        if (missiles.Count >= most)
        {
            if (!hasLoggedUnits)
                ServerLog.Error($"Skills launch units without end. The last one was {unitId}.");
            hasLoggedUnits = true;
            return;
        }
        var missile = new Missile(sender, unit, step, from, launch, group);
        missiles.Add(missile);
        missile.Start();
    }

    internal static void Break(Fighter who)
    {
        var run = who.Run;
        who.Run = null;
        run?.End();
    }
}

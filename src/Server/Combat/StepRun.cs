using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

/// <summary>A step of a skill that somebody carries out.</summary>
sealed class StepRun : SkillRun
{
    /// <summary>Where each step of the cast began; dashes may lead back there.</summary>
    readonly Vector2[] starts;

    readonly Dictionary<(int Group, int Step), HashSet<Fighter>> struckTogether = [];

    public StepRun(Battle battle, Fighter caster, Fighter? target, Tab_MethodGroup group, int index, Tab_MethodMain step, StepRun? former)
        : base(battle, caster, target, step, step.TriggerIDList)
    {
        (Group, Index, Length) = (group, index, step.MethodFrame / Timetable.FramesPerSecond);
        starts = former?.Group == group ? former.starts : new Vector2[group.Methods.Length];
        starts[index] = caster.Place;
        Borrowed = former?.Group == group ? former.Borrowed : null;
    }

    public Tab_MethodGroup Group { get; }
    public int Index { get; }

    /// <summary>The next press may end the step before its time.</summary>
    public bool MayBreak { get; set; }

    /// <summary>The blow of an attacker that the cast has made its own.</summary>
    internal Tab_MethodMain? Borrowed { get; set; }

    public override Tab_MethodMain Blow => Borrowed ?? Step;
    public override Vector2 Place => Caster.Place;
    public override float Yaw => Caster.Figure.Yaw;
    internal override StepRun Origin => this;

    public Vector2 StartOf(int step) => (uint)step < (uint)starts.Length ? starts[step] : starts[Index];

    /// <summary>Whom the units of one group have struck that strike as one.</summary>
    public HashSet<Fighter> StruckBy(int group, int step) =>
        struckTogether.TryGetValue((group, step), out var struck) ? struck : struckTogether[(group, step)] = [];

    /// <summary>Clients end the step too, but leave its caster as he stands until they are told.</summary>
    protected override void BreakOff()
    {
        End();
        if (Caster.Run != this)
            return;
        Caster.Run = null;
        Battle.Scene.Tell(Caster.Figure, Messages.State(Caster.Figure, RoleState.Idle, 0));
    }

    protected override void RunOut()
    {
        // The last triggers may have begun something else.
        if (Caster.Run != this)
            return;
        Caster.Run = null;
        if (Group.AutoPlaySkill != 0 && Battle.NextStep(this) is { } next)
            Battle.Continue(this, next);
    }
}

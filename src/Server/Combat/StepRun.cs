using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;

namespace Server.Combat;

/// <summary>A skill step in progress.</summary>
sealed class StepRun : SkillRun
{
    /// <summary>Where each step of the skill began. Some dashes return there.</summary>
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

    /// <summary>Whether the next skill can interrupt this step.</summary>
    public bool MayBreak { get; set; }

    /// <summary>The attacker's step that a parry uses for its own hits, or null.</summary>
    internal Tab_MethodMain? Borrowed { get; set; }

    public override Tab_MethodMain Blow => Borrowed ?? Step;
    public override Vector2 Place => Caster.Place;
    public override float Yaw => Caster.Figure.Yaw;
    internal override StepRun Origin => this;

    public Vector2 StartOf(int step) => (uint)step < (uint)starts.Length ? starts[step] : starts[Index];

    /// <summary>Returns the victims hit so far by a group of units. Each victim can only be hit by one of them.</summary>
    public HashSet<Fighter> StruckBy(int group, int step) =>
        struckTogether.TryGetValue((group, step), out var struck) ? struck : struckTogether[(group, step)] = [];

    /// <summary>Also resets the caster to idle. Clients end the step too, but leave the figure in its pose.</summary>
    protected override void BreakOff()
    {
        End();
        if (Caster.Run != this)
            return;
        Caster.Run = null;
        Battle.Scene.Broadcast(Caster.Figure, Messages.State(Caster.Figure, RoleState.Idle, 0));
    }

    protected override void RunOut()
    {
        // One of the last triggers may have replaced this step with another.
        if (Caster.Run != this)
            return;
        Caster.Run = null;
        if (Group.AutoPlaySkill != 0 && Battle.NextStep(this) is { } next)
            Battle.Continue(this, next);
    }
}

using System.Numerics;
using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>
/// The base class of skill steps and the units that they launch. Both have a caster, a clock that hits can pause, and triggers. Clients run the same
/// simulation, so times and hit areas must match theirs.
/// </summary>
abstract partial class SkillRun
{
    /// <summary>The maximum nesting depth of steps and units that start each other immediately. Tables can contain endless loops.</summary>
    const int MaxNestedStarts = 10;

    readonly List<(Trigger Trigger, int Fired)> triggers = [];
    float hold;

    protected SkillRun(Battle battle, Fighter caster, Fighter? target, Tab_MethodMain step, int[] triggerIds)
    {
        (Battle, Caster, Target, Step) = (battle, caster, target, step);
        foreach (var id in triggerIds)
        {
            if (battle.Content.Triggers.TryGetValue(id, out var trigger))
                triggers.Add((trigger, 0));
        }
    }

    public Battle Battle { get; }
    public Fighter Caster { get; }
    public Fighter? Target { get; private set; }

    public Tab_MethodMain Step { get; }

    /// <summary>The step that defines the effect of hits. A parry can replace it with the attacker's step.</summary>
    public virtual Tab_MethodMain Blow => Step;

    public bool IsOver { get; private set; }
    protected float Now { get; private set; }

    /// <summary>The duration in seconds.</summary>
    public float Length { get; protected init; }

    public abstract Vector2 Place { get; }
    public abstract float Yaw { get; }
    public virtual Stand Stand => Stand.Upright(new Vector3(Place.X, 0, Place.Y), Yaw);

    /// <summary>The skill step that started this run. It stores the lists of victims that groups of units share.</summary>
    internal abstract StepRun Origin { get; }

    /// <summary>The victims hit so far, for steps that hit each victim only once.</summary>
    protected virtual HashSet<Fighter> Struck { get; } = [];

    public void Start()
    {
        if (!Battle.MayStart(MaxNestedStarts))
        {
            IsOver = true;
            return;
        }
        Move(0);
        if (!IsOver)
            FireDue();
        Battle.HasStarted();
    }

    public void Advance(float seconds)
    {
        var held = Math.Min(hold, seconds);
        hold -= held;
        seconds -= held;
        if (IsOver || seconds <= 0)
            return;
        Now += seconds;
        if (Now >= Length)
        {
            Fire(Moment.NormalEnd);
            End();
            RunOut();
            return;
        }
        Move(seconds);
        if (!IsOver)
            FireDue();
    }

    /// <summary>Pauses the clock for a moment after a hit.</summary>
    public void Hold(float seconds) => hold = seconds > 0 ? seconds : hold;

    public void End()
    {
        if (IsOver)
            return;
        IsOver = true;
        Fire(Moment.End);
    }

    /// <summary>Called when one of the run's own triggers ends it.</summary>
    protected virtual void BreakOff() => End();

    /// <summary>Ends the run without firing any more triggers, because its caster is gone.</summary>
    public void Drop() => IsOver = true;

    protected virtual void Move(float seconds) { }

    /// <summary>Called when the run has reached its full duration.</summary>
    protected virtual void RunOut() { }

    void FireDue()
    {
        for (var i = 0; i < triggers.Count && !IsOver; i++)
        {
            (var trigger, var fired) = triggers[i];
            if (trigger.Moment == Moment.Time && Timetable.IsDue(trigger.Conditions[0], trigger.Conditions[1], trigger.Conditions[2], fired, Now, Length))
                Fire(i);
        }
    }

    void Fire(Moment moment)
    {
        for (var i = 0; i < triggers.Count; i++)
        {
            if (triggers[i].Trigger.Moment == moment)
                Fire(i);
        }
    }

    /// <summary>Fires the collision triggers after a check that found at least one victim. Some of them only fire if the check also caused damage.</summary>
    void FireCollision(bool hurt)
    {
        for (var i = 0; i < triggers.Count; i++)
        {
            if (triggers[i].Trigger is { Moment: Moment.Collision } trigger && (hurt || trigger.Conditions[0] == 0))
                Fire(i);
        }
    }

    void Fire(int place)
    {
        (var trigger, var fired) = triggers[place];
        triggers[place] = (trigger, fired + 1);
        Do(trigger, fired + 1);
    }
}

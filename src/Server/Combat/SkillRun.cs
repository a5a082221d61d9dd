using System.Numerics;
using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>
/// What a step and a unit that it sends out have in common: a caster, a clock that hits can hold, and triggers that go by it. The client
/// runs the same by itself, so frames and shapes must agree.
/// </summary>
abstract partial class SkillRun
{
    /// <summary>Starts within starts: what fires at frame 0 may start more, and tables may lead back to where they began.</summary>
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

    /// <summary>Says what a blow does: the step, unless a parry turns the attacker's own against him.</summary>
    public virtual Tab_MethodMain Blow => Step;

    public bool IsOver { get; private set; }
    protected float Now { get; private set; }

    /// <summary>In seconds.</summary>
    public float Length { get; protected init; }

    // Where it acts.
    public abstract Vector2 Place { get; }
    public abstract float Yaw { get; }
    public virtual Stand Stand => Stand.Upright(new Vector3(Place.X, 0, Place.Y), Yaw);

    /// <summary>The step that all this comes from: what it sends out strikes in common.</summary>
    internal abstract StepRun Origin { get; }

    /// <summary>Whom the run has struck already, for steps that strike everybody once.</summary>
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

    /// <summary>A hit stops the clock for a moment.</summary>
    public void Hold(float seconds) => hold = seconds > 0 ? seconds : hold;

    public void End()
    {
        if (IsOver)
            return;
        IsOver = true;
        Fire(Moment.End);
    }

    /// <summary>Ends it by an act of its own.</summary>
    protected virtual void BreakOff() => End();

    /// <summary>Ends it without a further act: its caster is gone.</summary>
    public void Drop() => IsOver = true;

    protected virtual void Move(float seconds) { }

    /// <summary>The time is up.</summary>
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

    /// <summary>After a judgement that found somebody.</summary>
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

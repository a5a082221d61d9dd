namespace Engine;

/// <summary>An item on a track that is triggered at a certain time of a cutscene.</summary>
public abstract class TimelineItem : Component
{
    /// <summary>The start time in seconds from the beginning of the cutscene.</summary>
    public float FireTime;

    /// <summary>Whether this item has begun, and whether it has ended, in the running cutscene.</summary>
    internal bool Begun, Ended;

    internal virtual float Length => 0f;

    /// <summary>Handles an event of the cutscene. Items for actors ignore it if there is no actor.</summary>
    internal abstract void Meet(Moment moment, SceneObject? actor, float time, float delta);

    internal enum Moment { Initialize, Trigger, Update, End, SetTime, Pause, Resume, Stop, ReverseTrigger, ReverseEnd }
}

/// <summary>An item without a duration.</summary>
public abstract class GlobalEvent : TimelineItem
{
    public virtual void Initialize() { }
    public abstract void Trigger();
    public virtual void Reverse() { }
    public virtual void Pause() { }
    public virtual void Resume() { }
    public virtual void Stop() { }

    internal override void Meet(Moment moment, SceneObject? actor, float time, float delta)
    {
        switch (moment)
        {
            case Moment.Initialize: Initialize(); break;
            case Moment.Trigger: Trigger(); break;
            case Moment.ReverseTrigger: Reverse(); break;
            case Moment.Pause: Pause(); break;
            case Moment.Resume: Resume(); break;
            case Moment.Stop: Stop(); break;
        }
    }
}

/// <summary>An item without a duration that acts on the actor of its group.</summary>
public abstract class ActorEvent : TimelineItem
{
    public virtual void Initialize(SceneObject actor) { }
    public abstract void Trigger(SceneObject actor);
    public virtual void Reverse(SceneObject actor) { }
    public virtual void Pause(SceneObject actor) { }
    public virtual void Resume(SceneObject actor) { }
    public virtual void Stop(SceneObject actor) { }

    internal override void Meet(Moment moment, SceneObject? actor, float time, float delta)
    {
        if (actor == null) return;
        switch (moment)
        {
            case Moment.Initialize: Initialize(actor); break;
            case Moment.Trigger: Trigger(actor); break;
            case Moment.ReverseTrigger: Reverse(actor); break;
            case Moment.Pause: Pause(actor); break;
            case Moment.Resume: Resume(actor); break;
            case Moment.Stop: Stop(actor); break;
        }
    }
}

/// <summary>
/// An item with a duration. The time in <see cref="UpdateTime"/> is relative to the fire time, and that in <see cref="SetTime"/> to the beginning of
/// the cutscene.
/// </summary>
public abstract class GlobalAction : TimelineItem
{
    public float Duration;

    internal override float Length => Duration;

    public virtual void Initialize() { }
    public abstract void Trigger();
    public virtual void UpdateTime(float time, float delta) { }
    public abstract void End();
    public virtual void SetTime(float time, float delta) { }
    public virtual void Pause() { }
    public virtual void Resume() { }
    public virtual void Stop() { }
    public virtual void ReverseTrigger() { }
    public virtual void ReverseEnd() { }

    internal override void Meet(Moment moment, SceneObject? actor, float time, float delta)
    {
        switch (moment)
        {
            case Moment.Initialize: Initialize(); break;
            case Moment.Trigger: Trigger(); break;
            case Moment.Update: UpdateTime(time, delta); break;
            case Moment.End: End(); break;
            case Moment.SetTime: SetTime(time, delta); break;
            case Moment.Pause: Pause(); break;
            case Moment.Resume: Resume(); break;
            case Moment.Stop: Stop(); break;
            case Moment.ReverseTrigger: ReverseTrigger(); break;
            case Moment.ReverseEnd: ReverseEnd(); break;
        }
    }
}

/// <summary>An item with a duration that acts on the actor of its group.</summary>
public abstract class ActorAction : TimelineItem
{
    public float Duration;

    internal override float Length => Duration;

    public virtual void Initialize(SceneObject actor) { }
    public abstract void Trigger(SceneObject actor);
    public virtual void UpdateTime(SceneObject actor, float time, float delta) { }
    public abstract void End(SceneObject actor);
    public virtual void SetTime(SceneObject actor, float time, float delta) { }
    public virtual void Pause(SceneObject actor) { }
    public virtual void Resume(SceneObject actor) { }
    public virtual void Stop(SceneObject actor) { }
    public virtual void ReverseTrigger(SceneObject actor) { }
    public virtual void ReverseEnd(SceneObject actor) { }

    internal override void Meet(Moment moment, SceneObject? actor, float time, float delta)
    {
        if (actor == null) return;
        switch (moment)
        {
            case Moment.Initialize: Initialize(actor); break;
            case Moment.Trigger: Trigger(actor); break;
            case Moment.Update: UpdateTime(actor, time, delta); break;
            case Moment.End: End(actor); break;
            case Moment.SetTime: SetTime(actor, time, delta); break;
            case Moment.Pause: Pause(actor); break;
            case Moment.Resume: Resume(actor); break;
            case Moment.Stop: Stop(actor); break;
            case Moment.ReverseTrigger: ReverseTrigger(actor); break;
            case Moment.ReverseEnd: ReverseEnd(actor); break;
        }
    }
}

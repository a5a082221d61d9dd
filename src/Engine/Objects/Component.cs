using System.Collections;

namespace Engine;

/// <summary>
/// Behaviour on a scene object. All callbacks are ordinary virtual methods that do nothing here; code that pools objects
/// calls them by hand on living ones.
/// </summary>
public abstract class Component : EngineObject
{
    SceneObject? owner;
    bool enabled = true;

    internal ComponentState Life;
    internal readonly CallbackSet Callbacks;
    /// <summary>Places in the lists of <see cref="Phases"/>, -1 for none.</summary>
    internal int FrameSlot = -1, FixedSlot = -1, FrameEndSlot = -1, DevPageSlot = -1, TriggerSlot = -1;

    /// <summary>Tasks that run on this component, so that those without any are never searched for.</summary>
    internal int TaskCount;

    /// <summary>What the template said of this component; none when code added it.</summary>
    internal ComponentPlan? Plan;

    protected Component() => Callbacks = CallbackSets.Of(GetType());

    /// <summary>Own fields stay readable after the end; the object and everything reached through it do not.</summary>
    public SceneObject Object => Destroyed ? throw Gone() : owner ?? throw new InvalidOperationException($"{GetType().Name} is on no object.");
    public Transform Transform => Object.Transform;

    /// <summary>None for a component that was made but never added.</summary>
    internal SceneObject? Owner => owner;

    /// <summary>A component is called like its object.</summary>
    public override string Name
    {
        get => owner is null ? "" : owner.Name;
        set => Object.Name = value;
    }

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            Lifecycle.Refresh(this);
        }
    }

    public bool ActiveAndEnabled => enabled && !Destroyed && owner is { Destroyed: false, ActiveInTree: true };

    public virtual void OnWake() { }
    public virtual void OnStart() { }
    public virtual void OnEnabled() { }
    public virtual void OnDisabled() { }
    public virtual void OnDestroyed() { }
    public virtual void OnFrame() { }
    public virtual void OnFixedStep() { }
    public virtual void OnFrameEnd() { }
    public virtual void OnDevPage() { }

    /// <summary>On a copy of a living component, before it wakes: for state that is neither a public field nor a data property.</summary>
    protected internal virtual void OnCopied(Component original) { }

    /// <summary>The application was minimised or brought back.</summary>
    public virtual void OnPause(bool paused) { }
    public virtual void OnFocus(bool focused) { }
    public virtual void OnQuit() { }

    public virtual void OnTriggerEnter(Collider other) { }
    public virtual void OnTriggerExit(Collider other) { }
    public virtual void OnVisible() { }
    public virtual void OnInvisible() { }
    public virtual void OnBeforeRender() { }
    public virtual void OnAfterRender() { }

    /// <summary>Runs at once up to the first wait. Refused on an inactive object.</summary>
    public TaskHandle StartTask(IEnumerator task) => Tasks.Start(this, task, null);
    public TaskHandle StartTask(string method, object? arg = null) => Tasks.Start(this, method, arg);
    public void StopTask(string method) => Tasks.Stop(this, method);
    public void StopTask(TaskHandle? task) => Tasks.Stop(task);
    public void StopAllTasks() => Tasks.StopAll(this);

    /// <summary>Calls go on while the object is inactive and end with the component.</summary>
    public void CallLater(string method, float seconds) => DelayedCalls.Add(this, method, seconds, 0f);
    public void CallRepeatedly(string method, float first, float every) => DelayedCalls.Add(this, method, first, every);
    public void CancelCalls(string? method = null) => DelayedCalls.Cancel(this, method);
    public bool IsCallPending(string? method = null) => DelayedCalls.Pending(this, method);

    public T? Get<T>() where T : class => Object.Get<T>();
    public T? GetInParents<T>() where T : class => Object.GetInParents<T>();
    public T? GetInTree<T>(bool inactive = false) where T : class => Object.GetInTree<T>(inactive);

    internal void Attach(SceneObject o) => owner = o;
    internal void ReleaseAfterTree() => Released();

    internal override void Demolish()
    {
        Lifecycle.End(this);
        owner?.Forget(this);
        Destroyed = true;
        Released();
    }
}

[Flags]
enum ComponentState : byte { Woken = 1, On = 2, Started = 4, Queued = 8, Ended = 16 }

using System.Collections;

namespace Engine;

/// <summary>
/// The base class of behaviour on scene objects. All callbacks are virtual methods that do nothing by default. Code that pools objects also calls
/// them directly.
/// </summary>
public abstract class Component : EngineObject
{
    SceneObject? owner;
    bool enabled = true;

    internal ComponentState Life;
    internal readonly CallbackSet Callbacks;
    /// <summary>The indices in the lists of <see cref="Phases"/>, or -1.</summary>
    internal int FrameSlot = -1, FixedSlot = -1, FrameEndSlot = -1, DevPageSlot = -1, TriggerSlot = -1;

    /// <summary>The number of tasks that run on this component. If it is 0, the task list need not be searched.</summary>
    internal int TaskCount;

    /// <summary>The component's data in the template, or null if it was added by code.</summary>
    internal ComponentPlan? Plan;

    protected Component() => Callbacks = CallbackSets.Of(GetType());

    /// <summary>Gets the object of this component. Throws after the component has been destroyed, although its own fields stay readable.</summary>
    public SceneObject Object => Destroyed ? throw DestroyedError() : owner ?? throw new InvalidOperationException($"{GetType().Name} has not been added to an object.");
    public Transform Transform => Object.Transform;

    /// <summary>Gets the object, or null if the component was never added to one.</summary>
    internal SceneObject? Owner => owner;

    /// <summary>Gets or sets the name of the object.</summary>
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

    /// <summary>Called on the copy of a component before it wakes, to copy state that is neither a public field nor a data property.</summary>
    protected internal virtual void OnCopied(Component original) { }

    /// <summary>Called when the window is minimised or restored.</summary>
    public virtual void OnPause(bool paused) { }
    public virtual void OnFocus(bool focused) { }
    public virtual void OnQuit() { }

    public virtual void OnTriggerEnter(Collider other) { }
    public virtual void OnTriggerExit(Collider other) { }
    public virtual void OnVisible() { }
    public virtual void OnInvisible() { }
    public virtual void OnBeforeRender() { }
    public virtual void OnAfterRender() { }

    /// <summary>Starts a task, which runs immediately up to its first wait. Logs an error if the object is inactive.</summary>
    public TaskHandle StartTask(IEnumerator task) => Tasks.Start(this, task, null);
    public TaskHandle StartTask(string method, object? arg = null) => Tasks.Start(this, method, arg);
    public void StopTask(string method) => Tasks.Stop(this, method);
    public void StopTask(TaskHandle? task) => Tasks.Stop(task);
    public void StopAllTasks() => Tasks.StopAll(this);

    /// <summary>
    /// Calls a method by name after a delay in seconds. The call also happens if the object is inactive, but not after the component has been
    /// destroyed.
    /// </summary>
    public void CallLater(string method, float seconds) => DelayedCalls.Add(this, method, seconds, 0f);
    public void CallRepeatedly(string method, float first, float every) => DelayedCalls.Add(this, method, first, every);
    public void CancelCalls(string? method = null) => DelayedCalls.Cancel(this, method);
    public bool IsCallPending(string? method = null) => DelayedCalls.Pending(this, method);

    public T? Get<T>() where T : class => Object.Get<T>();
    public T? GetInParents<T>() where T : class => Object.GetInParents<T>();
    public T? GetInTree<T>(bool inactive = false) where T : class => Object.GetInTree<T>(inactive);

    internal void Attach(SceneObject o) => owner = o;
    internal void ReleaseAfterTree() => Released();

    internal override void DestroyCore()
    {
        Lifecycle.End(this);
        owner?.Forget(this);
        Destroyed = true;
        Released();
    }
}

[Flags]
enum ComponentState : byte { Woken = 1, On = 2, Started = 4, Queued = 8, Ended = 16 }

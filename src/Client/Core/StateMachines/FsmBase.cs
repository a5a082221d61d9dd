namespace KRCommon;

/// <summary>A state machine, independent of the type of its owner.</summary>
public abstract class FsmBase(string? name = "")
{
    readonly string m_Name = name ?? "";

    public virtual string Name => m_Name;
    public abstract Type OwnerType { get; }
    public abstract int FsmStateCount { get; }
    public abstract bool IsRunning { get; }
    public abstract bool IsDestroyed { get; }
    public abstract string? CurrentStateName { get; }
    public abstract float CurrentStateTime { get; }

    internal abstract void Update(float elapseSeconds, float realElapseSeconds);
    internal abstract void Shutdown();
}

/// <summary>A state machine, as used by its owner and its states. It has one state object for each state class.</summary>
public interface IFsm<T> where T : class
{
    string Name { get; }
    T Owner { get; }
    int FsmStateCount { get; }
    bool IsRunning { get; }
    bool IsDestroyed { get; }
    FsmState<T>? CurrentState { get; }

    /// <summary>The time spent in the current state, in seconds of game time.</summary>
    float CurrentStateTime { get; }

    void Start<TState>() where TState : FsmState<T>;
    void Start(Type stateType);
    bool HasState<TState>() where TState : FsmState<T>;
    bool HasState(Type stateType);
    TState? GetState<TState>() where TState : FsmState<T>;
    FsmState<T>? GetState(Type stateType);

    /// <summary>Passes an event to the current state.</summary>
    void FireEvent(object sender, int eventId);
    void FireEvent(object sender, int eventId, object? userData);

    bool HasData(string name);
    Variable? GetData(string name);
    TData? GetData<TData>(string name) where TData : Variable;
    void SetData<TData>(string name, TData? data) where TData : Variable;
    bool RemoveData(string name);
}

/*
 * Runs one state machine for one owner, with at most one current state at a time. The constructor
 * registers the state objects by class and initialises them, Start enters the first one, and
 * Update then passes each frame to the current state. States switch through FsmState.ChangeState,
 * which leads back to ChangeState here, so the old state's OnLeave runs before the new state's
 * OnEnter. States can share values through the named data, which is kept until Shutdown.
 */
using static GCGame.Utils;

namespace KRCommon;

public sealed class Fsm<T> : FsmBase, IFsm<T> where T : class
{
    readonly T m_Owner;
    readonly Dictionary<string, FsmState<T>> m_States = [];
    readonly Dictionary<string, Variable?> m_Datas = [];
    FsmState<T>? m_CurrentState;
    float m_CurrentStateTime;
    bool m_IsDestroyed;

    internal Fsm(string? name, T owner, params FsmState<T>[] states) : base(name)
    {
        m_Owner = owner ?? throw new ArgumentNullException(null, "FSM owner is invalid.");
        if (states == null || states.Length == 0) throw new ArgumentException("FSM states is invalid.");
        foreach (var state in states)
        {
            if (state == null) throw new ArgumentNullException(null, "FSM states is invalid.");
            var key = KeyOf(state.GetType());
            if (!m_States.TryAdd(key, state)) throw new ArgumentException(Text.Format("FSM '{0}' state '{1}' is already exist.", FullName, key));
            // Runs before the later states in the array are registered, so a state that calls
            // GetState in OnInit finds only itself and those before it.
            state.OnInit(this);
        }
    }

    public T Owner => m_Owner;
    public override Type OwnerType => typeof(T);
    public override int FsmStateCount => m_States.Count;
    public override bool IsRunning => m_CurrentState != null;
    public override bool IsDestroyed => m_IsDestroyed;
    public FsmState<T>? CurrentState => m_CurrentState;
    public override string? CurrentStateName => m_CurrentState?.GetType().FullName;
    public override float CurrentStateTime => m_CurrentStateTime;

    string FullName => Text.GetFullName<T>(Name);
    static string KeyOf(Type stateType) => stateType.FullName!;

    public void Start<TState>() where TState : FsmState<T> => Start(typeof(TState));

    public void Start(Type stateType)
    {
        if (IsRunning) throw new InvalidOperationException("FSM is running, can not start again.");
        Enter(GetState(stateType)
            ?? throw new ArgumentException(Text.Format("FSM '{0}' can not start state '{1}' which is not exist.", FullName, KeyOf(stateType))));
    }

    public bool HasState<TState>() where TState : FsmState<T> => HasState(typeof(TState));
    public bool HasState(Type stateType) => m_States.ContainsKey(KeyOf(stateType));
    public TState? GetState<TState>() where TState : FsmState<T> => (TState?)GetState(typeof(TState));
    public FsmState<T>? GetState(Type stateType) => m_States.GetValueOrDefault(KeyOf(stateType));

    public void FireEvent(object sender, int eventId) => FireEvent(sender, eventId, null);

    public void FireEvent(object sender, int eventId, object? userData)
    {
        if (m_CurrentState == null) throw new InvalidOperationException("Current state is invalid.");
        m_CurrentState.OnEvent(this, sender, eventId, userData);
    }

    public bool HasData(string name) => m_Datas.ContainsKey(Checked(name));
    public Variable? GetData(string name) => m_Datas.GetValueOrDefault(Checked(name));
    public TData? GetData<TData>(string name) where TData : Variable => (TData?)GetData(name);
    /// <summary>
    /// A null value still creates the entry: HasData then returns true, while GetData returns null,
    /// just as it does for an unknown name.
    /// </summary>
    public void SetData<TData>(string name, TData? data) where TData : Variable => m_Datas[Checked(name)] = data;
    public bool RemoveData(string name) => m_Datas.Remove(Checked(name));

    static string Checked(string name) => string.IsNullOrEmpty(name) ? throw new ArgumentException("Data name is invalid.") : name;

    internal void ChangeState(Type stateType)
    {
        if (m_CurrentState == null) throw new ArgumentNullException(null, "Current state is invalid.");
        // Look up the new state before leaving the old one, so that an unknown type throws while
        // the current state is still in place.
        var next = GetState(stateType)
            ?? throw new ArgumentException(Text.Format("FSM '{0}' can not change state to '{1}' which is not exist.", FullName, KeyOf(stateType)));
        m_CurrentState.OnLeave(this, false);
        Enter(next);
    }

    void Enter(FsmState<T> state)
    {
        // Set the time and the current state before OnEnter, because OnEnter may itself change the
        // state, and the new state must then be the one that is left.
        m_CurrentStateTime = 0f;
        m_CurrentState = state;
        state.OnEnter(this);
    }

    internal override void Update(float elapseSeconds, float realElapseSeconds)
    {
        if (m_CurrentState == null) return;
        // Count the frame first: with frames of 0.02 seconds, the first OnUpdate sees 0.02, not 0.
        // If OnUpdate changes the state, the time starts again at 0.
        m_CurrentStateTime += elapseSeconds;
        m_CurrentState.OnUpdate(this, elapseSeconds, realElapseSeconds);
    }

    /// <summary>
    /// The data is cleared after the callbacks, so OnLeave and OnDestroy can still read it.
    /// OnDestroy runs for every registered state, but OnLeave only for the current one.
    /// </summary>
    internal override void Shutdown()
    {
        m_CurrentState?.OnLeave(this, true);
        m_CurrentState = null;
        m_CurrentStateTime = 0f;
        foreach (var state in m_States.Values) state.OnDestroy(this);
        m_States.Clear();
        m_Datas.Clear();
        m_IsDestroyed = true;
    }
}

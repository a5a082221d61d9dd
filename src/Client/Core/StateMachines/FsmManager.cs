/*
 * Creates, finds, updates and destroys state machines, which are stored under a key made from the
 * owner type and the name. CreateFsm only registers a machine, which must then be started before
 * OnFrame has any effect on it. DestroyFsm shuts down a single machine, and Shutdown ends all that
 * are registered.
 */
using Engine;
using static GCGame.Utils;

namespace KRCommon;

/// <summary>Holds the state machines and updates them every frame. There is one for each owner type and name.</summary>
public sealed class FsmManager : Component
{
    readonly Dictionary<string, FsmBase> m_Fsms = [];
    readonly List<FsmBase> m_TempFsms = [];

    public int Count => m_Fsms.Count;

    public override void OnFrame()
    {
        m_TempFsms.Clear();
        // Use a copy, because states may create and destroy state machines during the update.
        m_TempFsms.AddRange(m_Fsms.Values);
        foreach (var fsm in m_TempFsms)
            if (!fsm.IsDestroyed) fsm.Update(Clock.Delta, Clock.UnscaledDelta);
    }

    public bool HasFsm<T>() where T : class => HasFsm<T>("");
    public bool HasFsm<T>(string name) where T : class => m_Fsms.ContainsKey(Text.GetFullName<T>(name));
    public IFsm<T>? GetFsm<T>() where T : class => GetFsm<T>("");
    public IFsm<T>? GetFsm<T>(string name) where T : class => (IFsm<T>?)m_Fsms.GetValueOrDefault(Text.GetFullName<T>(name));
    public FsmBase[] GetAllFsms() => [.. m_Fsms.Values];

    public IFsm<T> CreateFsm<T>(T owner, params FsmState<T>[] states) where T : class => CreateFsm("", owner, states);

    public IFsm<T> CreateFsm<T>(string name, T owner, params FsmState<T>[] states) where T : class
    {
        var fullName = Text.GetFullName<T>(name);
        if (m_Fsms.ContainsKey(fullName)) throw new ArgumentException(Text.Format("Already exist FSM '{0}'.", fullName));
        var fsm = new Fsm<T>(name, owner, states);
        // Added only once the constructor has succeeded, so a failed creation leaves the name
        // free. During OnInit, GetFsm does not find the machine yet.
        m_Fsms.Add(fullName, fsm);
        return fsm;
    }

    public bool DestroyFsm<T>() where T : class => DestroyFsm<T>("");

    public bool DestroyFsm<T>(IFsm<T> fsm) where T : class =>
        fsm == null ? throw new ArgumentNullException(null, "FSM is invalid.") : DestroyFsm<T>(fsm.Name);

    public bool DestroyFsm<T>(string name) where T : class
    {
        var fullName = Text.GetFullName<T>(name);
        if (!m_Fsms.TryGetValue(fullName, out var fsm)) return false;
        // Shut down before the removal, so OnLeave and OnDestroy can still find the machine
        // through GetFsm, but cannot create another with the same type and name.
        fsm.Shutdown();
        return m_Fsms.Remove(fullName);
    }

    public void Shutdown()
    {
        foreach (var fsm in GetAllFsms()) fsm.Shutdown();
        m_Fsms.Clear();
        m_TempFsms.Clear();
    }
}

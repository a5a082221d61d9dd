/*
 * Provides the base class of the states, with event handlers registered by number. A state
 * subscribes its handlers, for instance in OnInit, and Fsm.FireEvent reaches them through OnEvent
 * while the state is current. To move on, a state calls ChangeState with the machine that was
 * passed to it.
 */
namespace KRCommon;

public delegate void FsmEventHandler<T>(IFsm<T> fsm, object sender, object? userData) where T : class;

/// <summary>A state. The state machine calls the methods below.</summary>
public abstract class FsmState<T> where T : class
{
    readonly Dictionary<int, FsmEventHandler<T>?> m_EventHandlers = [];

    protected internal virtual void OnInit(IFsm<T> fsm) { }
    protected internal virtual void OnEnter(IFsm<T> fsm) { }
    protected internal virtual void OnUpdate(IFsm<T> fsm, float elapseSeconds, float realElapseSeconds) { }

    /// <param name="isShutdown">Whether the state machine is shutting down, so no other state follows.</param>
    protected internal virtual void OnLeave(IFsm<T> fsm, bool isShutdown) { }
    /// <summary>
    /// An override must call this base method if the handlers are to be dropped.
    /// </summary>
    protected internal virtual void OnDestroy(IFsm<T> fsm) => m_EventHandlers.Clear();

    protected void SubscribeEvent(int eventId, FsmEventHandler<T> eventHandler)
    {
        Check(eventHandler);
        // Subscribing the same handler twice makes it run twice for each event, and one
        // UnsubscribeEvent then removes one of the two.
        m_EventHandlers[eventId] = m_EventHandlers.GetValueOrDefault(eventId) + eventHandler;
    }

    protected void UnsubscribeEvent(int eventId, FsmEventHandler<T> eventHandler)
    {
        Check(eventHandler);
        // Removing the last handler leaves null under the number, which OnEvent ignores like an
        // unknown event.
        if (m_EventHandlers.TryGetValue(eventId, out var handlers)) m_EventHandlers[eventId] = handlers - eventHandler;
    }

    protected void ChangeState<TState>(IFsm<T> fsm) where TState : FsmState<T> => ChangeState(fsm, typeof(TState));

    protected void ChangeState(IFsm<T> fsm, Type stateType)
    {
        if (fsm == null) throw new ArgumentNullException(null, "FSM is invalid.");
        ((Fsm<T>)fsm).ChangeState(stateType);
    }

    internal void OnEvent(IFsm<T> fsm, object sender, int eventId, object? userData) =>
        m_EventHandlers.GetValueOrDefault(eventId)?.Invoke(fsm, sender, userData);

    static void Check(FsmEventHandler<T> handler)
    {
        if (handler == null) throw new ArgumentNullException(null, "Event handler is invalid.");
    }
}

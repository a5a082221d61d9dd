using static Games.GlobeDefine.GameDefine_Globe;

namespace Games.Events;

/// <summary>Processes game events immediately or after a delay. There are no listeners, because it handles the events itself.</summary>
public class EventSystem : Singleton<EventSystem>
{
    readonly List<GameEvent> m_DelayEventQueue = [];

    public bool Init() => true;

    public void PushEvent(GameEvent _event)
    {
        if (_event.IsDelay) m_DelayEventQueue.Add(_event);
        else _ProcessEvent(_event);
    }

    /// <summary>Processes all events that are due, in the order in which they were posted. Called once per frame.</summary>
    public void UpdateDelayEventQueue()
    {
        for (var i = 0; i < m_DelayEventQueue.Count;)
        {
            // Processing an event removes it, so the next one moves to this index.
            if (m_DelayEventQueue[i].IsDelayFinish()) _ProcessEvent(m_DelayEventQueue[i]);
            else i++;
        }
    }

    void _ProcessEvent(GameEvent _event)
    {
        m_DelayEventQueue.Remove(_event);
        if (_event.EventID is not (EVENT_DEFINE.EVENT_ENTERGAME or EVENT_DEFINE.EVENT_CHANGESCENE)) return;
        if (_event.HasIntParam) LoadingWindow.LoadScene(_event.GetIntParam(0));
        else DebugLogger.LogError("The event {0} does not specify a scene.", _event.EventID);
    }
}

using static Games.GlobeDefine.GameDefine_Globe;

namespace Games.Events;

/// <summary>Delivers game events at once or after a delay. It has no listeners: it acts on the events itself.</summary>
public class EventSystem : Singleton<EventSystem>
{
    readonly List<GameEvent> m_DelayEventQueue = [];

    public bool Init() => true;

    public void PushEvent(GameEvent _event)
    {
        if (_event.IsDelay) m_DelayEventQueue.Add(_event);
        else _ProcessEvent(_event);
    }

    /// <summary>Delivers everything that is due, in the order of posting. Called once a frame.</summary>
    public void UpdateDelayEventQueue()
    {
        for (var i = 0; i < m_DelayEventQueue.Count;)
        {
            // Delivery takes the event off the queue, so the next one moves to this place.
            if (m_DelayEventQueue[i].IsDelayFinish()) _ProcessEvent(m_DelayEventQueue[i]);
            else i++;
        }
    }

    void _ProcessEvent(GameEvent _event)
    {
        m_DelayEventQueue.Remove(_event);
        if (_event.EventID is not (EVENT_DEFINE.EVENT_ENTERGAME or EVENT_DEFINE.EVENT_CHANGESCENE)) return;
        if (_event.HasIntParam) LoadingWindow.LoadScene(_event.GetIntParam(0));
        else DebugLogger.LogError("{0} names no scene to go to", _event.EventID);
    }
}

using Engine;
using static Games.GlobeDefine.GameDefine_Globe;

namespace Games.Events;

/// <summary>Posts its event, at most once per cooldown.</summary>
public class EventTrigger : Component
{
    protected GameEvent m_TriggerEvent = new();
    protected bool m_bCanTrigger = true;

    /// <summary>The cooldown in seconds. There is none if this is 0 or less.</summary>
    public float m_CoolDown = -1f;
    float m_fLastTriggerTime;

    public bool CanTrigger { get => m_bCanTrigger; set => m_bCanTrigger = value; }

    public override void OnFixedStep()
    {
        if (m_TriggerEvent.EventID != EVENT_DEFINE.EVENT_INVALID) UpdateCoolDown();
    }

    protected virtual void TriggerEvent()
    {
        if (m_TriggerEvent.EventID == EVENT_DEFINE.EVENT_INVALID || !m_bCanTrigger) return;
        EventSystem.Instance.PushEvent(m_TriggerEvent);
        if (m_CoolDown <= 0f) return;
        m_bCanTrigger = false;
        m_fLastTriggerTime = Clock.Now;
    }

    protected void UpdateCoolDown()
    {
        if (!m_bCanTrigger && m_CoolDown > 0f && Clock.Now - m_fLastTriggerTime > m_CoolDown) m_bCanTrigger = true;
    }
}

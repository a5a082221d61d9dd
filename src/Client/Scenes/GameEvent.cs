using Engine;
using static Games.GlobeDefine.GameDefine_Globe;

namespace Games.Events;

/// <summary>An event and its parameters. The same object can be posted several times.</summary>
public class GameEvent
{
    EVENT_DEFINE m_idEvent;
    List<int> m_listIntParam = null!;
    List<float> m_listFloatParam = null!;
    List<string> m_listStringParam = null!;
    bool m_bIsDelay;
    float m_fDelayTime;
    float m_fCreateTime;

    public GameEvent() => Reset();

    public GameEvent(EVENT_DEFINE idEvent) : this() => m_idEvent = idEvent;

    public EVENT_DEFINE EventID { get => m_idEvent; set => m_idEvent = value; }

    /// <summary>Whether the event is delayed. Setting this to true starts the delay.</summary>
    public bool IsDelay
    {
        get => m_bIsDelay;
        set
        {
            m_bIsDelay = value;
            if (value) m_fCreateTime = Clock.Now;
        }
    }

    /// <summary>The delay in seconds of game time.</summary>
    public float DelayTime { get => m_fDelayTime; set => m_fDelayTime = value; }
    public float ElapsedTime => Clock.Now - m_fCreateTime;

    public bool IsDelayFinish() => !m_bIsDelay || ElapsedTime > m_fDelayTime;

    public void Reset()
    {
        m_idEvent = EVENT_DEFINE.EVENT_INVALID;
        (m_listIntParam ??= []).Clear();
        (m_listFloatParam ??= []).Clear();
        (m_listStringParam ??= []).Clear();
        m_bIsDelay = false;
        m_fDelayTime = 0f;
        m_fCreateTime = 0f;
    }

    public void AddIntParam(int nParam) => m_listIntParam.Add(nParam);
    public void AddFloatParam(float fParam) => m_listFloatParam.Add(fParam);
    public void AddStringParam(string szParam) => m_listStringParam.Add(szParam);

    public int GetIntParam(int nIndex) => Get(m_listIntParam, nIndex, -1, "Get Int Param Error nIndex=");
    public float GetFloatParam(int nIndex) => Get(m_listFloatParam, nIndex, -1f, "Get Float Param Error nIndex=");
    public string GetStringParam(int nIndex) => Get(m_listStringParam, nIndex, "", "Get String Param Error nIndex=");

    internal bool HasIntParam => m_listIntParam.Count > 0;

    static T Get<T>(List<T> list, int index, T otherwise, string complaint)
    {
        if ((uint)index < (uint)list.Count) return list[index];
        DebugLogger.Log(complaint + index);
        return otherwise;
    }
}

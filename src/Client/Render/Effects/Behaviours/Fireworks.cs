/*
 * Plays a list of bursts, reusing copies of one template. OnEnabled checks the setup and starts
 * the first delay, OnFrame counts delays down, and Burst finds or creates a copy and places it. An
 * m_curIndex of -1 means that there is nothing to play, which is how a faulty setup keeps OnFrame
 * idle.
 */
using Engine;

/// <summary>Fireworks that burst at set times and positions.</summary>
public class Fireworks : Component
{
    public class ParticalData
    {
        public float m_startTime, m_duration;
        public SceneObject m_curObj = null!;
    }

    public SceneObject? m_ResObj;

    /// <summary>The arrays have one entry per burst. Each delay starts at the previous burst.</summary>
    public float[] m_delays = [], m_durations = [];
    public Vector3[] m_rotations = [], m_positions = [];
    readonly List<ParticalData> m_usingObj = [];
    int m_totalNum, m_curIndex = -1;
    float m_curDelay;

    public override void OnEnabled()
    {
        (m_totalNum, m_curIndex) = (m_delays.Length, -1);
        if (m_ResObj == null)
        {
            DebugLogger.LogError("must set a res Obj");
            return;
        }
        if (m_rotations.Length != m_totalNum || m_positions.Length != m_totalNum || m_durations.Length != m_totalNum)
        {
            DebugLogger.LogError("data array lenth error");
            return;
        }
        if (m_totalNum == 0) return;
        (m_curIndex, m_curDelay) = (0, m_delays[0]);
        // Hides what an earlier run left active, which also makes those copies free for reuse.
        foreach (var burst in m_usingObj)
            if (burst.m_curObj != null) burst.m_curObj.Active = false;
    }

    public override void OnFrame()
    {
        if (m_curIndex < 0 || m_curIndex >= m_totalNum) return;
        m_curDelay -= Clock.Delta;
        if (m_curDelay > 0f) return;
        Burst();
        // Delays of 1 and 2 give bursts at about 1 s and 3 s. The index moves on even if no copy
        // could be made.
        if (++m_curIndex < m_totalNum) m_curDelay = m_delays[m_curIndex];
    }

    void Burst()
    {
        // Durations are measured with Clock.RealNow, unlike the delays, which use Clock.Delta.
        // Expired copies are hidden before the search so that it can find them.
        foreach (var old in m_usingObj)
            if (Clock.RealNow - old.m_startTime > old.m_duration && old.m_curObj != null) old.m_curObj.Active = false;
        var free = m_usingObj.Find(static burst => burst.m_curObj != null && !burst.m_curObj.Active);
        if (free == null)
        {
            if (!SceneObject.Copy(m_ResObj!, Transform).Lives(out var made)) return;
            m_usingObj.Add(free = new ParticalData { m_curObj = made });
        }
        // Only position and rotation come from the arrays; the copy keeps its scale.
        free.m_curObj.Transform.SetLocal(m_positions[m_curIndex], Quaternion.FromEuler(m_rotations[m_curIndex]), free.m_curObj.Transform.LocalScale);
        free.m_curObj.Active = true;
        (free.m_startTime, free.m_duration) = (Clock.RealNow, m_durations[m_curIndex]);
    }
}

/*
 * Places copies of one explosion along a line and switches them on in turn. OnEnabled creates the
 * copies the first time, then hides them and gives them new random distances each time, so
 * enabling the object again replays the chain. OnFrame counts down a random delay between
 * explosions.
 */
using Engine;

/// <summary>Explosions that go off one after another along a line.</summary>
public class BoomChain : Component
{
    public SceneObject? m_BoomObject;
    public float m_DelayMin = 0.4f, m_DelayMax = 0.5f, m_DistanceMin = 1f, m_DistanceMax = 5f;
    public int m_Count = 1;

    /// <summary>The direction of the line on the ground, in radians.</summary>
    public float m_Direction;
    int m_curIndex;
    float m_timer;
    SceneObject?[] m_objArray = [];

    public override void OnEnabled()
    {
        (m_curIndex, m_timer) = (0, 0f);
        if (m_BoomObject == null) return;
        // Once copies exist, a new m_Count has no effect.
        if (m_objArray.Length == 0) m_objArray = [.. Enumerable.Range(0, Math.Max(0, m_Count)).Select(_ => SceneObject.Copy(m_BoomObject, Transform))];
        var way = new Vector3(MathF.Cos(m_Direction), 0f, MathF.Sin(m_Direction));
        var far = 0f;
        foreach (var boom in m_objArray)
        {
            // Distances add up: with steps of 1 to 5, the third explosion lies 3 to 15 away.
            far += Dice.Range(m_DistanceMin, m_DistanceMax);
            if (boom == null) continue;
            boom.Transform.LocalRotation = m_BoomObject.Transform.LocalRotation;
            boom.Transform.LocalPosition = way * far;
            boom.Active = false;
        }
    }

    public override void OnFrame()
    {
        if (m_curIndex >= m_objArray.Length) return;
        // The timer starts at 0, so the first explosion goes off in the first frame.
        m_timer -= Clock.Delta;
        if (m_timer > 0f) return;
        m_timer = Dice.Range(m_DelayMin, m_DelayMax);
        if (m_objArray[m_curIndex++].Lives(out var boom)) boom.Active = true;
    }
}

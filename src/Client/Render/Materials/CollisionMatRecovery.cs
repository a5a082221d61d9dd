using Engine;
using static EngineEffectsInterface;

/// <summary>Passes the time of a hit to an object's materials. Removes itself when the hit is no longer visible.</summary>
public class CollisionMatRecovery : Component
{
    public float RecoverTime = -1f;
    float startTime;
    Material[] m_SharedMats = [], m_Mats = [];
    bool m_bAlreadyMatInstance, m_bFirstTimeSet = true;
    Renderer? painted;

    public override void OnWake()
    {
        if (!Get<Renderer>().Lives(out var renderer)) return;
        painted = renderer;
        m_SharedMats = renderer.SharedMaterials;
        m_Mats = renderer.OwnMaterials;
        m_bAlreadyMatInstance = ReferenceEquals(m_SharedMats, m_Mats);
        foreach (var material in m_Mats)
        {
            if (!material.Has(ShaderPropertyID_CollidTime1)) continue;
            material.Set(ShaderPropertyID_CollidTime1, startTime);
            if (material.Has(ShaderPropertyID_ColliInfo)) RecoverTime = MathF.Max(RecoverTime, material.GetVector(ShaderPropertyID_ColliInfo).w);
        }
    }

    /// <param name="time">The time of the hit, in seconds since the scene was loaded.</param>
    public void SetStartTime(float time)
    {
        startTime = time;
        foreach (var material in m_Mats)
        {
            if (!m_bFirstTimeSet) material.Set(ShaderPropertyID_CollidTime2, material.GetFloat(ShaderPropertyID_CollidTime1));
            material.Set(ShaderPropertyID_CollidTime1, time);
        }
        m_bFirstTimeSet = false;
    }

    public override void OnFrame()
    {
        if (Clock.SinceSceneLoad - startTime > RecoverTime) Destroy(this);
    }

    public override void OnDestroyed()
    {
        if (m_bAlreadyMatInstance) return;
        foreach (var material in m_Mats) Destroy(material);
        if (painted != null) painted.SharedMaterials = m_SharedMats;
    }
}

/// <summary>The settings that were used to split a collider into convex parts.</summary>
public class ConcaveCollider : Component
{
    public int MaxHullVertices = 64;
    public string mResGroupName = "_collider_ms";
    public bool mClearSceneCollider;
}

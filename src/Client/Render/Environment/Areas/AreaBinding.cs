using Engine;

namespace AreaTOD;

/// <summary>
/// The colour and fog of an area. The object also has an <see cref="AreaShape"/>, and an <see cref="AreaTOD"/> if the area has its own weather.
/// </summary>
public class AreaBinding : Component
{
    public Colour blendColor = Colour.Black, fogColor = Colour.White;
    public float fogDensity = 1f, fogStart = 20f, fogEnd = 100f;
    AreaTOD? m_AreaTOD;
    AreaShape? m_Area;

    public AreaShape? Area => m_Area;
    public AreaTOD? AreaTODEffect => m_AreaTOD;
    public float GradientDistance => m_Area != null ? m_Area.GradientDistance : 0f;
    public Colour BlendColor => m_AreaTOD != null ? blendColor * m_AreaTOD.GetCurrentColor() : blendColor;

    public override void OnWake() => (m_Area, m_AreaTOD) = (Get<AreaShape>(), Get<AreaTOD>());

    public void SetEffectWeight(float weight)
    {
        if (m_AreaTOD != null) m_AreaTOD.SetEffectWeight(weight);
    }

    public bool IsEffectMoveWithCamera() => m_AreaTOD != null && m_AreaTOD.EffectMoveWithCamera;
    public Vector3 GetEffectCameraOffset() => m_AreaTOD != null ? m_AreaTOD.EffectCameraOffset : Vector3.Zero;

    public void EffectAudioSwitch(bool isPlay)
    {
        if (m_AreaTOD != null) m_AreaTOD.EffectAudioSwitch(isPlay);
    }

    /// <summary>Called every frame with the area's blend weight.</summary>
    public virtual void CustomFunc(float weight) { }
}

/// <summary>An area that also adds fog to the sky.</summary>
public class AreaBindingSkyFog : AreaBinding
{
    public SceneObject? CustomFogObj;
    public float FinalFogTarget = 1f;
    public Material? skyFogMat;
    float m_fLastWeight = -1f;

    public override void OnWake()
    {
        if (skyFogMat == null && CustomFogObj != null && CustomFogObj.Get<MeshRenderer>().Lives(out var veil)) skyFogMat = veil.SharedMaterial;
        if (skyFogMat == null) CustomFogObj = null;
        base.OnWake();
    }

    public override void CustomFunc(float weight)
    {
        if (weight == 0f || weight == m_fLastWeight) return;
        m_fLastWeight = weight;
        if (CustomFogObj == null || skyFogMat == null) return;
        skyFogMat.Set("_FogColor", fogColor);
        skyFogMat.Set("_FogFactor", FinalFogTarget * weight);
    }
}

using Engine;

/// <summary>Takes the colours out of the picture: for the fallen, and while a scene loads.</summary>
public class AmplifyColorGreyScene : ImageEffect
{
    static readonly int saturation = Shader.PropertyId("_Saturation");

    /// <summary>1 for a picture without any colour.</summary>
    public float BlendAmount;

    Material? m_Material;

    public override void OnWake()
    {
        if (Shader.Find("Hidden/ColorConfig").Lives(out var shader)) m_Material = new Material(shader);
    }

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (m_Material != null) m_Material.Set(saturation, Maths.Clamp01(1f - BlendAmount));
        Draw.Copy(source, target, m_Material);
    }

    public override void OnDestroyed()
    {
        if (m_Material != null) Destroy(m_Material);
    }
}

public class WaterWaveEffect : Component
{
    public Vector4 waveFactor;
    public float waveExtendSpeed;
}

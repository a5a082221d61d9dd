using Engine;

/// <summary>Works on the finished picture of its camera, through a shader of its own.</summary>
public abstract class EEImageEffectBase : ImageEffect
{
    public Shader? shader;
    Material? m_Material;

    protected bool IsSupported => shader != null && shader.Supported;

    /// <summary>Made at the first use, and again after the effect was off.</summary>
    protected Material? material
    {
        get
        {
            if (m_Material == null && IsSupported) m_Material = new Material(shader);
            return m_Material;
        }
    }

    public override void OnStart()
    {
        if (!IsSupported) Enabled = false;
    }

    public override void OnDisabled()
    {
        if (m_Material != null) DestroyNow(m_Material);
        m_Material = null;
    }

    /// <summary>Through all passes, or as it is without a material.</summary>
    public override void OnImage(RenderTexture source, RenderTexture target) => Draw.Copy(source, target, material);
}

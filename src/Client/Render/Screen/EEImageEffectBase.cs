using Engine;

/// <summary>An effect that processes its camera's image with a shader.</summary>
public abstract class EEImageEffectBase : ImageEffect
{
    public Shader? shader;
    Material? m_Material;

    protected bool IsSupported => shader != null && shader.Supported;

    /// <summary>Created on first use. Disabling the effect destroys it.</summary>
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

    /// <summary>Applies all passes of the material, or copies the image if there is none.</summary>
    public override void OnImage(RenderTexture source, RenderTexture target) => Draw.Copy(source, target, material);
}

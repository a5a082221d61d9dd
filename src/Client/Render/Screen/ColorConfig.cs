using Engine;

/// <summary>Changes the brightness, contrast and saturation of the image.</summary>
public class ColorConfig : ImageEffect
{
    static readonly int bright = Shader.PropertyId("_Brightness"), colourful = Shader.PropertyId("_Saturation"), hard = Shader.PropertyId("_Contrast");

    public float brightness = 1f, contrast = 1f, saturation = 1f;
    Material? m_Material;

    protected override bool IsNeutral => (brightness, contrast, saturation) == (1f, 1f, 1f);

    public override void OnWake()
    {
        if (Shader.Find("Hidden/ColorConfig").Lives(out var shader) && shader.Supported) m_Material = new Material(shader);
    }

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (m_Material != null)
        {
            m_Material.Set(bright, brightness);
            m_Material.Set(colourful, saturation);
            m_Material.Set(hard, contrast);
        }
        Draw.Copy(source, target, m_Material);
    }

    public override void OnDestroyed()
    {
        if (m_Material != null) Destroy(m_Material);
    }
}

/// <summary>Turns the image grey while the player is dead or a scene is loading.</summary>
public class AmplifyColorGreyScene : ColorConfig
{
    /// <summary>The strength of the effect, from 0 for the original colours to 1 for greyscale.</summary>
    public float BlendAmount;

    protected override bool IsNeutral => BlendAmount <= 0f && (brightness, contrast) == (1f, 1f);

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        saturation = Maths.Clamp01(1f - BlendAmount);
        base.OnImage(source, target);
    }
}

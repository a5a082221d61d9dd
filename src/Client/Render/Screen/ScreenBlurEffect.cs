using Engine;

public class ScreenBlurEffect : EEImageEffectBase
{
    static readonly int offsets = Shader.PropertyId("_Offsets"), blurTex = Shader.PropertyId("_BlurTex"), factor = Shader.PropertyId("_BlurFactor");

    public float blurFactor = 1f, samplerScale = 1f;
    public int downSample = 3;

    protected override bool IsNeutral => blurFactor <= 0f;

    public override void OnWake() => shader = Shader.Find("Shaders/ImageEffect/ScreenBlurEffect");

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (IsNeutral || !material.Lives(out var blur))
        {
            Draw.Copy(source, target);
            return;
        }
        RenderTexture first = RenderTexture.Rent(source.Width >> downSample, source.Height >> downSample), second = RenderTexture.Rent(first.Width, first.Height);
        Draw.Copy(source, first, blur, 0);
        blur.Set(offsets, new Vector4(0f, samplerScale, 0f, 0f));
        Draw.Copy(first, second, blur, 1);
        blur.Set(offsets, new Vector4(samplerScale, 0f, 0f, 0f));
        Draw.Copy(second, first, blur, 1);
        blur.Set(blurTex, first);
        blur.Set(factor, blurFactor);
        Draw.Copy(source, target, blur, 2);
        first.Return();
        second.Return();
    }
}

/// <summary>Blurs the image outwards from the centre, more strongly towards the edges.</summary>
public class RadialBlurEffect : EEImageEffectBase
{
    static readonly int factor = Shader.PropertyId("_BlurFactor");

    public Vector4 blurFactor = new(0.2f, -0.3f, 0f, 0f);

    public override void OnWake() => shader = Shader.Find("Shaders/ImageEffect/RadialBlurEffect");

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (material.Lives(out var blur)) blur.Set(factor, blurFactor);
        base.OnImage(source, target);
    }
}

/// <summary>A circular wave that spreads over the screen when the effect is enabled.</summary>
public class WaterWaveEffect : EEImageEffectBase
{
    static readonly int factor = Shader.PropertyId("_WaveFactor"), place = Shader.PropertyId("_WaveExtendPos");

    public Vector4 waveFactor = new(65f, -20f, 0.2f, 1f);
    public float waveExtendSpeed = 0.3f;
    float waveExtendStart;

    public override void OnWake() => shader = Shader.Find("Shaders/ImageEffect/WaterWaveEffect");
    public override void OnEnabled() => waveExtendStart = Clock.Now;

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (material.Lives(out var wave))
        {
            wave.Set(factor, waveFactor);
            wave.Set(place, (Clock.Now - waveExtendStart) * waveExtendSpeed);
        }
        base.OnImage(source, target);
    }
}

/// <summary>Makes the whole image opaque.</summary>
public class AlphaOne : EEImageEffectBase
{
    public override void OnWake() => shader = Shader.Find("AlphaOne");
}

/*
 * Adds a glow that depends on the average brightness of the image. OnImage makes a smaller copy,
 * reduces that to one average pixel, filters the copy with pass 0, blurs it in two directions with
 * pass 1 and combines it with the source in pass 2. Two rented textures take turns as input and
 * output, so the order of the draws matters. As in the other bloom effect, OnWake sets the shader
 * for the base class and the quality settings switch the component.
 */
using Engine;

/// <summary>A bloom effect that is stronger in dark images.</summary>
public class HDREffect : EEImageEffectBase, EngineEffect
{
    const float MinGlow = 0.1f;
    const int AverageFrom = 128;

    static readonly int averageTex = Shader.PropertyId("_AverageTex"), offsets = Shader.PropertyId("_offsets"), blurTex = Shader.PropertyId("_BlurTex"),
        colour = Shader.PropertyId("_bloomColor"), strength = Shader.PropertyId("_bloomFactor"), darkness = Shader.PropertyId("_darkFactor");

    public int downSample = 1, samplerScale = 1, averagePassCount = 5;
    public Colour bloomColor = new(0.64f, 0.64f, 0.64f, 1f);
    public float bloomFactor = 0.9f, darkFactor = 0.2f;

    public override void OnWake()
    {
        shader = Shader.Find("Custom/HDREffect");
        EngineEffectsInterface.RegisiterEngineEffect(this);
    }

    public override void OnDestroyed() => EngineEffectsInterface.UnRegisiterEngineEffect(this);
    public void SetQualityLevel(QualityLevel level) => Enabled = EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.HDREffectEnable) > 0;

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        // A factor of 0.1 or less counts as no glow. The component then disables itself after
        // copying the image, and stays off until something enables it again, such as
        // SetQualityLevel.
        if (!material.Lives(out var glow) || bloomFactor <= MinGlow)
        {
            Draw.Copy(source, target);
            Enabled = false;
            return;
        }
        // The value is a number of halvings: 1 turns 1920 by 1080 into 960 by 540, and 2 into 480
        // by 270.
        int width = source.Width >> downSample, height = source.Height >> downSample;
        RenderTexture first = RenderTexture.Rent(width, height), second = RenderTexture.Rent(width, height);
        Draw.Copy(source, first);
        var average = Average(first);
        glow.Set(averageTex, average);
        Draw.Copy(first, second, glow, 0);
        // First the vertical blur from second to first, then the horizontal one back, so the
        // finished glow is in second.
        glow.Set(offsets, new Vector4(0f, samplerScale, 0f, 0f));
        Draw.Copy(second, first, glow, 1);
        glow.Set(offsets, new Vector4(samplerScale, 0f, 0f, 0f));
        Draw.Copy(first, second, glow, 1);
        glow.Set(blurTex, second);
        glow.Set(colour, bloomColor);
        glow.Set(strength, bloomFactor);
        glow.Set(darkness, darkFactor);
        Draw.Copy(source, target, glow, 2);
        // The material reads these textures in the last draw, so they can only be returned after
        // it.
        average.Return();
        first.Return();
        second.Return();
    }

    /// <summary>Scales the image down to a single pixel, which has the average colour of the image.</summary>
    RenderTexture Average(RenderTexture picture)
    {
        // Smaller leaves the picture rented, because it belongs to the caller, who also has to
        // return the result of this method.
        var current = Smaller(picture, AverageFrom);
        // Each round takes two steps. With 5, the sizes are 32 and 16, then 8 and 4, then 2 and 1.
        for (var size = averagePassCount; size > 0; size -= 2)
        {
            var half = Replace(current, 1 << size);
            current = Replace(half, 1 << size - 1);
        }
        // An even count stops at 2, for example 4 with 16, 8, 4 and 2, and a count of 0 leaves
        // 128, so a last step to 1 is needed.
        return current.Width > 1 ? Replace(current, 1) : current;

        static RenderTexture Smaller(Texture from, int size)
        {
            var to = RenderTexture.Rent(size, size);
            Draw.Copy(from, to);
            return to;
        }

        // Takes over the texture it is given and returns it once it has been copied; it must not
        // be used afterwards.
        static RenderTexture Replace(RenderTexture from, int size)
        {
            var to = Smaller(from, size);
            from.Return();
            return to;
        }
    }
}

/*
 * Makes a small blurred copy of the camera image and blends it over the original. OnWake sets the
 * shader, from which the base class creates the material on first use. OnImage shrinks the image
 * with pass 1, blurs it in pairs of passes and combines both with pass 0. The quality settings
 * switch the effect on and off.
 */
using Engine;

/// <summary>A simple bloom effect for models in windows.</summary>
public class CustomBloomEffect : EEImageEffectBase, EngineEffect
{
    public enum Resolution { Low = 0, High = 1 }
    public enum BlurType { Standard = 0, Sgx = 1 }

    static readonly int propertyParamter = Shader.PropertyId("_Parameter"), propertyBloom = Shader.PropertyId("_Bloom");

    public float threshhold = 0.25f, intensity = 0.75f, blurSize = 1f;
    public Resolution resolution = Resolution.Low;
    public int blurIterations = 1;
    public BlurType blurType = BlurType.Standard;

    public override void OnWake()
    {
        // This must happen before OnStart, where the base class disables an effect without a
        // supported shader.
        shader = Shader.Find("Shaders/ImageEffect/MobileBloom");
        EngineEffectsInterface.RegisiterEngineEffect(this);
    }

    public override void OnDestroyed() => EngineEffectsInterface.UnRegisiterEngineEffect(this);
    /// <summary>
    /// The level itself is not used; the setting is read anew on each call.
    /// </summary>
    public void SetQualityLevel(QualityLevel level) => Enabled = EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ScreenBloomEnable) > 0;

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (!material.Lives(out var glow))
        {
            Draw.Copy(source, target);
            return;
        }
        var isHigh = resolution == Resolution.High;
        // An image of 1920 by 1080 is blurred at 480 by 270 in Low and at 960 by 540 in High.
        int share = isHigh ? 2 : 4, width = source.Width / share, height = source.Height / share;
        // Pixels are twice as large in Low as in High, so half the size gives the same spread on
        // the screen.
        var size = blurSize * (isHigh ? 1f : 0.5f);
        source.Filter = TextureFilter.Bilinear;
        SetSize(0);
        var current = Through(source, 1);
        for (var i = 0; i < blurIterations; i++)
        {
            // Each round blurs wider: with the default values the size is 0.5, then 1.5, then 2.5.
            SetSize(i);
            foreach (var pass in (ReadOnlySpan<int>)(blurType == BlurType.Standard ? [2, 3] : [4, 5]))
            {
                var next = Through(current, pass);
                // The input is returned as soon as it has been drawn, so at most two rented
                // textures are held at a time.
                current.Return();
                current = next;
            }
        }
        glow.Set(propertyBloom, current);
        Draw.Copy(source, target, glow, 0);
        current.Return();

        void SetSize(int more) => glow.Set(propertyParamter, new Vector4(size + more, 0f, threshhold, intensity));

        RenderTexture Through(RenderTexture from, int pass)
        {
            var to = RenderTexture.Rent(width, height);
            to.Filter = TextureFilter.Bilinear;
            Draw.Copy(from, to, glow, pass);
            return to;
        }
    }
}

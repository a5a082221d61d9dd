using Engine;

/// <summary>The photo mode filters, which are selected by name. Each filter's component is only added while the filter is in use.</summary>
public class ImageFilterEffect : Component
{
    const string Lomo = "LOMO", Warm = "WarmToned", Cold = "ColdToned", Depth = "DepthOfField", Glow = "HDREffect";

    ColorConfig? effectLomoConfig;
    ColourGrading? effectAmplifyColor;
    DepthOfFiled? effectDepthOfField;
    HDREffect? effectHDR;
    bool needDestroyHDR, oriHDREnable;
    Vector4 oriHDRParam;

    // These fields are only used to test filters.
    public string effectName = "";
    public Vector4 param1, param2;

    public void OpenEffect(string name)
    {
        switch (name)
        {
            case Lomo when effectLomoConfig == null: effectLomoConfig = Object.Add<ColorConfig>(); break;
            case Warm or Cold:
                if (effectAmplifyColor == null) effectAmplifyColor = Object.Add<ColourGrading>();
                effectAmplifyColor.LutBlendTexture = BuiltIn.Load<Texture>(name == Warm ? "Samples/RedDawn" : "Samples/BlueHue");
                effectAmplifyColor.BlendAmount = 1f;
                break;
            case Depth when effectDepthOfField == null: effectDepthOfField = Object.Add<DepthOfFiled>(); break;
            case Glow when effectHDR == null: TakeGlow(); break;
        }
    }

    void TakeGlow()
    {
        if (Get<HDREffect>().Lives(out var present))
        {
            (effectHDR, oriHDREnable) = (present, present.Enabled);
            (oriHDRParam.x, oriHDRParam.y) = (present.bloomFactor, present.darkFactor);
            present.Enabled = true;
            return;
        }
        needDestroyHDR = true;
        effectHDR = Object.Add<HDREffect>();
    }

    public void CloseEffect(string name)
    {
        switch (name)
        {
            case Lomo: End(ref effectLomoConfig); break;
            case Warm or Cold: End(ref effectAmplifyColor); break;
            case Depth: End(ref effectDepthOfField); break;
            case Glow:
                if (needDestroyHDR)
                {
                    End(ref effectHDR);
                }
                else if (effectHDR != null)
                {
                    (effectHDR.bloomFactor, effectHDR.darkFactor, effectHDR.Enabled) = (oriHDRParam.x, oriHDRParam.y, oriHDREnable);
                    effectHDR = null;
                }
                break;
        }
    }

    static void End<T>(ref T? effect) where T : Component
    {
        if (effect != null) Destroy(effect);
        effect = null;
    }

    public void SetEffectParameter(string name, string paramName, float x, float y, float z, float w)
    {
        switch (name)
        {
            case Lomo when effectLomoConfig != null: (effectLomoConfig.brightness, effectLomoConfig.contrast, effectLomoConfig.saturation) = (x, y, z); break;
            case Warm or Cold when effectAmplifyColor != null: effectAmplifyColor.BlendAmount = x; break;
            case Depth when effectDepthOfField != null:
                (effectDepthOfField.focalDistance, effectDepthOfField.nearBlurScale, effectDepthOfField.farBlurScale) = (x, y, z);
                break;
            case Glow when effectHDR != null: (effectHDR.bloomFactor, effectHDR.darkFactor) = (x, y); break;
        }
    }

    public void GetEffectParameter(string name, string paramName, out float x, out float y, out float z, out float w)
    {
        w = 0f;
        (x, y, z) = name switch
        {
            Lomo when effectLomoConfig != null => (effectLomoConfig.brightness, effectLomoConfig.contrast, effectLomoConfig.saturation),
            Warm or Cold when effectAmplifyColor != null => (effectAmplifyColor.BlendAmount, 0f, 0f),
            Depth when effectDepthOfField != null => (effectDepthOfField.focalDistance, effectDepthOfField.nearBlurScale, effectDepthOfField.farBlurScale),
            Glow when effectHDR != null => (effectHDR.bloomFactor, effectHDR.darkFactor, 0f),
            _ => (0f, 0f, 0f),
        };
    }

    public void EnableEffect() => OpenEffect(effectName);
    public void SetParam() => SetEffectParameter(effectName, "", param2.x, param2.y, param2.z, param2.w);

    public void GetParam()
    {
        GetEffectParameter(effectName, "", out param1.x, out param1.y, out param1.z, out param1.w);
        DebugLogger.Log($"{effectName} : {param1}");
    }
}

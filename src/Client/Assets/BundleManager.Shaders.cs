/*
 * Fills CommonShaders from two bundles, models first and then effects, and passes some contents of
 * the model bundle to MaterialEffectController. CommonShadersLoaded is a coroutine that must run
 * to its end before the list is complete. Its state field moves from None through Asking to
 * Finished, and Forget sets it back to None so that the next request loads again.
 */
using System.Collections;
using Engine;

public static partial class BundleManager
{
    public enum BundleLoadState { None = 1, Asking = 2, Finished = 3 }

    static BundleLoadState m_bLoadModelCommonShader = BundleLoadState.None;

    /// <summary>The shaders of all models and effects. They stay loaded until the process ends.</summary>
    public static readonly List<Shader> CommonShaders = [];

    /// <summary>Loads the shared shaders at the first request. Other requests wait until they are loaded.</summary>
    static IEnumerator CommonShadersLoaded()
    {
        while (m_bLoadModelCommonShader == BundleLoadState.Asking) yield return Wait.Frame;
        if (m_bLoadModelCommonShader == BundleLoadState.Finished) yield break;
        // Set before the first bundle is awaited, so a request that arrives meanwhile stays in the
        // loop above and does not add the same shaders twice.
        m_bLoadModelCommonShader = BundleLoadState.Asking;

        var models = Bundle.OpenAsync(GetLoadFromFileUrl(PathModelPrefab, "model_shader_common", m_bundleExt));
        yield return models;
        if (models.Bundle != null) TakeModelShaders(models.Bundle);
        else DebugLogger.LogError("can not find model shader");

        var effects = Bundle.OpenAsync(GetLoadFromFileUrl(PathEffectPrefab, "effect_shader_common", m_bundleExt));
        yield return effects;
        if (effects.Bundle != null) CommonShaders.AddRange(effects.Bundle.ReadAll<Shader>());
        else DebugLogger.LogError("can not find effect shader");
        // Reached even if a bundle was missing, because requests waiting on Asking would otherwise
        // never end.
        m_bLoadModelCommonShader = BundleLoadState.Finished;
    }

    static void TakeModelShaders(Bundle bundle)
    {
        var shaders = bundle.ReadAll<Shader>();
        CommonShaders.AddRange(shaders);
        TakeOnce(ref MaterialEffectController.ShaderTransparent_2, "Custom/ShaderForPlayerXAlpha_2");
        TakeOnce(ref MaterialEffectController.ShaderTransparent_s, "Custom/ShaderForPlayerXAlpha_S");
        TakeOnce(ref MaterialEffectController.ShaderGoldSculpture, "Custom/ShaderForPlayer_GoldSculpture");
        MaterialEffectController.dissolveMap = bundle.Read<Texture>("DissolveMap");
        MaterialEffectController.iceMap = bundle.Read<Texture>("Ice");
        MaterialEffectController.ClothMaskDefaultMap = bundle.Read<Texture>("ClothMaskDefault");
        MaterialEffectController.CubeGoldReflection = bundle.Read<CubeMap>("GoldReflectionSky01");

        void TakeOnce(ref Shader? place, string name)
        {
            // A field that is already set keeps its shader, and a name that is not found leaves it
            // null.
            if (place == null) place = Array.Find(shaders, s => s.Name == name);
        }
    }
}

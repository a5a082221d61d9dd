/*
 * Prepares a scene's environment when it opens, drives it on each UpdateLogic call and discards it
 * on closing. OpenNewScene looks up objects by tag or name and applies the current settings to
 * them. UpdateLogic then runs the registered effects, the characters' positions and the
 * lightning's colour grading, and last sets the static flags that tell the area and transparency
 * code whether to calculate or apply. Components that OpenNewScene reads, such as the
 * AreaTODManager, must be registered before it is called.
 */
using AreaTOD;
using Engine;
using static SingleEffectQualityConf;

// Opens, updates and closes the environment of a scene.
public static partial class EngineEffectsInterface
{
    const string SmallObjectTag = "MiscObjSmall", EffectRootName = "texiao", MainLightName = "mainlight";
    const float DefaultShadowIntensity = 0.7f;
    const float VisibleBlend = 0.0001f;

    // At a reduced rate, the environment is calculated in one frame and applied in the next.
    static bool m_bReduceUpdateRate = true, m_updateOneFrame = true;

    public static Light? m_SceneMainLight { get; private set; }

    public static void OpenNewScene()
    {
        // Appends to what is already there, so small objects collected earlier in the same scene
        // stay under control.
        scene.m_MiscObjects = [.. scene.m_MiscObjects, .. SceneObject.FindAllTagged(SmallObjectTag)];
        scene.m_SceneEffectRootObject = SceneObject.Find(EffectRootName);
        if (GetSingleEffectQualityConf(SceneSmallObjDisable) is 0 or 1)
        {
            ShowSmallObjectInScene(false);
            UIManager.SetCommonEffectState(false);
        }
        SetSceneEffectActiveByConf();
        _ = SimpleShadowObject;
        SetShadowIntensity(scene.m_AreaTODManager.Lives(out var areas) ? areas.MaxShadowIntensity : DefaultShadowIntensity);
        if (SceneObject.Find(MainLightName).Lives(out var sun)) m_SceneMainLight = sun.Get<Light>();
        // The check for an existing HDREffect keeps a camera that stays across scenes from getting
        // a second one.
        if (GameManager.gameManager != null && GameManager.gameManager.RunningScene > 0 && Camera.Main.Lives(out var camera) && camera.Get<HDREffect>() == null)
            camera.Object.Add<HDREffect>();
    }

    public static void UpdateLogic()
    {
        // Holding the reference lets both loops finish on the old lists if an effect calls
        // CloseScene during its update.
        var components = scene;
        // An index is used because an effect may register another one while it runs, which would
        // make a foreach throw. The new one is reached in the same pass.
        for (var i = 0; i < components.m_UpdateEffects.Count; i++)
            if (EngineObject.Alive(components.m_UpdateEffects[i])) components.m_UpdateEffects[i].UpdateLogic();
        foreach (var character in components.m_VegeCollisionObjTransPos) character.UpdatePos();
        UpdateColorGradingEffect();
        UpdateEngineEffect();
    }

    /// <summary>Discards all components of the scene.</summary>
    public static void CloseScene() => scene = new SceneComponents();

    public static void ShowSmallObjectInScene(bool show)
    {
        foreach (var thing in scene.m_MiscObjects)
            if (thing != null) thing.SetActive(show);
    }

    public static void SetSceneEffectActiveByConf()
    {
        if (scene.m_SceneEffectRootObject.Lives(out var root))
            root.SetActive(GetSingleEffectQualityConf(SceneSmallObjDisable) >= ShowSmallObjects && !PlayerPreferenceData.HideSceneEffect);
    }

    /// <summary>
    /// The strongest flash counts, not the sum: factors of 0.3 and 0.8 give 0.8. Without lightning
    /// the result is 0.
    /// </summary>
    public static float GetLightningBrightnessFactor()
    {
        var brightest = 0f;
        foreach (var lightning in scene.m_LightningEffects)
            if (lightning != null) brightest = Math.Max(brightest, lightning.GetLightningBrightnessFactor());
        return brightest;
    }

    static void UpdateColorGradingEffect()
    {
        if (!m_ColorGradingEffect.Lives(out var effect)) return;
        var blend = 0f;
        foreach (var lightning in scene.m_LightningEffects)
            if (lightning != null) blend = Math.Max(blend, lightning.GetPostEffectFactor());
        effect.BlendAmount = blend;
        // The effect is switched off when no flash is visible, and on again only if the level
        // allows it. With ScreenColorEnable at 0 a visible blend leaves Enabled unchanged.
        if (blend <= VisibleBlend) effect.Enabled = false;
        else if (GetSingleEffectQualityConf(ScreenColorEnable) >= 1) effect.Enabled = true;
    }

    public static void ReduceEngineEffectUpdateRate(bool reduce)
    {
        m_bReduceUpdateRate = reduce;
        // Restarts the cycle with a calculating frame, so that nothing is applied before it has
        // been calculated at the new rate.
        m_updateOneFrame = true;
        SetUpdateAll();
    }

    static void UpdateEngineEffect()
    {
        if (!m_bReduceUpdateRate)
        {
            SetUpdateAll();
            return;
        }
        // At the reduced rate the calls alternate: calculate, apply, calculate, apply.
        if (m_updateOneFrame) SetUpdateOneFrame();
        else SetUpdateOtherFrame();
        m_updateOneFrame = !m_updateOneFrame;
    }

    static void SetUpdateAll() => SetUpdate(calculate: true, apply: true);
    static void SetUpdateOneFrame() => SetUpdate(calculate: true, apply: false);
    static void SetUpdateOtherFrame() => SetUpdate(calculate: false, apply: true);

    static void SetUpdate(bool calculate, bool apply)
    {
        // The transparency classes have no apply step, so at the reduced rate they are flagged
        // only on calculating frames.
        OccTransparent.m_bNeedUpdate = AutoTransparent.m_bNeedUpdate = AreaTODManager.m_bNeedUpdateCalculate = calculate;
        AreaTODManager.m_bNeedUpdateApply = apply;
    }
}

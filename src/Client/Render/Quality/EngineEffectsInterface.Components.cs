/*
 * Keeps the registry of scene components that depend on the graphics quality, and passes
 * scene-wide events on to them. A component registers, is stored in the current SceneComponents
 * and, where a setting concerns it, is adjusted at once. SetQualityLevelRunTimeData later walks
 * the same lists when the level changes. CloseScene drops the per-scene lists together by
 * replacing the SceneComponents object, while UI effects, listeners and the colour grading sit in
 * separate static fields that survive it until they are unregistered, replaced or cleared by
 * Forget.
 */
using AreaTOD;
using Engine;
using VegetationCollision;
using static SingleEffectQualityConf;

// The components of the scene. Each one is adjusted to the current quality level when it registers.
public static partial class EngineEffectsInterface
{
    public delegate void NotifySceneMaterialCollected();

    /// <summary>The components that are discarded with the scene.</summary>
    sealed class SceneComponents
    {
        /// <summary>
        /// The single references hold one component each: a later registration replaces the earlier
        /// one. They are read through Lives, because the object may have been destroyed while it is
        /// still referenced here.
        /// </summary>
        public AreaTODManager? m_AreaTODManager;
        public DLSSystem? m_DLSSystem;
        public TerrainEffectControl? m_TerrainEffectContorl;
        public SceneObject? m_SceneEffectRootObject;
        public Transform? m_MainPlayerTrans;
        public readonly List<VegeCollisionTriggerBatched> m_VegeCollisionTriggers = [];
        public readonly List<WaterArea> m_WaterAreas = [];
        public readonly List<AreaSound> m_AreaSounds = [];
        public readonly List<AreaEffect> m_AreaEffects = [];
        public readonly List<LightningEffect> m_LightningEffects = [];
        public readonly List<ETA_DirectionalLight> m_ETA_DirectionalLight = [];
        public readonly List<ClothInterface> m_ClothInstances = [];
        public readonly List<EngineEffect> m_EngineEffects = [];
        public readonly List<UpdateEffect> m_UpdateEffects = [];
        public readonly List<MaterialEffectController> m_MaterialEffectControllers = [];
        public readonly HashSet<MaterialEffectController> m_HangEffectPlayers = [];
        /// <summary>
        /// The characters in the scene. UpdateLogic refreshes their positions, and
        /// RegisterWaterArea hands them to water that appears later.
        /// </summary>
        public readonly List<ObjTransPos> m_VegeCollisionObjTransPos = [];
        /// <summary>
        /// Not readonly, unlike the lists, because OpenNewScene replaces it with a longer array.
        /// </summary>
        public SceneObject[] m_MiscObjects = [];
    }

    static SceneComponents scene = new();

    // These are kept when the scene changes, because they belong to windows and cameras.
    static readonly List<SceneObject> m_UIEffectObjects = [];
    static readonly List<NotifySceneMaterialCollected> m_Listeners = [];
    static ColourGrading? m_ColorGradingEffect;

    /// <summary>
    /// The effect gets the current level before it joins the list, and later levels through the
    /// list. Dead or already registered effects are ignored, so a repeated call does not set the
    /// level again.
    /// </summary>
    public static void RegisiterEngineEffect(EngineEffect? effect)
    {
        if (!EngineObject.Alive(effect) || scene.m_EngineEffects.Contains(effect!)) return;
        effect!.SetQualityLevel(GetQualityLevel());
        scene.m_EngineEffects.Add(effect);
    }

    /// <summary>
    /// After CloseScene this searches the new scene's list, so an effect of the old scene that
    /// unregisters late finds nothing and changes nothing.
    /// </summary>
    public static void UnRegisiterEngineEffect(EngineEffect effect) => scene.m_EngineEffects.Remove(effect);

    public static void RegisiterUpdateEffect(UpdateEffect? effect)
    {
        // The duplicate check matters here: an effect listed twice would be updated twice in one
        // UpdateLogic call.
        if (EngineObject.Alive(effect) && !scene.m_UpdateEffects.Contains(effect!)) scene.m_UpdateEffects.Add(effect!);
    }

    public static void UnRegisiterUpdateEffect(UpdateEffect effect) => scene.m_UpdateEffects.Remove(effect);

    public static AreaTODManager? GetAreaTODManager() => scene.m_AreaTODManager;

    /// <summary>
    /// Null leaves the previous manager in place. Only the running state and the two enable flags
    /// are set here; ApplyTODEffect is left to AdjustEnvironment.
    /// </summary>
    public static void RegisterAreaTODManager(AreaTODManager? areas)
    {
        if (areas == null) return;
        scene.m_AreaTODManager = areas;
        Adjust(areas);
    }

    public static DLSSystem? GetDLSSystem() => scene.m_DLSSystem;

    public static void RegisterDLSSystem(DLSSystem? lightmaps)
    {
        if (lightmaps == null) return;
        scene.m_DLSSystem = lightmaps;
        Adjust(lightmaps);
    }

    public static void RegisterTerrainEffectControl(TerrainEffectControl? terrain)
    {
        if (terrain == null) return;
        scene.m_TerrainEffectContorl = terrain;
        // A value of 1 is enough here, but after a change to the quality level, at least 2 is required.
        terrain.SetWetTerrainEffectEnable(GetSingleEffectQualityConf(TerrainEffectEnable) > 0);
    }

    public static void RegisterVegetationCollisionTriggerBatched(VegeCollisionTriggerBatched? trigger)
    {
        // Add returns false for null, so Adjust is reached only with a real trigger.
        if (Add(scene.m_VegeCollisionTriggers, trigger)) Adjust(trigger!);
    }

    public static void RegisterWaterArea(WaterArea? area)
    {
        if (!Add(scene.m_WaterAreas, area)) return;
        // If the water appears because the quality level was raised, there may already be characters in it.
        foreach (var character in scene.m_VegeCollisionObjTransPos) area!.RegisterCharacter(character.trans);
        // Adjust comes last because it decides whether the area's object is active, after the
        // characters are already known to it.
        Adjust(area!);
    }

    public static void RegisterAreaEffect(AreaEffect? effect)
    {
        // The limit mirrors GlobalTODEnable, which needs a value above 1. With the defaults 1, 1,
        // 2, 2 the effect is disabled at VeryLow and Low; at the other levels Enabled stays as it
        // was.
        if (Add(scene.m_AreaEffects, effect) && GetSingleEffectQualityConf(TODSystemEnable) <= 1) effect!.Enabled = false;
    }

    public static void RegisterClothInstance(ClothInterface? cloth)
    {
        if (Add(scene.m_ClothInstances, cloth) && GetSingleEffectQualityConf(PhysicsClothEnable) == 0) cloth!.CloseCloth();
    }

    public static void UnRegisterClothInstance(ClothInterface cloth) => scene.m_ClothInstances.Remove(cloth);

    /// <summary>
    /// This list outlives the scene, so the owner has to unregister its effect. Add does not look
    /// for duplicates, and one unregistration removes one entry.
    /// </summary>
    public static void RegisterUIEffectObject(SceneObject? effect)
    {
        if (Add(m_UIEffectObjects, effect) && GetSingleEffectQualityConf(SceneSmallObjDisable) < ShowSmallObjects) effect!.SetActive(false);
    }

    public static void UnRegisterUIEffectObject(SceneObject effect) => m_UIEffectObjects.Remove(effect);

    public static void RegisterAreaSound(AreaSound? sound)
    {
        // This follows the player's sound preference, not the quality level, so
        // SetQualityLevelRunTimeData does not change it.
        if (Add(scene.m_AreaSounds, sound) && PlayerPreferenceData.CloseEffectSound) sound!.Object.SetActive(false);
    }

    public static void UnRegisterAreaSound(AreaSound sound) => scene.m_AreaSounds.Remove(sound);

    public static void RegisterLightningEffect(LightningEffect? lightning) => Add(scene.m_LightningEffects, lightning);
    public static void UnRegisterLightningEffect(LightningEffect lightning) => scene.m_LightningEffects.Remove(lightning);

    public static void RegisterETADirectionalLight(ETA_DirectionalLight? light) => Add(scene.m_ETA_DirectionalLight, light);

    /// <summary>Sets the colour grading that lightning uses.</summary>
    public static void InitColorGradingEffect(ColourGrading? effect)
    {
        // Null is stored too, and makes UpdateColorGradingEffect do nothing until another effect
        // is set.
        m_ColorGradingEffect = effect;
        if (effect != null && GetSingleEffectQualityConf(ScreenColorEnable) < 1) effect.Enabled = false;
    }

    public static void RegisterFinishedCollectingSceneMaterialListener(NotifySceneMaterialCollected listener) => m_Listeners.Add(listener);
    public static void UnRegisterFinishedCollectingSceneMaterialListener(NotifySceneMaterialCollected listener) => m_Listeners.Remove(listener);

    public static void OnNotifySceneMaterialCollected()
    {
        // The copy lets a listener unregister itself while it is being called. A listener removed
        // during the pass is still called in that pass.
        foreach (var listener in m_Listeners.ToArray()) listener();
    }

    /// <summary>
    /// The cast chooses the array overload; a plain null would fit Material and Material[] equally
    /// well and not compile.
    /// </summary>
    public static void RegisterMats(SceneObject thing) => RegisterMats(thing, (Material[]?)null);
    public static void RegisterMats(SceneObject thing, Material material) => RegisterMats(thing, [material]);

    public static void RegisterMats(SceneObject thing, Material[]? materials)
    {
        // Without a living manager the call is dropped, not queued, so the manager must register
        // before the objects do.
        if (scene.m_AreaTODManager.Lives(out var areas)) areas.RegisterSceneObject(thing, materials);
    }

    public static void UnRegisterMats(SceneObject thing)
    {
        if (scene.m_AreaTODManager.Lives(out var areas)) areas.UnRegisterSceneObject(thing);
    }

    public static void EngineEffectsAudioSwitch(bool isPlay)
    {
        if (scene.m_AreaTODManager.Lives(out var areas)) areas.TODAudioSwitch(isPlay);
        foreach (var sound in Living(scene.m_AreaSounds)) sound.AreaSoundAudioSwitch(isPlay);
    }

    /// <summary>
    /// The listener is not stored here, so a sound that registers later does not receive it from
    /// this method. The loop runs over the list itself, so SetTarget must not register or
    /// unregister area sounds, or the enumeration throws.
    /// </summary>
    public static void SetNewAudioListener(Transform? listener)
    {
        foreach (var sound in scene.m_AreaSounds)
            if (sound != null) sound.SetTarget(listener);
    }

    /// <summary>
    /// Appends without a duplicate check. The result tells the caller whether there is a component
    /// to adjust.
    /// </summary>
    static bool Add<T>(List<T> components, T? component) where T : EngineObject
    {
        if (component == null) return false;
        components.Add(component);
        return true;
    }
}

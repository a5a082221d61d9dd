using AreaTOD;
using Engine;
using VegetationCollision;
using static SingleEffectQualityConf;

// Applies a quality level to all components, or to one that has just registered.
public static partial class EngineEffectsInterface
{
    const int ShowSmallObjects = 2;

    /// <summary>Applies a quality level without saving it.</summary>
    public static void SetQualityLevelRunTimeData(QualityLevel level)
    {
        level = Valid((int)level);
        Now.m_CurrentLevel = level;
        DebugLogger.Log("EngineEffectInterface.SetQualityLevelRunTimeData() level = " + level);
        if (GameManager.gameManager != null && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.RemoveAllEffectFromPool(false);
        // ShaderLODLevel is ignored, because our shaders only have one level of detail.
        RenderSettings.SkinBones = GetSingleEffectQualityConf(BlendWeight) != 0 ? 2 : 1;
        m_bReduceUpdateRate = GetSingleEffectQualityConf(ReduceUpdateRate) == 0;
        ObjManager.Instance.maxCacheNum = GetSingleEffectQualityConf(NPCPoolMaxCacheNum);
        ObjManager.Instance.maxCacheType = GetSingleEffectQualityConf(NPCPoolMaxCacheType);
        BundleManager.AsyncLoadAsset = GetSingleEffectQualityConf(AsyncLoadAssetEnable) > 0;
        LoginUILogic.maxLoadRoleSceneCount = GetSingleEffectQualityConf(LoginRoleSceneLoadCount);
        AdjustEnvironment();
        AdjustSmallObjects(GetSingleEffectQualityConf(SceneSmallObjDisable) == ShowSmallObjects);
        SetSceneEffectActiveByConf();
        if (GetSingleEffectQualityConf(ScreenGrayEnable) == 0) MainCameraControl.EnableGreySceneEffect(false);
        OccTransparent.bRunFunction = AutoTransparent.bRunFunction = GetSingleEffectQualityConf(OccTransparentEnable) != 0;
        foreach (var effect in Living(scene.m_EngineEffects)) effect.SetQualityLevel(level);
        foreach (var controller in scene.m_MaterialEffectControllers) controller.SetQualityLevel(level);
        RenderSettings.Shadows = GetSingleEffectQualityConf(RealTimeShadow) != 0;
    }

    static void AdjustEnvironment()
    {
        foreach (var trigger in Living(scene.m_VegeCollisionTriggers)) Adjust(trigger);
        // This must come first, because the areas modify its light.
        if (scene.m_DLSSystem.Lives(out var lightmaps)) Adjust(lightmaps);
        if (scene.m_AreaTODManager.Lives(out var areas))
        {
            Adjust(areas);
            areas.ApplyTODEffect();
            if (!areas.GlobalTODEnable) areas.RecoverOriginalState();
            foreach (var effect in Living(scene.m_AreaEffects)) effect.Enabled = areas.GlobalTODEnable;
        }
        foreach (var area in Living(scene.m_WaterAreas)) Adjust(area);
        if (scene.m_TerrainEffectContorl.Lives(out var terrain))
        {
            terrain.Enabled = GetSingleEffectQualityConf(TerrainEffectEnable) > 0;
            terrain.SetWetTerrainEffectEnable(GetSingleEffectQualityConf(TerrainEffectEnable) > 1);
        }
        foreach (var cloth in Living(scene.m_ClothInstances))
        {
            if (GetSingleEffectQualityConf(PhysicsClothEnable) < 1) cloth.CloseCloth();
            else cloth.OpenCloth();
        }
    }

    static void AdjustSmallObjects(bool show)
    {
        ShowSmallObjectInScene(show);
        UIManager.SetCommonEffectState(show);
        foreach (var effect in Living(m_UIEffectObjects)) effect.SetActive(show);
    }

    /// <summary>Hides the grass, or shows it and chooses who can bend it: nobody, only the main player, or all characters.</summary>
    static void Adjust(VegeCollisionTriggerBatched trigger)
    {
        var value = GetSingleEffectQualityConf(SingleEffectQualityConf.VegetationCollision);
        trigger.Object.SetActive(value != 0);
        if (value == 0) return;
        trigger.CollisionEnable = value != 1;
        if (trigger.CollisionEnable) trigger.MainPlayerOnly = value == 2;
    }

    static void Adjust(AreaTODManager areas)
    {
        var value = GetSingleEffectQualityConf(TODSystemEnable);
        areas.SetRunning(value > 0);
        areas.AreaTODEnable = value > 0;
        areas.GlobalTODEnable = value > 1;
    }

    static void Adjust(DLSSystem lightmaps)
    {
        var isRunning = GetSingleEffectQualityConf(DLSSystemEnable) > 0;
        if (!isRunning) lightmaps.ShowFirstScenario();
        lightmaps.SetRunning(isRunning);
    }

    static void Adjust(WaterArea area) => area.Object.SetActive(GetSingleEffectQualityConf(WaterAreaEnable) > 0);

    /// <summary>
    /// Returns the components that still exist. The result is a copy, because components may register or unregister while a level is applied.
    /// </summary>
    static T[] Living<T>(List<T> components) where T : class => [.. components.Where(EngineObject.Alive)];
}

/// <summary>The quality settings. Configuration files refer to them by name or number.</summary>
public enum SingleEffectQualityConf
{
    /// <summary>
    /// The numbers follow from the order, from ShadowEnable = 0 to LoginRoleSceneLoadCount = 39,
    /// which makes Sum 40. Inserting or moving a name shifts those after it and changes what a
    /// number in a configuration file refers to, so a new setting belongs directly before Sum.
    /// </summary>
    ShadowEnable, ScreenWaterWaveEnable, ScreenColorEnable, RealTimeShadow, ShowActorCountEnable, RagdollEnable, TODSystemEnable,
    DLSSystemEnable, SkillEffectEnable, VegetationCollision, WaterAreaEnable, TerrainEffectEnable, ActorNameBoardCount, ShaderLODLevel,
    ActorShaderLevel, ActorEffectLevel, PhysicsClothEnable, SceneSmallObjDisable, OccTransparentEnable, BlendWeight, ModelLODLevel,
    ShowMonsterCount, MonsterNameBoardCount, SkillEffectMaxCount, ScreenRadialBlurEnable, ScreenDepthOfFieldEnable, ScreenBlurEnable,
    EnablePostEffect, SceneSoundEnable, ScreenGrayEnable, ScreenBloomEnable, ReduceUpdateRate, SunShaftEffect, EffectPoolMaxCount,
    UIPoolMaxCount, NPCPoolMaxCacheNum, NPCPoolMaxCacheType, HDREffectEnable, AsyncLoadAssetEnable, LoginRoleSceneLoadCount,
    /// <summary>The number of settings.</summary>
    Sum,
}

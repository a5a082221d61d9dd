/// <summary>The quality switches. Configuration files call them by these names or numbers.</summary>
public enum SingleEffectQualityConf
{
    ShadowEnable, ScreenWaterWaveEnable, ScreenColorEnable, RealTimeShadow, ShowActorCountEnable, RagdollEnable, TODSystemEnable,
    DLSSystemEnable, SkillEffectEnable, VegetationCollision, WaterAreaEnable, TerrainEffectEnable, ActorNameBoardCount, ShaderLODLevel,
    ActorShaderLevel, ActorEffectLevel, PhysicsClothEnable, SceneSmallObjDisable, OccTransparentEnable, BlendWeight, ModelLODLevel,
    ShowMonsterCount, MonsterNameBoardCount, SkillEffectMaxCount, ScreenRadialBlurEnable, ScreenDepthOfFieldEnable, ScreenBlurEnable,
    EnablePostEffect, SceneSoundEnable, ScreenGrayEnable, ScreenBloomEnable, ReduceUpdateRate, SunShaftEffect, EffectPoolMaxCount,
    UIPoolMaxCount, NPCPoolMaxCacheNum, NPCPoolMaxCacheType, HDREffectEnable, AsyncLoadAssetEnable, LoginRoleSceneLoadCount,
    /// <summary>How many there are.</summary>
    Sum,
}

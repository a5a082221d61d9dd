// Stand-in: only the level is kept.
public class EngineEffectsInterface
{
    /// <summary>
    /// The level in use, kept in memory only. It is Medium until a level is set or the saved one is
    /// loaded.
    /// </summary>
    static QualityLevel level = QualityLevel.Medium;
    public static void InitEffectQualityConfig() { }
    public static int GetMemoryLevel() => 2;
    public static void OpenNewScene() { }
    public static void CloseScene() { }
    public static void UpdateLogic() { }
    public static QualityLevel GetQualityLevel() => level;
    public static void SetQualityLevelRunTimeData(QualityLevel value) => level = value;
    public static void SetSceneEffectActiveByConf() { }
    /// <summary>
    /// Copies the saved level to the one in use. SetQualitySaveData doesn't do this, so a newly
    /// saved level takes effect only after this call or SetQualityLevelRunTimeData.
    /// </summary>
    public static void ValidSavedQualityToRunTimeData() => level = (QualityLevel)PlayerPreferenceData.GameQualityLevel;

    public static void SetQualitySaveData(QualityLevel value)
    {
        PlayerPreferenceData.GameQualityLevel = (int)value;
        // Saving a level also overwrites the saved limit of players. The limit is 40 whatever the
        // level, because the lookup doesn't depend on it.
        PlayerPreferenceData.MaxPlayerNum = GetSingleEffectQualityConf(SingleEffectQualityConf.ShowActorCountEnable);
    }

    /// <summary>
    /// Each call creates a new array, so a caller may change its copy.
    /// </summary>
    public static int[] GetConfValues(SingleEffectQualityConf conf) => [0, 0, 0, 0];
    /// <summary>
    /// For ShowActorCountEnable the result is a number of characters, not a switch; other settings
    /// give 0.
    /// </summary>
    public static int GetSingleEffectQualityConf(SingleEffectQualityConf conf) => conf == SingleEffectQualityConf.ShowActorCountEnable ? 40 : 0;

    public static Engine.Transform? MainPlayerTrans;
    public static void RegisterChaToVegetationCollision(Engine.Transform cha, bool isMainPlayer) { }
    public static void UnRegisterChaToVegetationCollision(Engine.Transform cha) { }
    public static void RegisterChaToWaterArea(Engine.Transform cha) { }
    public static void UnRegisterChaToWaterArea(Engine.Transform cha) { }
    public static void HangEffectAutoHideApply(MaterialEffectController? controller) { }
    public static void HangEffectAutoHideRelease(MaterialEffectController controller) { }
}

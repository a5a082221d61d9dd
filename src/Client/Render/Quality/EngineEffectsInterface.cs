using Engine;
using static SingleEffectQualityConf;

/// <summary>
/// The graphics quality. Every feature reads its setting for the current level here. The components of a scene register here so that they are
/// adjusted when the level changes.
/// </summary>
public static partial class EngineEffectsInterface
{
    static Quality? quality;

    /// <summary>Created on first use, when the saved level is available.</summary>
    sealed class Quality
    {
        public QualityLevel m_CurrentLevel = Valid(PlayerPreferenceData.GameQualityLevel);
        public readonly MemoryLevel m_CurrentMemoryLevel = GenerateMemoryLevel(Device.Memory);
        public readonly SingleEffectQualityDefaultConf[] mEffectQualityDefaultConfArray = InitDefaultEngineEffectConfig();
    }

    static Quality Now => quality ??= new Quality();

    /// <summary>Clamps a level to the valid range, because it may come from a file that users can edit.</summary>
    static QualityLevel Valid(int level) => (QualityLevel)Maths.Clamp(level, (int)QualityLevel.VeryLow, (int)QualityLevel.High);

    public static QualityLevel GetQualityLevel() => Now.m_CurrentLevel;
    public static MemoryLevel GetMemoryLevel() => Now.m_CurrentMemoryLevel;

    /// <summary>Returns the value of a setting at the current level, or 0 if there is no such setting.</summary>
    public static int GetSingleEffectQualityConf(SingleEffectQualityConf seqc) =>
        seqc is >= 0 and < Sum ? Now.mEffectQualityDefaultConfArray[(int)seqc].conf[(int)Now.m_CurrentLevel] : 0;

    /// <summary>Returns the values of a setting at all levels.</summary>
    public static IReadOnlyList<int> GetConfValues(SingleEffectQualityConf seqc) => Now.mEffectQualityDefaultConfArray[(int)seqc].conf;

    public static bool IsMaterialEffectEnable() => GetSingleEffectQualityConf(ActorShaderLevel) > 0;
    public static bool CanAutoTransparent() => GetSingleEffectQualityConf(OccTransparentEnable) > 0;
    public static bool IsRagdollEnable() => GetSingleEffectQualityConf(RagdollEnable) > 0;
    public static bool IsActorFootEffectEnable() => GetSingleEffectQualityConf(ActorEffectLevel) > 0;
    public static bool IsActorGhostEffectEnable() => GetSingleEffectQualityConf(ActorEffectLevel) > 1;

    /// <summary>Saves the level and its number of visible players, but does not apply them.</summary>
    public static void SetQualitySaveData(QualityLevel level)
    {
        level = Valid((int)level);
        DebugLogger.Log("EngineEffectInterface.SetQualitySaveData() level = " + level);
        var players = Now.mEffectQualityDefaultConfArray[(int)ShowActorCountEnable].conf[(int)level];
        PlayerPreferenceData.GameQualityLevel = (int)level;
        PlayerPreferenceData.MaxPlayerNum = players;
    }

    public static void setQualityLevel(QualityLevel level)
    {
        SetQualitySaveData(level);
        SetQualityLevelRunTimeData(level);
    }

    public static void ValidSavedQualityToRunTimeData() => SetQualityLevelRunTimeData((QualityLevel)PlayerPreferenceData.GameQualityLevel);

    static EngineEffectsInterface() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        quality = null;
        CloseScene();
        m_UIEffectObjects.Clear();
        m_Listeners.Clear();
        (m_ColorGradingEffect, m_SimpleShadowObject, m_SceneMainLight) = (null, null, null);
        mCurrShadowIntensity = 1f;
        m_bReduceUpdateRate = m_updateOneFrame = true;
        SetUpdateAll();
    }
}

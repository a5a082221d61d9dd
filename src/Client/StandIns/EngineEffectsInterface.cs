// Stand-in: only the level is kept.
public enum SingleEffectQualityConf { UIPoolMaxCount }

public class EngineEffectsInterface
{
    public static int GetSingleEffectQualityConf(SingleEffectQualityConf conf) => 0;

    static QualityLevel level = QualityLevel.Medium;
    public static QualityLevel GetQualityLevel() => level;
    public static void SetQualityLevelRunTimeData(QualityLevel value) => level = value;
    public static int GetSingleEffectQualityConf(SingleEffectQualityConf conf) => 0;
}

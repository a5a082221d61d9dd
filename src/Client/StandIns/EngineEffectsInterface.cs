// Stand-in: only the level is kept.
public class EngineEffectsInterface
{
    static QualityLevel level = QualityLevel.Medium;
    public static QualityLevel GetQualityLevel() => level;
    public static void SetQualityLevelRunTimeData(QualityLevel value) => level = value;
    public static int GetSingleEffectQualityConf(SingleEffectQualityConf conf) => 0;
}

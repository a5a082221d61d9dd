using System.Globalization;
using GCGame.Table;

/// <summary>How far the player has come with one achievement.</summary>
public class AchievementData(Tab_WLPAchievement? row) : IDataSource
{
    const int DayDigits = 8;

    public Tab_WLPAchievement? AchievementTableInfo = row;

    /// <summary>0 to 1.</summary>
    public float Percent;
    long currentValue;
    public bool hasComplete;

    /// <summary>The day of completion, as it is shown.</summary>
    public string time = "";

    public int GetDataSourceId() => AchievementTableInfo?.Id ?? -1;

    /// <summary>Never more than the achievement asks for.</summary>
    public long CurrentValue
    {
        get => currentValue;
        set
        {
            currentValue = value;
            if (AchievementTableInfo == null) return;
            var target = TargetOf(AchievementTableInfo);
            hasComplete = value >= target;
            if (hasComplete) currentValue = target;
            Percent = hasComplete ? 1f : (float)currentValue / target;
        }
    }

    /// <summary>The server's day, 20260131; any other number is shown as it is.</summary>
    public int servetTime
    {
        set
        {
            var digits = value.ToString(CultureInfo.InvariantCulture);
            time = digits.Length == DayDigits ? string.Format(CultureInfo.InvariantCulture, Captions.Of("{0}年{1}月{2}日"), digits[..4], digits[4..6], digits[6..]) : digits;
        }
    }

    internal static long TargetOf(Tab_WLPAchievement row) => long.TryParse(row.Value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var target) ? target : 0;
}

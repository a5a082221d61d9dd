using System.Globalization;
using GCGame.Table;

/// <summary>The player's progress towards an achievement.</summary>
public class AchievementData(Tab_WLPAchievement? row) : IDataSource
{
    const int DayDigits = 8;

    public Tab_WLPAchievement? AchievementTableInfo = row;

    /// <summary>The progress from 0 to 1.</summary>
    public float Percent;
    long currentValue;
    public bool hasComplete;

    /// <summary>The date of completion, as shown to the player.</summary>
    public string time = "";

    public int GetDataSourceId() => AchievementTableInfo?.Id ?? -1;

    /// <summary>The counter's current value, limited to the target of the achievement.</summary>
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

    /// <summary>The date of completion as a number, such as 20260131. Other numbers are shown unchanged.</summary>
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

using GCGame.Table;

public static partial class GlobalFunction
{
    /// <summary>Whether an activity is currently open, according to the weekdays and periods in its row. Periods cannot extend past midnight.</summary>
    public static bool IsActivityBegin(int ActivityID)
    {
        if (TableManager.GetActiveValue().Count < ActivityID) return false;
        var now = GameManager.gameManager.TongMgr.Servertime;
        if (TableManager.GetActiveValueByID(ActivityID, 0) is not { } activity) return false;
        if (!(activity.ActiveWeek ?? []).Contains(Weekday(now)) || activity.ActiveTime is not { } times) return false;
        if (times == "-1") return true;
        var second = (int)now.TimeOfDay.TotalSeconds;
        foreach (var period in times.Split('&'))
        {
            var ends = period.Split('*');
            if (ends.Length < 2 || DaySecond(ends[0]) is not { } start || DaySecond(ends[1]) is not { } end) continue;
            if (start <= second && second < end) return true;
        }
        return false;
    }

    /// <summary>Converts a time such as "19:30" to seconds since midnight. Returns null if it is invalid.</summary>
    static int? DaySecond(string time)
    {
        var parts = time.Split(':');
        if (parts.Length < 2) return null;
        if (Number(parts[0]) is { } hour && Number(parts[1]) is { } minute) return hour * 3600 + minute * 60;
        ReportOnce($"The table ActiveValue contains an invalid time: \"{time}\"");
        return null;
    }
}

using System.Globalization;
using Engine;
using GCGame.Table;

// Server times are seconds since 1970 in UTC; players read them in the servers' zone, whatever the device's is.
public static partial class GlobalFunction
{
    const int ServerZoneSeconds = 28_800, DaySeconds = 86_400;

    static readonly HashSet<string> reported = [];

    static DateTime ServerDate(int iTick) => DateTime.UnixEpoch.AddSeconds((long)iTick + ServerZoneSeconds);

    /// <summary>"2019.3.7"</summary>
    public static string ServerTickToTime(int iTick) => ServerDate(iTick).ToString("yyyy.M.d", CultureInfo.InvariantCulture);

    /// <summary>"2019*3*7*18*5*0"</summary>
    public static string ServerTickToDayTime(int iTick) => ServerDate(iTick).ToString("yyyy*M*d*H*m*s", CultureInfo.InvariantCulture);

    /// <summary>"1" for Monday to "7" for Sunday.</summary>
    public static string ServerTickToDayInWeek(int iTick) => Weekday(ServerDate(iTick)).ToString(CultureInfo.InvariantCulture);

    static int Weekday(DateTime date) => date.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)date.DayOfWeek;

    /// <summary>Whether a term of some days from a server time has passed.</summary>
    public static bool IsOutOfTime(int iTick, int iDay) =>
        iTick + (long)iDay * DaySeconds + ServerZoneSeconds < UtilsForLua.GetServerTime();

    /// <summary>A server time on the device's clock.</summary>
    public static DateTime LinuxTimeToDataTime(ulong aTimeStamp) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.UnixEpoch.AddSeconds(aTimeStamp), Device.Zone);

    /// <summary>Whether an activity is open now, by the weekdays and periods of its row. No period crosses midnight.</summary>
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

    /// <summary>"19:30" as seconds of the day; null when it is no time.</summary>
    static int? DaySecond(string time)
    {
        var parts = time.Split(':');
        if (parts.Length < 2) return null;
        if (Number(parts[0]) is { } hour && Number(parts[1]) is { } minute) return hour * 3600 + minute * 60;
        ReportOnce($"\"{time}\" in the table ActiveValue is no time");
        return null;
    }

    static int? Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) ? n : null;

    static void ReportOnce(string complaint)
    {
        if (reported.Add(complaint)) Log.Error(complaint);
    }
}

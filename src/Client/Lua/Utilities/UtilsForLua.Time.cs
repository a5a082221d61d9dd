using System.Globalization;
using AIToolkit;
using Engine;

public static partial class UtilsForLua
{
    const int LocalTimeFormat = 5023, TodayFormat = 5024;

    /// <summary>Returns the server's time in whole seconds since 1970.</summary>
    public static uint GetServerTime() => (uint)(long)GameTimer.instance.ServerTimeStamp;

    /// <summary>Returns the round-trip time of the last ping to the server, in seconds.</summary>
    public static float GetAnswerTime() => MathF.Max(0f, GameTimer.instance.AnswerTime / 1000f);

    public static TimeSpan GetTimeDiffWithServer(int year, int mon, int day, int hour, int min)
    {
        try
        {
            return GameManager.gameManager.TongMgr.Servertime - new DateTime(year, mon, day, hour, min, 0);
        }
        catch (Exception error)
        {
            Log.Error($"{error.Message}{year} {mon} {day} {hour} {min}");
            return TimeSpan.Zero;
        }
    }

    /// <summary>Formats hours and minutes according to the device's settings.</summary>
    public static string DataTimeFormat(DateTime time) => time.ToString("t", Device.Culture);

    /// <summary>Converts a time to the format shown to players, which is shorter if the time is today.</summary>
    public static string GetDateTimeString(string t, string format)
    {
        if (!DateTime.TryParseExact(t, format, CultureInfo.GetCultureInfo("en-US"), DateTimeStyles.None, out var time))
            return t;
        return time.ToString(GetDicText(time.Date == DateTime.Now.Date ? TodayFormat : LocalTimeFormat), CultureInfo.InvariantCulture);
    }

    public static bool IsDateTimeMax(DateTime dt1, DateTime dt2) => dt1 > dt2;

    /// <summary>The current date on the server as a number, such as 20261231.</summary>
    static int ServerDay
    {
        get
        {
            var now = GlobalFunction.LinuxTimeToDataTime(GetServerTime());
            return now.Year * 10000 + now.Month * 100 + now.Day;
        }
    }

    public static bool IsNeedShowOffLineRedPoint()
    {
        const int firstFlag = 3183, minimumLevel = 20;
        return ClientCI.GetClientCI() is { } player && player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level) >= minimumLevel &&
            player.GetFlags(firstFlag, 4) > 0 && PlayerPreferenceData.OffLineTime < ServerDay;
    }

    public static void ChangeTodayOffLineKey() => PlayerPreferenceData.OffLineTime = ServerDay;

    /// <summary>Whether the announcement can be shown after login.</summary>
    public static bool CheckCanShowHouGongGao() =>
        CheckCanShowHouGongGaoByPlatform() &&
        (!PlayerPreferenceData.ShowHouGongGaoOnceInDay || (DateTime.Now - LastNotice(PlayerPreferenceData.ShowHouGongGaoOnceTime)).Days > 0);

    /// <summary>
    /// Parses the date of the last announcement. Older versions stored it in the device's own format. An unreadable date is treated as yesterday.
    /// </summary>
    internal static DateTime LastNotice(string stored) =>
        DateTime.TryParseExact(stored, PlayerPreferenceData.DayFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
        || DateTime.TryParse(stored, Device.Culture, out day)
            ? day
            : DateTime.Now.Date.AddDays(-1);

    public static bool GetShowHouGongGaoOnceInDay() => PlayerPreferenceData.ShowHouGongGaoOnceInDay;
    public static void SetShowHouGongGaoOnceInDay(bool bState) => PlayerPreferenceData.ShowHouGongGaoOnceInDay = bState;
}

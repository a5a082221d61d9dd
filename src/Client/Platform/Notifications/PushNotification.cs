using Engine;

/// <summary>An earlier way to reminders, with dates packed into numbers. The phone never hears of these.</summary>
public static class PushNotification
{
    public struct SPushNotificationInfo
    {
        public string m_szNews;
        /// <summary>MMDDhhmm; for weekly ones DD is the weekday, 0 for Sunday.</summary>
        public int m_nData;
        /// <summary>0 once, 1 daily, 2 weekly.</summary>
        public int m_nRepeatType;
    }

    const int Once = 0, Daily = 1, Weekly = 2;

    public static List<SPushNotificationInfo>? PushNotificationInfoList;
    static PushNotification() => GameStatics.EndWithGame(static () => PushNotificationInfoList = null);

    public static void addPushNotificationInfo(string news, int data, int RepeatType) =>
        (PushNotificationInfoList ??= []).Add(new SPushNotificationInfo { m_szNews = news, m_nData = data, m_nRepeatType = RepeatType });

    public static void ClearPushNotificationInfo() => PushNotificationInfoList?.Clear();

    public static void NotificationMessage(string news, int date, int RepeatType)
    {
        if (Next(date, RepeatType, DateTime.Now) is { } time) NotificationMessage(news, time, RepeatType);
    }

    public static void NotificationMessage(string news, DateTime newDate, int RepeatType) { }

    /// <summary>When a packed date comes next; none when it never does.</summary>
    internal static DateTime? Next(int packed, int repeatType, DateTime now)
    {
        int month = packed / 1_000_000, day = packed / 10_000 % 100, hour = packed / 100 % 100, minute = packed % 100;
        if (hour > 23 || minute > 59) return null;
        var today = now.Date.AddHours(hour).AddMinutes(minute);
        switch (repeatType)
        {
            case Once when month is >= 1 and <= 12 && day >= 1 && day <= DateTime.DaysInMonth(now.Year, month):
                var then = new DateTime(now.Year, month, day, hour, minute, 0);
                return then > now ? then : null;
            case Daily:
                return today > now ? today : today.AddDays(1);
            case Weekly when day < 7:
                var date = today.AddDays((day - (int)now.DayOfWeek + 7) % 7);
                return date > now ? date : date.AddDays(7);
            default:
                return null;
        }
    }

    public static void NotificationMessage2Server() { }
    public static void NotificationMessage2Clinet() { }
    public static void AndroidNotificationMessage(string news, int date, int RepeatType) { }
    public static void CleanNotification() => AndroidHelper.doSdk("cleanNotification", "");
}

/// <summary>Messages from a server to a phone: this platform has none.</summary>
public static class RemotePushNotification
{
    public static bool tokenSent;
    static RemotePushNotification() => GameStatics.EndWithGame(static () => tokenSent = false);

    public static void Register() { }
    public static void CheckDeviceToken() { }
}

/// <summary>An event by name.</summary>
public class NotiData(string name, object? param)
{
    public string evName = name;
    public object? evParam = param;
}

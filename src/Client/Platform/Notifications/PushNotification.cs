using Engine;

/// <summary>An older reminder interface, with dates packed into numbers. Its reminders are never sent to the phone.</summary>
public static class PushNotification
{
    public struct SPushNotificationInfo
    {
        public string m_szNews;
        /// <summary>The date as MMDDhhmm. For weekly reminders, DD is the weekday, starting with 0 for Sunday.</summary>
        public int m_nData;
        /// <summary>0 for once, 1 for daily, 2 for weekly.</summary>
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

    /// <summary>Returns the next occurrence of a packed date, or null if there is none.</summary>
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

/// <summary>Push notifications from a server, which this platform does not support.</summary>
public static class RemotePushNotification
{
    public static bool tokenSent;
    static RemotePushNotification() => GameStatics.EndWithGame(static () => tokenSent = false);

    public static void Register() { }
    public static void CheckDeviceToken() { }
}

/// <summary>A named event with an optional parameter.</summary>
public class NotiData(string name, object? param)
{
    public string evName = name;
    public object? evParam = param;
}

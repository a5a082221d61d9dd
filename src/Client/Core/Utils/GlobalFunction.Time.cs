using System.Globalization;
using Engine;

// Server times are seconds since 1970 in UTC. Players see them in the servers' time zone, regardless of the device's time zone.
public static partial class GlobalFunction
{
    const int ServerZoneSeconds = 28_800;

    static DateTime ServerDate(int iTick) => DateTime.UnixEpoch.AddSeconds((long)iTick + ServerZoneSeconds);

    /// <summary>Returns a date such as "2019.3.7".</summary>
    public static string ServerTickToTime(int iTick) => ServerDate(iTick).ToString("yyyy.M.d", CultureInfo.InvariantCulture);

    /// <summary>Returns a date and time such as "2019*3*7*18*5*0".</summary>
    public static string ServerTickToDayTime(int iTick) => ServerDate(iTick).ToString("yyyy*M*d*H*m*s", CultureInfo.InvariantCulture);

    /// <summary>Returns the weekday, from "1" for Monday to "7" for Sunday.</summary>
    public static string ServerTickToDayInWeek(int iTick) => Weekday(ServerDate(iTick)).ToString(CultureInfo.InvariantCulture);

    static int Weekday(DateTime date) => date.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)date.DayOfWeek;

    /// <summary>Converts a server time to the device's time zone.</summary>
    public static DateTime LinuxTimeToDataTime(ulong aTimeStamp) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.UnixEpoch.AddSeconds(aTimeStamp), Device.Zone);
}

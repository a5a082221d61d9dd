public static partial class GlobalFunction
{
    const int DaySeconds = 86_400;

    /// <summary>Whether the given number of days has passed since the given server time.</summary>
    public static bool IsOutOfTime(int iTick, int iDay) =>
        iTick + (long)iDay * DaySeconds + ServerZoneSeconds < UtilsForLua.GetServerTime();
}

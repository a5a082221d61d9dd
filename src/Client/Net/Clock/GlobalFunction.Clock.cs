public static partial class GlobalFunction
{
    const int DaySeconds = 86_400;

    /// <summary>Whether more than the given number of days and eight hours have passed on the server since the given time.</summary>
    public static bool IsOutOfTime(int iTick, int iDay) =>
        iTick + (long)iDay * DaySeconds + ServerZoneSeconds < UtilsForLua.GetServerTime();
}

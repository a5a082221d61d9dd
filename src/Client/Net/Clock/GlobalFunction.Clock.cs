public static partial class GlobalFunction
{
    const int DaySeconds = 86_400;

    /// <summary>Whether a term of some days from a server time has passed.</summary>
    public static bool IsOutOfTime(int iTick, int iDay) =>
        iTick + (long)iDay * DaySeconds + ServerZoneSeconds < UtilsForLua.GetServerTime();
}

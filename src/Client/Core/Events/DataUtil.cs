using Engine;

public class DataEvent : Component;

/// <summary>Differences of date values, counted in ticks of 100 nanoseconds.</summary>
public static class DataUtil
{
    public static int DateDiff(DateTime DateTime1, DateTime DateTime2) => DateDiff(DateTime1.Ticks, DateTime2.Ticks);

    /// <summary>Seconds within the hour: whole hours of the difference are not counted.</summary>
    public static int DateDiff(long ticks1, long ticks2)
    {
        var span = new TimeSpan(ticks1 - ticks2).Duration();
        return span.Minutes * 60 + span.Seconds;
    }

    public static bool IsAfter(long ticks1, long ticks2) => ticks1 - ticks2 > 0;
}

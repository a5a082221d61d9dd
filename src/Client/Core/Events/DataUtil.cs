using Engine;

public class DataEvent : Component;

/// <summary>Compares dates, which can also be given in ticks of 100 nanoseconds.</summary>
public static class DataUtil
{
    public static int DateDiff(DateTime DateTime1, DateTime DateTime2) => DateDiff(DateTime1.Ticks, DateTime2.Ticks);

    /// <summary>Returns the absolute difference in seconds, not including whole hours.</summary>
    public static int DateDiff(long ticks1, long ticks2)
    {
        var span = new TimeSpan(ticks1 - ticks2).Duration();
        return span.Minutes * 60 + span.Seconds;
    }

    public static bool IsAfter(long ticks1, long ticks2) => ticks1 - ticks2 > 0;
}

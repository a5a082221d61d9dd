using System.Globalization;

namespace Server.Activities;

/// <summary>The rewards that a character has claimed.</summary>
public sealed class Rewards
{
    public const int MaxMadeUpDays = 3;

    /// <summary>The date that the daily values refer to, in the form 20260131.</summary>
    public int Day { get; set; }

    /// <summary>The time played on this day, in seconds.</summary>
    public double Played { get; set; }

    /// <summary>The playing-time rewards that were claimed on this day. Bit 0 is the first row.</summary>
    public uint Times { get; set; }

    public bool IsSigned { get; set; }

    /// <summary>The number of daily rewards claimed this month, including those for missed days.</summary>
    public int Days { get; set; }

    public int MadeUp { get; set; }

    /// <summary>The level rewards claimed so far. Bit 0 is the first row.</summary>
    public uint Levels { get; set; }

    public int Month => Day / 100 % 100;

    public static int NumberOf(DateOnly day) => day.Year * 10_000 + day.Month * 100 + day.Day;

    static DateOnly DateOf(int number) =>
        DateOnly.TryParseExact(number.ToString(CultureInfo.InvariantCulture), "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day) ? day : default;

    /// <summary>
    /// Starts a new day if the date has changed, and returns whether it has. Setting the clock back by a day does not allow players to claim anything
    /// twice. If the clock was far ahead, only today's rewards are lost.
    /// </summary>
    public bool Turn(DateOnly today)
    {
        var (day, kept) = (NumberOf(today), DateOf(Day));
        if (kept > today.AddDays(1))
            Day = day;
        if (kept >= today)
            return false;
        if (day / 100 != Day / 100)
            (Days, MadeUp) = (0, 0);
        (Day, Played, Times, IsSigned) = (day, 0, 0, false);
        return true;
    }

    /// <summary>Claims today's reward.</summary>
    /// <returns>The index of the reward in the month's row, or -1 if there is nothing to claim.</returns>
    public int Sign()
    {
        if (IsSigned)
            return -1;
        IsSigned = true;
        return Days++;
    }

    /// <summary>Claims the reward for a missed day, which is only possible after today's. Returns the same values as <see cref="Sign"/>.</summary>
    public int MakeUp()
    {
        if (!IsSigned || MadeUp >= MaxMadeUpDays || Days >= Day % 100)
            return -1;
        MadeUp++;
        return Days++;
    }
}

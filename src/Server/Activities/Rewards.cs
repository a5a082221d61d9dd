using System.Globalization;

namespace Server.Activities;

/// <summary>What a hero has taken of the rewards for days, for time and for levels, and what is still open today.</summary>
public sealed class Rewards
{
    public const int MaxMadeUpDays = 3;

    /// <summary>The day that the rest speaks of, as 20260131.</summary>
    public int Day { get; set; }

    /// <summary>Seconds in the game on this day.</summary>
    public double Played { get; set; }

    /// <summary>Taken on this day: bit 0 for the first row.</summary>
    public uint Times { get; set; }

    public bool IsSigned { get; set; }

    /// <summary>Rewards taken in this month, and how many of them for missed days.</summary>
    public int Days { get; set; }

    public int MadeUp { get; set; }

    /// <summary>Taken once for ever: bit 0 for the first row.</summary>
    public uint Levels { get; set; }

    public int Month => Day / 100 % 100;

    public static int NumberOf(DateOnly day) => day.Year * 10_000 + day.Month * 100 + day.Day;

    static DateOnly DateOf(int number) =>
        DateOnly.TryParseExact(number.ToString(CultureInfo.InvariantCulture), "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day) ? day : default;

    /// <summary>
    /// True when a new day has begun. A clock that was put back gives nobody yesterday's rewards again; one that was far ahead holds back
    /// today's only.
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

    /// <returns>Whose turn it is in the month's row, from 0; -1 when there is nothing to take.</returns>
    public int Sign()
    {
        if (IsSigned)
            return -1;
        IsSigned = true;
        return Days++;
    }

    /// <summary>The same for a day that was missed, once today's is taken.</summary>
    public int MakeUp()
    {
        if (!IsSigned || MadeUp >= MaxMadeUpDays || Days >= Day % 100)
            return -1;
        MadeUp++;
        return Days++;
    }
}

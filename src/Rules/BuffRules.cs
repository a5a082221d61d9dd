namespace Rules;

/// <summary>How a buff joins those that somebody carries already. Other values of the table add nothing.</summary>
public enum BuffJoin
{
    Beside = 1,
    InPlaceOfItsLike = 2,
    InPlaceOfGroup = 3
}

/// <summary>What client and server judge alike about buffs: else their lists drift apart.</summary>
public static class BuffRules
{
    public const float Endless = -1;

    /// <summary>Whoever carries more takes no further one.</summary>
    public const int Most = 40;

    /// <summary>Whether a buff takes the place of its like, which has so many seconds left.</summary>
    public static bool Outlasts(float seconds, float left) => seconds == Endless || seconds > left;

    /// <summary>An attribute after a change by so much, or by so many thousandths of itself.</summary>
    public static int Changed(int value, int by, bool isThousandths) =>
        (int)Math.Clamp(isThousandths ? (by + 1000L) * value / 1000 : (long)value + by, int.MinValue, int.MaxValue);
}

namespace Rules;

/// <summary>How a new buff affects similar ones that the character already has. With any other value in the table, the new buff is not added.</summary>
public enum BuffJoin
{
    Beside = 1,
    InPlaceOfItsLike = 2,
    InPlaceOfGroup = 3
}

/// <summary>Buff rules shared by client and server so that their buff lists stay the same.</summary>
public static class BuffRules
{
    public const float Endless = -1;

    /// <summary>A character with more buffs than this accepts no new ones.</summary>
    public const int MaxCount = 40;

    /// <summary>Returns whether a new buff lasts longer than an existing one of the same kind, which it then replaces.</summary>
    public static bool Outlasts(float seconds, float left) => seconds == Endless || seconds > left;

    /// <summary>Returns an attribute value changed by a fixed amount, or by a number of thousandths of itself.</summary>
    public static int Changed(int value, int by, bool isThousandths) =>
        (int)Math.Clamp(isThousandths ? (by + 1000L) * value / 1000 : (long)value + by, int.MinValue, int.MaxValue);
}

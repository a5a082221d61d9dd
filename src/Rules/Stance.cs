namespace Rules;

/// <summary>What a blow does to the stance of whom it strikes.</summary>
public enum Reaction
{
    None,
    Flinches,

    /// <summary>Can do nothing, but keeps his feet.</summary>
    Reels,
    Falls,
    Flies
}

/// <summary>How somebody stands when a blow meets him that he didn't ward off.</summary>
/// <param name="IsFirm">A player or a captain: many a blow throws him only when he is off balance.</param>
/// <param name="IsOffBalance">By blows that added up, or in the air.</param>
/// <param name="IsFlying">Was thrown, and hasn't come down.</param>
/// <param name="MayFly">Nothing keeps him on the ground.</param>
/// <param name="MayFall">Nothing keeps him on his feet.</param>
public readonly record struct Stance(bool IsFirm, bool IsOffBalance, bool IsFlying, bool MayFly, bool MayFall)
{
    /// <summary>Seconds off balance, unless he lies before: after too many blows, and after a launch.</summary>
    public const float Unbalanced = 5f, Launched = 2f;

    /// <summary>Seconds on the ground, and of getting up.</summary>
    public const float KnockedDown = 1f, GettingUp = 2f;

    /// <summary>Seconds that he reels whose guard is broken.</summary>
    public const float GuardBroken = 3f;

    // Of the column HitType.
    const int Plain = 0, TossesUnbalanced = 1, Fells = 2, FellsUnbalanced = 3, Tosses = 4;

    /// <summary>The heaviest blows take everybody's balance who can fly at all.</summary>
    public bool IsLaunchedBy(int hitType) => hitType == Tosses && MayFly;

    /// <param name="hitType">Of the step that strikes.</param>
    public Reaction To(int hitType)
    {
        var isOffBalance = IsOffBalance || IsLaunchedBy(hitType);
        var standsFirm = IsFirm && !isOffBalance;
        if (IsFlying) return standsFirm ? Reaction.None : Reaction.Flies;
        return hitType switch
        {
            Tosses when MayFly => Reaction.Flies,
            TossesUnbalanced when MayFly && !standsFirm => Reaction.Flies,
            Fells when MayFall => Reaction.Falls,
            FellsUnbalanced when MayFall && isOffBalance => Reaction.Falls,
            >= Plain and <= Tosses => isOffBalance ? Reaction.Reels : Reaction.Flinches,
            _ => Reaction.None
        };
    }
}

namespace Rules;

/// <summary>How a character reacts to a hit.</summary>
public enum Reaction
{
    None,
    Flinches,

    /// <summary>The character is stunned but stays standing.</summary>
    Reels,
    Falls,
    Flies
}

/// <summary>The state of a character when an unblocked hit lands.</summary>
/// <param name="IsFirm">Whether this is a player or a boss. Many hits launch or knock down such characters only if they are off balance.</param>
/// <param name="IsOffBalance">Whether the character is off balance after too many hits, or from being launched.</param>
/// <param name="IsFlying">Whether the character was launched and has not landed yet.</param>
/// <param name="MayFly">Whether the character can be launched.</param>
/// <param name="MayFall">Whether the character can be knocked down.</param>
public readonly record struct Stance(bool IsFirm, bool IsOffBalance, bool IsFlying, bool MayFly, bool MayFall)
{
    /// <summary>How many seconds a character stays off balance after too many hits, and after a launch. Being knocked down ends this early.</summary>
    public const float Unbalanced = 5f, Launched = 2f;

    /// <summary>How many seconds a character lies on the ground, and then takes to get up.</summary>
    public const float KnockedDown = 1f, GettingUp = 2f;

    /// <summary>How many seconds a character is stunned when their guard is broken.</summary>
    public const float GuardBroken = 3f;

    // Values of the column HitType.
    const int Plain = 0, TossesUnbalanced = 1, Fells = 2, FellsUnbalanced = 3, Tosses = 4;

    /// <summary>Returns whether a hit launches the character even if they are not off balance.</summary>
    public bool IsLaunchedBy(int hitType) => hitType == Tosses && MayFly;

    /// <summary>Returns the reaction to a hit.</summary>
    /// <param name="hitType">The HitType of the skill step.</param>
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

namespace Rules;

/// <summary>The damage that a skill step adds at the skill's current level: fixed amounts, and percentages of the attacker's attack values.</summary>
public readonly record struct Power(float Damage, float Share, float MagicDamage, float MagicShare);

/// <summary>The damage bonus from the attacker's buffs against this type of victim: a fixed amount and a percentage.</summary>
public readonly record struct Bonus(float Flat, float Share)
{
    public float On(float damage) => Flat + (Share / 100f + 1f) * damage;
}

public readonly record struct Blow(int Damage, bool IsCritical, bool IsDoubleHit);

/// <summary>Calculates the damage of an attack. Client and server get the same result from the same random number.</summary>
public static class Damage
{
    /// <summary>The number of possible random values, which range from 0 to one less than this.</summary>
    public const int Dice = 1_000_000;

    /// <summary>The highest combo count that still increases damage.</summary>
    public const int LongestCombo = 999;

    const float DoubleHitFrom = 0.5f;
    const float MinCritical = 1f, MaxCritical = 4f;

    /// <summary>Diminishing returns for damage reduction. Each band has a width in thousandths and the share of it that counts.</summary>
    static readonly (int Width, float Worth)[] wardBands = [(100, 1f), (200, 0.8f), (300, 0.6f), (400, 0.4f)];

    /// <summary>Calculates one hit.</summary>
    /// <param name="striker">The attacker's attributes, indexed by <see cref="Atb"/>.</param>
    /// <param name="victim">The victim's attributes, indexed by <see cref="Atb"/>.</param>
    /// <param name="power">The damage values of the skill step.</param>
    /// <param name="combo">The attacker's combo bonus, where 1 is 100%.</param>
    /// <param name="bonus">The bonus from the attacker's buffs.</param>
    /// <param name="dice">The random number that decides whether the hit is critical, from 0 to <see cref="Dice"/> - 1.</param>
    public static Blow Of(ReadOnlySpan<int> striker, ReadOnlySpan<int> victim, Power power, float combo, Bonus bonus, int dice)
    {
        var chance = CriticalChance(striker, victim);
        var isCritical = chance > 0f && chance >= (dice + 1) / (float)Dice;
        var critical = isCritical
            ? Math.Clamp((striker[Atb.CriticalDamage] - victim[Atb.LessCriticalDamage]) / 1000f, MinCritical, MaxCritical)
            : 1f;

        var defence = Defence(victim[Atb.Defence], striker[Atb.IgnoredDefenceShare], striker[Atb.IgnoredDefence]);
        var body = critical * Passing(victim[Atb.LessDamageShare] - striker[Atb.MoreDamageShare])
            * Force(striker[Atb.Attack], defence, power.Damage, power.Share, combo) - victim[Atb.LessDamage] + striker[Atb.MoreDamage];

        defence = Defence(victim[Atb.MagicDefence], striker[Atb.IgnoredMagicDefenceShare], striker[Atb.IgnoredMagicDefence]);
        var magic = critical * Passing(victim[Atb.LessMagicDamageShare] - striker[Atb.MoreMagicDamageShare])
            * Force(striker[Atb.Magic], defence, power.MagicDamage, power.MagicShare, combo) - victim[Atb.LessMagicDamage] + striker[Atb.MoreMagicDamage];

        var total = MathF.Max(body, 0f) + MathF.Max(magic, 0f) + striker[Atb.TrueDamage];
        return new Blow((int)MathF.Max(bonus.On(total), 1f), isCritical, combo >= DoubleHitFrom);
    }

    /// <summary>Returns the effective damage reduction in thousandths, after diminishing returns.</summary>
    public static int EffectiveReduction(int ward)
    {
        if (ward < 1) return 0;
        var sum = 0f;
        foreach (var (width, worth) in wardBands)
        {
            sum += Math.Min(width, ward) * worth;
            if ((ward -= width) <= 0) break;
        }
        return (int)sum;
    }

    static float CriticalChance(ReadOnlySpan<int> striker, ReadOnlySpan<int> victim)
    {
        // Attributes can come from the server, so add them as floats to avoid an integer overflow.
        var both = (float)striker[Atb.Critical] + victim[Atb.Toughness];
        return (striker[Atb.Critical] / (both < 2f ? 1f : both) - 0.5f) * 1.5f + striker[Atb.CriticalRate] / 1000f;
    }

    static float Defence(int defence, int ignoredShare, int ignored) => (int)((1000f - ignoredShare) * defence / 1000f) - (float)ignored;

    static float Passing(int ward) => MathF.Max((1000 - EffectiveReduction(ward)) / 1000f, 0f);

    static float Force(float attack, float defence, float damage, float share, float combo) =>
        damage + share / 100f * (1f + combo) * attack * attack / MathF.Max(2f * MathF.Max(defence, 0f) + attack, 1f);
}

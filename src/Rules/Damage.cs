namespace Rules;

/// <summary>What a step of a skill adds to a blow at the striker's level of that skill: fixed damage, and per cent of his attack.</summary>
public readonly record struct Power(float Damage, float Share, float MagicDamage, float MagicShare);

/// <summary>What the striker's buffs add against this kind of victim: a fixed amount, and per cent.</summary>
public readonly record struct Bonus(float Flat, float Share)
{
    public float On(float damage) => Flat + (Share / 100f + 1f) * damage;
}

public readonly record struct Blow(int Damage, bool IsCritical, bool IsDoubleHit);

/// <summary>How much a blow hurts. Client and server come to the same number from the same dice.</summary>
public static class Damage
{
    /// <summary>The dice show 0 to one less than this.</summary>
    public const int Dice = 1_000_000;

    /// <summary>Combos up to this length raise the damage.</summary>
    public const int LongestCombo = 999;

    const float DoubleHitFrom = 0.5f;
    const float MinCritical = 1f, MaxCritical = 4f;

    /// <summary>The more of a blow is warded off, the less each further thousandth counts: bands of thousandths, and their worth.</summary>
    static readonly (int Width, float Worth)[] wardBands = [(100, 1f), (200, 0.8f), (300, 0.6f), (400, 0.4f)];

    /// <param name="striker">His attributes, see <see cref="Atb"/>.</param>
    /// <param name="victim">Likewise.</param>
    /// <param name="power">Of the step that strikes.</param>
    /// <param name="combo">What the striker's running combo adds, as a share of 1.</param>
    /// <param name="bonus">Of the striker's buffs.</param>
    /// <param name="dice">Decides over a critical hit: 0 to <see cref="Dice"/> - 1.</param>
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

    /// <summary>Thousandths of a blow that a ward of so many thousandths really takes away.</summary>
    public static int Warded(int ward)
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
        // Attributes come from outside: their sum may not run over.
        var both = (float)striker[Atb.Critical] + victim[Atb.Toughness];
        return (striker[Atb.Critical] / (both < 2f ? 1f : both) - 0.5f) * 1.5f + striker[Atb.CriticalRate] / 1000f;
    }

    static float Defence(int defence, int ignoredShare, int ignored) => (int)((1000f - ignoredShare) * defence / 1000f) - (float)ignored;

    static float Passing(int ward) => MathF.Max((1000 - Warded(ward)) / 1000f, 0f);

    static float Force(float attack, float defence, float damage, float share, float combo) =>
        damage + share / 100f * (1f + combo) * attack * attack / MathF.Max(2f * MathF.Max(defence, 0f) + attack, 1f);
}

namespace Rules;

/// <summary>Pain makes angry. Rage counts in thousands.</summary>
public static class Rage
{
    /// <summary>For a blow that was warded off.</summary>
    public const int OfParry = 6;

    /// <summary>What a blow adds: the angrier somebody is, the less.</summary>
    public static float OfPain(float rage, int damage, int maxHealth) => (1.2f - rage / 10_000f) * (damage / (float)Math.Max(maxHealth, 1) * 1000f);
}

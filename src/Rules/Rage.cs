namespace Rules;

/// <summary>Calculates the rage that characters gain in combat.</summary>
public static class Rage
{
    /// <summary>The rage gained by blocking a hit.</summary>
    public const int FromBlock = 6;

    /// <summary>Returns the rage gained from taking damage. The gain decreases as rage rises.</summary>
    public static float FromDamage(float rage, int damage, int maxHealth) => (1.2f - rage / 10_000f) * (damage / (float)Math.Max(maxHealth, 1) * 1000f);
}

namespace Rules;

/// <summary>
/// The item IDs of health and mana potions, and the player flags that store the percentages of health and mana below which they are drunk
/// automatically.
/// </summary>
public static class Potions
{
    public const int Health = 5, Mana = 6, HealthFlag = 543, ManaFlag = 544;
}

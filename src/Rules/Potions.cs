namespace Rules;

/// <summary>The item IDs of health and mana potions, and the flags that store the percentage at which the hero drinks each of them automatically.</summary>
public static class Potions
{
    public const int Health = 5, Mana = 6, HealthFlag = 543, ManaFlag = 544;
}

namespace Rules;

/// <summary>
/// What gives health and mana back, by its number among the items; and the flags that hold below which share of them a hero drinks by himself.
/// </summary>
public static class Drinks
{
    public const int Health = 5, Mana = 6, HealthFlag = 543, ManaFlag = 544;
}

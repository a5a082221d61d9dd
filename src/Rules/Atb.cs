namespace Rules;

/// <summary>The attributes used in combat. Each value is an index into a character's attribute list.</summary>
public static class Atb
{
    /// <summary>The length of the attribute list.</summary>
    public const int Count = 160;

    public const int Level = 1, Profession = 3, Health = 16, Mana = 17, Rage = 18, Poise = 19, MaxPoise = 20, MaxHealth = 21, MaxMana = 22,
        MaxRage = 23;

    public const int Attack = 24, Magic = 25, Defence = 26, MagicDefence = 27, Speed = 28, TrueDamage = 29;
    public const int LessDamage = 30, LessMagicDamage = 31, MoreDamage = 32, MoreMagicDamage = 33;
    public const int Critical = 34, Toughness = 35, CriticalRate = 36, CriticalDamage = 37, LessCriticalDamage = 38;
    public const int IgnoredDefence = 39, IgnoredMagicDefence = 40, IgnoredDefenceShare = 60, IgnoredMagicDefenceShare = 61;
    public const int MoreDamageShare = 41, MoreMagicDamageShare = 42, LessDamageShare = 43, LessMagicDamageShare = 44;

    /// <summary>Returns the attribute that holds the maximum of a consumable attribute such as health, or 0 for all others.</summary>
    public static int MaximumOf(int atb) => atb switch
    {
        Health => MaxHealth,
        Mana => MaxMana,
        Rage => MaxRage,
        Poise => MaxPoise,
        _ => 0
    };
}

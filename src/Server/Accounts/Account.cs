using System.Text.Json.Serialization;
using Connection;
using Server.Activities;
using Server.Items;
using Server.Social;
using Server.Story;
using Server.World;

namespace Server.Accounts;

public sealed class Account
{
    /// <summary>The maximum number of characters in an account. The client's character list has no space for more.</summary>
    public const int MaxCharacters = 7;

    public required string Name { get; init; }
    public required Verifier Verifier { get; init; }
    public bool IsBanned { get; set; }
    public List<Character> Characters { get; init; } = [];
}

public sealed class Character
{
    public required long Id { get; init; }
    public required string Name { get; set; }

    /// <summary>The character's portrait, as a row of the table RoleHeadPic.</summary>
    public required int Icon { get; init; }

    /// <summary>The row in the table of role attributes, from 1 to 14 for players.</summary>
    public required int Model { get; init; }

    public required uint CreatedAt { get; init; }
    public int Level { get; set; } = 1;

    /// <summary>The combat power including equipment, as of its last change.</summary>
    public int Strength { get; set; }

    /// <summary>The experience gained since the last level-up.</summary>
    public long Experience { get; set; }

    public Dictionary<int, LearnedSkill> Skills { get; init; } = [];

    /// <summary>The buffs from the last scene, which continue in the next one.</summary>
    public KeptBuff[] Buffs { get; set; } = [];

    /// <summary>The health, mana and rage from the last scene. Null means full health and mana.</summary>
    public KeptPoints? Points { get; set; }

    /// <summary>The last scene, or 0 if the character has never been in one.</summary>
    public int Scene { get; set; }

    public float X { get; set; }
    public float Z { get; set; }
    public float Yaw { get; set; }
    public int[] Equipment { get; set; } = new int[13];

    /// <summary>The colours of the hair and clothes in the client's packed format, where 0 is the default colour.</summary>
    public uint HairColour { get; set; }

    public uint ClothesColour { get; set; }
    public Goods Goods { get; init; } = new();
    public Deeds Deeds { get; init; } = new();
    public Rewards Rewards { get; init; } = new();
    public Album Album { get; init; } = new();
    public MountGrowth Mount { get; set; } = new();

    /// <summary>The letters, oldest first.</summary>
    public List<Letter> Letters { get; init; } = [];

    /// <summary>The highest letter number assigned so far.</summary>
    public int LastLetter { get; set; }

    /// <summary>Null for characters created before missions existed. Everything is unlocked for them.</summary>
    public MissionBook? Missions { get; set; }

    /// <summary>When the cooldown of each item group ends, in server time.</summary>
    [JsonIgnore] public Dictionary<int, double> Rests { get; } = [];

    /// <summary>The percentages of health and mana below which the character drinks a potion automatically.</summary>
    public int DrinkHealth { get; set; } = 80;
    public int DrinkMana { get; set; } = 80;
}

/// <summary>A stored buff with its remaining time, which is negative if it never ends, and the damage that its shield can still absorb.</summary>
public sealed record KeptBuff(int Kind, float Seconds, int Shield);

public sealed record KeptPoints(int Health, int Mana, int Rage);

/// <summary>A learned skill. Talent 0 is the skill without a talent.</summary>
public sealed record LearnedSkill(int Level, int Talent = 0);

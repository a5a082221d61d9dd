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
    /// <summary>More would not fit the client's role window.</summary>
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

    /// <summary>The picture chosen at creation, which also tells the sex.</summary>
    public required int Icon { get; init; }

    /// <summary>The role attributes row, 1 to 14 for players.</summary>
    public required int Model { get; init; }

    public required uint CreatedAt { get; init; }
    public int Level { get; set; } = 1;

    /// <summary>In fights, with all that he wears; as it was when it changed last.</summary>
    public int Strength { get; set; }

    /// <summary>Since the last level.</summary>
    public long Experience { get; set; }

    public Dictionary<int, LearnedSkill> Skills { get; init; } = [];

    /// <summary>What the character carried when it left its last scene.</summary>
    public KeptBuff[] Buffs { get; set; } = [];

    /// <summary>What it had left in its last scene. None means that it is fresh.</summary>
    public KeptPoints? Points { get; set; }

    /// <summary>Where the character was last, or 0 before its first steps.</summary>
    public int Scene { get; set; }

    public float X { get; set; }
    public float Z { get; set; }
    public float Yaw { get; set; }
    public int[] Equipment { get; set; } = new int[13];

    /// <summary>Colours of a dress, as clients pack them; 0 for the usual ones.</summary>
    public uint HairColour { get; set; }

    public uint ClothesColour { get; set; }
    public Goods Goods { get; init; } = new();
    public Deeds Deeds { get; init; } = new();
    public Rewards Rewards { get; init; } = new();
    public Album Album { get; init; } = new();
    public MountGrowth Mount { get; set; } = new();

    /// <summary>In the order in which they came.</summary>
    public List<Letter> Letters { get; init; } = [];

    /// <summary>The number given last.</summary>
    public int LastLetter { get; set; }

    /// <summary>None for heroes from before there were missions: nothing is closed to them.</summary>
    public MissionBook? Missions { get; set; }

    /// <summary>Until when things of a group can't be used, in the server's time.</summary>
    [JsonIgnore] public Dictionary<int, double> Rests { get; } = [];

    /// <summary>Per cent of health and mana below which he wants to drink.</summary>
    public int DrinkHealth { get; set; } = 80;
    public int DrinkMana { get; set; } = 80;
}

/// <summary>A buff with the time that it has left, below 0 for ever, and what its shield can still take.</summary>
public sealed record KeptBuff(int Kind, float Seconds, int Shield);

public sealed record KeptPoints(int Health, int Mana, int Rage);

/// <summary>A skill in a character's book. Talent 0 is the skill as it is.</summary>
public sealed record LearnedSkill(int Level, int Talent = 0);

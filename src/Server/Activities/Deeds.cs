using System.Text.Json.Serialization;

namespace Server.Activities;

/// <summary>The counters for achievements, with the numbers that the game's table uses as achievement types.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<Deed>))]
public enum Deed
{
    Lamp = 1,
    Foe = 2,
    Level = 3,
    Outfit = 4,
    Strengthening = 5,
    Gem = 6,
    Company = 7,
    FoeTogether = 8,
    Duel = 9,
    Line = 10,
    Harvest = 11,
    Hollow = 12,
    Lake = 13,
    WorldBoss = 14
}

/// <summary>A character's progress, which determines the achievement points and titles.</summary>
public sealed class Deeds
{
    /// <summary>The counters, keyed by <see cref="Deed"/>.</summary>
    public Dictionary<int, long> Counts { get; init; } = [];

    /// <summary>The dates on which achievements were finished, in the form 20260131, keyed by achievement ID.</summary>
    public Dictionary<int, int> Done { get; init; } = [];

    /// <summary>The achievement rank, or 0 for none.</summary>
    public int Rank { get; set; }

    /// <summary>The title shown above the character's head, or 0 for none.</summary>
    public int Title { get; set; }
}

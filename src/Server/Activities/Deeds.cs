using System.Text.Json.Serialization;

namespace Server.Activities;

/// <summary>What is counted of a hero's doings, by the number that achievements know it by.</summary>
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
    GreatBeast = 14
}

/// <summary>What a hero has done so far. Points and titles follow from it.</summary>
public sealed class Deeds
{
    /// <summary>By <see cref="Deed"/>.</summary>
    public Dictionary<int, long> Counts { get; init; } = [];

    /// <summary>Finished achievements, with the day as 20260131.</summary>
    public Dictionary<int, int> Done { get; init; } = [];

    /// <summary>Of honour; 0 for none.</summary>
    public int Rank { get; set; }

    /// <summary>The title over the head; 0 for none.</summary>
    public int Title { get; set; }
}

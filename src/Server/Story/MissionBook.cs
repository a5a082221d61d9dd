using System.Text.Json.Serialization;

namespace Server.Story;

/// <summary>A character's missions, both accepted and finished.</summary>
public sealed class MissionBook
{
    /// <summary>The maximum number of missions in progress that clients support.</summary>
    public const int Max = 10;

    public Dictionary<int, Errand> Own { get; init; } = [];
    public HashSet<int> Done { get; init; } = [];

    /// <summary>The day on which each daily mission was last accepted.</summary>
    public Dictionary<int, int> Days { get; init; } = [];

    /// <summary>Whether the character was created before missions existed. Everything is unlocked for these characters.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public bool HadAll { get; set; }
}

/// <summary>A mission in progress.</summary>
public sealed class Errand
{
    public int Count { get; set; }
    public bool IsComplete { get; set; }
}

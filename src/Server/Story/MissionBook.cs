using System.Text.Json.Serialization;

namespace Server.Story;

/// <summary>What a hero has taken on, and what he has done.</summary>
public sealed class MissionBook
{
    /// <summary>As many as clients hold.</summary>
    public const int Most = 10;

    public Dictionary<int, Errand> Own { get; init; } = [];
    public HashSet<int> Done { get; init; } = [];

    /// <summary>The day on which a daily mission came last.</summary>
    public Dictionary<int, int> Days { get; init; } = [];

    /// <summary>He came before there were missions. Nothing that he could do is closed to him.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public bool HadAll { get; set; }
}

/// <summary>A mission under way.</summary>
public sealed class Errand
{
    public int Count { get; set; }
    public bool IsComplete { get; set; }
}

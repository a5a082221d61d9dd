using System.Text.Json.Serialization;

namespace Server.Social;

/// <summary>Heroes who belong together, also while they are away.</summary>
public sealed class Guild
{
    public const int MaxMembers = 50, MaxLetters = 14, MinLetters = 2, MaxFlagLetters = 2;

    /// <summary>Clients have pictures of so many cloths.</summary>
    public const int Cloths = 8;

    public required int Id { get; init; }
    public required string Name { get; init; }

    /// <summary>The flag's cloth, in the lowest byte, and above it the colour of its word.</summary>
    public uint Flag { get; set; }

    public string Word { get; set; } = "";

    /// <summary>Characters, the leader first.</summary>
    public List<long> Members { get; init; } = [];

    [JsonIgnore] public long Leader => Members.FirstOrDefault();

    public static bool IsFlag(uint flag) => (flag & 0xFF) is >= 1 and <= Cloths;

    /// <summary>What looks like the mark of a colour would vanish from a name, or colour what follows.</summary>
    public static bool IsPlain(string text) => !text.AsSpan().ContainsAny('[', ']') && !text.Any(static letter => char.IsControl(letter) || char.IsSurrogate(letter));
}

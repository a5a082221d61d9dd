using System.Text.Json.Serialization;

namespace Server.Social;

/// <summary>A guild. Players stay members while they are offline.</summary>
public sealed class Guild
{
    public const int MaxMembers = 50, MaxLetters = 14, MinLetters = 2, MaxFlagLetters = 2;

    /// <summary>The number of flag images that the client has.</summary>
    public const int Cloths = 8;

    public required int Id { get; init; }
    public required string Name { get; init; }

    /// <summary>The image of the flag in the lowest byte, and the colour of its text in the other bytes.</summary>
    public uint Flag { get; set; }

    public string Word { get; set; } = "";

    /// <summary>The IDs of the members, starting with the leader.</summary>
    public List<long> Members { get; init; } = [];

    [JsonIgnore] public long Leader => Members.FirstOrDefault();

    public static bool IsFlag(uint flag) => (flag & 0xFF) is >= 1 and <= Cloths;

    /// <summary>Whether the text can be displayed as it is. Clients interpret brackets as formatting codes.</summary>
    public static bool IsPlain(string text) => !text.AsSpan().ContainsAny('[', ']') && !text.Any(static letter => char.IsControl(letter) || char.IsSurrogate(letter));
}

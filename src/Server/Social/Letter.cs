using System.Text.Json.Serialization;
using Server.Items;

namespace Server.Social;

/// <summary>What the server writes to a hero. Things in it are in nobody's bag until he takes them out.</summary>
public sealed class Letter
{
    /// <summary>More kinds of things find no place in one letter.</summary>
    public const int MaxKinds = 5;

    /// <summary>Clients have room for so many.</summary>
    public const int MaxLetters = 25;

    /// <summary>Days after which an empty one goes.</summary>
    public const int KeptDays = 30;

    public required int Number { get; init; }
    public required uint SentAt { get; init; }
    public required string Title { get; init; }
    public required string Text { get; init; }
    public bool IsRead { get; set; }
    public int Money { get; set; }
    public List<Booty> Things { get; init; } = [];

    [JsonIgnore] public bool IsEmpty => Money == 0 && Things.Count == 0;

    /// <summary>False when there is no room for another kind.</summary>
    public bool Enclose(Booty thing)
    {
        if (Things.FindIndex(other => other.Kind == thing.Kind) is >= 0 and var place)
            Things[place] = new Booty { Kind = thing.Kind, Count = Things[place].Count + thing.Count };
        else if (Things.Count < MaxKinds)
            Things.Add(thing);
        else
            return false;
        return true;
    }
}

using System.Text.Json.Serialization;
using Server.Items;

namespace Server.Social;

/// <summary>A letter from the server to a character. Its attachments are not in the bag until the player takes them.</summary>
public sealed class Letter
{
    /// <summary>The maximum number of different items in a letter.</summary>
    public const int MaxKinds = 5;

    /// <summary>The maximum number of letters that clients can show.</summary>
    public const int MaxLetters = 25;

    /// <summary>Days after which a letter without attachments is deleted.</summary>
    public const int KeptDays = 30;

    public required int Number { get; init; }
    public required uint SentAt { get; init; }
    public required string Title { get; init; }
    public required string Text { get; init; }
    public bool IsRead { get; set; }
    public int Money { get; set; }
    public List<Loot> Things { get; init; } = [];

    [JsonIgnore] public bool IsEmpty => Money == 0 && Things.Count == 0;

    /// <summary>Attaches items. Returns false if there is no space for another kind.</summary>
    public bool Enclose(Loot thing)
    {
        if (Things.FindIndex(other => other.Kind == thing.Kind) is >= 0 and var place)
            Things[place] = new Loot { Kind = thing.Kind, Count = Things[place].Count + thing.Count };
        else if (Things.Count < MaxKinds)
            Things.Add(thing);
        else
            return false;
        return true;
    }
}

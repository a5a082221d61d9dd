namespace Server.Social;

/// <summary>A card that a hero has pieces of. At level 0 it isn't his yet.</summary>
public sealed class Holding
{
    public int Level { get; set; }
    public int Pieces { get; set; }
}

/// <summary>Something in the card shop.</summary>
/// <param name="Card">Its id.</param>
/// <param name="Pieces">Below 0 for the whole card.</param>
/// <param name="Price">In fight souls.</param>
public sealed record Offer(int Card, int Pieces, int Price)
{
    public bool IsSold { get; set; }
}

/// <summary>A hero's cards, those that go into battle with him, and what the shop has for him.</summary>
public sealed class Album
{
    public const int Places = 6;
    public const uint FreeDrawEvery = 4 * 3600;

    /// <summary>By the card's id.</summary>
    public Dictionary<int, Holding> Cards { get; init; } = [];

    /// <summary>Ids, 0 for an empty place.</summary>
    public int[] Battle { get; init; } = new int[Places];

    /// <summary>What melted pieces become. The shop takes nothing else.</summary>
    public long Souls { get; set; }

    /// <summary>When the next draw is free, in calendar time.</summary>
    public uint FreeAt { get; set; }

    public Offer[] Offers { get; set; } = [];

    /// <summary>When they were laid out, in calendar time.</summary>
    public uint OffersSince { get; set; }

    /// <summary>Nobody waits for the days of a clock that was far ahead.</summary>
    public void PutRight(uint now) => (FreeAt, OffersSince) = (Math.Min(FreeAt, now + FreeDrawEvery), Math.Min(OffersSince, now));

    public int LevelOf(int card) => Cards.GetValueOrDefault(card)?.Level ?? 0;

    public Holding Find(int card)
    {
        if (!Cards.TryGetValue(card, out var holding))
            Cards.Add(card, holding = new Holding());
        return holding;
    }
}

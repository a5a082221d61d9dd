namespace Server.Social;

/// <summary>A card that the character owns, either whole or as shards. Its level is 0 until the character owns the whole card.</summary>
public sealed class Holding
{
    public int Level { get; set; }
    public int Pieces { get; set; }
}

/// <summary>An offer in the card shop.</summary>
/// <param name="Card">The card's ID.</param>
/// <param name="Pieces">The number of shards, or a negative number for the whole card.</param>
/// <param name="Price">The price in battle souls.</param>
public sealed record Offer(int Card, int Pieces, int Price)
{
    public bool IsSold { get; set; }
}

/// <summary>A character's cards, including the active ones, and the offers in the card shop.</summary>
public sealed class Album
{
    public const int Places = 6;
    public const uint FreeDrawEvery = 4 * 3600;

    /// <summary>The cards, keyed by ID.</summary>
    public Dictionary<int, Holding> Cards { get; init; } = [];

    /// <summary>The IDs of the active cards, with 0 for empty slots.</summary>
    public int[] Battle { get; init; } = new int[Places];

    /// <summary>The player's battle souls, which are the currency of the card shop. Players get them by dismantling shards.</summary>
    public long Souls { get; set; }

    /// <summary>The Unix time of the next free draw.</summary>
    public uint FreeAt { get; set; }

    public Offer[] Offers { get; set; } = [];

    /// <summary>The Unix time when the current offers were created.</summary>
    public uint OffersSince { get; set; }

    /// <summary>Corrects times that are too far in the future because the clock was ahead.</summary>
    public void PutRight(uint now) => (FreeAt, OffersSince) = (Math.Min(FreeAt, now + FreeDrawEvery), Math.Min(OffersSince, now));

    public int LevelOf(int card) => Cards.GetValueOrDefault(card)?.Level ?? 0;

    public Holding Find(int card)
    {
        if (!Cards.TryGetValue(card, out var holding))
            Cards.Add(card, holding = new Holding());
        return holding;
    }
}

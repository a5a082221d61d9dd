using GCGame.Table;
using Rules;
using Server.World;

namespace Server.Social;

/// <summary>The result of a draw.</summary>
/// <param name="Card">The card's ID.</param>
/// <param name="Pieces">The number of shards, or a negative number for the whole card.</param>
readonly record struct Drawn(int Card, int Pieces);

/// <summary>The rules for cards, including their bonuses, the draws and the card shop.</summary>
sealed class CardDealer(GameContent content, Random dice)
{
    public const int Whole = -1;
    const int Ten = 10, MinPieces = 3, MaxPieces = 8;
    const double WholeCard = 0.2;

    /// <summary>The probabilities of the three qualities, starting with the most common one.</summary>
    static readonly double[] chances = [0.66, 0.26, 0.08];

    static readonly int[] prices = [4, 10, 30];

    /// <summary>The hours at which the shop gets new offers, in the server's time zone.</summary>
    static readonly int[] hours = [9, 12, 18, 21];

    public Tab_CardMain? Find(int card) => content.Cards.GetValueOrDefault(card);

    public Tab_CardLevel? LevelOf(int card, int level) =>
        Find(card)?.CardLevelIDs.ElementAtOrDefault(level - 1) is { } id ? content.CardLevels.GetValueOrDefault(id) : null;

    /// <summary>Adds the bonuses of all cards and of complete sets. Active cards give an additional bonus.</summary>
    public void AddStrength(Album album, int[] values, int[] shares)
    {
        foreach (var (card, holding) in album.Cards)
            Add(LevelOf(card, holding.Level)?.BaseAttrIDs);
        foreach (var card in album.Battle)
            Add(LevelOf(card, album.LevelOf(card))?.ActiveAttrIDs);
        foreach (var set in content.CardSets.Values.Where(set => set.NeedCardIDs.Length > 0 && IsWithin(set.NeedCardIDs, album.Battle)))
            Add(set.AttrIDs);

        void Add(int[]? attributes)
        {
            foreach (var id in attributes ?? [])
            {
                if (content.CardAttributes.TryGetValue(id, out var attribute) && attribute.AttrID is > 0 and < Atb.Count)
                    (attribute.Cent != 0 ? shares : values)[attribute.AttrID] += attribute.AttrValue;
            }
        }
    }

    /// <summary>Whether the set is complete. A card that is listed twice must be active twice.</summary>
    static bool IsWithin(int[] set, int[] battle) => set.GroupBy(static card => card).All(card => battle.Count(other => other == card.Key) >= card.Count());

    /// <summary>Draws a card. The first draw always gives a whole card.</summary>
    public Drawn DrawOne(Album album) => Draw(album, album.Cards.Count == 0 ? 1 : WholeCard);

    Drawn Draw(Album album, double wholeCard)
    {
        var card = Pick(chances);
        var isWhole = album.LevelOf(card) == 0 && dice.NextDouble() < wholeCard;
        return new Drawn(card, isWhole ? Whole : dice.Next(MinPieces, MaxPieces + 1));
    }

    /// <summary>Draws ten cards. At least one is a whole card that the character does not own yet, as long as there is one.</summary>
    public Drawn[] DrawTen(Album album)
    {
        var drawn = new Drawn[Ten];
        for (var i = 0; i < Ten; i++)
            drawn[i] = Draw(album, WholeCard);
        var missing = content.Cards.Keys.Where(card => album.LevelOf(card) == 0).ToArray();
        if (missing.Length > 0 && Array.TrueForAll(drawn, static one => one.Pieces >= 0))
            drawn[^1] = new Drawn(missing[dice.Next(missing.Length)], Whole);
        return drawn;
    }

    int Pick(double[] shares)
    {
        var at = dice.NextDouble();
        var quality = 0;
        while (quality < shares.Length - 1 && (at -= shares[quality]) >= 0)
            quality++;
        Tab_CardMain[] of = [.. content.Cards.Values.Where(card => card.Quality == quality)];
        if (of.Length == 0)
            of = [.. content.Cards.Values];
        return of[dice.Next(of.Length)].Id;
    }

    public Offer[] LayOut()
    {
        var cards = content.Cards.Keys.ToArray();
        dice.Shuffle(cards);
        return [.. cards.Take(Album.Places).Select(card =>
        {
            var pieces = dice.Next(MinPieces, MaxPieces + 1);
            return new Offer(card, pieces, pieces * prices[Math.Clamp(Find(card)!.Quality, 0, prices.Length - 1)]);
        })];
    }

    /// <summary>Returns the last time at which the shop was due to get new offers.</summary>
    public static DateTime LastHour(DateTime now) =>
        Array.FindLast(hours, hour => hour <= now.Hour) is > 0 and var hour ? now.Date.AddHours(hour) : now.Date.AddDays(-1).AddHours(hours[^1]);
}

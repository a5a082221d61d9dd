using GCGame.Table;
using Rules;
using Server.World;

namespace Server.Social;

/// <summary>What comes of a draw.</summary>
/// <param name="Card">Its id.</param>
/// <param name="Pieces">Below 0 for the whole card.</param>
readonly record struct Drawn(int Card, int Pieces);

/// <summary>Knows the cards: what they add to a hero's strength, which of them come in a draw, what the shop has.</summary>
sealed class CardDealer(GameContent content, Random dice)
{
    public const int Whole = -1;
    const int Ten = 10, MinPieces = 3, MaxPieces = 8;
    const double WholeCard = 0.2;

    /// <summary>How often the three qualities come, the plain one first, and what a piece of them costs.</summary>
    static readonly double[] chances = [0.66, 0.26, 0.08];

    static readonly int[] prices = [4, 10, 30];

    /// <summary>Hours of the server's day at which the shop has something new.</summary>
    static readonly int[] hours = [9, 12, 18, 21];

    public Tab_CardMain? Find(int card) => content.Cards.GetValueOrDefault(card);

    public Tab_CardLevel? LevelOf(int card, int level) =>
        Find(card)?.CardLevelIDs.ElementAtOrDefault(level - 1) is { } id ? content.CardLevels.GetValueOrDefault(id) : null;

    /// <summary>What all his cards give, those in battle once more, and the sets that are complete there.</summary>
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

    /// <summary>A card that the set names twice has to stand there twice.</summary>
    static bool IsWithin(int[] set, int[] battle) => set.GroupBy(static card => card).All(card => battle.Count(other => other == card.Key) >= card.Count());

    /// <summary>Nobody's first draw brings mere pieces.</summary>
    public Drawn DrawOne(Album album) => Draw(album, album.Cards.Count == 0 ? 1 : WholeCard);

    Drawn Draw(Album album, double wholeCard)
    {
        var card = Pick(chances);
        var isWhole = album.LevelOf(card) == 0 && dice.NextDouble() < wholeCard;
        return new Drawn(card, isWhole ? Whole : dice.Next(MinPieces, MaxPieces + 1));
    }

    /// <summary>One of them is a card that the hero hasn't got yet, as long as there is any.</summary>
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

    /// <summary>When the shop had something new last.</summary>
    public static DateTime LastHour(DateTime now) =>
        Array.FindLast(hours, hour => hour <= now.Hour) is > 0 and var hour ? now.Date.AddHours(hour) : now.Date.AddDays(-1).AddHours(hours[^1]);
}

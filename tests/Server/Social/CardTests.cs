/*
 * Checks the card album: levelling and activating cards, drawing them for free or for ingots,
 * recycling them, and buying from a shop whose offers change. The Arena gets small rule tables
 * written here, so that each expected number can be worked out by hand. Tests set up the server's
 * own Album object directly, send requests through Ask, and then compare the album with the
 * packets that the client received. The wall clock is a separate object from the server's steps,
 * which allows a test to move one without the other.
 */
using Rules;
using Server.Social;
using Server.Tests.Combat;
using Operation = CG_Card_Operation.CardOperationType;

namespace Server.Tests.Social;

public class CardTests
{
    /// <summary>
    /// The attribute number under which the client is told its amount of ingots.
    /// </summary>
    const int Ingots = 3;

    /// <summary>
    /// Level 1 costs 5 pieces and gives 3 attack, level 2 costs 10 more and gives 6 in total. An
    /// active card adds 10. Owning an active set of cards 1 and 2 adds 50 percent, as attribute 3
    /// has Cent set.
    /// </summary>
    readonly Arena arena = new()
    {
        ["CardMain"] = """
            [{"Id": 1, "Quality": 0, "RecoveryFightSoul": 2, "CardLevelIDs": [1, 2]}, {"Id": 2, "Quality": 1, "RecoveryFightSoul": 5, "CardLevelIDs": [1, 2]},
             {"Id": 3, "Quality": 2, "RecoveryFightSoul": 9, "CardLevelIDs": [1, 2]}]
            """,
        ["CardLevel"] = """
            [{"Id": 1, "NeedPieces": 5, "BaseAttrIDs": [1], "ActiveAttrIDs": [2]}, {"Id": 2, "NeedPieces": 10, "BaseAttrIDs": [1, 1], "ActiveAttrIDs": [2]}]
            """,
        ["CardAttr"] = """[{"Id": 1, "AttrID": 24, "AttrValue": 3}, {"Id": 2, "AttrID": 24, "AttrValue": 10}, {"Id": 3, "AttrID": 24, "AttrValue": 50, "Cent": 1}]""",
        ["CardYoke"] = """[{"Id": 1, "NeedCardIDs": [1, 2], "AttrIDs": [3]}]"""
    };
    /// <summary>
    /// Ten o'clock lies between two of the shop's hours, 9 and 18, so the offers do not change by
    /// themselves during a short test.
    /// </summary>
    readonly DayClock clock = new(new DateTimeOffset(2026, 1, 30, 10, 0, 0, TimeSpan.Zero));
    readonly GameClient client;
    readonly Album album;

    public CardTests()
    {
        // The clock has to be in place before Anna enters, and the packets of her login are
        // cleared so that the tests see only answers to their own requests.
        arena.Clock = clock;
        client = arena.Enter("anna");
        album = arena.Server.Accounts.Find("anna")!.Characters[0].Album;
        client.Receive();
        client.Packets.Clear();
    }

    /// <summary>
    /// A parameter that is null is left unset instead of being sent as 0. The draw tests need the
    /// difference: GetOne with 1 asks for the free draw, and without a parameter for a paid one.
    /// Cards are numbered from 0 here, so 0 means the card with Id 1.
    /// </summary>
    void Ask(Operation operation, int? first = null, int? second = null)
    {
        var request = new CG_Card_Operation();
        request.SetNType((int)operation);
        if (first is { } a)
            request.SetNParam1(a);
        if (second is { } b)
            request.SetNParam2(b);
        client.Send(request, MessageID.PACKET_CG_CARD_OPERATION);
        arena.Server.Step(0.5);
    }

    int Attack => arena.FighterOf("anna")[Atb.Attack];
    /// <summary>
    /// Lists each card as its Id, level and remaining pieces. "1: 2 1" is card 1 at level 2 with 1
    /// piece left.
    /// </summary>
    string Holdings => string.Join(", ", album.Cards.OrderBy(static card => card.Key).Select(static card => $"{card.Key}: {card.Value.Level} {card.Value.Pieces}"));

    [Fact]
    public void Cards_raise_their_owners_attributes()
    {
        (album.Find(1).Pieces, album.Find(2).Pieces) = (16, 5);
        Assert.Equal(40, Attack);
        Ask(Operation.LevelUp, 0);
        Ask(Operation.LevelUp, 1);
        Assert.Equal(46, Attack);
        Ask(Operation.LevelUp, 0);
        Assert.Equal((49, "1: 2 1, 2: 1 0"), (Attack, Holdings));
        Ask(Operation.Battle, 0);
        Assert.Equal(59, Attack);
        // Both cards are now active and form a set.
        Ask(Operation.Battle, 1);
        // Levels give 9 and the two active cards 20, which makes 69. The set adds half of the
        // basic 40 and not half of 69, so the result is 89.
        Assert.Equal(89, Attack);
        // A second request for an active card deactivates it. Its slot becomes 0 and card 2 stays
        // in the second slot instead of moving up.
        Ask(Operation.Battle, 0);
        Assert.Equal((59, 0, 2), (Attack, album.Battle[0], album.Battle[1]));
        Assert.Equal([0, 2, 0, 0, 0, 0], client.Take<GC_Card_Data>(MessageID.PACKET_GC_CARD_DATA)[^1].aBattleCardsList);
    }

    [Fact]
    public void Card_draws_cost_their_price()
    {
        // The first draw is free. The second is refused because the free draw is used up, and the
        // third because Anna has no ingots.
        Ask(Operation.GetOne, 1);
        Ask(Operation.GetOne, 1);
        Ask(Operation.GetOne);
        // Refused draws are also answered, because the client waits for the result.
        Assert.Equal([1, 0, 0], client.Take<GC_Card_Get>(MessageID.PACKET_GC_CARD_GET).Select(static drawn => drawn.aCardsCount));
        var goods = arena.Server.Accounts.Find("anna")!.Characters[0].Goods;
        goods.Earn(0, 3300);
        // Ten cards cost 2700 ingots, which leaves 600 of the 3300. A single card costs 300.
        Ask(Operation.GetMulti);
        var drawn = Assert.Single(client.Take<GC_Card_Get>(MessageID.PACKET_GC_CARD_GET)).aCardsList;
        Assert.Equal(10, drawn.Count);
        Assert.Contains(drawn, static card => card.WPiecesNum < 0);
        Assert.Equal(600, goods.Ingots);
        arena.Server.Step(0.5);
        // No player can send requests this fast.
        for (var i = 0; i < 300; i++)
        {
            var request = new CG_Card_Operation();
            request.SetNType((int)Operation.GetOne);
            client.Send(request, MessageID.PACKET_CG_CARD_OPERATION);
        }
        // The balance would pay for two draws, but only one of the 300 requests may be served
        // within this step.
        arena.Server.Step(0.1);
        Assert.Equal((300, 1), (goods.Ingots, client.Take<GC_Card_Get>(MessageID.PACKET_GC_CARD_GET).Sum(static drawn => drawn.aCardsCount)));
        Assert.Equal(300, client.Take<GC_CharBigAtbChange>(MessageID.PACKET_GC_CHARBIGATBCHANGE).Last(static change => change.NAtbType == Ingots).NAtbValue);
    }

    /// <summary>Clients count down the time to the next free draw by themselves.</summary>
    [Fact]
    public void Free_draws_are_correct_after_the_clock_was_changed()
    {
        const int fourHours = 4 * 3600;
        Ask(Operation.GetOne, 1);
        Assert.Equal([fourHours], Told());
        // Both clocks advance by the same second, so the client's own countdown stays right and no
        // packet is needed.
        for (var i = 0; i < 30; i++)
            Pass(1, 1);
        Assert.Empty(Told());
        // The clock jumps an hour while the server runs for a moment, so the client has to be
        // corrected: 14,400 - 3,630 = 10,770 seconds.
        Pass(3600, 0.01);
        Assert.Equal([fourHours - 3630], Told());
        // The client sends the request before it is notified that the draw is free.
        clock.Pass(TimeSpan.FromHours(3));
        Ask(Operation.GetOne);
        Assert.Equal(2, client.Take<GC_Card_Get>(MessageID.PACKET_GC_CARD_GET).Count);
        Assert.Equal([fourHours], Told());

        const int week = 7 * 24 * 3600;
        Pass(week, 0.01);
        Ask(Operation.GetOne, 1);
        Told();
        // After the draw a week ahead, turning the clock back would leave a wait of a week and
        // four hours. The wait must be cut to four hours.
        Pass(-week, 0.01);
        Assert.Equal([fourHours], Told());
        Pass(1, 1);
        Assert.Empty(Told());
        var offers = album.Offers;
        // Thirteen hours take the clock from about 14:00 past 18:00 and 21:00, so the free draw is
        // due and the shop has new offers.
        Pass(13 * 3600, 0.01);
        Assert.Equal([0], Told());
        Assert.NotSame(offers, album.Offers);

        void Pass(int seconds, double ofTheServer)
        {
            clock.Pass(TimeSpan.FromSeconds(seconds));
            arena.Server.Step(ofTheServer);
        }

        IEnumerable<int> Told() =>
            client.Take<GC_Card_Data>(MessageID.PACKET_GC_CARD_DATA).Where(static news => news.HasNFreeGetLeftTime).Select(static news => news.NFreeGetLeftTime).ToArray();
    }

    [Fact]
    public void The_shop_sells_each_offer_once()
    {
        album.Find(3).Pieces = 5;
        // Card 3 gives 9 souls for each piece, so 5 pieces give 45.
        Ask(Operation.Recycle, 2, 5);
        Assert.Equal((45, 3), (album.Souls, album.Offers.Length));
        var cheap = Array.FindIndex(album.Offers, static offer => offer.Card == 1);
        var price = album.Offers[cheap].Price;
        Ask(Operation.BuyItem, cheap);
        Ask(Operation.BuyItem, cheap);
        Assert.Equal((45 - price, album.Offers[cheap].Pieces), (album.Souls, album.Cards[1].Pieces));
        Assert.Equal(1 << cheap, client.Take<GC_Card_Data>(MessageID.PACKET_GC_CARD_DATA)[^1].WShopItemMask);
        // Without ingots the refresh is refused and the sold offer stays sold. The 50 ingots
        // earned below are enough for it.
        Ask(Operation.Refresh);
        Assert.True(album.Offers[cheap].IsSold);
        arena.Server.Accounts.Find("anna")!.Characters[0].Goods.Earn(0, 50);
        Ask(Operation.Refresh);
        Assert.DoesNotContain(album.Offers, static offer => offer.IsSold);
        // The offers have changed since the client received them. The request must not buy another one instead.
        (album.Souls, album.OffersSince) = (1000, 0);
        Ask(Operation.BuyItem, 0);
        Assert.Equal(1000, album.Souls);
    }

    /// <summary>Sends requests for cards that do not exist or are not owned, and requests with invalid numbers.</summary>
    [Fact]
    public void Invalid_card_requests_change_nothing()
    {
        // One piece fewer than level 1 needs, so even a request for this existing card has to
        // fail.
        album.Find(1).Pieces = 4;
        foreach (var operation in Enum.GetValues<Operation>().Append((Operation)0).Append((Operation)99))
        {
            // Negative amounts must not add pieces, and the largest and smallest integers must not
            // overflow into a valid card number.
            foreach (var (first, second) in ((int, int)[])[(0, 0), (0, 5), (0, -5), (-1, 1), (99, 1), (int.MaxValue, int.MaxValue), (int.MinValue, 1)])
            {
                // Drawing one card is left out because the free draw would rightly succeed.
                if (operation != Operation.GetOne)
                    Ask(operation, first, second);
            }
        }
        Assert.Equal(("1: 0 4", 0, 0), (Holdings, album.Souls, album.Battle.Sum()));
        Assert.Empty(client.Take<GC_Card_Data>(MessageID.PACKET_GC_CARD_DATA));
    }

    /// <summary>
    /// The offers change at 9, 18 and 21 o'clock. Before 9 the last change was at 21 o'clock on the
    /// previous day, here in the previous month, and the exact hour already counts as the new
    /// period.
    /// </summary>
    [Theory]
    [InlineData("2031-03-01 08:59", "2031-02-28 21:00")]
    [InlineData("2031-03-01 09:00", "2031-03-01 09:00")]
    [InlineData("2031-03-01 20:59", "2031-03-01 18:00")]
    public void The_shop_gets_new_offers_at_certain_hours(string now, string last) => Assert.Equal(DateTime.Parse(last), CardDealer.LastHour(DateTime.Parse(now)));
}

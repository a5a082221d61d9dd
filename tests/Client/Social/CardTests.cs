/*
 * Tests the card collection of the player: how server messages update it, when the red dot
 * appears, what cards and sets add to the attributes, and how draws are requested. Small tables
 * define the cards, levels and sets. The helpers Battle and Cards build messages, Receive passes
 * them to the handler, and the results are read from the CardManager of the client. Requests to
 * the server end up in the recorded link.
 */
using ClientTests.Net;
using Connection;
using SPacket.SocketInstance;
using static GlobalDefine;

public sealed class CardTests : IDisposable
{
    /// <summary>
    /// Some rows are special cases: card 3 refers to a level that does not exist, set 2 needs the
    /// same card twice, and set 3 needs no card. Attribute 3 is a percentage because of its Cent
    /// value. The brackets in the dictionary make visible which format a description uses.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["CardMain"] = """
            [{ "Id": 1, "Name": "Ferry", "CardLevelIDs": [1, 2] }, { "Id": 2, "Name": "Heron", "CardLevelIDs": [1, 2], "Quality": 2 },
             { "Id": 3, "Name": "Lamp", "CardLevelIDs": [9] }]
            """,
        ["CardLevel"] = """
            [{ "Id": 1, "NeedPieces": 5, "BaseAttrIDs": [1], "ActiveAttrIDs": [2] }, { "Id": 2, "NeedPieces": 20, "BaseAttrIDs": [1, 1, 1, 1, 1, 1, 1], "ActiveAttrIDs": [2, 3] }]
            """,
        ["CardAttr"] = """
            [{ "Id": 1, "AttrID": 24, "AttrValue": 10 }, { "Id": 2, "AttrID": 26, "AttrValue": 3 }, { "Id": 3, "AttrID": 26, "AttrValue": 4, "Cent": 1 },
             { "Id": 4, "AttrID": 160, "AttrValue": 4 }]
            """,
        ["CardYoke"] = """
            [{ "Id": 1, "Name": "Lake", "NeedCardIDs": [1, 2], "AttrIDs": [1, 3, 4] }, { "Id": 2, "Name": "Twins", "NeedCardIDs": [2, 2], "AttrIDs": [1] },
             { "Id": 3, "Name": "Nobody", "AttrIDs": [1] }]
            """,
        ["GameAtb"] = """[{ "Id": 24, "TraitName": "Attack" }, { "Id": 26, "TraitName": "Defence", "TraitCentName": "All defence" }, { "Id": 160, "TraitName": "Luck" }]""",
        ["StrDictionary"] = """
            [{ "Id": 20, "StrDictionary": "{0}: {1}" }, { "Id": 160, "StrDictionary": "<{0}>" }, { "Id": 161, "StrDictionary": "({0})" }]
            """,
    });
    readonly RecordedLibrary link = new();
    readonly CardManager cards;

    public CardTests()
    {
        // The link must be in place before the client is created, so that its requests are
        // recorded.
        ConnectionLibrary.Current = link;
        cards = ClientNetMng.GetInstance().CreateMainClientCI().cardManager;
    }

    public void Dispose() => game.Dispose();

    static void Receive(GC_Card_Data news) => new GC_CARD_DATAHandler().Execute(news);

    static GC_Card_Data Battle(params int[] cards)
    {
        var news = new GC_Card_Data();
        foreach (var card in cards) news.AddABattleCards(card);
        return news;
    }

    /// <summary>
    /// Index is the zero-based position of a card, so index 0 stands for the card with ID 1.
    /// </summary>
    static GC_Card_Data Cards(params (int Index, int Level, int Pieces)[] cards)
    {
        var news = new GC_Card_Data();
        foreach (var (index, level, pieces) in cards) news.AddACards(new SCardData { BIndex = index, BLevel = level, WPiecesNum = pieces });
        return news;
    }

    [Fact]
    public void Messages_change_only_the_values_they_contain()
    {
        var offer = new GC_Card_Data { WShopItemMask = 4, NFreeGetLeftTime = 90, WRefreshShopNeedMoney = 50 };
        offer.AddAShopItems(new SCardShopItem { WGoodsID = 2, WGoodsNum = -1, WGoodsPrice = 30, WGoodsType = 0 });
        Receive(offer);
        Receive(Battle(1, 2, 3, 4, 5, 6, 7));
        // Only the first three of the six places are overwritten, and 0 empties a place. The
        // seventh card of the previous message has been dropped, which gives 3, 0, 1, 4, 5, 6.
        Receive(Battle(3, 0, 1));
        // Indexes -1 and 100 are outside the collection and are skipped without affecting the
        // entries after them.
        Receive(Cards((-1, 9, 9), (100, 9, 9), (0, 1, 4), (99, 2, 5)));
        // Only the first 100 entries of a message are read. The entry for index 2 is number 101,
        // so card 3 stays at level 0.
        Receive(Cards([.. Enumerable.Repeat((1, 1, 1), 100), (2, 1, 1)]));
        Receive(new GC_Card_Data { NFightSoulNum = 8 });
        Assert.Equal([3, 0, 1, 4, 5, 6], cards.card.battleCards);
        Assert.Equal((1, 4, 1, 0, 5), (cards.LevelOf(1), cards.PiecesOf(1), cards.LevelOf(2), cards.LevelOf(3), cards.PiecesOf(100)));
        Assert.Equal((4, 90, 50, 8, 2, -1, 30),
            (cards.card.shopItemsMask, cards.card.freeGetTime, cards.card.refreshNeedMoney, cards.card.fightSoulNum, cards.card.shopItems[0].goodID,
            cards.card.shopItems[0].goodNum, cards.card.shopItems[0].goodPrice));
        Assert.False(cards.IsSysRefreshShop());
        // The shop counts as refreshed if the message contains this field, whatever its value.
        Receive(new GC_Card_Data { BSysRefreshShop = 0 });
        Assert.True(cards.IsSysRefreshShop());
    }

    [Fact]
    public void The_red_dot_appears_if_there_is_something_to_do()
    {
        // The time until the free draw is still 0 here, which is reason enough for the dot. It is
        // raised next so that only the cards decide.
        Assert.True(cards.IconNeedShowRedPoint());
        cards.card.freeGetTime = 2;
        // The level of the third card is not in the table.
        Receive(Cards((0, 0, 4), (1, 2, 99), (2, 0, 99)));
        Assert.Equal((false, -1, -1, -1, 20), (cards.IconNeedShowRedPoint(), cards.GetLevelUpNeedPieces(1, 0), cards.GetLevelUpNeedPieces(1, 3), cards.GetLevelUpNeedPieces(3, 1),
            cards.GetLevelUpNeedPieces(2, 2)));
        Receive(Cards((0, 0, 5)));
        Assert.True(cards.IconNeedShowRedPoint());
        // Three seconds pass although only two are left, and the countdown must stop at 0.
        for (var i = 0; i < 3; i++) cards.UpdateOneSecond();
        Assert.Equal(0, cards.card.freeGetTime);
    }

    /// <summary>The active cards, which of the two sets are complete, and the missing cards. The second set requires the same card twice.</summary>
    [Theory]
    [InlineData(new[] { 1, 2 }, true, false, "")]
    [InlineData(new[] { 2 }, false, false, "1")]
    [InlineData(new[] { 2, 0, 0, 2, 1, 0 }, true, true, "")]
    [InlineData(new int[] { }, false, false, "1 2")]
    public void A_set_is_complete_when_all_its_cards_are_active(int[] battle, bool lake, bool twins, string missing)
    {
        Receive(Battle(battle));
        List<int>? lack = [];
        // Set 3 requires no cards and set 8 is not in the table. Neither may count as complete.
        Assert.Equal((lake, twins, false, false), (cards.IsYokeActive(1, ref lack), cards.IsYokeActive(2), cards.IsYokeActive(3), cards.IsYokeActive(8)));
        Assert.Equal(missing, string.Join(' ', lack!));
        cards.CalculateYokeAtb(out var plain, out var cent);
        // Each complete set adds 10 to attribute 24, so both together give 20. The 4 percent come
        // only from the first set.
        Assert.Equal(((lake ? 10 : 0) + (twins ? 10 : 0), lake ? 4 : 0), (plain[24], cent[26]));
        Assert.Equal([1, 2], cards.GetMyYokes(2));
    }

    [Fact]
    public void All_cards_add_attributes_and_active_ones_add_more()
    {
        Receive(Cards((0, 1, 0), (1, 2, 0)));
        Receive(Battle(2, 3));
        cards.CalculateBaseAtb(out var plain, out _);
        cards.CalculateActiveAtb(out var active, out var activeCent);
        // Only five attributes count at each level.
        Assert.Equal((60, 3, 4), (plain[24], active[26], activeCent[26]));
        var and = Captions.Of("、");
        // Active cards are set in angle brackets. The attributes and the whole text get them only
        // once the set is complete; until then the text is in round brackets.
        Assert.Equal($"(Ferry{and}<Heron>: {Plain("Attack", 10)}{and}{Cent("All defence", 4)}{and}{Plain("Luck", 4)})", Description(1, 2));
        Assert.Equal($"<<Ferry>{and}<Heron>: <{Plain("Attack", 10)}>{and}<{Cent("All defence", 4)}>{and}<{Plain("Luck", 4)}>>", Description(1, 1, 2));

        static string Plain(string name, int value) => string.Format(Captions.Of("{0}{1}"), name, value);
        static string Cent(string name, int value) => string.Format(Captions.Of("{0}{1}%"), name, value);

        string Description(int yoke, params int[] battle)
        {
            // A message changes only the places it contains, so zeros are added to remove the
            // cards of the previous call.
            Receive(Battle([.. battle, 0, 0, 0, 0]));
            return cards.GetCardYokeDesc(yoke);
        }
    }

    /// <summary>
    /// A refresh time already counts as past when it is reached: one second before 21:00 the next
    /// offer is number 3, and at 21:00 it is number 0 of the next day.
    /// </summary>
    [Theory]
    [InlineData("08:59:59", 0)]
    [InlineData("12:00:00", 2)]
    [InlineData("20:59:59", 3)]
    [InlineData("21:00:00", 0)]
    public void The_shop_has_new_offers_four_times_a_day(string now, int next) => Assert.Equal(next, CardManager.NextRefresh(TimeSpan.Parse(now)));

    [Fact]
    public void A_draw_waits_for_the_previous_one_and_requires_ingots()
    {
        Assert.True(cards.DrawOne());
        // Returns true as well, but sends nothing while the first draw is unanswered, so there is
        // only one frame.
        Assert.True(cards.DrawOne());
        Assert.Equal(["FE00009F08041001"], link.Frames);
        // The response ends the wait at once, and the next draw need not wait for the three
        // seconds to pass.
        new GC_CARD_GETHandler().Execute(new GC_Card_Get());
        Assert.Equal(0, CardManager.getCardCoolDown);
        // Without a free draw, both kinds need ingots. Five seconds are long enough that the last
        // draw below is still a paid one, whose frame lacks the final 1001 of the free draw.
        cards.card.freeGetTime = 5;
        Assert.Equal((false, false), (cards.DrawOne(), cards.DrawTen()));
        ClientCI.GetClientCI()!.SetBigtAtb((int)CharBigAtb.ChgBigAtb_YuanBao, 2700);
        Assert.True(cards.DrawTen());
        cards.UpdateOneSecond();
        // One second after the request for ten cards, a draw is still accepted without being sent.
        Assert.True(cards.DrawOne());
        Assert.Equal(2, link.Frames.Count);
        // A response that does not arrive within three seconds is considered lost.
        game.Step(90);
        Assert.True(cards.DrawOne());
        Assert.Equal(["FE00009F08041001", "FE00009F0805", "FE00009F0804"], link.Frames);
    }
}

/*
 * Hands card messages straight to their handlers and checks what the card windows show and what
 * CardManager keeps. Collection builds one player's state, which the first test carries through
 * album, formation, draw, shop, detail view and tooltip of a single window, so its steps rely on
 * the tab and filter left by the steps before. The second test sends the results of draws and
 * follows their reveal over time. Windows load and animate over several frames, which is why the
 * stage is stepped between an action and its check.
 */
using Engine;
using SPacket.SocketInstance;
using WidgetKit;

/// <summary>Tests for the card windows, with the real templates and cards sent by a server.</summary>
public class CardWindowTests
{
    static void Receive(GC_Card_Data news) => new GC_CARD_DATAHandler().Execute(news);

    static GC_Card_Data Collection()
    {
        // 3729 seconds are 1:02:09, the countdown expected on the draw tab. BSysRefreshShop = 1
        // raises the flag that must fall when the shop is shown.
        var news = new GC_Card_Data { NFightSoulNum = 130, NFreeGetLeftTime = 3729, WRefreshShopNeedMoney = 50, BSysRefreshShop = 1, WShopItemMask = 2 };
        foreach (var (index, level, pieces) in ((int, int, int)[])[(0, 1, 15), (3, 2, 4), (5, 1, 0), (6, 3, 12), (7, 1, 3), (8, 1, 1), (12, 2, 0), (13, 1, 7), (15, 0, 4)])
            news.AddACards(new SCardData { BIndex = index, BLevel = level, WPiecesNum = pieces });
        // Cards count from 1 here, but BIndex counts from 0: 1, 13, 14, 4 and 6 are the indexes 0,
        // 12, 13, 3 and 5, all in the collection above.
        foreach (var card in (int[])[1, 13, 14, 4, 6, 0]) news.AddABattleCards(card);
        foreach (var (card, pieces, price) in ((int, int, int)[])[(2, 5, 20), (5, 4, 40), (10, 3, 90), (16, -1, 200), (9, 6, 60), (1, 8, 32)])
            news.AddAShopItems(new SCardShopItem { WGoodsID = card, WGoodsType = 0, WGoodsNum = pieces, WGoodsPrice = price });
        return news;
    }

    static string TextOf(SceneObject window, string path) => window.Transform.Find(path)!.Object.Get<Label>()!.Text;
    static SceneObject Find(SceneObject window, string path) => window.Transform.Find(path)!.Object;

    [Fact]
    public void The_window_shows_the_players_cards()
    {
        using var stage = new ContentStage();
        ClientNetMng.GetInstance().CreateMainClientCI();
        Receive(Collection());
        var window = stage.Open(UIInfo.CardMainUI);
        var book = window.GetInTree<CardTabHandBook>(true)!;
        // Nine cards were received, but 16 cells are active on two pages, so the album also shows
        // cards the player lacks. With the orange filter four cells remain, and the page left
        // without cells must go.
        Assert.Equal((16, 2), (book.cardItems.Count(static cell => cell!.Object.Active), book.pageGrids.Count(static page => page!.Object.Active)));
        stage.Run.Step(20);
        stage.Shoot("cards-album");
        book.OnQualityOrangeClick();
        Assert.Equal((4, 1), (book.cardItems.Count(static cell => cell!.Object.Active), book.pageGrids.Count(static page => page!.Object.Active)));
        // The full list is needed again below, where the first cell is clicked and the arrows lead
        // to card 16.
        book.OnQualityAllClick();

        stage.Tap(Find(window, "Main/Tabs/Formation/Normal"));
        stage.Run.Step(20);
        stage.Shoot("cards-battle");
        stage.Tap(Find(window, "Main/Tabs/TenDraw/Normal"));
        stage.Run.Step(20);
        stage.Shoot("cards-draw");
        // The last digit is left open, because the countdown from 1:02:09 goes on while the stage
        // steps.
        Assert.Contains("1:02:0", TextOf(window, "Main/TenDraw/Free"));
        Assert.True(CardManager.Mine!.IsSysRefreshShop());
        stage.Tap(Find(window, "Main/Tabs/Shop/Normal"));
        stage.Run.Step(20);
        stage.Shoot("cards-shop");
        Assert.False(CardManager.Mine!.IsSysRefreshShop());

        CardMainUILogic.Instance()!.OnHandBookButtonClick();
        book.cardItems[0]!.OnCardClick_HandBook();
        stage.Run.Step(20);
        stage.Shoot("cards-detail");
        var detail = window.GetInTree<CardItemDetail>(true)!;
        Assert.Equal((false, true, "15/15"), (detail.leftButton!.Active, detail.rightButton!.Active, detail.cardPieceLabel!.Text));
        // Fifteen clicks lead from card 1 to card 16. The other five must change nothing, since
        // the row of cards ends there and does not start again.
        for (var i = 0; i < 20; i++) detail.OnRightArrawClick();
        Assert.Equal((true, false, 16), (detail.leftButton.Active, detail.rightButton.Active, detail.cardItemBase!.cardID));

        CardTipsManager.ShowCardTips(1, Find(window, "Frame").Transform.Position, CardTipsManager.CardTipsType.CARDTIPSTYPE_SHOP);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUIGameObject(UIInfo.ToolTipsUI).Lives(out var tip) && tip.GetInTree<CardTipsManager>(true) != null));
        stage.Run.Step(10);
        stage.Shoot("cards-tip");
        var tip = UIManager.Instance!.GetUIGameObject(UIInfo.ToolTipsUI)!;
        // The player has card 1 (BIndex 0) at level 1, yet a tip of the shop type shows level 0.
        Assert.Equal("0", tip.GetInTree<CardTipsManager>(true)!.cardItemBase!.cardLevelNum!.Text);
        // The tooltip is reused for another card, and its rows must be arranged one below the other again.
        CardTipsManager.ShowCardTips(4, Find(window, "Frame").Transform.Position, CardTipsManager.CardTipsType.CARDTIPSTYPE_BATTLE);
        Assert.True(stage.Run.StepUntil(() => tip.GetInTree<CardTipsManager>() is { cardItemBase.cardID: 4 }));
        var rows = tip.Get<ToolTipsManager>()!.ItemTips_UITable!.ChildList();
        Assert.All(rows.Zip(rows.Skip(1)), static pair => Assert.True(pair.First.LocalPosition.y - pair.Second.LocalPosition.y > 15f));
        // A click beside the tooltip closes it and must not press the button underneath.
        stage.Tap(window.GetInTree<TopBarLogic>(false)!.CloseTrigger!.Object);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUIGameObject(UIInfo.ToolTipsUI) == null));
        Assert.True(UIManager.Instance.IsUIShow(UIInfo.CardMainUI));
        Assert.True(HelpUILogic.GetHelpUIDictionaryID() > 0);
        UIManager.CloseUI(UIInfo.CardMainUI);
        stage.Run.Step(2);
        Assert.Equal(-1, HelpUILogic.GetHelpUIDictionaryID());
        Assert.Empty(stage.Run.TakeErrors());
    }

    [Fact]
    public void Drawn_cards_are_revealed_one_by_one()
    {
        using var stage = new ContentStage();
        ClientNetMng.GetInstance().CreateMainClientCI();
        Draw(1);
        // Another draw is not possible until the player has seen these cards.
        CardManager.Mine!.DrawOne();
        Assert.Equal(0, CardManager.getCardCoolDown);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUIGameObject(UIInfo.CardGetUI) != null));
        var window = UIManager.Instance!.GetUIGameObject(UIInfo.CardGetUI)!.Get<CardGetUILogic>()!;
        var first = window.cardItems[0];
        Draw(10);
        // The open window takes the second draw: it grows to ten cells and keeps the first one.
        Assert.Equal((10, first), (window.cardItems.Count, window.cardItems[0]));
        Assert.True(stage.Run.StepUntil(() => IsUp(2)));
        Assert.False(IsUp(9));
        stage.Shoot("cards-drawn-some");
        Assert.True(stage.Run.StepUntil(() => IsUp(9)));
        stage.Run.Step(40);
        stage.Shoot("cards-drawn");
        Draw(1);
        Assert.Equal(1, window.cardItems.Count(static cell => cell.Object.Active));
        Assert.Empty(stage.Run.TakeErrors());

        bool IsUp(int card) => window.cardItems[card].cardGetEffect!.Active;

        static void Draw(int count)
        {
            var drawn = new GC_Card_Get { };
            // Since 5 and 16 have no common factor, ten draws give ten different cards: 0, 5, 10,
            // 15, 4 and so on. Draws 0, 3, 6 and 9 carry -1 instead of a number of pieces.
            for (var i = 0; i < count; i++) drawn.AddACards(new SCardGet { BIndex = i * 5 % 16, WPiecesNum = i % 3 == 0 ? -1 : i });
            new GC_CARD_GETHandler().Execute(drawn);
        }
    }
}

/*
 * Shows the card shop's offers and sends refresh and purchase requests. Init makes one cell for
 * each slot, and Refresh then clears and refills the cells from the offers in CardManager.Mine.
 * OnFrame runs Update, which rewrites the refresh time when it changes and clears the mark for new
 * offers. A cell stores just the index and the ID of its offer, and reads the offer again on a
 * click. Refreshing and buying both end in SendCardOperation, and nothing here alters the offers
 * or the balance.
 */
using System.Globalization;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>The shop tab, with six offers that cost battle souls. The offers change several times a day.</summary>
public class CardTabShop : CardTab
{
    /// <summary>
    /// IDs of texts for Utils.GetDicByID, not prices or times.
    /// </summary>
    const int RefreshPrice = 35, NextRefresh = 36, AskRefresh = 39;

    public CardItemShop?[] cardItems = new CardItemShop?[CardManager.MaxNum_ShopItem];
    public GridLayout? shopGrid;
    public EngineObject? carditemShopPrefab;
    public Label? needMoneyTipsLabel, nextRefreshTimeLabel;
    /// <summary>
    /// -1 is not a valid index into refreshShopTime, so the first Update writes the label.
    /// </summary>
    int shownRefresh = -1;

    public override void Init()
    {
        if (shopGrid != null && carditemShopPrefab != null)
            for (var i = 0; i < cardItems.Length; i++)
                cardItems[i] = MakeCell<CardItemShop>(carditemShopPrefab, shopGrid.Object, string.Create(CultureInfo.InvariantCulture, $"cardItem{i:D2}"));
        Refresh();
        if (shopGrid != null) shopGrid.Reposition();
        Update();
    }

    public override void Refresh()
    {
        for (var i = 0; i < cardItems.Length; i++)
        {
            if (!cardItems[i].Lives(out var cell)) continue;
            // Init can return early and never removes the sold-out mark, so without Clear a cell
            // could keep the last card's text or a hidden buy button.
            cell.Clear();
            cell.Init(i);
        }
        InitTips();
    }

    public void InitTips()
    {
        if (needMoneyTipsLabel != null && CardManager.Mine is { } cards) needMoneyTipsLabel.Text = Utils.GetDicByID(RefreshPrice, cards.card.refreshNeedMoney);
    }

    public override void OnFrame() => Update();

    public void Update()
    {
        var next = CardManager.GetNextRefreshShopTime();
        // Update runs on each frame, so the text is built again only when the index of the next
        // refresh changes.
        if (nextRefreshTimeLabel != null && next != shownRefresh)
        {
            shownRefresh = next;
            nextRefreshTimeLabel.Text = Utils.GetDicByID(NextRefresh, CardManager.refreshShopTime[next].Hours);
        }
        UpdateSysRefreshShop();
    }

    /// <summary>Marks new offers as seen while the tab is open.</summary>
    public void UpdateSysRefreshShop()
    {
        if (isShow && CardManager.Mine is { card.sysRefreshShop: true } cards) cards.card.sysRefreshShop = false;
    }

    public void OnRefreshClick()
    {
        if (CardManager.Mine is not { } cards) return;
        // Having exactly the price is enough: at a price of 50, a balance of 49 stops here and 50
        // opens the question.
        if (cards.YuanBao < cards.card.refreshNeedMoney) CardTabTenDraw.ShowTooFewIngots();
        else MessageBoxLogic.OpenOKCancelBox(Utils.GetDicByID(AskRefresh, cards.card.refreshNeedMoney), Captions.Of("提示"), OnSureRefresh);
    }

    public void OnSureRefresh() => CardManager.SendCardOperation(CG_Card_Operation.CardOperationType.Refresh);
}

/// <summary>An offer in the shop, which is either a whole card or some of its pieces.</summary>
public class CardItemShop : Component
{
    const int AlreadyHighest = 37, TooFewSouls = 38;

    public int itemIndex = -1, goodsID;
    public Sprite? goodsSprite, goodsSellOffSprite, goodsQulitySprite;
    public Label? goodsNameLabel, goodsNumLabel, goodsPriceLabel;
    public SceneObject? goodsBuyButton;

    public void Init(int itemIndex)
    {
        if (Offer(itemIndex) is not { } offer || CardManager.Mine is not { } cards) return;
        (this.itemIndex, goodsID) = (itemIndex, offer.goodID);
        // Done before the type check, so an offer that is not a card is marked as sold out too.
        if (IsSoldOut(cards, itemIndex)) ShowSoldOut(true);
        if (offer.goodType != CardManager.GoodsType.GOODSTYPE_CARD || CardManager.GetCardMainTab(offer.goodID) is not { } row) return;
        // A negative number means a whole card. For example, -1 shows the plain name and the
        // quantity 1, while 5 shows the name with the word for pieces and the quantity 5.
        var isWhole = offer.goodNum < 0;
        goodsNameLabel.SetText(isWhole ? row.Name : string.Format(CultureInfo.InvariantCulture, Captions.Of("{0} 碎片"), row.Name));
        goodsNumLabel.SetText((isWhole ? 1 : offer.goodNum).ToString(CultureInfo.InvariantCulture));
        goodsPriceLabel.SetText(offer.goodPrice.ToString(CultureInfo.InvariantCulture));
        if (goodsSprite != null) goodsSprite.SpriteName = row.CardHeadPic;
        if (goodsQulitySprite == null) return;
        (goodsQulitySprite.Enabled, goodsQulitySprite.Colour) = (true, CardManager.GetCardColor((CardManager.CardQuality)row.Quality));
    }

    public void Clear()
    {
        foreach (var label in (ReadOnlySpan<Label?>)[goodsNameLabel, goodsNumLabel, goodsPriceLabel]) label.SetText("");
        (itemIndex, goodsID) = (-1, 0);
        ShowSoldOut(false);
        if (goodsQulitySprite != null) goodsQulitySprite.Enabled = false;
    }

    /// <summary>
    /// ElementAtOrDefault does not throw for an index outside the list, such as the -1 of a cleared
    /// cell.
    /// </summary>
    static CardManager.ShopItem? Offer(int index) => CardManager.Mine?.card.shopItems.ElementAtOrDefault(index);
    /// <summary>
    /// Each offer has one bit. With a mask of 5 (binary 101), offers 0 and 2 are sold out: for
    /// index 2, 1 &lt;&lt; 2 is 4, and 5 &amp; 4 is not zero.
    /// </summary>
    static bool IsSoldOut(CardManager cards, int index) => (cards.card.shopItemsMask & 1 << index) != 0;

    void ShowSoldOut(bool isSoldOut)
    {
        if (goodsSellOffSprite != null) goodsSellOffSprite.Enabled = isSoldOut;
        goodsBuyButton.SetShown(!isSoldOut);
    }

    public void OnBuyClick()
    {
        if (CardManager.Mine is not { } cards || Offer(itemIndex) is not { } offer) return;
        if (cards.card.fightSoulNum < offer.goodPrice)
        {
            MessageBoxLogic.OpenOKBox(Utils.GetDicByID(TooFewSouls), Captions.Of("提示"));
            return;
        }
        var isCard = offer.goodType == CardManager.GoodsType.GOODSTYPE_CARD;
        if (IsSoldOut(cards, itemIndex) || isCard && !CardManager.IsCard(offer.goodID)) return;
        // A card at its highest level can still be bought, but the player must confirm it first.
        if (isCard && cards.LevelOf(offer.goodID) >= cards.GetCardMaxLevel(offer.goodID))
            MessageBoxLogic.OpenOKCancelBox(Utils.GetDicByID(AlreadyHighest), Captions.Of("提示"), OnSureBuy);
        else OnSureBuy();
    }

    public void OnSureBuy()
    {
        if (itemIndex >= 0) CardManager.SendCardOperation(CG_Card_Operation.CardOperationType.BuyItem, itemIndex);
    }

    public void OnItemIconClick()
    {
        if (Offer(itemIndex)?.goodType == CardManager.GoodsType.GOODSTYPE_CARD)
            CardTipsManager.ShowCardTips(goodsID, Transform.Position, CardTipsManager.CardTipsType.CARDTIPSTYPE_SHOP);
    }
}

/*
 * Lists the cards of the game in pages of eight, optionally limited to one quality. Init builds
 * the page grids and their cells once; InitCardItems then refills the same cells for each filter
 * or refresh and hides what is left over. ShowPages adapts the number of pages and page signs to
 * the result, and OnPageChanged moves the sign when another page is centred. CardItemHandBook is a
 * single cell, and a click on it opens the detailed view through CardMainUILogic.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The tab that lists all cards in the game, on several pages.</summary>
public class CardTabHandBook : CardTab
{
    /// <summary>
    /// The pages must have room for MaxNum_Card cells: 13 pages of 8 give 104 places for 100 cards,
    /// so the last page has 4 cells. If the number of cards grows, more pages are needed.
    /// </summary>
    public const int MaxNum_OnePageCard = 8, MaxNum_PageNum = 13;
    const int CardsPerLine = 4;

    public EngineObject? cardItemHalfBodyPrefab;
    public GridLayout? pageMainGrid;
    public CardItemHandBook?[] cardItems = new CardItemHandBook?[CardManager.MaxNum_Card];
    public int cellWidth = 174, cellHeight = 220;
    public ScrollArea? cardScrollView;
    public GridLayout?[] pageGrids = new GridLayout?[MaxNum_PageNum];
    public SceneObject? handBookPageSign;
    public PageSignGroup? handBookPageSignGroup;
    public CardManager.CardQuality currQualityFilter = CardManager.CardQuality.CARDQUALITY_INVALID;

    public override void OnWake()
    {
        // Connects the scrolling of the pages to the page signs.
        if (pageMainGrid != null && pageMainGrid.Get<CentreOnChild>().Lives(out var centring)) centring.onCentre += OnPageChanged;
    }

    public override void Init()
    {
        if (pageMainGrid == null || cardItemHalfBodyPrefab == null) return;
        // The pages create the cells in cardItems, so they must exist before InitCardItems can
        // fill anything.
        for (var page = 0; page < MaxNum_PageNum; page++) pageGrids[page] = MakePage(page);
        pageMainGrid.Reposition();
        InitCardItems(CardManager.CardQuality.CARDQUALITY_INVALID);
    }

    /// <summary>
    /// Creates one page and its share of cardItems. Page 2, for example, gets cells 16 to 23. The
    /// caller must have checked pageMainGrid.
    /// </summary>
    GridLayout MakePage(int page)
    {
        var made = new SceneObject(string.Create(CultureInfo.InvariantCulture, $"pageGrid{page:D3}"));
        made.Transform.SetParent(pageMainGrid!.Transform, false);
        made.SetLayer(pageMainGrid.Object.Layer, false);
        var grid = made.Add<GridLayout>();
        (grid.arrangement, grid.pivot, grid.maxPerLine, grid.cellWidth, grid.cellHeight) = (Arrangement.Horizontal, Pivot.Centre, CardsPerLine, cellWidth, cellHeight);
        // The last page has fewer cells than the others, because there are not enough cards to fill it.
        for (var i = page * MaxNum_OnePageCard; i < (page + 1) * MaxNum_OnePageCard && i < cardItems.Length; i++)
            cardItems[i] = MakeCell<CardItemHandBook>(cardItemHalfBodyPrefab, made, string.Create(CultureInfo.InvariantCulture, $"cardItem{i:D3}"));
        return grid;
    }

    /// <summary>
    /// Keeps the chosen quality, so new data from the server does not reset the filter.
    /// </summary>
    public override void Refresh() => InitCardItems(currQualityFilter);

    /// <param name="showQuality">The quality to show, or CARDQUALITY_INVALID for all.</param>
    public void InitCardItems(CardManager.CardQuality showQuality)
    {
        // Must be compared before the next line overwrites the old filter.
        var isOther = showQuality != currQualityFilter;
        currQualityFilter = showQuality;
        var filled = 0;
        foreach (var rows in TableManager.GetCardMain().Values)
        {
            if (filled == cardItems.Length) break;
            // Cards of other qualities take up no cell, so the matching ones follow each other
            // without gaps.
            if (rows is not [var row, ..] || showQuality != CardManager.CardQuality.CARDQUALITY_INVALID && row.Quality != (int)showQuality) continue;
            if (!cardItems[filled++].Lives(out var cell)) continue;
            cell.Clear();
            cell.Object.Active = true;
            cell.Init(row.Id);
        }
        // Cells beyond the last match may still show cards from a wider filter, so they are
        // emptied and hidden.
        foreach (var cell in cardItems.AsSpan(filled))
        {
            if (cell == null) continue;
            cell.Clear();
            cell.Object.Active = false;
        }
        // Divides and rounds up: 17 cards give 24 / 8 = 3 pages, 16 give 2, and none give 0.
        ShowPages((filled + MaxNum_OnePageCard - 1) / MaxNum_OnePageCard);
        // Another filter starts from the beginning, while a plain refresh leaves the player on the
        // current page.
        if (isOther && cardScrollView != null) cardScrollView.ResetPosition();
    }

    void ShowPages(int count)
    {
        for (var i = 0; i < pageGrids.Length; i++)
        {
            if (!pageGrids[i].Lives(out var page)) continue;
            // Pages without cards are hidden, so that the player cannot scroll to them.
            page.Object.Active = i < count;
            page.Reposition();
        }
        if (handBookPageSignGroup != null) handBookPageSignGroup.Init(count, handBookPageSign);
    }

    public void OnPageChanged(SceneObject page)
    {
        // The index is -1 if the centred object is not one of the pages, and the sign then stays
        // as it is.
        var index = Array.FindIndex(pageGrids, grid => grid != null && grid.Object == page);
        if (index >= 0 && handBookPageSignGroup != null) handBookPageSignGroup.SetPage(index);
    }

    public void OnQualityAllClick() => InitCardItems(CardManager.CardQuality.CARDQUALITY_INVALID);
    public void OnQualityBlueClick() => InitCardItems(CardManager.CardQuality.CARDQUALITY_BLUE);
    public void OnQualityPurpleClick() => InitCardItems(CardManager.CardQuality.CARDQUALITY_PURPLE);
    public void OnQualityOrangeClick() => InitCardItems(CardManager.CardQuality.CARDQUALITY_ORANGE);
}

/// <summary>A card in the list. Cards that the player does not own are darkened.</summary>
public class CardItemHandBook : Component
{
    public CardItemBase? cardItemBase;
    public Sprite? notGetShadow;

    public override void OnWake()
    {
        if (cardItemBase == null) cardItemBase = Get<CardItemBase>();
    }

    public void Init(int cardID)
    {
        if (cardItemBase != null) cardItemBase.Init(cardID);
        // Level 0 means not owned. If nobody is logged in, the shadow keeps its last state.
        if (notGetShadow != null && CardManager.Mine is { } cards) notGetShadow.Enabled = cards.LevelOf(cardID) < 1;
    }

    public void Clear()
    {
        if (cardItemBase != null) cardItemBase.Clear();
    }

    public void OnCardClick_HandBook()
    {
        if (cardItemBase != null) CardMainUILogic.ShowDetail(cardItemBase.cardID);
    }
}

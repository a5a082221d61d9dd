/*
 * Shows the cards that the player owns, the six battle slots and a table of attribute totals. Init
 * creates the cells once, and Refresh then fills them from CardManager.Mine and rebuilds the
 * table. A click on an owned card only sends a request; the slots change when the server's answer
 * updates CardManager and the window calls Refresh. CardItemFormation and CardItemBattle are the
 * cells, and both leave drawing the card itself to a CardItemBase.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>The tab for choosing the six active cards. It also shows the total attributes of all cards.</summary>
public class CardTabFormation : CardTab
{
    const int YokeValue = 21, AttributeTitle = 22, Key = 23, BaseAndActive = 24, YokeTitle = 25;

    public GridLayout? formationGrid, battleGrid;
    public EngineObject? cardItemFormationPrefab, cardItemBattlePrefab;
    /// <summary>
    /// Cells are filled from the front with owned cards, so an index here is not a card ID. In
    /// cardItemsBattle, by contrast, the index is the slot number in battleCards.
    /// </summary>
    public CardItemFormation?[] cardItemsFormation = new CardItemFormation?[CardManager.MaxNum_Card];
    public CardItemBattle?[] cardItemsBattle = new CardItemBattle?[CardManager.MaxNum_BattleCard];
    public TableLayout? cardAtbTable;
    public EngineObject? cardAtbTipsTitle, cardAtbTipsKeyValue;

    public override void Init() => InitFormationTab();

    public void InitFormationTab()
    {
        // If the grid or the template is missing, the cells stay null, and the later steps skip
        // them.
        if (formationGrid != null && cardItemFormationPrefab != null)
            for (var i = 0; i < cardItemsFormation.Length; i++)
                cardItemsFormation[i] = MakeCell<CardItemFormation>(cardItemFormationPrefab, formationGrid.Object,
                    string.Create(CultureInfo.InvariantCulture, $"cardItemFormation{i:D3}"));
        if (battleGrid != null && cardItemBattlePrefab != null)
            for (var i = 0; i < cardItemsBattle.Length; i++)
                cardItemsBattle[i] = MakeCell<CardItemBattle>(cardItemBattlePrefab, battleGrid.Object, string.Create(CultureInfo.InvariantCulture, $"cardItemBattle{i:D2}"));
        Refresh();
    }

    public override void Refresh()
    {
        if (CardManager.Mine is not { } cards) return;
        FillOwned(cards);
        for (var i = 0; i < cardItemsBattle.Length; i++)
            if (cardItemsBattle[i].Lives(out var place)) place.Init(cards.card.battleCards[i]);
        InitBattleCardAtb();
        // Cells may have been switched on or off above, so the grids are arranged last.
        foreach (var grid in (ReadOnlySpan<GridLayout?>)[formationGrid, battleGrid])
            if (grid != null) grid.Reposition();
    }

    void FillOwned(CardManager cards)
    {
        var filled = 0;
        foreach (var rows in TableManager.GetCardMain().Values)
        {
            if (filled == cardItemsFormation.Length) break;
            // The first row of each ID describes the card. Level 0 means that the player does not
            // own it, and such cards take up no cell.
            if (rows is not [var row, ..] || cards.LevelOf(row.Id) < 1) continue;
            // The index advances even if the cell is missing, so that filled remains the start of
            // the unused cells.
            if (!cardItemsFormation[filled++].Lives(out var cell)) continue;
            cell.Object.Active = true;
            cell.Init(row.Id);
        }
        // With 3 owned cards, cells 0 to 2 are in use, and 3 to 99 are emptied and hidden here.
        foreach (var cell in cardItemsFormation.AsSpan(filled))
        {
            if (cell == null) continue;
            cell.Clear();
            cell.Object.Active = false;
        }
    }

    /// <summary>Shows the total attributes of all cards.</summary>
    public void InitBattleCardAtb()
    {
        if (cardAtbTable == null || cardAtbTipsTitle == null || cardAtbTipsKeyValue == null || CardManager.Mine is not { } cards) return;
        // Rows are added anew each time, so without this the old totals would remain above the new
        // ones.
        CardTipsGenerater.Empty(cardAtbTable);
        // The single | makes both calls run whatever the first returns. With || the second pair of
        // arrays might not be assigned.
        if (cards.CalculateBaseAtb(out var plain, out var cent) | cards.CalculateActiveAtb(out var activePlain, out var activeCent))
        {
            AddTitle(AttributeTitle);
            for (var n = 0; n < plain.Length; n++)
            {
                // Base and active values of an attribute share one row, which appears if either is
                // positive: 120 and 0 still give a row. Plain and percentage totals are kept
                // apart, so one attribute can have two rows.
                if (plain[n] > 0 || activePlain[n] > 0) AddRow(n, false, Utils.GetDicByID(BaseAndActive, plain[n], activePlain[n]));
                if (cent[n] > 0 || activeCent[n] > 0) AddRow(n, true, Utils.GetDicByID(BaseAndActive, $"{cent[n]}%", $"{activeCent[n]}%"));
            }
        }
        cards.CalculateYokeAtb(out var yokePlain, out var yokeCent);
        // This title appears even if no set is active, in which case no rows follow it.
        AddTitle(YokeTitle);
        for (var n = 0; n < yokePlain.Length; n++)
        {
            if (yokePlain[n] > 0) AddRow(n, false, Utils.GetDicByID(YokeValue, yokePlain[n]));
            if (yokeCent[n] > 0) AddRow(n, true, Utils.GetDicByID(YokeValue, $"{yokeCent[n]}%"));
        }
        cardAtbTable.Reposition();
    }

    void AddTitle(int text)
    {
        if (CardTipsGenerater.Add<CardTipsTitle>(cardAtbTipsTitle, cardAtbTable!).Lives(out var row) && row.titleLabel != null) row.titleLabel.Text = Utils.GetDicByID(text);
    }

    /// <summary>
    /// The table and the templates must have been checked by the caller, as InitBattleCardAtb does
    /// at its start.
    /// </summary>
    void AddRow(int attribute, bool isCent, string value)
    {
        if (CardTipsGenerater.Add<CardTipsKeyValue>(cardAtbTipsKeyValue, cardAtbTable!).Lives(out var row))
            row.Write(Utils.GetDicByID(Key, GlobalFunction.GetAtbName(attribute, isCent)), value);
    }
}

/// <summary>A card that the player owns. Clicking it makes it active.</summary>
public class CardItemFormation : Component
{
    public CardItemBase? cardItemBase;
    public Sprite? onBattleSprite;

    public override void OnWake()
    {
        // A reference that has already been assigned is kept; otherwise the component is looked
        // for on the same object.
        if (cardItemBase == null) cardItemBase = Get<CardItemBase>();
    }

    public void Init(int cardID)
    {
        // Cells are reused for different cards, so what the last card left behind is removed
        // first.
        Clear();
        if (cardItemBase != null) cardItemBase.Init(cardID);
        if (onBattleSprite != null) onBattleSprite.Enabled = CardManager.Mine?.IsOnBattle(cardID) == true;
    }

    public void Clear()
    {
        if (cardItemBase != null) cardItemBase.Clear();
        if (onBattleSprite != null) onBattleSprite.Enabled = false;
    }

    public void OnCardClick_Formation()
    {
        // Messages count cards from 0, so card 1 is sent as 0. The level check stops clicks on
        // cards that are not owned, and is also false if nobody is logged in.
        if (cardItemBase != null && CardManager.Mine?.LevelOf(cardItemBase.cardID) > 0)
            CardManager.SendCardOperation(CG_Card_Operation.CardOperationType.Battle, cardItemBase.cardID - 1);
    }
}

/// <summary>One of the six slots for active cards.</summary>
public class CardItemBattle : Component
{
    public CardItemBase? cardItemBase;
    /// <summary>The objects to show if the slot contains a card, and if it is empty.</summary>
    public SceneObject?[] activeItems = [], deactiveItems = [];

    public override void OnWake()
    {
        if (cardItemBase == null) cardItemBase = Get<CardItemBase>();
    }

    public void Init(int cardID)
    {
        // Empty slots have ID 0 in battleCards.
        if (cardID < 1)
        {
            Clear();
            return;
        }
        if (cardItemBase != null) cardItemBase.Init(cardID);
        ShowFilled(true);
    }

    public void Clear()
    {
        if (cardItemBase != null) cardItemBase.Clear();
        ShowFilled(false);
    }

    /// <summary>
    /// Switches the two groups in opposite directions, so a slot shows either its filled or its
    /// empty look.
    /// </summary>
    void ShowFilled(bool isFilled)
    {
        foreach (var part in activeItems)
            part.SetShown(isFilled);
        foreach (var part in deactiveItems)
            part.SetShown(!isFilled);
    }

    public void OnCardClick_Battle()
    {
        // The position of the slot is passed along with the card, and the type marks the tips as
        // opened from a battle slot.
        if (cardItemBase != null) CardTipsManager.ShowCardTips(cardItemBase.cardID, Transform.Position, CardTipsManager.CardTipsType.CARDTIPSTYPE_BATTLE);
    }
}

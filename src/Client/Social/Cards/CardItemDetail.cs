/*
 * Shows one card with its pieces, attributes and neighbours, and sends requests to level it up or
 * recycle its pieces. Init clears the display, lets CardItemBase load the card, and then adds the
 * details and arrows. The current card is remembered only in cardItemBase.cardID, which the click
 * handlers read through CardID. Level and pieces come from CardManager.Mine on each use, and the
 * requests do not change them here, so the display needs a Refresh to show new values.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>Shows a card in detail, with buttons for what the player can do with it.</summary>
public class CardItemDetail : Component
{
    /// <summary>
    /// IDs of texts for Utils.GetDicByID.
    /// </summary>
    const int Obtain = 11, LevelUp = 12, MorePiecesToObtain = 18, MorePiecesToLevelUp = 43, RecycledSouls = 19, NothingToRecycle = 46, AlreadyHighest = 47;

    public CardItemBase? cardItemBase;
    public CardTipsGenerater? cardTipsGenerater;
    public TableLayout? cardAtbTable;
    public ScrollArea? cardAtbScrollView;
    public ProgressBar? cardPiecesProgressBar;
    public Label? cardPieceLabel, levelUpButtonLabel;
    public SceneObject? leftButton, rightButton;
    public CardTipsGenerater.NeedShowAttr currNeedShowAttr = CardTipsGenerater.NeedShowAttr.SHOWATTR_ALL;

    public override void OnWake()
    {
        // References that were not set in the template are looked up with Get when the component
        // wakes.
        if (cardItemBase == null) cardItemBase = Get<CardItemBase>();
        if (cardTipsGenerater == null) cardTipsGenerater = Get<CardTipsGenerater>();
    }

    int CardID => cardItemBase != null ? cardItemBase.cardID : 0;

    /// <summary>The IDs of all cards, in the order of the table.</summary>
    static List<int> CardIDs => [.. TableManager.GetCardMain().Keys];

    public void Init(int cardID, CardTipsGenerater.NeedShowAttr showAttr)
    {
        // Clearing comes first because it sets the card ID to 0. Later it would erase the card
        // just loaded.
        Clear();
        if (cardItemBase != null) cardItemBase.Init(cardID);
        Fill(cardID, showAttr);
        InitButtons(cardID);
    }

    void Fill(int cardID, CardTipsGenerater.NeedShowAttr showAttr)
    {
        if (!CardManager.IsCard(cardID) || CardManager.Mine is not { } cards) return;
        currNeedShowAttr = showAttr;
        // Level 0 means that the player does not have the card yet, so the same button offers to
        // obtain it.
        levelUpButtonLabel.SetText(Utils.GetDicByID(cards.LevelOf(cardID) < 1 ? Obtain : LevelUp));
        if (cardItemBase != null && cardItemBase.cardName != null && CardManager.GetCardMainTab(cardID) is { } row)
            cardItemBase.cardName.Colour = CardManager.GetCardColor((CardManager.CardQuality)row.Quality);
        // The next level is capped at the highest: at level 5 of 5 this asks for level 5, not 6.
        var need = cards.GetLevelUpNeedPieces(cardID, Math.Min(cards.LevelOf(cardID) + 1, cards.GetCardMaxLevel(cardID)));
        var pieces = cards.PiecesOf(cardID);
        cardPieceLabel.SetText(string.Create(CultureInfo.InvariantCulture, $"{pieces}/{need}"));
        // With 3 of 10 pieces the bar is at 0.3, and the cast prevents integer division from
        // making that 0. A need below 1 gives an empty bar instead of a division by zero.
        if (cardPiecesProgressBar != null) cardPiecesProgressBar.Value = need < 1 ? 0f : (float)pieces / need;
        if (cardTipsGenerater != null && cardAtbTable != null)
            cardTipsGenerater.GenerateTips(cardAtbTable, cardID, showAttr, CardTipsGenerater.GenerateType.GENERATETYPE_NORMAL);
        if (cardAtbScrollView != null) cardAtbScrollView.ResetPosition();
    }

    void InitButtons(int cardID)
    {
        var ids = CardIDs;
        // The first card has no left arrow and the last no right arrow. An empty table shows
        // neither.
        ShowArrows(ids.Count > 0 && ids[0] != cardID, ids.Count > 0 && ids[^1] != cardID);
    }

    void ShowArrows(bool left, bool right)
    {
        leftButton.SetShown(left);
        rightButton.SetShown(right);
    }

    /// <summary>
    /// CardID is read before Init runs, so the Clear inside it does not lose the card.
    /// </summary>
    public void Refresh() => Init(CardID, currNeedShowAttr);

    public void Clear()
    {
        if (cardItemBase != null) cardItemBase.Clear();
        if (cardAtbTable != null) CardTipsGenerater.Empty(cardAtbTable);
        ShowArrows(false, false);
    }

    public void OnLeftArrowClick() => Turn(-1);
    public void OnRightArrawClick() => Turn(1);

    void Turn(int by)
    {
        var ids = CardIDs;
        var at = ids.IndexOf(CardID);
        // With cards 1, 2 and 3, turning right from 3 gives position 3, which is out of range, so
        // nothing happens. The same holds if no card is shown, as its position is -1.
        if (at >= 0 && at + by >= 0 && at + by < ids.Count) Init(ids[at + by], CardTipsGenerater.NeedShowAttr.SHOWATTR_ALL);
    }

    public void OnLevelupClick()
    {
        if (CardManager.Mine is not { } cards || !CardManager.IsCard(CardID)) return;
        var level = cards.LevelOf(CardID);
        if (level >= cards.GetCardMaxLevel(CardID))
        {
            MessageBoxLogic.OpenOKBox(Utils.GetDicByID(AlreadyHighest), Captions.Of("提示"));
            return;
        }
        var need = cards.GetLevelUpNeedPieces(CardID, level + 1);
        // A negative number means that there is no level to buy, so no request is sent.
        if (need < 0) return;
        // Requests count cards from 0, so card 5 is sent as 4. The same LevelUp request also
        // obtains a card at level 0.
        if (cards.PiecesOf(CardID) >= need) CardManager.SendCardOperation(CG_Card_Operation.CardOperationType.LevelUp, CardID - 1);
        else MessageBoxLogic.OpenOKCancelBox(Utils.GetDicByID(level < 1 ? MorePiecesToObtain : MorePiecesToLevelUp), Captions.Of("提示"), OnNoPiecesOK);
    }

    /// <summary>
    /// Agreeing to get more pieces leads to the draw page.
    /// </summary>
    public void OnNoPiecesOK() => CardMainUILogic.ShowDraw();

    public void OnRecycleClick()
    {
        if (CardManager.Mine is not { } cards || !CardManager.IsCard(CardID)) return;
        if (cards.PiecesOf(CardID) < 1) MessageBoxLogic.OpenOKBox(Utils.GetDicByID(NothingToRecycle), Captions.Of("提示"));
        else UIManager.ShowUI(UIInfo.CountUI, OnOpenCountUI);
    }

    public void OnOpenCountUI(bool success, object? param)
    {
        // Runs only after the counter window has loaded, so the player data and the card are
        // checked again.
        if (!success || !UINumberCounter.Instance().Lives(out var counter) || CardManager.Mine is not { } cards || CardManager.GetCardMainTab(CardID) is not { } row) return;
        // The counter stays hidden while its range, callbacks and position are set, and must be
        // shown again at the end.
        counter.Object.Active = false;
        // Lets the player choose from 1 up to all pieces of the card, with the souls gained per
        // piece taken from its row.
        counter.SetUp(1, cards.PiecesOf(CardID), OnSureDelegate, OnCancelDelegate, "", Utils.GetDicByID(RecycledSouls), row.RecoveryFightSoul, "");
        (counter.Transform.LocalPosition, counter.Transform.LocalScale, counter.Transform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
        counter.Object.Active = true;
    }

    public void OnSureDelegate(object num)
    {
        // The count is checked again because the pieces may have changed while the counter was
        // open. If 6 were chosen and 5 are left, nothing is sent. Without player data the
        // comparison with null is false, which also sends nothing.
        if (num is int count and >= 1 && count <= CardManager.Mine?.PiecesOf(CardID))
            CardManager.SendCardOperation(CG_Card_Operation.CardOperationType.Recycle, CardID - 1, count);
    }

    /// <summary>
    /// Nothing has been sent before the player confirms, so there is nothing to undo.
    /// </summary>
    public void OnCancelDelegate(object num) { }
}

/*
 * Shows the result of a draw as a grid of cards that appear in turn. ShowCardGet stores the cards
 * in a static list and opens the window, and once that has loaded, OnLoadFinish calls Init, which
 * fills one cell per card. Cells are kept and reused for later draws, and each CardItemGet runs
 * its own delayed reveal. The number of cards in the list also decides which draw the continue
 * button repeats.
 */
using System.Collections;
using System.Globalization;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>The window that reveals drawn cards one after another, and offers another draw.</summary>
public class CardGetUILogic : Component
{
    const int DrawOne = 28, DrawTen = 30;
    const float BetweenCards = 0.2f;

    /// <summary>
    /// Static because it is filled before the window exists. Init and OnContinueClick read it
    /// later.
    /// </summary>
    public static List<SCardGet> cardGetList = [];

    public GridLayout? cardItemGetGrid;
    public EngineObject? cardItemGetPrefab;
    public List<CardItemGet> cardItems = [];
    public Label? continueButtonLabel;

    static CardGetUILogic() => GameStatics.EndWithGame(static () => cardGetList = []);

    /// <summary>Shows the drawn cards. The list is copied, because the message that contains it is reused.</summary>
    public static void ShowCardGet(List<SCardGet>? drawn)
    {
        // Must come before the check, so that the draw also ends when no cards were received.
        CardManager.EndDraw();
        if (drawn is not { Count: > 0 }) return;
        cardGetList = drawn.ConvertAll(static card => new SCardGet { BIndex = card.BIndex, WPiecesNum = card.WPiecesNum });
        UIManager.ShowUI(UIInfo.CardGetUI, OnLoadFinish);
    }

    static void OnLoadFinish(bool success, object? param)
    {
        if (success && UIManager.Instance.Lives(out var windows) && windows.GetUILogic<CardGetUILogic>(UIInfo.CardGetUI).Lives(out var window)) window.Init();
    }

    public void Init()
    {
        if (cardGetList.Count == 0 || cardItemGetGrid == null || cardItemGetPrefab == null) return;
        for (var i = 0; i < cardGetList.Count; i++)
        {
            // A cell is made only when the existing ones have run out. After ten cards, a single
            // card reuses the first cell, and the other nine are hidden below.
            if (i == cardItems.Count && !AddCell()) continue;
            cardItems[i].Object.Active = true;
            // BIndex counts from 0 and card IDs from 1, so index 4 is card 5. The first card
            // appears at once and the tenth after 9 * 0.2 = 1.8 seconds.
            cardItems[i].Init(cardGetList[i].BIndex + 1, cardGetList[i].WPiecesNum, i * BetweenCards);
        }
        foreach (var cell in cardItems.Skip(cardGetList.Count)) cell.Object.Active = false;
        cardItemGetGrid.Reposition();
        continueButtonLabel.SetText(Utils.GetDicByID(cardGetList.Count >= 2 ? DrawTen : DrawOne));
    }

    bool AddCell()
    {
        // Fails if the prefab cannot be placed or has no CardItemGet. Only a complete cell enters
        // the list.
        if (!Utils.BindObjToParent(cardItemGetPrefab, cardItemGetGrid!.Object, null).Lives(out var made) || !made.Get<CardItemGet>().Lives(out var cell)) return false;
        made.SetLayer(cardItemGetGrid.Object.Layer, true);
        cardItems.Add(cell);
        return true;
    }

    /// <summary>Draws the same number of cards again, if the player has enough ingots.</summary>
    public void OnContinueClick()
    {
        // Uses the same limit as the button's label in Init, so the two must be changed together.
        if (cardGetList.Count < 2) CardManager.Mine?.DrawOne();
        else CardManager.Mine?.DrawTen();
    }

    public void CloseUI() => UIManager.CloseUI(UIInfo.CardGetUI);
}

/// <summary>A drawn card, which is revealed after a delay.</summary>
public class CardItemGet : Component
{
    public CardItemBase? cardItemBase;
    public Label? cardNameLabel;
    public SceneObject? cardGetEffect;
    public Tween?[] playTweens = [];

    /// <param name="cardNum">The number of pieces, or a negative value for the whole card.</param>
    public void Init(int cardID, int cardNum, float delayTime)
    {
        // An unknown card leaves the cell as it was and starts no reveal.
        if (!CardManager.IsCard(cardID)) return;
        if (cardItemBase != null) cardItemBase.Init(cardID);
        if (cardNameLabel != null && CardManager.GetCardMainTab(cardID) is { } row)
            cardNameLabel.Text = cardNum < 0 ? row.Name : $"{row.Name}\n{string.Format(CultureInfo.InvariantCulture, Captions.Of("碎片×{0}"), cardNum)}";
        cardGetEffect.SetShown(false);
        foreach (var tween in playTweens)
        {
            if (tween == null) continue;
            // Leaves the tween rewound and switched off, so that it waits until DelayPlay plays
            // it.
            tween.Play(true);
            tween.Rewind();
            tween.Enabled = false;
        }
        // A reused cell may still be waiting for its previous reveal, which would otherwise play
        // too early. This has to come before the new task is started, or it would stop that one
        // too.
        StopAllTasks();
        StartTask(DelayPlay(delayTime));
    }

    public IEnumerator DelayPlay(float delayTime)
    {
        yield return Wait.Seconds(delayTime);
        foreach (var tween in playTweens)
            if (tween != null) tween.Play(true);
        cardGetEffect.SetShown(true);
    }
}

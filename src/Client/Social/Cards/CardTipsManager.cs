/*
 * Opens a card's tooltip in several steps that may have to wait for loading. ShowCardTips stores
 * the request in static fields and opens the shared window, whose callback loads the card's head.
 * The next callback copies the head and calls Init, which puts it into the window's table, has
 * CardTipsGenerater add the rows and then sets size and position. The callbacks use the static
 * fields, so the latest request decides what is shown.
 */
using Engine;
using WidgetKit;

/// <summary>A tooltip for a card, inside the frame that all tooltips share.</summary>
public class CardTipsManager : Component
{
    public enum CardTipsType { CARDTIPSTYPE_BATTLE = 0, CARDTIPSTYPE_SHOP = 1 }

    const CardTipsGenerater.NeedShowAttr Shown =
        CardTipsGenerater.NeedShowAttr.SHOWATTR_BASIC | CardTipsGenerater.NeedShowAttr.SHOWATTR_ACTIVE | CardTipsGenerater.NeedShowAttr.SHOWATTR_YOKE;
    const float RowSpace = 5f;

    // The last request. A tooltip that is still loading will show this card.
    public static int currCardID;
    public static Vector3 showPosition;
    public static CardTipsType currTipsType;

    public ToolTipsManager? toolTipsManager;
    public CardItemBase? cardItemBase;
    public CardTipsGenerater? cardTipsGenerater;

    static CardTipsManager() => GameStatics.EndWithGame(static () => (currCardID, showPosition, currTipsType) = (0, default, default));

    /// <param name="showPos">The position in the world next to which the tooltip appears.</param>
    public static void ShowCardTips(int cardID, Vector3 showPos, CardTipsType tipsType)
    {
        if (!CardManager.IsCard(cardID)) return;
        (currCardID, showPosition, currTipsType) = (cardID, showPos, tipsType);
        // The fields are set before this call because Init reads them and ignores the cardID
        // passed here.
        UIManager.ShowUI(UIInfo.ToolTipsUI, OnToolTipsLoadFinish, cardID);
    }

    static void OnToolTipsLoadFinish(bool success, object? param)
    {
        if (!success || !UIManager.Instance.Lives(out var windows)) return;
        if (windows.GetUILogic<ToolTipsManager>(UIInfo.ToolTipsUI).Lives(out var frame)) UIManager.LoadItem(UIInfo.CardTipsHead, OnLoadTipsHeadFinish, frame);
        else UIManager.CloseUI(UIInfo.ToolTipsUI);
    }

    static void OnLoadTipsHeadFinish(EngineObject? template, object? param)
    {
        if (template == null || param is not ToolTipsManager frame || frame == null || !SceneObject.Copy(template).Lives(out var head)) return;
        if (head.Get<UIItemBundleControl>() == null) head.Add<UIItemBundleControl>().SetUIPathDataInfo(UIInfo.CardTipsHead);
        // If Init refuses, the copy is destroyed so that it does not stay behind without a parent.
        if (!head.Get<CardTipsManager>().Lives(out var tip) || !tip.Init(frame)) Destroy(head);
    }

    public bool Init(ToolTipsManager tipsManager)
    {
        // All checks come before the first change, so a result of false means that the frame still
        // has its old content.
        if (tipsManager == null || cardTipsGenerater == null || cardItemBase == null || !tipsManager.ItemTips_UITable.Lives(out var table)) return false;
        toolTipsManager = tipsManager;
        // Hide the tooltip while it is filled, because it calculates its size when it is shown.
        tipsManager.Object.Active = false;
        // Must come before the head joins the table, so that only the content of the previous
        // tooltip is cleared.
        tipsManager.ClearAllContent();
        (table.sorting, table.padding) = (Sorting.None, new Vector2(table.padding.x, RowSpace));
        // The head is attached before GenerateTips appends its rows, so it comes first in the
        // table.
        Transform.SetParent(table.Transform, false);
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        Object.SetLayer(table.Object.Layer, true);
        cardItemBase.Init(currCardID);
        var isOffer = currTipsType == CardTipsType.CARDTIPSTYPE_SHOP;
        cardTipsGenerater.GenerateTips(table, currCardID, Shown, isOffer ? CardTipsGenerater.GenerateType.GENERATETYPE_GRAY : CardTipsGenerater.GenerateType.GENERATETYPE_NORMAL);
        // An offer is shown with level 0. This follows cardItemBase.Init so that the text set here
        // is the one that stays.
        if (isOffer && cardItemBase.cardLevelNum != null) cardItemBase.cardLevelNum.Text = "0";
        // The size depends on the rows and is set before the frame is placed next to showPosition.
        tipsManager.AutoResizeTooTipsSize();
        tipsManager.RePosition(showPosition);
        if (tipsManager.ItemQualityBg != null && CardManager.GetCardMainTab(currCardID) is { } row)
            tipsManager.ItemQualityBg.Colour = CardManager.GetCardColor((CardManager.CardQuality)row.Quality);
        tipsManager.Object.Active = true;
        return true;
    }
}

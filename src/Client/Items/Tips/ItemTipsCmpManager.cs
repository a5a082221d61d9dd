using Engine;
using static GlobalDefine;

/// <summary>The tooltips that open from item cells. They show the item and, for comparison, what the player has equipped in its slot.</summary>
public class ItemTipsCmpManager : Component
{
    public delegate void OnArrowButtonClicked(int arrowDir);

    const int LeftArrow = 0, RightArrow = 1, Gap = 30;

    public static OnArrowButtonClicked? onArrowButtonClicked;

    /// <summary>The template for the frame of each tooltip.</summary>
    public EngineObject? tooltipuiTemplate;
    public SceneObject? leftArrowBtn, rightArrowBtn;
    public Vector3 RightSingleRightPos, RightSingleLetfPos, LeftSingleRightPos, LeftSingleLetfPos;

    static ItemTipsCmpManager() => GameStatics.EndWithGame(static () => onArrowButtonClicked = null);

    public override void OnStart() => UIEventDefaultHandler.RegisterClickEmptyAreaToCloseUI(
        UIEventDefaultHandler.ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea, UIInfo.ItemTipsCmpUI);

    /// <param name="BornWorldPos">The position of the cell, which the tooltip must not cover.</param>
    public static void ShowUI(SItemUnitClient? itemData, Vector3 BornWorldPos, int itemTipsStyle, float LeftMargin)
    {
        if (itemData == null) return;
        // If the window is still loading for an earlier request, cancel that request.
        if (UIManager.Instance.Lives(out var windows) && windows.IsUILoading(UIInfo.ItemTipsCmpUI.name)) TryCloseUI();
        var param = new ItemTipsManager.ShowItemTipsParam { BornPosition = BornWorldPos, ItemData = itemData, Style = itemTipsStyle };
        if (IsNeedCompareTrait(itemData))
        {
            param.ItemDataCmp = GetCmpItemData(itemData);
            UIManager.ShowUI(UIInfo.ItemTipsCmpUI, OnItemTipsCmpOpen, param);
        }
        else
        {
            param.BornPosition = new Vector3(BornWorldPos.x > 0f ? -1.1f - LeftMargin : 0f, -0.2f, 0f);
            UIManager.ShowUI(UIInfo.ItemTipsCmpUI, OnItemTipsOpen, param);
        }
    }

    public static bool IsNeedCompareTrait(SItemUnitClient? itemData) =>
        itemData != null && ClientCI.GetClientCI() is { } player && GCGame.Table.TableManager.GetItemBaseByID((int)itemData.ModelID, 0) is { } row
        && GCGame.Utils.CanBeUsedForProfession(row.RoleLimit, player.GetAtb(CharAtb.ChgAtb_Profesion)) && GetCmpItemData(itemData) != null;

    /// <summary>Returns the player's equipped item to compare this one with. Returns null if there is none, or if this item is itself equipped.</summary>
    public static SItemUnitClient? GetCmpItemData(SItemUnitClient? srcItemData) =>
        srcItemData == null || !SItemUnitClient.IsItemEquip(srcItemData.Type) || SItemUnitClient.IsItemInEquip(srcItemData.Pos) && srcItemData.ID != 0
            ? null : ClientCI.GetClientCI()?.GetItemByPos(SItemUnitClient.GetFitEquipPos(srcItemData.ModelID));

    static ItemTipsCmpManager? Opened(bool success, int style)
    {
        if (!success || !UIManager.Instance.Lives(out var windows) || !windows.GetUILogic<ItemTipsCmpManager>(UIInfo.ItemTipsCmpUI).Lives(out var window)) return null;
        // If the window was already open, it contains other tooltips.
        foreach (var old in window.Object.GetAllInTree<ItemTipsManager>(true)) DestroyNow(old.Object);
        // Move the window to its final position now instead of in its first frame, because the tooltips are placed relative to it.
        if (window.Get<WidgetKit.ScreenAnchor>().Lives(out var anchor)) anchor.Place();
        window.ShowArrowButton((style & (int)ItemTipsManager.ItemTipsUIStyle.ShowArrowBtn) != 0);
        return window;
    }

    public static void OnItemTipsOpen(bool bSuccess, object? param)
    {
        if (param is not ItemTipsManager.ShowItemTipsParam wanted || !Opened(bSuccess, wanted.Style).Lives(out var window)) return;
        if (window.NewTip(0).Lives(out var tip)) tip.InitContent(wanted.ItemData, null, wanted.BornPosition, wanted.Style);
        window.AdjustArrowButtonPos(wanted.BornPosition);
    }

    public static void OnItemTipsCmpOpen(bool bSuccess, object? param)
    {
        if (param is not ItemTipsManager.ShowItemTipsParam wanted || !Opened(bSuccess, wanted.Style).Lives(out var window)) return;
        if (window.NewTip(1).Lives(out var worn)) worn.InitContent(wanted.ItemDataCmp, wanted.ItemData, worn.Transform.Position, (int)ItemTipsManager.ItemTipsUIStyle.ShowGem);
        if (window.NewTip(0, Gap).Lives(out var tapped)) tapped.InitContent(wanted.ItemData, wanted.ItemDataCmp, tapped.Transform.Position, wanted.Style);
    }

    /// <param name="place">The number of tooltips to its right.</param>
    /// <param name="gap">The additional distance to the left.</param>
    ItemTipsManager? NewTip(int place, int gap = 0)
    {
        if (tooltipuiTemplate == null || !SceneObject.Copy(tooltipuiTemplate, Transform).Lives(out var frame)) return null;
        frame.SetLayer(Object.Layer, true);
        frame.Transform.LocalScale = Vector3.One;
        var width = frame.Get<ToolTipsManager>().Lives(out var tips) ? tips.ItemTipsMinWidth : 0;
        frame.Transform.LocalPosition = new Vector3(-place * (width + Gap) - gap, 0f, 0f);
        return frame.Add<ItemTipsManager>();
    }

    public void ShowArrowButton(bool isShow)
    {
        leftArrowBtn.SetShown(isShow);
        rightArrowBtn.SetShown(isShow);
    }

    public void AdjustArrowButtonPos(Vector3 pos)
    {
        var isRight = pos.x >= 0f;
        if (leftArrowBtn != null) leftArrowBtn.Transform.LocalPosition = isRight ? RightSingleLetfPos : LeftSingleLetfPos;
        if (rightArrowBtn != null) rightArrowBtn.Transform.LocalPosition = isRight ? RightSingleRightPos : LeftSingleRightPos;
    }

    public void OnLeftArrowBtnClick() => onArrowButtonClicked?.Invoke(LeftArrow);
    public void OnRightArrowBtnClick() => onArrowButtonClicked?.Invoke(RightArrow);
    public static void TryCloseUI() => UIManager.CloseUI(UIInfo.ItemTipsCmpUI);

    public static void CloseUI()
    {
        TryCloseUI();
        ItemTipsManager.TryCloseUI();
    }
}

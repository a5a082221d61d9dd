/*
 * Lays out the parts of a tooltip, fits the background to them and places the whole next to a
 * point. ClearAllContent starts a new tooltip, the three AddChildObjTo methods fill the lists, and
 * AutoResizeTooTipsSize then measures the parts and sets the size. RePosition relies on that size
 * and on the number of buttons, so it belongs after both. The counters are shared by the adding
 * methods, the clearing and the button measurements.
 */
using System.Globalization;
using Engine;
using WidgetKit;

/// <summary>
/// The frame of a tooltip, with a fixed area at the top, a scrollable list below it, and buttons next to it. Each part has a number that determines
/// its position, because parts may load in any order.
/// </summary>
public class ToolTipsManager : Component
{
    const int Margin = 10;

    public ScrollArea? ItemTips_ScrowViwe;
    public TableLayout? ItemTips_UITable, ItemTips_UITable_UnScroll;
    public SceneObject? ItemTips_UnScrollItemParent, toolTipContent;
    public Sprite? ItemEquipedStateBg, tipsBtnBk, ItemTipsBg, ItemQualityBg;
    public GridLayout? toolTipButtonContainer;
    public ScrollBar? toolTipContentScrollBar;
    public Widget? TipsAchiveApproachModuel;
    public int ItemTipsMaxHeight = 590, ItemTipsMinHeight = 440, ItemTipsMaxWidth = 450, ItemTipsMinWidth = 372;
    public int TipsBtnHeight = 50, TipsBtnWidth = 126;
    /// <summary>
    /// The number of parts added to each list since ClearAllContent. They supply the next number
    /// when a caller passes -1.
    /// </summary>
    int m_iTtableItemTotalNum, m_iTipsButtonTotalNum, m_iUnScrollTableItemTotalNum;

    public override void OnStart() => UIEventDefaultHandler.RegisterClickEmptyAreaToCloseUI(
        UIEventDefaultHandler.ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea, UIInfo.ToolTipsUI);

    /// <param name="child">The part to add to the list.</param>
    /// <param name="childIndex">The number of the part, or -1 for the next one.</param>
    public void AddChildObjToUITable(SceneObject? child, int childIndex)
    {
        if (child == null || ItemTips_UITable == null) return;
        // The count is read before it goes up, so the first part added with -1 gets number 0.
        Add(child, ItemTips_UITable, childIndex == -1 ? m_iTtableItemTotalNum : childIndex);
        m_iTtableItemTotalNum++;
        // Lets the player scroll the list by dragging on the part itself.
        if (child.Get<DragToScroll>().Lives(out var drag)) drag.scrollArea = ItemTips_ScrowViwe;
    }

    public void AddChildObjToUnScrollUITable(SceneObject? child, int childIndex)
    {
        if (child == null || ItemTips_UITable_UnScroll == null) return;
        Add(child, ItemTips_UITable_UnScroll, childIndex == -1 ? m_iUnScrollTableItemTotalNum : childIndex);
        m_iUnScrollTableItemTotalNum++;
    }

    public void AddChildObjToBtnGrid(SceneObject child, int childIndex)
    {
        if (child == null || toolTipButtonContainer == null) return;
        // The count goes up before it is read, so buttons added with -1 are numbered from 1.
        m_iTipsButtonTotalNum++;
        Add(child, toolTipButtonContainer, childIndex == -1 ? m_iTipsButtonTotalNum : childIndex);
    }

    static void Add(SceneObject child, ChildLayout to, int index)
    {
        child.Transform.SetParent(to.Transform, false);
        (child.Transform.LocalScale, child.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        // Padding to six digits makes the text order of the names equal to the order of the
        // numbers. 000002 comes before 000010, whereas a plain 10 would come before 2.
        child.Name = index.ToString("D6", CultureInfo.InvariantCulture);
        to.RepositionNow = true;
    }

    public void ClearAllContent()
    {
        m_iTtableItemTotalNum = m_iTipsButtonTotalNum = m_iUnScrollTableItemTotalNum = 0;
        foreach (var list in (ReadOnlySpan<Component?>)[ItemTips_UITable, toolTipButtonContainer, ItemTips_UITable_UnScroll])
        {
            if (list == null) continue;
            // Runs backwards, so that the remaining indices stay valid even if a child leaves the
            // list at once.
            for (var i = list.Transform.ChildCount - 1; i >= 0; i--)
            {
                var child = list.Transform.Child(i).Object;
                child.Active = false;
                Destroy(child);
            }
        }
    }

    /// <summary>Adjusts the size of the tooltip to its parts.</summary>
    public void AutoResizeTooTipsSize()
    {
        if (ItemTipsBg == null) return;
        var widest = 0f;
        // The fixed area is measured first, because its height is also the offset at which the
        // scroll area begins.
        var height = Measure(ItemTips_UITable_UnScroll, ref widest);
        var fixedHeight = (int)height;
        // Both edges are measured from the top of the background, which gives a strip exactly as
        // high as the fixed parts. The scroll area takes the rest, down to the bottom edge.
        if (ItemTips_UnScrollItemParent != null && ItemTips_UnScrollItemParent.Get<KitRect>().Lives(out var block)) TieToBackground(block, fromTop: 0, to: -fixedHeight, below: 1f);
        if (ItemTips_UITable != null)
        {
            if (ItemTips_ScrowViwe != null) TieToBackground(ItemTips_ScrowViwe.Panel, fromTop: -fixedHeight, to: 0, below: 0f);
            height += Measure(ItemTips_UITable, ref widest) + Margin;
        }
        // With the default limits, 150 for the fixed area and 500 for the list make 660 with the
        // margin, which is cut to 590. A total of 300 is raised to 440. The list scrolls whatever
        // does not fit.
        ItemTipsBg.Height = (int)MathF.Max(MathF.Min(height, ItemTipsMaxHeight), ItemTipsMinHeight);
        ItemTipsBg.Width = (int)MathF.Max(MathF.Min(widest, ItemTipsMaxWidth), ItemTipsMinWidth);
        if (toolTipContentScrollBar != null) toolTipContentScrollBar.Value = 0f;
        if (ItemTips_UITable != null) ItemTips_UITable.Reposition();
        if (ItemTips_UITable_UnScroll != null) ItemTips_UITable_UnScroll.Reposition();
    }

    /// <summary>Updates the layout, because sizes are only correct while the frame is visible, and scrolls to the top.</summary>
    public override void OnEnabled()
    {
        if (ItemTips_UITable_UnScroll != null) ItemTips_UITable_UnScroll.Reposition();
        if (ItemTips_UITable != null) ItemTips_UITable.Reposition();
        if (ItemTips_ScrowViwe == null) return;
        // The anchors come before the reset, so that the scroll position is worked out for the
        // panel's current area.
        ItemTips_ScrowViwe.Panel.UpdateAnchors();
        ItemTips_ScrowViwe.ResetPosition();
    }

    /// <summary>
    /// Adds up the heights, with the vertical padding above and below each part, and raises widest
    /// if a part is wider. Parts of 40 and 60 with a padding of 2 give 44 + 64 = 108. A missing
    /// list counts as 0.
    /// </summary>
    static float Measure(TableLayout? list, ref float widest)
    {
        if (list == null) return 0f;
        var height = 0f;
        for (var i = 0; i < list.Transform.ChildCount; i++)
        {
            var child = list.Transform.Child(i);
            // ClearAllContent may have destroyed a child that is still listed here. It must not
            // add to the size of the new tooltip.
            if (child.Object.IsDoomed) continue;
            var size = Widget.BoundsOf(child, true).Size;
            height += size.y + list.padding.y * 2f;
            widest = MathF.Max(widest, size.x);
        }
        return height;
    }

    /// <summary>
    /// Needs ItemTipsBg, which AutoResizeTooTipsSize has checked. A value of 1 for below ties the
    /// lower edge to the top of the background, and 0 ties it to the bottom.
    /// </summary>
    void TieToBackground(KitRect area, int fromTop, int to, float below)
    {
        var background = ItemTipsBg!.Transform;
        area.topAnchor.Set(background, 1f, fromTop);
        area.bottomAnchor.Set(background, below, to);
        area.leftAnchor.Set(background, 0f, 0f);
        area.rightAnchor.Set(background, 1f, 0f);
        area.AnchorUpdate = AnchorUpdate.OnEnabled;
        area.MarkAnchors();
    }

    public Vector2 GetTipsWindowSize() => ItemTipsBg != null ? new Vector2(ItemTipsBg.Width, ItemTipsBg.Height) : new Vector2(ItemTipsMinWidth, ItemTipsMinHeight);
    /// <summary>
    /// The size of a single button, not of the column. RePosition uses only the width.
    /// </summary>
    public Vector2 GetTipsWindowButtonSize() => m_iTipsButtonTotalNum > 0 ? new Vector2(TipsBtnWidth, TipsBtnHeight) : Vector2.Zero;

    public Vector2 GetTipsAchiveApproachUISize() =>
        TipsAchiveApproachModuel != null && TipsAchiveApproachModuel.Transform.ChildCount > 0
            ? (Vector2)Widget.BoundsOf(TipsAchiveApproachModuel.Transform.Child(0), true).Size : Vector2.Zero;

    public void ResetTipsBtnModuleBakSize()
    {
        if (tipsBtnBk == null) return;
        tipsBtnBk.Enabled = m_iTipsButtonTotalNum > 0;
        // Three buttons of the default height give 3 * 50 + 10 = 160.
        if (tipsBtnBk.Enabled) tipsBtnBk.Height = m_iTipsButtonTotalNum * TipsBtnHeight + Margin;
    }

    /// <summary>Places the tooltip next to a point, on the right if there is enough space.</summary>
    public void RePosition(Vector3 RelativeWorldPos)
    {
        ResetTipsBtnModuleBakSize();
        if (toolTipContent == null || !UIManager.Instance.Lives(out var windows) || !windows.UICamera.Lives(out var kit) || !KitRoot.Above(Object).Lives(out var root)) return;
        var camera = kit.Camera;
        var here = camera.WorldToScreen(Transform.Position);
        // Sizes are divided by the units per pixel, because the point and the window width are in
        // pixels. With a point at 300, a window of 1280, a tooltip of 400 and 126 beside it, 826
        // fits and the centre is 500. From 1000, the right side would need 1526, so the tooltip
        // goes left with its centre at 800. If neither side fits, it stays where it is.
        if (PlaceBeside(camera.WorldToScreen(RelativeWorldPos).x, GameWindow.Width, GetTipsWindowSize().x / root.UnitsPerPixel,
                (GetTipsWindowButtonSize().x + GetTipsAchiveApproachUISize().x) / root.UnitsPerPixel) is { } x)
            toolTipContent.Transform.Position = camera.ScreenToWorld(new Vector3(x, here.y, here.z));
    }

    /// <summary>Returns the position of the tooltip's centre in pixels, or null if there is not enough space on either side.</summary>
    internal static float? PlaceBeside(float anchor, float screen, float tip, float beside) =>
        anchor + tip + beside <= screen ? anchor + tip / 2f : anchor - tip - beside >= 0f ? anchor - tip / 2f : null;

    public void OnFilterBgClick() => UIManager.CloseUI(UIInfo.ToolTipsUI);
}

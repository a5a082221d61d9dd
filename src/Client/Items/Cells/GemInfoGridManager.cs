/*
 * Shows the player's gems in a fixed set of rows copied from a template. InitItemCellGrid must
 * come first, because it creates the rows and stores the position filter. After that, RefreshItem
 * collects and sorts the gems, and RefreshUI writes them into the rows. The two share
 * m_CurItemList, so a refresh of the items is not visible until RefreshUI runs.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The list of the player's gems, with the highest level first.</summary>
public class GemInfoGridManager : ItemContainer
{
    public class GemListHeadInfo
    {
        public Label? OperateTips, IncomeTips;
    }

    public const int MaxShowItemNum = 10;

    public GemListHeadInfo GemListHead = new();
    public GridLayout? PageGrid;
    public ScrollArea? PageScrollView;
    public EngineObject? ChildTemplate;

    readonly List<SItemUnitClient> m_CurItemList = [];
    SItemUnitClient.IsItemFunc? m_PosFilter;

    public virtual void InitItemCellGrid(ItemCell.ItemCellType cellType, SItemUnitClient.IsItemFunc? posFilter)
    {
        if (posFilter is null || ChildTemplate == null || PageGrid == null) return;
        m_PosFilter = posFilter;
        for (var i = 0; i < MaxShowItemNum; i++)
        {
            // Rows are named from "1" to "10", but their cells are registered at places 0 to 9,
            // which CellAt expects.
            var row = GCGame.Utils.BindObjToParent(ChildTemplate, PageGrid.Object, (i + 1).ToString(CultureInfo.InvariantCulture));
            if (row == null || !row.Get<ItemCellBase>().Lives(out var cell)) continue;
            cell.cellType = cellType;
            AddItemCell(i, cell);
        }
    }

    public void SetHeadInfo(string optTips, string incomeTips)
    {
        GemListHead.OperateTips.SetText(optTips);
        GemListHead.IncomeTips.SetText(incomeTips);
    }

    public virtual void RefreshItem(SItemUnitClient.IsItemFunc? filter)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        // An item has to pass the stored position filter as well as the one given here. Without a
        // player, the previous list is kept.
        Collect(m_CurItemList, player.ItemList.Values, m_PosFilter, filter);
        m_CurItemList.Sort(ItemCmpFunc);
    }

    /// <summary>Compares gems by level, highest first. Items that are not in the table come before all others.</summary>
    public static int ItemCmpFunc(SItemUnitClient? itemL, SItemUnitClient? itemR)
    {
        if (itemL is null || itemR is null) return (itemL is null ? 0 : 1) - (itemR is null ? 0 : 1);
        Tab_ItemBase? left = TableManager.GetItemBaseByID((int)itemL.ModelID, 0), right = TableManager.GetItemBaseByID((int)itemR.ModelID, 0);
        if (left is null || right is null) return (left is null ? 0 : 1) - (right is null ? 0 : 1);
        // Levels 5 and 3 give 3 - 5 = -2, which puts level 5 first. List.Sort is not stable, so
        // gems of equal level may change places.
        return right.GemLv - left.GemLv;
    }

    public void RefreshUI()
    {
        if (PageGrid == null) return;
        for (var i = 0; i < PageGrid.Transform.ChildCount; i++) PageGrid.Transform.Child(i).Object.Active = i <= m_CurItemList.Count;
        for (var i = 0; i < MaxShowItemNum; i++)
        {
            if (!CellAt(i).Lives(out var cell)) continue;
            // Gems beyond the tenth stay in the list without a row. Places past the end of the
            // list get null, which empties their cells.
            cell.SetData(i < m_CurItemList.Count ? m_CurItemList[i] : null);
            cell.UpdateCell();
        }
    }

    public ItemCellBase? GetCurFirstCell() => CellAt(0);

    public void SelectFirstItem()
    {
        ClearSelectItemList();
        // The gem is read from the cell and not from the list, so RefreshUI has to run before
        // this. If the first cell is empty, nothing remains selected.
        if (GetCurFirstCell().Lives(out var cell) && cell.itemData is { } first) AddSelectedItem(first.ID);
    }

    /// <summary>
    /// Counts all collected gems, including those without a row.
    /// </summary>
    public int GetCurItemNum() => m_CurItemList.Count;
    public int GetCurItemNumNormal() => m_CurItemList.Count(static gem => gem.Type is >= 1001 and <= 1010);
    public int GetCurItemNumZhuan() => m_CurItemList.Count(static gem => gem.Type is >= 1021 and <= 1030);

    public void ResetPosition()
    {
        // The rows are arranged before the bounds are invalidated, so that the scroll area is
        // fitted to the new arrangement.
        if (PageGrid != null) PageGrid.Reposition();
        if (PageScrollView == null) return;
        PageScrollView.InvalidateBounds();
        PageScrollView.RestrictWithinBounds(true);
        PageScrollView.RestrictWithinPanel = true;
        PageScrollView.ResetPosition();
    }
}

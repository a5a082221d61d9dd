/*
 * Holds a window's item cells by local position, and the IDs of the selected items. Init must run
 * before AddItemCell, because it creates the array that stores the cells; until then the array is
 * empty and added cells are ignored. Selecting changes only the ID list, so the cells show it
 * after the next UpdateSelectedCell.
 */
using Engine;

/// <summary>The cells in a window, and the items that are selected.</summary>
public class ItemContainer : Component
{
    public enum ItemSelectType { None = 0, OnlyOne = 1, Many = 2 }

    protected int totalNum, numPerPage;

    /// <summary>The position of the item in the first cell.</summary>
    protected ushort globalPosStart;
    protected ItemCellBase?[] cellList = [];
    protected ItemSelectType itemSelectedType;
    protected readonly List<ushort> m_SelectedItemID = [];

    public virtual void Init(int totalNum, int numPerPage, ushort globalPosStart)
    {
        (this.totalNum, this.numPerPage, this.globalPosStart) = (Math.Max(0, totalNum), numPerPage, globalPosStart);
        cellList = new ItemCellBase[this.totalNum];
    }

    public void AddItemCell(int localPos, ItemCellBase? cell)
    {
        // The cast turns a negative position into a huge unsigned number, so one comparison
        // rejects both ends of the range.
        if ((uint)localPos >= (uint)cellList.Length || cell == null) return;
        cellList[localPos] = cell;
        cell.slotPos = localPos;
    }

    /// <summary>
    /// With a start of 100, position 103 is cell 3, while position 99 gives -1, for which CellAt
    /// returns null.
    /// </summary>
    public virtual ItemCellBase? GetItemCellDirect(ushort globalPos) => CellAt(globalPos - globalPosStart);
    protected ItemCellBase? CellAt(int localPos) => (uint)localPos < (uint)cellList.Length ? cellList[localPos] : null;

    public void AddSelectedItem(ushort wID)
    {
        if (itemSelectedType == ItemSelectType.None) return;
        // OnlyOne replaces the selection, while Many toggles: an ID that is already in the list is
        // removed.
        if (itemSelectedType == ItemSelectType.OnlyOne) m_SelectedItemID.Clear();
        else if (m_SelectedItemID.Remove(wID)) return;
        m_SelectedItemID.Add(wID);
    }

    public void RemoveSelectedItem(ushort wID) => m_SelectedItemID.Remove(wID);
    public void ClearSelectItemList() => m_SelectedItemID.Clear();
    public List<ushort> GetSelectItemList() => m_SelectedItemID;
    public void SetCellSelectType(ItemSelectType type) => itemSelectedType = type;

    public virtual void UpdateSelectedCell()
    {
        foreach (var cell in cellList)
            if (cell != null) cell.SetSelected(cell.itemData is { } item && m_SelectedItemID.Contains(item.ID));
    }

    /// <summary>Fills a list with the items whose position and type pass the filters.</summary>
    protected static void Collect(List<SItemUnitClient> into, IEnumerable<SItemUnitClient> from, SItemUnitClient.IsItemFunc? place, SItemUnitClient.IsItemFunc? kind)
    {
        // A null filter lets every item pass, because null != false is true.
        into.Clear();
        foreach (var item in from)
            if (place?.Invoke(item.Pos) != false && kind?.Invoke(item.Type) != false) into.Add(item);
    }
}

/// <summary>A marker for the bag window. It has no behaviour.</summary>
public class BackPackManager : Component;

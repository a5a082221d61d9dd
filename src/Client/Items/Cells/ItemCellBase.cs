using Engine;

/// <summary>A small square that shows an item. What a click does depends on the type of the cell.</summary>
public abstract class ItemCellBase : Component
{
    public delegate void OnItemCellClicked(ItemCellBase itemCell);

    const float TapPause = 0.2f;
    const int TipStyle = 3;

    static bool _Touch3DEnable = true;

    /// <summary>The position in the grid.</summary>
    public int slotPos;
    public ItemCell.ItemCellType cellType;
    public SItemUnitClient? itemData;
    public OnItemCellClicked? OnItemCellBeClicked;
    float m_LastClickTime = -1f;

    static ItemCellBase() => GameStatics.EndWithGame(static () => _Touch3DEnable = true);

    public static bool Touch3DEnable { set => _Touch3DEnable = value; }

    public abstract void SetSelected(bool selected);

    /// <summary>Sets whether the item is marked as unsuitable.</summary>
    public abstract void SetFiltered(bool filtered);
    public abstract void UpdateCell();

    /// <returns>False if the cell already shows this item.</returns>
    public abstract bool SetData(SItemUnitClient? item);
    public abstract bool IsLocked();
    public abstract void SetLocked(bool locked);

    public void OnClick()
    {
        if (Clock.Now - m_LastClickTime < TapPause) return;
        m_LastClickTime = Clock.Now;
        OnItemCellBeClicked?.Invoke(this);
        if (cellType == ItemCell.ItemCellType.None)
        {
            if (itemData != null) ItemTipsCmpManager.ShowUI(itemData, Transform.Position, TipStyle, 0);
        }
        else if (cellType != ItemCell.ItemCellType.CellType_ItemCell_IgnoreClick)
        {
            Scripts.Call("ItemCellLuaExt.OnClick", Object);
        }
    }

    public void OnDoubleClick()
    {
        m_LastClickTime = Clock.Now;
        if (cellType != ItemCell.ItemCellType.None) Scripts.Call("ItemCellLuaExt.OnDoubleClick", Object);
    }
}

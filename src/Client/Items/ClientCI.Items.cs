using static GlobalDefine;

// The player's items, keyed by ID, by position, and by position in each bag.
public partial class ClientCI
{
    const int SpiritsPerSlot = 16;

    readonly Dictionary<ushort, SItemUnitClient> m_ItemList = [], m_ItemPosDic = [];
    readonly Dictionary<ushort, SItemUnitClient>[] m_ItemListOfBags = [[], [], [], []];

    public Dictionary<ushort, SItemUnitClient> ItemList => m_ItemList;
    public Dictionary<ushort, SItemUnitClient> ItemPosDic => m_ItemPosDic;
    public Dictionary<ushort, SItemUnitClient> BagItemList => m_ItemListOfBags[(int)MoveDest.ToBag];
    public Dictionary<ushort, SItemUnitClient> WareHouseItemList => m_ItemListOfBags[(int)MoveDest.ToWareHouse];
    public Dictionary<ushort, SItemUnitClient> QiHunItemList => m_ItemListOfBags[(int)MoveDest.ToQiHun];

    void InitBags()
    {
        for (var bag = 0; bag < m_ItemListOfBags.Length; bag++) m_ItemListOfBags[bag] = [];
    }

    /// <summary>Adds an item, replacing any with the same ID. Its position is set separately by <see cref="ChangeItemPos"/>.</summary>
    public bool AddItem(SItemUnitClient? item)
    {
        if (item == null) return false;
        RemoveItem(item.ID);
        m_ItemList.Add(item.ID, item);
        return true;
    }

    public bool RemoveItem(ushort id)
    {
        if (!m_ItemList.Remove(id, out var item)) return false;
        RemoveItemFromPosPosDic(item);
        return true;
    }

    public void ChangeItemPos(SItemUnitClient? item, ushort newPos)
    {
        if (item == null) return;
        RemoveItemFromPosPosDic(item);
        item.Pos = newPos;
        AddItemToPosPosDic(item);
    }

    /// <summary>Places an item at its position. An item that was there before has no position until the server sends a new one.</summary>
    public bool AddItemToPosPosDic(SItemUnitClient? item)
    {
        if (item == null) return false;
        if (m_ItemPosDic.Remove(item.Pos))
            foreach (var bag in m_ItemListOfBags) bag.Remove(item.Pos);
        m_ItemPosDic.Add(item.Pos, item);
        if (BagOf(item.Pos) is not MoveDest.ToNone and var dest) m_ItemListOfBags[(int)dest][item.Pos] = item;
        return true;
    }

    public bool RemoveItemFromPosPosDic(SItemUnitClient? item)
    {
        if (item == null || GetItemByPos(item.Pos) != item) return false;
        m_ItemPosDic.Remove(item.Pos);
        foreach (var bag in m_ItemListOfBags)
            if (bag.TryGetValue(item.Pos, out var there) && there == item) bag.Remove(item.Pos);
        return true;
    }

    static MoveDest BagOf(ushort pos) =>
        SItemUnitClient.IsItemInBag(pos) ? MoveDest.ToBag
        : SItemUnitClient.IsItemInWareHouse(pos) ? MoveDest.ToWareHouse
        : SItemUnitClient.IsItemInQiHunBag(pos) ? MoveDest.ToQiHun : MoveDest.ToNone;

    public SItemUnitClient? GetItemByID(ushort id) => m_ItemList.GetValueOrDefault(id);

    /// <summary>Returns the item at a position. If it is equipped, it includes the current gem spirits of its slot.</summary>
    public SItemUnitClient? GetItemByPos(ushort pos)
    {
        if (!m_ItemPosDic.TryGetValue(pos, out var item)) return null;
        if (SItemUnitClient.IsItemInEquip(pos))
            Array.Copy(gemSpiritPropertyIDArray, (pos - ItemPos_EquipBegin) * SpiritsPerSlot, item.gemSpiritInfo, 0, SpiritsPerSlot);
        return item;
    }

    /// <summary>Returns an item of this model from the bag, or null.</summary>
    public SItemUnitClient? GetItemDataByModelID(int modelID)
    {
        foreach (var item in BagItemList.Values)
            if (item.ModelID == modelID) return item;
        return null;
    }

    /// <summary>Returns the number of items of this model in the bag.</summary>
    public int GetItemNum(int modelID) => GetItemNum(modelID, (byte)ItemBindType.None, MoveDest.ToBag);
    public int GetItemNum(int modelID, byte bindType) => GetItemNum(modelID, bindType, MoveDest.ToBag);

    /// <param name="bindType">The binding type of the items to count, or 0 for all items.</param>
    public int GetItemNum(int modelID, byte bindType, MoveDest dest)
    {
        if (dest is <= MoveDest.ToNone or >= MoveDest.ToBagMax) return 0;
        var sum = 0;
        foreach (var item in m_ItemListOfBags[(int)dest].Values)
            if (item.ModelID == modelID && (bindType == (byte)ItemBindType.None || item.BindType == bindType)) sum += item.Num;
        return sum;
    }

    public bool IsSelfEquip(SItemUnitClient? item) => item != null && m_ItemList.ContainsKey(item.ID);
}

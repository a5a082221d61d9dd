using static GlobalDefine;

// What the player owns: by id, by place, and by place in each bag.
public partial class ClientCI
{
    readonly Dictionary<ushort, SItemUnitClient> m_ItemList = [], m_ItemPosDic = [];
    readonly Dictionary<ushort, SItemUnitClient>[] m_ItemListOfBags = [[], [], [], []];
    readonly List<ushort> m_NeedFastUseItemList = [];

    /// <summary>Seconds until items of a kind can be used again.</summary>
    public readonly Dictionary<int, float> m_ItemCDList = [];

    public Dictionary<ushort, SItemUnitClient> ItemList => m_ItemList;
    public Dictionary<ushort, SItemUnitClient> ItemPosDic => m_ItemPosDic;
    public Dictionary<ushort, SItemUnitClient> BagItemList => m_ItemListOfBags[(int)MoveDest.ToBag];
    public Dictionary<ushort, SItemUnitClient> WareHouseItemList => m_ItemListOfBags[(int)MoveDest.ToWareHouse];
    public Dictionary<ushort, SItemUnitClient> QiHunItemList => m_ItemListOfBags[(int)MoveDest.ToQiHun];

    /// <summary>Items that wait to be offered for quick use, the oldest first.</summary>
    public List<ushort> NeedFastUseItemList => m_NeedFastUseItemList;
    public void ClearNeedFastUseItem() => m_NeedFastUseItemList.Clear();

    // Stand-in: nobody has any items.
    public int GetItemNum(int itemID) => 0;

    void InitBags()
    {
        for (var bag = 0; bag < m_ItemListOfBags.Length; bag++) m_ItemListOfBags[bag] = [];
    }
}

/*
 * Sorts positions and types into ranges, and calculates where the gems and runes of an equipment
 * slot are stored. The range checks use only the number they are given and include both ends.
 * Positions and types are both ushort, so the compiler does not notice if one is passed for the
 * other. For gems and runes, FirstOfSlot finds the first place of a slot and CountHeld counts the
 * items from there on.
 */
using GCGame.Table;
using static GlobalDefine;

// The positions and types of items. Windows pass these functions to their grids as filters.
public partial class SItemUnitClient
{
    /// <summary>A filter for positions or types.</summary>
    public delegate bool IsItemFunc(ushort value);
    /// <summary>
    /// For filters that need more than one number, such as IsItemCanConsignment, which also checks
    /// the binding.
    /// </summary>
    public delegate bool IsItemFuncEx(SItemUnitClient item);

    const int GemSlots = ItemPos_MaxGemNumPerEquip, ZhuanGemSlots = ItemPos_MaxGemNumPerEquip_Zhuan, RuneSlots = ItemPos_MaxQiHunNumPerEquip;

    public static bool IsItemInBag(ushort pos) => pos is >= ItemPos_BagBegin and <= ItemPos_BagEnd;
    public static bool IsItemInWareHouse(ushort pos) => pos is >= ItemPos_WareHouseBegin and <= ItemPos_WareHouseEnd;
    /// <summary>
    /// One range covers the normal gem places and the Zhuan ones, so this does not tell them apart.
    /// </summary>
    public static bool IsItemInGemItem(ushort pos) => pos is >= ItemPos_GemItemBegin and <= ItemPos_GemItemEnd_Zhuan;
    public static bool IsItemInEquip(ushort pos) => pos is >= ItemPos_EquipBegin and <= ItemPos_EquipEnd;
    public static bool IsItemEquiped(ushort pos) => IsItemInEquip(pos);
    public static bool IsMountItemInEquip(ushort pos) => pos is >= ItemPos_MountEquipBegin and <= ItemPos_MountEquipEnd;
    public static bool IsMountItemEquiped(ushort pos) => IsMountItemInEquip(pos);
    public static bool IsItemInQiHunBag(ushort pos) => pos is >= ItemPos_QiHunBegin and <= ItemPos_QiHunEnd;
    public static bool IsFuShiItemInEquip(ushort pos) => pos is >= ItemPos_EquipQiHunBegin and <= ItemPos_EquipQiHunEnd;
    public static bool IsFuShiItemEquiped(ushort pos) => IsFuShiItemInEquip(pos);

    /// <summary>
    /// This range is wider than the one GetFitEquipPos knows. Multiples of 100 and types from 900
    /// pass here but get ItemPos_Invalid there.
    /// </summary>
    public static bool IsItemEquip(ushort type) => type is >= 101 and <= 999;
    public static bool IsItemGem(ushort type) => type is >= 1001 and <= 1099;
    /// <summary>Whether using the item opens the window in which it is needed. Scripts handle this.</summary>
    public static bool IsNeedUseJump(ushort type) => type is >= 1201 and <= 1299 or >= 1701 and <= 1899;
    public static bool IsIntensifyMaterials(ushort type) => type == 1205;
    public static bool IsItemCanUse(ushort type) => type is >= 1401 and <= 1599;
    /// <summary>
    /// This type is also in the range of IsItemCanUse, so code that treats the two differently must
    /// check this one first.
    /// </summary>
    public static bool IsItemDrug(ushort type) => type == 1402;
    public static bool IsItemMountEquip(ushort type) => type is >= 1901 and <= 1904;
    public static bool IsItemFuShi(ushort type) => type is >= 2001 and <= 2009;
    public static bool IsItemNpcIcon(ushort type) => type == 2010;

    /// <summary>Returns the slot for equipping an item of this model.</summary>
    public static ushort GetFitEquipPos(uint uModleID) => TableManager.GetItemBaseByID((int)uModleID, 0)?.Type switch
    {
        > 100 and < 200 => ItemPos_EquipHand,
        > 200 and < 300 => ItemPos_EquipHead,
        > 300 and < 400 => ItemPos_EquipBody,
        > 400 and < 500 => ItemPos_EquipBelt,
        > 500 and < 600 => ItemPos_EquipFoot,
        > 600 and < 700 => ItemPos_EquipCuff,
        > 700 and < 800 => ItemPos_EquipNecklace,
        > 800 and < 900 => ItemPos_EquipRing,
        _ => ItemPos_Invalid,
    };

    /// <summary>
    /// The two kinds of gems have separate areas with their own number of places per slot, so the
    /// start and the size must be chosen together.
    /// </summary>
    public static ushort GetGemItemBeginPosOfCurEquipPos(ushort equipPos, bool isGem_Zhuan) => isGem_Zhuan
        ? FirstOfSlot(equipPos, ItemPos_GemItemBegin_Zhuan, ZhuanGemSlots)
        : FirstOfSlot(equipPos, ItemPos_GemItemBegin, GemSlots);

    public static int GetGemNumOfCurEquipPos(ushort equipPos, bool isGemZhuan) =>
        CountHeld(GetGemItemBeginPosOfCurEquipPos(equipPos, isGemZhuan), isGemZhuan ? ZhuanGemSlots : GemSlots);

    public static ushort GetQiHunBeginPosByCurEquipPos(ushort equipPos) => FirstOfSlot(equipPos, ItemPos_EquipQiHunBegin, RuneSlots);
    public static int GetQiHunNumByCurEquipPos(ushort equipPos) => CountHeld(GetQiHunBeginPosByCurEquipPos(equipPos), RuneSlots);

    /// <summary>
    /// Each slot owns a block of consecutive places. With four places per slot, the third equipment
    /// position starts at first + 4 * 2 = first + 8. A position outside the equipment gives 0,
    /// which CountHeld takes as no slot.
    /// </summary>
    static ushort FirstOfSlot(ushort equipPos, int first, int perSlot) =>
        IsItemInEquip(equipPos) ? (ushort)(first + perSlot * (equipPos - ItemPos_EquipBegin)) : (ushort)0;

    static int CountHeld(ushort first, int places)
    {
        // Without this check, an invalid slot would count whatever is stored from position 0 on.
        if (first == 0 || ClientCI.GetClientCI() is not { } player) return 0;
        var held = 0;
        for (var i = 0; i < places; i++)
            if (player.GetItemByPos((ushort)(first + i)) != null) held++;
        return held;
    }
}

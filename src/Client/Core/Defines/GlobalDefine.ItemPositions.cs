// Item positions, as used by items and their messages. Ranges include both ends.
public partial class GlobalDefine
{
    /// <summary>
    /// Both ends count, so 1 to 150 gives 150 positions and a zero-based index is the position
    /// minus 1. Position 0 lies outside the bag.
    /// </summary>
    public const int ItemPos_BagBegin = 1, ItemPos_BagEnd = 150, ItemPos_Bag_Step = 150, ItemPos_BagItemMaxNum = 150;

    /// <summary>
    /// The 125 positions divide into five steps of 25: 251 to 275 is the first and 351 to 375 the
    /// last. Changing the end, the step or the maximum alone breaks this relation.
    /// </summary>
    public const int ItemPos_WareHouseBegin = 251, ItemPos_WareHouseEnd = 375, ItemPos_WareHouse_Step = 25,
        ItemPos_WareHouseItemMaxNum = 125;

    // Gems in equipment.
    public const int ItemPos_GemItemBegin = 450, ItemPos_GemItemEnd = 481, ItemPos_CanGemEquipPosNum = 8, ItemPos_MaxGemNumPerEquip = 4,
        ItemPos_GemItemMaxNum = 32;

    // Second gem set.
    public const int ItemPos_GemItemBegin_Zhuan = 482, ItemPos_GemItemEnd_Zhuan = 489, ItemPos_MaxGemNumPerEquip_Zhuan = 1,
        ItemPos_GemItemMaxNum_Zhuan = 0;

    /// <summary>
    /// EquipBegin repeats EquipHand and EquipEnd repeats EquipFoot, so a new slot at either end
    /// must move the marker too. Subtracting EquipBegin gives an index from 0 to 7, for example 554
    /// - 551 = 3 for the ring.
    /// </summary>
    public const int ItemPos_EquipBegin = 551, ItemPos_EquipHand = 551, ItemPos_EquipCuff = 552, ItemPos_EquipNecklace = 553,
        ItemPos_EquipRing = 554, ItemPos_EquipHead = 555, ItemPos_EquipBody = 556, ItemPos_EquipBelt = 557,
        ItemPos_EquipFoot = 558, ItemPos_EquipEnd = 558, ItemPos_EquipItemMaxNum = 8;

    /// <summary>
    /// A single position rather than a range, in the gap between the equipment and the slots that
    /// start at 601.
    /// </summary>
    public const int ItemPos_Temporary = 581;

    /// <summary>
    /// Ten positions, because 610 itself belongs to the range.
    /// </summary>
    public const int ItemPos_SlotBegin = 601, ItemPos_SlotEnd = 610;

    // Items returned by a game master.
    public const int ItemPos_GMReturnBegin = 621, ItemPos_GMReturnEnd = 630;

    // The player's own shop.
    public const int ItemPos_AutoMerchantBegin = 641, ItemPos_AutoMerchantEnd = 650, ItemPos_AutoMerchant_Step = 10;

    // Trade.
    public const int ItemPos_Deal_Step = 1, ItemPos_DealOwnBegin = 661, ItemPos_DealOwnEnd = 670, ItemPos_DealOtherBegin = 681,
        ItemPos_DealOtherEnd = 690;

    // Combining.
    public const int ItemPos_AutoCombineBegin = 700, ItemPos_AutoCombineEnd = 730;

    // Another player's items.
    public const int ItemPos_SeeOtherPlayerBegin = 741, ItemPos_SeeOtherPlayerEnd = 800;

    /// <summary>
    /// The maximum is 820 - 810 + 1 = 11, so it must change together with the ends.
    /// </summary>
    public const int ItemPos_GreenWeaponBegin = 810, ItemPos_GreenWeaponEnd = 820, ItemPos_GreenWeaponMaxNum = 11;

    /// <summary>
    /// 947 - 900 + 1 gives the 48 positions.
    /// </summary>
    public const int ItemPos_MountEquipBegin = 900, ItemPos_MountEquipEnd = 947, ItemPos_MountEquipMaxNum = 48;

    // Weapon souls.
    public const int ItemPos_QiHunBegin = 961, ItemPos_QiHunEnd = 1060, ItemPos_QiHunMaxNum = 100;

    // Weapon souls in equipment.
    public const int ItemPos_EquipQiHunBegin = 1161, ItemPos_EquipQiHunEnd = 1208, ItemPos_CanQiHunEquipPosNum = 8,
        ItemPos_MaxQiHunNumPerEquip = 6, ItemPos_EquipQiHunMaxNum = 48;

    /// <summary>
    /// The largest ushort, far above the highest range end here, 1208. A ushort position widens to
    /// 65535 when it is compared with an int, so it does not equal -1.
    /// </summary>
    public const ushort ItemPos_Invalid = 65535;
}

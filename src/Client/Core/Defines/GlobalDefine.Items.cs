// Items and shops. Messages, tables and scripts use the same numbers.
public partial class GlobalDefine
{
    /// <summary>
    /// Begin and GWFireTotalTime are both 0. The numbers have gaps, so a loop that starts at Begin
    /// also meets values without a name here, such as 3 to 5 and 7 to 9.
    /// </summary>
    public enum ItemFlag
    {
        Begin = 0, GWFireTotalTime = 0, GWFireExpTableID = 1, GWFireStartTime = 2, GWCurExp = 6, FailAdvanceTimes = 10,
        Quenching = 11,
    }

    /// <summary>
    /// Each value other than None is a separate bit, so one number can report several changes: Add
    /// and Num together are 5. Test with a bitwise AND, not with equality. A new value must be the
    /// next power of two, and the bits from CombatStrength upwards do not fit into 16 bits.
    /// </summary>
    public enum ItemChangedDesc
    {
        None = 0, Add = 1, Delete = 2, Num = 4, Pos = 8, ModelID = 16, Status = 32, FlagNum = 64, TraitNum = 128, Type = 256,
        NeedLevel = 512, RefineExp = 1024, RefineLevel = 2048, ReinforceLevel = 4096, Flags = 8192, TraitList = 16384,
        BindType = 32768, CombatStrength = 65536, CharID = 131072, UniqueID = 262144, BackFromBW_Reload = 524288,
    }

    /// <summary>
    /// These are plain codes and not bits: 3 means UnEquipItem, not UseItem together with
    /// EquipItem.
    /// </summary>
    public enum ItemOperateType
    {
        None = 0, UseItem = 1, EquipItem = 2, UnEquipItem = 3, SellItem = 4, Reinforce = 5, Refine = 6, EquipGemItem = 7,
        UnEquipGemItem = 8, Inheritance = 9, MoveItemToWareHouse = 10, MoeItemToBag = 11, PolishItem = 12, RecastItem = 13,
        PolishTraitLock = 14, AdvancedItem = 15, RewashItem = 16,
    }

    public enum ItemOperateRstType { ItemOperateRst_Succ = 0, ItemOperateRst_Failed = 1 }

    /// <summary>
    /// Codes are grouped by operation, with reinforcing from 1 and refining from 11, so the same
    /// cause has a different number in each group: a lack of material is 1 or 11.
    /// </summary>
    public enum ItemOptFailedCodeType
    {
        ItemOptFailedCode_None = 0, ItemOptFailedCode_Reinforce_LackMaterial = 1, ItemOptFailedCode_Reinforce_MaxLevel = 2,
        ItemOptFailedCode_Refine_LackMaterial = 11, ItemOptFailedCode_Refine_MaxLevel = 12,
        ItemOptFailedCode_Refine_None = 13,
    }

    /// <summary>
    /// Invalid is -1 because 0 is already the weapon. Check for it before using a value as an array
    /// index.
    /// </summary>
    public enum EquipVisual
    {
        EQUIPVISUAL_INVALID = -1, EQUIPVISUAL_WEAPON = 0, EQUIPVISUAL_ARMOR = 5, EQUIPVISUAL_MAX = 13,
    }

    public enum MoveDest { ToNone = 0, ToBag = 1, ToWareHouse = 2, ToQiHun = 3, ToBagMax = 4 }

    /// <summary>
    /// Bits that can be combined: an item that is both reinforced and refined has 2 + 4 = 6.
    /// </summary>
    public enum ItemStatus
    {
        None = 0, Valuable = 1, Reinforced = 2, Refined = 4, GWPolished = 8, GWRecasted = 16, GWFireActived = 32,
    }

    /// <summary>
    /// End is one past the last binding type, so it serves as an exclusive limit.
    /// </summary>
    public enum ItemBindType { None = 0, DoNotBind = 1, Bind = 2, EquipBind = 3, End = 4 }

    public enum ItemQuality { None = 0, White = 1, Green = 2, Blue = 3, Purple = 4, Orange = 5, Red = 6, Yellow = 7 }

    public enum ItemTraitType
    {
        None = 0, Base = 1, Refine = 2, Random = 3, GWGreen = 4, GWYellow = 5, GWYellowRecast = 6, Suit = 7,
        RewashRandom = 8,
    }

    /// <summary>
    /// Separate bits, so a trait can be both Cent and PolishTraitLock, which gives 5.
    /// </summary>
    public enum ItemTraitDesc { None = 0, Cent = 1, Active = 2, PolishTraitLock = 4 }

    public enum ShopType { None = 0, BuyItem = 1, SellItem = 2 }

    public enum ForgeActiveFuncType { None = 0, Reinforce = 1, Refine = 2, Gem = 3, Inherit = 4, Polish = 5 }

    public enum BackPackActiveFuncType { None = 0, Bag = 1, Atb = 2, SelfShop = 3, WareHouse = 4, Lianhua = 5 }
}

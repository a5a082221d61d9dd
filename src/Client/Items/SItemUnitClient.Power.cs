/*
 * Calculates combat power, builds display items from the table, and works out attribute values for
 * reinforcement, refinement and random traits. Table rows hold attributes and their values in
 * parallel lists, so a value is found by the index of its attribute, through Beside for fixed
 * traits and InPool for random ones. Growth is a level's percentage multiplied by the attribute's
 * total. Missing rows and attributes give 0, null or false. Only GetSItemDataByModelID and its
 * helper AddTraits fill in an item, and that item is a new one.
 */
using GCGame.Table;
using static GlobalDefine;

// The combat power of items, and their values at other levels.
public partial class SItemUnitClient
{
    /// <summary>Whether an attribute of equipment increases combat power. <paramref name="fConverRatio"/> is the increase per point.</summary>
    public static bool IsCombatStrengthAtb(int nCombatAtbType, out float fConverRatio)
    {
        fConverRatio = 0f;
        // Both 0 and the row count are tried, so tables that start at 0 or at 1 are covered. The
        // first row that counts for equipment and has this attribute decides.
        for (int id = 0, count = TableManager.GetCombatStrength().Count; id <= count; id++)
        {
            if (TableManager.GetCombatStrengthByID(id, 0) is not { IsEquipCount: 1 } row || row.AtbId != nCombatAtbType) continue;
            fConverRatio = row.ConverRatio;
            return true;
        }
        return false;
    }

    public static uint CalcCombatPower(SItemUnitClient? itemUint) => Power(itemUint, static trait => trait.Data + trait.ExtData + trait.ExtData1);

    /// <summary>Returns the combat power without additional values. This is the number that players see and compare.</summary>
    public static uint CalcCombatPowerIgnoreExtData(SItemUnitClient? itemUint) => Power(itemUint, static trait => trait.Data);

    /// <summary>
    /// Each trait is cut to a whole number before it is added. Two traits of 10 points at a ratio
    /// of 0.55 give 5 + 5 = 10, not 11. Inactive traits and attributes without a ratio add nothing.
    /// </summary>
    static uint Power(SItemUnitClient? item, Func<SItemTraitClient, uint> value)
    {
        if (item == null) return 0;
        var total = 0f;
        foreach (var trait in item.Traits)
            if (trait.IsHaveDesc(GlobalDefine.ItemTraitDesc.Active) && IsCombatStrengthAtb(trait.AtbType, out var ratio))
                total += (uint)(value(trait) * ratio);
        return (uint)total;
    }

    /// <summary>Creates an item with the values in the table, to show items that nobody owns. Returns null if it is not in the table.</summary>
    public static SItemUnitClient? GetSItemDataByModelID(uint uModelID)
    {
        if (TableManager.GetItemBaseByID((int)uModelID, 0) is not { } row) return null;
        var item = new SItemUnitClient { ModelID = uModelID, Type = (ushort)row.Type, NeedLevel = (ushort)row.Level };
        item.AddTraits(ItemTraitType.Base, MaxBaseTraitNum, row.Basis, row.Initial);
        item.AddTraits(ItemTraitType.Refine, MaxRefineTraitNum, row.Refine, row.Refineinitial);
        // The power must be calculated after both calls of AddTraits, because it reads only the
        // traits counted so far.
        item.CombatPower = CalcCombatPower(item);
        // Sorts only the filled part, by type and then attribute. The empty entries must stay
        // behind it, because Traits takes the first TraitNum entries.
        Array.Sort(item.aTraitList, 0, item.TraitNum);
        return item;
    }

    void AddTraits(ItemTraitType type, int max, int[] attributes, int[] values)
    {
        for (var i = 0; i < Math.Min(max, attributes.Length); i++)
        {
            // Skips unused pairs without leaving a gap in the list. If the list of values is
            // shorter, Entry returns 0 and the attribute is skipped too.
            if (attributes[i] == 0 || Entry(values, i) is not (not 0 and var value)) continue;
            aTraitList[TraitNum++] = new SItemTraitClient
            {
                AtbType = (ushort)attributes[i], Data = (uint)value, Type = (byte)type, TraitDesc = (byte)GlobalDefine.ItemTraitDesc.Active,
            };
        }
    }

    static int Entry(int[] values, int index) => (uint)index < (uint)values.Length ? values[index] : 0;

    /// <summary>Returns the value that belongs to an attribute, or 0 if the attribute is not listed. Both lists have the same order.</summary>
    static int Beside(int[]? attributes, int[]? values, int attribute) =>
        attributes == null || values == null || Array.IndexOf(attributes, attribute) is not (>= 0 and var i) ? 0 : Entry(values, i);

    Tab_ItemBase? Row => TableManager.GetItemBaseByID((int)ModelID, 0);

    /// <summary>
    /// At the highest level the result is the level itself. With 20 levels, 5 gives 6 and 20 stays
    /// 20.
    /// </summary>
    static int Next(int level, int levels) => level < levels ? level + 1 : level;

    public Tab_ItemReinfoce? GetReinforceNextLevlData() =>
        TableManager.GetItemReinfoceByID(Next(ReinforceLevel, TableManager.GetItemReinfoce().Count), 0);

    /// <summary>
    /// The fraction is cut off, so 0.25 of a total of 90 gives 22. The value of the current level
    /// is not subtracted.
    /// </summary>
    public int GetReinforceNextLevlAddValue(int atbType) =>
        (int)((GetReinforceNextLevlData()?.Percentage ?? 0f) * Beside(Row?.Basis, Row?.Total, atbType));

    public int GetRefineNextLevelAddValue(int atbType) => GetRefineAddValueByLevel(atbType, Next(RefineLevel, TableManager.GetItemRefine().Count));

    public int GetRefineAddValueByLevel(int atbType, int nNewLevel) =>
        (int)((TableManager.GetItemRefineByID(nNewLevel, 0)?.Percentage ?? 0f) * Beside(Row?.Refine, Row?.Refinetotal, atbType));

    /// <summary>Returns the experience that was needed to reach the current refinement level.</summary>
    public int GetEquipRefineActualExp()
    {
        if (Row == null || RefineLevel == 0) return 0;
        // Adds the rows from 0 up to and including the current level, so level 2 adds rows 0, 1
        // and 2.
        var spent = 0;
        // The level comes from the server, so limit it to the length of the table.
        for (int level = 0, last = Math.Min(RefineLevel, TableManager.GetItemRefine().Count); level <= last; level++)
            spent += TableManager.GetItemRefineByID(level, 0)?.Materials1 ?? 0;
        return spent;
    }

    /// <summary>Returns the experience gained by using the item as refinement material.</summary>
    public int GetEquipRefineTotalExp() => Row is { } row ? row.RefineExp + (int)RefineExp : 0;
    /// <summary>
    /// RefineExp is treated as a running total, so the cost of the levels already reached is
    /// subtracted from it.
    /// </summary>
    public int GetCurLevelLeftRefineExp() => Row == null ? 0 : (int)RefineExp - GetEquipRefineActualExp();

    /// <summary>
    /// The result 0 can mean an unknown model, an attribute that is not listed, or a real value of
    /// 0.
    /// </summary>
    public static uint GetItemBasisInitialValue(uint uModelID, ushort atbType) =>
        TableManager.GetItemBaseByID((int)uModelID, 0) is { } row ? (uint)Beside(row.Basis, row.Initial, atbType) : 0;

    public static uint GetItemRefineInitialValue(uint uModelID, ushort atbType) =>
        TableManager.GetItemBaseByID((int)uModelID, 0) is { } row ? (uint)Beside(row.Refine, row.Refineinitial, atbType) : 0;

    public static void GetItemRadomTraitValue(uint uModelID, ushort atbType, out uint minValue, out uint maxValue) =>
        GetItemRadomTraitValueHelper(uModelID, atbType, PoolOfModel(uModelID), out minValue, out maxValue);

    public static void GetItemRewashRadomTraitValue(uint uModelID, ushort atbType, int nRow, out uint minValue, out uint maxValue) =>
        GetItemRadomTraitValueHelper(uModelID, atbType, PoolOfRewash(nRow), out minValue, out maxValue);

    /// <param name="randID">The pool of random attributes.</param>
    public static void GetItemRadomTraitValueHelper(uint uModelID, ushort atbType, int randID, out uint minValue, out uint maxValue)
    {
        (minValue, maxValue) = (0, 0);
        // A pool ID below 1 means that there is no pool. The index is only set if the pool was
        // found, so pool is not null after this line.
        if (randID < 1 || InPool(randID, atbType, out var pool) is not { } i) return;
        (minValue, maxValue) = ((uint)Entry(pool!.Min, i), (uint)Entry(pool.Max, i));
    }

    public static void GetItemRadomTraitIsPercentage(uint uModelID, ushort atbType, out bool isPercentage)
    {
        // Sets the answer for items without a pool, because the helper is then not called.
        isPercentage = false;
        if (PoolOfModel(uModelID) is > 0 and var pool) GetItemRadomTraitIsPercentageHelper(uModelID, atbType, pool, out isPercentage);
    }

    public static void GetItemRewashRadomTraitIsPercentage(uint uModelID, ushort atbType, int nRow, out bool isPercentage)
    {
        isPercentage = false;
        if (PoolOfRewash(nRow) is > 0 and var pool) GetItemRadomTraitIsPercentageHelper(uModelID, atbType, pool, out isPercentage);
    }

    public static void GetItemRadomTraitIsPercentageHelper(uint uModelID, ushort atbType, int randID, out bool isPercentage) =>
        isPercentage = InPool(randID, atbType, out var pool) is { } i && pool!.GetIsCentbyIndex(i);

    /// <summary>
    /// Despite its name, MinRandNum is used here as the ID of a pool in the table of random traits.
    /// </summary>
    static int PoolOfModel(uint modelID) => TableManager.GetItemBaseByID((int)modelID, 0)?.MinRandNum ?? 0;
    static int PoolOfRewash(int row) => TableManager.GetZhuanshengEquipLevelupByID(row, 0)?.RandomTrait ?? 0;

    /// <summary>
    /// Returns the index of the attribute in the pool, which also applies to Min, Max and the
    /// percentage marks. Null means not found, because 0 is a valid index.
    /// </summary>
    static int? InPool(int id, ushort attribute, out Tab_ItemRandomTrait? pool)
    {
        pool = TableManager.GetItemRandomTraitByID(id, 0);
        if (pool == null) return null;
        // Only the first TraitPoolNum entries count. With 3, an attribute at index 5 is not found.
        // The limit keeps a wrong number in the table from going beyond the list.
        var used = pool.Attr.AsSpan(0, Math.Clamp(pool.TraitPoolNum, 0, pool.Attr.Length));
        return used.IndexOf(attribute) is >= 0 and var i ? i : null;
    }
}

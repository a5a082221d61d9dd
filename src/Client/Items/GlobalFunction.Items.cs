using Engine;
using GCGame.Table;

public static partial class GlobalFunction
{
    const int SpiritsPerGem = 4, NoSpirit = 10, WorstSpirit = 5;
    /// <summary>A row of ConfigForClientAndServer. The five rows after it contain the bonuses for a lowest spirit quality of 1 to 5.</summary>
    const int SpiritBonusRow = 41;

    /// <summary>Whether gems of this type fit any equipment of the profession.</summary>
    public static bool IsGemTypeFit(int profession, int itemType)
    {
        if (TableManager.GetGemSetLimitByID(profession, 0) is not { } limit) return false;
        foreach (var types in new[]
                 {
                     limit.WeaponLimit, limit.BracersLimit, limit.NecklaceLimit, limit.RingLimit,
                     limit.HatLimit, limit.ArmorLimit, limit.BeltLimit, limit.ShoesLimit,
                 })
            foreach (var type in (types ?? "").Split('|'))
                if ((Number(type) ?? 0) == itemType) return true;
        return false;
    }

    public static int GetGemSpiritExtraByItemUnit(SItemUnitClient itemUnit, int gemPos) => SpiritBonus(itemUnit.gemSpiritInfo, gemPos);

    public static int GetGemSpiritExtraByGemPos(int gemPos) =>
        ClientCI.GetClientCI() is { } player ? SpiritBonus(player.gemSpiritPropertyIDArray, gemPos) : 0;

    /// <summary>Returns the bonus of a gem, which depends on the lowest quality of its spirits.</summary>
    static int SpiritBonus(int[] spirits, int gem)
    {
        if (gem < 0 || gem >= spirits.Length / SpiritsPerGem) return 0;
        var lowest = NoSpirit;
        foreach (var id in spirits.AsSpan(gem * SpiritsPerGem, SpiritsPerGem))
            if (id != 0 && TableManager.GetItemBlessByID(id, 0) is { } spirit) lowest = Math.Min(lowest, spirit.Quality);
        return lowest is >= 1 and <= WorstSpirit ? TableManager.GetConfigForClientAndServerByID(SpiritBonusRow + lowest, 0)?.Value ?? 0 : 0;
    }

    public static bool IsItemAwakened(int itemID) => Awakening(itemID) is { } row && row.EquipId != itemID;

    public static bool IsItemCanAwakened(int itemID) => Awakening(itemID) is { } row && row.ResultEquip != itemID;

    public static int GetItemMaxQuenching(int itemID) => Awakening(itemID) is { } row && row.EquipId == itemID ? row.TotalNum : 0;

    /// <summary>Returns the first row that contains the item, either before or after awakening.</summary>
    static Tab_ItemRoleJueXing? Awakening(int itemID)
    {
        for (int id = 1, count = TableManager.GetItemRoleJueXing().Count; id <= count; id++)
        {
            if (TableManager.GetItemRoleJueXingByID(id, 0) is not { } row)
            {
                Log.Error("Item_RoleJueXing.txt error in " + id + " line! ");
                return null;
            }
            if (row.EquipId == itemID || row.ResultEquip == itemID) return row;
        }
        return null;
    }

    public static string[]? GetAwakenSuiteList(int itemID) =>
        TableManager.GetItemBaseByID(itemID, 0) is { } item && TableManager.GetItemRoleSuiteByID(item.RoleSuite, 0) is { } suite
            ? StringToStringArray(suite.ItemList, "*")
            : null;

    /// <summary>Splits a string at the first character of the separator. Returns null if either is empty.</summary>
    public static string[]? StringToStringArray(string? stringParam, string? separator) =>
        string.IsNullOrEmpty(stringParam) || string.IsNullOrEmpty(separator) ? null : stringParam.Split(separator[0]);
}

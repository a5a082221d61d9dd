using System.Globalization;
using Engine;
using GCGame.Table;

public static partial class GlobalFunction
{
    const int SpiritsPerGem = 4, NoSpirit = 10, WorstSpirit = 5;
    /// <summary>The rows after this one hold the bonus for a lowest spirit quality of 1 to 5.</summary>
    const int SpiritBonusRow = 41;

    /// <summary>Whether the main player's level opens a function.</summary>
    public static bool CheckLevelFunctionOpen(int functionID) =>
        ClientCI.GetClientCI() is { } player && TableManager.GetWlpLvOpenFuncByID(functionID, 0) is { } row
        && player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level) >= row.Level;

    public static string GetAtbName(GlobalDefine.CharAtb atbType, bool isCent) => GetAtbName((int)atbType, isCent);

    public static string GetAtbName(int atbType, bool isCent) =>
        TableManager.GetGameAtbByID(atbType, 0) is { } row ? (isCent ? row.TraitCentName : row.TraitName) ?? "" : "未知屬性";

    /// <summary>Shares are stored in tenths of a percent: 125 reads "12.5%".</summary>
    public static string GetAtbDataStr(int atbType, int atbData, bool isCent) =>
        isCent || TableManager.GetGameAtbByID(atbType, 0) is { IsCent: true }
            ? (atbData / 10f).ToString(CultureInfo.InvariantCulture) + "%"
            : atbData.ToString(CultureInfo.InvariantCulture);

    /// <summary>Above 100 a level counts as rebirths and the level within the last one.</summary>
    public static string GetRevivalLevel(int level)
    {
        var above = level - 1;
        return above < 100 ? GCGame.Utils.GetDicByID(5222, level) : GCGame.Utils.GetDicByID(5133, above / 100, level - 100 * (above / 100));
    }

    public static bool IsMale(int profession) => profession is not (2 or 4 or 5 or 7 or 10 or 12 or 14);

    /// <summary>Whether a gem of that item type fits any equipment of the profession.</summary>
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

    /// <summary>The weakest of a gem's spirits decides.</summary>
    static int SpiritBonus(int[] spirits, int gem)
    {
        if (gem < 0 || gem >= spirits.Length / SpiritsPerGem) return 0;
        var lowest = NoSpirit;
        foreach (var id in spirits.AsSpan(gem * SpiritsPerGem, SpiritsPerGem))
            if (id != 0 && TableManager.GetItemBlessByID(id, 0) is { } spirit) lowest = Math.Min(lowest, spirit.Quality);
        return lowest is >= 1 and <= WorstSpirit ? TableManager.GetConfigForClientAndServerByID(SpiritBonusRow + lowest, 0)?.Value ?? 0 : 0;
    }

    /// <summary>The row that pairs the male and the female form of a profession; 0 when none does.</summary>
    public static int GetProfessionTypeByProfessionID(int professionID)
    {
        for (int id = 1, count = TableManager.GetPlayerCombination().Count; id <= count; id++)
        {
            if (TableManager.GetPlayerCombinationByID(id, 0) is not { } row)
            {
                Log.Error("PlayerComBination.txt error in " + id + " line! ");
                return 0;
            }
            var pair = (row.Combination ?? "").Split('*');
            if (pair.Length != 2) Log.Error("PlayerComBination.txt error in " + id + " line! profession num is not 2");
            if (pair.Length >= 2 && (Profession(pair[0]) == professionID || Profession(pair[1]) == professionID)) return id;
        }
        return 0;
    }

    static int? Profession(string text)
    {
        var number = Number(text);
        if (number == null) ReportOnce($"\"{text}\" in the table PlayerCombination is no profession");
        return number;
    }

    public static bool IsItemAwakened(int itemID) => Awakening(itemID) is { } row && row.EquipId != itemID;

    public static bool IsItemCanAwakened(int itemID) => Awakening(itemID) is { } row && row.ResultEquip != itemID;

    public static int GetItemMaxQuenching(int itemID) => Awakening(itemID) is { } row && row.EquipId == itemID ? row.TotalNum : 0;

    /// <summary>The first row that names the item, as what is awakened or as what comes out.</summary>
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

    /// <summary>Splits at the separator's first character; null when either text is empty.</summary>
    public static string[]? StringToStringArray(string? stringParam, string? separator) =>
        string.IsNullOrEmpty(stringParam) || string.IsNullOrEmpty(separator) ? null : stringParam.Split(separator[0]);
}

using System.Globalization;
using Engine;
using GCGame.Table;
using Rules;

namespace GCGame;

// Professions 1 to 14 are the male and female forms of the seven schools.
public partial class Utils
{
    static readonly int[] schoolByProfession = [1, 2, 3, 4, 1, 2, 3, 4, 5, 5, 6, 6, 7, 7];
    static readonly int[] nameByProfession = [1179, 1181, 1180, 1182, 1179, 1181, 1180, 1182, 13041, 13041, 13042, 13042, 14639, 14639];
    const int NoProfessionName = 9949;

    /// <summary>Returns the profession for a player's attribute ID, or 0 if it does not belong to a player.</summary>
    public static int GetProfessionID(int tableRoleAttrID)
    {
        if (Professions.OfRole(tableRoleAttrID) is > 0 and var profession) return profession;
        if (tableRoleAttrID is >= 85 and <= 98) return tableRoleAttrID - 84;
        Log.Error("GetProfessionID Invalid AttrID " + tableRoleAttrID);
        return 0;
    }

    public static string GetProfession(int tableRoleAttrID)
    {
        if (Professions.OfRole(tableRoleAttrID) is > 0 and var profession) return GetProfessionName(profession);
        Log.Error("GetProfession Invalid AttrID " + tableRoleAttrID);
        return "";
    }

    public static int GetSchoolIDByProfessionID(int professionID)
    {
        if (Pick(schoolByProfession, professionID) is { } school) return school;
        Log.Error("GetSchoolIDByProfessionID Invalid ProfessionID " + professionID);
        return 0;
    }

    public static string GetProfessionName(int ProfessionID) => GetDicByID(Pick(nameByProfession, ProfessionID) ?? NoProfessionName);

    /// <summary>Returns the name of an item's profession requirement, which can include several professions.</summary>
    public static string GetProfessionNameForEquipItem(int ProfessionID)
    {
        if (ProfessionID < 1) return GetDicByID(NoProfessionName);
        return TableManager.GetPlayerCombinationByID(ProfessionID, 0)?.Display ?? GetProfessionName(ProfessionID);
    }

    /// <summary>Whether a profession meets an item's requirement.</summary>
    /// <param name="roleLimit">The ID of a row in PlayerCombination, or 0 for no requirement.</param>
    /// <param name="roleAtb">The profession.</param>
    public static bool CanBeUsedForProfession(int roleLimit, int roleAtb)
    {
        if (roleLimit == 0) return true;
        if (TableManager.GetPlayerCombinationByID(roleLimit, 0) is not { } limit) return false;
        foreach (var part in (limit.Combination ?? "").Split('*'))
            if (int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var profession) && profession == roleAtb) return true;
        return false;
    }

    public static int GetRoleModelIdFromRoleAttrId(int roleAttrId) => TableManager.GetRoleAttrByID(roleAttrId, 0)?.ModelId ?? 1;

    public static string GetHeadNameByHeadPicID(int index) => HeadPicture(index)?.HeadPic ?? "";
    public static string GetMainUIHeadNameByHeadPicID(int index) => HeadPicture(index)?.MainHeadPic ?? "";

    public static string GetHeadNameBymodelID(int modelID) =>
        modelID < 1 || TableManager.GetRoleModelByID(modelID, 0) is not { } model ? "" : GetHeadNameByHeadPicID(model.HeadPic);

    /// <param name="state">1 for normal, 2 for highlighted during character creation, 3 for highlighted during character selection.</param>
    public static string GetProfessionPicByID(int index, int state) => state switch
    {
        1 => HeadPicture(index)?.ProfessionPic,
        2 => HeadPicture(index)?.CreatePicHightLigh,
        3 => HeadPicture(index)?.ChoosePicHightLight,
        _ => null,
    } ?? "";

    public static int GetProfessionByHeadPicId(int headPicId)
    {
        switch (headPicId)
        {
            case 1: return 1;
            case 2: return 3;
            case 3: return 2;
            case 4: return 5;
            case 10: return 4;
            case 11: return 7;
            case 12: return 6;
            case 13: return 8;
        }
        Log.Error("Get Profession by headPic Id Invalid PicID:" + headPicId);
        return 0;
    }

    static Tab_RoleHeadPic? HeadPicture(int index) => index < 1 ? null : TableManager.GetRoleHeadPicByID(index, 0);

    /// <summary>Returns the element with the given number, or null if there is none. Numbers start at 1.</summary>
    static int? Pick(int[] table, int number) => number >= 1 && number <= table.Length ? table[number - 1] : null;
}

using System.Globalization;
using Engine;
using GCGame.Table;

// Formats attributes and professions for windows.
public static partial class GlobalFunction
{
    public static string GetAtbName(GlobalDefine.CharAtb atbType, bool isCent) => GetAtbName((int)atbType, isCent);

    public static string GetAtbName(int atbType, bool isCent) =>
        TableManager.GetGameAtbByID(atbType, 0) is { } row ? (isCent ? row.TraitCentName : row.TraitName) ?? "" : Captions.Of("未知屬性");

    /// <summary>Returns an attribute's value as text. Percentages are stored in tenths, so 125 becomes "12.5%".</summary>
    public static string GetAtbDataStr(int atbType, int atbData, bool isCent) =>
        isCent || TableManager.GetGameAtbByID(atbType, 0) is { IsCent: true }
            ? (atbData / 10f).ToString(CultureInfo.InvariantCulture) + "%"
            : atbData.ToString(CultureInfo.InvariantCulture);

    /// <summary>Returns a level as text. Above 100, this is the number of rebirths and the level since the last one.</summary>
    public static string GetRevivalLevel(int level)
    {
        var above = level - 1;
        return above < 100 ? GCGame.Utils.GetDicByID(5222, level) : GCGame.Utils.GetDicByID(5133, above / 100, level - 100 * (above / 100));
    }

    public static bool IsMale(int profession) => Rules.Professions.IsMale(profession);

    /// <summary>Returns the ID of the row that contains the male and female forms of a profession, or 0 if there is none.</summary>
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
        if (number == null) ReportOnce($"\"{text}\" in the table PlayerCombination is not a profession ID.");
        return number;
    }
}

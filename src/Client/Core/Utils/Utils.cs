using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using GCGame.Table;

namespace GCGame;

/// <summary>
/// Small functions and conversions that are used throughout the game. Scripts call all public ones by name, so their names and parameters must not
/// change, even if they are misspelled.
/// </summary>
public partial class Utils
{
    protected Utils() { }

    /// <summary>The time limit for regular expressions from untrusted sources.</summary>
    static readonly TimeSpan PatternTime = TimeSpan.FromMilliseconds(200);

    const int MaskingLimit = 20;
    const int Digits = 10;

    static readonly int[] PowersOfTen = [1, 10, 100, 1_000, 10_000, 100_000, 1_000_000, 10_000_000, 100_000_000, 1_000_000_000];

    // Dictionary strings.

    public static string GetDicByID(int dicID) => GetDicByID(dicID, null);
    public static string GetDicByID(int dicID, params object?[]? args) => StrDictionary.GetClientDictionaryString($"#{{{dicID}}}", args);

    public static string ConvertLargeNumToString(int num) => LargeNumber(num, 1_000_000);
    public static string ConvertLargeNumToString_10w(int num) => LargeNumber(num, 100_000);

    static string LargeNumber(int num, int from) =>
        num < from ? num.ToString(CultureInfo.InvariantCulture) : GetDicByID(2224, num / 10_000);

    /// <summary>Returns the name of a level. Above 100, it consists of the number of rebirths and the level since the last rebirth.</summary>
    public static string GetLevelName(int level)
    {
        var above = level - 1;
        return above <= 99
            ? GetDicByID(5392, level.ToString(CultureInfo.InvariantCulture))
            : GetDicByID(5393, (above / 100).ToString(CultureInfo.InvariantCulture), (above % 100 + 1).ToString(CultureInfo.InvariantCulture));
    }

    public static string GetTimeDiffFormatString(int timeDiff) => timeDiff < 1
        ? "00:00:00"
        : Text.Format("{0,2:D2}:{1,2:D2}:{2,2:D2}", timeDiff / 3600, timeDiff % 3600 / 60, timeDiff % 60);

    // Filter words.

    /// <summary>
    /// Returns the first word in the filter table that has the given type (0 for chat, 1 for names) and occurs in the string, or null if there is
    /// none.
    /// </summary>
    public static string? GetStrFilter(string? str, int nFilterType)
    {
        if (str == null || nFilterType is not (0 or 1)) return null;
        foreach (var rows in TableManager.GetStrFilter().Values)
        {
            if (rows.Count == 0) continue;
            var word = rows[0].SzString;
            if (!string.IsNullOrEmpty(word) && str.Contains(word, StringComparison.Ordinal) && rows[0].GetTypebyIndex(nFilterType)) return word;
        }
        return null;
    }

    public static string StrFilter_Chat(string strChat) => Mask(strChat);
    public static string StrFilter_Mail(string strMailText) => Mask(strMailText);

    static string Mask(string text)
    {
        for (var masked = 0; masked < MaskingLimit && GetStrFilter(text, 0) is { } word; masked++)
            text = text.Replace(word, "*", StringComparison.Ordinal);
        return text;
    }

    // String lengths.

    /// <summary>Returns the display width, which is 1 for an ASCII character and 2 for any other.</summary>
    public static int GetStrCharNum(string text)
    {
        var width = 0;
        foreach (var c in text) width += c > 127 ? 2 : 1;
        return width;
    }

    public static int GetStrTextNum(string text) => (int)MathF.Ceiling(GetStrCharNum(text) * 0.5f);

    public static bool IsChineseCharater(string? text)
    {
        if (string.IsNullOrEmpty(text)) return false;
        foreach (var c in text)
            if (c <= 127) return false;
        return true;
    }

    /// <summary>Returns twice the number of characters, even for ASCII.</summary>
    public static int GetCharaterCount(string text) => text.Length * 2;

    // Splitting and cutting.

    /// <summary>
    /// Splits a line into the fields of typed columns. An empty field becomes "--", unless its column contains text. Columns without a field are
    /// null.
    /// </summary>
    public static string?[]? MySplit(string? str, string[] nTypeList, string regix)
    {
        if (string.IsNullOrEmpty(str)) return null;
        var fields = new string?[nTypeList.Length];
        var at = 0;
        for (var i = 0; ; i++)
        {
            var end = regix.Length == 0 ? -1 : str.IndexOf(regix, at, StringComparison.Ordinal);
            var field = end < 0 ? str[at..] : str[at..end];
            fields[i] = field.Length > 0 ? field : nTypeList[i].Equals("string", StringComparison.OrdinalIgnoreCase) ? "" : "--";
            if (end < 0) return fields;
            at = end + regix.Length;
        }
    }

    public static string Substring(string value, int startIndex, int length) =>
        startIndex < 0 || length < 0 || (long)startIndex + length > value.Length ? "" : value.Substring(startIndex, length);

    /// <summary>Splits a bracketed list at a regular expression. A start index of 1 skips the opening bracket.</summary>
    public static string[] GetStringArray(string oldStr, int startIndex, string splitStr) =>
        Regex.Split(oldStr.Substring(startIndex, oldStr.Length - 2), splitStr, RegexOptions.IgnoreCase, PatternTime);

    // Colours and encodings.

    /// <summary>Parses "RRGGBB" or "[RRGGBB]". Returns black if the string has any other length.</summary>
    public static Colour GetColorByString(string strColor)
    {
        if (strColor.Length == 8 && strColor[0] == '[' && strColor[7] == ']') strColor = strColor[1..7];
        if (strColor.Length != 6) return Colour.Black;
        return new Colour(Channel(0), Channel(2), Channel(4));

        float Channel(int at) => byte.Parse(strColor.AsSpan(at, 2), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture) / 255f;
    }

    public static string GetBase64Str(string src) => Convert.ToBase64String(Encoding.UTF8.GetBytes(src));

    // These functions store small numbers in the decimal digits of a larger one. Position 0 is the units digit.

    /// <summary>Returns -1 if the position or the length is invalid.</summary>
    public static int GetIntNumber(int src, int start, int len)
    {
        if (start is < 0 or >= Digits || len < 1) return -1;
        var number = 0;
        for (var k = 0; k < len && start + k < Digits; k++) number += Digit(src, start + k) * PowersOfTen[k];
        return number;
    }

    /// <summary>Returns false and leaves <paramref name="src"/> unchanged if the position or length is invalid, or the value does not fit.</summary>
    public static bool SetIntNumber(ref int src, int start, int len, int val)
    {
        if (start is < 0 or >= Digits || len < 1 || start + len > Digits) return false;
        if (len < Digits && PowersOfTen[len] <= val) return false;
        long changed = src;
        for (var k = 0; k < len; k++) changed += (long)(Digit(val, k) - Digit(src, start + k)) * PowersOfTen[start + k];
        if (changed is < int.MinValue or > int.MaxValue) return false;
        src = (int)changed;
        return true;
    }

    static int Digit(int number, int position) => number / PowersOfTen[position] % 10;

    public static int BitWise(int Param1, int Param2) => Param1 & Param2;
}

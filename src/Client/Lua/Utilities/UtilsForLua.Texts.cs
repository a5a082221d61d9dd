using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;
using GCGame.Table;
using LuaFramework;

/// <summary>Static functions for scripts. If an object does not exist, they return a neutral value instead of raising an error.</summary>
public static partial class UtilsForLua
{
    /// <summary>A 1,024-bit RSA key in XML format, which is a setting in the packaged content.</summary>
    static readonly Lazy<string> _key = new(() =>
        BuiltIn.Load<TextAsset>("Settings/ScriptPublicKey") is var key && key != null ? key.Text.Trim() : "");

    public static string GetDicText(int dicId) => GCGame.Utils.GetDicByID(dicId);

    public static string GetDicTextWithArgs(int dicId, string[] args) => GCGame.Utils.GetDicByID(dicId, args);

    public static string StringFormatForLua(string str, string[] args) => string.Format(CultureInfo.InvariantCulture, str, args);

    public static string GetHeadNameByHeadPicID(int index) => index < 1 ? "" : TableManager.GetRoleHeadPicByID(index, 0)?.HeadPic ?? "";

    public static int GetCompleteNpcDataIDFromMissionDictionary(int missionId) =>
        TableManager.GetMissionDictionaryByID(missionId, 0)?.CompleteNpcDataID ?? -1;

    public static string DecimalToHexString(string src, bool isLowerFormat) =>
        long.TryParse(src, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number.ToString(isLowerFormat ? "x" : "X") : "";

    public static string md5(string source) => Util.md5(source);

    public static string EncryptByRSA(string src)
    {
        try
        {
            using var rsa = RSA.Create();
            rsa.FromXmlString(_key.Value);
            return Convert.ToBase64String(rsa.Encrypt(Encoding.UTF8.GetBytes(src), RSAEncryptionPadding.Pkcs1));
        }
        catch (Exception error)
        {
            Log.Error(error.Message);
            return "";
        }
    }

    /// <summary>Returns the GBK code of a string's first character, low byte first.</summary>
    public static int ConvertUtf82GBKInInt(string data) => ConverUtil.utf8ToGbkString(data) switch
    {
        [] => 0,
        [var single] => single,
        // GB 18030 encodes characters outside GBK in four bytes, the second of which is a digit.
        [>= 0x81, >= 0x30 and <= 0x39, _, _, ..] bytes => BinaryPrimitives.ReadInt32LittleEndian(bytes),
        [var low, var high, ..] => low + 256 * high,
    };

    public static string ConvertGBKInInt2Utf8(int gbkIntValue) => ConverUtil.gbkToUtf8String(BitConverter.GetBytes(gbkIntValue));

    /// <summary>Returns the first character of a random family name for a guild's flag. The last name in the table is never chosen.</summary>
    public static string RandomOneWordForTongFlag()
    {
        var rows = TableManager.GetRoleNameByID(1);
        if (rows is not { Count: > 0 })
            return "";
        var name = rows[Dice.Range(0, rows.Count - 1)].FirstName ?? "";
        return name.Length < 2 ? name : name[..1];
    }

    public static int FlagEnumToInt(GlobalDefine.WlpFlag flag) => (int)flag;

    public static bool IsLittleEndian() => BitConverter.IsLittleEndian;
}

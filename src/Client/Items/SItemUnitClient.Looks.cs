/*
 * Turns an item's quality into colours, markup and sprite names, and answers whether an item can
 * be sold, copied, improved or auctioned. The colour methods share one list and one fallback
 * through ColourOf, so they agree for every quality. The checks read the tables on each call and
 * keep no state. An item that is missing from the table gives an empty text, white or false
 * instead of an error.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

// The names and colours of items, and which actions are possible with them.
public partial class SItemUnitClient
{
    const string NoticeTag = "[Q:";

    static readonly (int Red, int Green, int Blue)[] qualityColours =
    [
        (255, 255, 255), (255, 255, 255), (34, 177, 0), (0, 156, 229), (218, 34, 215), (248, 146, 20), (240, 47, 2), (255, 255, 0),
    ];

    /// <summary>
    /// The cast to uint makes a negative quality very large, so one comparison rejects both ends.
    /// Anything outside 0 to 7 gets entry 0, which is white.
    /// </summary>
    static (int Red, int Green, int Blue) ColourOf(int quality) => qualityColours[(uint)quality < (uint)qualityColours.Length ? quality : 0];

    /// <summary>Returns the red, green and blue values from 0 to 255.</summary>
    internal static Vector3 _GetItemColor(int qualityID)
    {
        var (red, green, blue) = ColourOf(qualityID);
        return new Vector3(red, green, blue);
    }

    public static Colour GetItemColor(int qualityID)
    {
        var (red, green, blue) = ColourOf(qualityID);
        return new Colour(red / 255f, green / 255f, blue / 255f);
    }

    /// <summary>Returns a markup tag that gives the following text the colour of the item's quality.</summary>
    public static string GetItemTextColorByModelID(int itemModelID) =>
        TableManager.GetItemBaseByID(itemModelID, 0) is { } row ? ColourTag(row.Quality) : "[ffffff]";

    static string ColourTag(int quality)
    {
        // Each part is written as two hexadecimal digits. Quality 2 is (34, 177, 0) and becomes
        // "[22B100]".
        var (red, green, blue) = ColourOf(quality);
        return string.Create(CultureInfo.InvariantCulture, $"[{red:X2}{green:X2}{blue:X2}]");
    }

    public static string GetBoarderSpriteName(int qualityID) =>
        "Common_icon_02_0" + (qualityID is >= (int)ItemQuality.White and <= (int)ItemQuality.Yellow ? qualityID : 1).ToString(CultureInfo.InvariantCulture);

    public static string GetItemName(int modelId) => TableManager.GetItemBaseByID(modelId, 0)?.Name ?? "";

    public static string GetItemTipsText(int nItemID)
    {
        if (TableManager.GetItemBaseByID(nItemID, 0) is not { } row) return "";
        // The texts of the two potions also receive the amount they restore as an argument.
        return nItemID is Potions.Health or Potions.Mana
            ? GCGame.Utils.GetDicByID(row.TextID, ItemTipsManager.GetRecoverHPOrMPValue(nItemID))
            : GCGame.Utils.GetDicByID(row.TextID);
    }

    /// <summary>Replaces a quality tag at the start of a string, as in "[Q:5]Sword[-]", with its colour.</summary>
    public static string ParseNotice(string oString, out bool isSpecialNotice)
    {
        isSpecialNotice = false;
        // Text without a complete, readable tag is returned unchanged, and null becomes an empty
        // string.
        if (oString == null || !oString.StartsWith(NoticeTag, StringComparison.Ordinal)) return oString ?? "";
        var end = oString.IndexOf("[-]", StringComparison.Ordinal);
        if (end < 1) return oString;
        // The count is limited to what remains after the tag, because IndexOf throws if the range
        // goes beyond the end of the string.
        var close = oString.IndexOf(']', NoticeTag.Length, Math.Min(end, oString.Length - NoticeTag.Length));
        if (close < 1 || !int.TryParse(oString.AsSpan(NoticeTag.Length, close - NoticeTag.Length), NumberStyles.Integer, CultureInfo.InvariantCulture, out var quality))
            return oString;
        isSpecialNotice = true;
        // "[Q:5]Sword[-]" becomes "[F89214]Sword[-]". The end tag stays, because it also ends the
        // colour. A number without a colour of its own still counts as a special notice, in white.
        return ColourTag(quality) + oString[(close + 1)..];
    }

    public static bool IsItemCanReinforce(uint modelID) => HasGrowth(TableManager.GetItemBaseByID((int)modelID, 0)?.Total);
    public static bool IsTtemCanRefine(uint modelID) => HasGrowth(TableManager.GetItemBaseByID((int)modelID, 0)?.Refinetotal);
    /// <summary>
    /// One attribute with positive growth is enough. A missing row arrives here as null and gives
    /// false.
    /// </summary>
    static bool HasGrowth(int[]? growth) => growth != null && Array.Exists(growth, static value => value > 0);

    /// <summary>
    /// A price of 0 still counts as sellable. Only a negative price or a missing row prevents the
    /// sale.
    /// </summary>
    public static bool IsItemCanSell(uint modelID) => TableManager.GetItemBaseByID((int)modelID, 0) is { SellValue: >= 0 };
    public static bool IsItemMountCanEvo(int nItemID) => TableManager.GetItemBaseByID(nItemID, 0) is { Quality: < (int)ItemQuality.Yellow };

    /// <summary>Whether the item can be copied as a costume for the player's profession.</summary>
    public static bool IsItemCanCopy(SItemUnitClient? itemData)
    {
        if (itemData == null || !IsItemInBag(itemData.Pos) || ClientCI.GetClientCI() is not { } player) return false;
        // IDs run from 1 up to and including the row count. Gaps are skipped, but a row whose ID
        // is above the count is not found.
        for (int id = 1, count = TableManager.GetFashion().Count; id <= count; id++)
            if (TableManager.GetFashionByID(id, 0) is { } dress && dress.SourceItemID == itemData.ModelID && dress.Profession == player.GetAtb(CharAtb.ChgAtb_Profesion))
                return true;
        return false;
    }

    /// <summary>Whether the item can be sold at the auction house.</summary>
    public static bool IsItemCanConsignment(SItemUnitClient? itemData)
    {
        if (itemData == null || !IsItemInBag(itemData.Pos) || itemData.BindType == (byte)ItemBindType.Bind) return false;
        for (int id = 1, count = TableManager.GetAuction().Count; id <= count; id++)
            if (TableManager.GetAuctionByID(id, 0) is { } goods && goods.ItemID == itemData.ModelID) return true;
        return false;
    }

    /// <summary>Whether all four pieces of mount equipment in the group that contains this position belong to the same set.</summary>
    public static bool IsMountItemActive(ushort _pos)
    {
        const int pieces = 4;
        if (!IsMountItemInEquip(_pos) || ClientCI.GetClientCI() is not { } player) return false;
        // Rounds down to the start of the group of four. Offset 6 from the first mount position
        // gives 6 - 6 % 4 = 4, so offsets 4 to 7 are compared.
        var first = _pos - (_pos - ItemPos_MountEquipBegin) % pieces;
        var suit = player.GetItemByPos((ushort)first)?.SuitID ?? 0;
        // An empty first position also gives 0, so this test keeps pieces without a set from
        // matching each other.
        for (var i = 0; i < pieces; i++)
            if (suit == 0 || player.GetItemByPos((ushort)(first + i))?.SuitID != suit) return false;
        return true;
    }
}

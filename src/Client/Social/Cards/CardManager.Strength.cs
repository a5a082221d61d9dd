using System.Globalization;
using GCGame;
using GCGame.Table;

// The attributes that cards give the player, and the bonuses for sets of cards.
public partial class CardManager
{
    /// <summary>The maximum number of attributes of each type that a card gives at any one level.</summary>
    internal const int MaxAttributes = 5;
    const int Highlighted = 160, Grey = 161, CardsAndBonus = 20;

    static IEnumerable<Tab_CardYoke> Yokes => TableManager.GetCardYoke().Values.Where(static rows => rows.Count > 0).Select(static rows => rows[0]);

    /// <summary>Returns the sets that a card belongs to.</summary>
    public int[] GetMyYokes(int cardID) => [.. Yokes.Where(yoke => yoke.NeedCardIDs.Contains(cardID)).Select(static yoke => yoke.Id)];

    public bool IsYokeActive(int yokeID)
    {
        List<int>? nobodyAsks = null;
        return IsYokeActive(yokeID, ref nobodyAsks);
    }

    /// <summary>Whether all cards of a set are active. A card that is listed twice must be active in two slots.</summary>
    /// <param name="lackCardIDs">If this is not null, the missing cards are added to it.</param>
    public bool IsYokeActive(int yokeID, ref List<int>? lackCardIDs)
    {
        if (TableManager.GetCardYokeByID(yokeID, 0) is not { NeedCardIDs: { Length: > 0 } needed }) return false;
        Span<bool> isTaken = stackalloc bool[MaxNum_BattleCard];
        var isActive = true;
        foreach (var id in needed)
        {
            var place = 0;
            while (place < MaxNum_BattleCard && (isTaken[place] || card.battleCards[place] != id)) place++;
            if (place < MaxNum_BattleCard)
            {
                isTaken[place] = true;
                continue;
            }
            isActive = false;
            lackCardIDs?.Add(id);
        }
        return isActive;
    }

    /// <summary>
    /// Fills <paramref name="results"/> with the IDs of the attributes that a card gives at a certain level, as far as they fit. Returns the number
    /// of IDs copied.
    /// </summary>
    public int GetCardAtbID(int[] results, int cardID, int level, CardAttrType attrType) => LevelRow(cardID, level) is not { } row ? 0 : attrType switch
    {
        CardAttrType.CARDATTRTYPE_BASE => CopyTo(results, row.BaseAttrIDs),
        CardAttrType.CARDATTRTYPE_ACTIVE => CopyTo(results, row.ActiveAttrIDs),
        _ => 0,
    };

    public int GetCardYokeAtbID(int[] results, int yokeID) => TableManager.GetCardYokeByID(yokeID, 0) is { } row ? CopyTo(results, row.AttrIDs) : 0;

    static int CopyTo(int[] results, int[] ids)
    {
        var fitting = Math.Min(ids.Length, results.Length);
        Array.Copy(ids, results, fitting);
        return fitting;
    }

    /// <summary>Returns a description of a set, with its cards and bonuses. Active ones are highlighted.</summary>
    public string GetCardYokeDesc(int yokeID)
    {
        if (TableManager.GetCardYokeByID(yokeID, 0) is not { AttrIDs.Length: > 0, NeedCardIDs.Length: > 0 } yoke) return "";
        List<int>? lack = [];
        var isActive = IsYokeActive(yokeID, ref lack);
        var cards = Join(yoke.NeedCardIDs, id => GetCardMainTab(id) is { } row ? lack!.Contains(id) ? row.Name : Utils.GetDicByID(Highlighted, row.Name) : null);
        var bonus = Join(yoke.AttrIDs, id => TableManager.GetCardAttrByID(id, 0) is { } row
            ? isActive ? Utils.GetDicByID(Highlighted, NameAndValue(row)) : NameAndValue(row)
            : null);
        return Utils.GetDicByID(isActive ? Highlighted : Grey, Utils.GetDicByID(CardsAndBonus, cards, bonus));
    }

    static string Join(int[] ids, Func<int, string?> read)
    {
        var text = new System.Text.StringBuilder();
        for (var i = 0; i < ids.Length; i++)
        {
            if (read(ids[i]) is not { } part) continue;
            text.Append(part);
            if (i < ids.Length - 1) text.Append(Captions.Of("、"));
        }
        return text.ToString();
    }

    static string NameAndValue(Tab_CardAttr row) => string.Format(CultureInfo.InvariantCulture, Captions.Of(row.Cent != 0 ? "{0}{1}%" : "{0}{1}"),
        GlobalFunction.GetAtbName(row.AttrID, row.Cent != 0), row.AttrValue);

    /// <summary>Adds the value of a CardAttr row to the total of its attribute.</summary>
    public void AddAtb(int attrID, ref int[] atbArray, ref int[] atbCentArray)
    {
        if (TableManager.GetCardAttrByID(attrID, 0) is not { } row) return;
        var sum = row.Cent != 0 ? atbCentArray : atbArray;
        if ((uint)row.AttrID < (uint)sum.Length) sum[row.AttrID] += row.AttrValue;
    }

    /// <summary>Calculates the attributes from all cards that the player owns.</summary>
    public bool CalculateBaseAtb(out int[] atbArray, out int[] atbCentArray) =>
        Sum(Enumerable.Range(1, MaxNum_Card), CardAttrType.CARDATTRTYPE_BASE, out atbArray, out atbCentArray);

    /// <summary>Calculates the additional attributes from active cards.</summary>
    public bool CalculateActiveAtb(out int[] atbArray, out int[] atbCentArray) =>
        Sum(card.battleCards, CardAttrType.CARDATTRTYPE_ACTIVE, out atbArray, out atbCentArray);

    bool Sum(IEnumerable<int> cards, CardAttrType type, out int[] atbArray, out int[] atbCentArray)
    {
        (atbArray, atbCentArray) = (new int[GlobalDefine.PlayerMaxAtbNum], new int[GlobalDefine.PlayerMaxAtbNum]);
        var ids = new int[MaxAttributes];
        foreach (var id in cards)
        {
            var count = GetCardAtbID(ids, id, LevelOf(id), type);
            for (var i = 0; i < count; i++) AddAtb(ids[i], ref atbArray, ref atbCentArray);
        }
        return true;
    }

    public bool CalculateYokeAtb(out int[] atbArray, out int[] atbCentArray)
    {
        (atbArray, atbCentArray) = (new int[GlobalDefine.PlayerMaxAtbNum], new int[GlobalDefine.PlayerMaxAtbNum]);
        foreach (var yoke in Yokes)
        {
            if (!IsYokeActive(yoke.Id)) continue;
            foreach (var id in yoke.AttrIDs) AddAtb(id, ref atbArray, ref atbCentArray);
        }
        return true;
    }
}

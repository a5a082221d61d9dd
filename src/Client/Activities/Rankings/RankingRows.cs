using System.Globalization;
using GCGame.Table;

namespace Assets.KRMain.KRScript.RankingList;

/// <summary>The loading state of a list.</summary>
public enum DataStatus { Unknown = 0, Success = 1, Complete = 2, Pending = 3, Failed = 4 }

/// <summary>The type of entry in a list.</summary>
public enum DataType { Unknown = 0, Player = 1, Tong = 2, Default = 3 }

/// <summary>The IDs of the lists, as used by tables and servers. The digit after the letter O is the number of a school.</summary>
public enum RanklistType
{
    Level = 1, Power = 2, Money = 3, Achievement = 4,
    O1_Level = 5, O1_Power = 6, O1_Money = 7, O2_Level = 8, O2_Power = 9, O2_Money = 10, O3_Level = 11, O3_Power = 12, O3_Money = 13,
    O4_Level = 14, O4_Power = 15, O4_Money = 16,
    Tong_Power = 17, Tong_Money = 18,
    DouShenYanWu = 27, Yunxiao = 31,
    O5_Level = 32, O5_Power = 33, O5_Money = 34, BossPaiWei = 35, O6_Level = 36, O6_Power = 37, O6_Money = 38,
    ShenShou = 39, JiuZhouDouSheng = 40,
    RLT_PlayerATB1_AP = 41, RLT_PlayerATB2_FMAP = 42, RLT_PlayerATB3_IgnoreDPCent = 43, RLT_PlayerATB4_IgnoreFMDPCent = 44,
    RLT_PlayerATB5_ExtraAPDamageCent = 45, RLT_PlayerATB6_ExtraFMAPDamageCent = 46, RLT_PlayerATB7_CritHit = 47, RLT_PlayerATB8_CritHitDamage = 48,
    O7_Level = 49, O7_Power = 50, O7_Money = 51, CrossServerTeam = 52,
    Invalid = 100,
}

/// <summary>A player in a ranking. Ranks start at 1, and a previous rank below 1 means that there was none.</summary>
public struct RankPlayer
{
    public int rank, preRank;
    public long cid;
    public ulong value;
    public string name;
    public int occupation, icon;

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[RankPlayer,{rank},{preRank},{cid},{value}]");
}

/// <summary>A guild in a ranking.</summary>
public struct RankTong
{
    public int rank, preRank;
    public uint tid;
    public ulong value;
    public string name, master;

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[RankTong,{rank},{preRank},{tid},{value}]");
}

/// <summary>Any other entry in a ranking. The server sends its columns as text.</summary>
public struct RankDefault
{
    public int rank, preRank;
    public long id;
    public string value1, value2, value3;

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[RankDefault,{rank},{preRank},{id},{value1},{value2},{value3}]");
}

/// <summary>A list's settings, such as its tab and column headings.</summary>
public struct CategoryConfig()
{
    public string CategoryName = "", Name = "";
    public int Id;
    public DataType DType;
    /// <summary>The headings for rank, trend, name, an additional column and value. Columns without a heading are hidden.</summary>
    public string TitleName1 = "", TitleName2 = "", TitleName3 = "", TitleName4 = "", TitleName5 = "";
    /// <summary>A note below the list.</summary>
    public string TitleName6 = "";
    public int MaxLength;

    public CategoryConfig(Tab_RankingList row) : this()
    {
        (CategoryName, Id, Name, TitleName6, MaxLength) = (row.CatageryName ?? "", row.TypeID, row.Name ?? "", row.Note ?? "", row.MaxLength);
        DType = row.DataTypeID is >= (int)DataType.Player and <= (int)DataType.Default ? (DataType)row.DataTypeID : DataType.Unknown;
        var titles = row.Volume;
        (TitleName1, TitleName2, TitleName3, TitleName4, TitleName5) = (Title(0), Title(1), Title(2), Title(3), Title(4));

        string Title(int column) => titles.ElementAtOrDefault(column) ?? "";
    }

    public readonly bool IsRankEnabled => !string.IsNullOrEmpty(TitleName1);
    public readonly bool IsTrendEnabled => !string.IsNullOrEmpty(TitleName2);
    public readonly bool IsNameEnabled => !string.IsNullOrEmpty(TitleName3);
    public readonly bool IsValueEnabled => !string.IsNullOrEmpty(TitleName5);

    /// <summary>Returns the lists of each tab, in the order of the table.</summary>
    public static OrderedDictionary<string, List<CategoryConfig>> Load()
    {
        var tabs = new OrderedDictionary<string, List<CategoryConfig>>();
        foreach (var rows in TableManager.GetRankingList().Values)
        {
            if (rows is not [var row, ..]) continue;
            var list = new CategoryConfig(row);
            if (!tabs.TryGetValue(list.CategoryName, out var tab)) tabs.Add(list.CategoryName, tab = []);
            tab.Add(list);
        }
        return tabs;
    }
}

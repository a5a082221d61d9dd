using System.Globalization;
using GCGame.Table;

namespace Assets.KRMain.KRScript.RankingList;

/// <summary>How much of a list is here.</summary>
public enum DataStatus { Unknown = 0, Success = 1, Complete = 2, Pending = 3, Failed = 4 }

/// <summary>What a list ranks.</summary>
public enum DataType { Unknown = 0, Player = 1, Tong = 2, Default = 3 }

/// <summary>The lists, by the number that tables and servers give them. The digit after the letter O is a school.</summary>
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
    /// <summary>No list.</summary>
    Invalid = 100,
}

/// <summary>A ranked player. Places count from 1; a former place below 1 is none.</summary>
public struct RankPlayer
{
    public int rank, preRank;
    public long cid;
    public ulong value;
    public string name;
    public int occupation, icon;

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[RankPlayer,{rank},{preRank},{cid},{value}]");
}

/// <summary>A ranked guild.</summary>
public struct RankTong
{
    public int rank, preRank;
    public uint tid;
    public ulong value;
    public string name, master;

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[RankTong,{rank},{preRank},{tid},{value}]");
}

/// <summary>Anything else that is ranked. Its columns come as texts.</summary>
public struct RankDefault
{
    public int rank, preRank;
    public long id;
    public string value1, value2, value3;

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[RankDefault,{rank},{preRank},{id},{value1},{value2},{value3}]");
}

/// <summary>What the table says of one list: where its tab stands, what its columns are called.</summary>
public struct CategoryConfig()
{
    public string CategoryName = "", Name = "";
    public int Id;
    public DataType DType;
    /// <summary>Captions of rank, trend, name, a fourth column and value. A column without one is not shown.</summary>
    public string TitleName1 = "", TitleName2 = "", TitleName3 = "", TitleName4 = "", TitleName5 = "";
    /// <summary>A line below the list.</summary>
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

    /// <summary>The lists of each tab. Tabs and lists keep the order of the table.</summary>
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

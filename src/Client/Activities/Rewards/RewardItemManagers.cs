using Engine;
using GCGame.Table;

namespace Games.KRReward;

/// <summary>An entry in a list of rewards.</summary>
public class RewardItemInfo
{
    /// <summary>The required level or time, or the month for a daily reward.</summary>
    public int value;

    /// <summary>The key in the table, or the index of the day for a daily reward.</summary>
    public int id;

    /// <summary>Whether the player has claimed the reward.</summary>
    public bool isGet;
    public SItemUnitClient? itemData1, itemData2, itemData3;

    public RewardItemInfo(int value, int id, bool isGet, SItemUnitClient? itemData1) : this(value, id, isGet, itemData1, null, null) { }

    public RewardItemInfo(int value, int id, bool isGet, SItemUnitClient? itemData1, SItemUnitClient? itemData2, SItemUnitClient? itemData3)
    {
        (this.value, this.id, this.isGet) = (value, id, isGet);
        (this.itemData1, this.itemData2, this.itemData3) = (itemData1, itemData2, itemData3);
    }

    internal static bool IsTaken(uint rewardIds, int key) => (rewardIds >> key - 1 & 1) != 0;

    /// <summary>Returns an item, or null for 0 and -1, which mark empty columns in the tables.</summary>
    internal static SItemUnitClient? CreateItem(int model, int count)
    {
        if (model is 0 or -1 || SItemUnitClient.GetSItemDataByModelID((uint)model) is not { } item) return null;
        item.Num = (ushort)count;
        return item;
    }
}

/// <summary>The rewards for reaching certain levels.</summary>
public class RewardLevelItemManager
{
    const int Rows = 20;

    static RewardLevelItemManager? m_Instance;

    public List<RewardItemInfo> items = [];
    uint m_rewardIds;

    static RewardLevelItemManager() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static RewardLevelItemManager Instance => m_Instance ??= new RewardLevelItemManager();

    /// <summary>One bit per reward, which is set once the reward has been claimed. Bit 0 is the first row.</summary>
    public uint RewardIds { get => m_rewardIds; set => m_rewardIds = value; }

    public void InitData()
    {
        items.Clear();
        for (var key = 1; key <= Rows; key++)
            if (TableManager.GetWelfareLevelByID(key, 0) is { } row)
                AddRewardItem(new RewardItemInfo(row.Level, row.Id, RewardItemInfo.IsTaken(m_rewardIds, key), AddRewardItemByIndex(row, 0),
                    AddRewardItemByIndex(row, 1), AddRewardItemByIndex(row, 2)));
    }

    public void AddRewardItem(RewardItemInfo item) => items.Add(item);
    public SItemUnitClient? AddRewardItemByIndex(Tab_WelfareLevel row, int index) => RewardItemInfo.CreateItem(row.Item.ElementAtOrDefault(index), row.Sum.ElementAtOrDefault(index));

    public bool IsHaveNotice() => ObjManager.Instance.PlayerCha.Lives(out var player) && items.Exists(item => !item.isGet && player.chaLevel >= item.value);
}

/// <summary>The rewards for time spent in the game.</summary>
public class RewardOnlieItemManager
{
    const int Rows = 10;

    static RewardOnlieItemManager? m_Instance;

    public List<RewardItemInfo> items = [];
    float m_onlineTimes;
    uint m_rewardIds;

    static RewardOnlieItemManager() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static RewardOnlieItemManager Instance => m_Instance ??= new RewardOnlieItemManager();

    /// <summary>The player's online time in seconds. The server sends it, and the client advances it every frame.</summary>
    public float OnlineTimes { get => m_onlineTimes; set => m_onlineTimes = value; }

    /// <summary>One bit per reward, which is set once the reward has been claimed. Bit 0 is the first row.</summary>
    public uint RewardIds { get => m_rewardIds; set => m_rewardIds = value; }

    public void Clear() => m_onlineTimes = 0f;

    public void InitData()
    {
        items.Clear();
        for (var key = 1; key <= Rows; key++)
            if (TableManager.GetWelfareTimeByID(key, 0) is { } row)
                AddRewardItem(new RewardItemInfo(row.Time, row.Id, RewardItemInfo.IsTaken(m_rewardIds, key), AddRewardItemByIndex(row, 0),
                    AddRewardItemByIndex(row, 1), AddRewardItemByIndex(row, 2)));
    }

    public void AddRewardItem(RewardItemInfo item) => items.Add(item);
    public SItemUnitClient? AddRewardItemByIndex(Tab_WelfareTime row, int index) => RewardItemInfo.CreateItem(row.Item.ElementAtOrDefault(index), row.Sum.ElementAtOrDefault(index));

    public bool IsHaveNotice() => items.Exists(item => !item.isGet && m_onlineTimes > item.value);
}

/// <summary>The daily rewards for signing in. Each month has its own row in the table.</summary>
public class RewardSignInItemManager
{
    static RewardSignInItemManager? m_Instance;

    public List<RewardItemInfo> items = [];
    int m_signInCounts, m_leftAddSignInCounts, m_signInMonth;
    bool m_isTodaySigned;

    static RewardSignInItemManager() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static RewardSignInItemManager Instance => m_Instance ??= new RewardSignInItemManager();

    /// <summary>The number of days this month on which the player has signed in.</summary>
    public int SignInCounts { get => m_signInCounts; set => m_signInCounts = value; }

    /// <summary>The number of missed days that can still be claimed.</summary>
    public int LeftAddSignInCounts { get => m_leftAddSignInCounts; set => m_leftAddSignInCounts = value; }
    public int SignInMonth { get => m_signInMonth; set => m_signInMonth = value; }
    public bool IsTodaySigned { get => m_isTodaySigned; set => m_isTodaySigned = value; }

    public void InitMonthData()
    {
        items.Clear();
        if (TableManager.GetWelfareSignByID(m_signInMonth, 0) is not { } month) return;
        for (var day = 0; day < month.Item.Length && month.Item[day] is not (0 or -1); day++)
            AddRewardItem(new RewardItemInfo(m_signInMonth, day, day < m_signInCounts, RewardItemInfo.CreateItem(month.Item[day], month.Sum.ElementAtOrDefault(day))));
    }

    public void AddRewardItem(RewardItemInfo item) => items.Add(item);
    public bool IsHaveNotice() => !m_isTodaySigned;
}

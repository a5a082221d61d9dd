/*
 * Keeps the rankings of the open window and sorts incoming server pages into them. Init reads the
 * table and creates one list per usable ID. The rows of the window then look lists up here, and
 * reading an entry can make a list request its next page. The reply enters through HandlePBPacket,
 * which picks the row type, converts the rows and hands them to UpdateData, and that invokes the
 * callback. Init therefore has to run before SetCallback, which only reaches lists that exist.
 */
using Engine;

namespace Assets.KRMain.KRScript.RankingList;

/// <summary>All ranking lists. The ID of a list is its index in the array.</summary>
public class RankData
{
    /// <summary>
    /// The length is the limit for IDs: 0 to 99 fit, so RanklistType.Invalid (100) falls outside
    /// and a lookup with it gives null.
    /// </summary>
    readonly IRanklist?[] _ranklists = new IRanklist?[100];

    public IRanklist?[] Ranklists => _ranklists;
}

/// <summary>The rankings of the open window. They are discarded when it closes, and requested again when it is reopened.</summary>
public class RankingListManager
{
    public const int DefaultRankMaxItemNumber = 200;
    const int CallsPerTick = 25;

    static RankingListManager? instance_;

    public RankData Data = new();
    public Dictionary<int, CategoryConfig> cfgMap = [];
    OrderedDictionary<string, List<CategoryConfig>>? _cfg;
    /// <summary>
    /// Calls of Tick left before the lists are updated again.
    /// </summary>
    int _counter = CallsPerTick;

    static RankingListManager() => GameStatics.EndWithGame(DeleteInstance);

    /// <summary>
    /// Logs an error but still returns a new, empty manager if there is none. Code that may run
    /// while the window is closed asks CheckInstance first, so that it does not create one.
    /// </summary>
    public static RankingListManager Instance
    {
        get
        {
            if (instance_ is null) DebugLogger.LogError("RankingListManager.Instance, instance is null");
            return NewInstance();
        }
    }

    public static bool CheckInstance() => instance_ is not null;
    public static RankingListManager NewInstance() => instance_ ??= new RankingListManager();
    public static void DeleteInstance() => instance_ = null;

    /// <summary>The lists in each tab, keyed by the name of the tab.</summary>
    public OrderedDictionary<string, List<CategoryConfig>> Config => _cfg ?? Init();

    /// <summary>Reads the table and creates all lists.</summary>
    public OrderedDictionary<string, List<CategoryConfig>> Init()
    {
        // Running this again replaces the lists, which drops their loaded rows and their
        // callbacks.
        _cfg = CategoryConfig.Load();
        foreach (var list in _cfg.Values.SelectMany(static tab => tab))
        {
            // As an unsigned number, -1 becomes 4294967295, so one comparison rejects negative IDs
            // as well as those from 100 up. A rejected entry stays in its tab but gets neither a
            // list nor a place in cfgMap.
            if ((uint)list.Id >= (uint)Data.Ranklists.Length)
            {
                DebugLogger.LogError($"RankingListManager.Init err 1, id={list.Id}");
                continue;
            }
            var type = (RanklistType)list.Id;
            // Only a starting size: a MaxLength of 50 gives 200 and one of 500 gives 500.
            // UpdateData enlarges the array if the server reports a larger total.
            var capacity = Math.Max(list.MaxLength, DefaultRankMaxItemNumber);
            Data.Ranklists[list.Id] = list.DType switch
            {
                DataType.Player => new Ranklist<RankPlayer>(type, capacity, DataType.Player),
                DataType.Tong => new Ranklist<RankTong>(type, capacity, DataType.Tong),
                DataType.Default => new Ranklist<RankDefault>(type, capacity, DataType.Default),
                _ => null,
            };
            if (list.DType == DataType.Unknown) DebugLogger.LogError("RankingListManager.Init err 2");
            cfgMap.TryAdd(list.Id, list);
        }
        return _cfg;
    }

    /// <summary>
    /// An unknown ID gives settings whose texts are empty, not null, because new runs the field
    /// initialisers. Callers can use the headings without a check.
    /// </summary>
    public CategoryConfig GetCategoryConfig(RanklistType t) => cfgMap.TryGetValue((int)t, out var list) ? list : new CategoryConfig();

    public IRanklist? GetRanklist(RanklistType t) => (uint)t < (uint)Data.Ranklists.Length ? Data.Ranklists[(int)t] : null;

    /// <summary>
    /// Returns a list, which is created if necessary. Returns null if the list contains a different type of row, or if the number is out of range.
    /// </summary>
    public Ranklist<T>? GetRanklist<T>(RanklistType t) where T : struct
    {
        if ((uint)t >= (uint)Data.Ranklists.Length)
        {
            DebugLogger.LogWaring($"There is no ranking with the ID {(int)t}.");
            return null;
        }
        if (GetRanklist(t) is { } present)
        {
            if (present is not Ranklist<T>) DebugLogger.LogWaring($"The ranking {t} does not contain rows of the type {typeof(T).Name}.");
            return present as Ranklist<T>;
        }
        DebugLogger.LogError("RankingListManager.GetRanklist err 2");
        // The row type requested first decides what this ID holds. Later requests for another type
        // get null.
        var made = new Ranklist<T>(t, DefaultRankMaxItemNumber,
            typeof(T) == typeof(RankPlayer) ? DataType.Player : typeof(T) == typeof(RankTong) ? DataType.Tong : DataType.Default);
        Data.Ranklists[(int)t] = made;
        return made;
    }

    /// <summary>Sets the callback of all lists that already exist. Lists created later have none.</summary>
    public void SetCallback(UpdateCallbackFunction? callback)
    {
        foreach (var list in Data.Ranklists) list?.SetCallback(callback);
    }

    /// <summary>Called every frame, but only updates the lists at intervals.</summary>
    public int Tick()
    {
        // With the counter at 25, 25 calls return here and the 26th updates the lists. This also
        // lets a request time out when nobody scrolls.
        if (_counter-- > 0) return 0;
        _counter = CallsPerTick;
        foreach (var list in Data.Ranklists) list?.Tick();
        return 0;
    }

    /// <summary>
    /// Stores a page in its list. The type of its rows depends on the ID of the list or, for most lists, on which field of the message is set.
    /// </summary>
    public void HandlePBPacket(GC_RANKINGLIST pb)
    {
        var t = (RanklistType)pb.Type;
        switch (pb.Type)
        {
            // IDs 1 to 16 and 31 are always players, and 17 and 18 always guilds, so a message
            // without that field is passed on as null and marks the list as failed. For other IDs,
            // such as 27, a message with no field set changes nothing, and a pending request runs
            // until its timeout.
            case >= (int)RanklistType.Level and <= (int)RanklistType.O4_Money or (int)RanklistType.Yunxiao:
                handle_player_pb_msg(t, pb.HasPlayer ? pb.Player : null);
                break;
            case (int)RanklistType.Tong_Power or (int)RanklistType.Tong_Money:
                handle_tong_pb_msg(t, pb.HasTong ? pb.Tong : null);
                break;
            default:
                if (pb.HasPlayer) handle_player_pb_msg(t, pb.Player);
                else if (pb.HasTong) handle_tong_pb_msg(t, pb.Tong);
                else if (pb.HasDefault) handle_default_pb_msg(t, pb.Default);
                break;
        }
    }

    void handle_player_pb_msg(RanklistType t, GC_RANKINGLIST_PLAYER? page)
    {
        if (GetRanklist<RankPlayer>(t) is not { } list) return;
        if (page is null)
        {
            // UpdateData rejects a time of 0: the status becomes Failed, loaded rows stay and no
            // callback runs. The next GetData for a valid index can then request again without
            // waiting for the timeout.
            list.UpdateData(0, 0, 0, []);
            return;
        }
        // Stored before UpdateData, because its callback may redraw the player's bar, which reads
        // MainPlayerData.
        if (page is { HasClientRank: true, ClientRank: { Rank: > 0 } own } && ClientCI.GetClientCI() is { } player && player.GetCharID() == own.Cid)
            list.MainPlayerData = Read(own, own.Rank);
        // Ranks follow from the position in the list: the first row of a page with offset 30 gets
        // rank 31.
        list.UpdateData(page.Time, page.Offset, page.Total, [.. page.ranksList.Select((row, i) => Read(row, page.Offset + i + 1))]);

        static RankPlayer Read(GC_RANKINTLIST_DATA_PLAYER row, int rank) => new()
        {
            rank = rank, preRank = row.PreRank, cid = row.Cid, value = row.Value, name = LocalUtils.ConversePBStringToString(row.Name),
            occupation = row.Occupation, icon = row.Icon,
        };
    }

    void handle_tong_pb_msg(RanklistType t, GC_RANKINGLIST_TONG? page)
    {
        if (GetRanklist<RankTong>(t) is not { } list) return;
        if (page is null)
        {
            list.UpdateData(0, 0, 0, []);
            return;
        }
        // The guild ID must be positive, so that an ID of 0 cannot match an entry whose Tid is
        // also 0.
        if (page is { HasClientRank: true, ClientRank: { Rank: > 0 } own } && LocalUtils.GetMainPlayerTID() is > 0 and var guild && guild == own.Tid)
            list.MainPlayerData = Read(own, own.Rank);
        list.UpdateData(page.Time, page.Offset, page.Total, [.. page.ranksList.Select((row, i) => Read(row, page.Offset + i + 1))]);

        static RankTong Read(GC_RANKINTLIST_DATA_TONG row, int rank) => new()
        {
            rank = rank, preRank = row.PreRank, tid = row.Tid, value = row.Value,
            name = LocalUtils.ConversePBStringToString(row.Name), master = LocalUtils.ConversePBStringToString(row.Master),
        };
    }

    void handle_default_pb_msg(RanklistType t, GC_RANKINGLIST_DEFAULT page)
    {
        if (GetRanklist<RankDefault>(t) is not { } list) return;
        // The player's entry is accepted on a positive rank alone, without comparing its ID.
        if (page is { HasClientRank: true, ClientRank: { Rank: > 0 } own }) list.MainPlayerData = Read(own, own.Rank);
        list.UpdateData(page.Time, page.Offset, page.Total, [.. page.ranksList.Select((row, i) => Read(row, page.Offset + i + 1))]);

        static RankDefault Read(GC_RANKINTLIST_DATA_DEFAULT row, int rank) => new()
        {
            rank = rank, preRank = row.PreRank, id = row.Id,
            value1 = LocalUtils.ConversePBStringToString(row.Value1), value2 = LocalUtils.ConversePBStringToString(row.Value2),
            value3 = LocalUtils.ConversePBStringToString(row.Value3),
        };
    }
}

using Engine;

namespace Assets.KRMain.KRScript.RankingList;

/// <summary>Called when a page has been stored, or with a length of -1 if a request was not answered.</summary>
public delegate int UpdateCallbackFunction(int offset, int len, int total, RanklistType t, bool isReset);

/// <summary>
/// A ranking that is loaded in pages from the second server. The next page is requested when the player reaches the second half of the loaded
/// entries.
/// </summary>
public abstract class IRanklist(RanklistType type, DataType dataType)
{
    public const int COUNT_PER_REQ = 30, PING_TIMEOUT = 30, REFRESH_DURATION = 600, RETRY_DURATION = 30;

    protected UpdateCallbackFunction? _UpdateCallback;
    readonly RanklistType _type_id = type;
    readonly DataType _data_type = dataType;
    protected int _curr_size, _total;
    /// <summary>When the current request times out.</summary>
    protected DateTime _ping_time = DateTime.MinValue;
    /// <summary>When the server created this version of the list, or 0 if nothing has been loaded.</summary>
    protected uint _create_time;
    uint _expired_time;
    DataStatus _status;

    public RanklistType TypeID => _type_id;
    public DataType DataType => _data_type;
    /// <summary>The number of loaded entries.</summary>
    public int Size => _curr_size;
    /// <summary>The number of entries on the server.</summary>
    public int Total => _total;
    public uint CreateTime => _create_time;
    public uint ExpiredTime => _expired_time;
    public DataStatus Status => _status;

    public void SetCallback(UpdateCallbackFunction? callback) => _UpdateCallback = callback;

    /// <param name="duration">The number of seconds until the data expires or, while a request is pending, until the request times out.</param>
    public void SetStatus(DataStatus status, int duration)
    {
        _expired_time = _create_time + (uint)duration;
        _status = status;
        _ping_time = status == DataStatus.Pending ? LocalUtils.GetServerTime().AddSeconds(duration) : DateTime.MinValue;
        DebugLogger.Log($"SetStatus(), type={_type_id},status={status},expired={_expired_time}");
    }

    public virtual void Reset()
    {
        _curr_size = 0;
        _create_time = 0;
        SetStatus(DataStatus.Unknown, 0);
    }

    /// <summary>Returns the number of loaded entries. Requests more if the given entry is not in the first half of them.</summary>
    public abstract int GetData(int offset);
    public abstract int Tick();
}

public class Ranklist<T> : IRanklist where T : struct
{
    /// <summary>The maximum number of entries that is accepted from the server.</summary>
    const int MaxRows = 100_000;

    /// <summary>The entries, starting with the first rank. Those that have not been loaded are empty.</summary>
    public T[] Ranks;

    /// <summary>The entry of the player or the player's guild.</summary>
    public T MainPlayerData;

    public Ranklist(RanklistType rankType, int capacity, DataType dataType) : base(rankType, dataType)
    {
        Ranks = new T[capacity];
        Reset();
    }

    public sealed override void Reset()
    {
        base.Reset();
        Array.Clear(Ranks);
    }

    public override int GetData(int offset)
    {
        Tick();
        var isDue = Status == DataStatus.Failed || Status is not (DataStatus.Complete or DataStatus.Pending) && offset >= Size / 2;
        if (isDue && offset >= 0 && offset < Ranks.Length) RequestData(Size);
        return Size;
    }

    public void RequestData(int offset)
    {
        SetStatus(DataStatus.Pending, PING_TIMEOUT);
        var request = CG_REQUEST_RANKINGLIST.Take();
        request.Type = (int)TypeID;
        request.Time = CreateTime;
        request.Offset = Math.Max(0, offset);
        request.Count = COUNT_PER_REQ;
        request.Cid = LocalUtils.GetMainPlayerCID();
        request.Tid = (uint)LocalUtils.GetMainPlayerTID();
        request.SendPacketToSRS();
    }

    /// <summary>If the current request has timed out, clears the list and reports the failure.</summary>
    public override int Tick()
    {
        if (Status != DataStatus.Pending || LocalUtils.GetServerTime() <= _ping_time) return 0;
        Reset();
        SetStatus(DataStatus.Failed, 0);
        _UpdateCallback?.Invoke(Size, -1, 0, TypeID, false);
        return 0;
    }

    /// <summary>Stores a page. If it belongs to a newer version of the list, all other entries are discarded.</summary>
    public void UpdateData(uint time, int offset, int total, List<T> newSubRank)
    {
        if (time < _create_time || time == 0 || offset < 0 || total is < 0 or > MaxRows)
        {
            SetStatus(DataStatus.Failed, RETRY_DURATION);
            return;
        }
        var isReset = time != _create_time;
        if (isReset)
        {
            if (offset != 0) DebugLogger.LogWaring($"Ranklist.UpdateData(), data err, offset={offset}, {_create_time} -> {time}");
            Reset();
            (_create_time, offset) = (time, 0);
        }
        SetStatus(total != 0 && offset + (long)newSubRank.Count < total ? DataStatus.Success : DataStatus.Complete, REFRESH_DURATION);
        _total = total;
        if (Ranks.Length < total) Array.Resize(ref Ranks, total);
        var len = Store(newSubRank, offset);
        if (_UpdateCallback?.Invoke(offset, len, total, TypeID, isReset) is not (null or 0) and var answer)
            DebugLogger.Log($"Ranklist.UpdateData(), type={TypeID}, UpdateCallback->ret={answer}");
    }

    int Store(List<T> rows, int offset)
    {
        var stored = 0;
        foreach (var row in rows)
        {
            if (offset + (long)stored < Ranks.Length) Ranks[offset + stored++] = row;
            else DebugLogger.Log($"Ranklist.UpdateData(), type={TypeID}, too much data from server local={Ranks.Length},server={rows.Count}}}");
        }
        // Never reduce the size, because an earlier page may arrive again if its first reply was delayed.
        if (stored > 0) _curr_size = Math.Max(_curr_size, offset + stored);
        return stored;
    }
}

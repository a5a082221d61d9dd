using Engine;

namespace Assets.KRMain.KRScript.RankingList;

/// <summary>Hears of a page that was stored, or with a length of -1 of a request without an answer.</summary>
public delegate int UpdateCallbackFunction(int offset, int len, int total, RanklistType t, bool isReset);

/// <summary>
/// One ranking as far as it was looked at. It asks the second server for its next page as soon as somebody looks at the
/// second half of what is here.
/// </summary>
public abstract class IRanklist(RanklistType type, DataType dataType)
{
    public const int COUNT_PER_REQ = 30, PING_TIMEOUT = 30, REFRESH_DURATION = 600, RETRY_DURATION = 30;

    protected UpdateCallbackFunction? _UpdateCallback;
    readonly RanklistType _type_id = type;
    readonly DataType _data_type = dataType;
    protected int _curr_size, _total;
    /// <summary>Until when the answer to the last request may take.</summary>
    protected DateTime _ping_time = DateTime.MinValue;
    /// <summary>When the server made this version; 0 for none.</summary>
    protected uint _create_time;
    uint _expired_time;
    DataStatus _status;

    public RanklistType TypeID => _type_id;
    public DataType DataType => _data_type;
    /// <summary>Rows that are here.</summary>
    public int Size => _curr_size;
    /// <summary>Rows that the server has.</summary>
    public int Total => _total;
    public uint CreateTime => _create_time;
    public uint ExpiredTime => _expired_time;
    public DataStatus Status => _status;

    public void SetCallback(UpdateCallbackFunction? callback) => _UpdateCallback = callback;

    /// <param name="duration">In seconds.</param>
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

    /// <summary>Somebody looks at this row. Gives the number of rows that are here.</summary>
    public abstract int GetData(int offset);
    public abstract int Tick();
}

public class Ranklist<T> : IRanklist where T : struct
{
    /// <summary>The most rows that a server may announce.</summary>
    const int MaxRows = 100_000;

    /// <summary>The best first; those that aren't here yet are empty.</summary>
    public T[] Ranks;

    /// <summary>The player's own row, or that of his guild.</summary>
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

    /// <summary>Gives a request up that nobody answered.</summary>
    public override int Tick()
    {
        if (Status != DataStatus.Pending || LocalUtils.GetServerTime() <= _ping_time) return 0;
        Reset();
        SetStatus(DataStatus.Failed, 0);
        _UpdateCallback?.Invoke(Size, -1, 0, TypeID, false);
        return 0;
    }

    /// <summary>A page came. One of a newer version takes the place of all that is here.</summary>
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
        // A page that comes twice, since its first answer was late, brings nothing new.
        if (stored > 0) _curr_size = Math.Max(_curr_size, offset + stored);
        return stored;
    }
}

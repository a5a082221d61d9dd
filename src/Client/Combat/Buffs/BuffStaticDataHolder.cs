/*
 * Builds two lookups by buff ID on first access to Instance: the visual effect kinds a buff shows,
 * and its value rows that count as record data. The getter creates the holder, Init fills both
 * dictionaries in one pass over the buff table, and the two Get methods then only read them. The
 * holder is dropped when the game ends, so the next access reads the tables again.
 */
using GCGame.Table;
using static GlobalDefine;

/// <summary>Caches the effects and values of each buff, so the tables are only searched once.</summary>
public class BuffStaticDataHolder
{
    static BuffStaticDataHolder? _Instance;

    bool bHasInit;
    readonly Dictionary<int, List<BuffEffectEnum>> BuffId2BuffEffectDic = [];
    readonly Dictionary<int, List<Tab_BuffValue>> BuffId2RecordBuffValueDic = [];

    static BuffStaticDataHolder() => GameStatics.EndWithGame(static () => _Instance = null);

    public static BuffStaticDataHolder Instance
    {
        get
        {
            _Instance ??= new BuffStaticDataHolder();
            if (!_Instance.bHasInit) _Instance.Init();
            return _Instance;
        }
    }

    /// <summary>
    /// Returns the cached list itself, so a caller that changes it changes the result for later
    /// callers. An unknown ID gives a new empty list, not null.
    /// </summary>
    public List<BuffEffectEnum> GetBuffEffectEnumByBuffId(int buffId) => BuffId2BuffEffectDic.TryGetValue(buffId, out var kinds) ? kinds : [];
    public List<Tab_BuffValue> GetRecordBuffByBuffId(int buffId) => BuffId2RecordBuffValueDic.TryGetValue(buffId, out var records) ? records : [];

    void Init()
    {
        bHasInit = true;
        BuffId2BuffEffectDic.Clear();
        BuffId2RecordBuffValueDic.Clear();
        foreach (var (id, rows) in TableManager.GetBuffTable())
        {
            // Only the first row of each buff is used. Value IDs without a row are dropped, as are
            // types equal to either bound, since both comparisons are strict.
            BuffId2RecordBuffValueDic[id] = [.. from value in rows[0].ValueTableID
                let row = TableManager.GetBuffValueByID(value, 0)
                where row is { ValueType: > (int)BuffRecordLogicHandlerEnum.BuffRecordHandler_Start and < (int)BuffRecordLogicHandlerEnum.BuffRecordHandler_End }
                select row];
            BuffId2BuffEffectDic[id] = TableManager.GetBuffEffectByID(rows[0].EffectID, 0) is { } looks ? [.. KindsOf(looks)] : [];
        }
    }

    /// <summary>Returns the effects of a row, in the order in which they start.</summary>
    static IEnumerable<BuffEffectEnum> KindsOf(Tab_BuffEffect row)
    {
        if (row.AnimStop != 0) yield return BuffEffectEnum.AnimStopEffect;
        // The second length only matters if the first is positive: lengths 2 and 0 give
        // RimLightEffect, 2 and 1 give RimLightTwoColorEffect, and 0 and 1 give neither.
        if (row.Discolor1Length > 0) yield return row.Discolor2Length > 0 ? BuffEffectEnum.RimLightTwoColorEffect : BuffEffectEnum.RimLightEffect;
        if (row.GetAttachPointNamebyIndex(0).Length > 0) yield return BuffEffectEnum.ObjectAttachFirstPointEffect;
        if (row.GetAttachPointNamebyIndex(1).Length > 0) yield return BuffEffectEnum.ObjectAttachSecondPointEffect;
        if (row.FootEffect > 0) yield return BuffEffectEnum.FootEffect;
        if (row.StateToChange > 0) yield return BuffEffectEnum.ChangeStateEffect;
        if (row.FrozenTime > 0f) yield return BuffEffectEnum.IceEffect;
        if (row.ChangeModelRoleID > 0) yield return BuffEffectEnum.ChangeModelEffect;
        // The table number is cast directly, so it must match the enum's numbering.
        if (row.EffectType > 0) yield return (BuffEffectEnum)row.EffectType;
        if (row.GoldEffect != 0) yield return BuffEffectEnum.GoldEffect;
        if (row.GetHighLightSkillIDbyIndex(0) >= 1 && row.HighLightEffectID >= 1) yield return BuffEffectEnum.HighLightEffect;
    }
}

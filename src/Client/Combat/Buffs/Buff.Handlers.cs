/*
 * Fills a pooled buff from its table row and gives it the handlers that do its work. Each Init
 * overload runs InitBuff, which copies the row's values, and then InitHandler, which takes
 * handlers from the pools in BuffFactory. Effect kinds become visual handlers, while value rows
 * are split by type into attribute changes and state flags. The handlers only start when OnEnter
 * runs, and Buff.Reset returns them to their pools.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

// Creates the handlers of a buff from its table rows.
public partial class Buff
{
    public void Init(ClientCha source, int type, float seconds) => Init(source.objID, type, seconds);
    public void Init(ClientCha source, int type) => Init(source.objID, type);

    /// <summary>
    /// The duration is set between the two steps for a reason. InitBuff overwrites time with the
    /// table's value, and InitHandler reads it for effects without their own duration. With 10 in
    /// the table and 4 given here, such an effect lasts 4 seconds.
    /// </summary>
    public void Init(int sourceId, int type, float seconds)
    {
        InitBuff(sourceId, type);
        time = seconds;
        InitHandler();
    }

    public void Init(int sourceId, int type)
    {
        InitBuff(sourceId, type);
        InitHandler();
    }

    /// <summary>
    /// An unknown type leaves buffTable null, which is the only sign of failure that callers get.
    /// InitHandler then creates nothing, and ServerBuffs.TryCreate rejects the buff.
    /// </summary>
    public void InitBuff(int fromChaSceneId, int type)
    {
        (fromChaSceneID, buffType, enableTimeUpdate, buffTable) = (fromChaSceneId, type, false, GetBuffTable(type));
        if (buffTable is not { } row)
        {
            DebugLogger.LogError("buff {0} is not in buff table", type);
            return;
        }
        (time, buffAddType, buffGroupTag) = (row.Time, (BuffAddType)row.AddType, row.GroupTag);
    }

    /// <summary>
    /// Appends to the handler lists without clearing them, so it must run once on a new or reset
    /// buff. A second call would double the effects.
    /// </summary>
    public void InitHandler()
    {
        if (buffTable is not { } row) return;
        excludeBuffList = row.ExcludBuffIDs;
        // Without an effect row the buff has no visuals, but its values and flags are still
        // created below.
        if (TableManager.GetBuffEffectByID(row.EffectID, 0) is { } looks)
            foreach (var kind in BuffStaticDataHolder.Instance.GetBuffEffectEnumByBuffId(buffType)) CreateEffectLogicHandler(kind, looks);
        // Same condition as in OnEnter, OnUpdate and OnExit, which use these handlers only when
        // the client runs without a server. The flags on the next line are needed in both modes.
        if (IsLocal) CreateValueHandlers(row);
        flagStateLogicHandler = CreateFlagHandler(row);
    }

    void CreateEffectLogicHandler(BuffEffectEnum kind, Tab_BuffEffect row)
    {
        switch (kind)
        {
            case BuffEffectEnum.RimLightEffect:
                Add(BuffFactory.RimLightEffectHandlerPool.New()).Init(ColourOf(row.Discolor1));
                break;
            case BuffEffectEnum.RimLightTwoColorEffect:
                // Needs updates because the handler swaps its colours over time.
                AddUpdated(BuffFactory.RimLightTwoColorHandlerPool.New()).Init(ColourOf(row.Discolor1), ColourOf(row.Discolor2), row.DiscolorTime);
                break;
            case BuffEffectEnum.FootEffect:
                Add(BuffFactory.ObjectFootEffectPool.New()).Init(row.FootEffect, OwnOr(row.FootEffectTime));
                break;
            case BuffEffectEnum.IceEffect:
                Add(BuffFactory.IceEffectHandlerPool.New()).Init(row.FrozenTime);
                break;
            case BuffEffectEnum.AnimStopEffect:
                Add(BuffFactory.AnimStopHandlerPool.New());
                break;
            case BuffEffectEnum.ChangeStateEffect:
                AddUpdated(BuffFactory.ChangeStateHandlerPool.New()).Init((PlayActType)row.StateToChange, row.StateTime);
                break;
            case BuffEffectEnum.ObjectAttachFirstPointEffect:
                Attach(BuffFactory.ObjectPlayEffectByAttachPointPool, row, 0);
                break;
            case BuffEffectEnum.ObjectAttachSecondPointEffect:
                Attach(BuffFactory.ObjectPlayEffectByAttachPointPool, row, 1);
                break;
            case BuffEffectEnum.ChangeModelEffect:
                Add(BuffFactory.ChangeModelEffectHandlerPool.New()).Init(row.ChangeModelRoleID);
                break;
            case BuffEffectEnum.DuelStartEffect:
                // Reads the same columns as the first attach point, but takes its handler from the
                // duel pool.
                Attach(BuffFactory.PlayDuelStartEffectByAttachPointPool, row, 0);
                break;
            case BuffEffectEnum.GoldEffect:
                Add(BuffFactory.GoldEffectHandlerPool.New());
                break;
            case BuffEffectEnum.HighLightEffect:
                Add(BuffFactory.HighLightEffectHandlerPool.New()).Init(row.HighLightSkillID, row.HighLightEffectID);
                break;
            default:
                DebugLogger.LogError("Buff Effect Add Error， do not have create case in switch {0}", kind.ToString());
                break;
        }
    }

    /// <summary>
    /// Returns the handler with its own type, so that the matching Init can be called on it
    /// directly.
    /// </summary>
    T Add<T>(T handler) where T : LogicHandler
    {
        allEffectLogicHandler.Add(handler);
        return handler;
    }

    /// <summary>
    /// The handler goes into both lists: needUpdateEffect drives Update, while the general list
    /// drives Enter, Exit and the return to the pool. Reset stores handlers from the general list
    /// only, so this one is not stored twice.
    /// </summary>
    T AddUpdated<T>(T handler) where T : LogicHandler
    {
        needUpdateEffect.Add(handler);
        enableTimeUpdate = true;
        return Add(handler);
    }

    /// <summary>
    /// A null or empty attach point name means that this slot is unused, and no handler is taken
    /// from the pool.
    /// </summary>
    void Attach<T>(ObjectPoolWithReset<T> pool, Tab_BuffEffect row, int index) where T : ObjectPlayEffectByAttachPoint, new()
    {
        if (row.GetAttachPointNamebyIndex(index) is { Length: > 0 } place)
            Add(pool.New()).Init(place, row.GetEffectIDbyIndex(index), OwnOr(row.GetEffectTimebyIndex(index)));
    }

    /// <summary>Returns the duration of an effect. Effects that have no duration of their own last as long as the buff.</summary>
    float OwnOr(float effectTime) => effectTime == 0f ? time : effectTime;

    /// <summary>Converts three or four numbers from 0 to 255 to a colour. Any other count gives a fully transparent colour.</summary>
    static Colour ColourOf(int[] parts) => parts.Length switch
    {
        3 => new Colour(parts[0] / 255f, parts[1] / 255f, parts[2] / 255f, 1f),
        4 => new Colour(parts[0] / 255f, parts[1] / 255f, parts[2] / 255f, parts[3] / 255f),
        _ => new Colour(0f, 0f, 0f, 0f),
    };

    /// <summary>
    /// Takes the rows whose type lies outside the range of the role flags, and CreateFlagHandler
    /// takes those strictly inside it. The two boundary values belong to neither, and IDs without a
    /// row are skipped.
    /// </summary>
    void CreateValueHandlers(Tab_BuffTable row)
    {
        foreach (var id in row.ValueTableID)
        {
            if (TableManager.GetBuffValueByID(id, 0) is not { ValueType: < (int)RoleFlagType.RoleFlagTypeStart or > (int)RoleFlagType.RoleFlagTypeEnd } change) continue;
            var handler = BuffFactory.ChangeValueHandlerPool.New();
            (handler.valueType, handler.value, handler.isCent, handler.fInterval) = (change.ValueType, change.Value, change.IsCent, change.Time);
            allValueChangeHandler.Add(handler);
        }
    }

    /// <summary>
    /// Returns a handler even if the buff has no flags. A value of 0 switches a flag off and any
    /// other switches it on. If two rows name the same flag, the later one wins.
    /// </summary>
    static ChaFlagStateLogicHandler CreateFlagHandler(Tab_BuffTable row)
    {
        var handler = BuffFactory.ChaFlagStateLogicHandlerPool.New();
        foreach (var id in row.ValueTableID)
            if (TableManager.GetBuffValueByID(id, 0) is { ValueType: > (int)RoleFlagType.RoleFlagTypeStart and < (int)RoleFlagType.RoleFlagTypeEnd } flag)
                handler.affectFunction[flag.ValueType] = flag.Value != 0;
        return handler;
    }
}

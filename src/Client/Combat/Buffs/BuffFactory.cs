/*
 * Keeps the pools for buffs and their handlers and creates buffs from them. CreateBuff takes a
 * buff from BuffPool and calls Init, which draws the handlers from the other pools. The way back
 * runs through the Store method of each object, so a handler type needs both its pool here and a
 * Store that names it.
 */
using static GlobalDefine;

public static class BuffFactory
{
    /// <summary>
    /// Buff.Reset is what returns the handlers of a buff to the pools below.
    /// </summary>
    public static readonly ObjectPoolWithReset<Buff> BuffPool = new(100, 200);
    public static readonly ObjectPoolWithReset<RimLightEffectHandler> RimLightEffectHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<RimLightTwoColorHandler> RimLightTwoColorHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<ObjectFootEffect> ObjectFootEffectPool = new(10, 20);
    public static readonly ObjectPoolWithReset<ObjectPlayEffectByAttachPoint> ObjectPlayEffectByAttachPointPool = new(10, 20);
    public static readonly ObjectPoolWithReset<ChaFlagStateLogicHandler> ChaFlagStateLogicHandlerPool = new(30, 30);
    /// <summary>
    /// Used for attribute changes from the tables and for the periodic change that a server message
    /// brings. Buff.Reset stores both.
    /// </summary>
    public static readonly ObjectPoolWithReset<ChangeValueHandler> ChangeValueHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<ChangeStateHandler> ChangeStateHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<AnimStopHandler> AnimStopHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<IceEffectHandler> IceEffectHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<ChangeModelEffectHandler> ChangeModelEffectHandlerPool = new(10, 20);
    /// <summary>
    /// The duel effect is a kind of ObjectPlayEffectByAttachPoint, but a pool creates one exact
    /// type, so it needs its own.
    /// </summary>
    public static readonly ObjectPoolWithReset<PlayDuelStartEffectByAttachPoint> PlayDuelStartEffectByAttachPointPool = new(10, 20);
    public static readonly ObjectPoolWithReset<GoldEffectHandler> GoldEffectHandlerPool = new(10, 20);
    public static readonly ObjectPoolWithReset<HighLightEffectHandler> HighLightEffectHandlerPool = new(10, 20);

    public static Buff CreateBuff(BuffType buffType, ClientCha fromCha, float time) => CreateBuff((int)buffType, fromCha, time);
    public static Buff CreateBuff(BuffType buffType, ClientCha fromCha) => CreateBuff((int)buffType, fromCha);

    /// <summary>
    /// The given time replaces the duration from the table. For an unknown type the result is not
    /// null but a buff whose buffTable is null, and a caller that does not use it must store it.
    /// </summary>
    public static Buff CreateBuff(int buffType, ClientCha fromCha, float time)
    {
        var buff = BuffPool.New();
        buff.Init(fromCha, buffType, time);
        return buff;
    }

    /// <summary>Creates a buff with the duration from the table.</summary>
    public static Buff CreateBuff(int buffType, ClientCha fromCha)
    {
        var buff = BuffPool.New();
        buff.Init(fromCha, buffType);
        return buff;
    }
}

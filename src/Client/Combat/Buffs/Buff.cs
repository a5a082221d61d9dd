using GCGame.Table;
using static GlobalDefine;

/// <summary>Why a buff ends. Messages use the same numbers.</summary>
public enum BuffRemoveType { JustClientRemove = 0, NormalRemove = 1, TimeUp = 2, RemoveByAdd = 3, ExcludeRemove = 4, Die = 5 }

/// <summary>A state of the buff tables that a character is in for a while: what is seen of it, and what it does. Buffs are pooled.</summary>
public partial class Buff : IResetable
{
    /// <summary>The server added it, which also gave it its id.</summary>
    public bool bCreatedFromServer;
    public int guid;

    /// <summary>Object id of the character that caused it.</summary>
    public int fromChaSceneID;
    public bool enableTimeUpdate;

    /// <summary>What is seen, and acts.</summary>
    public readonly List<LogicHandler> allEffectLogicHandler = [];

    /// <summary>Changes of attributes, which only a client without a server makes itself.</summary>
    public readonly List<ChangeValueHandler> allValueChangeHandler = [];
    public LogicHandler? flagStateLogicHandler;

    /// <summary>A change that the server makes in intervals; the client only knows of it.</summary>
    public ChangeValueHandler? valueChangeHandlerForRunTime;

    /// <summary>Key of the buff table.</summary>
    public int buffType;
    public int buffGroupTag;
    public BuffAddType buffAddType = BuffAddType.Replace;
    public int[] excludeBuffList = [];

    /// <summary>Seconds left; 0 or less has no end.</summary>
    public float time;
    public Tab_BuffTable? buffTable;
    public BuffRemoveType removeType;

    /// <summary>A number that scripts may show.</summary>
    public float buff_runtime_value;
    public readonly List<LogicHandler> needUpdateEffect = [];

    internal static bool IsLocal => GameManager.gameManager != null && GameManager.gameManager.ClientNetType == ClientNetConnectType.Client_Local;

    public static Tab_BuffTable? GetBuffTable(int buffType) => TableManager.GetBuffTableByID(buffType, 0);

    public void SetBuffGUID(int id) => guid = id;

    public virtual void OnEnter(BuffManager manager)
    {
        var cha = manager.ownerCha;
        for (var i = 0; i < allEffectLogicHandler.Count; i++) allEffectLogicHandler[i].Enter(cha, this);
        if (IsLocal)
        {
            for (var i = 0; i < allValueChangeHandler.Count; i++) allValueChangeHandler[i].Enter(cha, this);
            manager.GetAllRecordLogicHandler().AddRange(BuffStaticDataHolder.Instance.GetRecordBuffByBuffId(buffType));
        }
        flagStateLogicHandler?.Enter(cha, this);
    }

    public virtual void OnUpdate(BuffManager manager, float delta)
    {
        for (var i = 0; i < needUpdateEffect.Count; i++) needUpdateEffect[i].Update(manager.ownerCha, delta, this);
        if (!IsLocal) return;
        for (var i = 0; i < allValueChangeHandler.Count; i++) allValueChangeHandler[i].Update(manager.ownerCha, delta, this);
    }

    public virtual void OnExit(BuffManager manager)
    {
        var cha = manager.ownerCha;
        for (var i = 0; i < allEffectLogicHandler.Count; i++) allEffectLogicHandler[i].Exit(cha, this);
        if (IsLocal)
        {
            for (var i = 0; i < allValueChangeHandler.Count; i++) allValueChangeHandler[i].Exit(cha, this);
            foreach (var value in BuffStaticDataHolder.Instance.GetRecordBuffByBuffId(buffType)) manager.GetAllRecordLogicHandler().Remove(value);
        }
        flagStateLogicHandler?.Exit(cha, this);
    }

    public virtual void Reset()
    {
        foreach (var handler in allEffectLogicHandler) handler.Store();
        foreach (var handler in allValueChangeHandler) handler.Store();
        flagStateLogicHandler?.Store();
        valueChangeHandlerForRunTime?.Store();
        allEffectLogicHandler.Clear();
        allValueChangeHandler.Clear();
        needUpdateEffect.Clear();
        (flagStateLogicHandler, valueChangeHandlerForRunTime, buffTable, excludeBuffList) = (null, null, null, []);
        (guid, fromChaSceneID, buffType, buffGroupTag, time, buff_runtime_value) = (0, 0, 0, 0, 0f, 0f);
        (bCreatedFromServer, enableTimeUpdate, buffAddType, removeType) = (false, false, BuffAddType.Replace, BuffRemoveType.JustClientRemove);
    }

    public virtual void Store() => BuffFactory.BuffPool.Store(this);
}

using GCGame.Table;
using static GlobalDefine;

/// <summary>Why a buff ended. The values are the same as in messages.</summary>
public enum BuffRemoveType { JustClientRemove = 0, NormalRemove = 1, TimeUp = 2, RemoveByAdd = 3, ExcludeRemove = 4, Die = 5 }

/// <summary>A temporary state of a character, defined in the buff tables, with its visual effects and attribute changes. Buffs are pooled.</summary>
public partial class Buff : IResetable
{
    /// <summary>Whether the server added the buff and assigned its ID.</summary>
    public bool bCreatedFromServer;
    public int guid;

    /// <summary>The object ID of the character that caused the buff.</summary>
    public int fromChaSceneID;
    public bool enableTimeUpdate;

    /// <summary>The handlers of the visual effects.</summary>
    public readonly List<LogicHandler> allEffectLogicHandler = [];

    /// <summary>The attribute changes. They are only applied when the client runs without a server.</summary>
    public readonly List<ChangeValueHandler> allValueChangeHandler = [];
    public LogicHandler? flagStateLogicHandler;

    /// <summary>A periodic attribute change. The server applies it, and the client only stores it.</summary>
    public ChangeValueHandler? valueChangeHandlerForRunTime;

    /// <summary>The ID of the row in the buff table.</summary>
    public int buffType;
    public int buffGroupTag;
    public BuffAddType buffAddType = BuffAddType.Replace;
    public int[] excludeBuffList = [];

    /// <summary>The remaining time in seconds. 0 or less means no time limit.</summary>
    public float time;
    public Tab_BuffTable? buffTable;
    public BuffRemoveType removeType;

    /// <summary>A number from the server that scripts can display.</summary>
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

using GCGame.Table;

// Stand-in: buffs take nothing from their tables yet: no handlers of their own, no values, no rules for adding, no ids. What is
// here leads the handlers that a buff was given through its life.
public class Buff
{
    public int buffType, guid, buff_runtime_value;
    public float time;
    public Tab_BuffTable? buffTable;
    public readonly List<LogicHandler> allEffectLogicHandler = [];
}

public static class BuffFactory
{
    public static readonly ObjectPoolWithReset<AnimStopHandler> AnimStopHandlerPool = new(10, 20);

    public static Buff CreateBuff(int buffType, ClientCha source) => CreateBuff(buffType, source, -1f);
    public static Buff CreateBuff(int buffType, ClientCha source, float time) => new() { buffType = buffType, time = time };
}

public class BuffManager(ClientCha owner)
{
    public ClientCha ownerCha = owner;
    public readonly List<Buff> allCurrentBuffSortByTime = [];

    /// <summary>Values that take part in the reckoning of blows.</summary>
    readonly List<Tab_BuffValue> allRecordLogicData = [];
    public List<Tab_BuffValue> GetAllRecordLogicHandler() => allRecordLogicData;

    public void AddBuff(Buff buff)
    {
        allCurrentBuffSortByTime.Add(buff);
        foreach (var handler in buff.allEffectLogicHandler) handler.Enter(ownerCha, buff);
    }

    public bool HasBuff(int buffType)
    {
        // Asked at each blow: a search by a delegate would leave garbage.
        foreach (var buff in allCurrentBuffSortByTime)
            if (buff.buffType == buffType) return true;
        return false;
    }

    public void RemoveBuff(GlobalDefine.BuffType buffType, bool deleteOne) => RemoveBuff((int)buffType, deleteOne);

    public void RemoveBuff(int buffType, bool deleteOne)
    {
        for (var i = allCurrentBuffSortByTime.Count - 1; i >= 0; i--)
        {
            if (allCurrentBuffSortByTime[i].buffType != buffType) continue;
            RemoveBuffInternal(i);
            if (deleteOne) return;
        }
    }

    void RemoveBuffInternal(int at)
    {
        var buff = allCurrentBuffSortByTime[at];
        allCurrentBuffSortByTime.RemoveAt(at);
        foreach (var handler in buff.allEffectLogicHandler)
        {
            handler.Exit(ownerCha, buff);
            handler.Store();
        }
    }

    public void OnModelLoadFinish()
    {
        foreach (var buff in allCurrentBuffSortByTime)
            foreach (var handler in buff.allEffectLogicHandler) handler.OnChaModelLoadedFinish(ownerCha, buff);
    }

    public void Dispose()
    {
        while (allCurrentBuffSortByTime.Count > 0) RemoveBuffInternal(allCurrentBuffSortByTime.Count - 1);
    }

    /// <summary>Online the server ends them. A time of 0 or less has no end.</summary>
    public void OnUpdate(float delta)
    {
        var endsHere = GameManager.gameManager.ClientNetType != GlobalDefine.ClientNetConnectType.OnLine;
        for (var i = allCurrentBuffSortByTime.Count - 1; i >= 0; i--)
        {
            var buff = allCurrentBuffSortByTime[i];
            if (buff.time > 0f && (buff.time -= delta) <= 0f && endsHere) RemoveBuffInternal(i);
        }
    }

    public void OnChaDied() { }
}

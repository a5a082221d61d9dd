using GCGame.Table;

// Stand-in: buffs take nothing from their tables yet: no handlers of their own, no time, no rules for adding, no ids. What is here
// leads the handlers that a buff was given through its life.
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

    public static Buff CreateBuff(int buffType, ClientCha source) => new() { buffType = buffType };
    public static Buff CreateBuff(int buffType, ClientCha source, float time) => new() { buffType = buffType, time = time };
}

public class BuffManager(ClientCha owner)
{
    public ClientCha ownerCha = owner;
    public readonly List<Buff> allCurrentBuffSortByTime = [];

    public void AddBuff(Buff buff)
    {
        allCurrentBuffSortByTime.Add(buff);
        foreach (var handler in buff.allEffectLogicHandler) handler.Enter(ownerCha, buff);
    }

    public bool HasBuff(int buffType) => allCurrentBuffSortByTime.Exists(b => b.buffType == buffType);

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

    public void OnUpdate(float delta) { }
    public void OnChaDied() { }
}

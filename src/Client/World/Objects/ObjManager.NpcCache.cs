using Engine;

// Characters that left are kept, a few of each kind, for the next one of the same kind.
public partial class ObjManager
{
    public int maxCacheNum = 5, maxCacheType = 8;

    bool? _useCache;

    /// <summary>Kinds in the pool, the latest first.</summary>
    readonly List<int> AddQueueSortByTime = [];
    readonly Dictionary<int, List<ClientCha>> allCachedNpcList = [];

    /// <summary>Only devices with memory to spare keep anybody.</summary>
    public bool useCache => _useCache ??= EngineEffectsInterface.GetMemoryLevel() != 0;

    /// <summary>False when there is no place: the character is to be destroyed.</summary>
    public bool AddOneNpc(int attrId, ClientCha cha)
    {
        if (cha.chaProfession != 0 || cha is ActorObj) return false;
        if (allCachedNpcList.Count > maxCacheType) FullToDeleteHalf();
        if (allCachedNpcList.TryGetValue(attrId, out var kind))
        {
            if (kind.Count > maxCacheNum) return false;
            kind.Add(cha);
        }
        else
        {
            allCachedNpcList[attrId] = [cha];
            AddQueueSortByTime.Insert(0, attrId);
        }
        // What was still to happen to this one must not meet the next.
        cha.CancelCalls();
        cha.StopAllTasks();
        cha.EndDeadFloat();
        if (cha.ragdollEnabler != null) cha.ragdollEnabler.DeactiveRagdoll();
        if (cha.animationController != null) cha.animationController.ApplyAnimationReset();
        cha.Object.Active = false;
        cha.OnDestroyed();
        cha.bIsInUse = false;
        return true;
    }

    /// <summary>The kinds that came first make room.</summary>
    public void FullToDeleteHalf()
    {
        var count = AddQueueSortByTime.Count;
        for (var i = count - 1; i >= count / 2; i--) RemoveOneCacheByIndex(i);
    }

    public void RemoveOneCacheByIndex(int index)
    {
        var attrId = AddQueueSortByTime[index];
        AddQueueSortByTime.RemoveAt(index);
        if (allCachedNpcList.Remove(attrId, out var kind)) DestroyCached(kind);
    }

    /// <summary>The latest of its kind; null when there is none.</summary>
    ClientCha? TakeCachedNpc(int attrId)
    {
        if (!useCache || !allCachedNpcList.TryGetValue(attrId, out var kind)) return null;
        while (kind.Count > 0)
        {
            var cha = kind[^1];
            kind.RemoveAt(kind.Count - 1);
            if (!cha.IsDoomed) return cha;
        }
        allCachedNpcList.Remove(attrId);
        AddQueueSortByTime.Remove(attrId);
        return null;
    }

    public void ClearAllCachedNpc()
    {
        foreach (var kind in allCachedNpcList.Values) DestroyCached(kind);
        AddQueueSortByTime.Clear();
        allCachedNpcList.Clear();
    }

    static void DestroyCached(List<ClientCha> kind)
    {
        // Whoever rests here equals null all the time.
        foreach (var cha in kind)
            if (!cha.IsDoomed) EngineObject.Destroy(cha.Object);
    }
}

using Engine;

// Keeps a few removed characters of each type for reuse.
public partial class ObjManager
{
    public int maxCacheNum = 5, maxCacheType = 8;

    bool? _useCache;

    /// <summary>The cached types, newest first.</summary>
    readonly List<int> AddQueueSortByTime = [];
    readonly Dictionary<int, List<ClientCha>> allCachedNpcList = [];

    /// <summary>Whether characters are cached. Disabled on devices with little memory.</summary>
    public bool useCache => _useCache ??= EngineEffectsInterface.GetMemoryLevel() != 0;

    /// <summary>Adds a character to the cache. If this returns false, the caller has to destroy the character.</summary>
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
        // Cancel everything pending so that it does not affect the next character.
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

    /// <summary>Removes the older half of the cached types.</summary>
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

    /// <summary>Takes the most recently cached character of a type from the cache. Returns null if there is none.</summary>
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
        // Cached characters compare equal to null, so check whether they have been destroyed instead.
        foreach (var cha in kind)
            if (!cha.IsDoomed) EngineObject.Destroy(cha.Object);
    }
}

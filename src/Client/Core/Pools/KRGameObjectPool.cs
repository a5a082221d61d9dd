using Engine;

/// <summary>A pool of copies of one template. They are inactive while not in use, and callers must activate them.</summary>
public class KRGameObjectPool
{
    public string PoolName;
    public SceneObject? GameObjectPrefab;
    readonly List<SceneObject> usedObjects = [];
    readonly List<SceneObject> unUsedObjects = [];
    public int MaxUnUsedObjCount;
    public int MinUnUsedObjCount;

    public KRGameObjectPool(string poolName, SceneObject? obj, int minUnUsedCount, int maxUnUsedCount)
    {
        (PoolName, GameObjectPrefab, MinUnUsedObjCount, MaxUnUsedObjCount) = (poolName, obj, minUnUsedCount, maxUnUsedCount);
        for (var i = 0; i < minUnUsedCount && GameObjectPrefab != null; i++) unUsedObjects.Add(Copy());
    }

    public int UnUsedObjCount => unUsedObjects.Count;
    public int UsedObjCount => usedObjects.Count;
    public int TotalObjCount => UnUsedObjCount + UsedObjCount;

    public SceneObject? CreateObject()
    {
        if (unUsedObjects.Count > 0) return TakeIdle();
        if (GameObjectPrefab == null)
        {
            DebugLogger.LogError("GameObjectPool {0} obj prefab is null", PoolName);
            return null;
        }
        return MakeUsed();
    }

    /// <summary>Returns the requested number of objects, or fewer if there is no template.</summary>
    public List<SceneObject> CreateObject(int count)
    {
        var result = new List<SceneObject>(count);
        while (result.Count < count && unUsedObjects.Count > 0) result.Add(TakeIdle());
        for (var missing = count - result.Count; missing > 0; missing--)
        {
            if (GameObjectPrefab != null) result.Add(MakeUsed());
            else DebugLogger.LogError("GameObjectPool {0} obj prefab is null", PoolName);
        }
        return result;
    }

    /// <summary>Returns an object to the pool. Returns false if it was not taken from this pool.</summary>
    public bool ReleaseObject(SceneObject? obj)
    {
        if (obj == null || !usedObjects.Remove(obj)) return false;
        obj.Active = false;
        if (unUsedObjects.Count < MaxUnUsedObjCount) unUsedObjects.Add(obj);
        else EngineObject.Destroy(obj);
        return true;
    }

    public bool IsObjInPool(SceneObject? obj) => obj != null && usedObjects.Contains(obj);

    /// <summary>Destroys all idle objects. Those in use remain with their owners.</summary>
    public void DestroyPool()
    {
        usedObjects.Clear();
        foreach (var idle in unUsedObjects) EngineObject.Destroy(idle);
        unUsedObjects.Clear();
        GameObjectPrefab = null;
    }

    SceneObject TakeIdle()
    {
        var idle = unUsedObjects[^1];
        unUsedObjects.RemoveAt(unUsedObjects.Count - 1);
        usedObjects.Add(idle);
        return idle;
    }

    /// <summary>Creates an object for use. A spare one is added to the pool at the same time, because the pool was empty.</summary>
    SceneObject MakeUsed()
    {
        if (unUsedObjects.Count < MaxUnUsedObjCount) unUsedObjects.Add(Copy());
        var made = Copy();
        usedObjects.Add(made);
        return made;
    }

    /// <summary>Creates an inactive copy. It has the same parent as the template so that both are destroyed together.</summary>
    SceneObject Copy()
    {
        var copy = SceneObject.Copy(GameObjectPrefab, GameObjectPrefab!.Transform.Parent)!;
        copy.Active = false;
        return copy;
    }
}

/// <summary>Pools of scene objects, keyed by name, and single scene objects, keyed by ID.</summary>
public class KRGameObjectPoolManager : Singleton<KRGameObjectPoolManager>
{
    readonly Dictionary<string, KRGameObjectPool> pools = [];
    readonly Dictionary<ushort, SceneObject> objPools = [];

    public KRGameObjectPool? CreateObjectPool(string poolName, SceneObject? template, int MinUnUseObjCount, int MaxUnUseObjCount)
    {
        if (IsExistObjPool(poolName))
        {
            DebugLogger.LogError("create object pool {0} error, already has one", poolName);
            return null;
        }
        return pools[poolName] = new KRGameObjectPool(poolName, template, MinUnUseObjCount, MaxUnUseObjCount);
    }

    public KRGameObjectPool? GetObjectPool(string poolName) => pools.GetValueOrDefault(poolName);
    public bool IsExistObjPool(string poolName) => pools.ContainsKey(poolName);

    public void DestroyPool(string poolName)
    {
        if (pools.Remove(poolName, out var pool)) pool.DestroyPool();
    }

    public void ClearAllPools()
    {
        foreach (var pool in pools.Values) pool.DestroyPool();
        pools.Clear();
    }

    public void AddObjBywID(ushort wid, SceneObject obj) => objPools.Add(wid, obj);
    public SceneObject? GetObjBywID(ushort wid) => objPools.GetValueOrDefault(wid);
    public void RemoveObjKey(ushort wid) => objPools.Remove(wid);
}

/*
 * Registers object pools under unique names and finds them again. Pools of different element types
 * share one dictionary through their common interface, and the typed getter casts them back. Init
 * must run before anything else, because it creates that dictionary.
 */
using KRCommon;

/// <summary>The game manager's object pools, keyed by name. By default, that is the full name of the pooled class.</summary>
public class ObjPoolManager
{
    Dictionary<string, IBaseBareObjectPool> m_BareObjectPools = null!;

    public void Init() => m_BareObjectPools = [];

    public BareObjectPool<T> AddBareObjectPool<T>(int initCapacity, bool autoFill) where T : class, new() =>
        AddBareObjectPool<T>(typeof(T).FullName!, initCapacity, autoFill);

    public BareObjectPool<T> AddBareObjectPool<T>(string name, int initCapacity, bool autoFill) where T : class, new()
    {
        // The arguments are checked before the pool is built, so a rejected call with autoFill
        // creates no objects.
        if (string.IsNullOrEmpty(name)) throw new ArgumentException("name is invalid.");
        if (initCapacity < 0) throw new ArgumentOutOfRangeException(nameof(initCapacity), "initCapacity must be non-negative.");
        if (m_BareObjectPools.ContainsKey(name))
            throw new ArgumentException($"There already exists a bare object pool with name '{name}'");
        var pool = new BareObjectPool<T>(name, initCapacity, autoFill);
        m_BareObjectPools.Add(name, pool);
        return pool;
    }

    public BareObjectPool<T>? GetBareObjectPool<T>() where T : class, new() => GetBareObjectPool<T>(typeof(T).FullName!);

    /// <summary>
    /// An unknown name gives null, but a pool of another element type throws.
    /// </summary>
    public BareObjectPool<T>? GetBareObjectPool<T>(string name) where T : class, new() => GetBareObjectPool(name) switch
    {
        null => null,
        BareObjectPool<T> pool => pool,
        _ => throw new InvalidOperationException($"Name '{name}' used for a pool of a different object type."),
    };

    public IBaseBareObjectPool? GetBareObjectPool(string name) => m_BareObjectPools.GetValueOrDefault(name);

    /// <summary>Removes the idle objects of all pools. The pools stay registered.</summary>
    public void ClearAll()
    {
        foreach (var pool in m_BareObjectPools.Values) pool.Clear();
    }

    public void Destroy()
    {
        // Emptying the pools first matters to callers that still hold one: its idle objects are
        // released and counted as dropped.
        ClearAll();
        m_BareObjectPools.Clear();
    }
}

namespace KRCommon;

/// <summary>An object pool, independent of the type of its objects.</summary>
public interface IBaseBareObjectPool
{
    int Capacity { get; set; }
    string Name { get; }
    int CreateCount { get; }
    int AcquireCount { get; }
    int ReleaseCount { get; }
    int DropCount { get; }

    /// <summary>The number of idle objects.</summary>
    int Count { get; }

    /// <summary>Returns false if an object was returned more than once.</summary>
    bool Validate();
    void Clear();

    /// <summary>Adds or removes idle objects until their number equals the capacity.</summary>
    void AdaptCapacity();
}

/// <summary>
/// A first-in, first-out object pool. An empty pool creates a new object, and a full one drops the objects that are returned to it. Callers must
/// clear an object before returning it.
/// </summary>
public class BareObjectPool<T> : IBaseBareObjectPool where T : class, new()
{
    readonly Queue<T> m_AvailableObjs;
    int m_Capacity;

    public BareObjectPool(int initialCapacity, bool autoFill) : this(typeof(T).FullName!, initialCapacity, autoFill) { }

    public BareObjectPool(string name, int initialCapacity, bool autoFill)
    {
        if (string.IsNullOrEmpty(name)) throw new ArgumentException("name is invalid.");
        Name = name;
        Capacity = initialCapacity;
        m_AvailableObjs = new Queue<T>(initialCapacity);
        if (autoFill) AdaptCapacity();
    }

    public int Capacity
    {
        get => m_Capacity;
        set => m_Capacity = value >= 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), "Capacity must be non-negative.");
    }

    public string Name { get; }
    public int CreateCount { get; private set; }
    public int AcquireCount { get; private set; }
    public int ReleaseCount { get; private set; }
    public int DropCount { get; private set; }
    public int Count => m_AvailableObjs.Count;

    public virtual T Acquire()
    {
        AcquireCount++;
        if (m_AvailableObjs.TryDequeue(out var idle)) return idle;
        CreateCount++;
        return new T();
    }

    public virtual void Release(T obj)
    {
        ArgumentNullException.ThrowIfNull(obj);
        ReleaseAtom(obj);
    }

    protected void ReleaseAtom(T obj)
    {
        ReleaseCount++;
        if (Count < Capacity) m_AvailableObjs.Enqueue(obj);
        else DropCount++;
    }

    public virtual void Clear()
    {
        DropCount += Count;
        m_AvailableObjs.Clear();
    }

    public void AdaptCapacity()
    {
        for (; Count < Capacity; CreateCount++) m_AvailableObjs.Enqueue(new T());
        for (; Count > Capacity; DropCount++) m_AvailableObjs.Dequeue();
    }

    public bool Validate() => m_AvailableObjs.Distinct(ReferenceEqualityComparer.Instance).Count() == Count;
}

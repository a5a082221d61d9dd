/// <summary>An object that can be reset for its next use and returned to its pool.</summary>
public interface IResetable
{
    void Reset();
    void Store();
}

/// <summary>A last-in, first-out object pool. Objects are reset when they are returned.</summary>
public class ObjectPoolWithReset<T> where T : class, IResetable, new()
{
    readonly Stack<T> m_objectStack;
    readonly int m_maxNumInPool;
    readonly Action<T>? m_resetAction;
    readonly Action<T>? m_onetimeInitAction;

    /// <param name="initialBufferSize">The initial capacity. No objects are created in advance.</param>
    /// <param name="maxNumInPool">The maximum number of idle objects. 0 or less means that there is no limit.</param>
    /// <param name="ResetAction">Called when an object is reused.</param>
    /// <param name="OnetimeInitAction">Called when an object has been created.</param>
    public ObjectPoolWithReset(int initialBufferSize, int maxNumInPool, Action<T>? ResetAction = null, Action<T>? OnetimeInitAction = null)
    {
        m_objectStack = new Stack<T>(initialBufferSize);
        m_maxNumInPool = maxNumInPool;
        m_resetAction = ResetAction;
        m_onetimeInitAction = OnetimeInitAction;
    }

    public T New()
    {
        if (m_objectStack.TryPop(out var idle))
        {
            m_resetAction?.Invoke(idle);
            return idle;
        }
        var made = new T();
        m_onetimeInitAction?.Invoke(made);
        return made;
    }

    /// <summary>Returns an object to the pool. If the pool is full, the object is dropped without being reset.</summary>
    public void Store(T obj)
    {
        if (m_maxNumInPool >= 1 && m_objectStack.Count >= m_maxNumInPool) return;
        obj.Reset();
        m_objectStack.Push(obj);
    }

    public int GetPoolSize() => m_objectStack.Count;
}

/// <summary>An object pool that takes back all of its objects at once. It provides them in the order in which they were created.</summary>
public class ObjectPoolWithCollectiveReset<T> where T : class, new()
{
    readonly List<T> m_objectList;
    int m_nextAvailableIndex;
    readonly Action<T>? m_resetAction;
    readonly Action<T>? m_onetimeInitAction;

    public ObjectPoolWithCollectiveReset(int initialBufferSize, Action<T>? ResetAction = null, Action<T>? OnetimeInitAction = null)
    {
        m_objectList = new List<T>(initialBufferSize);
        m_resetAction = ResetAction;
        m_onetimeInitAction = OnetimeInitAction;
    }

    public T New()
    {
        var used = m_nextAvailableIndex < m_objectList.Count;
        if (!used) m_objectList.Add(new T());
        var obj = m_objectList[m_nextAvailableIndex++];
        (used ? m_resetAction : m_onetimeInitAction)?.Invoke(obj);
        return obj;
    }

    public void ResetAll() => m_nextAvailableIndex = 0;
}

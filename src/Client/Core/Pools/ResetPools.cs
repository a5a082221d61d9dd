/// <summary>An object that clears itself for its next use and knows its way back to its pool.</summary>
public interface IResetable
{
    void Reset();
    void Store();
}

/// <summary>Keeps idle objects, last in, first out. An object is reset when it comes back.</summary>
public class ObjectPoolWithReset<T> where T : class, IResetable, new()
{
    readonly Stack<T> m_objectStack;
    readonly int m_maxNumInPool;
    readonly Action<T>? m_resetAction;
    readonly Action<T>? m_onetimeInitAction;

    /// <param name="initialBufferSize">Room made in advance; no object is.</param>
    /// <param name="maxNumInPool">The most idle objects; 0 or less for no bound.</param>
    /// <param name="ResetAction">Runs on an object that is used again.</param>
    /// <param name="OnetimeInitAction">Runs on a new one.</param>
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

    /// <summary>A full pool lets the object go without resetting it.</summary>
    public void Store(T obj)
    {
        if (m_maxNumInPool >= 1 && m_objectStack.Count >= m_maxNumInPool) return;
        obj.Reset();
        m_objectStack.Push(obj);
    }

    public int GetPoolSize() => m_objectStack.Count;
}

/// <summary>Hands out objects in the order they were made and takes all of them back at once.</summary>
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

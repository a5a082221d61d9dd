/// <summary>A list that reuses removed items.</summary>
public class RecycleList<T> where T : new()
{
    readonly List<T> m_recycleList = [];
    readonly List<T> m_usingList = [];

    /// <summary>Returns a reused or new item, which the caller must add to the list.</summary>
    public T GetNewItem()
    {
        // A reused item still has the values it had when it was removed, so the caller must
        // overwrite them.
        if (m_recycleList.Count == 0) return new T();
        var item = m_recycleList[0];
        m_recycleList.RemoveAt(0);
        return item;
    }

    public void Add(T item) => m_usingList.Add(item);

    public void RemoveAt(int index)
    {
        // With three items, index 3 is ignored, but a negative index still throws.
        if (index >= m_usingList.Count) return;
        m_recycleList.Add(m_usingList[index]);
        m_usingList.RemoveAt(index);
    }

    public void Clear()
    {
        m_recycleList.AddRange(m_usingList);
        m_usingList.Clear();
    }

    /// <summary>
    /// This is the live list, not a copy. Items removed from it directly are not kept for reuse.
    /// </summary>
    public List<T> UsingList() => m_usingList;
}

/// <summary>A queue that reuses removed items.</summary>
public class RecycleQueue<T> where T : new()
{
    readonly Queue<T> m_recycleQueue = [];
    readonly Queue<T> m_usingQueue = [];

    public T GetNewItem() => m_recycleQueue.TryDequeue(out var item) ? item : new T();
    public void Enqueue(T item) => m_usingQueue.Enqueue(item);

    /// <summary>
    /// The removed item is not returned, so read it with Peek first. An empty queue is ignored
    /// here, whereas Peek throws.
    /// </summary>
    public void Dequeue()
    {
        if (m_usingQueue.TryDequeue(out var item)) m_recycleQueue.Enqueue(item);
    }

    public T Peek() => m_usingQueue.Peek();

    public void Clear()
    {
        while (m_usingQueue.Count > 0) Dequeue();
    }

    public Queue<T> UsingQueue() => m_usingQueue;
}

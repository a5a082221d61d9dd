public interface IContainerPoolBase
{
    void Init(int defaultSize);
    void Trim();
    int Size();
    void Clear();
}

public interface IContainerPool
{
    bool Get<T>(out ICollection<T>? value, int defaultSize);
    void Remove<T>(ICollection<T>? value);
}

public interface IContainerPoolItem<T>
{
    bool IsUsing();
    bool Get(out ICollection<T>? value);
    void Remove();
}

/// <summary>A list that belongs to the pool.</summary>
public class ListItem<T> : IContainerPoolItem<T>, IContainerPoolBase
{
    bool m_bIsUsing;
    List<T>? m_pData;

    public ListItem(int defaultSize) => Init(defaultSize);

    public List<T>? Data => m_pData;

    public void Init(int defaultSize) => m_pData = new List<T>(defaultSize);
    public bool IsUsing() => m_bIsUsing;

    public bool Get(out ICollection<T>? value)
    {
        value = m_bIsUsing ? null : m_pData;
        if (m_bIsUsing) return false;
        m_bIsUsing = true;
        return true;
    }

    public void Remove()
    {
        m_bIsUsing = false;
        m_pData?.Clear();
    }

    public void Clear()
    {
        m_pData?.Clear();
        m_pData = null;
    }

    public void Trim() => m_pData?.TrimExcess();
    public int Size() => m_pData?.Count ?? 0;
}

/// <summary>
/// Provides temporary lists of any element type so that searches that run every frame do not allocate memory. Once there are 50 lists, every request
/// creates a new one until the pool is cleared.
/// </summary>
public class ListPool : IContainerPool, IContainerPoolBase
{
    const int DefaultSize = 20;
    const int kMaxItemCount = 50;

    public static ListPool Instance { get; } = new();
    static ListPool() => GameStatics.EndWithGame(Instance.Clear);

    List<IContainerPoolBase> m_listPoolItems = null!;

    ListPool() => Init(DefaultSize);

    public void Init(int defaultSize) => m_listPoolItems = new List<IContainerPoolBase>(defaultSize);

    public bool Get<T>(out List<T> value, int defaultSize)
    {
        if (Size() >= kMaxItemCount)
        {
            value = new List<T>(defaultSize);
            return true;
        }
        Get(out ICollection<T>? lent, defaultSize);
        value = (List<T>)lent!;
        return true;
    }

    /// <summary>Gets a list regardless of the limit.</summary>
    public bool Get<T>(out ICollection<T>? value, int defaultSize)
    {
        foreach (var slot in m_listPoolItems)
            if (slot is ListItem<T> free && free.Get(out value)) return true;
        var item = new ListItem<T>(defaultSize);
        m_listPoolItems.Add(item);
        return item.Get(out value);
    }

    /// <summary>Clears a list and returns it to the pool. Once the pool contains 50 lists, the list is only cleared.</summary>
    public void Remove<T>(ICollection<T>? value)
    {
        if (value == null) return;
        if (Size() >= kMaxItemCount)
        {
            value.Clear();
            return;
        }
        foreach (var slot in m_listPoolItems)
        {
            if (slot is not ListItem<T> item || !item.IsUsing() || !ReferenceEquals(item.Data, value)) continue;
            item.Remove();
            return;
        }
    }

    public void Trim()
    {
        m_listPoolItems.TrimExcess();
        foreach (var slot in m_listPoolItems) slot.Trim();
    }

    public int Size() => m_listPoolItems.Count;

    /// <summary>Removes all lists from the pool. Those in use are emptied as well.</summary>
    public void Clear()
    {
        foreach (var slot in m_listPoolItems) slot.Clear();
        m_listPoolItems.Clear();
    }
}

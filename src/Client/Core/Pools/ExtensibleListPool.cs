/// <summary>A list of reusable records, some of which are created in advance. Accessing the index after the last record adds one.</summary>
public class ExtensibleListPool<T> : IContainerPoolBase where T : class, new()
{
    int m_iSize;
    List<T> m_pData = null!;

    public ExtensibleListPool(int defaultSize) => Init(defaultSize);

    /// <summary>The records, for owners that access them directly.</summary>
    public List<T> Data => m_pData;

    public void Init(int defaultSize)
    {
        m_iSize = Math.Max(defaultSize, 0);
        m_pData = new List<T>(m_iSize);
        for (var i = 0; i < m_iSize; i++) m_pData.Add(new T());
    }

    public bool GetItem(int index, out T t)
    {
        if (index > m_iSize) throw new InvalidOperationException("Index error!" + index);
        if (index == m_iSize)
        {
            m_pData.Add(new T());
            m_iSize++;
        }
        t = m_pData[index];
        return true;
    }

    public void Clear()
    {
        m_pData = [];
        m_iSize = 0;
    }

    public void Trim() { }
    public int Size() => m_iSize;
}

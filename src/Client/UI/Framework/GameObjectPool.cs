using Engine;
using Games.GlobeDefine;

/// <summary>A pool of window items, keyed by name. Unused items are reused, and missing ones are loaded from their window's bundle.</summary>
public class GameObjectPool
{
    public delegate void CreatePoolObjDelegate(SceneObject? newObj, object? param1, object? param2);

    /// <summary>The parameters of an item that is being loaded.</summary>
    public class LoadBundleParam
    {
        public CreatePoolObjDelegate? m_delFun;
        public object? m_userParam1;
        public object? m_userParam2;
        public UIPathData m_uiData = null!;
        public string m_objName = "";
    }

    /// <summary>The number of items per name up to which the limit is raised automatically.</summary>
    const int MaxPerName = 255;

    readonly string m_szPoolName = "";
    readonly Dictionary<string, List<SceneObject>> m_ActivePool = [];
    readonly Dictionary<string, List<SceneObject>> m_InActivePool = [];
    readonly int m_nMaxGameObjectType = 64;
    int m_nMaxSize = 128;

    public GameObjectPool() { }
    public GameObjectPool(string szPoolName, int nMaxSize) => (m_szPoolName, m_nMaxSize) = (szPoolName, nMaxSize);

    public string PoolName => m_szPoolName;

    /// <summary>
    /// Passes an unused item to the callback immediately, or a new one when it has loaded. Passes null if the pool is full. If the item cannot be
    /// loaded, the callback is not called.
    /// </summary>
    public void CreateUIFromBundle(UIPathData uiData, string objName, CreatePoolObjDelegate? delFun, object? param1, object? param2)
    {
        var idle = Reuse(objName);
        // If the number of names is exactly at its limit, no new item is loaded. Above the limit, items are loaded again.
        if (idle != null || m_nMaxGameObjectType >= 1 && m_ActivePool.Count == m_nMaxGameObjectType)
        {
            delFun?.Invoke(idle, param1, param2);
            return;
        }
        var load = new LoadBundleParam { m_delFun = delFun, m_userParam1 = param1, m_userParam2 = param2, m_uiData = uiData, m_objName = objName };
        UIManager.LoadItem(uiData, OnLoaded, load, false);
    }

    /// <summary>Returns an item to the pool and moves it out of sight.</summary>
    public void Remove(SceneObject? element)
    {
        if (element == null || !m_ActivePool.TryGetValue(element.Name, out var active) || !active.Remove(element)) return;
        if (Insert(m_InActivePool, element)) element.Transform.Position = GlobeVar.INFINITY_FAR;
        else EngineObject.Destroy(element);
    }

    /// <summary>Removes all items from the pool without destroying them.</summary>
    public void ClearAllPool()
    {
        m_ActivePool.Clear();
        m_InActivePool.Clear();
    }

    SceneObject? Reuse(string name)
    {
        if (!m_InActivePool.TryGetValue(name, out var idle) || idle.Count == 0) return null;
        var element = idle[0];
        idle.RemoveAt(0);
        if (element == null || Insert(m_ActivePool, element)) return element;
        EngineObject.Destroy(element);
        return null;
    }

    internal void OnLoaded(EngineObject? template, object? param)
    {
        if (param is not LoadBundleParam load) return;
        var item = SceneObject.Copy(template);
        if (item == null) return;
        item.Name = load.m_objName;
        if (!Insert(m_ActivePool, item))
        {
            EngineObject.Destroy(item);
            item = null;
        }
        load.m_delFun?.Invoke(item, load.m_userParam1, load.m_userParam2);
    }

    bool Insert(Dictionary<string, List<SceneObject>> pool, SceneObject element)
    {
        if (!pool.TryGetValue(element.Name, out var items)) pool.Add(element.Name, items = []);
        if (m_nMaxSize > 0 && items.Count >= m_nMaxSize)
        {
            if (items.Count > MaxPerName)
            {
                DebugLogger.LogError("Pool has reached capacity size, Element name:" + element.Name);
                return false;
            }
            m_nMaxSize++;
        }
        items.Add(element);
        return true;
    }
}

using System.Collections;
using Engine;
using GCGame.Table;

public static partial class BundleManager
{
    public delegate void LoadBundleFinish(UIPathData uiData, EngineObject? retObj, UIManager.OnOpenUIDelegate? param1, object? param2);

    /// <summary>An open window bundle. Each reference to it includes one to each of its dependencies, and they are released together.</summary>
    public class UIBundleCache : IResetable
    {
        const int MaxReferences = 2147483646;

        public int UIBundleRefCount;
        public Bundle? UICachedAssetBundle;
        public List<string>? dependencyList;

        public int GetRefCount() => UIBundleRefCount;

        public void IncreaseUIBundleAssetsRef()
        {
            if (UIBundleRefCount < MaxReferences) UIBundleRefCount++;
        }

        public void DecreaseUIBundleAssetsRef(string Key)
        {
            Key = Key.ToLowerInvariant();
            UIBundleRefCount--;
            if (UIBundleRefCount > 0 || m_BundleUILoadingList.Contains(Key)) return;
            CloseWindowBundle(Key, this);
        }

        public void Store() => windowPool.Store(this);

        public void Reset()
        {
            UIBundleRefCount = 0;
            UICachedAssetBundle = null;
            dependencyList = null;
        }
    }

    const string PrefabPart = "prefab/";

    static readonly ObjectPoolWithReset<UIBundleCache> windowPool = new(20, 0);
    static readonly Dictionary<string, UIBundleCache> m_UIBundleCache = [];
    static readonly HashSet<string> m_BundleUILoadingList = [];

    public static string? GetBundleNameByUIPathData(UIPathData? Data) => Data?.BundleName;

    /// <summary>Loads a window's template and everything it depends on.</summary>
    public static IEnumerator LoadUI(UIPathData uiData, LoadBundleFinish? delFinish, UIManager.OnOpenUIDelegate? param1, object? param2, bool IsLoadItem)
    {
        yield return LoadFontUI();
        yield return LoadLoginCommonUI();
        if (!InLogin) yield return LoadCommonUI();
        yield return InLogin && GameManager.gameManager.OnLineState ? LoadLoginUI() : LoadMainUI();

        var name = uiData.BundleName.ToLowerInvariant();
        yield return LoadUIBundle(name, true, true);
        EngineObject? template = null;
        if (m_UIBundleCache.TryGetValue(name, out var cached))
            yield return ReadAsset(cached.UICachedAssetBundle!, uiData.name, typeof(Template), 0, read => template = read);
        // The callback always runs in a later frame, even if everything was already loaded.
        if (!AsyncLoadAsset) yield return Wait.Frame;
        try
        {
            delFinish?.Invoke(uiData, template, param1, param2);
        }
        finally
        {
            // Code that uses an item's template holds its own reference to the bundle, so release the one held during loading.
            if (IsLoadItem) ReleaseOneUIBundle(name);
        }
    }

    static bool InLogin => GameManager.gameManager.RunningScene == 0;

    /// <summary>Opens a window bundle, or adds a reference if it is already open.</summary>
    public static IEnumerator LoadUIBundle(string bundleName, bool needDependency, bool isAync)
    {
        while (!m_BundleUILoadingList.Add(bundleName)) yield return Wait.Frame;
        var dependencies = needDependency ? DependenciesOf(bundleName) : [];
        foreach (var dependency in dependencies)
        {
            yield return LoadUIBundle(dependency, false, true);
            if (!m_UIBundleCache.ContainsKey(dependency)) DebugLogger.LogWaring("Add RefCount failed: " + dependency);
        }

        if (m_UIBundleCache.TryGetValue(bundleName, out var cached))
        {
            cached.IncreaseUIBundleAssetsRef();
            if (needDependency) cached.dependencyList ??= dependencies;
            m_BundleUILoadingList.Remove(bundleName);
            yield break;
        }
        var path = FileOf(PathUIPrefab, bundleName);
        Bundle? bundle;
        if (isAync)
        {
            var opening = Bundle.OpenAsync(path);
            yield return opening;
            bundle = opening.Bundle;
        }
        else
        {
            bundle = Bundle.Open(path);
        }
        if (bundle != null)
        {
            var entry = windowPool.New();
            entry.UIBundleRefCount = 1;
            entry.UICachedAssetBundle = bundle;
            entry.dependencyList = needDependency ? dependencies : null;
            m_UIBundleCache[bundleName] = entry;
        }
        else
        {
            DebugLogger.LogWaring($"Cannot open the window bundle {path}.");
            foreach (var dependency in dependencies) DropSingle(dependency);
        }
        m_BundleUILoadingList.Remove(bundleName);
    }

    /// <summary>Returns the other window bundles that this one needs. The common bundles are loaded separately.</summary>
    static List<string> DependenciesOf(string bundleName)
    {
        if (manifest == null) return [];
        return
        [
            .. manifest.AllDependencies(PrefabPart + bundleName + m_bundleExt)
                .Where(static d => !d.Contains("commondata") && d.Length > PrefabPart.Length + m_bundleExt.Length)
                .Select(static d => d[PrefabPart.Length..^m_bundleExt.Length]),
        ];
    }

    /// <summary>Releases one reference to a window's bundle and to each of its dependencies.</summary>
    public static void ReleaseOneUIBundle(string BundleName)
    {
        BundleName = BundleName.ToLowerInvariant();
        if (!m_UIBundleCache.TryGetValue(BundleName, out var cached)) return;
        foreach (var dependency in cached.dependencyList ?? []) DropSingle(dependency);
        cached.DecreaseUIBundleAssetsRef(BundleName);
    }

    static void DropSingle(string name)
    {
        if (m_UIBundleCache.TryGetValue(name, out var cached)) cached.DecreaseUIBundleAssetsRef(name);
    }

    public static void IncreaseUIItemBundleRef(UIPathData Data)
    {
        if (!m_UIBundleCache.TryGetValue(Data.BundleName.ToLowerInvariant(), out var cached)) return;
        foreach (var dependency in cached.dependencyList ?? [])
            if (m_UIBundleCache.TryGetValue(dependency, out var needed)) needed.IncreaseUIBundleAssetsRef();
        cached.IncreaseUIBundleAssetsRef();
    }

    /// <summary>
    /// Called after a window has been destroyed. Releases its bundle, then collects the scripts' memory if the window is configured to do so, unless
    /// the device has plenty of memory.
    /// </summary>
    public static IEnumerator OnUIDestroy(string uiName, UIPathData.DestoryAndGCType type, bool IsLoadUIItem)
    {
        yield return ReleaseAfterWindow(uiName);
        if (type is UIPathData.DestoryAndGCType.Destory_Lua_GC or UIPathData.DestoryAndGCType.Destory_Lua_GC_UnloadUnusedAssets
            && (TableManager.GetConfigForClientAndServerByID(MemoryLimitRow, 0) is not { } limit || Device.Memory <= limit.Value))
            CollectScripts();
    }

    const int MemoryLimitRow = 64;

    public static IEnumerator OnReleaseLoadItemUIBundle(string BundleName)
    {
        yield return ReleaseAfterWindow(BundleName);
        CollectScripts();
    }

    static IEnumerator ReleaseAfterWindow(string uiName)
    {
        yield return Wait.Frame;
        if (UIPathData.GetUIPathDataByPrefabStr(uiName) is { } uiData) ReleaseOneUIBundle(uiData.BundleName);
        yield return Wait.Frame;
    }

    static void CollectScripts()
    {
        if (LuaManager.GetInstance().Lives(out var lua)) lua.LuaGC();
    }

    /// <summary>Closes all window bundles without references. Called when the scene changes.</summary>
    public static void ChangSceneReleaseUIBundle() => CloseWindowBundles(static (_, cached) => cached.UIBundleRefCount <= 0);

    /// <summary>Called when the player returns to the login scene. Closes all window bundles except the name plates and their dependencies.</summary>
    public static void ReturnLoginUIBundleHandle()
    {
        var plates = UIInfo.HeadInfoItem.BundleName.ToLowerInvariant();
        var kept = m_UIBundleCache.GetValueOrDefault(plates)?.dependencyList ?? [];
        CloseWindowBundles((name, _) => name != plates && !kept.Contains(name));
        m_BundleMainBaseUI.Clear();
    }

    public static void ReleaseAllUIBundle()
    {
        CloseWindowBundles(static (_, _) => true);
        m_BundleUILoadingList.Clear();
        m_BundleMainBaseUI.Clear();
    }

    static void CloseWindowBundles(Func<string, UIBundleCache, bool> which)
    {
        foreach (var (name, cached) in m_UIBundleCache.Where(e => which(e.Key, e.Value)).ToArray()) CloseWindowBundle(name, cached);
    }

    static void CloseWindowBundle(string name, UIBundleCache cached)
    {
        m_UIBundleCache.Remove(name);
        if (cached.UICachedAssetBundle != null) cached.UICachedAssetBundle.Close(true);
        windowPool.Store(cached);
    }
}

using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>
/// Opens and closes windows by their description. If a window is opened several times while its template loads, the calls are counted, and only the
/// last caller is notified when it is ready.
/// </summary>
public partial class UIManager : Component
{
    public delegate void OnOpenUIDelegate(bool bSuccess, object? param);
    public delegate void OnLoadUIItemDelegate(EngineObject? resItem, object? param1);

    /// <summary>The callback of the most recent request for a window that is still loading.</summary>
    public class UIWaitLoadCallBack
    {
        public OnOpenUIDelegate? loadCallBack;
        public object? param;
    }

    static UIManager? m_instance;
    static ModuleStack? modulestack;

    readonly UILayer?[] m_UILayers = new UILayer?[(int)UIPathData.UIType.TYPE_MAX];
    /// <summary>Windows that the full-screen layer has hidden and can show again immediately.</summary>
    readonly Dictionary<string, SceneObject?> m_dicCacheUI = [];
    /// <summary>The number of requests for each window that is still loading.</summary>
    readonly Dictionary<string, int> m_dicWaitLoad = [];
    readonly Dictionary<string, UIWaitLoadCallBack> m_showUIWaitLoadCallBack = [];
    /// <summary>The names of windows whose templates are loading. A template is never loaded twice at the same time.</summary>
    readonly HashSet<string> loading = [];
    /// <summary>Closed windows that are kept for the next time they are opened, oldest first.</summary>
    readonly List<string> m_CacheUIList = [];

    public UILayer? pop_Layer;
    public Dictionary<int, List<Tab_UIDataSetting>> uiDataList = [];

    public static UIManager? Instance => m_instance;
    public static ModuleStack moduleStack => modulestack ??= new ModuleStack();

    static int RunningScene => GameManager.gameManager != null ? GameManager.gameManager.RunningScene : 0;

    public override void OnWake()
    {
        m_instance = this;
        m_dicCacheUI.Clear();
        InitLayers(Object);
        InitEventLayerMask();
        UIEventDefaultHandler.ConfigUIEventDefaultHandler(Object);
        moduleStack.ClearModule(true);
        if (RunningScene != 0) Object.Survive();
        FrameLoop.Hook(FramePhase.Input, UpdateKeyFocus);
    }

    public override void OnStart()
    {
        // Do this here, because the window cameras are below this object and wake up after it.
        if (CurrentEventLayer == default) InitEventLayerMask();
        foreach (var camera in KitCamera.All) camera.AutoHideCursor = false;
        if (uiDataList.Count == 0) uiDataList = TableManager.GetUIDataSetting();
        CallRepeatedly(nameof(JudgePlayTween), 0f, 0.02f);
    }

    public override void OnDestroyed()
    {
        FrameLoop.Unhook(FramePhase.Input, UpdateKeyFocus);
        m_dicWaitLoad.Clear();
        m_dicCacheUI.Clear();
        m_showUIWaitLoadCallBack.Clear();
        // Keep the instance if a later one has already replaced this one.
        if (ReferenceEquals(m_instance, this)) m_instance = null;
    }

    static UIManager()
    {
        InitLayerEnum2LayerValue();
        GameStatics.EndWithGame(Forget);
    }

    static void Forget()
    {
        m_instance = null;
        modulestack = null;
    }

    void JudgePlayTween() => PopLayer.JudgePlayTween();

    public static bool ShowUI(UIPathData pathData, OnOpenUIDelegate? callBack = null, object? param = null)
    {
        if (m_instance == null)
        {
            DebugLogger.LogWaring($"ui manager is not init {pathData.name}, {RunningScene}");
            return false;
        }
        if (pathData.isReleasePress) ReleaseControls();
        return m_instance.Open(pathData, callBack, param);
    }

    public static void CloseUI(UIPathData pathData)
    {
        if (m_instance != null) m_instance.Close(pathData);
    }

    bool Open(UIPathData pathData, OnOpenUIDelegate? callBack, object? param)
    {
        var name = pathData.name;
        if (GetLayer(pathData.uiType) is not { } layer) return false;
        m_dicWaitLoad[name] = m_dicWaitLoad.GetValueOrDefault(name) + 1;
        RestoreCached(name, layer);
        if (layer.Find(name).Lives(out var window))
        {
            DoAddUI(pathData, window, callBack, param);
        }
        else if (!loading.Add(name))
        {
            m_showUIWaitLoadCallBack[name] = new UIWaitLoadCallBack { loadCallBack = callBack, param = param };
            return true;
        }
        else
        {
            // Close the window first, because one that was destroyed elsewhere may still hold its bundle and the input.
            layer.CloseUI(name);
            GameManager.gameManager.StartTask(BundleManager.LoadUI(pathData, DoAddUI, callBack, param, false));
        }
        if (SettingOf(pathData) is { } setting) PlaySound(setting.OpenSound);
        return true;
    }

    /// <summary>Puts a cached window back into its layer.</summary>
    void RestoreCached(string name, UILayer layer)
    {
        if (!m_dicCacheUI.Remove(name, out var cached)) return;
        if (cached == null) DebugLogger.LogError("dicCacheUi has pathData.name but obj is null name:" + name);
        else if (layer.Find(name) == null) layer.addedUIs[name] = cached;
    }

    /// <summary>Called with the window or its template, or with null if it could not be loaded.</summary>
    void DoAddUI(UIPathData pathData, EngineObject? arrived, OnOpenUIDelegate? callBack, object? param)
    {
        var name = pathData.name;
        var loaded = loading.Remove(name);
        m_showUIWaitLoadCallBack.Remove(name, out var waiting);
        // False if the window was closed again while it was loading.
        var wanted = m_dicWaitLoad.Remove(name);
        var shown = wanted && arrived != null && Show(pathData, arrived);
        // Loading the window added a reference to its bundle. If there is no window, nothing else would release it.
        if (loaded && !shown) GameManager.gameManager.StartTask(BundleManager.OnUIDestroy(name, UIPathData.DestoryAndGCType.Destory_None, false));
        if (!wanted) return;
        if (waiting is not null) (callBack, param) = (waiting.loadCallBack, waiting.param);
        callBack?.Invoke(arrived != null, param);
        Scripts.Call("MissionManager.ShowUIEvent", pathData);
    }

    bool Show(UIPathData pathData, EngineObject window)
    {
        m_CacheUIList.Remove(pathData.name);
        return GetLayer(pathData.uiType) is { } layer && layer.ShowUI(pathData, window) != UILayer.ShowUIResult.ErrorNotShowed;
    }

    void Close(UIPathData pathData)
    {
        if (SettingOf(pathData) is { } setting && IsUIShow(pathData)) PlaySound(setting.CloseSound);
        if (m_dicWaitLoad.TryGetValue(pathData.name, out var count))
        {
            if (count > 1)
            {
                m_dicWaitLoad[pathData.name] = count - 1;
            }
            else
            {
                m_dicWaitLoad.Remove(pathData.name);
                m_showUIWaitLoadCallBack.Remove(pathData.name);
            }
        }
        GetLayer(pathData.uiType)?.CloseUI(pathData.name);
    }

    static Tab_UIDataSetting? SettingOf(UIPathData pathData) => TableManager.GetUIDataSettingByID(pathData.uiID, 0);

    static void PlaySound(int id)
    {
        if (GameManager.gameManager != null && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(id, 1f);
    }

    public bool IsUIShow(UIPathData pathData) => GetUIGameObject(pathData) is { Active: true };
    public SceneObject? GetUIGameObject(UIPathData pathData) => GetLayer(pathData.uiType)?.Find(pathData.name);
    public T? GetUILogic<T>(UIPathData pathData) where T : class => GetUIGameObject(pathData).Lives(out var window) ? window.Get<T>() : null;
    public bool IsUILoading(string name) => m_dicWaitLoad.ContainsKey(name);

    public static bool LoadItem(UIPathData pathData, OnLoadUIItemDelegate? callBack, object? param = null, bool IsLoadItem = true)
    {
        if (m_instance == null)
        {
            DebugLogger.LogError($"ui manager is not init {pathData.name}, {RunningScene}");
            return false;
        }
        GameManager.gameManager.StartTask(BundleManager.LoadUI(pathData, (_, item, _, _) => callBack?.Invoke(item, param), null, param, IsLoadItem));
        return true;
    }

    public static void ShowItemUI(UIPathData pathData)
    {
        if (m_instance != null) BundleManager.IncreaseUIItemBundleRef(pathData);
    }

    public static void CloseItemUI(UIPathData pathData)
    {
        if (m_instance != null && pathData.BundleName.Length > 0)
            m_instance.StartTask(BundleManager.OnUIDestroy(pathData.name, pathData.isDestroyOnUnload, true));
    }

    public void CacheUI(string name, SceneObject? window) => m_dicCacheUI.TryAdd(name, window);
    public void UnCacheUI(string name) => m_dicCacheUI.Remove(name);

    /// <summary>Keeps a closed window for reuse. If there are too many, the oldest one is destroyed.</summary>
    public void AddCacheUI(string name)
    {
        if (m_CacheUIList.Count > EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.UIPoolMaxCount))
        {
            var oldest = m_CacheUIList[0];
            m_CacheUIList.RemoveAt(0);
            DeleteOnCacheUI(oldest, false);
        }
        if (!m_CacheUIList.Contains(name)) m_CacheUIList.Add(name);
    }

    public void DeleteOnCacheUI(string name, bool noGC)
    {
        if (UIPathData.GetUIPathDataByPrefabStr(name) is not { } pathData || GetLayer(pathData.uiType) is not { } layer) return;
        if (layer.Find(name).Lives(out var window))
            DestroyUI(name, window, noGC ? UIPathData.DestoryAndGCType.Destory_None : UIPathData.DestoryAndGCType.Destory_Lua_GC);
        layer.addedUIs.Remove(name);
        m_dicCacheUI.Remove(name);
    }

    public void ReleaseAllCacheUI()
    {
        foreach (var name in m_CacheUIList.ToArray()) DeleteOnCacheUI(name, true);
        if (LuaManager.GetInstance().Lives(out var lua)) lua.LuaGC();
        m_CacheUIList.Clear();
    }

    public void DestroyUI(string name, SceneObject? window, UIPathData.DestoryAndGCType destroyType)
    {
        window.SetShown(false);
        Destroy(window);
        StartTask(BundleManager.OnUIDestroy(name, destroyType, false));
    }

    public System.Collections.IEnumerator StartGCAfterOneSceondCoroutine()
    {
        yield return Wait.Seconds(1f);
        AssetStore.ReleaseUnused();
    }

    public System.Collections.IEnumerator DestroyUIAfterOneFrameCoroutine(string name)
    {
        yield return Wait.Frame;
        StartTask(BundleManager.OnUIDestroy(name, UIPathData.DestoryAndGCType.Destory_Lua_GC_UnloadUnusedAssets, false));
    }
}

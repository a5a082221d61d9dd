using Engine;

/// <summary>The description of a window: its template, its layer, its bundle, and what happens when it closes.</summary>
public class UIPathData
{
    /// <summary>The layers of windows. Each value is also the number of the engine layer that the windows are on.</summary>
    public enum UIType
    {
        TYPE_ITEM = 1, TYPE_UI = 5, TYPE_KITUI = 8, TYPE_TIPTOP = 11, TYPE_BG = 13, TYPE_BASE = 14, TYPE_POP = 15, TYPE_STORY = 16, TYPE_TIP = 17,
        TYPE_MENUPOP = 18, TYPE_MESSAGE = 19, TYPE_DEATH = 20, TYPE_HIDE = 22, TYPE_FAKEMODEL = 23, TYPE_DRAMAACTOR = 24, TYPE_MAX = 25,
    }

    /// <summary>What happens when a window closes. The values are not flags.</summary>
    public enum DestoryAndGCType
    {
        DontDestory = 0, Destory_None = 1, Destory_Lua_GC = 2, Destory_UnloadUnusedAssets = 4, Destory_Lua_GC_UnloadUnusedAssets = 8, Destroy_UsePool = 16,
    }

    const int LowMemory = 768;

    public static Dictionary<string, UIPathData> m_DicUIName = [];

    /// <summary>The names of windows that were defined by scripts.</summary>
    internal static readonly List<string> definedByScripts = [];

    static UIPathData() => GameStatics.EndWithGame(static () =>
    {
        foreach (var window in definedByScripts) m_DicUIName.Remove(window);
        definedByScripts.Clear();
    });

    public int uiID;
    public string path;
    public string name;
    public UIType uiType;
    public string? uiGroupName;
    public bool isMainAsset;
    public DestoryAndGCType isDestroyOnUnload;
    public bool isReleasePress;
    public bool isBaseDestroyOnClose;

    /// <summary>Registers the description. Throws an exception if the name of the window is in use.</summary>
    public UIPathData(string path, UIType uiType, int uiID, string? groupName, bool bMainAsset, DestoryAndGCType bDestroyOnUnload,
        bool bIsReleasePress, bool baseDestroyOnClose)
    {
        this.path = path;
        this.uiType = uiType;
        var cut = path.LastIndexOf('/');
        name = cut > 0 ? path[(cut + 1)..] : path;
        this.uiID = uiID;
        uiGroupName = groupName;
        isMainAsset = bMainAsset;
        // Devices with little memory cannot keep hidden windows.
        isDestroyOnUnload = Device.Memory < LowMemory ? DestoryAndGCType.Destory_UnloadUnusedAssets : bDestroyOnUnload;
        isReleasePress = bIsReleasePress;
        isBaseDestroyOnClose = baseDestroyOnClose;
        m_DicUIName.Add(name, this);
    }

    /// <summary>The name of the bundle that contains the template.</summary>
    internal string BundleName => string.IsNullOrEmpty(uiGroupName) ? name : uiGroupName;

    public static UIPathData? GetUIPathDataByPrefabStr(string name) => m_DicUIName.GetValueOrDefault(name);
}

using Engine;

/// <summary>Describes one window: where its template lies, its layer, its bundle and what closing it does.</summary>
public class UIPathData
{
    /// <summary>Layer numbers; window objects lie on the engine layer of their number.</summary>
    public enum UIType
    {
        TYPE_ITEM = 1, TYPE_UI = 5, TYPE_KITUI = 8, TYPE_TIPTOP = 11, TYPE_BG = 13, TYPE_BASE = 14, TYPE_POP = 15, TYPE_STORY = 16, TYPE_TIP = 17,
        TYPE_MENUPOP = 18, TYPE_MESSAGE = 19, TYPE_DEATH = 20, TYPE_HIDE = 22, TYPE_FAKEMODEL = 23, TYPE_DRAMAACTOR = 24, TYPE_MAX = 25,
    }

    /// <summary>What closing does; the values are compared, never tested as bits.</summary>
    public enum DestoryAndGCType
    {
        DontDestory = 0, Destory_None = 1, Destory_Lua_GC = 2, Destory_UnloadUnusedAssets = 4, Destory_Lua_GC_UnloadUnusedAssets = 8, Destroy_UsePool = 16,
    }

    const int LowMemory = 768;

    public static Dictionary<string, UIPathData> m_DicUIName = [];

    /// <summary>Windows that only the scripts of this game know.</summary>
    internal static readonly List<string> ofScripts = [];

    static UIPathData() => GameStatics.EndWithGame(static () =>
    {
        foreach (var window in ofScripts) m_DicUIName.Remove(window);
        ofScripts.Clear();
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

    /// <summary>Registers the description; a window name that is taken is refused with the registry's error.</summary>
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
        // Small devices can't afford hidden windows.
        isDestroyOnUnload = Device.Memory < LowMemory ? DestoryAndGCType.Destory_UnloadUnusedAssets : bDestroyOnUnload;
        isReleasePress = bIsReleasePress;
        isBaseDestroyOnClose = baseDestroyOnClose;
        m_DicUIName.Add(name, this);
    }

    /// <summary>The bundle that holds the template.</summary>
    internal string BundleName => string.IsNullOrEmpty(uiGroupName) ? name : uiGroupName;

    public static UIPathData? GetUIPathDataByPrefabStr(string name) => m_DicUIName.GetValueOrDefault(name);
}

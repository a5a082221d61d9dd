using Engine;
using GCGame.Table;

/// <summary>Finds, opens and closes asset bundles. Each time a bundle is loaded, a patched file takes precedence over the packaged one.</summary>
public static partial class BundleManager
{
    public const string PathUICommon = "/ui/commondata", PathUIPrefab = "/ui/prefab", PathUIManifest = "/ui";
    public const string PathModelPrefab = "/Model", PathEffectPrefab = "/Effect", PathAnimationAsset = "/Animation";
    public const string PathCutscenePrefab = "/Model/cutscene", PathTextureData = "/Texture", PathSceneData = "/Scene";
    public const string PathMapData = "/Map", PathTableData = "/Tables", PathLuaBundle = "/LuaBundle";
    /// <summary>The prefix of the names of ambience and weather sounds.</summary>
    public const string PathSceneSoundBg = "Sounds/SceneBG/";

    public const string UIFontName = "font.assetbundle", UICommonName = "common.assetbundle", UILoginCommonName = "logincommon.assetbundle";
    public const string UILoginName = "login.assetbundle", UIMainName = "main.assetbundle", UIBackgroundName = "backgroud.assetbundle";
    public const string UIMainBaseNamePrefix = "mainbaseui";
    public const string LuaAssetBundleListFileName = "LuaAssetBundleList.txt";

    public const string m_loadUrlHead = "file:///", m_bundleExt = ".assetbundle";

    static readonly Dictionary<string, Texture> syncLoadTextureCache = [];

    /// <summary>The folder of patched files.</summary>
    public static string LocalPathRoot => Folders.Persistent + "/ResData";
    public static string AssemblyPathRoot => Folders.Persistent;

    /// <summary>Whether assets of open bundles are read asynchronously.</summary>
    public static bool AsyncLoadAsset = true;

    public static string GetLoadUrl(string subFolder, string localName, string preHead, string fileExt)
    {
        if (PlatformHelper.Instance().IsEnableUpdate())
        {
            var patched = $"{LocalPathRoot}{subFolder}/{localName}{fileExt}";
            if (File.Exists(patched)) return preHead + patched;
        }
        return $"{Folders.StreamingAssets}{subFolder}/{localName}{fileExt}";
    }

    public static string GetLoadFromFileUrl(string subFolder, string localName, string fileExt) => GetLoadUrl(subFolder, localName, "", fileExt);
    public static string GetBundleLoadUrl(string subFolder, string localName, string fileExt) => GetLoadUrl(subFolder, localName, m_loadUrlHead, fileExt);

    /// <summary>Returns the name of an asset in its bundle, which is the last part of its path.</summary>
    public static string GetAssetName(string resName) => resName[(resName.LastIndexOf('/') + 1)..];

    static string FileOf(string folder, string name) => GetLoadFromFileUrl(folder, name.ToLowerInvariant(), m_bundleExt);

    /// <summary>Returns a scene's map file, or null if the bundle or the asset is missing.</summary>
    public static TextAsset? LoadMapData(string dataPath)
    {
        var path = FileOf(PathMapData, dataPath);
        var bundle = Bundle.Open(path);
        if (bundle == null)
        {
            DebugLogger.LogError("Load Scene Map data Failed" + path);
            return null;
        }
        var data = bundle.Read<TextAsset>(dataPath);
        bundle.Close(false);
        return data;
    }

    public static Texture? LoadTextureSync(string texturePath)
    {
        if (syncLoadTextureCache.TryGetValue(texturePath, out var known)) return known;
        var path = FileOf(PathTextureData, texturePath);
        var bundle = Bundle.Open(path);
        if (bundle == null)
        {
            DebugLogger.LogError("Load Texture Bundle Failed:" + path);
            return null;
        }
        var texture = bundle.Read<Texture>(GetAssetName(texturePath));
        if (texture != null) syncLoadTextureCache[texturePath] = texture;
        bundle.Close(false);
        return texture;
    }

    public static void ClearSyncLoadTextureCache() => syncLoadTextureCache.Clear();

    public static ITableBundle? GetTableFileBundle() => TableManager.GetTableAssetBundle();

    /// <summary>Returns the names of the script bundles, in the order of the list. All types of line break are accepted.</summary>
    public static List<string> SplitBundleList(string text) =>
        [.. text.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)];

    static BundleManager() => GameStatics.EndWithGame(Forget);

    /// <summary>Closes all bundles and restores the initial state.</summary>
    static void Forget()
    {
        ReleaseAllUIBundle();
        foreach (var entry in m_dicSingleBundleCache.Values)
            if (entry.cachedAssetBundle != null) entry.cachedAssetBundle.Close(true);
        m_dicSingleBundleCache.Clear();
        m_dicSingleBundleRef.Clear();
        m_loadBundleQueue.Clear();
        m_InLoadingBundleType.Clear();
        foreach (var list in (List<Bundle>[])[m_BundleListFont, m_BundleListCommon, m_BundleListLoginCommon, m_BundleListLoginUI, m_BundleListMainUI,
            m_BundleListBG, m_BundleListAtalas, m_ManifestList])
        {
            foreach (var bundle in list) bundle.Close(true);
            list.Clear();
        }
        manifest = null;
        CommonShaders.Clear();
        m_bLoadModelCommonShader = BundleLoadState.None;
        syncLoadTextureCache.Clear();
    }
}

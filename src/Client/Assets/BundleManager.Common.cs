/*
 * Opens the bundles that windows share and keeps them in one list per kind. Most loaders only pass
 * their type, list and file to LoadCommon, which lets one caller open the bundle while others
 * wait. LoadMainBaseUI takes similar steps but goes through the cache of window bundles, so
 * ReleaseMainBaseUI gives its bundle back there instead of closing it. All of the loaders are
 * iterators and do nothing until they are run as tasks.
 */
using System.Collections;
using Engine;

public static partial class BundleManager
{
    /// <summary>Bundles that many windows share. Each is opened once.</summary>
    public enum CommonBundleType
    {
        BundleListFontType = 0, BundleListCommonType = 1, BundleListLoginCommonType = 2, BundleListLoginUIType = 3, BundleListMainUIType = 4,
        BundleListBGType = 5, BundleListAtalasType = 6, BundleUIManifestType = 7, BundleUIMenuBarType = 8,
    }

    /// <summary>
    /// A list that is not empty marks its bundle as open, and the loaders then return early.
    /// Whoever closes a bundle must therefore also clear its list.
    /// </summary>
    public static readonly List<Bundle> m_BundleListFont = [], m_BundleListCommon = [], m_BundleListLoginCommon = [], m_BundleListLoginUI = [],
        m_BundleListMainUI = [], m_BundleListBG = [], m_BundleListAtalas = [], m_ManifestList = [], m_BundleMainBaseUI = [];

    /// <summary>
    /// The types being opened right now. A second caller waits until its type has left the set and
    /// then checks the list again.
    /// </summary>
    static readonly HashSet<CommonBundleType> m_InLoadingBundleType = [];

    /// <summary>The dependencies between window bundles, or null until loaded.</summary>
    public static BundleManifest? manifest;

    public static IEnumerator LoadFontUI() => LoadCommon(CommonBundleType.BundleListFontType, m_BundleListFont, PathUICommon, UIFontName);
    public static IEnumerator LoadCommonUI() => LoadCommon(CommonBundleType.BundleListCommonType, m_BundleListCommon, PathUICommon, UICommonName);
    public static IEnumerator LoadLoginCommonUI() => LoadCommon(CommonBundleType.BundleListLoginCommonType, m_BundleListLoginCommon, PathUICommon, UILoginCommonName);
    public static IEnumerator LoadLoginUI() => LoadCommon(CommonBundleType.BundleListLoginUIType, m_BundleListLoginUI, PathUICommon, UILoginName);
    public static IEnumerator LoadMainUI() => LoadCommon(CommonBundleType.BundleListMainUIType, m_BundleListMainUI, PathUICommon, UIMainName);

    /// <summary>
    /// The backdrop is created by the call that opens the bundle. Later calls find the list filled
    /// and add no second one.
    /// </summary>
    public static IEnumerator LoadBackGround() => LoadCommon(CommonBundleType.BundleListBGType, m_BundleListBG, PathUIPrefab, UIBackgroundName, static bundle =>
    {
        if (!UIManager.Instance.Lives(out var windows)) return;
        var backdrop = SceneObject.Copy(bundle.Read<Template>("BackGroud"), windows.Transform, name: "BackGround");
        if (backdrop != null) backdrop.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
    });

    /// <summary>
    /// The callback runs only in the call that opens the bundle, not when the list is already
    /// filled or opening fails. The file name is in lower case, while the asset inside is read
    /// under the unchanged name.
    /// </summary>
    public static IEnumerator LoadAtalasSet(UIManager.OnLoadUIItemDelegate? delFinish, object? param = null) =>
        LoadCommon(CommonBundleType.BundleListAtalasType, m_BundleListAtalas, PathUIPrefab, UIInfo.UIAtlasSet.name.ToLowerInvariant() + m_bundleExt,
            bundle => delFinish?.Invoke(bundle.Read<Template>(UIInfo.UIAtlasSet.name), null));

    public static IEnumerator LoadManifest() => LoadCommon(CommonBundleType.BundleUIManifestType, m_ManifestList, PathUIManifest, "ui",
        static bundle => manifest = bundle.ReadAll<BundleManifest>().FirstOrDefault());

    static IEnumerator LoadCommon(CommonBundleType type, List<Bundle> list, string folder, string file, Action<Bundle>? extra = null)
    {
        while (m_InLoadingBundleType.Contains(type)) yield return Wait.Frame;
        // This check has to follow the wait, since the caller waited for may have filled the list.
        // If that caller failed, the list is still empty and this one tries again.
        if (list.Count > 0) yield break;
        m_InLoadingBundleType.Add(type);
        var opening = Bundle.OpenAsync(GetLoadFromFileUrl(folder, file, ""));
        yield return opening;
        // Removed before the result is checked, so that a failed load does not leave later callers
        // waiting forever. No yield follows before the bundle is added, so waiting callers cannot
        // see a state in between.
        m_InLoadingBundleType.Remove(type);
        if (opening.Bundle == null)
        {
            DebugLogger.LogWaring($"Cannot open the window bundle {file}.");
            yield break;
        }
        list.Add(opening.Bundle);
        extra?.Invoke(opening.Bundle);
    }

    public static IEnumerator LoadMainBaseUI()
    {
        while (m_InLoadingBundleType.Contains(CommonBundleType.BundleUIMenuBarType)) yield return Wait.Frame;
        if (m_BundleMainBaseUI.Count > 0) yield break;
        m_InLoadingBundleType.Add(CommonBundleType.BundleUIMenuBarType);
        yield return LoadUIBundle(UIMainBaseNamePrefix, true, false);
        m_InLoadingBundleType.Remove(CommonBundleType.BundleUIMenuBarType);
        // If loading failed, the cache has no entry and the list stays empty, so a later call
        // tries again.
        if (m_UIBundleCache.TryGetValue(UIMainBaseNamePrefix, out var cached)) m_BundleMainBaseUI.Add(cached.UICachedAssetBundle!);
    }

    public static void ReleaseMainBaseUI()
    {
        // An empty list means this class holds no main base bundle, so ReleaseOneUIBundle is not
        // called without a matching load.
        if (m_BundleMainBaseUI.Count == 0) return;
        m_BundleMainBaseUI.Clear();
        ReleaseOneUIBundle(UIMainBaseNamePrefix);
    }

    /// <summary>Closes the bundles of the login windows. Called when the player enters the world.</summary>
    public static void ReleaseLoginBundle()
    {
        foreach (var bundle in m_BundleListLoginUI) bundle.Close(true);
        // Clearing the list lets LoadLoginUI open the bundle again when the player returns to the
        // login.
        m_BundleListLoginUI.Clear();
    }
}

/*
 * Loads assets by path and copies built-in templates into scene objects, keeping a living count
 * for each key. InstantiateResource names a copy after its key, and DestroyResource uses that name
 * to find the count again, so the name links the two. The Load methods for chat and list items go
 * through LoadItem, which instantiates a UI prefab and places it under a parent. The counters are
 * static and shared by all callers.
 */
using Engine;

/// <summary>Creates objects from built-in templates and counts the instances.</summary>
public class ResourceManager : Component
{
    const string TextureFolder = "Texture/";

    /// <summary>
    /// Living instances by key. DestroyResource removes an entry when its last instance goes, so a
    /// missing key means none.
    /// </summary>
    public static Dictionary<string, int> m_ResourceInstantCounter = [];
    public static List<string> m_ResourceLoadCounter = [];

    /// <summary>
    /// The callback swaps in new collections instead of clearing the old ones, so a reference kept
    /// elsewhere would stop seeing changes.
    /// </summary>
    static ResourceManager() => GameStatics.EndWithGame(static () => (m_ResourceInstantCounter, m_ResourceLoadCounter) = ([], []));

    /// <summary>Loads a texture from the texture bundles, or any other asset from the built-in ones.</summary>
    public static EngineObject? LoadResource(string resPath, Type? systemTypeInstance = null)
    {
        // The folder is cut off because the bundles use shorter names: "Texture/Icon" is requested
        // as "Icon". The match is case-sensitive, and these textures are not recorded in
        // m_ResourceLoadCounter.
        if (resPath.StartsWith(TextureFolder, StringComparison.Ordinal)) return BundleManager.LoadTextureSync(resPath[TextureFolder.Length..]);
        var loaded = BuiltIn.Load(resPath, systemTypeInstance);
        if (loaded == null) return null;
        // The check keeps each path in the list once, however often it is loaded.
        if (!m_ResourceLoadCounter.Contains(resPath)) m_ResourceLoadCounter.Add(resPath);
        return loaded;
    }

    /// <summary>
    /// Reads the template straight from BuiltIn, so the texture route and the load list of
    /// LoadResource do not apply. The result is null if the template is missing or the copy fails,
    /// and neither case is counted.
    /// </summary>
    public static SceneObject? InstantiateResource(string resPath, string szKey = "", Type? systemTypeInstance = null)
    {
        var template = BuiltIn.Load(resPath, systemTypeInstance);
        if (template == null)
        {
            DebugLogger.LogWaring($"The built-in template {resPath} is missing.");
            return null;
        }
        var instance = SceneObject.Copy(template);
        if (instance == null) return null;
        m_ResourceInstantCounter[szKey] = m_ResourceInstantCounter.GetValueOrDefault(szKey) + 1;
        // DestroyResource looks up the count by name, so renaming the object later would break the
        // link to its key.
        if (szKey.Length > 0) instance.Name = szKey;
        return instance;
    }

    public static void DestroyResource(SceneObject? obj, bool bImmediate = false)
    {
        if (obj == null) return;
        // The name is read before the object is destroyed, because the count is updated
        // afterwards.
        var name = obj.Name;
        if (bImmediate) DestroyNow(obj);
        else Destroy(obj);
        if (name.Length == 0 || !m_ResourceInstantCounter.TryGetValue(name, out var living)) return;
        // With two living instances the first call leaves 1 and the second removes the key.
        if (living <= 1) m_ResourceInstantCounter.Remove(name);
        else m_ResourceInstantCounter[name] = living - 1;
    }

    /// <summary>
    /// Also clears the caller's variable, so that it does not keep pointing to a destroyed object.
    /// </summary>
    public static void DestroyResource(ref SceneObject? obj, bool bImmediate = false)
    {
        DestroyResource(obj, bImmediate);
        obj = null;
    }

    public static void ResetResourceLoadCounter() => m_ResourceInstantCounter.Clear();

    public static SceneObject? LoadTitleInvestitiveItem(SceneObject? TitleInvestitiveGrid, int nTitleInvestitiveItemIndex) =>
        LoadItem("TitleInvestitiveItem", TitleInvestitiveGrid, "TitleInvestitiveItem" + Padded(nTitleInvestitiveItemIndex));
    public static SceneObject? LoadLastSpeakerItem(SceneObject? LastSpeakerGrid, int nLastSpeakerItemIndex) =>
        LoadItem("LastSpeakerItem", LastSpeakerGrid, "LastSpeakerItem" + Padded(nLastSpeakerItemIndex));
    public static SceneObject? LoadFastReplyItem(SceneObject? FastReplyGrid, int nFastReplyItemIndex) =>
        LoadItem("FastReplyItem", FastReplyGrid, "FastReplyItem" + Padded(nFastReplyItemIndex));
    /// <summary>
    /// Uses the same prefab as LoadEmotionItem, but the different names keep their counts apart.
    /// </summary>
    public static SceneObject? LoadEmotionButton(SceneObject? EmotionGrid, int nEmotionButtonIndex) =>
        LoadItem("FaceItem", EmotionGrid, "EmotionButton" + Padded(nEmotionButtonIndex));
    public static SceneObject? LoadChatLink(SceneObject? LinkRoot) => LoadItem("ChatLink", LinkRoot, "ChatLink");
    public static SceneObject? LoadEmotionItem(SceneObject? ChatInfoEmotion) => LoadItem("FaceItem", ChatInfoEmotion, "EmotionItem");
    public static SceneObject? LoadChatVIPIcon(SceneObject? ChatVIPIcon) => LoadItem("ChatVIPIcon", ChatVIPIcon, "ChatVIPIcon");
    public static SceneObject? LoadMessageIcon(SceneObject? detailBandRoot) => LoadItem("MessageIcon", detailBandRoot, "MessageIcon");

    public static void LoadBackCamera() { }

    public static void OnLoadBackCameraOver(EngineObject? resObj, object? param)
    {
        if (resObj != null) SceneObject.Copy(resObj);
    }

    static SceneObject? LoadItem(string template, SceneObject? parent, string name)
    {
        // The name doubles as the counter key, so items with different indexes are counted
        // separately.
        var item = InstantiateResource("Prefab/UI/" + template, name);
        if (item == null) return null;
        if (parent != null) item.Transform.SetParent(parent.Transform, false);
        // Position and scale are relative to the parent, so they are set after the parent is.
        item.Transform.LocalPosition = Vector3.Zero;
        item.Transform.LocalScale = Vector3.One;
        item.Name = name;
        return item;
    }

    /// <summary>
    /// Pads to two digits, so 7 gives "07" and 12 gives "12". Names with indexes 0 to 99 therefore
    /// sort in index order.
    /// </summary>
    static string Padded(int index) => index <= 9 ? "0" + index : index.ToString();
}

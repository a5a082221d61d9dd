/*
 * Keeps opened bundles by name, counts the references to them and closes them. ProcessLoad is the
 * last stage of a request: it reads the asset, puts a new entry in the cache and calls back
 * through Finish. Users of an asset then call IncreaseBundleAssetsRef and DecreaseBundleAssetsRef,
 * and the release methods close what is no longer referenced. A name in m_dicSingleBundleRef is
 * still loading, which makes other requests for it wait and keeps DecreaseBundleAssetsRef and
 * ReleaseCachedBundle from closing it.
 */
using System.Collections;
using Engine;

/// <summary>How long a preloaded asset is kept.</summary>
public enum LifeTimeType { Invalid = -1, ForFirstUse = 1, ForSceneLifeTime = 2, ForGameLifeTime = 3 }

public static partial class BundleManager
{
    /// <summary>An open bundle with its main asset and its reference count.</summary>
    public class BundleLoadedCache : IResetable
    {
        public EngineObject? ModelOrEffect;
        /// <summary>
        /// Null unless the entry was loaded as an animation. A null value inside it records a clip
        /// that was not found.
        /// </summary>
        public Dictionary<string, Clip?>? AnimDic;
        /// <summary>
        /// Starts at 0 and is not raised by the load itself, so code that keeps the asset must call
        /// IncreaseBundleAssetsRef, or the next ReleaseSingleBundle may close the bundle.
        /// </summary>
        public int refCount;
        public Bundle? cachedAssetBundle;
        public LifeTimeType preLoadTimeType = LifeTimeType.Invalid;
        public ModelLoadData.LoadType BundleType;

        /// <summary>Whether the bundle is closed when its last reference is released. Sounds and cutscenes are closed by name instead.</summary>
        internal bool IsReferenceCounted => BundleType is not (ModelLoadData.LoadType.SOUND or ModelLoadData.LoadType.CUTSCENE);

        public void Store() => cachePool.Store(this);

        public void Reset()
        {
            ModelOrEffect = null;
            AnimDic = null;
            refCount = 0;
            cachedAssetBundle = null;
            preLoadTimeType = LifeTimeType.Invalid;
            BundleType = ModelLoadData.LoadType.NONE;
        }
    }

    static readonly ObjectPoolWithReset<BundleLoadedCache> cachePool = new(100, 0);
    /// <summary>
    /// The key is the requested name without the load type, so requests of different types for one
    /// name share an entry.
    /// </summary>
    static readonly Dictionary<string, BundleLoadedCache> m_dicSingleBundleCache = [];
    /// <summary>The names of bundles that are loading, until they are cached or have failed.</summary>
    static readonly HashSet<string> m_dicSingleBundleRef = [];

    /// <summary>
    /// Completes a request whose bundle has been opened. A null known means a first load, which
    /// creates the entry; otherwise the asset is read again into the existing entry.
    /// </summary>
    static IEnumerator ProcessLoad(Bundle? bundle, ModelLoadData request, BundleLoadedCache? known)
    {
        var name = request.m_modelName;
        if (bundle == null)
        {
            // Once the name is removed, a request waiting for it stops waiting, finds no entry and
            // tries to open the bundle itself.
            m_dicSingleBundleRef.Remove(name);
            ReportMissing(name);
            Finish(request, null);
            yield break;
        }
        var entry = known ?? cachePool.New();
        if (request.m_loadType == ModelLoadData.LoadType.ANIMATION)
        {
            // No asset is read here, so the callback of a first animation load gets null.
            // GetAnimClip reads the clips on demand.
            entry.AnimDic = [];
        }
        else
        {
            var (asset, type, priority) = Wanted(bundle, request);
            yield return ReadAsset(bundle, asset, type, priority, read => entry.ModelOrEffect = read);
        }
        if (known is not null)
        {
            // Drops the reference that LoadOneBundleFromQueue took for the duration of the read.
            // The count is lowered directly because DecreaseBundleAssetsRef could close the bundle
            // before the callback runs.
            known.refCount--;
        }
        else
        {
            (entry.BundleType, entry.cachedAssetBundle) = (request.m_loadType, bundle);
            // There must be no yield between these two steps: a waiting request that sees the name
            // gone relies on finding the entry in the cache.
            m_dicSingleBundleCache[name] = entry;
            m_dicSingleBundleRef.Remove(name);
        }
        Finish(request, entry.ModelOrEffect);
    }

    /// <summary>
    /// Hands the asset to a callback because an iterator can neither return it nor have an out
    /// parameter.
    /// </summary>
    static IEnumerator ReadAsset(Bundle bundle, string asset, Type type, int priority, Action<EngineObject?> take)
    {
        if (!AsyncLoadAsset)
        {
            take(bundle.Read(asset, type));
            yield break;
        }
        var reading = bundle.ReadAsync(asset, type, priority);
        yield return reading;
        take(reading.Asset);
    }

    /// <summary>
    /// Chooses what to read from the bundle. For a model whose asset name is "tree", "tree_Lod1" is
    /// preferred if the bundle contains it. Effects and cutscenes use the last case, and the
    /// priority matters only for asynchronous reads.
    /// </summary>
    static (string Asset, Type Type, int Priority) Wanted(Bundle bundle, ModelLoadData request)
    {
        var asset = GetAssetName(request.m_modelName);
        return request.m_loadType switch
        {
            ModelLoadData.LoadType.SOUND => (asset, typeof(AudioClip), 19),
            ModelLoadData.LoadType.TEXTURE => (asset, typeof(Texture), 21),
            ModelLoadData.LoadType.MODEL when bundle.Contains(asset + "_Lod1") => (asset + "_Lod1", typeof(Template), 20),
            _ => (asset, typeof(Template), 20),
        };
    }

    static void ReportMissing(string name)
    {
        DebugLogger.LogError("load single assetbundle none :" + name);
        if (ObjManager.Instance.PlayerCha.Lives(out var player))
            DebugLogger.LogError($"current scene:{GameManager.gameManager.RunningScene} cha pos:{player.Transform.Position}");
    }

    static void Finish(ModelLoadData request, EngineObject? asset)
    {
        Call(request.m_delFinish, request.m_modelName, asset, request.m_param1, request.m_param2, request.m_param3);
        requestPool.Store(request);
    }

    public static void IncreaseBundleAssetsRef(string key)
    {
        if (m_dicSingleBundleCache.TryGetValue(key, out var entry)) entry.refCount++;
    }

    /// <summary>
    /// Going from 2 to 1 keeps the bundle open, and going from 1 to 0 closes it at once, unless it
    /// holds a sound or cutscene or its name is still loading.
    /// </summary>
    public static void DecreaseBundleAssetsRef(string key)
    {
        if (!m_dicSingleBundleCache.TryGetValue(key, out var entry)) return;
        entry.refCount--;
        if (entry.refCount >= 1 || entry.cachedAssetBundle == null || !entry.IsReferenceCounted) return;
        if (m_dicSingleBundleRef.Contains(key)) entry.refCount = Math.Max(entry.refCount, 0);
        else CloseSingle(key, entry);
    }

    /// <summary>Closes a bundle even if it is still referenced, unless it is loading.</summary>
    public static void ReleaseCachedBundle(string bundleName)
    {
        if (m_dicSingleBundleCache.TryGetValue(bundleName, out var entry) && !m_dicSingleBundleRef.Contains(bundleName)) CloseSingle(bundleName, entry);
    }

    /// <summary>Closes all bundles without references, except those of sounds and cutscenes.</summary>
    public static void ReleaseSingleBundle() => ReleaseUnreferenced();

    public static void CollectUnusedBundleData()
    {
        // Removing three entries does not trigger the wider release, but removing four does.
        if (ReleaseUnreferenced() > 3) AssetStore.ReleaseUnused();
    }

    static int ReleaseUnreferenced()
    {
        // The matches are copied to an array first because CloseSingle removes them from the
        // dictionary, and the array's length is the result.
        var unreferenced = m_dicSingleBundleCache.Where(static e => e.Value.refCount <= 0 && e.Value.IsReferenceCounted).ToArray();
        foreach (var (name, entry) in unreferenced) CloseSingle(name, entry);
        return unreferenced.Length;
    }

    static void CloseSingle(string name, BundleLoadedCache entry)
    {
        m_dicSingleBundleCache.Remove(name);
        if (entry.cachedAssetBundle == null) return;
        entry.cachedAssetBundle.Close(true);
        // From here on the pool may hand the entry to another bundle, so nobody may keep a
        // reference to it.
        cachePool.Store(entry);
    }

    /// <summary>Returns a clip of a loaded animation bundle, or null. A missing clip is only searched for once.</summary>
    public static Clip? GetAnimClip(string animPath, string animName)
    {
        // Nothing is recorded when the bundle is not loaded, so the same call can succeed after
        // loading.
        if (!m_dicSingleBundleCache.TryGetValue(animPath, out var entry) || entry.AnimDic is not { } clips) return null;
        if (clips.TryGetValue(animName, out var clip)) return clip;
        if (entry.cachedAssetBundle != null) clip = entry.cachedAssetBundle.Read<Clip>(animName);
        if (clip != null) clip.Name = animName;
        return clips[animName] = clip;
    }

    /// <summary>
    /// Returns false if the resource is not cached. With ForFirstUse, Answer gives up the preload
    /// when it next serves the resource.
    /// </summary>
    public static bool SetResourcePreLoadMeta(string resourceKey, LifeTimeType preLoadLifeType)
    {
        if (!m_dicSingleBundleCache.TryGetValue(resourceKey, out var entry)) return false;
        entry.preLoadTimeType = preLoadLifeType;
        return true;
    }

    /// <summary>Opens a scene's bundle and passes it to the callback, which then owns it.</summary>
    public static IEnumerator LoadSceneBundle(string sceneName, LoadSceneFinish delFinish)
    {
        var opening = Bundle.OpenAsync(FileOf(PathSceneData, sceneName));
        yield return opening;
        // A failed load passes null for the name as well, so the callback cannot tell from its
        // arguments which scene failed.
        if (opening.Bundle != null) delFinish(sceneName, opening.Bundle);
        else delFinish(null, null);
    }
}

/*
 * Accepts requests for single assets and answers them through callbacks. A cached asset is usually
 * answered at once, before the Load method returns; anything else is put in a queue.
 * BundleQueueLoadTick starts a task for each queued request, and LoadOneBundleFromQueue waits for
 * a running load of the same name, uses the cache or opens the bundle, and leaves the rest to
 * ProcessLoad. Requests come from a pool and go back to it after their callback or when they are
 * dropped, so they must not be kept.
 */
using System.Collections;
using Engine;

public static partial class BundleManager
{
    /// <summary>Called when a request is complete. The asset is null if it could not be loaded.</summary>
    public delegate void LoadSingleFinish(string modelName, EngineObject? resObj, object? param1, object? param2, object? param3);
    public delegate void LoadSceneFinish(string? sceneName, Bundle? SceneBundle);

    public class ModelLoadData : IResetable
    {
        public enum LoadType { NONE = 0, MODEL = 1, EFFECT = 2, ANIMATION = 3, CUTSCENE = 4, SOUND = 5, TEXTURE = 6 }

        public string m_modelName = "";
        public LoadSingleFinish? m_delFinish;
        /// <summary>Whether the request is dropped, without calling back, if the scene changes before it is processed.</summary>
        public bool m_stopOnChgScn = true;
        public object? m_param1, m_param2, m_param3;
        public LoadType m_loadType = LoadType.MODEL;

        public void Store() => requestPool.Store(this);

        /// <summary>
        /// Clearing the callback and its parameters keeps a pooled request from holding on to
        /// objects of its last caller.
        /// </summary>
        public void Reset()
        {
            m_modelName = "";
            m_delFinish = null;
            m_param1 = m_param2 = m_param3 = null;
            m_stopOnChgScn = true;
            m_loadType = LoadType.MODEL;
        }
    }

    static readonly ObjectPoolWithReset<ModelLoadData> requestPool = new(20, 0);
    static readonly Queue<ModelLoadData> m_loadBundleQueue = new();

    public static void LoadModelInQueue(string modelName, bool stopOnChgScn, LoadSingleFinish? delFinish, object? param1 = null, object? param2 = null,
        object? param3 = null, bool isLoadLod = false)
    {
        // Unlike Ask, this also checks that the asset still exists. If the entry is cached but its
        // asset is gone, the request is queued so that the asset is read again.
        if (delFinish is not null && m_dicSingleBundleCache.TryGetValue(modelName, out var cached) && cached.ModelOrEffect != null)
            Answer(modelName, cached, delFinish, param1, param2, param3);
        else
            Enqueue(modelName, stopOnChgScn, delFinish, param1, param2, param3, ModelLoadData.LoadType.MODEL);
    }

    public static void LoadEffectInQueue(string modelName, bool stopOnChgScn, LoadSingleFinish? delFinish, object? param1 = null, object? param2 = null) =>
        Ask(modelName, stopOnChgScn, delFinish, param1, param2, null, ModelLoadData.LoadType.EFFECT);

    public static void LoadAnimationInQueue(string modelName, bool stopOnChgScn, LoadSingleFinish? delFinish, object? param1 = null, object? param2 = null) =>
        Ask(modelName, stopOnChgScn, delFinish, param1, param2, null, ModelLoadData.LoadType.ANIMATION);

    public static void LoadCutsceneInQueue(string modelName, bool stopOnChgScn, LoadSingleFinish? delFinish, object? param1 = null, object? param2 = null,
        object? param3 = null) => Ask(modelName, stopOnChgScn, delFinish, param1, param2, param3, ModelLoadData.LoadType.CUTSCENE);

    public static void LoadSoundInQueue(string soundPath, bool stopOnChgScn, LoadSingleFinish? delFinish, object? param1 = null, object? param2 = null,
        object? param3 = null) => Ask(soundPath, stopOnChgScn, delFinish, param1, param2, param3, ModelLoadData.LoadType.SOUND);

    public static void LoadTextureInQueue(string texturePath, bool stopOnChgScn, LoadSingleFinish? delFinish, object? param1 = null, object? param2 = null,
        object? param3 = null) => Ask(texturePath, stopOnChgScn, delFinish, param1, param2, param3, ModelLoadData.LoadType.TEXTURE);

    public static void UpateTick(Component? bundleLoader) => BundleQueueLoadTick(bundleLoader);

    /// <summary>Starts all queued requests, in order.</summary>
    public static void BundleQueueLoadTick(Component? bundleLoader)
    {
        // Without a loader the requests stay in the queue for a later tick. With one, they start
        // in order but may finish in a different order, because each runs as its own task.
        if (bundleLoader == null) return;
        while (m_loadBundleQueue.TryDequeue(out var request)) bundleLoader.StartTask(LoadOneBundleFromQueue(request));
    }

    /// <summary>Drops the queued requests that belong to the scene that is ending.</summary>
    public static void CleanBundleLoadQueue()
    {
        // The count is taken once because kept requests go back to the end of the same queue. If A
        // is dropped and B and C are kept, three steps leave B, C in their old order. Requests
        // that have already started are not affected.
        for (var left = m_loadBundleQueue.Count; left > 0; left--)
        {
            var request = m_loadBundleQueue.Dequeue();
            if (request.m_stopOnChgScn) requestPool.Store(request);
            else m_loadBundleQueue.Enqueue(request);
        }
    }

    /// <summary>
    /// Decides between answering at once and queueing. A request without a callback only serves to
    /// fill the cache, so nothing is done if the entry exists. The asset passed on may be null, as
    /// it is for animations.
    /// </summary>
    static void Ask(string name, bool stopOnChgScn, LoadSingleFinish? delFinish, object? p1, object? p2, object? p3, ModelLoadData.LoadType type)
    {
        if (!m_dicSingleBundleCache.TryGetValue(name, out var cached)) Enqueue(name, stopOnChgScn, delFinish, p1, p2, p3, type);
        else if (delFinish is not null) Answer(name, cached, delFinish, p1, p2, p3);
    }

    static void Enqueue(string name, bool stopOnChgScn, LoadSingleFinish? delFinish, object? p1, object? p2, object? p3, ModelLoadData.LoadType type)
    {
        var request = requestPool.New();
        (request.m_modelName, request.m_stopOnChgScn, request.m_delFinish, request.m_loadType) = (name, stopOnChgScn, delFinish, type);
        (request.m_param1, request.m_param2, request.m_param3) = (p1, p2, p3);
        m_loadBundleQueue.Enqueue(request);
    }

    static void Answer(string name, BundleLoadedCache cached, LoadSingleFinish delFinish, object? p1, object? p2, object? p3)
    {
        if (cached.preLoadTimeType != LifeTimeType.ForFirstUse)
        {
            Call(delFinish, name, cached.ModelOrEffect, p1, p2, p3);
            return;
        }
        // Releasing the preload may remove the last reference, so hold another one during the callback.
        cached.refCount++;
        BundlePreLoadManager.Instance.ReleasePreLoadAssetForFirstUse(name);
        Call(delFinish, name, cached.ModelOrEffect, p1, p2, p3);
        // Gives back the temporary reference. If it was the last one, the bundle may close here,
        // so a callback that keeps the asset must have called IncreaseBundleAssetsRef itself.
        DecreaseBundleAssetsRef(name);
    }

    static void Call(LoadSingleFinish? delFinish, string name, EngineObject? asset, object? p1, object? p2, object? p3)
    {
        // An asset that compares equal to null is passed as a plain null. Exceptions are logged
        // and not passed on, because the callers still have to return the request to the pool or
        // release a reference afterwards.
        try { delFinish?.Invoke(name, asset != null ? asset : null, p1, p2, p3); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// <summary>Processes one request. If it is null, only the shaders shared by all models and effects are loaded.</summary>
    public static IEnumerator LoadOneBundleFromQueue(ModelLoadData? curData)
    {
        // Comes before everything else, so that the shared shaders are dealt with before a model
        // or effect that uses them is read.
        yield return CommonShadersLoaded();
        if (curData is null) yield break;
        var name = curData.m_modelName;
        while (m_dicSingleBundleRef.Contains(name)) yield return Wait.Frame;

        // Has to follow the wait above, because the load that just ended may have cached the
        // entry.
        if (m_dicSingleBundleCache.TryGetValue(name, out var cached))
        {
            // Only a model is read again when its asset is gone. For other types the callback gets
            // null.
            var assetGone = curData.m_loadType == ModelLoadData.LoadType.MODEL && cached.ModelOrEffect == null;
            if (curData.m_delFinish is not null && !assetGone)
            {
                Call(curData.m_delFinish, name, cached.ModelOrEffect, curData.m_param1, curData.m_param2, curData.m_param3);
                requestPool.Store(curData);
                yield break;
            }
            // Keeps the count above zero while the asset is read again, so that a release in the
            // meantime does not close the bundle. ProcessLoad lowers it after the read.
            cached.refCount++;
            GameManager.gameManager.StartTask(ProcessLoad(cached.cachedAssetBundle, curData, cached));
            yield break;
        }
        // Must happen before the next yield. Otherwise a second request for this name could pass
        // the checks and open the same bundle again.
        m_dicSingleBundleRef.Add(name);
        var opening = Bundle.OpenAsync(PathOf(curData));
        yield return opening;
        // Also runs when the bundle could not be opened: ProcessLoad then removes the name, logs
        // the error and calls back with null.
        GameManager.gameManager.StartTask(ProcessLoad(opening.Bundle, curData, null));
    }

    static string PathOf(ModelLoadData request)
    {
        var folder = request.m_loadType switch
        {
            ModelLoadData.LoadType.MODEL => PathModelPrefab,
            ModelLoadData.LoadType.EFFECT => PathEffectPrefab,
            ModelLoadData.LoadType.ANIMATION => PathAnimationAsset,
            ModelLoadData.LoadType.CUTSCENE => PathCutscenePrefab,
            ModelLoadData.LoadType.SOUND => "",
            ModelLoadData.LoadType.TEXTURE => PathTextureData,
            _ => null,
        };
        // Null stands for a type without a folder, such as NONE, and leads to the error below.
        if (folder is not null) return FileOf(folder, request.m_modelName);
        DebugLogger.LogError("load un define single bundle");
        return "";
    }
}

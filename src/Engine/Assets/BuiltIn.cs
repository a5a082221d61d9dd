namespace Engine;

/// <summary>The assets that ship with the game, by path without extension, such as "Templates/Root".</summary>
public static class BuiltIn
{
    public const string BundleId = "builtin";

    static Bundle? store;
    static string missing = "";

    /// <summary>Returns null if the asset is missing or has another type.</summary>
    public static EngineObject? Load(string path, Type? type = null) => Store is var s && s != null ? s.Read(path, type ?? typeof(EngineObject)) : null;

    public static T? Load<T>(string path) where T : EngineObject => Load(path, typeof(T)) as T;

    /// <summary>Frees an asset so that the next load reads it again. Templates are only removed from the cache, because objects may still use them.</summary>
    public static void Release(EngineObject? asset)
    {
        if (asset == null || store == null) return;
        store.Forget(asset);
        if (asset is not (Template or SceneObject or Component)) EngineObject.DestroyNow(asset);
    }

    internal static Bundle? Store
    {
        get
        {
            if (store != null) return store;
            var path = $"{Folders.StreamingAssets}/{BundleId}{BundleFormat.Extension}";
            store = Bundle.Open(path);
            if (store == null && missing != path) Log.Warning($"Cannot find the built-in assets at {missing = path}.");
            return store;
        }
    }
}

namespace Engine;

/// <summary>Keeps track of all loaded assets.</summary>
public static class AssetStore
{
    static readonly List<(WeakReference<EngineObject> Asset, long Bytes)> all = [];

    /// <summary>Gets or sets the folder whose bundles override the packaged ones. Empty for none.</summary>
    public static string PatchFolder { get; set; } = "";

    /// <summary>Called with the path of a damaged file in the patch folder. The packaged file is used instead.</summary>
    public static Action<string>? PatchDamaged { get; set; }

    /// <summary>Frees the assets that are no longer referenced. The returned operation can be awaited.</summary>
    public static Operation ReleaseUnused() => new UnusedRelease();

    /// <summary>Removes all assets from the caches of the open bundles. Existing references stay valid, but later reads create new assets.</summary>
    public static void ClearCache() => Bundle.ClearCaches();

    /// <summary>Returns the loaded assets of a type with their sizes in bytes.</summary>
    public static IEnumerable<(EngineObject Asset, long Bytes)> All(Type type)
    {
        (WeakReference<EngineObject> Asset, long Bytes)[] now;
        lock (all) now = [.. all];
        foreach (var (reference, bytes) in now)
            if (reference.TryGetTarget(out var asset) && asset != null && type.IsInstanceOfType(asset)) yield return (asset, bytes);
    }

    /// <summary>Reports a damaged file in the patch folder, and returns the packaged file that replaces it. Returns null for files elsewhere.</summary>
    internal static string? PackagedVersionOf(string damaged)
    {
        if (PatchFolder.Length == 0 || !damaged.StartsWith(PatchFolder + "/", StringComparison.Ordinal)) return null;
        PatchDamaged?.Invoke(damaged);
        return Folders.StreamingAssets + damaged[PatchFolder.Length..];
    }

    internal static void Register(EngineObject asset, long bytes)
    {
        lock (all) all.Add((new WeakReference<EngineObject>(asset), bytes));
    }

    /// <summary>Finds an asset by reference: "bundle:asset", ":asset" for the same bundle, or "builtin:path".</summary>
    internal static EngineObject? Find(string reference, Type type, Bundle? from)
    {
        var cut = reference.LastIndexOf(':');
        if (cut < 0) return null;
        string id = reference[..cut], name = reference[(cut + 1)..];
        var bundle = id.Length == 0 ? from : id == BuiltIn.BundleId ? BuiltIn.Store : Bundle.Find(id);
        if (bundle == null && from != null) bundle = from.OpenNamed(id);
        return bundle != null ? bundle.Read(name, type) : null;
    }

    internal static void Clear()
    {
        Bundle.CloseAll();
        AssetRead.Clear();
        PatchFolder = "";
        PatchDamaged = null;
        lock (all) all.Clear();
    }

    sealed class UnusedRelease : Operation
    {
        bool done;
        protected override bool WorkDone => done;

        protected internal override void Advance()
        {
            if (done) return;
            done = true;
            var held = Bundle.ClearCaches();
            GC.Collect();
            Bundle.RestoreCaches(held);
            lock (all) all.RemoveAll(static a => !a.Asset.TryGetTarget(out var asset) || asset == null);
        }
    }
}

namespace Engine;

/// <summary>All assets that were read, wherever from.</summary>
public static class AssetStore
{
    static readonly List<(WeakReference<EngineObject> Asset, long Bytes)> all = [];

    /// <summary>Bundles in this folder win over the packaged ones; empty for none.</summary>
    public static string PatchFolder { get; set; } = "";

    /// <summary>Hears of a damaged file in that folder. The packaged one serves in its place.</summary>
    public static Action<string>? PatchDamaged { get; set; }

    /// <summary>Frees what nothing refers to any more. Can be waited for.</summary>
    public static Operation ReleaseUnused() => new UnusedRelease();

    /// <summary>Forgets every asset of the built-in store and of open bundles; holders keep theirs, later readings make new ones.</summary>
    public static void ClearCache() => Bundle.LetGo();

    /// <summary>Living assets of a type with their sizes.</summary>
    public static IEnumerable<(EngineObject Asset, long Bytes)> All(Type type)
    {
        (WeakReference<EngineObject> Asset, long Bytes)[] now;
        lock (all) now = [.. all];
        foreach (var (reference, bytes) in now)
            if (reference.TryGetTarget(out var asset) && asset != null && type.IsInstanceOfType(asset)) yield return (asset, bytes);
    }

    /// <summary>The packaged file that a damaged one of a patch stands for; none for other files.</summary>
    internal static string? InPlaceOf(string damaged)
    {
        if (PatchFolder.Length == 0 || !damaged.StartsWith(PatchFolder + "/", StringComparison.Ordinal)) return null;
        PatchDamaged?.Invoke(damaged);
        return Folders.StreamingAssets + damaged[PatchFolder.Length..];
    }

    internal static void Register(EngineObject asset, long bytes)
    {
        lock (all) all.Add((new WeakReference<EngineObject>(asset), bytes));
    }

    /// <summary>"bundle:asset", ":asset" in the same bundle, "builtin:path".</summary>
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
            var held = Bundle.LetGo();
            GC.Collect();
            Bundle.TakeBack(held);
            lock (all) all.RemoveAll(static a => !a.Asset.TryGetTarget(out var asset) || asset == null);
        }
    }
}

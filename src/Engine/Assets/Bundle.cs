using System.Buffers;

namespace Engine;

/// <summary>
/// A file of packed assets. Opening a bundle only reads its directory, and returns null on failure. Each asset is created on first use and then
/// shared. Text assets can be read on any thread. A bundle is named after its path in the packaged folder, such as "ui/shared/font", even if the file
/// is somewhere else.
/// </summary>
public sealed class Bundle : EngineObject, IAssetLinks
{
    static readonly List<Bundle> open = [];

    readonly IBundleBytes file;
    readonly string path;
    readonly BundleDirectory directory;
    readonly Dictionary<string, List<BundleEntry>> byName = new(StringComparer.Ordinal);
    readonly Dictionary<BundleEntry, EngineObject> made = [];
    readonly HashSet<BundleEntry> beingMade = [];
    bool unasked;

    Bundle(IBundleBytes file, string path)
    {
        this.file = file;
        this.path = path;
        directory = BundleFormat.ReadDirectory(file);
        Name = directory.Id;
        foreach (var entry in directory.Entries)
        {
            if (!byName.TryGetValue(entry.Name, out var same)) byName[entry.Name] = same = [];
            same.Add(entry);
        }
        lock (open) open.Add(this);
    }

    public static int OpenCount
    {
        get
        {
            lock (open) return open.Count;
        }
    }

    /// <summary>Gets the names of all assets in packing order. Assets of different types can share a name.</summary>
    public IEnumerable<string> Names => directory.Entries.Select(static e => e.Name);

    public static Bundle? Open(string path)
    {
        lock (open)
        {
            // The bundle may already be open because another bundle refers to it.
            if (open.Find(b => b.unasked && b.path == path) is var early && early != null)
            {
                early.unasked = false;
                return early;
            }
        }
        return OpenFrom(path, () => new BundleInFile(path));
    }

    public static Bundle? Open(byte[] data) => OpenFrom("a bundle in memory", () => new BundleInMemory(data));
    public static BundleOpen OpenAsync(string path) => new(path);
    public static BundleOpen OpenAsync(byte[] data) => new(data);

    public bool Contains(string name) => byName.ContainsKey(name);

    public T? Read<T>(string name) where T : EngineObject => Read(name, typeof(T)) as T;

    /// <summary>
    /// Reads the asset with exactly this name whose type is the given one or derived from it. Returns null if there is none or it is damaged.
    /// </summary>
    public EngineObject? Read(string name, Type type)
    {
        if (Entry(name, type) is not { } entry) return null;
        lock (made) return ReadEntry(entry);
    }

    /// <summary>Queues an asset for loading. Higher priorities are loaded first.</summary>
    public AssetRead ReadAsync(string name, Type type, int priority = 0) => new(this, name, type, priority);

    /// <summary>Reads all assets of a type, in packing order.</summary>
    public T[] ReadAll<T>() where T : EngineObject
    {
        var all = new List<T>();
        lock (made)
            foreach (var entry in directory.Entries)
                if (Fits(entry, typeof(T)) && ReadEntry(entry) is T asset) all.Add(asset);
        return [.. all];
    }

    /// <summary>Closes the bundle. Its loaded assets stay usable unless they are destroyed too.</summary>
    public void Close(bool destroyAssets)
    {
        if (Destroyed) return;
        if (destroyAssets)
            foreach (var asset in made.Values.ToArray()) DestroyNow(asset);
        DestroyNow(this);
    }

    /// <summary>
    /// Finds an open bundle by name. The last segments of the name are enough, such as "font" for "ui/shared/font". If several match, returns the one
    /// opened last.
    /// </summary>
    public static Bundle? Find(string name)
    {
        lock (open)
        {
            for (var i = open.Count - 1; i >= 0; i--)
            {
                if (EndsWith(open[i].directory.Id, name, StringComparison.OrdinalIgnoreCase)) return open[i];
            }
        }
        return null;
    }

    /// <summary>Opens a bundle that assets of this one refer to, if the game has not opened it yet.</summary>
    internal Bundle? OpenNamed(string name)
    {
        if (Array.Find(directory.References, r => EndsWith(r, name, StringComparison.OrdinalIgnoreCase)) is not { } full) return null;
        foreach (var folder in new[] { AssetStore.PatchFolder, Folders.StreamingAssets })
        {
            if (folder.Length == 0) continue;
            var found = Open($"{folder}/{full}{BundleFormat.Extension}");
            if (found == null) continue;
            found.unasked = true;
            return found;
        }
        return null;
    }

    EngineObject? IAssetLinks.Find(string reference, Type type) => AssetStore.Find(reference, type, this);

    /// <summary>Finds a scene by name in all open bundles.</summary>
    internal static PackedScene? FindScene(string name)
    {
        lock (open)
        {
            for (var i = open.Count - 1; i >= 0; i--)
            {
                var bundle = open[i];
                if (bundle.directory.Entries.FirstOrDefault(e => e.Kind == SceneTemplate.Kind && EndsWith(e.Name, name, StringComparison.Ordinal)) is not { } entry) continue;
                return new PackedScene(bundle, entry.Name);
            }
        }
        return null;
    }

    /// <summary>Returns whether a path ends with the given whole segments. "a/font" ends with "font", but "bigfont" does not.</summary>
    static bool EndsWith(string path, string end, StringComparison comparison) =>
        path.EndsWith(end, comparison) && (path.Length == end.Length || path[path.Length - end.Length - 1] == '/');

    /// <summary>Reads assets from the given index until the given number of bytes has been read. Returns the index to continue from.</summary>
    internal int ReadSome(int from, int bytes)
    {
        lock (made)
            for (; from < directory.Entries.Length && bytes > 0; from++)
            {
                var entry = directory.Entries[from];
                if (entry.Kind != SceneTemplate.Kind && AssetKinds.Find(entry.Kind) is not null) ReadEntry(entry);
                bytes -= entry.Length;
            }
        return from;
    }

    internal int Count => directory.Entries.Length;

    internal int LengthOf(string name, Type type) => Entry(name, type)?.Length ?? 0;

    internal static void CloseAll()
    {
        while (open.Count > 0) open[^1].Close(true);
    }

    internal void Forget(EngineObject asset)
    {
        lock (made)
            if (made.FirstOrDefault(p => ReferenceEquals(p.Value, asset)).Key is { } entry) made.Remove(entry);
    }

    /// <summary>
    /// Removes all assets from the caches so that only those referenced elsewhere survive the next garbage collection. <see cref="RestoreCaches"/>
    /// restores the survivors.
    /// </summary>
    internal static List<(Bundle, BundleEntry, WeakReference<EngineObject>)> ClearCaches()
    {
        var held = new List<(Bundle, BundleEntry, WeakReference<EngineObject>)>();
        lock (open)
        {
            foreach (var bundle in open)
            {
                lock (bundle.made)
                {
                    foreach (var (entry, asset) in bundle.made) held.Add((bundle, entry, new WeakReference<EngineObject>(asset)));
                    bundle.made.Clear();
                }
            }
        }
        return held;
    }

    internal static void RestoreCaches(List<(Bundle, BundleEntry, WeakReference<EngineObject>)> held)
    {
        foreach (var (bundle, entry, reference) in held)
            if (reference.TryGetTarget(out var asset)) bundle.made.TryAdd(entry, asset);
    }

    private protected override void Released()
    {
        lock (open) open.Remove(this);
        file.Dispose();
    }

    static Bundle? OpenFrom(string path, Func<IBundleBytes> source)
    {
        IBundleBytes? file = null;
        try
        {
            file = source();
            return new Bundle(file, path);
        }
        catch (Exception e)
        {
            file?.Dispose();
            // A missing file is not an error here, because callers try several folders.
            if (e is FileNotFoundException or DirectoryNotFoundException) return null;
            // Decoding damaged data can throw any type of exception.
            Log.Error($"Cannot open {path}: {e.Message}.");
            return AssetStore.PackagedVersionOf(path) is { } packaged ? Open(packaged) : null;
        }
    }

    /// <summary>Reads an asset's bytes. If they are damaged in a patch, uses the packaged bundle instead.</summary>
    IMemoryOwner<byte> BytesOf(BundleEntry entry)
    {
        try
        {
            return BundleFormat.ReadAsset(file, entry);
        }
        catch (Exception e) when (AssetStore.PackagedVersionOf(path) is { } packaged && File.Exists(packaged))
        {
            Log.Error($"Cannot read the {entry.Kind} {entry.Name} in {path}, so the packaged one is used: {e.Message}.");
            using var spare = new BundleInFile(packaged);
            return BundleFormat.ReadAsset(spare, BundleFormat.ReadDirectory(spare).Entries.First(e => (e.Name, e.Kind) == (entry.Name, entry.Kind)));
        }
    }

    BundleEntry? Entry(string name, Type type)
    {
        if (Destroyed)
        {
            Log.Error($"Cannot read {name}: {path} is closed.");
            return null;
        }
        return byName.TryGetValue(name, out var same) ? same.Find(e => Fits(e, type)) : null;
    }

    static bool Fits(BundleEntry entry, Type type) => AssetKinds.Find(entry.Kind) is { } reader && type.IsAssignableFrom(reader.Type);

    EngineObject? ReadEntry(BundleEntry entry)
    {
        if (made.TryGetValue(entry, out var known) && known != null) return known;
        if (!beingMade.Add(entry))
        {
            Log.Error($"{path}: {entry.Name} refers to itself.");
            return null;
        }
        try
        {
            using var bytes = BytesOf(entry);
            var asset = AssetKinds.Find(entry.Kind)!.Read(new AssetData(entry.Name, path, bytes.Memory, this));
            if (asset == null) return null;
            if (asset.Name.Length == 0) asset.Name = entry.Name;
            made[entry] = asset;
            AssetStore.Register(asset, entry.Length);
            return asset;
        }
        catch (Exception e)
        {
            // A damaged asset can throw any type of exception. The other assets stay usable.
            Log.Error($"Cannot read the {entry.Kind} {entry.Name} in {path}: {e.Message}.");
            return null;
        }
        finally
        {
            beingMade.Remove(entry);
        }
    }
}

using System.Buffers;

namespace Engine;

/// <summary>
/// A file of packed assets. Opening reads its directory only and fails with none. An asset is made at its first reading and shared
/// by all later ones. Texts may be read from any thread. Its name is its place below the packaged folder ("ui/shared/font"),
/// wherever the file lies now.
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

    /// <summary>All names in the order of packing; a name can stand for several assets of different type.</summary>
    public IEnumerable<string> Names => directory.Entries.Select(static e => e.Name);

    public static Bundle? Open(string path)
    {
        lock (open)
        {
            // An asset of another bundle may have needed it before anybody asked.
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

    /// <summary>None when there is no asset of that exact name and type.</summary>
    public EngineObject? Read(string name, Type type)
    {
        if (Entry(name, type) is not { } entry) return null;
        lock (made) return ReadEntry(entry);
    }

    /// <summary>Higher priority is served first.</summary>
    public AssetRead ReadAsync(string name, Type type, int priority = 0) => new(this, name, type, priority);

    /// <summary>In the order of packing.</summary>
    public T[] ReadAll<T>() where T : EngineObject
    {
        var all = new List<T>();
        lock (made)
            foreach (var entry in directory.Entries)
                if (Fits(entry, typeof(T)) && ReadEntry(entry) is T asset) all.Add(asset);
        return [.. all];
    }

    /// <summary>Assets that were read stay, or become none for every holder at once.</summary>
    public void Close(bool destroyAssets)
    {
        if (Destroyed) return;
        if (destroyAssets)
            foreach (var asset in made.Values.ToArray()) DestroyNow(asset);
        DestroyNow(this);
    }

    /// <summary>The open bundle of that name; the end of it will do: "font" for "ui/shared/font". The last opened wins.</summary>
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

    /// <summary>Opens a bundle that this one's assets name, where the client has not done so yet.</summary>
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

    /// <summary>The scene of that name among all open bundles.</summary>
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

    /// <summary>Whole segments only: "a/font" ends with "font", "bigfont" does not.</summary>
    static bool EndsWith(string path, string end, StringComparison comparison) =>
        path.EndsWith(end, comparison) && (path.Length == end.Length || path[path.Length - end.Length - 1] == '/');

    /// <summary>Reads the assets from a place on until some amount of data has been read. Returns the place to go on from.</summary>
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

    /// <summary>Lets go of all assets, so that only those stay that somebody else holds; <see cref="TakeBack"/> follows.</summary>
    internal static List<(Bundle, BundleEntry, WeakReference<EngineObject>)> LetGo()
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

    internal static void TakeBack(List<(Bundle, BundleEntry, WeakReference<EngineObject>)> held)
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
            // A missing file is an ordinary answer: callers try one folder after the other and report themselves.
            if (e is FileNotFoundException or DirectoryNotFoundException) return null;
            // Damage can look like anything to whoever decodes it.
            Log.Error($"{path} can't be opened: {e.Message}.");
            return AssetStore.InPlaceOf(path) is { } packaged ? Open(packaged) : null;
        }
    }

    /// <summary>What is damaged in a patch comes from the packaged bundle.</summary>
    IMemoryOwner<byte> BytesOf(BundleEntry entry)
    {
        try
        {
            return BundleFormat.ReadAsset(file, entry);
        }
        catch (Exception e) when (AssetStore.InPlaceOf(path) is { } packaged && File.Exists(packaged))
        {
            Log.Error($"{path}: {entry.Kind} {entry.Name} is damaged: {e.Message}.");
            using var spare = new BundleInFile(packaged);
            return BundleFormat.ReadAsset(spare, BundleFormat.ReadDirectory(spare).Entries.First(e => (e.Name, e.Kind) == (entry.Name, entry.Kind)));
        }
    }

    BundleEntry? Entry(string name, Type type)
    {
        if (Destroyed)
        {
            Log.Error($"{path} is closed: {name} can't be read.");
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
            // Whatever a damaged asset throws, only this asset is lost.
            Log.Error($"{path}: {entry.Kind} {entry.Name} can't be read: {e.Message}.");
            return null;
        }
        finally
        {
            beingMade.Remove(entry);
        }
    }
}

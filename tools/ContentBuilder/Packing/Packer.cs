using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Packs the content folder into the files that the client opens. Only changed files are imported and written, and files without a source are
/// deleted.
/// </summary>
public sealed class Packer(string content, string target, string cacheFolder)
{
    const string ServerFolder = "Server/";
    /// <summary>
    /// The maximum number of steps that need a lot of memory, and of all other steps, that run at the same time. These limits keep the memory use
    /// below the heap limit in the project file.
    /// </summary>
    const int LargeAtOnce = 2, SmallAtOnce = 8;

    /// <summary>
    /// A source file, with its import result. The result is null for files that are packed unchanged. These are read again when they are written.
    /// </summary>
    sealed record Source(string Path, Destination To, Imported? Imported, Func<byte[]> Read);

    readonly ImportCache cache = new(System.IO.Path.Combine(cacheFolder, "import"));
    readonly ConcurrentQueue<string> faults = new();
    readonly Dictionary<string, string> written = [];
    int changed;

    /// <summary>The producers to run. Tests can use fewer.</summary>
    public IReadOnlyList<IContentProducer> Producers { get; init; } = Importers.Producers;

    /// <summary>Called with the number of finished steps and the total number of steps. Can be called on any thread.</summary>
    public Action<int, int>? Progress { get; init; }

    /// <summary>
    /// Packs everything. Files without errors are packed even if others have errors. Then a single <see cref="ContentException"/> is thrown, with one
    /// line for each error.
    /// </summary>
    /// <returns>The number of files written, and the total number of files.</returns>
    public (int Changed, int All) Pack()
    {
        var before = ReadState();
        var sources = ImportAll();
        var references = new SortedDictionary<string, SortedSet<string>>(StringComparer.Ordinal);
        var bundles = sources.Where(static s => s.Imported is not null).GroupBy(static s => s.To.Bundle).OrderBy(static g => g.Key, StringComparer.Ordinal).ToArray();
        var ids = bundles.Select(static b => b.Key).ToArray();
        foreach (var bundle in bundles)
        {
            var parts = bundle.OrderBy(static s => s.Path, StringComparer.Ordinal).Select(static s => (s.Path, Imported: s.Imported!)).ToArray();
            // Sources can refer to a bundle by the end of its name. Strings that match no bundle are not references.
            references[bundle.Key] = new SortedSet<string>(parts.SelectMany(static p => p.Imported.References)
                .Select(n => ids.FirstOrDefault(k => k == n || k.EndsWith("/" + n, StringComparison.OrdinalIgnoreCase))).OfType<string>().Where(n => n != bundle.Key), StringComparer.Ordinal);
            WriteBundle(bundle.Key, parts, references[bundle.Key], before);
        }
        foreach (var source in sources)
            if (source.To.PlainFile is { } plain) WriteFile(plain, source.Read(), before);
        WriteServerFiles(sources, before);
        WriteManifest(references, before);
        WriteFile($"{ScriptBundles.Folder}/{ScriptBundles.ListName}", Encoding.UTF8.GetBytes(ScriptBundles.List(content)), before);
        WriteFileList(before);
        DeleteOthers();
        // Several tests can check the same packed content at the same time, so do not write anything if nothing has changed.
        if (changed > 0 || written.Count != before.Count) WriteState();
        cache.DeleteUnused();
        if (!faults.IsEmpty) throw new ContentException(string.Join('\n', faults.Order(StringComparer.Ordinal)));
        return (changed, written.Count);
    }

    /// <summary>Runs all producers and imports all files, several at a time. Results are cached on disk to save memory.</summary>
    List<Source> ImportAll()
    {
        var found = new ConcurrentBag<Source>();
        var works = Producers.ToLookup(static p => p.IsLarge, p => (Action)(() => { foreach (var file in Produce(p).Assets) Add(file.Name, file.Hash, () => file.Read().Unpack()); }));
        Action[] large = [.. works[true]], small = [.. works[false], .. Files().Select(f => (Action)(() => Add(f, SHA256.HashData(Read(f)), () => Read(f))))];
        var done = 0;
        Parallel.Invoke(() => Run(large, LargeAtOnce), () => Run(small, Math.Min(Environment.ProcessorCount, SmallAtOnce)));
        return [.. found.OrderBy(static s => s.Path, StringComparer.Ordinal)];

        // Hand out one action at a time. In larger batches, short actions would have to wait for a long one.
        void Run(Action[] works, int atOnce) => Parallel.ForEach(Partitioner.Create(works, EnumerablePartitionerOptions.NoBuffering), new ParallelOptions { MaxDegreeOfParallelism = atOnce }, work =>
        {
            Guarded(work);
            Progress?.Invoke(Interlocked.Increment(ref done), large.Length + small.Length);
        });

        byte[] Read(string file) => File.ReadAllBytes(System.IO.Path.Combine(content, file));

        void Add(string path, byte[] hash, Func<byte[]> read) => Guarded(() =>
        {
            var to = Destination.Of(path);
            if (to.PlainFile is not null) found.Add(new Source(path, to, null, read));
            // Files without an importer, such as the buffers of a model, are only read by the importers of other files.
            else if (Importers.For(path) is { } importer) found.Add(new Source(path, to, Import(path, to, importer, hash, read), read));
        });
    }

    IEnumerable<string> Files()
    {
        var taken = Producers.Select(static p => p.Folders[0] + "/").Distinct().ToArray();
        return !Directory.Exists(content) ? [] : Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories)
            .Select(f => System.IO.Path.GetRelativePath(content, f).Replace('\\', '/'))
            // Skip hidden files, documentation, and drafts, whose names start with an underscore.
            .Where(f => !f.Split('/').Any(static s => s[0] is '.' or '_') && !f.EndsWith(".md", StringComparison.Ordinal) && !taken.Any(t => f.StartsWith(t, StringComparison.Ordinal)));
    }

    Imported Produce(IContentProducer producer)
    {
        var inputs = producer.Folders.Select(f => System.IO.Path.Combine(content, f)).Where(Directory.Exists)
            .SelectMany(static f => Directory.EnumerateFiles(f, "*", SearchOption.AllDirectories)).Order(StringComparer.Ordinal);
        var key = ImportCache.Key(producer.Name, producer.Version, inputs.SelectMany(f => new[] { Encoding.UTF8.GetBytes(System.IO.Path.GetRelativePath(content, f) + "|"), SHA256.HashData(File.ReadAllBytes(f)) }));
        if (cache.Find(key, content) is { } known) return known;
        var all = new SourceAsset(producer.Folders[0], content, "", []);
        foreach (var (path, bytes) in producer.Produce(content)) all.Add("file", bytes, path);
        return cache.Keep(key, all);
    }

    Imported Import(string path, Destination to, IAssetImporter importer, byte[] hash, Func<byte[]> read)
    {
        var key = ImportCache.Key(path, importer.Version, [hash]);
        var folder = System.IO.Path.GetDirectoryName(System.IO.Path.Combine(content, path))!;
        if (cache.Find(key, folder) is { } known) return known;
        var builtIn = to.Bundle == BuiltIn.BundleId;
        var name = Importers.Stem(builtIn ? to.AssetPath! : System.IO.Path.GetFileName(path));
        var asset = new SourceAsset(path, folder, name, read());
        importer.Import(asset);
        return cache.Keep(key, asset);
    }

    void WriteBundle(string id, (string Path, Imported Imported)[] parts, SortedSet<string> references, Dictionary<string, string> before)
    {
        var owners = new Dictionary<(string, string), string>();
        var assets = new List<KeptAsset>();
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var (path, imported) in parts)
        {
            foreach (var a in imported.Assets)
            {
                if (!owners.TryAdd((a.Name, a.Kind), path))
                {
                    faults.Enqueue($"{path}: {owners[(a.Name, a.Kind)]} makes a {a.Kind} {a.Name} too, and both go into the bundle {id}");
                    continue;
                }
                assets.Add(a);
                hash.AppendData(Encoding.UTF8.GetBytes($"{a.Name}|{a.Kind}|"));
                hash.AppendData(a.Hash);
            }
        }
        foreach (var r in references) hash.AppendData(Encoding.UTF8.GetBytes(r + "|"));
        Write(id + BundleFormat.Extension, Convert.ToHexStringLower(hash.GetHashAndReset()), before, file => BundleFormat.Write(file, id, references, [.. assets.Select(static a => a.Read())]));
    }

    /// <summary>
    /// Writes the tables and maps for the local server, which follows the same rules as the client. The server cannot open bundles, so it needs
    /// separate copies. They are not part of the client's download.
    /// </summary>
    void WriteServerFiles(List<Source> sources, Dictionary<string, string> before)
    {
        foreach (var source in sources)
        {
            if (source.Path == TableProducer.Archive) WriteFile(ServerFolder + "tables.zip", source.Read(), before);
            else if (source.Path.StartsWith("Map/", StringComparison.Ordinal)) WriteFile(ServerFolder + Importers.Stem(source.Path["Map/".Length..]), source.Read(), before);
        }
    }

    /// <summary>Writes the list of window bundles and the bundles they need. Names are relative to the "ui" folder.</summary>
    void WriteManifest(SortedDictionary<string, SortedSet<string>> references, Dictionary<string, string> before)
    {
        const string folder = "ui/";
        var needs = new SortedDictionary<string, string[]>(StringComparer.Ordinal);
        foreach (var (id, names) in references)
        {
            if (!id.StartsWith(folder, StringComparison.Ordinal)) continue;
            needs[Local(id)] = [.. names.Where(static n => n.StartsWith(folder, StringComparison.Ordinal)).Select(Local)];
        }
        var manifest = PackedAsset.Pack("manifest", "manifest", JsonSerializer.SerializeToUtf8Bytes(needs));
        Write("ui/ui", Convert.ToHexStringLower(manifest.Hash), before, file => BundleFormat.Write(file, "ui/ui", [], [manifest]));

        static string Local(string id) => id[folder.Length..] + BundleFormat.Extension;
    }

    /// <summary>
    /// Writes the list of files with their hashes and sizes. The client compares it with a server's list to find the files that a patch changes.
    /// </summary>
    void WriteFileList(Dictionary<string, string> before)
    {
        const string name = "VersionData/update.info";
        var files = written.Keys.Where(static f => !f.StartsWith("VersionData/", StringComparison.Ordinal) && !f.StartsWith(ServerFolder, StringComparison.Ordinal)).Order(StringComparer.Ordinal).AsParallel().AsOrdered().Select(path =>
        {
            var bytes = File.ReadAllBytes(System.IO.Path.Combine(target, path));
            return new { path, hash = written[path][..32], md5 = Convert.ToHexStringLower(MD5.HashData(bytes)), size = bytes.LongLength };
        }).ToArray();
        WriteFile(name, JsonSerializer.SerializeToUtf8Bytes(new { FileList = files }), before);
    }

    void WriteFile(string path, byte[] bytes, Dictionary<string, string> before) =>
        Write(path, Convert.ToHexStringLower(SHA256.HashData(bytes)), before, file => file.Write(bytes));

    void Write(string path, string hash, Dictionary<string, string> before, Action<Stream> write)
    {
        if (!written.TryAdd(path, hash))
        {
            faults.Enqueue($"{path} would be written twice");
            return;
        }
        var full = System.IO.Path.Combine(target, path);
        if (before.GetValueOrDefault(path) == hash && File.Exists(full)) return;
        changed++;
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(full)!);
        // Replace the file rather than overwrite it, because a running client may have it open.
        using (var file = File.Create(full + ".new")) write(file);
        File.Move(full + ".new", full, overwrite: true);
    }

    void DeleteOthers()
    {
        foreach (var file in Directory.EnumerateFiles(target, "*", SearchOption.AllDirectories).ToArray())
            if (!written.ContainsKey(System.IO.Path.GetRelativePath(target, file).Replace('\\', '/'))) File.Delete(file);
    }

    string StateFile => System.IO.Path.Combine(cacheFolder, "packed.json");

    Dictionary<string, string> ReadState()
    {
        Directory.CreateDirectory(target);
        try
        {
            return File.Exists(StateFile) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(StateFile)) ?? [] : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    void WriteState() => SafeFile.Write(StateFile, JsonSerializer.SerializeToUtf8Bytes(written));

    T? Guarded<T>(Func<T> work) where T : class
    {
        try
        {
            return work();
        }
        catch (ContentException e)
        {
            faults.Enqueue(e.Message);
            return null;
        }
    }

    void Guarded(Action work) => Guarded<object>(() =>
    {
        work();
        return "";
    });
}

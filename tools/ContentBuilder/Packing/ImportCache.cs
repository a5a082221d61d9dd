using System.Security.Cryptography;
using System.Text;
using Engine;

namespace ContentBuilder;

/// <summary>The result of importing a source file. It is cached until the source, a file it refers to, or the importing code changes.</summary>
sealed record Imported(IReadOnlyList<KeptAsset> Assets, IReadOnlyCollection<string> References);

/// <summary>An asset in the import cache. Its data stays on disk, because all assets together would not fit into the memory of a small machine.</summary>
sealed record KeptAsset(string File, BundleEntry Entry)
{
    public string Name => Entry.Name;
    public string Kind => Entry.Kind;
    public byte[] Hash => Entry.Hash;

    public PackedAsset Read()
    {
        var packed = new byte[Entry.Packed];
        using var file = System.IO.File.OpenHandle(File);
        if (RandomAccess.Read(file, packed, Entry.Start) < packed.Length) throw new ContentException($"{File} is damaged. Delete it and try again");
        return new PackedAsset(Name, Kind, packed, Entry.Length, Hash);
    }
}

sealed class ImportCache
{
    /// <summary>The version of the cache file format.</summary>
    const string Format = "2";

    readonly string folder;

    public ImportCache(string folder)
    {
        this.folder = folder;
        Directory.CreateDirectory(folder);
    }

    public static string Key(string path, string version, IEnumerable<byte[]> hashes)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{Format}|{version}|{path}|"));
        foreach (var part in hashes) hash.AppendData(part);
        return Convert.ToHexStringLower(hash.GetHashAndReset())[..32];
    }

    /// <summary>Returns a cached result, or null if there is none or it is out of date.</summary>
    /// <param name="besides">The folder of the source file. Files that it refers to are relative to this folder.</param>
    public Imported? Find(string key, string besides)
    {
        var file = new FileInfo(Path.Combine(folder, key));
        if (!file.Exists) return null;
        if (file.LastWriteTimeUtc < DateTime.UtcNow.AddDays(-1)) file.LastWriteTimeUtc = DateTime.UtcNow;
        try
        {
            return Read(file.FullName, besides);
        }
        catch (EndOfStreamException)
        {
            return null;
        }
    }

    public Imported Keep(string key, SourceAsset source)
    {
        var file = Path.Combine(folder, key);
        // Other processes might write the same file, and this process could be stopped at any time. So write to a temporary file and rename it.
        var made = $"{file}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}";
        using (var w = new BinaryWriter(File.Create(made), Encoding.UTF8)) Write(w, source);
        File.Move(made, file, overwrite: true);
        return Read(file, besides: null)!;
    }

    static void Write(BinaryWriter w, SourceAsset source)
    {
        w.Write(source.Beside.Count);
        foreach (var (file, hash) in source.Beside)
        {
            w.Write(file);
            w.Write(hash);
        }
        w.Write(source.References.Count);
        foreach (var r in source.References) w.Write(r);
        w.Write(source.Packed.Count);
        foreach (var a in source.Packed)
        {
            w.Write(a.Name);
            w.Write(a.Kind);
            w.Write(a.Packed.Length);
            w.Write(a.Length);
            w.Write(a.Hash);
        }
        foreach (var a in source.Packed) w.Write(a.Packed);
    }

    /// <summary>
    /// Reads a cache file. Returns null if its length is wrong, for example after a power failure, or if a file that the source refers to has
    /// changed. Those files are only checked if <paramref name="besides"/> is given. Throws an <see cref="EndOfStreamException"/> if the cache file
    /// ends within its header.
    /// </summary>
    static Imported? Read(string file, string? besides)
    {
        using var r = new BinaryReader(File.OpenRead(file), Encoding.UTF8);
        for (var n = r.ReadInt32(); n > 0; n--)
        {
            var (beside, hash) = (r.ReadString(), r.ReadBytes(32));
            if (besides is null) continue;
            beside = Path.Combine(besides, beside);
            if (!File.Exists(beside) || !SHA256.HashData(File.ReadAllBytes(beside)).AsSpan().SequenceEqual(hash)) return null;
        }
        var references = new string[r.ReadInt32()];
        for (var i = 0; i < references.Length; i++) references[i] = r.ReadString();
        var entries = new BundleEntry[r.ReadInt32()];
        for (var i = 0; i < entries.Length; i++) entries[i] = new BundleEntry(r.ReadString(), r.ReadString(), 0, r.ReadInt32(), r.ReadInt32(), r.ReadBytes(32));
        var start = r.BaseStream.Position;
        var assets = new KeptAsset[entries.Length];
        for (var i = 0; i < assets.Length; start += entries[i++].Packed) assets[i] = new KeptAsset(file, entries[i] with { Start = start });
        return start == r.BaseStream.Length ? new Imported(assets, references) : null;
    }

    /// <summary>Deletes cache files that have not been used for a week.</summary>
    public void DeleteUnused()
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles())
            if (file.LastWriteTimeUtc < DateTime.UtcNow.AddDays(-7)) file.Delete();
    }
}

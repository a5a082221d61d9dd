using System.Security.Cryptography;
using System.Text;
using Engine;

namespace ContentBuilder;

/// <summary>What a source became, kept until the source, a file it names or the importing code changes.</summary>
sealed record Imported(IReadOnlyList<PackedAsset> Assets, IReadOnlyCollection<string> References);

sealed class ImportCache
{
    readonly string folder;

    public ImportCache(string folder)
    {
        this.folder = folder;
        Directory.CreateDirectory(folder);
    }

    public static string Key(string path, string version, IEnumerable<byte[]> contents)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{version}|{path}|"));
        foreach (var bytes in contents) hash.AppendData(SHA256.HashData(bytes));
        return Convert.ToHexStringLower(hash.GetHashAndReset())[..32];
    }

    /// <param name="besides">Where the source lies, and the files that it names.</param>
    public Imported? Find(string key, string besides)
    {
        var file = Path.Combine(folder, key);
        if (!File.Exists(file)) return null;
        try
        {
            using var r = new BinaryReader(new MemoryStream(File.ReadAllBytes(file)), Encoding.UTF8);
            for (var n = r.ReadInt32(); n > 0; n--)
            {
                var beside = Path.Combine(besides, r.ReadString());
                var hash = r.ReadBytes(32);
                if (!File.Exists(beside) || !SHA256.HashData(File.ReadAllBytes(beside)).AsSpan().SequenceEqual(hash)) return null;
            }
            var references = new string[r.ReadInt32()];
            for (var i = 0; i < references.Length; i++) references[i] = r.ReadString();
            var assets = new PackedAsset[r.ReadInt32()];
            for (var i = 0; i < assets.Length; i++) assets[i] = new PackedAsset(r.ReadString(), r.ReadString(), r.ReadBytes(r.ReadInt32()), r.ReadInt32(), r.ReadBytes(32));
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            return new Imported(assets, references);
        }
        catch (EndOfStreamException)
        {
            // Cut off when the last run was stopped: made anew.
            return null;
        }
    }

    public void Keep(string key, SourceAsset source)
    {
        using var memory = new MemoryStream();
        using (var w = new BinaryWriter(memory, Encoding.UTF8, leaveOpen: true))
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
                w.Write(a.Packed);
                w.Write(a.Length);
                w.Write(a.Hash);
            }
        }
        File.WriteAllBytes(Path.Combine(folder, key), memory.ToArray());
    }

    /// <summary>Forgets what no run has needed for some days.</summary>
    public void Tidy()
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles())
            if (file.LastWriteTimeUtc < DateTime.UtcNow.AddDays(-7)) file.Delete();
    }
}

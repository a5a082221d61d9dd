using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>One asset inside a bundle, as its directory lists it.</summary>
/// <param name="Name">Exact, in its original case.</param>
/// <param name="Kind">Says which type reads it; see <see cref="IPackedAsset{T}"/>.</param>
/// <param name="Start">Where its packed bytes begin in the file.</param>
/// <param name="Packed">Length in the file.</param>
/// <param name="Length">Length once unpacked.</param>
/// <param name="Hash">SHA-256 of the unpacked bytes.</param>
public sealed record BundleEntry(string Name, string Kind, long Start, int Packed, int Length, byte[] Hash);

/// <summary>What stands at the head of a bundle file.</summary>
/// <param name="Id">The bundle's place below the packaged folder, without extension: "ui/shared/font".</param>
/// <param name="References">The ids of other bundles that its assets name.</param>
/// <param name="Entries">In the order of packing.</param>
public sealed record BundleDirectory(string Id, string[] References, BundleEntry[] Entries);

/// <summary>An asset ready to be put into a bundle.</summary>
public sealed record PackedAsset(string Name, string Kind, byte[] Packed, int Length, byte[] Hash)
{
    public static PackedAsset Pack(string name, string kind, ReadOnlySpan<byte> data) =>
        new(name, kind, BundleFormat.Compress(data), data.Length, SHA256.HashData(data));

    public byte[] Unpack() => BundleFormat.Decompress(Packed, Length);
}

/// <summary>
/// The bundle file: eight bytes of mark and version, the lengths of the directory, the directory, then every asset for itself,
/// all compressed. Opening reads the directory only.
/// </summary>
public static class BundleFormat
{
    public const string Extension = ".assetbundle";

    const int Version = 1, HeadLength = 16, LongestAsset = 1 << 30;
    static readonly byte[] mark = "BNDL"u8.ToArray();

    public static void Write(Stream to, string id, IReadOnlyCollection<string> references, IReadOnlyCollection<PackedAsset> assets)
    {
        using var text = new MemoryStream();
        using (var w = new BinaryWriter(text, Encoding.UTF8, leaveOpen: true))
        {
            w.Write(id);
            w.Write(references.Count);
            foreach (var r in references) w.Write(r);
            w.Write(assets.Count);
            foreach (var a in assets)
            {
                w.Write(a.Name);
                w.Write(a.Kind);
                w.Write(a.Packed.Length);
                w.Write(a.Length);
                w.Write(a.Hash);
            }
        }
        var directory = Compress(text.ToArray());
        Span<byte> head = stackalloc byte[HeadLength];
        mark.CopyTo(head);
        BinaryPrimitives.WriteInt32LittleEndian(head[4..], Version);
        BinaryPrimitives.WriteInt32LittleEndian(head[8..], directory.Length);
        BinaryPrimitives.WriteInt32LittleEndian(head[12..], (int)text.Length);
        to.Write(head);
        to.Write(directory);
        foreach (var a in assets) to.Write(a.Packed);
    }

    /// <summary>Reads and checks a directory. Throws <see cref="InvalidDataException"/> for anything that is no sound bundle.</summary>
    internal static BundleDirectory ReadDirectory(IBundleBytes file)
    {
        var head = file.Read(0, HeadLength);
        if (!head.AsSpan(0, 4).SequenceEqual(mark)) throw new InvalidDataException("this is no bundle");
        var version = BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(4));
        if (version != Version) throw new InvalidDataException($"version {version} is not known");
        int packed = BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(8)), length = BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(12));
        using var r = new BinaryReader(new MemoryStream(Decompress(file.Read(HeadLength, packed), length)), Encoding.UTF8);
        try
        {
            var id = r.ReadString();
            var references = new string[Count(r)];
            for (var i = 0; i < references.Length; i++) references[i] = r.ReadString();
            var entries = new BundleEntry[Count(r)];
            var start = (long)HeadLength + packed;
            for (var i = 0; i < entries.Length; i++)
            {
                entries[i] = new BundleEntry(r.ReadString(), r.ReadString(), start, r.ReadInt32(), r.ReadInt32(), r.ReadBytes(32));
                if (entries[i].Packed < 0 || (start += entries[i].Packed) > file.Length) throw new InvalidDataException("the file is cut off");
            }
            return new BundleDirectory(id, references, entries);
        }
        catch (EndOfStreamException)
        {
            throw new InvalidDataException("the directory is cut off");
        }

        static int Count(BinaryReader r)
        {
            var n = r.ReadInt32();
            // Every item takes at least one byte.
            return n >= 0 && n <= r.BaseStream.Length ? n : throw new InvalidDataException("the directory is damaged");
        }
    }

    internal static byte[] ReadAsset(IBundleBytes file, BundleEntry entry)
    {
        var data = Decompress(file.Read(entry.Start, entry.Packed), entry.Length);
        return SHA256.HashData(data).AsSpan().SequenceEqual(entry.Hash) ? data : throw new InvalidDataException("its bytes are damaged");
    }

    internal static byte[] Compress(ReadOnlySpan<byte> data)
    {
        using var zstd = new ZstdSharp.Compressor(3);
        return zstd.Wrap(data).ToArray();
    }

    internal static byte[] Decompress(byte[] packed, int length)
    {
        if (length is < 0 or > LongestAsset) throw new InvalidDataException("a length is damaged");
        var data = new byte[length];
        using var zstd = new ZstdSharp.Decompressor();
        try
        {
            return zstd.Unwrap(packed, data) == length ? data : throw new InvalidDataException("a length is wrong");
        }
        catch (ZstdSharp.ZstdException e)
        {
            throw new InvalidDataException(e.Message);
        }
    }
}

/// <summary>Random access to a bundle in a file or in memory, from any thread.</summary>
interface IBundleBytes : IDisposable
{
    long Length { get; }
    byte[] Read(long start, int count);
}

sealed class BundleInMemory(byte[] data) : IBundleBytes
{
    public long Length => data.Length;
    public byte[] Read(long start, int count) =>
        start >= 0 && count >= 0 && start + count <= data.Length ? data.AsSpan((int)start, count).ToArray() : throw new InvalidDataException("the data is cut off");
    public void Dispose() { }
}

sealed class BundleInFile(string path) : IBundleBytes
{
    readonly Microsoft.Win32.SafeHandles.SafeFileHandle handle = File.OpenHandle(path, share: FileShare.ReadWrite | FileShare.Delete);

    public long Length => RandomAccess.GetLength(handle);

    public byte[] Read(long start, int count)
    {
        if (count < 0 || start + count > Length) throw new InvalidDataException("the file is cut off");
        var data = new byte[count];
        for (var done = 0; done < count;)
        {
            var n = RandomAccess.Read(handle, data.AsSpan(done), start + done);
            if (n == 0) throw new InvalidDataException("the file is cut off");
            done += n;
        }
        return data;
    }

    public void Dispose() => handle.Dispose();
}

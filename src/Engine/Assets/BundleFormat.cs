using System.Buffers;
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>An entry of a bundle's directory, which describes one asset.</summary>
/// <param name="Name">The case-sensitive name.</param>
/// <param name="Kind">The name of the asset type, as in <see cref="IPackedAsset{T}"/>.</param>
/// <param name="Start">The position of the compressed data in the file.</param>
/// <param name="Packed">The compressed size in bytes.</param>
/// <param name="Length">The uncompressed size in bytes.</param>
/// <param name="Hash">The SHA-256 hash of the uncompressed data.</param>
public sealed record BundleEntry(string Name, string Kind, long Start, int Packed, int Length, byte[] Hash);

/// <summary>The directory at the start of a bundle file.</summary>
/// <param name="Id">The path of the bundle in the packaged folder, without extension, such as "ui/shared/font".</param>
/// <param name="References">The IDs of the bundles that its assets refer to.</param>
/// <param name="Entries">The assets in packing order.</param>
public sealed record BundleDirectory(string Id, string[] References, BundleEntry[] Entries);

/// <summary>An asset that is compressed and ready to be written to a bundle.</summary>
public sealed record PackedAsset(string Name, string Kind, byte[] Packed, int Length, byte[] Hash)
{
    public static PackedAsset Pack(string name, string kind, ReadOnlySpan<byte> data) =>
        new(name, kind, BundleFormat.Compress(data), data.Length, SHA256.HashData(data));

    public byte[] Unpack()
    {
        var data = new byte[Length];
        BundleFormat.Decompress(Packed, data);
        return data;
    }
}

/// <summary>
/// Reads and writes bundle files. A file consists of a signature and version (eight bytes), the compressed and uncompressed size of the directory,
/// the directory and the assets. The directory and each asset are compressed separately.
/// </summary>
public static class BundleFormat
{
    public const string Extension = ".assetbundle";

    const int Version = 1, HeadLength = 16;

    /// <summary>
    /// The maximum size of an uncompressed block and the minimum size of a compressed one, in bytes. They limit the uncompressed size that a file can
    /// claim to have.
    /// </summary>
    const int LargestBlock = 128 << 10, SmallestBlock = 4;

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
        var directory = Compress(text.ToArray(), withSum: true);
        Span<byte> head = stackalloc byte[HeadLength];
        mark.CopyTo(head);
        BinaryPrimitives.WriteInt32LittleEndian(head[4..], Version);
        BinaryPrimitives.WriteInt32LittleEndian(head[8..], directory.Length);
        BinaryPrimitives.WriteInt32LittleEndian(head[12..], (int)text.Length);
        to.Write(head);
        to.Write(directory);
        foreach (var a in assets) to.Write(a.Packed);
    }

    /// <summary>Reads and validates the directory.</summary>
    /// <exception cref="InvalidDataException">The file is not a valid bundle.</exception>
    internal static BundleDirectory ReadDirectory(IBundleBytes file)
    {
        Span<byte> head = stackalloc byte[HeadLength];
        file.Read(0, head);
        if (!head[..4].SequenceEqual(mark)) throw new InvalidDataException("it is not a bundle");
        var version = BinaryPrimitives.ReadInt32LittleEndian(head[4..]);
        if (version != Version) throw new InvalidDataException($"format version {version} is not supported");
        int packed = BinaryPrimitives.ReadInt32LittleEndian(head[8..]), length = BinaryPrimitives.ReadInt32LittleEndian(head[12..]);
        using var bytes = Unpack(file, HeadLength, packed, length);
        using var r = new BinaryReader(new MemoryReader(bytes.Memory), Encoding.UTF8);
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
                if (entries[i].Packed < 0 || (start += entries[i].Packed) > file.Length) throw new InvalidDataException("the file is truncated");
            }
            return new BundleDirectory(id, references, entries);
        }
        catch (EndOfStreamException)
        {
            throw new InvalidDataException("the directory is truncated");
        }

        static int Count(BinaryReader r)
        {
            var n = r.ReadInt32();
            // Each item takes at least one byte, so the count cannot exceed the length of the data.
            return n >= 0 && n <= r.BaseStream.Length ? n : throw new InvalidDataException("the directory is damaged");
        }
    }

    /// <summary>Reads and verifies an asset. The caller must dispose of the returned bytes.</summary>
    internal static AssetBytes ReadAsset(IBundleBytes file, BundleEntry entry)
    {
        var data = Unpack(file, entry.Start, entry.Packed, entry.Length);
        if (SHA256.HashData(data.GetSpan()).AsSpan().SequenceEqual(entry.Hash)) return data;
        Free(data);
        throw new InvalidDataException("its data does not match the checksum");
    }

    /// <summary>Decompresses a part of the file. The sizes come from the file, so they are checked before memory is allocated.</summary>
    static AssetBytes Unpack(IBundleBytes file, long start, int packed, int length)
    {
        if (start < 0 || packed < 0 || start + packed > file.Length) throw new InvalidDataException("the file is truncated");
        if (length < 0 || length > (packed / SmallestBlock + 1L) * LargestBlock) throw new InvalidDataException("a length is invalid");
        using IMemoryOwner<byte> from = new AssetBytes(packed);
        file.Read(start, from.Memory.Span);
        var data = new AssetBytes(length);
        try
        {
            Decompress(from.Memory.Span, data.GetSpan());
            return data;
        }
        catch
        {
            Free(data);
            throw;
        }
    }

    static void Free(IDisposable data) => data.Dispose();

    /// <param name="withSum">Whether to add a checksum so that decompression detects damage. Assets have their own hash.</param>
    internal static byte[] Compress(ReadOnlySpan<byte> data, bool withSum = false)
    {
        using var zstd = new ZstdSharp.Compressor(3);
        if (withSum) zstd.SetParameter(ZstdSharp.Unsafe.ZSTD_cParameter.ZSTD_c_checksumFlag, 1);
        return zstd.Wrap(data).ToArray();
    }

    internal static void Decompress(ReadOnlySpan<byte> packed, Span<byte> data)
    {
        using var zstd = new ZstdSharp.Decompressor();
        try
        {
            if (zstd.Unwrap(packed, data) != data.Length) throw new InvalidDataException("the uncompressed length is wrong");
        }
        catch (ZstdSharp.ZstdException e)
        {
            throw new InvalidDataException(e.Message);
        }
    }
}

/// <summary>Thread-safe random access to a bundle in a file or in memory.</summary>
interface IBundleBytes : IDisposable
{
    long Length { get; }
    void Read(long start, Span<byte> to);
}

sealed class BundleInMemory(byte[] data) : IBundleBytes
{
    public long Length => data.Length;

    public void Read(long start, Span<byte> to)
    {
        if (start < 0 || start + to.Length > data.Length) throw new InvalidDataException("the data is truncated");
        data.AsSpan((int)start, to.Length).CopyTo(to);
    }

    public void Dispose() { }
}

sealed class BundleInFile(string path) : IBundleBytes
{
    readonly Microsoft.Win32.SafeHandles.SafeFileHandle handle = File.OpenHandle(path, share: FileShare.ReadWrite | FileShare.Delete);

    public long Length => RandomAccess.GetLength(handle);

    public void Read(long start, Span<byte> to)
    {
        for (var done = 0; done < to.Length;)
        {
            var n = RandomAccess.Read(handle, to[done..], start + done);
            if (n == 0) throw new InvalidDataException("the file is truncated");
            done += n;
        }
    }

    public void Dispose() => handle.Dispose();
}

using System.Buffers;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Room for an asset's bytes while it is read, given back to the system at once. Arrays of this size would stay with the process long
/// after the scene has loaded. Whoever reads from it later gets an error.
/// </summary>
sealed unsafe class AssetBytes(int length) : MemoryManager<byte>
{
    byte* data = (byte*)NativeMemory.Alloc((nuint)length);

    public override Span<byte> GetSpan() => new(Data, length);
    public override MemoryHandle Pin(int elementIndex = 0) => new(Data + elementIndex);
    public override void Unpin() { }

    byte* Data => data is not null ? data : throw new ObjectDisposedException(nameof(AssetBytes));

    protected override void Dispose(bool disposing)
    {
        NativeMemory.Free(data);
        data = null;
    }
}

/// <summary>Reads memory of any kind where it lies.</summary>
public sealed unsafe class MemoryReader : UnmanagedMemoryStream
{
    MemoryHandle handle;

    public MemoryReader(ReadOnlyMemory<byte> data)
    {
        // Nothing has no address.
        handle = (data.IsEmpty ? new byte[1] : data).Pin();
        Initialize((byte*)handle.Pointer, data.Length, data.Length, FileAccess.Read);
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        handle.Dispose();
    }
}

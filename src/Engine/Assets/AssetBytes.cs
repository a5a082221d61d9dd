using System.Buffers;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A buffer for an asset's bytes. It uses native memory, which is returned to the system as soon as the buffer is disposed of. Managed arrays of this
/// size would stay in the heap long after loading. Reading from a disposed buffer throws.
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

/// <summary>A stream that reads any memory without copying it.</summary>
public sealed unsafe class MemoryReader : UnmanagedMemoryStream
{
    MemoryHandle handle;

    public MemoryReader(ReadOnlyMemory<byte> data)
    {
        // Empty memory has no address to pin, so use an array of one byte.
        handle = (data.IsEmpty ? new byte[1] : data).Pin();
        Initialize((byte*)handle.Pointer, data.Length, data.Length, FileAccess.Read);
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        handle.Dispose();
    }
}

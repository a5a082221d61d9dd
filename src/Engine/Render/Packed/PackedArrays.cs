using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reads and writes arrays of unmanaged values as a count followed by the values.</summary>
static class PackedArrays
{
    public static void WriteAll<T>(this BinaryWriter to, T[] values) where T : unmanaged
    {
        to.Write(values.Length);
        to.Write(MemoryMarshal.AsBytes(values.AsSpan()));
    }

    /// <summary>Reads an array. The count is checked before memory is allocated.</summary>
    public static T[] ReadAll<T>(this BinaryReader from) where T : unmanaged
    {
        var count = from.ReadInt32();
        var size = Marshal.SizeOf<T>();
        if (count < 0 || (long)count * size > from.BaseStream.Length - from.BaseStream.Position) throw new InvalidDataException($"an array of {count} values is truncated");
        var values = new T[count];
        from.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    public static BinaryReader Reader(ReadOnlyMemory<byte> data) => new(new MemoryReader(data));
}

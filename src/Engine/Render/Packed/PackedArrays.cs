using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Arrays of plain values as they lie in packed assets: a count, then the values.</summary>
static class PackedArrays
{
    public static void WriteAll<T>(this BinaryWriter to, T[] values) where T : unmanaged
    {
        to.Write(values.Length);
        to.Write(MemoryMarshal.AsBytes(values.AsSpan()));
    }

    /// <summary>A count that can't be true is an error before any memory is taken for it.</summary>
    public static T[] ReadAll<T>(this BinaryReader from) where T : unmanaged
    {
        var count = from.ReadInt32();
        var size = Marshal.SizeOf<T>();
        if (count < 0 || (long)count * size > from.BaseStream.Length - from.BaseStream.Position) throw new InvalidDataException($"an array of {count} values is cut off");
        var values = new T[count];
        from.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    public static BinaryReader Reader(ReadOnlyMemory<byte> data) => new(new MemoryReader(data));
}

using System.Buffers.Binary;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Google.FlatBuffers;
using FlatTable = Google.FlatBuffers.Table;

namespace GCGame.Table;

/// <summary>
/// Reads the columns of a table file. Files are downloaded, so their contents are not trusted. If an offset leads outside the file, the column reads
/// as missing and an error with the file's name is logged. Invalid element counts and indexes throw an <see cref="ArgumentOutOfRangeException"/>.
/// </summary>
static class TableReader
{
    public static T Scalar<T>(this in FlatTable p, int field) where T : unmanaged
    {
        var file = Bytes(p.bb);
        var at = Position(p, file, field);
        if (at == 0) return default;
        return Fits(file, at, Unsafe.SizeOf<T>()) ? Read<T>(file, at) : Damaged<T>(p.bb);
    }

    public static string Text(this in FlatTable p, int field) => TextAt(p.bb, Bytes(p.bb), Position(p, Bytes(p.bb), field)) ?? "";

    public static bool HasField(this in FlatTable p, int field) => Position(p, Bytes(p.bb), field) != 0;

    /// <summary>Returns the number of elements in a vector column.</summary>
    /// <param name="width">The size of an element in bytes.</param>
    public static int Length(this in FlatTable p, int field, int width) => Start(p, field, width, out var count) == 0 ? 0 : count;

    public static T Element<T>(this in FlatTable p, int field, int j) where T : unmanaged
    {
        var start = Start(p, field, Unsafe.SizeOf<T>(), out var count);
        if (start == 0) return default;
        ThrowIfOutside(j, count);
        return Read<T>(Bytes(p.bb), start + j * Unsafe.SizeOf<T>());
    }

    public static string? TextElement(this in FlatTable p, int field, int j)
    {
        var start = Start(p, field, 4, out var count);
        if (start == 0) return null;
        ThrowIfOutside(j, count);
        return TextAt(p.bb, Bytes(p.bb), start + 4 * j) ?? "";
    }

    public static T[] Vector<T>(this in FlatTable p, int field) where T : unmanaged
    {
        var start = Start(p, field, Unsafe.SizeOf<T>(), out var count);
        if (start == 0 || count == 0) return [];
        var result = new T[count];
        var file = Bytes(p.bb);
        for (var i = 0; i < count; i++) result[i] = Read<T>(file, start + i * Unsafe.SizeOf<T>());
        return result;
    }

    public static string[] Texts(this in FlatTable p, int field)
    {
        var start = Start(p, field, 4, out var count);
        if (start == 0 || count == 0) return [];
        var result = new string[count];
        for (var i = 0; i < count; i++) result[i] = TextAt(p.bb, Bytes(p.bb), start + 4 * i) ?? "";
        return result;
    }

    /// <summary>Returns the stored bytes of a string or vector column without copying them, or null if the column is missing.</summary>
    public static ArraySegment<byte>? Bytes(this in FlatTable p, int field, int width)
    {
        var start = Start(p, field, width, out var count);
        return start == 0 ? default(ArraySegment<byte>?) : p.bb.ToArraySegment(start, count * width);
    }

    /// <summary>Returns the position of a row in the file, or 0 if there are no rows or the row is outside the file.</summary>
    public static int RowPosition(this in FlatTable root, int j)
    {
        var start = FirstRow(root, out var count);
        if (start == 0) return 0;
        ThrowIfOutside(j, count);
        return RowPosition(root, start, j);
    }

    /// <summary>Returns the position of the first entry in the list of rows. Use this to read all rows without searching for the list each time.</summary>
    public static int FirstRow(this in FlatTable root, out int count) => Start(root, 4, 4, out count);

    public static int RowPosition(this in FlatTable root, int firstRow, int j) => Target(root.bb, Bytes(root.bb), firstRow + 4 * j);

    public static int RowCount(this in FlatTable root) => Length(root, 4, 4);

    public static TRow[] Rows<TRow>(int count, Func<int, TRow?> get) where TRow : class
    {
        var rows = new TRow[count];
        for (var i = 0; i < count; i++) rows[i] = get(i)!;
        return rows;
    }

    /// <summary>Returns the number in a text key, or null if it does not contain one.</summary>
    public static int? Key(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var key) ? key : null;

    static ReadOnlySpan<byte> Bytes(ByteBuffer buffer) =>
        buffer is TableFile file ? file.Bytes : buffer.ToArraySegment(0, buffer.Length);

    /// <summary>Returns the position of a column's value, or 0 if the row does not contain the column.</summary>
    static int Position(in FlatTable p, ReadOnlySpan<byte> file, int field)
    {
        if (!Fits(file, p.bb_pos, 4)) return Damaged<int>(p.bb);
        var vtable = p.bb_pos - Read<int>(file, p.bb_pos);
        if (!Fits(file, vtable, 2)) return Damaged<int>(p.bb);
        if (field >= Read<ushort>(file, vtable)) return 0;
        if (!Fits(file, vtable + field, 2)) return Damaged<int>(p.bb);
        var offset = Read<ushort>(file, vtable + field);
        return offset == 0 ? 0 : p.bb_pos + offset;
    }

    /// <summary>Follows the offset stored at a position. Returns 0 if it leads outside the file.</summary>
    static int Target(ByteBuffer buffer, ReadOnlySpan<byte> file, int at)
    {
        if (!Fits(file, at, 4)) return Damaged<int>(buffer);
        var target = at + (long)Read<uint>(file, at);
        return target <= file.Length - 4 ? (int)target : Damaged<int>(buffer);
    }

    /// <summary>
    /// Finds a vector or string column. Returns the position of its first element, or 0 if the column is missing. All <paramref name="count"/>
    /// elements are within the file.
    /// </summary>
    static int Start(in FlatTable p, int field, int width, out int count)
    {
        count = 0;
        var file = Bytes(p.bb);
        var at = Position(p, file, field);
        if (at == 0) return 0;
        var target = Target(p.bb, file, at);
        if (target == 0) return 0;
        count = Read<int>(file, target);
        if (count < 0 || (long)count * width > file.Length - target - 4)
            throw new ArgumentOutOfRangeException(nameof(field),
                $"Cannot read {(p.bb as TableFile)?.Name ?? "the table file"}: it is too short for {(uint)count} elements of {width} bytes");
        return target + 4;
    }

    static string? TextAt(ByteBuffer buffer, ReadOnlySpan<byte> file, int at)
    {
        if (at == 0) return null;
        var target = Target(buffer, file, at);
        if (target == 0) return null;
        var length = Read<int>(file, target);
        if (length < 0 || length > file.Length - target - 4) return Damaged<string>(buffer);
        return Encoding.UTF8.GetString(file.Slice(target + 4, length));
    }

    static T Read<T>(ReadOnlySpan<byte> file, int at) where T : unmanaged
    {
        if (typeof(T) == typeof(bool)) return (T)(object)(file[at] != 0);
        if (typeof(T) == typeof(byte)) return (T)(object)file[at];
        if (typeof(T) == typeof(short)) return (T)(object)BinaryPrimitives.ReadInt16LittleEndian(file[at..]);
        if (typeof(T) == typeof(ushort)) return (T)(object)BinaryPrimitives.ReadUInt16LittleEndian(file[at..]);
        if (typeof(T) == typeof(int)) return (T)(object)BinaryPrimitives.ReadInt32LittleEndian(file[at..]);
        if (typeof(T) == typeof(uint)) return (T)(object)BinaryPrimitives.ReadUInt32LittleEndian(file[at..]);
        if (typeof(T) == typeof(float)) return (T)(object)BinaryPrimitives.ReadSingleLittleEndian(file[at..]);
        throw new NotSupportedException(typeof(T).Name);
    }

    static bool Fits(ReadOnlySpan<byte> file, int at, int size) => (uint)at <= (uint)file.Length && size <= file.Length - at;

    static void ThrowIfOutside(int index, int count)
    {
        if ((uint)index >= (uint)count) throw new ArgumentOutOfRangeException(nameof(index), index, $"The column has {count} elements");
    }

    static T? Damaged<T>(ByteBuffer buffer)
    {
        (buffer as TableFile)?.ReportDamage();
        return default;
    }
}

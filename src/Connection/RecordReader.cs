using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Connection;

/// <summary>Reads the values of one record. It never reads past the end.</summary>
public ref struct RecordReader(ReadOnlySpan<byte> record)
{
    ReadOnlySpan<byte> rest = record;

    public readonly ReadOnlySpan<byte> Rest => rest;

    public byte Byte() => Bytes(1)[0];
    public int Int32() => BinaryPrimitives.ReadInt32LittleEndian(Bytes(4));
    public long Int64() => BinaryPrimitives.ReadInt64LittleEndian(Bytes(8));

    /// <summary>Reads UTF-8 text, which is preceded by its length in bytes as a 16-bit integer.</summary>
    public string Text() => Encoding.UTF8.GetString(Bytes(BinaryPrimitives.ReadUInt16LittleEndian(Bytes(2))));

    /// <exception cref="InvalidDataException">The record is too short.</exception>
    public ReadOnlySpan<byte> Bytes(int count)
    {
        if (count > rest.Length)
            throw new InvalidDataException($"A record is {count - rest.Length} bytes too short.");
        var bytes = rest[..count];
        rest = rest[count..];
        return bytes;
    }
}

/// <summary>Builds one record at a time. The memory is reused for the next one.</summary>
public sealed class RecordWriter
{
    readonly ArrayBufferWriter<byte> buffer = new();

    public ReadOnlySpan<byte> Record => buffer.WrittenSpan;

    public RecordWriter Start(RecordKind kind)
    {
        buffer.ResetWrittenCount();
        return Byte((byte)kind);
    }

    public RecordWriter Byte(byte value) => Bytes([value]);

    public RecordWriter Int32(int value)
    {
        BinaryPrimitives.WriteInt32LittleEndian(buffer.GetSpan(4), value);
        buffer.Advance(4);
        return this;
    }

    public RecordWriter Int64(long value)
    {
        BinaryPrimitives.WriteInt64LittleEndian(buffer.GetSpan(8), value);
        buffer.Advance(8);
        return this;
    }

    public RecordWriter Text(string? text)
    {
        var bytes = Encoding.UTF8.GetBytes(text ?? "");
        var length = Math.Min(bytes.Length, ushort.MaxValue);
        BinaryPrimitives.WriteUInt16LittleEndian(buffer.GetSpan(2), (ushort)length);
        buffer.Advance(2);
        return Bytes(bytes.AsSpan(0, length));
    }

    public RecordWriter Bytes(ReadOnlySpan<byte> bytes)
    {
        buffer.Write(bytes);
        return this;
    }
}

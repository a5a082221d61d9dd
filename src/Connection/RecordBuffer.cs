using System.Buffers.Binary;

namespace Connection;

/// <summary>A queue of records in one block of memory. Each record is preceded by its length as a little-endian 32-bit integer.</summary>
public sealed class RecordBuffer
{
    public const int LengthSize = 4;

    /// <summary>The largest frame that the client sends or accepts, plus space for the record header.</summary>
    public const int MaxRecord = 262_144 + 64;

    byte[] data = new byte[4096];
    int head;
    int tail;

    public int Size => tail - head;

    /// <summary>Gets the queued records, including their lengths.</summary>
    public ReadOnlySpan<byte> Held => data.AsSpan(head, Size);

    public void Clear() => head = tail = 0;

    public void Write(ReadOnlySpan<byte> record)
    {
        var room = Reserve(LengthSize + record.Length);
        BinaryPrimitives.WriteInt32LittleEndian(room, record.Length);
        record.CopyTo(room[LengthSize..]);
        tail += LengthSize + record.Length;
    }

    /// <summary>
    /// Returns free memory after the queued records, for a socket to write to. Call <see cref="Commit"/> afterwards to add the received bytes.
    /// </summary>
    public Span<byte> Reserve(int size)
    {
        if (data.Length - tail < size)
        {
            var held = Size;
            var target = data.Length - held >= size && held <= data.Length / 2
                ? data
                : new byte[Math.Max(2 * data.Length, held + size)];
            data.AsSpan(head, held).CopyTo(target);
            (data, head, tail) = (target, 0, held);
        }
        return data.AsSpan(tail);
    }

    public void Commit(int size) => tail += size;

    public void Skip(int size)
    {
        head += size;
        if (head == tail)
            head = tail = 0;
    }

    /// <summary>Removes and returns the next complete record. It is valid until the next write.</summary>
    /// <exception cref="InvalidDataException">The data does not contain valid records.</exception>
    public bool TryRead(out ReadOnlySpan<byte> record)
    {
        if (!TryPeek(0, out record))
            return false;
        Skip(LengthSize + record.Length);
        return true;
    }

    /// <summary>Returns the record at an offset without removing it. The offset must be 0 or the end of another record.</summary>
    public bool TryPeek(int offset, out ReadOnlySpan<byte> record)
    {
        record = default;
        var held = Held[offset..];
        if (held.Length < LengthSize)
            return false;
        var length = BinaryPrimitives.ReadInt32LittleEndian(held);
        if (length is < 0 or > MaxRecord)
            throw new InvalidDataException($"Invalid record length: {length} bytes.");
        if (held.Length - LengthSize < length)
            return false;
        record = held.Slice(LengthSize, length);
        return true;
    }
}

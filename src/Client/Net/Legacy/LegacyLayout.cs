using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Reflection;

namespace WLPNetwork.Packet;

/// <summary>Converts records of the older format to bytes. Fields are written in the order in which they are declared.</summary>
static class LegacyLayout
{
    static readonly ConcurrentDictionary<Type, FieldInfo[]> fieldsByType = new();

    public static int SizeOf(object record) => Write(record, new byte[PacketDefine.PACKET_MAX_SIZE]);

    /// <summary>Writes a record and returns its size in bytes. Fields of unsupported types are skipped.</summary>
    public static int Write(object record, Span<byte> target)
    {
        var size = 0;
        foreach (var field in fieldsByType.GetOrAdd(record.GetType(), FieldsOf))
            size += WriteValue(field.GetValue(record), target[size..]);
        return size;
    }

    static int WriteValue(object? value, Span<byte> target)
    {
        switch (value)
        {
            case byte number:
                target[0] = number;
                return 1;
            case ushort or short:
                BinaryPrimitives.WriteUInt16LittleEndian(target, value is short low ? (ushort)low : (ushort)value);
                return 2;
            case uint or int:
                BinaryPrimitives.WriteUInt32LittleEndian(target, value is int word ? (uint)word : (uint)value);
                return 4;
            case byte[] or ushort[] or short[] or uint[] or int[]:
                var size = 0;
                foreach (var element in (Array)value) size += WriteValue(element, target[size..]);
                return size;
            default:
                return 0;
        }
    }

    static FieldInfo[] FieldsOf(Type type) =>
        [.. type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).OrderBy(field => field.MetadataToken)];
}

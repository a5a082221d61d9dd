using System.Text;
using Generators.Declarations;

namespace Generators.Messages;

/// <summary>
/// Encodes the message declarations as a standard FileDescriptorSet, for code that reads them at run time. All messages are in a single file, so no
/// imports are needed.
/// </summary>
static class DescriptorWriter
{
    const int TypeMessage = 11, IdOption = 50001;

    static readonly Dictionary<string, int> ScalarTypes = new()
    {
        ["int64"] = 3, ["uint64"] = 4, ["int32"] = 5, ["bytes"] = 12, ["uint32"] = 13,
    };

    public static byte[] Write(DeclarationSet set)
    {
        var file = new Body();
        file.Text(1, "messages.proto");
        foreach (var message in set.Files.SelectMany(declared => declared.Messages)) file.Nested(4, Message(message));
        var all = new Body();
        all.Nested(1, file);
        return all.ToArray();
    }

    static Body Message(MessageDeclaration message)
    {
        var body = new Body();
        body.Text(1, message.Name);
        foreach (var field in message.Fields) body.Nested(2, Field(field));
        foreach (var declared in message.Enums) body.Nested(4, Enum(declared));
        if (message.Id != 0)
        {
            var options = new Body();
            options.Number(IdOption, message.Id);
            body.Nested(7, options);
        }
        return body;
    }

    static Body Field(FieldDeclaration field)
    {
        var body = new Body();
        body.Text(1, field.Name);
        body.Number(3, field.Number);
        body.Number(4, (int)field.Label);
        body.Number(5, field.IsMessage ? TypeMessage : ScalarTypes[field.Type]);
        if (field.IsMessage) body.Text(6, "." + field.Type);
        return body;
    }

    static Body Enum(EnumDeclaration declared)
    {
        var body = new Body();
        body.Text(1, declared.Name);
        foreach (var value in declared.Values)
        {
            var entry = new Body();
            entry.Text(1, value.Key);
            entry.Number(2, value.Value);
            body.Nested(2, entry);
        }
        return body;
    }

    /// <summary>Encodes a single Protocol Buffers message. Supports only the field types that descriptors use.</summary>
    sealed class Body
    {
        readonly List<byte> bytes = [];

        public byte[] ToArray() => bytes.ToArray();

        public void Number(int field, long value)
        {
            Varint((ulong)field << 3);
            Varint((ulong)value);
        }

        public void Text(int field, string value) => Counted(field, Encoding.UTF8.GetBytes(value));
        public void Nested(int field, Body value) => Counted(field, value.bytes);

        void Counted(int field, ICollection<byte> value)
        {
            Varint((ulong)field << 3 | 2);
            Varint((ulong)value.Count);
            bytes.AddRange(value);
        }

        void Varint(ulong value)
        {
            for (; value > 127; value >>= 7) bytes.Add((byte)(value | 128));
            bytes.Add((byte)value);
        }
    }
}

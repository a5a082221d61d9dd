using Generators.Declarations;

namespace Generators.Messages;

/// <summary>Generates the class of a message: fields and flags for their presence, encoding, decoding and recycling.</summary>
sealed class MessageClassWriter
{
    readonly MessageDeclaration message;
    readonly List<FieldDeclaration> inNumberOrder;
    readonly CodeText code;

    MessageClassWriter(MessageDeclaration message, CodeText code)
    {
        this.message = message;
        this.code = code;
        inNumberOrder = message.Fields.OrderBy(field => field.Number).ToList();
    }

    public static string WriteFile(DeclarationFile file)
    {
        var code = new CodeText("using System.Collections.Generic;\nusing System.Runtime.InteropServices;\nusing Google.Protobuf;");
        foreach (var message in file.Messages) new MessageClassWriter(message, code).Write();
        return code.ToString();
    }

    void Write()
    {
        code.Summary(message.Note);
        code.Begin($"public sealed partial class {message.Name} : PacketDistributed");
        foreach (var field in message.Fields) WriteMembers(field);
        foreach (var declared in message.Enums) WriteEnum(declared);
        WriteCreation();
        WriteSize();
        WriteEncoder();
        WriteDecoder();
        WriteRequiredTest();
        WriteReset();
        WriteClearValues();
        code.End();
        code.Line();
    }

    void WriteMembers(FieldDeclaration field)
    {
        string name = field.Name, property = field.Property, type = TypeOf(field);
        code.Line($"public const int {name}FieldNumber = {field.Number};");
        if (field.IsRepeated)
        {
            code.Line($"readonly List<{type}> {name}_ = [];");
            code.Summary(field.Note);
            code.Line($"public List<{type}> {name}List => {name}_;");
            code.Line($"public int {name}Count => {name}_.Count;");
            code.Line($"public {type} Get{property}(int index) => {name}_[index];");
            code.Line($"public void Add{property}({type} value) => {name}_.Add(value);");
        }
        else
        {
            // If a field with a message type is missing, its property returns null. It is not declared as nullable, because callers check the flag
            // instead.
            var initial = field.Type == "bytes" ? " = ByteString.Empty" : field.IsMessage ? " = null!" : "";
            code.Line($"bool has{property};");
            code.Line($"{type} {name}_{initial};");
            code.Line($"public bool Has{property} => has{property};");
            code.Summary(field.Note);
            var hides = property == "GetType" ? "new " : "";
            code.Line($"public {hides}{type} {property} {{ get => {name}_; set {{ has{property} = true; {name}_ = value; }} }}");
            code.Line($"public void Set{property}({type} value) => {property} = value;");
        }
        code.Line();
    }

    void WriteEnum(EnumDeclaration declared)
    {
        code.Begin($"public enum {declared.Name}");
        foreach (var value in declared.Values) code.Line($"{Identifier(value.Key)} = {value.Value},");
        code.End();
        code.Line();
    }

    /// <summary>Messages with an ID are always taken from their pool. Types that are only used inside messages are created each time.</summary>
    void WriteCreation() => code.Line(message.Id != 0
        ? $"public static {message.Name} Take() => ({message.Name})CreatePacket(MessageID.{MessageIdOf(message)});"
        : $"public static {message.Name} Take() => new();");

    void WriteSize()
    {
        code.Begin("public override int SerializedSize()");
        code.Line("int size = memoizedSerializedSize;");
        code.Line("if (size != -1) return size;");
        code.Line("size = 0;");
        foreach (var field in inNumberOrder)
        {
            var tag = TagBytes(field).Length;
            if (!field.IsRepeated)
                code.Line($"if ({Presence(field)}) size += {tag} + {SizeOf(field, field.Name + "_")};");
            else
                code.Line($"foreach (var item in {Elements(field)}) size += {tag} + {SizeOf(field, "item")};");
        }
        code.Line("return memoizedSerializedSize = size;");
        code.End();
    }

    void WriteEncoder()
    {
        code.Begin("public override void InternalWriteTo(ref WriteContext output)");
        foreach (var field in inNumberOrder)
        {
            var value = field.IsRepeated ? "item" : field.Name + "_";
            code.Begin(field.IsRepeated ? $"foreach (var item in {Elements(field)})" : $"if ({Presence(field)})");
            code.Line($"output.WriteRawTag({string.Join(", ", TagBytes(field))});");
            code.Line($"output.Write{WireMethod(field)}({value});");
            code.End();
        }
        code.End();
    }

    void WriteDecoder()
    {
        code.Begin("public override void InternalMergeFrom(ref ParseContext input)");
        code.Line("uint tag;");
        code.Begin("while ((tag = input.ReadTag()) != 0)");
        code.Begin("switch (tag)");
        foreach (var field in inNumberOrder)
        {
            code.Line($"case {Tag(field)}:");
            if (field.IsMessage)
            {
                var item = $"item{field.Number}";
                code.Line($"    var {item} = {field.Type}.Take();");
                code.Line($"    input.ReadMessage({item});");
                code.Line(field.IsRepeated ? $"    {field.Name}_.Add({item});" : $"    {field.Property} = {item};");
            }
            else
            {
                var read = $"input.Read{WireMethod(field)}()";
                code.Line(field.IsRepeated ? $"    {field.Name}_.Add({read});" : $"    {field.Property} = {read};");
            }
            code.Line("    break;");
        }
        code.Line("default:");
        code.Line("    SkipField(ref input);");
        code.Line("    break;");
        code.End();
        code.End();
        code.End();
    }

    void WriteRequiredTest()
    {
        code.Begin("public override bool IsInitialized()");
        foreach (var field in message.Fields)
        {
            if (field.Label == FieldLabel.Required) code.Line($"if (!has{field.Property}) return false;");
            if (!field.IsMessage) continue;
            code.Line(field.IsRepeated
                ? $"foreach (var item in {Elements(field)}) if (!item.IsInitialized()) return false;"
                : $"if ({Presence(field)} && !{field.Name}_.IsInitialized()) return false;");
        }
        code.Line("return true;");
        code.End();
    }

    void WriteReset()
    {
        code.Begin("public override void ResetAndRecycle()");
        foreach (var field in message.Fields)
        {
            if (field.IsMessage)
                code.Line(field.IsRepeated
                    ? $"foreach (var item in {Elements(field)}) item?.ResetAndRecycle();"
                    : $"{field.Name}_?.ResetAndRecycle();");
            if (field.IsRepeated) code.Line($"{field.Name}_.Clear();");
            else code.Line(field.IsMessage ? $"{field.Name}_ = null!; has{field.Property} = false;" : $"has{field.Property} = false;");
        }
        code.Line("memoizedSerializedSize = -1;");
        if (message.Id != 0) code.Line($"MessagePools.Release(MessageID.{MessageIdOf(message)}, this);");
        code.End();
    }

    void WriteClearValues()
    {
        var values = message.Fields.Where(field => !field.IsRepeated && !field.IsMessage).ToList();
        if (message.Id == 0 || values.Count == 0) return;
        code.Begin("internal override void ClearValues()");
        foreach (var field in values) code.Line($"{field.Name}_ = {(field.Type == "bytes" ? "ByteString.Empty" : "0")};");
        code.End();
    }

    public static string MessageIdOf(MessageDeclaration message) => "PACKET_" + message.Name.ToUpperInvariant();

    /// <summary>Escapes names that could be keywords.</summary>
    static string Identifier(string name) => char.IsLower(name[0]) ? "@" + name : name;

    static string Presence(FieldDeclaration field) => field.IsMessage ? $"{field.Name}_ != null" : $"has{field.Property}";

    static string TypeOf(FieldDeclaration field) => field.Type switch
    {
        "int32" => "int",
        "uint32" => "uint",
        "int64" => "long",
        "uint64" => "ulong",
        "bytes" => "ByteString",
        var message => message,
    };

    static string WireMethod(FieldDeclaration field) => field.Type switch
    {
        "int32" => "Int32",
        "uint32" => "UInt32",
        "int64" => "Int64",
        "uint64" => "UInt64",
        "bytes" => "Bytes",
        _ => "Message",
    };

    static string SizeOf(FieldDeclaration field, string value) =>
        field.IsMessage || field.Type == "bytes" ? $"CodedOutputStream.Compute{WireMethod(field)}Size({value})" : $"SizeOf({value})";

    /// <summary>Returns a span over the list, which is faster to iterate over. This is safe because the list does not change during the iteration.</summary>
    static string Elements(FieldDeclaration field) => $"CollectionsMarshal.AsSpan({field.Name}_)";

    static int Tag(FieldDeclaration field) => field.Number << 3 | (field.IsMessage || field.Type == "bytes" ? 2 : 0);

    static string[] TagBytes(FieldDeclaration field)
    {
        var tag = Tag(field);
        return tag < 128 ? [$"{tag}"] : [$"{tag & 127 | 128}", $"{tag >> 7}"];
    }
}

/*
 * Turns the text of a message schema into message declarations, with their options, enums and
 * fields. Read hands ReadTopLevel to DeclarationFile.Read, which calls it repeatedly until the
 * tokens run out. From there ReadMessage consumes one message and passes each member to
 * ReadOption, ReadEnum or ReadField by its leading keyword. Rules within one message are checked
 * here by throwing at the first violation, while unknown field types and the sequence of IDs are
 * left to DeclarationSet.
 */
using Microsoft.CodeAnalysis.Text;

namespace Generators.Declarations;

/// <summary>Reads the subset of the proto2 language that message declarations use.</summary>
static class ProtoReader
{
    /// <summary>
    /// FieldDeclaration.IsMessage treats a type that is not in this set as the name of a message,
    /// and DeclarationSet then reports it if there is no such message.
    /// </summary>
    public static readonly HashSet<string> ScalarTypes = ["int32", "uint32", "int64", "uint64", "bytes"];

    public static DeclarationFile Read(string path, SourceText source) => DeclarationFile.Read(path, source, ReadTopLevel);

    static void ReadTopLevel(Lexer lexer, DeclarationFile file)
    {
        var word = lexer.Take();
        switch (word.Text)
        {
            case "syntax" or "import" or "package":
                // A semicolon inside a quoted path does not end the loop, because a string is one
                // token.
                while (lexer.Take().Text != ";") { }
                break;
            case "extend":
                // Skips the block up to the first closing brace, so its contents are not recorded.
                while (lexer.Take().Text != "}") { }
                break;
            case "message":
                // The message is added only after it has been read completely. If an error occurs
                // inside it, the file keeps just the messages before it.
                file.Messages.Add(ReadMessage(lexer));
                break;
            default:
                throw Lexer.Error(word, $"expected 'message', found '{word.Text}'");
        }
    }

    static MessageDeclaration ReadMessage(Lexer lexer)
    {
        var name = lexer.Name();
        // The note comes from the line of the name, so it is a comment behind the opening brace,
        // not one on the line above.
        var message = new MessageDeclaration(name.Text, lexer.LocationOf(name)) { Note = lexer.NoteAt(name) };
        lexer.Expect("{");
        while (!lexer.TryTake("}"))
        {
            var word = lexer.Take();
            switch (word.Text)
            {
                case "option":
                    ReadOption(lexer, message);
                    break;
                case "enum":
                    message.Enums.Add(ReadEnum(lexer));
                    break;
                case "optional":
                    message.Fields.Add(ReadField(lexer, FieldLabel.Optional, message));
                    break;
                case "required":
                    message.Fields.Add(ReadField(lexer, FieldLabel.Required, message));
                    break;
                case "repeated":
                    message.Fields.Add(ReadField(lexer, FieldLabel.Repeated, message));
                    break;
                default:
                    throw Lexer.Error(word, $"expected a field, found '{word.Text}'");
            }
        }
        return message;
    }

    /// <summary>
    /// Reads the rest of a line such as "option (id) = 12;". Without an id the message keeps 0,
    /// which leaves it out of DeclarationSet.Messages. If an option is repeated, the last value
    /// wins.
    /// </summary>
    static void ReadOption(Lexer lexer, MessageDeclaration message)
    {
        lexer.Expect("(");
        var option = lexer.Name();
        lexer.Expect(")");
        lexer.Expect("=");
        switch (option.Text)
        {
            case "id":
                message.Id = lexer.Number();
                break;
            case "pass_through":
                // A word other than "true" counts as false, but a number or a string is an error.
                message.PassThrough = lexer.Name().Text == "true";
                break;
            default:
                throw Lexer.Error(option, $"unknown option '{option.Text}'");
        }
        lexer.Expect(";");
    }

    static FieldDeclaration ReadField(Lexer lexer, FieldLabel label, MessageDeclaration message)
    {
        var type = lexer.Name();
        var name = lexer.Name();
        lexer.Expect("=");
        // Peeked before Number consumes it, so that the errors below can point at the number.
        var numberToken = lexer.Peek;
        var number = lexer.Number();
        var end = lexer.Expect(";");

        // Both ends are allowed: 1 and 2047 pass, 0 and 2048 do not.
        if (number is < 1 or > 2047) throw Lexer.Error(numberToken, $"field number {number} is outside 1 to 2047");
        foreach (var other in message.Fields)
        {
            if (other.Number == number) throw Lexer.Error(numberToken, $"{message.Name}.{other.Name} already has number {number}");
            if (other.Name == name.Text) throw Lexer.Error(name, $"{message.Name} already has a field {name.Text}");
        }
        // The location is that of the type, not of the name, because DeclarationSet uses it to
        // report an unknown type.
        return new FieldDeclaration(label, type.Text, name.Text, number, lexer.NoteAt(end), lexer.LocationOf(type));
    }

    /// <summary>
    /// Values stay in the order of declaration and may be negative. Neither their names nor their
    /// numbers are checked for duplicates here.
    /// </summary>
    static EnumDeclaration ReadEnum(Lexer lexer)
    {
        var result = new EnumDeclaration(lexer.Name().Text, []);
        lexer.Expect("{");
        while (!lexer.TryTake("}"))
        {
            var name = lexer.Name();
            lexer.Expect("=");
            result.Values.Add(new KeyValuePair<string, int>(name.Text, lexer.Number()));
            lexer.Expect(";");
        }
        return result;
    }
}

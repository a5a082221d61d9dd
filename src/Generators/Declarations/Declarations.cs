using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Declarations;

/// <summary>The contents of a .proto or .fbs file, and the errors found in it.</summary>
sealed class DeclarationFile(string path)
{
    /// <summary>Gets the full path, for diagnostics.</summary>
    public string Path { get; } = path;

    /// <summary>Gets the folder and name of the file, for example "social/mail" for src/Schema/Messages/social/mail.proto.</summary>
    public string Topic { get; } = TopicOf(path);

    public List<MessageDeclaration> Messages { get; } = [];
    public List<TableDeclaration> Tables { get; } = [];
    public List<DeclarationError> Errors { get; } = [];

    /// <summary>Reads all declarations up to the first error.</summary>
    public static DeclarationFile Read(string path, SourceText source, Action<Lexer, DeclarationFile> readNext)
    {
        var file = new DeclarationFile(path);
        try
        {
            var lexer = new Lexer(path, source);
            while (!lexer.AtEnd) readNext(lexer, file);
        }
        catch (DeclarationException error)
        {
            file.Errors.Add(new DeclarationError(Location.Create(path, error.Span, source.Lines.GetLinePositionSpan(error.Span)), error.Message));
        }
        return file;
    }

    static string TopicOf(string path)
    {
        var parts = path.Replace('\\', '/').Split('/');
        var file = System.IO.Path.GetFileNameWithoutExtension(parts[parts.Length - 1]);
        return parts.Length > 1 ? parts[parts.Length - 2] + "/" + file : file;
    }
}

sealed record DeclarationError(Location Location, string Text);

sealed record MessageDeclaration(string Name, Location Location)
{
    /// <summary>The message's ID in the protocol, or 0 for a type that is only used inside other messages.</summary>
    public int Id { get; set; }

    public bool PassThrough { get; set; }
    public string? Note { get; set; }
    public List<FieldDeclaration> Fields { get; } = [];
    public List<EnumDeclaration> Enums { get; } = [];
}

enum FieldLabel { Optional = 1, Required = 2, Repeated = 3 }

sealed record FieldDeclaration(FieldLabel Label, string Type, string Name, int Number, string? Note, Location Location)
{
    public bool IsRepeated => Label == FieldLabel.Repeated;
    public bool IsMessage => !ProtoReader.ScalarTypes.Contains(Type);

    /// <summary>Gets the name with an upper-case first letter, as used for properties.</summary>
    public string Property { get; } = char.ToUpperInvariant(Name[0]) + Name.Substring(1);
}

sealed record EnumDeclaration(string Name, List<KeyValuePair<string, int>> Values);

sealed record TableDeclaration(string Name, Location Location)
{
    /// <summary>The position in the registry, from 1.</summary>
    public int Order { get; set; }

    public List<ColumnDeclaration> Columns { get; } = [];
}

sealed record ColumnDeclaration(string Name, string Type, bool IsVector, bool IsSecret, TableReference? Names, string? Note);

/// <summary>The table whose rows a column refers to, and the location of this reference.</summary>
sealed record TableReference(string Table, Location Location);

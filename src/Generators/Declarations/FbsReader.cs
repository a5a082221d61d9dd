/*
 * Turns the text of a table schema into table declarations, working through the tokens of a Lexer
 * from front to back. Read hands ReadTopLevel to DeclarationFile.Read, which calls it for one
 * top-level declaration at a time until the tokens run out. The first mismatch throws, which ends
 * the reading of that file but keeps the tables already added. DeclarationSet later checks what
 * depends on other tables, such as the order numbers.
 */
using Microsoft.CodeAnalysis.Text;

namespace Generators.Declarations;

/// <summary>Reads the subset of the FlatBuffers schema language that table declarations use.</summary>
static class FbsReader
{
    static readonly HashSet<string> ColumnTypes = ["int32", "int16", "uint8", "bool", "float", "string"];

    public static DeclarationFile Read(string path, SourceText source) => DeclarationFile.Read(path, source, ReadTopLevel);

    static void ReadTopLevel(Lexer lexer, DeclarationFile file)
    {
        var word = lexer.Take();
        switch (word.Text)
        {
            case "attribute" or "namespace":
                // Take throws at the end of the file, so a missing semicolon gives an error and
                // not an endless loop.
                while (lexer.Take().Text != ";") { }
                break;
            case "table":
                file.Tables.Add(ReadTable(lexer));
                break;
            default:
                throw Lexer.Error(word, $"expected 'table', found '{word.Text}'");
        }
    }

    static TableDeclaration ReadTable(Lexer lexer)
    {
        var name = lexer.Name();
        var table = new TableDeclaration(name.Text, lexer.LocationOf(name));
        lexer.Expect("(");
        lexer.Expect("order");
        lexer.Expect(":");
        table.Order = lexer.Number();
        lexer.Expect(")");
        lexer.Expect("{");
        while (!lexer.TryTake("}")) table.Columns.Add(ReadColumn(lexer, table));

        // This has to come before the next check, which accesses the first column.
        if (table.Columns.Count == 0) throw Lexer.Error(name, $"{name.Text} has no key column");
        if (table.Columns[0] is { IsVector: true } or { Type: "bool" or "float" })
            throw Lexer.Error(name, $"the first column of {name.Text} is its key, so it must be a single integer or string");
        return table;
    }

    static ColumnDeclaration ReadColumn(Lexer lexer, TableDeclaration table)
    {
        var name = lexer.Name();
        if (table.Columns.Exists(column => column.Name == name.Text))
            throw Lexer.Error(name, $"{table.Name} already has a column {name.Text}");
        lexer.Expect(":");
        var isVector = lexer.TryTake("[");
        var type = lexer.Name();
        if (!ColumnTypes.Contains(type.Text)) throw Lexer.Error(type, $"unknown column type '{type.Text}'");
        if (isVector) lexer.Expect("]");
        var isSecret = false;
        TableReference? names = null;
        if (lexer.TryTake("("))
        {
            // The parentheses hold either "secret" or a reference to a table, not both. Empty ones
            // fail in ReadNames.
            isSecret = lexer.TryTake("secret");
            if (!isSecret) names = ReadNames(lexer, type);
            lexer.Expect(")");
        }
        // The note is the comment on the line of the semicolon, which matters if a column spans
        // several lines.
        var end = lexer.Expect(";");
        return new ColumnDeclaration(name.Text, type.Text, isVector, isSecret, names, lexer.NoteAt(end));
    }

    static TableReference ReadNames(Lexer lexer, Token type)
    {
        lexer.Expect("names");
        if (type.Text is not ("int32" or "int16" or "uint8")) throw Lexer.Error(type, "only integer columns can refer to rows");
        lexer.Expect(":");
        // The lexer keeps the quotes of a string in its token, so they are trimmed here, and a
        // bare name works too. DeclarationSet checks that the table exists, as it may be in
        // another file.
        var table = lexer.Take();
        return new TableReference(table.Text.Trim('"'), lexer.LocationOf(table));
    }
}

namespace GCGame.Table;

/// <summary>The name of a table and its columns in file order.</summary>
public sealed record TableDescriptor(string Name, IReadOnlyList<ColumnDescriptor> Columns);

/// <summary>A column of a table.</summary>
/// <param name="Type">One of int32, int16, uint8, bool, float and string.</param>
/// <param name="IsSecret">Whether tools must not display the column's values.</param>
/// <param name="Names">The table whose keys the column contains, or null. Keys below 1 mean "none".</param>
public sealed record ColumnDescriptor(string Name, string Type, bool IsVector, bool IsSecret, string? Names);

/// <summary>The declarations of all tables, for tools that write or display them.</summary>
public static partial class TableDescriptors
{
    /// <summary>Gets all tables in registry order.</summary>
    public static IReadOnlyList<TableDescriptor> All { get; } = ReadAll();

    static TableDescriptor[] ReadAll()
    {
        string[] tables = [];
        Load(ref tables);
        return Array.ConvertAll(tables, ReadTable);
    }

    /// <summary>Parses a declaration such as "Name Key:int32 Texts:[string] Password:string! Items:[int32]&gt;ItemBase".</summary>
    static TableDescriptor ReadTable(string declaration)
    {
        var words = declaration.Split(' ');
        return new TableDescriptor(words[0], Array.ConvertAll(words[1..], ReadColumn));
    }

    static ColumnDescriptor ReadColumn(string declaration)
    {
        var parts = declaration.Split(':', '>');
        var type = parts[1].TrimEnd('!');
        return new ColumnDescriptor(parts[0], type.Trim('[', ']'), type[0] == '[', parts[1].EndsWith('!'), parts.ElementAtOrDefault(2));
    }

    static partial void Load(ref string[] tables);
}

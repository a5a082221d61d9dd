namespace GCGame.Table;

/// <summary>A table as data: its name and its columns in file order.</summary>
public sealed record TableDescriptor(string Name, IReadOnlyList<ColumnDescriptor> Columns);

/// <summary>Types are int32, int16, uint8, bool, float and string. A secret column is left out of whatever shows tables to people.</summary>
/// <param name="Names">The table whose keys its numbers are, if any. Those below 1 name nothing.</param>
public sealed record ColumnDescriptor(string Name, string Type, bool IsVector, bool IsSecret, string? Names);

/// <summary>The declarations of all tables, for the tools that write and show them.</summary>
public static partial class TableDescriptors
{
    /// <summary>Every table in registry order.</summary>
    public static IReadOnlyList<TableDescriptor> All { get; } = ReadAll();

    static TableDescriptor[] ReadAll()
    {
        string[] tables = [];
        Load(ref tables);
        return Array.ConvertAll(tables, ReadTable);
    }

    /// <summary>Reads "Name Key:int32 Texts:[string] Password:string! Items:[int32]&gt;ItemBase".</summary>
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

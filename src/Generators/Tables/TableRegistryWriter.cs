/*
 * Writes the TableManager class, with one store and its lookup methods per table, and a compact
 * text description of each table's columns. Write first emits the lookups, then the list of
 * stores, then the descriptors, all into one CodeText. FieldOf supplies the store's name to both
 * the declaration and the list, so the two cannot differ.
 */
using Generators.Declarations;

namespace Generators.Tables;

/// <summary>Generates the lookup methods of each table, and a list of all tables and their columns.</summary>
static class TableRegistryWriter
{
    public static string Write(DeclarationSet set)
    {
        var code = new CodeText("using System.Collections.Generic;");
        code.Begin("namespace GCGame.Table");
        code.Begin("public partial class TableManager");
        // The stores must come before the list. Static field initializers run in textual order, so
        // a list written first would be filled with nulls.
        foreach (var table in set.Tables) WriteLookups(code, table);
        code.Line("/// <summary>All tables, in the order of the registry.</summary>");
        code.Begin("static readonly TableStore[] tables =", "[");
        foreach (var table in set.Tables) code.Line($"{FieldOf(table)},");
        code.End("];");
        code.End();
        code.Line();
        WriteColumns(code, set);
        code.End();
        return code.ToString();
    }

    static void WriteLookups(CodeText code, TableDeclaration table)
    {
        string name = table.Name, row = "Tab_" + table.Name, store = FieldOf(table);
        code.Line($"static readonly TableStore<{row}> {store} = new();");
        code.Line($"public static Dictionary<int, List<{row}>> Get{name}() => {store}.Index;");
        code.Line($"public static bool InitTable_{name}() => {store}.BuildIndex();");
        code.Line($"public static List<{row}>? Get{name}ByID(int nKey) => {store}.Find(nKey);");
        code.Line($"public static {row}? Get{name}ByID(int nKey, int nIndex) => {store}.Find(nKey, nIndex);");
        code.Line();
    }

    /// <summary>
    /// Writes one string per table: its name, then its columns, separated by spaces.
    /// </summary>
    static void WriteColumns(CodeText code, DeclarationSet set)
    {
        code.Begin("public static partial class TableDescriptors");
        code.Begin("static partial void Load(ref string[] tables) => tables =", "[");
        foreach (var table in set.Tables)
            code.Line($"\"{table.Name} {string.Join(" ", table.Columns.Select(Describe))}\",");
        code.End("];");
        code.End();
    }

    /// <summary>
    /// A secret vector of int32 named Buffs that refers to the table Effects becomes
    /// "Buffs:[int32]!&gt;Effects".
    /// </summary>
    static string Describe(ColumnDeclaration column) =>
        $"{column.Name}:{(column.IsVector ? $"[{column.Type}]" : column.Type)}{(column.IsSecret ? "!" : "")}" +
        (column.Names is { } names ? ">" + names.Table : "");

    static string FieldOf(TableDeclaration table) => "g_" + table.Name;
}

/*
 * Turns each table of a declaration file into a Tab_ class for its rows and a Tabs_ class for the
 * root, both reading from a FlatBuffers buffer. WriteFile calls WriteRow and WriteRoot for each
 * table, and both use WriteBinding for the members that attach an object to the buffer. All
 * methods append to the same CodeText, so the order of the calls is the order of the output, and
 * each Begin needs its End. Strings and vectors are kept in a field after the first read, whereas
 * scalars are read from the buffer each time.
 */
using Generators.Declarations;

namespace Generators.Tables;

/// <summary>Generates the two classes of a table: the root, which represents the whole file, and the row.</summary>
static class TableClassWriter
{
    public static string WriteFile(DeclarationFile file)
    {
        var code = new CodeText("using System;\nusing Google.FlatBuffers;\nusing FlatTable = Google.FlatBuffers.Table;");
        code.Begin("namespace GCGame.Table");
        foreach (var table in file.Tables)
        {
            WriteRow(code, table);
            WriteRoot(code, table);
        }
        code.End();
        return code.ToString();
    }

    static void WriteRow(CodeText code, TableDeclaration table)
    {
        var name = "Tab_" + table.Name;
        code.Begin($"public sealed partial class {name} : IFlatbufferObject, ITableRow<{name}>");
        code.Line("FlatTable __p;");
        // Null in such a field means that the column has not been read yet, which is what the ??=
        // in the property tests. The same IsCached filter must decide on the fields and on
        // InitAll, and match the branches of WriteColumn that write ??=.
        foreach (var column in table.Columns.Where(IsCached))
            code.Line($"{TypeOf(column)}? _{column.Name};");
        code.Line();

        code.Begin("public void InitAll()");
        // Reading a property and discarding the value fills its cache, so InitAll reads all
        // strings and vectors ahead of use.
        foreach (var column in table.Columns.Where(IsCached)) code.Line($"_ = {column.Name};");
        code.End();
        WriteBinding(code, name);
        WriteIdentity(code, table, name);

        // A FlatBuffers vtable starts with two 16-bit sizes, followed by one 16-bit entry per
        // field. The first column is therefore at 4 and the third at 8. Inserting or reordering
        // columns changes these offsets, so data files must have been written with the same column
        // order.
        for (var slot = 0; slot < table.Columns.Count; slot++) WriteColumn(code, table.Columns[slot], 4 + 2 * slot);
        code.End();
        code.Line();
    }

    /// <summary>Writes the members of <c>ITableRow</c>. They are implemented explicitly, because columns can have the same names.</summary>
    static void WriteIdentity(CodeText code, TableDeclaration table, string name)
    {
        // The first column is the key, so a table without columns fails here. A string is
        // converted by TableReader.Key; another type is returned as it is and must convert
        // implicitly to int?, as int, short and byte do.
        var key = table.Columns[0].Type == "string" ? $"TableReader.Key({table.Columns[0].Name})" : table.Columns[0].Name;
        code.Line($"static string ITableRow<{name}>.Table => \"{table.Name}\";");
        code.Line($"static {name} ITableRow<{name}>.At(int position, ByteBuffer file) => new {name}().__assign(position, file);");
        code.Line($"int? ITableRow<{name}>.Key => {key};");
        code.Line();
    }

    static void WriteRoot(CodeText code, TableDeclaration table)
    {
        string name = "Tabs_" + table.Name, row = "Tab_" + table.Name;
        code.Begin($"public sealed partial class {name} : IFlatbufferObject");
        code.Line("FlatTable __p;");
        code.Line($"{row}[]? _Data;");
        code.Line();
        code.Line("public void InitAll() => _ = Data;");
        WriteBinding(code, name);
        code.Line($"public {row}[] Data => _Data ??= TableReader.Rows(DataLength, GetData);");
        code.Line("public int getDataCount() => DataLength;");
        // The casts let one comparison reject negative indexes as well: -1 becomes 4294967295,
        // which is not below the length.
        code.Line($"public {row}? GetDatabyIndex(int idx) => (uint)idx < (uint)DataLength ? Data[idx] : null;");
        // The rows are the root's first field, hence offset 4. Each call creates a new row with
        // empty caches, while GetDatabyIndex returns the rows kept in Data.
        code.Line($"public {row}? GetData(int j) => __p.HasField(4) ? new {row}().__assign(__p.RowPosition(j), __p.bb) : null;");
        code.Line("public int DataLength => __p.RowCount();");
        code.End();
        code.Line();
    }

    /// <summary>Writes the members that attach a row or root to a position in the buffer.</summary>
    static void WriteBinding(CodeText code, string name)
    {
        code.Line("public ByteBuffer ByteBuffer => __p.bb;");
        code.Line($"public static {name} GetRootAs{name}(ByteBuffer _bb) => GetRootAs{name}(_bb, new {name}());");
        // A FlatBuffers file starts with the offset of its root, relative to the offset's own
        // position. With a position of 0 and a stored value of 16, the root is at 16.
        code.Line($"public static {name} GetRootAs{name}(ByteBuffer _bb, {name} obj) => obj.__assign(_bb.GetInt(_bb.Position) + _bb.Position, _bb);");
        code.Line("public void __init(int _i, ByteBuffer _bb) => __p = new FlatTable(_i, _bb);");
        code.Begin($"public {name} __assign(int _i, ByteBuffer _bb)");
        code.Line("__init(_i, _bb);");
        code.Line("return this;");
        code.End();
        code.Line();
    }

    /// <summary>
    /// Writes the property of a column and its helper methods. The field parameter is the vtable
    /// offset, not the column's index. Vectors are handled first, because a vector of strings also
    /// has the type "string".
    /// </summary>
    static void WriteColumn(CodeText code, ColumnDeclaration column, int field)
    {
        string name = column.Name, type = TypeOf(column), element = ElementTypeOf(column);
        // The note of a secret column is left out of the generated code, and the debugger does not
        // list the property.
        if (column.IsSecret) code.Line("[System.Diagnostics.DebuggerBrowsable(System.Diagnostics.DebuggerBrowsableState.Never)]");
        else code.Summary(NoteOf(column));
        // A column called GetType would hide object.GetType, which needs the new modifier to
        // compile without a warning.
        var hides = name == "GetType" ? "new " : "";

        if (column.IsVector)
        {
            var isText = column.Type == "string";
            code.Line($"public {hides}{type} {name} => _{name} ??= __p.{(isText ? "Texts" : $"Vector<{element}>")}({field});");
            code.Line($"public int get{name}Count() => {name}Length;");
            code.Line($"public {element} Get{name}byIndex(int idx) => (uint)idx < (uint){name}Length ? {name}[idx] : {(isText ? "\"\"" : "default")};");
            code.Line(isText
                ? $"public string? Get{name}(int j) => __p.TextElement({field}, j);"
                : $"public {element} Get{name}(int j) => __p.Element<{element}>({field}, j);");
            code.Line($"public int {name}Length => __p.Length({field}, {WidthOf(column)});");
            // A vector of strings holds offsets to the texts rather than the texts themselves, so
            // raw access is only written for other types.
            if (!isText) code.Line($"public ArraySegment<byte>? Get{name}Bytes() => __p.Bytes({field}, {WidthOf(column)});");
        }
        else if (column.Type == "string")
        {
            code.Line($"public {hides}string {name} => _{name} ??= __p.Text({field});");
            code.Line($"public ArraySegment<byte>? Get{name}Bytes() => __p.Bytes({field}, 1);");
        }
        else
        {
            code.Line($"public {hides}{type} {name} => __p.Scalar<{element}>({field});");
        }
        code.Line();
    }

    /// <summary>Returns the note of a column. For references, it starts with the name of the table, as in "Effects key, below 1 for no effect".</summary>
    static string? NoteOf(ColumnDeclaration column)
    {
        // A vector that refers to Effects and has no note gives "Effects keys". The result is null
        // only if the column has neither a reference nor a note.
        if (column.Names is not { } names) return column.Note;
        return $"{names.Table} key{(column.IsVector ? "s" : "")}{(column.Note != null ? ", " : "")}{column.Note}";
    }

    static bool IsCached(ColumnDeclaration column) => column.IsVector || column.Type == "string";
    static string TypeOf(ColumnDeclaration column) => ElementTypeOf(column) + (column.IsVector ? "[]" : "");

    /// <summary>
    /// Types that are not listed, such as string and bool, keep their declared name, which must
    /// then be valid in C#.
    /// </summary>
    static string ElementTypeOf(ColumnDeclaration column) => column.Type switch
    {
        "int32" => "int",
        "int16" => "short",
        "uint8" => "byte",
        var other => other,
    };

    /// <summary>
    /// Returns the bytes per vector element. Strings use the default of 4, because a vector stores
    /// a 32-bit offset for each of them.
    /// </summary>
    static int WidthOf(ColumnDeclaration column) => column.Type switch
    {
        "int16" => 2,
        "uint8" or "bool" => 1,
        _ => 4,
    };
}

using System.Globalization;
using System.Text.Json;
using GCGame.Table;
using Google.FlatBuffers;

namespace ContentBuilder.Tables;

/// <summary>An error in a table's source. The message says where it is.</summary>
public sealed class TableSourceException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>
/// Writes table files from rows in JSON. Each table is an array of objects, one for each row, with the table's columns as members. Columns that are
/// left out of a row are 0, false or empty.
/// </summary>
public static class TableWriter
{
    static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>Tables whose rows the game reads in the order of their keys, from 1 until a key is missing. Rows after a gap would never be read.</summary>
    static readonly string[] counted = ["Auction", "CombatStrength", "Fashion", "ItemEvent", "ItemRefine", "ItemReinfoce", "ItemRoleJueXing", "PlayerCombination"];

    /// <summary>Tables that can have several rows with the same key. In all other tables, the game only finds the first row with a key.</summary>
    static readonly string[] grouped = ["ClientMonsterGenerator", "ClientStoryTable", "RoleName"];

    /// <summary>The error message for a reference to a missing row lists the existing keys, unless there are more than this.</summary>
    const int MaxListedKeys = 20;

    /// <summary>Writes the file of every table into <paramref name="target"/>. Tables without rows get an empty file.</summary>
    /// <returns>The rows in JSON, keyed by table.</returns>
    public static IReadOnlyDictionary<string, string> WriteAll(string source, string target)
    {
        Directory.CreateDirectory(target);
        CheckNames(source);
        var rows = TableSources.Read(source);
        var faults = TableDescriptors.All.AsParallel().Select(table =>
        {
            try
            {
                var bytes = Write(table, rows.GetValueOrDefault(table.Name, "[]"));
                File.WriteAllBytes(Path.Combine(target, table.Name + ".bin.bytes"), bytes);
                CheckKeys(table, rows.GetValueOrDefault(table.Name, "[]"));
                return null;
            }
            catch (TableSourceException fault)
            {
                return fault.Message;
            }
        }).OfType<string>().Order(StringComparer.Ordinal).ToList();
        if (faults.Count == 0) faults = [.. FindMissingReferences(rows)];
        if (faults.Count > 0) throw new TableSourceException(string.Join('\n', faults));
        return rows;
    }

    static void CheckKeys(TableDescriptor table, string json)
    {
        using var document = Parse(table, json);
        var rows = document.RootElement.EnumerateArray().Select(row => KeyOf(table, row)).ToList();
        var keys = rows.ToHashSet();
        var duplicates = rows.CountBy(static row => row).Where(static row => row.Value > 1).Select(static row => row.Key).ToList();
        if (duplicates.Count > 0 && !grouped.Contains(table.Name)) throw new TableSourceException($"{table.Name}: there is more than one row with the key {string.Join(", ", duplicates)}");
        var missing = counted.Contains(table.Name) ? Enumerable.Range(1, keys.Count).FirstOrDefault(number => !keys.Contains(number.ToString(CultureInfo.InvariantCulture))) : 0;
        if (missing > 0) throw new TableSourceException($"{table.Name}: rows must be numbered from 1 without gaps, but {missing} is missing");
    }

    static string KeyOf(TableDescriptor table, JsonElement row) => row.TryGetProperty(table.Columns[0].Name, out var key) ? key.ToString() : "0";

    /// <summary>Returns an error for each row that refers to a missing row of another table.</summary>
    static IEnumerable<string> FindMissingReferences(IReadOnlyDictionary<string, string> written)
    {
        var rows = TableDescriptors.All.ToDictionary(static table => table.Name, table =>
        {
            using var document = Parse(table, written.GetValueOrDefault(table.Name, "[]"));
            return document.RootElement.Clone().EnumerateArray().ToList();
        });
        var keys = TableDescriptors.All.ToDictionary(static table => table.Name, table => rows[table.Name].Select(row => KeyOf(table, row)).ToHashSet());
        foreach (var table in TableDescriptors.All)
            foreach (var column in table.Columns)
            {
                if (column.Names == null) continue;
                var known = keys[column.Names];
                var hint = known.Count > MaxListedKeys ? "" : known.Count == 0 ? ", which is empty" : $". Available rows: {string.Join(", ", known)}";
                foreach (var row in rows[table.Name])
                {
                    if (!row.TryGetProperty(column.Name, out var value)) continue;
                    foreach (var number in column.IsVector ? value.EnumerateArray().ToArray() : [value])
                        if (number.GetInt32() > 0 && !known.Contains(number.ToString()))
                            yield return $"{table.Name}, {table.Columns[0].Name} {KeyOf(table, row)}: {column.Name} {number} does not exist in {column.Names}{hint}";
                }
            }
    }

    public static byte[] Write(string tableName, string json) =>
        Write(TableDescriptors.All.Single(table => table.Name == tableName), json);

    public static byte[] Write(TableDescriptor table, string json)
    {
        using var document = Parse(table, json);
        if (document.RootElement.ValueKind != JsonValueKind.Array) throw new TableSourceException($"{table.Name}: the rows must be in an array");

        var columns = table.Columns.Select((column, slot) => (column, slot)).ToDictionary(entry => entry.column.Name);
        var builder = new FlatBufferBuilder(4096);
        var rows = document.RootElement.EnumerateArray().Select((row, index) => WriteRow(builder, table, columns, row, index)).ToArray();

        var data = rows.Length > 0 ? Offsets(builder, rows) : 0;
        builder.StartTable(1);
        builder.AddOffset(0, data, 0);
        builder.Finish(builder.EndTable());
        return builder.SizedByteArray();
    }

    static JsonDocument Parse(TableDescriptor table, string json)
    {
        try
        {
            return JsonDocument.Parse(json, Lenient);
        }
        catch (JsonException error)
        {
            throw new TableSourceException($"{table.Name}: {error.Message}", error);
        }
    }

    static void CheckNames(string source)
    {
        if (!Directory.Exists(source)) return;
        var known = TableDescriptors.All.Select(table => table.Name).ToHashSet();
        var unknown = Directory.GetFiles(source, "*.json").Select(path => Path.GetFileNameWithoutExtension(path)!).Where(name => !known.Contains(name)).ToList();
        if (unknown.Count > 0) throw new TableSourceException($"There is no table named {string.Join(", ", unknown)}");
    }

    /// <summary>Writes a row and returns its offset. In FlatBuffers, strings and vectors have to be written before the row that refers to them.</summary>
    static int WriteRow(
        FlatBufferBuilder builder, TableDescriptor table, Dictionary<string, (ColumnDescriptor Column, int Slot)> columns, JsonElement row, int index)
    {
        if (row.ValueKind != JsonValueKind.Object) throw new TableSourceException($"{table.Name}, row {index + 1}: a row must be an object");
        var place = $"{table.Name}, {table.Columns[0].Name} {KeyOf(table, row)}";
        var placed = new List<(ColumnDescriptor Column, int Slot, JsonElement Value, int Offset)>();
        foreach (var member in row.EnumerateObject())
        {
            if (!columns.TryGetValue(member.Name, out var column))
                throw new TableSourceException($"{place}: there is no column {member.Name}");
            if (column.Column.IsSecret)
                throw new TableSourceException($"{place}: {member.Name} is secret and must not be in a file that players receive");
            try
            {
                placed.Add((column.Column, column.Slot, member.Value, WriteContent(builder, column.Column, member.Value)));
            }
            catch (Exception error) when (error is FormatException or InvalidOperationException)
            {
                throw new TableSourceException($"{place}: {member.Value.GetRawText()} is not a valid value for {member.Name}", error);
            }
        }

        builder.StartTable(table.Columns.Count);
        foreach (var (column, slot, value, offset) in placed)
        {
            if (column.IsVector || column.Type == "string") builder.AddOffset(slot, offset, 0);
            else AddScalar(builder, column, slot, value);
        }
        return builder.EndTable();
    }

    /// <summary>Writes the string or vector of a column and returns its offset. For scalar values, only checks that they are valid.</summary>
    static int WriteContent(FlatBufferBuilder builder, ColumnDescriptor column, JsonElement value)
    {
        if (!column.IsVector)
        {
            if (column.Type == "string") return Text(builder, value);
            Scalar(column.Type, value);
            return 0;
        }

        var elements = value.EnumerateArray().ToArray();
        if (column.Type == "string") return Offsets(builder, Array.ConvertAll(elements, element => Text(builder, element)));

        var numbers = Array.ConvertAll(elements, element => Scalar(column.Type, element));
        var width = WidthOf(column.Type);
        builder.StartVector(width, numbers.Length, width);
        foreach (var number in numbers.Reverse())
        {
            if (column.Type == "float") builder.AddFloat((float)number);
            else if (width == 4) builder.AddInt((int)number);
            else if (width == 2) builder.AddShort((short)number);
            else builder.AddByte((byte)number);
        }
        return builder.EndVector().Value;
    }

    /// <summary>Writes a vector of offsets to objects that have already been written.</summary>
    static int Offsets(FlatBufferBuilder builder, int[] places)
    {
        builder.StartVector(4, places.Length, 4);
        foreach (var place in places.Reverse()) builder.AddOffset(place);
        return builder.EndVector().Value;
    }

    static void AddScalar(FlatBufferBuilder builder, ColumnDescriptor column, int slot, JsonElement value)
    {
        var number = Scalar(column.Type, value);
        switch (column.Type)
        {
            case "float":
                builder.AddFloat(slot, (float)number, 0);
                break;
            case "int32":
                builder.AddInt(slot, (int)number, 0);
                break;
            case "int16":
                builder.AddShort(slot, (short)number, 0);
                break;
            default:
                builder.AddByte(slot, (byte)number, 0);
                break;
        }
    }

    /// <summary>Returns the value as a number. Throws a format exception if it does not fit the type.</summary>
    static double Scalar(string type, JsonElement value) => type switch
    {
        "bool" => value.GetBoolean() ? 1 : 0,
        "uint8" => value.GetByte(),
        "int16" => value.GetInt16(),
        "int32" => value.GetInt32(),
        _ => (double)value.GetSingle(), // Without the cast, the whole expression would be a float, which cannot hold large integers.
    };

    static int Text(FlatBufferBuilder builder, JsonElement value) =>
        builder.CreateSharedString(value.GetString() ?? throw new FormatException("A string cannot be null")).Value;

    static int WidthOf(string type) => type switch
    {
        "int16" => 2,
        "uint8" or "bool" => 1,
        _ => 4,
    };
}

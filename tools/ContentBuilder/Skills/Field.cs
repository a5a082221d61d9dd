using System.Text.Json.Nodes;
using GCGame.Table;

namespace ContentBuilder.Skills;

/// <summary>What a field names.</summary>
enum Means { Value, Effect, Sound, Buff, Role, Body, Type, Calling, Unit }

/// <summary>A field as authors write it, and the place of its value in a table's row.</summary>
/// <param name="Name">What authors write.</param>
/// <param name="Column">Of the table.</param>
/// <param name="Slot">In a column that holds several values.</param>
/// <param name="Means">Other things are named, not numbered.</param>
sealed record Field(string Name, string Column, int Slot = -1, Means Means = Means.Value)
{
    /// <summary>What a row has that leaves the field out; without it 0 or nothing.</summary>
    public double Default { get; init; }

    /// <summary>The words that may stand here, for 0, 1, 2 and so on.</summary>
    public string[]? Words { get; init; }
}

/// <summary>A row that is being filled.</summary>
sealed class Row(string table)
{
    readonly IReadOnlyDictionary<string, ColumnDescriptor> columns = TableDescriptors.All.Single(t => t.Name == table).Columns.ToDictionary(static c => c.Name);

    public string Table => table;
    public IEnumerable<string> Columns => columns.Keys;
    public JsonObject Values { get; } = [];

    /// <summary>Puts each field of the source to its place.</summary>
    /// <param name="shift">Slots that they stand behind their usual ones.</param>
    public void Fill(SourceValue source, IEnumerable<Field> fields, Names names, int shift = 0)
    {
        foreach (var field in fields)
        {
            var slot = field.Slot < 0 ? field.Slot : field.Slot + shift;
            if (source.Find(field.Name) is { } value) Put(field.Column, slot, Read(field, value, names));
            else if (field.Default != 0) Put(field.Column, slot, field.Default);
        }
    }

    public void Put(string column, int slot, JsonNode value)
    {
        if (slot < 0)
        {
            Values[column] = value;
            return;
        }
        if (Values[column] is not JsonArray slots) Values[column] = slots = [];
        while (slots.Count <= slot) slots.Add(columns[column].Type == "string" ? "" : 0);
        slots[slot] = value;
    }

    JsonNode Read(Field field, SourceValue value, Names names)
    {
        var type = columns[field.Column].Type;
        if (type == "string") return value.Text;
        if (type == "bool") return value.Flag;
        if (field.Words is { } words)
        {
            var word = Array.IndexOf(words, value.Text);
            return word >= 0 ? word : throw value.Fault($"{field.Name} must be one of {string.Join(", ", words)}");
        }
        if (field.Means != Means.Value) return names.Find(field.Means, value);
        var number = value.IsFlag ? value.Flag ? 1 : 0 : value.Number;
        var (least, most) = type switch
        {
            "uint8" => (0, byte.MaxValue),
            "int16" => (short.MinValue, short.MaxValue),
            "int32" => (int.MinValue, int.MaxValue),
            _ => (double.MinValue, double.MaxValue),
        };
        if (number < least || number > most) throw value.Fault($"{field.Name} must be from {least} to {most}");
        if (type != "float" && number != Math.Floor(number)) throw value.Fault($"{field.Name} must be a whole number");
        return type == "float" ? (float)number : (long)number;
    }
}

using System.Text.Json.Nodes;
using GCGame.Table;

namespace ContentBuilder.Skills;

/// <summary>What the value of a field refers to. References are written as names and stored as IDs.</summary>
enum Means { Value, Effect, Sound, Buff, Role, Body, Type, Calling, Unit }

/// <summary>A named field in the source files, and the table column that contains its value.</summary>
/// <param name="Name">The name in the source files.</param>
/// <param name="Slot">The index in a column that contains several values, or -1.</param>
sealed record Field(string Name, string Column, int Slot = -1, Means Means = Means.Value)
{
    /// <summary>The value that is used if the field is left out.</summary>
    public double Default { get; init; }

    /// <summary>The words that can be written as the value. They are stored as their index.</summary>
    public string[]? Words { get; init; }
}

/// <summary>A table row that is being filled.</summary>
sealed class Row(string table)
{
    readonly IReadOnlyDictionary<string, ColumnDescriptor> columns = TableDescriptors.All.Single(t => t.Name == table).Columns.ToDictionary(static c => c.Name);

    public string Table => table;
    public IEnumerable<string> Columns => columns.Keys;
    public JsonObject Values { get; } = [];

    /// <summary>Copies all given fields from the source to their columns.</summary>
    /// <param name="shift">An offset that is added to each field's index in its column.</param>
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
        var (min, max) = type switch
        {
            "uint8" => (0, byte.MaxValue),
            "int16" => (short.MinValue, short.MaxValue),
            "int32" => (int.MinValue, int.MaxValue),
            _ => (double.MinValue, double.MaxValue),
        };
        if (number < min || number > max) throw value.Fault($"{field.Name} must be from {min} to {max}");
        if (type != "float" && number != Math.Floor(number)) throw value.Fault($"{field.Name} must be a whole number");
        return type == "float" ? (float)number : (long)number;
    }
}

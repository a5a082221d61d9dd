/*
 * Parses a JSON file into a tree in which each value knows its line, so mistakes found long after
 * parsing can still be reported with their place. Read starts the recursion: the private
 * constructor reads one value and calls ReadMembers or ReadItems, which call it again for nested
 * values, all advancing one reader passed by reference. Callers then use the typed properties,
 * which throw a TableSourceException if the value has another type.
 */
using System.Text;
using System.Text.Json;
using ContentBuilder.Tables;

namespace ContentBuilder.Skills;

/// <summary>A JSON value with its file and line, which are needed for error messages.</summary>
sealed class SourceValue
{
    static readonly JsonReaderOptions lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly string file;
    readonly int line;
    /// <summary>A string, number, Boolean, list or dictionary.</summary>
    readonly object? content;

    SourceValue(string file, int line, object content) => (this.file, this.line, this.content) = (file, line, content);

    SourceValue(string file, byte[] source, ref Utf8JsonReader reader)
    {
        (this.file, line) = (file, source.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n') + 1);
        // The file name is set before this because ReadMembers and ReadItems pass it on to nested
        // values. JSON null becomes null content, which the typed properties reject.
        content = reader.TokenType switch
        {
            JsonTokenType.StartObject => ReadMembers(source, ref reader),
            JsonTokenType.StartArray => ReadItems(source, ref reader),
            JsonTokenType.String => reader.GetString(),
            JsonTokenType.Number => reader.GetDouble(),
            JsonTokenType.True => true,
            JsonTokenType.False => false,
            _ => null,
        };
    }

    public static SourceValue Read(string path)
    {
        var name = Path.GetFileName(path);
        var source = File.ReadAllBytes(path);
        try
        {
            // The reader does not accept a byte order mark. It is cut off source itself, as token
            // positions must match the array in which newlines are counted.
            var reader = new Utf8JsonReader(source.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? source = source[3..] : source, lenient);
            reader.Read();
            var whole = new SourceValue(name, source, ref reader);
            // Throws if anything but white space or comments follows the value.
            reader.Read();
            return whole;
        }
        catch (JsonException fault)
        {
            // LineNumber counts from 0.
            throw new TableSourceException($"{name}, line {fault.LineNumber + 1}: {fault.Message}", fault);
        }
    }

    public IReadOnlyDictionary<string, SourceValue> Members => content as Dictionary<string, SourceValue> ?? throw Fault("expected an object");
    public IReadOnlyList<SourceValue> Items => content as List<SourceValue> ?? throw Fault("expected a list");
    public string Text => content as string ?? throw Fault("expected a string");
    public double Number => content as double? ?? throw Fault("expected a number");
    public bool Flag => content as bool? ?? throw Fault("expected true or false");
    public string FileName => file;
    public bool IsText => content is string;
    public bool IsFlag => content is bool;

    /// <summary>
    /// For required members. Find is for optional ones and returns null if the name is absent. A
    /// member written as null is still found, and fails when its content is read.
    /// </summary>
    public SourceValue this[string name] => Find(name) ?? throw Fault($"{name} is missing");

    public SourceValue? Find(string name) => Members.GetValueOrDefault(name);

    /// <summary>If a plain string was written instead of an object, returns an object with the string as its only field.</summary>
    public SourceValue OrField(string name) => IsText ? new SourceValue(file, line, new Dictionary<string, SourceValue> { [name] = this }) : this;

    /// <summary>Throws an exception if there is a member that is not in the list of fields.</summary>
    public void CheckNames(Field[] fields, params string[] others)
    {
        foreach (var (name, value) in Members)
            if (!others.Contains(name) && !fields.Any(f => f.Name == name))
                throw value.Fault($"there is no field {name} here. Available fields: {string.Join(", ", others.Concat(fields.Select(static f => f.Name)).Distinct())}");
    }

    /// <summary>
    /// Returns the exception instead of throwing it, so callers can use it in a throw expression
    /// after ?? or in a conditional.
    /// </summary>
    public TableSourceException Fault(string what) => new($"{file}, line {line}: {what}");

    Dictionary<string, SourceValue> ReadMembers(byte[] source, ref Utf8JsonReader reader)
    {
        var members = new Dictionary<string, SourceValue>();
        // The constructor leaves the reader on the last token of a value, so the next Read reaches
        // another name or the end of the object.
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            var name = reader.GetString()!;
            reader.Read();
            var member = new SourceValue(file, source, ref reader);
            if (!members.TryAdd(name, member)) throw member.Fault($"{name} is set twice");
        }
        return members;
    }

    List<SourceValue> ReadItems(byte[] source, ref Utf8JsonReader reader)
    {
        var items = new List<SourceValue>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) items.Add(new SourceValue(file, source, ref reader));
        return items;
    }
}

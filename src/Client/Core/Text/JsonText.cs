using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Parses JSON from servers, services and files. The JSON nodes of .NET would only report some errors when a value is accessed.</summary>
static class JsonText
{
    /// <summary>
    /// Parses JSON. If a key occurs twice, the last one is used. A string that contains half of a surrogate pair becomes null. If a key contains one,
    /// its entry is left out.
    /// </summary>
    /// <exception cref="JsonException">The text is not valid JSON.</exception>
    public static JsonNode? Read(string text) => Read(JsonElement.Parse(Encoding.UTF8.GetBytes(text)));

    static JsonNode? Read(JsonElement value)
    {
        switch (value.ValueKind)
        {
            case JsonValueKind.Object:
                var fields = new JsonObject();
                foreach (var field in value.EnumerateObject())
                    if (Whole(() => field.Name) is { } key) fields[key] = Read(field.Value);
                return fields;
            case JsonValueKind.Array:
                return new JsonArray([.. value.EnumerateArray().Select(Read)]);
            case JsonValueKind.String:
                return JsonValue.Create(Whole(value.GetString));
            default:
                return JsonValue.Create(value);
        }
    }

    static string? Whole(Func<string?> read)
    {
        try
        {
            return read();
        }
        catch (InvalidOperationException)
        {
            return null;
        }
    }
}

using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>JSON that servers, services and files send. The nodes of .NET alone would find some faults only when somebody looks at them.</summary>
static class JsonText
{
    /// <summary>
    /// Of keys that stand twice the last one counts. A text with half of a character in it is none, and a key like that isn't there.
    /// </summary>
    /// <exception cref="JsonException">It is no JSON.</exception>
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

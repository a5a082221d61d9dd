using System.Text.Json;

namespace ContentBuilder;

/// <summary>Imports templates and scenes. They are packed unchanged, and every bundle they mention is added as a reference.</summary>
sealed class TemplateImporter : IAssetImporter
{
    static readonly JsonDocumentOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public IReadOnlyList<string> Extensions => [".json"];

    public void Import(SourceAsset source)
    {
        try
        {
            using var document = JsonDocument.Parse(source.Bytes, options);
            if (document.RootElement.ValueKind != JsonValueKind.Object) throw source.Fault("a template must be a JSON object");
            Collect(document.RootElement, source);
            source.Add(document.RootElement.TryGetProperty("objects", out _) ? "scene" : "template", source.Bytes);
        }
        catch (JsonException e)
        {
            throw source.Fault($"line {e.LineNumber + 1}: {e.Message}");
        }
    }

    /// <summary>
    /// Collects references of the form "bundle:asset". Other strings with a colon are collected too, but the packer drops those that match no bundle.
    /// </summary>
    static void Collect(JsonElement json, SourceAsset source)
    {
        switch (json.ValueKind)
        {
            case JsonValueKind.Object:
                foreach (var member in json.EnumerateObject()) Collect(member.Value, source);
                break;
            case JsonValueKind.Array:
                foreach (var item in json.EnumerateArray()) Collect(item, source);
                break;
            case JsonValueKind.String:
                var text = json.GetString()!;
                var cut = text.LastIndexOf(':');
                if (cut > 0 && text[0] != '@' && !text.AsSpan().ContainsAny(" \n")) source.Refer(text[..cut]);
                break;
        }
    }
}

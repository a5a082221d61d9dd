/*
 * Builds a material from JSON by feeding each entry through the same public setters that other
 * code uses. The shader is found first, because its defaults are stored by the constructor and its
 * declared properties decide which values are accepted.
 */
using System.Text.Json;

namespace Engine;

public sealed partial class Material
{
    /// <summary>
    /// Reads a material in the format <c>{ "shader": "Name", "queue": 3000, "keywords": ["A"], "values": { "_Color": [1, 1, 1, 1], "_MainTex":
    /// ":Skin" } }</c>. Missing shaders and unknown values are logged, but the material is still created.
    /// </summary>
    /// <param name="find">Finds the texture for a reference.</param>
    public static Material Read(ReadOnlyMemory<byte> json, string file, Func<string, Texture?> find)
    {
        // Comments and trailing commas are accepted. The elements read below are only valid until
        // the document is disposed of on return.
        using var document = JsonDocument.Parse(json, new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var root = document.RootElement;
        var shaderName = root.TryGetProperty("shader", out var s) ? s.GetString() ?? "" : "";
        var shader = Shader.Find(shaderName);
        if (shader == null) Log.Error($"{file}: there is no shader \"{shaderName}\".");
        var material = new Material(shader);
        if (root.TryGetProperty("queue", out var queue)) material.Queue = queue.GetInt32();
        // Only the first two numbers matter here, as the conversions drop the others.
        if (root.TryGetProperty("scale", out var scale)) material.MainScale = (Vector3)Numbers(scale);
        if (root.TryGetProperty("offset", out var offset)) material.MainOffset = (Vector3)Numbers(offset);
        // Keywords are kept even if the shader does not offer them, but they then have no effect
        // on Variant.
        if (root.TryGetProperty("keywords", out var words))
            foreach (var word in words.EnumerateArray()) material.Keyword(word.GetString() ?? "", true);
        // Without a shader, Has would reject every value and log a warning for each, although the
        // missing shader has already been reported.
        if (shader == null || !root.TryGetProperty("values", out var given)) return material;
        foreach (var value in given.EnumerateObject())
        {
            if (!material.Has(value.Name))
            {
                Log.Warning($"{file}: the shader \"{shaderName}\" has no property {value.Name}.");
                continue;
            }
            switch (value.Value.ValueKind)
            {
                case JsonValueKind.String:
                    var texture = find(value.Value.GetString()!);
                    if (texture == null) Log.Error($"{file}: {value.Name}: there is no texture {value.Value.GetString()}.");
                    // The replacement picture takes the place of a texture that was not found, so
                    // the property does not stay empty.
                    material.Set(value.Name, texture != null ? texture : Picture.Replacement());
                    break;
                case JsonValueKind.Number: material.Set(value.Name, value.Value.GetSingle()); break;
                default: material.Set(value.Name, Numbers(value.Value)); break;
            }
        }
        return material;
    }

    static Vector4 Numbers(JsonElement json)
    {
        // Missing numbers keep these defaults and those after the fourth are ignored: [1, 0.5]
        // gives (1, 0.5, 0, 1).
        Span<float> v = [0f, 0f, 0f, 1f];
        var i = 0;
        foreach (var n in json.EnumerateArray())
            if (i < 4) v[i++] = n.GetSingle();
        return new Vector4(v[0], v[1], v[2], v[3]);
    }
}

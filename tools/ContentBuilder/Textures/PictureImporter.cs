using Engine;

namespace ContentBuilder.Textures;

/// <summary>
/// Imports images. Textures for 3D scenes have mipmaps and repeat. Images for windows have no mipmaps and do not repeat. "x.cube.png" is a cube map
/// with six squares side by side: right, left, up, down, forward, back.
/// </summary>
sealed class PictureImporter : IAssetImporter
{
    static readonly string[] flatFolders = ["ui/", "builtin/", "Texture/"];

    public IReadOnlyList<string> Extensions => [".cube.png", ".png", ".jpg", ".jpeg"];

    public void Import(SourceAsset source)
    {
        var cube = source.Path.EndsWith(".cube.png", StringComparison.OrdinalIgnoreCase);
        var flat = cube || flatFolders.Any(f => source.Path.StartsWith(f, StringComparison.Ordinal));
        var picture = new Picture(1, 1, PictureFormat.Rgba, mipmaps: !flat) { Name = source.Path, Wrap = flat ? TextureWrap.Clamp : TextureWrap.Repeat };
        if (!picture.Load(source.Bytes)) throw source.Fault("this is not a PNG or JPEG image");
        source.Add(cube ? CubeMap.Kind : Picture.Kind, picture.Pack());
    }
}

/// <summary>Imports handwritten materials in the text format that <see cref="Material.Read"/> describes.</summary>
sealed class MaterialImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".material.json"];

    public void Import(SourceAsset source)
    {
        try
        {
            using var json = System.Text.Json.JsonDocument.Parse(source.Bytes, new() { CommentHandling = System.Text.Json.JsonCommentHandling.Skip, AllowTrailingCommas = true });
            if (json.RootElement.TryGetProperty("values", out var values))
                foreach (var value in values.EnumerateObject())
                    if (value.Value.ValueKind == System.Text.Json.JsonValueKind.String && value.Value.GetString()!.LastIndexOf(':') is > 0 and var cut) source.Refer(value.Value.GetString()![..cut]);
        }
        catch (System.Text.Json.JsonException e)
        {
            throw source.Fault($"line {e.LineNumber + 1}: {e.Message}");
        }
        source.Add(Material.Kind, source.Bytes);
    }
}

/// <summary>Imports shaders. A file that only contains the line "//! use NAME" makes one of the engine's own shaders available.</summary>
sealed class ShaderImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".shader"];
    public void Import(SourceAsset source) => source.Add(Shader.Kind, source.Bytes);
}

using Engine;

namespace WidgetKit;

/// <summary>An image in an atlas. Its position is in pixels from the upper left corner. Its border keeps its size when the image is stretched.</summary>
public sealed class AtlasSprite
{
    public string Name { get; init; } = "";
    public int X { get; init; }
    public int Y { get; init; }
    public int Width { get; init; }
    public int Height { get; init; }
    /// <summary>Gets the border in the order left, bottom, right, top.</summary>
    public Vector4 Border { get; init; }
    /// <summary>Gets the number of transparent pixels that were trimmed on each side: left, bottom, right, top.</summary>
    public Vector4 Padding { get; init; }
}

/// <summary>A collection of named images in one texture.</summary>
public sealed partial class Atlas : EngineObject
{
    readonly Dictionary<string, AtlasSprite> sprites = new(StringComparer.Ordinal);

    public Atlas(string name, IEnumerable<AtlasSprite> sprites)
    {
        Name = name;
        foreach (var sprite in sprites) this.sprites[sprite.Name] = sprite;
    }

    /// <summary>Gets or sets the size of an image pixel in units.</summary>
    public float PixelSize { get; set; } = 1f;
    public Texture? Texture { get; private set; }
    public IReadOnlyCollection<AtlasSprite> Sprites => sprites.Values;

    /// <summary>Returns the sprite with this exact name, or null.</summary>
    public AtlasSprite? Find(string? name) => name is null ? null : sprites.GetValueOrDefault(name);

    /// <summary>
    /// Sets the pixels, starting with the bottom row. Most atlases share a texture so that whole windows can be drawn with one call. Only very large
    /// ones get their own.
    /// </summary>
    public void SetPixels(int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (TexturePage.Takes(width, height))
        {
            (Texture, left, var bottom) = TexturePage.AddSheet(width, height, rgba);
            top = bottom + height;
            return;
        }
        var own = new Picture(width, height, PictureFormat.Rgba) { Name = Name, Wrap = TextureWrap.Clamp };
        own.SetBlock(0, 0, width, height, rgba);
        own.Apply();
        (Texture, left, top) = (own, 0, height);
    }

    int left, top;

    /// <summary>Returns the texture coordinates of a point in the atlas, given in pixels from the upper left corner.</summary>
    internal Vector2 Uv(float x, float y) => Texture != null ? new Vector2((left + x) / Texture.Width, (top - y) / Texture.Height) : default;
}

using Engine;

namespace WidgetKit;

/// <summary>One picture of an atlas: its place in pixels from the upper left corner, and the border that stays when it is stretched.</summary>
public sealed class AtlasSprite
{
    public string Name { get; init; } = "";
    public int X { get; init; }
    public int Y { get; init; }
    public int Width { get; init; }
    public int Height { get; init; }
    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Border { get; init; }
    /// <summary>Empty pixels that were cut off around the picture: left, bottom, right, top.</summary>
    public Vector4 Padding { get; init; }
}

/// <summary>Many small pictures by name.</summary>
public sealed partial class Atlas : EngineObject
{
    readonly Dictionary<string, AtlasSprite> sprites = new(StringComparer.Ordinal);

    public Atlas(string name, IEnumerable<AtlasSprite> sprites)
    {
        Name = name;
        foreach (var sprite in sprites) this.sprites[sprite.Name] = sprite;
    }

    /// <summary>Units per pixel of the pictures.</summary>
    public float PixelSize { get; set; } = 1f;
    public Texture? Texture { get; private set; }
    public IReadOnlyCollection<AtlasSprite> Sprites => sprites.Values;

    /// <summary>By exact name; none when absent or empty.</summary>
    public AtlasSprite? Find(string? name) => name is null ? null : sprites.GetValueOrDefault(name);

    /// <summary>Takes the pixels, rows from the bottom. All but very large atlases share textures, so that windows are drawn at once.</summary>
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

    /// <summary>Where a point of the atlas lies in its texture; pixels from the upper left corner.</summary>
    internal Vector2 Uv(float x, float y) => Texture != null ? new Vector2((left + x) / Texture.Width, (top - y) / Texture.Height) : default;
}

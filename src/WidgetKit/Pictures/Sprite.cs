using Engine;

namespace WidgetKit;

/// <summary>A picture of an atlas, by name. An unknown or empty name draws nothing.</summary>
public class Sprite : PictureWidget
{
    Atlas? atlas;
    string spriteName = "";

    public Atlas? Atlas
    {
        get => atlas != null ? atlas : null;
        set
        {
            if (atlas == value) return;
            atlas = value;
            MarkChanged();
        }
    }

    public string SpriteName
    {
        get => spriteName;
        set => Change(ref spriteName, value ?? "");
    }

    /// <summary>None when the atlas has no such picture.</summary>
    public AtlasSprite? Picture => atlas != null ? atlas.Find(spriteName) : null;

    public override Vector4 Border
    {
        get => Picture is { } p && atlas != null ? p.Border * atlas.PixelSize : default;
        set { }
    }

    public override Texture? Texture
    {
        get => atlas != null ? atlas.Texture : null;
        set { }
    }

    protected override bool FindPicture(out PictureArea area)
    {
        area = default;
        if (Picture is not { } p || atlas == null || atlas.Texture == null) return false;
        Vector2 low = atlas.Uv(p.X, p.Y + p.Height), high = atlas.Uv(p.X + p.Width, p.Y);
        var unit = atlas.PixelSize;
        area = new PictureArea
        {
            Uv = new Vector4(low.x, low.y, high.x, high.y), Size = new Vector2(p.Width * unit, p.Height * unit), Border = p.Border * unit, Padding = p.Padding * unit,
        };
        return true;
    }

    /// <summary>The picture's own size.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (Picture is not { } p || atlas == null || Style == PictureStyle.Tiled) return;
        SetSize(
            Even(p.Width + Maths.Nearest(p.Padding.x + p.Padding.z)), Even(p.Height + Maths.Nearest(p.Padding.y + p.Padding.w)));

        // Odd sizes around a centre would blur every edge by half a pixel.
        int Even(int pixels)
        {
            var v = Maths.Nearest(pixels * atlas.PixelSize);
            return (v & 1) == 1 ? v + 1 : v;
        }
    }
}

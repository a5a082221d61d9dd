using Engine;

namespace WidgetKit;

/// <summary>Shows an image from an atlas. If the atlas has no image with this name, nothing is drawn.</summary>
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

    /// <summary>Gets the image, or null if the atlas does not contain it.</summary>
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

    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (Picture is not { } p || atlas == null || Style == PictureStyle.Tiled) return;
        SetSize(
            Even(p.Width + Maths.Nearest(p.Padding.x + p.Padding.z)), Even(p.Height + Maths.Nearest(p.Padding.y + p.Padding.w)));

        // Round up to an even size. Widgets with odd sizes are blurred when centred, because their edges are half a pixel off.
        int Even(int pixels)
        {
            var v = Maths.Nearest(pixels * atlas.PixelSize);
            return (v & 1) == 1 ? v + 1 : v;
        }
    }
}

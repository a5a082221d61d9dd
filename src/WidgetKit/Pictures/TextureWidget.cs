using Engine;

namespace WidgetKit;

/// <summary>Shows a texture, such as a single image or the output of a camera.</summary>
public class TextureWidget : PictureWidget
{
    Texture? texture;
    Rect uvRect = new(0f, 0f, 1f, 1f);
    Vector4 border;
    bool cover, round;

    public override Texture? Texture
    {
        get => texture != null ? texture : null;
        set
        {
            if (texture == value) return;
            texture = value;
            MarkChanged();
            if (Panel != null) Panel.MarkOrder();
        }
    }

    /// <summary>Gets or sets the part of the texture to show.</summary>
    public Rect UvRect { get => uvRect; set => Change(ref uvRect, value); }
    public override Vector4 Border { get => border; set => Change(ref border, value); }
    /// <summary>Whether the image fills the whole area without being distorted. Parts outside the area are cropped.</summary>
    public bool Cover { get => cover; set => Change(ref cover, value); }

    /// <summary>Whether only a circle within the area is shown.</summary>
    public bool Round { get => round; set => Change(ref round, value); }

    public override void OnFill(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours)
    {
        if (!round) base.OnFill(vertices, uv, colours);
        else if (FindPicture(out var area)) new Quads(vertices, uv, colours, Colour).AddDisc(LocalEdges, area.Uv);
    }

    protected override bool FindPicture(out PictureArea area)
    {
        area = default;
        if (texture == null) return false;
        var uvRect = cover ? Covering(texture) : this.uvRect;
        area = new PictureArea
        {
            Uv = new Vector4(uvRect.x, uvRect.y, uvRect.x + uvRect.width, uvRect.y + uvRect.height),
            Size = new Vector2(texture.Width * uvRect.width, texture.Height * uvRect.height), Border = border,
        };
        return true;
    }

    Rect Covering(Texture picture)
    {
        var ratio = (float)Width / Height * uvRect.height * picture.Height / (uvRect.width * picture.Width);
        float w = uvRect.width * MathF.Min(1f, ratio), h = uvRect.height * MathF.Min(1f, 1f / ratio);
        return new Rect(uvRect.x + (uvRect.width - w) * 0.5f, uvRect.y + (uvRect.height - h) * 0.5f, w, h);
    }

    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (texture != null && Style != PictureStyle.Tiled) SetSize(texture.Width, texture.Height);
    }
}

/// <summary>Shows an image that is not part of an atlas.</summary>
public class SinglePicture : TextureWidget;

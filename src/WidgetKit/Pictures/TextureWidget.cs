using Engine;

namespace WidgetKit;

/// <summary>Shows a whole texture, a picture of its own or what a camera draws.</summary>
public class TextureWidget : PictureWidget
{
    private Texture? texture;
    private Rect uvRect = new(0f, 0f, 1f, 1f);
    private Vector4 border;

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

    /// <summary>The part of the texture that is shown.</summary>
    public Rect UvRect { get => uvRect; set => Change(ref uvRect, value); }
    public override Vector4 Border { get => border; set => Change(ref border, value); }

    protected override bool FindPicture(out PictureArea area)
    {
        area = default;
        if (texture == null) return false;
        area = new PictureArea
        {
            Uv = new Vector4(uvRect.x, uvRect.y, uvRect.x + uvRect.width, uvRect.y + uvRect.height),
            Size = new Vector2(texture.Width * uvRect.width, texture.Height * uvRect.height), Border = border,
        };
        return true;
    }

    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (texture != null && Style != PictureStyle.Tiled) SetSize(texture.Width, texture.Height);
    }
}

/// <summary>A single picture that is no part of an atlas.</summary>
public class SinglePicture : TextureWidget;

using Engine;

namespace WidgetKit;

/// <summary>A rectangle in a single colour. It uses the shared texture, so it needs no draw call of its own.</summary>
public sealed class Block : Widget
{
    static Picture? page;
    static Vector2 white;

    public override int MinimumWidth => 1;
    public override int MinimumHeight => 1;

    public override Texture? Texture
    {
        get
        {
            if (page == null)
            {
                var (where, x, y) = TexturePage.Add(4, 4, Enumerable.Repeat((byte)255, 64).ToArray());
                page = where;
                white = new Vector2((x + 2f) / where.Width, (y + 2f) / where.Height);
            }
            return page;
        }
        set { }
    }

    public override void OnFill(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours)
    {
        if (Texture == null) return;
        new Quads(vertices, uv, colours, Colour).Add(LocalEdges, new Vector4(white.x, white.y, white.x, white.y));
    }
}

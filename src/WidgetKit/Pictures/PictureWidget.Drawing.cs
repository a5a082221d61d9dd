using Engine;

namespace WidgetKit;

/// <summary>The part of a texture that a widget shows. Edges are in the order left, bottom, right, top.</summary>
public struct PictureArea
{
    public Vector4 Uv, Border, Padding;
    /// <summary>The natural size in units.</summary>
    public Vector2 Size;
}

public abstract partial class PictureWidget
{
    /// <summary>Finds the image to draw. Returns false if there is none.</summary>
    protected abstract bool FindPicture(out PictureArea area);

    public override void OnFill(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours)
    {
        if (!FindPicture(out var area)) return;
        var quads = new Quads(vertices, uv, colours, Colour);
        var edges = LocalEdges;
        if (flip is Flip.Horizontally or Flip.Both) (area.Uv.x, area.Uv.z, area.Border.x, area.Border.z) = (area.Uv.z, area.Uv.x, area.Border.z, area.Border.x);
        if (flip is Flip.Vertically or Flip.Both) (area.Uv.y, area.Uv.w, area.Border.y, area.Border.w) = (area.Uv.w, area.Uv.y, area.Border.w, area.Border.y);
        switch (style)
        {
            case PictureStyle.Automatic or PictureStyle.Sliced when area.Border != default: FillSliced(quads, edges, area); break;
            case PictureStyle.Tiled: FillTiled(quads, edges, area); break;
            case PictureStyle.Filled: FillPart(quads, Padded(edges, area), area.Uv); break;
            default: quads.Add(Padded(edges, area), area.Uv); break;
        }
    }

    /// <summary>Returns the part of an area that the trimmed image covers. The rest represents the transparent pixels that were cut off.</summary>
    static Vector4 Padded(Vector4 e, in PictureArea area)
    {
        if (area.Padding == default) return e;
        float fullW = area.Size.x + area.Padding.x + area.Padding.z, fullH = area.Size.y + area.Padding.y + area.Padding.w;
        float w = (e.z - e.x) / fullW, h = (e.w - e.y) / fullH;
        return new Vector4(e.x + area.Padding.x * w, e.y + area.Padding.y * h, e.z - area.Padding.z * w, e.w - area.Padding.w * h);
    }

    void FillSliced(in Quads quads, Vector4 e, in PictureArea area)
    {
        var b = area.Border;
        // If the area is too small for both borders, shrink them.
        float fitX = MathF.Min(1f, (e.z - e.x) / MathF.Max(1e-3f, b.x + b.z)), fitY = MathF.Min(1f, (e.w - e.y) / MathF.Max(1e-3f, b.y + b.w));
        Span<float> x = [e.x, e.x + b.x * fitX, e.z - b.z * fitX, e.z], y = [e.y, e.y + b.y * fitY, e.w - b.w * fitY, e.w];
        float perX = (area.Uv.z - area.Uv.x) / area.Size.x, perY = (area.Uv.w - area.Uv.y) / area.Size.y;
        Span<float> u = [area.Uv.x, area.Uv.x + b.x * perX, area.Uv.z - b.z * perX, area.Uv.z], v = [area.Uv.y, area.Uv.y + b.y * perY, area.Uv.w - b.w * perY, area.Uv.w];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (row == 1 && column == 1 && !fillCentre || x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
                quads.Add(new Vector4(x[column], y[row], x[column + 1], y[row + 1]), new Vector4(u[column], v[row], u[column + 1], v[row + 1]));
            }
        }
    }

    static void FillTiled(in Quads quads, Vector4 e, in PictureArea area)
    {
        if (area.Size.x < 1f || area.Size.y < 1f) return;
        for (var y = e.y; y < e.w - 0.01f; y += area.Size.y)
        {
            for (var x = e.x; x < e.z - 0.01f; x += area.Size.x)
            {
                // The last tile of a row or column is cropped.
                float w = MathF.Min(area.Size.x, e.z - x), h = MathF.Min(area.Size.y, e.w - y);
                var uv = area.Uv;
                uv.z = uv.x + (uv.z - uv.x) * w / area.Size.x;
                uv.w = uv.y + (uv.w - uv.y) * h / area.Size.y;
                quads.Add(new Vector4(x, y, x + w, y + h), uv);
            }
        }
    }

    void FillPart(in Quads quads, Vector4 e, Vector4 uv)
    {
        if (fillAmount < 0.001f) return;
        if (fillAmount > 0.999f)
        {
            quads.Add(e, uv);
            return;
        }
        switch (fillDirection)
        {
            case FillDirection.Horizontal:
                quads.AddPart(e, uv, invert ? new Vector4(1f - fillAmount, 0f, 1f, 1f) : new Vector4(0f, 0f, fillAmount, 1f));
                break;
            case FillDirection.Vertical:
                quads.AddPart(e, uv, invert ? new Vector4(0f, 1f - fillAmount, 1f, 1f) : new Vector4(0f, 0f, 1f, fillAmount));
                break;
            case FillDirection.Radial90:
                quads.AddSector(e, uv, new Vector4(0f, 0f, 1f, 1f), 0, fillAmount, invert);
                break;
            case FillDirection.Radial180:
                AddSectors(quads, e, uv, [(new Vector4(0f, 0f, 0.5f, 1f), 1), (new Vector4(0.5f, 0f, 1f, 1f), 0)]);
                break;
            default:
                // Clockwise from the top.
                AddSectors(quads, e, uv, [(new Vector4(0.5f, 0.5f, 1f, 1f), 0), (new Vector4(0.5f, 0f, 1f, 0.5f), 3), (new Vector4(0f, 0f, 0.5f, 0.5f), 2),
                    (new Vector4(0f, 0.5f, 0.5f, 1f), 1)]);
                break;
        }
    }

    /// <summary>Fills the parts one after another, each with a quarter turn, until the fill amount is used up.</summary>
    void AddSectors(in Quads quads, Vector4 e, Vector4 uv, ReadOnlySpan<(Vector4 Part, int Corner)> sectors)
    {
        var left = fillAmount * sectors.Length;
        for (var i = 0; i < sectors.Length && left > 0f; i++, left--)
        {
            var (part, corner) = sectors[invert ? sectors.Length - 1 - i : i];
            quads.AddSector(e, uv, part, corner, MathF.Min(1f, left), invert);
        }
    }
}

/// <summary>Adds quads to the vertex lists of a widget. Areas are in the order left, bottom, right, top.</summary>
readonly struct Quads(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours, Colour colour)
{
    public void Add(Vector4 e, Vector4 t)
    {
        Corner(e.x, e.y, t.x, t.y);
        Corner(e.x, e.w, t.x, t.w);
        Corner(e.z, e.w, t.z, t.w);
        Corner(e.z, e.y, t.z, t.y);
    }

    /// <summary>Adds only a part of the area. The edges of the part are relative to the area, from 0 to 1.</summary>
    public void AddPart(Vector4 e, Vector4 t, Vector4 part) => Add(Part(e, part), Part(t, part));

    /// <summary>
    /// Adds the sector that a clock hand covers when it turns clockwise around one corner of a part: 0 lower left (starting at the top), 1 lower
    /// right, 2 upper right, 3 upper left. If <paramref name="back"/> is true, the hand starts at the other end.
    /// </summary>
    public void AddSector(Vector4 e, Vector4 t, Vector4 part, int corner, float amount, bool back)
    {
        // Coordinates are relative to the part, with the corner at the origin and the hand starting along the y axis.
        var angle = amount * MathF.PI / 2f;
        if (amount >= 0.999f)
        {
            AddPart(e, t, part);
            return;
        }
        var (s, c) = MathF.SinCos(angle);
        var tip = s <= c ? new Vector2(s / c, 1f) : new Vector2(1f, c / s);
        Span<Vector2> piece = s <= c ? [default, new Vector2(0f, 1f), tip, tip] : [default, new Vector2(0f, 1f), new Vector2(1f, 1f), tip];
        foreach (var point in piece)
        {
            // Mirrored at the diagonal, the hand starts along the x axis and turns the other way.
            var p = back ? new Vector2(point.y, point.x) : point;
            p = corner switch
            {
                1 => new Vector2(1f - p.y, p.x),
                2 => new Vector2(1f - p.x, 1f - p.y),
                3 => new Vector2(p.y, 1f - p.x),
                _ => p,
            };
            float x = part.x + (part.z - part.x) * p.x, y = part.y + (part.w - part.y) * p.y;
            Corner(e.x + (e.z - e.x) * x, e.y + (e.w - e.y) * y, t.x + (t.z - t.x) * x, t.y + (t.w - t.y) * y);
        }
    }

    /// <summary>Adds the circle that fits the area. Each quad covers two thin slices.</summary>
    public void AddDisc(Vector4 e, Vector4 t)
    {
        const int slices = 48;
        for (var i = 0; i < slices; i += 2)
        {
            Corner((e.x + e.z) * 0.5f, (e.y + e.w) * 0.5f, (t.x + t.z) * 0.5f, (t.y + t.w) * 0.5f);
            for (var j = i; j <= i + 2; j++)
            {
                var (s, c) = MathF.SinCos(j * MathF.Tau / slices);
                float x = 0.5f + 0.5f * s, y = 0.5f + 0.5f * c;
                Corner(e.x + (e.z - e.x) * x, e.y + (e.w - e.y) * y, t.x + (t.z - t.x) * x, t.y + (t.w - t.y) * y);
            }
        }
    }

    static Vector4 Part(Vector4 e, Vector4 p) =>
        new(e.x + (e.z - e.x) * p.x, e.y + (e.w - e.y) * p.y, e.x + (e.z - e.x) * p.z, e.y + (e.w - e.y) * p.w);

    void Corner(float x, float y, float u, float v)
    {
        vertices.Add(new Vector3(x, y, 0f));
        uv.Add(new Vector2(u, v));
        colours.Add(colour);
    }
}

/*
 * Wraps SkiaSharp in short helpers from which the images are composed. Box, Notched, Disc and
 * Shape build paths, and Down, Across and Round build gradients. Fill and Line paint a path with a
 * gradient or a colour, optionally blurred, and GoldEdge, Within and Bevel combine these calls
 * into larger effects. The path helpers return a new SKPath on each call, which belongs to the
 * caller.
 */
using SkiaSharp;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Drawing helpers shared by most images: gradients, gold edges, glows and shadows.</summary>
static class Brush
{
    /// <summary>
    /// A negative value enlarges the rectangle.
    /// </summary>
    public static SKRect Inset(this SKRect r, float by) => new(r.Left + by, r.Top + by, r.Right - by, r.Bottom - by);
    /// <summary>
    /// Whole(72, 72, 10) runs from 10 to 62 both ways.
    /// </summary>
    public static SKRect Whole(int w, int h, float inset = 0f) => new(inset, inset, w - inset, h - inset);

    /// <summary>
    /// Only the top and bottom of the rectangle count, so callers may leave its left and right at
    /// 0. The colours are spaced evenly, and the first and last continue beyond the edges.
    /// </summary>
    public static SKShader Down(SKRect r, params SKColor[] colours) =>
        SKShader.CreateLinearGradient(new SKPoint(0f, r.Top), new SKPoint(0f, r.Bottom), colours, null, SKShaderTileMode.Clamp);

    public static SKShader Across(SKRect r, params SKColor[] colours) =>
        SKShader.CreateLinearGradient(new SKPoint(r.Left, 0f), new SKPoint(r.Right, 0f), colours, null, SKShaderTileMode.Clamp);

    /// <summary>
    /// The first colour is at the centre and the last at the radius and beyond.
    /// </summary>
    public static SKShader Round(SKPoint centre, float radius, params SKColor[] colours) =>
        SKShader.CreateRadialGradient(centre, radius, colours, null, SKShaderTileMode.Clamp);

    /// <summary>
    /// The blur softens the shape on both sides of its edge, and 0 leaves the edge sharp.
    /// </summary>
    public static void Fill(this SKCanvas c, SKPath path, SKShader shader, float blur = 0f)
    {
        using var paint = new SKPaint { IsAntialias = true, Shader = shader, MaskFilter = blur > 0f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null };
        c.DrawPath(path, paint);
    }

    public static void Fill(this SKCanvas c, SKPath path, SKColor colour, float blur = 0f)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = colour, MaskFilter = blur > 0f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null };
        c.DrawPath(path, paint);
    }

    /// <summary>
    /// The stroke is centred on the path, so half of its width lies outside the shape unless it is
    /// clipped.
    /// </summary>
    public static void Line(this SKCanvas c, SKPath path, SKShader shader, float width, float blur = 0f)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true, Shader = shader, Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round,
            MaskFilter = blur > 0f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null,
        };
        c.DrawPath(path, paint);
    }

    /// <summary>
    /// A solid colour becomes a shader, so both overloads share the same stroke settings.
    /// </summary>
    public static void Line(this SKCanvas c, SKPath path, SKColor colour, float width, float blur = 0f) => c.Line(path, SKShader.CreateColor(colour), width, blur);

    /// <summary>
    /// A radius of 0 gives a plain rectangle.
    /// </summary>
    public static SKPath Box(SKRect r, float radius)
    {
        var p = new SKPath();
        p.AddRoundRect(r, radius, radius);
        return p;
    }

    /// <summary>Returns a rectangle with its corners cut inwards, like old metal fittings.</summary>
    public static SKPath Notched(SKRect r, float cut)
    {
        var p = new SKPath();
        p.MoveTo(r.Left + cut, r.Top);
        p.LineTo(r.Right - cut, r.Top);
        // Counterclockwise, against the direction of the outline, makes the arc bend inwards,
        // around the corner of the rectangle itself. The cut must not exceed half of the shorter
        // side, or the straight edges would run backwards.
        p.ArcTo(cut, cut, 0f, SKPathArcSize.Small, SKPathDirection.CounterClockwise, r.Right, r.Top + cut);
        p.LineTo(r.Right, r.Bottom - cut);
        p.ArcTo(cut, cut, 0f, SKPathArcSize.Small, SKPathDirection.CounterClockwise, r.Right - cut, r.Bottom);
        p.LineTo(r.Left + cut, r.Bottom);
        p.ArcTo(cut, cut, 0f, SKPathArcSize.Small, SKPathDirection.CounterClockwise, r.Left, r.Bottom - cut);
        p.LineTo(r.Left, r.Top + cut);
        p.ArcTo(cut, cut, 0f, SKPathArcSize.Small, SKPathDirection.CounterClockwise, r.Left + cut, r.Top);
        p.Close();
        return p;
    }

    public static SKPath Disc(float x, float y, float radius)
    {
        var p = new SKPath();
        p.AddCircle(x, y, radius);
        return p;
    }

    public static SKPath Shape(params (float X, float Y)[] points)
    {
        var p = new SKPath();
        // Needs at least one point and throws on an empty list.
        p.MoveTo(points[0].X, points[0].Y);
        foreach (var (x, y) in points[1..]) p.LineTo(x, y);
        p.Close();
        return p;
    }

    /// <summary>Draws a polished gold edge, lit from above, between two dark lines.</summary>
    public static void GoldEdge(this SKCanvas c, SKPath path, SKRect r, float width, float strength = 1f)
    {
        // The dark line is 2.5 wider than the gold one drawn over it, so 1.25 stays visible on
        // either side.
        c.Line(path, LacquerDeep.Fade(0.85f * strength), width + 2.5f);
        // The gradient spans the rectangle, not the path, so the rectangle should match the bounds
        // of the path. The strength scales the opacity of both lines.
        c.Line(path, Down(r, GoldLight.Fade(strength), Gold.Fade(strength), GoldDark.Fade(strength), GoldDeep.Fade(strength), GoldDark.Fade(strength)), width);
    }

    /// <summary>Draws with the given shape as a clipping mask.</summary>
    public static void Within(this SKCanvas c, SKPath path, Action draw)
    {
        // The clip narrows any clip already set, so calls can be nested. Restoring also drops
        // transformations made while drawing.
        c.Save();
        c.ClipPath(path, antialias: true);
        draw();
        c.Restore();
    }

    /// <summary>Adds a highlight along the upper inner edge and a shadow along the lower one.</summary>
    public static void Bevel(this SKCanvas c, SKPath path, SKColor light, SKColor shade, float width)
    {
        c.Within(path, () =>
        {
            c.Save();
            // Moving the outline down brings its upper edge into the clipped shape and pushes the
            // lower edge out of it, so the highlight shows at the top.
            c.Translate(0f, width * 0.7f);
            c.Line(path, light, width, width * 0.5f);
            // Translations add up: with width 3 the offset goes from 2.1 to -2.1, which leaves the
            // shadow at the lower edge.
            c.Translate(0f, width * -1.4f);
            c.Line(path, shade, width, width * 0.5f);
            c.Restore();
        });
    }
}

/*
 * Paints the single texture sheet of a character and reports where each painted part landed.
 * Wardrobe owns the bitmap and its canvas; a caller passes a pixel rectangle to Piece, which hands
 * a Brush to a callback and returns the Patch that covers the result. The Brush works in a unit
 * square that Piece maps onto the rectangle, and its painting methods return the brush so that
 * calls can be chained, with later layers drawn over earlier ones. Png encodes what has been
 * painted so far, so it belongs after the pieces and before Dispose.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>The texture of a character, on which the face, hair and every piece of clothing are painted.</summary>
public sealed class Wardrobe : IDisposable
{
    public const int Size = 1024;

    readonly SKBitmap sheet = new(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque));
    readonly SKCanvas canvas;

    public Wardrobe(Vector4 ground)
    {
        canvas = new SKCanvas(sheet);
        canvas.Clear(ground.Ink2D());
    }

    public byte[] Png() => PngFile.Of(sheet);

    public void Dispose()
    {
        canvas.Dispose();
        sheet.Dispose();
    }

    /// <summary>Paints one piece into a rectangle of the texture, which is given in pixels. The coordinates of the brush are from 0 to 1.</summary>
    public Patch Piece(float x, float y, float width, float height, Action<Brush> paint)
    {
        // The clip is set before the translation and scaling because its rectangle is in pixels.
        // For a piece of 300 by 400 pixels at (100, 200), the brush's point (0.5, 0.5) lands on
        // pixel (250, 400). Restore undoes all three steps, so a brush kept after the callback no
        // longer draws into this rectangle.
        canvas.Save();
        canvas.ClipRect(new SKRect(x, y, x + width, y + height));
        canvas.Translate(x, y);
        canvas.Scale(width, height);
        paint(new Brush(canvas));
        canvas.Restore();
        // The patch leaves out one pixel on each side, so that texture filtering at its edge does
        // not pick up the neighbouring piece. The 300 by 400 piece gives a patch of 298 by 398
        // pixels.
        return Patch.Pixels(x + 1, y + 1, width - 2, height - 2, Size);
    }
}

/// <summary>Painting helpers that most pieces need. Coordinates are from 0 to 1, with y pointing down.</summary>
public sealed class Brush(SKCanvas canvas)
{
    public SKCanvas Canvas => canvas;

    /// <summary>Fills everything with a vertical gradient.</summary>
    public Brush Wash(params (float At, Vector4 Colour)[] stops)
    {
        using var paint = new SKPaint();
        paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(0, 1), [.. stops.Select(s => s.Colour.Ink2D())],
            [.. stops.Select(s => s.At)], SKShaderTileMode.Clamp);
        canvas.DrawRect(0, 0, 1, 1, paint);
        return this;
    }

    public Brush Band(float from, float to, Vector4 colour)
    {
        using var paint = Fill(colour);
        canvas.DrawRect(0, from, 1, to - from, paint);
        return this;
    }

    /// <summary>Paints a hem: a broad stripe between two thin ones.</summary>
    public Brush Hem(float at, float width, Vector4 broad, Vector4 thin)
    {
        // The thin colour goes first because the broad stripe covers its middle. With at = 0.9 and
        // width = 0.04 it spans 0.87 to 0.93, the broad one 0.88 to 0.92, which leaves 0.01
        // visible on either side.
        Band(at - width * 0.75f, at + width * 0.75f, thin);
        Band(at - width * 0.5f, at + width * 0.5f, broad);
        return this;
    }

    public Brush Stripe(float from, float to, Vector4 colour)
    {
        using var paint = Fill(colour);
        canvas.DrawRect(from, 0, to - from, 1, paint);
        return this;
    }

    /// <summary>Paints soft folds that run down the cloth.</summary>
    public Brush Folds(int count, float strength, uint seed, float from = 0)
    {
        var dice = new Dice(seed);
        for (var i = 0; i < count; i++)
        {
            // Each fold stays centred in its own slot, but its sides can pass the edge of the
            // piece. With count = 4 the first centre lies between 0.05 and 0.2 and the half width
            // can reach 0.15, so the copies drawn one unit to the left and right continue the fold
            // at the opposite edge.
            float x = (i + dice.Between(0.2f, 0.8f)) / count, width = dice.Between(0.25f, 0.6f) / count;
            foreach (var wrap in new[] { -1f, 0, 1 })
            {
                using var paint = new SKPaint { IsAntialias = true };
                var dark = new Vector4(0.10f, 0.05f, 0.16f, strength * dice.Between(0.7f, 1));
                paint.Shader = SKShader.CreateLinearGradient(new SKPoint(x + wrap - width, 0), new SKPoint(x + wrap + width, 0),
                    [dark.Fade(0).Ink2D(), dark.Ink2D(), dark.Fade(0).Ink2D()], [0, 0.5f, 1], SKShaderTileMode.Clamp);
                using var path = new SKPathBuilder();
                path.MoveTo(x + wrap, from);
                path.LineTo(x + wrap + width, 1);
                path.LineTo(x + wrap - width, 1);
                path.Close();
                Draw(canvas, path, paint);
            }
        }
        return this;
    }

    /// <summary>Paints strands of hair with a band of light across them.</summary>
    public Brush Strands(Vector4 light, Vector4 dark, uint seed, float shineAt = 0.22f)
    {
        var dice = new Dice(seed);
        for (var i = 0; i < 70; i++)
        {
            using var paint = Line((dice.Next() < 0.5f ? light : dark).Fade(dice.Between(0.1f, 0.4f)), dice.Between(0.004f, 0.016f));
            var x = dice.Next();
            canvas.DrawLine(x, dice.Between(-0.2f, 0.6f), x + dice.Between(-0.04f, 0.04f), dice.Between(0.7f, 1.2f), paint);
        }
        for (var i = 0; i < 46; i++)
        {
            // The 46 strokes are 0.014 wide in slots of about 0.022, so hair shows between them.
            // The sine shifts their centres by up to 0.02, which keeps the shine from being a
            // straight band.
            float x = (i + 0.5f) / 46, at = shineAt + 0.02f * MathF.Sin(i * 1.7f), half = dice.Between(0.015f, 0.05f);
            using var paint = Line(Vector4.Min(light * 1.35f, Vector4.One).Fade(0.55f), 0.014f);
            canvas.DrawLine(x, at - half, x, at + half, paint);
        }
        return this;
    }

    /// <summary>Paints small embroidered clouds or blossoms in rows.</summary>
    public Brush Flowers(float top, float bottom, int across, int rows, float size, Vector4 colour, float stretch = 1)
    {
        using var paint = Fill(colour);
        for (var j = 0; j < rows; j++)
            for (var i = 0; i < across; i++)
            {
                // Odd rows are shifted by half a cell. With across = 4, even rows start at x =
                // 0.0625 and odd rows at 0.1875.
                float x = (i + (j % 2 == 0 ? 0.25f : 0.75f)) / across, y = top + (bottom - top) * (j + 0.5f) / rows;
                for (var k = 0; k < 5; k++)
                {
                    var a = k * MathF.Tau / 5;
                    // A stretch equal to the piece's width divided by its height keeps the
                    // blossoms round. On 200 by 400 pixels, size 0.02 and stretch 0.5 put the
                    // petals 4 pixels from the centre in both directions.
                    canvas.DrawOval(x + MathF.Sin(a) * size, y + MathF.Cos(a) * size * stretch, size * 0.62f, size * 0.62f * stretch,
                        paint);
                }
            }
        return this;
    }

    /// <summary>Paints a row of curling waves or clouds, as on traditional hems.</summary>
    public Brush Clouds(float at, int count, float height, Vector4 colour, float thick)
    {
        using var paint = Line(colour, thick);
        for (var i = 0; i < count; i++)
        {
            float x = (i + 0.5f) / count, w = 0.42f / count;
            using var path = new SKPathBuilder();
            path.MoveTo(x - w, at + height * 0.5f);
            path.CubicTo(x - w, at - height, x + w * 0.8f, at - height * 0.8f, x + w * 0.6f, at);
            path.CubicTo(x + w * 0.4f, at + height * 0.5f, x - w * 0.2f, at + height * 0.4f, x - w * 0.1f, at - height * 0.1f);
            Draw(canvas, path, paint);
        }
        return this;
    }

    /// <summary>Paints the V-shaped open neck of a robe.</summary>
    public Brush Neckline(float depth, float wide, Vector4 colour)
    {
        using var paint = Fill(colour);
        using var shape = new SKPathBuilder();
        // The shape starts slightly above the piece, where the clip cuts it off, so its smoothed
        // top edge does not show.
        shape.MoveTo(0.5f - wide, -0.01f);
        shape.LineTo(0.5f, depth);
        shape.LineTo(0.5f + wide, -0.01f);
        shape.Close();
        Draw(canvas, shape, paint);
        return this;
    }

    /// <summary>
    /// The dark end is at to, whichever way the range runs: from = 0.3 and to = 0 darken the top
    /// edge and fade out downwards. Only the rectangle needs its bounds sorted.
    /// </summary>
    public Brush Shade(float from, float to, float strength)
    {
        using var paint = new SKPaint();
        var dark = new Vector4(0.12f, 0.06f, 0.18f, strength);
        paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, from), new SKPoint(0, to), [dark.Fade(0).Ink2D(), dark.Ink2D()], [0, 1],
            SKShaderTileMode.Clamp);
        canvas.DrawRect(0, Math.Min(from, to), 1, MathF.Abs(to - from), paint);
        return this;
    }

    public static void Draw(SKCanvas canvas, SKPathBuilder outline, SKPaint paint)
    {
        using var path = outline.Snapshot();
        canvas.DrawPath(path, paint);
    }

    public static SKPaint Fill(Vector4 colour) => new() { Color = colour.Ink2D(), IsAntialias = true };

    public static SKPaint Line(Vector4 colour, float width) =>
        new()
        {
            Color = colour.Ink2D(), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round
        };

    public static SKPaint Soft(Vector4 colour, float x, float y, float radius) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(new SKPoint(x, y), radius, [colour.Ink2D(), colour.Fade(colour.W * 0.45f).Ink2D(),
            colour.Fade(0).Ink2D()], [0, 0.5f, 1], SKShaderTileMode.Clamp),
    };
}

/*
 * Draws two square textures that are divided into cells for animation. Both properties pass a
 * drawing method to Draw, which prepares a canvas in cell units and encodes the result. The
 * pictures are drawn again whenever a property is read.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Textures for UV animations in the test scene: an opening flower in sixteen frames, and a poem in four columns.</summary>
static class YardPictures
{
    public static byte[] Flower => Draw(DrawFlower);
    public static byte[] Poem => Draw(DrawPoem);

    /// <summary>Draws an image with coordinates from 0 to 4, so each of its four columns is one unit wide.</summary>
    static byte[] Draw(Action<SKCanvas> draw)
    {
        using var picture = new SKBitmap(new SKImageInfo(512, 512, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(SKColors.Transparent);
        // 512 pixels divided by 4 units.
        canvas.Scale(128);
        draw(canvas);
        return PngFile.Of(picture);
    }

    static void DrawFlower(SKCanvas c)
    {
        for (var cell = 0; cell < 16; cell++)
        {
            // The flower opens and closes again over the sixteen frames: the value is 0.23 in cell
            // 0, almost 1 in cells 7 and 8, and 0.23 in cell 15. Frames run row by row, so cell 6
            // is in column 2 of row 1.
            float open = 0.15f + 0.85f * MathF.Sin((cell + 0.5f) / 16 * MathF.PI), x = cell % 4 + 0.5f, y = cell / 4 + 0.5f;
            for (var petal = 0; petal < 6; petal++)
            {
                // Each frame also turns the flower by 0.12 radians. Petals reach at most 0.24 +
                // 0.21 = 0.45 from the centre, so they stay inside their cell.
                var (sin, cos) = MathF.SinCos(petal * MathF.Tau / 6 + cell * 0.12f);
                using var soft = Brush.Soft(Palette.Hex(0xFF90B8), x + sin * 0.24f * open, y + cos * 0.24f * open, 0.05f + 0.16f * open);
                c.DrawCircle(x + sin * 0.24f * open, y + cos * 0.24f * open, 0.05f + 0.16f * open, soft);
            }
            using var heart = Brush.Soft(Palette.Hex(0xFFE8A0), x, y, 0.12f);
            c.DrawCircle(x, y, 0.12f, heart);
        }
    }

    static void DrawPoem(SKCanvas c)
    {
        var dice = new Dice(7);
        for (var column = 0; column < 4; column++)
            for (var sign = 0; sign < 5; sign++)
                for (var stroke = 0; stroke < 6; stroke++)
                {
                    using var ink = Brush.Line(Vector4.One, dice.Between(0.04f, 0.08f));
                    // Five signs are centred from 0.44 to 3.56 in each column. The ranges are
                    // small enough that no stroke reaches the next column.
                    float x = column + 0.5f, y = sign * 0.78f + 0.44f, across = dice.Between(-0.26f, 0.26f), length = dice.Between(0.12f, 0.27f);
                    // Even strokes are roughly horizontal and rise slightly to the right, odd ones
                    // are vertical with a random slant.
                    if (stroke % 2 == 0) c.DrawLine(x - length, y + across, x + length, y + across - 0.03f, ink);
                    else c.DrawLine(x + across, y - length, x + across + dice.Between(-0.12f, 0.12f), y + length, ink);
                }
    }
}

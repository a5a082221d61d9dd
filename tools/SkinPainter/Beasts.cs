/*
 * Paints round creature portraits of 160 by 160 pixels that share one geometry and differ only in
 * their colours. Draw adds an image to the sheet for each entry of the looks table, and Head
 * paints it, calling Mushroom for the two caps on top. Shapes are layered from back to front
 * without any depth handling, so the order of the calls in Head decides what covers what.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Portraits of the Mossbacks, creatures of rock overgrown with moss.</summary>
static class Beasts
{
    /// <summary>
    /// Colours are plain numbers that Head converts with Hex. The lighter and darker tones are
    /// mixed from these five, so a new look needs nothing else.
    /// </summary>
    sealed record Look(uint Ground, uint Stone, uint Moss, uint Cap, uint Eyes);

    static readonly (string Name, Look Look)[] looks =
    [
        ("mossback", new(0x4C6A3C, 0x8C8478, 0x6E9A34, 0xD08A3C, 0xFFE27A)),
        ("sporeback", new(0x4A3A6A, 0x847A8C, 0x5A8A6A, 0xA070C8, 0xC8F0A0)),
        ("elder", new(0x5A2A22, 0x6A6058, 0x3F6A38, 0xC8402C, 0xFF9A3C)),
    ];

    public static void Draw(Sheet sheet)
    {
        foreach (var (name, look) in looks) sheet.Add("head_" + name, 160, 160, c => Head(c, look));
    }

    static void Head(SKCanvas c, Look look)
    {
        SKColor ground = Hex(look.Ground), stone = Hex(look.Stone), moss = Hex(look.Moss), cap = Hex(look.Cap), eyes = Hex(look.Eyes);
        SKColor light = Mix(stone, SKColors.White, 0.3f), dark = Mix(stone, SKColors.Black, 0.35f), deep = Mix(stone, SKColors.Black, 0.65f);
        // The clip leaves a margin of 2 pixels around the disc. It also cuts off shapes that are
        // drawn too large on purpose, such as the shoulders, which reach down to 168.
        c.Within(Disc(80, 80, 78), () =>
        {
            // The gradient is centred at 56, above the middle of the image, so the background is
            // brightest behind the upper part of the head.
            c.Fill(Disc(80, 80, 80), Round(new SKPoint(80, 56), 100, Mix(ground, SKColors.White, 0.35f), ground, Mix(ground, SKColors.Black, 0.55f)));
            c.Fill(Shape((2, 168), (16, 116), (48, 100), (112, 100), (144, 116), (158, 168)), Down(new SKRect(0, 100, 0, 165), dark, deep));
            c.Fill(Shape((16, 116), (48, 100), (60, 128), (34, 140)), stone);

            // The skull, with a highlight on top, two cheeks and a protruding jaw.
            c.Fill(Shape((42, 60), (60, 42), (102, 40), (120, 60), (124, 90), (106, 116), (56, 116), (36, 90)), Down(new SKRect(0, 40, 0, 116), light, stone));
            // Darkening the right side of the skull more than the left cheek makes the light seem
            // to come from the left.
            c.Fill(Shape((120, 60), (124, 90), (106, 116), (94, 94), (98, 66)), dark);
            c.Fill(Shape((36, 90), (56, 116), (66, 94), (50, 80)), Mix(stone, dark, 0.5f));
            c.Fill(Shape((54, 102), (106, 102), (110, 116), (94, 130), (66, 130), (50, 116)), Down(new SKRect(0, 102, 0, 130), stone, dark));
            c.Line(SKPath.ParseSvgPathData("M56 104 L70 107 L80 103 L92 107 L104 104"), deep, 3.5f);

            foreach (var side in (float[])[-1f, 1f])
            {
                // Mirrors the offsets around the centre line at 80: X(8) is 72 for the left eye
                // and 88 for the right one.
                float X(float x) => 80f + side * x;
                using var eye = Shape((X(8), 86), (X(28), 78), (X(26), 89), (X(12), 92));
                // The dark socket goes first, then a blurred copy of the eye as a glow, then the
                // sharp eye on top of both.
                c.Fill(Shape((X(2), 80), (X(36), 68), (X(34), 92), (X(8), 96)), deep);
                c.Fill(eye, eyes.Fade(0.8f), 5f);
                c.Fill(eye, Mix(eyes, SKColors.White, 0.25f));
            }
            // The brow follows the eyes because it has to cover the upper parts of their sockets.
            c.Fill(Shape((40, 64), (78, 76), (82, 76), (122, 64), (118, 74), (84, 87), (76, 87), (42, 75)), Down(new SKRect(0, 64, 0, 87), light, stone));

            // The moss lies over the top of the skull, and its jagged lower edge hangs down as
            // tufts. The mushrooms are drawn after it so that they stand on it.
            c.Fill(SKPath.ParseSvgPathData("M34 66 C34 38 56 28 80 29 C106 28 126 40 126 68 C121 60 116 74 110 62 C105 70 100 56 94 62 C88 68 84 54 76 61 C70 69 64 55 58 64 C52 74 44 60 34 66 Z"),
                Down(new SKRect(0, 28, 0, 72), Mix(moss, SKColors.White, 0.25f), moss, Mix(moss, SKColors.Black, 0.3f)));
            Mushroom(c, 94, 30, 22, cap);
            Mushroom(c, 58, 37, 13, cap);
        });
        // Outside the clip, so this soft dark ring also blurs across the edge of the disc instead
        // of ending sharply there.
        c.Line(Disc(80, 80, 76), SKColors.Black.Fade(0.35f), 8f, 4f);
    }

    /// <summary>Draws a mushroom.</summary>
    /// <param name="x">The horizontal centre.</param>
    /// <param name="y">The lower edge of the cap.</param>
    /// <param name="size">Half the width of the cap.</param>
    /// <param name="cap">The colour of the cap.</param>
    static void Mushroom(SKCanvas c, float x, float y, float size, SKColor cap)
    {
        // The stem starts 2 pixels above the edge of the cap, and the cap drawn over it hides the
        // joint.
        c.Fill(Box(new SKRect(x - size * 0.25f, y - 2f, x + size * 0.25f, y + size * 0.5f), 2f), Hex(0xEADFC8));
        using var hat = new SKPath();
        hat.MoveTo(x - size, y);
        // A curve with both control points at the same height rises to three quarters of it, here
        // 0.9 times the size. With size 22 the cap is 19.8 pixels high.
        hat.CubicTo(x - size, y - size * 1.2f, x + size, y - size * 1.2f, x + size, y);
        hat.QuadTo(x, y + size * 0.35f, x - size, y);
        c.Fill(hat, Down(new SKRect(0, y - size, 0, y + size * 0.3f), Mix(cap, SKColors.White, 0.35f), cap, Mix(cap, SKColors.Black, 0.35f)));
        // Offsets and radius are fractions of the size, so the spots keep their place on caps of
        // any size.
        foreach (var (dx, dy) in ((float, float)[])[(-0.4f, -0.35f), (0.15f, -0.6f), (0.5f, -0.25f)])
            c.Fill(Disc(x + dx * size, y + dy * size, size * 0.12f), SKColors.White.Fade(0.7f));
    }
}

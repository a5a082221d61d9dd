/*
 * Paints one square texture of stacked horizontal strips and gives the texture coordinates of
 * each, so that many models can share a single sheet. The Patch fields and the Piece calls in
 * Paint repeat the same pixel positions, and both must change together. Painting happens once,
 * when Png is first read, whereas the patches can be used without it. Marks that cross the left or
 * right edge must be repeated on the other side, because the strips repeat horizontally.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>
/// The texture shared by everything man-made: horizontal strips that repeat seamlessly. Plain surfaces use the white strip with their own vertex
/// colour.
/// </summary>
public static class Trim
{
    /// <summary>
    /// Width and height of the sheet in pixels. The nine strip heights add up to exactly this, so a
    /// taller strip needs space from another.
    /// </summary>
    const float Size = 1024;

    public static readonly Patch
        Tiles = Strip(0, 216), Planks = Strip(216, 128), Plaster = Strip(344, 112), Windows = Strip(456, 128), Stones = Strip(584, 144),
            Thatch = Strip(728, 112), Cloth = Strip(840, 64), Door = Strip(904, 72), White = Strip(976, 48);

    static readonly Lazy<byte[]> png = new(Paint);

    public static byte[] Png => png.Value;

    /// <summary>
    /// Leaves out 3 pixels at the top and bottom so that texture filtering does not pick up the
    /// neighbouring strip. Planks, for example, run from 219 / 1024 to 341 / 1024. The full width
    /// is kept because strips repeat that way.
    /// </summary>
    static Patch Strip(float top, float height) => new(0, (top + 3) / Size, 1, (top + height - 3) / Size);

    static byte[] Paint()
    {
        // No piece is painted for the White strip, which relies on the white that the sheet is
        // created with.
        using var sheet = new Wardrobe(Vector4.One);
        // The tiles, planks and speckles draw from this one sequence, so an added or removed draw
        // also changes the strips painted after it.
        var dice = new Dice(11);
        // Inside a piece, x and y both run from 0 to 1, whatever its size in pixels. Shapes are
        // therefore stretched: 0.01 is about 10 pixels across but only about 2 down in this strip.
        sheet.Piece(0, 0, Size, 216, b =>
        {
            // Rows of half-round tiles, each with the shadow of the row above.
            b.Wash((0, Palette.Hex(0x56748A)), (1, Palette.Hex(0x456078)));
            const int rows = 8, across = 20;
            for (var j = 0; j < rows; j++)
                for (var i = 0; i < across; i++)
                {
                    float x = (float)i / across, y = (float)j / rows, shade = dice.Between(0.86f, 1.16f);
                    using var body = Brush.Fill(Palette.Hex(0x5E7F95).Shade(shade));
                    using var light = Brush.Fill(Palette.Hex(0x94B2BF).Shade(shade).Fade(0.75f));
                    using var dark = Brush.Fill(Palette.Hex(0x24364A).Fade(0.8f));
                    // The body covers the whole cell, and the highlight and shadows go over it.
                    // For i = 3 the cell starts at 0.15 and the highlight runs from 0.165 to
                    // 0.176.
                    b.Canvas.DrawRect(x, y, 1f / across, 1f / rows, body);
                    b.Canvas.DrawRect(x + 0.30f / across, y, 0.22f / across, 1f / rows, light);
                    b.Canvas.DrawRect(x + 0.86f / across, y, 0.14f / across, 1f / rows, dark);
                    b.Canvas.DrawRect(x, y + 0.84f / rows, 1f / across, 0.16f / rows, dark);
                }
        });
        sheet.Piece(0, 216, Size, 128, b =>
        {
            const int boards = 6;
            for (var j = 0; j < boards; j++)
            {
                b.Band((float)j / boards, (j + 1f) / boards, Palette.Hex(0xA97C50).Shade(dice.Between(0.84f, 1.12f)));
                for (var i = 0; i < 14; i++)
                {
                    using var grain = Brush.Line(Palette.Hex(0x6E4A30).Fade(dice.Between(0.15f, 0.4f)), 0.008f);
                    float y = (j + dice.Next()) / boards, x = dice.Next();
                    b.Canvas.DrawLine(x, y, x + dice.Between(0.05f, 0.25f), y, grain);
                    b.Canvas.DrawLine(x - 1, y, x - 0.8f, y, grain);
                }
                // Painted after the grain, so the dark gap covers any line that falls in the
                // lowest 7 percent of the board.
                b.Band((j + 0.93f) / boards, (j + 1f) / boards, Palette.Hex(0x4A3022).Fade(0.85f));
                using var joint = Brush.Line(Palette.Hex(0x4A3022), 0.003f);
                var at = dice.Next();
                b.Canvas.DrawLine(at, (float)j / boards, at, (j + 1f) / boards, joint);
            }
        });
        sheet.Piece(0, 344, Size, 112, b =>
        {
            b.Wash((0, Palette.Hex(0xE4D3B4)), (0.2f, Palette.Plaster), (0.75f, Palette.Hex(0xEBDABB)), (1, Palette.Hex(0xC4AC88)));
            Speckle(b, dice, 260, Palette.Hex(0xD2BC96), 0.25f, 0.02f, 0.09f);
        });
        sheet.Piece(0, 456, Size, 128, b =>
        {
            // Four lattice windows in a red frame, with light behind the paper.
            for (var i = 0; i < 4; i++)
            {
                var x = i / 4f;
                using (var frame = Brush.Fill(Palette.Hex(0x8F3B30))) b.Canvas.DrawRect(x, 0, 0.25f, 1, frame);
                using (var paper = new SKPaint())
                {
                    paper.Shader = SKShader.CreateRadialGradient(new SKPoint(x + 0.125f, 0.55f), 0.13f,
                        [Palette.Hex(0xFFF0C0).Ink2D(), Palette.Hex(0xF3C684).Ink2D()], [0, 1], SKShaderTileMode.Clamp);
                    // The paper leaves 0.014 of frame on each side: 0.014 + 0.222 + 0.014 fills
                    // the quarter.
                    b.Canvas.DrawRect(x + 0.014f, 0.09f, 0.222f, 0.82f, paper);
                }
                using var bar = Brush.Fill(Palette.Hex(0x7A3A2E));
                // The bars divide the paper evenly, into six columns of 0.037 and four rows of
                // 0.205. The widths differ because of the stretched coordinates: 0.0045 across and
                // 0.026 down are about 5 and 3 pixels.
                for (var k = 1; k < 6; k++) b.Canvas.DrawRect(x + 0.014f + k * 0.037f - 0.002f, 0.09f, 0.0045f, 0.82f, bar);
                for (var k = 1; k < 4; k++) b.Canvas.DrawRect(x + 0.014f, 0.09f + k * 0.205f - 0.012f, 0.222f, 0.026f, bar);
                b.Canvas.DrawRect(x + 0.121f, 0.05f, 0.008f, 0.9f, bar);
            }
        });
        sheet.Piece(0, 584, Size, 144, b =>
        {
            b.Wash((0, Palette.Hex(0x6E6872)), (1, Palette.Hex(0x5E5966)));
            const int rows = 4, across = 12;
            for (var j = 0; j < rows; j++)
                for (var i = -1; i <= across; i++)
                {
                    // Odd rows are shifted by half a stone, so one stone crosses the edge of the
                    // sheet. It is drawn as both i = -1 and i = 11, and wrapping gives both the
                    // same column, 11.
                    var column = (i + across) % across;
                    // Seeding by column and row gives both halves of a wrapped stone the same
                    // colour, which draws from the shared dice would not.
                    var own = new Dice((uint)(column * 17 + j * 131 + 5));
                    float x = (i + (j % 2) * 0.5f) / across, shade = own.Between(0.82f, 1.12f);
                    var stone = Palette.Mix(Palette.Hex(0xA8A2A0), Palette.Hex(0xB9A58C), own.Next()).Shade(shade);
                    using var face = Brush.Fill(stone);
                    using var light = Brush.Fill(stone.Shade(1.16f));
                    // The stone is smaller than its cell, so the dark wash stays visible as the
                    // joint.
                    b.Canvas.DrawRoundRect(x + 0.004f, (j + 0.05f) / rows, 1f / across - 0.008f, 0.9f / rows, 0.010f, 0.05f, face);
                    b.Canvas.DrawRoundRect(x + 0.006f, (j + 0.08f) / rows, 1f / across - 0.012f, 0.22f / rows, 0.008f, 0.03f, light);
                }
            Speckle(b, dice, 200, Palette.Hex(0x6C8A3C), 0.16f, 0.01f, 0.05f);
        });
        sheet.Piece(0, 728, Size, 112, b => b.Wash((0, Palette.Hex(0xD9B56A)), (1, Palette.Hex(0xA67C3E))).Folds(90, 0.3f, 21,
            -0.4f).Band(0.3f, 0.34f, Palette.Hex(0x7A5630).Fade(0.5f)).Band(0.64f, 0.68f, Palette.Hex(0x7A5630).Fade(0.5f)).Band(0.94f, 1,
            Palette.Hex(0x7A5630).Fade(0.7f)));
        sheet.Piece(0, 840, Size, 64, b =>
        {
            b.Wash((0, Palette.Coral), (1, Palette.Red));
            // Stripes alternate with gaps of equal width. The last stripe ends at 15/16, so a gap
            // meets the first stripe when the strip repeats.
            for (var i = 0; i < 16; i += 2) b.Stripe(i / 16f, (i + 1) / 16f, Palette.Ivory);
            b.Shade(0.6f, 1, 0.2f);
        });
        sheet.Piece(0, 904, Size, 72, b =>
        {
            b.Wash((0, Palette.Hex(0x6E3A2C)), (1, Palette.Hex(0x54291F)));
            for (var i = 0; i < 16; i++) b.Stripe(i / 16f, i / 16f + 0.004f, Palette.Hex(0x2E1712));
            b.Band(0.12f, 0.2f, Palette.Gold.Fade(0.6f)).Band(0.8f, 0.88f, Palette.Gold.Fade(0.6f));
        });
        return sheet.Png();
    }

    /// <summary>
    /// Scatters soft spots and repeats each one a sheet to the left and right, so that it continues
    /// across the seam. Spots do not wrap vertically, since other strips lie there.
    /// </summary>
    static void Speckle(Brush b, Dice dice, int count, Vector4 colour, float strength, float small, float large)
    {
        for (var i = 0; i < count; i++)
        {
            float x = dice.Next(), y = dice.Next(), r = dice.Between(small, large);
            foreach (var wrap in new[] { -1f, 0, 1 })
            {
                using var paint = Brush.Soft(colour.Fade(strength), x + wrap, y, r);
                // The narrower x radius partly offsets the stretch of a wide, low strip: in the
                // plaster, r = 0.05 gives about 15 by 6 pixels.
                b.Canvas.DrawOval(x + wrap, y, r * 0.3f, r, paint);
            }
        }
    }
}

/*
 * Registers the ranking medals, arrows, list backgrounds, card frames and card backs with the
 * Sheet that Draw receives. Draw adds each image under a fixed name, with its size and a callback
 * that paints it. Medals and frames come from the two tables at the top, so a new frame needs only
 * a new row, while the helpers hold the shapes. Within each callback the painting order matters,
 * because later strokes cover earlier ones. Soul stands apart: Draw does not use it, and Marks
 * registers it with its own icons.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Images for rankings and cards. The game's code looks them up by these names.</summary>
static class Honours
{
    /// <summary>
    /// The frames and card_empty share these numbers, so they keep the same outline and can replace
    /// one another.
    /// </summary>
    const int CardWidth = 120, CardHeight = 140, CardBorder = 40;

    /// <summary>
    /// The order of the rows is the ranking, not the number in the name: row 0 is first place and
    /// is called paihang-03, row 1 is second place and is called paihang-02.
    /// </summary>
    static readonly (string Name, SKColor Light, SKColor Middle, SKColor Dark)[] medals =
        [("paihang-03", GoldShine, Gold, GoldDeep), ("paihang-02", Hex(0xF4F8FC), Hex(0xA8B4C0), Hex(0x4A545E)), ("paihang-04", Hex(0xF8CFA8), Hex(0xC07A48), Hex(0x5C3018))];

    static readonly (string Name, SKColor Light, SKColor Dark)[] frames =
        [("frame_tujian_bluecard", BlueLight, BlueDark), ("frame_tujian_purplecard", PurpleLight, PurpleDark), ("frame_tujian_orangecard", Hex(0xFFC66A), Hex(0x9A4A12))];

    public static void Draw(Sheet sheet)
    {
        // Medal counts places from 1, because it also prints the place on the disc.
        for (var i = 0; i < medals.Length; i++) Medal(sheet, i + 1);
        // Y grows downwards, so this arrow points down, with its tip at y 42. The next one has its
        // tip at y 4 and points up.
        Arrow(sheet, "paihang-07", Hex(0xFF8A70), "M4 18 L14 18 L14 4 L22 4 L22 18 L32 18 L18 42 Z");
        Arrow(sheet, "Common_icon_09", Hex(0x7CE0A0), "M4 28 L14 28 L14 42 L22 42 L22 28 L32 28 L18 4 Z");
        sheet.Add("Common_icon_08", 32, 8, static c => c.Fill(Box(Whole(32, 8, 1f), 3f), GreyLight));
        sheet.Add("paihang-08", 32, 32, static c => c.Fill(Box(Whole(32, 32, 1f), 6f), GoldLight.Fade(0.07f)), 12);
        sheet.Add("paihang-09", 32, 32, static c =>
        {
            c.Fill(Box(Whole(32, 32, 1f), 6f), GoldLight.Fade(0.20f));
            c.Line(Box(Whole(32, 32, 2f), 5f), Gold.Fade(0.8f), 2f);
        }, 12);
        foreach (var (name, light, dark) in frames)
            sheet.Add(name, CardWidth, CardHeight, c => Frame(c, light, dark), CardBorder);
        sheet.Add("card_back", 300, 390, Back);
        sheet.Add("card_empty", CardWidth, CardHeight, static c =>
        {
            var r = Whole(CardWidth, CardHeight, 4f);
            c.Fill(Box(r, 12f), LacquerDeep.Fade(0.75f));
            c.Line(Box(r, 12f), GoldDark.Fade(0.6f), 2f);
        }, CardBorder);
    }

    /// <summary>
    /// The place must be from 1 to 3, because place - 1 is the index into the table.
    /// </summary>
    static void Medal(Sheet sheet, int place) => sheet.Add(medals[place - 1].Name, 72, 72, c =>
    {
        var (_, light, middle, dark) = medals[place - 1];
        // The factor -1 or 1 mirrors one ribbon tail about the centre line x = 36. The outer
        // corners land at 36 - 24 = 12 and 36 + 24 = 60.
        foreach (var lean in (ReadOnlySpan<float>)[-1f, 1f])
            c.Fill(Shape((36 + lean * 4, 40), (36 + lean * 20, 40), (36 + lean * 24, 70), (36 + lean * 15, 62), (36 + lean * 8, 70)), Down(Whole(72, 72), Red, RedDeep));
        // The disc comes after the ribbons and reaches down to y 56, so it hides their upper ends,
        // which start at y 40.
        var disc = Disc(36, 31, 25);
        c.Line(disc, LacquerDeep.Fade(0.9f), 6f);
        c.Fill(disc, Down(Whole(72, 60), light, middle, dark));
        // The colours run from dark to middle here, against the light to dark of the rim, which
        // makes the inner face look sunken.
        c.Fill(Disc(36, 31, 18), Down(Whole(72, 60), dark, middle));
        c.Line(Disc(36, 31, 18), light.Fade(0.8f), 1.6f);
        using var type = new SKFont(SKTypeface.FromFamilyName(null, SKFontStyle.Bold), 27);
        using var ink = new SKPaint { IsAntialias = true, Color = light };
        // The y value is the baseline of the digit, not its centre, so it lies 9.5 below the
        // disc's centre at y 31.
        c.DrawText(place.ToString(System.Globalization.CultureInfo.InvariantCulture), 36, 40.5f, SKTextAlign.Center, type, ink);
    });

    static void Arrow(Sheet sheet, string name, SKColor colour, string shape) => sheet.Add(name, 36, 48, c =>
    {
        using var arrow = SKPath.ParseSvgPathData(shape);
        c.Line(arrow, LacquerDeep, 5f);
        c.Fill(arrow, Down(Whole(36, 48), Mix(colour, SKColors.White, 0.35f), colour));
    });

    /// <summary>Draws the card frame, which is shown on top of the card's image.</summary>
    static void Frame(SKCanvas c, SKColor light, SKColor dark)
    {
        var r = Whole(CardWidth, CardHeight, 5f);
        // Only strokes are used along the edge, so the middle stays transparent for the card's
        // image. The dark stroke is wider than the gold one above it and shows on both sides of it
        // as a rim.
        c.Line(Notched(r, 13f), LacquerDeep, 10f);
        c.Line(Notched(r, 13f), Down(r, light, Mix(light, dark, 0.5f), dark, light), 5.5f);
        c.Line(Notched(r.Inset(5.5f), 13f), LacquerDeep.Fade(0.7f), 2f);
        foreach (var (x, y) in ((float, float)[])[(r.Left + 5, r.Top + 5), (r.Right - 5, r.Top + 5), (r.Left + 5, r.Bottom - 5), (r.Right - 5, r.Bottom - 5)])
        {
            c.Fill(Disc(x, y, 7f), LacquerDeep);
            c.Fill(Disc(x, y, 5f), Down(SKRect.Create(x - 5, y - 5, 10, 10), light, dark));
        }
    }

    static void Back(SKCanvas c)
    {
        var r = Whole(300, 390, 6f);
        c.Fill(Notched(r, 18f), Down(r, JadeDeep, LacquerDeep, JadeDeep));
        c.Within(Notched(r, 18f), () =>
        {
            // The radii grow from 34 to 242, past the edges of the card, so the rings have to be
            // drawn within its outline. The opacity falls from 0.20 to 0.08 and stays above zero
            // for all nine rings.
            for (var i = 0; i < 9; i++) c.Line(Disc(150, 195, 34 + i * 26), Gold.Fade(0.20f - i * 0.015f), 2f);
            for (var i = 0; i < 16; i++)
            {
                // Sixteen steps of 22.5 degrees make a full turn. Without the save and restore,
                // each rotation would add to the one before.
                c.Save();
                c.RotateDegrees(i * 22.5f, 150, 195);
                c.Line(SKPath.ParseSvgPathData("M150 160 C162 120 162 90 150 50 C138 90 138 120 150 160"), Gold.Fade(0.35f), 2f);
                c.Restore();
            }
        });
        // Both ends of the glow have the same colour and only the opacity falls to 0, so it fades
        // out at radius 60 without a visible rim or a change of hue.
        c.Fill(Disc(150, 195, 60), Round(new SKPoint(150, 195), 60, Hex(0xFFE9B0).Fade(0.55f), Hex(0xFFE9B0).Fade(0f)));
        using var lantern = SKPath.ParseSvgPathData("M136 158 L164 158 L160 166 C182 174 182 216 160 224 L164 232 L136 232 L140 224 C118 216 118 174 140 166 Z");
        c.Fill(lantern, Down(SKRect.Create(118, 158, 64, 74), GoldShine, Gold, GoldDeep));
        c.Within(lantern, () =>
        {
            // The ribs are pairs of curves, with control points at x 136 and 164 for the first and
            // 120 and 180 for the second. Invariant formatting keeps a decimal point in the path
            // data whatever the system's culture is.
            foreach (var bow in (ReadOnlySpan<float>)[14f, 30f]) c.Line(SKPath.ParseSvgPathData(System.FormattableString.Invariant($"M150 160 C{150 - bow} 180 {150 - bow} 212 150 230 C{150 + bow} 212 {150 + bow} 180 150 160")), GoldDeep.Fade(0.7f), 2f);
        });
        c.Line(lantern, LacquerDeep.Fade(0.8f), 2f);
        c.Line(SKPath.ParseSvgPathData("M150 146 L150 158 M150 232 L150 256 M145 240 L145 254 M155 240 L155 254"), Gold, 2.4f);
        // The gold edge is drawn late so that it covers the ends of the rings.
        c.GoldEdge(Notched(r, 18f), r, 6f);
        c.Line(Notched(r.Inset(12f), 18f), Gold.Fade(0.5f), 2f);
    }

    /// <summary>Draws a small flame with a bright core.</summary>
    public static void Soul(SKCanvas c)
    {
        // The coordinates assume a canvas of 48 by 48, the size that Marks registers for it.
        using var flame = SKPath.ParseSvgPathData("M24 3 C27 12 41 18 41 31 C41 40 33 45 24 45 C15 45 7 40 7 31 C7 23 13 20 14 12 C18 15 20 18 20 21 C23 16 24 10 24 3 Z");
        c.Line(flame, LacquerDeep, 4.5f);
        c.Fill(flame, Down(Whole(48, 48), Hex(0xE6D0FF), Purple, PurpleDark));
        c.Fill(Disc(24, 33, 7), Round(new SKPoint(24, 33), 7, SKColors.White, PurpleLight.Fade(0.4f)));
    }
}

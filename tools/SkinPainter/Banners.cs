/*
 * Draws one numbered flag image for each entry of a colour table and adds it to the sheet it is
 * given. The public Draw walks the table, and the private one paints a single flag from back to
 * front: shadow, cloth, pattern, outline and rod. The pattern depends on the number and the
 * colours on the table entry, so both follow from the position in the table.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>The flags that guilds can choose from. The game draws the guild's chosen text on top.</summary>
static class Banners
{
    const int Width = 88, Height = 104;

    /// <summary>
    /// Light, Middle and Dark run down the cloth, Dark also outlines it, and Sign colours the
    /// pattern. The position sets the file name, so inserting or reordering entries changes the
    /// look of existing flag numbers.
    /// </summary>
    static readonly (SKColor Light, SKColor Middle, SKColor Dark, SKColor Sign)[] cloths =
    [
        (RedLight, Red, RedDark, GoldLight), (JadeLight, Jade, JadeDark, GoldLight), (BlueLight, Blue, BlueDark, PaperLight), (PurpleLight, Purple, PurpleDark, GoldLight),
        (GoldShine, Gold, GoldDeep, RedDark), (GreyLight, GreyDark, LacquerDeep, RedLight), (PaperLight, PaperDark, GoldDark, Red), (Hex(0xFFC08A), Hex(0xD9702E), Hex(0x7A3512), PaperLight),
    ];

    public static void Draw(Sheet sheet)
    {
        // Numbers start at 1, so the eight cloths become guild_flag_1 to guild_flag_8.
        for (var i = 0; i < cloths.Length; i++) Draw(sheet, i + 1, cloths[i]);
    }

    /// <summary>Draws a hanging swallow-tailed banner. Each number has a different border.</summary>
    static void Draw(Sheet sheet, int number, (SKColor Light, SKColor Middle, SKColor Dark, SKColor Sign) cloth) => sheet.Add($"guild_flag_{number}", Width, Height, c =>
    {
        var area = new SKRect(12f, 14f, Width - 12f, Height - 8f);
        // The area spans 12 to 76 across and 14 to 96 down, so the notch between the tails peaks
        // at (44, 80).
        var shape = Shape((area.Left, area.Top), (area.Right, area.Top), (area.Right, area.Bottom), (area.MidX, area.Bottom - 16f), (area.Left, area.Bottom));
        c.Fill(shape, SKColors.Black.Fade(0.55f), 4f);
        // Repeating the middle colour keeps the central third of the cloth flat.
        c.Fill(shape, Down(area, cloth.Light, cloth.Middle, cloth.Middle, cloth.Dark));
        c.Within(shape, () =>
        {
            // The patterns repeat every four numbers: 1 and 5 get horizontal bands, 2 and 6
            // vertical ones, 3 and 7 filled corners, 4 and 8 a ring.
            switch (number % 4)
            {
                case 0:
                    c.Line(Disc(area.MidX, area.MidY - 4f, 27f), cloth.Sign.Fade(0.8f), 3f);
                    break;
                case 1:
                    c.Fill(Box(new SKRect(area.Left, area.Top + 6f, area.Right, area.Top + 11f), 0f), cloth.Sign.Fade(0.85f));
                    // This band covers 68 to 73, above the notch at 80, so the tails do not split
                    // it.
                    c.Fill(Box(new SKRect(area.Left, area.Bottom - 28f, area.Right, area.Bottom - 23f), 0f), cloth.Sign.Fade(0.85f));
                    break;
                case 2:
                    c.Fill(Box(new SKRect(area.Left + 5f, area.Top, area.Left + 9f, area.Bottom), 0f), cloth.Sign.Fade(0.85f));
                    c.Fill(Box(new SKRect(area.Right - 9f, area.Top, area.Right - 5f, area.Bottom), 0f), cloth.Sign.Fade(0.85f));
                    break;
                default:
                    c.Fill(Shape((area.Left, area.Top), (area.Left + 22f, area.Top), (area.Left, area.Top + 22f)), cloth.Sign.Fade(0.85f));
                    c.Fill(Shape((area.Right, area.Top), (area.Right - 22f, area.Top), (area.Right, area.Top + 22f)), cloth.Sign.Fade(0.85f));
                    break;
            }
        });
        // Drawn after the clip ends, so the outline keeps its full width and covers the ends of
        // the pattern.
        c.Line(shape, cloth.Dark, 2f);
        // The rod covers 7 to 15 and thus hides the top edge of the cloth at 14, which is why it
        // comes last.
        var rod = Box(new SKRect(4f, 7f, Width - 4f, 15f), 4f);
        c.Fill(rod, Down(rod.Bounds, GoldLight, Gold, GoldDeep));
        c.Line(rod, LacquerDeep, 1.6f);
    });
}

/*
 * Draws small icons that each put a symbol on a coloured plate. Draw lists the number, symbol,
 * colours and kind of each icon, and Icon paints it and adds it to the sheet as a 64 by 64 image.
 * The kind decides both the outline of the plate and the colour of its rim.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Buff icons, named after the buff's number. Harmful buffs have angular icons, helpful ones round icons.</summary>
static class BuffIcons
{
    /// <summary>
    /// The plate mixes both colours, and the symbol fades from white to the light one.
    /// </summary>
    static readonly (SKColor Light, SKColor Dark)
        venom = (Hex(0xC8F070), Hex(0x2C4A10)), ice = (Hex(0xD8F4FF), Hex(0x1C4A70)), star = (Hex(0xFFE48A), Hex(0x6A4210)), wood = (Hex(0xE0BC88), Hex(0x4A2E16)),
        night = (Hex(0xE8C0FF), Hex(0x4A1C70)), clay = (Hex(0xFFC8A0), Hex(0x7A2E16)), wind = (Hex(0xD0FFE8), Hex(0x1C6048)), steel = (Hex(0xD0E8FF), Hex(0x264C86)),
        gold = (Hex(0xFFF0C0), Hex(0x8A6420));

    public static void Draw(Sheet sheet)
    {
        Icon(sheet, 2, Symbols.Hammer, clay, harms: true);
        Icon(sheet, 4, Symbols.Shield, clay, harms: false);
        Icon(sheet, 7, Symbols.Snow, ice, harms: true);
        Icon(sheet, 8, Symbols.Star, star, harms: true);
        Icon(sheet, 65, Symbols.Shield, gold, harms: false);
        Icon(sheet, 108, Symbols.Wing, clay, harms: true);
        Icon(sheet, 401, Symbols.Skull, venom, harms: true);
        Icon(sheet, 402, Symbols.Leaf, wood, harms: true);
        Icon(sheet, 403, Symbols.Eye, night, harms: true);
        Icon(sheet, 404, Symbols.Dash, wind, harms: false);
        Icon(sheet, 405, Symbols.Lotus, steel, harms: false);
    }

    static void Icon(Sheet sheet, int buff, SKPath symbol, (SKColor Light, SKColor Dark) look, bool harms) => sheet.Add($"buff_{buff}", 64, 64, c =>
    {
        var plate = harms ? Shape((32, 2), (53, 11), (62, 32), (53, 53), (32, 62), (11, 53), (2, 32), (11, 11)) : Disc(32, 32, 29);
        c.Fill(plate, Round(new SKPoint(26, 20), 50, Mix(look.Dark, look.Light, 0.35f), look.Dark, Mix(look.Dark, SKColors.Black, 0.5f)));
        c.Save();
        // Moving before scaling puts a symbol coordinate p at 13 + 0.38p, so the range from 0 to
        // 100 lands on 13 to 51, centred in the image.
        c.Translate(13, 13);
        c.Scale(0.38f);
        // The width is scaled too, to about 3.4 pixels, and the fill then hides its inner half.
        c.Line(symbol, SKColors.Black.Fade(0.7f), 9);
        c.Fill(symbol, Down(Whole(100, 100), SKColors.White, look.Light));
        c.Restore();
        c.Line(plate, harms ? RedLight : GoldLight, 3);
    });
}

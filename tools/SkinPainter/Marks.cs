/*
 * Paints small icons that stand beside text or on other controls, and provides Sign, the shared
 * painter for single-symbol icons that LetterIcons and MenuIcons use too. Draw registers the
 * images with the Sheet, using Sign for symbols, Lamp for the server states and its own callbacks
 * for shapes that occur once. A change to Sign therefore changes the icons of all three classes.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Small icons in the common atlas: badges, arrows and server states.</summary>
static class Marks
{
    public static void Draw(Sheet sheet)
    {
        sheet.Add("badge", 32, 32, c =>
        {
            // The shadow is one unit lower and one unit larger than the badge, so it shows mainly
            // below it.
            c.Fill(Disc(16, 17, 12), SKColors.Black.Fade(0.6f), 2f);
            c.Fill(Disc(16, 16, 11), Round(new SKPoint(13, 11), 16, RedLight, Red, RedDark));
            c.Line(Disc(16, 16, 11), GoldLight, 1.8f);
        });
        // Server states: maintenance, full, running smoothly, and busy.
        Lamp(sheet, "fwq_wh", GreyLight, Grey, GreyDark);
        Lamp(sheet, "fwq_bm", RedLight, Red, RedDark);
        Lamp(sheet, "fwq_lc", JadeLight, Hex(0x37B573), JadeDark);
        Lamp(sheet, "fwq_yj", GoldShine, Hex(0xF0A93A), GoldDeep);

        sheet.Add("arrow_down", 32, 32, c => { var a = Shape((6, 11), (26, 11), (16, 24)); c.Fill(a, SKColors.Black.Fade(0.6f), 2f); c.Fill(a, Down(Whole(32, 32, 8f), GoldLight, GoldDark)); });
        // The arrow that tutorials point with.
        sheet.Add("pointer", 88, 88, c =>
        {
            var arrow = Shape((30, 10), (58, 10), (58, 42), (76, 42), (44, 78), (12, 42), (30, 42));
            // The wide dark stroke goes under the fill, which hides its inner half. The thin
            // bright stroke comes last and stays whole.
            c.Line(arrow, LacquerDeep.Fade(0.8f), 9f, 2f);
            c.Fill(arrow, Down(Whole(88, 88), GoldShine, Hex(0xFFB43A), RedLight));
            c.Line(arrow, GoldShine, 2.5f);
        });
        // Currency icons that appear within text: copper, silver, gold and jade.
        Sign(sheet, "qian1", Symbols.Coin, Hex(0xF2C09A), Hex(0xB8743F), Hex(0x6E3F1F));
        Sign(sheet, "qian2", Symbols.Coin, Hex(0xFFFFFF), Hex(0xBFC4C8), GreyDark);
        Sign(sheet, "qian3", Symbols.Coin, GoldShine, Hex(0xF0B93A), GoldDeep);
        Sign(sheet, "qian5", Symbols.Coin, JadeLight, Jade, JadeDeep);
        // Soul uses fixed coordinates for 48 by 48, so this size cannot be changed alone.
        sheet.Add("wuhun", 48, 48, Honours.Soul);
        Sign(sheet, "icon_star", Symbols.Star, GoldShine, GoldLight, GoldDark);
        Sign(sheet, "icon_lock", Symbols.Lock, GoldLight, Gold, GoldDeep);
        Sign(sheet, "icon_gift", Symbols.Gift, Hex(0xFFD9C8), RedLight, Red);
        Sign(sheet, "icon_user", Symbols.People, GoldLight, Gold, GoldDark);
        Sign(sheet, "icon_eye", Symbols.Eye, GoldLight, Gold, GoldDark);
        Sign(sheet, "icon_lantern", Symbols.Lantern, Hex(0xFFE2A0), Hex(0xFF9A4A), Red);
    }

    /// <summary>Draws a flat icon with a soft dark edge so that it is readable on any background.</summary>
    public static void Sign(Sheet sheet, string name, SKPath symbol, SKColor light, SKColor middle, SKColor dark, int size = 56) => sheet.Add(name, size, size, c =>
    {
        // A margin of a tenth on each side leaves 80% of the image for the symbol's 100 units. At
        // size 56 the offset is 5.6 and the scale 0.448. The move must come before the scale, or
        // the margin would shrink as well.
        c.Translate(size * 0.1f, size * 0.1f);
        c.Scale(size * 0.8f / 100f);
        // The width is also in symbol units: 9 becomes about 4 pixels at size 56 and 5.8 at size
        // 80, so the edge keeps its proportion.
        c.Line(symbol, LacquerDeep.Fade(0.75f), 9f, 2f);
        c.Fill(symbol, Down(Whole(100, 100), light, middle, dark));
    });

    static void Lamp(Sheet sheet, string name, SKColor light, SKColor middle, SKColor dark) => sheet.Add(name, 40, 40, c =>
    {
        // The halo uses the middle colour of the state, so the lamp seems to shine in it. It is
        // drawn first and stays visible around the rings.
        c.Fill(Disc(20, 20, 15), middle.Fade(0.55f), 4.5f);
        c.Fill(Disc(20, 20, 10.5f), Round(new SKPoint(17, 15), 16, light, middle, dark));
        c.Line(Disc(20, 20, 10.5f), LacquerDeep.Fade(0.9f), 2f);
        c.Line(Disc(20, 20, 12f), Gold, 1.4f);
    });
}

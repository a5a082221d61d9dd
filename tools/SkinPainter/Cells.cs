/*
 * Paints the images for item cells and hands each to the sheet under the name it is to be found
 * by. Draw is the way in: it registers single images directly, loops over two tables for the
 * numbered ones, and leaves shared shapes to Ground, Arrow and Badge. An image is built from the
 * bottom up, so the order of the calls inside a callback decides what stays visible. The position
 * of an entry in a table decides the number in its image's name.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>The parts of item cells. The game's code looks up some of them by these names.</summary>
static class Cells
{
    const int Size = 112;

    /// <summary>
    /// Entry i becomes "Common_icon_02_0" plus i + 1, so the seven pairs give 01 to 07. Reordering
    /// them gives existing names other colours. The zero is fixed text, so a tenth pair would be
    /// named 010.
    /// </summary>
    static readonly (SKColor Light, SKColor Dark)[] qualities =
        [(GreyLight, GreyDark), (JadeLight, JadeDark), (BlueLight, BlueDark), (PurpleLight, PurpleDark), (Hex(0xFFC66A), GoldDeep), (RedLight, RedDark), (GoldShine, Gold)];

    /// <summary>Outlines of the equipment slots, in slot order: hand, cuffs, neck, ring, head, body, belt, feet.</summary>
    static readonly string[] worn =
    [
        "M78 10 L90 10 L90 22 L46 66 L34 54 Z M28 52 L48 72 L42 78 L36 72 L24 84 C24 88 20 92 16 88 C12 84 14 78 18 78 L29 66 L22 59 Z",
        "M24 14 L76 14 L70 86 L30 86 Z M24 24 L76 24 M30 76 L70 76",
        "M20 14 C20 50 34 62 50 62 C66 62 80 50 80 14 M50 62 L62 76 L50 92 L38 76 Z",
        "M50 34 A28 28 0 1 0 50.1 34 Z M50 6 L62 18 L50 32 L38 18 Z",
        "M50 16 L96 74 C70 86 30 86 4 74 Z",
        "M34 12 L50 24 L66 12 L94 34 L80 50 L72 44 L76 90 L24 90 L28 44 L20 50 L6 34 Z",
        "M6 38 L94 38 L94 62 L6 62 Z M38 30 L62 30 L62 70 L38 70 Z",
        "M34 8 L62 8 L62 56 L90 70 L90 88 L34 88 Z",
    ];

    public static void Draw(Sheet sheet)
    {
        sheet.Add("Common_icon_01", Size, Size, c => Ground(c, GoldDark.Fade(0.6f)));
        sheet.Add("Common_icon_02", Size, Size, c =>
        {
            Ground(c, GreyDark);
            c.Save();
            c.Translate(38, 36);
            // At this scale a symbol 100 units wide takes 36, from 38 to 74, which centres it
            // across the 112 wide cell.
            c.Scale(0.36f);
            c.Fill(Symbols.Lock, Grey.Fade(0.55f));
            c.Restore();
        });
        for (var i = 0; i < qualities.Length; i++)
        {
            // Copied into locals of the loop body because a callback that used i would share the
            // one loop variable, which has moved on if the callback runs later.
            var (light, dark) = qualities[i];
            sheet.Add($"Common_icon_02_0{i + 1}", Size, Size, c =>
            {
                var r = Whole(Size, Size, 5f);
                // The dark line is 6 wide and the coloured one 3.4, so 1.3 of dark remains on each
                // side as an outline.
                c.Line(Box(r, 9f), LacquerDeep.Fade(0.9f), 6f);
                c.Line(Box(r, 9f), Down(r, light, Mix(light, dark, 0.45f)), 3.4f);
            });
        }
        for (var i = 0; i < worn.Length; i++)
        {
            var sign = worn[i];
            sheet.Add($"Common_icon_emptyequip_0{i + 1}", Size, Size, c =>
            {
                Ground(c, GoldDark.Fade(0.6f));
                c.Save();
                c.Translate(31, 31);
                c.Scale(0.5f);
                // Half scale turns 100 units into 50, and (112 - 50) / 2 = 31 centres them. The
                // pen shrinks too, from 5 to 2.5. The ring's arc ends at 50.1 instead of 50
                // because SVG leaves out an arc whose two ends coincide.
                c.Line(SKPath.ParseSvgPathData(sign), GoldDark.Fade(0.65f), 5f);
                c.Restore();
            });
        }
        // The next two images are white because the game tints them in the colour of the item's quality.
        sheet.Add("cell_ground", Size, Size, c => c.Fill(Box(Whole(Size, Size, 7f), 7f), Down(Whole(Size, Size), SKColors.White.Fade(0.10f), SKColors.White.Fade(0.42f))));
        sheet.Add("tip_quality", 32, 64, c => c.Fill(Box(new SKRect(0, 0, 32, 64), 0f), Down(new SKRect(0, 0, 32, 64), SKColors.White.Fade(0.2f), SKColors.White.Fade(0f))));
        sheet.Add("cell_cover", Size, Size, c => c.Fill(Box(Whole(Size, Size, 6f), 7f), LacquerDeep.Fade(0.68f)));
        sheet.Add("cell_forbidden", 40, 40, c =>
        {
            c.Fill(Disc(20, 20, 16), Down(Whole(40, 40), RedLight, RedDark));
            c.Line(Disc(20, 20, 16), LacquerDeep, 2.5f);
            c.Line(SKPath.ParseSvgPathData("M11 20 L29 20"), SKColors.White, 5f);
        });
        // With y growing downwards, the tip at 32 makes this arrow point down, and the tip at 8
        // makes the next one point up.
        Arrow(sheet, "Common_icon_08", Hex(0xFF8A70), "M6 10 L34 10 L20 32 Z");
        Arrow(sheet, "Common_icon_09", Hex(0x7CE0A0), "M6 30 L34 30 L20 8 Z");
        Badge(sheet, "Common_image_yizhuangbei", JadeLight, JadeDark, "M12 21 L20 29 L36 11");
        // Items that are not equipped have no badge. The game looks up an image for them all the same, so this one is empty.
        sheet.Add("Common_image_weizhuangbei", 48, 40, static _ => { });
    }

    static void Ground(SKCanvas c, SKColor edge)
    {
        var r = Whole(Size, Size, 5f);
        var body = Box(r, 9f);
        c.Fill(body, Down(r, LacquerDeep.Fade(0.92f), LacquerLight.Fade(0.92f)));
        // The black line runs along the outline and Within holds it to the body, so only its inner
        // half shows, as a shadow that makes the cell look sunken. The edge comes afterwards to
        // stay clear of that shadow.
        c.Within(body, () => c.Line(body, SKColors.Black.Fade(0.7f), 12f, 6f));
        c.Line(body, edge, 2f);
    }

    static void Arrow(Sheet sheet, string name, SKColor colour, string shape) => sheet.Add(name, 40, 40, c =>
    {
        using var arrow = SKPath.ParseSvgPathData(shape);
        c.Line(arrow, LacquerDeep, 7f);
        c.Fill(arrow, Down(Whole(40, 40), Mix(colour, SKColors.White, 0.35f), colour));
    });

    static void Badge(Sheet sheet, string name, SKColor light, SKColor dark, string sign) => sheet.Add(name, 48, 40, c =>
    {
        var r = Whole(48, 40, 3f);
        c.Fill(Box(r, 6f), Down(r, Mix(light, dark, 0.4f), dark));
        c.Line(Box(r, 6f), light.Fade(0.8f), 1.8f);
        c.Line(SKPath.ParseSvgPathData(sign), SKColors.White, 5f);
    });
}

/*
 * Registers the icons for mail and for the map's buttons by passing one symbol and three colours
 * at a time to Marks.Sign, which does the painting. Symbols that only these icons need are defined
 * here as path data on the same grid of 100 units that Sign expects.
 */
using SkiaSharp;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Icons for the mail window, under the names that the game's code uses, and for the buttons beside the map.</summary>
static class LetterIcons
{
    const string Flask = "M40 6 L60 6 L60 14 L57 14 L57 34 C76 40 86 52 86 66 C86 84 72 94 50 94 C28 94 14 84 14 66 C14 52 24 40 43 34 L43 14 L40 14 Z";
    /// <summary>
    /// The first outline is the envelope and the second is a diamond inside it, which Draw turns
    /// into a hole.
    /// </summary>
    const string OpenLetter = "M50 6 L92 36 L92 90 L8 90 L8 36 Z M22 40 L50 60 L78 40 L50 20 Z";

    public static void Draw(Sheet sheet)
    {
        Marks.Sign(sheet, "icon_mianui_youxiang", Symbols.Letter, GoldShine, GoldLight, Gold, 80);
        Marks.Sign(sheet, "icon_mianui_youxiang_2", Symbols.Letter, Hex(0xFFD9C8), RedLight, Red, 80);
        Marks.Sign(sheet, "mailicon_unread", Symbols.Letter, GoldShine, GoldLight, Gold, 80);
        var open = SKPath.ParseSvgPathData(OpenLetter);
        // With the even-odd rule, the inner diamond is left empty whichever way the two outlines
        // run.
        open.FillType = SKPathFillType.EvenOdd;
        Marks.Sign(sheet, "mailicon_readed", open, GreyLight, GreyLight, Grey, 80);
        Marks.Sign(sheet, "menu_health", SKPath.ParseSvgPathData(Flask), Hex(0xFFD9C8), RedLight, Red, 80);
        Marks.Sign(sheet, "menu_mana", SKPath.ParseSvgPathData(Flask), Hex(0xE4F2FF), BlueLight, Blue, 80);
        Marks.Sign(sheet, "menu_revival", Symbols.Sun, GoldShine, Hex(0xFFD25A), Gold, 80);
        Marks.Sign(sheet, "menu_more", Dots(), GoldShine, GoldLight, Gold, 80);
        Marks.Sign(sheet, "menu_less", SKPath.ParseSvgPathData("M30 8 L78 50 L30 92 L20 80 L54 50 L20 20 Z"), GoldShine, GoldLight, Gold, 80);
    }

    /// <summary>Draws nine dots, the icon for "more".</summary>
    static SKPath Dots()
    {
        var dots = new SKPath();
        // The remainder gives the column and the integer division gives the row: dot 5 is at x 80,
        // y 50. The grid reaches from 10 to 90 on both axes.
        for (var i = 0; i < 9; i++) dots.AddCircle(20f + i % 3 * 30f, 20f + i / 3 * 30f, 10f);
        return dots;
    }
}

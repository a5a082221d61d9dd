/*
 * Paints a 128 by 128 image named "icon" through a Sheet created just for it, from the back plate
 * and glow to the gold edge and the lantern.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>The icon of the game's window: a single lantern, large enough to be recognised at 16 pixels.</summary>
static class WindowIcon
{
    const int Size = 128;

    public static void Draw(string folder) => new Sheet(folder).Add("icon", Size, Size, static c =>
    {
        var plate = Whole(Size, Size, 5f);
        var shape = Box(plate, 26f);
        c.Fill(shape, Down(plate, Hex(0x4A2F4E), Hex(0x241728), LacquerDeep));
        c.Fill(Disc(64f, 64f, 52f), Round(new SKPoint(64f, 64f), 52f, Hex(0xFFB65A).Fade(0.75f), Hex(0xFF8A3A).Fade(0f)));
        c.GoldEdge(shape, plate, 5f);
        // The lantern's 100 units become 96 pixels, from 16 to 112 across. This is not undone, so
        // anything drawn later would be moved and scaled too.
        c.Translate(16f, 15f);
        c.Scale(0.96f);
        c.Line(Symbols.Lantern, LacquerDeep.Fade(0.8f), 7f, 2f);
        c.Fill(Symbols.Lantern, Down(Whole(100, 100), GoldShine, Hex(0xFFB04A), Hex(0xE8502E)));
    });
}

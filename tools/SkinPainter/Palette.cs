/*
 * Holds the shared colours of the skin and the three functions that make or change a colour. Mix
 * and Fade return new colours, so the shared ones stay as they are.
 */
using SkiaSharp;

namespace SkinPainter;

/// <summary>The colours of the UI: black lacquer, old gold, jade, vermilion and paper.</summary>
static class Palette
{
    public static readonly SKColor
        LacquerDeep = Hex(0x0E0A0A), Lacquer = Hex(0x1A1312), LacquerLight = Hex(0x2C201D), LacquerWarm = Hex(0x3A2A25),
        GoldDeep = Hex(0x6B4A22), GoldDark = Hex(0x96703A), Gold = Hex(0xC9A35B), GoldLight = Hex(0xF0D79C), GoldShine = Hex(0xFFF3D0),
        JadeDeep = Hex(0x123A35), JadeDark = Hex(0x1F5A50), Jade = Hex(0x3B8C7A), JadeLight = Hex(0x86CDB6),
        RedDeep = Hex(0x4A120E), RedDark = Hex(0x7C2119), Red = Hex(0xB93A2B), RedLight = Hex(0xE88466),
        BlueDeep = Hex(0x10284A), BlueDark = Hex(0x1E4C86), Blue = Hex(0x3C84C8), BlueLight = Hex(0x9CCBF2),
        PurpleDark = Hex(0x4A2A6E), Purple = Hex(0x8A58B8), PurpleLight = Hex(0xCFA8EE),
        Paper = Hex(0xEADFC8), PaperDark = Hex(0xCDBB97), PaperLight = Hex(0xF8F1E0), Ink = Hex(0x2A211B),
        Grey = Hex(0x6C6660), GreyDark = Hex(0x3B3735), GreyLight = Hex(0xA9A39B);

    /// <summary>
    /// Each cast keeps the lowest eight bits, so 0xC9A35B gives 201, 163 and 91. The result is
    /// opaque, and bits above the lowest 24 are ignored.
    /// </summary>
    public static SKColor Hex(uint rgb) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);

    /// <summary>
    /// Keep t between 0 and 1: 0 gives a and 1 gives b. Fractions are cut off, so 124 mixed with
    /// 255 at 0.35 gives 169.
    /// </summary>
    public static SKColor Mix(SKColor a, SKColor b, float t) => new(
        (byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t), (byte)(a.Blue + (b.Blue - a.Blue) * t), (byte)(a.Alpha + (b.Alpha - a.Alpha) * t));

    /// <summary>
    /// The factor applies to the present alpha, so repeated calls multiply: 255 faded twice by 0.5
    /// gives 127 and then 63.
    /// </summary>
    public static SKColor Fade(this SKColor c, float alpha) => c.WithAlpha((byte)(c.Alpha * alpha));
}

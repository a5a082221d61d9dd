/*
 * Defines colours as red, green, blue and alpha from 0 to 1, in the form that Surface.Paint and
 * Vertex take. Hex builds the constants without any gamma conversion, so they stay in sRGB. Shade,
 * Mix and Fade derive new colours and leave their input as it is, and Ink2D converts the result to
 * bytes for drawing with SkiaSharp.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>The colours shared by all of the game's art: warm light, cool shade and a few strong accents.</summary>
public static class Palette
{
    public static readonly Vector4
        Skin = Hex(0xF1CBB0), SkinShade = Hex(0xE3A98E), Blush = Hex(0xEE9A86), Lip = Hex(0xC9625B),
        Ink = Hex(0x2B2430), HairBrown = Hex(0x4A2F2E), HairBlack = Hex(0x2E2A3A), HairWhite = Hex(0xE9E4DA),
        Ivory = Hex(0xF6EEDC), Cream = Hex(0xE8D9BC), Gold = Hex(0xD9A441), GoldLight = Hex(0xF6D27A),
        Teal = Hex(0x2F8F8B), TealDeep = Hex(0x1D5C66), TealPale = Hex(0x9FD6C9), Coral = Hex(0xE4694F), CoralDeep = Hex(0xA83D3D),
        Indigo = Hex(0x34406F), IndigoDeep = Hex(0x232A4D), Sky = Hex(0x8FC7E0), Leather = Hex(0x6B4430), LeatherDark = Hex(0x3F2A24),
        Ochre = Hex(0xC08A45), Umber = Hex(0x7A5536), Steel = Hex(0xB9C4CF), SteelDark = Hex(0x6F7C8C), Jade = Hex(0x63B58A),
        Grass = Hex(0x86A94B), GrassDeep = Hex(0x55803E), GrassDry = Hex(0xB9B15B), Moss = Hex(0x6C8A3C), Soil = Hex(0x8F6B48),
            Path = Hex(0xCDB084),
        Sand = Hex(0xE2CB9B), Rock = Hex(0x9A948C), RockDark = Hex(0x6A6670), RockWarm = Hex(0xB7A48E),
        Wood = Hex(0x94673F), WoodDark = Hex(0x5E3F2C), WoodPale = Hex(0xC09A6B), Plaster = Hex(0xF0E2C6), Tile = Hex(0x4B6478),
            TileLight = Hex(0x6F8EA0),
        Red = Hex(0xC0483A), LanternGlow = Hex(0xFFC46B), Water = Hex(0x4FA3AE), WaterDeep = Hex(0x2B6C85), Foam = Hex(0xE9F7F2),
        LeafSpring = Hex(0x9CC24E), LeafSummer = Hex(0x5E9444), LeafDeep = Hex(0x356A47), Pine = Hex(0x2F5F4C), Blossom = Hex(0xF6B7BE),
            BlossomDeep = Hex(0xDE7F95),
        Maple = Hex(0xE08A3C), MapleDeep = Hex(0xB9512F);

    /// <summary>
    /// Ignores bits above the lowest 24 and sets alpha to 1. 0xF1CBB0 gives 241/255, 203/255 and
    /// 176/255, about 0.95, 0.80 and 0.69.
    /// </summary>
    public static Vector4 Hex(uint rgb) => new(((rgb >> 16) & 255) / 255f, ((rgb >> 8) & 255) / 255f, (rgb & 255) / 255f, 1);

    /// <summary>
    /// Caps each channel separately, so strong brightening can shift the hue: Gold by 1.2 stops at
    /// 1 in red while green still grows from 0.64 to 0.77.
    /// </summary>
    public static Vector4 Shade(this Vector4 colour, float by) =>
        new(Math.Min(colour.X * by, 1), Math.Min(colour.Y * by, 1), Math.Min(colour.Z * by, 1), colour.W);

    /// <summary>
    /// Vector4.Lerp extrapolates, so the share is clamped first. Alpha is mixed too.
    /// </summary>
    public static Vector4 Mix(Vector4 a, Vector4 b, float share) => Vector4.Lerp(a, b, Math.Clamp(share, 0, 1));

    /// <summary>
    /// Replaces the alpha instead of multiplying it. On a vertex, that value sets the wind
    /// movement.
    /// </summary>
    public static Vector4 Fade(this Vector4 colour, float alpha) => colour with { W = alpha };

    /// <summary>
    /// The cast cuts off fractions, so adding 0.5 rounds to the nearest byte: 0.5 becomes 128.
    /// Clamping keeps values within the range of a byte.
    /// </summary>
    public static SKColor Ink2D(this Vector4 c) =>
        new((byte)(Math.Clamp(c.X, 0, 1) * 255 + 0.5f), (byte)(Math.Clamp(c.Y, 0, 1) * 255 + 0.5f),
            (byte)(Math.Clamp(c.Z, 0, 1) * 255 + 0.5f), (byte)(Math.Clamp(c.W, 0, 1) * 255 + 0.5f));
}

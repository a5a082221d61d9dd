using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>The texture that contains all floating combat numbers. GPUBillboardBufferData.json contains the positions of its cells.</summary>
static class Numbers
{
    const int Side = 1024, Cell = 96;
    const float Type = 64f, Baseline = 66f, Edge = 12f;

    static readonly SKColor edge = Hex(0x1E0D08);
    static readonly SKColor[] paper = [SKColors.White, PaperLight, PaperDark], gold = [GoldShine, Hex(0xFFC94A), Hex(0xF08A22)],
        red = [Hex(0xFFC4AE), Hex(0xFF7A5C), Hex(0xD9432C)], jade = [Hex(0xE4FFF4), JadeLight, Hex(0x4FB397)];

    public static void Draw(string file)
    {
        using var bitmap = new SKBitmap(Side, Side, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            // The digits for damage dealt, damage taken, critical hits, money and experience. The first three differ in shape as well as colour.
            Row(canvas, 0, paper);
            Row(canvas, 96, red, slant: -0.22f);
            Row(canvas, 192, gold, weight: SKFontStyleWeight.Black);
            Row(canvas, 288, gold);
            Row(canvas, 384, jade);
            // The digits of the combo bonus are in two rows of five, followed by the percent sign.
            for (var i = 0; i < 10; i++) Text(canvas, i.ToString(), i % 5 * Cell, 480 + i / 5 * Cell, Cell, paper);
            Text(canvas, "%", 5 * Cell, 576, Cell, paper);
            Burst(canvas, 640, 544);
            Coin(canvas, 768, 528);
            Text(canvas, "XP", 816, 480, 144, jade);
            Shade(canvas, new SKRect(0, 704, 512, 896));
            Text(canvas, "Combo", 528, 704, 256, gold);
            Text(canvas, "Damage +", 528, 800, 336, paper);
            Row(canvas, Side - Cell, gold, weight: SKFontStyleWeight.Black);
        }
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, data.ToArray());
    }

    static void Row(SKCanvas c, float y, SKColor[] colours, float slant = 0f, SKFontStyleWeight weight = SKFontStyleWeight.Bold)
    {
        for (var i = 0; i < 10; i++) Text(c, i.ToString(), i * Cell, y, Cell, colours, slant, weight);
    }

    /// <summary>Draws text in the centre of its cell, with a thick dark outline that keeps it readable on snow and at night.</summary>
    static void Text(SKCanvas c, string text, float x, float y, float width, SKColor[] colours, float slant = 0f, SKFontStyleWeight weight = SKFontStyleWeight.Bold)
    {
        using var glyphs = Glyphs(text, weight, slant, out var advance);
        glyphs.Transform(SKMatrix.CreateTranslation(x + (width - advance) / 2f, y + Baseline));
        c.Line(glyphs, edge, Edge);
        c.Fill(glyphs, Brush.Down(new SKRect(x, y + 20f, x + width, y + Baseline + 8f), colours));
    }

    /// <summary>Returns the outlines of a string. It uses the font's lining tabular figures, which all have the same height and width.</summary>
    static SKPath Glyphs(string text, SKFontStyleWeight weight, float slant, out float advance)
    {
        var type = SKFontManager.Default.MatchFamily("Vollkorn", new SKFontStyle(weight, SKFontStyleWidth.Normal, SKFontStyleSlant.Upright)) ?? SKTypeface.Default;
        using var file = type.OpenStream(out var index);
        var bytes = GC.AllocateArray<byte>(file.Length, pinned: true);
        file.Read(bytes, bytes.Length);
        using var blob = new Blob(Marshal.UnsafeAddrOfPinnedArrayElement(bytes, 0), bytes.Length, MemoryMode.Duplicate);
        using var face = new Face(blob, index);
        using var shaper = new Font(face);
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf8(text);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer, Feature.Parse("lnum"), Feature.Parse("tnum"));

        using var font = new SKFont(type, Type) { SkewX = slant };
        var all = new SKPath();
        advance = 0f;
        for (var i = 0; i < buffer.Length; i++)
        {
            using var glyph = font.GetGlyphPath((ushort)buffer.GlyphInfos[i].Codepoint);
            if (glyph is not null) all.AddPath(glyph, advance, 0f);
            advance += buffer.GlyphPositions[i].XAdvance * Type / face.UnitsPerEm;
        }
        return all;
    }

    /// <summary>Draws the starburst of a critical hit.</summary>
    static void Burst(SKCanvas c, float x, float y)
    {
        var points = Enumerable.Range(0, 18).Select(i =>
        {
            float turn = i * MathF.PI / 9f, reach = i % 2 == 1 ? 34f : i % 4 == 0 ? 58f : 50f;
            return (x + MathF.Sin(turn) * reach, y - MathF.Cos(turn) * reach);
        }).ToArray();
        using var star = Brush.Shape(points);
        c.Line(star, edge, 8f);
        c.Fill(star, Brush.Round(new SKPoint(x, y), 58f, Hex(0xF0603A), Red, RedDark));
        Text(c, "!", x - Cell / 2f, y - Baseline + 20f, Cell, gold, 0f, SKFontStyleWeight.Black);
    }

    static void Coin(SKCanvas c, float x, float y)
    {
        using SKPath rim = Brush.Disc(x, y, 28f), hole = Brush.Shape((x - 8f, y - 8f), (x + 8f, y - 8f), (x + 8f, y + 8f), (x - 8f, y + 8f));
        c.Line(rim, edge, 10f);
        c.Fill(rim, Brush.Down(new SKRect(x, y - 28f, x, y + 28f), GoldShine, Gold, GoldDark));
        c.Line(hole, GoldDeep, 5f);
        c.Fill(hole, edge);
    }

    /// <summary>Draws the dark patch behind the combo counter.</summary>
    static void Shade(SKCanvas c, SKRect r)
    {
        using var spot = new SKPath();
        spot.AddOval(r.Inset(48f));
        c.Fill(spot, LacquerDeep.Fade(0.42f), 22f);
    }
}

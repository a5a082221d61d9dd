/*
 * Paints the logo and the crests as layered vector shapes and registers them with the sheet. Logo
 * and Draw are separate ways in, and Draw does not call Logo. Logo gets its fonts from Face and
 * sets each piece of text with Gold, which centres it and colours it glyph by glyph. Draw walks a
 * table of names, symbols and colours and passes each row to Crest, so the crests differ only in
 * those values.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>The game's logo in gold, and the emblems of the seven peoples.</summary>
static class Crests
{
    public static void Logo(Sheet sheet) => sheet.Add("logo", 760, 300, c =>
    {
        // The lantern is between the two Chinese characters of the game's name.
        c.Fill(Disc(380, 118, 116), Round(new SKPoint(380, 118), 116, Hex(0xFFB65A).Fade(0.34f), Hex(0xFF8A3A).Fade(0.1f), Hex(0xFF8A3A).Fade(0f)));
        using var brush = Face("LXGW WenKai", 190f);
        using var serif = Face("Vollkorn SemiBold", 44f);
        Gold(c, brush, "灯", 222f, 184f, 0f);
        Gold(c, brush, "湖", 538f, 184f, 0f);
        c.Save();
        c.Translate(338f, 50f);
        // The lantern is narrowed and stretched: 100 units become 84 by 122, from 338 to 422
        // across, with 380 in the middle like the text. The outline is stretched with it.
        c.Scale(0.84f, 1.22f);
        c.Fill(Symbols.Lantern, Hex(0xFF9A4A).Fade(0.8f), 14f);
        c.Line(Symbols.Lantern, Hex(0x4A120E), 7f);
        c.Fill(Symbols.Lantern, Down(Whole(100, 100), Hex(0xE2603A), Hex(0xFFA04A), Hex(0xFFE9A8)));
        c.Restore();
        Gold(c, serif, "LANTERNLAKE", 380f, 262f, 12f);
        foreach (var s in (float[])[-1f, 1f])
        {
            // The two strokes mirror each other around 380, at 30 to 118 and 642 to 730, and fade
            // out towards the outer ends. The colour is written Palette.Gold because the method
            // Gold below hides the plain name.
            var r = new SKRect(380f + (s < 0 ? -350f : 262f), 244f, 380f + (s < 0 ? -262f : 350f), 249f);
            c.Fill(Box(r, 2f), s < 0 ? Across(r, Palette.Gold.Fade(0f), GoldLight) : Across(r, GoldLight, Palette.Gold.Fade(0f)));
        }
    });

    public static void Draw(Sheet sheet)
    {
        foreach (var (name, symbol, light, middle, dark) in new (string, SKPath, uint, uint, uint)[]
        {
            ("race_RenZu", Symbols.Sword, 0xFFE2C0, 0xB93A2B, 0x2C0C0A), ("race_YouXia", Symbols.Arrow, 0xE4F2C0, 0x4C8A5A, 0x0E2418),
            ("race_XianZu", Symbols.Lotus, 0xE8F6FF, 0x4C8CC0, 0x0C2034), ("race_WuZun", Symbols.Shield, 0xFFEFC0, 0xB8843A, 0x2C1C0A),
            ("race_YaoZu", Symbols.Moon, 0xECD6FF, 0x7A4CA8, 0x1A0E2C), ("race_QuanShi", Symbols.Palm, 0xFFE0B8, 0xA8623A, 0x2A140C),
            ("race_FeiYu", Symbols.Wing, 0xFFFFFF, 0x8A9AAA, 0x1A2028),
        }) Crest(sheet, name, symbol, Hex(light), Hex(middle), Hex(dark));
    }

    static void Crest(Sheet sheet, string name, SKPath symbol, SKColor light, SKColor middle, SKColor dark) => sheet.Add(name, 160, 180, c =>
    {
        using var shield = SKPath.ParseSvgPathData("M80 8 C100 20 126 24 148 22 L148 96 C146 130 116 158 80 172 C44 158 14 130 12 96 L12 22 C34 24 60 20 80 8 Z");
        var r = Whole(160, 180, 8f);
        c.Fill(shield, SKColors.Black.Fade(0.6f), 5f);
        c.Fill(shield, Round(new SKPoint(64, 50), 150, Mix(middle, light, 0.2f), middle, dark));
        c.Within(shield, () => c.Line(shield, SKColors.Black.Fade(0.5f), 16f, 8f));
        c.GoldEdge(shield, r, 4.5f);
        c.Save();
        c.Translate(35f, 40f);
        // 100 units become 90, so with the shift of 35 the symbol spans 35 to 125 and is centred
        // on the shield's axis at 80.
        c.Scale(0.9f);
        c.Fill(symbol, light.Fade(0.5f), 10f);
        c.Line(symbol, dark, 6f);
        c.Fill(symbol, Down(Whole(100, 100), SKColors.White, light, Mix(light, middle, 0.5f)));
        c.Restore();
    });

    static SKFont Face(string family, float size)
    {
        // Tries the wanted family first, then a face that has the logo's first character, then the
        // default, so a missing font changes the lettering but does not stop the drawing. The
        // caller owns the font and has to dispose of it.
        var face = SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold) ?? SKFontManager.Default.MatchCharacter('灯') ?? SKTypeface.Default;
        return new SKFont(face, size) { Edging = SKFontEdging.Antialias, Subpixel = true };
    }

    static void Gold(SKCanvas c, SKFont font, string text, float x, float y, float spacing)
    {
        // Each width includes the gap after the character, and the last gap is taken off again so
        // that x is the true middle. Three characters 30 wide with a spacing of 12 take 126 - 12 =
        // 114 and start at x - 57. The text is split by char, so it must not hold surrogate pairs.
        var widths = text.Select(t => font.MeasureText(t.ToString()) + spacing).ToArray();
        var at = x - (widths.Sum() - spacing) / 2f;
        for (var i = 0; i < text.Length; i++)
        {
            using var glyph = font.GetTextPath(text[i].ToString(), new SKPoint(at, y));
            at += widths[i];
            var r = glyph.Bounds;
            c.Save();
            c.Translate(0f, font.Size * 0.03f);
            c.Line(glyph, SKColors.Black.Fade(0.75f), font.Size * 0.1f, font.Size * 0.04f);
            c.Restore();
            c.Line(glyph, Hex(0x3A160C), font.Size * 0.06f);
            // The gradient runs over the bounds of the single glyph, so tall and short characters
            // both show the full sweep of gold. The five positions belong to the five colours and
            // must stay equal in number.
            c.Fill(glyph, SKShader.CreateLinearGradient(new SKPoint(0, r.Top), new SKPoint(0, r.Bottom), [GoldShine, GoldLight, Palette.Gold, Hex(0xB0702A), GoldLight], [0f, 0.3f, 0.55f, 0.78f, 1f], SKShaderTileMode.Clamp));
        }
    }
}

/*
 * Registers the round skill images with the Sheet it is given, each 112 by 112. Draw pairs each
 * symbol with one of six colour looks and passes both to Icon, which adds a callback that paints
 * disc, rays, symbol and rim in that order. The empty slot is painted by its own callback, without
 * rays or symbol.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Round skill icons, such as "skill_sword", that fit the skill frame.</summary>
static class SkillIcons
{
    /// <summary>
    /// Each look supplies a highlight, a body colour and a shadow. Icon relies on these roles, so
    /// Light must stand out against Middle and Dark.
    /// </summary>
    static readonly (SKColor Light, SKColor Middle, SKColor Dark)
        fire = (Hex(0xFFD27A), Hex(0xD9502A), Hex(0x3A0D0A)), ice = (Hex(0xD8F4FF), Hex(0x3E8FC4), Hex(0x0C2338)), wood = (Hex(0xD9F5B8), Hex(0x4C9A5A), Hex(0x0E2A1C)),
        gold = (Hex(0xFFF0C0), Hex(0xC68A34), Hex(0x33200C)), night = (Hex(0xE8CCFF), Hex(0x7548A8), Hex(0x180E2C)), steel = (Hex(0xF2F5F8), Hex(0x7D8B9A), Hex(0x161C24));

    public static void Draw(Sheet sheet)
    {
        Icon(sheet, "skill_attack", Symbols.Sword, steel);
        Icon(sheet, "skill_slash", Symbols.Slash, steel);
        Icon(sheet, "skill_swords", Symbols.Swords, gold);
        Icon(sheet, "skill_flame", Symbols.Flame, fire);
        Icon(sheet, "skill_burst", Symbols.Sun, fire);
        Icon(sheet, "skill_bolt", Symbols.Bolt, night);
        Icon(sheet, "skill_water", Symbols.Drop, ice);
        Icon(sheet, "skill_ice", Symbols.Crystal, ice);
        Icon(sheet, "skill_frost", Symbols.Snow, ice);
        Icon(sheet, "skill_wind", Symbols.Swirl, wood);
        Icon(sheet, "skill_leaf", Symbols.Leaf, wood);
        Icon(sheet, "skill_lotus", Symbols.Lotus, wood);
        Icon(sheet, "skill_palm", Symbols.Palm, gold);
        Icon(sheet, "skill_shield", Symbols.Shield, gold);
        Icon(sheet, "skill_star", Symbols.Star, gold);
        Icon(sheet, "skill_moon", Symbols.Moon, night);
        Icon(sheet, "skill_eye", Symbols.Eye, night);
        Icon(sheet, "skill_skull", Symbols.Skull, night);
        Icon(sheet, "skill_wing", Symbols.Wing, steel);
        Icon(sheet, "skill_dash", Symbols.Dash, steel);
        Icon(sheet, "skill_arrow", Symbols.Arrow, wood);
        Icon(sheet, "skill_heal", Symbols.Plus, wood);
        Icon(sheet, "skill_heart", Symbols.Heart, fire);
        sheet.Add("skill_common_empty_0", 112, 112, c =>
        {
            c.Fill(Disc(56, 56, 52), Round(new SKPoint(56, 46), 60, LacquerWarm, LacquerLight, LacquerDeep));
            c.Line(Disc(56, 56, 30), GoldDark.Fade(0.35f), 2f);
        });
    }

    static void Icon(Sheet sheet, string name, SKPath symbol, (SKColor Light, SKColor Middle, SKColor Dark) look) => sheet.Add(name, 112, 112, c =>
    {
        // Radius 53 around 56 leaves a margin of 3 pixels on each side.
        var disc = Disc(56, 56, 53);
        c.Fill(disc, Round(new SKPoint(44, 36), 84, Mix(look.Middle, look.Light, 0.25f), look.Middle, look.Dark));
        c.Within(disc, () =>
        {
            // Rays behind the symbol, which make the icon look lively even at small sizes.
            c.Save();
            c.Translate(56, 56);
            for (var i = 0; i < 9; i++)
            {
                // The turns add up, because nothing is restored inside the loop: nine steps of 40
                // degrees make a full circle. The rays reach 70 from the centre, past the disc's
                // 53, so they depend on Within to end at its edge.
                c.RotateDegrees(40f);
                c.Fill(Shape((0, 0), (-7, -70), (7, -70)), look.Light.Fade(0.12f), 2f);
            }
            c.Restore();
            c.Save();
            // Places the symbol's 100 by 100 space at 22 to 90, centred on the disc: 22 + 50 *
            // 0.68 = 56.
            c.Translate(22f, 22f);
            c.Scale(0.68f);
            c.Fill(symbol, look.Light.Fade(0.6f), 12f);
            c.Save();
            // The inner Save limits this shift to the shadow, so the outline and the final fill
            // stay in place.
            c.Translate(2f, 4f);
            c.Fill(symbol, look.Dark.Fade(0.8f), 2f);
            c.Restore();
            c.Line(symbol, look.Dark.Fade(0.85f), 5f);
            // Painted after the outline, so it covers the outline's inner half and leaves a dark
            // edge outside the shape.
            c.Fill(symbol, Down(Whole(100, 100), SKColors.White, look.Light, Mix(look.Light, look.Middle, 0.55f)));
            c.Restore();
            // Follows the Restore, so the rim is drawn in icon pixels and not shrunk by 0.68.
            c.Line(disc, look.Dark.Fade(0.85f), 12f, 6f);
        });
    });
}

/*
 * Paints the parts of the main screen: round button frames, the joystick, bars, the portrait
 * frame, the map frame and status icons. Draw registers each image with the Sheet under the name
 * it is looked up by, and either paints it in place or hands over to a helper that covers a family
 * of images. SkillFrame is the most widely shared helper, since both button sizes and the map
 * frame are built from it. Helpers that move, turn or scale the canvas do so between Save and
 * Restore, so that the next step starts from the plain coordinates again.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Images for the HUD, such as skill buttons, bars, portrait frames and the joystick.</summary>
static class Hud
{
    public static void Draw(Sheet sheet)
    {
        sheet.Add("skill_frame", 128, 128, c => SkillFrame(c, 128));
        sheet.Add("attack_frame", 208, 208, c => SkillFrame(c, 208));
        // The radius of 52 is a little more than the inner edge of the ring in skill_frame, which
        // is near 50, so no gap shows between the mask and the ring.
        sheet.Add("skill_mask", 128, 128, c => c.Fill(Disc(64, 64, 52), LacquerDeep.Fade(0.72f)));
        sheet.Add("skill_glow", 160, 160, c => { c.Line(Disc(80, 80, 58), GoldLight.Fade(0.9f), 14f, 7f); c.Line(Disc(80, 80, 58), GoldShine, 3f); });

        sheet.Add("stick_base", 320, 320, StickBase);
        sheet.Add("stick", 144, 144, Stick);

        sheet.Add("head_frame", 192, 192, HeadFrame);
        sheet.Add("headblood", 160, 24, c => { var r = Whole(160, 24, 3f); c.Fill(Box(r, 5f), LacquerDeep.Fade(0.9f)); c.Line(Box(r, 5f), Down(r, Gold, GoldDeep), 2f); }, 10, 11, 10, 11);
        LongBar(sheet, "fill_red", Hex(0xFFD9C8), RedLight, Red, RedDark);
        LongBar(sheet, "fill_blue", SKColors.White, BlueLight, Blue, BlueDark);
        LongBar(sheet, "fill_gold", GoldShine, GoldLight, Gold, GoldDark);
        // Strong enemies have several health bars in different colours, one behind the other.
        LongBar(sheet, "fill_orange", GoldShine, Hex(0xF5B45A), Hex(0xD07A1E), Hex(0x7C4210));
        LongBar(sheet, "fill_jade", SKColors.White, JadeLight, Jade, JadeDark);
        LongBar(sheet, "fill_purple", SKColors.White, PurpleLight, Purple, PurpleDark);
        sheet.Add("exp", 1024, 10, Experience);
        PlateBar(sheet, "headbloodFG", RedLight, Red, RedDark);
        PlateBar(sheet, "headbloodHP", Hex(0xBFF0A8), Hex(0x5DBB52), Hex(0x2C6B33));
        // This makes four images, named "0" to "3" after the number of lit flames.
        for (var rage = 0; rage < 4; rage++) Rage(sheet, rage);

        sheet.Add("map_frame", 320, 320, MapFrame);
        sheet.Add("map_self", 40, 40, c => { var a = Shape((20, 4), (34, 34), (20, 27), (6, 34)); c.Fill(a, SKColors.Black.Fade(0.7f), 2f); c.Fill(a, Down(Whole(40, 40), GoldShine, Gold)); });
        // The names do not follow the number of bars: mainui_wifi is the best state with three,
        // mainui_wifi_good has two and wifi-hui has one.
        sheet.Add("mainui_wifi", 36, 28, c => Network(c, 3, JadeLight));
        sheet.Add("mainui_wifi_good", 36, 28, c => Network(c, 2, GoldLight));
        sheet.Add("wifi-hui", 36, 28, c => Network(c, 1, RedLight));
        sheet.Add("battery", 52, 28, Battery);
        sheet.Add("battery_fill", 40, 16, c => c.Fill(Box(Whole(40, 16, 1f), 2f), Hex(0xEDE0C6)));
        sheet.Add("mainui_autofight", 68, 68, c => Mode(c, Symbols.Swords));
        sheet.Add("mainui_autoxunlu", 68, 68, c => Mode(c, Symbols.Arrow));
        sheet.Add("target_mark", 64, 64, c => { c.Line(Disc(32, 32, 24), Red.Fade(0.6f), 7f, 4f); c.Line(Disc(32, 32, 24), RedLight, 3f); });
    }

    static void SkillFrame(SKCanvas c, int size)
    {
        // All measures below are written for a size of 128 and multiplied by s. At 208, s is 1.625
        // and the ring's radius of 55 becomes 89.375. A measure without s would look wrong at the
        // other sizes.
        float m = size / 2f, s = size / 128f;
        c.Line(Disc(m, m, 56f * s), SKColors.Black.Fade(0.6f), 9f * s, 4f * s);
        var r = Whole(size, size, 6f * s);
        c.Line(Disc(m, m, 55f * s), LacquerDeep, 9f * s);
        // The gradient returns to Gold after its darkest tone, which gives the lower edge of the
        // ring a reflected light.
        c.Line(Disc(m, m, 55f * s), Down(r, GoldShine, GoldLight, Gold, GoldDark, GoldDeep, Gold), 6f * s);
        c.Line(Disc(m, m, 51f * s), LacquerDeep.Fade(0.9f), 2f * s);
        for (var i = 0; i < 4; i++)
        {
            c.Save();
            // The beads sit at 45, 135, 225 and 315 degrees. This leaves the top, bottom and sides
            // free, where MapFrame puts its own points.
            c.RotateDegrees(45f + 90f * i, m, m);
            var bead = Disc(m, m - 55f * s, 5f * s);
            c.Fill(bead, LacquerDeep);
            c.Fill(Disc(m, m - 55f * s, 3.6f * s), Round(new SKPoint(m - s, m - 56f * s), 5f * s, JadeLight, Jade, JadeDark));
            c.Restore();
        }
    }

    static void StickBase(SKCanvas c)
    {
        // The base grows from almost clear in the middle to 0.62 opacity at the rim, so the scene
        // behind it stays visible.
        c.Fill(Disc(160, 160, 150), Round(new SKPoint(160, 160), 150, LacquerDeep.Fade(0.1f), LacquerDeep.Fade(0.3f), LacquerDeep.Fade(0.62f)));
        c.Line(Disc(160, 160, 148), Down(Whole(320, 320), GoldLight.Fade(0.85f), GoldDark.Fade(0.6f)), 3f);
        c.Line(Disc(160, 160, 108), GoldDark.Fade(0.35f), 1.6f);
        for (var i = 0; i < 4; i++)
        {
            c.Save();
            c.RotateDegrees(90f * i, 160, 160);
            // The arrowhead points outwards from radius 118 to 136, between the two rings at 108
            // and 148. The gradient's rectangle has no width because only its top and bottom
            // matter.
            c.Fill(Shape((160, 24), (174, 42), (160, 37), (146, 42)), Down(new SKRect(0, 22, 0, 44), GoldShine.Fade(0.9f), Gold.Fade(0.7f)));
            c.Restore();
        }
    }

    static void Stick(SKCanvas c)
    {
        c.Fill(Disc(72, 77, 58), SKColors.Black.Fade(0.5f), 6f);
        // The light's centre is up and to the left of the disc's centre. The farthest point of the
        // disc is about 84 away from it, so a radius of 96 covers the whole disc and the darkest
        // tone is not quite reached.
        c.Fill(Disc(72, 72, 56), Round(new SKPoint(58, 48), 96, Mix(JadeLight, SKColors.White, 0.25f).Fade(0.95f), Jade.Fade(0.95f), JadeDark.Fade(0.95f), JadeDeep.Fade(0.95f)));
        c.GoldEdge(Disc(72, 72, 56), Whole(144, 144, 14f), 3.6f);
        c.Fill(Shape((72, 46), (98, 72), (72, 98), (46, 72)), Down(new SKRect(0, 46, 0, 98), GoldShine.Fade(0.5f), GoldDark.Fade(0.25f)));
    }

    static void HeadFrame(SKCanvas c)
    {
        var r = Whole(192, 192, 14f);
        c.Line(Disc(96, 96, 80), SKColors.Black.Fade(0.6f), 12f, 5f);
        // The dark ring is 15 wide and the gold one above it is 10, which leaves a dark rim of 2.5
        // on each side. The area inside the rings stays transparent for the portrait.
        c.Line(Disc(96, 96, 80), LacquerDeep, 15f);
        c.Line(Disc(96, 96, 80), Down(r, GoldShine, GoldLight, Gold, GoldDark, GoldDeep, Gold), 10f);
        c.Line(Disc(96, 96, 80), GoldDeep.Fade(0.7f), 1.4f);
        c.Line(Disc(96, 96, 73), LacquerDeep.Fade(0.9f), 2.4f);
        // A badge at the bottom, on which the level is shown.
        var plate = Disc(96, 172, 18);
        // The badge is painted after the ring because it covers the ring's lowest part.
        c.Fill(plate, Down(new SKRect(0, 154, 0, 190), RedDark, RedDeep));
        c.GoldEdge(plate, new SKRect(78, 154, 114, 190), 3f);
    }

    /// <summary>Draws the experience bar, with a mark at each tenth.</summary>
    static void Experience(SKCanvas c)
    {
        c.Fill(Box(Whole(1024, 10), 0f), Down(Whole(1024, 10), GoldShine, Gold, GoldDark));
        // A tenth of 1024 is 102.4, and each mark reaches 2 to either side: the fifth covers x 510
        // to 514. The loop runs from 1 to 9 because the ends of the bar need no mark.
        for (var i = 1; i < 10; i++) c.Fill(Box(new SKRect(i * 102.4f - 2f, 0f, i * 102.4f + 2f, 10f), 0f), LacquerDeep.Fade(0.8f));
    }

    /// <summary>Draws the connection indicator, three bars of which the given number are lit.</summary>
    static void Network(SKCanvas c, int lit, SKColor colour)
    {
        for (var i = 0; i < 3; i++)
        {
            // The bars share a bottom at y 25 while their tops rise by 7 each time, so they are 8,
            // 15 and 22 high. Unlit bars are drawn in grey rather than left out, which keeps the
            // icon's shape the same in each state.
            var bar = Box(new SKRect(3f + i * 11f, 17f - i * 7f, 11f + i * 11f, 25f), 2f);
            c.Line(bar, LacquerDeep, 3f);
            c.Fill(bar, i < lit ? colour : GreyDark);
        }
    }

    static void Battery(SKCanvas c)
    {
        var body = Box(new SKRect(3f, 4f, 46f, 24f), 4f);
        // The contact is drawn first so that the body covers its left end and the two look joined.
        // The charge is a separate image, battery_fill.
        c.Fill(Box(new SKRect(45f, 9f, 50f, 19f), 2f), GreyLight);
        c.Fill(body, LacquerDeep);
        c.Line(body, GreyLight, 2.4f);
    }

    static void Mode(SKCanvas c, SKPath symbol)
    {
        c.Fill(Disc(34, 34, 30), Round(new SKPoint(34, 24), 40, JadeDark, JadeDeep));
        c.GoldEdge(Disc(34, 34, 30), Whole(68, 68, 4f), 3f);
        c.Save();
        // Symbols are drawn on a grid of 100 units. A scale of 0.4 makes that 40, and the offset
        // of 14 centres it on 34, the middle of the disc.
        c.Translate(14, 14);
        c.Scale(0.4f);
        c.Fill(symbol, GoldShine);
        c.Restore();
    }

    /// <summary>Draws a long bar. To show a lower value, the game crops it instead of scaling it.</summary>
    static void LongBar(Sheet sheet, string name, SKColor shine, SKColor light, SKColor middle, SKColor dark) => sheet.Add(name, 400, 26, c =>
    {
        var r = Whole(400, 26, 1f);
        var body = Box(r, 12f);
        c.Fill(body, Down(r, light, middle, dark));
        // The highlight is kept within the body, so its ends cannot show outside the rounded
        // corners. Its soft edge needs this as well.
        c.Within(body, () => c.Fill(Box(new SKRect(6, 3, 394, 10), 3f), shine.Fade(0.4f), 1f));
    });

    static void PlateBar(Sheet sheet, string name, SKColor light, SKColor middle, SKColor dark) => sheet.Add(name, 152, 16, c =>
        c.Fill(Box(Whole(152, 16, 1f), 3f), Down(Whole(152, 16), light, middle, dark)), 6, 7, 6, 7);

    /// <summary>Draws the three flames around the skill wheel, of which the given number are lit.</summary>
    static void Rage(Sheet sheet, int lit) => sheet.Add(lit.ToString(System.Globalization.CultureInfo.InvariantCulture), 168, 56, c =>
    {
        for (var i = 0; i < 3; i++)
        {
            c.Save();
            // Each flame is 44 wide after scaling and the step is 54, so the gaps are 10. The
            // flames start at x 8, 62 and 116 and the last ends at 160, which leaves a margin of 8
            // on both sides of the 168.
            c.Translate(8f + i * 54f, 6f);
            c.Scale(0.44f);
            var on = i < lit;
            // The glow has to come before the outline and the fill, or it would cover them.
            if (on) c.Fill(Symbols.Flame, Hex(0xFF8A3A).Fade(0.8f), 9f);
            c.Line(Symbols.Flame, LacquerDeep, 8f);
            // The gradient is given in the symbol's own 100 units, because the canvas is already
            // scaled at this point.
            c.Fill(Symbols.Flame, on ? Down(Whole(100, 100), Hex(0xFFF0B8), Hex(0xFFB043), Red) : Down(Whole(100, 100), Grey, GreyDark));
            c.Restore();
        }
    });

    static void MapFrame(SKCanvas c)
    {
        // At 320 the scale is 2.5, so the ring's centre line lies 22.5 from the edge. The four
        // points below reach from 2 to 34 and cross it completely.
        SkillFrame(c, 320);
        for (var i = 0; i < 4; i++)
        {
            c.Save();
            c.RotateDegrees(90f * i, 160, 160);
            c.Fill(Shape((160, 2), (170, 22), (160, 34), (150, 22)), Down(new SKRect(0, 2, 0, 34), GoldShine, GoldDark));
            c.Line(Shape((160, 2), (170, 22), (160, 34), (150, 22)), LacquerDeep, 1.6f);
            c.Restore();
        }
    }
}

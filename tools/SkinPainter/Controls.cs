/*
 * Paints the images of the game's input controls and registers them with the sheet. Draw lists the
 * names, sizes and border numbers, and passes the painting to small methods where one shape serves
 * several images. Field and Row take a flag for their second state, while Bar and Slot take
 * colours and do the registering themselves. Images meant to be seen together share a size and a
 * centre, so a change to one usually calls for the same change to its partner.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Input fields, check boxes, bars and list rows.</summary>
static class Controls
{
    public static void Draw(Sheet sheet)
    {
        sheet.Add("input", 64, 64, c => Field(c, false), 20);
        sheet.Add("input_focus", 64, 64, c => Field(c, true), 20);
        sheet.Add("check_box", 48, 48, CheckBox);
        sheet.Add("check_mark", 48, 48, CheckMark);
        sheet.Add("radio", 48, 48, c => { c.Fill(Disc(24, 24, 17), Down(Whole(48, 48), LacquerDeep, LacquerLight)); c.GoldEdge(Disc(24, 24, 17), Whole(48, 48, 6f), 2.4f); });
        // Both discs have the centre of the "radio" disc, so the dot sits in its middle when the
        // two images are laid over each other. The larger, fainter disc goes first and shows only
        // as a glow around the dot.
        sheet.Add("radio_dot", 48, 48, c => { c.Fill(Disc(24, 24, 10), Jade.Fade(0.6f), 4f); c.Fill(Disc(24, 24, 8.5f), Round(new SKPoint(22, 20), 12, SKColors.White, JadeLight, Jade)); });

        sheet.Add("track", 48, 24, c => Track(c, 48, 24), 12, 11, 12, 11);
        sheet.Add("thumb", 48, 48, Thumb);
        sheet.Add("scroll_track", 16, 48, c => c.Fill(Box(new SKRect(5, 2, 11, 46), 3f), LacquerDeep.Fade(0.6f)), 7, 8, 7, 8);
        // The thumb spans 4 to 12 and the track above 5 to 11. Both are centred on 8, so the thumb
        // stands out by 1 on each side.
        sheet.Add("scroll_thumb", 16, 48, c => c.Fill(Box(new SKRect(4, 2, 12, 46), 4f), Across(Whole(16, 48), GoldLight, GoldDark)), 7, 8, 7, 8);

        Bar(sheet, "bar_gold", GoldShine, GoldLight, Gold, GoldDark);
        Bar(sheet, "bar_jade", SKColors.White, JadeLight, Jade, JadeDark);
        Bar(sheet, "bar_red", Hex(0xFFD9C8), RedLight, Red, RedDark);
        Bar(sheet, "bar_blue", SKColors.White, BlueLight, Blue, BlueDark);
        Bar(sheet, "bar_purple", SKColors.White, PurpleLight, Purple, PurpleDark);

        sheet.Add("row", 64, 64, c => Row(c, false), 18);
        sheet.Add("row_on", 64, 64, c => Row(c, true), 18);
        sheet.Add("highlight", 48, 48, c => { var b = Box(Whole(48, 48, 2f), 6f); c.Fill(b, Across(Whole(48, 48), Jade.Fade(0.55f), JadeDark.Fade(0.45f))); c.Line(b, JadeLight.Fade(0.7f), 1.6f); }, 14);

        Slot(sheet, "slot", GoldDark.Fade(0.8f), LacquerLight);
        Slot(sheet, "slot_1", GreyLight, GreyDark);
        Slot(sheet, "slot_2", JadeLight, JadeDark);
        Slot(sheet, "slot_3", BlueLight, BlueDark);
        Slot(sheet, "slot_4", PurpleLight, PurpleDark);
        Slot(sheet, "slot_5", GoldLight, GoldDeep);
        // Nothing is filled here, so a slot underneath stays visible. The rectangle and corner
        // radius are those used in Slot, which puts the bright line right on the slot's edge;
        // change them together.
        sheet.Add("slot_select", 112, 112, c =>
        {
            var b = Box(Whole(112, 112, 7f), 9f);
            c.Line(b, GoldLight.Fade(0.8f), 8f, 4f);
            c.Line(b, GoldShine, 3f);
        });
    }

    static void Field(SKCanvas c, bool focus)
    {
        var r = Whole(64, 64, 5f);
        var body = Box(r, 7f);
        // The glow has to come before the body, whose nearly opaque fill then covers the inner
        // half and leaves the light mainly outside the field.
        if (focus) c.Line(body, JadeLight.Fade(0.75f), 6f, 3f);
        c.Fill(body, Down(r, LacquerDeep.Fade(0.92f), Lacquer.Fade(0.85f)));
        c.Within(body, () => c.Line(body, SKColors.Black.Fade(0.8f), 8f, 4f));
        c.Line(body, focus ? Down(r, JadeLight, Jade) : Down(r, GoldDeep, GoldDark), 1.8f);
    }

    static void CheckBox(SKCanvas c)
    {
        var r = Whole(48, 48, 7f);
        c.Fill(Box(r, 5f), Down(r, LacquerDeep, LacquerLight));
        c.GoldEdge(Box(r, 5f), r, 2.4f);
    }

    /// <summary>
    /// The mark runs from 12 to 38 across an image of the same size as the check box, so it falls
    /// inside the box when drawn at the same place.
    /// </summary>
    static void CheckMark(SKCanvas c)
    {
        using var mark = new SKPath();
        mark.MoveTo(12, 25);
        mark.LineTo(21, 34);
        mark.LineTo(38, 11);
        c.Line(mark, SKColors.Black.Fade(0.7f), 9f, 1.5f);
        c.Line(mark, Down(Whole(48, 48, 10f), SKColors.White, JadeLight, Jade), 5.6f);
    }

    static void Track(SKCanvas c, int w, int h)
    {
        var r = Whole(w, h, 2.5f);
        // A radius of half the height turns the ends into half circles: 24 less 2.5 at top and
        // bottom is 19, which gives 9.5.
        var body = Box(r, r.Height / 2f);
        c.Fill(body, Down(r, LacquerDeep, LacquerLight));
        c.Within(body, () => c.Line(body, SKColors.Black.Fade(0.7f), 5f, 2f));
        c.Line(body, Down(r, GoldDeep, GoldDark), 1.6f);
    }

    static void Thumb(SKCanvas c)
    {
        // The shadow is 1 larger than the knob and lies 2 lower. It therefore reaches 43 at the
        // bottom, where the knob ends at 40, and hardly shows at the top.
        c.Fill(Disc(24, 26, 17), SKColors.Black.Fade(0.6f), 3f);
        c.Fill(Disc(24, 24, 16), Round(new SKPoint(20, 17), 24, GoldShine, GoldLight, Gold, GoldDark));
        c.Line(Disc(24, 24, 16), LacquerDeep.Fade(0.8f), 1.6f);
        c.Fill(Disc(24, 24, 6.5f), Round(new SKPoint(22, 21), 8, JadeLight, JadeDark));
    }

    static void Bar(Sheet sheet, string name, SKColor shine, SKColor light, SKColor middle, SKColor dark) => sheet.Add(name, 48, 24, c =>
    {
        var r = new SKRect(4f, 4f, 44f, 20f);
        var body = Box(r, 8f);
        c.Fill(body, Down(r, light, middle, dark));
        // The shine covers only the upper part of the bar, 5 to 10 out of 4 to 20, which makes the
        // bar look round.
        c.Within(body, () => c.Fill(Box(new SKRect(6, 5, 42, 10), 2.5f), shine.Fade(0.45f), 1f));
    }, 14, 11, 14, 11);

    static void Row(SKCanvas c, bool on)
    {
        var r = Whole(64, 64, 2.5f);
        var body = Box(r, 6f);
        c.Fill(body, on ? Across(r, JadeDark.Fade(0.9f), JadeDeep.Fade(0.85f)) : Across(r, LacquerWarm.Fade(0.72f), Lacquer.Fade(0.72f)));
        // The sheen fades to nothing at 18, the lower end of its own rectangle, so it leaves no
        // visible seam across the row.
        c.Within(body, () => c.Fill(Box(new SKRect(0, 2, 64, 18), 0f), Down(new SKRect(0, 2, 64, 18), SKColors.White.Fade(on ? 0.16f : 0.07f), SKColors.White.Fade(0f))));
        c.Line(body, on ? Down(r, GoldLight, Gold) : Down(r, GoldDark.Fade(0.7f), GoldDeep.Fade(0.7f)), on ? 2.2f : 1.4f);
    }

    static void Slot(Sheet sheet, string name, SKColor edge, SKColor ground) => sheet.Add(name, 112, 112, c =>
    {
        var r = Whole(112, 112, 7f);
        var body = Box(r, 9f);
        // The light is centred at 44 and not at the middle, 56, so that the slot seems lit from
        // above.
        c.Fill(body, Round(new SKPoint(56, 44), 76, Mix(ground, SKColors.White, 0.08f), ground, LacquerDeep));
        c.Within(body, () => c.Line(body, SKColors.Black.Fade(0.7f), 12f, 6f));
        // The 4.5 wide dark line must come before the 2.6 wide coloured one, which leaves 0.95 of
        // it showing on each side.
        c.Line(body, LacquerDeep, 4.5f);
        c.Line(body, Down(r, Mix(edge, SKColors.White, 0.25f), edge, Mix(edge, SKColors.Black, 0.4f)), 2.6f);
    }, 24);
}

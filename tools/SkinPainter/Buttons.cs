/*
 * Paints the images of buttons and tabs and adds them to a sheet. Draw lists them, and States
 * calls a painter such as Plate, Close, RoundPlate or Arrow once for each State, so that one
 * function covers all states of a button. The painters work from back to front, with a shadow, a
 * body, state effects and an edge. Tabs skip States and have two images, off and on.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Buttons, each in four states: "x", "x_hover", "x_pressed" and "x_disabled".</summary>
static class Buttons
{
    /// <summary>
    /// The names become file name suffixes in lower case, except for Normal, so renaming a value
    /// renames images.
    /// </summary>
    enum State { Normal, Hover, Pressed, Disabled }

    public static void Draw(Sheet sheet)
    {
        // Borders of 36 leave a stretchable middle of 56 by 16 pixels, well clear of the notched
        // corners.
        States(sheet, "button", 128, 88, (c, s) => Plate(c, s, 128, 88, JadeLight, Jade, JadeDark, JadeDeep), 36, 36, 36, 36);
        States(sheet, "button_dark", 128, 88, (c, s) => Plate(c, s, 128, 88, Mix(LacquerWarm, GoldDark, 0.35f), LacquerWarm, LacquerLight, Lacquer), 36, 36, 36, 36);
        States(sheet, "button_red", 128, 88, (c, s) => Plate(c, s, 128, 88, RedLight, Red, RedDark, RedDeep), 36, 36, 36, 36);
        // Backgrounds that distinguish players from NPCs in a list of characters.
        sheet.Add("Common_btn_08_01", 128, 88, c => Plate(c, State.Normal, 128, 88, JadeLight, Jade, JadeDark, JadeDeep), 36, 36, 36, 36);
        sheet.Add("Common_btn_08_02", 128, 88, c => Plate(c, State.Normal, 128, 88, Mix(LacquerWarm, GoldDark, 0.35f), LacquerWarm, LacquerLight, Lacquer), 36, 36, 36, 36);
        States(sheet, "close", 72, 72, Close);
        States(sheet, "round", 104, 104, RoundPlate);
        States(sheet, "arrow", 56, 72, Arrow);
        // The rounded corners end 20 pixels from the sides and 22 from the top, so borders of 30
        // and 24 keep them from being stretched.
        sheet.Add("tab", 112, 72, c => Tab(c, false), 30, 12, 30, 24);
        sheet.Add("tab_on", 112, 72, c => Tab(c, true), 30, 12, 30, 24);
    }

    /// <summary>
    /// Without border values, as for the round buttons and arrows, the sheet records no borders for
    /// the images.
    /// </summary>
    static void States(Sheet sheet, string name, int w, int h, Action<SKCanvas, State> draw, params int[] border)
    {
        foreach (var state in Enum.GetValues<State>())
            sheet.Add(state == State.Normal ? name : $"{name}_{state.ToString().ToLowerInvariant()}", w, h, c => draw(c, state), border);
    }

    static void Plate(SKCanvas c, State s, int w, int h, SKColor shine, SKColor light, SKColor middle, SKColor dark)
    {
        // Grey replaces all four colours, so a disabled plate looks the same whatever colours are
        // passed.
        if (s == State.Disabled) (shine, light, middle, dark) = (GreyLight, Grey, GreyDark, Mix(GreyDark, SKColors.Black, 0.4f));
        // The right side is evaluated before anything is assigned, so each mix uses the colours
        // that were passed in.
        if (s == State.Hover) (light, middle, dark) = (Mix(light, shine, 0.35f), Mix(middle, light, 0.45f), Mix(dark, middle, 0.5f));
        // Swapping light and dark turns the gradient upside down, which makes the plate look
        // pushed in.
        if (s == State.Pressed) (light, middle, dark) = (dark, Mix(middle, dark, 0.45f), middle);
        // The larger gap at the bottom leaves room for the shadow, which is moved down by 3.
        var r = new SKRect(7f, 6f, w - 7f, h - 9f);
        var body = Notched(r, 9f);
        c.Save();
        c.Translate(0f, 3f);
        c.Fill(body, SKColors.Black.Fade(0.55f), 3f);
        c.Restore();
        c.Fill(body, Down(r, light, middle, dark));
        if (s != State.Pressed)
        {
            // A raised plate gets a sheen that fades out towards the middle.
            var top = new SKRect(r.Left, r.Top, r.Right, r.MidY);
            c.Within(body, () => c.Fill(Box(top, 0f), Down(top, shine.Fade(0.38f), shine.Fade(0.04f))));
        }
        else
        {
            // The clip keeps only the inner half of the wide blurred line, so it acts as a shadow
            // cast into the pressed plate.
            c.Within(body, () => c.Line(body, SKColors.Black.Fade(0.6f), 12f, 5f));
        }
        c.Bevel(body, shine.Fade(s == State.Pressed ? 0.1f : 0.5f), SKColors.Black.Fade(0.35f), 3f);
        // The glow comes before the gold edge, which would otherwise be tinted by it.
        if (s == State.Hover) c.Line(body, GoldShine.Fade(0.55f), 7f, 3.5f);
        c.GoldEdge(body, r, 2.8f, s == State.Disabled ? 0.45f : 1f);
    }

    static void Close(SKCanvas c, State s)
    {
        c.Fill(Disc(36, 38, 27), SKColors.Black.Fade(0.55f), 3f);
        var (a, b) = s switch { State.Hover => (Red, RedDark), State.Pressed => (RedDeep, RedDark), State.Disabled => (Grey, GreyDark), _ => (Mix(RedDark, Red, 0.4f), RedDeep) };
        // The inset of 10 matches the disc, which reaches from 10 to 62, so the gradient covers it
        // exactly.
        c.Fill(Disc(36, 36, 26), Down(Whole(72, 72, 10f), a, b));
        c.GoldEdge(Disc(36, 36, 26), Whole(72, 72, 10f), 3f, s == State.Disabled ? 0.5f : 1f);
        // Both strokes belong to one path, so the translucent dark line does not get darker where
        // they cross.
        using var cross = new SKPath();
        cross.MoveTo(27, 27);
        cross.LineTo(45, 45);
        cross.MoveTo(45, 27);
        cross.LineTo(27, 45);
        c.Line(cross, SKColors.Black.Fade(0.5f), 7f);
        c.Line(cross, s == State.Disabled ? GreyLight : GoldShine, 4.4f);
    }

    static void RoundPlate(SKCanvas c, State s)
    {
        c.Fill(Disc(52, 55, 43), SKColors.Black.Fade(0.55f), 4f);
        var r = Whole(104, 104, 9f);
        var (a, b) = s switch { State.Hover => (LacquerWarm, LacquerLight), State.Pressed => (LacquerDeep, Lacquer), State.Disabled => (GreyDark, GreyDark), _ => (LacquerLight, LacquerDeep) };
        // The normal state is lighter at the top, while the pressed one is darker there and looks
        // sunken.
        c.Fill(Disc(52, 52, 42), Down(r, a, b));
        if (s == State.Hover) c.Line(Disc(52, 52, 38), GoldLight.Fade(0.5f), 8f, 4f);
        c.GoldEdge(Disc(52, 52, 42), r, 4f, s == State.Disabled ? 0.5f : 1f);
        c.Line(Disc(52, 52, 36), GoldDark.Fade(0.6f), 1.2f);
    }

    /// <summary>Draws an arrow pointing right.</summary>
    static void Arrow(SKCanvas c, State s)
    {
        // The last point lies inside the tail and gives the arrow its notch.
        var arrow = Shape((16, 12), (42, 36), (16, 60), (24, 36));
        c.Fill(arrow, SKColors.Black.Fade(0.6f), 3f);
        var r = Whole(56, 72, 10f);
        c.Fill(arrow, s switch { State.Hover => Down(r, GoldShine, GoldLight, Gold), State.Pressed => Down(r, GoldDark, GoldDeep), State.Disabled => Down(r, Grey, GreyDark), _ => Down(r, GoldLight, Gold, GoldDark) });
        c.Line(arrow, LacquerDeep.Fade(0.8f), 1.6f);
    }

    static void Tab(SKCanvas c, bool on)
    {
        // The outline is left open at the bottom: filling closes it implicitly, but the lines
        // drawn later leave the bottom edge free.
        using var shape = new SKPath();
        shape.MoveTo(5, 72);
        shape.LineTo(5, 22);
        shape.QuadTo(5, 7, 20, 7);
        shape.LineTo(92, 7);
        shape.QuadTo(107, 7, 107, 22);
        shape.LineTo(107, 72);
        var r = Whole(112, 72, 5f);
        c.Fill(shape, on ? Down(r, Jade, JadeDark, JadeDeep) : Down(r, LacquerLight, Lacquer.Fade(0.92f)));
        // The sheen fades to nothing at 34, so its lower end leaves no visible edge.
        if (on) c.Within(shape, () => c.Fill(Box(new SKRect(0, 5, 112, 34), 0f), Down(new SKRect(0, 5, 112, 34), SKColors.White.Fade(0.25f), SKColors.White.Fade(0f))));
        // This line is wider than the gold one above it and stays visible as a dark rim on both
        // sides.
        c.Line(shape, LacquerDeep, 4f);
        c.Line(shape, on ? Down(r, GoldLight, Gold, GoldDark) : Down(r, GoldDark, GoldDeep), on ? 2.6f : 1.6f);
    }
}

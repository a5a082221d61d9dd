/*
 * Paints window backgrounds, panels, title boards and small decorations, and registers them with
 * the sheet. Draw lists every image with its size and border numbers; simple ones are painted in
 * place, the others by one method each. The larger shapes share an order of layers: a soft shadow,
 * the body, light or shade held inside the body by Within, and the edge last. Coordinates are
 * written for the size given in Draw, so a new size there means new numbers in the painting
 * method.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Backgrounds and frames of windows.</summary>
static class Frames
{
    public static void Draw(Sheet sheet)
    {
        sheet.Add("window", 192, 192, Window, 72);
        sheet.Add("window_small", 112, 112, SmallWindow, 40);
        sheet.Add("panel", 64, 64, c => Inset(c, 64, LacquerDeep.Fade(0.62f), LacquerDeep.Fade(0.42f)), 20);
        sheet.Add("panel_light", 64, 64, c => Inset(c, 64, LacquerWarm.Fade(0.75f), LacquerLight.Fade(0.75f)), 20);
        sheet.Add("paper", 96, 96, Paper, 32);
        sheet.Add("tip", 64, 64, Tip, 20);
        sheet.Add("hud", 64, 64, c => c.Fill(Box(Whole(64, 64, 8f), 14f), Down(Whole(64, 64), LacquerDeep.Fade(0.55f), LacquerDeep.Fade(0.7f)), 2.5f), 26);
        // The box stays 24 away from the border of the image, which leaves its soft edge room to
        // fade out before it would be cut off.
        sheet.Add("shadow", 96, 96, c => c.Fill(Box(Whole(96, 96, 24f), 14f), SKColors.Black.Fade(0.75f), 11f), 44);
        sheet.Add("title", 512, 84, Title, 200, 0, 200, 0);
        sheet.Add("banner", 512, 72, Banner, 220, 0, 220, 0);
        sheet.Add("divider", 256, 8, c => Divider(c, 256, 8), 110, 0, 110, 0);
        sheet.Add("ornament", 120, 36, Ornament);
        sheet.Add("white", 8, 8, c => c.Clear(SKColors.White), 2);
        sheet.Add("fade_up", 8, 64, c => c.Fill(Box(Whole(8, 64), 0f), Down(Whole(8, 64), SKColors.White.Fade(0f), SKColors.White)));
        sheet.Add("glow", 128, 128, c => c.Fill(Disc(64, 64, 64), Round(new SKPoint(64, 64), 64, SKColors.White, SKColors.White.Fade(0.45f), SKColors.White.Fade(0.12f), SKColors.White.Fade(0f))));
    }

    static void Window(SKCanvas c)
    {
        var r = Whole(192, 192, 9f);
        // A negative inset enlarges the rectangle, so the shadow looks out from behind the body on
        // all sides.
        c.Fill(Box(r.Inset(-1f), 13f), SKColors.Black.Fade(0.6f), 5f);
        var body = Notched(r, 17f);
        c.Fill(body, Down(r, LacquerLight, Lacquer, LacquerDeep));
        // The glow is centred on the top border, and its colour reaches zero at 130, the radius of
        // the disc, so no rim can be seen. Within keeps it out of the cut corners.
        c.Within(body, () => c.Fill(Disc(96, 0, 130), Round(new SKPoint(96, 0), 130, LacquerWarm.Fade(0.7f), LacquerWarm.Fade(0f))));
        c.GoldEdge(body, r, 4f);
        var inner = Notched(r.Inset(11f), 13f);
        c.Line(inner, GoldDark.Fade(0.75f), 1.4f);
        // An ornament in each corner, made of two curls around a bead.
        for (var i = 0; i < 4; i++)
        {
            c.Save();
            // The turn is around the centre of the image, so the bead at (33, 33) comes to (159,
            // 33) for i = 1. Save and Restore keep the turns from adding up; without them, i = 2
            // would stand at 270 degrees instead of 180.
            c.RotateDegrees(90f * i, 96f, 96f);
            using var curl = new SKPath();
            curl.MoveTo(66f, 27f);
            curl.CubicTo(50f, 27f, 47f, 33f, 47f, 39f);
            curl.CubicTo(47f, 45f, 39f, 47f, 38f, 41f);
            // The second curl is the first with x and y exchanged, which mirrors it on the
            // corner's diagonal. A change to one has to be made to the other in the same way.
            curl.MoveTo(27f, 66f);
            curl.CubicTo(27f, 50f, 33f, 47f, 39f, 47f);
            curl.CubicTo(45f, 47f, 47f, 39f, 41f, 38f);
            c.Line(curl, LacquerDeep.Fade(0.8f), 5f);
            // The gradient turns with the canvas, so its bright end is at the outer corner in all
            // four places.
            c.Line(curl, SKShader.CreateLinearGradient(new SKPoint(27, 27), new SKPoint(66, 66), [GoldLight, Gold, GoldDark.Fade(0.2f)], null, SKShaderTileMode.Clamp), 2.4f);
            c.Fill(Disc(33f, 33f, 4.6f), LacquerDeep);
            c.Fill(Disc(33f, 33f, 3.6f), Round(new SKPoint(32f, 31.6f), 4.5f, JadeLight, Jade, JadeDark));
            c.Restore();
        }
    }

    static void SmallWindow(SKCanvas c)
    {
        var r = Whole(112, 112, 8f);
        c.Fill(Box(r.Inset(-1f), 10f), SKColors.Black.Fade(0.6f), 4f);
        var body = Notched(r, 10f);
        c.Fill(body, Down(r, LacquerLight, Lacquer, LacquerDeep));
        c.GoldEdge(body, r, 3.2f);
        c.Line(Notched(r.Inset(7f), 8f), GoldDark.Fade(0.6f), 1.2f);
    }

    /// <summary>
    /// Draws the square sunken panel for "panel" and "panel_light", which differ only in their two
    /// colours. The r.Inset calls elsewhere are something else: they shrink or enlarge a rectangle.
    /// </summary>
    static void Inset(SKCanvas c, int size, SKColor top, SKColor bottom)
    {
        var r = Whole(size, size, 3f);
        var body = Box(r, 8f);
        c.Fill(body, Down(r, top, bottom));
        c.Within(body, () => c.Line(body, SKColors.Black.Fade(0.55f), 6f, 3f));
        c.Line(body, Down(r, GoldDeep.Fade(0.55f), GoldDark.Fade(0.6f)), 1.5f);
    }

    static void Paper(SKCanvas c)
    {
        var r = Whole(96, 96, 6f);
        var body = Box(r, 6f);
        c.Fill(body, SKColors.Black.Fade(0.55f), 3f);
        // Written with the class name because the method Paper hides the colour of that name here.
        c.Fill(body, Down(r, PaperLight, Palette.Paper, PaperDark));
        c.Within(body, () => c.Line(body, GoldDark.Fade(0.5f), 14f, 7f));
        c.Line(body, GoldDeep, 2f);
        c.Line(Box(r.Inset(6f), 3f), GoldDark.Fade(0.55f), 1.2f);
    }

    static void Tip(SKCanvas c)
    {
        var r = Whole(64, 64, 4f);
        var body = Box(r, 7f);
        c.Fill(body, SKColors.Black.Fade(0.5f), 2f);
        c.Fill(body, Down(r, Lacquer.Fade(0.97f), LacquerDeep.Fade(0.97f)));
        c.GoldEdge(body, r, 1.8f, 0.9f);
    }

    static void Title(SKCanvas c)
    {
        // A lacquer board with tapering ends, a jade heart, and gold lines above and below.
        using var board = new SKPath();
        // The outline is symmetrical around x = 256 and y = 42: 120 pairs with 392, and 12 with
        // 72. Move points in pairs, or the board becomes lopsided.
        board.MoveTo(6f, 42f);
        board.CubicTo(60f, 36f, 84f, 14f, 120f, 12f);
        board.LineTo(392f, 12f);
        board.CubicTo(428f, 14f, 452f, 36f, 506f, 42f);
        board.CubicTo(452f, 48f, 428f, 70f, 392f, 72f);
        board.LineTo(120f, 72f);
        board.CubicTo(84f, 70f, 60f, 48f, 6f, 42f);
        board.Close();
        var r = new SKRect(6f, 12f, 506f, 72f);
        c.Fill(board, SKColors.Black.Fade(0.6f), 5f);
        c.Fill(board, Across(r, RedDeep, RedDark, Mix(RedDark, Red, 0.45f), RedDark, RedDeep));
        c.Within(board, () => c.Fill(Box(new SKRect(0, 12, 512, 40), 0f), Down(new SKRect(0, 12, 512, 40), SKColors.White.Fade(0.16f), SKColors.White.Fade(0.02f))));
        c.GoldEdge(board, r, 3f);
        foreach (var x in (float[])[44f, 468f])
        {
            // The gradient is measured on the whole board, 12 to 72. A diamond from 34 to 50
            // therefore shows only its middle, from about 0.37 to 0.63, and never the full light
            // or dark gold.
            c.Fill(Shape((x - 9f, 42f), (x, 34f), (x + 9f, 42f), (x, 50f)), Down(r, GoldLight, GoldDark));
            c.Fill(Disc(x, 42f, 3.2f), JadeLight);
        }
    }

    static void Banner(SKCanvas c)
    {
        var r = Whole(512, 72);
        // The outer colours are the same lacquer at zero opacity, so the band fades out at both
        // ends without changing its hue.
        c.Fill(Box(new SKRect(0, 8, 512, 64), 0f), Across(r, LacquerDeep.Fade(0f), LacquerDeep.Fade(0.85f), LacquerDeep.Fade(0.85f), LacquerDeep.Fade(0f)));
        foreach (var y in (float[])[8f, 64f])
            c.Fill(Box(new SKRect(0, y - 1f, 512, y + 1f), 0f), Across(r, Gold.Fade(0f), GoldLight, GoldLight, Gold.Fade(0f)));
    }

    static void Divider(SKCanvas c, int w, int h)
    {
        var r = Whole(w, h);
        var y = h / 2f;
        c.Fill(Box(new SKRect(0, y, w, y + 2f), 0f), Across(r, SKColors.Black.Fade(0f), SKColors.Black.Fade(0.6f), SKColors.Black.Fade(0f)));
        // With h = 8, y is 4: the shadow lies from 4 to 6 and the gold from 2.8 to 4.6. The gold
        // comes second to cover the part they share.
        c.Fill(Box(new SKRect(0, y - 1.2f, w, y + 0.6f), 0f), Across(r, Gold.Fade(0f), Gold, GoldLight, Gold, Gold.Fade(0f)));
    }

    static void Ornament(SKCanvas c)
    {
        var r = Whole(120, 36);
        using var curl = new SKPath();
        // The sign mirrors the curls around 60, so they begin at 2 and at 118. Both halves go into
        // one path, so that a single gradient runs across the pair.
        foreach (var s in (float[])[-1f, 1f])
        {
            curl.MoveTo(60f + s * 58f, 18f);
            curl.CubicTo(60f + s * 44f, 18f, 60f + s * 40f, 8f, 60f + s * 30f, 10f);
            curl.CubicTo(60f + s * 20f, 12f, 60f + s * 24f, 25f, 60f + s * 33f, 21f);
            curl.MoveTo(60f + s * 30f, 10f);
            curl.CubicTo(60f + s * 20f, 6f, 60f + s * 14f, 12f, 60f + s * 10f, 18f);
        }
        c.Line(curl, SKColors.Black.Fade(0.5f), 4.5f);
        c.Line(curl, Across(r, GoldDark.Fade(0.2f), GoldLight, GoldDark.Fade(0.2f)), 2.4f);
        // The diamond spans 49 to 71 and is drawn after the curls to hide their inner ends at 50
        // and 70.
        c.Fill(Shape((49f, 18f), (60f, 7f), (71f, 18f), (60f, 29f)), Down(r, GoldShine, Gold, GoldDark));
        c.Fill(Disc(60f, 18f, 4.4f), Round(new SKPoint(59f, 16f), 6f, JadeLight, JadeDark));
    }
}

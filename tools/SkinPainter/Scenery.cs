/*
 * Paints two 1600 by 900 landscapes and writes them as JPEG files. Draw calls Save once per Mood,
 * and Save hands a bitmap and its canvas to Paint, which layers the scene from back to front: sky,
 * mountains, village, water, then whatever floats or stands before it. Lake reads back the pixels
 * painted so far to build its reflection, so the order of calls decides what is mirrored. The
 * random helpers share one seeded Random, so adding, removing or reordering a draw from it changes
 * everything painted afterwards.
 */
using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Full-screen background paintings: the lantern lake at night for the first windows, and at dawn for loading screens.</summary>
static class Scenery
{
    /// <summary>
    /// The water fills the rows from Horizon to H, which is 340 pixels. The mountains, the village
    /// and the lanterns' reflections are also placed relative to Horizon.
    /// </summary>
    const int W = 1600, H = 900, Horizon = 560;

    sealed record Mood(uint[] Sky, uint[] Water, uint Mountain, uint Mist, uint Glow, bool Night, int Seed);

    /// <summary>
    /// Sky needs exactly five colours, because Paint pairs them with five fixed gradient stops.
    /// Moon also reads Sky[3] for the rim of its disc.
    /// </summary>
    static readonly Mood
        night = new([0x0A1420, 0x12283A, 0x1F4450, 0x4A6A62, 0xB9865A], [0x7A6248, 0x2C4A4C, 0x10262E, 0x070F15], 0x14303A, 0x7FA39A, 0xFFE9C0, true, 7),
        dawn = new([0x3A5A78, 0x7C98A8, 0xC8B8A4, 0xF0CFA0, 0xFFE4B8], [0xE8C8A0, 0x8FA0A0, 0x4A6670, 0x24384A], 0x5A7884, 0xF4E6D0, 0xFFF4DC, false, 19);

    public static void Draw(string folder)
    {
        Directory.CreateDirectory(folder);
        Save(Path.Combine(folder, "LanternLake.jpg"), night);
        Save(Path.Combine(folder, "MorningLake.jpg"), dawn);
    }

    static void Save(string file, Mood mood)
    {
        using var bitmap = new SKBitmap(W, H);
        // The canvas is disposed at the end of this statement, before the bitmap is encoded, so
        // the drawing is complete by then.
        using (var c = new SKCanvas(bitmap)) Paint(c, bitmap, mood);
        using var data = bitmap.Encode(SKEncodedImageFormat.Jpeg, 88);
        File.WriteAllBytes(file, data.ToArray());
    }

    static void Paint(SKCanvas c, SKBitmap picture, Mood mood)
    {
        // The fixed seed makes a mood give the same layout on each run with the same runtime.
        var dice = new Random(mood.Seed);
        var sky = new SKRect(0, 0, W, Horizon);
        c.Fill(Box(sky, 0f), SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(0, Horizon), [.. mood.Sky.Select(Hex)], [0f, 0.35f, 0.66f, 0.86f, 1f], SKShaderTileMode.Clamp));
        if (mood.Night) Stars(c, dice);
        Moon(c, mood);
        Clouds(c, mood, dice);

        // Distant mountains are pale and blue, nearby ones dark, with mist between them.
        for (var i = 0; i < 5; i++)
        {
            // t runs from 0 for the farthest range to 1 for the nearest. The level drops from 370
            // to 538, the height shrinks from 150 to 70, and the frequency rises from 0.0028 to
            // 0.0076, so near ridges are lower and busier.
            var t = i / 4f;
            using var range = Range(dice, Horizon - 190f + i * 42f, 150f - i * 20f, 0.0028f + i * 0.0012f);
            var near = Mix(Hex(mood.Mist), Hex(mood.Mountain), 0.25f + t * 0.75f);
            c.Fill(range, Down(new SKRect(0, Horizon - 330 + i * 40, 0, Horizon), near, Mix(near, Hex(mood.Mist), 0.5f - t * 0.25f)));
            Mist(c, mood, Horizon - 60f + i * 14f, 0.22f - t * 0.08f, dice);
        }
        Village(c, mood, dice);
        // The lake must follow the mountains and the village, because it mirrors what is already
        // in the bitmap. Lanterns and birds come later and so are missing from that copy; Lanterns
        // draws its own reflections.
        Lake(c, picture, mood, dice);
        if (mood.Night) Lanterns(c, dice);
        else Birds(c, dice);
        Foreground(c, mood, dice);
        // Darkens the edges last, over all layers. The radius is 1056, so the picture stays
        // untouched up to 55% of it, about 581 pixels from the centre, and the corners, at most
        // about 936 away, don't reach the full 0.55.
        c.Fill(Box(new SKRect(0, 0, W, H), 0f), SKShader.CreateRadialGradient(new SKPoint(W / 2f, H * 0.46f), W * 0.66f, [SKColors.Black.Fade(0f), SKColors.Black.Fade(0f), SKColors.Black.Fade(0.55f)], [0f, 0.55f, 1f], SKShaderTileMode.Clamp));
    }

    static void Stars(SKCanvas c, Random dice)
    {
        for (var i = 0; i < 260; i++)
        {
            // Multiplying two draws favours small stars: sizes run from 0.5 to 2.2, mostly near
            // the low end. The fade divides by 380 while y stays below 330, so the lowest stars
            // keep about 13% of their strength instead of vanishing.
            float y = dice.NextSingle() * 330f, size = 0.5f + dice.NextSingle() * dice.NextSingle() * 1.7f;
            c.Fill(Disc(dice.NextSingle() * W, y, size), Hex(0xE8F2FF).Fade((1f - y / 380f) * (0.3f + dice.NextSingle() * 0.7f)));
        }
    }

    static void Moon(SKCanvas c, Mood mood)
    {
        // Lake repeats these two x values for its glints, so change them together or the light on
        // the water will no longer lie below the disc.
        float x = mood.Night ? 1150f : 480f, y = mood.Night ? 165f : 430f, r = mood.Night ? 62f : 54f;
        c.Fill(Disc(x, y, 420f), Round(new SKPoint(x, y), 420f, Hex(mood.Glow).Fade(0.42f), Hex(mood.Glow).Fade(0.12f), Hex(mood.Glow).Fade(0f)));
        c.Fill(Disc(x, y, r), Round(new SKPoint(x - r * 0.3f, y - r * 0.3f), r * 1.9f, SKColors.White, Hex(mood.Glow), Mix(Hex(mood.Glow), Hex(mood.Sky[3]), 0.3f)));
        // The darker spots below are drawn at night only.
        if (!mood.Night) return;
        foreach (var (dx, dy, s) in new[] { (-18f, -10f, 15f), (12f, 14f, 20f), (22f, -18f, 9f), (-8f, 24f, 8f) })
            c.Fill(Disc(x + dx, y + dy, s), Hex(0xC8B890).Fade(0.25f), 4f);
    }

    static void Clouds(SKCanvas c, Mood mood, Random dice)
    {
        for (var i = 0; i < 26; i++)
        {
            float x = dice.NextSingle() * W, y = 90f + dice.NextSingle() * 300f, w = 140f + dice.NextSingle() * 320f;
            using var cloud = new SKPath();
            // w is half the width, and the height grows far more slowly: w = 140 gives a
            // half-height of about 7.5, and w = 460 about 13.3. This keeps the clouds as flat
            // streaks.
            cloud.AddOval(new SKRect(x - w, y - 5f - w * 0.018f, x + w, y + 5f + w * 0.018f));
            c.Fill(cloud, Mix(Hex(mood.Glow), Hex(mood.Mist), dice.NextSingle()).Fade(mood.Night ? 0.07f : 0.16f), 10f);
        }
    }

    /// <summary>Returns a ridge of steep, rounded peaks, as in traditional ink paintings.</summary>
    static SKPath Range(Random dice, float level, float height, float frequency)
    {
        // The caller owns the returned path and must dispose it, as Paint does with using.
        var path = new SKPath();
        path.MoveTo(0, Horizon + 4);
        // Random phases shift the sine waves, so ranges with similar settings still get different
        // outlines.
        float a = dice.NextSingle() * 9f, b = dice.NextSingle() * 9f, d = dice.NextSingle() * 9f;
        for (var x = 0; x <= W; x += 4)
        {
            // The base of each power stays between 0 and 1, and the exponents above 1 narrow the
            // peaks and flatten the valleys. The two small sines add roughness. In total, peak
            // lies between -0.07 and 0.99.
            var peak = MathF.Pow(0.5f + 0.5f * MathF.Sin(x * frequency * 2.1f + a), 2.2f) * 0.62f + MathF.Pow(0.5f + 0.5f * MathF.Sin(x * frequency * 5.3f + b), 3f) * 0.3f
                + 0.05f * MathF.Sin(x * frequency * 17f + d) + 0.02f * MathF.Sin(x * frequency * 53f + a);
            // For the farthest range, with level 370 and height 150, peak = 0 gives y = 445 and
            // peak = 0.99 gives about 193. The nearest range would sink to 573 at peak = 0, so Min
            // holds it at 562, above the closing edge at 564.
            path.LineTo(x, MathF.Min(Horizon + 2f, level + height * 0.5f - peak * height * 1.7f));
        }
        path.LineTo(W, Horizon + 4);
        path.Close();
        return path;
    }

    static void Mist(SKCanvas c, Mood mood, float y, float alpha, Random dice)
    {
        // Nine wide ovals share one y and differ in x and size, so their overlaps make the band
        // uneven.
        for (var i = 0; i < 9; i++)
        {
            float x = dice.NextSingle() * W, w = 240f + dice.NextSingle() * 300f, h = 14f + dice.NextSingle() * 20f;
            using var bank = new SKPath();
            bank.AddOval(new SKRect(x - w, y - h, x + w, y + h));
            c.Fill(bank, Hex(mood.Mist).Fade(alpha), 22f);
        }
    }

    /// <summary>Draws a pagoda and some roofs with lit windows on a spit of land.</summary>
    static void Village(SKCanvas c, Mood mood, Random dice)
    {
        var dark = Mix(Hex(mood.Mountain), SKColors.Black, mood.Night ? 0.55f : 0.35f);
        // The interpolated values are whole numbers, so the current culture can't put a decimal
        // comma into the path. Use FormattableString.Invariant, as the lanterns and birds do, if a
        // fraction is ever needed here.
        using var land = SKPath.ParseSvgPathData($"M60 {Horizon + 4} C180 {Horizon - 26} 330 {Horizon - 34} 470 {Horizon - 22} C560 {Horizon - 14} 640 {Horizon - 4} 720 {Horizon + 4} Z");
        c.Fill(land, dark);
        for (var floor = 0; floor < 6; floor++)
        {
            // Each floor is 30 pixels higher and 5.2 narrower than the one below: floor 0 has y =
            // 526 and w = 46, floor 5 has y = 376 and w = 20.
            float y = Horizon - 34f - floor * 30f, w = 46f - floor * 5.2f;
            const float x = 330f;
            c.Fill(Box(new SKRect(x - w * 0.62f, y - 24f, x + w * 0.62f, y + 6f), 0f), dark);
            Roof(c, x, y - 20f, w * 1.18f, 13f, dark);
            for (var i = -1; i <= 1; i++) Window(c, x + i * w * 0.36f, y - 6f, 4.2f, 8f, mood);
        }
        // The spire spans 298 to 352, so its foot overlaps the top roof, whose ridge is at 343.
        // Changing the number of floors or their spacing means moving it too.
        c.Fill(Shape((328, Horizon - 262), (332, Horizon - 262), (332, Horizon - 208), (328, Horizon - 208)), dark);
        foreach (var (x, w, h) in new[] { (170f, 46f, 26f), (236f, 38f, 32f), (430f, 52f, 28f), (510f, 40f, 22f), (586f, 34f, 18f) })
        {
            var y = Horizon - 14f;
            c.Fill(Box(new SKRect(x - w * 0.7f, y - h, x + w * 0.7f, y + 10f), 0f), dark);
            Roof(c, x, y - h, w, 16f, dark);
            // Next(4) returns 0 to 3, so about three in four house windows are lit. The pagoda's
            // windows above use no dice.
            for (var i = -1; i <= 1; i++)
                if (dice.Next(4) > 0) Window(c, x + i * w * 0.4f, y - h * 0.45f, 5f, 8f, mood);
        }
    }

    /// <summary>
    /// x is the centre, y the height of the eaves, and w half the width at the tips. The control
    /// points of the curves lie low, near y + 1, which makes the slopes sag and the corners turn
    /// up.
    /// </summary>
    static void Roof(SKCanvas c, float x, float y, float w, float h, SKColor dark)
    {
        using var roof = new SKPath();
        roof.MoveTo(x - w, y - 3f);
        roof.QuadTo(x - w * 0.55f, y + 1f, x - w * 0.3f, y - h);
        roof.LineTo(x + w * 0.3f, y - h);
        roof.QuadTo(x + w * 0.55f, y + 1f, x + w, y - 3f);
        roof.LineTo(x + w * 0.86f, y + 5f);
        roof.LineTo(x - w * 0.86f, y + 5f);
        roof.Close();
        c.Fill(roof, dark);
    }

    /// <summary>
    /// Here x and y are the centre, and w and h are full sizes, unlike the half width that Roof
    /// takes.
    /// </summary>
    static void Window(SKCanvas c, float x, float y, float w, float h, Mood mood)
    {
        var light = Hex(0xFFC46A).Fade(mood.Night ? 1f : 0.5f);
        var pane = Box(new SKRect(x - w / 2f, y - h / 2f, x + w / 2f, y + h / 2f), 1f);
        c.Fill(pane, light.Fade(0.7f), 7f);
        c.Fill(pane, light);
    }

    static void Lake(SKCanvas c, SKBitmap picture, Mood mood, Random dice)
    {
        var lake = new SKRect(0, Horizon, W, H);
        using (var above = SKImage.FromBitmap(picture))
        {
            c.Fill(Box(lake, 0f), Down(lake, [.. mood.Water.Select(Hex)]));
            // The reflection of the shore, upside down and broken up by ripples that widen towards the viewer.
            for (var y = 0; y < H - Horizon; y += 2)
            {
                // 0 at the shore and almost 1 at the bottom edge. It drives the sway and the
                // fading of the reflection.
                var depth = y / (float)(H - Horizon);
                // Moving up the source while moving down the lake turns the picture over; the
                // two-pixel strips themselves are not flipped. The factor 1.25 squeezes the
                // reflection: y = 100 reads around row 433. Rows at or below Horizon are not read,
                // so the water painted here can't enter its own reflection.
                var from = Horizon - 2f - y * 1.25f;
                if (from < 0f) break;
                // The divisor grows from 1 to 5 and stretches the waves, while their amplitude
                // grows from 1 to about 13 pixels. The dice add up to 2 pixels of jitter either
                // way near the viewer.
                var sway = MathF.Sin(y * 0.55f / (1f + depth * 4f)) * (1f + depth * 12f) + (dice.NextSingle() - 0.5f) * depth * 4f;
                using var paint = new SKPaint { Color = SKColors.White.Fade(0.62f * (1f - depth * 0.85f)) };
                c.DrawImage(above, new SKRect(0, from - 2f, W, from), new SKRect(sway, Horizon + y, W + sway, Horizon + y + 2f), new SKSamplingOptions(SKFilterMode.Linear), paint);
            }
        }
        var moonX = mood.Night ? 1150f : 480f;
        for (var i = 0; i < 260; i++)
        {
            var depth = dice.NextSingle();
            // Squaring depth crowds the glints towards the shore: depth 0.5 lands at y = 647, a
            // quarter of the way down. The sum of two draws below gathers them around moonX,
            // within 18 pixels at the shore and 148 at the bottom.
            float y = Horizon + 4f + depth * depth * (H - Horizon - 8f), spread = 18f + depth * 130f, w = 6f + depth * 46f * dice.NextSingle();
            var x = moonX + (dice.NextSingle() + dice.NextSingle() - 1f) * spread;
            using var glint = new SKPath();
            glint.AddOval(new SKRect(x - w, y - 0.7f - depth, x + w, y + 0.7f + depth));
            c.Fill(glint, Hex(mood.Glow).Fade(0.16f + 0.3f * dice.NextSingle()), 0.8f);
        }
        // Drawn after the water, so that it covers the seam between shore and reflection.
        Mist(c, mood, Horizon + 4f, 0.2f, dice);
    }

    /// <summary>Draws paper lanterns rising over the water, each with its reflection.</summary>
    static void Lanterns(SKCanvas c, Random dice)
    {
        for (var i = 0; i < 46; i++)
        {
            // The power keeps most lanterns small: i = 23 gives near = 0.19 and a size of about
            // 10, while the last one reaches about 36. Since near rises with i, the larger
            // lanterns are painted over the smaller ones.
            var near = MathF.Pow(i / 46f, 2.4f);
            float size = 4f + near * 34f, x = dice.NextSingle() * W, y = 120f + dice.NextSingle() * (Horizon - 90f) + near * 60f;
            // Keep large lanterns away from the middle, where they would cover the pagoda and the windows.
            if (x is > 480f and < 1080f && near > 0.35f) x = x < 780f ? x - 420f : x + 420f;
            // This must follow the move above, which can put a lantern right over the pagoda at x
            // = 330. For example, a large one at 700 goes to 280 and from there to 1300.
            if (x is > 220f and < 440f && near > 0.2f) x += 1020f;
            c.Fill(Disc(x, y, size * 3.2f), Round(new SKPoint(x, y), size * 3.2f, Hex(0xFFB65A).Fade(0.5f), Hex(0xFF8A3A).Fade(0.14f), Hex(0xFF8A3A).Fade(0f)));
            using var body = new SKPath();
            body.MoveTo(x - size * 0.55f, y - size * 0.75f);
            body.QuadTo(x, y - size * 1.15f, x + size * 0.55f, y - size * 0.75f);
            body.QuadTo(x + size * 0.78f, y, x + size * 0.4f, y + size * 0.8f);
            body.LineTo(x - size * 0.4f, y + size * 0.8f);
            body.QuadTo(x - size * 0.78f, y, x - size * 0.55f, y - size * 0.75f);
            body.Close();
            c.Fill(body, Down(new SKRect(0, y - size, 0, y + size), Hex(0xD8552E), Hex(0xFF9A4A), Hex(0xFFE9A8)));
            // Lanterns up to size 12, which are those before i = 26, get no ribs.
            if (size > 12f)
                c.Within(body, () =>
                {
                    // Invariant formatting keeps the decimal point. A decimal comma would be read
                    // as a separator in the path data and split one number into two.
                    for (var rib = -1; rib <= 1; rib++) c.Line(SKPath.ParseSvgPathData(FormattableString.Invariant($"M{x + rib * size * 0.3f} {y - size} L{x + rib * size * 0.24f} {y + size}")), Hex(0x8A2A18).Fade(0.35f), size * 0.05f);
                });
            using var shine = new SKPath();
            // The distance to the horizon is cut to 35%, because an exact mirror of a lantern at y
            // = 120 would lie at 1000, below the picture. With near = 0, y = 300 gives 671.
            var mirror = Horizon + (Horizon - y) * 0.35f + 20f + near * 60f;
            shine.AddOval(new SKRect(x - size * 0.9f, mirror - size * 0.2f, x + size * 0.9f, mirror + size * 0.2f));
            if (mirror < H) c.Fill(shine, Hex(0xFFA850).Fade(0.3f), 4f + size * 0.2f);
        }
    }

    static void Birds(SKCanvas c, Random dice)
    {
        for (var i = 0; i < 11; i++)
        {
            float x = 900f + dice.NextSingle() * 420f, y = 150f + dice.NextSingle() * 130f, s = 7f + dice.NextSingle() * 8f;
            // Two arcs meet at the body (x, y), and the wing tips lie 0.3 * s above it, so s is
            // half the wingspan.
            c.Line(SKPath.ParseSvgPathData(FormattableString.Invariant($"M{x - s} {y - s * 0.3f} Q{x - s * 0.4f} {y - s * 0.6f} {x} {y} Q{x + s * 0.4f} {y - s * 0.6f} {x + s} {y - s * 0.3f}")), Hex(0x2A3C48).Fade(0.8f), 1.8f);
        }
    }

    /// <summary>Draws willow twigs at the top and reeds at the bottom, which frame the game's windows.</summary>
    static void Foreground(SKCanvas c, Mood mood, Random dice)
    {
        var ink = Mix(Hex(mood.Mountain), SKColors.Black, 0.75f);
        foreach (var side in (int[])[0, 1])
        {
            for (var i = 0; i < 15; i++)
            {
                // Left twigs start from x = -30 to 264 and right ones from 1630 back to 1448. The
                // last factor shortens them towards the middle, down to 0.51 at i = 14, and the
                // sign of bend curves both groups inwards.
                float x = side == 0 ? -30f + i * 21f : W + 30f - i * 13f, length = (side == 0 ? 380f : 240f) * (0.5f + dice.NextSingle() * 0.5f) * (1f - i * 0.035f), bend = (side == 0 ? 1f : -1f) * (14f + dice.NextSingle() * 26f);
                using var twig = new SKPath();
                twig.MoveTo(x, -10f);
                twig.CubicTo(x + bend * 0.4f, length * 0.3f, x + bend, length * 0.6f, x + bend * 0.7f, length);
                c.Line(twig, ink, 1.6f);
                // Measuring along the curve spaces the leaves 9 pixels apart, however much the
                // twig bends.
                using var measure = new SKPathMeasure(twig);
                for (var at = 12f; at < measure.Length; at += 9f)
                {
                    if (!measure.GetPositionAndTangent(at, out var p, out var t)) continue;
                    foreach (var s in (float[])[-1f, 1f])
                    {
                        c.Save();
                        c.Translate(p.X, p.Y);
                        // The leaf shape points along the x axis, so it is turned to the twig's
                        // direction and then 24 to 44 degrees to either side. Where a twig hangs
                        // straight down, at 90 degrees, the leaves point to 46 to 66 and 114 to
                        // 134.
                        c.RotateDegrees(MathF.Atan2(t.Y, t.X) * 180f / MathF.PI + s * (24f + dice.NextSingle() * 20f));
                        c.Fill(SKPath.ParseSvgPathData("M0 0 Q8 -3 17 0 Q8 3 0 0 Z"), ink);
                        c.Restore();
                    }
                }
            }
        }
        for (var i = 0; i < 120; i++)
        {
            // Reeds take root at x = 0 to 420 or 1120 to 1600, which leaves the middle open. They
            // can lean up to 25 pixels either way.
            float x = dice.Next(2) == 0 ? dice.NextSingle() * 420f : W - dice.NextSingle() * 480f, h = 50f + dice.NextSingle() * 120f, lean = (dice.NextSingle() - 0.5f) * 50f;
            using var reed = new SKPath();
            reed.MoveTo(x - 3f, H);
            reed.QuadTo(x + lean * 0.3f, H - h * 0.6f, x + lean, H - h);
            // Returns from the tip to a base 6 pixels wide, so the reed tapers to a point.
            reed.QuadTo(x + lean * 0.3f + 3f, H - h * 0.6f, x + 3f, H);
            reed.Close();
            c.Fill(reed, ink);
        }
    }
}

/*
 * Paints a ground decal and builds two kinds of stone paving as meshes. Rings and Worn each lay
 * out slabs on a flat plan, skip some by chance and turn the rest into sheets whose points go
 * through Lay, which drapes them over the land. Vertices are relative to the given middle, so the
 * finished Thing has to stand there at ground height. The dice have fixed seeds, so adding or
 * reordering a draw changes the slabs that come after it.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Stone paving. The ground texture is visible in the gaps between the slabs.</summary>
public static class Paving
{
    /// <summary>A decal of a worn patch of earth with petals on it. Overlapping copies still look right.</summary>
    public static byte[] WornCircle
    {
        get
        {
            const int size = 256;
            using var picture = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var canvas = new SKCanvas(picture);
            canvas.Clear(SKColors.Transparent);
            // From here on coordinates run from 0 to 1, so radii and stroke widths are fractions
            // of the picture.
            canvas.Scale(size);
            var dice = new Dice(77);
            using (var shader = SKShader.CreateRadialGradient(new SKPoint(0.5f, 0.5f), 0.4f, [Earth(0.62f), Earth(0.55f), Earth(0)], [0, 0.55f, 1], SKShaderTileMode.Clamp))
            using (var earth = new SKPaint { Shader = shader }) canvas.DrawCircle(0.5f, 0.5f, 0.4f, earth);
            // Many thin strokes around the centre, which give the patch a frayed edge.
            for (var i = 0; i < 1400; i++)
            {
                // The square root spreads strokes evenly over the area instead of crowding them in
                // the centre. The noise is sampled on a circle, so the ragged outline meets itself
                // where the angle wraps round.
                float a = dice.Between(0, MathF.Tau), r = 0.38f * MathF.Sqrt(dice.Next()) * (1 + 0.14f * Noise.At(MathF.Sin(a) * 2, MathF.Cos(a) * 2)), x = 0.5f + MathF.Sin(a) * r, y = 0.5f + MathF.Cos(a) * r, length = dice.Between(0.01f, 0.035f);
                using var stroke = Brush.Line(Palette.Mix(Palette.Hex(0xC9A877), Palette.Hex(0x94744C), dice.Next()).Fade(0.2f), dice.Between(0.004f, 0.011f));
                // The stroke runs at right angles to the radius, so it follows the rim.
                canvas.DrawLine(x - MathF.Cos(a) * length, y + MathF.Sin(a) * length, x + MathF.Cos(a) * length, y - MathF.Sin(a) * length, stroke);
            }
            for (var i = 0; i < 70; i++)
            {
                // A petal reaches at most 0.46 + 0.011 from the centre, which is below 0.5, so the
                // picture's edge cuts none off.
                float a = dice.Between(0, MathF.Tau), r = 0.46f * MathF.Sqrt(dice.Next());
                using var petal = Brush.Fill(Palette.Mix(Palette.Blossom, Palette.Hex(0xFFF0F0), dice.Next()).Fade(0.9f));
                canvas.Save();
                canvas.Translate(0.5f + MathF.Sin(a) * r, 0.5f + MathF.Cos(a) * r);
                canvas.RotateDegrees(dice.Between(0, 360));
                canvas.DrawOval(0, 0, 0.0065f, 0.011f, petal);
                canvas.Restore();
            }
            return PngFile.Of(picture);

            static SKColor Earth(float strength) => Palette.Hex(0xA98A5E).Fade(strength).Ink2D();
        }
    }

    /// <summary>
    /// Base height of the slabs over the ground, to which Lay adds each slab's own lift.
    /// </summary>
    const float Above = 0.035f;

    /// <summary>Makes rings of slabs around a centre. Some slabs of the outermost ring are missing.</summary>
    public static Thing Rings(string name, Land land, Vector2 middle, float inner, int rings, float wide, Func<Vector2, bool> free)
    {
        var dice = new Dice(53);
        return new Thing(name).Add(Thing.Stone, 20, s =>
        {
            for (var i = 0; i < rings; i++)
            {
                float from = inner + i * wide + 0.03f, to = inner + (i + 1) * wide - 0.03f;
                // Slabs are about 1.45 long on the ring's middle line. With inner 2 and wide 1,
                // the first ring has the radius 2.5 there, and 15.7 / 1.45 gives 11 slabs.
                var count = (int)MathF.Round(MathF.Tau * (from + to) / 2 / 1.45f);
                var turn = dice.Next();
                for (var k = 0; k < count; k++)
                {
                    // Only the start angle is jittered. Dividing 0.07 by the inner radius turns a
                    // gap width into an angle, so joints are equally wide in small and large
                    // rings.
                    float a = (k + turn + dice.Between(-0.09f, 0.09f)) * MathF.Tau / count, b = (k + turn + 1) * MathF.Tau / count - 0.07f / from;
                    var colour = Palette.Mix(Palette.Hex(0xDACDB9), Palette.Hex(0xBDB2A8), dice.Next()).Shade(dice.Between(0.93f, 1.05f));
                    var lift = dice.Between(0, 0.02f);
                    // The dice are rolled before free is asked, so blocking a spot leaves the
                    // other slabs as they were. The test looks at one point near the slab's
                    // middle, not at its corners.
                    if (dice.Next() < (i == rings - 1 ? 0.4f : i == rings - 2 ? 0.08f : 0) || !free(At(from + wide / 2, (a + b) / 2))) continue;
                    s.Sheet(2, 1, (u, v) => Lay(land, middle, At(float.Lerp(from, to, v), float.Lerp(a, b, u)), lift), Trim.White, (u, v) => colour);
                }
            }
        });

        Vector2 At(float r, float a) => middle + new Vector2(MathF.Sin(a), MathF.Cos(a)) * r;
    }

    /// <summary>Makes a courtyard of worn square slabs. Some are sunken, rotated, cracked or missing.</summary>
    public static Thing Worn(string name, Land land, Vector2 middle, float radius, float side)
    {
        var dice = new Dice(59);
        return new Thing(name).Add(Thing.Stone, 20, s =>
        {
            // The extra step makes the grid cover the whole circle: radius 5 and side 0.9 give 5 +
            // 1 = 6 cells each way. Cells outside are dropped below.
            var reach = (int)(radius / side) + 1;
            Vector2 along = Vector2.Normalize(new Vector2(1, 1)) * side, across = Vector2.Normalize(new Vector2(-1, 1)) * side;
            for (var j = -reach; j <= reach; j++)
                for (var i = -reach; i <= reach; i++)
                {
                    var at = middle + along * i + across * j;
                    float from = Vector2.Distance(at, middle) / radius, turn = dice.Between(-0.035f, 0.035f), lift = dice.Between(-0.01f, 0.03f);
                    var colour = Palette.Mix(Palette.Hex(0xD9CBB3), Palette.Hex(0xADA190), dice.Next());
                    bool gone = dice.Next() < 0.06f + 0.5f * Land.Smooth(0.72f, 1, from), cracked = dice.Next() < 0.25f;
                    float tilt = dice.Between(-0.03f, 0.03f), crack = dice.Between(0.3f, 0.7f);
                    if (gone || from > 1) continue;
                    // Half an edge is 0.47 of the side, not 0.5, which leaves a joint of 6%
                    // between unrotated slabs.
                    Vector2 x = (along * MathF.Cos(turn) + across * MathF.Sin(turn)) * 0.47f,
                        y = (across * MathF.Cos(turn) - along * MathF.Sin(turn)) * 0.47f;
                    Vector3 On(float u, float v) => Lay(land, middle, at + x * (u * 2 - 1) + y * (v * 2 - 1), lift + tilt * (u - 0.5f));
                    if (!cracked) s.Sheet(1, 1, On, Trim.White, (u, v) => colour);
                    else
                    {
                        // The crack slants across the slab. With crack 0.5 this part ends at u =
                        // 0.33 for v = 0 and at 0.63 for v = 1, and the other part starts 0.04
                        // further on.
                        s.Sheet(1, 1, (u, v) => On(u * (crack + (v - 0.5f) * 0.3f - 0.02f), v), Trim.White, (u, v) => colour);
                        s.Sheet(1, 1, (u, v) => On(float.Lerp(crack + (v - 0.5f) * 0.3f + 0.02f, 1, u), v) - new Vector3(0, 0.012f, 0),
                            Trim.White, (u, v) => colour.Shade(0.95f));
                    }
                }
        });
    }

    /// <summary>
    /// The plan's Y becomes the mesh's Z. Subtracting the ground height at the middle makes the
    /// heights relative too.
    /// </summary>
    static Vector3 Lay(Land land, Vector2 middle, Vector2 p, float lift) =>
        new(p.X - middle.X, land.At(p) - land.At(middle) + Above + lift, p.Y - middle.Y);
}

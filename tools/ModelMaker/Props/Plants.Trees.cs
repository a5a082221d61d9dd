/*
 * Builds the trees of the Plants class and paints the texture of hanging willow twigs. Each tree
 * is a Thing to which surfaces are added one by one: pipes for wood, then noisy balls, sheets or
 * single triangles for foliage. The alpha that Fade puts into vertex colours is not opacity here:
 * it is 0 on trunks and larger towards loose tips, in step with how far the wind moves them.
 * Willow and WillowLeaves share the same crown axis at (0.3, 0.2), so they have to be placed at
 * the same spot.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

public static partial class Plants
{
    /// <summary>Makes a deciduous tree with foliage made of several balls.</summary>
    public static Thing Tree(string name, uint seed, float high, float crown, Vector4 low, Vector4 top, int clumps = 6, bool fine = false)
    {
        var t = new Thing(name);
        var dice = new Dice(seed);
        // Gives the trunk's sideways bend at a height. Trunk, branches and crowns all take their
        // positions from it, so they stay joined for any seed.
        Vector3 Lean(float y) => new(0.25f * MathF.Sin(y * 0.5f + seed), y, 0.2f * MathF.Sin(y * 0.4f + seed * 2));
        // The first entry is the main crown on top of the trunk. The branch loop below starts at 1
        // because this one needs no branch.
        var crowns = new List<(Vector3 At, float Size)> { (Lean(high) + new Vector3(0, crown * 0.1f, 0), crown) };
        for (var i = 1; i < clumps; i++)
        {
            // The other crowns share the circle evenly: with 6 clumps there are 5 of them, 72
            // degrees apart, each shifted by up to 14.4 degrees. With 1 clump the loop does not
            // run, so there is no division by zero.
            var a = (i + dice.Between(-0.2f, 0.2f)) * MathF.Tau / (clumps - 1);
            crowns.Add((Lean(high * 0.86f) + new Vector3(MathF.Sin(a) * crown * 0.85f, dice.Between(-0.35f, 0.15f) * crown,
                MathF.Cos(a) * crown * 0.85f), crown * dice.Between(0.58f, 0.8f)));
        }
        t.Add(Thing.Leaf, 60, s =>
        {
            Vector4 bark = Palette.Hex(0x7A5640), deep = Palette.Hex(0x513828);
            // The trunk starts 0.4 below the ground, so that no gap shows on a slope.
            s.Pipe(6, [(new(0, -0.4f, 0), crown * 0.19f, crown * 0.19f, 0), (Lean(high * 0.12f), crown * 0.12f, crown * 0.12f, 0.2f),
                (Lean(high * 0.5f), crown * 0.085f, crown * 0.085f, 0.6f), (Lean(high * 0.9f), crown * 0.05f, crown * 0.05f, 1)],
                Vector3.UnitZ, Trim.White, (u, v) => Palette.Mix(deep, bark, v * 1.5f).Fade(0));
            // Every second side crown gets a branch. It stops at 85% of the way to the crown's
            // centre, so that its end is hidden in the leaves.
            for (var i = 1; i < crowns.Count; i += 2)
                s.Pipe(4, [(Lean(high * 0.5f), crown * 0.06f, crown * 0.06f, 0), (Vector3.Lerp(Lean(high * 0.5f), crowns[i].At, 0.85f),
                    crown * 0.025f, crown * 0.025f, 1)], new Vector3(0.1f, 0, 1), Trim.White, (u, v) => bark.Fade(0));
        });
        // The height range of the whole tree, shared by the balls so that their shading passes
        // smoothly from one to the next. The factor 0.7 is a little less than the balls' 0.78, so
        // the extreme points are clamped.
        float bottom = crowns.Min(c => c.At.Y - c.Size * 0.7f), peak = crowns.Max(c => c.At.Y + c.Size * 0.7f);
        // Side crowns are at most 0.8 of the main one, so without fine the size test gives the
        // higher detail to the main crown alone. Adding the position to the noise input gives each
        // ball its own bumps.
        foreach ((var at, var size) in crowns)
            t.Add(Thing.Crown, 52, s => s.Ball(at, new Vector3(size, size * 0.78f, size), fine || size > crown * 0.99f ? 2 : 1,
                d => 1 + 0.20f * Noise.At(d * 2.1f + at, seed) + 0.10f * Noise.At(d * 5.2f + at, seed + 3), d =>
            {
                var height = Math.Clamp((at.Y + d.Y * size * 0.78f - bottom) / (peak - bottom), 0, 1);
                // Light depends on the height in the tree and on the height within the ball, so
                // lower balls also get a bright top. At half height on the side of a ball it is
                // 0.275 + 0.225 = 0.5 before noise.
                var light = Math.Clamp(0.55f * height + 0.45f * (d.Y * 0.5f + 0.5f) + 0.22f * Noise.At(d * 6 + at, seed + 9), 0, 1);
                return Palette.Mix(low, top, light).Fade(0.35f + 0.65f * height);
            }, Trim.White));
        // The obstacle is sized for the trunk, not the foliage: a crown of 2 gives a radius of
        // 0.5.
        return t.Blocks(Solid.Circle(crown * 0.2f + 0.1f));
    }

    /// <summary>The texture of thin hanging twigs full of leaves. They have different lengths and soft tips.</summary>
    public static byte[] Strands => strands.Value;

    /// <summary>
    /// Painted at the first use and then kept. Callers get the same array, so they must not change
    /// it.
    /// </summary>
    static readonly Lazy<byte[]> strands = new(PaintStrands);

    static byte[] PaintStrands()
    {
        const int wide = 256, high = 512, count = 11;
        using var sheet = new SKBitmap(new SKImageInfo(wide, high, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColors.Transparent);
        var dice = new Dice(61);
        for (var i = 0; i < count; i++)
        {
            // Each twig keeps to its own column, about 23 pixels wide. Those with i % 3 == 1 are
            // longer, which makes the lower edge uneven.
            float x = (i + dice.Between(0.3f, 0.7f)) * wide / count, end = high * (i % 3 == 1 ? dice.Between(0.82f, 0.97f) : dice.Between(0.5f, 0.85f)), bow = dice.Between(-9, 9);
            float At(float y) => x + bow * MathF.Sin(y / high * 4 + i);
            // Each step draws 9 pixels of twig but moves on by 7.5, so the pieces overlap and the
            // curved twig has no breaks.
            for (var y = 0f; y < end; y += 7.5f)
            {
                var (left, size) = (((int)(y / 7.5f) & 1) == 0, float.Lerp(1, 0.55f, y / end));
                var light = dice.Between(0.72f, 1);
                using SKPaint leaf = Brush.Fill(new Vector4(light, light, light * 0.92f, 1)), twig = Brush.Line(new Vector4(0.62f, 0.6f, 0.45f, 1), 2.4f * size);
                canvas.DrawLine(At(y), y, At(y + 9), y + 9, twig);
                canvas.Save();
                canvas.Translate(At(y), y);
                canvas.RotateDegrees((left ? 1 : -1) * dice.Between(14, 34));
                // The oval starts 1.5 * size above the point where it is attached, so the leaf
                // overlaps its twig.
                canvas.DrawOval(0, 13 * size, 4.1f * size, 14.5f * size, leaf);
                canvas.Restore();
            }
        }
        // Mipmaps blend neighbouring pixels, so transparent pixels also need the colour of leaves. Their alpha must be at least 1, because fully
        // transparent pixels lose their colour in image files.
        var pixels = sheet.Pixels;
        for (var i = 0; i < pixels.Length; i++)
            if (pixels[i].Alpha < 40) pixels[i] = new SKColor(205, 205, 190, Math.Max(pixels[i].Alpha, (byte)2));
        return PngFile.Of(pixels, wide, SKAlphaType.Unpremul);
    }

    /// <summary>Makes the trunk and bare branches of a willow, which hang down to the water.</summary>
    public static Thing Willow()
    {
        var t = new Thing("willow") { BlocksCamera = true };
        var dice = new Dice(19);
        t.Add(Thing.Leaf, 60, s =>
        {
            var bark = Palette.Hex(0x7A6448);
            s.Pipe(7, [(new(0, -0.4f, 0), 0.42f, 0.42f, 0), (new(0.1f, 1.0f, 0), 0.28f, 0.28f, 0.3f),
                (new(0.35f, 2.6f, 0.1f), 0.22f, 0.22f, 0.6f), (new(0.3f, 4.2f, 0.2f), 0.12f, 0.12f, 1)], Vector3.UnitZ, Trim.White,
                (u, v) => bark.Shade(0.7f + 0.4f * v).Fade(0));
            foreach ((var x, var z) in new[] { (1.4f, 0.5f), (-0.9f, -0.8f), (-0.5f, 1.3f) })
                s.Pipe(4, [(new(0.3f, 2.5f, 0.1f), 0.13f, 0.13f, 0), (new(0.3f + x, 4.5f, 0.2f + z), 0.05f, 0.05f, 1)], Vector3.UnitZ, Trim.White, (u, v) => bark.Fade(0));
        });
        foreach ((var at, var size) in new[] { (new Vector3(0.3f, 5.1f, 0.2f), 1.45f), (new(1.2f, 4.75f, 0.6f), 0.85f), (new(-0.6f, 4.75f, -0.5f), 0.9f), (new(-0.1f, 4.7f, 1.0f), 0.8f) })
            t.Add(Thing.Crown, 60, s => s.Ball(at, new(size, size * 0.55f, size), 1, d => 1 + 0.2f * Noise.At(d * 2 + at),
                d => Palette.Mix(Palette.LeafDeep, Palette.LeafSpring, d.Y * 0.5f + 0.45f).Fade(0.25f), Trim.White));
        t.Add(Thing.Leaf, 0, s =>
        {
            for (var i = 0; i < 170; i++)
            {
                // Steps of 2.4 radians, about 137.5 degrees, spread the twigs round the crown
                // without lining them up in rows.
                float a = i * 2.4f, r = 0.7f + 1.8f * MathF.Sqrt(dice.Next());
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new Vector3(way.Z, 0, -way.X) * dice.Between(0.025f, 0.05f);
                // A twig goes outwards to the knee and then hangs almost straight down. For r =
                // 2.5 the top is at 4.8, the knee at 4.05 and the end between 2.65 and 0.75.
                Vector3 top = new Vector3(0.3f, 5.35f - r * 0.22f, 0.2f) + way * r * 0.62f, knee = top + way * r * 0.3f - new Vector3(0, 0.75f, 0), end = knee + way * 0.1f - new Vector3(0, dice.Between(1.4f, 3.3f), 0);
                var colour = Palette.Mix(Palette.LeafSummer, Palette.LeafSpring, dice.Next());
                // The four vertices form a narrow kite of top, two knee points and end. The
                // triangles count on from the first index, so nothing may be added in between.
                var first = s.Add(top, default, colour.Shade(1.1f).Fade(0.2f));
                s.Add(knee - side, default, colour.Fade(0.45f));
                s.Add(knee + side, default, colour.Fade(0.45f));
                s.Add(end, default, colour.Shade(0.85f).Fade(1));
                s.Triangle(first, first + 1, first + 2);
                s.Triangle(first + 1, first + 3, first + 2);
                // Puts 7 small leaves on each twig, from 0.12 to 0.96 of the hanging part. Their
                // alpha follows the twig's own blend from 0.45 to 1, so the wind moves both alike.
                for (var down = 0.12f; down < 0.97f; down += 0.14f)
                {
                    var from = Vector3.Lerp(knee, end, down);
                    var aside = Vector3.Normalize(side) * (dice.Next() < 0.5f ? 0.09f : -0.09f) + way * dice.Between(-0.06f, 0.06f);
                    var leaf = s.Add(from, default, colour.Fade(0.45f + 0.55f * down));
                    s.Add(from + aside * 0.75f - new Vector3(0, 0.09f, 0), default, colour.Shade(1.15f).Fade(0.45f + 0.55f * down));
                    s.Add(from + aside - new Vector3(0, 0.3f, 0), default, colour.Fade(0.45f + 0.55f * down));
                    s.Triangle(leaf, leaf + 1, leaf + 2);
                }
            }
        });
        return t.Blocks(Solid.Circle(0.5f));
    }

    /// <summary>Makes the curtains of leaves that cover the willow's branches.</summary>
    public static Thing WillowLeaves()
    {
        var t = new Thing("willow_leaves") { OnlyOnHigh = true, BlocksCamera = true };
        var dice = new Dice(19);
        t.Add(Thing.Strands, 75, s =>
        {
            const int curtains = 46;
            for (var i = 0; i < curtains; i++)
            {
                // Curtains arc outwards over the crown and then hang down. Those near the trunk hang straight.
                float a = i * 2.4f, inside = 0.35f + 0.5f * dice.Next(), reach = 0.8f + 1.75f * MathF.Sqrt((i + 0.5f) / curtains), turn = a + dice.Between(-0.5f, 0.5f), half = dice.Between(0.36f, 0.52f),
                    top = 5.95f - 0.22f * reach + dice.Between(-0.15f, 0.1f), bow = 0.5f + 0.45f * reach, end = dice.Between(0.5f, 2.1f) + 0.25f * MathF.Max(0, 2 - reach);
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new Vector3(MathF.Cos(turn), 0, -MathF.Sin(turn)) * half;
                var colour = Palette.Mix(Palette.LeafSummer, Palette.LeafSpring, 0.25f + 0.75f * dice.Next()).Shade(1.2f);
                // Odd curtains use the texture mirrored, which hides the repetition.
                var flip = i % 2;
                s.Sheet(1, 5, (u, v) =>
                {
                    // The first 60% of the sheet is a quarter of an ellipse. With 5 divisions, one
                    // row lies exactly at v = 0.6, where the arc ends.
                    var (sin, cos) = MathF.SinCos(MathF.Min(1, v / 0.6f) * MathF.PI / 2);
                    // Both cases give top - bow at v = 0.6, so the arc and the hanging part join
                    // without a step.
                    var y = v <= 0.6f ? top - bow * (1 - cos) : float.Lerp(top - bow, end, (v - 0.6f) / 0.4f);
                    // The curtain is 45% of its full width at the top and reaches the full width
                    // at v = 0.5.
                    return new Vector3(0.3f, y, 0.2f) + way * (inside + (reach - inside) * sin + MathF.Max(0, v - 0.6f) * 0.12f) + side * ((0.5f - u) * 2 * (0.45f + 0.55f * MathF.Min(1, v * 2)));
                }, new Patch(flip, 0.005f, 1 - flip, 0.99f), (u, v) => colour.Shade(1.08f - 0.24f * v).Fade(0.15f + 0.85f * v * v));
            }
        });
        // Replaces the normals once the sheets exist. They point mostly up and a little outwards:
        // a point 2 from the axis gets about (0.45, 0.89). This lights the flat curtains like one
        // round crown.
        t.Surfaces[0].Change(default, v => v with { Normal = Vector3.Normalize(v.Position with { Y = 4f }) });
        return t;
    }

    /// <summary>Makes a conifer with several tiers of drooping branches and light tips.</summary>
    public static Thing Pine(string name, uint seed, float high, float wide, Vector4? light = null)
    {
        Vector4 deep = Palette.Hex(0x2B4A38), needle = Palette.Hex(0x47764A), tip = light ?? Palette.Hex(0x93B062);
        var t = new Thing(name);
        var dice = new Dice(seed);
        t.Add(Thing.Leaf, 60, s => s.Pipe(5, [(new(0, -0.4f, 0), wide * 0.12f, wide * 0.12f, 0), (new(0, high * 0.9f, 0), 0.04f, 0.04f, 1)],
            Vector3.UnitZ, Trim.White, (u, v) => Palette.Hex(0x6A4A3A).Fade(0)));
        // A height of 8 gives 6 + 1 = 7 tiers. The height must be above about 0.67, because the
        // loop divides by tiers - 1.
        var tiers = (int)MathF.Round(high * 0.75f) + 1;
        // The top tier comes first, because it hides much of the others when seen from above. This saves drawing hidden pixels.
        for (var i = tiers - 1; i >= 0; i--)
        {
            float f = (float)i / (tiers - 1), size = wide * (1 - 0.86f * MathF.Pow(f, 1.15f)) * dice.Between(0.92f, 1.08f),
                low = high * (0.15f + 0.70f * f), tall = high * 0.24f * (1 - 0.35f * f), turn = dice.Next() * MathF.Tau;
            var boughs = f < 0.4f ? 9 : f < 0.8f ? 7 : 5;
            // Drawn once per bough and kept, because the sheet function runs for each vertex and
            // needs a fixed length for a bough.
            float[] reach = [.. Enumerable.Range(0, boughs).Select(_ => dice.Between(0.88f, 1.14f))];
            // The leaf texture looks like needles when it is stretched along the branches.
            t.Add(Thing.Crown, 75, s => s.Sheet(boughs * 2, 2, (u, v) =>
            {
                // The columns alternate between boughs and the notches between them. The remainder
                // sends the last column back to 0, so the tier closes: with 9 boughs, u = 1 gives
                // 18 % 18 = 0.
                var at = (int)MathF.Round(u * boughs * 2) % (boughs * 2);
                var bough = at % 2 == 0;
                // The sheet has rows at v = 0, 0.5 and 1, and the limits 0.25 and 0.75 tell them
                // apart despite rounding. Boughs reach further out than notches, which gives a
                // star shape.
                float a = u * MathF.Tau + turn, r = v < 0.25f ? 0.03f : size * (v < 0.75f ? bough ? 0.62f : 0.50f : bough ? reach[at / 2] : 0.70f);
                // Bough tips fall by 1.06 of the tier's height and notches by 0.86, so the tips
                // hang lowest.
                var fall = v < 0.25f ? 0 : v < 0.75f ? bough ? 0.50f : 0.60f : bough ? 1.06f : 0.86f;
                return new Vector3(-MathF.Sin(a) * r, low + tall * (1 - fall), -MathF.Cos(a) * r);
            }, new Patch(0, 0, MathF.Max(3, MathF.Round(size * 5.5f)), size * 0.26f), (u, v) =>
            {
                // No remainder is needed here, because the number of columns is even and the last
                // column is a bough like the first.
                var bough = (int)MathF.Round(u * boughs * 2) % 2 == 0;
                var colour = v < 0.25f ? deep : v < 0.75f ? Palette.Mix(deep, needle, bough ? 0.95f : 0.45f)
                    : Palette.Mix(needle, tip, bough ? 0.85f : 0.15f);
                return Palette.Mix(colour, tip, 0.22f * f).Fade((0.15f + 0.6f * f) * v);
            }), laid: true);
        }
        return t.Blocks(Solid.Circle(wide * 0.16f + 0.15f));
    }
}

/*
 * Paints the leaf texture and builds the small plants and stones as low-detail meshes. Each maker
 * seeds its own dice or noise, so the same arguments give the same Thing. Most makers add vertices
 * by hand: the first Add returns an index, and the triangles count on from it, so the order of the
 * Add calls matters. Tuft is the shared blade builder of Grass, Blades and Reeds. LitFromAbove
 * comes after the geometry, because it rewrites the normals of surfaces that already exist. Vertex
 * alpha set by Fade is 0 at roots and higher at loose tips, which makes it the amount of sway.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Trees, bushes, grass and rocks. The wind moves leaves more the higher they are.</summary>
public static partial class Plants
{
    /// <summary>A seamless texture of many small leaves. It is greyish so that each tree can tint it.</summary>
    public static byte[] Leaves => leaves.Value;

    /// <summary>
    /// Painting runs at the first use, and later reads return the same array, so callers must not
    /// write to it.
    /// </summary>
    static readonly Lazy<byte[]> leaves = new(PaintLeaves);

    static byte[] PaintLeaves()
    {
        const int size = 512;
        using var sheet = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(196, 200, 205));
        canvas.Scale(size);
        var dice = new Dice(23);
        const int count = 1500;
        for (var i = 0; i < count; i++)
        {
            // Leaves that are painted later are further out, so they are brighter.
            float light = 0.70f + 0.42f * i / count + dice.Between(-0.08f, 0.08f), x = dice.Next(), y = dice.Next(),
                turn = dice.Between(0, 360), length = dice.Between(0.020f, 0.034f);
            using SKPaint leaf = Brush.Fill(new Vector4(light, light * 0.99f, light * 0.94f, 1)),
                shade = Brush.Fill(new Vector4(0.16f, 0.16f, 0.26f, 0.20f));
            // Draws the leaf again one tile away in each direction, so that a leaf cut off at one
            // edge continues at the opposite one. A leaf at x = 0.98 is also drawn at -0.02. The
            // random values are drawn before this loop, because the copies must be identical.
            for (var dy = -1; dy <= 1; dy++)
                for (var dx = -1; dx <= 1; dx++)
                {
                    // Skips copies that cannot touch the picture. The margin of 0.05 is more than
                    // the longest leaf with its shifted shadow, about 0.04.
                    if (x + dx is < -0.05f or > 1.05f || y + dy is < -0.05f or > 1.05f) continue;
                    canvas.Save();
                    canvas.Translate(x + dx, y + dy);
                    canvas.RotateDegrees(turn);
                    // The shadow is slightly larger than the leaf and is drawn first, so a dark
                    // rim separates the leaf from those below it.
                    canvas.DrawOval(0.002f, 0.006f, length * 0.55f, length, shade);
                    canvas.DrawOval(0, 0, length * 0.48f, length * 0.92f, leaf);
                    canvas.Restore();
                }
        }
        return PngFile.Of(sheet);
    }

    /// <summary>Adds blades of grass that grow from one point.</summary>
    public static void Tuft(Surface s, Vector3 root, int blades, float high, float spread, Vector4 low, Vector4 tip, Dice dice,
        float wide = 0.045f)
    {
        for (var i = 0; i < blades; i++)
        {
            // Each blade has its own slice of the circle and a random place within it: 9 blades
            // get 40 degrees each. This keeps a tuft from leaning to one side.
            var a = (i + dice.Next()) / blades * MathF.Tau;
            // The side vector is at right angles to the lean, so the flat of the blade faces the
            // way it leans.
            Vector3 lean = new Vector3(MathF.Sin(a), 0, MathF.Cos(a)) * spread * dice.Between(0.5f, 1.2f),
                side = new Vector3(MathF.Cos(a), 0, -MathF.Sin(a)) * wide;
            var h = high * dice.Between(0.7f, 1.1f);
            // A blade is one triangle with two points at the root and one at the tip. The root
            // already has 20% of the lean, which keeps the blades from crossing in a single point.
            var first = s.Add(root + lean * 0.2f - side, Trim.White.At(0.5f, 0.5f), low.Fade(0));
            s.Add(root + lean * 0.2f + side, Trim.White.At(0.5f, 0.5f), low.Fade(0));
            s.Add(root + lean + new Vector3(0, h, 0), Trim.White.At(0.5f, 0.5f), tip.Fade(0.5f));
            s.Triangle(first, first + 1, first + 2);
        }
    }

    /// <summary>Makes the normals of grass point up so that it is lit like the ground below it.</summary>
    static Thing LitFromAbove(this Thing t)
    {
        // Keeps 15% of the old normal, so blades still differ a little. A sideways normal (1, 0,
        // 0) becomes about (0.15, 0.99, 0). Surfaces of other materials stay as they are.
        foreach (var s in t.Surfaces.Where(s => s.Material == Thing.Leaf)) s.Change(default,
            v => v with { Normal = Vector3.Normalize(v.Normal * 0.15f + Vector3.UnitY) });
        return t;
    }

    /// <summary>Makes a few dense tufts of grass close together. If a colour is given, there are flowers between them.</summary>
    public static Thing Grass(string name, uint seed, Vector4 low, Vector4 tip, float high, Vector4? flower = null)
    {
        var dice = new Dice(seed);
        return new Thing(name).Add(Thing.Leaf, 0, s =>
        {
            // Flowers take the place of two tufts.
            var tufts = flower == null ? 4 : 2;
            for (var i = 0; i < tufts; i++)
            {
                float a = (i + dice.Next() * 0.6f) * MathF.Tau / tufts, r = dice.Between(0.12f, 0.55f), size = dice.Between(0.6f, 1.15f);
                // Roots lie 0.04 below the ground, so blades do not float where it is uneven.
                Tuft(s, new(MathF.Sin(a) * r, -0.04f, MathF.Cos(a) * r), 9, high * size, 0.24f * size, low,
                    Palette.Mix(tip, Palette.GrassDry, dice.Next() * 0.4f), dice, 0.042f);
            }
            // This leaves only the function that fills the surface. The calls after Add still run
            // for grass without flowers.
            if (flower is not { } colour) return;
            for (var i = 0; i < 6; i++)
            {
                // The square root spreads the flowers evenly over the circle.
                float a = dice.Between(0, MathF.Tau), r = MathF.Sqrt(dice.Next()) * 0.62f, petal = dice.Between(0.055f, 0.085f);
                Vector3 root = new(MathF.Sin(a) * r, -0.04f, MathF.Cos(a) * r), head = root + new Vector3(dice.Between(-0.06f, 0.06f),
                    high * dice.Between(0.7f, 1.25f), dice.Between(-0.06f, 0.06f));
                var stalk = s.Add(root - new Vector3(0.018f, 0, 0), default, low.Fade(0));
                s.Add(root + new Vector3(0.018f, 0, 0), default, low.Fade(0));
                // The tip of the stalk has the same position and alpha as the petals, so the wind
                // does not tear the flower off.
                s.Add(head, default, tip.Fade(0.5f));
                s.Triangle(stalk, stalk + 1, stalk + 2);
                for (var k = 0; k < 4; k++)
                {
                    var turn = k * MathF.PI / 2 + a;
                    // The upward part of 0.25 lifts the outer ends of the petals, which makes a
                    // shallow cup.
                    Vector3 way = new(MathF.Sin(turn), 0.25f, MathF.Cos(turn)), side = new(MathF.Cos(turn), 0, -MathF.Sin(turn));
                    // Each petal has its own inner vertex, tinted towards gold, so the colour
                    // blends from a golden centre to the petal's own.
                    var first = s.Add(head, default, Palette.Mix(colour, Palette.GoldLight, 0.75f).Fade(0.5f));
                    s.Add(head + way * petal - side * petal * 0.62f, default, colour.Fade(0.5f));
                    s.Add(head + way * petal + side * petal * 0.62f, default, colour.Fade(0.5f));
                    s.Triangle(first, first + 1, first + 2);
                }
            }
        }).LitFromAbove().HideOnLow();
    }

    /// <summary>Makes a patch of thin blades that lean outwards. Patches are placed close together.</summary>
    public static Thing Blades(string name, uint seed, Vector4 low, Vector4 tip, float high)
    {
        var dice = new Dice(seed);
        return new Thing(name) { OnlyOnHigh = true }.Add(Thing.Leaf, 0, s =>
        {
            for (var i = 0; i < 6; i++)
            {
                // Tufts alternate between an inner and an outer ring, which fills the patch evenly
                // with six of them.
                float a = (i + dice.Next() * 0.6f) * MathF.Tau / 6, size = dice.Between(0.65f, 1.1f), r = i % 2 == 0 ? 0.2f : 0.46f;
                Tuft(s, new(MathF.Sin(a) * r, -0.04f, MathF.Cos(a) * r), 6, high * size, 0.27f * size, low, Palette.Mix(tip, Palette.GrassDry, dice.Next() * 0.35f), dice, 0.036f);
            }
        }).LitFromAbove().HideOnLow();
    }

    /// <summary>Makes a fern, whose fronds curve outwards from one point.</summary>
    public static Thing Fern(string name, uint seed, Vector4 low, Vector4 tip)
    {
        var dice = new Dice(seed);
        return new Thing(name).Add(Thing.Leaf, 0, s =>
        {
            for (var i = 0; i < 11; i++)
            {
                float a = (i + dice.Next() * 0.5f) * MathF.Tau / 11, reach = dice.Between(0.42f, 0.62f), high = dice.Between(0.26f, 0.42f);
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new Vector3(way.Z, 0, -way.X) * 0.085f;
                var colour = Palette.Mix(low, tip, dice.Between(0.25f, 0.6f));
                // A frond is a kite of root, two points at its highest part and a tip. With reach
                // 0.5 and high 0.4 it rises to 0.4 at a distance of 0.275 and droops to 0.22 at
                // 0.575.
                var first = s.Add(Vector3.Zero, default, low.Shade(0.8f).Fade(0));
                s.Add(way * reach * 0.55f - side + new Vector3(0, high, 0), default, colour.Fade(0.2f));
                s.Add(way * reach * 0.55f + side + new Vector3(0, high, 0), default, colour.Shade(0.9f).Fade(0.2f));
                s.Add(way * reach * 1.15f + new Vector3(0, high * 0.55f, 0), default, tip.Fade(0.4f));
                s.Triangle(first, first + 1, first + 2);
                s.Triangle(first + 1, first + 3, first + 2);
            }
        }).LitFromAbove().HideOnLow();
    }

    /// <summary>Makes fallen petals or leaves, which lie flat on the ground.</summary>
    public static Thing Litter(string name, uint seed, int count, float size, params Vector4[] colours)
    {
        var dice = new Dice(seed);
        return new Thing(name).Add(Thing.Leaf, 0, s =>
        {
            for (var i = 0; i < count; i++)
            {
                float a = dice.Between(0, MathF.Tau), r = MathF.Sqrt(dice.Next()) * 1.1f, turn = dice.Between(0, MathF.Tau),
                    own = size * dice.Between(0.7f, 1.2f);
                // The random Y part tilts the petal along its length, so that it catches the light
                // differently from its neighbours.
                Vector3 at = new(MathF.Sin(a) * r, 0.03f, MathF.Cos(a) * r), way = new(MathF.Sin(turn), dice.Between(-0.15f, 0.25f),
                    MathF.Cos(turn)), side = new Vector3(MathF.Cos(turn), 0, -MathF.Sin(turn)) * own * 0.55f;
                // Alpha 0 on all corners keeps fallen petals still in the wind.
                var colour = dice.Pick(colours).Shade(dice.Between(0.88f, 1.08f)).Fade(0);
                var first = s.Add(at - way * own, default, colour.Shade(0.85f));
                s.Add(at - side, default, colour);
                s.Add(at + way * own, default, colour);
                s.Add(at + side, default, colour);
                // The corners were added in order round the outline: back, side, front, other
                // side. Another order would fold the quad.
                s.Quad(first, first + 1, first + 2, first + 3);
            }
        }).LitFromAbove().HideOnLow();
    }

    /// <summary>Makes a few small stones, half buried in the ground.</summary>
    public static Thing Pebbles(string name, uint seed, Vector4 stone)
    {
        var dice = new Dice(seed);
        return new Thing(name).Add(Thing.Stone, 30, s =>
        {
            for (var i = 0; i < 5; i++)
            {
                // The first stone is the largest and lies in the centre. The other four are spread
                // round it at a distance of 0.2 to 0.5.
                float a = (i + dice.Next() * 0.7f) * MathF.Tau / 5, r = i == 0 ? 0 : dice.Between(0.2f, 0.5f),
                    size = i == 0 ? dice.Between(0.15f, 0.2f) : dice.Between(0.05f, 0.12f);
                var own = stone.Shade(dice.Between(0.85f, 1.1f));
                // The rings go from top to bottom. The lower one is twice as wide and lies 0.03
                // under the ground, so the stone has sloping sides and needs no base.
                s.Tube(5, [new Ring(new(MathF.Sin(a) * r, size * 0.55f, MathF.Cos(a) * r), size * 0.55f, size * 0.45f, 0),
                    new Ring(new(MathF.Sin(a) * r, -0.03f, MathF.Cos(a) * r), size * 1.1f, size * 0.9f, 1)], Trim.White,
                    (u, v) => own.Shade(1.08f - 0.35f * v), closeTop: true);
            }
        }).HideOnLow();
    }

    /// <summary>
    /// Makes eight thin clumps of reeds, four of them with a brown seed head. The roots lie 0.6
    /// below the origin, so the origin can be at the water's surface.
    /// </summary>
    public static Thing Reeds()
    {
        var dice = new Dice(44);
        return new Thing("reeds").Add(Thing.Leaf, 0, s =>
        {
            for (var i = 0; i < 8; i++)
            {
                Vector3 root = new(dice.Between(-0.6f, 0.6f), -0.6f, dice.Between(-0.6f, 0.6f));
                Tuft(s, root, 4, dice.Between(1.5f, 2.2f), 0.22f, Palette.GrassDeep, Palette.GrassDry, dice, 0.04f);
                if (i % 2 == 0) continue;
                var top = root + new Vector3(0.05f, 2.0f, 0.05f);
                // The tube gets no colour function, so its colour is set here first. Tuft passes
                // its own colours, so the next clump does not turn brown.
                s.Paint = Palette.Umber.Fade(0.5f);
                s.Tube(4, [new Ring(top + new Vector3(0, 0.15f, 0), 0.03f, 0.03f, 0), new Ring(top - new Vector3(0, 0.12f, 0), 0.035f,
                    0.035f, 1)], Trim.White);
            }
        }).LitFromAbove();
    }

    /// <summary>
    /// Makes nine floating leaves, three of which carry a flower. The alpha is 0 throughout, so the
    /// wind does not move them.
    /// </summary>
    public static Thing Lilies()
    {
        var dice = new Dice(47);
        return new Thing("lilies").Add(Thing.Leaf, 40, s =>
        {
            for (var i = 0; i < 9; i++)
            {
                // Each leaf lies 0.002 higher than the one before, so that overlapping leaves do
                // not flicker.
                Vector3 at = new(dice.Between(-1.5f, 1.5f), 0.03f + i * 0.002f, dice.Between(-1.5f, 1.5f));
                float r = dice.Between(0.18f, 0.36f), turn = dice.Between(0, 6);
                var centre = s.Add(at, default, Palette.LeafSpring.Fade(0));
                for (var k = 0; k <= 8; k++)
                {
                    // The rim covers 5.7 of the 6.28 radians of a circle, which leaves the notch
                    // of a lily leaf, about 33 degrees wide.
                    var a = turn + k / 8f * 5.7f;
                    s.Add(at + new Vector3(MathF.Sin(a) * r, 0, MathF.Cos(a) * r), default, Palette.LeafDeep.Fade(0));
                }
                // The rim has 9 points for 8 triangles, because it is not closed. The last
                // triangle uses centre + 9, the last point added.
                for (var k = 0; k < 8; k++) s.Triangle(centre, centre + k + 1, centre + k + 2);
                if (i % 3 != 0) continue;
                for (var k = 0; k < 7; k++)
                {
                    var a = k * MathF.Tau / 7;
                    Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new(MathF.Cos(a), 0, -MathF.Sin(a));
                    var first = s.Add(at + new Vector3(0, 0.03f, 0), default, Palette.GoldLight.Fade(0));
                    // Petals rise from 0.03 to 0.09 above the leaf, so the flower opens like a
                    // bowl.
                    s.Add(at + way * 0.11f - side * 0.05f + new Vector3(0, 0.09f, 0), default, Palette.Blossom.Fade(0));
                    s.Add(at + way * 0.11f + side * 0.05f + new Vector3(0, 0.09f, 0), default, Palette.Blossom.Fade(0));
                    s.Triangle(first, first + 1, first + 2);
                }
            }
        });
    }

    /// <summary>
    /// Makes a bush of five overlapping balls, with five berries on each ball if a colour is given.
    /// </summary>
    public static Thing Bush(string name, uint seed, Vector4 low, Vector4 top, Vector4? berries = null)
    {
        var t = new Thing(name);
        var dice = new Dice(seed);
        for (var i = 0; i < 5; i++)
        {
            // The first ball is the largest and stays in the centre. The others follow in steps of
            // 2.4 radians, which do not line up with each other.
            float turn = i * 2.4f, off = i == 0 ? 0 : dice.Between(0.35f, 0.62f), size = i == 0 ? 0.66f : dice.Between(0.36f, 0.52f);
            Vector3 at = new(MathF.Sin(turn) * off * 1.2f, i == 0 ? 0.40f : dice.Between(0.16f, 0.34f), MathF.Cos(turn) * off);
            // The alpha grows from 0 at the bottom of a ball to 0.6 at its top, so the lower side
            // stays still.
            t.Add(Thing.Crown, 50, s => s.Ball(at, new Vector3(size, size * 0.8f, size), 1, d => 1 + 0.25f * Noise.At(d * 3 + at, seed),
                d => Palette.Mix(low, top, d.Y * 0.5f + 0.5f + 0.2f * Noise.At(d * 5, seed)).Fade(0.3f * (d.Y + 1)), Trim.White));
            if (berries is { } colour) t.Add(Thing.Leaf, 50, s =>
            {
                for (var k = 0; k < 5; k++)
                {
                    float a = dice.Between(0, 6.28f), y = dice.Between(0.1f, 0.8f);
                    // The Y part is positive, so berries sit on the upper half, where they can be
                    // seen.
                    var d = Vector3.Normalize(new Vector3(MathF.Sin(a), y, MathF.Cos(a)));
                    // Scaling the direction by the ball's radii puts the berry 2% outside the
                    // smooth ball. Noise does not count here, so berries stick out by different
                    // amounts.
                    s.Ball(at + d * new Vector3(size, size * 0.8f, size) * 1.02f, new Vector3(0.07f), 0, colour: _ => colour.Fade(0.3f),
                        patch: Trim.White);
                }
            });
        }
        return t;
    }

    /// <summary>
    /// Makes a rock from one noisy ball, with moss growing from the top down. The circle that
    /// blocks movement has 85% of the larger horizontal radius, so one can step close to the uneven
    /// edge.
    /// </summary>
    public static Thing Rock(string name, uint seed, Vector3 size, float moss, Vector4? warm = null)
    {
        var stone = warm ?? Palette.Hex(0xA9A29C);
        // The centre is only 0.35 of the vertical radius above the ground, so the lower part is
        // buried. Rocks wider than 1.6 get more detail, because their facets would look too large.
        return new Thing(name).Add(Thing.Stone, 24, s => s.Ball(new(0, size.Y * 0.35f, 0), size, size.X > 1.6f ? 2 : 1, d =>
        {
            // The surface is rounded to a few levels, which makes it look like broken stone.
            var rough = 1 + 0.28f * Noise.At(d * 1.6f, seed) + 0.12f * Noise.At(d * 4, seed + 1);
            // Rounding gives steps of 0.5: noise of 0.3 becomes 0.6, then 1, then 0.5, which makes
            // the factor 0.94.
            return rough * (1 - 0.12f * MathF.Round(2 * Noise.At(d * 2.3f, seed + 4)) / 2);
        }, d =>
        {
            // More moss lowers the height where green starts. With moss 0.5 and no noise, it
            // starts at d.Y = 0.5 and covers at most 80% of the stone's colour. With moss 0 the
            // last factor is 0, so the rock stays bare.
            var green = Math.Clamp((d.Y - 0.70f + moss * 0.4f) * 3 + 1.6f * Noise.At(d * 3.1f, seed + 7), 0, 1) * MathF.Min(0.85f, moss * 1.6f);
            return Palette.Mix(stone.Shade(0.72f + 0.3f * Math.Clamp(d.Y + 0.6f, 0, 1)), Palette.Hex(0x71804A), green);
        }, Trim.White)).Blocks(Solid.Circle(MathF.Max(size.X, size.Z) * 0.85f));
    }
}

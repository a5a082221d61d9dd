/*
 * Builds each prop as a Thing: a method adds parts with a material, a number and a drawing
 * callback, and where needed sets the solids that block movement and a Deck function that returns
 * the height to stand on. Bridge and Dock supply a Deck, and their geometry and Deck have to
 * agree. Field draws the earth and then calls a plant callback for each place in its rows;
 * Cabbage, Leek and Pumpkin have the matching signature. Random variation comes from Dice with
 * given seeds, so the order and number of draws decide the result.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>Outdoor props, such as bridges, docks, boats, lantern posts, fences and garden plants.</summary>
public static class Lakeside
{
    /// <summary>
    /// These paints are shared, so a change to dark recolours parts of the bridge, dock, lantern
    /// post, well, stall and signpost together.
    /// </summary>
    static readonly Vector4 red = Palette.Hex(0xB5452F), wood = Palette.Hex(0xA07650), dark = Palette.Hex(0x6B4A34);

    /// <summary>Makes an arched bridge along the z axis.</summary>
    public static Thing Bridge(string name, float length, float wide, float rise)
    {
        var t = new Thing(name);
        // A parabola that is rise at the middle and 0 at z = ±length / 2, and negative beyond. The
        // planks, sides, rails, posts, piles and Deck all take their height from it, so the bridge
        // keeps its shape if only this changes. The length must not be 0.
        float Arch(float z) => rise * (1 - MathF.Pow(2 * z / length, 2));
        // At least 6 steps keep a short arch smooth: a length of 8 would give 5 and gets 6, while
        // 16 gives 10.
        var steps = Math.Max(6, (int)(length / 1.6f));
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = Palette.Hex(0xF2E4D4);
            // The texture strip shows several planks. Repeat it along the bridge so that the planks lie across the bridge.
            for (var i = 0; i < steps; i++)
            {
                float a = length * ((float)i / steps - 0.5f), b = length * ((i + 1f) / steps - 0.5f);
                s.Sheet(1, 1, (u, v) => new Vector3((u - 0.5f) * wide, Arch(float.Lerp(a, b, v)), float.Lerp(a, b, v)),
                    new Patch(0, Trim.Planks.Top, wide / 3, Trim.Planks.Bottom));
            }
            s.Paint = dark;
            // This is the underside, 0.22 below the deck. Here x runs against u, opposite to the
            // planks, so that the sheet faces down.
            s.Sheet(1, steps, (u, v) => new Vector3((0.5f - u) * wide, Arch(length * (v - 0.5f)) - 0.22f, length * (v - 0.5f)), Trim.White);
            s.Paint = red;
            foreach (var x in new[] { -1, 1 })
            {
                var mark = s.Here();
                // The side board reaches from 0.10 above the deck to 0.32 below it, so it covers
                // the edges of both the planks and the underside at 0.22.
                s.Sheet(steps, 1, (u, v) => new Vector3(wide / 2 + 0.02f, Arch(length * (0.5f - u)) + 0.10f - v * 0.42f,
                    length * (0.5f - u)), Trim.White);
                s.Line(mark, 0.7f);
                // Both boards are drawn on the +x side, and the first is then mirrored to -x. The
                // mark is taken anew in each pass, so the mirroring touches only its own board.
                if (x < 0) s.Move(mark, Matrix4x4.CreateScale(-1, 1, 1));
            }
        });
        t.Add(Thing.Craft, 45, s =>
        {
            s.Paint = red;
            // This counts the gaps, and the loop below sets one post more: a length of 11 gives 5
            // gaps and 6 posts on each side. The length must be above 1.1 so that the count is at
            // least 1 and the division by it gives a number.
            var posts = (int)MathF.Round(length / 2.2f);
            foreach (var x in new[] { -1, 1 })
            {
                var side = x * (wide / 2 - 0.02f);
                for (var i = 0; i <= posts; i++)
                {
                    var z = length * ((float)i / posts - 0.5f) * 0.985f;
                    s.Box(new(side, Arch(z) + 0.42f, z), new(0.15f, 1.0f, 0.15f), Trim.White);
                    s.Paint = Palette.Gold;
                    s.Box(new(side, Arch(z) + 0.97f, z), new(0.20f, 0.10f, 0.20f), Trim.White, 0.5f);
                    // Back to red for the next post, and for the rails after the loop.
                    s.Paint = red;
                }
                // The rails bend at the same z values as the planks, so they run parallel to the
                // deck on each straight piece.
                foreach ((var y, var r) in new[] { (0.82f, 0.055f), (0.42f, 0.035f) })
                    s.Pipe(4,
                        [.. Enumerable.Range(0, steps + 1).Select(i => length * ((float)i / steps - 0.5f)).Select(z => (new Vector3(side,
                        Arch(z) + y, z), r, r, 0.5f))], Vector3.UnitY, Trim.White);
            }
            s.Paint = dark;
            // The piles end at 0.15 below the deck height, between the planks and the underside at
            // 0.22, so their tops stay hidden. They reach down to 4.45 below the deck.
            foreach (var z in new[] { -0.26f, 0.26f })
                foreach (var x in new[] { -1, 1 }) s.Box(new(x * wide * 0.42f, Arch(z * length) - 2.3f, z * length),
                    new(0.26f, 4.3f, 0.26f), Trim.White);
        });
        // Only the two long sides block, which leaves the ends open to walk on.
        t.Blocks(Solid.Box(0.3f, length, -wide / 2), Solid.Box(0.3f, length, wide / 2));
        // p.Y is the z coordinate, and null means that there is no deck at that point. The extra
        // 0.2 at each end carries the deck a little past the arch, where the height drops just
        // below 0: with length 10 and rise 1 it reaches about -0.08.
        t.Deck = p => MathF.Abs(p.X) <= wide / 2 && MathF.Abs(p.Y) <= length / 2 + 0.2f ? Arch(p.Y) : null;
        return t;
    }

    /// <summary>Makes a dock that extends along +z, with the shore at the origin.</summary>
    public static Thing Dock()
    {
        const float length = 9, wide = 2.4f;
        var t = new Thing("dock");
        t.Add(Thing.Craft, 20, s =>
        {
            for (var i = 0; i < 15; i++)
            {
                // Each plank has its own dice, seeded by its index, so an extra draw for one plank
                // leaves the others as they are.
                var own = new Dice((uint)i + 3);
                var z = (i + 0.5f) * length / 15;
                s.Paint = Vector4.One.Shade(own.Between(0.82f, 1));
                // Planks are spaced 9 / 15 = 0.6 apart and are 0.05 narrower, which leaves a gap
                // between them. The patch is a thin slice of the planks texture, shifted by 0.1
                // for each plank so that neighbours differ.
                s.Box(new(own.Between(-0.05f, 0.05f), 0, z), new(wide + own.Between(-0.1f, 0.15f), 0.09f, length / 15 - 0.05f),
                    new Patch(0.1f * i, Trim.Planks.Top + 0.004f, 0.1f * i + 0.6f, Trim.Planks.Top + 0.018f));
            }
            s.Paint = dark;
            foreach (var z in new[] { 0.4f, 3.2f, 6f, 8.8f })
                foreach (var x in new[] { -1, 1 }) s.Tube(6, [new Ring(new(x * wide * 0.48f, 0.55f, z), 0.10f, 0.10f, 0),
                    new Ring(new(x * wide * 0.48f, -3, z), 0.12f, 0.12f, 1)], Trim.White, closeTop: true);
        });
        // The deck starts 0.6 behind the origin, so that it overlaps the shore. Its height of 0.05
        // lies just above the plank tops at 0.045.
        t.Deck = p => MathF.Abs(p.X) <= wide / 2 && p.Y is >= -0.6f and <= length ? 0.05f : null;
        return t;
    }

    public static Thing Boat()
    {
        var t = new Thing("boat");
        t.Add(Thing.Craft, 50, s =>
        {
            s.Paint = Palette.Hex(0xD9B48C);
            var mark = s.Here();
            // The hull, from one side under the keel to the other.
            s.Sheet(8, 8, (u, v) =>
            {
                // end is 0 in the middle and 1 at both tips. The half width falls from 0.68 to
                // 0.02, and Math.Max keeps a rounding error from putting a negative number under
                // the root.
                float z = (v - 0.5f) * 4.4f, end = MathF.Abs(v - 0.5f) * 2,
                    half = 0.66f * MathF.Sqrt(Math.Max(0, 1 - MathF.Pow(end, 3))) + 0.02f;
                // The angle runs over half a circle, with the keel at u = 0.5 and the upper edges
                // at u = 0 and 1. In the middle of the boat the edge is at 0.38 and the keel at
                // -0.14; at the tips they rise to 0.72 and 0.45.
                var a = (u - 0.5f) * MathF.PI;
                return new Vector3(-MathF.Sin(a) * half, 0.38f + 0.34f * end * end * end - MathF.Cos(a) * (0.52f - 0.25f * end * end), z);
            }, new Patch(0, Trim.Planks.Top, 1, Trim.Planks.Bottom));
            s.Line(mark, 0.75f);
        });
        t.Add(Thing.Craft, 20, s =>
        {
            s.Paint = wood;
            // Floor boards, which hide the lake surface inside the boat.
            s.Sheet(1, 10, (u, v) =>
            {
                const float height = 0.06f;
                // Finds where the hull crosses the floor height. keel is the cosine of the hull
                // angle at that height, so the root is its sine and gives the width. Amidships
                // keel is 0.32 / 0.52 = 0.62 and the floor reaches about 0.53 to each side. At the
                // ends, z = ±1.43, keel is almost 1 and the floor narrows to nearly nothing. The
                // numbers 0.38, 0.34, 0.52, 0.25 and 2.2 repeat those of the hull, so change both
                // together.
                float z = (v - 0.5f) * 2.86f, end = MathF.Abs(z) / 2.2f,
                    keel = (0.38f + 0.34f * end * end * end - height) / (0.52f - 0.25f * end * end);
                return new Vector3((u - 0.5f) * 1.34f * MathF.Sqrt(Math.Max(0, 1 - keel * keel)), height, z);
            }, new Patch(0, Trim.Planks.Top, 1, Trim.Planks.Bottom));
            foreach (var z in new[] { -1.0f, 0.9f }) s.Box(new(0, 0.24f, z), new(1.15f, 0.06f, 0.26f), Trim.White);
            s.Pipe(4, [(new(0.5f, 0.45f, -1.4f), 0.03f, 0.03f, 0), (new(0.95f, 0.30f, 1.2f), 0.03f, 0.03f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
        });
        return t;
    }

    /// <summary>Makes a floating paper lantern, the kind that the lake is named after.</summary>
    public static Thing FloatingLantern()
    {
        var t = new Thing("floating_lantern");
        t.Add(Thing.Lamp, 20, s =>
        {
            foreach (var k in new[] { 0, 1, 2, 3, 4 })
            {
                var a = k * MathF.Tau / 5;
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new(MathF.Cos(a), 0, -MathF.Sin(a));
                // The five panels form a pentagon that widens upwards. A pentagon's side is about
                // 1.45 times the distance from its centre to the side: 0.135 gives 0.20 at the
                // bottom and 0.185 gives 0.27 at the top, so neighbouring panels meet. Change
                // distance and width together.
                s.Sheet(1, 2, (u, v) => way * (0.135f + 0.05f * (1 - v)) + side * ((0.5f - u) * (0.20f + 0.07f * (1 - v))) + new Vector3(0,
                    0.33f - 0.27f * v, 0), Trim.White,
                    (u, v) => Palette.Mix(Palette.Hex(0xFFB070), Palette.Hex(0xFFE9A8), v));
            }
        });
        t.Add(Thing.Craft, 30, s =>
        {
            // Petals around the light.
            for (var k = 0; k < 8; k++)
            {
                var a = k * MathF.Tau / 8;
                Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new(MathF.Cos(a), 0, -MathF.Sin(a));
                s.Paint = Palette.BlossomDeep;
                var first = s.Add(way * 0.10f + new Vector3(0, 0.02f, 0), Trim.White.At(0.5f, 0.5f));
                s.Paint = Palette.Blossom;
                s.Add(way * 0.27f + side * 0.10f + new Vector3(0, 0.05f, 0), Trim.White.At(0.5f, 0.5f));
                s.Add(way * 0.38f + new Vector3(0, 0.13f, 0), Trim.White.At(0.5f, 0.5f));
                s.Add(way * 0.27f - side * 0.10f + new Vector3(0, 0.05f, 0), Trim.White.At(0.5f, 0.5f));
                // The four points follow each other from first: root, one side, tip, other side.
                // The two quads run round them in opposite directions, so that the petal has a
                // face on both sides.
                s.Quad(first, first + 3, first + 2, first + 1);
                s.Quad(first, first + 1, first + 2, first + 3);
            }
        });
        return t;
    }

    public static Thing LanternPost()
    {
        var t = new Thing("lantern_post");
        t.Add(Thing.Craft, 45, s =>
        {
            s.Paint = Palette.Hex(0xB8B2AC);
            s.Box(new(0, 0.05f, 0), new(0.5f, 0.5f, 0.5f), Trim.White, 0.8f);
            s.Paint = dark;
            s.Tube(6, [new Ring(new(0, 2.95f, 0), 0.06f, 0.06f, 0), new Ring(new(0, 0.2f, 0), 0.085f, 0.085f, 1)], Trim.White,
                closeTop: true);
            s.Pipe(4, [(new(-0.25f, 2.70f, 0), 0.045f, 0.045f, 0), (new(0.62f, 2.78f, 0), 0.04f, 0.04f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
            // The strut ends at (0.36, 2.74), where the arm above has risen to about 2.76, so the
            // two join inside the arm's thickness.
            s.Pipe(4, [(new(0, 2.35f, 0), 0.035f, 0.035f, 0), (new(0.36f, 2.74f, 0), 0.03f, 0.03f, 1)], Vector3.UnitY, Trim.White);
        });
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = Palette.Hex(0x5E7F95);
            s.Box(new(0, 2.98f, 0), new(0.46f, 0.14f, 0.46f), Trim.White, 0.45f);
            s.Paint = Palette.Gold;
            s.Ball(new(0, 3.10f, 0), new Vector3(0.055f), 0, patch: Trim.White);
        });
        Houses.Lantern(t, new(0.52f, 2.74f, 0), 1.25f);
        return t.Blocks(Solid.Circle(0.3f));
    }

    public static Thing Fence()
    {
        var t = new Thing("fence");
        t.Add(Thing.Craft, 40, s =>
        {
            s.Paint = Palette.Hex(0xB99A5E);
            foreach (var x in new[] { -1f, 0, 1 }) s.Tube(5, [new Ring(new(x, 1.0f, 0), 0.055f, 0.055f, 0),
                new Ring(new(x, -0.4f, 0), 0.065f, 0.065f, 1)], Trim.White, closeTop: true);
            s.Paint = Palette.Hex(0xCDB074);
            // The rails pass the outer posts by 0.1 on each side and climb by 0.03 from left to
            // right.
            foreach (var y in new[] { 0.78f, 0.38f }) s.Pipe(4, [(new(-1.1f, y, 0.05f), 0.035f, 0.035f, 0),
                (new(1.1f, y + 0.03f, 0.05f), 0.035f, 0.035f, 1)], Vector3.UnitY, Trim.White, closeStart: true, closeEnd: true);
        });
        return t.Blocks(Solid.Box(2.1f, 0.3f));
    }

    /// <summary>Makes one half of the garden gate, which is as high as the fence. The hinge is at the origin, and the gate extends along +x.</summary>
    public static Thing GardenGate() => new Thing("garden_gate").Add(Thing.Craft, 40, s =>
    {
        const float wide = 2.05f;
        void Bar(Vector3 from, Vector3 to, float thick) => s.Pipe(4, [(from, thick, thick, 0), (to, thick, thick, 1)], Vector3.UnitZ, Trim.White, closeStart: true, closeEnd: true);
        s.Paint = Palette.Hex(0x8F5A3C);
        foreach (var x in new[] { 0.04f, wide }) Bar(new(x, 0.08f, 0), new(x, 1.12f, 0), 0.05f);
        s.Paint = Palette.Hex(0xB0714A);
        foreach (var y in new[] { 0.2f, 0.62f, 1 }) Bar(new(0.04f, y, 0), new(wide, y, 0), 0.032f);
        // The brace lies at z = 0.03 and the slats below at -0.03, on opposite sides of the rails
        // at z = 0, so they don't run through each other.
        Bar(new(0.08f, 0.22f, 0.03f), new(wide - 0.04f, 0.98f, 0.03f), 0.028f);
        s.Paint = Palette.Hex(0xC58A5C);
        // Six slats divide the width into seven equal gaps of about 0.29.
        for (var i = 1; i < 7; i++) Bar(new(i * wide / 7, 0.14f, -0.03f), new(i * wide / 7, 1.08f, -0.03f), 0.026f);
    });

    public static Thing Well()
    {
        var t = new Thing("well");
        t.Add(Thing.Craft, 35, s =>
        {
            s.Paint = Palette.Hex(0xE2DCD4);
            // One profile makes the whole wall: up the inside, outwards across the rim at 0.75 and
            // down the outside to below the ground. This order turns the inner wall towards the
            // water.
            s.Tube(10, [new Ring(new(0, 0.1f, 0), 0.60f, 0.60f, 0.7f), new Ring(new(0, 0.75f, 0), 0.62f, 0.62f, 0),
                new Ring(new(0, 0.75f, 0), 0.85f, 0.85f, 0.2f), new Ring(new(0, -0.3f, 0), 0.9f, 0.9f, 1)], Trim.Stones with { Right = 2 });
            s.Paint = Palette.Hex(0x1D3A44);
            // A single ring with a closed top gives a flat disc for the water. Its radius of 0.63
            // is larger than the inner wall, about 0.60 at this height, so no gap shows at the
            // edge.
            s.Tube(10, [new Ring(new(0, 0.22f, 0), 0.63f, 0.63f, 0)], Trim.White, closeTop: true);
            s.Paint = dark;
            foreach (var x in new[] { -1, 1 }) s.Box(new(x * 0.78f, 1.2f, 0), new(0.13f, 1.9f, 0.13f), Trim.White);
            s.Pipe(5, [(new(-0.9f, 1.75f, 0), 0.06f, 0.06f, 0), (new(0.9f, 1.75f, 0), 0.06f, 0.06f, 1)], Vector3.UnitY, Trim.White,
                closeStart: true, closeEnd: true);
            s.Tube(6, [new Ring(new(0.1f, 1.25f, 0), 0.14f, 0.14f, 0), new Ring(new(0.1f, 1.0f, 0), 0.11f, 0.11f, 1)], Trim.White,
                closeTop: true, closeBottom: true);
        });
        Houses.Roof(t, 2.1f, 1.25f, 0.95f, 0.45f, 0, 0.75f, 0.16f, Trim.Thatch, Vector4.One);
        return t.Blocks(Solid.Circle(0.95f));
    }

    public static Thing Stall()
    {
        var t = new Thing("stall");
        t.Add(Thing.Craft, 25, s =>
        {
            s.Paint = Vector4.One;
            Houses.Walls(s, 2.8f, 1.1f, -0.2f, 0.9f, Trim.Planks, 3);
            s.Paint = wood;
            s.Box(new(0, 0.94f, 0), new(3.0f, 0.08f, 1.3f), Trim.White);
            s.Paint = dark;
            foreach (var x in new[] { -1, 1 })
            {
                s.Box(new(x * 1.4f, 1.25f, -0.5f), new(0.10f, 2.7f, 0.10f),
                Trim.White); s.Box(new(x * 1.4f, 1.1f, 0.9f), new(0.10f, 2.3f, 0.10f), Trim.White);
            }
            s.Paint = Vector4.One;
            var mark = s.Here();
            // The three strips have rows at v = 0, 1/3, 2/3 and 1, so only the last row passes
            // 0.9. It drops by a further 0.22 while Math.Min holds back its z, which makes the
            // front hang down steeply. The product of sines is 0 along all four edges and lets the
            // middle sag by up to 0.10.
            s.Sheet(6, 3, (u, v) => new Vector3((u - 0.5f) * 3.3f, 2.62f - v * 0.42f - (v > 0.9f ? 0.22f
                : 0) - 0.10f * MathF.Sin(u * MathF.PI) * MathF.Sin(v * MathF.PI), -0.65f + Math.Min(v, 0.9f) * 1.95f), Trim.Cloth);
            s.Line(mark, 0.7f);
        });
        var dice = new Dice(8);
        t.Add(Thing.Craft, 60, s =>
        {
            // The loop below takes one colour for each of its four baskets, so the list must be at
            // least as long as the loop.
            Vector4[] fruit = [Palette.Coral, Palette.Maple, Palette.LeafSpring, Palette.Hex(0xF0C24E)];
            for (var i = 0; i < 4; i++)
            {
                s.Paint = Palette.Ochre;
                var x = -1.05f + i * 0.7f;
                // The basket starts at 0.97, just under the counter top at 0.98, so no gap shows.
                // Its closed top at 1.10 serves as the bed in which the fruit is half sunk.
                s.Tube(7, [new Ring(new(x, 1.10f, 0.1f), 0.27f, 0.27f, 0), new Ring(new(x, 0.97f, 0.1f), 0.21f, 0.21f, 1)], Trim.White,
                    closeTop: true);
                s.Paint = fruit[i];
                for (var k = 0; k < 5; k++) s.Ball(new(x + dice.Between(-0.13f, 0.13f), 1.13f, 0.1f + dice.Between(-0.13f, 0.13f)),
                    new Vector3(0.085f), 0, patch: Trim.White);
            }
        });
        return t.Blocks(Solid.Box(3.0f, 1.9f, 0, 0.2f));
    }

    public static Thing Barrels()
    {
        var t = new Thing("barrels");
        t.Add(Thing.Craft, 45, s =>
        {
            foreach ((var x, var z, var r, var h) in new[] { (0f, 0f, 0.36f, 0.95f), (0.75f, 0.15f, 0.33f, 0.85f),
                (0.35f, 0.62f, 0.30f, 0.62f) })
            {
                s.Paint = Palette.Hex(0xB88A5A);
                s.Tube(8, [new Ring(new(x, h, z), r * 0.84f, r * 0.84f, 0), new Ring(new(x, h * 0.55f, z), r, r, 0.5f),
                    new Ring(new(x, 0, z), r * 0.84f, r * 0.84f, 1)], Trim.White, closeTop: true);
                s.Paint = Palette.Hex(0x5A4A42);
                // The hoops must be wider than the barrel where they sit. At 0.24 and 0.76 of the
                // height it measures about 0.91 and 0.93 of r, so 0.97 stands out a little.
                foreach (var y in new[] { 0.24f, 0.76f }) s.Tube(8, [new Ring(new(x, h * y + 0.035f, z), r * 0.97f, r * 0.97f, 0),
                    new Ring(new(x, h * y - 0.035f, z), r * 0.97f, r * 0.97f, 1)], Trim.White);
            }
        });
        return t.Blocks(Solid.Circle(0.75f, 0.35f, 0.25f));
    }

    /// <summary>Makes a campfire: logs leaning against each other over embers, in a ring of stones.</summary>
    public static Thing Campfire()
    {
        var t = new Thing("campfire");
        t.Add(Thing.Stone, 40, s =>
        {
            s.Paint = Palette.Hex(0x9C938C);
            for (var i = 0; i < 8; i++)
            {
                var a = i * MathF.Tau / 8;
                s.Ball(new(MathF.Sin(a) * 0.55f, 0.07f, MathF.Cos(a) * 0.55f), new(0.16f + i % 3 * 0.03f, 0.14f, 0.17f), 1, patch: Trim.White);
            }
        });
        t.Add(Thing.Craft, 40, s =>
        {
            s.Paint = Palette.Hex(0x4E382C);
            for (var i = 0; i < 5; i++)
            {
                var away = new Vector3(MathF.Sin(i * MathF.Tau / 5), 0, MathF.Cos(i * MathF.Tau / 5));
                // Each log starts 0.40 from the centre and ends 0.06 beyond it, so that the tops
                // cross instead of meeting in one point.
                s.Pipe(6, [(away * 0.40f, 0.06f, 0.06f, 0), (away * -0.06f + new Vector3(0, 0.46f, 0), 0.045f, 0.045f, 1)], Vector3.UnitY, Trim.White, closeEnd: true);
            }
        });
        t.Add(Thing.Lamp, 30, s =>
        {
            s.Paint = Palette.Hex(0xF08030);
            s.Ball(new(0, 0.04f, 0), new(0.30f, 0.09f, 0.30f), 1, patch: Trim.White);
        });
        return t.Blocks(Solid.Circle(0.4f));
    }

    /// <summary>Makes a vegetable bed of about 6 by 4 metres, with one kind of vegetable on four ridges of earth.</summary>
    public static Thing Field(string name, uint seed, Action<Surface, Vector3, Dice> plant, float apart)
    {
        const float wide = 6.2f, deep = 4.3f;
        const int ridges = 4;
        var t = new Thing(name);
        float Earth(float x, float z)
        {
            // This is 0 at both long edges and between the rows, and 1 on the crests. Row 0 below
            // has its middle at z = -1.61, where the cosine is -1 and the ridge is 1, so the
            // plants stand on the crests. Change this and the z of the plants together.
            var ridge = 0.5f - 0.5f * MathF.Cos(MathF.Tau * ridges * (z / deep + 0.5f));
            return 0.02f + 0.20f * ridge + 0.035f * Noise.At(x * 1.7f, z * 2.3f, seed);
        }
        // Four strips for each ridge put points on the valley, both slopes and the crest; fewer
        // would flatten the ridges. The colour repeats the same cosine in v, so that it follows
        // them.
        t.Add(Thing.Stone, 60, s => s.Sheet(9, ridges * 4, (u, v) =>
        {
            // The edge dips below the ground in an irregular line.
            var rim = u is 0 or 1 || v is 0 or 1;
            float x = (u - 0.5f) * wide, z = (v - 0.5f) * deep;
            return rim ? new Vector3(x + 0.22f * Noise.At(x, z * 2.1f, seed + 3), -0.10f, z + 0.16f * Noise.At(x * 1.9f, z, seed + 5))
                : new Vector3(x, Earth(x, z), z);
        }, Trim.White, (u, v) => Palette.Mix(Palette.Hex(0x5B4033), Palette.Hex(0x93694A),
            0.5f - 0.5f * MathF.Cos(MathF.Tau * ridges * v) + 0.35f * Noise.At(u * 9, v * 12, seed))));
        // One dice serves all the plants and is also handed to the plant callback. If a callback
        // draws more or fewer numbers, every later plant in the bed changes.
        var dice = new Dice(seed);
        t.Add(Thing.Leaf, 40, s =>
        {
            // For apart = 0.5 this gives 11 gaps and so 12 places in a row, about 0.48 apart.
            // apart must be above 0 and at most 5.5, so that there is at least one gap to divide
            // by.
            var count = (int)((wide - 0.7f) / apart);
            for (var row = 0; row < ridges; row++)
                for (var i = 0; i <= count; i++)
                {
                    if (dice.Next() < 0.06f) continue;      // Leave a few gaps, as if vegetables had been harvested.
                    float x = ((float)i / count - 0.5f) * (wide - 0.9f) + dice.Between(-0.07f, 0.07f),
                        z = ((row + 0.5f) / ridges - 0.5f) * deep + dice.Between(-0.06f, 0.06f);
                    // The height is taken at the shifted position, and the plant is sunk by 0.02
                    // so that its foot doesn't hover over the earth.
                    plant(s, new Vector3(x, Earth(x, z) - 0.02f, z), dice);
                }
        });
        return t;
    }

    /// <summary>Adds a cabbage: a pale head surrounded by outer leaves.</summary>
    public static void Cabbage(Surface s, Vector3 at, Dice dice)
    {
        float size = dice.Between(0.24f, 0.32f), turn = dice.Next() * MathF.Tau;
        var heart = Palette.Mix(Palette.Hex(0xB9D07C), Palette.Hex(0xA3C486), dice.Next());
        for (var i = 0; i < 6; i++)
        {
            var a = turn + i * MathF.Tau / 6;
            // side is way turned by a quarter circle on the ground and scaled to half the leaf's
            // width.
            Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new Vector3(way.Z, 0, -way.X) * size * 0.62f;
            var first = s.Add(at, default, Palette.Hex(0x4F7F4C).Fade(0));
            s.Add(at + way * size * 0.75f - side + new Vector3(0, size * 0.42f, 0), default, Palette.Hex(0x6FA062).Fade(0.05f));
            // The tip is lower than the sides, 0.30 against 0.42 of the size, so the outer leaves
            // bend down at the end.
            s.Add(at + way * size * 1.25f + new Vector3(0, size * 0.30f, 0), default, Palette.Hex(0x9CC48A).Fade(0.08f));
            s.Add(at + way * size * 0.75f + side + new Vector3(0, size * 0.42f, 0), default, Palette.Hex(0x6FA062).Fade(0.05f));
            s.Quad(first, first + 1, first + 2, first + 3);
        }
        s.Tube(6, [new Ring(at + new Vector3(0, size * 0.95f, 0), size * 0.22f, size * 0.22f, 0),
            new Ring(at + new Vector3(0, size * 0.62f, 0), size * 0.60f, size * 0.60f, 0.4f), new Ring(at, size * 0.45f, size * 0.45f, 1)],
            Trim.White, (u, v) => Palette.Mix(heart, Palette.Hex(0x5F8F50), v).Fade(0), closeTop: true);
    }

    /// <summary>Adds a leek: a white stalk with a fan of bent blue-green leaves.</summary>
    public static void Leek(Surface s, Vector3 at, Dice dice)
    {
        float high = dice.Between(0.42f, 0.58f), turn = dice.Between(-0.5f, 0.5f);
        for (var i = 0; i < 5; i++)
        {
            // Leaves alternate between two opposite directions, and (i - 2) * 0.22f spreads them
            // by up to 0.44 radians either way, which makes a flat fan.
            var a = turn + (i % 2 == 0 ? 0 : MathF.PI) + (i - 2) * 0.22f;
            Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new Vector3(way.Z, 0, -way.X) * 0.045f;
            // Later leaves bend higher and droop less. With high = 0.5, the first has its knee at
            // 0.375 and its tip at 0.225, while the last has them at 0.495 and 0.505.
            Vector3 knee = at + way * (0.05f + 0.03f * i) + new Vector3(0, high * (0.75f + 0.06f * i), 0),
                end = knee + way * high * 0.42f - new Vector3(0, high * (0.30f - 0.08f * i), 0);
            var first = s.Add(at, default, Palette.Hex(0xE4E8C4).Fade(0));
            s.Add(knee - side, default, Palette.Hex(0x5E9270).Fade(0.15f));
            s.Add(knee + side, default, Palette.Hex(0x6DA27A).Fade(0.15f));
            s.Add(end, default, Palette.Hex(0xA4C690).Fade(0.3f));
            s.Triangle(first, first + 1, first + 2);
            // This order runs along the shared edge against the first triangle, so both halves of
            // the leaf face the same way.
            s.Triangle(first + 1, first + 3, first + 2);
        }
    }

    /// <summary>Adds a pumpkin plant, with broad leaves on a vine and usually a ribbed fruit.</summary>
    public static void Pumpkin(Surface s, Vector3 at, Dice dice)
    {
        float turn = dice.Next() * MathF.Tau, size = dice.Between(0.20f, 0.34f);
        for (var i = 0; i < 5; i++)
        {
            float a = turn + i * MathF.Tau / 5 + dice.Between(-0.2f, 0.2f), reach = dice.Between(0.30f, 0.52f), high = dice.Between(0.12f, 0.26f);
            Vector3 way = new(MathF.Sin(a), 0, MathF.Cos(a)), side = new Vector3(way.Z, 0, -way.X) * 0.19f;
            var leaf = at + way * reach + new Vector3(0, high, 0);
            var green = Palette.Mix(Palette.Hex(0x4C7E3E), Palette.Hex(0x83A94E), dice.Next());
            var first = s.Add(leaf - way * 0.20f, default, green.Shade(0.7f).Fade(0.05f));
            s.Add(leaf - side + new Vector3(0, 0.05f, 0), default, green.Fade(0.15f));
            s.Add(leaf + way * 0.20f - new Vector3(0, 0.06f, 0), default, green.Shade(1.15f).Fade(0.2f));
            s.Add(leaf + side + new Vector3(0, 0.05f, 0), default, green.Fade(0.15f));
            s.Quad(first, first + 1, first + 2, first + 3);
        }
        // A quarter of the plants stay without fruit. The size was already drawn above, so only
        // the skin colour's draw is left out.
        if (dice.Next() < 0.25f) return;
        var skin = Palette.Mix(Palette.Hex(0xE07F2E), Palette.Hex(0xF0A848), dice.Next());
        // Every second of the 12 edges is pulled in to 0.86 to form a furrow. Rounding keeps a u
        // that falls just short of a whole step from being cut down to the previous one. The
        // number of sides must be even, so that u = 0 and u = 1 agree at the seam. The colour
        // below uses the same test to darken the furrows.
        float Rib(float u, float v) => (int)MathF.Round(u * 12) % 2 == 0 ? 1 : 0.86f;
        // The first ring is slightly lower than the second, 1.12 against 1.15 of the size, which
        // leaves a hollow round the stalk.
        s.Tube(12, [new Ring(at + new Vector3(0, size * 1.12f, 0), size * 0.22f, size * 0.22f, 0),
            new Ring(at + new Vector3(0, size * 1.15f, 0), size * 0.62f, size * 0.62f, 0.2f),
            new Ring(at + new Vector3(0, size * 0.60f, 0), size, size, 0.6f), new Ring(at, size * 0.7f, size * 0.7f, 1)], Trim.White,
            (u, v) => skin.Shade(((int)MathF.Round(u * 12) % 2 == 0 ? 1.05f : 0.80f) * (1 - 0.3f * v)).Fade(0), swell: Rib);
        s.Tube(4, [new Ring(at + new Vector3(0.04f, size * 1.45f, 0), 0.02f, 0.02f, 0), new Ring(at + new Vector3(0, size * 1.05f, 0), 0.045f,
            0.045f, 1)], Trim.White, (u, v) => Palette.Hex(0x7C8A44).Fade(0));
    }

    public static Thing Signpost()
    {
        var t = new Thing("signpost");
        t.Add(Thing.Craft, 30, s =>
        {
            s.Paint = dark;
            s.Box(new(0, 1.0f, 0), new(0.14f, 2.4f, 0.14f), Trim.White);
            s.Paint = Palette.Hex(0xF0DCC0);
            foreach ((var y, var turn) in new[] { (1.9f, 0.25f), (1.5f, -0.45f) })
            {
                var mark = s.Here();
                s.Box(new(0.45f, 0, 0.1f), new(1.2f, 0.30f, 0.06f), new Patch(0, Trim.Planks.Top, 0.3f, Trim.Planks.Top + 0.03f));
                // The board is drawn beside the post's axis, from x = -0.15 to 1.05, so the
                // rotation swings it round the post. The lift to its height follows, and the two
                // angles have opposite signs so that the boards point different ways.
                s.Move(mark, Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(0, y, 0));
            }
        });
        return t.Blocks(Solid.Circle(0.2f));
    }
}

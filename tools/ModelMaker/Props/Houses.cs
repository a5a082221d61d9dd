/*
 * Builds houses and a pavilion around the origin, with the front towards positive Z, from textured
 * sheets, boxes and tubes. A building collects its parts in a Thing: solid parts go in as Craft,
 * and windows and lantern bodies as Lamp. House stacks foundation, walls and roof by heights
 * derived from its floor, and Roof, Walls, Flat and Lantern are shared with the pavilion. Parts
 * made at the origin are moved into place afterwards, from a mark taken before they were added.
 * The Paint of a surface stays in force until it is set again, so the order of the steps matters.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>Buildings with upturned roof corners, and their parts.</summary>
public static class Houses
{
    static readonly Vector4 post = Palette.Hex(0x8F3B30), beam = Palette.Hex(0x6B3A2A), stone = Palette.Hex(0xD8D2CC);

    public static Thing Cottage() => House("cottage", 7.2f, 5.4f, 2.7f, porch: true, upper: false, Trim.Tiles, Palette.Hex(0xFFFFFF));

    public static Thing Inn() => House("inn", 10.5f, 7.2f, 3.0f, porch: true, upper: true, Trim.Tiles, Palette.Hex(0xFFFFFF));

    public static Thing Barn() => House("barn", 6.0f, 4.8f, 2.3f, porch: false, upper: false, Trim.Thatch, Palette.Hex(0xFFF6E4));

    /// <summary>
    /// Heights build on each other: the floor is at 0.35 and top is where the walls end. With
    /// upper, a skirt roof and a smaller storey follow, otherwise one roof closes the house. The
    /// barn has no porch and therefore neither steps nor lanterns.
    /// </summary>
    static Thing House(string name, float wide, float deep, float wall, bool porch, bool upper, Patch cover, Vector4 tint)
    {
        var t = new Thing(name);
        float floor = 0.35f, top = floor + wall;
        t.Add(Thing.Craft, 20, s =>
        {
            s.Paint = stone;
            // The foundation reaches 1.2 below the origin, so that no gap shows where the ground
            // falls away. Walls makes only the sides, and Flat closes the top.
            Walls(s, wide + 0.7f, deep + 0.7f, -1.2f, floor, Trim.Stones, 4);
            s.Paint = Palette.Hex(0xCFC4B8);
            Flat(s, wide + 0.7f, deep + 0.7f, floor, Trim.Stones, 3);
            s.Paint = Vector4.One;
            Walls(s, wide, deep, floor, floor + wall * 0.34f, Trim.Planks, 3);
            Walls(s, wide, deep, floor + wall * 0.34f, top, Trim.Plaster, 6);
            s.Paint = post;
            // The remainder of i picks the left or right side and i < 2 the back or front, which
            // gives the four corners.
            for (var i = 0; i < 4; i++) s.Box(new((i % 2 == 0 ? -1 : 1) * wide / 2, floor + wall / 2, (i < 2 ? -1 : 1) * deep / 2),
                new(0.24f, wall, 0.24f), Trim.White);
            // The cast rounds down: the inn gets 10.5 / 2.4 = 4 bays and so three inner posts on
            // each long side, at x = -2.625, 0 and 2.625.
            var bays = (int)(wide / 2.4f);
            for (var i = 1; i < bays; i++) foreach (var z in new[] { -1, 1 }) s.Box(new(wide * ((float)i / bays - 0.5f), floor + wall / 2,
                z * deep / 2), new(0.16f, wall, 0.14f), Trim.White);
            s.Paint = beam;
            foreach (var z in new[] { -1, 1 }) s.Box(new(0, top - 0.12f, z * deep / 2), new(wide + 0.3f, 0.22f, 0.26f), Trim.White);
            foreach (var x in new[] { -1, 1 }) s.Box(new(x * wide / 2, top - 0.12f, 0), new(0.26f, 0.22f, deep + 0.3f), Trim.White);
            s.Paint = Vector4.One;
            // The door reaches 0.08 beyond the wall line and the inner posts only 0.07, so it
            // covers a post that stands at x = 0, as in the inn. Keep this order of depths when
            // changing either.
            s.Box(new(0, floor + 1.0f, deep / 2 + 0.02f), new(1.5f, 2.0f, 0.12f), new Patch(0, Trim.Door.Top, 0.25f, Trim.Door.Bottom));
        });
        t.Add(Thing.Lamp, 20, s =>
        {
            // The windows sit 0.05 in front of the wall so that the two planes do not flicker. In
            // the barn, the narrowest house, they start at 1.86 - 0.75 = 1.11 from the middle and
            // stay clear of the door, which ends at 0.75.
            float side = wide * 0.31f, size = wall * 0.46f;
            foreach (var x in new[] { -1, 1 }) Window(s, new(x * side, floor + wall * 0.58f, deep / 2 + 0.05f), 1.5f, size, 0);
            foreach (var x in new[] { -1, 1 }) Window(s, new(x * side, floor + wall * 0.58f, -deep / 2 - 0.05f), 1.5f, size, 180);
            Window(s, new(wide / 2 + 0.05f, floor + wall * 0.58f, 0), 1.5f, size, 90);
            Window(s, new(-wide / 2 - 0.05f, floor + wall * 0.58f, 0), 1.5f, size, 270);
        });

        if (upper)
        {
            // For the inn, top is 3.35, low 4.35 and high 6.55, and the upper roof adds 2.0 to
            // that.
            float w2 = wide * 0.72f, d2 = deep * 0.66f, low = top + 1.0f, high = low + 2.2f;
            // The inner edge lies 0.05 inside the upper walls and 1.15 above top. The upper walls
            // start at top + 0.6, below that edge, so the joint stays closed.
            Roof(t, top, wide / 2 + 1.0f, deep / 2 + 1.0f, w2 / 2 - 0.05f, d2 / 2 - 0.05f, 1.15f, 0.45f, cover, tint);
            t.Add(Thing.Craft, 20, s =>
            {
                Walls(s, w2, d2, top + 0.6f, high, Trim.Plaster, 6);
                s.Paint = post;
                for (var i = 0; i < 4; i++) s.Box(new((i % 2 == 0 ? -1 : 1) * w2 / 2, (low + high) / 2, (i < 2 ? -1 : 1) * d2 / 2),
                    new(0.22f, high - low + 0.3f, 0.22f), Trim.White);
            });
            t.Add(Thing.Lamp, 20, s =>
            {
                foreach (var x in new[] { -1, 0, 1 }) Window(s, new(x * w2 * 0.3f, low + 1.05f, d2 / 2 + 0.04f), 1.7f, 1.25f, 0);
                foreach (var x in new[] { -1, 1 }) Window(s, new(x * w2 * 0.25f, low + 1.05f, -d2 / 2 - 0.04f), 1.7f, 1.25f, 180);
                Window(s, new(w2 / 2 + 0.04f, low + 1.05f, 0), 1.6f, 1.25f, 90);
                Window(s, new(-w2 / 2 - 0.04f, low + 1.05f, 0), 1.6f, 1.25f, 270);
            });
            Roof(t, high, w2 / 2 + 1.0f, d2 / 2 + 1.0f, w2 * 0.30f, 0, 2.0f, 0.5f, cover, tint);
        }
        else
        {
            Roof(t, top, wide / 2 + 0.9f, deep / 2 + 0.95f, wide * 0.30f, 0, deep * 0.42f, 0.42f, cover, tint);
        }
        // The blocked area is 0.05 larger than the foundation on each side. The steps lie outside
        // it, apart from a narrow strip at the back of the upper one.
        t.Blocks(Solid.Box(wide + 0.8f, deep + 0.8f));
        if (porch)
        {
            t.Add(Thing.Craft, 20, s =>
            {
                // Two steps in the same stone as the foundation. Each uses one row of the texture strip.
                s.Paint = Palette.Hex(0xD6CCC0);
                for (var i = 0; i < 2; i++)
                {
                    var row = Trim.Stones with { Bottom = Trim.Stones.Top + (Trim.Stones.Bottom - Trim.Stones.Top) / 4 };
                    // Each step is built around the origin, and the mark makes Move shift this
                    // step alone. The tops lie at 0.11 and 0.23, so the climb to the floor at 0.35
                    // is nearly even.
                    var mark = s.Here();
                    Walls(s, 2.0f, 0.5f, -0.7f, 0.11f + i * 0.12f, row, 4);
                    Flat(s, 2.0f, 0.5f, 0.11f + i * 0.12f, row, 2);
                    s.Move(mark, Matrix4x4.CreateTranslation(0, 0, deep / 2 + 0.85f - i * 0.28f));
                }
            });
            Lantern(t, new(-1.25f, top - 0.55f, deep / 2 + 0.55f), 0.9f);
            Lantern(t, new(1.25f, top - 0.55f, deep / 2 + 0.55f), 0.9f);
        }
        return t;
    }

    /// <summary>
    /// Adds a hipped roof that is steep at the ridge, flatter towards the eaves, and has raised corners. With an inner width and depth, it becomes a
    /// skirt roof around an upper storey.
    /// </summary>
    public static void Roof(Thing t, float eaves, float halfWide, float halfDeep, float innerWide, float innerDeep, float rise, float lift,
        Patch cover, Vector4 tint)
    {
        // v runs from 0 at the ridge to 1 at the eaves, and edge from -1 to 1 between the corners.
        // Halfway out, 0.5 to the power of 1.45 leaves 37 % of the rise, hence the steep top. The
        // fourth power keeps the lift near the corners: at edge 0.5 it is only a sixteenth.
        Vector3 At(float x, float z, float edge, float v) => new(x, eaves + rise * MathF.Pow(1 - v,
            1.45f) + lift * MathF.Pow(MathF.Abs(edge), 4) * v * v, z);
        Vector3 Front(float u, float v) => At(u * float.Lerp(innerWide, halfWide, v), float.Lerp(innerDeep, halfDeep, v), u, v);
        // Front and Flank give the same point for u = 1 at any v, so the slopes meet along the
        // corner without a gap. A change to one must be made in the other.
        Vector3 Flank(float u, float v) => At(float.Lerp(innerWide, halfWide, v), u * float.Lerp(innerDeep, halfDeep, v), u, v);
        var rows = MathF.Max(1, MathF.Round(halfDeep / 3.4f));

        t.Add(Thing.Craft, 40, s =>
        {
            s.Paint = tint;
            var mark = s.Here();
            // The texture repeats in steps of one half: a roof 9 m wide gets 2 repeats, and one
            // 7.3 m deep gets 1.5.
            s.Sheet(8, 4, (u, v) => Front(u * 2 - 1, v), cover with { Right = MathF.Round(halfWide * 2 / 4.5f * 2) / 2 });
            // The pattern "is var p" always matches and only names the point so that it can be
            // mirrored. Because mirroring would turn the faces inwards, u runs the other way here.
            s.Sheet(8, 4, (u, v) => Front(1 - u * 2, v) is var p ? p with { Z = -p.Z } : p,
                cover with { Right = MathF.Round(halfWide * 2 / 4.5f * 2) / 2 });
            s.Sheet(6, 4, (u, v) => Flank(1 - u * 2, v), cover with { Right = MathF.Round(halfDeep * 2 / 4.5f * 2) / 2 });
            s.Sheet(6, 4, (u, v) => Flank(u * 2 - 1, v) is var p ? p with { X = -p.X } : p,
                cover with { Right = MathF.Round(halfDeep * 2 / 4.5f * 2) / 2 });
            // The underside with dark boards, and a rim that gives the roof its thickness.
            int vertices = s.Vertices.Count, triangles = s.Triangles.Count, shift = vertices - mark.Vertex;
            // The counts were taken before this loop because it adds to the same list. With a mark
            // at 100 and 300 vertices, shift is 200, and the copy of vertex 100 is vertex 300.
            for (var i = mark.Vertex; i < vertices; i++)
                s.Add(s.Vertices[i].Position - new Vector3(0, 0.16f, 0), Trim.White.At(0.5f, 0.5f), Palette.Hex(0x5A3A2C));
            // Swapping the last two corners turns the copied triangles over, so that they face
            // down.
            for (var i = mark.Triangle; i < triangles; i += 3) s.Triangle(s.Triangles[i] + shift, s.Triangles[i + 2] + shift,
                s.Triangles[i + 1] + shift);
        });
        t.Add(Thing.Craft, 20, s =>
        {
            s.Paint = Palette.Hex(0x8A4A36);
            var white = Trim.White;
            Vector3 down = new(0, 0.16f, 0);
            // These strips go from the eaves down by 0.16, the same distance as the underside, and
            // close the gap between the two layers. Change both values together.
            s.Sheet(8, 1, (u, v) => Front(u * 2 - 1, 1) - down * v, white);
            s.Sheet(8, 1, (u, v) => Front(1 - u * 2, 1) is var p ? p with { Z = -p.Z } - down * v : p, white);
            s.Sheet(6, 1, (u, v) => Flank(1 - u * 2, 1) - down * v, white);
            s.Sheet(6, 1, (u, v) => Flank(u * 2 - 1, 1) is var p ? p with { X = -p.X } - down * v : p, white);
        });
        t.Add(Thing.Craft, 50, s =>
        {
            // Ridge tiles that end in a small upward hook.
            var ridge = cover == Trim.Thatch ? Palette.Hex(0xB98E4C) : Palette.Hex(0x7E9AA8);
            var white = Trim.White;
            s.Paint = ridge;
            foreach (var x in new[] { -1, 1 })
                foreach (var z in new[] { -1, 1 })
                {
                    var path = new List<(Vector3, float, float, float)>();
                    for (var i = 0; i <= 5; i++)
                    {
                        // The first five points follow the corner of the roof at the same four
                        // steps as the sheets. The sixth goes beyond the eaves, outwards and up,
                        // and is thinner, which makes the hook.
                        var p = i < 5 ? Front(1, i / 4f) : Front(1, 1) + new Vector3(0.16f, 0.26f, 0.16f);
                        path.Add((new Vector3(p.X * x, p.Y + 0.04f, p.Z * z), i < 5 ? 0.11f : 0.04f, i < 5 ? 0.11f : 0.04f, 0.5f));
                    }
                    s.Pipe(4, path, new Vector3(0, 1, 0.01f), white, closeEnd: true);
                }
            // Only a roof with an inner depth of zero ends in a ridge line. A skirt roof has the
            // upper storey there, and the pavilion a point, so both stop here.
            if (innerDeep > 0) return;
            var y = eaves + rise + 0.06f;
            s.Pipe(5, [(new(-innerWide - 0.35f, y + 0.28f, 0), 0.06f, 0.08f, 0), (new(-innerWide - 0.05f, y + 0.05f, 0), 0.14f, 0.16f, 0),
                (new(innerWide + 0.05f, y + 0.05f, 0), 0.14f, 0.16f, 0), (new(innerWide + 0.35f, y + 0.28f, 0), 0.06f, 0.08f, 1)],
                Vector3.UnitY, white, closeStart: true, closeEnd: true);
        });
    }

    /// <summary>Makes an open pavilion with four red posts.</summary>
    public static Thing Pavilion()
    {
        var t = new Thing("pavilion");
        t.Add(Thing.Craft, 20, s =>
        {
            s.Paint = stone;
            Walls(s, 5.6f, 5.6f, -1.5f, 0.3f, Trim.Stones, 4);
            Flat(s, 5.6f, 5.6f, 0.3f, Trim.Stones, 2);
            foreach (var x in new[] { -1, 1 })
                foreach (var z in new[] { -1, 1 })
                {
                    s.Paint = Palette.Hex(0xA8402F);
                    s.Tube(8, [new Ring(new(x * 2.1f, 3.3f, z * 2.1f), 0.15f, 0.15f, 0), new Ring(new(x * 2.1f, 0.3f, z * 2.1f), 0.17f,
                        0.17f, 1)], Trim.White);
                    s.Paint = stone;
                    s.Tube(8, [new Ring(new(x * 2.1f, 0.48f, z * 2.1f), 0.20f, 0.20f, 0), new Ring(new(x * 2.1f, 0.28f, z * 2.1f), 0.27f,
                        0.27f, 1)], Trim.White, closeTop: true);
                }
            s.Paint = beam;
            foreach (var k in new[] { -1, 1 })
            {
                s.Box(new(0, 3.15f, k * 2.1f), new(4.6f, 0.24f, 0.18f), Trim.White);
                s.Box(new(k * 2.1f, 3.15f, 0), new(0.18f, 0.24f, 4.6f), Trim.White);
                s.Box(new(k * 2.1f, 0.85f, 0), new(0.10f, 0.10f, 4.1f), Trim.White);
                s.Box(new(0, 0.85f, k < 0 ? -2.1f : 99f), new(4.1f, 0.10f, 0.10f), Trim.White);
            }
        });
        // The inner size is tiny but above zero, which gives a pointed roof without a ridge. Its
        // tip is at 3.3 + 2.1 = 5.4, where the golden ornament below, which starts at 5.35, covers
        // the small opening.
        Roof(t, 3.3f, 3.2f, 3.2f, 0.02f, 0.0201f, 2.1f, 0.6f, Trim.Tiles, Vector4.One);
        t.Add(Thing.Craft, 50, s =>
        {
            s.Paint = Palette.Gold;
            s.Tube(7, [new Ring(new(0, 6.1f, 0), 0.01f, 0.01f, 0), new Ring(new(0, 5.85f, 0), 0.10f, 0.10f, 0.3f),
                new Ring(new(0, 5.65f, 0), 0.16f, 0.16f, 0.6f), new Ring(new(0, 5.35f, 0), 0.10f, 0.10f, 1)], Trim.White);
        });
        Lantern(t, new(0, 2.55f, 0), 1.3f);
        // Four circles block the posts and three boxes the railings at the back and sides. The
        // front has no box, so players can enter there between the posts.
        t.Blocks(Solid.Circle(0.3f, -2.1f, -2.1f), Solid.Circle(0.3f, 2.1f, -2.1f), Solid.Circle(0.3f, -2.1f, 2.1f),
            Solid.Circle(0.3f, 2.1f, 2.1f), Solid.Box(4.2f, 0.2f, 0, -2.1f), Solid.Box(0.2f, 4.2f, -2.1f, 0),
            Solid.Box(0.2f, 4.2f, 2.1f, 0));
        // The floor height applies up to 2.8 from the centre on both axes, which is half of the
        // 5.6 wide base. Outside it, null means that there is no deck.
        t.Deck = p => MathF.Max(MathF.Abs(p.X), MathF.Abs(p.Y)) < 2.8f ? 0.3f : null;
        return t;
    }

    /// <summary>Adds a round paper lantern that hangs from the given point.</summary>
    public static void Lantern(Thing t, Vector3 top, float size)
    {
        t.Add(Thing.Lamp, 60, s =>
        {
            // The paper body has open ends, which the golden caps below overlap. The colour is
            // brightest at v = 0.5 and darkens evenly towards both ends.
            s.Tube(8, [new Ring(top - new Vector3(0, 0.10f, 0) * size, 0.10f * size, 0.10f * size, 0),
                new Ring(top - new Vector3(0, 0.20f, 0) * size, 0.19f * size, 0.19f * size, 0.3f),
                new Ring(top - new Vector3(0, 0.34f, 0) * size, 0.19f * size, 0.19f * size, 0.7f),
                new Ring(top - new Vector3(0, 0.44f, 0) * size, 0.10f * size, 0.10f * size, 1)],
                Trim.White, (u, v) => Palette.Mix(Palette.Hex(0xFF7A4A), Palette.Hex(0xFFC070), 1 - MathF.Abs(v - 0.5f) * 2));
        });
        t.Add(Thing.Craft, 40, s =>
        {
            s.Paint = Palette.Gold;
            s.Tube(6, [new Ring(top - new Vector3(0, 0.07f, 0) * size, 0.11f * size, 0.11f * size, 0),
                new Ring(top - new Vector3(0, 0.115f, 0) * size, 0.11f * size, 0.11f * size, 1)], Trim.White, closeTop: true);
            s.Tube(6, [new Ring(top - new Vector3(0, 0.43f, 0) * size, 0.10f * size, 0.10f * size, 0),
                new Ring(top - new Vector3(0, 0.47f, 0) * size, 0.10f * size, 0.10f * size, 1)], Trim.White, closeBottom: true);
            s.Paint = Palette.Red;
            s.Tube(4, [new Ring(top - new Vector3(0, 0.47f, 0) * size, 0.012f * size, 0.012f * size, 0),
                new Ring(top - new Vector3(0, 0.66f, 0) * size, 0.03f * size, 0.03f * size, 1)], Trim.White);
            s.Tube(3, [new Ring(top, 0.008f, 0.008f, 0), new Ring(top - new Vector3(0, 0.08f, 0) * size, 0.008f, 0.008f, 1)], Trim.White);
        });
    }

    /// <summary>Adds four walls around the origin.</summary>
    /// <param name="repeat">The length after which the texture repeats, in metres.</param>
    public static void Walls(Surface s, float wide, float deep, float low, float high, Patch strip, float repeat)
    {
        float x = wide / 2, z = deep / 2;
        // The corners run from front left to front right and on around the house, so each sheet
        // goes from left to right as seen from outside. The reverse order would turn the walls
        // inwards.
        Vector3[] corners = [new(-x, 0, z), new(x, 0, z), new(x, 0, -z), new(-x, 0, -z)];
        for (var i = 0; i < 4; i++)
        {
            Vector3 a = corners[i], b = corners[(i + 1) % 4];
            // The texture repeats along the wall only, while its height is stretched to fit. A
            // wall of 7.9 m with a repeat of 4 shows it 1.975 times.
            s.Sheet(1, 1, (u, v) => Vector3.Lerp(a, b, u) + new Vector3(0, float.Lerp(high, low, v), 0),
                strip with { Right = strip.Left + Vector3.Distance(a, b) / repeat });
        }
    }

    /// <summary>
    /// The texture repeats along the width only, and the depth covers the strip once.
    /// </summary>
    public static void Flat(Surface s, float wide, float deep, float y, Patch strip, float repeat) =>
        s.Sheet(1, 1, (u, v) => new Vector3((u - 0.5f) * wide, y, (v - 0.5f) * deep),
            strip with { Right = strip.Left + wide / repeat / 4 });

    static void Window(Surface s, Vector3 centre, float wide, float high, float yaw)
    {
        var mark = s.Here();
        s.Sheet(1, 1, (u, v) => new Vector3((u - 0.5f) * wide, (0.5f - v) * high, 0),
            new Patch(0, Trim.Windows.Top, 0.25f, Trim.Windows.Bottom));
        // The window is made facing positive Z, so it must turn before it moves; otherwise it
        // would swing around the middle of the house. A yaw of 90 makes it face positive X.
        s.Move(mark, Matrix4x4.CreateRotationY(yaw * MathF.PI / 180) * Matrix4x4.CreateTranslation(centre));
    }
}

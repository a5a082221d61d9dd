/*
 * Builds one outdoor scene from height formulas and hand-placed objects. Shape and Colour describe
 * the ground as functions of x and z, and the static land passes them to Land, which samples Shape
 * into a grid on the first height query. Make wraps that land in a Place, adds stairs, lanterns,
 * ruins, sounds and emitters, then has Plant scatter rocks and vegetation. Terrain and placement
 * share the same constants, pools and path, so changing one of these moves both together. Land
 * calls Shape and Colour from parallel loops, so they must not change shared state.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>
/// The Moonlit Hollow, three terraces between cliffs at night. There are moss and pale trees on the lowest, still pools on the middle one, and the
/// burnt ring of the old order at the top.
/// </summary>
public static class Hollow
{
    /// <summary>
    /// The terraces lie at heights 4, 6.52 and 9.04. Stairs is the horizontal length of a flight,
    /// which ends at the terrace edge.
    /// </summary>
    const float Axis = 80, Ground = 4, Rise = 2.52f, Stairs = 8.68f, StairsWide = 2.6f;
    const float FirstEdge = 56, SecondEdge = 98, End = 136;

    /// <summary>
    /// Points on the ground are stored as Vector2, so their Y is the z coordinate of the world.
    /// </summary>
    static readonly Vector2 ring = new(Axis, 118);

    /// <summary>The pools on both sides of the path.</summary>
    static readonly (Vector2 At, float Radius)[] pools = [(new(69, 77), 6.2f), (new(92, 83), 5.6f), (new(68.5f, 89), 3.4f)];

    static readonly float pondLevel = Ground + Rise - 0.35f;

    /// <summary>The worn path that leads up to the ring.</summary>
    static readonly Vector2[] way = [new(Axis, 0), new(Axis, 20), new(78, 32), new(Axis, FirstEdge - Stairs), new(Axis, FirstEdge + 2), new(81.5f, 78), new(Axis, SecondEdge - Stairs), new(Axis, 108)];

    /// <summary>
    /// Half the width of the valley at z. It narrows by up to 3.5 m within 9 m of a terrace edge
    /// and widens by 2.5 m towards the ring.
    /// </summary>
    static float Wide(float z) => 17 + 2.2f * Noise.At(z / 13, 4, 9) + 2.5f * Land.Smooth(105, 118, z) - 3.5f * Land.Smooth(9, 0, MathF.Min(MathF.Abs(z - FirstEdge), MathF.Abs(z - SecondEdge)));

    /// <summary>
    /// Signed distance to the nearest shore, negative inside a pool. The noise makes the round
    /// outlines irregular.
    /// </summary>
    static float FromWater(Vector2 p) => pools.Min(pool => Vector2.Distance(p, pool.At) - pool.Radius + 0.9f * Noise.At(p.X / 2.4f, p.Y / 2.4f, 15));

    /// <summary>Returns the height of the step between two terraces: a low wall with stairs in the middle.</summary>
    static float Step(float x, float z, float edge)
    {
        // The wall climbs over the last 1.1 m before the edge. Noise bends its line, but fades out
        // towards the stairs so that both end at the same z there.
        var wall = Land.Smooth(-1.1f, 0, z - edge - 0.9f * Noise.At(x / 5, edge, 31) * Land.Smooth(StairsWide, 7, MathF.Abs(x - Axis)));
        // A straight ramp under the stair meshes: for the edge at 56 it starts at z = 47.32 and is
        // half way up at 51.66.
        var stairs = Math.Clamp((z - edge + Stairs) / Stairs, 0, 1);
        // The ramp applies up to 2.6 m from the axis and the wall from 3.4 m, with a blend between
        // them.
        return Rise * float.Lerp(stairs, wall, Land.Smooth(StairsWide, StairsWide + 0.8f, MathF.Abs(x - Axis)));
    }

    /// <summary>
    /// Must not call land.Height, because the height grid is still being filled from this method.
    /// </summary>
    static float Shape(float x, float z)
    {
        var p = new Vector2(x, z);
        // Removes the bumps along the middle strip, so that the ground does not poke through the
        // steps.
        var onStairs = Land.Smooth(4.5f, 3, MathF.Abs(x - Axis));
        float h = Ground + Step(x, z, FirstEdge) + Step(x, z, SecondEdge) + 0.28f * Noise.Cloud(x / 11, z / 11, 2, 3) * (1 - onStairs);
        // Levels the ground to 9.04 within 12.5 m of the ring's centre, the height at which the
        // columns are placed.
        h = float.Lerp(Ground + 2 * Rise, h, Land.Smooth(12.5f, 15, Vector2.Distance(p, ring)));
        // Sinks the pool bed to 1.2 m below the water. On level ground at 6.52 the blend crosses
        // the water level of 6.17 where FromWater is about 0, so 0 marks the shoreline.
        h = float.Lerp(h, pondLevel - 1.2f, Land.Smooth(0.8f, -1.8f, FromWater(p)));
        // Cliffs with ledges on both sides and behind the ring.
        var out_ = Math.Max(MathF.Abs(x - Axis) - Wide(z), z - End) + 2.5f * Noise.Cloud(x / 9, z / 9, 3, 7);
        // The cliffs reach their full height 22 m beyond the valley's edge. Inside the valley
        // climb is 0 and the terraces stay unchanged.
        float climb = Land.Smooth(0, 22, out_) * (24 + 8 * Noise.Cloud(x / 26, z / 26, 2, 11)), ledge = climb / 5.5f, step = MathF.Floor(ledge);
        // Forms ledges 5.5 m apart, mixed with 30% of the smooth slope. A climb of 12.1 is ledge
        // 2.2, which snaps to 11 and gives 11.33 after the mix.
        return h + float.Lerp(climb, (step + Land.Smooth(0.35f, 0.75f, ledge - step)) * 5.5f, 0.7f);
    }

    /// <summary>
    /// Paints in layers, so later ones cover earlier ones: grass, rock, shore, path, soot. The bare
    /// layers use Fade(0) because alpha tells where grass grows.
    /// </summary>
    static Vector4 Colour(Land land, float x, float z)
    {
        var p = new Vector2(x, z);
        float h = land.Height(x, z), wild = Noise.Cloud(x / 7, z / 7, 3, 21), fine = Noise.At(x * 0.9f, z * 0.9f, 23);
        var moss = Palette.Mix(Palette.Hex(0x4E7D5C), Palette.Hex(0x7FA668), 0.5f + 0.8f * wild);
        var reeds = Palette.Mix(Palette.Hex(0x4B7A78), Palette.Hex(0x7D9F86), 0.5f + 0.8f * wild);
        var ash = Palette.Mix(Palette.Hex(0x7B5A50), Palette.Hex(0xA07A58), 0.5f + 0.8f * wild);
        var grass = Palette.Mix(Palette.Mix(moss, reeds, Land.Smooth(FirstEdge - 2, FirstEdge + 3, z + 3 * fine)), ash, Land.Smooth(SecondEdge - 2, SecondEdge + 6, z + 4 * fine));
        // Rise per metre, where 1 is 45 degrees. Rock starts to replace grass at about 0.65.
        var slope = new Vector2(land.Height(x + 0.7f, z) - h, land.Height(x, z + 0.7f) - h).Length() / 0.7f;
        var rock = Palette.Mix(Palette.Hex(0x77768E), Palette.Hex(0xA09AA6), 0.5f + 0.35f * MathF.Sin(h * 1.9f + wild * 2) + 0.2f * fine).Fade(0);
        var colour = Palette.Mix(grass, rock, Land.Smooth(0.65f, 1.05f, slope + 0.2f * fine));
        colour = Palette.Mix(colour, Palette.Hex(0x8D95A0).Fade(0), Land.Smooth(1.7f, 0.6f, FromWater(p) + 0.4f * fine));
        colour = Palette.Mix(colour, Palette.Mix(Palette.Hex(0xA9A08E), Palette.Hex(0x8A8478), fine * 0.5f + 0.5f).Fade(0), Land.Smooth(1.9f, 1.4f, Worn(p)));
        // Soot between the slabs.
        return Palette.Mix(Palette.Hex(0x4A3C3E).Fade(0), colour, Land.Smooth(11, 13, Vector2.Distance(p, ring) + fine));
    }

    /// <summary>
    /// Distance from the path with a wavering border. Colour and Open share it, so the painted path
    /// matches the open ground.
    /// </summary>
    static float Worn(Vector2 p) => Land.FromLine(p, way) + 0.5f * Noise.At(p.X * 0.9f, p.Y * 0.9f, 27) + 0.5f * Noise.Cloud(p.X / 7, p.Y / 7, 2, 25);

    /// <summary>
    /// Water reaches 3 m past the shore because the water mesh skips cells with a corner that has
    /// no level. Without this margin, cells crossing the shoreline would be missing.
    /// </summary>
    static readonly Land land = new()
    {
        Shape = Shape, Colour = Colour, Water = (x, z) => FromWater(new(x, z)) < 3 ? pondLevel : null,
    };

    public static Place Make()
    {
        var place = new Place("moonlit_hollow", "MoonlitHollow", land, new Air
        {
            SunHeight = 48, SunFrom = 205, Sun = 0xC4D2FF, SunStrength = 0.78f, Sky = 0x6672A8, Ground = 0x464866, Fog = 0x4A5F92, FogStart = 24, FogEnd = 150,
            Zenith = 0x14204A, Middle = 0x33488A, Horizon = 0x7C8CC4, Cloud = 0xA9B6E6, Shallow = 0x4FA7B0, Deep = 0x1C3C6A,
        }, 13)
        {
            // The last part of Open covers both stairs with some margin: for the edge at 56, z
            // from 45.5 to 58.5.
            Entry = new Vector2(80, 18),
            Open = p => Worn(p) < 1.7f || Vector2.Distance(p, ring) < 13 || MathF.Abs(p.X - Axis) < 3.4f && (MathF.Abs(p.Y - FirstEdge + 4) < 6.5f || MathF.Abs(p.Y - SecondEdge + 4) < 6.5f),
        };

        Thing steps = Ruins.Steps(), lantern = Ruins.StoneLantern(), banner = Ruins.Banner();
        foreach (var (edge, floor) in new[] { (FirstEdge, Ground), (SecondEdge, Ground + Rise) })
        {
            // Two meshes make up one flight, the second half a flight further and 1.26 higher.
            // They are sunk by 0.08 into the ramp.
            for (var i = 0; i < 2; i++) place.Put(steps, Axis, edge - Stairs + i * Stairs / 2, y: floor + i * Rise / 2 - 0.08f);
            foreach (var side in new[] { -1, 1 })
            {
                place.Put(lantern, Axis + side * 3.6f, edge - Stairs - 0.6f, side * 90, 1.25f);
                place.Put(lantern, Axis + side * 3.8f, edge + 1.2f, side * 90, 1.25f);
            }
        }
        foreach (var (x, z) in new[] { (76.6f, 24f), (82.6f, 38f), (85f, 70f), (77.6f, 84f) }) place.Put(lantern, x, z, x * 31);

        place.Put(Paving.Worn("ring_floor", land, ring, 12.2f, 1.7f), ring.X, ring.Y);
        Thing column = Ruins.Column("column", 5.6f, false), broken = Ruins.Column("column_broken", 3.4f, true), stump = Ruins.Column("column_stump", 1.3f, true);
        for (var i = 0; i < 12; i++)
        {
            // Angles start at north and advance by 30 degrees from 15, so 5 and 6 lie at 165 and
            // 195, on either side of south.
            var a = (i + 0.5f) * MathF.Tau / 12;
            // Leave a gap in the south, because the camera looks through it.
            if (i is 5 or 6) continue;
            // Stumps flank the gap at 3, 4, 7 and 8. Of the rest, 0 and 9 are broken and 1, 2, 10
            // and 11 are whole.
            place.Put(i is 3 or 4 or 7 or 8 ? stump : i % 3 == 0 ? broken : column, ring.X + MathF.Sin(a) * 13.2f, ring.Y + MathF.Cos(a) * 13.2f, i * 31, y: Ground + 2 * Rise);
        }
        foreach (var side in new[] { -1, 1 }) place.Put(banner, Axis + side * 5, ring.Y + 14.5f, side < 0 ? 0 : 180, 1.2f);
        place.Put(Ruins.Wall("wall_long", 3, 7, 3.2f), 67.5f, 46, 78);
        place.Put(Ruins.Fallen(), 91, 44, 40);
        place.Put(Ruins.Wall("wall_short", 5, 4.5f, 2.2f), 92.5f, 67, 130);

        // Comes after the ruins, because Plant asks place.IsBuilt before it sets boulders.
        Plant(place);
        place.TallEnemies = [(ring, 18, 20), (new(Axis, 32), 17, 26), (new(Axis, 76), 12, 26)];
        place.AmbientSounds.AddRange([new("wind", new(Axis, 20, ring.Y), 70, 0.7f, 75, 5), new("shore", new(Axis, pondLevel, 80), 40, 0.5f), new("cuckoo", new(70, 9, 34), 50, 0.4f, 30, 14)]);
        // Heights derive from the terrace and water levels, so the particles follow when Ground or
        // Rise changes.
        place.Emitters.AddRange(
        [
            new("fireflies", "glow") { Rate = 16, Life = 6, Speed = 0.14f, Size = 0.08f, Shape = "Box", Box = new(15, 1, 19), At = new(Axis, Ground + 1.2f, 34),
                Colours = ["A8FFC000", "C8FFD0FF", "A8FFC040", "C8FFD0FF", "90F0B000"] },
            new("mist", "smoke") { Rate = 5, Life = 9, Speed = 0.15f, Size = 4.5f, Shape = "Box", Box = new(14, 0.2f, 16), At = new(Axis, pondLevel + 0.4f, 80),
                Colours = ["A8C8F000", "A8C8F01C", "A8C8F000"], Grows = (0.8f, 1.4f) },
            new("moths", "glow") { Rate = 9, Life = 5, Speed = 0.2f, Size = 0.07f, Shape = "Box", Box = new(14, 1.2f, 17), At = new(Axis, pondLevel + 1.3f, 80),
                Colours = ["90D8FF00", "C0ECFFFF", "90D8FF00"] },
            new("embers", "glow") { Rate = 26, Life = 5, Speed = 0.5f, Size = 0.06f, Gravity = -0.12f, Drag = 0.2f, Shape = "Box", Box = new(15, 0.4f, 15), At = new(ring.X, Ground + 2 * Rise + 0.4f, ring.Y),
                Colours = ["FFB06000", "FFB060FF", "FF7040C0", "E0402000"] },
        ]);
        return place;
    }

    static void Plant(Place place)
    {
        var land = place.Land;
        Thing pale = Plants.Tree("tree_pale", 3, 5.2f, 2.3f, Palette.Hex(0x5E79A8), Palette.Hex(0xC7D8F2), 7), violet = Plants.Tree("tree_violet", 15, 4.0f, 1.9f, Palette.Hex(0x6E5A9C), Palette.Hex(0xCDB4EC), 7, fine: true),
            pine = Plants.Pine("pine", 4, 8.5f, 2.2f), red = Plants.Tree("maple_ember", 12, 4.6f, 2.0f, Palette.Hex(0x7E2D34), Palette.Hex(0xE2694A), 6);
        // The valley outline from Shape without its noise: negative on the valley floor, positive
        // on the cliffs.
        float Side(Vector2 p) => Math.Max(MathF.Abs(p.X - Axis) - Wide(p.Y), p.Y - End);
        // Keep trees away from the places where players fight, because trees there would hide characters from the camera.
        bool Dry(Vector2 p) => FromWater(p) > 1.2f;
        // One call for each terrace, as the mix of trees differs. The slope limit keeps trees on
        // the flatter ledges of the cliffs.
        place.Scatter(2600, 4, p => Side(p) > 0.5f && p.Y < FirstEdge + 2 && land.Slope(p.X, p.Y) < 1.3f ? 0.9f : 0, 0.85f, 1.35f, pale, pine, violet, pine);
        place.Scatter(2000, 4.2f, p => Side(p) > 0.5f && p.Y is > FirstEdge and < SecondEdge + 2 && land.Slope(p.X, p.Y) < 1.3f ? 0.8f : 0, 0.85f, 1.3f, pale, pine, pine);
        place.Scatter(2400, 4.4f, p => Side(p) > 0.5f && p.Y > SecondEdge && land.Slope(p.X, p.Y) < 1.3f ? 0.8f : 0, 0.85f, 1.3f, red, pine, red);
        place.Scatter(420, 4.5f, p => Side(p) > -2.5f && !place.IsBuilt(p, 1.5f) && Dry(p) ? 0.4f : 0, 0.7f, 1.9f,
            Plants.Rock("boulder", 3, new(1.7f, 1.2f, 1.5f), 0.5f, Palette.Hex(0x9A97A8)), Plants.Rock("rock", 8, new(0.8f, 0.6f, 0.75f), 0.6f, Palette.Hex(0x9A97A8)));
        // A narrow band on both sides of the shoreline at 0.
        place.Scatter(420, 1.1f, p => FromWater(p) is > -0.4f and < 0.7f ? 0.7f : 0, 0.7f, 1.1f, Plants.Reeds());
        place.Scatter(500, 2.4f, p => FromWater(p) < -1.6f ? 0.5f : 0, 0.7f, 1.1f, Plants.Lilies());
        // From -1.8 inwards the bed has its full depth.
        place.Scatter(500, 2.6f, p => FromWater(p) < -1.8f ? 0.7f : 0, 1, 1.4f, Lakeside.FloatingLantern());
        // Lifts floating things from the pool bed to just above the water. It must follow their
        // scattering, and it finds them by name, so a renamed thing would stay where it was.
        for (var i = 0; i < place.All.Count; i++)
            if (place.All[i].Thing.Name is "lilies" or "floating_lantern") place.All[i] = place.All[i] with { At = place.All[i].At with { Y = pondLevel + 0.02f } };

        Vector4 low = Palette.Hex(0x3F6E5A), tip = Palette.Hex(0x9CC796), burnt = Palette.Hex(0x6B4A40), dry = Palette.Hex(0xC98F5E);
        Thing grass = Plants.Grass("grass", 1, low, tip, 0.36f), high = Plants.Grass("grass_tall", 2, low, tip, 0.52f), bells = Plants.Grass("flowers_moon", 3, low, tip, 0.34f, Palette.Hex(0xC8DCFF)),
            violetBells = Plants.Grass("flowers_violet", 4, low, tip, 0.32f, Palette.Hex(0xC79BF0)), fern = Plants.Fern("fern", 8, Palette.Hex(0x38685A), Palette.Hex(0x8CC09A)),
            pebbles = Plants.Pebbles("pebbles", 6, Palette.Hex(0x9C9AAA)), scorched = Plants.Grass("grass_burnt", 5, burnt, dry, 0.34f),
            leaves = Plants.Litter("fallen_leaves", 7, 26, 0.075f, Palette.Maple, Palette.MapleDeep, Palette.Hex(0xE9B94E), Palette.Hex(0xC9583A));
        // Grass may climb up to 6 m onto the cliffs, but keeps off the shore and off slopes
        // steeper than about 35 degrees.
        bool Lawn(Vector2 p) => Side(p) < 6 && FromWater(p) > 0.9f && land.Slope(p.X, p.Y) < 0.7f;
        place.Scatter(60000, 0.9f, p => Lawn(p) && p.Y < SecondEdge ? 0.5f + Noise.Cloud(p.X / 5, p.Y / 5, 2, 81) : 0, 0.8f, 1.35f, grass, high, fern, grass, pebbles, grass);
        // The weight is above 0 only where the noise exceeds about 0.23, so flowers grow in
        // patches.
        place.Scatter(40000, 0.85f, p => Lawn(p) && p.Y < SecondEdge ? 2.2f * Noise.Cloud(p.X / 4.5f, p.Y / 4.5f, 2, 83) - 0.5f : 0, 0.8f, 1.2f, bells, violetBells);
        place.Scatter(40000, 1.0f, p => Lawn(p) && p.Y > SecondEdge ? 0.6f : 0, 0.8f, 1.3f, scorched, leaves, pebbles, scorched);
    }
}

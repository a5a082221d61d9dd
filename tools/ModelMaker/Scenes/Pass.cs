/*
 * Builds one outdoor scene from formulas. Curves along z give the middle of the valley, its floor,
 * the stream and the road, and most other positions derive from them, so changing a curve moves
 * terrain, colours and objects together. Shape and Colour supply a shared Land with heights and
 * ground colours. The longer Make puts fixed objects on that land, lets Plant scatter vegetation
 * around them, then adds sounds and particles; the parameterless Make adds the climate, camera
 * areas and beacon. Static fields are initialised in textual order, so one that reads another, as
 * paths reads road, must stay below it.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>The mountain pass above the lake: autumn woods between cliffs, a stream, the ruins of the old order, and the mountain gate.</summary>
public static class Pass
{
    const float PoolAt = 100, GreatLantern = 1.7f;

    static float Middle(float z) => 80 + 12 * MathF.Sin(z / 24);
    /// <summary>
    /// Rises from 5 metres in the south to 14 in the north. Water levels, the courtyard and the
    /// bridge are set relative to this, without the noise that Shape adds.
    /// </summary>
    static float Floor(float z) => 5 + 9 * Land.Smooth(28, 136, z);
    /// <summary>
    /// Stays 9 to 14 metres east of the middle, while the road winds 2 to 6 metres west of it, so
    /// the two never meet.
    /// </summary>
    static float StreamAt(float z) => Middle(z) + 11.5f + 2.5f * MathF.Sin(z / 10);
    static Vector2 Pool => new(Middle(PoolAt) + 17.5f, PoolAt);

    /// <summary>The centre line of the stream, from outside the scene to the pool.</summary>
    static readonly Vector2[] stream = [.. Enumerable.Range(-13, 28).Select(i => new Vector2(StreamAt(i * 6), i * 6)),
        new(StreamAt(90) + 4, 94), Pool];

    /// <summary>
    /// Returns the distance from the middle of the stream, in metres. The pool is treated as a wide part of the stream, so the value at its shore is
    /// about 3.
    /// </summary>
    static float FromWater(float x, float z)
    {
        var p = new Vector2(x, z);
        // Subtracting 5.5 makes the pool's shore, about 8.5 metres from its centre, come out at 3,
        // like the banks of the stream.
        float pool = Vector2.Distance(p, Pool) - 5.5f, flow = Land.FromLine(p, stream);
        // Blend the two distances, which gives a rounded bank where the stream flows into the pool.
        var share = Math.Clamp(0.5f + (flow - pool) / 7, 0, 1);
        // This is a smooth minimum. If one distance is smaller by 3.5 or more, it is returned
        // unchanged; in between, the result dips below both. With both at 4, share is 0.5 and the
        // result is 4 - 0.875 = 3.125.
        return float.Lerp(flow, pool, share) - 3.5f * share * (1 - share);
    }

    /// <summary>
    /// The water surface lies 0.75 metres below the valley floor and descends with it. From z = 94
    /// on, the height is held constant, because the pool has to be level although the floor keeps
    /// rising.
    /// </summary>
    static float Level(float z) => Floor(Math.Min(z, PoolAt - 6)) - 0.75f;

    static readonly Vector2 court = new(Middle(72) - 2, 72), glade = new(Middle(56) + 24, 56);

    /// <summary>The position of the watcher, who talks to players arriving from the lake.</summary>
    static readonly Vector2 watcher = new(84, 24), fire = watcher + new Vector2(0.8f, -3.1f);

    /// <summary>The centre line of the road, which disappears in the woods behind the gate.</summary>
    static readonly Vector2[] road = [.. Enumerable.Range(0,
        19).Select(i => i * 8f).Select(z => new Vector2(Middle(z) - 4 + 2 * MathF.Sin(z / 9), z))];

    /// <summary>
    /// The z coordinate of the crossing. The paths below stop 5 metres from the stream's centre
    /// line on either side, and the bridge spans the gap.
    /// </summary>
    const float BridgeAt = 52;

    /// <summary>Side paths: from the lake to the road, and across the bridge to the pavilion.</summary>
    static readonly Vector2[][] paths = [[new(80, 5), new(80, 18), new(82.5f, 23), road[4]],
        [road[6], new(StreamAt(BridgeAt) - 5, BridgeAt)], [new(StreamAt(BridgeAt) + 5, BridgeAt), new(glade.X - 2, glade.Y)]];

    /// <summary>A rock tower by the western cliff, with a view of the waterfall and the gate.</summary>
    static readonly Vector2 lookout = new(52, 88);

    const float LookoutHeight = 25;

    /// <summary>
    /// The added half metre makes side paths narrower than the road: a limit of 1.9 is reached 1.4
    /// metres from their centre line.
    /// </summary>
    static float RoadAt(Vector2 p) => Math.Min(Land.FromLine(p, road), paths.Min(way => Land.FromLine(p, way)) + 0.5f);

    /// <summary>
    /// Returns the distance from the road plus some noise. The road is drawn where this is below about 1.9 metres, which gives it an irregular,
    /// trodden edge.
    /// </summary>
    static float Worn(Vector2 p) => RoadAt(p) + 0.5f * Noise.At(p.X * 0.9f, p.Y * 0.9f, 23) + 0.4f * Noise.Cloud(p.X / 8, p.Y / 8, 3, 21);

    /// <summary>
    /// Returns the height of the terrain. Each step overrides the ones before it: valley and
    /// cliffs, then the level courtyard, the lookout, the bank, and finally the stream bed, which
    /// must come last so that nothing fills it in.
    /// </summary>
    static float Shape(float x, float z)
    {
        float floor = Floor(z) + 0.5f * Noise.Cloud(x / 14, z / 14, 2, 3), d = MathF.Abs(x - Middle(z)) + 4 * Noise.Cloud(x / 13, z / 13, 3,
            7);
        // The valley floor is about 21 metres wide on each side, and 14 more around the glade,
        // which pushes the cliff back to make room for the pavilion. Each side reads its own row
        // of noise, so the cliffs do not mirror each other.
        float glades = Land.Smooth(15, 9, Vector2.Distance(new Vector2(x, z), glade)),
            wide = 21 + 4 * Noise.At(z / 17, x > Middle(z) ? 1 : 9) + glades * 14;
        var climb = Land.Smooth(wide, wide + 20, d) * (26 + 9 * Noise.Cloud(x / 26, z / 26, 2, 11));
        // Cliffs with ledges.
        float ledge = climb / 6.5f, step = MathF.Floor(ledge);
        // Each 6.5 metres of climb become a flat ledge and a steep face, mixed with a quarter of
        // the plain slope. A climb of 8 is 1.23 ledges, still on the flat part, so it is pulled
        // towards 6.5 and becomes 6.875.
        climb = float.Lerp(climb, (step + Land.Smooth(0.35f, 0.75f, ledge - step)) * 6.5f, 0.75f);
        var h = floor + climb;
        // Level up to 9.8 metres from the centre, then blended into the surroundings by 13 metres.
        // The columns are placed at this same height, so change both together.
        h = float.Lerp(Floor(court.Y) + 0.15f, h, Land.Smooth(9.8f, 13, Vector2.Distance(new Vector2(x, z), court)));
        // The blend takes less than 2 metres, so the sides are too steep to walk up. Noise in the
        // distance keeps the outline from being a circle.
        h = float.Lerp(LookoutHeight + 0.15f * Noise.At(x / 3, z / 3), h, Land.Smooth(4.4f, 6.2f, Vector2.Distance(new Vector2(x, z), lookout) + 0.5f * Noise.At(x / 4, z / 4, 5)));
        var water = FromWater(x, z);
        // A bank between the stream and the level courtyard.
        h = Math.Max(h, float.Lerp(h, Level(z) + 0.3f, Land.Smooth(9.5f, 7, water)));
        // Lowers the bed to 1.1 metres below the surface. Where the cliff has climbed more than 9
        // metres, nothing is carved, so the rock behind the pool stays whole.
        return float.Lerp(h, Level(z) - 1.1f, Land.Smooth(4.4f, 1.6f, water) * (climb > 9 ? 0 : 1));
    }

    /// <summary>
    /// Paints in layers, each covering the earlier ones: grass, fallen leaves, green patches, dry
    /// verges, rock, shore, road, and the joints of the courtyard. Moving a layer changes what
    /// shows through.
    /// </summary>
    static Vector4 Colour(Land land, float x, float z)
    {
        var p = new Vector2(x, z);
        // Both noises use the same scales and seeds as Worn, so variations in colour line up with
        // the irregular edge of the road.
        float h = land.Height(x, z), wild = Noise.Cloud(x / 8, z / 8, 3, 21), fine = Noise.At(x * 0.9f, z * 0.9f, 23);
        var grass = Palette.Mix(Palette.Hex(0x7C9448), Palette.Hex(0xB3A956), 0.5f + 0.7f * wild);
        grass = Palette.Mix(grass, Palette.Mix(Palette.Hex(0xC98A45), Palette.Hex(0xB8683A), fine * 0.5f + 0.5f),
            Fallen(p) * (0.45f + 0.4f * Land.Smooth(-0.3f, 0.4f, Noise.At(x * 2.7f, z * 2.7f, 63))));
        var road = Worn(p);
        grass = Palette.Mix(grass, Palette.Hex(0x66803F), 0.6f * Land.Smooth(0.08f, 0.34f, Noise.Cloud(x / 2.7f, z / 2.7f, 2, 51)));
        grass = Palette.Mix(grass, Palette.Hex(0x9C8652), 0.6f * Land.Smooth(3.0f, 1.8f, road));
        // The rise over one metre in x and z, so 1 means 45 degrees. Rock begins to show at about
        // 0.7 and has replaced the grass at 1.1.
        var slope = new Vector2(land.Height(x + 1, z) - h, land.Height(x, z + 1) - h).Length();
        // The sine of the height gives horizontal strata that repeat about every 3.3 metres; the
        // noise bends them.
        var rock = Palette.Mix(Palette.Hex(0x8E8488), Palette.Hex(0xBDA890),
            0.5f + 0.35f * MathF.Sin(h * 1.9f + wild * 2) + 0.2f * fine).Fade(0);
        var colour = Palette.Mix(grass, rock, Land.Smooth(0.7f, 1.1f, slope + 0.2f * fine));
        // The height limit keeps shore colours off cliffs that stand close to the water.
        colour = Palette.Mix(colour, Palette.Mix(Palette.Hex(0xA89C8C), Palette.Hex(0xC9BCA6), fine * 0.5f + 0.5f).Fade(0),
            Land.Smooth(5.0f, 3.4f, FromWater(x, z) + fine * 0.5f) * (h < Level(z) + 1.4f ? 1 : 0));
        colour = Palette.Mix(colour, Palette.Mix(Palette.Hex(0xCDB38B), Palette.Hex(0xA98C6A),
            fine * 0.4f + 0.3f + 0.5f * Land.Smooth(0.9f, 1.9f, road)).Fade(0),
            Land.Smooth(2.0f, 1.72f, road));
        var from = Vector2.Distance(p, court);
        if (from > 10.5f) return colour;
        // Earth and moss between the slabs.
        var joint = Palette.Mix(Palette.Hex(0x8C7B60).Fade(0), grass, 0.35f + 0.5f * wild + 0.3f * fine);
        return Palette.Mix(joint, colour, Land.Smooth(8.2f, 9.8f, from + fine));
    }

    /// <summary>Returns the amount of fallen leaves, which the wind has blown into drifts.</summary>
    static float Fallen(Vector2 p) => Math.Clamp(Noise.Cloud(p.X / 10, p.Y / 10, 3, 29) * 1.7f - 0.1f, 0, 0.85f);

    /// <summary>
    /// The water reaches 7.5 metres, well past the shore at 3, so that its edge ends where the bank
    /// in Shape holds the ground above the surface.
    /// </summary>
    static readonly Land land = new()
    {
        Shape = Shape, Colour = Colour, Water = (x, z) => FromWater(x, z) < 7.5f && z < PoolAt + 14
        ? Level(z) : null
    };

    static readonly Air afternoon = new()
    {
        SunHeight = 38, SunFrom = 232, Sun = 0xFFE0B4, SunStrength = 0.95f, Sky = 0x8C93B0, Ground = 0x6E5F56, Fog = 0xDCD3C6,
        FogStart = 30, FogEnd = 200,
        Zenith = 0x4F86BE, Middle = 0xA9C8DA, Horizon = 0xF0E2CC, Shallow = 0x62A8A4, Deep = 0x2C6878,
    };

    static Climate Climate => new(new("afternoon", afternoon, 0), new("dusk", Village.Dusk, 0.35f), new("night", Village.Night, 1), new("morning", Village.Morning, 0))
    {
        Areas =
        [
            new("Falls", Area.Round(Pool, 9)) { Tint = 0xF2F8FA, Fog = 0xDCEAEC, FogStart = 6, FogEnd = 90, Edge = 14 },
            new("Woods", new(46, 20), new(66, 20), new(66, 52), new(46, 52)) { Tint = 0xEEF8E4, Fog = 0xC4CC9C, FogStart = 12, FogEnd = 130, Edge = 16 },
        ],
    };

    public static Place Make()
    {
        var place = Make("maple_pass", "MaplePass", afternoon);
        place.Climate = Climate;
        // Much wider than the visible road at 1.9, so that grass on the verge goes into the
        // bending meadows too.
        place.Trodden = p => Worn(p) < 5;
        place.TallEnemies = [(new(66, 103), 12, 20), (new(72, 146), 12, 20)];
        // Uses the ground height at the centre of the court, where the unlit great lantern also
        // stands, so the light appears inside it.
        place.Groups.Add(Flame(new Vector3(court.X, land.At(court), court.Y)));
        return place;
    }

    /// <summary>Returns the light of the great lantern. It is only shown to players who have lit the lantern.</summary>
    static Group Flame(Vector3 foot)
    {
        // This offset is in metres and does not follow GreatLantern. If the lantern's scale
        // changes, adjust it by hand.
        var at = foot + new Vector3(0, 2.2f, 0);
        return new("Beacon")
        {
            Hidden = true, Parts = [new(Ruins.LanternLight(), foot, 0, GreatLantern)],
            Emitters =
            [
                new("halo", "glow") { Rate = 4, Life = 1.5f, Size = 5.5f, Spread = 0.1f, Shape = "Point", Local = true, At = at, Colours = ["FFC87000", "FFC87078", "FFC87000"] },
                new("flame", "glow") { Rate = 30, Life = 0.8f, Speed = 1.5f, Size = 0.6f, Shape = "Cone", Angle = 8, Box = new(0.3f), At = at, Colours = ["FFF4C000", "FFE090FF", "FFB040C0", "E0402000"], Grows = (1, 0.3f) },
                new("sparks", "spark") { Rate = 7, Life = 2.6f, Speed = 1.9f, Size = 0.16f, Gravity = -0.3f, Spin = 90, Shape = "Cone", Angle = 20, Box = new(0.4f), At = at + new Vector3(0, 0.8f, 0), Colours = ["FFF6D0FF", "FFD878FF", "F0902000"] },
            ],
        };
    }

    /// <summary>Creates the pass. Character creation also uses it as a background, with different light.</summary>
    public static Place Make(string name, string root, Air air)
    {
        // The seed is fixed, so both uses of the pass get the same layout. Open only holds back
        // scattered objects; those placed with Put ignore it.
        var place = new Place(name, root, land, air, 9)
        {
            Entry = new Vector2(80, 18), Lookouts = [lookout],
            Open = p => Worn(p) < 1.9f || Vector2.Distance(p, new(80, 12)) < 2.4f || Vector2.Distance(p, court) < 9.5f || Vector2.Distance(p, lookout) < 6.5f
                || Vector2.Distance(p, new(108, 61)) < 3.6f || Vector2.Distance(p, fire) < 1.8f,
        };

        place.Put(Paving.Worn("court", land, court, 9.6f, 1.68f), court.X, court.Y);
        place.Put(Ruins.Gate(), road[16].X, 128, 8, y: land.Height(road[16].X, 128) - 0.1f);
        Thing column = Ruins.Column("column", 5.6f, false), broken = Ruins.Column("column_broken", 3.4f, true),
            stump = Ruins.Column("column_stump", 1.3f, true), lantern = Ruins.StoneLantern(), banner = Ruins.Banner();
        for (var i = 0; i < 10; i++)
        {
            // Ten places 36 degrees apart, starting at 18. Skipping 0 and 9 opens the north and 4
            // and 5 the south, which leaves one column, one broken column and one stump on each
            // side.
            var a = (i + 0.5f) * MathF.Tau / 10;
            if (i is 0 or 4 or 5 or 9) continue;        // The road passes through these gaps.
            place.Put(i % 3 == 1 ? column : i % 3 == 2 ? broken : stump, court.X + MathF.Sin(a) * 8.8f, court.Y + MathF.Cos(a) * 8.8f,
                i * 31, y: Floor(court.Y) + 0.15f);
        }
        place.Put(Ruins.Fallen(), court.X + 4.5f, court.Y - 4, 40);
        place.Put(Ruins.Wall("wall_long", 3, 7, 3.2f), court.X - 12.5f, court.Y + 3, 82);
        place.Put(Ruins.Wall("wall_short", 5, 4.5f, 2.2f), court.X - 8, court.Y + 11, 24);
        place.Put(Ruins.Wall("wall_short", 5, 4.5f, 2.2f), glade.X + 5, glade.Y + 5, 130);
        place.Put(Ruins.StoneLantern(isLit: false), court.X, court.Y, 0, GreatLantern);
        for (var i = 1; i < 18; i += 2)
            foreach (var side in new[] { -1, 1 })
            {
                var at = road[i] + new Vector2(side * 2.9f, side * 1.2f);
                // Leaves out the pair at road[9], which would stand in the courtyard, and the
                // western lantern at road[3], about a metre from the watcher.
                if (Vector2.Distance(road[i], court) > 12 && Vector2.Distance(at, watcher) > 5) place.Put(lantern, at.X, at.Y, side * 90 + i * 7);
            }
        foreach (var side in new[] { -1, 1 }) place.Put(banner, road[16].X + side * 7.6f, 126.5f, side < 0 ? 0 : 180);
        // Turned by 90 degrees to cross the stream, one metre above the water, since Level is 0.75
        // below the floor here.
        place.Put(Lakeside.Bridge("stream_bridge", 11, 2.6f, 0.9f), StreamAt(BridgeAt), BridgeAt, 90, y: Floor(BridgeAt) + 0.25f);
        place.Put(Houses.Pavilion(), glade.X + 1, glade.Y, 90, 0.95f);
        place.Put(Ruins.Waterfall(17, 5), Pool.X + 6.0f, Pool.Y + 0.5f, -4, y: Level(PoolAt) - 0.1f);
        place.Put(Lakeside.Signpost(), 83.6f, 27.4f, 210);
        place.Put(Lakeside.Campfire(), fire.X, fire.Y);
        place.Put(lantern, lookout.X - 2.8f, lookout.Y + 2.2f, 120);
        // The entrance to the hollow, with a broken column and a lantern on each side.
        foreach (var side in new[] { -1, 1 })
        {
            place.Put(stump, 108 + side * 3, 63.2f, side * 40);
            place.Put(lantern, 108 + side * 3, 60, side * 90);
        }
        place.Put(Lakeside.Barrels(), road[15].X + 5.5f, 121, 15);

        // Must follow the fixed objects, because Scatter only avoids solid objects that have
        // already been put.
        Plant(place);
        place.AmbientSounds.AddRange(
        [
            new("stream", new(Pool.X + 2, Level(PoolAt), Pool.Y), 64, 0.8f), new("stream", new(StreamAt(40), Level(40), 40), 40, 0.5f),
            new("wind", new(court.X, Floor(court.Y) + 12, court.Y), 90, 0.8f, 75, 5), new("birds", new(glade.X, 12, glade.Y), 45, 0.5f, 50, 9),
            new("fire", new(fire.X, land.At(fire), fire.Y), 14, 0.7f),
        ]);
        place.Emitters.AddRange(
        [
            Effects.Leaves(new(22, 5, 60), 26) with { At = new(80, 17, 72) },
            .. new[] { 30, 52, 92 }.SelectMany(LowAir),
            .. Burning(new(fire.X, land.At(fire) + 0.25f, fire.Y)),
            new("spray", "smoke") { Rate = 12, Life = 2.2f, Speed = 0.7f, Size = 1.5f, Shape = "HalfSphere", Box = new(1.6f),
                Colours = ["F4FFFF00", "F4FFFF66", "F4FFFF00"], Grows = (0.6f, 2.2f), At = new(Pool.X + 5, Level(PoolAt) + 0.2f,
                Pool.Y + 0.5f) },
            new("falling", "glow") { Rate = 46, Life = 1.15f, Speed = 3, Size = 0.10f, Gravity = 12, Shape = "Box",
                Box = new(0.3f, 0.4f, 1.4f), Facing = "Flight", Stretch = 0.06f, Colours = ["FFFFFF00", "F0FFFFA0", "F0FFFF60"],
                At = new(Pool.X + 7.4f, Level(PoolAt) + 12, Pool.Y + 0.5f) },
        ]);
        return place;
    }

    static Emitter[] Burning(Vector3 at) =>
    [
        new("campfire", "glow") { Rate = 26, Life = 0.7f, Speed = 1.1f, Size = 0.5f, Shape = "Cone", Angle = 9, Box = new(0.18f), At = at, Colours = ["FFF4C000", "FFD880FF", "FF9830C0", "D8381800"], Grows = (1, 0.25f) },
        new("campfire_sparks", "spark") { Rate = 4, Life = 1.8f, Speed = 1.3f, Size = 0.09f, Gravity = -0.2f, Spin = 90, Shape = "Cone", Angle = 18, Box = new(0.2f), At = at, Colours = ["FFF6D0FF", "FFC860FF", "F0702000"] },
    ];

    /// <summary>Returns mist on the road and leaves that blow along it.</summary>
    static Emitter[] LowAir(int z)
    {
        // Three metres west of the middle is close to the road at any z. The z in the emitter
        // names keeps them distinct.
        var at = new Vector3(Middle(z) - 3, Floor(z) + 1, z);
        return
        [
            new($"mist{z}", "smoke") { Rate = 6, Life = 9, Speed = 0.35f, Size = 6.5f, Spread = 0.4f, Spin = 5, Facing = "Ground", Shape = "Box", Box = new(9, 9, 0.1f), Turn = [90, 0, 0], At = at, AboveGround = 0.55f,
                Colours = ["EEF0EC00", "EEF0EC50", "EEF0EC50", "EEF0EC00"], Grows = (0.7f, 1.3f) },
            new($"driven{z}", "leaf") { Rate = 5, Life = 5, Speed = 2.4f, Size = 0.17f, Drag = 0.25f, Spin = 260, Shape = "Box", Box = new(5, 9, 0.1f), Turn = [82, 12, 0], At = at, AboveGround = 0.12f,
                Colours = ["F0A04A00", "F0A04AFF", "D8683AFF", "D8683AFF", "B8502A00"] },
        ];
    }

    /// <summary>
    /// Scatters from large to small, so that later plants avoid solid ones already standing. The
    /// minimum distance holds only within one call of Scatter. A thing listed twice is picked twice
    /// as often.
    /// </summary>
    static void Plant(Place place)
    {
        var land = place.Land;
        Thing maple = Plants.Tree("maple", 5, 4.8f, 2.2f, Palette.Hex(0x9E4A2E), Palette.Hex(0xF0A24A), 7),
            red = Plants.Tree("maple_red", 12, 4.2f, 2.0f, Palette.Hex(0x8C2F34), Palette.Hex(0xE2694A), 6);
        Thing gold = Plants.Tree("ginkgo", 21, 6.0f, 2.0f, Palette.Hex(0xA07A30), Palette.Hex(0xF6D768), 7),
            pine = Plants.Pine("pine", 4, 8.5f, 2.2f), tall = Plants.Pine("pine_tall", 8, 12, 2.6f);
        float Dry(Vector2 p) => FromWater(p.X, p.Y) > 5 ? 1 : 0;
        // Counts the distance beyond z = 130 as well as that from the middle, so the forest also
        // closes across the valley behind the gate.
        float Off(Vector2 p) => Math.Max(MathF.Abs(p.X - Middle(p.Y)), p.Y - 130);
        // Keep trees away from the south side of the road, where they would hide characters from the camera.
        bool Hides(Vector2 p) => Enumerable.Range(0, 5).Any(i => RoadAt(p + new Vector2(0, i * 2.7f)) < 6.5f);
        // On gentle, dry ground the chance rises from 0.10 near the middle to 0.85 at 24 metres.
        place.Scatter(1500, 4.2f, p => Hides(p) || place.IsBuilt(p, 3.6f) || Vector2.Distance(p, glade) < 8 ? 0
            : Dry(p) * (land.Slope(p.X, p.Y) < 1.1f ? 0.10f + 0.75f * Land.Smooth(13, 24, Off(p)) : 0), 0.8f, 1.35f, maple, pine, red, tall,
            pine, gold);
        // Rocks are likely on slopes and rare on flat ground.
        place.Scatter(420, 5.5f, p => RoadAt(p) < 5 || place.IsBuilt(p, 2.2f) ? 0
            : Dry(p) * (land.Slope(p.X, p.Y) is > 0.5f and < 2.4f ? 0.5f : 0.07f), 0.8f, 2.2f,
            Plants.Rock("boulder", 3, new(1.7f, 1.2f, 1.5f), 0.5f, Palette.Hex(0xAFA296)), Plants.Rock("rock", 8, new(0.8f, 0.6f, 0.75f),
                0.6f, Palette.Hex(0xAFA296)));
        // The band lies on both sides of the shoreline at 3, so some pebbles are under water.
        place.Scatter(360, 1.7f, p => FromWater(p.X, p.Y) is > 2.2f and < 5.5f && land.At(p) < Level(p.Y) + 1 ? 0.5f : 0, 0.35f, 0.8f,
            Plants.Rock("pebble", 5, new(0.7f, 0.45f, 0.6f), 0.25f, Palette.Hex(0xB9B0A6)));
        place.Scatter(420, 3, p => RoadAt(p) < 2.7f || place.IsBuilt(p, 1) ? 0 : Dry(p) * (land.Slope(p.X, p.Y) < 1 ? 0.25f : 0), 0.6f, 1.2f,
            Plants.Bush("bush_gold", 2, Palette.Hex(0x8A6A34), Palette.Hex(0xD6B254)), Plants.Bush("bush_red", 6, Palette.Hex(0x5F5634),
            Palette.Hex(0xC48A48), Palette.Coral));
        Vector4 low = Palette.Hex(0x7C8040), tip = Palette.Hex(0xD2BF68);
        Thing grass = Plants.Grass("grass", 1, low, tip, 0.36f), high = Plants.Grass("grass_tall", 2, low, tip, 0.55f),
            yellow = Plants.Grass("flowers_gold", 3, low, tip, 0.32f, Palette.GoldLight), violet = Plants.Grass("flowers_violet", 4, low, tip,
                0.32f, Palette.Hex(0xB79BE0)), pebbles = Plants.Pebbles("pebbles", 6, Palette.Hex(0xB5A898)),
            fern = Plants.Fern("fern", 8, Palette.Hex(0x5E6B34), Palette.Hex(0xC9A850)),
            leaves = Plants.Litter("fallen_leaves", 7, 26, 0.075f, Palette.Maple, Palette.MapleDeep, Palette.Hex(0xE9B94E), Palette.Hex(0xC9583A));
        bool Lawn(Vector2 p) => Dry(p) > 0 && Vector2.Distance(p, glade) > 4.8f && land.Slope(p.X, p.Y) < 0.8f;
        // Open already rejects anything below 1.9, so this fills only the narrow strip up to 2.4
        // along the road's edge.
        place.Scatter(12000, 0.9f, p => Worn(p) < 2.4f && Lawn(p) ? 0.75f : 0, 0.6f, 1.0f, grass, pebbles, grass, leaves);
        // Fallen also tints the ground in Colour, so the leaves lie on the drifts painted there.
        place.Scatter(9000, 1.7f, p => Lawn(p) ? 0.9f * Fallen(p) : 0, 0.8f, 1.3f, leaves);
        place.Scatter(10000, 1.2f, p => Lawn(p) ? 0.40f + 1.1f * Noise.Cloud(p.X / 5, p.Y / 5, 2, 81) : 0, 0.8f, 1.4f,
            grass, high, fern, grass, pebbles, grass);
        // The chance is positive only where the noise exceeds 0.25, so flowers grow in patches; a
        // noise of 0.5 gives 0.55. Negative values simply place nothing.
        place.Scatter(8000, 0.9f, p => Lawn(p) ? 2.2f * Noise.Cloud(p.X / 4.5f, p.Y / 4.5f, 2, 83) - 0.55f : 0, 0.8f, 1.2f, yellow, violet);
    }
}

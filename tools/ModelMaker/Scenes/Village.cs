/*
 * Builds the lakeside village: the shape and colours of its ground, its buildings, plants, sounds
 * and light. Shape and Colour compute the ground at any point and are handed to the one static
 * land, which both Make overloads use. The longer Make places the buildings and then calls Plant
 * to fill the space between them. The shorter Make calls the longer one and adds what the playable
 * scene needs, such as the climate, the garden gate and the lake outline. Static fields are
 * initialised in the order they are written, so a table must stay above the fields that read it.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>The village by the lake, with houses around a square, a long red bridge to an island, fields and a dock.</summary>
public static class Village
{
    /// <summary>
    /// Height of the water surface. Shape, Colour and the planting rules use offsets from it, but
    /// the heights in levels and of the buildings in Make are absolute and would not follow a
    /// change.
    /// </summary>
    const float Level = 4;

    static readonly Vector2 square = new(110, 64), island = new(44, 62);
    /// <summary>
    /// Each road is a chain of points in x and z. The first must stay the main road from south to
    /// north, because valley extends it beyond the gate.
    /// </summary>
    static readonly Vector2[][] roads =
    [
        [new(108, 4), new(110, 26), new(107, 46), new(110, 64), new(113, 84), new(108, 106), new(104, 128), new(108, 144), new(108, 151),
            new(112, 157), new(122, 164)],
        [new(88, 62), new(98, 62), new(110, 64)], [new(110, 64), new(126, 66), new(136, 58)], [new(87, 80), new(97, 78), new(112, 82)],
        [new(112, 88), new(124, 96), new(130.3f, 105), new(130.3f, 123)], [new(108, 44), new(120, 40), new(128, 42)],
    ];
    /// <summary>The centre line of the valley, which continues around a bend behind the gate.</summary>
    static readonly Vector2[] valley = [.. roads[0], new(140, 176), new(168, 180)];

    /// <summary>
    /// Level spots for buildings, fields and the ends of the bridge and dock. Shape applies them in
    /// this order, so a later spot wins where two overlap. The houses and the barn stand 0.05 lower
    /// than their spot, for example the inn at 5.45 on 5.5, so heights here and in Make must change
    /// together.
    /// </summary>
    static readonly (Vector2 At, float Radius, float Height)[] levels =
    [
        (square, 13, 5.1f), (new(126, 68), 9, 5.5f), (new(99, 93), 7, 5.3f), (new(124, 87), 7, 5.6f), (new(96, 40), 7, 5.2f),
            (new(124, 47), 7, 5.5f), (new(140, 58), 7, 6.0f), (new(141, 98), 6, 6.0f),
        (new(90, 62), 4, 4.75f), (new(131, 116), 14, 5.8f), (new(89, 80), 3.5f, 4.6f),
    ];

    /// <summary>The centres of the vegetable beds, which are 6 by 4 metres each.</summary>
    static readonly Vector2[] beds = [.. Enumerable.Range(0, 6).Select(i => new Vector2(126.5f + i % 2 * 7.6f, 110.5f + i / 2 * 5.4f))];

    /// <summary>
    /// Returns the distance from the centre of the lake, scaled so that the shoreline is near 1 in
    /// every direction. Shape digs the lake bed below 1.06, and the water surface reaches out to
    /// 1.2.
    /// </summary>
    static float Shore(float x, float z)
    {
        // At (90, 64) the offset of 40 is divided by 40, and at (50, 108) the offset of 44 by 44,
        // so both give 1 and the lake is an ellipse. The noise then bends its shore into bays.
        var off = (new Vector2(x, z) - new Vector2(50, 64)) / new Vector2(40, 44);
        return off.Length() + 0.09f * Noise.Cloud(x / 16, z / 16, 2, 7);
    }

    /// <summary>
    /// Returns the height of the ground by laying one feature over another, so the order matters:
    /// the lake cuts into the level spots, the island rises from the lake bed, and the sandbank
    /// comes last so that the lake cannot cut it away. Land.Smooth goes from 0 at its first
    /// argument to 1 at its second, even if the first is larger.
    /// </summary>
    static float Shape(float x, float z)
    {
        var p = new Vector2(x, z);
        var h = 5.2f + 0.7f * Noise.Cloud(x / 26, z / 26, 3, 3);
        // Distance to the nearest border of the map, which is negative outside it. The hills below
        // keep rising until 20 metres beyond the border.
        var edge = Math.Min(Math.Min(x, Land.Size - x), Math.Min(z, Land.Size - z));
        // This is 0 within 7 metres of the valley line and 1 from 16 metres on, so the hills
        // around the map leave a passage for the main road.
        var aside = Land.Smooth(7, 16, Land.FromLine(p, valley));
        // On the valley line only 12% of the hill remains, so 17 metres become about 2.
        h += Land.Smooth(26, -20, edge) * (17 + 9 * Noise.Cloud(x / 22, z / 22, 3, 11)) * (0.12f + 0.88f * aside);
        // A spot is fully level up to 0.65 of its radius and has no effect beyond 1.25. For the
        // square with radius 13, that is 8.45 and 16.25 metres.
        foreach ((var at, var radius, var height) in levels) h = float.Lerp(height, h, Land.Smooth(radius * 0.65f, radius * 1.25f,
            Vector2.Distance(p, at)));
        // The lake bed lies near 0.9, about 3 metres below the surface, and replaces whatever
        // height the earlier steps gave.
        h = float.Lerp(h, 0.9f + 0.5f * Noise.At(x / 9, z / 9), Land.Smooth(1.06f, 0.80f, Shore(x, z)));
        // Noise is added to the distance rather than the height, which makes the outline of the
        // island irregular but keeps its top nearly flat at 4.9 for the pavilion.
        var hill = Land.Smooth(12.5f, 6f, Vector2.Distance(p, island) + 1.5f * Noise.At(x / 5, z / 5));
        h = float.Lerp(h, 4.9f + 0.2f * Noise.At(x / 6, z / 6), hill);
        // A flat beach, and a sandbank from there to the island.
        var beach = Land.Smooth(8.5f, 3.5f, Vector2.Distance(p, ford[0]));
        // Halves the height above or below the water, within limits. Ground at 6 becomes 4 + 0.04
        // + 1 = 5.04, and ground at 1 is first limited to one metre below the surface and becomes
        // 3.54.
        h = float.Lerp(h, Level + 0.04f + Math.Clamp(h - Level, -1, 3) * 0.5f, beach);
        // The maximum means that the sandbank can only raise the ground, so it leaves the beach
        // and the island intact. Its top is about 0.34 below the surface, which must stay less
        // than WalkGrid.Wading (0.46), or the walk grid would block the crossing.
        return Math.Max(h, float.Lerp(h, Level - 0.34f + 0.07f * Noise.At(x / 2.3f, z / 2.3f), Land.Smooth(4.2f, 1.7f, Land.FromLine(p, ford) + 0.5f * Noise.At(x / 3, z / 3))));
    }

    /// <summary>
    /// The line of the sandbank from the shore to the island. The first point is also the centre of
    /// the beach in Shape and of a trodden area in Make, so it must stay on the shore.
    /// </summary>
    static readonly Vector2[] ford = [new(86, 52.5f), new(74, 50.5f), new(61, 53), new(50, 56.5f)];

    /// <summary>The cherry trees, which are surrounded by fallen petals.</summary>
    static readonly (Vector2 At, float Size)[] blossoms = [(new(103, 60), 1), (new(118, 79), 1.1f), (new(101, 82), 0.95f),
        (new(131, 50), 1), (new(93, 47), 0.9f), (new(50, 56), 0.85f), (new(115, 98), 1), (new(116, 40), 1.05f)];

    /// <summary>
    /// The exact distance to the nearest road. Plant uses it to keep trees and rocks clear, while
    /// Worn adds noise for everything that follows the visible edge.
    /// </summary>
    static float RoadAt(Vector2 p) => roads.Min(r => Land.FromLine(p, r));

    /// <summary>
    /// Returns the distance from the roads plus some noise. The roads are drawn where this is below about 2 metres, which gives them an irregular,
    /// trodden edge.
    /// </summary>
    static float Worn(Vector2 p) => RoadAt(p) + 0.55f * Noise.At(p.X * 0.9f, p.Y * 0.9f, 23) + 0.4f * Noise.Cloud(p.X / 8, p.Y / 8, 3, 21);

    /// <summary>
    /// Beds reach 3 by 2 metres from their centre, and 0.1 is added to each. With a margin of 0.4,
    /// a point counts as inside up to 3.5 metres in x and 2.5 in z.
    /// </summary>
    static bool InBed(Vector2 p, float margin) =>
        Array.Exists(beds, b => MathF.Abs(p.X - b.X) < 3.1f + margin && MathF.Abs(p.Y - b.Y) < 2.1f + margin);

    /// <summary>
    /// Paints the ground in layers, each over the last: grass, rock on slopes, sand, lake bed, road
    /// and finally the square. Grass goes in as it is and the bare layers with Fade(0), so the
    /// fourth component also separates grass from bare ground.
    /// </summary>
    static Vector4 Colour(Land land, float x, float z)
    {
        var p = new Vector2(x, z);
        // These are the same two noises with the same seeds as in Worn, so the patches of colour
        // line up with the irregular edge of the roads.
        float h = land.Height(x, z), wild = Noise.Cloud(x / 8, z / 8, 3, 21), fine = Noise.At(x * 0.9f, z * 0.9f, 23);
        var grass = Palette.Mix(Palette.Hex(0x6E9C46), Palette.Hex(0x9DB854), 0.5f + 0.6f * wild);
        grass = Palette.Mix(grass, Palette.Hex(0xC3BE69), Math.Clamp(Noise.Cloud(x / 19, z / 19, 2, 29) * 1.2f - 0.15f, 0, 0.7f));
        // Clover, dry spots, trampled grass along the roads, and petals.
        var road = Worn(p);
        grass = Palette.Mix(grass, Palette.Hex(0x548741), 0.55f * Land.Smooth(0.08f, 0.34f, Noise.Cloud(x / 2.7f, z / 2.7f, 2, 51)));
        grass = Palette.Mix(grass, Palette.Hex(0xC6B56C), 0.42f * Land.Smooth(0.16f, 0.5f, Noise.Cloud(x / 3.3f, z / 3.3f, 2, 57)));
        grass = Palette.Mix(grass, Palette.Hex(0xA3964F), 0.6f * Land.Smooth(3.1f, 1.9f, road));
        // Dividing by the size widens the carpet under larger trees. For a size of 1.1 it is dense
        // up to 1.32 metres and ends at 3.96.
        var petals = blossoms.Max(b => Land.Smooth(3.6f, 1.2f, Vector2.Distance(p, b.At) / b.Size));
        if (petals > 0) grass = Palette.Mix(grass, Palette.Hex(0xF0C4C6), 0.38f * petals
            * Land.Smooth(-0.1f, 0.5f, Noise.At(x * 3.1f, z * 3.1f, 63)));
        // The rise over one metre in both directions, where 1 means 45 degrees. Rock begins to
        // show at about 0.75 and has replaced the grass at 1.15.
        var slope = new Vector2(land.Height(x + 1, z) - h, land.Height(x, z + 1) - h).Length();
        var colour = Palette.Mix(grass, Palette.Mix(Palette.Hex(0x9A8E80), Palette.Hex(0xB7A68F), fine * 0.5f + 0.5f).Fade(0),
            Land.Smooth(0.75f, 1.15f, slope + 0.2f * fine));
        // Sand is complete up to 0.25 above the water and gone at 0.75. The lake bed colour
        // follows it, because it has to cover the sand under water.
        colour = Palette.Mix(colour, Palette.Hex(0xE3CE9C).Fade(0), Land.Smooth(Level + 0.75f, Level + 0.25f, h + 0.18f * fine));
        colour = Palette.Mix(colour, Palette.Hex(0x5E8A84).Fade(0), Land.Smooth(Level - 0.1f, Level - 1.8f, h));
        // Roads are drawn over the sand so that they stay visible on the shore, but the height
        // test stops them before they run into the lake.
        colour = Palette.Mix(colour, Palette.Mix(Palette.Hex(0xDDC294), Palette.Hex(0xBD9C70),
            fine * 0.4f + 0.3f + 0.5f * Land.Smooth(1, 2, road)).Fade(0),
            Land.Smooth(2.12f, 1.82f, road) * (h > Level + 0.1f ? 1 : 0));
        // Sand and moss between the slabs of the square.
        var from = Vector2.Distance(p, square);
        // The paved ground fades out around 10.3 metres, and the extra half metre leaves room for
        // the noise. The blades of grass in Make start at the same 10.8.
        if (from > 10.8f) return colour;
        var joint = Palette.Mix(Palette.Hex(0x9A8B74), Palette.Hex(0x7F8552), Land.Smooth(-0.1f, 0.5f, wild + 0.3f * fine));
        return Palette.Mix(joint.Fade(0), colour, Land.Smooth(9.9f, 10.3f, from + fine * 0.6f));
    }

    /// <summary>
    /// Water is null where there is no lake. The surface extends to 1.2, well past the dug shore at
    /// 1.06, so that its rim ends beneath the banks instead of showing.
    /// </summary>
    static readonly Land land = new() { Shape = Shape, Colour = Colour, Water = (x, z) => Shore(x, z) < 1.2f ? Level : null };

    /// <summary>The village's default time of day. The lanterns are lit, and the sun still reaches the roads.</summary>
    internal static readonly Air Dusk = RoleStage.Sunset with { SunHeight = 32 };

    /// <summary>
    /// Night, Morning and Noon are derived from Dusk, so this field must stay below it. The puddles
    /// lie at 5.17, just above the square's ground at 5.1.
    /// </summary>
    static readonly Climate climate = new(new("dusk", Dusk, 0.35f), new("night", Night, 1), new("morning", Morning, 0), new("noon", Noon, 0))
    {
        Areas =
        [
            new("Square", Area.Round(square, 12)) { Tint = 0xFFF8EC, Fog = 0xEEC8A4, FogStart = 32, FogEnd = 230, Sound = "fire" },
            new("Gate", new(98, 132), new(120, 132), new(128, 158), new(94, 158)) { Tint = 0xF0F6FA, Fog = 0xBCCAD2, FogStart = 9, FogEnd = 85, Edge = 18 },
        ],
        Roofs = [Area.Round(island, 3.4f)],
        Puddles = (Area.Round(square, 9.5f), 5.17f),
    };

    /// <summary>
    /// Makes the playable scene from the longer overload. Whatever is added here, including the
    /// garden gate, is missing from places that call that overload directly.
    /// </summary>
    public static Place Make()
    {
        var place = Make("lantern_lake", "LanternLake", Dusk);
        place.Climate = climate;
        place.Groups.AddRange(Fireworks.Over(new Vector3(18, Level + 22, 62)));
        PutGate(place);
        // 24 points, one every 15 degrees, on an ellipse 2 metres larger than the one in Shore.
        // The first is (50, 110), and the seventh is (92, 64).
        place.Lake = new Lake(Level, [.. Enumerable.Range(0, 24).Select(i => new Vector2(50, 64) + new Vector2(42 * MathF.Sin(i * MathF.Tau / 24), 46 * MathF.Cos(i * MathF.Tau / 24)))]);
        place.Trodden = p => Worn(p) < 5 || Vector2.Distance(p, ford[0]) < 9 || Vector2.Distance(p, square) < 14;
        Vector4 low = Palette.Hex(0x5F8E3E), tip = Palette.Hex(0xC6D877);
        // Dense blades form a band beside the roads. They start at 2.1, where the road colour
        // ends, and thin out between 4 and 7, so only ground near the player's path carries them.
        place.Scatter(120000, 0.5f, p => Worn(p) is > 2.1f and < 7 && land.At(p) > Level + 0.4f && Vector2.Distance(p, square) > 10.8f && !InBed(p, 0.4f) && land.Slope(p.X, p.Y) < 0.8f
            ? Land.Smooth(7, 4, Worn(p)) * (0.7f + 1.2f * Noise.Cloud(p.X / 4, p.Y / 4, 2, 81)) : 0, 0.75f, 1.25f, Plants.Blades("blades", 11, low, tip, 0.34f), Plants.Blades("blades_tall", 12, low, tip, 0.48f));
        // Two spots beside each cherry tree outside the square. The tree at (103, 60) is only 8
        // metres from its centre and is left out, so the other seven give 14 marks.
        place.Marks = [.. blossoms.Where(b => Vector2.Distance(b.At, square) > 13).SelectMany(b => new[] { b.At + new Vector2(0.9f, -3.1f), b.At + new Vector2(-3, -0.6f) })];
        return place;
    }

    /// <summary>Adds the gate in the garden fence. It opens when a player approaches, and closes when there is nobody nearby.</summary>
    static void PutGate(Place place)
    {
        // The gate swings past its final angle and settles: at t = 0.35 it reaches about 116
        // degrees, and at the end about 97. The last factor softens the start. The clip moves the
        // part called Wing, and the trigger below finds both clips by name, so these names must
        // match.
        var swing = new Flight("gate", "Wing").Add("shut", 1, true, static _ => default)
            .Add("open", 1.6f, false, static t => (default, 0, -96 * (1 - MathF.Cos(t * 9) * MathF.Exp(-4.5f * t)) * Land.Smooth(0, 0.12f, t)));
        place.Flights.Add(swing);
        place.Groups.Add(new("GardenGate")
        {
            At = new(129.55f, place.Land.Height(129.55f, 106.8f), 106.8f),
            Components =
            [
                swing.Player("shut"), new JsonObject
                {
                    ["type"] = "EngineEffectSpace.SceneAnimTrigger", ["TriggerRange"] = 3.4f, ["Interval"] = 4,
                    ["AnimEffects"] = new JsonArray(new JsonObject { ["animName"] = "shut" }, new JsonObject { ["animName"] = "open" }),
                },
            ],
            Inside = [new("Wing") { Parts = [new(Lakeside.GardenGate(), default, 0, 1)] }],
        });
    }

    /// <summary>The moon is high, and the ground is mainly lit by lamps.</summary>
    internal static Air Night => Dusk with
    {
        SunHeight = 52,
        SunFrom = 200,
        Sun = 0xA9BCF0,
        SunStrength = 0.42f,
        Sky = 0x475680,
        Fog = 0x2A3960,
        FogStart = 22,
        FogEnd = 190,
        Zenith = 0x0C1432,
        Middle = 0x1E2C5C,
        Horizon = 0x3E5088,
    };
    /// <summary>
    /// What is not listed here keeps its value from Dusk, so a change to Dusk also affects the
    /// other times of day.
    /// </summary>
    internal static Air Morning => Dusk with
    {
        SunHeight = 30,
        SunFrom = 105,
        Sun = 0xFFE2B8,
        SunStrength = 0.85f,
        Sky = 0x8A9AB8,
        Fog = 0xDCE0DC,
        FogStart = 16,
        FogEnd = 190,
        Zenith = 0x6C9CCC,
        Middle = 0xB4D0DC,
        Horizon = 0xF4E4D0,
    };
    static Air Noon => Dusk with
    {
        SunHeight = 56,
        SunFrom = 165,
        Sun = 0xFFF4DE,
        SunStrength = 0.8f,
        Sky = 0x8696B0,
        Fog = 0xC9DCE2,
        FogStart = 35,
        FogEnd = 240,
        Zenith = 0x4C86C0,
        Middle = 0x9CC8E4,
        Horizon = 0xE6EDE6,
    };

    /// <summary>Creates the village. Character creation also uses it as a background, with different light.</summary>
    public static Place Make(string name, string root, Air air, string folder = "")
    {
        // WalkGrid starts its search for reachable cells at Entry. If that point were blocked,
        // cells that can only be reached from it would be blocked too.
        var place = new Place(name, root, land, air, 5)
        {
            Folder = folder,
            Entry = new Vector2(108, 50),
            Open = p => Worn(p) < 1.95f || Vector2.Distance(p, new(108, 146)) < 2.4f || Vector2.Distance(p, square) < 10.5f,
        };

        Thing cottage = Houses.Cottage(), inn = Houses.Inn(), barn = Houses.Barn(), post = Lakeside.LanternPost(), fence = Lakeside.Fence();
        // Slabs are left out around tree trunks, which matters for the cherry tree that grows in
        // the square.
        place.Put(Paving.Rings("square", land, square, 0.8f, 7, 1.36f, p => !Array.Exists(blossoms, b => Vector2.Distance(b.At, p) < 1.2f)),
            square.X, square.Y);
        place.Put(inn, 126, 69, 270, y: 5.45f);
        place.Put(cottage, 99, 94, 165, y: 5.25f);
        place.Put(cottage, 124, 88, 215, y: 5.55f);
        place.Put(cottage, 96, 39, 25, y: 5.15f);
        place.Put(cottage, 124, 48, 320, 1.05f, y: 5.45f);
        place.Put(cottage, 141, 58, 275, y: 5.95f);
        place.Put(barn, 142, 99, 230, 1.1f, y: 5.95f);
        // The span of 38 around x = 70.8 reaches from about 52, on the island, to 90, where levels
        // has a spot at 4.75 for its end.
        place.Put(Lakeside.Bridge("long_bridge", 38, 2.8f, 2.3f), 70.8f, 62, 90, y: 4.78f);
        place.Put(Houses.Pavilion(), island.X, island.Y, 90, 1.1f, y: 4.9f);
        place.Put(Lakeside.Dock(), 88.6f, 80, 270, y: 4.52f);
        var boat = Lakeside.Boat();
        // Boats get the height of the water, because the lake bed is about 3 metres lower.
        place.Put(boat, 82, 77.4f, 265, y: Level);
        place.Put(boat, 77, 88, 35, y: Level);
        place.Put(boat, 60, 78, 120, y: Level);
        // The rock on which players land when they leap across the lake.
        place.Put(Plants.Rock("leap_rock", 12, new(1.9f, 1.3f, 1.7f), 0.7f), 60, 93, 40, y: Level - 0.55f);
        place.Put(Ruins.Gate(), 108, 150, y: land.Height(108, 150) - 0.1f);
        place.Put(Lakeside.Well(), 110, 64, 20);
        place.Put(Lakeside.Stall(), 103, 70.5f, 150);
        place.Put(Lakeside.Stall(), 116.5f, 55.5f, 155);
        var barrels = Lakeside.Barrels();
        place.Put(barrels, 120, 75, 40);
        place.Put(barrels, 92, 84, 10);
        place.Put(barrels, 137, 95, 70);
        place.Put(Lakeside.Signpost(), 104.6f, 42.6f, 200);
        // Position and yaw of each lantern post. The first two flank the end of the bridge, 2.4
        // metres to either side of z = 62.
        foreach ((var x, var z, var yaw) in new[] { (91f, 59.6f, 0f), (91f, 64.4f, 0f), (104f, 56f, 45f), (117f, 72f, 200f),
            (105f, 74f, 120f), (116.5f, 60f, 300f), (110.8f, 36f, 90f), (104.2f, 22f, 270f), (115.6f, 92f, 100f), (103.9f, 110f, 280f),
            (107.5f, 128f, 90f), (90f, 77f, 20f), (133f, 63f, 160f), (102f, 142f, 270f) })
            place.Put(post, x, z, yaw);

        Thing cabbages = Lakeside.Field("field_cabbages", 31, Lakeside.Cabbage, 0.72f), leeks = Lakeside.Field("field_leeks", 37,
            Lakeside.Leek, 0.42f), pumpkins = Lakeside.Field("field_pumpkins", 43, Lakeside.Pumpkin, 1.25f);
        // One entry for each bed, in the order of beds, which has two columns and three rows. This
        // order never puts the same crop in neighbouring beds. A further bed needs a further entry
        // here, or the loop fails.
        Thing[] crops = [cabbages, leeks, pumpkins, cabbages, leeks, pumpkins];
        for (var i = 0; i < beds.Length; i++) place.Put(crops[i], beds[i].X, beds[i].Y, i % 2 * 180, y: 5.8f);
        // The fence runs along the south, north and east sides in pieces of 2.2 metres.
        for (var i = 0; i < 9; i++)
        {
            // The fifth piece is left out for the gate. The gap reaches from 129.5 to 131.7, and
            // PutGate hangs the wing at 129.55.
            if (i != 4) place.Put(fence, 121.8f + i * 2.2f, 106.8f);
            place.Put(fence, 121.8f + i * 2.2f, 125.3f);
            if (i < 8) place.Put(fence, 140.8f, 107.9f + i * 2.2f, 90);
        }

        // This must follow the buildings, because the planting rules ask place.IsBuilt to keep
        // clear of them.
        Plant(place);
        place.AmbientSounds.AddRange(
        [
            new("shore", new(84, Level, 66), 80, 0.8f), new("birds", new(103, 9, 60), 45, 0.5f, 70, 6), new("birds", new(93, 9, 47), 45, 0.5f, 50, 9),
            new("cuckoo", new(131, 10, 50), 90, 0.5f, 35, 14),
        ]);
        place.Emitters.AddRange(
        [
            new("petals", "petal") { Rate = 16, Life = 8, Speed = 0.4f, Size = 0.10f, Gravity = 0.08f, Drag = 0.15f, Spin = 110,
                Shape = "Box", Box = new(28, 3, 30), At = new(106, 9, 64), Colours = ["FFD8E000", "FFD8E0FF", "F8B0C8FF", "F8B0C800"] },
            new("fireflies", "glow") { Rate = 9, Life = 6, Speed = 0.12f, Size = 0.07f, Shape = "Box", Box = new(16, 0.9f, 22),
                At = new(86, 5.8f, 66), Colours = ["FFE88000", "FFF0A0FF", "FFE88040", "FFF0A0FF", "FFD86000"] },
        ]);
        return place;
    }

    /// <summary>
    /// Fills the place from large to small: trees, bushes and rocks, water plants, then ground
    /// cover. Each rule returns how densely to plant at a point, and 0 where nothing may grow.
    /// </summary>
    static void Plant(Place place)
    {
        var land = place.Land;
        Thing round = Plants.Tree("tree_round", 3, 4.6f, 2.3f, Palette.Hex(0x3F7040), Palette.Hex(0xA9CB58)),
            tall = Plants.Tree("tree_tall", 9, 6.4f, 2.2f, Palette.Hex(0x356A47), Palette.Hex(0x8DBB50), 7);
        Thing blossom = Plants.Tree("tree_blossom", 15, 3.6f, 1.9f, Palette.Hex(0xE08CA6), Palette.Hex(0xFFE2E6), 7, fine: true),
            pine = Plants.Pine("pine", 4, 7.5f, 2.1f),
                young = Plants.Pine("pine_young", 7, 5.2f, 1.8f, Palette.Hex(0xB4C46A)), willow = Plants.Willow(), leaves = Plants.WillowLeaves();
        // The yaw is derived from the position, so trees differ from each other but stay the same
        // each time the scene is made.
        foreach ((var at, var size) in blossoms) place.Put(blossom, at.X, at.Y, at.X * 37, size);
        foreach ((var x, var z) in new[] { (92f, 70f), (90f, 92f), (86f, 48f), (38f, 70f), (78f, 104f) })
        {
            // A willow consists of two models, which need the same position, yaw and scale to fit
            // together.
            place.Put(willow, x, z, x * 11, 1.05f);
            place.Put(leaves, x, z, x * 11, 1.05f);
        }

        float Edge(Vector2 p) => Math.Min(Math.Min(p.X, Land.Size - p.X), Math.Min(p.Y, Land.Size - p.Y));
        bool Dry(Vector2 p, float above = 0.5f) => land.At(p) > Level + above;
        bool Field(Vector2 p) => p.X is > 120 and < 143 && p.Y is > 105 and < 127;
        // The square needs its own test because the road lines only cross it. With 4.4, trees keep
        // 13.7 metres from its centre.
        bool Aside(Vector2 p, float far) => RoadAt(p) > far && Vector2.Distance(p, square) > far + 9.3f;
        // Keep trees away from roofs, and from the south side of roads, where they would hide characters from the camera.
        bool Hides(Vector2 p) => Enumerable.Range(1, 4).Any(i => !Aside(p + new Vector2(0, i * 2.7f), 4));
        // The density is 0.965 within 8 metres of the border and 0.015 beyond 24, which gives a
        // forest around the village and a few single trees inside. Hides tests points up to 10.8
        // metres north of the tree.
        place.Scatter(900, 4.6f, p => Dry(p, 0.9f) && !Field(p) && Aside(p, 4.4f) && !place.IsBuilt(p, 3.8f) && !Hides(p)
            && land.Slope(p.X, p.Y) < 1.5f ? Land.Smooth(24, 8, Edge(p)) * 0.95f + 0.015f : 0, 0.85f, 1.35f, round, tall, pine, round, young);
        place.Scatter(500, 3.2f, p => Dry(p) && !Field(p) && Aside(p, 2.7f) && !place.IsBuilt(p, 1)
            ? 0.10f + 0.5f * Land.Smooth(26, 10, Edge(p)) : 0, 0.7f, 1.25f,
            Plants.Bush("bush", 2, Palette.Hex(0x3E7042), Palette.Hex(0x9DC050)), Plants.Bush("bush_berries", 6, Palette.Hex(0x35663F),
                Palette.Hex(0x86B04C), Palette.Coral));
        place.Scatter(160, 5, p => land.At(p) > Level - 0.6f && !Field(p) && Aside(p, 2.9f) && !place.IsBuilt(p, 1.2f) ? 0.25f : 0, 0.6f, 1.3f,
            Plants.Rock("rock", 3, new(0.8f, 0.55f, 0.7f), 0.6f), Plants.Rock("rock_flat", 8, new(1.3f, 0.5f, 0.95f), 0.8f));
        // Reeds grow from 0.55 below the water to 0.15 above it, but not on the sandbank, which
        // must stay passable.
        place.Scatter(420, 1.1f, p => land.At(p) is var h && h > Level - 0.55f && h < Level + 0.15f && Land.FromLine(p, ford) > 3.2f ? 0.8f * Land.Smooth(-0.1f, 0.5f,
            Noise.Cloud(p.X / 9, p.Y / 9, 2, 71)) : 0, 0.8f, 1.2f, Plants.Reeds());
        place.Scatter(260, 3.4f, p => land.At(p) is var h && h < Level - 0.7f && h > Level - 2.6f ? Land.Smooth(0, 0.5f,
            Noise.Cloud(p.X / 11, p.Y / 11, 2, 77)) : 0, 0.8f, 1.2f, Plants.Lilies());
        place.Scatter(900, 2.6f, p => land.At(p) < Level - 0.9f ? 0.12f + 0.75f * Land.Smooth(26, 10,
            Vector2.Distance(p, new Vector2(72, 58))) : 0, 1.0f, 1.5f, Lakeside.FloatingLantern());
        // Moves floating things from the lake bed to just above the water. It finds them by name
        // and so must run after both have been scattered. The loop uses an index because it
        // replaces entries of the list.
        for (var i = 0; i < place.All.Count; i++)
            if (place.All[i].Thing.Name is "lilies" or "floating_lantern") place.All[i] = place.All[i] with { At = place.All[i].At with { Y = Level + 0.02f } };

        // Make uses the same two colours for its blades, so change them together.
        Vector4 low = Palette.Hex(0x5F8E3E), tip = Palette.Hex(0xC6D877);
        Thing grass = Plants.Grass("grass", 1, low, tip, 0.34f), high = Plants.Grass("grass_tall", 2, low, tip, 0.5f),
            white = Plants.Grass("flowers_white", 3, low, tip, 0.30f, Palette.Ivory), pink = Plants.Grass("flowers_pink", 4, low, tip, 0.30f,
                Palette.Blossom), blue = Plants.Grass("flowers_blue", 5, low, tip, 0.32f, Palette.Hex(0x8FA8E8)),
            fern = Plants.Fern("fern", 8, Palette.Hex(0x3F7040), Palette.Hex(0xA4C562)), pebbles = Plants.Pebbles("pebbles", 6,
                Palette.Hex(0xB9B0A4)), petals = Plants.Litter("petals", 7, 34, 0.055f, Palette.Blossom,
                Palette.Hex(0xFBE3E4), Palette.BlossomDeep);
        foreach ((var at, var size) in blossoms)
            for (var i = 0; i < 7; i++)
            {
                // The seven patches are 0.9 radians apart, which nearly closes a circle, and their
                // distance cycles through 1.2, 1.9 and 2.6 metres times the size of the tree.
                var p = at + new Vector2(MathF.Sin(i * 0.9f + at.X), MathF.Cos(i * 0.9f + at.X)) * (1.2f + i % 3 * 0.7f) * size;
                // Raised on the square so that the slabs do not cover the petals.
                place.Put(petals, p.X, p.Y, i * 77, y: land.At(p) + (Vector2.Distance(p, square) < 10.5f ? 0.05f : 0));
            }
        bool Lawn(Vector2 p) => Dry(p, 0.35f) && Vector2.Distance(p, island) > 4.6f && !InBed(p, 0.4f) && land.Slope(p.X, p.Y) < 0.8f;
        // Scatter plants along the roads first, then in the open, where flowers grow in patches.
        place.Scatter(26000, 0.9f, p => Worn(p) < 2.5f && Lawn(p) ? 0.75f : 0, 0.6f, 1.0f, grass, grass, pebbles, grass, white, pebbles);
        place.Scatter(12000, 1.2f, p => Lawn(p) ? 0.42f + 1.1f * Noise.Cloud(p.X / 5, p.Y / 5, 2, 81) : 0, 0.8f, 1.35f,
            grass, high, fern, grass, pebbles, grass);
        // The density is only positive where the noise exceeds about 0.23, which creates separate
        // patches. The next line uses another seed, so pink and blue flowers have their own
        // patches.
        place.Scatter(9000, 0.85f, p => Lawn(p) ? 2.2f * Noise.Cloud(p.X / 4.5f, p.Y / 4.5f, 2, 83) - 0.5f : 0, 0.8f, 1.2f, white, blue);
        place.Scatter(5000, 0.85f, p => Lawn(p) ? 2.2f * Noise.Cloud(p.X / 4.5f, p.Y / 4.5f, 2, 89) - 0.5f : 0, 0.8f, 1.2f, pink, white);
    }
}

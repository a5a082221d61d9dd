using System.Numerics;

namespace ModelMaker;

/// <summary>The village by the lake: houses round a square, a long red bridge to an island, fields, a dock.</summary>
public static class Village
{
    private const float Level = 4;

    private static readonly Vector2 square = new(110, 64), island = new(44, 62);
    private static readonly Vector2[][] roads =
    [
        [new(108, 4), new(110, 26), new(107, 46), new(110, 64), new(113, 84), new(108, 106), new(104, 128), new(108, 156)],
        [new(88, 62), new(98, 62), new(110, 64)], [new(110, 64), new(126, 66), new(136, 58)], [new(87, 80), new(97, 78), new(112, 82)],
        [new(112, 88), new(124, 96), new(132, 110)], [new(108, 44), new(120, 40), new(128, 42)],
    ];
    private static readonly (Vector2 At, float Radius, float Height)[] levels =
    [
        (square, 13, 5.1f), (new(126, 68), 9, 5.5f), (new(99, 93), 7, 5.3f), (new(124, 87), 7, 5.6f), (new(96, 40), 7, 5.2f),
            (new(124, 47), 7, 5.5f), (new(140, 58), 7, 6.0f), (new(141, 98), 6, 6.0f),
        (new(90, 62), 4, 4.75f), (new(131, 116), 14, 5.8f), (new(89, 80), 3.5f, 4.6f),
    ];

    private static float Shore(float x, float z)
    {
        Vector2 off = (new Vector2(x, z) - new Vector2(50, 64)) / new Vector2(40, 44);
        return off.Length() + 0.09f * Noise.Cloud(x / 16, z / 16, 2, 7);
    }

    private static float Shape(float x, float z)
    {
        var p = new Vector2(x, z);
        float h = 5.2f + 0.7f * Noise.Cloud(x / 26, z / 26, 3, 3);
        float edge = Math.Min(Math.Min(x, Land.Size - x), Math.Min(z, Land.Size - z));
        float valley = Land.Smooth(7, 16, Land.FromLine(p, roads[0]));
        h += Land.Smooth(26, -20, edge) * (17 + 9 * Noise.Cloud(x / 22, z / 22, 3, 11)) * (0.12f + 0.88f * valley);
        foreach ((Vector2 at, float radius, float height) in levels) h = float.Lerp(height, h, Land.Smooth(radius * 0.65f, radius * 1.25f,
            Vector2.Distance(p, at)));
        h = float.Lerp(h, 0.9f + 0.5f * Noise.At(x / 9, z / 9), Land.Smooth(1.06f, 0.80f, Shore(x, z)));
        float hill = Land.Smooth(12.5f, 6f, Vector2.Distance(p, island) + 1.5f * Noise.At(x / 5, z / 5));
        return float.Lerp(h, 4.9f + 0.2f * Noise.At(x / 6, z / 6), hill);
    }

    private static float RoadAt(Vector2 p) => roads.Min(r => Land.FromLine(p, r));

    private static Vector4 Colour(Land land, float x, float z)
    {
        var p = new Vector2(x, z);
        float h = land.Height(x, z), wild = Noise.Cloud(x / 8, z / 8, 3, 21), fine = Noise.At(x * 0.9f, z * 0.9f, 23);
        Vector4 grass = Palette.Mix(Palette.Hex(0x6E9C46), Palette.Hex(0x9DB854), 0.5f + 0.6f * wild);
        grass = Palette.Mix(grass, Palette.Hex(0xC3BE69), Math.Clamp(Noise.Cloud(x / 19, z / 19, 2, 29) * 1.2f - 0.15f, 0, 0.7f));
        float slope = new Vector2(land.Height(x + 1, z) - h, land.Height(x, z + 1) - h).Length();
        Vector4 colour = Palette.Mix(grass, Palette.Mix(Palette.Hex(0x9A8E80), Palette.Hex(0xB7A68F), fine * 0.5f + 0.5f).Fade(0),
            Land.Smooth(0.75f, 1.15f, slope + 0.2f * fine));
        colour = Palette.Mix(colour, Palette.Hex(0xE3CE9C).Fade(0), Land.Smooth(Level + 0.75f, Level + 0.25f, h + 0.18f * fine));
        colour = Palette.Mix(colour, Palette.Hex(0x5E8A84).Fade(0), Land.Smooth(Level - 0.1f, Level - 1.8f, h));
        float road = RoadAt(p) + 0.55f * fine + 0.4f * wild;
        colour = Palette.Mix(colour, Palette.Mix(Palette.Hex(0xD8BC8C), Palette.Hex(0xC2A275), fine * 0.5f + 0.5f).Fade(0),
            Land.Smooth(2.3f, 1.5f, road) * (h > Level + 0.1f ? 1 : 0));
        // The square is paved in rings.
        float from = Vector2.Distance(p, square);
        if (from > 10.8f) return colour;
        float ring = from / 1.35f, across = MathF.Atan2(p.X - square.X, p.Y - square.Y) * MathF.Max(MathF.Floor(ring), 0.6f) * 1.0f;
        bool joint = ring - MathF.Floor(ring) < 0.13f || across - MathF.Floor(across) < 0.11f / Math.Max(MathF.Floor(ring), 1) * 2;
        float own = Noise.At(MathF.Floor(ring) * 7.3f, MathF.Floor(across) * 3.7f, 41);
        Vector4 slab = joint ? Palette.Hex(0x9C8F80) : Palette.Mix(Palette.Hex(0xD9CBB4), Palette.Hex(0xC2B5A6), own * 0.5f + 0.5f);
        return Palette.Mix(slab.Fade(0), colour, Land.Smooth(9.6f, 10.6f, from + fine * 0.6f));
    }

    private static readonly Land land = new() { Shape = Shape, Colour = Colour, Water = (x, z) => Shore(x, z) < 1.2f ? Level : null };

    public static Place Make() => Make("lantern_lake", "LanternLake", new Air());

    /// <summary>The same village in another light, for the stages of the login.</summary>
    public static Place Make(string name, string root, Air air, string folder = "")
    {
        var place = new Place(name, root, land, air, 5)
        {
            Folder = folder,
            Entry = new Vector2(108, 50),
            Open = p => RoadAt(p) < 2.2f || Vector2.Distance(p, square) < 11.5f,
        };

        Thing cottage = Houses.Cottage(), inn = Houses.Inn(), barn = Houses.Barn(), post = Lakeside.LanternPost(), fence = Lakeside.Fence();
        place.Put(inn, 126, 69, 270, y: 5.45f);
        place.Put(cottage, 99, 94, 165, y: 5.25f);
        place.Put(cottage, 124, 88, 215, y: 5.55f);
        place.Put(cottage, 96, 39, 25, y: 5.15f);
        place.Put(cottage, 124, 48, 320, 1.05f, y: 5.45f);
        place.Put(cottage, 141, 58, 275, y: 5.95f);
        place.Put(barn, 142, 99, 230, 1.1f, y: 5.95f);
        place.Put(Lakeside.Bridge("long_bridge", 38, 2.8f, 2.3f), 70.8f, 62, 90, y: 4.78f);
        place.Put(Houses.Pavilion(), island.X, island.Y, 90, 1.1f, y: 4.9f);
        place.Put(Lakeside.Dock(), 88.6f, 80, 270, y: 4.52f);
        Thing boat = Lakeside.Boat();
        place.Put(boat, 82, 77.4f, 265, y: Level);
        place.Put(boat, 77, 88, 35, y: Level);
        place.Put(boat, 60, 78, 120, y: Level);
        place.Put(Lakeside.Well(), 110, 64, 20);
        place.Put(Lakeside.Stall(), 103, 70.5f, 150);
        place.Put(Lakeside.Stall(), 116.5f, 55.5f, 335);
        Thing barrels = Lakeside.Barrels();
        place.Put(barrels, 120, 75, 40);
        place.Put(barrels, 92, 84, 10);
        place.Put(barrels, 137, 95, 70);
        place.Put(Lakeside.Signpost(), 105.2f, 47, 200);
        foreach ((float x, float z, float yaw) in new[] { (91f, 59.6f, 0f), (91f, 64.4f, 0f), (104f, 56f, 45f), (117f, 72f, 200f),
            (105f, 74f, 120f), (116.5f, 60f, 300f), (110.8f, 36f, 90f), (104.2f, 22f, 270f), (115.6f, 92f, 100f), (106f, 110f, 280f),
            (107.5f, 128f, 90f), (90f, 77f, 20f), (133f, 63f, 160f), (102f, 142f, 270f) })
            place.Put(post, x, z, yaw);

        Thing field = Lakeside.Field();
        for (int j = 0; j < 3; j++)
            for (int i = 0; i < 2; i++) place.Put(field, 126.5f + i * 7.6f, 110.5f + j * 5.4f, 0, y: 5.8f);
        for (int i = 0; i < 9; i++)
        {
            if (i != 4) place.Put(fence, 121.8f + i * 2.2f, 106.8f);
            place.Put(fence, 121.8f + i * 2.2f, 125.3f);
            if (i < 8) place.Put(fence, 140.8f, 107.9f + i * 2.2f, 90);
        }

        Plant(place);
        place.Voices.AddRange(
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

    private static void Plant(Place place)
    {
        Land land = place.Land;
        Thing round = Plants.Tree("tree_round", 3, 4.6f, 2.3f, Palette.Hex(0x3F7040), Palette.Hex(0xA9CB58)),
            tall = Plants.Tree("tree_tall", 9, 6.4f, 2.2f, Palette.Hex(0x356A47), Palette.Hex(0x8DBB50), 7);
        Thing blossom = Plants.Tree("tree_blossom", 15, 3.6f, 1.9f, Palette.Hex(0xE08CA6), Palette.Hex(0xFFE2E6), 7, fine: true),
            pine = Plants.Pine("pine", 4, 7.5f, 2.1f), willow = Plants.Willow();
        foreach ((float x, float z, float s) in new[] { (103f, 60f, 1f), (118f, 79f, 1.1f), (101f, 82f, 0.95f), (131f, 50f, 1f),
            (93f, 47f, 0.9f), (50f, 56f, 0.85f), (115f, 98f, 1f), (116f, 40f, 1.05f) }) place.Put(blossom, x, z, x * 37, s);
        foreach ((float x, float z) in new[] { (92f, 70f), (90f, 92f), (86f, 48f), (38f, 70f), (78f, 104f) }) place.Put(willow, x, z,
            x * 11, 1.05f);

        float Edge(Vector2 p) => Math.Min(Math.Min(p.X, Land.Size - p.X), Math.Min(p.Y, Land.Size - p.Y));
        bool Dry(Vector2 p, float above = 0.5f) => land.At(p) > Level + above;
        bool Field(Vector2 p) => p.X is > 120 and < 143 && p.Y is > 105 and < 127;
        place.Scatter(900, 4.6f, p => Dry(p, 0.9f) && !Field(p) && land.Slope(p.X, p.Y) < 1.5f ? Land.Smooth(24, 8,
            Edge(p)) * 0.95f + 0.015f : 0, 0.85f, 1.35f, round, tall, pine, round);
        place.Scatter(500, 3.2f, p => Dry(p) && !Field(p) ? 0.10f + 0.5f * Land.Smooth(26, 10, Edge(p)) : 0, 0.7f, 1.25f,
            Plants.Bush("bush", 2, Palette.Hex(0x3E7042), Palette.Hex(0x9DC050)), Plants.Bush("bush_berries", 6, Palette.Hex(0x35663F),
                Palette.Hex(0x86B04C), Palette.Coral));
        place.Scatter(160, 5, p => land.At(p) > Level - 0.6f && !Field(p) ? 0.25f : 0, 0.6f, 1.3f,
            Plants.Rock("rock", 3, new(0.8f, 0.55f, 0.7f), 0.6f), Plants.Rock("rock_flat", 8, new(1.3f, 0.5f, 0.95f), 0.8f));
        place.Scatter(420, 1.1f, p => land.At(p) is var h && h > Level - 0.55f && h < Level + 0.15f ? 0.8f * Land.Smooth(-0.1f, 0.5f,
            Noise.Cloud(p.X / 9, p.Y / 9, 2, 71)) : 0, 0.8f, 1.2f, Plants.Reeds());
        place.Scatter(260, 3.4f, p => land.At(p) is var h && h < Level - 0.7f && h > Level - 2.6f ? Land.Smooth(0, 0.5f,
            Noise.Cloud(p.X / 11, p.Y / 11, 2, 77)) : 0, 0.8f, 1.2f, Plants.Lilies());
        place.Scatter(900, 2.6f, p => land.At(p) < Level - 0.9f ? 0.12f + 0.75f * Land.Smooth(26, 10,
            Vector2.Distance(p, new Vector2(72, 58))) : 0, 1.0f, 1.5f, Lakeside.FloatingLantern());
        for (int i = 0; i < place.All.Count; i++)
            if (place.All[i].Thing.Name is "lilies" or "floating_lantern") place.All[i] = place.All[i] with { At = place.All[i].At with { Y = Level + 0.02f } };

        Vector4 low = Palette.Hex(0x6A9642), tip = Palette.Hex(0xB4CC62);
        place.Scatter(12000, 1.15f, p => Dry(p, 0.35f) && !Field(p) && land.Slope(p.X, p.Y) < 0.8f ? 0.45f + 0.9f * Noise.Cloud(p.X / 7,
            p.Y / 7, 2, 81) : 0, 0.8f, 1.35f,
            Plants.Grass("grass", 1, low, tip, 0.36f), Plants.Grass("grass_tall", 2, low, tip, 0.5f),
                Plants.Grass("grass", 1, low, tip, 0.36f), Plants.Grass("flowers_white", 3, low, tip, 0.34f, Palette.Ivory),
                Plants.Grass("flowers_pink", 4, low, tip, 0.34f, Palette.Blossom), Plants.Grass("flowers_blue", 5, low, tip, 0.36f,
                Palette.Hex(0x8FA8E8)));
    }
}

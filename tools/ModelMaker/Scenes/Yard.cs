/*
 * Generates the files of the test scene: a kit with models and materials, a walk grid, animation
 * clips, particle textures and the JSON scene. Make yields them one after another, and Scene
 * describes the objects that use the kit. The scene refers to models and materials by path and
 * name, so renaming one in the kit breaks the reference. Height is shared by the ground model, the
 * walk grid and the path of the chair, which keeps all three in agreement on the hill.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>
/// The test scene for developers: a walled yard with flat ground, a hill, balls that fall and roll, and a row of exhibits
/// (content/builtin/Prefab/Yard/Row.json). It is part of the built-in assets.
/// </summary>
public static class Yard
{
    /// <summary>
    /// Side length in metres of the ground, the walls and the walk grid. Ground needs a multiple of
    /// 4 to end with whole slabs.
    /// </summary>
    const int Size = 64;
    const float WallHeight = 2.4f, WallDepth = 1;
    const string Folder = "Prefab/Yard/", Map = "test_yard";

    /// <summary>The balls in the yard. The first one must stay at this position, because the test scene pushes whatever is there when it starts.</summary>
    static readonly (Vector3 At, float Radius, int Kind)[] balls =
    [
        (new(15.5f, 1.2f, 15.5f), 0.6f, 0), (new(22, 6, 28), 0.8f, 1), (new(24.5f, 9, 30), 0.5f, 2), (new(38, 7, 27), 0.7f, 0),
        (new(20, 12, 33), 1.1f, 2), (new(36, 5, 34), 0.45f, 1), (new(29, 14, 36), 0.9f, 1),
    ];

    /// <summary>A single white point of the texture. If the region were larger, neighbouring colours would become visible at a distance.</summary>
    static readonly Patch plain = new(0.5f, (Trim.White.At(0, 0).Y + Trim.White.At(0, 1).Y) / 2, 0.5f, (Trim.White.At(0, 0).Y + Trim.White.At(0, 1).Y) / 2);

    /// <summary>
    /// The Kind of a ball is an index into this table, so an entry may only be removed if no ball
    /// uses it.
    /// </summary>
    static readonly (uint Ground, uint Thread)[] dyes = [(0xB5413A, 0xF0D79C), (0x2F6F6A, 0xE8E4D4), (0x3D4A7A, 0xE9B94E)];

    /// <summary>
    /// This is an iterator, so nothing is made until the caller enumerates the files.
    /// </summary>
    public static IEnumerable<ArtFile> Make()
    {
        // Scene needs these models again after they went into the kit, because it lists the
        // materials of their surfaces.
        Thing ground = Ground(), wall = Wall();
        // Scene does not place these itself. It only refers to the template Row for the exhibits.
        Thing[] wonders = [Chair(), Bearer(), Cart(), Stand(), Board()];
        Thing[] kinds = [.. dyes.Select((dye, i) => Ball($"ball_{i}", Palette.Hex(dye.Ground), Palette.Hex(dye.Thread)))];
        var kit = new Model("kit");
        kit.Things.AddRange([ground, wall, .. kinds, .. wonders]);
        kit.Paints.AddRange(Thing.Paints);
        // The settings in Scene refer to this paint by its name.
        kit.Paints.Add(new Paint("sky") { Extras = { ["shader"] = "Engine/Sky", ["top"] = "0.3 0.52 0.75 1", ["middle"] = "0.61 0.78 0.9 1", ["low"] = "0.9 0.93 0.9 1", ["cloud"] = "1 0.97 0.93 0.85" } });
        // Textures in this file repeat, which is necessary for stepping through their frames.
        kit.Paints.Add(new Paint("flower", "flower.png") { Extras = { ["shader"] = "Engine/Particle" } });
        kit.Paints.Add(new Paint("poem", "poem.png") { Extras = { ["shader"] = "Custom/Poem" } });
        // The keys are the file names that paints use, so they must match the names given above.
        kit.Pictures["flower.png"] = YardPictures.Flower;
        kit.Pictures["poem.png"] = YardPictures.Poem;
        kit.Pictures["trim.png"] = Trim.Png;
        kit.Pictures["leaves.png"] = Plants.Leaves;
        kit.Pictures["strands.png"] = Plants.Strands;
        kit.Pictures["stone.png"] = Ruins.Grain;
        yield return new ArtFile($"builtin/{Folder}kit.glb", GlbFile.Write(kit));
        // The static overload is used because this scene has no Place and is not Land.Size wide.
        // The blocked outer cells are exactly those covered by the walls, which are one metre
        // deep.
        yield return new ArtFile($"Map/{Map}.scn.txt.bytes", WalkGrid.Write(Map, Size, static (x, z) => Height(x, z), static (x, z) => x < 1 || z < 1 || x >= Size - 1 || z >= Size - 1, new Vector2(30, 20)));
        foreach (var way in Ways()) yield return new ArtFile($"builtin/{Folder}{way.File}.glb", way.Write());
        foreach (var file in ParticleTextures.Files("builtin/" + Folder.TrimEnd('/'), Folder, "glow", "spark", "smoke", "leaf", "petal", "shaft", "rune")) yield return file;
        yield return new ArtFile("builtin/Scenes/TestScene1.json", JsonSerializer.SerializeToUtf8Bytes(Scene(ground, wall, kinds)));
    }

    static JsonObject Scene(Thing ground, Thing wall, Thing[] kinds)
    {
        var air = new Air();
        // The collider uses the visible mesh, so balls roll over the hill exactly where it is
        // drawn.
        var floor = Put(ground, "ground", default, 0, new JsonObject { ["type"] = "MeshCollider", ["mesh"] = $":{Folder}kit/ground" });
        floor["layer"] = "Ground";
        // From a height of 6 and with a pitch of 19 degrees, the centre of the view meets the
        // ground about 17 metres ahead, near z = 25, where the balls come down.
        var camera = SceneFile.Object("Main Camera", new(30, 6, 8), [19, 0, 0], 1,
            new JsonObject { ["type"] = "Camera", ["fieldOfView"] = 40, ["near"] = 0.3f, ["far"] = 300, ["cullingMask"] = SceneFile.Seen() },
            new JsonObject { ["type"] = "AudioListener" });
        camera["tag"] = "MainCamera";
        // SunFrom is where the light comes from, but the object must point where it goes, hence
        // the half turn. A value of 200 becomes 20.
        var sun = SceneFile.Object("mainlight", default, [air.SunHeight, (air.SunFrom + 180) % 360, 0], 1,
            new JsonObject { ["type"] = "Light", ["kind"] = "Directional", ["colour"] = "FFE9C4", ["intensity"] = 0.95f, ["shadows"] = "Soft", ["shadowStrength"] = 0.85f });
        // Objects that only become active once the game is running.
        var play = SceneFile.Object("Yard", default, [0, 0, 0], 1);
        play["active"] = false;
        play["children"] = new JsonArray(SceneFile.Logic("SceneLogic", "Games.Scene.SceneLogic"), SceneFile.Logic("TestUI", "TestUI"));
        // The path refers to the inactive object above by its name, so both must change together.
        var start = SceneFile.Object("Start", default, [0, 0, 0], 1, new JsonObject { ["type"] = "TestSceneStart", ["m_SceneId"] = 20, ["m_Scene"] = "@/Yard" });
        return new JsonObject
        {
            ["settings"] = new JsonObject
            {
                ["fog"] = true, ["fogMode"] = "Linear", ["fogColour"] = "C9DCE2", ["fogStart"] = 60, ["fogEnd"] = 260, ["ambient"] = "8497B4", ["ambientGround"] = "665C58",
                ["sky"] = $":{Folder}kit/sky",
            },
            ["objects"] = new JsonArray(
            [
                camera, sun, floor, .. Walls(wall), .. balls.Select((ball, i) => Ball(kinds[ball.Kind], i, ball.At, ball.Radius)),
                new JsonObject { ["name"] = "UI Root", ["template"] = "builtin:Prefab/Logic/UI Root" }, play, start,
                new JsonObject { ["name"] = "Row", ["template"] = $"builtin:{Folder}Row" },
            ]),
        };
    }

    /// <summary>
    /// Places one wall model four times, turned by 90 degrees for the west and east sides. The
    /// colliders are 8 metres high although the walls are much lower, so that a ball that bounces
    /// above a wall stays in the yard.
    /// </summary>
    static IEnumerable<JsonObject> Walls(Thing wall)
    {
        // Moving the centre inwards by half the depth puts the outer face on the border of the
        // ground and the inner face one metre inside.
        const float middle = Size / 2f, edge = WallDepth / 2;
        foreach (var (at, yaw) in new[] { (new Vector3(middle, 0, edge), 0f), (new(middle, 0, Size - edge), 0), (new(edge, 0, middle), 90), (new(Size - edge, 0, middle), 90) })
            yield return Put(wall, "wall", at, yaw, new JsonObject
            {
                ["type"] = "BoxCollider", ["Center"] = new JsonArray(0, 4, 0), ["Size"] = new JsonArray(Size, 8, WallDepth),
            });
    }

    /// <summary>
    /// The model has a radius of 1 and is scaled by the radius of the ball. The collider is scaled
    /// with it and keeps 1, while the body gets the final radius. Multiples of 47 degrees give each
    /// ball a different yaw.
    /// </summary>
    static JsonObject Ball(Thing kind, int number, Vector3 at, float radius) => Put(kind, $"ball {number}", at, number * 47, radius,
        new JsonObject { ["type"] = "SphereCollider", ["Radius"] = 1 }, new JsonObject { ["type"] = "Body", ["Radius"] = radius, ["Mass"] = 200 });

    /// <summary>
    /// The fifth argument selects the overload: a component means a scale of 1, and a number is the
    /// scale itself.
    /// </summary>
    static JsonObject Put(Thing thing, string name, Vector3 at, float yaw, params JsonObject[] parts) => Put(thing, name, at, yaw, 1, parts);

    static JsonObject Put(Thing thing, string name, Vector3 at, float yaw, float scale, params JsonObject[] parts) => SceneFile.Object(name, at, [0, yaw, 0], scale,
    [
        new JsonObject
        {
            // One material for each surface, in the same order, because a renderer assigns
            // materials by position.
            ["type"] = "MeshRenderer", ["mesh"] = $":{Folder}kit/{thing.Name}", ["sharedMaterials"] = new JsonArray([.. thing.Surfaces.Select(s => (JsonNode)$":{Folder}kit/{s.Material}")]),
        },
        .. parts,
    ]);

    /// <summary>Returns the height of the ground, which is flat apart from a hill in the east.</summary>
    static float Height(float x, float z) => 2.6f * Land.Smooth(12, 2.5f, Vector2.Distance(new Vector2(x, z), new Vector2(49, 29)));

    /// <summary>Makes the ground from slabs four metres wide so that distances are easy to estimate.</summary>
    static Thing Ground() => new Thing("ground").Add(Thing.Craft, 60, s =>
    {
        // Each slab consists of four quads, so the hill bends every 2 metres while the pattern
        // keeps its 4.
        const int side = 4, step = 2;
        for (var x = 0; x < Size; x += step)
            for (var z = 0; z < Size; z += step)
            {
                // The integer divisions give the slab's column and row. For x = 2 and z = 4 they
                // are 0 and 1, and the odd sum selects the darker colour.
                s.Paint = Palette.Hex((x / side + z / side) % 2 == 0 ? 0xB9B2A2u : 0xA9A292u);
                // Every quad adds its own four corners instead of sharing them, which keeps the
                // edges between two colours sharp. The paint must be set before.
                int Corner(int a, int b) => s.Add(new(a, Height(a, b), b), plain.At(0, 0));
                // In this order the corners make the quad face upwards. The reverse would turn it
                // towards the ground.
                s.Quad(Corner(x, z), Corner(x, z + step), Corner(x + step, z + step), Corner(x + step, z));
            }
    });

    /// <summary>Returns clips that move the exhibits: around the foot of the hill, over it, and on the spot.</summary>
    static IEnumerable<Flight> Ways()
    {
        // The circle is centred 5 metres south of the hilltop. At t = 0 the chair is at z = 31,
        // only 2 metres from the top and at the full height of 2.6. At t = 0.5 it is at z = 17, 12
        // metres away, where the ground is flat. The yaw turns +z into the direction of travel,
        // which is +x at the start.
        const float radius = 7;
        yield return new Flight("way", "Chair").Add("round", 26, true, static t =>
        {
            var (sin, cos) = MathF.SinCos(t * MathF.Tau);
            float x = 49 + radius * sin, z = 24 + radius * cos;
            return (new(x, Height(x, z), z), 0, 90 + 360 * t);
        });
        // A clip with a constant pose, which holds the part at a height of 0.95 and turns it
        // around.
        yield return new Flight("seat", "Middle").Add("rest", 1, true, static _ => (new(0, 0.95f, 0), 0, 180));
        // The rider circles at 1.1 metres and rises and sinks twice per round, between 1.25 and
        // 1.75.
        yield return new Flight("circle", "Rider").Add("round", 5, true, static t => (new(1.1f * MathF.Sin(t * MathF.Tau), 1.5f + 0.25f * MathF.Sin(t * MathF.Tau * 2), 1.1f * MathF.Cos(t * MathF.Tau)), 0, 90 + 360 * t));
        // The hop peaks at 0.9 metres halfway through and is back at 0 at the end, where the
        // resting pose takes over without a jump in height.
        yield return new Flight("fall", "Struck").Add("hit", 0.8f, false, static t => (new(0, 0.9f * MathF.Sin(t * MathF.PI), 0), -300 * t, 0)).Add("rest", 1, true, static _ => default);
    }

    /// <summary>Makes a chair that faces -z.</summary>
    static Thing Chair() => new Thing("chair").Add(Thing.Craft, 40, s =>
    {
        s.Paint = Palette.Hex(0xA5382E);
        s.Box(new(0, 0.05f, 0), new(1, 0.14f, 1), plain);
        // The back is at +z, which makes -z the front.
        s.Box(new(0, 0.5f, 0.44f), new(1, 0.8f, 0.1f), plain);
        foreach (var x in new[] { -0.45f, 0.45f })
        {
            s.Box(new(x, 0.35f, 0), new(0.08f, 0.1f, 1), plain);
            foreach (var z in new[] { -0.44f, 0.44f }) s.Box(new(x, 0.7f, z), new(0.07f, 1.3f, 0.07f), plain);
        }
        s.Paint = Palette.Hex(0x4A5A6A);
        // The posts end at 1.35 and the canopy starts at 1.31, so they overlap and leave no gap.
        s.Box(new(0, 1.46f, 0), new(1.4f, 0.3f, 1.4f), plain, 0.2f);
        s.Paint = Palette.Hex(0xE9B94E);
        s.Ball(new(0, 1.66f, 0), new(0.1f), 2, patch: plain);
        s.Paint = Palette.Hex(0x8F6A46);
        // The carrying poles extend 1.6 metres beyond the seat at both ends, which leaves room for
        // bearers in front and behind.
        foreach (var x in new[] { -0.5f, 0.5f }) s.Box(new(x, 0, 0), new(0.08f, 0.08f, 4.2f), plain);
    });

    /// <summary>Makes a wooden figure that looks like a piece from a board game.</summary>
    static Thing Bearer() => new Thing("bearer").Add(Thing.Craft, 60, s =>
    {
        s.Paint = Palette.Hex(0x2F6F6A);
        // Rings run from top to bottom. The lower end stays open because it stands on the ground.
        s.Tube(10, [new Ring(new(0, 0.92f, 0), 0.13f, 0.13f, 0), new Ring(new(0, 0.55f, 0), 0.15f, 0.15f, 0.4f), new Ring(new(0, 0.06f, 0), 0.26f, 0.26f, 0.9f), new Ring(new(0, 0, 0), 0.26f, 0.26f, 1)], plain, closeTop: true);
        s.Paint = Palette.Hex(0xE3BE92);
        // The lowest point of the head is at 0.91, just inside the body, which ends at 0.92.
        s.Ball(new(0, 1.08f, 0), new(0.17f), 3, patch: plain);
        s.Paint = Palette.Hex(0xCDB074);
        s.Tube(10, [new Ring(new(0, 1.4f, 0), 0.02f, 0.02f, 0), new Ring(new(0, 1.16f, 0), 0.34f, 0.34f, 1)], plain);
    });

    /// <summary>Makes a cart that is pulled by its shaft, which extends along -x. The origin is between the wheels.</summary>
    static Thing Cart() => new Thing("cart").Add(Thing.Craft, 40, s =>
    {
        s.Paint = Palette.Hex(0x8F5A3C);
        s.Box(new(0.1f, 0.2f, 0), new(1.5f, 0.12f, 0.9f), plain);
        foreach (var z in new[] { -0.42f, 0.42f }) s.Box(new(0.1f, 0.42f, z), new(1.5f, 0.36f, 0.06f), plain);
        // The shaft reaches from x = -2.25 to -0.55 and so overlaps the front of the bed, which
        // starts at -0.65.
        s.Box(new(-1.4f, 0.2f, 0), new(1.7f, 0.08f, 0.1f), plain);
        s.Paint = Palette.Hex(0x5A4434);
        foreach (var z in new[] { -0.55f, 0.55f })
            for (var i = 0; i < 12; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
                // Twelve blocks form the rim. Its lowest point is 0.5 below the origin, so the
                // cart must be placed that much above the ground.
                s.Box(new(sin * 0.4f, cos * 0.4f, z), new(0.2f, 0.2f, 0.1f), plain);
                // The boxes cannot be rotated here, so each spoke is stretched along the axes by
                // its direction. The upright one is 0.07 wide and 0.32 high and reaches from 0.04
                // to 0.36, into the rim block that starts at 0.3.
                if (i % 2 == 0) s.Box(new(sin * 0.2f, cos * 0.2f, z), new(0.07f + 0.25f * MathF.Abs(sin), 0.07f + 0.25f * MathF.Abs(cos), 0.06f), plain);
            }
        s.Paint = Palette.Hex(0xE8A03A);
        // The balls are 0.4 apart but 0.48 wide, so they press together, and the sine shifts them
        // sideways out of a straight line.
        foreach (var x in new[] { -0.3f, 0.1f, 0.5f }) s.Ball(new(x, 0.46f, 0.1f * MathF.Sin(x * 9)), new(0.24f, 0.2f, 0.24f), 2, patch: plain);
    });

    /// <summary>Makes a pedestal for the exhibits.</summary>
    static Thing Stand() => new Thing("stand").Add(Thing.Craft, 30, s =>
    {
        s.Paint = Palette.Hex(0x5C6B78);
        s.Box(new(0, 0.1f, 0), new(2.4f, 0.2f, 2.4f), plain);
        s.Paint = Palette.Hex(0xE4DCCB);
        // The upper step ends at 0.3, which is the height at which exhibits have to stand.
        s.Box(new(0, 0.25f, 0), new(2.1f, 0.1f, 2.1f), plain);
    });

    /// <summary>Makes a board for displaying textures, one metre wide and high. It faces south.</summary>
    static Thing Board() => new Thing("board").Add(Thing.Craft, 0, s =>
    {
        // White leaves the colours of the texture unchanged. The texture's top row has the
        // coordinate 0, so the lower corners get 1.
        s.Paint = Vector4.One;
        s.Quad(s.Add(new(-0.5f, 0, 0), new(0, 1)), s.Add(new(-0.5f, 1, 0), new(0, 0)), s.Add(new(0.5f, 1, 0), new(1, 0)), s.Add(new(0.5f, 0, 0), new(1, 1)));
    });

    /// <summary>
    /// The wall runs along x and is centred on the origin, so that Walls can turn it in place.
    /// </summary>
    static Thing Wall() => new Thing("wall").Add(Thing.Craft, 0, s =>
    {
        s.Paint = Palette.Hex(0xE4DCCB);
        s.Box(new(0, WallHeight / 2, 0), new(Size, WallHeight, WallDepth), plain);
        s.Paint = Palette.Hex(0x4A5A6A);
        // The coping rests on top of the wall and projects by 0.2 on both sides. It is only
        // visual, as the collider is as deep as the wall.
        s.Box(new(0, WallHeight + 0.12f, 0), new(Size, 0.24f, WallDepth + 0.4f), plain);
    });

    /// <summary>Makes a ball wrapped in thread so that its rotation is visible.</summary>
    static Thing Ball(string name, Vector4 cloth, Vector4 thread) => new Thing(name).Add(Thing.Craft, 180, s => s.Ball(default, Vector3.One, 4, colour: p =>
    {
        // The angle around the axis in eighths of a turn, so a thread runs wherever it is close to
        // a whole number. Lines of longitude converge at the poles, and the factor below, which is
        // the radius at this height, keeps the threads equally wide. Limiting the square to 1
        // prevents the root of a negative number when rounding puts a point slightly outside the
        // ball.
        var round = MathF.Atan2(p.Z, p.X) / MathF.Tau * 8;
        return MathF.Abs(p.Y) < 0.08f || MathF.Abs(round - MathF.Round(round)) * MathF.Sqrt(1 - Math.Min(1, p.Y * p.Y)) < 0.09f ? thread : cloth;
    }, patch: plain));
}

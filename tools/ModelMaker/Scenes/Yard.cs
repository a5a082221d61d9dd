using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>A walled yard where those who build the game try things: flat ground, and balls that fall and roll. It ships with the program.</summary>
public static class Yard
{
    const int Size = 64;
    const float WallHeight = 2.4f, WallDepth = 1;
    const string Folder = "Prefab/Yard/", Map = "test_yard";

    /// <summary>The first lies where the scene begins with a push.</summary>
    static readonly (Vector3 At, float Radius, int Kind)[] balls =
    [
        (new(15.5f, 1.2f, 15.5f), 0.6f, 0), (new(22, 6, 28), 0.8f, 1), (new(24.5f, 9, 30), 0.5f, 2), (new(38, 7, 27), 0.7f, 0),
        (new(20, 12, 33), 1.1f, 2), (new(36, 5, 34), 0.45f, 1), (new(29, 14, 36), 0.9f, 1),
    ];

    /// <summary>A single point of the texture: from afar, wide surfaces would show what lies beside the white.</summary>
    static readonly Patch plain = new(0.5f, (Trim.White.At(0, 0).Y + Trim.White.At(0, 1).Y) / 2, 0.5f, (Trim.White.At(0, 0).Y + Trim.White.At(0, 1).Y) / 2);

    static readonly (uint Ground, uint Thread)[] dyes = [(0xB5413A, 0xF0D79C), (0x2F6F6A, 0xE8E4D4), (0x3D4A7A, 0xE9B94E)];

    public static IEnumerable<ArtFile> Make()
    {
        Thing ground = Ground(), wall = Wall();
        Thing[] kinds = [.. dyes.Select((dye, i) => Ball($"ball_{i}", Palette.Hex(dye.Ground), Palette.Hex(dye.Thread)))];
        var kit = new Model("kit");
        kit.Things.AddRange([ground, wall, .. kinds]);
        kit.Paints.AddRange(Thing.Paints);
        kit.Paints.Add(new Paint("sky") { Extras = { ["shader"] = "Engine/Sky", ["top"] = "0.3 0.52 0.75 1", ["middle"] = "0.61 0.78 0.9 1", ["low"] = "0.9 0.93 0.9 1", ["cloud"] = "1 0.97 0.93 0.85" } });
        kit.Pictures["trim.png"] = Trim.Png;
        kit.Pictures["leaves.png"] = Plants.Leaves;
        kit.Pictures["stone.png"] = Ruins.Grain;
        yield return new ArtFile($"builtin/{Folder}kit.glb", GlbFile.Write(kit));
        yield return new ArtFile($"Map/{Map}.scn.txt.bytes", WalkGrid.Write(Map, Size, static (_, _) => 0, static (x, z) => x < 1 || z < 1 || x >= Size - 1 || z >= Size - 1, new Vector2(30, 20)));
        yield return new ArtFile("builtin/Scenes/TestScene1.json", JsonSerializer.SerializeToUtf8Bytes(Scene(ground, wall, kinds)));
    }

    static JsonObject Scene(Thing ground, Thing wall, Thing[] kinds)
    {
        var air = new Air();
        var floor = Put(ground, "ground", default, 0, new JsonObject { ["type"] = "MeshCollider", ["mesh"] = $":{Folder}kit/ground" });
        floor["layer"] = "Ground";
        var camera = SceneFile.Object("Main Camera", new(30, 6, 8), [19, 0, 0], 1,
            new JsonObject { ["type"] = "Camera", ["fieldOfView"] = 40, ["near"] = 0.3f, ["far"] = 300, ["cullingMask"] = SceneFile.Seen() },
            new JsonObject { ["type"] = "AudioListener" });
        camera["tag"] = "MainCamera";
        var sun = SceneFile.Object("mainlight", default, [air.SunHeight, (air.SunFrom + 180) % 360, 0], 1,
            new JsonObject { ["type"] = "Light", ["kind"] = "Directional", ["colour"] = "FFE9C4", ["intensity"] = 0.95f, ["shadows"] = "Soft", ["shadowStrength"] = 0.85f });
        // What wakes only once the game stands.
        var play = SceneFile.Object("Yard", default, [0, 0, 0], 1);
        play["active"] = false;
        play["children"] = new JsonArray(SceneFile.Logic("SceneLogic", "Games.Scene.SceneLogic"), SceneFile.Logic("TestUI", "TestUI"));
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
            ]),
        };
    }

    static IEnumerable<JsonObject> Walls(Thing wall)
    {
        const float middle = Size / 2f, edge = WallDepth / 2;
        foreach (var (at, yaw) in new[] { (new Vector3(middle, 0, edge), 0f), (new(middle, 0, Size - edge), 0), (new(edge, 0, middle), 90), (new(Size - edge, 0, middle), 90) })
            yield return Put(wall, "wall", at, yaw, new JsonObject
            {
                ["type"] = "BoxCollider", ["Center"] = new JsonArray(0, 4, 0), ["Size"] = new JsonArray(Size, 8, WallDepth),
            });
    }

    static JsonObject Ball(Thing kind, int number, Vector3 at, float radius) => Put(kind, $"ball {number}", at, number * 47, radius,
        new JsonObject { ["type"] = "SphereCollider", ["Radius"] = 1 }, new JsonObject { ["type"] = "Body", ["Radius"] = radius, ["Mass"] = 200 });

    static JsonObject Put(Thing thing, string name, Vector3 at, float yaw, params JsonObject[] parts) => Put(thing, name, at, yaw, 1, parts);

    static JsonObject Put(Thing thing, string name, Vector3 at, float yaw, float scale, params JsonObject[] parts) => SceneFile.Object(name, at, [0, yaw, 0], scale,
    [
        new JsonObject
        {
            ["type"] = "MeshRenderer", ["mesh"] = $":{Folder}kit/{thing.Name}", ["sharedMaterials"] = new JsonArray([.. thing.Surfaces.Select(s => (JsonNode)$":{Folder}kit/{s.Material}")]),
        },
        .. parts,
    ]);

    /// <summary>Slabs of four metres, so that distances can be read off the ground.</summary>
    static Thing Ground() => new Thing("ground").Add(Thing.Craft, 0, s =>
    {
        const int side = 4;
        for (var x = 0; x < Size; x += side)
            for (var z = 0; z < Size; z += side)
            {
                s.Paint = Palette.Hex((x + z) / side % 2 == 0 ? 0xB9B2A2u : 0xA9A292u);
                var i = s.Add(new(x, 0, z), plain.At(0, 0));
                s.Add(new(x, 0, z + side), plain.At(0, 0));
                s.Add(new(x + side, 0, z + side), plain.At(0, 0));
                s.Add(new(x + side, 0, z), plain.At(0, 0));
                s.Quad(i, i + 1, i + 2, i + 3);
            }
    });

    static Thing Wall() => new Thing("wall").Add(Thing.Craft, 0, s =>
    {
        s.Paint = Palette.Hex(0xE4DCCB);
        s.Box(new(0, WallHeight / 2, 0), new(Size, WallHeight, WallDepth), plain);
        s.Paint = Palette.Hex(0x4A5A6A);
        s.Box(new(0, WallHeight + 0.12f, 0), new(Size, 0.24f, WallDepth + 0.4f), plain);
    });

    /// <summary>Wound with thread, so that one sees it roll.</summary>
    static Thing Ball(string name, Vector4 cloth, Vector4 thread) => new Thing(name).Add(Thing.Craft, 180, s => s.Ball(default, Vector3.One, 4, colour: p =>
    {
        var round = MathF.Atan2(p.Z, p.X) / MathF.Tau * 8;
        return MathF.Abs(p.Y) < 0.08f || MathF.Abs(round - MathF.Round(round)) * MathF.Sqrt(1 - Math.Min(1, p.Y * p.Y)) < 0.09f ? thread : cloth;
    }, patch: plain));
}

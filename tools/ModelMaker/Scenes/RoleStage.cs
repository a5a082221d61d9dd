using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>
/// The scenes in which players choose and create characters: the lake and the pass at sunset, with a position for each class. Everything is below one
/// root object, which the login shows and hides.
/// </summary>
public static class RoleStage
{
    /// <summary>The lighting of all login scenes. It must be the same in all of them, because they are loaded on top of each other.</summary>
    public static readonly Air Sunset = new()
    {
        SunHeight = 24, SunFrom = 150, Sun = 0xFFC48C, SunStrength = 0.95f, Sky = 0x7F7BA2, Ground = 0x64565E, Fog = 0xE9BFA6,
        FogStart = 25, FogEnd = 210,
        Zenith = 0x3C5596, Middle = 0xC79CB0, Horizon = 0xFFD0A0, Cloud = 0xFFC9B0, Shallow = 0x5E9AA0, Deep = 0x244A70,
    };

    static readonly string[] clips = ["chuchang_01", "chuchang_02", "chuchang_03", "chuchang02to03", "chuchang03to02"];

    /// <summary>The position of a character, and the direction it faces in degrees. The camera looks in the opposite direction.</summary>
    sealed record Spot(string Race, Vector2 At, float Faces)
    {
        public Vector2 Camera => At + new Vector2(MathF.Sin(Faces * MathF.PI / 180), MathF.Cos(Faces * MathF.PI / 180)) * 5.5f;
    }

    /// <summary>Returns the female and the male character of a class. The game's tables give them the same clothes and weapons.</summary>
    public static Model[] People(string race) => race == "youxia" ? [Studio.RangerFemale.Value, Studio.RangerMale.Value]
        : [Studio.Female.Value, Studio.Male.Value];

    static readonly (string Scene, Func<string, string, Air, Place> Place, Spot[] Spots)[] stages =
    [
        ("Login_RenZu", Lake, [new("renzu", new(91.8f, 55.6f), 118), new("youxia", new(111.5f, 56.5f), 205)]),
        ("Login_XianZu", Pass.Make, [new("xianzu", new(79, 65.5f), 188), new("wuzun", new(70.5f, 120), 176)]),
        ("Login_YaoZu", Pass.Make, [new("yaozu", new(76.6f, 98.5f), 262), new("quanshi", new(86.5f, 49), 235)]),
        ("Login_FeiYu", Lake, [new("feiyu", new(48.5f, 55.8f), 150)]),
    ];

    static Place Lake(string name, string root, Air air) => Village.Make(name, root, air);

    /// <summary>The scenes. Each is generated separately.</summary>
    public static IEnumerable<ArtWork> Works => stages.Select(static s => new ArtWork(s.Scene, () => Make(s.Scene, s.Place(s.Scene.ToLowerInvariant(), s.Scene, Sunset), s.Spots), IsLarge: true));

    static IEnumerable<ArtFile> Make(string name, Place place, Spot[] spots)
    {
        place.All.RemoveAll(a =>
        {
            var at = new Vector2(a.At.X, a.At.Z);
            // Keep small objects only near the characters, and remove those between the characters and the camera.
            if (a.Thing.Name == "barrels" && spots.Min(s => Vector2.Distance(s.At, at)) < 7) return true;
            return IsSmall(a) ? spots.Min(s => Vector2.Distance(s.At, at)) > 16 || spots.Min(s => Land.FromLine(at, s.At, s.Camera)) < 1.4f
                : a.Thing.Surfaces.Exists(s => s.Material == Thing.Crown) && spots.Min(s => Land.FromLine(at, s.At, s.Camera)) < 3.2f;
        });

        var folder = $"Scene/{name}.bundle";
        foreach (var file in place.Files(folder)) yield return file;
        Model[] people = [.. spots.SelectMany(s => People(s.Race)).Distinct()];
        foreach (var figure in people) yield return new ArtFile($"{folder}/{figure.Name}.glb", GlbFile.Write(figure, clips));
        foreach (var thing in people.Select(p => p.Held!.Value.Thing).DistinctBy(t => t.Name))
            yield return new ArtFile($"{folder}/{thing.Name}.glb", GlbFile.Write(thing));

        var scenery = SceneFile.Object("SceneRoot", default, [0, 0, 0], 1);
        scenery["active"] = false;
        scenery["children"] = new JsonArray([.. SceneFile.Scenery(place), .. spots.Select(s => Stand(s, place.Land.At(s.At)))]);
        var root = SceneFile.Object(name, default, [0, 0, 0], 1);
        root["children"] = new JsonArray([scenery, .. spots.Select(Info)]);
        yield return new ArtFile($"{folder}/{name}.json", SceneFile.Write(name, Sunset, root));
    }

    static bool IsSmall(Placed a) => a.Thing.Surfaces.Sum(s => s.Triangles.Count) < 600 && a.Thing.Solids.Count == 0;

    static JsonObject Info(Spot spot)
    {
        string Part(string name) => $"@../SceneRoot/{spot.Race}/{name}";
        return SceneFile.Object(spot.Race + "_xuanren_scene", default, [0, 0, 0], 1, new JsonObject
        {
            ["type"] = "NewPlayerSceneInfo", ["SceneRoot"] = "@../SceneRoot",
            ["NewPlayer1"] = Part("NewPlayer1"), ["NewPlayer2"] = Part("NewPlayer2"), ["CurrertPlayer"] = Part("CurrertPlayer"),
            ["ChooseCamera"] = Part("ChooseCamera"), ["SceneCamera"] = Part("SceneCamera"), ["SceneCamera2"] = Part("SceneCamera2"),
            ["SceneIdleCamera1"] = Part("SceneIdleCamera1"), ["SceneIdleCamera2"] = Part("SceneIdleCamera2"),
        });
    }

    static JsonObject Stand(Spot spot, float ground)
    {
        var stand = SceneFile.Object(spot.Race, new Vector3(spot.At.X, ground, spot.At.Y), [0, spot.Faces, 0], 1);
        var people = People(spot.Race);
        stand["children"] = new JsonArray(
            Figure("NewPlayer1", people[0]), Figure("NewPlayer2", people[1]), SceneFile.Object("CurrertPlayer", default, [0, 0, 0], 1),
            // The characters are above the centre of the image, because windows cover the lower part.
            Camera("ChooseCamera", 5.9f, 1.45f, 0.62f, 0.1f), Camera("SceneCamera", 5.9f, 1.35f, 0.60f, 0.1f, animated: true),
                Camera("SceneCamera2", 6.2f, 1.40f, 0.66f, 0.1f, animated: true),
            Camera("SceneIdleCamera1", 5.3f, 1.45f, 0.66f, 0.1f), Camera("SceneIdleCamera2", 5.6f, 1.5f, 0.72f, 0.1f));
        return stand;
    }

    static JsonObject Figure(string name, Model model)
    {
        var figure = SceneFile.Object(name, default, [0, 0, 0], 1,
            new JsonObject { ["type"] = "BoxCollider", ["center"] = new JsonArray(0, 0.9f, 0), ["size"] = new JsonArray(0.9f, 1.9f, 0.9f) },
            new JsonObject { ["type"] = "ClipPlayer", ["default"] = $":{model.Name}/chuchang_02" });
        figure["active"] = false;
        figure["template"] = $":{model.Name}";
        (var point, var thing) = model.Held!.Value;
        var held = SceneFile.Object(thing.Name, default, [0, 0, 0], 1);
        held["template"] = $":{thing.Name}";
        var bones = model.Skeleton!.Bones;
        for (var bone = model.Skeleton[point]; bone >= 0; bone = bones[bone].Parent)
            held = new JsonObject { ["name"] = bones[bone].Name, ["children"] = new JsonArray(held) };
        figure["children"] = new JsonArray(held);
        return figure;
    }

    /// <summary>Returns a camera in front of the character.</summary>
    /// <param name="aim">The height of the point that it looks at.</param>
    /// <param name="shift">An offset to the side, which makes room for the window beside the character.</param>
    static JsonObject Camera(string name, float away, float high, float aim, float shift, bool animated = false)
    {
        var pitch = MathF.Atan2(high - aim, away) * 180 / MathF.PI;
        var camera = SceneFile.Object(name, new Vector3(shift, high, away), [pitch, 180, 0], 1,
            new JsonObject
            {
                ["type"] = "Camera", ["fieldOfView"] = 30, ["near"] = 0.2f, ["far"] = 420, ["depth"] = 0.8f,
                ["cullingMask"] = SceneFile.Seen()
            });
        if (animated) ((JsonArray)camera["components"]!).Add(new JsonObject { ["type"] = "ClipPlayer" });
        camera["active"] = false;
        return camera;
    }
}

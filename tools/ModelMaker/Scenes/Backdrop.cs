using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>The scene behind the login windows: the lake at dusk, seen from its eastern shore. It is part of the built-in assets.</summary>
public static class Backdrop
{
    const string Folder = "Prefab/Login/";

    /// <summary>The sun sets behind the island. Everything else matches the character creation scenes, which are loaded on top of this one.</summary>
    static readonly Air air = RoleStage.Sunset with { SunHeight = 9, SunFrom = 291, Sun = 0xFFB678, SunStrength = 1.1f };

    static readonly Vector3 eye = new(91, 6.9f, 51.5f), aim = new(47, 6.55f, 63.3f);

    public static IEnumerable<ArtFile> Make()
    {
        var place = Village.Make("backdrop", "Backdrop", air, Folder);
        place.All.RemoveAll(a => !InSight(a));
        foreach (var file in place.Files("builtin/" + Folder.TrimEnd('/'))) yield return file;

        var root = SceneFile.Object("Backdrop", default, [0, 0, 0], 1);
        var way = Vector3.Normalize(aim - eye);
        root["children"] = new JsonArray([
            SceneFile.Object("Camera", eye, [-MathF.Asin(way.Y) * 180 / MathF.PI, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, 0], 1,
                new JsonObject { ["type"] = "Camera", ["fieldOfView"] = 36, ["near"] = 0.3f, ["far"] = 420, ["depth"] = 0.5f,
                    ["cullingMask"] = SceneFile.Seen() }),
            .. SceneFile.Scenery(place)]);
        yield return new ArtFile($"builtin/{Folder}Backdrop.json", JsonSerializer.SerializeToUtf8Bytes(root));
    }

    static bool InSight(Placed a)
    {
        Vector2 off = new Vector2(a.At.X - eye.X, a.At.Z - eye.Z), ahead = Vector2.Normalize(new Vector2(aim.X - eye.X, aim.Z - eye.Z));
        float along = Vector2.Dot(off, ahead), aside = MathF.Abs(off.X * ahead.Y - off.Y * ahead.X);
        var small = a.Thing.Name != "floating_lantern" && a.Thing.Surfaces.Sum(s => s.Triangles.Count) < 600 && a.Thing.Solids.Count == 0;
        return along > -6 && aside < 9 + along * 0.9f && (!small || along < 30);
    }
}

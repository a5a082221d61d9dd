using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>
/// A courtyard above the lake, where players can try out the skills of a new character. The character starts at a corner of the courtyard, which is
/// the origin of the scene. Everything is in the bundle of the window that shows it.
/// </summary>
public static class SkillStage
{
    const int Side = 22;
    const float Floor = 4, Lake = 3;
    const string Folder = "ui/prefab/RoleSkillPreview.bundle", Map = "skill_stage";

    /// <summary>The corner where the character starts, in the coordinates of the terrain.</summary>
    static readonly Vector2 corner = new(60, 60), middle = corner + new Vector2(Side / 2f);

    /// <summary>Returns the distance from the edge of the courtyard, which is negative inside.</summary>
    static float Outside(Vector2 p) => Math.Max(MathF.Abs(p.X - middle.X), MathF.Abs(p.Y - middle.Y)) - Side / 2f - 1.5f;

    /// <summary>Returns 0 behind the character, where there is land, and 1 in front, where the lake is.</summary>
    static float Ahead(Vector2 p) => Land.Smooth(-4, 9, Vector2.Dot(p - middle, Vector2.Normalize(Vector2.One)) + 2 * Noise.Cloud(p.X / 14, p.Y / 14, 2, 5));

    static float Shape(float x, float z)
    {
        var p = new Vector2(x, z);
        var away = Outside(p);
        var shore = Land.Smooth(0.5f, 7, away) * Ahead(p);
        var hills = Land.Smooth(34, 95, away + 5 * Noise.Cloud(x / 20, z / 20, 3, 9)) * (24 + 9 * Noise.Cloud(x / 24, z / 24, 3, 11));
        return float.Lerp(Floor + Land.Smooth(1, 6, away) * 0.5f * Noise.Cloud(x / 10, z / 10, 2, 3), 0.9f, shore) + hills;
    }

    static Vector4 Colour(Land land, float x, float z)
    {
        var p = new Vector2(x, z);
        float h = land.Height(x, z), wild = Noise.Cloud(x / 8, z / 8, 3, 21);
        var grass = Palette.Mix(Palette.Hex(0x7A8F45), Palette.Hex(0xB59F55), 0.5f + 0.6f * wild);
        grass = Palette.Mix(grass, Palette.Hex(0xA59C8C).Fade(0), Land.Smooth(0.6f, 1.1f, land.Slope(x, z)));
        var sand = Palette.Mix(Palette.Hex(0xC9B28A), grass, Land.Smooth(Lake + 0.2f, Lake + 0.8f, h + 0.2f * wild));
        return Palette.Mix(Palette.Hex(0x8E8069).Fade(0), sand, Land.Smooth(-0.8f, 0.4f, Outside(p) + 0.4f * wild));
    }

    static readonly Land land = new() { Shape = Shape, Colour = Colour, Water = static (_, _) => Lake };

    public static IEnumerable<ArtFile> Make()
    {
        var place = new Place(Map, "SkillStage", land, RoleStage.Sunset, 31) { Entry = corner, Open = static p => Outside(p) < 1 };
        place.Put(Paving.Worn("court", land, middle, Side * 0.72f, 1.7f), middle.X, middle.Y);
        Furnish(place);
        foreach (var file in place.Files(Folder)) yield return file;

        var scenery = SceneFile.Object("Court", new Vector3(-corner.X, 0, -corner.Y), [0, 0, 0], 1);
        scenery["children"] = new JsonArray([.. SceneFile.Scenery(place)]);
        yield return new ArtFile($"{Folder}/Court.json", JsonSerializer.SerializeToUtf8Bytes(scenery));
        yield return new ArtFile($"Map/{Map}.scn.txt.bytes", WalkGrid.Write(Map, Side + 1, static (_, _) => Floor, static (x, z) => x >= Side || z >= Side, Vector2.Zero));
    }

    static void Furnish(Place place)
    {
        Thing lantern = Ruins.StoneLantern(), banner = Ruins.Banner();
        for (var i = 0; i < 5; i++)
        {
            var along = 1 + i * 5.2f;
            place.Put(lantern, corner.X + along, corner.Y + Side + 1.1f, 0, 1.2f);
            place.Put(lantern, corner.X + Side + 1.1f, corner.Y + along, 90, 1.2f);
        }
        place.Put(banner, corner.X - 1.5f, corner.Y + Side + 1.2f, 45, 1.3f);
        place.Put(banner, corner.X + Side + 1.2f, corner.Y - 1.5f, 45, 1.3f);
        var floating = Lakeside.FloatingLantern();
        place.Scatter(260, 5, static p => land.Depth(p.X, p.Y) > 0.8f && Outside(p) < 40 ? 0.5f : 0, 0.9f, 1.3f, floating);
        for (var i = 0; i < place.All.Count; i++)
            if (place.All[i].Thing == floating) place.All[i] = place.All[i] with { At = place.All[i].At with { Y = Lake } };

        // Keep trees away from the corner where the character starts, because they would block the camera's view.
        static float Wood(Vector2 p) => land.Depth(p.X, p.Y) < -0.5f && Outside(p) > 2 && Vector2.Distance(p, corner) > 24 && land.Slope(p.X, p.Y) < 1.2f ? 0.7f : 0;
        Thing maple = Plants.Tree("maple_red", 12, 4.6f, 2.1f, Palette.Hex(0x8E3A2E), Palette.Hex(0xE8834A), 6), pine = Plants.Pine("pine", 4, 8.5f, 2.2f);
        place.Scatter(1500, 6, Wood, 0.9f, 1.4f, maple, pine, pine);
        place.Scatter(500, 1.2f, static p => land.Depth(p.X, p.Y) is > 0 and < 0.7f && Outside(p) < 30 ? 0.6f : 0, 0.8f, 1.2f, Plants.Reeds());
    }
}

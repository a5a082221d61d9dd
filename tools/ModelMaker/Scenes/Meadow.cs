using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>
/// An area of grass that bends under the feet of characters. Depending on the graphics settings, the game either merges its tufts into one animated
/// mesh, or draws them one by one without animation, which is cheaper.
/// </summary>
public sealed record Meadow(string Root, string Name, Placed[] Tufts)
{
    const int Size = 16;

    /// <summary>The name of the group with dense grass, which is only shown at high graphics settings.</summary>
    public const string Lush = "Lush";

    public const string Reeds = "Reedbeds";

    public static IEnumerable<Meadow> Of(Place place) => place.All.Where(a => Holds(place, a)).GroupBy(a => (Root: a.Thing.OnlyOnHigh ? Lush : a.Thing.HiddenOnLow ? "Meadows" : Reeds, X: (int)a.At.X / Size, Z: (int)a.At.Z / Size))
        .Select(cell => new Meadow(cell.Key.Root, $"{cell.Key.X}_{cell.Key.Z}", [.. cell]));

    /// <summary>Whether an object belongs to a meadow. Only plants that sway in the wind can bend.</summary>
    public static bool Holds(Place place, Placed a) => (a.Thing.OnlyOnHigh || place.Trodden(new Vector2(a.At.X, a.At.Z)))
        && a.Thing.Surfaces.TrueForAll(s => s.Material == Thing.Leaf && s.Vertices.Exists(v => v.Colour.W is > 0 and < 1));

    public static JsonObject Write(Place place, string root, Meadow[] meadows)
    {
        var all = SceneFile.Object(root, default, [0, 0, 0], 1);
        all["layer"] = "SmallObject";
        if (root == Lush) all["active"] = false;
        else if (meadows[0].Tufts[0].Thing.HiddenOnLow) all["tag"] = "MiscObjSmall";
        all["children"] = new JsonArray([.. meadows.SelectMany(meadow => meadow.Write(place))]);
        return all;
    }

    IEnumerable<JsonNode> Write(Place place)
    {
        var tufts = SceneFile.Object("Tufts_" + Name, default, [0, 0, 0], 1);
        tufts["children"] = new JsonArray([.. Tufts.Select((a, i) => SceneFile.Put(place, a, i))]);
        yield return tufts;
        var whole = SceneFile.Object(Name, default, [0, 0, 0], 1, new JsonObject { ["type"] = "MeshRenderer", ["sharedMaterials"] = new JsonArray($":{place.Folder}meadow"), ["castsShadow"] = false },
            new JsonObject { ["type"] = "CombineVegeGroupRT", ["rootObj"] = "@../Tufts_" + Name }, new JsonObject { ["type"] = "MassiveGrassManager" }, new JsonObject { ["type"] = "VegeCollisionTriggerBatched" });
        if (Root != Lush) whole["active"] = false;
        yield return whole;
    }
}

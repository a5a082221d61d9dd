using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>A still body of water, with reflections at high graphics settings and ripples around characters who wade in it.</summary>
public sealed record Lake(float Level, params Vector2[] Outline)
{
    public const string Mirror = "mirror", Waterline = "waterline";

    /// <summary>The name of the ripple texture.</summary>
    public const string Ring = "ripple";

    public IEnumerable<JsonObject> Write(Place place)
    {
        var mirror = SceneFile.Object(Mirror, default, [0, 0, 0], 1,
            new JsonObject { ["type"] = "MeshRenderer", ["mesh"] = $":{place.Folder}kit/water", ["sharedMaterials"] = new JsonArray($":{place.Folder}kit/{Mirror}") },
            new JsonObject { ["type"] = "ReflectionWater", ["offset"] = new JsonArray(0, Level, 0), ["m_ReflectFog"] = true });
        (mirror["layer"], mirror["active"]) = ("Water", false);
        yield return mirror;
        // The foam is on this layer so that it is neither tinted nor reflected.
        var rim = SceneFile.Object(Waterline, default, [0, 0, 0], 1, SceneFile.Renderer(place, place.Waterline!));
        rim["layer"] = "NoShadow";
        yield return rim;
        yield return Wading("Lake", Outline, Level, Rings(place.Folder, 1), new JsonObject { ["type"] = "WaterArea" });
    }

    /// <summary>Returns an area of shallow water, which shows ripples around the feet of characters.</summary>
    public static JsonObject Wading(string name, Vector2[] outline, float level, JsonObject rings, JsonObject area)
    {
        (area["waterPlane"], area["waterEffect"]) = ("@Surface", "@Rings");
        var o = SceneFile.Object(name, default, [0, 0, 0], 1, Climate.Shape(outline, 0), area);
        o["children"] = new JsonArray(SceneFile.Object("Surface", new(0, level, 0), [0, 0, 0], 1), rings);
        return o;
    }

    public static JsonObject Rings(string folder, float size)
    {
        var rings = new Emitter("Rings", Ring)
        {
            Rate = 4.5f, Life = 1.5f, Speed = 0, Spread = 0, Size = 1.5f * size, Box = new(0.04f), Facing = "Ground", Grows = (0.28f, 1.2f), Colours = ["F4FCFF00", "F4FCFFB0", "F4FCFF58", "F4FCFF00"],
        }.Write(folder);
        rings["active"] = false;
        return rings;
    }
}

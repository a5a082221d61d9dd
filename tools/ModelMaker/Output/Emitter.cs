using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>The settings of a particle system in a scene or an effect.</summary>
public sealed record Emitter(string Name, string Texture)
{
    public float Rate { get; init; }
    public int Burst { get; init; }
    public float Life { get; init; } = 1;
    public float Speed { get; init; }
    public float Size { get; init; } = 0.2f;
    public float Spread { get; init; } = 0.5f;
    public string Shape { get; init; } = "Sphere";
    public Vector3 Box { get; init; } = new(0.1f);
    public float Angle { get; init; } = 25;
    public float Gravity { get; init; }
    public float Drag { get; init; }
    public float Spin { get; init; }
    public float Duration { get; init; } = 1;
    public float Delay { get; init; }
    public bool Loop { get; init; } = true;
    public bool Local { get; init; }
    public string Facing { get; init; } = "Camera";
    public float Stretch { get; init; } = 0.1f;
    /// <summary>The colours over the lifetime of a particle, as "RRGGBBAA".</summary>
    public string[] Colours { get; init; } = ["FFFFFF00", "FFFFFFFF", "FFFFFF00"];
    /// <summary>The relative size of a particle at the start and the end of its lifetime.</summary>
    public (float From, float To) Grows { get; init; } = (1, 1);
    public Vector3 At { get; init; }
    public float[] Turn { get; init; } = [0, 0, 0];
    /// <summary>The height above the ground at which particles follow the terrain, or null if they do not.</summary>
    public float? AboveGround { get; init; }

    /// <summary>Returns the particle system in the template format.</summary>
    /// <param name="assets">A prefix for the material's name, used where several effects share a bundle.</param>
    public JsonObject Write(string assets = "")
    {
        JsonObject system = new()
        {
            ["type"] = "Particles", ["rate"] = Rate, ["burst"] = Burst, ["lifetime"] = Life, ["startSpeed"] = Speed, ["startSize"] = Size,
            ["spread"] = Spread,
            ["shape"] = Shape, ["shapeSize"] = new JsonArray(Box.X, Box.Y, Box.Z), ["angle"] = Angle, ["gravity"] = Gravity,
            ["drag"] = Drag, ["spin"] = Spin, ["randomTurn"] = Facing == "Camera",
            ["duration"] = Duration, ["loop"] = Loop, ["local"] = Local, ["maximum"] = (int)(Rate * Life * 1.6f) + Burst + 8,
            ["colours"] = new JsonArray([.. Colours.Select(c => (JsonNode)c)]),
        };
        if (Delay > 0) system["delay"] = Delay;
        if (Grows != (1, 1)) system["sizeOverLife"] = new JsonArray(new JsonArray(0, Grows.From), new JsonArray(1, Grows.To));
        var renderer = new JsonObject { ["type"] = "ParticleRenderer", ["facing"] = Facing, ["stretch"] = Stretch, ["sharedMaterials"] = new JsonArray($":{assets}{Texture}") };
        JsonObject[] all = AboveGround is { } height ? [system, renderer, new JsonObject { ["type"] = "GroundEffect", ["GroundOffset"] = height }] : [system, renderer];
        return SceneFile.Object(Name, At, Turn, 1, all);
    }
}

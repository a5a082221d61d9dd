using System.Numerics;

namespace ModelMaker;

/// <summary>A material.</summary>
/// <param name="Picture">The name of the texture, or null to use only vertex colours.</param>
/// <param name="Extras">Shader settings that glTF does not support, such as "shader" and "sway".</param>
public sealed record Paint(string Name, string? Picture = null, bool CutOut = false, bool Clear = false, bool Glow = false,
    bool BothSides = false)
{
    public Dictionary<string, string> Extras { get; init; } = [];

    /// <summary>The name of a texture that marks the areas that can be dyed, with hair in red and cloth in green.</summary>
    public string? DyeMask { get; init; }
}

/// <summary>An animation clip, with the rotation of each bone relative to its parent and the position of the body in every frame.</summary>
public sealed record Clip(string Name, float Length, bool Loops, float GroundSpeed, Quaternion[][] Turns, Vector3[] Body)
{
    public const float Rate = 30;

    /// <summary>Methods that are called on the character's components while the clip plays.</summary>
    public IReadOnlyList<(float Time, string Method, int Argument)> Events { get; init; } = [];
}

/// <summary>The contents of a .glb file.</summary>
public sealed class Model(string name)
{
    public string Name { get; } = name;
    /// <summary>The mesh of a character or a single object.</summary>
    public List<Surface> Surfaces { get; } = [];
    /// <summary>The meshes of a scene, each with its own name.</summary>
    public List<Thing> Things { get; } = [];
    public Skeleton? Skeleton { get; init; }
    /// <summary>Attachment points for effects on objects without bones. Only objects with such points can be used as the body of a game object.</summary>
    public List<(string Name, Vector3 Place)> Points { get; } = [];
    /// <summary>The weapon shown in previews, and its attachment point. In the game, tables determine what a character holds.</summary>
    public (string Point, Model Thing)? Held { get; init; }
    public List<Clip> Clips { get; } = [];
    public List<Paint> Paints { get; } = [];

    /// <summary>The textures as PNG files, keyed by name. They are embedded in the model.</summary>
    public Dictionary<string, byte[]> Pictures { get; } = [];

    public int TriangleCount => Surfaces.Concat(Things.SelectMany(t => t.Surfaces)).Sum(s => s.Triangles.Count / 3);
}

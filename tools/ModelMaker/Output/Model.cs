using System.Numerics;

namespace ModelMaker;

/// <summary>How a surface is to be drawn.</summary>
/// <param name="Picture">File name in the textures folder, or null for plain vertex colours.</param>
/// <param name="Extras">Words for the renderer that glTF has no place for: "shader", "sway" and the like.</param>
public sealed record Paint(string Name, string? Picture = null, bool CutOut = false, bool Clear = false, bool Glow = false,
    bool BothSides = false)
{
    public Dictionary<string, string> Extras { get; init; } = [];

    /// <summary>A picture of what the game may dye: hair in red, cloth in green.</summary>
    public string? DyeMask { get; init; }
}

/// <summary>A movement: for every frame how each joint is turned against its parent, and where the body stands.</summary>
public sealed record Clip(string Name, float Length, bool Loops, float GroundSpeed, Quaternion[][] Turns, Vector3[] Body)
{
    public const float Rate = 30;

    /// <summary>Calls to the figure's components while the clip plays.</summary>
    public IReadOnlyList<(float Time, string Method, int Argument)> Events { get; init; } = [];
}

/// <summary>Everything that goes into one .glb file.</summary>
public sealed class Model(string name)
{
    public string Name { get; } = name;
    /// <summary>The one mesh of a figure or a held thing.</summary>
    public List<Surface> Surfaces { get; } = [];
    /// <summary>The meshes of a scene, each under its own name.</summary>
    public List<Thing> Things { get; } = [];
    public Skeleton? Skeleton { get; init; }
    /// <summary>Places for effects at things that have no joints. A thing with such a place can serve as a body.</summary>
    public List<(string Name, Vector3 Place)> Points { get; } = [];
    /// <summary>What the figure carries, and at which point. The game hangs it there by its tables.</summary>
    public (string Point, Model Thing)? Held { get; init; }
    public List<Clip> Clips { get; } = [];
    public List<Paint> Paints { get; } = [];

    /// <summary>Pictures by name, PNG bytes; they are written beside the models and packed into them.</summary>
    public Dictionary<string, byte[]> Pictures { get; } = [];

    public int TriangleCount => Surfaces.Concat(Things.SelectMany(t => t.Surfaces)).Sum(s => s.Triangles.Count / 3);
}

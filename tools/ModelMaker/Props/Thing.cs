using System.Numerics;

namespace ModelMaker;

/// <summary>An area where an object blocks movement, seen from above, in the object's local space.</summary>
public readonly record struct Solid(Vector2 Centre, Vector2 Half, bool Round)
{
    public static Solid Circle(float radius, float x = 0, float z = 0) => new(new Vector2(x, z), new Vector2(radius), true);

    public static Solid Box(float width, float depth, float x = 0, float z = 0) => new(new Vector2(x, z), new Vector2(width, depth) / 2,
        false);

    public bool Holds(Vector2 at, float margin)
    {
        var off = at - Centre;
        return Round ? off.Length() < Half.X + margin : MathF.Abs(off.X) < Half.X + margin && MathF.Abs(off.Y) < Half.Y + margin;
    }
}

/// <summary>A model that can be placed in a scene many times.</summary>
public sealed class Thing(string name)
{
    public string Name { get; } = name;
    public List<Surface> Surfaces { get; } = [];
    public List<Solid> Solids { get; } = [];
    public float Height => Surfaces.SelectMany(s => s.Vertices).Select(v => v.Position.Y).DefaultIfEmpty().Max();

    /// <summary>The radius around the object's origin that contains all areas where it blocks movement.</summary>
    public float Reach { get; private set; }

    /// <summary>
    /// Whether the camera treats the object as solid even though it has gaps, like the branches of a willow. It then gets a box collider instead of a
    /// mesh collider.
    /// </summary>
    public bool BlocksCamera { get; init; }

    /// <summary>
    /// Returns the height of the surface that characters walk on, in local space, or null where there is none. The function itself is null for
    /// objects that cannot be walked on.
    /// </summary>
    public Func<Vector2, float?>? Deck { get; set; }

    /// <summary>Whether the object is hidden at low graphics settings.</summary>
    public bool HiddenOnLow { get; private set; }

    /// <summary>Whether the object is only shown at high graphics settings.</summary>
    public bool OnlyOnHigh { get; init; }

    public Thing HideOnLow()
    {
        HiddenOnLow = true;
        return this;
    }

    /// <summary>The material of buildings and furniture: the trim texture multiplied by the vertex colour.</summary>
    public const string Craft = "craft";
    /// <summary>The material of leaves and grass. The alpha of the vertex colour controls how far the wind moves a vertex.</summary>
    public const string Leaf = "leaf";
    /// <summary>The material of treetops. It is like the material of leaves, but with a texture of many small leaves.</summary>
    public const string Crown = "crown";
    /// <summary>The material of hanging twigs, which are cut out of a texture.</summary>
    public const string Strands = "strands";
    /// <summary>The material of rocks and hewn stone, with a texture of grain and cracks.</summary>
    public const string Stone = "stone";
    /// <summary>The material of paper lanterns and lit windows.</summary>
    public const string Lamp = "lamp";

    /// <summary>Adds a shape to the surface with the given material and calculates its normals.</summary>
    /// <param name="laid">Whether the shape itself sets the texture coordinates for leaves or stone.</param>
    public Thing Add(string material, float crease, Action<Surface> shape, bool laid = false)
    {
        var surface = Surfaces.Find(s => s.Material == material);
        if (surface == null) Surfaces.Add(surface = new Surface(material));
        surface.Paint = Vector4.One;
        var mark = surface.Here();
        shape(surface);
        if (material is Crown or Stone && !laid) surface.Wrap(mark, material == Crown ? 0.42f : 0.36f);
        surface.Round(crease, mark);
        return this;
    }

    public Thing Blocks(params Solid[] solids)
    {
        Solids.AddRange(solids);
        Reach = Solids.Max(static s => s.Centre.Length() + s.Half.Length());
        return this;
    }

    /// <summary>The game recognises surfaces that become shiny in the rain by the name of this shader.</summary>
    const string Wettable = "Custom/Custom Bump Specular VF";

    public static List<Paint> Paints =>
    [
        new(Craft, "trim.png") { Extras = { ["shader"] = Wettable } },
        new(Leaf, BothSides: true) { Extras = { ["sway"] = "0.25" } },
        new(Crown, "leaves.png") { Extras = { ["sway"] = "0.25" } },
        new(Strands, "strands.png", CutOut: true, BothSides: true) { Extras = { ["sway"] = "0.3" } },
        new(Stone, "stone.png") { Extras = { ["shader"] = Wettable } },
        new(Lamp, "trim.png") { Extras = { ["glow"] = "0.9" } },
    ];
}

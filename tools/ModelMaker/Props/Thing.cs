using System.Numerics;

namespace ModelMaker;

/// <summary>Ground that a thing takes away from walkers, seen from above in the thing's own space.</summary>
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

/// <summary>A mesh that a scene uses again and again.</summary>
public sealed class Thing(string name)
{
    public string Name { get; } = name;
    public List<Surface> Surfaces { get; } = [];
    public List<Solid> Solids { get; } = [];
    public float Height => Surfaces.SelectMany(s => s.Vertices).Select(v => v.Position.Y).DefaultIfEmpty().Max();

    /// <summary>How far it blocks the way, from its middle.</summary>
    public float Reach { get; private set; }

    /// <summary>Hides others as a whole, though one can look through its gaps.</summary>
    public bool Veil { get; init; }

    /// <summary>How high a walker stands on it, in its own space; none where one can't.</summary>
    public Func<Vector2, float?>? Deck { get; set; }

    /// <summary>Nobody misses it where the device draws little.</summary>
    public bool Trifle { get; private set; }

    /// <summary>Only drawn where the device draws a lot.</summary>
    public bool Luxury { get; init; }

    public Thing AsTrifle()
    {
        Trifle = true;
        return this;
    }

    /// <summary>Built parts: the trim texture times the colour.</summary>
    public const string Craft = "craft";
    /// <summary>Leaves and grass: the colour's alpha says how far the wind moves them.</summary>
    public const string Leaf = "leaf";
    /// <summary>Crowns of trees: as leaves, under a picture of many small ones.</summary>
    public const string Crown = "crown";
    /// <summary>Hanging twigs, cut out of a picture.</summary>
    public const string Strands = "strands";
    /// <summary>Rocks and hewn stone, under a picture of grain and cracks.</summary>
    public const string Stone = "stone";
    /// <summary>Paper lanterns and lit windows.</summary>
    public const string Lamp = "lamp";

    /// <summary>Adds to the surface of one material, and rounds what was added.</summary>
    /// <param name="laid">The shape lays the picture of leaves or stone itself.</param>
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

    /// <summary>By this name the game finds what rain makes shine.</summary>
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

using System.Numerics;

namespace ModelMaker;

/// <summary>The lighting and atmosphere of a scene. Colours are in sRGB.</summary>
public sealed record Air
{
    /// <summary>The height of the sun above the horizon, in degrees. <see cref="SunFrom"/> is its compass direction (0 is north, 90 is east).</summary>
    public float SunHeight { get; init; } = 42;
    public float SunFrom { get; init; } = 215;
    public uint Sun { get; init; } = 0xFFE9C4;
    public float SunStrength { get; init; } = 0.9f;
    public uint Sky { get; init; } = 0x8497B4;
    public uint Ground { get; init; } = 0x665C58;
    public uint Fog { get; init; } = 0xC9DCE2;
    public float FogStart { get; init; } = 35;
    public float FogEnd { get; init; } = 230;
    public uint Zenith { get; init; } = 0x4C86C0;
    public uint Middle { get; init; } = 0x9CC8E4;
    public uint Horizon { get; init; } = 0xE6EDE6;
    public uint Cloud { get; init; } = 0xFFF8EE;
    public uint Shallow { get; init; } = 0x58B3AC;
    public uint Deep { get; init; } = 0x1F5F7C;

    public Vector3 ToSun
    {
        get
        {
            float up = SunHeight * MathF.PI / 180, round = SunFrom * MathF.PI / 180;
            return new Vector3(MathF.Sin(round) * MathF.Cos(up), MathF.Sin(up), MathF.Cos(round) * MathF.Cos(up));
        }
    }
}

/// <summary>An object at a position in a scene.</summary>
public sealed record Placed(Thing Thing, Vector3 At, float Yaw, float Scale)
{
    public Matrix4x4 Matrix => Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateRotationY(Yaw * MathF.PI / 180) * Matrix4x4.CreateTranslation(At);

    /// <summary>Converts a point in the scene to the object's local space, seen from above.</summary>
    public Vector2 Inside(Vector2 p)
    {
        var off = p - new Vector2(At.X, At.Z);
        float a = Yaw * MathF.PI / 180, sin = MathF.Sin(a), cos = MathF.Cos(a);
        return new Vector2(off.X * cos - off.Y * sin, off.X * sin + off.Y * cos) / Scale;
    }
}

/// <summary>An ambient sound of a scene.</summary>
/// <param name="Far">The distance at which it becomes inaudible, in metres.</param>
/// <param name="Chance">The chance that it is played, in percent, or 0 for a continuous sound.</param>
/// <param name="Rest">The pause between two attempts to play it, in seconds.</param>
public sealed record AmbientSound(string Sound, Vector3 At, float Far, float Loud, int Chance = 0, float Rest = 0);

/// <summary>A scene that is being built: its terrain and everything on it.</summary>
public sealed class Place(string name, string root, Land land, Air air, uint seed)
{
    readonly Dice dice = new(seed);
    readonly List<Placed> solid = [];
    readonly List<Thing> landMeshes = [.. land.Meshes()];

    public string Name => name;
    /// <summary>The name of the scene's root object.</summary>
    public string Root => root;
    public Land Land => land;
    public Air Air => air;
    public List<Placed> All { get; } = [];
    /// <summary>Particles in the air, such as leaves, spray and fireflies.</summary>
    public List<Emitter> Emitters { get; } = [];
    /// <summary>Objects that change during the game.</summary>
    public List<Group> Groups { get; } = [];
    public List<Flight> Flights { get; } = [];
    public List<AmbientSound> AmbientSounds { get; } = [];
    /// <summary>Areas with enemies taller than a player, and the angle in degrees by which the camera is tilted down further there.</summary>
    public (Vector2 At, float Radius, float Further)[] TallEnemies { get; set; } = [];
    /// <summary>The day cycle and weather, or null if neither changes.</summary>
    public Climate? Climate { get; set; }
    /// <summary>A lake with reflections and shallow water, or null.</summary>
    public Lake? Lake { get; set; }
    Thing? waterline;
    /// <summary>The foam around objects in the lake. Read this only after all objects have been placed.</summary>
    public Thing? Waterline => waterline ??= Lake != null ? ModelMaker.Waterline.Of(this) : null;
    /// <summary>Positions of decals, which show worn ground and fallen petals.</summary>
    public Vector2[] Marks { get; set; } = [];
    /// <summary>Whether characters are likely to walk over a position, for example beside a road. Grass there has to bend.</summary>
    public Func<Vector2, bool> Trodden { get; set; } = _ => false;
    public required Vector2 Entry { get; init; }
    /// <summary>Positions that can only be reached by leaping.</summary>
    public Vector2[] Lookouts { get; init; } = [];
    public float EntryYaw { get; init; }
    /// <summary>A prefix for asset names, used where several scenes share a bundle.</summary>
    public string Folder { get; init; } = "";
    /// <summary>Whether a position is outside the camera's view, so players must not walk there.</summary>
    public Func<Vector2, bool> Unseen { get; init; } = _ => false;
    /// <summary>Whether a position is kept free of scattered objects.</summary>
    public Func<Vector2, bool> Open { get; init; } = _ => false;

    public Placed Put(Thing thing, float x, float z, float yaw = 0, float scale = 1, float? y = null)
    {
        var placed = new Placed(thing, new Vector3(x, y ?? land.Height(x, z), z), yaw, scale);
        All.Add(placed);
        if (thing.Solids.Count > 0) solid.Add(placed);
        return placed;
    }

    /// <summary>Scatters objects at random.</summary>
    /// <param name="apart">The minimum distance between two objects.</param>
    /// <param name="wanted">Returns the probability that an object is placed at a position.</param>
    public void Scatter(int tries, float apart, Func<Vector2, float> wanted, float small, float large, params Thing[] things)
    {
        var taken = new Dictionary<(int, int), List<Vector2>>();
        var cell = Math.Max(apart, 1);
        for (var i = 0; i < tries; i++)
        {
            var p = new Vector2(dice.Between(1, Land.Size - 1), dice.Between(1, Land.Size - 1));
            var thing = things[dice.Below(things.Length)];
            float yaw = dice.Between(0, 360), scale = dice.Between(small, large);
            if (dice.Next() >= wanted(p) || Open(p) || IsBuilt(p, 0.5f)) continue;
            (var x, var z) = ((int)(p.X / cell), (int)(p.Y / cell));
            var crowded = false;
            for (var dz = -1; dz <= 1; dz++)
                for (var dx = -1; dx <= 1; dx++)
                    if (taken.TryGetValue((x + dx, z + dz), out var others)) crowded |= others.Exists(o => Vector2.Distance(o,
                        p) < apart);
            if (crowded) continue;
            if (!taken.TryGetValue((x, z), out var own)) taken[(x, z)] = own = [];
            own.Add(p);
            Put(thing, p.X, p.Y, yaw, scale);
        }
    }

    /// <summary>Posts up to this radius do not block movement. In a grid of square metres, they would block far too much.</summary>
    public const float Post = 0.45f;

    /// <summary>Whether there is a solid object within a margin of a position. Round objects up to a given radius can be ignored.</summary>
    public bool IsBuilt(Vector2 p, float margin, float thin = 0) => solid.Exists(a => Vector2.DistanceSquared(p, new Vector2(a.At.X, a.At.Z)) < 900
        && a.Inside(p) is var inside && a.Thing.Solids.Exists(s => !(s.Round && s.Half.X * a.Scale <= thin) && s.Holds(inside, margin / a.Scale)));

    /// <summary>Whether an obstacle extends into the square metre that starts at this corner.</summary>
    public bool IsWalled(Vector2 cell)
    {
        const int steps = 4;
        // Quickly rule out cells that are far from any object.
        if (!solid.Exists(a => Vector2.Distance(cell, new Vector2(a.At.X, a.At.Z)) < a.Thing.Reach * a.Scale + 2)) return false;
        for (var i = 0; i <= steps; i++)
            for (var j = 0; j <= steps; j++)
                if (IsBuilt(cell + new Vector2(i, j) / steps, 0.1f, Post)) return true;
        return false;
    }

    public IReadOnlyList<Thing> Ground => landMeshes;
    public IEnumerable<Thing> Things => landMeshes.Concat(Waterline is { } rim ? [rim] : []).Concat(All.Concat(Groups.SelectMany(group => group.AllParts)).Select(a => a.Thing).Distinct());

    Model? kit;
    /// <summary>Returns the meshes and textures of the scene. Call this only after all objects have been placed.</summary>
    public Model Kit() => kit ??= MakeKit();

    Model MakeKit()
    {
        var kit = new Model("kit");
        kit.Things.AddRange(Things);
        kit.Paints.AddRange(Thing.Paints);
        kit.Paints.Add(new Paint("ground", "ground.png"));
        kit.Paints.Add(new Paint("detail", "detail.png"));      // Not a material of its own. This only adds the texture to the file, for the material of the ground.
        kit.Paints.Add(new Paint("hills"));
        kit.Paints.Add(new Paint("falls", Clear: true, BothSides: true) { Extras = { ["glow"] = "0.35" } });
        kit.Paints.Add(new Paint("water", Clear: true)
        {
            Extras = { ["shader"] = "Engine/Water", ["shallow"] = Numbers(air.Shallow, 0.70f),
            ["deep"] = Numbers(air.Deep, 0.94f) }
        });
        if (Lake != null)
        {
            kit.Paints.AddRange(ModelMaker.Waterline.Paints);
            kit.Paints.Add(new Paint(Lake.Mirror, Clear: true) { Extras = { ["shader"] = "Water/ReflectionWaterX" } });
        }
        kit.Paints.Add(new Paint("sky")
        {
            Extras = { ["shader"] = "Engine/Sky", ["top"] = Numbers(air.Zenith),
            ["middle"] = Numbers(air.Middle), ["low"] = Numbers(air.Horizon), ["cloud"] = Numbers(air.Cloud, 0.85f) }
        });
        kit.Pictures["trim.png"] = Trim.Png;
        kit.Pictures["leaves.png"] = Plants.Leaves;
        kit.Pictures["strands.png"] = Plants.Strands;
        kit.Pictures["stone.png"] = Ruins.Grain;
        kit.Pictures["ground.png"] = GroundPicture();
        kit.Pictures["detail.png"] = Land.Detail;
        return kit;
    }

    /// <summary>Returns the files with the meshes and textures that the scene file refers to.</summary>
    public IEnumerable<ArtFile> Files(string folder)
    {
        yield return new ArtFile($"{folder}/kit.glb", GlbFile.Write(Kit()));
        foreach (var file in ParticleTextures.Files(folder, Folder, [.. Emitters.Concat(Groups.SelectMany(group => group.AllEmitters)).Select(e => e.Texture).Concat(Climate != null ? [Climate.Drop, Lake.Ring] : []).Distinct()])) yield return file;
        foreach (var file in Climate?.Files(folder, this) ?? []) yield return file;
        foreach (var flight in Flights) yield return new ArtFile($"{folder}/{flight.File}.glb", flight.Write());
        yield return new ArtFile($"{folder}/ground.material.json",
            System.Text.Encoding.UTF8.GetBytes($$"""{ "shader": "T4MShaders/ShaderModel2/Diffuse/T4M 4 Custom 2 Bump", "keywords": ["STROKES", "CLIFFS"], "values": { "_MainTex": ":{{Folder}}kit/ground", "_DetailTex": ":{{Folder}}kit/detail", "_Detail": 44 } }"""));
        yield return new ArtFile($"{folder}/meadow.material.json",
            """{ "shader": "Engine/Grass", "keywords": ["SWAY", "BEND"], "values": { "_Sway": 0.25 } }"""u8.ToArray());
        if (Marks.Length > 0)
        {
            yield return new ArtFile($"{folder}/marks.png", Paving.WornCircle);
            yield return new ArtFile($"{folder}/marks.material.json", System.Text.Encoding.UTF8.GetBytes($$"""{ "shader": "Engine/Decal", "values": { "_MainTex": ":{{Folder}}marks" } }"""));
        }
        yield return new ArtFile($"{folder}/hills.material.json",
            System.Text.Encoding.UTF8.GetBytes($$"""{ "shader": "Engine/Ground", "values": { "_DetailTex": ":{{Folder}}kit/detail", "_Detail": 44 } }"""));
    }

    byte[] GroundPicture()
    {
        return land.Paint([.. All.Where(a => a.Thing.Surfaces.Sum(s => s.Triangles.Count) > 300 && a.Thing.Height > 0.3f).Select(Shade)]);

        static (Vector2, float, float) Shade(Placed a)
        {
            var radius = a.Thing.Surfaces.SelectMany(s => s.Vertices).Max(v => new Vector2(v.Position.X,
                v.Position.Z).Length()) * a.Scale;
            return (new Vector2(a.At.X, a.At.Z), radius * 1.1f + 0.3f, radius > 2.5f ? 0.34f : 0.26f);
        }
    }

    static string Numbers(uint colour, float alpha = 1)
    {
        var c = Palette.Hex(colour);
        return FormattableString.Invariant($"{c.X:0.###} {c.Y:0.###} {c.Z:0.###} {alpha}");
    }
}

namespace Engine;

public enum ParticleFacing { Camera, Ground, Flight }

/// <summary>Draws the particles of the same object as textured quads.</summary>
public sealed partial class ParticleRenderer : Renderer
{
    static Material? usual;

    readonly DrawBatch batch = new("particles", listed: false);
    Bounds bounds;
    int builtIn = -1;

    /// <summary>The orientation: towards the camera, flat on the ground, or stretched along the direction of movement.</summary>
    public ParticleFacing Facing { get; set; }
    /// <summary>The length of a stretched particle, given as the time in seconds that it takes to travel that distance.</summary>
    public float Stretch { get; set; } = 0.1f;
    /// <summary>The number of columns and rows if the texture is a sprite sheet. It is played once in a particle's lifetime.</summary>
    public int Columns { get; set; } = 1;
    public int Rows { get; set; } = 1;
    /// <summary>Up to two clip regions in world space, seen along the z axis. Used for effects in windows.</summary>
    [NotCopied]
    public ClipRegion[] Clips
    {
        get => batch.Clips;
        set => batch.Clips = value;
    }

    public override Bounds Bounds
    {
        get
        {
            Build();
            return bounds;
        }
    }

    /// <summary>Gets a material with a soft glowing dot, for particles without their own material.</summary>
    public static Material DefaultMaterial
    {
        get
        {
            if (usual != null) return usual;
            var dot = new Picture(32, 32) { Name = "dot", Wrap = TextureWrap.Clamp };
            for (var y = 0; y < 32; y++)
                for (var x = 0; x < 32; x++)
                {
                    var away = new Vector2(x - 15.5f, y - 15.5f).Length / 15.5f;
                    var a = Maths.Clamp01(1f - away);
                    dot.Set(x, y, new Colour(1f, 1f, 1f, a * a * (3f - 2f * a)));
                }
            dot.Apply();
            return usual = new Material(Shader.Find("Engine/Particle")) { Name = "glow", MainTexture = dot };
        }
    }

    internal override void Collect(DrawList list, float distance)
    {
        Build();
        if (batch.IndexCount == 0) return;
        foreach (var material in SharedMaterials.Length > 0 ? SharedMaterials : [DefaultMaterial])
            if (material != null) list.Add(new DrawItem { Material = material, Batch = batch, Renderer = this }, material.Queue, SortingOrder, distance);
    }

    private protected override void Released() => DestroyNow(batch);

    void Build()
    {
        if (builtIn == Clock.Frame) return;
        builtIn = Clock.Frame;
        if (Get<Particles>() is not { } system || system.All is var all && all.Length == 0)
        {
            bounds = new Bounds(Transform.Position, default);
            if (batch.IndexCount > 0) batch.Clear();
            return;
        }
        batch.Place = system.Local ? Transform.World : Matrix4.Identity;
        // The corners are offsets in camera space, so they must be scaled separately.
        var scale = system.Local ? Transform.WorldScale.x : 1f;
        var eye = Camera.Main.Lives(out var camera) ? camera.Transform.Position : default;
        if (system.Local) eye = Transform.ToLocal(eye);
        var to = batch.Quads(all.Length);
        // Omit the particles that do not fit into the batch, which can contain about 16,000.
        all = all[..(to.Length / 4)];
        Vector3 min = all[0].Position, max = min;
        var largest = 0f;
        for (var i = 0; i < all.Length; i++)
        {
            ref readonly var p = ref all[i];
            var life = 1f - p.Remaining / p.Lifetime;
            var size = p.Size * (system.SizeOverLife is { } curve ? curve.Evaluate(life) : 1f) * 0.5f;
            var colour = system.Colours.Length > 0 ? p.Colour * At(system.Colours, life) : p.Colour;
            Write(to.Slice(i * 4, 4), p, size, scale, eye, colour.Packed, Sheet(life));
            min = Vector3.Min(min, p.Position);
            max = Vector3.Max(max, p.Position);
            largest = MathF.Max(largest, size);
        }
        bounds = Bounds.FromMinMax(min - Vector3.One * largest, max + Vector3.One * largest);
        if (system.Local) bounds = bounds.Transformed(batch.Place);
    }

    void Write(Span<BatchVertex> to, in Particle p, float size, float scale, Vector3 eye, uint colour, Rect sheet)
    {
        var (sin, cos) = MathF.SinCos(p.Rotation * Maths.DegToRad);
        var aside = Facing == ParticleFacing.Flight ? Vector3.Cross(p.Velocity, p.Position - eye).Normalised : default;
        for (var i = 0; i < 4; i++)
        {
            float x = i is 0 or 1 ? -size : size, y = i is 0 or 3 ? -size : size;
            var uv = new Vector2(i is 0 or 1 ? sheet.x : sheet.Right, i is 0 or 3 ? sheet.y : sheet.Top);
            Vector2 turned = new(x * cos - y * sin, x * sin + y * cos);
            to[i] = Facing switch
            {
                ParticleFacing.Camera => new BatchVertex(p.Position, uv, colour) { Corner = turned * scale },
                ParticleFacing.Ground => new BatchVertex(p.Position + new Vector3(turned.x, 0f, turned.y), uv, colour),
                _ => new BatchVertex(p.Position + p.Velocity * (i is 0 or 3 ? 0f : -Stretch) + aside * x, uv, colour),
            };
        }
    }

    Rect Sheet(float life)
    {
        if (Columns * Rows <= 1) return new Rect(0f, 0f, 1f, 1f);
        var cell = Math.Min((int)(life * Columns * Rows), Columns * Rows - 1);
        return new Rect((float)(cell % Columns) / Columns, 1f - (cell / Columns + 1f) / Rows, 1f / Columns, 1f / Rows);
    }

    static Colour At(Colour[] colours, float life)
    {
        var at = life * (colours.Length - 1);
        var first = Maths.Clamp((int)at, 0, colours.Length - 1);
        return Colour.Lerp(colours[first], colours[Math.Min(first + 1, colours.Length - 1)], at - first);
    }
}

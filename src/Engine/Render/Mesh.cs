namespace Engine;

/// <summary>Corners and triangles, clockwise seen from the front. Arrays are taken over as they are set.</summary>
public sealed partial class Mesh : EngineObject
{
    /// <summary>Of one skeleton.</summary>
    public const int MaxBones = 128;

    Vector3[] vertices = [];
    Bounds? bounds;

    internal GpuMesh? Gpu;

    public Vector3[] Vertices
    {
        get => vertices;
        set
        {
            vertices = value;
            bounds = null;
            Revision++;
        }
    }

    public Vector3[] Normals { get; set; } = [];
    public Vector4[] Tangents { get; set; } = [];
    public Vector2[] Uv { get; set; } = [];
    public Vector2[] Uv2 { get; set; } = [];
    public Colour[] Colours { get; set; } = [];
    public int[] Triangles { get; set; } = [];
    /// <summary>Four bone indices and weights per vertex for skinned meshes.</summary>
    public Vector4[] BoneIndices { get; set; } = [];
    public Vector4[] BoneWeights { get; set; } = [];
    public Matrix4[] BindPoses { get; set; } = [];
    /// <summary>First index and count of each surface; empty for one surface.</summary>
    public (int Start, int Count)[] Surfaces { get; set; } = [];

    /// <summary>Fewer triangles over the same corners, for seeing from afar; each level holds a list for every surface.</summary>
    internal List<int[][]> Levels { get; private set; } = [];

    /// <summary>Adds a coarser level: the triangles of every surface.</summary>
    public void AddLevel(int[][] surfaces)
    {
        Levels.Add(surfaces);
        Revision++;
    }

    /// <summary>Grows with every change, so that the copy on the graphics card can follow.</summary>
    public int Revision { get; private set; }

    public Bounds Bounds
    {
        get => bounds ??= Measure();
        set => bounds = value;
    }

    /// <summary>Call after writing into an array that is already set.</summary>
    public void Touch() => Revision++;

    public void Clear()
    {
        vertices = [];
        Normals = [];
        Tangents = [];
        Uv = Uv2 = [];
        Colours = [];
        Triangles = [];
        Surfaces = [];
        Levels = [];
        bounds = null;
        Revision++;
    }

    /// <summary>Becomes all parts in one, each at its place. Arrays that not every part has are left out.</summary>
    public void Merge(IReadOnlyList<MeshPart> parts)
    {
        var vertices = new List<Vector3>();
        var triangles = new List<int>();
        foreach (var (mesh, place, _) in parts)
        {
            var first = vertices.Count;
            foreach (var v in mesh.vertices) vertices.Add(place.Point(v));
            // A mirrored part would be inside out.
            var (second, third) = place.IsMirrored ? (2, 1) : (1, 2);
            for (var i = 0; i + 2 < mesh.Triangles.Length; i += 3)
                triangles.AddRange([first + mesh.Triangles[i], first + mesh.Triangles[i + second], first + mesh.Triangles[i + third]]);
        }
        var normals = Join(static m => m.Normals);
        var (uv, uv2, colours) = (Join(static m => m.Uv), Join(static m => m.Uv2), Join(static m => m.Colours));
        var at = 0;
        foreach (var (mesh, place, light) in parts)
        {
            for (var i = 0; i < mesh.vertices.Length; i++, at++)
            {
                if (normals.Length > 0) normals[at] = place.Direction(normals[at]).Normalised;
                if (uv2.Length > 0) uv2[at] = new Vector2(uv2[at].x * light.x + light.z, uv2[at].y * light.y + light.w);
            }
        }
        Clear();
        (Normals, Uv, Uv2, Colours, Triangles) = (normals, uv, uv2, colours, [.. triangles]);
        Vertices = [.. vertices];

        T[] Join<T>(Func<Mesh, T[]> array) => parts.All(p => array(p.Mesh).Length == p.Mesh.vertices.Length) ? [.. parts.SelectMany(p => array(p.Mesh))] : [];
    }

    protected internal override long HeldBytes =>
        12L * (vertices.Length + Normals.Length) + 8L * (Uv.Length + Uv2.Length) + 16L * (Tangents.Length + Colours.Length + BoneIndices.Length + BoneWeights.Length)
        + 64L * BindPoses.Length + 4L * (Triangles.Length + Levels.Sum(static level => level.Sum(static surface => surface.Length)));

    private protected override void Released()
    {
        Gpu?.Dispose();
        Gpu = null;
    }

    Bounds Measure()
    {
        if (vertices.Length == 0) return default;
        Vector3 min = vertices[0], max = vertices[0];
        foreach (var v in vertices)
        {
            min = Vector3.Min(min, v);
            max = Vector3.Max(max, v);
        }
        return Bounds.FromMinMax(min, max);
    }
}

/// <summary>A mesh that becomes part of another.</summary>
/// <param name="LightmapPlace">Scale and offset of its second coordinates, as in <see cref="MeshRenderer.LightmapPlace"/>.</param>
public readonly record struct MeshPart(Mesh Mesh, Matrix4 Place, Vector4 LightmapPlace)
{
    public MeshPart(Mesh mesh, Matrix4 place) : this(mesh, place, new Vector4(1f, 1f, 0f, 0f)) { }
}

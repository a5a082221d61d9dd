namespace Engine;

/// <summary>A mesh of triangles, which are clockwise when seen from the front. Assigned arrays are not copied.</summary>
public sealed partial class Mesh : EngineObject
{
    /// <summary>The maximum number of bones in a skeleton.</summary>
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
    /// <summary>The indices and weights of four bones per vertex, for skinned meshes.</summary>
    public Vector4[] BoneIndices { get; set; } = [];
    public Vector4[] BoneWeights { get; set; } = [];
    public Matrix4[] BindPoses { get; set; } = [];
    /// <summary>The first index and the number of indices of each surface. Empty if there is only one.</summary>
    public (int Start, int Count)[] Surfaces { get; set; } = [];

    /// <summary>The lower levels of detail. They use the same vertices, and each level has a list of triangles for every surface.</summary>
    internal List<int[][]> Levels { get; private set; } = [];

    /// <summary>Adds a lower level of detail with the triangles of every surface.</summary>
    public void AddLevel(int[][] surfaces)
    {
        Levels.Add(surfaces);
        Revision++;
    }

    /// <summary>Increases when the mesh must be uploaded to the graphics card again.</summary>
    public int Revision { get; private set; }

    public Bounds Bounds
    {
        get => bounds ??= Measure();
        set => bounds = value;
    }

    /// <summary>Marks the mesh as changed. Call it after writing to an array, or after replacing any array except <see cref="Vertices"/>.</summary>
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

    /// <summary>
    /// Replaces the content with several meshes, each with its own transform. Normals, texture coordinates and colours are omitted unless all parts
    /// have them.
    /// </summary>
    public void Merge(IReadOnlyList<MeshPart> parts)
    {
        var vertices = new List<Vector3>();
        var triangles = new List<int>();
        foreach (var (mesh, place, _) in parts)
        {
            var first = vertices.Count;
            foreach (var v in mesh.vertices) vertices.Add(place.Point(v));
            // Reverse the triangles of mirrored parts, which would otherwise be inside out.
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

/// <summary>A mesh that is merged into another one.</summary>
/// <param name="LightmapPlace">The scale and offset of its lightmap coordinates, as in <see cref="Renderer.LightmapPlace"/>.</param>
public readonly record struct MeshPart(Mesh Mesh, Matrix4 Place, Vector4 LightmapPlace)
{
    public MeshPart(Mesh mesh, Matrix4 place) : this(mesh, place, new Vector4(1f, 1f, 0f, 0f)) { }
}

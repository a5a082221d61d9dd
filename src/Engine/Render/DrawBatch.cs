using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A rectangle in the space of a batch. Everything outside it is clipped, optionally with a soft edge. It can be rotated by <see cref="Angle"/>
/// degrees.
/// </summary>
public struct ClipRegion(Vector2 centre, Vector2 halfSize, Vector2 softness = default, float angle = 0f)
{
    public Vector2 Centre = centre, HalfSize = halfSize, Softness = softness;
    public float Angle = angle;
}

/// <summary>A vertex in the layout of the graphics card's buffer.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct BatchVertex(Vector3 position, Vector2 uv, uint colour)
{
    public Vector3 Position = position;
    /// <summary>An offset in camera space, which shaders add for geometry that always faces the camera.</summary>
    public Vector2 Corner;
    public Vector2 Uv = uv;
    /// <summary>The format is that of <see cref="Engine.Colour.Packed"/>.</summary>
    public uint Colour = colour;
}

/// <summary>
/// Geometry that its owner updates when it changes, such as widgets, name plates, numbers and particles. Cameras draw it if their mask contains its
/// layer. Batches are drawn among the other transparent objects, sorted by sorting order, queue, distance and order of creation. Destroy a batch when
/// it is no longer needed.
/// </summary>
public sealed partial class DrawBatch : EngineObject
{
    static readonly List<DrawBatch> all = [];

    internal BatchVertex[] Vertices = [];
    internal ushort[] Indices = [];
    internal int VertexCount, IndexCount;
    /// <summary>Increases with every change so that the copy on the graphics card can be updated.</summary>
    internal int Revision;
    internal GpuMesh? Gpu;

    public DrawBatch(string name = "") : this(name, listed: true) { }

    /// <param name="listed">Whether cameras draw the batch. False for geometry that a renderer draws itself.</param>
    internal DrawBatch(string name, bool listed)
    {
        Name = name;
        if (listed) all.Add(this);
    }

    protected internal override long HeldBytes => Vertices.Length * 32L + Indices.Length * sizeof(ushort);

    /// <summary>Gets all batches that cameras can draw, in the order of their creation.</summary>
    public static IReadOnlyList<DrawBatch> All => all;

    public Material? Material { get; set; }
    /// <summary>A texture that replaces the main texture of the material so that batches can share a material.</summary>
    public Texture? Texture { get; set; }
    public int Layer { get; set; }
    /// <summary>The render queue, which overrides that of the material.</summary>
    public int Queue { get; set; } = 3000;
    public int SortingOrder { get; set; }
    public bool Visible { get; set; } = true;
    /// <summary>The matrix from the batch's space to world space.</summary>
    public Matrix4 Place { get; set; } = Matrix4.Identity;
    /// <summary>Up to two clip regions. Only what is inside all of them is drawn.</summary>
    public ClipRegion[] Clips { get; set; } = [];
    public int Corners => VertexCount;
    public int Triangles => IndexCount / 3;

    /// <summary>Sets the geometry to quads with four vertices each. The winding order does not matter.</summary>
    [OverloadResolutionPriority(1)]
    public void FillQuads(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uv, ReadOnlySpan<Colour> colours)
    {
        var count = Math.Min(vertices.Length, ushort.MaxValue) & ~3;
        SetVertices(vertices[..count], uv, colours);
        IndexQuads(count / 4);
    }

    public void FillQuads(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours) =>
        FillQuads(CollectionsMarshal.AsSpan(vertices), CollectionsMarshal.AsSpan(uv), CollectionsMarshal.AsSpan(colours));

    /// <summary>Sets the geometry to triangles with up to 65,535 vertices.</summary>
    public void Fill(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uv, ReadOnlySpan<Colour> colours, ReadOnlySpan<int> triangles)
    {
        if (vertices.Length > ushort.MaxValue) throw new ArgumentException($"A batch can have at most {ushort.MaxValue} vertices, not {vertices.Length}.");
        SetVertices(vertices, uv, colours);
        Reserve(ref Indices, triangles.Length);
        for (var i = 0; i < triangles.Length; i++) Indices[i] = (ushort)triangles[i];
        IndexCount = triangles.Length;
        Revision++;
    }

    /// <summary>Sets the geometry without converting it, which is the fastest way.</summary>
    public void Fill(ReadOnlySpan<BatchVertex> vertices, ReadOnlySpan<ushort> triangles)
    {
        Reserve(ref Vertices, vertices.Length);
        Reserve(ref Indices, triangles.Length);
        vertices.CopyTo(Vertices);
        triangles.CopyTo(Indices);
        (VertexCount, IndexCount) = (vertices.Length, triangles.Length);
        Revision++;
    }

    public void Clear()
    {
        VertexCount = IndexCount = 0;
        Revision++;
    }

    /// <summary>Allocates a number of quads, whose vertices the caller must set.</summary>
    internal Span<BatchVertex> Quads(int count)
    {
        count = Math.Min(count, ushort.MaxValue / 4);
        Reserve(ref Vertices, count * 4);
        VertexCount = count * 4;
        IndexQuads(count);
        return Vertices.AsSpan(0, VertexCount);
    }

    /// <summary>Allocates a strip with two vertices per point, which the caller must set.</summary>
    internal Span<BatchVertex> Strip(int points)
    {
        points = Math.Min(points, ushort.MaxValue / 2);
        Reserve(ref Vertices, points * 2);
        Reserve(ref Indices, (points - 1) * 6);
        VertexCount = points * 2;
        IndexCount = 0;
        for (var v = 0; v < (points - 1) * 2; v += 2) IndexQuad(v, v + 1, v + 3, v + 2);
        Revision++;
        return Vertices.AsSpan(0, VertexCount);
    }

    void IndexQuads(int count)
    {
        Reserve(ref Indices, count * 6);
        IndexCount = 0;
        for (var v = 0; v < count * 4; v += 4) IndexQuad(v, v + 1, v + 2, v + 3);
        Revision++;
    }

    void IndexQuad(int a, int b, int c, int d)
    {
        var to = Indices.AsSpan(IndexCount, 6);
        (to[0], to[1], to[2]) = ((ushort)a, (ushort)b, (ushort)c);
        (to[3], to[4], to[5]) = ((ushort)c, (ushort)d, (ushort)a);
        IndexCount += 6;
    }

    internal static void Forget()
    {
        foreach (var batch in all.ToArray()) DestroyNow(batch);
    }

    private protected override void Released()
    {
        all.Remove(this);
        Gpu?.Dispose();
        Gpu = null;
    }

    void SetVertices(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uv, ReadOnlySpan<Colour> colours)
    {
        Reserve(ref Vertices, vertices.Length);
        for (var i = 0; i < vertices.Length; i++)
            Vertices[i] = new BatchVertex(vertices[i], i < uv.Length ? uv[i] : default, i < colours.Length ? colours[i].Packed : uint.MaxValue);
        VertexCount = vertices.Length;
    }

    static void Reserve<T>(ref T[] array, int count)
    {
        if (array.Length < count) array = new T[Math.Max(count, array.Length * 2)];
    }
}

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A rectangle in a batch's own space; what lies outside is cut away, with a soft edge if wanted. Turned by <see cref="Angle"/> degrees.
/// </summary>
public struct ClipRegion(Vector2 centre, Vector2 halfSize, Vector2 softness = default, float angle = 0f)
{
    public Vector2 Centre = centre, HalfSize = halfSize, Softness = softness;
    public float Angle = angle;
}

/// <summary>One corner as it lies in graphics memory.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct BatchVertex(Vector3 position, Vector2 uv, uint colour)
{
    public Vector3 Position = position;
    /// <summary>Added sideways and upwards as the camera sees them, by shaders for things that always face it.</summary>
    public Vector2 Corner;
    public Vector2 Uv = uv;
    /// <summary>As <see cref="Engine.Colour.Packed"/>.</summary>
    public uint Colour = colour;
}

/// <summary>
/// Geometry that its owner refills when it changes: widgets, plates, numbers, particles. Every camera whose mask holds its layer
/// draws it, among the other transparent things: by sorting order, then queue, then distance, then in the order of creation.
/// Destroy it when it is no longer needed.
/// </summary>
public sealed partial class DrawBatch : EngineObject
{
    static readonly List<DrawBatch> all = [];

    internal BatchVertex[] Vertices = [];
    internal ushort[] Indices = [];
    internal int VertexCount, IndexCount;
    /// <summary>Grows with every refill, so that the copy on the graphics card can follow.</summary>
    internal int Revision;
    internal GpuMesh? Gpu;

    public DrawBatch(string name = "") : this(name, listed: true) { }

    /// <param name="listed">False for geometry that a renderer draws itself.</param>
    internal DrawBatch(string name, bool listed)
    {
        Name = name;
        if (listed) all.Add(this);
    }

    protected internal override long HeldBytes => Vertices.Length * 32L + Indices.Length * sizeof(ushort);

    /// <summary>All living ones in the order of creation; what the cameras choose from.</summary>
    public static IReadOnlyList<DrawBatch> All => all;

    public Material? Material { get; set; }
    /// <summary>Stands in for the material's main texture, so that batches can share one material.</summary>
    public Texture? Texture { get; set; }
    public int Layer { get; set; }
    /// <summary>Takes the place of the material's queue.</summary>
    public int Queue { get; set; } = 3000;
    public int SortingOrder { get; set; }
    public bool Visible { get; set; } = true;
    /// <summary>From the batch's space to the world.</summary>
    public Matrix4 Place { get; set; } = Matrix4.Identity;
    /// <summary>Up to two, each cuts what the other left.</summary>
    public ClipRegion[] Clips { get; set; } = [];
    public int Corners => VertexCount;
    public int Triangles => IndexCount / 3;

    /// <summary>Quads of four corners each, in any turning sense.</summary>
    [OverloadResolutionPriority(1)]
    public void FillQuads(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uv, ReadOnlySpan<Colour> colours)
    {
        var count = Math.Min(vertices.Length, ushort.MaxValue) & ~3;
        SetVertices(vertices[..count], uv, colours);
        IndexQuads(count / 4);
    }

    public void FillQuads(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours) =>
        FillQuads(CollectionsMarshal.AsSpan(vertices), CollectionsMarshal.AsSpan(uv), CollectionsMarshal.AsSpan(colours));

    /// <summary>Any triangles; at most 65,535 corners.</summary>
    public void Fill(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uv, ReadOnlySpan<Colour> colours, ReadOnlySpan<int> triangles)
    {
        if (vertices.Length > ushort.MaxValue) throw new ArgumentException($"A batch holds {ushort.MaxValue} corners, not {vertices.Length}.");
        SetVertices(vertices, uv, colours);
        Reserve(ref Indices, triangles.Length);
        for (var i = 0; i < triangles.Length; i++) Indices[i] = (ushort)triangles[i];
        IndexCount = triangles.Length;
        Revision++;
    }

    /// <summary>The fastest way: corners as they lie in graphics memory, four to a quad or with triangles of their own.</summary>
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

    /// <summary>Makes room for so many quads; the caller writes their corners.</summary>
    internal Span<BatchVertex> Quads(int count)
    {
        count = Math.Min(count, ushort.MaxValue / 4);
        Reserve(ref Vertices, count * 4);
        VertexCount = count * 4;
        IndexQuads(count);
        return Vertices.AsSpan(0, VertexCount);
    }

    /// <summary>Makes room for a band with two corners at each point.</summary>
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

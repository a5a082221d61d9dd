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
    private static readonly List<DrawBatch> all = [];

    internal BatchVertex[] Vertices = [];
    internal ushort[] Indices = [];
    internal int VertexCount, IndexCount;
    /// <summary>Grows with every refill, so that the copy on the graphics card can follow.</summary>
    internal int Revision;
    internal GpuMesh? Gpu;

    public DrawBatch(string name = "")
    {
        Name = name;
        all.Add(this);
    }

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
        Reserve(ref Indices, count / 4 * 6);
        for (int v = 0, i = 0; v < count; v += 4)
        {
            Indices[i++] = (ushort)v;
            Indices[i++] = (ushort)(v + 1);
            Indices[i++] = (ushort)(v + 2);
            Indices[i++] = (ushort)(v + 2);
            Indices[i++] = (ushort)(v + 3);
            Indices[i++] = (ushort)v;
        }
        IndexCount = count / 4 * 6;
        Revision++;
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

    private void SetVertices(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uv, ReadOnlySpan<Colour> colours)
    {
        Reserve(ref Vertices, vertices.Length);
        for (var i = 0; i < vertices.Length; i++)
            Vertices[i] = new BatchVertex(vertices[i], i < uv.Length ? uv[i] : default, i < colours.Length ? colours[i].Packed : uint.MaxValue);
        VertexCount = vertices.Length;
    }

    private static void Reserve<T>(ref T[] array, int count)
    {
        if (array.Length < count) array = new T[Math.Max(count, array.Length * 2)];
    }
}

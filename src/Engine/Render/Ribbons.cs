/*
 * Turns a row of points into a strip of triangles that is widened sideways to face the camera.
 * Rendering.Cull sets Rendering.Eye, tests Bounds and then calls Collect(list, distance), which
 * passes the points and widths of a trail or line to the shared Collect. Trails also record their
 * path: RunAll runs in the animation phase, before drawing, and lets each enabled trail drop old
 * points and add new ones. Lines draw the points they are given.
 */
namespace Engine;

/// <summary>Draws a flat ribbon along points. It always faces the camera.</summary>
public abstract class RibbonRenderer : Renderer
{
    /// <summary>
    /// Each Collect refills this batch for the current eye, so a camera's list has to be drawn
    /// before the next camera is culled, as Rendering.DrawCamera does.
    /// </summary>
    readonly DrawBatch batch = new("ribbon", listed: false);

    public Colour StartColour { get; set; } = Colour.White;
    public Colour EndColour { get; set; } = Colour.White;

    private protected override void Released() => DestroyNow(batch);

    /// <summary>Creates the geometry for each camera, because the ribbon must face it.</summary>
    private protected void Collect(DrawList list, float distance, ReadOnlySpan<Vector3> points, float startWidth, float endWidth)
    {
        // A single point has no direction and would make the divisor of part zero.
        if (points.Length < 2) return;
        var eye = Rendering.Eye;
        var corners = batch.Strip(points.Length);
        for (var i = 0; i < points.Length; i++)
        {
            // The direction runs from the previous to the next point, which smooths bends. The
            // ends use their only neighbour: with three points, i = 0 gives points[1] - points[0].
            var along = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            var part = i / (points.Length - 1f);
            // Half the width goes to each side: from 0.2 to 0, the middle is 0.1 wide and offset
            // by 0.05.
            var side = Vector3.Cross(along, points[i] - eye).Normalised * (Maths.Lerp(startWidth, endWidth, part) * 0.5f);
            var colour = Colour.Lerp(StartColour, EndColour, part).Packed;
            corners[i * 2] = new BatchVertex(points[i] - side, new Vector2(part, 0f), colour);
            corners[i * 2 + 1] = new BatchVertex(points[i] + side, new Vector2(part, 1f), colour);
        }
        foreach (var material in SharedMaterials.Length > 0 ? SharedMaterials : [ParticleRenderer.DefaultMaterial])
            if (material != null) list.Add(new DrawItem { Material = material, Batch = batch, Renderer = this }, material.Queue, SortingOrder, distance);
    }

    /// <summary>
    /// The box always includes otherwise, even if there are points.
    /// </summary>
    private protected static Bounds Around(ReadOnlySpan<Vector3> points, Vector3 otherwise, float width)
    {
        Vector3 min = otherwise, max = otherwise;
        foreach (var p in points)
        {
            min = Vector3.Min(min, p);
            max = Vector3.Max(max, p);
        }
        return Bounds.FromMinMax(min - Vector3.One * width, max + Vector3.One * width);
    }
}

/// <summary>Draws a trail along the recent path of its object.</summary>
public sealed partial class TrailRenderer : RibbonRenderer
{
    static readonly List<TrailRenderer> trails = [];

    /// <summary>The path, starting with the latest position.</summary>
    readonly List<(Vector3 Place, float Time)> way = [];
    Vector3[] points = [];

    public float Seconds { get; set; } = 1f;
    public float StartWidth { get; set; } = 0.2f;
    public float EndWidth { get; set; }
    /// <summary>The minimum distance between two stored points.</summary>
    public float Step { get; set; } = 0.08f;

    public override Bounds Bounds => Around(Points(), Transform.Position, MathF.Max(StartWidth, EndWidth));

    public void Clear() => way.Clear();

    public override void OnEnabled()
    {
        base.OnEnabled();
        // Without this, the ribbon would stretch from the path before disabling to the new place.
        way.Clear();
        trails.Add(this);
    }

    public override void OnDisabled()
    {
        base.OnDisabled();
        trails.Remove(this);
    }

    internal static void RunAll()
    {
        for (var i = 0; i < trails.Count; i++) trails[i].Follow();
    }

    internal override void Collect(DrawList list, float distance) => Collect(list, distance, Points(), StartWidth, EndWidth);

    void Follow()
    {
        var here = Transform.Position;
        while (way.Count > 0 && Clock.Now - way[^1].Time > Seconds) way.RemoveAt(way.Count - 1);
        // The latest point is at index 0, so expired ones are removed from the end.
        if (way.Count == 0 || (way[0].Place - here).Length >= Step) way.Insert(0, (here, Clock.Now));
    }

    /// <summary>
    /// The current position comes first, so the ribbon reaches the object between stored steps. The
    /// span views a buffer that the next call overwrites.
    /// </summary>
    ReadOnlySpan<Vector3> Points()
    {
        if (points.Length < way.Count + 1) points = new Vector3[(way.Count + 1) * 2];
        points[0] = Transform.Position;
        for (var i = 0; i < way.Count; i++) points[i + 1] = way[i].Place;
        return points.AsSpan(0, way.Count == 0 ? 0 : way.Count + 1);
    }
}

public sealed partial class LineRenderer : RibbonRenderer
{
    public Vector3[] Points { get; set; } = [];
    public float Width { get; set; } = 0.1f;
    public override Bounds Bounds => Around(Points, Points.Length > 0 ? Points[0] : Transform.Position, Width);
    internal override void Collect(DrawList list, float distance) => Collect(list, distance, Points, Width, Width);
}

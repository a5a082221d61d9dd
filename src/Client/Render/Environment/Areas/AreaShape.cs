using Engine;

namespace AreaTOD;

/// <summary>An area on the ground, defined by its corners. Heights are ignored.</summary>
public class AreaShape : Component
{
    const float MinGradient = 0.001f;

    public Vector3[] points = [];
    public Vector3[]? convexPoints;

    /// <summary>Whether to use the convex hull of the corners.</summary>
    public bool convex = true;
    public float m_fGradientDistance = 5f, lockToYValue;
    public bool useWorldSpace, lockToY;
    BBox2D m_BBox2D;

    /// <summary>Gets or sets how far beyond its edge the area still has some effect.</summary>
    public float GradientDistance
    {
        get => m_fGradientDistance;
        set
        {
            m_fGradientDistance = value;
            CaluateBBox();
        }
    }

    public override void OnWake()
    {
        if (points.Length < 3) DebugLogger.LogWaring($"The area {Name} has only {points.Length} corners, but needs at least 3.");
        m_fGradientDistance = MathF.Max(m_fGradientDistance, MinGradient);
        RecalcConvex();
        if (!useWorldSpace) ToggleUseWorldSpace();
        CaluateBBox();
    }

    public void CaluateBBox()
    {
        var (start, end) = (new Vector2(float.MaxValue, float.MaxValue), new Vector2(float.MinValue, float.MinValue));
        foreach (var point in points)
        {
            start = new Vector2(MathF.Min(start.x, point.x), MathF.Min(start.y, point.z));
            end = new Vector2(MathF.Max(end.x, point.x), MathF.Max(end.y, point.z));
        }
        var beyond = new Vector2(m_fGradientDistance, m_fGradientDistance);
        m_BBox2D = new BBox2D { startPoint = start - beyond, endPoint = end + beyond };
    }

    public void RecalcConvex() => convexPoints = convex ? Polygon.ConvexHull(points) : null;

    public void ToggleUseWorldSpace()
    {
        var matrix = useWorldSpace ? Transform.World.Inverse : Transform.World;
        useWorldSpace = !useWorldSpace;
        if (points.Length == 0) return;
        points = Array.ConvertAll(points, point => matrix.Point(point));
        RecalcConvex();
    }

    /// <summary>
    /// Whether the area may have an effect at a point. This quick test only uses a bounding box, so it can also be true for points slightly too far
    /// away.
    /// </summary>
    public virtual bool isNearAreaFast(Vector3 point) => m_BBox2D.IsInBox(point);
    public bool isNearAreaFast(Vector2 point) => m_BBox2D.IsInBox(point);

    /// <summary>Returns the distance to the area, or 0 inside it.</summary>
    public virtual float PointDistance(Vector3 point)
    {
        var corners = convex ? convexPoints ?? [] : points;
        return Contains(point, corners, convex) ? 0f : NearDistance(point, corners);
    }

    /// <summary>Returns the strength of the area's effect at a point, from 1 inside to 0 at the end of the gradient.</summary>
    internal float Weight(Vector3 point) =>
        isNearAreaFast(point) && PointDistance(point) is var far && far < m_fGradientDistance ? (m_fGradientDistance - far) / m_fGradientDistance : 0f;

    public static bool Contains(Vector3 point, Vector3[] shapePoints, bool isConvex)
    {
        if (!isConvex) return Polygon.ContainsPoint(shapePoints, point);
        for (int i = 0, j = shapePoints.Length - 1; i < shapePoints.Length; j = i++)
            if (Polygon.Left(shapePoints[i], shapePoints[j], point)) return false;
        return true;
    }

    public static float NearDistance(Vector3 point, Vector3[] shapePoints)
    {
        var nearest = float.MaxValue;
        for (int i = 0, j = shapePoints.Length - 1; i < shapePoints.Length; j = i++)
            nearest = MathF.Min(nearest, Vector3.Distance(AreaMath.NearestPointStrictXZ(shapePoints[j], shapePoints[i], point), point));
        return nearest;
    }

    public void LockToY() => points = Array.ConvertAll(points, point => new Vector3(point.x, lockToYValue, point.z));

    public Bounds GetBounds()
    {
        if (points.Length == 0)
            return Get<Collider>().Lives(out var collider) ? collider.Bounds : Get<Renderer>().Lives(out var renderer) ? renderer.Bounds : default;
        var matrix = useWorldSpace ? Matrix4.Identity : Transform.World;
        var bounds = new Bounds(matrix.Point(points[0]), default);
        foreach (var point in points) bounds.Include(matrix.Point(point));
        return bounds;
    }
}

/// <summary>A rectangle on the ground. The y coordinates of its corners are z coordinates in the world.</summary>
public struct BBox2D
{
    public Vector2 startPoint, endPoint;

    public readonly bool IsInBox(Vector3 point) => IsInBox(new Vector2(point.x, point.z));
    public readonly bool IsInBox(Vector2 point) => startPoint.x < point.x && point.x < endPoint.x && startPoint.y < point.y && point.y < endPoint.y;
}

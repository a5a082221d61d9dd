using Engine;

namespace AreaTOD;

/// <summary>Functions for polygons on the ground.</summary>
public static class Polygon
{
    const int MaxSteps = 10_001;

    static readonly List<Vector3> hullCache = [];

    /// <summary>Whether a point is inside a polygon. Counts the edges that a ray from the point crosses.</summary>
    public static bool ContainsPoint(Vector3[] polyPoints, Vector3 p)
    {
        var inside = false;
        for (int i = 0, j = polyPoints.Length - 1; i < polyPoints.Length; j = i++)
        {
            Vector3 a = polyPoints[i], b = polyPoints[j];
            if ((a.z <= p.z && p.z < b.z || b.z <= p.z && p.z < a.z) && p.x < (b.x - a.x) * (p.z - a.z) / (b.z - a.z) + a.x) inside = !inside;
        }
        return inside;
    }

    /// <summary>
    /// Despite its name, returns true if a point is to the right of the line from <paramref name="a"/> to <paramref name="b"/>, seen from above, or
    /// on the line.
    /// </summary>
    public static bool Left(Vector3 a, Vector3 b, Vector3 p) => (b.x - a.x) * (p.z - a.z) - (p.x - a.x) * (b.z - a.z) <= 0f;

    public static Vector3[] ConvexHull(Vector3[] points)
    {
        if (points.Length == 0) return [];
        lock (hullCache)
        {
            hullCache.Clear();
            var start = 0;
            for (var i = 1; i < points.Length; i++)
                if (points[i].x < points[start].x) start = i;
            var current = start;
            do
            {
                hullCache.Add(points[current]);
                var next = 0;
                for (var i = 0; i < points.Length; i++)
                    if (next == current || !Left(points[current], points[next], points[i])) next = i;
                current = next;
                if (hullCache.Count < MaxSteps) continue;
                DebugLogger.LogWaring("Infinite Loop in Convex Hull Calculation");
                break;
            }
            while (current != start);
            Vector3[] hull = [.. hullCache];
            hullCache.Clear();
            return hull;
        }
    }
}

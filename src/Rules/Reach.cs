using System.Numerics;

namespace Rules;

/// <summary>
/// Tests whether an attack hits a body of a given radius. Positions are on the ground plane, with z as Y, and heights are ignored. Angles are in
/// degrees, with 0 along +z and 90 along +x.
/// </summary>
public static class Reach
{
    /// <summary>Tests a box, rotated around its centre.</summary>
    public static bool Box(Vector2 centre, float width, float length, float angle, Vector2 place, float radius)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var way = place - centre;
        var inBox = new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
        var outside = Vector2.Max(Vector2.Abs(inBox) - new Vector2(width, length) / 2f, Vector2.Zero);
        return outside.LengthSquared() <= radius * radius;
    }

    /// <summary>Tests a disc, or a ring if it has a hole.</summary>
    public static bool Ring(Vector2 centre, float outer, float hole, Vector2 place, float radius)
    {
        float distance = Vector2.DistanceSquared(centre, place), far = outer + radius, near = hole - radius;
        return distance <= far * far && (near <= 0f || distance >= near * near);
    }

    /// <summary>Tests a sector of a disc. Its opening angle is centred on the given direction.</summary>
    public static bool Sector(Vector2 centre, float length, float opening, float angle, Vector2 place, float radius)
    {
        var way = place - centre;
        var distance = way.LengthSquared();
        if (distance <= radius * radius) return true;
        float cos = Vector2.Dot(Ahead(angle), way) / MathF.Sqrt(distance), far = length + radius;
        if (float.RadiansToDegrees(MathF.Acos(Math.Clamp(cos, -1f, 1f))) <= opening / 2f && distance <= far * far) return true;
        return Crosses(Ahead(angle + opening / 2f) * length, way, radius) || Crosses(Ahead(angle - opening / 2f) * length, way, radius);
    }

    internal static Vector2 Ahead(float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return new Vector2(sin, cos);
    }

    /// <summary>Returns whether an edge that starts at the origin, outside the circle, intersects the circle.</summary>
    static bool Crosses(Vector2 edge, Vector2 centre, float radius)
    {
        var length = edge.Length();
        if (length == 0f) return false;
        var along = Vector2.Dot(centre, edge) / length;
        var aside = centre.LengthSquared() - along * along;
        var half = radius * radius - aside;
        if (!(half >= 0f)) return false;
        half = MathF.Sqrt(half);
        return along - half >= 0f && along - half <= length;
    }
}

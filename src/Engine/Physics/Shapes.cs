/*
 * Works out where rays enter boxes, spheres and capsules, and which point of a capsule is nearest
 * to a given one. The ray tests give the distance and the outward normal, and reject rays that
 * start inside the shape. A capsule uses the sphere test for its round ends and its own test for
 * the wall between them.
 */
namespace Engine;

/// <summary>Intersections of rays with simple shapes in world space.</summary>
static class Shapes
{
    public static bool RaycastBox(in Ray ray, Vector3 centre, Vector3 half, Quaternion turn, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0f, default);
        // A box that is flat in two directions has no area, so it cannot be hit.
        if ((half.x == 0f ? 1 : 0) + (half.y == 0f ? 1 : 0) + (half.z == 0f ? 1 : 0) > 1) return false;
        var back = turn.Inverse;
        Vector3 o = back * (ray.Origin - centre), d = back * ray.Direction;
        float near = float.NegativeInfinity, far = float.PositiveInfinity;
        var side = 0;
        // The ray is inside the box from its last entry to its first exit over the three pairs of
        // faces. A negative entry means that the box contains the start or lies behind it.
        if (!Slab(o.x, d.x, half.x, 0, ref near, ref far, ref side) || !Slab(o.y, d.y, half.y, 1, ref near, ref far, ref side)
            || !Slab(o.z, d.z, half.z, 2, ref near, ref far, ref side) || near < 0f || near > length) return false;
        distance = near;
        normal = turn * (side switch
        {
            0 => new Vector3(-MathF.Sign(d.x), 0f, 0f),
            1 => new Vector3(0f, -MathF.Sign(d.y), 0f),
            _ => new Vector3(0f, 0f, -MathF.Sign(d.z)),
        });
        return true;

        static bool Slab(float o, float d, float half, int axis, ref float near, ref float far, ref int side)
        {
            // A parallel ray crosses neither face, so only its position counts, and dividing by d
            // is avoided.
            if (MathF.Abs(d) < 1e-12f) return MathF.Abs(o) <= half;
            // With o = -5, d = 1 and half = 1, the ray enters at 4 and leaves at 6. A negative d
            // gives them in reverse, hence the swap.
            float a = (-half - o) / d, b = (half - o) / d;
            if (a > b) (a, b) = (b, a);
            if (a > near) (near, side) = (a, axis);
            far = MathF.Min(far, b);
            return near <= far;
        }
    }

    public static bool RaycastSphere(in Ray ray, Vector3 centre, float radius, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0f, default);
        var to = ray.Origin - centre;
        // This quadratic holds for a direction of length 1. From 5 units in front of a sphere with
        // radius 1, b is -5, c is 24 and under is 1, so the distance is 4.
        float b = Vector3.Dot(to, ray.Direction), c = to.LengthSquared - radius * radius;
        if (c < 0f || b > 0f || radius <= 0f) return false;
        var under = b * b - c;
        if (under < 0f) return false;
        distance = -b - MathF.Sqrt(under);
        normal = (ray.At(distance) - centre).Normalised;
        return distance <= length;
    }
}

/// <summary>A capsule in world space, given by its centre line and radius.</summary>
readonly record struct Capsule(Vector3 A, Vector3 B, float Radius)
{
    public static Capsule Of(Transform t, Vector3 centre, float radius, float height, int axis, Quaternion turn)
    {
        var s = t.WorldScale;
        var along = axis == 0 ? s.x : axis == 1 ? s.y : s.z;
        var across = axis == 0 ? MathF.Max(s.y, s.z) : axis == 1 ? MathF.Max(s.x, s.z) : MathF.Max(s.x, s.y);
        var thick = radius * across;
        // The height includes the round ends, so their radius is taken off. At scale 1, radius 0.5
        // and height 2 put A and B 0.5 from the middle. A height below the diameter makes both
        // coincide, which leaves a sphere.
        var half = turn * new Vector3(axis == 0 ? 1f : 0f, axis == 1 ? 1f : 0f, axis == 2 ? 1f : 0f) * MathF.Max(0f, height * along * 0.5f - thick);
        var middle = t.ToWorld(centre);
        return new Capsule(middle - half, middle + half, thick);
    }

    public Bounds Bounds
    {
        get
        {
            var thick = Vector3.One * Radius;
            return Bounds.FromMinMax(Vector3.Min(A, B) - thick, Vector3.Max(A, B) + thick);
        }
    }

    public Vector3 OnLine(Vector3 point)
    {
        var line = B - A;
        var l = line.LengthSquared;
        return l == 0f ? A : A + line * Maths.Clamp01(Vector3.Dot(point - A, line) / l);
    }

    public Vector3 Nearest(Vector3 point)
    {
        var on = OnLine(point);
        var way = point - on;
        return way.Length <= Radius ? point : on + way.Normalised * Radius;
    }

    public bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (float.PositiveInfinity, default);
        if (Radius <= 0f || (ray.Origin - OnLine(ray.Origin)).Length < Radius) return false;
        // Test the round ends first, then the cylinder between them.
        if (Shapes.RaycastSphere(ray, A, Radius, length, out var d, out var n)) (distance, normal) = (d, n);
        if (Shapes.RaycastSphere(ray, B, Radius, length, out d, out n) && d < distance) (distance, normal) = (d, n);
        Vector3 axis = (B - A).Normalised, to = ray.Origin - A;
        // Without the parts along the axis, the cylinder becomes a circle. The solution d still
        // counts along the ray itself.
        Vector3 flatTo = to - axis * Vector3.Dot(to, axis), flat = ray.Direction - axis * Vector3.Dot(ray.Direction, axis);
        float a = flat.LengthSquared, b = Vector3.Dot(flatTo, flat), c = flatTo.LengthSquared - Radius * Radius, under = b * b - a * c;
        // A ray along the axis cannot cross the wall, and one that starts within the endless
        // cylinder can only enter through an end.
        if (a > 1e-12f && under >= 0f && c >= 0f)
        {
            d = (-b - MathF.Sqrt(under)) / a;
            var up = Vector3.Dot(ray.At(d) - A, axis);
            if (d >= 0f && d < distance && up >= 0f && up <= (B - A).Length)
            {
                distance = d;
                normal = (ray.At(d) - A - axis * up).Normalised;
            }
        }
        return distance <= length;
    }
}

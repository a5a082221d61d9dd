/*
 * Answers ray and sphere queries with the colliders that ColliderTree finds. The tree only
 * proposes candidates, and Test settles each ray hit by layer and exact shape. Ray queries pass a
 * visitor struct by reference, which gathers the result while the tree calls Visit. Each Visit
 * returns the length of ray that is still of interest, so a visitor can shorten the search as it
 * finds hits.
 */
namespace Engine;

public struct RayHit
{
    public Collider Collider;
    public Vector3 Point, Normal;
    public float Distance;
    public readonly SceneObject Object => Collider.Object;
}

/// <summary>
/// Queries for the colliders of scenes and windows. Masks select layers. Triggers are included, but shapes that contain the start of the ray are not.
/// </summary>
public static partial class Physics
{
    static readonly List<Collider> near = [];

    /// <summary>Finds the first hit.</summary>
    public static bool Ray(Ray ray, out RayHit hit, float length = float.PositiveInfinity, int mask = -1)
    {
        var first = new First { Ray = ray, Mask = mask };
        ColliderTree.Along(ray, length, ref first);
        hit = first.Hit;
        return first.Found;
    }

    public static bool Ray(Ray ray, float length = float.PositiveInfinity, int mask = -1) => Ray(ray, out _, length, mask);

    /// <summary>Returns all hits, sorted by distance.</summary>
    public static RayHit[] RayAll(Ray ray, float length = float.PositiveInfinity, int mask = -1)
    {
        var found = new List<RayHit>();
        RayAll(ray, found, length, mask);
        return [.. found];
    }

    /// <summary>Like the overload above, but clears and fills the given list.</summary>
    public static void RayAll(Ray ray, List<RayHit> into, float length = float.PositiveInfinity, int mask = -1)
    {
        into.Clear();
        var all = new Every { Ray = ray, Mask = mask, Into = into };
        ColliderTree.Along(ray, length, ref all);
        // Hits at equal distances end up in no fixed order, because this sort is not stable.
        into.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    /// <summary>Fills the buffer with the nearest hits, sorted by distance. Returns their number.</summary>
    public static int RayInto(Ray ray, RayHit[] buffer, float length = float.PositiveInfinity, int mask = -1)
    {
        var some = new Nearest { Ray = ray, Mask = mask, Into = buffer };
        // An empty buffer must skip the search, because Visit would read Into[-1].
        if (buffer.Length > 0) ColliderTree.Along(ray, length, ref some);
        return some.Count;
    }

    /// <summary>Returns all colliders that touch a sphere.</summary>
    public static Collider[] Sphere(Vector3 centre, float radius, int mask = -1)
    {
        near.Clear();
        // The cube around the sphere only narrows the choice. The distance to each collider's
        // nearest point decides below.
        ColliderTree.Around(new Bounds(centre, Vector3.One * (radius * 2f)), near);
        var found = new List<Collider>();
        foreach (var c in near)
            if ((mask & 1 << c.Object.Layer) != 0 && (c.Nearest(centre) - centre).Length <= radius) found.Add(c);
        return [.. found];
    }

    static bool Test(Collider c, in Ray ray, int mask, float length, out RayHit hit)
    {
        hit = default;
        // The shift comes before the &, so layer 3 tests the mask against 8, and the default mask
        // of -1 accepts every layer.
        if ((mask & 1 << c.Object.Layer) == 0 || !c.Raycast(ray, length, out var distance, out var normal)) return false;
        hit = new RayHit { Collider = c, Distance = distance, Normal = normal, Point = ray.At(distance) };
        return true;
    }

    struct First : IRayVisitor
    {
        public Ray Ray;
        public int Mask;
        public RayHit Hit;
        public bool Found;

        public float Visit(Collider c, float length)
        {
            // A hit must be strictly nearer to replace the one held, so the first of two equals
            // stays.
            if (!Test(c, Ray, Mask, length, out var hit) || (Found && hit.Distance >= Hit.Distance)) return length;
            (Hit, Found) = (hit, true);
            return hit.Distance;
        }
    }

    struct Every : IRayVisitor
    {
        public Ray Ray;
        public int Mask;
        public List<RayHit> Into;

        public readonly float Visit(Collider c, float length)
        {
            if (Test(c, Ray, Mask, length, out var hit)) Into.Add(hit);
            return length;
        }
    }

    struct Nearest : IRayVisitor
    {
        public Ray Ray;
        public int Mask, Count;
        public RayHit[] Into;

        /// <summary>
        /// Keeps the buffer sorted by insertion. While there is room, a hit takes a new slot at the
        /// end and moves forward. Once the buffer is full, it pushes out the farthest or is
        /// rejected. With hits at 3 and 7 in a buffer of two, one at 5 replaces 7, and 5 becomes
        /// the new length.
        /// </summary>
        public float Visit(Collider c, float length)
        {
            if (!Test(c, Ray, Mask, length, out var hit)) return length;
            if (Count < Into.Length) Count++;
            else if (hit.Distance >= Into[Count - 1].Distance) return length;
            var at = Count - 1;
            for (; at > 0 && Into[at - 1].Distance > hit.Distance; at--) Into[at] = Into[at - 1];
            Into[at] = hit;
            return Count == Into.Length ? Into[Count - 1].Distance : length;
        }
    }
}

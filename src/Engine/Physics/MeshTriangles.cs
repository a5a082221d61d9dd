/*
 * Answers ray and nearest point queries against a mesh, in the mesh's own space. Of returns the
 * cached tree for a mesh or builds a new one when the revision differs. The constructor sorts the
 * triangles into nested halves and copies their corners in that order, so a leaf is just a range
 * of triangles. Raycast descends through the boxes and tests triangles in the leaves, while
 * Nearest checks every triangle without using the tree.
 */
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A bounding volume hierarchy of a mesh's triangles. It is rebuilt when the mesh changes.</summary>
sealed class MeshTriangles
{
    const int PerLeaf = 4;

    struct Node
    {
        public Vector3 Min, Max;
        /// <summary>
        /// In a leaf, the first triangle and the number of triangles. In other nodes, Start is the index of the second child, and the first one
        /// follows its parent.
        /// </summary>
        public int Start, Count;
    }

    /// <summary>
    /// The table does not keep a mesh alive, and the trees hold copies of the corners rather than
    /// the mesh, so an entry can go when its mesh is collected.
    /// </summary>
    static readonly ConditionalWeakTable<Mesh, MeshTriangles> known = [];

    readonly int revision;
    /// <summary>
    /// Three corners for each triangle, in the order of the leaves and not that of the mesh.
    /// </summary>
    readonly Vector3[] corners;
    readonly List<Node> nodes = [];

    public static MeshTriangles Of(Mesh mesh)
    {
        if (known.TryGetValue(mesh, out var found) && found.revision == mesh.Revision) return found;
        found = new MeshTriangles(mesh);
        known.AddOrUpdate(mesh, found);
        return found;
    }

    MeshTriangles(Mesh mesh)
    {
        revision = mesh.Revision;
        var (vertices, triangles) = (mesh.Vertices, mesh.Triangles);
        // One or two indexes left over at the end are ignored.
        var count = triangles.Length / 3;
        var order = new int[count];
        var centres = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            order[i] = i;
            centres[i] = (vertices[triangles[i * 3]] + vertices[triangles[i * 3 + 1]] + vertices[triangles[i * 3 + 2]]) / 3f;
        }
        corners = new Vector3[count * 3];
        if (count > 0) Build(0, count);

        void Build(int start, int length)
        {
            Vector3 min = vertices[triangles[order[start] * 3]], max = min;
            for (var i = start; i < start + length; i++)
            {
                for (var k = 0; k < 3; k++)
                {
                    var v = vertices[triangles[order[i] * 3 + k]];
                    // Each level writes its range again after its parent has sorted it, so the
                    // final order is the one written by the leaves.
                    corners[i * 3 + k] = v;
                    min = Vector3.Min(min, v);
                    max = Vector3.Max(max, v);
                }
            }
            var at = nodes.Count;
            nodes.Add(new Node { Min = min, Max = max, Start = start, Count = length });
            if (length <= PerLeaf) return;
            var size = max - min;
            // Sorts by centre along the longest side of the box. The split is by number and not by
            // position, so both halves get triangles even if all centres coincide, and the
            // recursion ends.
            Comparison<int> along = size.x > size.y && size.x > size.z ? (a, b) => centres[a].x.CompareTo(centres[b].x)
                : size.y > size.z ? (a, b) => centres[a].y.CompareTo(centres[b].y) : (a, b) => centres[a].z.CompareTo(centres[b].z);
            order.AsSpan(start, length).Sort(along);
            Build(start, length / 2);
            // The first half is complete, so the next node added is the second child. With 10
            // triangles the first half of 5 fills nodes 1 to 3, and the root's Start becomes 4.
            // Count 0 marks an inner node, as a leaf has at least one triangle.
            nodes[at] = new Node { Min = min, Max = max, Start = nodes.Count, Count = 0 };
            Build(start + length / 2, length - length / 2);
        }
    }

    /// <summary>Finds the first triangle that the ray hits, from either side. The direction need not be normalised.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float length, out float distance, out Vector3 a, out Vector3 b, out Vector3 c)
    {
        // Distances are multiples of the direction's length. This value shrinks with each closer
        // hit, which also rules out boxes further away; a triangle at exactly the given length
        // does not count.
        distance = length;
        a = b = c = default;
        if (nodes.Count == 0) return false;
        var hit = -1;
        // Halving the triangles keeps the tree to about 30 levels at most, and the stack needs
        // only one entry more than the levels.
        Span<int> stack = stackalloc int[64];
        var depth = 0;
        stack[depth++] = 0;
        while (depth > 0)
        {
            var at = stack[--depth];
            var node = nodes[at];
            if (!Enters(node, origin, direction, distance)) continue;
            if (node.Count == 0)
            {
                stack[depth++] = node.Start;
                stack[depth++] = at + 1;
                continue;
            }
            for (var i = node.Start; i < node.Start + node.Count; i++)
                if (RaycastTriangle(origin, direction, corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2], out var d) && d < distance) (distance, hit) = (d, i);
        }
        if (hit < 0) return false;
        (a, b, c) = (corners[hit * 3], corners[hit * 3 + 1], corners[hit * 3 + 2]);
        return true;
    }

    /// <summary>
    /// Returns the given point if the mesh has no triangles.
    /// </summary>
    public Vector3 Nearest(Vector3 point)
    {
        var best = point;
        var least = float.PositiveInfinity;
        for (var i = 0; i < corners.Length; i += 3)
        {
            var on = NearestOn(point, corners[i], corners[i + 1], corners[i + 2]);
            if ((on - point).LengthSquared is var d && d < least) (least, best) = (d, on);
        }
        return best;
    }

    static bool Enters(in Node n, Vector3 o, Vector3 d, float length)
    {
        float near = 0f, far = length;
        return Slab(o.x, d.x, n.Min.x, n.Max.x, ref near, ref far) && Slab(o.y, d.y, n.Min.y, n.Max.y, ref near, ref far) && Slab(o.z, d.z, n.Min.z, n.Max.z, ref near, ref far);

        static bool Slab(float o, float d, float min, float max, ref float near, ref float far)
        {
            // A ray parallel to these planes never crosses them, so it must already lie between
            // them. This also avoids dividing by zero.
            if (MathF.Abs(d) < 1e-12f) return o >= min && o <= max;
            float a = (min - o) / d, b = (max - o) / d;
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
            return near <= far;
        }
    }

    /// <summary>
    /// Solves o + d * distance = a + ab * u + ac * v. For corners (0,0,0), (1,0,0), (0,1,0) and a
    /// ray from (0.25,0.25,-2) along z, det is -1, u and v are 0.25 and the distance is 2. The sign
    /// of det depends on the side that is hit, and dividing by it makes both sides work.
    /// </summary>
    static bool RaycastTriangle(Vector3 o, Vector3 d, Vector3 a, Vector3 b, Vector3 c, out float distance)
    {
        distance = 0f;
        Vector3 ab = b - a, ac = c - a, p = Vector3.Cross(d, ac);
        var det = Vector3.Dot(ab, p);
        // The ray is parallel to the triangle, or the triangle has practically no area.
        if (MathF.Abs(det) < 1e-12f) return false;
        var t = o - a;
        var u = Vector3.Dot(t, p) / det;
        if (u is < 0f or > 1f) return false;
        var q = Vector3.Cross(t, ab);
        var v = Vector3.Dot(d, q) / det;
        if (v < 0f || u + v > 1f) return false;
        distance = Vector3.Dot(ac, q) / det;
        return distance >= 0f;
    }

    static Vector3 NearestOn(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 normal = Vector3.Cross(b - a, c - a).Normalised, flat = p - normal * Vector3.Dot(p - a, normal);
        // The projected point is the answer if it lies on the inner side of all three edges. The
        // normal follows the order of the corners, so either winding works.
        if (Vector3.Dot(Vector3.Cross(b - a, flat - a), normal) >= 0f && Vector3.Dot(Vector3.Cross(c - b, flat - b), normal) >= 0f
            && Vector3.Dot(Vector3.Cross(a - c, flat - c), normal) >= 0f) return flat;
        // Outside the triangle the nearest point is on an edge, so the closest of the three
        // candidates is taken.
        Vector3 x = new Capsule(a, b, 0f).OnLine(p), y = new Capsule(b, c, 0f).OnLine(p), z = new Capsule(c, a, 0f).OnLine(p);
        float dx = (x - p).LengthSquared, dy = (y - p).LengthSquared, dz = (z - p).LengthSquared;
        return dx <= dy && dx <= dz ? x : dy <= dz ? y : z;
    }
}

using Engine;

namespace ContentBuilder.Models;

/// <summary>
/// Creates the coarser levels of detail of a mesh by collapsing edges, starting with those that change its shape least. Vertices are neither moved
/// nor added, so all levels share the same vertices.
/// </summary>
sealed class Simplifier
{
    /// <summary>The fraction of the original triangles that each coarser level keeps.</summary>
    static readonly float[] shares = [0.32f, 0.1f];
    const int WorthIt = 240;

    readonly Mesh mesh;
    readonly int[] pointOf;
    readonly List<int>[] trianglesOf;
    readonly Error[] errors;
    readonly int[] corners, surfaceOf;
    readonly bool[] gone;
    readonly int[] changes;
    readonly PriorityQueue<(int From, int To, int Stamp), double> queue = new();
    int left;

    public static void AddLevels(Mesh mesh)
    {
        if (mesh.Triangles.Length / 3 < WorthIt) return;
        var work = new Simplifier(mesh);
        foreach (var share in shares) mesh.AddLevel(work.Reduce((int)(mesh.Triangles.Length / 3 * share)));
    }

    Simplifier(Mesh mesh)
    {
        this.mesh = mesh;
        corners = [.. mesh.Triangles];
        left = corners.Length / 3;
        gone = new bool[left];
        surfaceOf = new int[left];
        for (var s = 0; s < mesh.Surfaces.Length; s++) Array.Fill(surfaceOf, s, mesh.Surfaces[s].Start / 3, mesh.Surfaces[s].Count / 3);

        // Vertices at the same position count as one point even if their texture coordinates differ. The two sides of thin cloth stay separate,
        // because their normals point in opposite directions.
        var places = new Dictionary<(int, int, int), List<(Vector3 Facing, int Point)>>();
        pointOf = new int[mesh.Vertices.Length];
        var count = 0;
        var grain = 20000f / MathF.Max(0.01f, mesh.Bounds.Extents.Length);
        for (var i = 0; i < pointOf.Length; i++)
        {
            var v = mesh.Vertices[i] * grain;
            var key = ((int)MathF.Round(v.x), (int)MathF.Round(v.y), (int)MathF.Round(v.z));
            if (!places.TryGetValue(key, out var here)) places[key] = here = [];
            var at = here.FindIndex(p => Vector3.Dot(p.Facing, mesh.Normals[i]) > -0.6f);
            if (at < 0)
            {
                at = here.Count;
                here.Add((mesh.Normals[i], count++));
            }
            pointOf[i] = here[at].Point;
        }
        errors = new Error[count];
        changes = new int[count];
        trianglesOf = [.. Enumerable.Range(0, count).Select(static _ => new List<int>())];
        for (var t = 0; t < left; t++)
            for (var k = 0; k < 3; k++) trianglesOf[pointOf[corners[t * 3 + k]]].Add(t);
        Measure();
        for (var p = 0; p < count; p++) Offer(p);
    }

    /// <summary>
    /// Collapses edges until no more than the given number of triangles is left, or no further edge can be collapsed. Returns the triangles of each
    /// surface.
    /// </summary>
    int[][] Reduce(int wanted)
    {
        while (left > wanted && queue.TryDequeue(out var edge, out _))
            if (edge.Stamp == changes[edge.From] + changes[edge.To] && trianglesOf[edge.From].Count > 0 && trianglesOf[edge.To].Count > 0 && Allowed(edge.From, edge.To)) Collapse(edge.From, edge.To);
        return [.. Enumerable.Range(0, Math.Max(1, mesh.Surfaces.Length)).Select(s =>
            Enumerable.Range(0, gone.Length).Where(t => !gone[t] && surfaceOf[t] == s).SelectMany(t => corners[(t * 3)..(t * 3 + 3)]).ToArray())];
    }

    Vector3 At(int corner) => mesh.Vertices[corner];
    Vector3 PlaceOf(int point) => trianglesOf[point].Count == 0 ? default : At(CornerOf(trianglesOf[point][0], point));

    int CornerOf(int triangle, int point)
    {
        for (var k = 0; k < 3; k++)
            if (pointOf[corners[triangle * 3 + k]] == point) return corners[triangle * 3 + k];
        return -1;
    }

    void Measure()
    {
        var edges = new Dictionary<(int, int), (int Count, int Triangle)>();
        for (var t = 0; t < gone.Length; t++)
        {
            int a = corners[t * 3], b = corners[t * 3 + 1], c = corners[t * 3 + 2];
            var normal = Vector3.Cross(At(b) - At(a), At(c) - At(a));
            var plane = Error.Plane(normal.Normalised, At(a), normal.Length);
            foreach (var (from, to) in ((int, int)[])[(a, b), (b, c), (c, a)])
            {
                errors[pointOf[from]].Add(plane);
                var key = (Math.Min(pointOf[from], pointOf[to]), Math.Max(pointOf[from], pointOf[to]));
                edges[key] = (edges.TryGetValue(key, out var e) && surfaceOf[e.Triangle] == surfaceOf[t] ? e.Count + 1 : 1, t);
            }
        }
        // Keep open borders in place. An extra plane through the border, perpendicular to the face, makes it expensive to move them.
        foreach (var ((p, q), (count, triangle)) in edges)
        {
            if (count > 1) continue;
            Vector3 a = PlaceOf(p), b = PlaceOf(q);
            var face = Vector3.Cross(At(corners[triangle * 3 + 1]) - At(corners[triangle * 3]), At(corners[triangle * 3 + 2]) - At(corners[triangle * 3])).Normalised;
            var wall = Error.Plane(Vector3.Cross(b - a, face).Normalised, a, (b - a).LengthSquared * 6f);
            errors[p].Add(wall);
            errors[q].Add(wall);
        }
    }

    void Offer(int point)
    {
        foreach (var t in trianglesOf[point])
            for (var k = 0; k < 3; k++)
            {
                var other = pointOf[corners[t * 3 + k]];
                if (other == point) continue;
                Ask(point, other);
                Ask(other, point);
            }
    }

    void Ask(int from, int to)
    {
        var sum = errors[from];
        sum.Add(errors[to]);
        queue.Enqueue((from, to, changes[from] + changes[to]), sum.At(PlaceOf(to)) + 1e-9 * (PlaceOf(from) - PlaceOf(to)).LengthSquared);
    }

    /// <summary>Whether an edge can be collapsed without flipping a face or turning one into a sliver.</summary>
    bool Allowed(int from, int to)
    {
        var target = PlaceOf(to);
        foreach (var t in trianglesOf[from])
        {
            if (CornerOf(t, to) >= 0) continue;
            Span<Vector3> before = [At(corners[t * 3]), At(corners[t * 3 + 1]), At(corners[t * 3 + 2])], after = [before[0], before[1], before[2]];
            for (var k = 0; k < 3; k++)
                if (pointOf[corners[t * 3 + k]] == from) after[k] = target;
            Vector3 old = Vector3.Cross(before[1] - before[0], before[2] - before[0]), now = Vector3.Cross(after[1] - after[0], after[2] - after[0]);
            if (Vector3.Dot(old.Normalised, now.Normalised) < 0.25f) return false;
        }
        return true;
    }

    void Collapse(int from, int to)
    {
        // A point on a texture seam has a vertex for each side of the seam. Vertices that belong to the same triangle are on the same side, so
        // merging them keeps the seam closed.
        var partners = new Dictionary<int, int>();
        foreach (var t in trianglesOf[from])
            if (CornerOf(t, to) is >= 0 and var partner) partners[CornerOf(t, from)] = partner;
        int[] choices = [.. trianglesOf[to].Select(t => CornerOf(t, to)).Distinct()];
        foreach (var t in trianglesOf[from].ToArray())
        {
            if (gone[t]) continue;
            if (CornerOf(t, to) >= 0)
            {
                gone[t] = true;
                left--;
                for (var k = 0; k < 3; k++) trianglesOf[pointOf[corners[t * 3 + k]]].Remove(t);
                continue;
            }
            for (var k = 0; k < 3; k++)
            {
                ref var corner = ref corners[t * 3 + k];
                if (pointOf[corner] != from) continue;
                if (!partners.TryGetValue(corner, out var next)) next = partners[corner] = Nearest(corner, choices);
                corner = next;
            }
            trianglesOf[to].Add(t);
        }
        trianglesOf[from].Clear();
        errors[to].Add(errors[from]);
        changes[to]++;
        Offer(to);
    }

    int Nearest(int corner, int[] choices) => choices.MinBy(c =>
        (mesh.Uv.Length > 0 ? (mesh.Uv[c] - mesh.Uv[corner]).LengthSquared * 4f : 0f) + (mesh.Normals[c] - mesh.Normals[corner]).LengthSquared);

    /// <summary>A quadric error metric: the weighted sum of the squared distances from a set of planes.</summary>
    struct Error
    {
        double xx, xy, xz, xw, yy, yz, yw, zz, zw, ww;

        public static Error Plane(Vector3 n, Vector3 through, double weight)
        {
            double w = -Vector3.Dot(n, through);
            return new Error
            {
                xx = n.x * n.x * weight, xy = n.x * n.y * weight, xz = n.x * n.z * weight, xw = n.x * w * weight, yy = n.y * n.y * weight,
                yz = n.y * n.z * weight, yw = n.y * w * weight, zz = n.z * n.z * weight, zw = n.z * w * weight, ww = w * w * weight,
            };
        }

        public void Add(in Error o)
        {
            (xx, xy, xz, xw, yy) = (xx + o.xx, xy + o.xy, xz + o.xz, xw + o.xw, yy + o.yy);
            (yz, yw, zz, zw, ww) = (yz + o.yz, yw + o.yw, zz + o.zz, zw + o.zw, ww + o.ww);
        }

        public readonly double At(Vector3 p) => Math.Max(0, p.x * (xx * p.x + 2 * (xy * p.y + xz * p.z + xw)) + p.y * (yy * p.y + 2 * (yz * p.z + yw)) + p.z * (zz * p.z + 2 * zw) + ww);
    }
}

/*
 * Collects vertices, colours and triangles in one instance and turns them into a mesh. Blob and
 * Tube append parts and return the instance, so calls can be chained, and Finish computes normals
 * and creates the mesh. The static methods Pine, Maple, Rock and Grass each start a fresh
 * instance. Hash and Noise are also the scene's source of variation and return the same value for
 * the same input. The alpha of each vertex colour holds how far the vertex sways.
 */
using Engine;

namespace EngineTests;

/// <summary>Generates ground, plants and rocks for the demo scene from simple shapes and noise.</summary>
sealed class DemoShapes
{
    readonly List<Vector3> vertices = [];
    readonly List<Colour> colours = [];
    readonly List<int> triangles = [];

    /// <summary>
    /// Keeps the fraction of a large sine, which jumps between nearby inputs but lies between 0 and
    /// 1. Hash(0, 0) is 0.
    /// </summary>
    public static float Hash(float x, float y)
    {
        var v = MathF.Sin(x * 127.1f + y * 311.7f) * 43758.547f;
        return v - MathF.Floor(v);
    }

    /// <summary>
    /// Blends the hashes of the four surrounding whole-number points, so the result is smooth and
    /// stays between 0 and 1.
    /// </summary>
    public static float Noise(float x, float y)
    {
        // Floor also works below zero: -0.3 gives cell -1 and fraction 0.7. A cast to int would
        // give cell 0 and break the pattern there.
        float ix = MathF.Floor(x), iy = MathF.Floor(y), fx = x - ix, fy = y - iy;
        // Flattens the blend at the cell borders, so no creases show: 0.25 becomes 0.156, and 0.5
        // stays.
        fx = fx * fx * (3f - 2f * fx);
        fy = fy * fy * (3f - 2f * fy);
        return Maths.Lerp(Maths.Lerp(Hash(ix, iy), Hash(ix + 1f, iy), fx), Maths.Lerp(Hash(ix, iy + 1f), Hash(ix + 1f, iy + 1f), fx), fy);
    }

    /// <summary>Adds an icosphere that is deformed by noise.</summary>
    public DemoShapes Blob(Vector3 centre, Vector3 size, Colour low, Colour high, float rough, float sway = 0f)
    {
        // With the golden ratio, these twelve corners form a regular icosahedron.
        var t = (1f + MathF.Sqrt(5f)) / 2f;
        Vector3[] corners = [new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t), new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1),
            new(-t, 0, -1), new(-t, 0, 1)];
        int[] faces = [0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8, 3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4,
            11, 6, 2, 10, 8, 6, 7, 9, 8, 1];
        // Maps a rounded direction to its vertex, for this blob only. The 20 faces become 80
        // triangles on 42 shared vertices.
        var known = new Dictionary<(int, int, int), int>();
        for (var i = 0; i < faces.Length; i += 3)
        {
            Vector3 a = corners[faces[i]].Normalised, b = corners[faces[i + 1]].Normalised, c = corners[faces[i + 2]].Normalised;
            // Normalising moves the edge midpoints out onto the unit sphere.
            Vector3 ab = (a + b).Normalised, bc = (b + c).Normalised, ca = (c + a).Normalised;
            Face(a, ab, ca);
            Face(ab, b, bc);
            Face(ca, bc, c);
            Face(ab, bc, ca);
        }
        return this;

        void Face(Vector3 a, Vector3 b, Vector3 c) => triangles.AddRange([Corner(a), Corner(c), Corner(b)]);

        int Corner(Vector3 d)
        {
            // Neighbouring faces compute the same midpoint with tiny differences, and rounding to
            // 1/500 lets them find one vertex. Separate vertices would give hard edges in Finish.
            var key = ((int)MathF.Round(d.x * 500f), (int)MathF.Round(d.y * 500f), (int)MathF.Round(d.z * 500f));
            if (known.TryGetValue(key, out var at)) return at;
            // Scales by 1 plus or minus half of rough: 0.35 gives 0.825 to 1.175. Including the
            // centre makes the blobs of one tree differ.
            var push = 1f + (Hash(d.x * 3.1f + centre.x, d.y * 2.7f + d.z * 4.3f + centre.z) - 0.5f) * rough;
            var colour = Colour.Lerp(low, high, d.y * 0.5f + 0.5f + (Hash(d.z * 9f, d.x * 7f) - 0.5f) * 0.3f);
            vertices.Add(centre + new Vector3(d.x * size.x, d.y * size.y, d.z * size.z) * push);
            colours.Add(colour with { a = sway });
            return known[key] = vertices.Count - 1;
        }
    }

    /// <summary>Adds a ring of vertices for each height and connects them.</summary>
    public DemoShapes Tube(Vector3 foot, (float Height, float Radius)[] rings, int sides, Colour low, Colour high, float sway = 0f, float rough = 0f)
    {
        var first = vertices.Count;
        for (var r = 0; r < rings.Length; r++)
            for (var s = 0; s < sides; s++)
            {
                // Each ring is turned by half a side against the one below.
                var (sin, cos) = MathF.SinCos((s + r * 0.5f) * 2f * MathF.PI / sides);
                var radius = rings[r].Radius * (1f + (Hash(s * 1.7f + foot.x, r * 3.1f) - 0.5f) * rough);
                // Lowers the ring between the axes, most at the diagonals, by half of rough ×
                // radius. For the lowest pine layer, that is about 0.28 × 1.75 / 2 = 0.25.
                vertices.Add(foot + new Vector3(cos * radius, rings[r].Height - MathF.Abs(sin * cos) * rough * radius, sin * radius));
                // Sway grows from 0 at the first ring to its full value at the last, so the foot
                // stays still.
                colours.Add(Colour.Lerp(low, high, r / (rings.Length - 1f)) with { a = sway * r / (rings.Length - 1f) });
            }
        for (var r = 0; r < rings.Length - 1; r++)
            for (var s = 0; s < sides; s++)
            {
                // Starting at first lets several tubes share the lists. The remainder closes the
                // ring: with 6 sides, side 5 joins side 0.
                int a = first + r * sides + s, b = first + r * sides + (s + 1) % sides, c = a + sides, d = b + sides;
                triangles.AddRange([a, c, b, b, c, d]);
            }
        return this;
    }

    public Mesh Finish(string name)
    {
        var normals = new Vector3[vertices.Count];
        for (var i = 0; i < triangles.Count; i += 3)
        {
            int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            // The length of this product is twice the triangle's area, so large triangles count
            // more in the shared normals.
            var n = Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
            normals[a] += n;
            normals[b] += n;
            normals[c] += n;
        }
        for (var i = 0; i < normals.Length; i++) normals[i] = normals[i].Normalised;
        return new Mesh { Name = name, Vertices = [.. vertices], Normals = normals, Colours = [.. colours], Triangles = [.. triangles] };
    }

    public static Mesh Pine(int kind)
    {
        var shape = new DemoShapes();
        var height = 5.5f + kind * 0.8f;
        shape.Tube(default, [(0f, 0.22f), (height * 0.4f, 0.13f)], 6, new Colour(0.26f, 0.17f, 0.12f), new Colour(0.4f, 0.27f, 0.18f));
        for (var i = 0; i < 5; i++)
        {
            // Layers start 0.17 of the height apart, 0.94 for kind 0, but are 1.2 to 1.45 tall, so
            // each overlaps the next and hides the gaps.
            float part = i / 4f, low = height * (0.17f + 0.17f * i), radius = Maths.Lerp(1.75f, 0.6f, part);
            shape.Tube(new Vector3(0f, low, 0f), [(0f, radius), (0.3f, radius * 0.62f), (1.45f - part * 0.25f, 0.02f)], 9,
                new Colour(0.1f, 0.24f, 0.2f), new Colour(0.3f + kind * 0.03f, 0.52f, 0.3f), 0.25f + part * 0.6f, 0.28f);
        }
        return shape.Finish("pine");
    }

    public static Mesh Maple(int kind)
    {
        var shape = new DemoShapes();
        (var low, var high) = kind switch
        {
            0 => (new Colour(0.62f, 0.22f, 0.14f), new Colour(0.98f, 0.58f, 0.24f)),
            1 => (new Colour(0.72f, 0.33f, 0.42f), new Colour(1f, 0.76f, 0.8f)),
            _ => (new Colour(0.2f, 0.36f, 0.16f), new Colour(0.58f, 0.74f, 0.3f)),
        };
        shape.Tube(default, [(0f, 0.3f), (0.5f, 0.2f), (2.2f, 0.15f), (3.2f, 0.08f)], 7, new Colour(0.25f, 0.17f, 0.14f), new Colour(0.45f, 0.32f, 0.25f), 0f, 0.15f);
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + kind);
            // The first blob sits in the middle above the trunk, and the other five surround it.
            var out_ = i == 0 ? 0f : 0.95f;
            shape.Blob(new Vector3(cos * out_, 3.1f + (i == 0 ? 0.8f : Hash(i, kind) * 0.7f), sin * out_),
                new Vector3(1.15f, 0.85f, 1.15f) * (0.85f + Hash(i, 3f) * 0.3f), low, high, 0.35f, 0.5f);
        }
        return shape.Finish("maple");
    }

    /// <summary>
    /// The centre is lower than the vertical radius, so the bottom lies below the origin and sinks
    /// into the ground.
    /// </summary>
    public static Mesh Rock(int kind) => new DemoShapes()
        .Blob(new Vector3(0f, 0.25f, 0f), new Vector3(0.9f, 0.6f, 0.7f), new Colour(0.32f, 0.33f, 0.36f), new Colour(0.66f, 0.65f, 0.6f), 0.5f + kind * 0.1f).Finish("rock");

    public static Mesh Grass()
    {
        var shape = new DemoShapes();
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var root = new Vector3(cos, 0f, sin) * (0.1f + 0.25f * Hash(i, 1f));
            // The side runs across the blade's outward direction, and the tip lies 1.7 times as
            // far out as the root, so the blades spread. Only the tip has alpha 1.
            Vector3 side = new Vector3(-sin, 0f, cos) * 0.035f, tip = root * 1.7f + new Vector3(0f, 0.28f + 0.22f * Hash(i, 2f), 0f);
            var first = shape.vertices.Count;
            shape.vertices.AddRange([root - side, root + side, tip]);
            shape.colours.AddRange([new Colour(0.2f, 0.34f, 0.16f, 0f), new Colour(0.2f, 0.34f, 0.16f, 0f), new Colour(0.66f, 0.82f, 0.36f, 1f)]);
            // Each blade is a single triangle with its own three vertices.
            shape.triangles.AddRange([first, first + 2, first + 1]);
        }
        var mesh = shape.Finish("grass");
        // Light it like the ground below.
        Array.Fill(mesh.Normals, Vector3.Up);
        return mesh;
    }
}

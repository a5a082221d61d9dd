using System.Numerics;

namespace ModelMaker;

/// <summary>The skin weights of a vertex: up to four bones and their weights, which add up to 1.</summary>
public readonly record struct SkinWeights(int A, int B, int C, int D, Vector4 Share)
{
    public static SkinWeights Of(int bone) => new(bone, 0, 0, 0, Vector4.UnitX);

    public static SkinWeights Blend(int from, int to, float share) => new(from, to, 0, 0, new Vector4(1 - share, share, 0, 0));

    /// <summary>Keeps the four bones with the largest weights.</summary>
    public static SkinWeights Strongest(IEnumerable<(int Bone, float Share)> all)
    {
        var best = all.Where(x => x.Share > 0.001f).OrderByDescending(x => x.Share).ThenBy(x => x.Bone).Take(4).ToList();
        var sum = best.Sum(x => x.Share);
        while (best.Count < 4) best.Add((0, 0));
        return new SkinWeights(best[0].Bone, best[1].Bone, best[2].Bone, best[3].Bone,
            new Vector4(best[0].Share, best[1].Share, best[2].Share, best[3].Share) / sum);
    }
}

/// <summary>A vertex. The colour is in sRGB, as in an image. Its alpha controls how far the wind moves the vertex.</summary>
public readonly record struct Vertex(Vector3 Position, Vector3 Normal, Vector2 Uv, Vector4 Colour, SkinWeights Weights);

/// <summary>
/// A list of triangles with the same material. Coordinates are those of the game: x right, y up, z forward. The vertices of a triangle are ordered so
/// that cross(b - a, c - a) points outwards.
/// </summary>
public sealed class Surface(string material)
{
    public string Material { get; set; } = material;
    public List<Vertex> Vertices { get; private set; } = [];
    public List<int> Triangles { get; private set; } = [];

    /// <summary>The colour of new vertices, unless the shape sets its own.</summary>
    public Vector4 Paint { get; set; } = Vector4.One;

    /// <summary>Returns the skin weights for the position of a new vertex. Not needed for static meshes.</summary>
    public Func<Vector3, SkinWeights> Follow { get; set; } = _ => SkinWeights.Of(0);

    public int Add(Vector3 position, Vector2 uv, Vector4 colour)
    {
        Vertices.Add(new Vertex(position, Vector3.Zero, uv, colour, Follow(position)));
        return Vertices.Count - 1;
    }

    public int Add(Vector3 position, Vector2 uv = default) => Add(position, uv, Paint);

    public void Triangle(int a, int b, int c)
    {
        Triangles.Add(a);
        Triangles.Add(b);
        Triangles.Add(c);
    }

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>
    /// Marks the current end of the vertex and triangle lists. Methods such as <see cref="Change"/> apply to everything that was added after a mark.
    /// </summary>
    public Mark Here() => new(Vertices.Count, Triangles.Count);

    public readonly record struct Mark(int Vertex, int Triangle);

    public void Change(Mark since, Func<Vertex, Vertex> change)
    {
        for (var i = since.Vertex; i < Vertices.Count; i++) Vertices[i] = change(Vertices[i]);
    }

    public void Move(Mark since, Matrix4x4 by)
    {
        Change(since, v => v with { Position = Vector3.Transform(v.Position, by), Normal = Vector3.TransformNormal(v.Normal, by) });
        if (by.GetDeterminant() < 0) Flip(since);
    }

    public void Flip(Mark since)
    {
        for (var i = since.Triangle; i < Triangles.Count; i += 3) (Triangles[i + 1], Triangles[i + 2]) = (Triangles[i + 2],
            Triangles[i + 1]);
    }

    /// <summary>Adds a darker inner side to thin cloth, because back faces are not drawn.</summary>
    public void Line(Mark since, float shade = 0.6f)
    {
        int vertices = Vertices.Count, triangles = Triangles.Count, shift = vertices - since.Vertex;
        var tint = new Vector4(shade, shade, shade, 1);
        for (var i = since.Vertex; i < vertices; i++) Vertices.Add(Vertices[i] with { Colour = Vertices[i].Colour * tint });
        for (var i = since.Triangle; i < triangles; i += 3)
            Triangle(Triangles[i] + shift, Triangles[i + 2] + shift, Triangles[i + 1] + shift);
    }

    /// <summary>Adds a mirrored copy of a part, reflected across the plane x = 0.</summary>
    /// <param name="other">Returns the bone on the other side of the body.</param>
    public void Mirror(Mark since, Func<int, int>? other = null)
    {
        other ??= bone => bone;
        int vertices = Vertices.Count, triangles = Triangles.Count, shift = vertices - since.Vertex;
        for (var i = since.Vertex; i < vertices; i++)
        {
            var v = Vertices[i];
            var p = v.Weights;
            Vertices.Add(v with
            {
                Position = v.Position with { X = -v.Position.X },
                Normal = v.Normal with { X = -v.Normal.X },
                Weights = new SkinWeights(other(p.A), other(p.B), other(p.C), other(p.D), p.Share),
            });
        }
        for (var i = since.Triangle; i < triangles; i += 3)
            Triangle(Triangles[i] + shift, Triangles[i + 2] + shift, Triangles[i + 1] + shift);
    }

    public void Append(Surface other, Matrix4x4 placed, Vector4 tint)
    {
        var mark = Here();
        Vertices.AddRange(other.Vertices.Select(v => v with { Colour = v.Colour * tint }));
        Triangles.AddRange(other.Triangles.Select(i => i + mark.Vertex));
        Move(mark, placed);
    }

    /// <summary>Applies a repeating texture. Each face is projected along the axis that it faces most directly.</summary>
    public void Wrap(Mark since, float perMetre)
    {
        for (var i = since.Triangle; i < Triangles.Count; i += 3)
        {
            Vector3 a = Vertices[Triangles[i]].Position, b = Vertices[Triangles[i + 1]].Position, c = Vertices[Triangles[i + 2]].Position;
            var way = Vector3.Abs(Vector3.Cross(b - a, c - a));
            for (var k = 0; k < 3; k++)
            {
                var v = Vertices[Triangles[i + k]];
                var p = v.Position * perMetre;
                var uv = way.Y >= way.X && way.Y >= way.Z ? new Vector2(p.X, p.Z) : way.X > way.Z ? new Vector2(p.Z, -p.Y)
                    : new Vector2(p.X, -p.Y);
                Vertices.Add(v with { Uv = uv });
                Triangles[i + k] = Vertices.Count - 1;
            }
        }
    }

    /// <summary>
    /// Calculates the normals. Edges between faces are smooth, unless they meet at more than <paramref name="crease"/> degrees. A crease of 0 gives
    /// flat faces.
    /// </summary>
    public void Round(float crease, Mark since = default)
    {
        var limit = MathF.Cos(crease * MathF.PI / 180) - 0.0001f;
        int first = since.Triangle / 3, count = Triangles.Count / 3 - first;
        var faces = new Vector3[count];
        var around = new Dictionary<(int, int, int), List<int>>();
        for (var f = 0; f < count; f++)
        {
            Vector3 a = At(f, 0), b = At(f, 1), c = At(f, 2);
            faces[f] = Vector3.Cross(b - a, c - a);
            for (var k = 0; k < 3; k++)
            {
                var key = Key(At(f, k));
                if (!around.TryGetValue(key, out var list)) around[key] = list = [];
                list.Add(f);
            }
        }

        var vertices = Vertices.Take(since.Vertex).ToList();
        var triangles = Triangles.Take(since.Triangle).ToList();
        var known = new Dictionary<Vertex, int>();
        for (var f = 0; f < count; f++)
        {
            if (faces[f].LengthSquared() < 1e-14f) continue;    // Skip empty triangles, which occur where a quad ends in a point.
            var own = Vector3.Normalize(faces[f]);
            for (var k = 0; k < 3; k++)
            {
                var corner = Vertices[Triangles[(first + f) * 3 + k]];
                var sum = Vector3.Zero;
                foreach (var other in around[Key(corner.Position)])
                    if (faces[other].LengthSquared() > 1e-14f && Vector3.Dot(own,
                        Vector3.Normalize(faces[other])) >= limit) sum += faces[other];
                corner = corner with { Normal = Vector3.Normalize(sum) };
                if (!known.TryGetValue(corner, out var index))
                {
                    known[corner] = index = vertices.Count;
                    vertices.Add(corner);
                }
                triangles.Add(index);
            }
        }
        Vertices = vertices;
        Triangles = triangles;

        Vector3 At(int face, int corner) => Vertices[Triangles[(first + face) * 3 + corner]].Position;
        static (int, int, int) Key(Vector3 p) => ((int)MathF.Round(p.X * 5000), (int)MathF.Round(p.Y * 5000), (int)MathF.Round(p.Z * 5000));
    }
}

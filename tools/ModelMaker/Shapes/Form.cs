/*
 * Turns sizes, outlines and paths into vertices and triangles that are appended to a Surface, so
 * several shapes can build up one mesh. Sheet, Tube and Pipe lay out a grid of points row by row
 * and join neighbouring rows with quads, while Box and Ball start from fixed corners. A Patch maps
 * the u and v of a shape onto its region of the texture, and a colour function, if given, replaces
 * Surface.Paint. Vertices are added with a zero normal, which Surface.Round calculates afterwards.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>A rectangular region of a texture, in coordinates from 0 to 1. V increases downwards, as in the image.</summary>
public readonly record struct Patch(float Left, float Top, float Right, float Bottom)
{
    public static readonly Patch Whole = new(0, 0, 1, 1);

    /// <summary>
    /// Does not clamp: a u or v outside 0 to 1 lands outside the region.
    /// </summary>
    public Vector2 At(float u, float v) => new(Left + (Right - Left) * u, Top + (Bottom - Top) * v);

    /// <summary>
    /// Insets the region by one pixel on each side, so that blended samples at its edge do not pick
    /// up a neighbouring region. With x 0, width 64 and size 256, it runs from 1/256 to 63/256. One
    /// size serves both axes, so the texture must be square.
    /// </summary>
    public static Patch Pixels(float x, float y, float width, float height, float size) =>
        new((x + 1) / size, (y + 1) / size, (x + width - 1) / size, (y + height - 1) / size);
}

/// <summary>One cross-section of a tube: an oval around a centre.</summary>
/// <param name="Square">The exponent of a superellipse. 2 is an ellipse, and larger values are more rectangular.</param>
/// <param name="V">The texture coordinate along the tube, from 0 to 1.</param>
public readonly record struct Ring(Vector3 Centre, float Wide, float Deep, float V, float Square = 2, float Tilt = 0);

/// <summary>The basic shapes that all models are built from.</summary>
public static class Form
{
    /// <summary>
    /// Adds a sheet of quads, shaped by a function of u and v from 0 to 1. On a sheet that faces +z, u increases towards +x and v towards -y.
    /// </summary>
    public static void Sheet(this Surface s, int across, int down, Func<float, float, Vector3> shape, Patch patch, Func<float, float,
        Vector4>? colour = null)
    {
        // The surface may already hold other shapes, so indices are counted from here. Both across
        // and down must be at least 1, or the division below gives NaN.
        var first = s.Vertices.Count;
        for (var j = 0; j <= down; j++)
            for (var i = 0; i <= across; i++)
            {
                float u = (float)i / across, v = (float)j / down;
                s.Add(shape(u, v), patch.At(u, v), colour?.Invoke(u, v) ?? s.Paint);
            }
        for (var j = 0; j < down; j++)
            for (var i = 0; i < across; i++)
            {
                // A row has across + 1 vertices, so b lies directly below a. With across 2, a =
                // first + 4 has b = first + 7. The order a, b, b + 1, a + 1 makes the sheet face
                // +z.
                int a = first + j * (across + 1) + i, b = a + across + 1;
                s.Quad(a, b, b + 1, a + 1);
            }
    }

    /// <summary>
    /// Adds a tube through the given rings, starting at the top. The seam is at the back (-z). From there, u increases around the left side (-x), the
    /// front, and the right side.
    /// </summary>
    public static void Tube(this Surface s, int sides, IReadOnlyList<Ring> rings, Patch patch, Func<float, float, Vector4>? colour = null,
        bool closeTop = false, bool closeBottom = false, Func<float, float, float>? swell = null, Quaternion? turn = null)
    {
        // Rotates each ring about its own centre. The centres stay where they are, so a bend in
        // the tube must come from the rings.
        var way = turn ?? Quaternion.Identity;
        var first = s.Vertices.Count;
        for (var j = 0; j < rings.Count; j++)
        {
            var ring = rings[j];
            // Runs to sides inclusive: the last vertex returns to the place of the first, but with
            // u = 1. Sharing one vertex would squeeze the whole texture backwards into the last
            // strip.
            for (var i = 0; i <= sides; i++)
            {
                var u = (float)i / sides;
                s.Add(OnRing(ring, u, swell?.Invoke(u, ring.V) ?? 1, way), patch.At(u, ring.V), colour?.Invoke(u, ring.V) ?? s.Paint);
            }
        }
        for (var j = 0; j < rings.Count - 1; j++)
            for (var i = 0; i < sides; i++)
            {
                int a = first + j * (sides + 1) + i, b = a + sides + 1;
                s.Quad(a, b, b + 1, a + 1);
            }
        if (closeTop) Cap(0, true);
        if (closeBottom) Cap(rings.Count - 1, false);

        // Fans triangles from a new centre vertex to the existing ring. The centre goes after all
        // ring vertices, so the row arithmetic stays valid. The winding is reversed for the bottom
        // so that both caps face outwards.
        void Cap(int row, bool up)
        {
            var ring = rings[row];
            var centre = s.Add(ring.Centre, patch.At(0.5f, ring.V), colour?.Invoke(0.5f, ring.V) ?? s.Paint);
            for (var i = 0; i < sides; i++)
            {
                var a = first + row * (sides + 1) + i;
                if (up) s.Triangle(centre, a, a + 1);
                else s.Triangle(centre, a + 1, a);
            }
        }
    }

    public static Vector3 OnRing(Ring ring, float u, float swell = 1, Quaternion? turn = null)
    {
        var angle = u * MathF.Tau;
        float x = -MathF.Sin(angle), z = -MathF.Cos(angle);
        // Square 2 gives power 1, a plain ellipse. Square 4 gives 0.5, which moves the diagonal
        // point from 0.71 to 0.84 of the half-width, towards the corner of a rectangle.
        var power = 2 / ring.Square;
        // The power is taken of the absolute value and the sign put back, because a fractional
        // power of a negative number is NaN.
        x = MathF.Sign(x) * MathF.Pow(MathF.Abs(x), power) * ring.Wide * swell;
        z = MathF.Sign(z) * MathF.Pow(MathF.Abs(z), power) * ring.Deep * swell;
        // Tilt shears the ring instead of rotating it: a positive value raises the front and
        // lowers the back, and the outline seen from above is unchanged.
        var offset = new Vector3(x, z * ring.Tilt, z);
        return ring.Centre + (turn is { } way ? Vector3.Transform(offset, way) : offset);
    }

    /// <summary>Adds a tube that follows a path, with its rings perpendicular to it, for limbs, branches and ribbons.</summary>
    public static void Pipe(this Surface s, int sides, IReadOnlyList<(Vector3 At, float Wide, float Deep, float V)> path, Vector3 front,
        Patch patch,
        Func<float, float, Vector4>? colour = null, bool closeStart = false, bool closeEnd = false)
    {
        var first = s.Vertices.Count;
        for (var j = 0; j < path.Count; j++)
        {
            // The direction at a point runs from its previous to its next neighbour, which splits
            // the angle at a bend. The ends use their only neighbour. Equal positions there, or a
            // path of one point, give NaN.
            var along = Vector3.Normalize(path[Math.Min(j + 1, path.Count - 1)].At - path[Math.Max(j - 1, 0)].At);
            // The length of front does not matter, but it must not be parallel to the path, where
            // the cross product is zero and cannot be normalized.
            var side = Vector3.Normalize(Vector3.Cross(along, front));
            // This is front made perpendicular to the path. For a path going down with front +z,
            // side is -x and ahead is +z, so u runs around as in Tube.
            var ahead = Vector3.Cross(side, along);
            for (var i = 0; i <= sides; i++)
            {
                float u = (float)i / sides, angle = u * MathF.Tau;
                var at = path[j].At + side * (MathF.Sin(angle) * path[j].Wide) - ahead * (MathF.Cos(angle) * path[j].Deep);
                s.Add(at, patch.At(u, path[j].V), colour?.Invoke(u, path[j].V) ?? s.Paint);
            }
        }
        for (var j = 0; j < path.Count - 1; j++)
            for (var i = 0; i < sides; i++)
            {
                int a = first + j * (sides + 1) + i, b = a + sides + 1;
                s.Quad(a, b, b + 1, a + 1);
            }
        if (closeStart) Cap(0, true);
        if (closeEnd) Cap(path.Count - 1, false);

        void Cap(int row, bool start)
        {
            var centre = s.Add(path[row].At, patch.At(0.5f, path[row].V), colour?.Invoke(0.5f, path[row].V) ?? s.Paint);
            for (var i = 0; i < sides; i++)
            {
                var a = first + row * (sides + 1) + i;
                if (start) s.Triangle(centre, a, a + 1);
                else s.Triangle(centre, a + 1, a);
            }
        }
    }

    /// <summary>
    /// The size is the full extent. Taper scales x and z of the top corners only, so 0 gives a
    /// pyramid.
    /// </summary>
    public static void Box(this Surface s, Vector3 centre, Vector3 size, Patch? patch = null, float taper = 1)
    {
        var h = size / 2;
        var p = patch ?? Patch.Whole;
        Vector3 C(int x, int y, int z) => centre + new Vector3(x * h.X * (y > 0 ? taper : 1), y * h.Y, z * h.Z * (y > 0 ? taper : 1));
        // Gives each face four vertices of its own, so that each can show the whole patch. Corners
        // must run anticlockwise as seen from outside. u grows from a to b, which is downwards on
        // the four upright faces.
        void Side(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            var i = s.Add(a, p.At(0, 0));
            s.Add(b, p.At(1, 0));
            s.Add(c, p.At(1, 1));
            s.Add(d, p.At(0, 1));
            s.Quad(i, i + 1, i + 2, i + 3);
        }
        Side(C(-1, 1, 1), C(-1, -1, 1), C(1, -1, 1), C(1, 1, 1));
        Side(C(1, 1, -1), C(1, -1, -1), C(-1, -1, -1), C(-1, 1, -1));
        Side(C(1, 1, 1), C(1, -1, 1), C(1, -1, -1), C(1, 1, -1));
        Side(C(-1, 1, -1), C(-1, -1, -1), C(-1, -1, 1), C(-1, 1, 1));
        Side(C(-1, 1, -1), C(-1, 1, 1), C(1, 1, 1), C(1, 1, -1));
        Side(C(-1, -1, 1), C(-1, -1, -1), C(1, -1, -1), C(1, -1, 1));
    }

    /// <summary>Adds an icosphere, a ball of evenly sized triangles.</summary>
    /// <param name="finer">The number of subdivisions.</param>
    public static void Ball(this Surface s, Vector3 centre, Vector3 radius, int finer, Func<Vector3, float>? swell = null, Func<Vector3,
        Vector4>? colour = null, Patch? patch = null)
    {
        // The golden ratio places the 12 corners of a regular icosahedron, before they are scaled
        // to length 1.
        var g = (1 + MathF.Sqrt(5)) / 2;
        var points = new List<Vector3> { new(-1, g, 0), new(1, g, 0), new(-1, -g, 0), new(1, -g, 0), new(0, -1, g), new(0, 1, g),
            new(0, -1, -g), new(0, 1, -g), new(g, 0, -1), new(g, 0, 1), new(-g, 0, -1), new(-g, 0, 1) };
        int[] faces = [0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8, 3, 9, 4, 3, 4, 2,
            3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1];
        for (var i = 0; i < points.Count; i++) points[i] = Vector3.Normalize(points[i]);
        // Each step splits a triangle into four: 20 faces become 80, then 320.
        for (var step = 0; step < finer; step++)
        {
            var middle = new Dictionary<(int, int), int>();
            var next = new List<int>();
            int Between(int a, int b)
            {
                // Two faces meet at an edge and name its ends in opposite order. Sorting them
                // makes both find the same midpoint, so no duplicate vertices arise.
                var key = (Math.Min(a, b), Math.Max(a, b));
                if (middle.TryGetValue(key, out var i)) return i;
                points.Add(Vector3.Normalize(points[a] + points[b]));
                return middle[key] = points.Count - 1;
            }
            for (var i = 0; i < faces.Length; i += 3)
            {
                int a = faces[i], b = faces[i + 1], c = faces[i + 2], ab = Between(a, b), bc = Between(b, c), ca = Between(c, a);
                // Three corner triangles and the middle one, each in the winding of its parent, so
                // they still face outwards.
                next.AddRange([a, ab, ca, b, bc, ab, c, ca, bc, ab, bc, ca]);
            }
            faces = [.. next];
        }
        var first = s.Vertices.Count;
        var p = patch ?? Patch.Whole;
        // Swell and colour receive the unit direction, not the final position. The texture is
        // projected along z, so front and back show the same image.
        foreach (var d in points)
            s.Add(centre + d * radius * (swell?.Invoke(d) ?? 1), p.At(0.5f + d.X / 2, 0.5f - d.Y / 2), colour?.Invoke(d) ?? s.Paint);
        for (var i = 0; i < faces.Length; i += 3) s.Triangle(first + faces[i], first + faces[i + 1], first + faces[i + 2]);
    }
}

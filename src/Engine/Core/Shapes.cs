/*
 * Provides small value types for colours, rectangles, boxes and rays. Colour converts between
 * floats, hex text, HSV and packed bytes, and its arithmetic leaves values unclamped so that glow
 * survives until Packed. Bounds stores a centre and half sizes but grows through its corners, and
 * Hit intersects it with a Ray, whose unit direction makes the returned distance a length.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A colour with red, green, blue and alpha from 0 to 1. Glowing colours can be brighter than 1.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Colour(float r, float g, float b, float a = 1f) : IEquatable<Colour>
{
    public float r = r, g = g, b = b, a = a;

    public static Colour White => new(1f, 1f, 1f);
    public static Colour Black => new(0f, 0f, 0f);
    public static Colour Clear => new(0f, 0f, 0f, 0f);
    public static Colour Grey => new(0.5f, 0.5f, 0.5f);
    public static Colour Red => new(1f, 0f, 0f);
    public static Colour Green => new(0f, 1f, 0f);
    public static Colour Blue => new(0f, 0f, 1f);
    public static Colour Yellow => new(1f, 0.92156863f, 0.015686275f);

    public static Colour FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>Parses "RRGGBB" or "RRGGBBAA", with or without "#". Returns null for anything else.</summary>
    public static Colour? Parse(ReadOnlySpan<char> hex)
    {
        if (hex.Length > 0 && hex[0] == '#') hex = hex[1..];
        // AllowHexSpecifier alone rejects signs and spaces, so the length check guarantees that
        // each character is a digit.
        if (hex.Length is not (6 or 8) || !uint.TryParse(hex, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var v)) return null;
        // Appends an opaque alpha so that both forms share one layout: FF8000 becomes FF8000FF,
        // then the bytes 255, 128, 0, 255.
        if (hex.Length == 6) v = v << 8 | 0xFF;
        return FromBytes((byte)(v >> 24), (byte)(v >> 16), (byte)(v >> 8), (byte)v);
    }

    public static Colour Lerp(Colour a, Colour b, float t)
    {
        t = Maths.Clamp01(t);
        return new Colour(a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t);
    }

    public static Colour FromHsv(float h, float s, float v)
    {
        h = Maths.Repeat(h, 1f) * 6f;
        // Repeat can return exactly 1 for a tiny negative hue, because of rounding. That makes h
        // equal to 6, and the remainder puts it back in sector 0. Hue is in turns: 0.5 with full s
        // and v gives i = 3, f = 0 and the colour (0, 1, 1).
        var i = (int)h % 6;
        float f = h - MathF.Floor(h), p = v * (1f - s), q = v * (1f - s * f), t = v * (1f - s * (1f - f));
        return i switch
        {
            0 => new(v, t, p),
            1 => new(q, v, p),
            2 => new(p, v, t),
            3 => new(p, q, v),
            4 => new(t, p, v),
            _ => new(v, p, q),
        };
    }

    public readonly void ToHsv(out float h, out float s, out float v)
    {
        float max = MathF.Max(r, MathF.Max(g, b)), range = max - MathF.Min(r, MathF.Min(g, b));
        v = max;
        // Black has no saturation and greys have no hue; both become 0 here and on the next line
        // instead of dividing by zero. Alpha is dropped, and v exceeds 1 for glowing colours.
        s = max > 0f ? range / max : 0f;
        h = range <= 0f ? 0f : max == r ? (g - b) / range : max == g ? 2f + (b - r) / range : 4f + (r - g) / range;
        h /= 6f;
        // Hues between magenta and red come out negative when red is the maximum. Magenta (1, 0,
        // 1) gives -1 / 6, which wraps to 0.833.
        if (h < 0f) h += 1f;
    }

    /// <summary>Gets the colour as four bytes for vertex data, with red in the lowest byte.</summary>
    public readonly uint Packed => (uint)(Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24);
    /// <summary>
    /// Adding 0.5 before truncation rounds to the nearest byte, so 0.5 becomes 128. Values above 1
    /// saturate at 255.
    /// </summary>
    static int Byte(float v) => (int)(Maths.Clamp01(v) * 255f + 0.5f);

    public static Colour operator *(Colour a, Colour b) => new(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a);
    /// <summary>
    /// Scales alpha too, so dimming a colour this way also makes it more transparent.
    /// </summary>
    public static Colour operator *(Colour a, float f) => new(a.r * f, a.g * f, a.b * f, a.a * f);
    public static Colour operator +(Colour a, Colour b) => new(a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a);
    /// <summary>
    /// Takes its meaning of equality from the operator of Vector4, whereas Equals compares the four
    /// components exactly.
    /// </summary>
    public static bool operator ==(Colour a, Colour b) => (Vector4)a == (Vector4)b;
    public static bool operator !=(Colour a, Colour b) => !(a == b);
    public static implicit operator Vector4(Colour c) => new(c.r, c.g, c.b, c.a);
    public static implicit operator Colour(Vector4 v) => new(v.x, v.y, v.z, v.w);

    public readonly bool Equals(Colour other) => r.Equals(other.r) && g.Equals(other.g) && b.Equals(other.b) && a.Equals(other.a);
    public override readonly bool Equals(object? obj) => obj is Colour c && Equals(c);
    public override readonly int GetHashCode() => HashCode.Combine(r, g, b, a);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"RGBA({r:F3}, {g:F3}, {b:F3}, {a:F3})");
}

[StructLayout(LayoutKind.Sequential)]
public struct Rect(float x, float y, float width, float height)
{
    public float x = x, y = y, width = width, height = height;

    public readonly float Right => x + width;
    public readonly float Top => y + height;
    public readonly Vector2 Centre => new(x + width / 2f, y + height / 2f);
    /// <summary>
    /// Includes the left and bottom edges but not the right and top ones, so a point on the border
    /// of two adjoining rectangles belongs to one of them. A width or height of zero contains
    /// nothing.
    /// </summary>
    public readonly bool Contains(Vector2 p) => p.x >= x && p.x < x + width && p.y >= y && p.y < y + height;
    public override readonly string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"(x:{x:F2}, y:{y:F2}, width:{width:F2}, height:{height:F2})");
}

/// <summary>An axis-aligned bounding box.</summary>
public struct Bounds(Vector3 centre, Vector3 size)
{
    /// <summary>
    /// The constructor takes the full size, but the field holds half of it.
    /// </summary>
    public Vector3 Centre = centre, Extents = size * 0.5f;

    public readonly Vector3 Size => Extents * 2f;
    public readonly Vector3 Min => Centre - Extents;
    public readonly Vector3 Max => Centre + Extents;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    /// <summary>
    /// Grows from the current box, and a default Bounds is a point at the origin, which would stay
    /// included. Start from a box at the first point instead.
    /// </summary>
    public void Include(Vector3 p) => this = FromMinMax(Vector3.Min(Min, p), Vector3.Max(Max, p));
    public void Include(Bounds b) => this = FromMinMax(Vector3.Min(Min, b.Min), Vector3.Max(Max, b.Max));

    public readonly bool Contains(Vector3 p)
    {
        var d = p - Centre;
        return MathF.Abs(d.x) <= Extents.x && MathF.Abs(d.y) <= Extents.y && MathF.Abs(d.z) <= Extents.z;
    }

    /// <summary>Returns the bounding box of this box after a transform.</summary>
    public readonly Bounds Transformed(in Matrix4 m)
    {
        // The absolute values add up the furthest reach of the corners along each axis without
        // visiting all eight. A cube with extents 0.5 turned 45 degrees about z gets x and y
        // extents of about 0.707. The box encloses the turned one, so repeated transforms can
        // enlarge it.
        var e = new Vector3(
            MathF.Abs(m.m00) * Extents.x + MathF.Abs(m.m01) * Extents.y + MathF.Abs(m.m02) * Extents.z,
            MathF.Abs(m.m10) * Extents.x + MathF.Abs(m.m11) * Extents.y + MathF.Abs(m.m12) * Extents.z,
            MathF.Abs(m.m20) * Extents.x + MathF.Abs(m.m21) * Extents.y + MathF.Abs(m.m22) * Extents.z);
        return new Bounds(m.Point(Centre), e * 2f);
    }

    public readonly bool Hit(Ray ray, out float distance)
    {
        distance = 0f;
        Vector3 min = Min, max = Max;
        // Starting near at 0 discards hits behind the origin and gives distance 0 when the ray
        // starts inside the box.
        float near = 0f, far = float.MaxValue;
        if (!Slab(ray.Origin.x, ray.Direction.x, min.x, max.x, ref near, ref far)
            || !Slab(ray.Origin.y, ray.Direction.y, min.y, max.y, ref near, ref far)
            || !Slab(ray.Origin.z, ray.Direction.z, min.z, max.z, ref near, ref far)) return false;
        distance = near;
        return true;

        static bool Slab(float o, float d, float lo, float hi, ref float near, ref float far)
        {
            // A ray parallel to the slab has no crossing to compute: it hits only if it already
            // lies between the two planes.
            if (MathF.Abs(d) < 1e-12f) return o >= lo && o <= hi;
            float a = (lo - o) / d, b = (hi - o) / d;
            // A negative direction meets the high plane first, so the crossings are swapped into
            // order. The ray is inside the box where the intervals of all three axes overlap; from
            // z = -5 along +z, a box from -1 to 1 gives 4 to 6.
            if (a > b) (a, b) = (b, a);
            near = MathF.Max(near, a);
            far = MathF.Min(far, b);
            return near <= far;
        }
    }

    public override readonly string ToString() => $"Center: {Centre}, Extents: {Extents}";
}

/// <summary>A ray with a normalised direction.</summary>
public struct Ray(Vector3 origin, Vector3 direction)
{
    /// <summary>
    /// Only the constructor normalises. Code that assigns Direction later must supply unit length,
    /// or the distances in At and Bounds.Hit stop being lengths.
    /// </summary>
    public Vector3 Origin = origin, Direction = direction.Normalised;

    public readonly Vector3 At(float distance) => Origin + Direction * distance;
}

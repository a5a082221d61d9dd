/*
 * Provides the arithmetic for two, three and four float components as mutable value types whose
 * operators return new values. Vector3 holds the equality tolerance, and the == operators of
 * Vector2 and Vector4 read it from there. Lengths, distances and normalising build on one another,
 * so a change to Length also reaches Distance, Normalised and MoveTowards. Conversions link the
 * types: widening fills the new component with 0, and narrowing drops the last one.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Sequential layout keeps the fields in declaration order, x then y, 8 bytes in all. Reordering
/// them or adding one changes the memory image.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vector2(float x, float y) : IEquatable<Vector2>
{
    public float x = x, y = y;

    public static Vector2 Zero => default;
    public static Vector2 One => new(1f, 1f);

    public readonly float Length => MathF.Sqrt(x * x + y * y);
    public readonly float LengthSquared => x * x + y * y;

    public readonly Vector2 Normalised
    {
        get
        {
            var l = Length;
            // Dividing by a tiny length would magnify rounding noise, so such vectors become zero,
            // as does one whose length is NaN. Example: (3, 4) has length 5 and gives (0.6, 0.8).
            return l > 1e-5f ? new Vector2(x / l, y / l) : default;
        }
    }

    public static float Dot(Vector2 a, Vector2 b) => a.x * b.x + a.y * b.y;
    public static float Distance(Vector2 a, Vector2 b) => (a - b).Length;
    public static Vector2 Lerp(Vector2 a, Vector2 b, float t) => a + (b - a) * Maths.Clamp01(t);

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x + b.x, a.y + b.y);
    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);
    public static Vector2 operator -(Vector2 a) => new(-a.x, -a.y);
    public static Vector2 operator *(Vector2 a, float f) => new(a.x * f, a.y * f);
    public static Vector2 operator *(float f, Vector2 a) => new(a.x * f, a.y * f);
    /// <summary>
    /// A zero divisor does not throw. It gives infinite or NaN components, so callers check the
    /// length first.
    /// </summary>
    public static Vector2 operator /(Vector2 a, float f) => new(a.x / f, a.y / f);
    public static bool operator ==(Vector2 a, Vector2 b) => (a - b).LengthSquared < Vector3.EqualWithin;
    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);
    /// <summary>
    /// Drops z without a cast at the call site, so a Vector3 passed where a Vector2 is expected
    /// silently loses its depth.
    /// </summary>
    public static implicit operator Vector2(Vector3 v) => new(v.x, v.y);
    public static implicit operator Vector3(Vector2 v) => new(v.x, v.y, 0f);

    /// <summary>
    /// Compares exactly, to agree with GetHashCode: a tolerant version could call two vectors equal
    /// whose hashes differ, which breaks dictionaries. float.Equals also treats NaN as equal to
    /// NaN, whereas == on such vectors is false.
    /// </summary>
    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);
    public override readonly bool Equals(object? obj) => obj is Vector2 v && Equals(v);
    public override readonly int GetHashCode() => HashCode.Combine(x, y);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:F1}, {y:F1})");
}

/// <summary>A point or direction: x right, y up, z forward. Unlike <see cref="Equals(Vector3)"/>, the == operator tolerates rounding errors.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vector3(float x, float y, float z) : IEquatable<Vector3>
{
    /// <summary>
    /// Compared with squared distances, which saves a square root. It corresponds to a distance of
    /// about 0.00001.
    /// </summary>
    internal const float EqualWithin = 9.99999944e-11f;

    public float x = x, y = y, z = z;

    public static Vector3 Zero => default;
    public static Vector3 One => new(1f, 1f, 1f);
    public static Vector3 Up => new(0f, 1f, 0f);
    public static Vector3 Right => new(1f, 0f, 0f);
    public static Vector3 Forward => new(0f, 0f, 1f);

    public readonly float Length => MathF.Sqrt(x * x + y * y + z * z);
    public readonly float LengthSquared => x * x + y * y + z * z;

    /// <summary>Gets the vector with length 1, or zero if it is too short to have a direction.</summary>
    public readonly Vector3 Normalised
    {
        get
        {
            var l = Length;
            return l > 1e-5f ? new Vector3(x / l, y / l, z / l) : default;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Dot(Vector3 a, Vector3 b) => a.x * b.x + a.y * b.y + a.z * b.z;
    /// <summary>
    /// The order of the arguments sets the sign: Cross(Right, Up) is Forward, and Cross(Up, Right)
    /// is its negative.
    /// </summary>
    public static Vector3 Cross(Vector3 a, Vector3 b) => new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);
    public static float Distance(Vector3 a, Vector3 b) => (a - b).Length;
    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * Maths.Clamp01(t);
    public static Vector3 Scale(Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);
    /// <summary>
    /// Works per component, so the result can be neither input: (1, 5, 0) and (3, 2, 0) give (1, 2,
    /// 0).
    /// </summary>
    public static Vector3 Min(Vector3 a, Vector3 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Min(a.z, b.z));
    public static Vector3 Max(Vector3 a, Vector3 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y), MathF.Max(a.z, b.z));

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        var length = way.Length;
        // Returning the target itself once it is within reach prevents overshooting. The test for
        // 0 matters when step is negative, because the first test then fails and the division
        // would give NaN. Example: from 0 to 10 along x with step 3 gives 3.
        return length <= step || length == 0f ? to : from + way / length * step;
    }

    /// <summary>Returns the angle between two directions, from 0 to 180 degrees.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        // This is the product of both lengths, taken with a single square root. It is near 0 if
        // either vector has no direction, and the angle is then reported as 0.
        var d = MathF.Sqrt(a.LengthSquared * b.LengthSquared);
        // Rounding can push the quotient slightly past 1 for parallel vectors, and Acos would then
        // return NaN, hence the clamp. Example: (1, 0, 0) and (1, 1, 0) give 1 / 1.414, which is
        // 45 degrees.
        return d < 1e-15f ? 0f : MathF.Acos(Maths.Clamp(Dot(a, b) / d, -1f, 1f)) * Maths.RadToDeg;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static Vector3 operator -(Vector3 a) => new(-a.x, -a.y, -a.z);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector3 operator *(Vector3 a, float f) => new(a.x * f, a.y * f, a.z * f);
    public static Vector3 operator *(float f, Vector3 a) => new(a.x * f, a.y * f, a.z * f);
    public static Vector3 operator /(Vector3 a, float f) => new(a.x / f, a.y / f, a.z / f);
    /// <summary>
    /// Not transitive: a can equal b and b equal c while a differs from c. A gap of 0.000005
    /// squares to 2.5e-11 and passes, but 0.00002 squares to 4e-10 and fails.
    /// </summary>
    public static bool operator ==(Vector3 a, Vector3 b) => (a - b).LengthSquared < EqualWithin;
    public static bool operator !=(Vector3 a, Vector3 b) => !(a == b);

    public readonly bool Equals(Vector3 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z);
    public override readonly bool Equals(object? obj) => obj is Vector3 v && Equals(v);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:F1}, {y:F1}, {z:F1})");
}

[StructLayout(LayoutKind.Sequential)]
public struct Vector4(float x, float y, float z, float w) : IEquatable<Vector4>
{
    public float x = x, y = y, z = z, w = w;

    public static Vector4 Zero => default;

    public static Vector4 operator +(Vector4 a, Vector4 b) => new(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w);
    public static Vector4 operator -(Vector4 a, Vector4 b) => new(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w);
    public static Vector4 operator *(Vector4 a, float f) => new(a.x * f, a.y * f, a.z * f, a.w * f);
    public static bool operator ==(Vector4 a, Vector4 b)
    {
        var d = a - b;
        return d.x * d.x + d.y * d.y + d.z * d.z + d.w * d.w < Vector3.EqualWithin;
    }
    public static bool operator !=(Vector4 a, Vector4 b) => !(a == b);
    /// <summary>
    /// Sets w to 0, so code that needs another w must assign it after the conversion.
    /// </summary>
    public static implicit operator Vector4(Vector3 v) => new(v.x, v.y, v.z, 0f);
    /// <summary>
    /// Discards w without dividing by it. The cast is explicit because that value is lost.
    /// </summary>
    public static explicit operator Vector3(Vector4 v) => new(v.x, v.y, v.z);

    public readonly bool Equals(Vector4 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);
    public override readonly bool Equals(object? obj) => obj is Vector4 v && Equals(v);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:F1}, {y:F1}, {z:F1}, {w:F1})");
}

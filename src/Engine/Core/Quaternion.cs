/*
 * Represents rotations as four numbers and converts them from and to Euler angles, axes and
 * directions. FromEuler multiplies three AngleAxis turns, Look builds perpendicular axes for
 * FromAxes, and RotateTowards combines Angle with Slerp. Products, Inverse, Dot-based comparisons
 * and the rotation of vectors expect unit length and do not restore it, so a long chain of
 * products needs Normalised.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A rotation. The constructor does not normalise its arguments.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Quaternion(float x, float y, float z, float w) : IEquatable<Quaternion>
{
    public float x = x, y = y, z = z, w = w;

    public static Quaternion Identity => new(0f, 0f, 0f, 1f);

    /// <summary>The Euler angles in degrees, applied in the order z, x, y. Returned values are between 0 and 360.</summary>
    public readonly Vector3 Euler
    {
        get
        {
            var q = Normalised;
            // The sine of the turn about x. Near ±1 both arguments of each Atan2 in the general
            // case approach zero, and rounding could push Asin out of its domain, so the branch
            // below takes over within about 0.06 degrees of vertical.
            var sin = 2f * (q.w * q.x - q.y * q.z);
            float ex, ey, ez;
            if (MathF.Abs(sin) > 0.9999995f)
            {
                // When looking straight up or down, yaw and roll cannot be separated. Put everything into yaw.
                ex = MathF.CopySign(MathF.PI / 2f, sin);
                ey = 2f * MathF.Atan2(q.y, q.w);
                ez = 0f;
            }
            else
            {
                ex = MathF.Asin(sin);
                ey = MathF.Atan2(2f * (q.w * q.y + q.x * q.z), 1f - 2f * (q.x * q.x + q.y * q.y));
                ez = MathF.Atan2(2f * (q.w * q.z + q.x * q.y), 1f - 2f * (q.x * q.x + q.z * q.z));
            }
            return new Vector3(Positive(ex), Positive(ey), Positive(ez));

            static float Positive(float radians)
            {
                var d = radians * Maths.RadToDeg;
                if (d < 0f) d += 360f;
                // Snaps both ends of the circle to 0, so that rounding noise around zero does not
                // flip between 0 and almost 360. An angle of -90 becomes 270.
                return d >= 359.9999f || d < 1e-5f ? 0f : d;
            }
        }
    }

    public readonly Quaternion Normalised
    {
        get
        {
            var l = MathF.Sqrt(x * x + y * y + z * z + w * w);
            // A zero quaternion, such as the default value of the struct, becomes the identity
            // instead of dividing by zero.
            return l > 1e-10f ? new Quaternion(x / l, y / l, z / l, w / l) : Identity;
        }
    }

    /// <summary>
    /// Negating the axis part inverts the rotation only at unit length; other lengths would also
    /// need a division by the squared length.
    /// </summary>
    public readonly Quaternion Inverse => new(-x, -y, -z, w);

    public static Quaternion FromEuler(Vector3 degrees) => FromEuler(degrees.x, degrees.y, degrees.z);

    /// <summary>
    /// The rightmost factor acts first. The formulas in Euler assume this order, so the two must
    /// change together.
    /// </summary>
    public static Quaternion FromEuler(float x, float y, float z) =>
        AngleAxis(y, Vector3.Up) * AngleAxis(x, Vector3.Right) * AngleAxis(z, Vector3.Forward);

    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        axis = axis.Normalised;
        var (s, c) = MathF.SinCos(degrees * Maths.DegToRad * 0.5f);
        return new Quaternion(axis.x * s, axis.y * s, axis.z * s, c);
    }

    /// <summary>Returns the rotation that turns the z axis towards <paramref name="forward"/>, or no rotation if that is zero.</summary>
    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.Up);

    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        forward = forward.Normalised;
        if (forward.LengthSquared == 0f) return Identity;
        var right = Vector3.Cross(up, forward).Normalised;
        // Up is parallel to forward, so their cross product gives no right axis. For a nearly
        // vertical forward the substitute is chosen so that right comes out as +x both when
        // looking straight up and straight down.
        if (right.LengthSquared == 0f)
            right = Vector3.Cross(MathF.Abs(forward.y) > 0.9f ? Vector3.Forward * -MathF.Sign(forward.y) : Vector3.Up, forward).Normalised;
        up = Vector3.Cross(forward, right);
        return FromAxes(right, up, forward);
    }

    public static Quaternion FromAxes(Vector3 r, Vector3 u, Vector3 f)
    {
        var trace = r.x + u.y + f.z;
        // The four cases divide by four times w, x, y or z, picking one that is not close to zero.
        // A half turn about y has trace -1 and takes the u.y case: s = 4, giving (0, 1, 0, 0). The
        // axes must be perpendicular, of unit length and not mirrored.
        if (trace > 0f)
        {
            var s = MathF.Sqrt(trace + 1f) * 2f;
            return new Quaternion((u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4f);
        }
        if (r.x > u.y && r.x > f.z)
        {
            var s = MathF.Sqrt(1f + r.x - u.y - f.z) * 2f;
            return new Quaternion(s / 4f, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s);
        }
        if (u.y > f.z)
        {
            var s = MathF.Sqrt(1f + u.y - r.x - f.z) * 2f;
            return new Quaternion((u.x + r.y) / s, s / 4f, (f.y + u.z) / s, (f.x - r.z) / s);
        }
        else
        {
            var s = MathF.Sqrt(1f + f.z - r.x - u.y) * 2f;
            return new Quaternion((f.x + r.z) / s, (f.y + u.z) / s, s / 4f, (r.y - u.x) / s);
        }
    }

    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        from = from.Normalised;
        to = to.Normalised;
        var d = Vector3.Dot(from, to);
        if (d > 0.999999f) return Identity;
        // Opposite directions have no unique axis, and the general formula would shrink to zero.
        // Any perpendicular axis works: this uses the cross product with x, or y when from itself
        // lies along x.
        if (d < -0.999999f)
        {
            var side = Vector3.Cross(Vector3.Right, from);
            return AngleAxis(180f, side.LengthSquared > 1e-6f ? side : Vector3.Up);
        }
        var c = Vector3.Cross(from, to);
        // The cross product has length sin θ and 1 + d is 1 + cos θ, which stand in the same ratio
        // as sin and cos of θ / 2. Normalising therefore yields the half-angle form without
        // trigonometry.
        return new Quaternion(c.x, c.y, c.z, 1f + d).Normalised;
    }

    public static float Dot(Quaternion a, Quaternion b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    /// <summary>Returns the angle between two rotations in degrees.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        // q and -q are the same rotation, hence the absolute value. The cap keeps Acos in its
        // domain, and angles below about 0.16 degrees count as 0.
        var d = MathF.Min(MathF.Abs(Dot(a, b)), 1f);
        return d > 0.999999f ? 0f : MathF.Acos(d) * 2f * Maths.RadToDeg;
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maximumDegrees)
    {
        var angle = Angle(from, to);
        // An angle of 0 returns the target exactly and avoids the division. At 90 degrees apart, a
        // maximum of 30 moves a third of the way.
        return angle == 0f ? to : Slerp(from, to, MathF.Min(1f, maximumDegrees / angle));
    }

    public static Quaternion Lerp(Quaternion a, Quaternion b, float t)
    {
        t = Maths.Clamp01(t);
        // A negative dot product means that b lies on the far side, so its sign is flipped to take
        // the shorter way round.
        var s = Dot(a, b) < 0f ? -t : t;
        var u = 1f - t;
        return new Quaternion(a.x * u + b.x * s, a.y * u + b.y * s, a.z * u + b.z * s, a.w * u + b.w * s).Normalised;
    }

    public static Quaternion Slerp(Quaternion a, Quaternion b, float t)
    {
        t = Maths.Clamp01(t);
        var d = Dot(a, b);
        var sign = d < 0f ? -1f : 1f;
        d = MathF.Abs(d);
        // Sin(angle) approaches zero for nearly equal rotations, which would make k unstable; Lerp
        // is practically the same there. It receives the original b because it handles the sign
        // itself.
        if (d > 0.9995f) return Lerp(a, b, t);
        var angle = MathF.Acos(d);
        var k = 1f / MathF.Sin(angle);
        float u = MathF.Sin((1f - t) * angle) * k, v = MathF.Sin(t * angle) * k * sign;
        return new Quaternion(a.x * u + b.x * v, a.y * u + b.y * v, a.z * u + b.z * v, a.w * u + b.w * v).Normalised;
    }

    /// <summary>
    /// Applies b first, then a.
    /// </summary>
    public static Quaternion operator *(Quaternion a, Quaternion b) => new(
        a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
        a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
        a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x,
        a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z);

    public static Vector3 operator *(Quaternion q, Vector3 v)
    {
        // t is twice the cross product of the axis part and v. The result v + w * t + axis × t
        // equals q * v * inverse(q) at unit length, with fewer multiplications.
        float tx = 2f * (q.y * v.z - q.z * v.y), ty = 2f * (q.z * v.x - q.x * v.z), tz = 2f * (q.x * v.y - q.y * v.x);
        return new Vector3(
            v.x + q.w * tx + q.y * tz - q.z * ty,
            v.y + q.w * ty + q.z * tx - q.x * tz,
            v.z + q.w * tz + q.x * ty - q.y * tx);
    }

    /// <summary>
    /// Tolerant for unit rotations, but q and -q compare as different here. Equals and GetHashCode
    /// use the exact components instead, so hashed collections do not follow this operator.
    /// </summary>
    public static bool operator ==(Quaternion a, Quaternion b) => Dot(a, b) > 0.999999f;
    public static bool operator !=(Quaternion a, Quaternion b) => !(a == b);

    public readonly bool Equals(Quaternion other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);
    public override readonly bool Equals(object? obj) => obj is Quaternion q && Equals(q);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:F1}, {y:F1}, {z:F1}, {w:F1})");
}

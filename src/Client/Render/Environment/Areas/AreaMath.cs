/*
 * Provides ground and line geometry, number helpers and a pool for reusable lists. NearestPoint
 * and NearestPointFactor treat the two points as an infinite line, while the NearestPointStrict
 * methods stay on the segment between them. Int2 and Int3 serve the integer versions, which divide
 * by the squared length instead of normalising. ListPool hands out lists by Claim and takes them
 * back by Release, after which the caller must no longer use them.
 */
using Engine;

namespace AreaTOD;

public struct Int2(int x, int y)
{
    public int x = x, y = y;

    public static Int2 operator -(Int2 a, Int2 b) => new(a.x - b.x, a.y - b.y);
    /// <summary>
    /// The casts come before the products: 100000 * 100000 is 10000000000, too large for an int.
    /// </summary>
    public static long DotLong(Int2 a, Int2 b) => (long)a.x * b.x + (long)a.y * b.y;
    public readonly long sqrMagnitudeLong => DotLong(this, this);
}

/// <summary>A position with fixed-point coordinates, in thousandths of a unit.</summary>
public struct Int3(int x, int y, int z)
{
    public const int Precision = 1000;
    public const float FloatPrecision = 1000f, PrecisionFactor = 0.001f;
    public static readonly Int3 zero = new(0, 0, 0);

    public int x = x, y = y, z = z;

    public static Int3 operator -(Int3 a, Int3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static int Dot(Int3 a, Int3 b) => a.x * b.x + a.y * b.y + a.z * b.z;
    /// <summary>
    /// Double avoids the int overflow that x * x would reach from 46341, about 46 units.
    /// </summary>
    public readonly float sqrMagnitude => (float)((double)x * x + (double)y * y + (double)z * z);
}

public static class AreaMath
{
    public const float EPSILON = 0.001f;
    const int HashMask = 0x3FFFFFFF;

    static Vector3 Direction(Vector3 way, out float length)
    {
        length = way.Length;
        // Points that coincide give a zero direction, so NearestPoint and NearestPointStrict
        // return the line's start instead of NaN.
        return length > float.Epsilon ? way * (1f / length) : Vector3.Zero;
    }

    public static Vector3 NearestPoint(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        var direction = Direction(lineEnd - lineStart, out _);
        // For a line from x 0 to x 10 and a point at x 15 this gives x 15; NearestPointStrict
        // gives x 10.
        return lineStart + direction * Vector3.Dot(point - lineStart, direction);
    }

    public static float NearestPointFactor(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        var direction = Direction(lineEnd - lineStart, out var length);
        return Vector3.Dot(point - lineStart, direction) / length;
    }

    public static float NearestPointFactor(Int3 lineStart, Int3 lineEnd, Int3 point)
    {
        var way = lineEnd - lineStart;
        float dot = Int3.Dot(point - lineStart, way), length = way.sqrMagnitude;
        // A line from 0 to 4 and a point at 1 give 4 / 16 = 0.25. If the ends coincide, dot is 0
        // and so is the factor.
        return length != 0f ? dot / length : dot;
    }

    public static float NearestPointFactor(Int2 lineStart, Int2 lineEnd, Int2 point)
    {
        var way = lineEnd - lineStart;
        double dot = Int2.DotLong(point - lineStart, way), length = way.sqrMagnitudeLong;
        return (float)(length != 0 ? dot / length : dot);
    }

    public static Vector3 NearestPointStrict(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        var direction = Direction(lineEnd - lineStart, out var length);
        return lineStart + direction * Math.Clamp(Vector3.Dot(point - lineStart, direction), 0f, length);
    }

    /// <summary>Returns the nearest point on a line segment, ignoring heights. The result has the height of <paramref name="point"/>.</summary>
    public static Vector3 NearestPointStrictXZ(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        lineStart.y = lineEnd.y = point.y;
        return NearestPointStrict(lineStart, lineEnd, point);
    }

    /// <summary>Returns the squared distance between a point and a line segment.</summary>
    public static float DistancePointSegment(int x, int z, int px, int pz, int qx, int qz)
    {
        // Here length is the squared length. From (0, 0) to (10, 0) with the point (13, 4), t is
        // 130 / 100, clamped to 1, and the result is 9 + 16 = 25.
        float wayX = qx - px, wayZ = qz - pz, length = wayX * wayX + wayZ * wayZ, t = wayX * (x - px) + wayZ * (z - pz);
        t = Clamp01(length > 0f ? t / length : t);
        float offX = px + t * wayX - x, offZ = pz + t * wayZ - z;
        return offX * offX + offZ * offZ;
    }

    /// <summary>
    /// The point comes last here but first in the integer version.
    /// </summary>
    public static float DistancePointSegment(Int3 a, Int3 b, Int3 p) => DistancePointSegment(p.x, p.z, a.x, a.z, b.x, b.z);

    /// <summary>Returns the distance on the ground to the infinite line through <paramref name="a"/> and <paramref name="b"/>.</summary>
    public static float DistancePointSegment2(Vector3 a, Vector3 b, Vector3 p)
    {
        var length = MagnitudeXZ(a, b);
        // The cross product is the area of a parallelogram; divided by its base it gives the
        // height. For a (0, 0), b (4, 0) and p (1, 3) that is 12 / 4 = 3, not squared.
        return length > 0f ? MathF.Abs((b.x - a.x) * (p.z - a.z) - (b.z - a.z) * (p.x - a.x)) / length : Vector3.Distance(a, p);
    }

    public static float DistancePointSegment2(int x, int z, int px, int pz, int qx, int qz) =>
        DistancePointSegment2(new Vector3(px, 0f, pz), new Vector3(qx, 0f, qz), new Vector3(x, 0f, z));
    public static float DistancePointSegmentStrict(Vector3 a, Vector3 b, Vector3 p) => (NearestPointStrict(a, b, p) - p).LengthSquared;
    /// <summary>
    /// Eases in and out: from 0 to 1, a value of 0.25 gives 0.15625.
    /// </summary>
    public static float Hermite(float start, float end, float value) => Lerp(start, end, value * value * (3f - 2f * value));

    public static Vector3 CubicBezier(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        t = Clamp01(t);
        var left = 1f - t;
        return p0 * (left * left * left) + p1 * (3f * left * left * t) + p2 * (3f * left * t * t) + p3 * (t * t * t);
    }

    public static float MapTo(float startMin, float startMax, float value) => Clamp01((value - startMin) / (startMax - startMin));
    /// <summary>
    /// Does not clamp: 1.5 on the range 10 to 20 gives 25, whereas the five-argument MapTo stops at
    /// 20.
    /// </summary>
    public static float MapToRange(float targetMin, float targetMax, float value) => (targetMax - targetMin) * value + targetMin;
    public static float MapTo(float startMin, float startMax, float targetMin, float targetMax, float value) => MapToRange(targetMin, targetMax, MapTo(startMin, startMax, value));

    public static string FormatBytes(int bytes) => FormatBytes(bytes, 1000.0);
    public static string FormatBytesBinary(int bytes) => FormatBytes(bytes, 1024.0);

    static string FormatBytes(int bytes, double step)
    {
        // Converted before Abs, because Math.Abs(int.MinValue) throws. The sign survives in the
        // text: -1500 gives -1.5 kb with a step of 1000.
        var size = Math.Abs((double)bytes);
        if (size < step) return FormattableString.Invariant($"{bytes} bytes");
        return size < step * step ? FormattableString.Invariant($"{bytes / step:0.0} kb")
            : size < step * step * step ? FormattableString.Invariant($"{bytes / (step * step):0.0} mb")
            : FormattableString.Invariant($"{bytes / (step * step * step):0.0} gb");
    }

    public static int Bit(int a, int b) => a >> b & 1;

    /// <summary>
    /// Two bits make each channel, as 1 to 4 quarters: bits 1 and 3 red, 2 and 4 green, 0 and 5
    /// blue. For i 10 red is 1 and the others are 0.25.
    /// </summary>
    public static Colour IntToColor(int i, float a) => new(
        ((i >> 1 & 1 | i >> 2 & 2) + 1) / 4f, ((i >> 2 & 1 | i >> 3 & 2) + 1) / 4f, ((i & 1 | i >> 4 & 2) + 1) / 4f, a);

    public static float SqrMagnitudeXZ(Vector3 a, Vector3 b) => (a.x - b.x) * (a.x - b.x) + (a.z - b.z) * (a.z - b.z);
    public static float MagnitudeXZ(Vector3 a, Vector3 b) => MathF.Sqrt(SqrMagnitudeXZ(a, b));
    /// <summary>
    /// Only values from n up are wrapped: 7 with n 5 gives 2, but -1 stays -1.
    /// </summary>
    public static int Repeat(int i, int n) => i < n ? i : i % n;
    public static float Abs(float a) => MathF.Abs(a);
    public static int Abs(int a) => Math.Abs(a);
    public static float Min(float a, float b) => a < b ? a : b;
    public static int Min(int a, int b) => a < b ? a : b;
    public static uint Min(uint a, uint b) => a < b ? a : b;
    public static float Max(float a, float b) => a > b ? a : b;
    public static int Max(int a, int b) => a > b ? a : b;
    public static uint Max(uint a, uint b) => a > b ? a : b;
    public static ushort Max(ushort a, ushort b) => a > b ? a : b;
    /// <summary>
    /// Zero counts as positive, unlike in Math.Sign.
    /// </summary>
    public static float Sign(float a) => a < 0f ? -1f : 1f;
    public static int Sign(int a) => a < 0 ? -1 : 1;
    public static float Clamp(float a, float b, float c) => a > c ? c : a < b ? b : a;
    public static int Clamp(int a, int b, int c) => a > c ? c : a < b ? b : a;
    public static float Clamp01(float a) => Clamp(a, 0f, 1f);
    public static int Clamp01(int a) => a >= 1 ? 1 : 0;
    public static float Lerp(float a, float b, float t) => a + (b - a) * Clamp01(t);
    public static int RoundToInt(float v) => (int)(v + 0.5f);
    public static int RoundToInt(double v) => (int)(v + 0.5);
    /// <summary>
    /// The mask keeps 30 bits, so the hash is not negative even after overflow.
    /// </summary>
    public static int ComputeVertexHash(int x, int y, int z) => unchecked(x * 229028675 + y * 404109377 + z * 186299167) & HashMask;
}

/// <summary>A thread-safe pool of lists.</summary>
public static class ListPool<T>
{
    const int MaxCapacitySearchLength = 8;

    static readonly List<List<T>> pool = [];

    public static List<T> Claim()
    {
        lock (pool)
        {
            if (pool.Count == 0) return [];
            var list = pool[^1];
            pool.RemoveAt(pool.Count - 1);
            return list;
        }
    }

    public static List<T> Claim(int capacity)
    {
        lock (pool)
        {
            if (pool.Count == 0) return new List<T>(capacity);
            // Looks at the last 8 lists at most: with 20 in the pool, indexes 19 down to 12. If
            // none is large enough, the one where the search stops is enlarged.
            var last = Math.Max(0, pool.Count - MaxCapacitySearchLength);
            var at = pool.Count - 1;
            while (at > last && pool[at].Capacity < capacity) at--;
            var list = pool[at];
            if (list.Capacity < capacity) list.Capacity = capacity;
            // The last list fills the gap, so nothing has to be shifted.
            pool[at] = pool[^1];
            pool.RemoveAt(pool.Count - 1);
            return list;
        }
    }

    public static void Warmup(int count, int size)
    {
        lock (pool)
        {
            // All lists are claimed before any is released; otherwise the same list could come
            // back each time. Claim and Release may lock again, because a lock is re-entrant for
            // its thread.
            var claimed = new List<T>[count];
            for (var i = 0; i < count; i++) claimed[i] = Claim(size);
            foreach (var list in claimed) Release(list);
        }
    }

    public static void Release(List<T> list)
    {
        list.Clear();
        lock (pool)
        {
            // A list in the pool twice could be claimed by two users at once.
            if (pool.Contains(list)) throw new InvalidOperationException("The List is released even though it is in the pool");
            pool.Add(list);
        }
    }

    public static void Clear()
    {
        lock (pool) pool.Clear();
    }

    public static int GetSize() => pool.Count;
}

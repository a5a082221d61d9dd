using System.Globalization;
using Engine;

/// <summary>
/// Functions for maths, scene object trees, times and items. Scripts call the public ones by name. "2D" refers to the ground, which is the x and z
/// axes of the world.
/// </summary>
public static partial class GlobalFunction
{
    const float Near = 0.0001f;
    const float NearColour = 0.001f;
    /// <summary>Vectors whose squared length is below this are treated as zero.</summary>
    const float NoLength = 9.99999944e-11f;

    const int MaxReports = 200;

    static readonly HashSet<string> reported = [];

    public static bool FloatEqual(float a, float b) => MathF.Abs(a - b) < Near;
    public static bool FloatLessEqual(float a, float b) => a < b || FloatEqual(a, b);
    public static float Vector2Cross(Vector2 lhs, Vector2 rhs) => lhs.x * rhs.y - lhs.y * rhs.x;
    public static Vector3 Vector2ToVector3(Vector2 v) => new(v.x, 0f, v.y);
    public static Vector2 Vector3ToVector2(Vector3 v) => new(v.x, v.z);

    public static Vector3 TransformLocalPositionToWolrd(Quaternion rotation, Vector3 position, Vector3 localPos) => position + rotation * localPos;
    public static Quaternion IgnoreXZRotation(Quaternion quat) => Quaternion.FromEuler(0f, quat.Euler.y, 0f);
    public static Quaternion OppositeQuaternion(Quaternion quat) => Quaternion.Look(-(quat * Vector3.Forward), Vector3.Up);

    public static Vector3 GetDirection2D(Vector3 to, Vector3 from) => Flat(to - from).Normalised;
    public static float GetDistance2D(Vector3 to, Vector3 from) => Flat(to - from).Length;
    public static float GetDistance2DSqr(Vector3 to, Vector3 from) => Flat(to - from).LengthSquared;
    static Vector3 Flat(Vector3 v) => new(v.x, 0f, v.z);

    public static Colour HSB2RGB(float h, float s, float v) => Colour.FromHsv(h, s, v);

    public static Vector3 RGB2HSB(Colour color)
    {
        color.ToHsv(out var h, out var s, out var v);
        return new Vector3(h, s, v);
    }

    public static uint Int32ToUint32(int intValue) => unchecked((uint)intValue);

    public static bool IsSameColor(Colour color1, Colour color2) =>
        MathF.Abs(color1.a - color2.a) <= NearColour && MathF.Abs(color1.r - color2.r) <= NearColour
        && MathF.Abs(color1.g - color2.g) <= NearColour && MathF.Abs(color1.b - color2.b) <= NearColour;

    /// <summary>Returns the number of points at which a line segment crosses a circle (0, 1 or 2).</summary>
    public static int LineInterCircle(Vector2 startPoint, Vector2 endPoint, Vector2 centerPoint, float radius, ref Vector2 inter1, ref Vector2 inter2)
    {
        var way = endPoint - startPoint;
        var length = way.Length;
        if (length == 0f) return 0;
        Vector2 u = way / length, w = centerPoint - startPoint;
        var along = Vector2.Dot(w, u);
        var square = radius * radius - Vector2.Dot(w, w) + along * along;
        if (!(square >= 0f)) return 0;
        var half = MathF.Sqrt(square);
        var count = 0;
        if (OnSegment(along - half))
        {
            inter1 = startPoint + (along - half) * u;
            count = 1;
        }
        if (OnSegment(along + half))
        {
            inter2 = startPoint + (along + half) * u;
            count++;
        }
        return count;

        bool OnSegment(float t) => t > -float.Epsilon && t - length < float.Epsilon;
    }

    /// <summary>
    /// Returns whether two line segments meet, and where. If both are on the same line and the second one extends beyond the first at both ends, they
    /// do not count as meeting.
    /// </summary>
    public static bool LineInterLine(Vector2 startPointOne, Vector2 endPointOne, Vector2 startPointTwo, Vector2 endPointTwo, out Vector2 intersection)
    {
        Vector2 r = endPointOne - startPointOne, s = endPointTwo - startPointTwo, q = startPointTwo - startPointOne;
        intersection = startPointTwo;
        if (r.LengthSquared < NoLength || s.LengthSquared < NoLength) return false;
        float across = Vector2Cross(r, s), aside = Vector2Cross(q, r);
        if (across != 0f)
        {
            float u = aside / across, t = Vector2Cross(q, s) / across;
            if (u is < 0f or > 1f || t is < 0f or > 1f) return false;
            intersection = startPointOne + t * r;
            return true;
        }
        if (aside != 0f) return false;
        var t0 = Vector2.Dot(q, r) / Vector2.Dot(r, r);
        if (t0 is >= 0f and <= 1f) return true;
        var t1 = t0 + Vector2.Dot(s, r) / Vector2.Dot(r, r);
        if (t1 is not (>= 0f and <= 1f)) return false;
        intersection = Vector2.Dot(r, s) < 0f ? endPointOne : startPointOne;
        return true;
    }

    /// <summary>Returns the time in seconds that it takes to cover a distance with a constant acceleration, or 0 if it is never covered.</summary>
    public static float GetAccMotionTime(float moveDistance, float moveSpeed, float moveAcc) => Rules.Dash.Time(moveDistance, moveSpeed, moveAcc);

    static int? Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) ? n : null;

    /// <summary>
    /// Logs an error the first time it occurs. Tables are read constantly, and a server could cause the same error with every message. The total
    /// number of errors logged this way is limited.
    /// </summary>
    internal static void ReportOnce(string complaint)
    {
        if (reported.Count >= MaxReports || !reported.Add(complaint)) return;
        // Do not register this in a static constructor. It would slow down the small functions above, which are called very often.
        GameStatics.EndWithGame(reported.Clear);
        Log.Error(complaint);
    }
}

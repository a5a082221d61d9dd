using Engine;

// Draws the areas of hit checks on the ground while debug logging is on.
public partial class DebugLogger
{
    const int ArcSteps = 32;
    const float SectorEdgeSeconds = 1f;

    public static void DrawRect(Vector3 center, float length, float width, Quaternion rotation, Colour color, float duration)
    {
        if (!isDebug) return;
        var ground = OnGround(center);
        Vector3[] corners = [new(-width / 2f, 0f, -length / 2f), new(width / 2f, 0f, -length / 2f), new(width / 2f, 0f, length / 2f), new(-width / 2f, 0f, length / 2f)];
        for (var i = 0; i < corners.Length; i++)
            Draw.Line(ground + rotation * corners[i], ground + rotation * corners[(i + 1) % corners.Length], color, duration);
    }

    public static void DrawCircle(Vector3 center, float radius, Colour color, float duration)
    {
        if (isDebug) DrawArc(OnGround(center), radius, 0f, 360f, color, duration);
    }

    /// <param name="center">The tip of the sector.</param>
    /// <param name="angle">The total angle in degrees.</param>
    /// <param name="facing">The yaw of the centre line in degrees.</param>
    /// <param name="color">The colour of the arc. The two edges are always red.</param>
    /// <param name="duration">How long the arc is shown, in seconds.</param>
    public static void DrawSector(Vector3 center, float radius, float angle, float facing, Colour color, float duration)
    {
        if (!isDebug) return;
        var ground = OnGround(center);
        var half = angle * 0.5f;
        Draw.Line(ground, ground + Quaternion.AngleAxis(facing + half, Vector3.Up) * Vector3.Forward * radius, Colour.Red, SectorEdgeSeconds);
        Draw.Line(ground, ground + Quaternion.AngleAxis(facing - half, Vector3.Up) * Vector3.Forward * radius, Colour.Red, SectorEdgeSeconds);
        // Yaw angles turn from z towards x, but the arc is drawn from x towards z.
        DrawArc(ground, radius, 90f - facing + half, -angle, color, duration);
    }

    static void DrawArc(Vector3 center, float radius, float from, float sweep, Colour color, float duration)
    {
        var last = Point(0);
        for (var i = 1; i <= ArcSteps; i++)
        {
            var next = Point(i);
            Draw.Line(center + last, center + next, color, duration);
            last = next;
        }

        Vector3 Point(int step)
        {
            var (sin, cos) = MathF.SinCos((from + sweep * step / ArcSteps) * Maths.DegToRad);
            return new Vector3(radius * cos, 0f, radius * sin);
        }
    }

    static Vector3 OnGround(Vector3 point) => new(point.x, PathFinder.GetHeight(point.x, point.z), point.z);
}

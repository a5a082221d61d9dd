namespace Engine;

/// <summary>A point of a camera path. The object's position and rotation are those of the camera.</summary>
public sealed class CameraPathPoint : Component
{
    /// <summary>The field of view in degrees. 0 keeps the camera's own.</summary>
    public float FieldOfView { get; set; }
}

public enum PathInterpolation { Linear, Smooth }

/// <summary>A path through the points on its child objects, in order.</summary>
public sealed class CameraPath : Component
{
    const int StepsBetweenPoints = 16;

    readonly List<CameraPathPoint> points = [];
    readonly List<float> lengths = [];

    public PathInterpolation Interpolation { get; set; } = PathInterpolation.Smooth;
    public bool Loop { get; set; }

    public IReadOnlyList<CameraPathPoint> Points
    {
        get
        {
            points.Clear();
            Object.GetAllInTree(true, points);
            return points;
        }
    }

    /// <summary>Moves the first point so that the path can begin at the camera's current position.</summary>
    public void SetFirstPoint(Vector3 position, Quaternion rotation)
    {
        if (Points.Count == 0) return;
        points[0].Transform.Position = position;
        points[0].Transform.Rotation = rotation;
    }

    /// <summary>Measures the path so that <see cref="At"/> can move at constant speed, and returns its length. Call it after moving points.</summary>
    public float Measure()
    {
        lengths.Clear();
        lengths.Add(0f);
        var legs = Points.Count - (Loop ? 0 : 1);
        for (var i = 1; i <= legs * StepsBetweenPoints; i++)
            lengths.Add(lengths[^1] + Vector3.Distance(Place((float)(i - 1) / StepsBetweenPoints), Place((float)i / StepsBetweenPoints)));
        return lengths[^1];
    }

    /// <summary>Returns the camera's position, rotation, direction of movement and field of view after a fraction of the path, from 0 to 1.</summary>
    public (Vector3 Position, Quaternion Rotation, Vector3 Direction, float FieldOfView) At(float part)
    {
        if (lengths.Count == 0) Measure();
        if (points.Count == 0) return (Transform.Position, Transform.Rotation, Transform.Forward, 0f);
        var u = Along(Maths.Clamp01(part) * lengths[^1]);
        var leg = Math.Min((int)u, Math.Max(0, points.Count - (Loop ? 1 : 2)));
        CameraPathPoint a = Point(leg), b = Point(leg + 1);
        var t = u - leg;
        return (Place(u), Quaternion.Slerp(a.Transform.Rotation, b.Transform.Rotation, t), (Place(u + 0.01f) - Place(u - 0.01f)).Normalised,
            Maths.Lerp(a.FieldOfView, b.FieldOfView, t));
    }

    CameraPathPoint Point(int i) => Loop ? points[(i % points.Count + points.Count) % points.Count] : points[Maths.Clamp(i, 0, points.Count - 1)];

    /// <summary>Converts a distance to the index of a point plus the fraction of the way to the next one.</summary>
    float Along(float distance)
    {
        var i = lengths.BinarySearch(distance);
        if (i >= 0) return (float)i / StepsBetweenPoints;
        i = Math.Min(~i, lengths.Count - 1);
        if (i == 0) return 0f;
        var step = lengths[i] - lengths[i - 1];
        return (i - 1 + (step > 0f ? (distance - lengths[i - 1]) / step : 0f)) / StepsBetweenPoints;
    }

    Vector3 Place(float u)
    {
        u = Loop ? u : Maths.Clamp(u, 0f, points.Count - 1);
        var i = (int)MathF.Floor(u);
        var t = u - i;
        Vector3 a = Point(i).Transform.Position, b = Point(i + 1).Transform.Position;
        if (Interpolation == PathInterpolation.Linear) return Vector3.Lerp(a, b, t);
        Vector3 before = Point(i - 1).Transform.Position, after = Point(i + 2).Transform.Position;
        return 0.5f * (2f * a + (b - before) * t + (2f * before - 5f * a + 4f * b - after) * (t * t) + (3f * a - before - 3f * b + after) * (t * t * t));
    }
}

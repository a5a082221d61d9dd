namespace Rules;

/// <summary>
/// When the triggers of a running step fire that go by its clock: at a first frame, then each so many frames, up to a last one.
/// </summary>
public static class Timetable
{
    public const float FramesPerSecond = 25f;

    /// <summary>Sums of frame times are never exact.</summary>
    const float Tolerance = 0.0001f;

    public static int Interval(int frames) => Math.Max(frames, 1);

    /// <summary>How often a trigger fires, if the step lasts long enough.</summary>
    public static int Times(int first, int last, int interval) => (int)(((long)last - first) / Interval(interval) + 1);

    /// <param name="first">Frame, like the next two.</param>
    /// <param name="last">The trigger doesn't fire after it.</param>
    /// <param name="interval">Less than 2 means every frame.</param>
    /// <param name="fired">How often the trigger has fired in this run.</param>
    /// <param name="now">Seconds that the step has run.</param>
    /// <param name="length">Seconds that it runs in all.</param>
    public static bool IsDue(int first, int last, int interval, int fired, float now, float length)
    {
        var frame = first + (long)Interval(interval) * fired;
        return frame <= last && frame / FramesPerSecond <= MathF.Min(now, length) + Tolerance;
    }
}

namespace Rules;

/// <summary>Schedules the timed triggers of a skill step. They fire at a first frame, then at a fixed interval until a last frame.</summary>
public static class Timetable
{
    public const float FramesPerSecond = 25f;

    /// <summary>Allows for rounding errors in summed frame times.</summary>
    const float Tolerance = 0.0001f;

    public static int Interval(int frames) => Math.Max(frames, 1);

    /// <summary>Returns how many times a trigger fires if the step lasts long enough.</summary>
    public static int Times(int first, int last, int interval) => (int)(((long)last - first) / Interval(interval) + 1);

    /// <summary>Returns whether a trigger is due to fire.</summary>
    /// <param name="first">The first frame.</param>
    /// <param name="last">The last frame at which the trigger can fire.</param>
    /// <param name="interval">The interval in frames. Values below 2 mean every frame.</param>
    /// <param name="fired">How many times the trigger has fired since the step started.</param>
    /// <param name="now">How many seconds the step has been running.</param>
    /// <param name="length">The total duration of the step in seconds.</param>
    public static bool IsDue(int first, int last, int interval, int fired, float now, float length)
    {
        var frame = first + (long)Interval(interval) * fired;
        return frame <= last && frame / FramesPerSecond <= MathF.Min(now, length) + Tolerance;
    }
}

namespace Engine;

/// <summary>Game time. Constant within a frame; in a fixed step <see cref="Now"/> and <see cref="Delta"/> read the fixed clock.</summary>
public static class Clock
{
    /// <summary>The longest time that one frame passes on, so that a pause does not make the world leap.</summary>
    public const float LongestFrame = 1f / 3f;

    const float ShortestStep = 0.001f, HighestScale = 100f;

    static double now, unscaled, fixedNow, sceneStart;
    static float delta, fixedDelta = 0.02f, scale = 1f;

    public static float Now => (float)(InFixedStep ? fixedNow : now);
    public static float Delta => InFixedStep ? FixedDelta : delta;
    public static float UnscaledNow => (float)unscaled;
    public static float UnscaledDelta { get; private set; }
    public static float FixedNow => (float)fixedNow;

    /// <summary>A frame runs as many steps as fit into it, so one can't be endlessly short.</summary>
    public static float FixedDelta
    {
        get => fixedDelta;
        set => fixedDelta = value >= ShortestStep ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "A fixed step takes at least a millisecond.");
    }

    /// <summary>Seconds since the start, whatever <see cref="Scale"/> says.</summary>
    public static float RealNow => (float)unscaled;

    /// <summary>Starts again at 0 with every scene that replaces the old one. Shaders read the same value.</summary>
    public static float SinceSceneLoad => (float)ExactSinceSceneLoad;

    /// <summary>0 stops game time, waits, delayed calls and animations.</summary>
    public static float Scale
    {
        get => scale;
        set => scale = value is >= 0f and <= HighestScale ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "Time runs at 0 to 100 times its speed.");
    }

    /// <summary>Frames run so far, also without a display.</summary>
    public static int Frame { get; private set; }

    public static bool InFixedStep { get; internal set; }

    /// <summary>Game time in double precision: due times stay exact after hours of play.</summary>
    internal static double Exact => InFixedStep ? fixedNow : now;
    internal static double ExactSinceSceneLoad => Exact - sceneStart;

    internal static void Begin(float seconds)
    {
        Frame++;
        UnscaledDelta = seconds;
        unscaled += seconds;
        delta = MathF.Min(seconds, LongestFrame) * Scale;
        now += delta;
    }

    /// <summary>Moves the fixed clock one step when game time has passed it.</summary>
    internal static bool TakeFixedStep()
    {
        if (fixedNow + FixedDelta > now + 1e-6) return false;
        fixedNow += FixedDelta;
        return true;
    }

    /// <summary>Time for the picture alone: what the game measures stands still.</summary>
    internal static void PassForPicture(float seconds)
    {
        Frame++;
        delta = seconds * Scale;
        sceneStart -= delta;
    }

    internal static void SceneReplaced() => sceneStart = now;

    internal static void Reset()
    {
        now = unscaled = fixedNow = sceneStart = 0;
        delta = UnscaledDelta = 0f;
        FixedDelta = 0.02f;
        Scale = 1f;
        Frame = 0;
        InFixedStep = false;
    }
}

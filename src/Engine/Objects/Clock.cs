namespace Engine;

/// <summary>The game time. It does not change within a frame. In a fixed step, <see cref="Now"/> and <see cref="Delta"/> return the fixed clock.</summary>
public static class Clock
{
    /// <summary>The maximum game time per frame in seconds. It prevents the game from jumping ahead after a pause.</summary>
    public const float LongestFrame = 1f / 3f;

    const float ShortestStep = 0.001f, HighestScale = 100f;

    static double now, unscaled, fixedNow, sceneStart;
    static float delta, fixedDelta = 0.02f, scale = 1f;

    public static float Now => (float)(InFixedStep ? fixedNow : now);
    public static float Delta => InFixedStep ? FixedDelta : delta;
    public static float UnscaledNow => (float)unscaled;
    public static float UnscaledDelta { get; private set; }
    public static float FixedNow => (float)fixedNow;

    /// <summary>The duration of a fixed step in seconds. Values below 1 ms are rejected, because each frame would have to run too many steps.</summary>
    public static float FixedDelta
    {
        get => fixedDelta;
        set => fixedDelta = value >= ShortestStep ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "A fixed step must take at least 1 ms.");
    }

    /// <summary>The seconds since the start, independent of <see cref="Scale"/>.</summary>
    public static float RealNow => (float)unscaled;

    /// <summary>The seconds since the last scene change. Shaders use the same value.</summary>
    public static float SinceSceneLoad => (float)ExactSinceSceneLoad;

    /// <summary>The speed of game time. 0 pauses waits, delayed calls and animations.</summary>
    public static float Scale
    {
        get => scale;
        set => scale = value is >= 0f and <= HighestScale ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "The speed of time must be between 0 and 100.");
    }

    /// <summary>The number of frames since the start.</summary>
    public static int Frame { get; private set; }

    public static bool InFixedStep { get; internal set; }

    /// <summary>The game time in double precision so that due times stay exact after hours of play.</summary>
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

    /// <summary>Advances the fixed clock by one step if game time has reached it. Returns false otherwise.</summary>
    internal static bool TakeFixedStep()
    {
        if (fixedNow + FixedDelta > now + 1e-6) return false;
        fixedNow += FixedDelta;
        return true;
    }

    /// <summary>Advances only the time that rendering uses. Game time does not change.</summary>
    internal static void AdvanceForRendering(float seconds)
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

using System.Numerics;

namespace Rules;

/// <summary>A move that a skill makes its caster do, as its trigger's data describe it.</summary>
/// <param name="Speed">Units a second: aside and ahead. Of one that was led somewhere, over the ground: x and z.</param>
/// <param name="Seconds">How long it takes.</param>
/// <param name="Acceleration">Along the way.</param>
/// <param name="Kind">0 ahead, 1 past the target, 2 up to it, 3 back to where a step began.</param>
/// <param name="Argument">How far past the target or before it; of a way back, the number of that step.</param>
/// <param name="PassesOthers">Nobody stands in its way.</param>
/// <param name="TurnsCaster">He looks where he goes.</param>
/// <param name="IsFixed">His own speed of skills doesn't count.</param>
public readonly record struct Dash(Vector2 Speed, float Seconds, float Acceleration, int Kind, int Argument, bool PassesOthers, bool TurnsCaster, bool IsFixed)
{
    public const int Ahead = 0, Past = 1, UpTo = 2, Back = 3;

    /// <summary>Shares of its speed that a caster's own speed of skills can make of it.</summary>
    public const float Slowest = 0.5f, Fastest = 1.5f;

    /// <param name="bytes">The trigger's ByteData, with all its places, like the others.</param>
    /// <param name="shorts">Its ShortData.</param>
    /// <param name="floats">Its FloatData.</param>
    public static Dash Of(ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(new Vector2(floats[0], floats[1]), floats[2] / Timetable.FramesPerSecond, floats[3], bytes[1], shorts[0], bytes[0] != 0, bytes[2] != 0, shorts[2] != 0);

    public bool IsPossible => Seconds > 0f && Kind <= Back;

    /// <summary>At the caster's own speed of skills, in per cent; 0 means that he has none.</summary>
    public Dash At(int percent) => this with { Speed = Speed * (percent > 0 ? Math.Clamp(percent / 100f, Slowest, Fastest) : 1f) };

    /// <summary>What slows it down may stop it at its end, but never turns it back.</summary>
    public Dash Braked()
    {
        var pace = Speed.Length();
        return Seconds * Acceleration + pace < 0f ? this with { Acceleration = -pace / Seconds } : this;
    }

    /// <summary>Leads it to somebody or something, and no farther than it would get by itself.</summary>
    /// <param name="way">From the caster.</param>
    /// <param name="radii">Of both bodies together.</param>
    public Dash Towards(Vector2 way, float radii)
    {
        float pace = Speed.Length(), far = way.Length();
        var gap = Kind switch { Past => far + radii + Argument, UpTo => far - radii - Argument, _ => far };
        var distance = MathF.Min(pace * Seconds + Acceleration * Seconds * Seconds / 2f, MathF.Max(gap, 0f));
        return this with
        {
            Speed = far > 0f ? way / far * pace : Vector2.Zero,
            Seconds = Time(distance, pace, Acceleration),
            PassesOthers = PassesOthers || Kind == Past,
        };
    }

    /// <summary>How somebody sets out who has to cover a distance in a time. He never starts backwards, but gently, and catches up.</summary>
    public static (float Speed, float Acceleration) Start(float distance, float seconds, float acceleration)
    {
        const float slowest = 0.01f;
        var speed = distance / seconds - acceleration * seconds / 2f;
        return speed > 0f ? (speed, acceleration) : (slowest, 2f * (distance - slowest * seconds) / (seconds * seconds));
    }

    /// <summary>Seconds to cover a distance from a start speed with a constant acceleration; 0 when it is never reached.</summary>
    public static float Time(float distance, float speed, float acceleration)
    {
        if (acceleration == 0f) return distance / speed;
        var square = speed * speed + 2f * acceleration * distance;
        return square < -0.01f ? 0f : (MathF.Sqrt(MathF.Max(square, 0f)) - speed) / acceleration;
    }
}

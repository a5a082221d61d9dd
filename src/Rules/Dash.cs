using System.Numerics;

namespace Rules;

/// <summary>A movement that a skill applies to its caster. Read from the trigger's data.</summary>
/// <param name="Speed">Metres per second, sideways and forwards. In the result of <see cref="Towards"/>, along the world's x and z axes.</param>
/// <param name="Seconds">The duration.</param>
/// <param name="Acceleration">The acceleration along the path.</param>
/// <param name="Kind">0 for forwards, 1 for past the target, 2 for up to the target, 3 for back to where an earlier step began.</param>
/// <param name="Argument">The distance to stop behind or in front of the target. For a dash back, the number of the earlier step.</param>
/// <param name="PassesOthers">Whether the caster can move through other characters.</param>
/// <param name="TurnsCaster">Whether the caster turns in the direction of movement.</param>
/// <param name="IsFixed">Whether the caster's skill speed has no effect.</param>
public readonly record struct Dash(Vector2 Speed, float Seconds, float Acceleration, int Kind, int Argument, bool PassesOthers, bool TurnsCaster, bool IsFixed)
{
    public const int Ahead = 0, Past = 1, UpTo = 2, Back = 3;

    /// <summary>The minimum and maximum factor that the caster's skill speed can apply.</summary>
    public const float Slowest = 0.5f, Fastest = 1.5f;

    /// <summary>Reads a dash from a trigger's data.</summary>
    /// <param name="bytes">The trigger's ByteData, padded to its full length.</param>
    /// <param name="shorts">The trigger's ShortData, padded to its full length.</param>
    /// <param name="floats">The trigger's FloatData, padded to its full length.</param>
    public static Dash Of(ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(new Vector2(floats[0], floats[1]), floats[2] / Timetable.FramesPerSecond, floats[3], bytes[1], shorts[0], bytes[0] != 0, bytes[2] != 0, shorts[2] != 0);

    public bool IsPossible => Seconds > 0f && Kind <= Back;

    /// <summary>Returns the dash adjusted for the caster's skill speed, a percentage. 0 means that the caster has no such attribute.</summary>
    public Dash At(int percent) => this with { Speed = Speed * (percent > 0 ? Math.Clamp(percent / 100f, Slowest, Fastest) : 1f) };

    /// <summary>Returns the dash with its deceleration limited so that it can come to a stop but never reverse.</summary>
    public Dash Braked()
    {
        var pace = Speed.Length();
        return Seconds * Acceleration + pace < 0f ? this with { Acceleration = -pace / Seconds } : this;
    }

    /// <summary>Returns the dash aimed at a target. It never covers more than its normal distance.</summary>
    /// <param name="way">The vector from the caster to the target.</param>
    /// <param name="radii">The sum of the radii of both bodies.</param>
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

    /// <summary>
    /// Returns the initial speed and the acceleration that cover a distance in a given time. If the given acceleration would mean starting backwards,
    /// the movement starts slowly and accelerates more.
    /// </summary>
    public static (float Speed, float Acceleration) Start(float distance, float seconds, float acceleration)
    {
        const float slowest = 0.01f;
        var speed = distance / seconds - acceleration * seconds / 2f;
        return speed > 0f ? (speed, acceleration) : (slowest, 2f * (distance - slowest * seconds) / (seconds * seconds));
    }

    /// <summary>Returns the seconds needed to cover a distance at a constant acceleration, or 0 if it is never covered.</summary>
    public static float Time(float distance, float speed, float acceleration)
    {
        if (acceleration == 0f) return distance / speed;
        var square = speed * speed + 2f * acceleration * distance;
        return square < -0.01f ? 0f : (MathF.Sqrt(MathF.Max(square, 0f)) - speed) / acceleration;
    }
}

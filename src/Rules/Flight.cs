using System.Numerics;

namespace Rules;

/// <summary>The initial state of a projectile.</summary>
/// <param name="Place">The start point relative to the reference point: sideways, up, forwards.</param>
/// <param name="Angle">The direction in degrees, relative to the reference direction.</param>
/// <param name="Speed">The horizontal speed.</param>
/// <param name="Life">The lifetime in seconds.</param>
/// <param name="Climb">The vertical speed.</param>
/// <param name="Gain">The vertical acceleration.</param>
public readonly record struct Launch(Vector3 Place, float Angle, float Speed, float Life, float Climb, float Gain);

/// <summary>A position and rotation.</summary>
public readonly record struct Stand(Vector3 Place, Quaternion Turning)
{
    /// <summary>Returns an upright stance, facing in the given direction.</summary>
    /// <param name="place">The position on the ground.</param>
    /// <param name="yaw">The direction in degrees.</param>
    public static Stand Upright(Vector3 place, float yaw) => new(place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(yaw)));
}

/// <summary>
/// The movement of a projectile, such as an arrow, a homing spark or a falling stone. Client and server share this code, so projectiles hit where
/// players see them. The unit's data has these meanings:
/// <code>
/// all kinds    short 0: non-zero to face the direction of movement
/// to a point,  short 1: 1 if the point is relative to the target, otherwise to the owner
/// circling     short 2: rotation of the point: 0 the owner's, 1 the target's, 2 the direction from owner to target
///              floats 0 to 2: the point, or the centre of the circle
/// returning    float 0: maximum distance; float 1: frames to wait there
/// </code>
/// </summary>
public sealed class Flight
{
    /// <summary>The kinds of movement. With any other value, the projectile flies straight ahead.</summary>
    public const int Homing = 1, Returning = 2, ToPoint = 3, Circling = 4, ToCaster = 5;

    const int FromTarget = 1, LikeTarget = 1, ToTarget = 2;

    /// <summary>Distances below this count as zero. Homing projectiles stop this far from their target.</summary>
    const float Min = 0.0001f;

    enum Phase { Goes, Waits, Returns }

    int kind;
    bool turns;
    float farthest, waits, waited;
    Phase phase;
    Vector3 start, centre;

    /// <summary>The direction of flight, in degrees.</summary>
    float way;
    float speed, climb, gain, radius;

    public Vector3 Place { get; private set; }

    /// <summary>Gets the direction that the projectile faces, in degrees.</summary>
    public float Yaw { get; private set; }

    public float Pitch { get; private set; }

    /// <summary>Gets the lifetime in seconds. A projectile aimed at a point reaches it at the end of its life.</summary>
    public float Life { get; private set; }

    /// <summary>A factor for the horizontal speed.</summary>
    public float SpeedScale { get; set; }

    /// <summary>Whether the projectile has returned or lost its target.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Launches the projectile.</summary>
    /// <param name="kind">One of the kinds above, or any other value to fly straight ahead.</param>
    /// <param name="shorts">The unit's ShortData, with at least three values.</param>
    /// <param name="floats">The unit's FloatData, with at least three values.</param>
    /// <param name="owner">The position and rotation of the step or character that launches it.</param>
    /// <param name="target">The target's position and rotation, or null if there is no target.</param>
    public void Begin(int kind, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats, in Launch launch, in Stand owner, Stand? target)
    {
        (this.kind, turns, farthest, waits) = (kind, shorts[0] != 0, floats[0], floats[1] / Timetable.FramesPerSecond);
        (speed, climb, gain, Life) = (launch.Speed, launch.Climb, launch.Gain, launch.Life);
        (SpeedScale, radius, waited, phase, IsOver) = (1f, 0f, 0f, Phase.Goes, false);
        way = YawOf(Vector3.Transform(Vector3.UnitZ, owner.Turning)) + launch.Angle;
        start = owner.Place + Vector3.Transform(launch.Place, owner.Turning);
        var needsTarget = shorts[1] == FromTarget || shorts[2] is LikeTarget or ToTarget;
        if (kind == Circling || kind == ToPoint && (target != null || !needsTarget))
        {
            var point = Vector3.Transform(new Vector3(floats[0], floats[1], floats[2]), Turning(shorts[2], owner, target));
            point += shorts[1] == FromTarget && target is { } seen ? seen.Place : owner.Place;
            if (kind == Circling) Circle(point);
            else AimAt(point);
        }
        Place = start;
        (Yaw, Pitch) = (way, turns ? Tilt(launch.Speed, launch.Climb) : 0f);
    }

    static Quaternion Turning(int kind, in Stand owner, Stand? target)
    {
        if (target is not { } seen) return owner.Turning;
        if (kind == LikeTarget) return seen.Turning;
        var way = Flat(seen.Place - owner.Place);
        return kind == ToTarget && way != Vector3.Zero ? Stand.Upright(default, YawOf(way)).Turning : owner.Turning;
    }

    void Circle(Vector3 middle)
    {
        centre = middle;
        start.Y = middle.Y;
        radius = Flat(start - middle).Length();
    }

    /// <summary>
    /// Changes the speed and lifetime so that the flight ends at the target point. If the projectile cannot get there within its original lifetime,
    /// nothing changes, and it flies straight ahead.
    /// </summary>
    void AimAt(Vector3 goal)
    {
        var to = goal - start;
        float time;
        if (MathF.Abs(gain) < Min)
        {
            var pace = MathF.Sqrt(speed * speed + climb * climb);
            time = to.Length() / pace;
            if (pace == 0f || time > Life) return;
            var velocity = to == Vector3.Zero ? to : Vector3.Normalize(to) * pace;
            (speed, climb) = (Flat(velocity).Length(), velocity.Y);
        }
        else
        {
            time = Flat(to).Length() / speed;
            if (speed == 0f || time > Life) return;
            climb = time < Min ? 0f : (to.Y - 0.5f * gain * time * time) / time;
        }
        if (to != Vector3.Zero) way = YawOf(to);
        Life = time;
    }

    /// <summary>Moves the projectile.</summary>
    /// <param name="seconds">The time step. 0 only updates the direction it faces.</param>
    /// <param name="goal">The position of the target, or of the owner for a returning projectile. Null if that character is gone.</param>
    /// <param name="aim">The point on the target's body to aim at.</param>
    public void Move(float seconds, Vector3? goal = null, Vector3? aim = null)
    {
        var step = speed * SpeedScale * seconds;
        switch (kind)
        {
            case Homing or ToCaster:
                if (goal is { } prey) Approach(prey, aim, step);
                else IsOver = true;
                break;
            case Returning:
                GoAndReturn(step, seconds, goal ?? start, aim);
                break;
            case Circling:
                GoRound(step, seconds);
                break;
            default:
                if (turns) (Yaw, Pitch) = (way, Tilt(speed * SpeedScale, climb));
                Place += Ahead * step + Climb(seconds);
                break;
        }
    }

    Vector3 Ahead
    {
        get
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(way));
            return new Vector3(sin, 0f, cos);
        }
    }

    Vector3 Climb(float seconds)
    {
        var climbed = climb * seconds;
        climb += gain * seconds;
        return Vector3.UnitY * climbed;
    }

    void Approach(Vector3 goal, Vector3? aim, float step)
    {
        var toAim = (aim ?? goal) - Place;
        if (turns && toAim != Vector3.Zero) (Yaw, Pitch) = (YawOf(toAim), float.RadiansToDegrees(MathF.Atan2(-toAim.Y, Flat(toAim).Length())));
        var flat = Flat(goal - Place);
        var far = flat.Length();
        if (far > 0f) Place += flat / far * MathF.Min(step, MathF.Max(far - Min, 0f));
        if (aim != null) Place += Vector3.UnitY * (toAim.Y * (step < far ? step / far : 1f));
    }

    void GoAndReturn(float step, float seconds, Vector3 home, Vector3? aim)
    {
        switch (phase)
        {
            case Phase.Goes:
                if (Flat(Place - start).Length() < farthest) Place += Ahead * step;
                else phase = Phase.Waits;
                break;
            case Phase.Waits:
                waited += seconds;
                if (waited >= waits) phase = Phase.Returns;
                break;
            default:
                if (step * step >= Flat(home - Place).LengthSquared()) IsOver = true;
                else Approach(home, aim, step);
                break;
        }
    }

    void GoRound(float step, float seconds)
    {
        if (radius < Min) return;
        var angle = YawOf(Place - centre) + float.RadiansToDegrees(step / radius);
        if (turns) (Yaw, Pitch) = (angle + 90f, Tilt(speed * SpeedScale, climb));
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        centre += Climb(seconds);
        Place = centre + new Vector3(sin, 0f, cos) * radius;
    }

    static Vector3 Flat(Vector3 v) => v with { Y = 0f };
    static float YawOf(Vector3 way) => Heading.Of(new Vector2(way.X, way.Z));

    /// <summary>Returns the downward pitch in degrees for the given horizontal and vertical speeds.</summary>
    static float Tilt(float speed, float climb) => speed == 0f ? 0f : float.RadiansToDegrees(MathF.Atan(-climb / speed));
}

using System.Numerics;

namespace Rules;

/// <summary>How something leaves the step that sends it out.</summary>
/// <param name="Place">Where it begins, seen from its place of reference: aside, up, ahead.</param>
/// <param name="Angle">Degrees beside the way ahead there.</param>
/// <param name="Speed">Over the ground.</param>
/// <param name="Life">Seconds.</param>
/// <param name="Climb">Speed upwards.</param>
/// <param name="Gain">What that gains each second.</param>
public readonly record struct Launch(Vector3 Place, float Angle, float Speed, float Life, float Climb, float Gain);

/// <summary>Where somebody stands, and how he is turned.</summary>
public readonly record struct Stand(Vector3 Place, Quaternion Turning)
{
    /// <summary>One who stands upright.</summary>
    /// <param name="place">On the ground.</param>
    /// <param name="yaw">The way he faces, in degrees.</param>
    public static Stand Upright(Vector3 place, float yaw) => new(place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(yaw)));
}

/// <summary>
/// The way of something that a skill sends out: an arrow, a homing spark, a falling stone. Client and server move it alike, so it strikes
/// where it is seen. What the data of its unit mean, by kind:
/// <code>
/// all          short 0 not 0: faces the way it moves
/// to a point,  short 1 = 1: the point is seen from the target, else from the owner; short 2: turned with 0 the owner, 1 the target,
/// circling     2 the way from the owner to the target; floats 0 to 2: the point, or the middle of the circle
/// returning    float 0 how far it goes, float 1 how many frames it waits there
/// </code>
/// </summary>
public sealed class Flight
{
    /// <summary>Kinds. All others fly straight on.</summary>
    public const int Homing = 1, Returning = 2, ToPoint = 3, Circling = 4, ToCaster = 5;

    const int FromTarget = 1, LikeTarget = 1, ToTarget = 2;

    /// <summary>A homing one stops so far before its goal; less than that is nothing.</summary>
    const float Min = 0.0001f;

    enum Phase { Goes, Waits, Returns }

    int kind;
    bool turns;
    float farthest, waits, waited;
    Phase phase;
    Vector3 start, centre;

    /// <summary>The way of its flight, in degrees.</summary>
    float way;
    float speed, climb, gain, radius;

    public Vector3 Place { get; private set; }

    /// <summary>The way it looks, in degrees: round, and down.</summary>
    public float Yaw { get; private set; }

    public float Pitch { get; private set; }

    /// <summary>Seconds. One that is sent to a point ends there.</summary>
    public float Life { get; private set; }

    /// <summary>Of its speed over the ground.</summary>
    public float SpeedScale { get; set; }

    /// <summary>It has come back, or lost whom it was after.</summary>
    public bool IsOver { get; private set; }

    /// <param name="kind">One of the above, or any other.</param>
    /// <param name="shorts">ShortData of its unit, at least three.</param>
    /// <param name="floats">Its FloatData, at least three.</param>
    /// <param name="launch">How it leaves.</param>
    /// <param name="owner">Where from.</param>
    /// <param name="target">Whom it is meant for, if anybody.</param>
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

    /// <summary>Chooses speeds and life so that it ends at its goal. One that can't reach it in its life flies straight on.</summary>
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

    /// <param name="seconds">0 only turns it.</param>
    /// <param name="goal">Where the one is whom it is after, or who waits for it; null when he is gone.</param>
    /// <param name="aim">The part of that one that it aims at.</param>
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

    /// <summary>Degrees that something climbing at these speeds points down.</summary>
    static float Tilt(float speed, float climb) => speed == 0f ? 0f : float.RadiansToDegrees(MathF.Atan(-climb / speed));
}

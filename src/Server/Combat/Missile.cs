using System.Numerics;
using GCGame.Table;
using Rules;

namespace Server.Combat;

/// <summary>How something leaves the step that sends it out.</summary>
/// <param name="Place">Where it begins, seen from its place of reference: aside, up, ahead.</param>
/// <param name="Angle">Degrees beside the way ahead there.</param>
/// <param name="Speed">Over the ground.</param>
/// <param name="Life">Seconds.</param>
/// <param name="Group">What leaves with the same number strikes as one; 0 for none.</param>
/// <param name="Climb">Speed upwards, and what it gains each second.</param>
readonly record struct Launch(Vector3 Place, float Angle, float Speed, float Life, int Group, float Climb, float Gain);

/// <summary>Something that a step sends into the world: an arrow, a homing spark, a falling stone.</summary>
sealed class Missile : SkillRun
{
    /// <summary>Kinds of units. All others fly straight on.</summary>
    public const int Homing = 1;

    const int Returning = 2, ToPoint = 3, Circling = 4, ToCaster = 5;

    const int FromTarget = 1, TurnedLikeTarget = 1, TurnedToTarget = 2;

    readonly Tab_MethodUnit unit;
    readonly Vector2 start, centre;
    readonly short[] shorts;
    readonly float[] floats;
    readonly float speed, radius;
    readonly HashSet<Fighter>? together;
    Vector2 place;
    float yaw, waited;
    bool returns;

    /// <param name="sender">Sends it out.</param>
    /// <param name="unit">What it is.</param>
    /// <param name="step">Says what its blows do.</param>
    /// <param name="from">Its place of reference.</param>
    /// <param name="ahead">The way ahead there, in degrees.</param>
    /// <param name="launch">How it leaves.</param>
    public Missile(SkillRun sender, Tab_MethodUnit unit, Tab_MethodMain step, Vector2 from, float ahead, Launch launch)
        : base(sender.Battle, sender.Caster, unit.MethodUnitType == ToCaster ? sender.Caster : sender.Target, step, unit.TriggerIDList)
    {
        (this.unit, Origin) = (unit, sender.Origin);
        (shorts, floats) = (Trigger.Places(unit.ShortData, 4), Trigger.Places(unit.FloatData, 8));
        together = step.HitOnce != 0 && launch.Group > 0 ? Origin.StruckBy(launch.Group, step.MethodId) : null;
        (speed, yaw, Length) = (launch.Speed, ahead + launch.Angle, launch.Life);
        start = place = from + Battle.Turned(new Vector2(launch.Place.X, launch.Place.Z), Battle.Ahead(ahead));
        if (unit.MethodUnitType is not (ToPoint or Circling))
            return;

        // Both are led by a point, as seen from the owner or the target.
        var needsTarget = shorts[1] == FromTarget || shorts[2] is TurnedLikeTarget or TurnedToTarget;
        if (Target == null && needsTarget && unit.MethodUnitType == ToPoint)
            return;
        var turn = Target == null ? ahead : shorts[2] switch
        {
            TurnedLikeTarget => Target.Figure.Yaw,
            TurnedToTarget when Target.Place != from => Heading.Of(Target.Place - from),
            _ => ahead
        };
        centre = (shorts[1] == FromTarget && Target != null ? Target.Place : from) + Battle.Turned(new Vector2(floats[0], floats[2]), Battle.Ahead(turn));
        radius = Vector2.Distance(centre, start);
        if (unit.MethodUnitType == Circling)
            return;
        var way = centre - start;
        var rise = floats[1] - launch.Place.Y;
        var isStraight = MathF.Abs(launch.Gain) < 0.0001f;
        var pace = isStraight ? MathF.Sqrt(speed * speed + launch.Climb * launch.Climb) : speed;
        var time = (isStraight ? MathF.Sqrt(radius * radius + rise * rise) : radius) / pace;
        // One that can't reach the point in its life flies straight on.
        if (pace == 0 || time > Length)
            return;
        (Length, speed) = (time, time > 0 ? radius / time : 0);
        if (way != Vector2.Zero)
            yaw = Heading.Of(way);
    }

    public float SpeedScale { get; set; } = 1;

    public override Vector2 Place => place;
    public override float Yaw => yaw;
    internal override StepRun Origin { get; }
    protected override HashSet<Fighter> Struck => together ?? base.Struck;

    protected override void Move(float seconds)
    {
        var step = speed * SpeedScale * seconds;
        switch (unit.MethodUnitType)
        {
            case Homing or ToCaster:
                Home(step);
                break;
            case Returning:
                GoAndReturn(step, seconds);
                break;
            case Circling when radius > 0:
                var angle = Heading.Of(place - centre) + float.RadiansToDegrees(step / radius);
                place = centre + Battle.Ahead(angle) * radius;
                if (TurnsAlong)
                    yaw = angle + 90;
                break;
            case Circling:
                break;
            default:
                place += Battle.Ahead(yaw) * step;
                break;
        }
    }

    bool TurnsAlong => shorts[0] != 0;

    void Home(float step)
    {
        if (Target == null || Target.IsDead || !Battle.Fighters.Contains(Target))
        {
            End();
            return;
        }
        GoTowards(Target.Place, step);
    }

    void GoTowards(Vector2 goal, float step)
    {
        var way = goal - place;
        if (way == Vector2.Zero)
            return;
        if (TurnsAlong)
            yaw = Heading.Of(way);
        place += Vector2.Normalize(way) * MathF.Min(step, way.Length());
    }

    void GoAndReturn(float step, float seconds)
    {
        var (farthest, wait) = (floats[0], floats[1] / Timetable.FramesPerSecond);
        if (returns)
        {
            if (Vector2.Distance(Caster.Place, place) <= step)
                End();
            else
                GoTowards(Caster.Place, step);
        }
        else if (Vector2.Distance(place, start) < farthest)
            place += Battle.Ahead(yaw) * step;
        else
            returns = (waited += seconds) >= wait;
    }
}

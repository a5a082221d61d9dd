using System.Numerics;

namespace Rules;

/// <summary>Somebody who takes part in a push: where he stands, and how thick he is.</summary>
public readonly record struct Solid(Stand Stand, float Radius);

/// <summary>How a blow moves whom it strikes. A push below 0 is a pull.</summary>
public static class Push
{
    // Of the column HitMoveDirection: what is ahead.
    const int LikeStriker = 0, LikeVictim = 1, ToVictim = 2, FromStriker = 3, FromCaster = 4;

    const float Touching = 0.01f;

    /// <summary>Turns a speed the way that the step asks for.</summary>
    /// <param name="direction">The step's HitMoveDirection.</param>
    /// <param name="speed">Aside, up, ahead.</param>
    /// <param name="striker">The step or the thing that it sent out.</param>
    /// <param name="caster">Whose skill it is.</param>
    /// <param name="victim">Who is pushed.</param>
    /// <param name="seconds">Shortened when a pull would end behind its middle.</param>
    public static Vector3 Turned(int direction, Vector3 speed, in Solid striker, in Solid caster, in Solid victim, ref float seconds)
    {
        if (speed == Vector3.Zero) return speed;
        switch (direction)
        {
            case LikeStriker: return Vector3.Transform(speed, striker.Stand.Turning);
            case LikeVictim: return Vector3.Transform(speed, victim.Stand.Turning);
            case ToVictim: return Vector3.Transform(speed, Stand.Upright(default, Heading.Of(Way(striker, victim, striker, out _))).Turning);
            case FromStriker or FromCaster:
                var middle = direction == FromStriker ? striker : caster;
                var way = Way(middle, victim, striker, out var far);
                if (speed.Z < 0f) seconds = Math.Clamp((far - middle.Radius - victim.Radius) / -speed.Z, 0f, seconds);
                return new Vector3(way.X, 0f, way.Y) * speed.Z;
            default: return Vector3.Zero;
        }
    }

    /// <summary>On the ground. Who stands in the middle is pushed the way that the blow goes.</summary>
    static Vector2 Way(in Solid from, in Solid to, in Solid striker, out float far)
    {
        var way = to.Stand.Place - from.Stand.Place;
        far = new Vector2(way.X, way.Z).Length();
        if (far < Touching) way = Vector3.Transform(Vector3.UnitZ, striker.Stand.Turning);
        var flat = new Vector2(way.X, way.Z);
        return flat == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(flat);
    }
}

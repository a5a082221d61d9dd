using System.Numerics;

namespace Rules;

/// <summary>The position, rotation and body radius of a character or object involved in a push.</summary>
public readonly record struct Solid(Stand Stand, float Radius);

/// <summary>Calculates how a hit moves its victim. A negative push is a pull.</summary>
public static class Push
{
    // Values of the column HitMoveDirection, which determines the direction that counts as forwards.
    const int LikeStriker = 0, LikeVictim = 1, ToVictim = 2, FromStriker = 3, FromCaster = 4;

    const float Touching = 0.01f;

    /// <summary>Rotates a push into the direction that the skill step specifies.</summary>
    /// <param name="direction">The step's HitMoveDirection.</param>
    /// <param name="speed">The speed sideways, up and forwards.</param>
    /// <param name="striker">The skill step or projectile that hits.</param>
    /// <param name="caster">The skill's caster.</param>
    /// <param name="victim">The character being pushed.</param>
    /// <param name="seconds">The duration of the push. Shortened if a pull would bring the two bodies together sooner.</param>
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

    /// <summary>Returns the horizontal direction between two objects. If both are in the same place, it is the direction of the hit.</summary>
    static Vector2 Way(in Solid from, in Solid to, in Solid striker, out float far)
    {
        var way = to.Stand.Place - from.Stand.Place;
        far = new Vector2(way.X, way.Z).Length();
        if (far < Touching) way = Vector3.Transform(Vector3.UnitZ, striker.Stand.Turning);
        var flat = new Vector2(way.X, way.Z);
        return flat == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(flat);
    }
}

using System.Numerics;
using Rules;

namespace Server.Combat;

/// <summary>Moves a figure to a position during a dash or a push, overriding its own movement. Clients calculate the same movement.</summary>
sealed class Drive(Vector2 from, Vector2 to, float seconds, float acceleration)
{
    readonly float distance = Vector2.Distance(from, to);
    float now;

    public bool IsOver => now >= seconds;

    /// <summary>Whether the position is on the path, but not at its end.</summary>
    public bool Passes(Vector2 place)
    {
        const float beside = 0.3f, atEnd = 0.05f;
        var way = to - from;
        var share = distance > 0 ? Vector2.Dot(place - from, way) / way.LengthSquared() : 1;
        return share is >= 0 and < 1 && Vector2.Distance(place, Vector2.Lerp(from, to, share)) < beside && Vector2.Distance(place, to) > atEnd;
    }

    public Vector2 Step(float time)
    {
        now += time;
        if (IsOver || distance == 0)
            return to;
        var (speed, gain) = Dash.Start(distance, seconds, acceleration);
        return Vector2.Lerp(from, to, (speed * now + gain * now * now / 2) / distance);
    }
}

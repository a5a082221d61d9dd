using System.Numerics;
using Rules;
using Server.Net;

namespace Server.Combat;

// Dashes and pushes. Clients only receive the end point and move there without checking for walls.
public sealed partial class Battle
{
    /// <param name="who">The fighter to move. Any movement of their own is overridden.</param>
    /// <param name="velocity">The initial speed along x and z, in metres per second.</param>
    /// <param name="seconds">The duration if nothing is in the way.</param>
    /// <param name="acceleration">The acceleration along the path.</param>
    /// <param name="passesOthers">Whether the fighter passes through enemies instead of stopping in front of them.</param>
    internal void Carry(Fighter who, Vector2 velocity, float seconds, float acceleration, bool passesOthers)
    {
        var speed = velocity.Length();
        var distance = speed * seconds + acceleration * seconds * seconds / 2;
        if (speed == 0 || !(distance > 0))
            return;
        var way = velocity / speed;
        if (!passesOthers)
            distance = Math.Min(distance, FreeWay(who, way, distance));
        var goal = scene.Ground.Reach(who.Place, who.Place + way * distance);
        seconds = Dash.Time(Vector2.Distance(who.Place, goal), speed, acceleration);
        if (!(seconds > 0))
            return;
        who.Figure.Target = null;
        who.Drive = new Drive(who.Place, goal, seconds, acceleration);
        scene.Broadcast(who.Figure, Messages.ForceMove(who.Figure, goal, seconds, acceleration));
    }

    /// <summary>Returns how far the fighter can move before touching an enemy.</summary>
    float FreeWay(Fighter who, Vector2 way, float distance)
    {
        foreach (var other in fighters)
        {
            if (!AreEnemies(who, other))
                continue;
            var (to, reach) = (other.Place - who.Place, who.Radius + other.Radius);
            var along = Vector2.Dot(to, way);
            var half = reach * reach - (to.LengthSquared() - along * along);
            if (along > 0 && half > 0)
                distance = Math.Min(distance, Math.Max(along - MathF.Sqrt(half), 0));
        }
        return distance;
    }
}

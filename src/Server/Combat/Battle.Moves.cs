using System.Numerics;
using Rules;
using Server.Net;

namespace Server.Combat;

// Dashes and pushes. Clients get their end, and go there without a look at walls.
public sealed partial class Battle
{
    /// <param name="who">Is moved, whatever he wants.</param>
    /// <param name="speed">Over the ground: x and z.</param>
    /// <param name="seconds">How long, if nothing is in the way.</param>
    /// <param name="acceleration">Along the way.</param>
    /// <param name="passesOthers">Enemies don't stop him.</param>
    internal void Carry(Fighter who, Vector2 speed, float seconds, float acceleration, bool passesOthers)
    {
        var pace = speed.Length();
        var distance = pace * seconds + acceleration * seconds * seconds / 2;
        if (pace == 0 || !(distance > 0))
            return;
        var way = speed / pace;
        if (!passesOthers)
            distance = Math.Min(distance, FreeWay(who, way, distance));
        var goal = scene.Ground.Reach(who.Place, who.Place + way * distance);
        seconds = Dash.Time(Vector2.Distance(who.Place, goal), pace, acceleration);
        if (!(seconds > 0))
            return;
        who.Figure.Target = null;
        who.Drive = new Drive(who.Place, goal, seconds, acceleration);
        scene.Tell(who.Figure, Messages.ForceMove(who.Figure, goal, seconds, acceleration));
    }

    /// <summary>How far somebody gets before he touches an enemy.</summary>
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

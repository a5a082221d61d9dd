using System.Numerics;

namespace Rules;

/// <summary>Chooses where monsters stand around their target so that they do not overlap each other or block the player's view.</summary>
public static class Melee
{
    const float Apart = 1f, Farthest = 4f;
    const int Turn = 30, Places = 360 / Turn;

    /// <summary>
    /// Returns whether a monster at this position would hide the player. The camera looks north and down, so a monster just south of the player
    /// covers them. Larger monsters do so from farther away. A monster also hides a player who stands inside it.
    /// </summary>
    public static bool Hides(Vector2 place, float radius, Vector2 player, float playersRadius)
    {
        var (aside, south) = (Math.Abs(place.X - player.X), player.Y - place.Y);
        return south > 0f && south < Farthest * radius && aside < radius + playersRadius || Vector2.Distance(place, player) < radius;
    }

    public static bool Crowds(Vector2 place, float radius, Vector2 other, float othersRadius) =>
        Vector2.Distance(place, other) < Apart + radius + othersRadius;

    /// <summary>Returns the free position around the target that is closest to the monster's own, or null if all are taken.</summary>
    /// <param name="self">The monster's position.</param>
    /// <param name="foe">The target's position.</param>
    /// <param name="nearest">The distance at which the two bodies touch.</param>
    /// <param name="farthest">The maximum distance from which the monster can hit the target.</param>
    /// <param name="isTaken">Returns whether a position is unavailable.</param>
    public static Vector2? FindPosition(Vector2 self, Vector2 foe, float nearest, float farthest, Func<Vector2, bool> isTaken)
    {
        var far = Math.Min(Math.Max(Vector2.Distance(self, foe), nearest), farthest);
        var yaw = Heading.Of(self - foe);
        for (var i = 1; i <= Places; i++)
        {
            var place = foe + Reach.Ahead(yaw + i / 2 * Turn * (i % 2 * 2 - 1)) * far;
            if (!isTaken(place)) return place;
        }
        return null;
    }
}

using System.Numerics;

namespace Rules;

/// <summary>Where monsters stand round whom they fight: beside each other, and in no player's view of himself.</summary>
public static class Melee
{
    const float Apart = 1f, Farthest = 4f;
    const int Turn = 30, Places = 360 / Turn;

    /// <summary>
    /// Players look north and down: what stands close to the south of one hides him, the farther the larger it is, and so does what
    /// stands in him.
    /// </summary>
    public static bool Hides(Vector2 place, float radius, Vector2 player, float playersRadius)
    {
        var (aside, south) = (Math.Abs(place.X - player.X), player.Y - place.Y);
        return south > 0f && south < Farthest * radius && aside < radius + playersRadius || Vector2.Distance(place, player) < radius;
    }

    public static bool Crowds(Vector2 place, float radius, Vector2 other, float othersRadius) =>
        Vector2.Distance(place, other) < Apart + radius + othersRadius;

    /// <summary>As near to one's own place as can be; none when all places are taken.</summary>
    /// <param name="self">One's own place.</param>
    /// <param name="foe">Whom one wants to strike.</param>
    /// <param name="nearest">Where the two would touch.</param>
    /// <param name="farthest">From where one still reaches him.</param>
    /// <param name="isTaken">Whether one can't stand there.</param>
    public static Vector2? RoomBy(Vector2 self, Vector2 foe, float nearest, float farthest, Func<Vector2, bool> isTaken)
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

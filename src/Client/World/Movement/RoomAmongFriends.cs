using Engine;
using static GlobalDefine;
using Ground = System.Numerics.Vector2;

/// <summary>
/// Keeps players apart when they approach the same character. Positions of other players arrive late, so each client predicts where those on the way
/// will stop. The predictions match, because all clients process the players in the order of their IDs.
/// </summary>
static class RoomAmongFriends
{
    const float Near = 12f, Apart = 2f, Within = 0.5f, Slack = 0.05f;

    /// <summary>Returns a free spot for the player, or null if there is none or the player can stay where they are.</summary>
    /// <param name="player">The player who has just arrived.</param>
    /// <param name="somebody">The character that the players approach.</param>
    /// <param name="reach">The maximum distance from that character.</param>
    public static Vector3? Find(ClientCha player, ClientCha somebody, float reach)
    {
        if (TargetScan.FindNearPlayers(player, new Vector2(Near, Near), null, TargetScanType.SCANTYPE_CIRCLE, false) is not { } friends) return null;
        var centre = On(somebody.Transform.Position);
        reach += player.GetRadiusWithScale() + somebody.GetRadiusWithScale();
        var (far, taken) = (reach - Within, new List<Ground>());
        foreach (var friend in friends.Where(friend => !friend.IsMoving || friend.objID < player.objID).OrderBy(static friend => friend.IsMoving ? friend.objID : 0))
        {
            var place = On(friend.Transform.Position);
            if (!friend.IsMoving) taken.Add(place);
            else if (Stop(place, On(friend.PathFinderIns.TargetPosition)) is { } stop) taken.Add(IsTaken(stop) ? Room(stop) ?? stop : stop);
        }
        var own = On(player.Transform.Position);
        return IsTaken(own) && Room(own) is { } room ? new Vector3(room.X, 0f, room.Y) : null;

        bool IsTaken(Ground place) => taken.Exists(other => Ground.Distance(other, place) < Apart * player.GetRadiusWithScale());
        Ground? Room(Ground from) => Rules.Melee.FindPosition(from, centre, far, far, place => IsTaken(place) || !AutoSearchManager.IsOpen(At(centre), At(place - centre)));

        // Returns where a moving player will stop, which is as soon as they are in range, or at the free spot they have chosen. Null if they are only
        // passing by.
        Ground? Stop(Ground at, Ground goal)
        {
            var away = Ground.Distance(goal, centre);
            if (away > reach) return null;
            if (goal == at || Ground.Distance(at, centre) <= reach && MathF.Abs(away - far) < Slack) return goal;
            var way = Ground.Normalize(goal - at);
            var along = Ground.Dot(centre - at, way);
            var across = Ground.DistanceSquared(at + way * along, centre);
            return at + way * MathF.Max(0f, along - MathF.Sqrt(MathF.Max(0f, reach * reach - across)));
        }
    }

    static Ground On(Vector3 place) => new(place.x, place.z);
    static Vector3 At(Ground place) => new(place.X, 0f, place.Y);
}

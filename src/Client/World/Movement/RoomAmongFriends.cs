using Engine;
using static GlobalDefine;
using Ground = System.Numerics.Vector2;

/// <summary>
/// Who comes to somebody the same way as his friends would stop inside them. Each sees the others late, so all reckon alike where those stop who
/// are still on their way: in the order of their numbers.
/// </summary>
static class RoomAmongFriends
{
    const float Near = 12f, Apart = 2f, Within = 0.5f, Slack = 0.05f;

    /// <summary>Where else the player finds room before somebody; none when he can stay where he is, or all places are taken.</summary>
    /// <param name="player">Has just come there.</param>
    /// <param name="somebody">To whom all come.</param>
    /// <param name="reach">How near one must come to him.</param>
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
        Ground? Room(Ground from) => Rules.Melee.RoomBy(from, centre, far, far, place => IsTaken(place) || !AutoSearchManager.IsOpen(At(centre), At(place - centre)));

        // As soon as he is near, unless he has looked for room himself. None for those who pass by.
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

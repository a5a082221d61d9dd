using System.Numerics;
using Server.Net;
using Server.World;

namespace Server;

// Following the team leader.
public sealed partial class Player
{
    const double SendWayEvery = 0.4;

    /// <summary>The distance between two followers, in metres.</summary>
    const float Apart = 2.5f;

    /// <summary>How far from the position sent by the server a follower stops, in metres.</summary>
    const float StopsShort = 1.5f;

    /// <summary>
    /// The positions for followers, relative to the leader and in units of <see cref="Apart"/>. Each follower has one, and the rest are alternatives
    /// if some are blocked. Those to the left and right come first, because the camera faces north and followers elsewhere could hide the leader.
    /// </summary>
    static readonly Vector2[] besides =
    [
        new(1, 0), new(-1, 0), new(2, 0), new(-2, 0), new(3, 0), new(-3, 0),
        new(0.8f, 1), new(-0.8f, 1), new(0.8f, -1), new(-0.8f, -1), new(0, 1), new(0, 2), new(0, 3), new(0, -2), new(0, -3)
    ];

    /// <summary>
    /// The number of positions to the left and right. They need more distance from gates and leap points, because followers stop a little short of
    /// their position.
    /// </summary>
    const int PlacesAside = 6;

    double untilWay;

    /// <summary>Whether the player follows the leader automatically. If so, gates and leap points do not react to the player.</summary>
    bool follows;

    internal bool Follows => follows;

    /// <summary>
    /// Moves the player to the leader's scene. Does nothing if the player is dead or in a fight, or if either of them is in a private scene, where
    /// progress would be lost.
    /// </summary>
    void GoToCaptain()
    {
        if (team!.Captain is not { scene: { Plan.IsPrivate: false } there, Figure: { } captain } || scene is not { Plan.IsPrivate: false } || Fighter is { IsDead: true } || fights)
            return;
        // The leader may be leaping over the lake, or may have died there, so find the nearest place on land.
        var place = there.Ground.Nearest(captain.Fighter?.Leap is { } leap ? new Vector2(leap.End.X, leap.End.Z) : new Vector2(captain.X, captain.Z));
        GoTo(there, place.X, place.Y);
    }

    void Follow(bool starts)
    {
        follows = starts;
        Send(Messages.Follows(character!.Id, starts));
        ShowTeamMark();
    }

    /// <summary>Stops following when the player goes somewhere else. Otherwise, the player would be led back immediately.</summary>
    void StopFollowing()
    {
        if (follows)
            Follow(false);
    }

    /// <summary>Whether the player or the leader is in a dungeon, where nobody can follow.</summary>
    bool IsApart => Dungeon != null || team?.Captain.Dungeon != null;

    void StayBehind()
    {
        StopFollowing();
        Notify(Notice.CaptainIsElsewhere);
    }

    /// <summary>
    /// Makes the player follow the leader. Within a scene, the client finds the route and joins fights. Otherwise, the server moves the player to the
    /// leader, but not during a fight.
    /// </summary>
    void StepAfterCaptain(double seconds)
    {
        if (!follows || Figure == null)
            return;
        if (team == null || IsCaptain)
        {
            Follow(false);
            return;
        }
        if ((untilWay -= seconds) > 0 || team.Captain is not { scene: { } there, Figure: { } captain })
            return;
        untilWay = SendWayEvery;
        if (there == scene && WayAfter(captain) is { } place)
            Send(Messages.WayToCaptain(captain.CharacterId, place, scene.Plan.Id, FoeBeside(captain)));
        else if (fights)
            Send(Messages.WayToCaptain(captain.CharacterId, new Vector2(Figure.X, Figure.Z), scene!.Plan.Id, FoeBeside(Figure)));
        else if (IsApart)
            StayBehind();
        else
            GoToCaptain();
    }

    /// <summary>
    /// Returns where to go to follow the leader, or null if the leader cannot be reached on foot. This is only checked while the player is standing.
    /// </summary>
    Vector2? WayAfter(Figure captain)
    {
        Vector2 self = new(Figure!.X, Figure.Z), at = new(captain.X, captain.Z);
        if (captain.Fighter?.Leap is { } leap)
            return WayAfter(leap, self);
        return Figure.Target != null || Fighter?.Leap != null || captain.Fighter is { IsDead: true } || scene!.Ground.IsReachable(self, at) ? PlaceBeside(at) : null;
    }

    /// <summary>
    /// Returns where to go while the leader is leaping. This is the point where the leap began, so that the player can take off there too, or a place
    /// beside the landing point if that is nearer.
    /// </summary>
    Vector2 WayAfter(Leap leap, Vector2 self)
    {
        Vector2 start = new(leap.Origin.SrcPosX, leap.Origin.SrcPosZ), end = new(leap.End.X, leap.End.Z);
        var isNearer = Vector2.Distance(self, start) < Vector2.Distance(self, end);
        if (isNearer)
            TakeOff(leap.Origin);
        return isNearer && Fighter?.Leap == null ? start : PlaceBeside(end);
    }

    Vector2 PlaceBeside(Vector2 captain)
    {
        var own = team!.Members.TakeWhile(member => member != this).Count() - 1;
        if (IsFree(own))
            return Place(own);
        var others = team.Members.Count - 1;
        var spare = Enumerable.Range(others, besides.Length - others).Where(IsFree).Skip(Enumerable.Range(0, own).Count(i => !IsFree(i)));
        return spare.Select(Place).FirstOrDefault(captain);

        Vector2 Place(int i) => captain + besides[i] * Apart;
        bool IsFree(int i) => scene!.Ground.IsClear(captain, Place(i)) && !scene.LeadsAway(Place(i), i < PlacesAside ? StopsShort : 0) && !scene.IsHome(Place(i), StopsShort);
    }

    /// <summary>Returns the leader's opponent or, if there is none, the player's own attacker.</summary>
    Figure? FoeBeside(Figure captain) => Fighter is { } fighter
        ? Array.Find([captain.Fighter?.Foe, fighter.Attacker], other => other != null && scene!.Battle!.CanFight(fighter, other))?.Figure : null;
}

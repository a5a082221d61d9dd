using System.Numerics;
using Server.Net;
using Server.World;

namespace Server;

// Going after the captain.
public sealed partial class Player
{
    const double TellWayEvery = 0.4;

    /// <summary>Metres between those who stand beside each other.</summary>
    const float Apart = 2.5f;

    /// <summary>Games let followers stand as soon as they are so near to their place.</summary>
    const float StopsShort = 1.5f;

    /// <summary>
    /// Where followers stand, from the captain: each has a place of his own, and what is left over is for those whose own isn't free. Players look
    /// north: to the captain's right and left nobody hides him. The others are for narrow places, as there are beside rings.
    /// </summary>
    static readonly Vector2[] besides =
    [
        new(1, 0), new(-1, 0), new(2, 0), new(-2, 0), new(3, 0), new(-3, 0),
        new(0.8f, 1), new(-0.8f, 1), new(0.8f, -1), new(-0.8f, -1), new(0, 1), new(0, 2), new(0, 3), new(0, -2), new(0, -3)
    ];

    /// <summary>How many of them lie to his right and left: there a ring or gate must be far also from who stops short of his place.</summary>
    const int PlacesAside = 6;

    double untilWay;

    /// <summary>Walks after the captain by itself. Gates and rings of the leap don't take him: he goes where the captain goes.</summary>
    bool follows;

    internal bool Follows => follows;

    /// <summary>Not out of a scene of one's own: what one does there would be lost.</summary>
    void GoToCaptain()
    {
        if (team!.Captain is not { scene: { Plan.IsPrivate: false } there, Figure: { } captain } || scene is not { Plan.IsPrivate: false } || Fighter is { IsDead: true } || fights)
            return;
        // He may be in the air over the lake, or have fallen there.
        var place = there.Ground.Nearest(captain.Fighter?.Leap is { } leap ? new Vector2(leap.End.X, leap.End.Z) : new Vector2(captain.X, captain.Z));
        GoTo(there, place.X, place.Y);
    }

    void Follow(bool starts)
    {
        follows = starts;
        Send(Messages.Follows(character!.Id, starts));
        ShowTeamMark();
    }

    /// <summary>Where he wants to go now his captain isn't: he would be led back at once.</summary>
    void GoOwnWay()
    {
        if (follows)
            Follow(false);
    }

    /// <summary>He or his captain is where each hero fights alone: nobody can go after anybody.</summary>
    bool IsApart => Dungeon != null || team?.Captain.Dungeon != null;

    void StayBehind()
    {
        GoOwnWay();
        Tell(Notice.CaptainIsElsewhere);
    }

    /// <summary>His client finds the way to the captain and fights with him, but only within a scene. Who is held back by a fight stands and defends himself.</summary>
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
        untilWay = TellWayEvery;
        if (there == scene && WayAfter(captain) is { } place)
            Send(Messages.WayToCaptain(captain.CharacterId, place, scene.Plan.Id, FoeBeside(captain)));
        else if (fights)
            Send(Messages.WayToCaptain(captain.CharacterId, new Vector2(Figure.X, Figure.Z), scene!.Plan.Id, FoeBeside(Figure)));
        else if (IsApart)
            StayBehind();
        else
            GoToCaptain();
    }

    /// <summary>None where no way on foot leads to the captain. Whoever runs or flies himself finds out when he stands.</summary>
    Vector2? WayAfter(Figure captain)
    {
        Vector2 self = new(Figure!.X, Figure.Z), at = new(captain.X, captain.Z);
        if (captain.Fighter?.Leap is { } leap)
            return WayAfter(leap, self);
        return Figure.Target != null || Fighter?.Leap != null || captain.Fighter is { IsDead: true } || scene!.Ground.IsReachable(self, at) ? PlaceBeside(at) : null;
    }

    /// <summary>To where the captain took off, and through the air after him; or to where he comes down, if that is nearer.</summary>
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

    /// <summary>The captain's foe, or else who strikes the player himself.</summary>
    Figure? FoeBeside(Figure captain) => Fighter is { } fighter
        ? Array.Find([captain.Fighter?.Foe, fighter.Attacker], other => other != null && scene!.Battle!.CanFight(fighter, other))?.Figure : null;
}

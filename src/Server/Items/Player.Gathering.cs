using System.Numerics;
using Server.Combat;
using Server.Items;
using Server.Net;
using Server.Story;

namespace Server;

public sealed partial class Player
{
    /// <summary>The maximum distance for gathering, in metres. It is generous because movement reports arrive late.</summary>
    const double ArmsLength = 5;

    /// <summary>The distance within which clients look for the next resource, in metres.</summary>
    const double GrowsNear = 20;

    const double SearchEvery = 0.5;

    readonly HashSet<Crop> seenCrops = [];

    /// <summary>The resource that the player is gathering, and the action for it.</summary>
    (Crop Crop, Cast Work)? harvest;

    double untilSearch;

    /// <summary>
    /// Whether there were more resources of the same kind nearby when the server last checked on a player who had missed one. Null if the player had
    /// not missed any.
    /// </summary>
    bool? hadMore;

    internal void See(Crop crop)
    {
        if (seenCrops.Add(crop))
            Send(Messages.Create(crop));
    }

    internal void LoseSight(Crop crop)
    {
        if (!seenCrops.Remove(crop))
            return;
        Send(Messages.Destroy(crop.Id));
        if (!IsGathering(crop))
            return;
        // Another player was faster.
        scene!.Battle!.BreakCast(Fighter!);
        Missions.LeadOn(MissionKind.Collect, IsFor(crop));
    }

    static Func<MissionPlan, bool> IsFor(Crop crop) => mission => mission.Text.TargetNpcDataID == crop.Kind.Id;

    /// <summary>
    /// Helps players whose resource was taken by somebody else, because their client would otherwise stay there. When it receives the mission again,
    /// it goes to the next resource, or to a place to wait if there is none.
    /// </summary>
    void StepGathering(double seconds)
    {
        if ((untilSearch -= seconds) > 0)
            return;
        untilSearch = SearchEvery;
        var isIdle = Fighter is { Cast: null, IsDead: false, Figure.Target: null } && !fights && !follows;
        var missed = isIdle ? scene!.FindMissed(Figure!, waits: hadMore != null) : null;
        bool? hasMore = missed != null ? seenCrops.Any(other => other.Kind == missed.Kind && Figure!.DistanceTo(other.X, other.Z) < GrowsNear) : null;
        if (hasMore != null && hasMore != hadMore)
            Missions.LeadOn(MissionKind.Collect, IsFor(missed!));
        hadMore = hasMore;
    }

    bool IsGathering(Crop crop) => harvest is { } at && at.Crop == crop && Fighter?.Cast == at.Work;

    /// <summary>Starts gathering. Clients on auto-gathering repeat the request many times per second until it starts.</summary>
    void Gather(Crop crop)
    {
        if (IsGathering(crop) || !seenCrops.Contains(crop) || Figure!.DistanceTo(crop.X, crop.Z) > ArmsLength || Figure.Level < crop.Kind.CollectLevel)
            return;
        var battle = scene!.Battle!;
        if (!battle.BeginCast(Fighter!, crop.Kind.CastTypeID, crop.Kind.CollectTime, () => Harvest(crop), target: crop.Id))
            return;
        harvest = (crop, Fighter!.Cast!);
        battle.Face(Fighter, new Vector2(crop.X - Figure.X, crop.Z - Figure.Z));
    }

    bool Harvest(Crop crop)
    {
        harvest = null;
        if (crop.Id == 0 || Figure!.DistanceTo(crop.X, crop.Z) > ArmsLength)
            return false;
        crop.Take();
        Note(Activities.Deed.Harvest);
        Win(crop.Kind.DropItemID, 1);
        Missions.CountFor(MissionKind.Collect, IsFor(crop));
        return false;
    }
}

using System.Numerics;
using Server.Combat;
using Server.Items;
using Server.Net;
using Server.Story;

namespace Server;

// What grows in the world, and how the player takes it.
public sealed partial class Player
{
    /// <summary>Reports of steps come late.</summary>
    const double ArmsLength = 5;

    /// <summary>As far as games look for the next thing to gather.</summary>
    const double GrowsNear = 20;

    const double SearchEvery = 0.5;

    readonly HashSet<Crop> seenCrops = [];

    /// <summary>What the player is gathering.</summary>
    (Crop Crop, Cast Work)? harvest;

    double untilSearch;

    /// <summary>Whether more grows near where he has missed something; null elsewhere.</summary>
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
        // Somebody else was faster.
        scene!.Battle!.BreakCast(Fighter!);
        Missions.LeadOn(MissionKind.Collect, IsFor(crop));
    }

    static Func<MissionPlan, bool> IsFor(Crop crop) => mission => mission.Text.TargetNpcDataID == crop.Kind.Id;

    /// <summary>
    /// His game leads him to where it grows. If somebody else was faster, he would stand there: it leads him on when it hears of his mission again,
    /// to the next one or, where nothing is left, to where he can wait for it.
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

    /// <summary>Clients that gather by themselves ask many times a second until the work begins.</summary>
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

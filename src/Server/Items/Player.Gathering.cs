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

    readonly HashSet<Crop> seenCrops = [];

    /// <summary>What the player is gathering.</summary>
    (Crop Crop, Cast Work)? harvest;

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
        // Somebody else was faster.
        if (IsGathering(crop))
            scene!.Battle!.BreakCast(Fighter!);
    }

    bool IsGathering(Crop crop) => harvest is { } at && at.Crop == crop && Fighter?.Cast == at.Work;

    /// <summary>Clients that gather by themselves ask many times a second until the work begins.</summary>
    void Gather(Crop crop)
    {
        if (IsGathering(crop) || !seenCrops.Contains(crop) || Figure!.DistanceTo(crop.X, crop.Z) > ArmsLength || Figure.Level < crop.Kind.CollectLevel)
            return;
        var battle = scene!.Battle!;
        if (!battle.BeginCast(Fighter!, crop.Kind.CastTypeID, crop.Kind.CollectTime, () => Harvest(crop)))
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
        Missions.CountFor(MissionKind.Collect, mission => mission.Text.TargetNpcDataID == crop.Kind.Id);
        return false;
    }
}

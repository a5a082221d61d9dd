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

    readonly HashSet<Growth> seenGrowths = [];

    /// <summary>What the player is gathering.</summary>
    (Growth Growth, Cast Work)? harvest;

    internal void See(Growth growth)
    {
        if (seenGrowths.Add(growth))
            Send(Messages.Create(growth));
    }

    internal void LoseSight(Growth growth)
    {
        if (!seenGrowths.Remove(growth))
            return;
        Send(Messages.Destroy(growth.Id));
        // Somebody else was faster.
        if (IsGathering(growth))
            scene!.Battle!.BreakCast(Fighter!);
    }

    bool IsGathering(Growth growth) => harvest is { } at && at.Growth == growth && Fighter?.Cast == at.Work;

    /// <summary>Clients that gather by themselves ask many times a second until the work begins.</summary>
    void Gather(Growth growth)
    {
        if (IsGathering(growth) || !seenGrowths.Contains(growth) || Figure!.DistanceTo(growth.X, growth.Z) > ArmsLength || Figure.Level < growth.Kind.CollectLevel)
            return;
        var battle = scene!.Battle!;
        if (!battle.BeginCast(Fighter!, growth.Kind.CastTypeID, growth.Kind.CollectTime, () => Harvest(growth)))
            return;
        harvest = (growth, Fighter!.Cast!);
        battle.Face(Fighter, new Vector2(growth.X - Figure.X, growth.Z - Figure.Z));
    }

    bool Harvest(Growth growth)
    {
        harvest = null;
        if (growth.Id == 0)
            return false;
        growth.Take();
        Note(Activities.Deed.Harvest);
        Win(growth.Kind.DropItemID, 1);
        Missions.CountFor(MissionKind.Collect, mission => mission.Text.TargetNpcDataID == growth.Kind.Id);
        return false;
    }
}

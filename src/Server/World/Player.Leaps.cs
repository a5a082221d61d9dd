using GCGame.Table;
using Rules;
using Server.Net;
using Server.World;

namespace Server;

public sealed partial class Player
{
    /// <summary>
    /// The maximum distance from a point to start a leap, in metres. Clients start it within 3 m, but their movement reports are slightly late.
    /// </summary>
    const double LeapReach = 4.5;

    void TakeOff(int point, float x, float z)
    {
        if (follows || !IsFreeToLeap)
            return;
        if (!scene!.Battle!.Content.LeapPoints.TryGetValue(point, out var from) || from.PointSceneID != scene.Plan.Id)
        {
            LogInvalidRequest($"requested a leap from the point {point}, which is not in this scene");
            return;
        }
        if (CanHaveReached(x, z))
            Place(x, z, Figure!.Yaw);
        TakeOff(from);
    }

    bool IsFreeToLeap => Fighter is { IsDead: false, Leap: null, Run: null, Drive: null } fighter && fighter.Has(RoleFlag.Move) && !fighter.IsHelpless(scene!.Battle!.Now);

    /// <summary>Starts the leap if the player is close enough.</summary>
    void TakeOff(Tab_QingGongPoint from)
    {
        var battle = scene!.Battle!;
        if (!IsFreeToLeap || Figure!.DistanceTo(from.SrcPosX, from.SrcPosZ) > LeapReach || Leap.Begin(battle.Content.LeapPoints, from, Figure.X, Figure.Z) is not { } leap)
            return;
        GetOff();
        battle.BreakCast(Fighter!);
        Figure.Target = null;
        Fighter!.Leap = leap;
        scene.Broadcast(Figure, Messages.Leap(Figure, (uint)from.Id));
    }
}

using GCGame.Table;
using Rules;
using Server.Net;
using Server.World;

namespace Server;

// Leaps from point to point.
public sealed partial class Player
{
    /// <summary>A point takes who comes within 3 m. Reports are a little late.</summary>
    const double LeapReach = 4.5;

    void TakeOff(int point, float x, float z)
    {
        if (follows || !IsFreeToLeap)
            return;
        if (!scene!.Battle!.Content.LeapPoints.TryGetValue(point, out var from) || from.PointSceneID != scene.Plan.Id)
        {
            NoteOddity($"wants to leap from the point {point}, which isn't here");
            return;
        }
        if (CanHaveReached(x, z))
            Place(x, z, Figure!.Yaw);
        TakeOff(from);
    }

    bool IsFreeToLeap => Fighter is { IsDead: false, Leap: null, Run: null, Drive: null } fighter && fighter.Has(RoleFlag.Move) && !fighter.IsHelpless(scene!.Battle!.Now);

    /// <summary>If he is near enough.</summary>
    void TakeOff(Tab_QingGongPoint from)
    {
        var battle = scene!.Battle!;
        if (!IsFreeToLeap || Figure!.DistanceTo(from.SrcPosX, from.SrcPosZ) > LeapReach || Leap.Begin(battle.Content.LeapPoints, from, Figure.X, Figure.Z) is not { } leap)
            return;
        GetOff();
        battle.BreakCast(Fighter!);
        Figure.Target = null;
        Fighter!.Leap = leap;
        scene.Tell(Figure, Messages.Leap(Figure, (uint)from.Id));
    }
}

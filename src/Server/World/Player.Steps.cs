using System.Numerics;
using Rules;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server;

// Moves the player and checks whether the reported movement is possible.
public sealed partial class Player
{
    /// <summary>Extra distance for dashes and network delays, in metres.</summary>
    const double Leeway = 12;

    const double SamePlace = 0.05, Slip = 1.5;

    /// <summary>The maximum distance from which players can use a gate, in metres. It is generous because movement reports arrive late.</summary>
    const double GateReach = 10;

    /// <summary>The position that was last sent to other players.</summary>
    (float X, float Z) told;

    double stride = Leeway;
    double strideAt;
    double walkedAt;

    void ChangeScene(CG_ChangeScene request)
    {
        if (request.NType == (int)CG_ChangeScene.TYPE.ExitFB && scene!.Plan.IsPrivate)
            GoBack();
        else if (Fighter is not { IsDead: true } && server.FindScene(request.NSceneID) is { } next)
            GoTo(next);
        else if (Fighter is { IsDead: false } && !WatchAt(request.NSceneID) && Dungeon == null && Missions.IsSentInto(request.NSceneID))
            EnterDungeon(request.NSceneID);
    }

    void TakeTeleport(int id)
    {
        if (follows || scene!.Plan.Teleports.FirstOrDefault(teleport => teleport.Id == id) is not { } way || Figure!.DistanceTo(way.AtX, way.AtZ) > GateReach)
            return;
        if (server.FindScene(way.To) is { } next)
            GoTo(next, way.X, way.Z);
        else
            EnterDungeon(way.To);
    }

    void Move(CG_Client_Obj_Move report)
    {
        float x = (int)report.Posx / 100f, z = (int)report.Posz / 100f;
        if (report.MoveType == (uint)MoveType.Confirm)
        {
            Confirm(x, z);
            return;
        }
        if (Dungeon != null)
        {
            BreakCastBy(report);
            Follow(x, z);
            return;
        }
        if (!MovesItself(x, z))
            return;
        if (Fighter is { } fighter && !MayGo(fighter, report, x, z))
            return;
        switch ((MoveType)report.MoveType)
        {
            case MoveType.Step or MoveType.Teleport when CanHaveReached(x, z):
                Figure!.Target = null;
                Place(x, z, report.FDirRad / 100f);
                if (report.MoveType == (uint)MoveType.Step)
                {
                    Fighter?.Walk(VelocityOf(report));
                    RelayStep(report);
                }
                break;
            case MoveType.Step or MoveType.Teleport:
                PullBack();
                break;
            case MoveType.RunTo when scene!.Contains(x, z):
                Figure!.Target = (x, z);
                Fighter?.Walk(Vector2.Zero);
                scene.Broadcast(Figure, Messages.Relay(Figure, report), this);
                break;
            case MoveType.Leap:
                TakeOff((int)report.FDirRad, x, z);
                break;
            case MoveType.StopRun:
                Figure!.Target = null;
                break;
        }
    }

    /// <summary>Confirms the player's position after a reconnection. The client sends no moves until it has the answer.</summary>
    void Confirm(float x, float z)
    {
        if (Dungeon != null)
            Follow(x, z);
        else if (MovesItself(x, z))
        {
            if (Fighter?.Has(RoleFlag.Move) != false && CanHaveReached(x, z))
                Place(x, z, Figure!.Yaw);
            scene!.Broadcast(Figure!, Messages.Move(Figure!, MoveType.Stop, (Figure!.X, Figure.Z)), this);
        }
        Send(Messages.Move(Figure!, MoveType.Confirm, (Figure!.X, Figure.Z)));
    }

    /// <summary>
    /// Whether the player controls the movement. This is not the case for players who are dead, leaping or carried. Late reports from a dash that has
    /// just ended are ignored too.
    /// </summary>
    bool MovesItself(float x, float z) =>
        Fighter is not ({ IsDead: true } or { Leap: not null }) && Fighter?.IsCarriedPast(new Vector2(x, z), scene!.Battle!.Now) != true;

    /// <summary>Returns false and sends the player back if a buff prevents movement. Otherwise, interrupts a cast that requires standing still.</summary>
    bool MayGo(Fighter fighter, CG_Client_Obj_Move report, float x, float z)
    {
        var type = (MoveType)report.MoveType;
        if (type == MoveType.StopRun)
            return true;
        if (!fighter.Has(RoleFlag.Move))
        {
            // Small differences are ignored, because some reports may have been sent before the client was notified.
            if (Figure!.DistanceTo(x, z) > Slip)
                PullBack();
            return false;
        }
        BreakCastBy(report);
        return true;
    }

    /// <summary>Interrupts a cast that requires standing still, unless the player is just stopping.</summary>
    void BreakCastBy(CG_Client_Obj_Move report)
    {
        var stops = (MoveType)report.MoveType == MoveType.StopRun || (MoveType)report.MoveType == MoveType.Step && VelocityOf(report) == Vector2.Zero;
        if (!stops && Fighter is { Cast.Kind.MoveBreak: not 0 } fighter)
            scene!.Battle!.BreakCast(fighter);
    }

    /// <summary>Ends the figure's run and sends the client back to the figure's position on the server.</summary>
    void PullBack()
    {
        // The server moves runners in a straight line, so they may be inside a building.
        var place = scene!.Ground.Nearest(new Vector2(Figure!.X, Figure.Z));
        var wasRunning = Figure.Target != null;
        (Figure.X, Figure.Z, Figure.Target) = (place.X, place.Y, null);
        Send(Messages.Move(Figure, MoveType.PullBack, (Figure.X, Figure.Z)));
        if (wasRunning)
            scene.Broadcast(Figure, Messages.Move(Figure, MoveType.Stop, (Figure.X, Figure.Z)), this);
    }

    /// <summary>Returns the velocity in a movement report. Along a wall, the direction differs from the one that the figure faces.</summary>
    Vector2 VelocityOf(CG_Client_Obj_Move report)
    {
        if (report.HasFrame && report.Frame == 0)
            return Vector2.Zero;
        var way = report.HasDx ? new Vector2((int)report.Dx, (int)report.Dy) : Battle.Ahead(Figure!.Yaw);
        return way == Vector2.Zero ? way : Vector2.Normalize(way) * Figure!.Speed;
    }

    /// <summary>
    /// Relays a step to other players, whose clients walk the figure to the new position. The report at the start of a walk is skipped, because its
    /// position has not changed yet and would make the figure run on the spot.
    /// </summary>
    void RelayStep(CG_Client_Obj_Move report)
    {
        if (!report.HasFrame && Figure!.DistanceTo(told.X, told.Z) < SamePlace)
            return;
        told = (Figure!.X, Figure.Z);
        scene!.Broadcast(Figure, Messages.Relay(Figure, report), this);
    }

    /// <summary>
    /// Whether the player can have covered the distance since the last report in the time that has passed. The possible distance grows while the
    /// player stands still, but it has a limit so that nobody can jump across the map. Movement by the server counts towards the distance.
    /// </summary>
    bool CanHaveReached(float x, float z)
    {
        stride = Math.Min(stride + (server.Now - strideAt) * Figure!.Speed * 1.5 - (Figure.Walked - walkedAt), 2 * Leeway);
        (strideAt, walkedAt) = (server.Now, Figure.Walked);
        var distance = Figure.DistanceTo(x, z);
        if (!scene!.Contains(x, z) || distance > stride)
            return false;
        stride -= distance;
        return true;
    }

    void Place(float x, float z, float yaw)
    {
        (Figure!.X, Figure.Z, Figure.Yaw) = (x, z, yaw % 360);
        Fighter?.Walk(Vector2.Zero);
        KeepPlace();
    }
}

using System.Numerics;
using Rules;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server;

// Where the player goes, and whether he can have come there.
public sealed partial class Player
{
    /// <summary>Room for skills that carry one along and for delays on the way.</summary>
    const double Leeway = 12;

    const double SamePlace = 0.05, Slip = 1.5;

    /// <summary>Gates take in who stands beside them; reports of steps come late.</summary>
    const double GateReach = 10;

    /// <summary>Where others last heard that the player is.</summary>
    (float X, float Z) told;

    double stride = Leeway;
    double strideAt;
    double walkedAt;

    void ChangeScene(CG_ChangeScene wish)
    {
        if (wish.NType == (int)CG_ChangeScene.TYPE.ExitFB && scene!.Plan.IsPrivate)
            GoBack();
        else if (Fighter is not { IsDead: true } && server.FindScene(wish.NSceneID) is { } next)
            GoTo(next);
        else if (Fighter is { IsDead: false } && !WatchAt(wish.NSceneID) && Dungeon == null && Missions.IsSentInto(wish.NSceneID))
            EnterDungeon(wish.NSceneID);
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
                    Fighter?.Walk(PaceOf(report));
                    RelayStep(report);
                }
                break;
            case MoveType.Step or MoveType.Teleport:
                PullBack();
                break;
            case MoveType.RunTo when scene!.Contains(x, z):
                Figure!.Target = (x, z);
                Fighter?.Walk(Vector2.Zero);
                scene.Tell(Figure, Messages.Relay(Figure, report), this);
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
            scene!.Tell(Figure!, Messages.Move(Figure!, MoveType.Stop, (Figure!.X, Figure.Z)), this);
        }
        Send(Messages.Move(Figure!, MoveType.Confirm, (Figure!.X, Figure.Z)));
    }

    /// <summary>
    /// False for players who are dead, leaping or carried. Reports from just after a dash are ignored as well, because they were sent
    /// before the client knew of its end.
    /// </summary>
    bool MovesItself(float x, float z) =>
        Fighter is not ({ IsDead: true } or { Leap: not null }) && Fighter?.IsCarriedPast(new Vector2(x, z), scene!.Battle!.Now) != true;

    /// <summary>Sends back whose feet are held, and ends what nobody does on his way.</summary>
    bool MayGo(Fighter fighter, CG_Client_Obj_Move report, float x, float z)
    {
        var type = (MoveType)report.MoveType;
        if (type == MoveType.StopRun)
            return true;
        if (!fighter.Has(RoleFlag.Move))
        {
            // A few steps were on their way when it happened.
            if (Figure!.DistanceTo(x, z) > Slip)
                PullBack();
            return false;
        }
        BreakCastBy(report);
        return true;
    }

    /// <summary>Interrupts what the player is casting, unless the report is about stopping.</summary>
    void BreakCastBy(CG_Client_Obj_Move report)
    {
        var stops = (MoveType)report.MoveType == MoveType.StopRun || (MoveType)report.MoveType == MoveType.Step && PaceOf(report) == Vector2.Zero;
        if (!stops && Fighter is { Cast.Kind.MoveBreak: not 0 } fighter)
            scene!.Battle!.BreakCast(fighter);
    }

    /// <summary>Ends the figure's run and sends the client back to where it is.</summary>
    void PullBack()
    {
        // The server moves runners in a straight line, so they may be inside a building.
        var place = scene!.Ground.Nearest(new Vector2(Figure!.X, Figure.Z));
        var wasRunning = Figure.Target != null;
        (Figure.X, Figure.Z, Figure.Target) = (place.X, place.Y, null);
        Send(Messages.Move(Figure, MoveType.PullBack, (Figure.X, Figure.Z)));
        if (wasRunning)
            scene.Tell(Figure, Messages.Move(Figure, MoveType.Stop, (Figure.X, Figure.Z)), this);
    }

    /// <summary>Along a wall the way differs from the one that the figure faces.</summary>
    Vector2 PaceOf(CG_Client_Obj_Move report)
    {
        if (report.HasFrame && report.Frame == 0)
            return Vector2.Zero;
        var way = report.HasDx ? new Vector2((int)report.Dx, (int)report.Dy) : Battle.Ahead(Figure!.Yaw);
        return way == Vector2.Zero ? way : Vector2.Normalize(way) * Figure!.Speed;
    }

    /// <summary>
    /// Others walk to the place of each step. One that leads nowhere yet, as at the start of a walk, would let them run on the spot.
    /// </summary>
    void RelayStep(CG_Client_Obj_Move report)
    {
        if (!report.HasFrame && Figure!.DistanceTo(told.X, told.Z) < SamePlace)
            return;
        told = (Figure!.X, Figure.Z);
        scene!.Tell(Figure, Messages.Relay(Figure, report), this);
    }

    /// <summary>
    /// Whether the way since the last report fits the time it took. The credit that builds up while standing is limited, so
    /// that nobody can save up for a leap across the map. What the figure ran by itself meanwhile is a part of the way.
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

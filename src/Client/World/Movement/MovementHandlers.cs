/*
 * Applies the server's movement packets to characters: ordinary moves, forced moves and turns.
 * Each handler looks up the character by its ID and reports an error if there is none. Ordinary
 * moves are sorted by MoveType, with Step, Stop and Leap handling the longer cases. The move type
 * also decides what FDirRad, Dx, Dy and Frame mean, so these fields must not be read before it is
 * known.
 */
using Engine;
using static GlobalDefine;
using static PathFinder;

namespace SPacket.SocketInstance;

public sealed partial class GC_SERVER_OBJ_MOVEHandler
{
    const float DirectionScale = 10_000f, TimeScale = 10_000f;
    const float StandsThere = 0.05f;

    partial void Handle(GC_Server_Obj_Move packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        if (cha.PathFinderIns == null)
        {
            DebugLogger.LogError("obj is null for other player move!");
            return;
        }
        // Positions arrive in hundredths, so 1234 means 12.34.
        float x = packet.Posx / 100f, z = packet.Posz / 100f;
        // This may change both coordinates, so it has to run before any case uses them.
        Announcements.KeepInMap(cha.objID, ref x, ref z);
        var here = cha.transCached.Position;
        switch ((MoveStatus)packet.MoveType)
        {
            case MoveStatus.JoyStickMove when cha.IsMainPlayer():
                cha.transCached.Position = new Vector3(x, GetHeight((int)x, (int)z), z);
                break;
            case MoveStatus.JoyStickMove:
                Step(cha, packet, x, z);
                break;
            case MoveStatus.AutoFindPath:
                // The run starts at once if the character can move. Otherwise the path finder
                // keeps the position for later.
                cha.SureRunToPosition(new Vector3(x, here.y, z));
                break;
            case MoveStatus.NpcMoveStatus:
                cha.SetPositionWLP(here.x, here.z);
                cha.SureRunToPosition(new Vector3(x, here.y, z));
                break;
            case MoveStatus.TransStatus:
                cha.Trans(x, z);
                break;
            case MoveStatus.PullBack:
                cha.SetPositionWLP(x, z);
                break;
            case MoveStatus.MoveEndStatus:
                Stop(cha, packet, x, z);
                break;
            case MoveStatus.QingGongStatus:
                Leap(cha, packet, x, z);
                break;
            case MoveStatus.CurPosition:
                // The client controls the player's position during leaps and forced moves, and in local dungeons.
                if (!cha.IsQingGongState() && !cha.IsForceMoving() && !SceneMng.Instance.bLocalCopyScn) cha.SetPositionWLP(x, z);
                // This is called even if the position above was ignored.
                ClientCI.OnServerPullBackPosition();
                break;
            // The type is accepted without any effect, so that it does not end up in the error log
            // below.
            case MoveStatus.ClashStatus:
                break;
            default:
                DebugLogger.LogError($"moveDest x:{packet.Posx},y:{packet.Posz}");
                break;
        }
    }

    static void Step(ClientCha cha, GC_Server_Obj_Move packet, float x, float z)
    {
        var facing = packet.FDirRad / 100f;
        // An explicit direction takes precedence over the facing, so a character can move
        // sideways. Dx 6000 and Dy 8000 give (0.6, 0, 0.8).
        var way = packet.HasDx ? new Vector3(packet.Dx / DirectionScale, 0f, packet.Dy / DirectionScale) : Quaternion.FromEuler(0f, facing, 0f) * Vector3.Forward;
        // The value is in ten-thousandths. Anything below 1 means that the character has stopped.
        var moving = packet.HasFrame ? packet.Frame / 10_000 : 1;
        cha.Adjust((float)ClientCha.frame, moving, x, z, way.x, way.z, facing);
    }

    static void Stop(ClientCha cha, GC_Server_Obj_Move packet, float x, float z)
    {
        cha.SureStopRun();
        var at = cha.transCached.Position;
        // Characters other than players walk on to the end point instead of being placed there,
        // and the packet's facing is not used for them.
        if (!cha.IsPlayer())
        {
            cha.SetChaMoveEndPoint(new Vector3(x, at.y, z));
            cha.PathFinderIns.FollowPathLogic();
            return;
        }
        // A leaping player keeps both position and facing.
        if (cha.IsQingGongState()) return;
        // Small differences are left alone: at x = 10, a packet with 10.04 changes nothing, while
        // 10.06 moves the player. The facing is applied in both cases.
        if (GlobalFunction.GetDistance2D(at, new Vector3(x, 0f, z)) > StandsThere)
        {
            cha.SetPositionWLP(x, z);
            cha.PathFinderIns.ClearMoveStatus();
        }
        cha.SetChaRotation(new Vector3(0f, packet.FDirRad / 100f, 0f), true, true);
    }

    static void Leap(ClientCha cha, GC_Server_Obj_Move packet, float x, float z)
    {
        var point = (int)packet.FDirRad;
        // Without a frame, the packet just starts or stops a leap, and a point below 1 means stop.
        // With a frame, it also carries the height, in Dx, and the values for joining a leap at a
        // given moment.
        if (!packet.HasFrame)
        {
            if (point < 1) cha.StopQingGong();
            else cha.BeginQingGong(point);
            return;
        }
        cha.SetPositionWLP(x, z);
        // SetPositionWLP takes no height, so the height of the leap is written separately
        // afterwards.
        cha.transCached.Position = new Vector3(x, packet.Dx / 100f, z);
        cha.BeginQingGong(point, packet.Dy, packet.Frame / TimeScale);
        cha.stateBeforeInit = RoleState.STATE_QINGGONG_BEGIN;
        cha.stateTimeBeforeInit = 0f;
    }
}

public sealed partial class GC_FORCE_MOVEHandler
{
    /// <summary>
    /// The packet's acceleration is shifted by this amount so that it can express braking:
    /// 1,000,250 means 2.5 and 999,750 means -2.5.
    /// </summary>
    const long NoAcceleration = 1_000_000;

    partial void Handle(GC_Force_Move packet, ref PACKET_EXE result)
    {
        var time = packet.TotalTime / 1000f;
        // A duration of zero or less is refused as well, before it reaches the speed calculation.
        if (!ObjManager.Instance.GetObj((int)packet.ObjID).Lives(out var cha) || time <= 0f)
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        // The packet names a destination, so the direction and distance depend on where the
        // character stands now.
        var way = new Vector2(packet.DesX / 100f, packet.DesY / 100f) - GlobalFunction.Vector3ToVector2(cha.transCached.Position);
        var (speed, acceleration) = Rules.Dash.Start(way.Length, time, packet.HasMoveAcc ? (packet.MoveAcc - NoAcceleration) / 100f : 0f);
        cha.SetForceMove(way.Normalised * speed, time, false, ForceMoveLevel.FORCEMOVELEVEL_MAX, false, acceleration);
    }
}

public sealed partial class GC_CHANGE_ROTATIONHandler
{
    partial void Handle(GC_Change_Rotation packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        // Here the angle is in thousandths of a radian, unlike the hundredths of a degree in move
        // packets: 1571 is about 90 degrees.
        cha.SetChaRotation(new Vector3(0f, packet.FDirRad / 1000f * Maths.RadToDeg, 0f), true, packet.BImmediately != 0);
        cha.ResetShadowRotation();
    }
}

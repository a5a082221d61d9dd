using Engine;
using static GlobalDefine;

// Movement controlled by the player, and teleports.
public partial class ClientCha
{
    const float Hundredths = 100f, DirectionScale = 10_000f;
    const int NoFrame = -1;

    Transform? m_transCached;

    /// <summary>The position after the last step.</summary>
    public Vector3 lastMovePos;
    public Vector3 lastFace, lastSendDirection;
    public bool IsMoving;

    public Transform transCached
    {
        get => m_transCached != null ? m_transCached : m_transCached = Transform;
        set => m_transCached = value;
    }

    /// <summary>Reports the main player's position to the server.</summary>
    /// <param name="position">The current position, or the destination of a run.</param>
    /// <param name="moveDirection">The movement direction, or zero if the server does not need it.</param>
    /// <param name="frame">0 if the player is standing, 1 if there is an obstacle ahead, -1 if the player is moving freely.</param>
    public void SendChaMove(Vector3 position, Quaternion rotation, PathFinder.MoveStatus moveStatus, Vector3 moveDirection, int frame)
    {
        if (!bMainPlayer)
        {
            DebugLogger.LogError("Only MainPlayer Can Do This!");
            return;
        }
        if (ClientCI.bWaitingServerPosition) return;

        int x = (int)(position.x * Hundredths), z = (int)(position.z * Hundredths);
        // Rounding down may put the position inside an obstacle. In that case, round up.
        var sent = new Vector3(x / Hundredths, 0f, z / Hundredths);
        if ((sent.x != position.x || sent.z != position.z)
            && !(PathFinder.GetWalkablePos(position, sent, out var reached) && reached.x == sent.x && reached.z == sent.z))
        {
            x++;
            z++;
        }
        var move = CG_Client_Obj_Move.Take();
        move.Posx = unchecked((uint)x);
        move.Posz = unchecked((uint)z);
        move.FDirRad = (uint)(Maths.Repeat(rotation.Euler.y, 360f) * Hundredths);
        if (moveDirection != Vector3.Zero)
        {
            var way = moveDirection.Normalised;
            move.Dx = (int)(way.x * DirectionScale);
            move.Dy = (int)(way.z * DirectionScale);
        }
        if (frame != NoFrame) move.Frame = (uint)frame;
        move.MoveType = (uint)moveStatus & 0xFF;
        move.SendPacket();
    }

    /// <summary>Moves the character one step. Returns false if it could not move.</summary>
    public bool MoveDirection(Vector3 direction, out Vector3 outdirection, bool force)
    {
        var way = outdirection = direction.Normalised;
        if (way != Vector3.Zero) SetChaRotation(Quaternion.Look(way), false, false);
        if (!force && !IsEnbleFlag(RoleFlagType.MOVE)) return false;
        castManager?.OnEvent(EventType.EVENT_TYPE_MOVE);
        if (bMainPlayer) Scripts.Call("MissionManager.StopAllCoroutine");
        if (mPathFinder == null) return false;
        stateManager?.ChangeState(RoleState.STATE_RUN, 0f, false);

        var transform = transCached;
        Vector3 start = transform.Position, step = way * (GetSpeed() * Clock.Delta);
        if (bStuck || !bMainPlayer || controller == null || mPathFinder.IsAutoPath()
            || AutoSearchManager.instance.Lives(out var search) && search.isAutoSearching) transform.Position = start + step;
        else controller.Move(step);
        var reached = transform.Position;
        if (bMainPlayer && !FindWay(start, ref reached, ref outdirection))
        {
            transform.Position = start;
            return false;
        }
        transform.Position = reached;
        moveDir = way;
        outdirection = reached - lastMovePos;
        lastMovePos = reached;
        return true;
    }

    /// <summary>Finds the end of a step. At an obstacle, the character slides along it for at least half the length of the step.</summary>
    bool FindWay(Vector3 start, ref Vector3 end, ref Vector3 direction)
    {
        if (PathFinder.GetWalkablePos(start, end, out var reached, out var along, out var walled))
        {
            end = reached;
            return true;
        }
        var step = end - start;
        var least = step.Length / 2f;
        if (walled) return along != Vector3.Zero && Slide(MathF.Abs(Vector3.Dot(step, along.Normalised)) * along.Normalised, ref end);
        if (Slide(new Vector3(step.x, 0f, 0f), ref end) || Slide(new Vector3(0f, 0f, step.z), ref end)) return true;
        direction = lastFace;
        return false;

        bool Slide(Vector3 side, ref Vector3 to)
        {
            if (side.Length < least) side = side.Normalised * least;
            if (!PathFinder.GetWalkablePos(start, start + side, out var free)) return false;
            to = free;
            return true;
        }
    }

    public void OnJoyStickReset()
    {
        if (mPathFinder?.IsAutoPath() != true) stateManager?.ChangeState(RoleState.STATE_IDLE, 0f, false);
    }

    public void PlayerStoped(bool send)
    {
        if (send) SendChaMove(transCached.Position, chaRotation, PathFinder.MoveStatus.JoyStickMove, chaRotation * Vector3.Forward, 0);
    }

    /// <summary>Teleports the character.</summary>
    public void Trans(float x, float z)
    {
        castManager?.OnEvent(EventType.EVENT_TYPE_TRANS);
        StopRun();
        SetPositionWLP(x, z);
        transCached.Position = new Vector3(x, PathFinder.GetHeight(x, z), z);
        if (myPartner.Lives(out var partner))
        {
            partner.StopRun();
            partner.SetPositionWLP(x, z);
        }
        if (!bMainPlayer) return;
        DropCloseUp();
        if (AutoSearchManager.instance.Lives(out var search)) search.StopSearch();
        if (aiEntity != null && clientCI is { isAutoFollowing: false })
        {
            aiEntity.Reset();
            aiEntity.SetBBValue("InitPosition", transCached.Position);
        }
        SendChaMove(transCached.Position, chaRotation, PathFinder.MoveStatus.TransStatus, Vector3.Zero, 0);
    }

    public override void SetPositionWLP(float x, float z)
    {
        var height = transCached.Position.y;
        base.SetPositionWLP(x, z);
        // Leaping characters keep their height.
        if (IsQingGongState()) transCached.Position = new Vector3(x, height, z);
        lastMovePos = transCached.Position;
        ResetShadow();
    }

    public void SetChaRotation(Quaternion rotation, bool force, bool immediately) => Turn(GlobalFunction.IgnoreXZRotation(rotation), force, immediately);
    public void SetChaRotation(Vector3 euler, bool force, bool immediately) => Turn(Quaternion.FromEuler(euler), force, immediately);

    void Turn(Quaternion rotation, bool force, bool immediately)
    {
        if (!force && !IsEnbleFlag(RoleFlagType.ROTATION)) return;
        chaRotation = rotation;
        if (immediately) transCached.Rotation = rotation;
    }

    public void ResetShadowRotation() => shadow.facedir = chaRotation.Euler.y;

    /// <summary>Moves the shadow to the character's position.</summary>
    public void ResetShadow()
    {
        shadow.pos = transCached.Position;
        shadow.direction = default;
        ResetShadowRotation();
        PlaceUnit();
    }

    /// <summary>Moves the path finder's unit to the character's position.</summary>
    void PlaceUnit()
    {
        if (isDie) return;
        var at = transCached.Position;
        Navigation.SetUnitPosition((uint)objID, at.x, at.y, at.z, transCached.Euler.y * Maths.DegToRad);
    }
}

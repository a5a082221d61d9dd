using Engine;
using static GlobalDefine;

// Runs on paths from the library. The library moves a unit along the path, and the character follows it.
public partial class PathFinder
{
    const int NoFrame = -1;
    const float SameTarget = 0.001f, ChaseDistance = 0.1f;

    /// <summary>Runs to a position. A short run is reported to the server immediately, a long one in sections once the path has been calculated.</summary>
    public void SetDestination(Vector3 dest)
    {
        if (!RequestPath(ref dest)) return;
        if (clientCha.IsMainPlayer()) clientCha.clientCI?.OnLongPathEnd();
        Begin(MoveStatus.SeekPathStatus);
        if (!clientCha.IsMainPlayer())
        {
            clientCha.ResetShadowRotation();
            return;
        }
        var near = GameManager.gameManager.LongPathPreSendLong + ClientCI.sendFindPathDistance;
        if (GlobalFunction.GetDistance2D(tr.Position, dest) <= near) ReportRun(dest);
    }

    /// <summary>Continues with the next section of a long run.</summary>
    public void FindPathForLongPath(Vector3 dest)
    {
        if (!RequestPath(ref dest)) return;
        Begin(MoveStatus.SeekPathStatus);
        if (!clientCha.IsMainPlayer()) return;
        // This path is a section of a longer one, so it must not be divided again.
        ClientCI.bFindPathClientOnly = true;
        ReportRun(dest);
    }

    /// <summary>Requests a path from the library. Returns false if the destination has not changed or the character cannot walk.</summary>
    bool RequestPath(ref Vector3 dest)
    {
        if (IsAutoPath() && GlobalFunction.GetDistance2D(dest, mTargetPostion) < SameTarget) return false;
        int width = Map.MapWidth, depth = Map.MapDepth;
        if (dest == Vector3.Zero || dest.x < 0f || dest.z < 0f || dest.x > width || dest.z > depth)
            dest = new Vector3(Maths.Clamp(dest.x, 1f, width - 1f), 0f, Maths.Clamp(dest.z, 1f, depth - 1f));
        mTargetPostion = dest;
        if (!clientCha.IsCanFindPath()) return false;
        if (!IsAutoPath() || beginMoveTime < 0f) beginMoveTime = Clock.Now;
        Navigation.SetUnitPathFinish(ObjID, false);
        Navigation.MoveToPointRange(ObjID, dest.x, dest.z);
        return true;
    }

    void ReportRun(Vector3 dest) => clientCha.SendChaMove(dest, clientCha.chaRotation, MoveStatus.AutoFindPath, Vector3.Zero, NoFrame);

    /// <summary>Runs to another character. In local dungeons, keeps following it.</summary>
    public void RunToTarget(int id)
    {
        if (!Map.bLocalCopyScn)
        {
            var target = ObjManager.Instance.GetObj(id);
            if (target != null) SetDestination(target.Transform.Position);
            return;
        }
        mTargetID = id;
        mTargetPostion = Vector3.Zero;
        if (!clientCha.IsCanFindPath()) return;
        Navigation.SetUnitPathFinish(ObjID, false);
        Navigation.MoveToTargetRange(ObjID, (uint)id, 0f, ChaseDistance);
        Begin(MoveStatus.SeekPathStatus);
    }

    /// <summary>Runs to a position as soon as the character can move.</summary>
    public void SureRunToPosition(Vector3 point)
    {
        mSureRunToTarget = 0;
        continueFindPath = !MayMove;
        if (continueFindPath) mSureRunToPosition = point;
        else SetDestination(point);
    }

    public void SureRunToTarget(int id)
    {
        mSureRunToPosition = Vector3.Zero;
        continueFindPath = !MayMove;
        if (continueFindPath) mSureRunToTarget = id;
        else RunToTarget(id);
    }

    public void ClearSureRunTo()
    {
        mSureRunToTarget = 0;
        mSureRunToPosition = Vector3.Zero;
        continueFindPath = false;
    }

    /// <summary>Moves the character to the position of its unit in the library.</summary>
    public void MoveTick()
    {
        if (clientCha.stateManager is not { } states || !states.CanChangeState(RoleState.STATE_RUN) || clientCha.isDie || !MayMove) return;
        Navigation.GetUnitPosition(ObjID, out var x, out _, out var z, out var yaw);
        if (x <= -1f && z <= -1f) return;

        var before = tr.LocalPosition;
        var shadow = clientCha.shadow;
        var oldHeight = shadow.pos.y;
        shadow.pos = new Vector3(x, GetHeight(x, z), z);
        shadow.direction = default;
        shadow.facedir = yaw * Maths.RadToDeg;
        moveDirection = new Vector3(x - before.x, 0f, z - before.z);
        clientCha.lastMovePos = shadow.pos;
        tr.LocalPosition = shadow.pos;
        clientCha.SetChaRotation(new Vector3(0f, shadow.facedir, 0f), false, false);

        if (StopsAtBarriers(ChaAICharacter.ChaAICharacter_FitDynamicWall) && IsBlockedByBarrier(before, new Vector3(x, oldHeight, z)))
        {
            tr.LocalPosition = before;
            if (clientCha.IsMainPlayer() && AutoSearchManager.instance.Lives(out var search) && search.isAutoSearching) search.StopSearch();
            else clientCha.OnPathFinish();
            return;
        }
        states.ChangeState(RoleState.STATE_RUN, 0f, false);
        if (Navigation.IsUnitPathFinish(ObjID)) FinishPath();
    }

    void FinishPath()
    {
        clientCha.OnPathFinish();
        if (clientCha.IsMainPlayer() && AutoSearchManager.instance.Lives(out var search)) search.OnSearchFinish();
    }

    bool StopsAtBarriers(ChaAICharacter also = ChaAICharacter.ChaAICharacter_Nothing) =>
        clientCha.IsPlayer() || clientCha.IsAICharacter(ChaAICharacter.ChaAICharacter_MoveLine | also);

    static bool IsBlockedByBarrier(Vector3 from, Vector3 to)
    {
        GetWalkablePos(from, to, out _, out _, out var walled);
        return walled;
    }
}

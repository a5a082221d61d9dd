using Engine;
using static GlobalDefine;

// Short paths that the server sends as a list of points.
public partial class PathFinder
{
    const float Arrived = 1e-6f, FarBehind = 0.5f;

    /// <summary>Starts a new path, or adds points to the current one.</summary>
    public void SetWayPoints(List<Vector3> list, bool isNewPath)
    {
        if (!isNewPath)
        {
            waypointsList.AddRange(list);
            return;
        }
        waypointsList = list;
        waypointsList.Insert(0, tr.Position);
        BeginWay();
    }

    /// <summary>Moves straight to a position.</summary>
    public void SetChaMoveEndPoint(Vector3 point)
    {
        waypointsList.Clear();
        waypointsList.Add(tr.Position);
        waypointsList.Add(point);
        BeginWay();
    }

    void BeginWay()
    {
        currentWaypointIndex = 0;
        Begin(MoveStatus.FollowPathStatus);
    }

    public void FollowPathLogic()
    {
        if (m_booArrivedNextBlock)
        {
            currentWaypointIndex++;
            if (currentWaypointIndex >= waypointsList.Count)
            {
                IsAdjusting = false;
                FinishPath();
                return;
            }
            mDestPos = waypointsList[currentWaypointIndex];
            lastStepPos = waypointsList[currentWaypointIndex - 1];
            moveDirection = mDestPos - lastStepPos;
            moveDirection.y = 0f;
            var shadow = clientCha.shadow;
            shadow.pos = new Vector3(mDestPos.x, shadow.pos.y, mDestPos.z);
            shadow.direction = default;
            m_booArrivedNextBlock = false;
        }
        clientCha.IsMoving = true;
        if (clientCha.IsMainPlayer() ? MoveOneStep() : UpdateNetAsynLocal()) m_booArrivedNextBlock = true;
    }

    /// <summary>Moves the main player one step towards its shadow. Returns true when it has arrived or is blocked.</summary>
    bool MoveOneStep()
    {
        if (clientCha.IsForceMoving()) return false;
        var from = tr.LocalPosition;
        if (!DirectionToShadow(from, out var way)) return true;
        var next = from + way * (clientCha.GetSpeed() * Clock.Delta);
        clientCha.SetChaRotation(Quaternion.Look(way), false, false);
        clientCha.stateManager?.ChangeState(RoleState.STATE_RUN, 0f, false);
        if (StopsAtBarriers() && IsBlockedByBarrier(from, next))
        {
            if (AutoSearchManager.instance.Lives(out var search) && search.isAutoSearching) search.StopSearch();
            else clientCha.StopRun();
            return true;
        }
        return StepTo(next, way);
    }

    /// <summary>Moves any other character one step towards its shadow. If it is far behind, it jumps there. Returns true when it has arrived.</summary>
    bool UpdateNetAsynLocal()
    {
        if (clientCha.IsForceMoving()) return false;
        var from = tr.LocalPosition;
        if (!DirectionToShadow(from, out var way)) return true;
        var gap = GlobalFunction.GetDistance2D(clientCha.shadow.pos, from);
        if (gap > GameManager.gameManager.StuckResetDistance)
        {
            IsAdjusting = false;
            PlaceOnGround(clientCha.shadow.pos.x, clientCha.shadow.pos.z);
            return true;
        }
        IsAdjusting = gap >= FarBehind;
        var arrived = StepTo(from + way * (clientCha.GetSpeed() * Clock.Delta), way);
        if (IsAdjusting && !clientCha.IsPlayer() && clientCha.stateManager is { } states)
        {
            states.ChangeState(RoleState.STATE_RUN, 0f, false);
            clientCha.SetChaRotation(Quaternion.Look(way), false, false);
        }
        return arrived;
    }

    /// <summary>Gets the direction to the shadow. Returns false if the character has reached it or has none.</summary>
    bool DirectionToShadow(Vector3 from, out Vector3 way)
    {
        var shadow = clientCha.shadow.pos;
        way = new Vector3(shadow.x - from.x, 0f, shadow.z - from.z);
        var length = way.Length;
        if (shadow == Vector3.Zero || length <= Arrived) return false;
        way /= length;
        return true;
    }

    /// <summary>Moves the character, but not beyond its shadow. Returns true when it has arrived.</summary>
    bool StepTo(Vector3 next, Vector3 way)
    {
        var shadow = clientCha.shadow.pos;
        var passed = (shadow.x - next.x) * way.x + (shadow.z - next.z) * way.z <= 0f;
        if (passed) PlaceOnGround(shadow.x, shadow.z);
        else PlaceOnGround(next.x, next.z);
        return passed;
    }

    void PlaceOnGround(float x, float z) => tr.LocalPosition = new Vector3(x, GetHeight(x, z), z);
}

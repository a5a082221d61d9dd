using AIToolkit;
using Engine;
using static GlobalDefine;

/// <summary>
/// Moves a character along a path. It either follows its unit in the path-finding library, or moves from point to point as instructed by the server.
/// The values of <see cref="MoveStatus"/> are also used in move messages.
/// </summary>
public partial class PathFinder
{
    public enum MoveStatus
    {
        IdleStatus = 0, TuiClashStatus = 1, IdleStatusEnd = 1, SeekPathStatus = 4, FollowPathStatus = 5, TransStatus = 7, ClashStatus = 8,
        JumpStatus0 = 9, JumpStatus1 = 10, JumpStatus2 = 11, JumpHighStatus = 12, AccelerateMove = 13, QinStatus1 = 14, QinStatus2 = 15,
        JoyStickMove = 16, JoyStickStop = 17, NpcMoveStatus = 18, MoveEndStatus = 19, PullBack = 20, AutoFindPath = 21, QingGongStatus = 22,
        CurPosition = 23, StopAutoFindPath = 24,
    }

    const float NotRunning = -1f;

    /// <summary>The points of the current path. The first one is where the character was when the path started.</summary>
    List<Vector3> waypointsList = [];
    Transform tr = null!;
    int currentWaypointIndex;

    /// <summary>The destination of the current request to the library, or zero if there is none.</summary>
    Vector3 mTargetPostion;
    public Vector3 TargetPosition => mTargetPostion;
    int mTargetID;
    public bool IsAdjusting;
    float adjustingBeginTime;
    MoveStatus m_iMoveStatus;
    ClientCha clientCha = null!;
    public Vector3 moveDirection;
    Vector3 mDestPos, lastStepPos;

    // A run that starts as soon as the character can move. A target takes priority over a position.
    bool continueFindPath;
    Vector3 mSureRunToPosition;
    int mSureRunToTarget;

    public float beginMoveTime = NotRunning;
    bool m_booArrivedNextBlock;
    uint ObjID = 1;

    public Vector3 m_vPos { get => tr.Position; set => tr.Position = value; }
    public void SetWorldPos(Vector3 point) => m_vPos = point;
    public uint ID() => ObjID;
    public float GetSpeed() => clientCha.GetSpeed();
    public MoveStatus GetMoveStatus() => m_iMoveStatus;
    public bool IsAutoPath() => m_iMoveStatus is MoveStatus.SeekPathStatus or MoveStatus.FollowPathStatus;
    public bool IsHavePathNode() => waypointsList.Count > 0;
    public bool IsArrivedNextBlock() => m_booArrivedNextBlock;

    /// <summary>Returns the direction that the character's shadow faces.</summary>
    public Vector3 GetMoveDirection() => Quaternion.FromEuler(0f, clientCha.shadow.facedir, 0f) * Vector3.Forward;

    public Vector3 GetCurPath(int posIndex, out bool bsuccess)
    {
        bsuccess = (uint)posIndex < (uint)waypointsList.Count;
        return bsuccess ? waypointsList[posIndex] : Vector3.Zero;
    }

    public void Init(ClientCha owner)
    {
        clientCha = owner;
        tr = owner.transCached;
        waypointsList = [];
    }

    public void ReInit(ClientCha owner)
    {
        Init(owner);
        m_iMoveStatus = MoveStatus.IdleStatus;
        moveDirection = mDestPos = lastStepPos = mTargetPostion = Vector3.Zero;
        mTargetID = 0;
    }

    /// <summary>Adds a unit for the character to the library.</summary>
    public void SetObjID(uint id)
    {
        ObjID = id;
        var at = tr.Position;
        Navigation.AddUnit(id, Map.bLocalCopyScn ? 0.6f : 0.01f, at.x, at.y, at.z, tr.Euler.y * Maths.DegToRad);
        if (GameManager.gameManager.RunningScnFrameNumber <= 1) Navigation.UpdateTick(0f);
    }

    public void OnFrameEnd()
    {
        if (clientCha.isDie) return;
        if (m_iMoveStatus == MoveStatus.FollowPathStatus) FollowPathLogic();
        else if (m_iMoveStatus == MoveStatus.SeekPathStatus) MoveTick();
        if (!continueFindPath || !MayMove) return;
        continueFindPath = false;
        if (mSureRunToTarget >= 1) RunToTarget(mSureRunToTarget);
        else SetDestination(mSureRunToPosition);
    }

    bool MayMove => clientCha.IsEnbleFlag(RoleFlagType.MOVE);

    /// <summary>Sets the status and always returns true. Teleports are ignored, because the message handler performs them.</summary>
    public bool SetMoveStatus(MoveStatus status, int destX = 0, int destY = 0, int par0 = 0, int par1 = 0)
    {
        if (status == MoveStatus.TransStatus) return true;
        if (status == MoveStatus.IdleStatus) clientCha.IsMoving = false;
        Begin(status);
        return true;
    }

    void Begin(MoveStatus status)
    {
        m_iMoveStatus = status;
        switch (status)
        {
            case MoveStatus.IdleStatus:
                clientCha.bStoped = true;
                clientCha.IsMoving = false;
                clientCha.ResetShadow();
                clientCha.stateManager?.ChangeState(RoleState.STATE_IDLE, 0f, false);
                break;
            case MoveStatus.SeekPathStatus or MoveStatus.FollowPathStatus:
                moveDirection = Vector3.Zero;
                m_booArrivedNextBlock = true;
                clientCha.IsMoving = true;
                if (!clientCha.IsMainPlayer()) adjustingBeginTime = Clock.Now;
                break;
        }
    }

    /// <summary>Stops the character at its current position.</summary>
    public void ClearMoveStatus()
    {
        if (!clientCha.isDie)
        {
            var at = tr.Position;
            Navigation.SetUnitPosition(ObjID, at.x, at.y, at.z, tr.Euler.y * Maths.DegToRad);
        }
        if (m_iMoveStatus != MoveStatus.IdleStatus) SetMoveStatus(MoveStatus.IdleStatus);
        beginMoveTime = NotRunning;
        mTargetPostion = Vector3.Zero;
    }

    /// <summary>Moves the character to its shadow immediately if it is still on the way there. Called when it uses a skill.</summary>
    public void StopAdjusting()
    {
        if (!IsAdjusting) return;
        IsAdjusting = false;
        clientCha.SetPositionWLP(clientCha.shadow.pos.x, clientCha.shadow.pos.z);
    }

    /// <summary>Does nothing, because characters do not occupy cells.</summary>
    public bool Obj_SetMapPos(int x, int y, int force) => true;

    public void OnFollowPathEnd()
    {
        clientCha.IsMoving = false;
        if (clientCha.IsMainPlayer()) clientCha.SendChaMove(tr.Position, clientCha.chaRotation, MoveStatus.JoyStickMove, moveDirection, 0);
    }

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);
}

using Engine;
using static GlobalDefine;

// Other players follow their shadow, which is the position reported by the server.
public partial class ClientCha
{
    const float AtShadow = 1e-6f, RunsOn = 1f, StuckSeconds = 1f, SameWay = 1f;

    /// <summary>
    /// Two directions are opposite if their dot product is below this value. Normalised vectors are only accurate to about six digits, so exactly -1
    /// would miss some cases where the character has passed its shadow.
    /// </summary>
    const float Opposite = -0.999f;

    sealed class ChaseValues
    {
        /// <summary>Whether the last move message from the server was a stop.</summary>
        public bool bStoped = true;
        public bool bStuck;

        /// <summary>If the next position from the server is late, the character keeps running on the spot until this time.</summary>
        public float stopTime;
        public float timeCheckStuck;
        public Vector3 lastCheckPos;
    }

    ChaseValues ofChase = new();

    public ref bool bStoped => ref ofChase.bStoped;
    public ref bool bStuck => ref ofChase.bStuck;
    public ref float stopTime => ref ofChase.stopTime;
    public ref float timeCheckStuck => ref ofChase.timeCheckStuck;
    public ref Vector3 lastCheckPos => ref ofChase.lastCheckPos;

    /// <summary>Applies a move message from the server.</summary>
    /// <param name="currFrame">Not used.</param>
    /// <param name="moveFlag">0 if the character has stopped, -1 if it is stuck, otherwise it is moving.</param>
    /// <param name="dx">The x component of the movement direction, which has a length of 1.</param>
    /// <param name="dz">The z component of the movement direction.</param>
    /// <param name="facing">The direction that the character faces, in degrees.</param>
    public void Adjust(float currFrame, float moveFlag, float x, float z, float dx, float dz, float facing)
    {
        if (moveFlag != 0f)
        {
            bStoped = false;
            mPathFinder?.SetMoveStatus(PathFinder.MoveStatus.JoyStickMove);
        }
        else
        {
            if (!bStoped || IsSeekingPath) WalkToStop(x, z);
            bStoped = true;
        }
        if (moveFlag == -1f) BeStuck();
        stopTime = Clock.Now + RunsOn;
        shadow.pos = new Vector3(x, shadow.pos.y, z);
        shadow.direction = new Vector2(dx, dz);
        shadow.facedir = facing;
    }

    bool IsSeekingPath => mPathFinder?.GetMoveStatus() == PathFinder.MoveStatus.SeekPathStatus;

    void WalkToStop(float x, float z)
    {
        StopRun();
        SetChaWayPoints([new Vector3(x, 0f, z)], true);
        if (mPathFinder == null) return;
        mPathFinder.SetMoveStatus(PathFinder.MoveStatus.FollowPathStatus);
        // If the character uses a skill before it has arrived, it is moved to the reported position at once.
        mPathFinder.IsAdjusting = true;
    }

    /// <summary>Moves the character towards its shadow for one frame.</summary>
    public bool UpdateNetAsynOtherPlayer()
    {
        if (forceMoving) return false;
        if (IsSeekingPath) return true;
        var gap = ToShadow();
        if (bStoped || shadow.pos == Vector3.Zero || gap.Length <= AtShadow)
        {
            RestAtShadow();
            return true;
        }
        OtherPlayerMoveDirection(gap, out _, true);
        var left = ToShadow();
        var passed = Vector3.Dot(gap.Normalised, left.Normalised) <= Opposite;
        var at = transCached.LocalPosition;
        transCached.LocalPosition = passed ? OnGround(shadow.pos.x, shadow.pos.z) : OnGround(at.x, at.z);
        CheckStuck();
        return passed;
    }

    Vector3 ToShadow()
    {
        var at = transCached.LocalPosition;
        return new Vector3(shadow.pos.x - at.x, 0f, shadow.pos.z - at.z);
    }

    static Vector3 OnGround(float x, float z) => new(x, PathFinder.GetHeight(x, z), z);

    void RestAtShadow()
    {
        if (stateManager == null) return;
        SetChaRotation(new Vector3(0f, shadow.facedir, 0f), false, false);
        var runs = Clock.Now <= stopTime && (!bStoped || mPathFinder is { IsAdjusting: true });
        stateManager.ChangeState(runs ? RoleState.STATE_RUN : RoleState.STATE_IDLE, 0f, false);
    }

    /// <summary>Moves one step in the given direction. Characters are slower when they walk sideways or backwards.</summary>
    public bool OtherPlayerMoveDirection(Vector3 direction, out Vector3 outdirection, bool force)
    {
        var way = outdirection = direction.Normalised;
        if (!force && !IsEnbleFlag(RoleFlagType.MOVE)) return false;
        if (way != Vector3.Zero) SetChaRotation(Quaternion.Look(way), false, false);
        var speed = GetSpeed();
        var sideways = MathF.Abs(shadow.facedir - Compass(shadow.direction));
        if (sideways > SameWay)
        {
            SetChaRotation(new Vector3(0f, shadow.facedir, 0f), false, false);
            speed = Maths.Clamp(speed * MathF.Cos(sideways * Maths.DegToRad), speed / 2f, speed);
        }
        castManager?.OnEvent(EventType.EVENT_TYPE_MOVE);
        if (mPathFinder == null) return false;
        stateManager?.ChangeState(RoleState.STATE_RUN, 0f, false);
        transCached.Position += way * (speed * Clock.Delta);
        moveDir = way;
        outdirection = transCached.Position - lastMovePos;
        lastMovePos = transCached.Position;
        return true;
    }

    /// <summary>Returns the direction in degrees, clockwise from the z axis.</summary>
    static float Compass(Vector2 direction)
    {
        var angle = Vector3.Angle(Vector3.Forward, new Vector3(direction.x, 0f, direction.y));
        return direction.x < 0f ? 360f - angle : angle;
    }

    public void ShadowMove(int steps)
    {
        const int most = 10_000;
        ArgumentOutOfRangeException.ThrowIfGreaterThan(steps, most);
        for (var i = 0; i < steps; i++) shadow.pos += GetSpeed() * new Vector3(shadow.direction.x, 0f, shadow.direction.y);
    }

    /// <summary>
    /// Checks once per second whether the character is too far from its shadow. If it cannot take a step towards the shadow, it jumps there.
    /// Otherwise, it is marked as stuck for a second.
    /// </summary>
    public void CheckStuck()
    {
        if (Clock.Now <= timeCheckStuck) return;
        timeCheckStuck = Clock.Now + StuckSeconds;
        Vector3 at = transCached.Position, to = shadow.pos;
        if (GlobalFunction.GetDistance2D(at, to) <= GameManager.gameManager.StuckResetDistance) return;
        if (PathFinder.GridLineCast((int)at.x, (int)at.z, (int)to.x, (int)to.z, 1, SceneMng.Instance.MapWidth) >= 0) BeStuck();
        else transCached.Position = new Vector3(to.x, at.y, to.z);
    }

    void BeStuck()
    {
        bStuck = true;
        CallLater(nameof(ResetStuck), StuckSeconds);
    }

    public void ResetStuck() => bStuck = false;

    public void SetChaWayPoints(List<Vector3> points, bool isNewPath) => mPathFinder?.SetWayPoints(points, isNewPath);
    public void SetChaMoveEndPoint(Vector3 point) => mPathFinder?.SetChaMoveEndPoint(point);
}

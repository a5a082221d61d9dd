/*
 * Moves the character by forces instead of by input, in two separate ways. SetForceMove checks and
 * stores a push or dash and starts it through UpdateForceMove, which takes one step per call until
 * the stored time is used up. OnForceMoveBegin and OnForceMoveEnd switch the MOVE flag off and on
 * around it, so ordinary runs and unforced steps are refused in between. BeginQingGong looks up
 * two leap points in the table and hands the flight to a QingGongControl, without using the stored
 * push.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

public struct ForceMoveParameter
{
    /// <summary>The horizontal speed (x, z) in units per second.</summary>
    public Vector2 moveSpeed;
    /// <summary>
    /// The change of speed per second along moveSpeed; a negative value brakes.
    /// </summary>
    public float moveAcc;
    /// <summary>
    /// Only records how the speed was given. SetForceMove has already turned moveSpeed into world
    /// space.
    /// </summary>
    public bool isLocalDirection;

    /// <summary>The remaining time in seconds.</summary>
    public float totalTime;
    /// <summary>
    /// SetForceMove refuses lower levels than this one, while an equal level replaces the running
    /// movement.
    /// </summary>
    public ForceMoveLevel currForceMoveLevel;
}

// Movements that the player cannot control: pushes, dashes and leaps.
public partial class ClientCha
{
    sealed class ForcedMoveValues
    {
        public bool enableForceMove = true, forceMoving;
        public ForceMoveParameter forceMoveParam;
        public float chaForceMoveHeight;
    }

    ForcedMoveValues ofForcedMoves = new();

    public ref bool enableForceMove => ref ofForcedMoves.enableForceMove;
    public ref bool forceMoving => ref ofForcedMoves.forceMoving;
    /// <summary>
    /// Returned by reference, so UpdateForceMove can write the remaining time and speed straight
    /// into the stored struct.
    /// </summary>
    public ref ForceMoveParameter forceMoveParam => ref ofForcedMoves.forceMoveParam;
    public ref float chaForceMoveHeight => ref ofForcedMoves.chaForceMoveHeight;

    public bool IsForceMoving() => forceMoving;

    /// <summary>Starts a forced movement. Returns false if it is not possible or a stronger one is active.</summary>
    public bool SetForceMove(Vector2 speed, float time, bool isLocalDirection, ForceMoveLevel level, bool crossCharacters, float acceleration)
    {
        if (!IsEnbleFlag(RoleFlagType.FORCE_MOVE) || level < forceMoveParam.currForceMoveLevel || time <= 0f || speed == Vector2.Zero) return false;
        if (isLocalDirection) speed = GlobalFunction.Vector3ToVector2(chaRotation * GlobalFunction.Vector2ToVector3(speed));
        if (!IsOnline && (!FitForceMoveByCollider(ref speed, ref time, out _, ref acceleration, crossCharacters) || time <= 0f)) return false;
        forceMoveParam = new ForceMoveParameter
        {
            moveSpeed = speed, moveAcc = acceleration, isLocalDirection = isLocalDirection, totalTime = time, currForceMoveLevel = level,
        };
        // A step of zero seconds moves nothing, but it sets forceMoving and runs OnForceMoveBegin
        // at once. If a movement is already running, only its values are replaced.
        UpdateForceMove(0f);
        return true;
    }

    /// <summary>
    /// Shortens a forced movement at obstacles and, unless <paramref name="crossCharacters"/> is set, at enemies. Online, the server has already done
    /// this.
    /// </summary>
    public bool FitForceMoveByCollider(ref Vector2 speed, ref float time, out Vector2 endPoint, ref float acceleration, bool crossCharacters)
    {
        var here = transCached.Position;
        var from = endPoint = GlobalFunction.Vector3ToVector2(here);
        var pace = speed.Length;
        if (pace <= 0f || time <= 0f) return false;
        // Limits braking so that the speed reaches zero at the end of the time at the earliest.
        // With a pace of 10, 2 seconds and an acceleration of -8, it becomes -5, and the distance
        // is 20 - 10 = 10.
        acceleration = MathF.Max(acceleration, -pace / time);
        var way = speed.Normalised;
        var wanted = from + way * (pace * time + acceleration * time * time / 2f);
        if (!PathFinder.GetWalkablePos(here, new Vector3(wanted.x, here.y, wanted.y), out var reached)) return false;
        var step = GlobalFunction.Vector3ToVector2(reached) - from;
        if (!crossCharacters && !StopAtEnemies(from, ref step)) return false;
        speed = step.Normalised * pace;
        // The pace at the start stays the same, so a shorter distance needs a new time. Speed and
        // time are only changed on success, but the acceleration may already have been limited
        // when false is returned.
        time = GlobalFunction.GetAccMotionTime(step.Length, pace, acceleration);
        endPoint = from + step;
        return true;
    }

    /// <summary>Shortens a movement at the nearest enemy. Returns false if the character is pushed towards an enemy that it is touching.</summary>
    bool StopAtEnemies(Vector2 from, ref Vector2 step)
    {
        foreach (var thing in ObjManager.Instance.allClientChaIdInScene.Values)
        {
            if (thing is not ClientCha other || other == null || !enemyFilter.Filt(other, this)) continue;
            // The characters touch when their centres are this far apart, so the mover can be
            // treated as a point and the enemy as a circle of this radius.
            var reach = objRaduis + other.objRaduis;
            var centre = GlobalFunction.Vector3ToVector2(other.transCached.Position);
            var way = centre - from;
            if (way.Length >= step.Length + reach) continue;
            if (way.Length <= reach)
            {
                // Already touching: only a push towards the enemy is refused, so that the
                // character can still be pushed away or sideways.
                if (Vector2.Dot(way, step) > 0f) return false;
                continue;
            }
            Vector2 first = default, second = default;
            var hits = GlobalFunction.LineInterCircle(from, from + step, centre, reach, ref first, ref second);
            if (hits == 0) continue;
            // The line can enter and leave the circle, and the entry counts. With a reach of 1, an
            // enemy 4 units ahead and a step of 6, the hits are at 3 and 5, so the step becomes 3.
            // Later enemies are tested against this shorter step.
            var nearest = hits == 2 && (second - from).Length < (first - from).Length ? second : first;
            if ((nearest - from).Length < step.Length) step = nearest - from;
        }
        return true;
    }

    void UpdateForceMove(float delta)
    {
        // While this returns early, the remaining time does not run down either.
        if (mPathFinder == null || isDeadFloating) return;
        var left = forceMoveParam.totalTime;
        if (left <= 0f)
        {
            // The step that uses up the time leaves forceMoving set, so the movement ends on the
            // following call. Later calls stop here.
            if (!forceMoving) return;
            forceMoving = false;
            OnForceMoveEnd();
            return;
        }
        if (!forceMoving)
        {
            forceMoving = true;
            OnForceMoveBegin();
        }
        var time = MathF.Min(delta, left);
        // The time is counted down before the walkable check, so a movement blocked by an obstacle
        // still comes to its end.
        forceMoveParam.totalTime = delta >= left ? 0f : left - delta;
        float pace = forceMoveParam.moveSpeed.Length, acceleration = forceMoveParam.moveAcc;
        var way = forceMoveParam.moveSpeed.Normalised;
        // Uses the speed at the start of the step plus the effect of the acceleration. A pace of
        // 10 and an acceleration of -4 give 5 - 0.5 = 4.5 units in half a second, and a new pace
        // of 8.
        var step = way * (time * pace + time * time * acceleration / 2f);
        forceMoveParam.moveSpeed = way * (pace + time * acceleration);
        var at = transCached.Position;
        if (step == Vector2.Zero || !PathFinder.GetWalkablePos(at, at + GlobalFunction.Vector2ToVector3(step), out var reached)) return;
        transCached.Position = lastMovePos = reached;
        // The shadow has to come along, or UpdateNetAsynOtherPlayer would pull the character back
        // to the old place afterwards.
        ResetShadow();
        if (!isDie) mPathFinder.Obj_SetMapPos((int)reached.x, (int)reached.z, 0);
    }

    void OnForceMoveBegin()
    {
        EnableFlag(RoleFlagType.MOVE, false);
        if (!isDie) Navigation.StopMove((uint)objID);
        mPathFinder?.ClearMoveStatus();
    }

    void OnForceMoveEnd()
    {
        EnableFlag(RoleFlagType.MOVE, true);
        ResetShadow();
        if (!isDie)
        {
            Navigation.StopMove((uint)objID);
            mPathFinder?.ClearMoveStatus();
            PlaceUnit();
        }
        // Without this, weaker movements would still be refused after the end.
        forceMoveParam.currForceMoveLevel = ForceMoveLevel.FORCEMOVELEVEL_NONE;
        // Do this last, because the calls above would stop the run again.
        if (AutoSearchManager.instance.Lives(out var search)) search.ContinueRunToPos();
    }

    public bool IsQingGongState() => GetCurrStateType() is RoleState.STATE_QINGGONG_BEGIN or RoleState.STATE_QINGGONG_END;
    /// <summary>
    /// Before there is a state manager, the state comes from stateBeforeInit.
    /// </summary>
    public RoleState GetCurrStateType() => stateManager?.GetCurrStateType() ?? stateBeforeInit;

    public bool BeginQingGong(int pointID) => BeginQingGong(pointID, 0, 0f);

    /// <summary>Leaps from a leap point to the next or the previous one. If no direction is given, leaps forwards, or back from the last point.</summary>
    public bool BeginQingGong(int pointID, int direction, float time)
    {
        if (TableManager.GetQingGongPointByID(pointID, 0) is not { } from) return false;
        if (from.PrePointID == -1) CallOnce(ref OnPlayerBeginQingGong);
        // A point ID of -1 means that there is no neighbour on that side.
        if (direction == 0) direction = from.NextPointID == -1 ? -1 : 1;
        if (TableManager.GetQingGongPointByID(direction < 1 ? from.PrePointID : from.NextPointID, 0) is not { } to) return false;
        if (to.NextPointID == -1) CallOnce(ref OnPlayerBeginLastQingGong);
        // A landing position only counts if its x is above 0; otherwise the leap ends at the point
        // itself.
        var destination = to.LandingX > 0f ? new Vector3(to.LandingX, to.LandingY, to.LandingZ) : new Vector3(to.SrcPosX, to.SrcPosY, to.SrcPosZ);
        var ownTime = time <= 0f;
        // A time given by the caller replaces the table's time and sets the height to 0. Gravity
        // and added speed come from the starting point in both cases.
        BeginQingGong(pointID, to.Id, direction, destination, ownTime ? from.Height : 0f, ownTime ? from.Time : time, from.Gravity,
            new Vector3(from.AddSpeedX, from.AddSpeedY, from.AddSpeedZ));
        return true;
    }

    public void BeginQingGong(int currID, int nextID, int direction, Vector3 destination, float height, float time, float gravity, Vector3 addSpeed)
    {
        // An existing control is reused, and may have been disabled, so it is enabled before the
        // leap begins.
        if (!Get<QingGongControl>().Lives(out var flight)) flight = Object.Add<QingGongControl>();
        flight.Enabled = true;
        flight.Begin(this, destination, height, time, gravity, addSpeed, currID, nextID, direction);
    }

    public void StopQingGong()
    {
        if (Get<QingGongControl>().Lives(out var flight)) flight.Stop();
    }

    static void CallOnce(ref Action? hook)
    {
        var call = hook;
        // Cleared before the call, so a listener can register again for a later leap without being
        // removed here.
        hook = null;
        Engine.Listeners.Notify(call, static told => told());
    }
}

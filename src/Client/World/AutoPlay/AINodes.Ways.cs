/*
 * Moves the character to a blackboard position, into reach of its target or to an object that it
 * gathers. The nodes cooperate through the blackboard: NOD_FindCollect stores the object that
 * NOD_MoveToCollect and NOD_CollectTarget read, and NOD_RandomMiningPosition stores a goal for
 * NOD_MoveToPosition. Walking nodes return GoesOn until they arrive or give up, and finish early
 * if their goal is missing. Timers belong to a character, not to a node, so they are kept in the
 * user context data or on the entity.
 */
using Engine;
using GCGame.Table;
using Quorvel;
using static AIToolkit.AIEntity;
using static GlobalDefine;

namespace AIToolkit;

/// <summary>Runs to a position from the blackboard.</summary>
public class NOD_MoveToPosition(string targetPositionParamName) : AINode
{
    const float Near = 0.1f, Patience = 1f;

    /// <summary>The data used to detect whether the character is stuck.</summary>
    sealed class Progress
    {
        public float stuckTime;
        public Vector3 prePosition;
    }

    protected override void onEnter(TBTWorkingData wData)
    {
        // Without this reset, time spent standing still in an earlier walk would count towards the
        // limit of this one.
        var progress = getUserContexData<Progress>(wData);
        (progress.stuckTime, progress.prePosition) = (0f, Vector3.Zero);
    }

    protected override int Execute(AIEntityWorkingData wData)
    {
        var goal = wData.entity.GetBBValue(targetPositionParamName, Vector3.Zero);
        // The zero vector stands for a position that was not set, so there is nowhere to go.
        if (goal == Vector3.Zero) return Done;
        // The goal is moved to passable ground before it is compared, because both the arrival
        // check and the path finder's target refer to the adjusted point.
        Navigation.FindNearestPassablePos(ref goal.x, ref goal.z);
        if (DistanceTo(wData, goal) <= Near)
        {
            wData.entityCha.StopRun();
            return Done;
        }
        // A new run starts only when the goal differs from the path finder's, so repeated calls do
        // not restart the path. The target is dropped at the same moment.
        if (wData.entityCha.PathFinderIns.TargetPosition != goal)
        {
            wData.entityCha.TryRunTo(goal);
            wData.entity.AITarget = null;
        }
        // Being stuck also counts as finished, so a blocked path cannot hold up the steps that
        // follow.
        return IsStuck(wData) ? Done : GoesOn;
    }

    bool IsStuck(AIEntityWorkingData wData)
    {
        var progress = getUserContexData<Progress>(wData);
        var here = wData.entityTF.Position;
        if (here != progress.prePosition) (progress.stuckTime, progress.prePosition) = (0f, here);
        else if (wData.entityCha.IsEnbleFlag(RoleFlagType.MOVE)) progress.stuckTime += wData.deltaTime;
        return progress.stuckTime > Patience;
    }
}

/// <summary>Moves within range of the target and turns towards it.</summary>
public class NOD_MoveToTarget : AINode
{
    const float ChaseEvery = 0.4f, LongestRound = 3f, RestBetween = 3f;

    /// <summary>Limits how long a character circles a target to get a clear view, because the target may keep turning.</summary>
    sealed class Round
    {
        /// <summary>
        /// The current round ends at the first time, and a new one may start from the second.
        /// </summary>
        public float until, next;
    }

    protected override int Execute(AIEntityWorkingData wData)
    {
        var cha = wData.entityCha;
        if (!wData.entity.AITarget.Lives(out var target)) return Done;
        var distance = DistanceTo(wData, target.Transform.Position);
        var isInReach = distance <= wData.entity.AttackDistance;
        // Out of reach, the character heads for the open place in any case. Within reach it does
        // so only while MayGoRound allows it, and otherwise attacks from where it stands.
        if (OpenView.PlaceBy(cha, target, wData.entity.AttackDistance) is { } place && (!isInReach || MayGoRound(wData)))
        {
            if (IsTimeToChase(wData)) cha.TryRunTo(place);
            return GoesOn;
        }
        // Touching bodies count as arrival, even if the attack distance is smaller than the two
        // radii together.
        if (distance <= target.GetRadius() + cha.GetRadius())
        {
            cha.StopRun();
        }
        else if (!isInReach)
        {
            if (IsTimeToChase(wData)) cha.TryRunToTarget(target.objID);
            return GoesOn;
        }
        // Online, the server turns the character when it uses a skill.
        var way = TMathUtils.GetDirection2D(target.Transform.Position, wData.entityTF.Position);
        if (GameManager.gameManager.ClientNetType != ClientNetConnectType.OnLine && way != Vector3.Zero) cha.SetChaRotation(Quaternion.Look(way), false, false);
        return Done;
    }

    /// <summary>
    /// Limits path requests to one per 0.4 of clock time. A positive answer also restarts the wait,
    /// so call it only when a run will follow.
    /// </summary>
    static bool IsTimeToChase(AIEntityWorkingData wData)
    {
        if (Clock.Now - wData.entity.lastFindPathTime <= ChaseEvery) return false;
        wData.entity.lastFindPathTime = Clock.Now;
        return true;
    }

    bool MayGoRound(AIEntityWorkingData wData)
    {
        var (round, isFree) = (getUserContexData<Round>(wData), wData.entityCha.IsEnbleFlag(RoleFlagType.MOVE));
        // The character cannot move, so it fights from where it is.
        if (!isFree && wData.entityCha.GetCurrStateType() == RoleState.STATE_IDLE) return false;
        // Only start the timer once the character can move again after its last skill.
        if (Clock.Now >= round.next && isFree) (round.until, round.next) = (Clock.Now + LongestRound, Clock.Now + LongestRound + RestBetween);
        // A round started at 10 allows circling until 13 and forbids it until 16. The second
        // condition covers a round that is due but has not started, because the character still
        // cannot move after its skill.
        return Clock.Now < round.until || Clock.Now >= round.next;
    }
}

/// <summary>Selects the nearest object that can be gathered, unless the previous one is still available.</summary>
public class NOD_FindCollect : AINode
{
    const float Range = 20f;

    /// <summary>
    /// Searches during evaluation, not execution, so the result can be stored before other nodes
    /// act on it. If nothing suitable is near, null replaces the old object, and the node still
    /// accepts.
    /// </summary>
    protected override bool Applies(AIEntityWorkingData wData)
    {
        if (CON_HasTargetCollect.IsWorthIt(wData.entity.GetBBValue<ClientCollectObj>(BBKEY_TARGETCOLLECT, null))) return true;
        var near = TargetScan.FindObj<ClientCollectObj>(wData.entityTF.Position, Range, ObjType.OBJTYPE_COLLECT);
        wData.entity.SetBBValue(BBKEY_TARGETCOLLECT, near.Find(CON_HasTargetCollect.IsWorthIt));
        return true;
    }
}

public class NOD_MoveToCollect : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        if (!wData.entity.GetBBValue<ClientCollectObj>(BBKEY_TARGETCOLLECT, null).Lives(out var thing)) return Done;
        if (DistanceTo(wData, thing.Transform.Position) > thing.GetRadius() + wData.entityCha.GetRadius())
        {
            wData.entityCha.TryRunTo(thing.Transform.Position);
            return GoesOn;
        }
        wData.entityCha.StopRun();
        return Done;
    }
}

public class NOD_CollectTarget : AINode
{
    /// <summary>
    /// Ends when the object is gone, can no longer be used or is out of touch. The check for
    /// casting comes before the request, so that a gathering in progress is not requested again.
    /// </summary>
    protected override int Execute(AIEntityWorkingData wData)
    {
        var cha = wData.entityCha;
        if (!wData.entity.GetBBValue<ClientCollectObj>(BBKEY_TARGETCOLLECT, null).Lives(out var thing) || !thing.CanInteract(false)) return Done;
        if (cha.castManager?.IsCasting() == true) return GoesOn;
        if (DistanceTo(wData, thing.Transform.Position) > thing.GetRadius() + cha.GetRadius()) return Done;
        cha.SendInteractToNpc(thing.objID);
        return GoesOn;
    }
}

public class NOD_RandomMiningPosition : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        var map = SceneMng.Instance;
        float x = Dice.Range(0f, (float)map.MapWidth), z = Dice.Range(0f, (float)map.MapDepth);
        // The point may lie on impassable ground, which NOD_MoveToPosition corrects when it reads
        // it.
        wData.entity.SetBBValue(BBKEY_RANDOMMININGPOSITION, new Vector3(x, PathFinder.GetHeight(x, z), z));
        return Done;
    }
}

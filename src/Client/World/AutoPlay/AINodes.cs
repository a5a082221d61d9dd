/*
 * Provides the base class of the nodes and the small ones that search, wait, set flags or stop.
 * AINode turns the library's callbacks into Applies, which runs during evaluation and may refuse,
 * and Execute, which runs afterwards and reports Done or GoesOn. Several nodes do their whole work
 * in Applies and keep the default Execute, so their effect happens even before anything is
 * executed. Results go to the entity or its blackboard.
 */
using Engine;
using Quorvel;
using static AIToolkit.AIEntity;

namespace AIToolkit;

public abstract class AINode : TBTActionLeaf
{
    protected const int Done = TBTRunningStatus.FINISHED, GoesOn = TBTRunningStatus.EXECUTING;

    /// <summary>
    /// Sealed, like onExecute, so that derived nodes use the typed methods and do not repeat the
    /// conversion of the working data.
    /// </summary>
    protected sealed override bool onEvaluate(TBTWorkingData wData) => Applies(wData.As<AIEntityWorkingData>());
    protected sealed override int onExecute(TBTWorkingData wData) => Execute(wData.As<AIEntityWorkingData>());

    protected virtual bool Applies(AIEntityWorkingData wData) => true;
    protected virtual int Execute(AIEntityWorkingData wData) => Done;

    /// <summary>
    /// Measures on the ground plane, so a difference in height does not count.
    /// </summary>
    protected static float DistanceTo(AIEntityWorkingData wData, Vector3 place) => TMathUtils.GetDistance2D(place, wData.entityTF.Position);
}

/// <summary>
/// Accepts and finishes at once through the defaults of AINode, which makes it a fallback as the
/// last child of a selector.
/// </summary>
public class NOD_DoNothing : AINode;

/// <summary>Selects the nearest enemy, unless the current target is still alive.</summary>
public class NOD_FindTarget : AINode
{
    protected override bool Applies(AIEntityWorkingData wData)
    {
        // The pattern matches both a missing and a dead target. The search result is stored even
        // if it is null, so a dead target does not remain.
        if (wData.entity.AITarget is not { isDie: false })
        {
            var found = wData.entity.FindTarget();
            wData.entity.AITarget = found;
            if (found == null) return false;
        }
        // Sent at each successful evaluation, also when the target was kept.
        wData.entityCha.SendTargetChaID(wData.entity.AITargetObjID);
        return true;
    }
}

public class NOD_IfIsNeedBackToInit : AINode
{
    protected override bool Applies(AIEntityWorkingData wData)
    {
        var start = wData.entity.GetBBValue(BBKEY_INITPOSITION, Vector3.Zero);
        // The flag is only raised here and never lowered. With a range of 15, a character at 16
        // must return, and it stays on its way at 14 until the walk back has finished and the tree
        // clears the flag.
        if (start != Vector3.Zero && !wData.entity.GetBBValue(BBKEY_NEEDRETURNTOINIT, false) && DistanceTo(wData, start) > wData.entityCha.GetAutoFightRange())
            wData.entity.SetBBValue(BBKEY_NEEDRETURNTOINIT, true);
        return true;
    }
}

public class NOD_SetBlackBoardParam(string paramName, object? param) : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        // Store booleans as bool instead of object, because they are read with that type.
        if (param is bool flag) wData.entity.SetBBValue(paramName, flag);
        else wData.entity.SetBBValue(paramName, param);
        return Done;
    }
}

/// <summary>Counts down a timer on the blackboard.</summary>
public class NOD_TickTime(string tickParamName) : AINode
{
    protected override bool Applies(AIEntityWorkingData wData)
    {
        // A timer that was never set reads as -1 and is refused like one that has run out.
        var left = wData.entity.GetBBValue(tickParamName, -1f);
        if (left <= 0f) return false;
        // Stops at exactly 0, because the monster tree compares the value with 0: 0.3 left minus
        // an interval of 0.5 stores 0, not -0.2.
        wData.entity.SetBBValue(tickParamName, MathF.Max(0f, left - wData.entity.updateInterval));
        return true;
    }
}

/// <summary>Waits for a fixed time, separately for each character.</summary>
public class NOD_WaitTime(float fTotalTime) : AINode
{
    sealed class Wait
    {
        public float leftTime;
    }

    protected override void onEnter(TBTWorkingData wData) => getUserContexData<Wait>(wData).leftTime = fTotalTime;

    protected override int Execute(AIEntityWorkingData wData) =>
        (getUserContexData<Wait>(wData).leftTime -= wData.entity.updateInterval) <= 0f ? Done : GoesOn;
}

public class NOD_StopMove : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        wData.entityCha.StopRun();
        return Done;
    }
}

public class NOD_MountOn : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        // Does not check whether mounting worked. In the follow tree, a wait comes after this
        // step.
        if (!wData.entityCha.IsOnMount()) GameManager.gameManager.MountDataMgr.MountUpDown(false);
        return Done;
    }
}

public class NOD_Follow_FindCaptianPosition : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        // Without follow data the earlier position remains, and the node finishes all the same.
        if (wData.entity.GetBBValue<GroupFollowData>(BBKEY_GROUPFOLLOWDATA, null) is { } follow) wData.entity.SetBBValue(BBKEY_CAPTAINPOSITION, follow.CaptainPosition);
        return Done;
    }
}

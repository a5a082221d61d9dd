/*
 * Supplies the yes-or-no tests that decide which branches of a character's behaviour tree may run.
 * The tree calls IsTrue, which casts the working data and passes it to Holds, and the answer comes
 * mostly from the entity's blackboard and AITarget. Conditions for following a leader first fetch
 * the GroupFollowData and take a separate path if there is none. CON_Follow_HasTarget and
 * CON_Follow_CanChooseTarget also write AITarget, so evaluating them changes what CON_HasTarget
 * and other readers see afterwards.
 */
using Engine;
using Quorvel;
using static AIToolkit.AIEntity;
using static GlobalDefine;

namespace AIToolkit;

public abstract class AICondition : TBTPreconditionLeaf
{
    public sealed override bool IsTrue(TBTWorkingData wData) => Holds(wData.As<AIEntityWorkingData>());
    protected abstract bool Holds(AIEntityWorkingData wData);
}

public class CON_HasTarget : AICondition
{
    /// <summary>
    /// AITarget looks the object up by its ID on each read and is null if the object is gone or
    /// filtered out, so the pattern covers a missing target too.
    /// </summary>
    protected override bool Holds(AIEntityWorkingData wData) => wData.entity.AITarget is { isDie: false };
}

public class CON_HasTargetPosition : AICondition
{
    /// <summary>
    /// Zero doubles as "no destination": it is the default here, and SetTargetPosition stores it to
    /// clear the destination.
    /// </summary>
    protected override bool Holds(AIEntityWorkingData wData) => wData.entity.GetBBValue(BBKEY_TARGETPOSITION, Vector3.Zero) != Vector3.Zero;
}

public class CON_IsNeedReturnToInit : AICondition
{
    protected override bool Holds(AIEntityWorkingData wData) => wData.entity.GetBBValue(BBKEY_NEEDRETURNTOINIT, false);
}

public class CON_HasTargetCollect : AICondition
{
    protected override bool Holds(AIEntityWorkingData wData) => IsWorthIt(wData.entity.GetBBValue<ClientCollectObj>(BBKEY_TARGETCOLLECT, null));

    internal static bool IsWorthIt(ClientCollectObj? thing) => thing != null && thing.CanInteract(false) && !thing.IsCollectLimit();
}

public class CON_IsParamEquel<T>(string paramName, T equalVaule, T defaultValue) : AICondition where T : IComparable<T>
{
    /// <summary>
    /// An unset parameter compares as defaultValue, so with equalVaule 0 and defaultValue 0 the
    /// condition holds before anything is stored. A null value never matches.
    /// </summary>
    protected override bool Holds(AIEntityWorkingData wData) => wData.entity.GetBBValue(paramName, defaultValue) is { } value && value.CompareTo(equalVaule) == 0;
}

/// <summary>Whether the character is on foot and has been running for a while.</summary>
public class CON_IsNeedMount : AICondition
{
    const float LongEnough = 2f;

    /// <summary>
    /// A BeginMoveTime of 0 or less fails the test. If it is 10, the condition is still false at 12
    /// and becomes true just after.
    /// </summary>
    protected override bool Holds(AIEntityWorkingData wData) =>
        wData.entityCha.mountManager is { mountID: 0 } && wData.entityCha.BeginMoveTime > 0f && Clock.Now - wData.entityCha.BeginMoveTime > LongEnough;
}

/// <summary>A condition for a character that follows its team leader.</summary>
public abstract class FollowCondition : AICondition
{
    /// <summary>
    /// Sealed so that subclasses implement the overload with follow data, which is never null
    /// there. AIEntity.Reset removes that data, after which WithoutCaptain answers.
    /// </summary>
    protected sealed override bool Holds(AIEntityWorkingData wData) =>
        wData.entity.GetBBValue<GroupFollowData>(BBKEY_GROUPFOLLOWDATA, null) is { } follow ? Holds(wData, follow) : WithoutCaptain(wData);

    protected virtual bool WithoutCaptain(AIEntityWorkingData wData) => false;
    protected abstract bool Holds(AIEntityWorkingData wData, GroupFollowData follow);

    protected static float ToCaptain(AIEntityWorkingData wData, GroupFollowData follow) => TMathUtils.GetDistance2D(follow.CaptainPosition, wData.entityTF.Position);
}

public class CON_Follow_IsSameScenWithCaptain : FollowCondition
{
    protected override bool Holds(AIEntityWorkingData wData, GroupFollowData follow) =>
        follow.iScnUniqueID == ClientCha.CurLineUniqueID && ClientCI.GetClientCI() is { } player && player.iCurScnID == follow.iScnTableID;
}

public class CON_Follow_IsNeedBackToCaptain : FollowCondition
{
    protected override bool Holds(AIEntityWorkingData wData, GroupFollowData follow) => ToCaptain(wData, follow) > follow.MaxMemberDis;
}

public class CON_Follow_IsNotArriveAtCaptain : FollowCondition
{
    /// <summary>
    /// Uses a different limit from CON_Follow_IsNeedBackToCaptain. With MaxMemberDis 10 and
    /// MinMemberDis 3, a member 5 away need not go back but has not arrived either.
    /// </summary>
    protected override bool Holds(AIEntityWorkingData wData, GroupFollowData follow) => ToCaptain(wData, follow) > follow.MinMemberDis;
}

public class CON_Follow_IsTooCloseToCaptain : FollowCondition
{
    protected override bool Holds(AIEntityWorkingData wData, GroupFollowData follow) => ToCaptain(wData, follow) < follow.MinNeedStopDis;
}

/// <summary>Whether the team leader is fighting. If so, the character gets the same target.</summary>
public class CON_Follow_HasTarget : FollowCondition
{
    protected override bool WithoutCaptain(AIEntityWorkingData wData)
    {
        // Without follow data there is no leader to copy, so an earlier target must not linger.
        wData.entity.AITarget = null;
        return false;
    }

    protected override bool Holds(AIEntityWorkingData wData, GroupFollowData follow)
    {
        // The distance is measured from the target to the leader, not to this character, and
        // exactly MaxMemberDis still counts.
        var fights = ObjManager.Instance.GetObj((int)follow.iTargetID).Lives(out var target) && !target.isDie && ClientCha.IsEnemy(wData.entityCha, target)
            && TMathUtils.GetDistance2D(target.Transform.Position, follow.CaptainPosition) <= follow.MaxMemberDis;
        // Assigned on failure too, which drops any target the character had before.
        wData.entity.AITarget = fights ? target : null;
        return fights;
    }
}

/// <summary>Whether there is an enemy to fight. Depending on the settings, this is the leader's target or any enemy near the leader.</summary>
public class CON_Follow_CanChooseTarget : CON_Follow_HasTarget
{
    protected override bool Holds(AIEntityWorkingData wData, GroupFollowData follow)
    {
        if (!follow.bAutoFollowFight) return base.Holds(wData, follow);
        // A living target is kept without checking its distance to the leader again.
        if (wData.entity.AITarget is { isDie: false }) return true;
        if (!ObjManager.Instance.GetObj((int)follow.iCapTainObjID).Lives(out var captain)) return false;
        var range = MathF.Abs(follow.fAutoFollowFightDis);
        // The second scan, which starts from the leader, runs only if the first yields no
        // acceptable enemy. With MaxMemberDis 10 and fAutoFollowFightDis 5, the ranges are 5 and
        // 15, and TakeNear accepts only enemies less than 10 from the leader.
        return TakeNear(TargetScan.FindNearestEnemy(wData.entityCha, range))
            || TakeNear(TargetScan.FindEnemy(captain, new Vector2(follow.MaxMemberDis + follow.fAutoFollowFightDis, 0f), null, TargetScanType.SCANTYPE_CIRCLE, false));

        bool TakeNear(ClientCha? enemy)
        {
            if (enemy == null || TMathUtils.GetDistance2D(enemy.Transform.Position, captain.Transform.Position) >= follow.MaxMemberDis) return false;
            wData.entity.AITarget = enemy;
            return true;
        }
    }
}

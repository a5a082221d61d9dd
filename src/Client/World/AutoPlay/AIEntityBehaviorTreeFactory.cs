/*
 * Builds the trees that decide what an automatically played character does: fight, gather, act as
 * a monster or follow the captain. The getters cache each tree in a static field, so characters
 * that ask for the same behaviour share its nodes. Whatever differs between characters must
 * therefore live in the working data or on the blackboard, not in a node. The private helpers
 * combine nodes, and the nodes pass results to each other through blackboard keys.
 */
using Quorvel;
using static AIToolkit.AIEntity;
using static Quorvel.TBTActionParallel.ECHILDREN_RELATIONSHIP;

namespace AIToolkit;

/// <summary>Creates the behaviour trees on first use. The children of <see cref="First"/> are listed in order of priority.</summary>
public static class AIEntityBehaviorTreeFactory
{
    static TBTAction? _bevTreeActionPlayerNew, _bevTreeActionMining, _bevTreeActionMonster, _bevTreeActionFollow, _bevTreeActionFollowFight;

    /// <summary>
    /// A given target position comes first. Otherwise the return flag decides: once it is raised,
    /// the character walks back, and only the step after that walk clears the flag. Without the
    /// flag it fights, or goes to its initial position if it cannot.
    /// </summary>
    public static TBTAction GetActionBehaviorPlayerAutoFight() => _bevTreeActionPlayerNew ??= First(
        Steps(Together(new NOD_FindTarget(), First(Fight(), new NOD_MoveToPosition(BBKEY_TARGETPOSITION)))).SetPrecondition(new CON_HasTargetPosition()),
        Together(
            Always(new NOD_IfIsNeedBackToInit()),
            First(
                Steps(new NOD_MoveToPosition(BBKEY_INITPOSITION), new NOD_SetBlackBoardParam(BBKEY_NEEDRETURNTOINIT, false)).SetPrecondition(new CON_IsNeedReturnToInit()),
                Together(Always(new NOD_FindTarget()), First(Fight(), new NOD_MoveToPosition(BBKEY_INITPOSITION))))));

    /// <summary>
    /// While no random position is stored, NOD_MoveToPosition finishes at once on the zero vector
    /// and the second step draws one. After that, each walk is followed by a new draw.
    /// </summary>
    public static TBTAction GetActionBehaviorMining() => _bevTreeActionMining ??= Together(
        new NOD_FindCollect(),
        First(
            Steps(new NOD_MoveToCollect(), new NOD_CollectTarget()).SetPrecondition(new CON_HasTargetCollect()),
            Steps(new NOD_MoveToPosition(BBKEY_RANDOMMININGPOSITION), new NOD_RandomMiningPosition())));

    /// <summary>
    /// NOD_SetAttackInterval starts the pause after an attack, and NOD_TickTime brings it back to
    /// 0, the value given to the precondition of the attack.
    /// </summary>
    public static TBTAction GetActionBehaviorMonster() => _bevTreeActionMonster ??= Together(
        Always(new NOD_TickTime(BBKEY_ATTACKINTERVAL)),
        Together(
            Always(new NOD_FindTarget()),
            First(
                Steps(new NOD_ChooseSkill(), new NOD_MoveToTarget(), First(
                    Steps(new NOD_Attack(), new NOD_SetAttackInterval()).SetPrecondition(new CON_IsParamEquel<float>(BBKEY_ATTACKINTERVAL, 0f, 0f)),
                    new NOD_DoNothing())).SetPrecondition(new CON_HasTarget()),
                new NOD_DoNothing())));

    public static TBTAction GetActionBehaviorFollow() => _bevTreeActionFollow ??= Follow(new CON_Follow_HasTarget());
    public static TBTAction GetActionBehaviorFollowFight() => _bevTreeActionFollowFight ??= Follow(new CON_Follow_CanChooseTarget());

    static TBTAction Follow(TBTPrecondition hasTarget) => Together(
        ToCaptain().SetPrecondition(new CON_Follow_IsNeedBackToCaptain()),
        First(
            Steps(new NOD_ChooseSkill(), new NOD_MoveToTarget(), new NOD_Attack()).SetPrecondition(hasTarget),
            ToCaptain().SetPrecondition(new CON_Follow_IsNotArriveAtCaptain()),
            new NOD_StopMove().SetPrecondition(new CON_Follow_IsTooCloseToCaptain())),
        Steps(new NOD_MountOn().SetPrecondition(new CON_IsNeedMount()), new NOD_WaitTime(2f))).SetPrecondition(new CON_Follow_IsSameScenWithCaptain());

    static TBTAction Fight() => Steps(new NOD_ChooseSkill(), new NOD_MoveToTarget(), new NOD_Attack()).SetPrecondition(new CON_HasTarget());
    /// <summary>
    /// Creates a new node at each call, because Follow gives its two uses different preconditions.
    /// </summary>
    static TBTAction ToCaptain() => With(new TBTActionParallel(), new NOD_Follow_FindCaptianPosition(), new NOD_MoveToPosition(BBKEY_CAPTAINPOSITION));
    static TBTAction First(params TBTAction[] children) => With(new TBTActionPrioritizedSelector(), children);
    static TBTAction Steps(params TBTAction[] children) => With(new TBTActionSequence(), children);
    static TBTAction Always(TBTAction child) => With(new TBTActionLoop(), child);
    /// <summary>
    /// OR for the evaluation means that a child that refuses, such as NOD_FindTarget without an
    /// enemy, does not make the whole node refuse.
    /// </summary>
    static TBTAction Together(params TBTAction[] children) => With(new TBTActionParallel().SetEvaluationRelationship(OR).SetRunningStatusRelationship(OR), children);

    /// <summary>
    /// Keeps the order of the arguments, which is the priority in First and the order of execution
    /// in Steps.
    /// </summary>
    static TBTAction With(TBTAction node, params TBTAction[] children)
    {
        foreach (var child in children) node.AddChild(child);
        return node;
    }
}

/*
 * Covers an attack from the choice of a skill to the pause after it. NOD_ChooseSkill puts a skill
 * on the blackboard, NOD_Attack sends it and its later steps, and NOD_SetAttackInterval stores the
 * wait that NOD_TickTime counts down. NOD_Attack needs both a stored skill and a living target,
 * and it clears the skill when it finishes, so that the next round chooses again.
 */
using Engine;
using Quorvel;
using static AIToolkit.AIEntity;
using static GlobalDefine;

namespace AIToolkit;

/// <summary>Selects a skill, unless the previously selected one can still be used.</summary>
public class NOD_ChooseSkill : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        if (wData.entity.GetBBValue<ModelMethodGroup>(BBKEY_CURRRANDMETHODGROUP, null) is not { } skill || !wData.entityCha.CanUseSkill(skill.methodGroupID, false))
            wData.entity.SetBBValue(BBKEY_CURRRANDMETHODGROUP, wData.entityCha.AIChooseSkill());
        return Done;
    }
}

public class NOD_SetAttackInterval : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        wData.entity.SetBBValue(BBKEY_ATTACKINTERVAL, wData.entityCha.GetAttackInterval());
        return Done;
    }
}

/// <summary>Uses the selected skill, including all of its steps.</summary>
public class NOD_Attack : AINode
{
    protected override int Execute(AIEntityWorkingData wData)
    {
        var (entity, cha) = (wData.entity, wData.entityCha);
        if (!entity.AITarget.Lives(out var target) || target.stateManager is null
            || target.GetCurrStateType() is RoleState.STATE_GROUND_STANDUP or RoleState.STATE_HITDOWN) return Done;
        if (entity.GetBBValue<ModelMethodGroup>(BBKEY_CURRRANDMETHODGROUP, null) is not { } skill) return Done;
        if (cha.currMethod is { } step)
        {
            if (step.ownerGroup?.methodGroupModel is not { } running) return Done;
            // The running step cannot be interrupted, so nothing is sent. If it is the last main
            // step, the skill is cleared, and the next call finishes at the check for a missing
            // skill.
            if (!step.canManualBreak)
            {
                if (step.IsLastMethodMain()) Choose(entity, null);
                return GoesOn;
            }
            // Earlier steps of a skill that plays by itself only need waiting. For other skills
            // the same group is sent again to continue it, and a refusal ends the node.
            if (!step.IsLastMethodMain()) return running.autoPlaySkill || Use(running) ? GoesOn : Done;
            if (!running.autoPlaySkill)
            {
                if (cha.AIChooseSkill() is not { } next)
                {
                    Choose(entity, null);
                    return Done;
                }
                Choose(entity, skill = next);
            }
        }
        if (DistanceTo(wData, target.Transform.Position) > entity.AttackDistance) return Done;
        // A skill with three main steps that does not play by itself keeps the node running, so
        // later calls can send the rest. A skill with one step is finished once it is sent.
        return Use(skill) && !skill.autoPlaySkill && skill.methodMainIDs.Length > 1 ? GoesOn : Done;

        bool Use(ModelMethodGroup group)
        {
            // On the same spot there is no direction to the target, so the character's own forward
            // direction is used.
            var way = target.Transform.Position - wData.entityTF.Position;
            return cha.SendSkill(group.methodGroupID, way == Vector3.Zero ? wData.entityTF.Forward : way, target.objID, -1);
        }
    }

    protected override void onExit(TBTWorkingData wData, int runningStatus)
    {
        if (runningStatus == Done) Choose(wData.As<AIEntityWorkingData>().entity, null);
    }

    static void Choose(AIEntity entity, ModelMethodGroup? skill) => entity.SetBBValue(BBKEY_CURRRANDMETHODGROUP, skill);
}

using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

// Checks whether the character can use a skill, requests it from the server, and starts it.
public partial class ClientCha
{
    const float PrepareSeconds = 0.5f;

    /// <summary>The skill groups of the character's model, or null until <see cref="GetMethodGroupIDByIndex"/> is first called.</summary>
    public int[]? methodGroupIDs;

    static MethodManager Models => GameManager.gameManager.MethodManager;
    int[]? OwnGroups => TableManager.GetRoleMethodGroupByID(objModelID, 0)?.MethodGroupIDList;

    public bool IsMyMethodGroup(int methodGroupID) => OwnGroups?.Contains(methodGroupID) == true;

    /// <summary>Preloads the skill effects of the main player and of monsters. Other players have too many different skills.</summary>
    void PrepareSkillEffects()
    {
        if (bMainPlayer) ClientCI.GetClientCI()?.SkillManager.PrepareEffects();
        else if (clientChaType == ClientChaType.ClientCha_NPC && !IsNeutralNPC())
            foreach (var id in OwnGroups ?? []) Models.GetModelMethodGroupByID(id)?.PrepareEffects();
    }

    /// <summary>Returns the skill group at an index, or -1 if it is out of range.</summary>
    public virtual int GetMethodGroupIDByIndex(int index)
    {
        if (OwnGroups is not { } groups) return -1;
        methodGroupIDs = groups;
        return (uint)index < (uint)groups.Length ? groups[index] : -1;
    }

    public virtual bool IsUseSkillManaPointOk(int methodGroupID) =>
        Models.GetModelMethodGroupByID(methodGroupID) is { } group && KnowsSkill(group, out var level) && manaPoint >= group.GetMethodGroupManaCost(level);

    /// <summary>Whether the character has the skill. Only checked for the main player, and only when there is a server.</summary>
    bool KnowsSkill(ModelMethodGroup group, out int level)
    {
        level = 0;
        if (clientCI is not { } data || GameManager.gameManager.ClientNetType == ClientNetConnectType.Client_Local) return true;
        level = data.SkillManager.GetSkillLevel(group.playerSkillID);
        return level > 0;
    }

    public virtual bool CanUseSkill(int methodGroupID, bool ignoreSkillInterrupt)
    {
        if (Models.GetModelMethodGroupByID(methodGroupID) is not { } group || !IsMyMethodGroup(methodGroupID)) return false;
        if (!ignoreSkillInterrupt && !CanInterruptFor(group) || isDie) return false;
        if (!KnowsSkill(group, out var level) || manaPoint < group.GetMethodGroupManaCost(level) || ragePoint < group.ragePointCost) return false;
        if (clientCI is { } data && data.SkillManager.GetCoolDown(group.coolDownIndex) > 0f) return false;
        return stateManager is { } states && (group.forceUseSkill || states.CanChangeState(RoleState.STATE_SKILL) && IsEnbleFlag(RoleFlagType.USESKILL));
    }

    /// <summary>Whether the current step allows another skill to start. Some skills can interrupt steps that normally cannot be interrupted.</summary>
    bool CanInterruptFor(ModelMethodGroup next)
    {
        if (currMethod is not { canManualBreak: false } step) return true;
        return (next.forceUseSkill || next.breakOtherSkill) && step.ownerGroup?.methodGroupModel is not { canNotBreakByOtherSkill: true }
            && step.ownerGroup?.methodGroupModel?.methodGroupID != next.methodGroupID;
    }

    /// <summary>Uses a skill. Online, this sends a request, and the skill starts when the server replies.</summary>
    public virtual bool SendSkill(int methodGroupID, Vector3 direction, int targetId, int methodIndex)
    {
        if (!CanUseSkill(methodGroupID, false) || IsExcludedFromCombat) return false;
        direction.y = 0f;
        var yaw = direction == Vector3.Zero ? chaRotation.Euler.y : Quaternion.Look(direction).Euler.y;
        if (!IsOnline) return UseSkill(methodGroupID, Quaternion.FromEuler(0f, yaw, 0f), GetEnemyTargetChaID(), methodIndex);

        stateManager?.ChangeState(RoleState.STATE_PREPARE_SKILL, PrepareSeconds, false);
        SendChaMove(transCached.Position, chaRotation, PathFinder.MoveStatus.JoyStickMove, Vector3.Zero, 0);
        var request = CG_Use_Skill.Take();
        request.NSkillIndex = (uint)methodGroupID;
        request.NSkillDirection = Heading.ToMessage(Maths.Repeat(yaw, 360f));
        request.WSkillTargetID = (uint)(targetId != 0 ? targetId : GetEnemyTargetChaID());
        request.SendPacket();
        return true;
    }

    /// <summary>Starts a skill or continues the current one.</summary>
    /// <param name="rotation">The direction that the character turns to immediately.</param>
    /// <param name="methodTargetID">The target's object ID, or 0 for none.</param>
    /// <param name="methodIndex">The index of the step. Below 0 means the next step of the current skill, or the first one of a new skill.</param>
    public bool UseSkill(int methodGroupID, Quaternion rotation, int methodTargetID, int methodIndex)
    {
        if (!GetIsModelShow() || stateManager is not { } states) return false;
        castManager?.OnEvent(EventType.EVENT_TYPE_USESKILL);
        if (bMainPlayer) Scripts.Call("MissionManager.StopAllCoroutine");
        else mPathFinder?.StopAdjusting();
        StopRun();
        if (Models.GetModelMethodGroupByID(methodGroupID) is not { } group) return false;
        if (clientCI is { } data)
            data.SkillManager.SetCoolDown(group.coolDownIndex, group.GetMethodGroupCoolDown(Math.Max(data.SkillManager.GetSkillLevel(group.playerSkillID), (short)1)));

        if (!states.ChangeState(RoleState.STATE_IDLE, 0f, true)) return false;
        SetChaRotation(rotation, true, true);
        ResetShadowRotation();
        if (!states.ChangeState(RoleState.STATE_SKILL, 0f, false)) return false;
        if (BeginSteps(methodGroupID, methodTargetID, methodIndex)) return true;
        // If no skill is running, nothing else would end the skill state.
        if (currMethod == null && states.GetCurrStateType() == RoleState.STATE_SKILL) states.ChangeState(RoleState.STATE_IDLE, 0f, true);
        return false;
    }

    bool BeginSteps(int groupID, int targetID, int index)
    {
        var running = currMethod?.ownerGroup;
        var goesOn = running?.methodGroupModel?.methodGroupID == groupID;
        var cast = goesOn ? running! : SceneMng.Instance.methodGroupPool.New();
        if (!cast.InitMethodMainGroup(groupID, this, targetID, Models))
        {
            cast.Vanish();
            if (!goesOn) cast.Store();
            return false;
        }
        currMethod?.BreakMethod(true, !goesOn, false);
        // Ending the current step can end the whole skill, which then has to start from the beginning.
        if (goesOn && cast.IsVanish()) return currMethod == null && BeginSteps(groupID, targetID, index);
        var begun = index >= 0 || !goesOn ? cast.UseSkill(this, Math.Max(index, 0), false)
            : cast.methodGroupModel is not { autoPlaySkill: true } && cast.StartNextMethod() || cast.UseSkill(this, 0, false);
        if (begun && !IsOnline) cast.ChangeCostAtb_Client(this);
        if (!begun && !goesOn) cast.Store();
        return begun;
    }

    /// <summary>Sets the destination of an AI-controlled character.</summary>
    public void SetTargetPosition(int nXpos, int nZpos)
    {
        if (aiEntity != null) aiEntity.SetTargetPosition(new Vector3(nXpos, 0f, nZpos));
    }

    public bool BreakCurMethod()
    {
        if (currMethod is not { } step) return false;
        step.BreakMethod(true, true, true);
        return true;
    }
}

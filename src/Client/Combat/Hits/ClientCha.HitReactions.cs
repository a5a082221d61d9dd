using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;
using static RuleVectors;

// How characters react to hits: blocking, losing balance, flinching, falling and being pushed.
public partial class ClientCha
{
    public bool IsDef() => isDef;
    public bool IsBoss() => bIsBoss;

    /// <summary>Whether the character is off balance. Heavy hits launch characters in this state.</summary>
    public bool IsPZ() => buffManager is { } buffs && (buffs.HasBuff((int)BuffType.BUFFTYPE_PZ) || buffs.HasBuff((int)BuffType.BUFFTYPE_FORCEFLOAT_PZ));

    /// <summary>Starts or stops blocking.</summary>
    public void SetDef(bool def, bool breaked)
    {
        if (isDef == def) return;
        castManager?.OnEvent(EventType.EVENT_TYPE_DEFINE);
        var effects = GameManager.gameManager.EffectManager;
        if (def)
        {
            if (!IsOnline) buffManager?.AddBuff(BuffFactory.CreateBuff((int)BuffType.BUFFTYPE_DEF_SPEEDDOWN, this));
            if (effects != null)
                effects.PlayEffect(DEF_LOOP_EFFECTID, Object, Vector3.Zero, Quaternion.Identity, -1f, out defLoopEffectGlobalID, Object.Layer, bMainPlayer);
        }
        else
        {
            if (!IsOnline) buffManager?.RemoveBuff(BuffType.BUFFTYPE_DEF_SPEEDDOWN, false);
            chaDefBreaked = breaked;
            if (effects != null) effects.StopEffect(defLoopEffectGlobalID);
        }
        isDef = def;
    }

    /// <summary>
    /// Whether the character is blocking and faces the attacker. If it is blocking but faces away, the hit is recorded as having broken the block.
    /// </summary>
    public bool CanDefAttackCha(Vector3 attackPosition)
    {
        if (!isDef) return false;
        if (Vector3.Angle(attackPosition - transCached.Position, chaRotation * Vector3.Forward) <= CAN_DEF_ANGLE_HALF) return true;
        attackBreakDef = true;
        return false;
    }

    /// <returns>Whether the hit was blocked.</returns>
    public bool HandleBeAttackDef(MethodBase method)
    {
        if (!IsEnbleFlag(RoleFlagType.INVINCIBLE_DEFEND)) return false;
        return attackDef = method.GetModelMethodMainCopyFirst() is not { breakDef: true };
    }

    /// <returns>Whether the hit was blocked.</returns>
    public bool HandleBeAttackDef_Client(MethodBase method)
    {
        if (attackDef = IsOutOfReachFor(method.sourceCha)) return true;
        if (!IsEnbleFlag(RoleFlagType.INVINCIBLE_DEFEND)) return false;
        if (method.GetModelMethodMainCopyFirst() is not { breakDef: true }) return attackDef = true;
        stateManager?.ChangeState(RoleState.STATE_TRUE_BEHIT, BREAK_DEF_BEHIT_TIME, false);
        attackBreakDef = true;
        BreakCurMethod();
        return false;
    }

    /// <summary>Whether the attacker is so far away that a buff protects the character.</summary>
    bool IsOutOfReachFor(ClientCha? source)
    {
        if (source == null || buffManager is not { } buffs) return false;
        foreach (var value in buffs.GetAllRecordLogicHandler())
        {
            if (value.ValueType != (int)BuffRecordLogicHandlerEnum.BuffRecordHandler_DefenseFarDamage) continue;
            var gap = GlobalFunction.GetDistance2D(shadow.pos, source.shadow.pos) - chaCollisionRaduis - source.chaCollisionRaduis;
            if (MathF.Max(gap, 0f) >= value.Value) return true;
        }
        return false;
    }

    /// <summary>Adds to the balance damage. When it reaches the maximum, the character loses its balance.</summary>
    public void ChangePZPoint_Client(float change)
    {
        if (!IsEnbleFlag(RoleFlagType.CHANGE_PZ_POINT)) return;
        pzPoint = Changed(pzPoint, change, maxPZPoint);
        if (pzPoint >= maxPZPoint)
        {
            buffManager?.AddBuff(BuffFactory.CreateBuff((int)BuffType.BUFFTYPE_PZ, this, INIT_PZBUFF_TIME));
            pzPoint = 0f;
        }
        ShowPZPoint();
    }

    public void ShowPZPoint()
    {
        if (!bMainPlayer && TargetFrame is { } frame && frame.IsSameTarget(this)) frame.ChangePZ((int)pzPoint, (int)maxPZPoint);
    }

    public void HandleBeAttackPZ_Client(MethodBase method)
    {
        if (method.GetModelMethodMainCopyFirst() is not { } blow) return;
        ChangePZPoint_Client(attackDef ? blow.hitPZ * 2f : blow.hitPZ);
        if (!attackDef) CountHitOffBalance(blow);
    }

    /// <summary>Keeps a character that is off balance in that state for the duration of the hit.</summary>
    public void HandleBeAttackPZ(MethodBase method)
    {
        if (attackDef || method.GetModelMethodMainCopyFirst() is not { } blow) return;
        if (IsPZ() && method.sourceCha.Lives(out var source))
            buffManager?.AddBuff(BuffFactory.CreateBuff((int)BuffType.BUFFTYPE_PZ, source, blow.hitFrame / ANIM_FPS));
        CountHitOffBalance(blow);
    }

    void CountHitOffBalance(ModelMethodMain blow) => bePZComboHitNum = IsPZ() ? bePZComboHitNum + Math.Max(blow.hitComboNum, 1) : 0;

    public void HandleBeAttackHitType(ModelMethodMain blow) =>
        stateManager?.ChangeState(attackDef ? RoleState.STATE_DEF_BEHIT : RoleState.STATE_BEHIT, blow.hitFrame / ANIM_FPS, false);

    public void HandleBeAttackHitType_Client(MethodBase method)
    {
        if (method.GetModelMethodMainCopyFirst() is not { } blow || stateManager is not { } states) return;
        var time = blow.hitFrame / ANIM_FPS;
        if (attackDef)
        {
            states.ChangeState(RoleState.STATE_DEF_BEHIT, time, false);
            return;
        }
        var stance = new Stance(bPlayer || bIsBoss, IsPZ(), states.GetCurrStateType() == RoleState.STATE_FLOAT, IsEnbleFlag(RoleFlagType.FLOAT),
            IsEnbleFlag(RoleFlagType.HITDOWN));
        if (stance.IsLaunchedBy((int)blow.hitType))
            buffManager?.AddBuff(BuffFactory.CreateBuff((int)BuffType.BUFFTYPE_FORCEFLOAT_PZ, this, INIT_FORCEFLOAT_PZBUFF_TIME));
        var reaction = stance.To((int)blow.hitType);
        // Turn towards the attacker so that the character falls on its back.
        if (reaction is Reaction.Falls or Reaction.Flies && !stance.IsFlying) FaceAgainst(method);
        switch (reaction)
        {
            case Reaction.Flies: states.ChangeState(RoleState.STATE_FLOAT, time, false); break;
            case Reaction.Falls: states.ChangeState(RoleState.STATE_HITDOWN, HITDOWN_GROUND_TIME, false); break;
            case Reaction.Reels: states.ChangeState(RoleState.STATE_TRUE_BEHIT, time, false); break;
            case Reaction.Flinches: states.ChangeState(RoleState.STATE_BEHIT, time, false); break;
        }
    }

    void FaceAgainst(MethodBase method)
    {
        var way = GetHitMoveSpeed(method, Vector3.Forward);
        if (way != Vector3.Zero) chaRotation = YawOf(Quaternion.Look(-way));
    }

    public Vector3 GetHitMoveSpeed(MethodBase? method, Vector3 moveSpeed)
    {
        var time = 0f;
        return GetHitMoveSpeed(method, moveSpeed, ref time);
    }

    /// <summary>Converts the speed of a push from the table to a velocity in the world. The skill step defines the reference direction.</summary>
    /// <param name="moveSpeed">The speed from the table. x is to the right, y is up, and z is forwards.</param>
    /// <param name="moveTime">The duration in seconds. Shortened if a pull would bring the two characters together sooner.</param>
    public Vector3 GetHitMoveSpeed(MethodBase? method, Vector3 moveSpeed, ref float moveTime)
    {
        if (method?.GetModelMethodMainCopyFirst() is not { } blow || !method.sourceCha.Lives(out var source) || moveSpeed == Vector3.Zero) return Vector3.Zero;
        Solid striker = new(StandOf(method.GetTriggerPosition(), method.GetTriggerQuat()), method.GetTriggerRadius()),
            caster = new(StandOf(source.shadow.pos, source.chaRotation), source.GetRadius()), victim = new(StandOf(transCached.Position, chaRotation), GetRadius());
        return Back(Push.Turned((int)blow.hitMove.moevDirection, Exactly(moveSpeed), striker, caster, victim, ref moveTime));
    }

    public void HandleBeAttackMove_Client(MethodBase method)
    {
        if (method.GetModelMethodMainCopyFirst()?.hitMove is not { totalFrame: > 0f } push || !IsEnbleFlag(RoleFlagType.ATTACK_FORCE_MOVE)) return;
        if (bPlayer && !push.affectPlayer && (IsEnbleFlag(RoleFlagType.MOVE) || GetCurrStateType() == RoleState.STATE_SKILL)) return;
        var time = push.totalFrame / ANIM_FPS;
        var way = GetHitMoveSpeed(method, new Vector3(push.moveSpeed.x, 0f, push.moveSpeed.y), ref time);
        SetForceMove(new Vector2(way.x, way.z), time, false, ForceMoveLevel.FORCEMOVELEVEL_BEATTACK, true, 0f);
    }

    public void HandleBeAttackBuff_Client(MethodBase method)
    {
        if (method.GetModelMethodMainCopyFirst() is not { } blow || method.sourceCha == null || buffManager is not { } buffs) return;
        for (var i = 0; i < ModelMethodMain.HIT_BUFF_NUM; i++)
        {
            var (id, frames, odds) = (blow.hitBuffID[i], blow.hitBuffFrame[i], blow.hitBuffOdds[i]);
            if (id > 0 && frames > 0 && odds > 0 && odds >= Dice.Range(1, 100)) buffs.AddBuff(BuffFactory.CreateBuff(id, this, frames / ANIM_FPS));
        }
    }
}

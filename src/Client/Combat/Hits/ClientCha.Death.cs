using Engine;
using GCGame.Table;
using static GlobalDefine;

// Death, removal of the body, and revival.
public partial class ClientCha
{
    const float FlightSeconds = 2f, MinPlateSeconds = 1f, DeathEffectSeconds = 10f;

    public bool IsDie() => isDie;
    public bool IsCreateDead() => isCreateDead;
    public bool IsDeadBreakUp() => bIsDeadBreakUp;
    public bool IsDeadDissolve() => TableManager.GetRoleAttrByID(objAttrID, 0) is { DeadDissolve: not 0 };
    public void QuotaRevive() => SetDie(false, false);
    public void OnClientChaDead() => SetDie(true, false);

    /// <param name="die">False revives the character.</param>
    /// <param name="createDead">Whether the character was already dead when it came into view. In that case, its death is not shown.</param>
    public void SetDie(bool die, bool createDead)
    {
        isDie = die;
        isCreateDead = die && createDead;
        if (!die)
        {
            headInfoHodler?.Die();
            GetUp();
            return;
        }
        if (MainPlayer.Lives(out var player) && ReferenceEquals(player.targetNPC, this) && Get<ClientCha_NPC>().Lives(out var talker))
        {
            DropCloseUp();
            talker.HideOrShowChaDialog();
        }
        if (!createDead)
        {
            // If the model is still loading, it will appear lying down.
            stateBeforeInit = RoleState.STATE_DIE;
            // Characters in the air or knocked down only enter the death state when their current state ends.
            if (GetCurrStateType() is not (RoleState.STATE_FLOAT or RoleState.STATE_HITDOWN)) stateManager?.ChangeState(RoleState.STATE_DIE, 0f, false);
            OnDead();
        }
        headInfoHodler?.Die();
        buffManager?.OnChaDied();
        m_MaterialeffectController?.DisableSimpleShadow();
    }

    /// <summary>Ends the death state, which has no time limit, and restores what death changed.</summary>
    void GetUp()
    {
        CancelCalls(nameof(DeadHideHeadInfo));
        EndDeadFloat();
        isDeadFloating = false;
        clientDestroyType = ObjDestroyType.ObjDestroyType_Invalid;
        if (stateBeforeInit == RoleState.STATE_DIE) stateBeforeInit = RoleState.STATE_IDLE;
        if (stateManager is { } states && states.GetCurrStateType() == RoleState.STATE_DIE) states.ChangeState(RoleState.STATE_IDLE, 0f, true);
        // Restore the shadow, which was disabled on death.
        m_MaterialeffectController?.SetQualityLevel(EngineEffectsInterface.GetQualityLevel());
    }

    public void OnDead()
    {
        castManager?.OnEvent(EventType.EVENT_TYPE_DIE);
        buffManager?.OnChaDied();
        speechBubbleManager?.TriggerEvent(SpeechBubbleManager.SpeechEvent.SPEECHEVENT_DIE, 0f, 0, 0);
        if (MonsterGenerator.Instance.Lives(out var generator))
        {
            if (!bMainPlayer) generator.OnMonsterDead(objID);
            else if (GameManager.gameManager.ClientNetType == ClientNetConnectType.HalfOnLine) generator.OnMainPlayerDead();
        }
        PlayDeadEffect();
        PlayDeadSound();
        onDeadDelegate?.Invoke(this);
        if (!bPlayer) CallLater(nameof(DeadHideHeadInfo), MathF.Max(MinPlateSeconds, speechBubbleManager?.GetBubleLastTime() ?? 0f));
        DeadSearchTarget();
    }

    public void PlayDeadEffect()
    {
        if (TableManager.GetRoleAttrByID(objAttrID, 0) is { DeadEffectID: >= 1 } row && modelObj.Lives(out var model))
            PlayInWorld(row.DeadEffectID, model.Transform, model.Transform.Rotation, DeathEffectSeconds);
    }

    public void PlayDeadSound()
    {
        if (TableManager.GetRoleModelByID(GetObjModelIDIncludeChangeModel(), 0) is { } model) PlayHere(model.GetDeadSoundbyIndex(0));
    }

    public void DeadHideHeadInfo()
    {
        headInfoHodler?.ReleaseHeadInfo();
        headInfoHodler = null;
    }

    /// <summary>Clears the main player's target if it was this character. If this was an enemy, selects the nearest other enemy instead.</summary>
    void DeadSearchTarget()
    {
        if (!MainPlayer.Lives(out var player) || player.targetChaID != objID) return;
        var next = player.IsMyEnemy(this) ? TargetScan.FindNearestEnemy(player, RETARGET_SCAN_DISTANCE) : null;
        player.SendTargetChaID(next != null ? next.objID : 0);
    }

    /// <summary>Kills the character in scenes where the client controls combat, and removes its body after a while.</summary>
    /// <param name="method">The skill that killed the character, or null.</param>
    /// <param name="destroyType">
    /// <see cref="ObjDestroyType.ObjDestroyType_Vanish"/> removes the body at once. With any other value, it stays for a while, unless the final hit
    /// shatters it.
    /// </param>
    public void SetDeadWLP(MethodBase? method, ObjDestroyType destroyType)
    {
        // Two hits at the same time must not kill the character twice.
        if (!ReferenceEquals(ObjManager.Instance.GetObj(objID), this)) return;
        SetDie(true, false);
        if (!bMainPlayer) ObjManager.Instance.RemoveObj(objID, destroyType == ObjDestroyType.ObjDestroyType_Vanish ? 0f : FallBy(method));
        else if (GameManager.gameManager.ClientNetType == ClientNetConnectType.HalfOnLine) ObjManager.Instance.RemoveObj(objID, GetDestroyDelayTime());
    }

    /// <summary>Returns how long the body stays, in seconds.</summary>
    public float GetDestroyDelayTime()
    {
        var dissolve = IsDeadDissolve() ? DISSOLVE_TIME : 0f;
        if (IsDeadFloat()) return dissolve + FlightSeconds;
        var dying = RoleModel is { } model && animationController != null ? animationController.GetAnimationLength(model.DeadAnim) : 0f;
        return dissolve + dying + DEFAULT_DELETE_TIME;
    }

    /// <summary>Starts the dissolve effect in time to finish when the body is removed.</summary>
    void HandleDissolveEffect(float secondsLeft)
    {
        if (secondsLeft > DISSOLVE_TIME && IsDeadDissolve()) CallLater(nameof(BeginDissolve), secondsLeft - DISSOLVE_TIME);
    }

    void BeginDissolve() => m_MaterialeffectController?.EnableDissolveEffect(0, DISSOLVE_TIME);
}

using Engine;
using static GlobalDefine;

// Targets, hits, and the pause after a hit.
public abstract partial class MethodBase
{
    /// <summary>The characters that have been hit, if each one can only be hit once.</summary>
    public readonly HashSet<ClientCha> beAttackChaSet = [];

    /// <summary>The number of hits, in total and on the skill's target.</summary>
    public int collisionChaNum, collisionTargetChaNum;

    /// <summary>The remaining time in seconds for which the last hit pauses the skill.</summary>
    protected float lockFrameTime;
    protected bool isLockFrame;

    readonly List<uint> lockFrameEffects = [];
    Vector3 targetLastPosition;
    Quaternion targetLastRotation;
    bool hasLastTransform;

    internal void SetTarget(int id)
    {
        methodTargetID = id;
        hasLastTransform = false;
        RememberTarget();
    }

    /// <summary>Stores the target's position so that the skill still has a direction when the target is gone.</summary>
    protected void RememberTarget()
    {
        if (!Target.Lives(out var target)) return;
        (targetLastPosition, targetLastRotation, hasLastTransform) = (target.shadow.pos, target.chaRotation, true);
    }

    public ClientCha? Target => methodTargetID == 0 ? null : ObjManager.Instance.GetObj(methodTargetID);

    /// <summary>Gets the target's last known position. Returns false if no position is known.</summary>
    public bool GetTargetPosition(out Vector3 position)
    {
        if (!hasLastTransform) RememberTarget();
        position = hasLastTransform ? targetLastPosition : Vector3.Zero;
        return hasLastTransform;
    }

    public bool GetTargetQuaternion(out Quaternion rotation)
    {
        if (!hasLastTransform) RememberTarget();
        rotation = hasLastTransform ? targetLastRotation : Quaternion.Identity;
        return hasLastTransform;
    }

    /// <summary>Hits a character, unless it is invincible, lying on the ground or getting up. Returns false if the hit was blocked or had no effect.</summary>
    public bool SetAttack(ClientCha? target, SkillTrigger trigger)
    {
        if (target == null || target.stateManager is not { } states || target.IsEnbleFlag(RoleFlagType.INVINCIBLE)
            || states.GetCurrStateType() is RoleState.STATE_HITDOWN or RoleState.STATE_GROUND_STANDUP || !IsChaCanBeAttacked(target)) return false;
        var struck = GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine
            ? target.SetBeAttack(this, trigger)
            : target.SetBeAttack_Client(this, trigger);
        AddBeAttackCha(target);
        PauseAfterHit(trigger.AttackerPause);
        DebugLogger.Log("SetAttackCalled method = {0},targetCha = {1}", GetMethodID(), target.objID);
        return struck;
    }

    public bool IsChaCanBeAttacked(ClientCha cha) => methodMainModel is not { hitOnce: true } || !beAttackChaSet.Contains(cha);

    public virtual void AddBeAttackCha(ClientCha cha)
    {
        if (methodMainModel is { hitOnce: true }) beAttackChaSet.Add(cha);
    }

    protected virtual void PauseAfterHit(float seconds) => SetLockFrameTime(seconds);

    /// <summary>Pauses the skill and the effects that belong to it after a hit.</summary>
    public void SetLockFrameTime(float lockTime)
    {
        if (lockTime <= 0f) return;
        lockFrameTime = lockTime;
        isLockFrame = true;
        PauseAllLockFrameEffect();
    }

    void EndHold()
    {
        (lockFrameTime, isLockFrame) = (0f, false);
        ResumeAllLockFrameEffect();
    }

    public void AddLockFrameEffect(uint effectID) => lockFrameEffects.Add(effectID);

    /// <summary>Adds an effect that ends if the skill is interrupted.</summary>
    public virtual void AddBreakDestroyEffect(uint effectID) { }

    public void PauseAllLockFrameEffect()
    {
        if (!Effects.Lives(out var effects)) return;
        foreach (var effect in lockFrameEffects) effects.PauseEffect(effect);
    }

    public void ResumeAllLockFrameEffect()
    {
        if (!Effects.Lives(out var effects)) return;
        foreach (var effect in lockFrameEffects) effects.ResumeEffect(effect);
    }

    protected static EffectManager? Effects => GameManager.gameManager != null ? GameManager.gameManager.EffectManager : null;

    internal static void StopEffects(List<uint> started)
    {
        if (Effects.Lives(out var effects))
            foreach (var effect in started) effects.StopEffect(effect);
        started.Clear();
    }
}

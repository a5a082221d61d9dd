using Engine;
using static GlobalDefine;

// Whom a run aims at and strikes, and how hits hold it.
public abstract partial class MethodBase
{
    /// <summary>Whom the run has struck, as far as that matters.</summary>
    public readonly HashSet<ClientCha> beAttackChaSet = [];

    /// <summary>Hits of the run, and those on its target.</summary>
    public int collisionChaNum, collisionTargetChaNum;

    /// <summary>Seconds for which a hit still holds the clock.</summary>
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

    /// <summary>A skill goes on towards the place where its target was last.</summary>
    protected void RememberTarget()
    {
        if (!Target.Lives(out var target)) return;
        (targetLastPosition, targetLastRotation, hasLastTransform) = (target.shadow.pos, target.chaRotation, true);
    }

    public ClientCha? Target => methodTargetID == 0 ? null : ObjManager.Instance.GetObj(methodTargetID);

    /// <summary>False without a target.</summary>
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

    /// <summary>Strikes somebody whom a judgement found. Whoever lies on the ground, gets up or can't be hurt is spared.</summary>
    public bool SetAttack(ClientCha? target, SkillTrigger trigger)
    {
        if (target == null || target.stateManager is not { } states || target.IsEnbleFlag(RoleFlagType.INVINCIBLE)
            || states.GetCurrStateType() is RoleState.STATE_HITDOWN or RoleState.STATE_GROUND_STANDUP || !IsChaCanBeAttacked(target)) return false;
        var struck = GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine
            ? target.SetBeAttack(this, trigger)
            : target.SetBeAttack_Client(this, trigger);
        AddBeAttackCha(target);
        HoldAfterHit(trigger.StrikerHold);
        DebugLogger.Log("SetAttackCalled method = {0},targetCha = {1}", GetMethodID(), target.objID);
        return struck;
    }

    public bool IsChaCanBeAttacked(ClientCha cha) => methodMainModel is not { hitOnce: true } || !beAttackChaSet.Contains(cha);

    public virtual void AddBeAttackCha(ClientCha cha)
    {
        if (methodMainModel is { hitOnce: true }) beAttackChaSet.Add(cha);
    }

    protected virtual void HoldAfterHit(float seconds) => SetLockFrameTime(seconds);

    /// <summary>A hit holds the clock, and with it the effects that are bound to it.</summary>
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

    /// <summary>An effect that ends when the skill is broken.</summary>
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

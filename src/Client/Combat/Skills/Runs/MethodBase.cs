using Engine;
using Rules;
using static GlobalDefine;

/// <summary>A running skill, step or unit that the scene updates.</summary>
public interface MethodObjWLP
{
    void Update();
    bool IsVanish();
    void Vanish();
    void OnDestroy();
}

/// <summary>
/// The common base of steps and units, with a caster, a target, a clock that hits can pause, and triggers. Objects are reused. <see
/// cref="ResetMethod"/> starts a new run, and <see cref="ClearMethod"/> removes all references to the previous one.
/// </summary>
public abstract partial class MethodBase : MethodObjWLP
{
    public ModelMethodMain? methodMainModel;
    public MethodMainGroup? ownerGroup;
    public int sourceChaObjID, methodTargetID;

    /// <summary>The ID of the run. The units that it launches have the same ID.</summary>
    public uint globalID;

    public float methodCurrTime, methodTotalTime;

    /// <summary>Whether the player can interrupt the step before it ends.</summary>
    public bool canManualBreak;
    public Vector3 methodStartPosition;

    protected bool started;
    bool isVanish;

    /// <summary>The caster, or null if it has left. It is looked up on each access, because it may leave at any time.</summary>
    public ClientCha? sourceCha
    {
        get => sourceChaObjID == 0 ? null : ObjManager.Instance.GetObj(sourceChaObjID);
        set => sourceChaObjID = value != null ? value.objID : 0;
    }

    public float GetMethodCurrTime() => methodCurrTime;
    public int GetMethodID() => methodMainModel?.methodGroupID ?? 0;
    public virtual MethodType GetMethodType() => MethodType.METHODTYPE_INVALID;

    /// <summary>Returns the step whose damage applies. After a counter-attack, this can be the attacker's step.</summary>
    public ModelMethodMain? GetModelMethodMainCopyFirst() => ownerGroup?.methodMainModelCopy ?? methodMainModel;

    // The position, rotation and size that triggers use.
    public virtual Vector3 GetTriggerPosition() => Vector3.Zero;
    public virtual Quaternion GetTriggerQuat() => Quaternion.Identity;
    public virtual Transform? GetTriggerTransform() => sourceCha.Lives(out var caster) ? caster.transCached : null;
    public virtual float GetTriggerRadius() => 0f;

    public virtual bool StartMethod() => false;
    public virtual void OnDestroy() { }

    /// <summary>Interrupts the run, and optionally the whole skill.</summary>
    public virtual void BreakMethod(bool selfBreak, bool destroyMethodGroup, bool changeState) => Vanish();

    public bool IsVanish() => isVanish;

    public virtual void Vanish()
    {
        if (isVanish) return;
        // Set this first, because the triggers may end the run again.
        isVanish = true;
        Fire(TriggerType.TRIGGER_TYPE_END);
        lockFrameEffects.Clear();
        started = false;
        methodCurrTime = 0f;
    }

    public virtual void Update()
    {
        if (!started) return;
        RememberTarget();
        var delta = Clock.Delta;
        if (lockFrameTime >= delta)
        {
            lockFrameTime -= delta;
        }
        else
        {
            var held = lockFrameTime;
            if (isLockFrame) EndHold();
            UpdateLock(delta - held);
        }
        UpdateNoLock(delta);
    }

    /// <summary>Updates everything that stands still while a hit pauses the skill.</summary>
    protected virtual void UpdateLock(float delta) { }
    protected virtual void UpdateNoLock(float delta) { }

    protected virtual void ResetMethod()
    {
        (methodCurrTime, lockFrameTime, beHitDamage, methodStartPosition) = (0f, 0f, 0f, Vector3.Zero);
        isLockFrame = canManualBreak = isVanish = false;
        collisionChaNum = collisionTargetChaNum = 0;
        beAttackChaSet.Clear();
        lockFrameEffects.Clear();
        foreach (var triggers in methodTriggerData)
            foreach (var data in triggers) data.triggerTimes = 0;
    }

    protected virtual void ClearMethod()
    {
        ResetMethod();
        started = false;
        ownerGroup = null;
        (sourceChaObjID, globalID, methodTotalTime) = (0, 0, 0f);
        SetTarget(0);
        foreach (var triggers in methodTriggerData) triggers.Clear();
        usedData = 0;
    }
}

using Engine;
using Rules;
using static GlobalDefine;

/// <summary>What the scene asks of a skill at work.</summary>
public interface MethodObjWLP
{
    void Update();
    bool IsVanish();
    void Vanish();
    void OnDestroy();
}

/// <summary>
/// What a step and a unit have in common: a caster and a target, a clock that hits can hold, and triggers that go by it. Each object is
/// used again and again; <see cref="ResetMethod"/> begins a run, <see cref="ClearMethod"/> forgets whom it served.
/// </summary>
public abstract partial class MethodBase : MethodObjWLP
{
    public ModelMethodMain? methodMainModel;
    public MethodMainGroup? ownerGroup;
    public int sourceChaObjID, methodTargetID;

    /// <summary>Names the run; the units that it sends out bear it too.</summary>
    public uint globalID;

    public float methodCurrTime, methodTotalTime;

    /// <summary>The next press may end the step before its time.</summary>
    public bool canManualBreak;
    public Vector3 methodStartPosition;

    protected bool started;
    bool isVanish;

    /// <summary>Looked up at each use: the caster may leave at any time.</summary>
    public ClientCha? sourceCha
    {
        get => sourceChaObjID == 0 ? null : ObjManager.Instance.GetObj(sourceChaObjID);
        set => sourceChaObjID = value != null ? value.objID : 0;
    }

    public float GetMethodCurrTime() => methodCurrTime;
    public int GetMethodID() => methodMainModel?.methodGroupID ?? 0;
    public virtual MethodType GetMethodType() => MethodType.METHODTYPE_INVALID;

    /// <summary>The step whose damage counts: a parry may have put the attacker's in its place.</summary>
    public ModelMethodMain? GetModelMethodMainCopyFirst() => ownerGroup?.methodMainModelCopy ?? methodMainModel;

    // Where triggers act.
    public virtual Vector3 GetTriggerPosition() => Vector3.Zero;
    public virtual Quaternion GetTriggerQuat() => Quaternion.Identity;
    public virtual Transform? GetTriggerTransform() => sourceCha.Lives(out var caster) ? caster.transCached : null;
    public virtual float GetTriggerRadius() => 0f;

    public virtual bool StartMethod() => false;
    public virtual void OnDestroy() { }

    /// <summary>Ends the run. Steps end their skill with it when that is asked for.</summary>
    public virtual void BreakMethod(bool selfBreak, bool destroyMethodGroup, bool changeState) => Vanish();

    public bool IsVanish() => isVanish;

    public virtual void Vanish()
    {
        if (isVanish) return;
        // Set first: what happens at the end may end the run again.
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

    /// <summary>What stands still while a hit holds the clock.</summary>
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

/*
 * Runs one timed step of a skill on its caster. MethodMainGroup prepares it with InitMethodMain
 * and starts it with StartMethod, which may happen repeatedly. Each update advances the clock
 * through UpdateLock, until RunOut fires the end triggers and hands control back to the group,
 * while BreakMethod is the early way out. The running step is registered in the caster's
 * currMethod, which StartMethod sets and Vanish clears.
 */
using Engine;
using static GlobalDefine;

/// <summary>A running step of a skill.</summary>
public class MethodMain : MethodBase, IResetable
{
    const int MaxTries = 500;

    internal static uint globalIDGenerator = 1;
    bool isAnimationPlayed;

    static MethodMain() => GameStatics.EndWithGame(static () => globalIDGenerator = 1);

    public override MethodType GetMethodType() => MethodType.METHODTYPE_METHODMAIN;
    public bool IsLastMethodMain() => methodMainModel?.IsLastMethodMain() ?? true;

    public override Vector3 GetTriggerPosition() => sourceCha.Lives(out var caster) ? caster.shadow.pos : Vector3.Zero;
    public override Quaternion GetTriggerQuat() => sourceCha.Lives(out var caster) ? caster.chaRotation : Quaternion.Identity;
    public override float GetTriggerRadius() => sourceCha.Lives(out var caster) ? caster.GetRadius() : 0f;
    /// <summary>
    /// The group keeps these effects, so they outlast this step and stop if the skill is
    /// interrupted.
    /// </summary>
    public override void AddBreakDestroyEffect(uint effectID) => ownerGroup?.breakDestroyEffect.Add(effectID);

    public bool InitMethodMain(int stepID, MethodMainGroup group, int targetID, MethodManager manager)
    {
        if (manager.GetModelMethodMainByID(stepID) is not { } model) return false;
        (methodMainModel, ownerGroup, methodTotalTime) = (model, group, model.methodTime);
        sourceCha = group.sourceCha;
        SetTarget(targetID);
        // Triggers are registered once here. A restart only sets their counts back to 0.
        InitMethodTriggers(model.methodTriggerIDs, manager);
        return true;
    }

    public override bool StartMethod()
    {
        if (methodMainModel is null || !sourceCha.Lives(out var caster) || !MayStart()) return false;
        // A jump within the same skill ends only the old step. A step of another skill takes its
        // whole group down.
        if (caster.currMethod is { } current) current.BreakMethod(true, current.ownerGroup != ownerGroup, false);
        ResetMethod();
        globalID = GenerateGlobalID();
        methodStartPosition = GetTriggerPosition();
        // Update the target's position, because it may have moved since the skill started.
        RememberTarget();
        started = true;
        caster.currMethod = this;
        PlayAnimation(caster);
        // This comes last, because a trigger at frame 0 may jump to another step, which must find
        // this one registered as current.
        FireFirstTriggers();
        return true;
    }

    /// <summary>Returns an ID that no unit in the scene uses, or 0 if none was found after many attempts.</summary>
    static uint GenerateGlobalID()
    {
        for (var i = 0; i < MaxTries; i++)
        {
            var id = globalIDGenerator;
            // The value after 4294967295 is 1, which keeps 0 free to mean failure.
            globalIDGenerator = id == uint.MaxValue ? 1 : id + 1;
            if (!SceneMng.Instance.HasUnitOfRun(id)) return id;
        }
        return 0;
    }

    void PlayAnimation(ClientCha caster)
    {
        if (!caster.animationController.Lives(out var animations) || !caster.visualManager.Lives(out var visuals) || !visuals.isMainModelBoneLoadFinish) return;
        animations.PlayAnimationGroup(methodMainModel!.methodAnimations);
        isAnimationPlayed = true;
    }

    protected override void UpdateLock(float delta)
    {
        // Only the time after a hit pause counts. With 0.03 s of pause left in a frame of 0.05 s,
        // delta is 0.02.
        methodCurrTime += delta;
        if (GlobalFunction.FloatLessEqual(methodTotalTime, methodCurrTime)) RunOut();
        else FireTimeTriggers();
    }

    void RunOut()
    {
        FireSkippedFadeIns();
        Fire(TriggerType.TRIGGER_TYPE_NORMALEND);
        // The step must leave currMethod before the next one starts, or StartMethod would treat it
        // as interrupted and stop the skill's effects.
        Vanish();
        // There is nothing left to do if the triggers have ended the whole skill, or if the next step starts automatically.
        if (ownerGroup is not { } group || group.IsVanish() || group.methodGroupModel is { autoPlaySkill: true } && group.StartNextMethod()) return;
        group.OnSkillEnd(this);
        group.Vanish();
    }

    /// <summary>Starts the animation if the model was not loaded when the step started.</summary>
    protected override void UpdateNoLock(float delta)
    {
        // UpdateLock may have ended the step earlier in this same update, so started is checked
        // again.
        if (started && !isAnimationPlayed && sourceCha.Lives(out var caster)) PlayAnimation(caster);
    }

    /// <summary>Pauses the whole character after a hit, and this step with it.</summary>
    protected override void PauseAfterHit(float seconds)
    {
        if (sourceCha.Lives(out var caster)) caster.SetLockFrameTime(seconds);
    }

    public override void Vanish()
    {
        base.Vanish();
        // The end triggers may already have started another step, whose registration must stay.
        if (sourceCha.Lives(out var caster) && caster.currMethod == this) caster.currMethod = null;
        isAnimationPlayed = false;
    }

    public override void BreakMethod(bool selfBreak, bool destroyMethodGroup, bool changeState)
    {
        Vanish();
        if (ownerGroup is { } group)
        {
            group.OnSkillBreak(selfBreak);
            if (destroyMethodGroup) group.BreakOff();
        }
        // A character that has already left the skill state keeps its current state.
        if (changeState && sourceCha.Lives(out var caster) && caster.stateManager is { } states && states.GetCurrStateType() == RoleState.STATE_SKILL)
            states.ChangeState(RoleState.STATE_IDLE, 0f, true);
    }

    protected override void ResetMethod()
    {
        base.ResetMethod();
        isAnimationPlayed = false;
    }

    public void Reset() => ClearMethod();
    public void Store() => SceneMng.Instance.methodMainPool.Store(this);
}

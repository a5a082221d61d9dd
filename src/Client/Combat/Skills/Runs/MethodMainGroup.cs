using Engine;
using static GlobalDefine;

/// <summary>One use of a skill, with its steps and its temporary changes to the caster.</summary>
public class MethodMainGroup : MethodObjWLP, IResetable
{
    const float SecondsToSolid = 0.2f;

    public ModelMethodGroup? methodGroupModel;
    public readonly List<MethodMain> methods = [];
    public int currMethodIdx;
    public ClientCha? sourceCha;

    /// <summary>Effects that end if the skill is interrupted.</summary>
    public readonly List<uint> breakDestroyEffect = [];

    /// <summary>The attacker's step that a counter-attack uses instead of its own, or null.</summary>
    public ModelMethodMain? methodMainModelCopy;

    /// <summary>Above 0 if this skill shows the item in an equipment slot, below 0 if it hides it.</summary>
    readonly int[] equipVisualEnableState = new int[(int)EquipVisual.EQUIPVISUAL_MAX];
    bool started, isVanish;

    /// <summary>Whether the skill has made the caster transparent and has yet to restore it.</summary>
    internal bool fadesCaster;

    public bool IsVanish() => isVanish;
    public MethodMain? GetLastMethod() => methods.Count > 0 ? methods[^1] : null;
    public void OnDestroy() { }

    public void Update()
    {
        for (var i = 0; i < methods.Count; i++) methods[i].Update();
    }

    /// <summary>Prepares the steps of a skill. If the skill is already running, its steps and target are kept.</summary>
    public bool InitMethodMainGroup(int groupID, ClientCha caster, int targetID, MethodManager manager)
    {
        if (manager.GetModelMethodGroupByID(groupID) is not { } model) return false;
        (methodGroupModel, sourceCha) = (model, caster);
        if (model.methodMainIDs.Length == 0) return false;
        if (methods.Count > 0) return true;
        foreach (var id in model.methodMainIDs)
        {
            var step = SceneMng.Instance.methodMainPool.New();
            if (step.InitMethodMain(id, this, targetID, manager)) methods.Add(step);
            else step.Store();
        }
        return true;
    }

    /// <summary>Starts a step of the skill. If this is not possible, ends the skill and returns false.</summary>
    public bool UseSkill(ClientCha? caster, int index, bool isJump)
    {
        if (caster == null || isVanish || (uint)index >= (uint)methods.Count)
        {
            if (caster != null && caster.currMethod is { } current && current.ownerGroup == this) current.BreakMethod(true, true, true);
            Vanish();
            return false;
        }
        if (!started)
        {
            if (!MayWalk) caster.EnableFlag(RoleFlagType.MOVE, false);
            SceneMng.Instance.AddMethodMainGroup(this);
        }
        if (!isJump) methodMainModelCopy = null;
        started = true;
        currMethodIdx = index;
        methods[index].StartMethod();
        return true;
    }

    bool MayWalk => methodGroupModel is { canMove: true };

    /// <summary>Starts the next step, skipping those without a duration. Returns false if there is none.</summary>
    public bool StartNextMethod()
    {
        DebugLogger.Log("StartNextMethod Time = {0},currMethodIdx = {1}", Clock.Now, currMethodIdx);
        if (currMethodIdx >= methods.Count - 1) return false;
        while (++currMethodIdx < methods.Count)
            if (methods[currMethodIdx].methodMainModel is { methodTime: > 0f }) return methods[currMethodIdx].StartMethod();
        return false;
    }

    /// <summary>Called when a step has finished and no other step follows.</summary>
    public void OnSkillEnd(MethodMain endStep)
    {
        if (sourceCha.Lives(out var caster) && endStep.methodMainModel is { } model)
            caster.stateManager?.ChangeState(RoleState.STATE_END_SKILL, model.methodEndTime, true);
        ResetSourceEquipVisual();
        DebugLogger.Log("{0} SkillEnd", methodGroupModel?.methodGroupID ?? 0);
    }

    public void OnSkillBreak(bool selfBreak)
    {
        MethodBase.StopEffects(breakDestroyEffect);
        ResetSourceEquipVisual();
    }

    /// <summary>Ends an interrupted skill. The steps that are left will not run, so the caster is made visible here.</summary>
    internal void BreakOff()
    {
        if (fadesCaster && sourceCha.Lives(out var caster)) caster.materialeffectController?.FadeToAlpha(1f, 0, SecondsToSolid);
        fadesCaster = false;
        Vanish();
    }

    public void Vanish()
    {
        if (isVanish) return;
        isVanish = true;
        if (started && !MayWalk && sourceCha.Lives(out var caster)) caster.EnableFlag(RoleFlagType.MOVE, true);
        started = false;
        methodMainModelCopy = null;
    }

    /// <summary>Shows or hides an item that the caster wears, until the skill ends.</summary>
    public void EnableSourceEquipVisual(int slot, bool enable)
    {
        if ((uint)slot >= (uint)equipVisualEnableState.Length || !Visuals.Lives(out var visuals)) return;
        var change = enable ? 1 : -1;
        if (equipVisualEnableState[slot] * change > 0) return;
        equipVisualEnableState[slot] += change;
        visuals.EnableEquipVisual((EquipVisual)slot, enable);
    }

    void ResetSourceEquipVisual()
    {
        if (Visuals.Lives(out var visuals))
            for (var slot = 0; slot < equipVisualEnableState.Length; slot++)
                if (equipVisualEnableState[slot] is not 0 and var state) visuals.EnableEquipVisual((EquipVisual)slot, state < 1);
        Array.Clear(equipVisualEnableState);
    }

    ModelVisualManager? Visuals => sourceCha.Lives(out var caster) ? caster.visualManager : null;

    /// <summary>Deducts the skill's cost when there is no server. Skills that the player has not learned are free.</summary>
    public void ChangeCostAtb_Client(ClientCha? caster)
    {
        if (caster == null || methodGroupModel is not { } model) return;
        var level = 0;
        if (caster.clientCI is { } data)
        {
            if (!data.SkillManager.IsSkillLearn(model.playerSkillID)) return;
            level = data.SkillManager.GetSkillLevel(model.playerSkillID);
        }
        var mana = model.GetMethodGroupManaCost(level);
        if (mana > 0) caster.ChangeManaPoint_Client(-mana);
        if (model.ragePointCost > 0) caster.ChangeRagePoint_Client(-model.ragePointCost);
    }

    public void Reset()
    {
        // The skill may still be running when its scene ends. End it properly, because the caster may be reused in the next scene.
        Vanish();
        if (sourceCha.Lives(out var caster) && caster.currMethod?.ownerGroup == this) caster.currMethod = null;
        sourceCha = null;
        methodGroupModel = null;
        breakDestroyEffect.Clear();
        foreach (var step in methods) step.Store();
        methods.Clear();
        Array.Clear(equipVisualEnableState);
        currMethodIdx = 0;
        isVanish = fadesCaster = false;
    }

    public void Store() => SceneMng.Instance.methodGroupPool.Store(this);
}

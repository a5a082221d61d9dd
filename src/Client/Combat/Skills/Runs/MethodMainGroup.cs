using Engine;
using static GlobalDefine;

/// <summary>One cast of a skill: its steps, and what the cast changed about its caster.</summary>
public class MethodMainGroup : MethodObjWLP, IResetable
{
    const float SecondsToSolid = 0.2f;

    public ModelMethodGroup? methodGroupModel;
    public readonly List<MethodMain> methods = [];
    public int currMethodIdx;
    public ClientCha? sourceCha;

    /// <summary>Effects that end when the cast is broken.</summary>
    public readonly List<uint> breakDestroyEffect = [];

    /// <summary>A blow that a parry took from its attacker.</summary>
    public ModelMethodMain? methodMainModelCopy;

    /// <summary>By slot: above 0 shown by this cast, below 0 hidden by it.</summary>
    readonly int[] equipVisualEnableState = new int[(int)EquipVisual.EQUIPVISUAL_MAX];
    bool started, isVanish;

    /// <summary>The cast has made its caster transparent, and means to make him solid again later.</summary>
    internal bool fadesCaster;

    public bool IsVanish() => isVanish;
    public MethodMain? GetLastMethod() => methods.Count > 0 ? methods[^1] : null;
    public void OnDestroy() { }

    public void Update()
    {
        for (var i = 0; i < methods.Count; i++) methods[i].Update();
    }

    /// <summary>A group that goes on keeps its steps and their target.</summary>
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

    /// <summary>Starts a step, and with the first one the cast. A step that does not exist ends the cast. Returns false once the cast has ended.</summary>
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

    /// <summary>Steps without any length are passed over.</summary>
    public bool StartNextMethod()
    {
        DebugLogger.Log("StartNextMethod Time = {0},currMethodIdx = {1}", Clock.Now, currMethodIdx);
        if (currMethodIdx >= methods.Count - 1) return false;
        while (++currMethodIdx < methods.Count)
            if (methods[currMethodIdx].methodMainModel is { methodTime: > 0f }) return methods[currMethodIdx].StartMethod();
        return false;
    }

    /// <summary>The last step ran out.</summary>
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

    /// <summary>None of its steps goes on, so none will show the caster again.</summary>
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

    /// <summary>Shows or hides something that the caster wears until the cast ends.</summary>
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

    /// <summary>Without a server the cast pays for itself. What the player hasn't learned is free.</summary>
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
        // A scene that ends takes the cast away while it runs: its caster may go on elsewhere.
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

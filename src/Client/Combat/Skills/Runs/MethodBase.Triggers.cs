using static GlobalDefine;

// Decides when triggers fire.
public abstract partial class MethodBase
{
    /// <summary>
    /// Limits how deeply steps and units can start each other. Triggers at frame 0 fire immediately, so a cycle in the tables would never end.
    /// </summary>
    const int MaxNestedStarts = 10;
    static int nestedStarts;
    static bool hasReportedNesting;

    readonly List<SkillTriggerData>[] methodTriggerData = [[], [], [], [], []];

    /// <summary>Trigger data that is reused between runs.</summary>
    readonly List<SkillTriggerData> ownData = [];
    int usedData;
    float beHitDamage;

    /// <summary>Creates the data for each trigger. Triggers of unknown types are ignored.</summary>
    protected void InitMethodTriggers(int[] ids, MethodManager models)
    {
        foreach (var id in ids)
        {
            if (models.GetTriggerByID(id) is not { } trigger || (uint)trigger.TriggerType >= (uint)TriggerType.TRIGGER_TYPE_NUM) continue;
            if (usedData == ownData.Count) ownData.Add(new SkillTriggerData());
            var data = ownData[usedData++];
            (data.trigger, data.triggerTimes) = (trigger, 0);
            methodTriggerData[(int)trigger.TriggerType].Add(data);
        }
    }

    protected static bool MayStart()
    {
        if (nestedStarts < MaxNestedStarts) return true;
        if (!hasReportedNesting) DebugLogger.LogError("Skill steps or units start each other in an endless loop. Check their triggers.");
        hasReportedNesting = true;
        return false;
    }

    /// <summary>Fires the triggers at frame 0. Called when a step or unit has started.</summary>
    protected void FireFirstTriggers()
    {
        nestedStarts++;
        try
        {
            FireTimeTriggers();
        }
        finally
        {
            if (--nestedStarts == 0) hasReportedNesting = false;
        }
    }

    /// <summary>
    /// Fires the triggers that are due. Each one fires at most once per frame. After a long frame, the missed ones follow in the next frames.
    /// </summary>
    protected void FireTimeTriggers()
    {
        var run = globalID;
        var triggers = methodTriggerData[(int)TriggerType.TRIGGER_TYPE_TIME];
        for (var i = 0; i < triggers.Count; i++)
        {
            var data = triggers[i];
            if (!data.trigger.IsDue(data.triggerTimes, methodCurrTime, methodTotalTime)) continue;
            data.trigger.ImplementTrigger(this, data);
            // The trigger may have jumped to another step. In that case, this run has been restarted and has fired its triggers.
            if (globalID != run) return;
        }
    }

    /// <summary>If a long last frame skipped the trigger that makes the character visible again, fires it now. Other skipped triggers are ignored.</summary>
    protected void FireSkippedFadeIns()
    {
        foreach (var data in methodTriggerData[(int)TriggerType.TRIGGER_TYPE_TIME])
            if (data.trigger.MakesSolid && data.trigger.IsDue(data.triggerTimes, methodTotalTime, methodTotalTime)) data.trigger.ImplementTrigger(this, data);
    }

    protected void Fire(TriggerType moment)
    {
        var triggers = methodTriggerData[(int)moment];
        for (var i = 0; i < triggers.Count; i++) triggers[i].trigger.ImplementTrigger(this, triggers[i]);
    }

    /// <summary>Fires the triggers that follow a hit check. Called after each check that found a target.</summary>
    public void ImplementCollisionTriggers(bool isAttackSuccess)
    {
        var triggers = methodTriggerData[(int)TriggerType.TRIGGER_TYPE_COLLISION];
        for (var i = 0; i < triggers.Count; i++)
            if (isAttackSuccess || !triggers[i].trigger.WantsSuccess) triggers[i].trigger.ImplementTrigger(this, triggers[i]);
    }

    /// <summary>Called when the caster takes damage. Fires the triggers for counter-attacks, each at most once per run.</summary>
    public void OnOwnerGetDamage(MethodBase? attackerMethod, float damage)
    {
        if (damage <= 0f || isVanish) return;
        beHitDamage += damage;
        var triggers = methodTriggerData[(int)TriggerType.TRIGGER_TYPE_GETDAMAGE];
        for (var i = 0; i < triggers.Count; i++)
        {
            var data = triggers[i];
            if (data.triggerTimes > 0 || data.trigger.MinDamage > beHitDamage) continue;
            if (data.trigger.TakesOverStep && ownerGroup != null && attackerMethod?.GetModelMethodMainCopyFirst() is { } blow)
                ownerGroup.methodMainModelCopy = blow;
            if (data.trigger.TurnsOnAttacker) TurnOn(attackerMethod?.sourceCha);
            data.trigger.ImplementTrigger(this, data);
        }
    }

    void TurnOn(ClientCha? attacker)
    {
        var id = attacker != null ? attacker.objID : 0;
        SetTarget(id);
        foreach (var step in ownerGroup?.methods ?? []) step.SetTarget(id);
    }
}

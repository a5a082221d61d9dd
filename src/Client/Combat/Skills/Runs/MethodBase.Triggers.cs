using static GlobalDefine;

// When the triggers of a run fire.
public abstract partial class MethodBase
{
    /// <summary>
    /// Starts within starts. What fires at frame 0 may start a further step or unit, and tables may lead back to where they began.
    /// </summary>
    const int MaxNestedStarts = 10;
    static int nestedStarts;
    static bool toldNesting;

    readonly List<SkillTriggerData>[] methodTriggerData = [[], [], [], [], []];

    /// <summary>Kept for the next run with triggers.</summary>
    readonly List<SkillTriggerData> ownData = [];
    int usedData;
    float beHitDamage;

    /// <summary>A trigger for a moment that doesn't exist never fires.</summary>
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
        if (!toldNesting) DebugLogger.LogError("Skill steps or units start each other without end.");
        toldNesting = true;
        return false;
    }

    /// <summary>The last part of every start.</summary>
    protected void FireFirstTriggers()
    {
        nestedStarts++;
        try
        {
            FireTimeTriggers();
        }
        finally
        {
            if (--nestedStarts == 0) toldNesting = false;
        }
    }

    /// <summary>Each trigger fires once at most: what a long frame missed follows in the next ones.</summary>
    protected void FireTimeTriggers()
    {
        var run = globalID;
        var triggers = methodTriggerData[(int)TriggerType.TRIGGER_TYPE_TIME];
        for (var i = 0; i < triggers.Count; i++)
        {
            var data = triggers[i];
            if (!data.trigger.IsDue(data.triggerTimes, methodCurrTime, methodTotalTime)) continue;
            data.trigger.ImplementTrigger(this, data);
            // A jump has begun the step anew, and fired what is due there.
            if (globalID != run) return;
        }
    }

    /// <summary>What a long last frame passes over is lost, but nobody may stay transparent for it.</summary>
    protected void FireLateFades()
    {
        foreach (var data in methodTriggerData[(int)TriggerType.TRIGGER_TYPE_TIME])
            if (data.trigger.MakesSolid && data.trigger.IsDue(data.triggerTimes, methodTotalTime, methodTotalTime)) data.trigger.ImplementTrigger(this, data);
    }

    protected void Fire(TriggerType moment)
    {
        var triggers = methodTriggerData[(int)moment];
        for (var i = 0; i < triggers.Count; i++) triggers[i].trigger.ImplementTrigger(this, triggers[i]);
    }

    /// <summary>After each judgement that found somebody.</summary>
    public void ImplementCollisionTriggers(bool isAttackSuccess)
    {
        var triggers = methodTriggerData[(int)TriggerType.TRIGGER_TYPE_COLLISION];
        for (var i = 0; i < triggers.Count; i++)
            if (isAttackSuccess || !triggers[i].trigger.WantsSuccess) triggers[i].trigger.ImplementTrigger(this, triggers[i]);
    }

    /// <summary>The caster was hurt: parries answer, each once in a run.</summary>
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

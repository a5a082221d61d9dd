using static GlobalDefine;

// Preloads the effects of a skill, including those on its targets and on the units it launches.

public partial class ModelMethodGroup
{
    internal void PrepareEffects()
    {
        var sent = new HashSet<int>();
        foreach (var id in methodMainIDs)
            if (methods.GetModelMethodMainByID(id) is { } step) step.PrepareEffects(step.methodTriggerIDs, sent);
    }
}

public partial class ModelMethodMain
{
    /// <summary>Preloads the effects of this step's hits, triggers and units.</summary>
    /// <param name="triggers">The triggers of the step, or those of the unit whose hits it defines.</param>
    /// <param name="sent">The units that have been visited. This prevents endless loops, because units can launch each other.</param>
    internal void PrepareEffects(int[] triggers, HashSet<int> sent)
    {
        EffectManager.Prepare(hitEffectID);
        foreach (var id in triggers)
        {
            if (methods.GetTriggerByID(id) is not { } trigger) continue;
            if (trigger.TriggerMethod == TriggerMethod.TRIGGER_METHOD_EFFECT) EffectManager.Prepare(trigger.EffectId);
            if (!trigger.SendsUnits || !sent.Add(trigger.UnitId) || methods.GetModelMethodUnitByID(trigger.UnitId) is not { } unit) continue;
            EffectManager.Prepare(unit.effectID);
            unit.Step?.PrepareEffects(unit.methodTriggerIDs, sent);
        }
    }
}

using static GlobalDefine;

// What a skill shows: its steps, those whom they strike, and what they send out. Made ready before the first blow.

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
    /// <param name="triggers">Of the step, or of the unit whose blows it describes.</param>
    /// <param name="sent">The units that were met: they may lead back to themselves.</param>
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

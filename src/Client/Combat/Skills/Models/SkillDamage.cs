using static GlobalDefine;
using static MethodManager;

// The total damage of a skill, as shown in windows. It includes all hits of its steps and of the units they launch.

public partial class ModelPlayerSkill
{
    public float GetPlayerSkillDamage(int level, int talent, DamageType damageType) => GetModelMethodGroup(talent)?.GetMethodMainDamage(level, damageType) ?? 0f;
}

public partial class ModelMethodGroup
{
    public float GetMethodMainDamage(int level, DamageType damageType)
    {
        var sum = 0f;
        foreach (var id in methodMainIDs) sum += methods.GetModelMethodMainByID(id)?.GetMethodMainDamage(level, damageType) ?? 0f;
        return sum;
    }
}

public partial class ModelMethodMain
{
    public float GetMethodMainDamage(int level, DamageType damageType)
    {
        var sum = 0f;
        Span<bool> counted = stackalloc bool[byte.MaxValue + 1];
        foreach (var id in methodTriggerIDs)
        {
            if (methods.GetTriggerByID(id) is not { } trigger) continue;
            sum += trigger.TriggerMethod switch
            {
                TriggerMethod.TRIGGER_METHOD_COLLISIONJUDGE => DamageOfBlows(trigger, level, damageType),
                TriggerMethod.TRIGGER_METHOD_METHODUNIT => DamageOfUnits(trigger, 1, counted, level, damageType),
                TriggerMethod.TRIGGER_METHOD_RANDOMMETHODUNITS or TriggerMethod.TRIGGER_METHOD_CIRCLEMETHODUNITS =>
                    DamageOfUnits(trigger, trigger.UnitCount, counted, level, damageType),
                _ => 0f,
            };
        }
        return sum;
    }

    internal float DamageOfBlows(SkillTrigger trigger, int level, DamageType damageType) =>
        damageCalcCent * GetDamage(level, damageType) * (hitOnce ? 1 : trigger.GetTriggerTimes());

    float GetDamage(int level, DamageType damageType) => damageType switch
    {
        DamageType.DAMAGETYPE_PHYSIC => GetPhysicDamage(level),
        DamageType.DAMAGETYPE_PHYSICCENT => GetPhysicDamageCent(level),
        DamageType.DAMAGETYPE_MAGIC => GetMagicDamage(level),
        DamageType.DAMAGETYPE_MAGICCENT => GetMagicDamageCent(level),
        _ => 0f,
    };

    /// <summary>Returns the total damage of the units that a trigger launches.</summary>
    /// <param name="count">The number of units launched each time the trigger fires.</param>
    /// <param name="counted">The unit groups that have been counted. If a step hits each target only once, its whole group counts as one hit.</param>
    float DamageOfUnits(SkillTrigger trigger, int count, Span<bool> counted, int level, DamageType damageType)
    {
        if (count < 1 || methods.GetModelMethodUnitByID(trigger.UnitId) is not { Step: { } step } unit) return 0f;
        var group = trigger.UnitGroup;
        var strikesOnce = step.hitOnce && group != 0;
        if (strikesOnce && counted[group]) return 0f;
        counted[group] = group != 0;
        return unit.GetMethodUnitDamage(level, damageType) * (strikesOnce ? 1 : trigger.GetTriggerTimes() * count);
    }
}

public partial class ModelMethodUnit
{
    /// <summary>Prevents endless recursion when a unit's triggers launch the same unit again.</summary>
    bool isBeingSummed;

    public float GetMethodUnitDamage(int level, DamageType damageType)
    {
        if (isBeingSummed || Step is not { } step) return 0f;
        isBeingSummed = true;
        var sum = 0f;
        foreach (var id in methodTriggerIDs)
        {
            if (methods.GetTriggerByID(id) is not { } trigger) continue;
            if (trigger.TriggerMethod == TriggerMethod.TRIGGER_METHOD_COLLISIONJUDGE) sum += step.DamageOfBlows(trigger, level, damageType);
            else if (trigger.TriggerMethod == TriggerMethod.TRIGGER_METHOD_METHODUNIT)
                sum += methods.GetModelMethodUnitByID(trigger.UnitId)?.GetMethodUnitDamage(level, damageType) ?? 0f;
        }
        isBeingSummed = false;
        return sum;
    }
}

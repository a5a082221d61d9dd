using GCGame.Table;

/// <summary>
/// Skill data from the tables. A player skill refers to a group, which is a sequence of steps. Each step has triggers. They can launch units (such as
/// projectiles), which refer to a step of their own. The models are created once, shared, and never changed.
/// </summary>
public class MethodManager
{
    public enum DamageType { DAMAGETYPE_PHYSIC = 0, DAMAGETYPE_PHYSICCENT = 1, DAMAGETYPE_MAGIC = 2, DAMAGETYPE_MAGICCENT = 3 }

    public readonly bool loadAllOnInit = true;
    public readonly ModelPool<ModelMethodMain> modelMethodMainPool;
    public readonly ModelPool<SkillTrigger> methodTriggerPool;
    public readonly ModelPool<ModelMethodGroup> modelMethodGroupPool;
    public readonly ModelPool<ModelMethodUnit> modelMethodUnitPool;
    public readonly ModelPool<ModelPlayerSkill> modelPlayerSkillPool;

    /// <summary>The costs of learning skills, keyed by skill level.</summary>
    public readonly ModelPool<SkillLearnCost> modelPlayerSkillLearnCostPool;

    /// <summary>The learnable skills, keyed by profession.</summary>
    public readonly ModelPool<SkillLearn> modelPlayerSkillLearnPool;

    public MethodManager()
    {
        methodTriggerPool = new(static id => new SkillTrigger() is var trigger && trigger.InitTrigger(id) ? trigger : null);
        modelMethodMainPool = new(id => TableManager.GetMethodMainByID(id, 0) is { } row ? new ModelMethodMain(row, this) : null);
        modelMethodGroupPool = new(id => TableManager.GetMethodGroupByID(id, 0) is { } row ? new ModelMethodGroup(row, this) : null);
        modelMethodUnitPool = new(id => TableManager.GetMethodUnitByID(id, 0) is { } row ? new ModelMethodUnit(row, this) : null);
        modelPlayerSkillPool = new(id => TableManager.GetPlayerSkillByID(id, 0) is { } row ? new ModelPlayerSkill(row, this) : null);
        modelPlayerSkillLearnCostPool = new(static id => TableManager.GetPlayerSkillCostByID(id, 0) is { } row ? new SkillLearnCost(row) : null);
        modelPlayerSkillLearnPool = new(static id => TableManager.GetPlayerLearnSkillByID(id, 0) is { } row ? new SkillLearn(row) : null);
    }

    /// <summary>Loads all models so that using a skill never waits for a table.</summary>
    public void Init()
    {
        if (!loadAllOnInit) return;
        methodTriggerPool.Fill(TableManager.GetMethodTrigger().Keys);
        modelMethodMainPool.Fill(TableManager.GetMethodMain().Keys);
        modelMethodGroupPool.Fill(TableManager.GetMethodGroup().Keys);
        modelMethodUnitPool.Fill(TableManager.GetMethodUnit().Keys);
        modelPlayerSkillPool.Fill(TableManager.GetPlayerSkill().Keys);
        modelPlayerSkillLearnCostPool.Fill(TableManager.GetPlayerSkillCost().Keys);
        modelPlayerSkillLearnPool.Fill(TableManager.GetPlayerLearnSkill().Keys);
    }

    /// <summary>Releases the characters that triggers refer to. Called at the end of a scene.</summary>
    internal void ForgetTargets()
    {
        foreach (var trigger in methodTriggerPool.Values) trigger.ForgetTargets();
    }

    public SkillTrigger? GetTriggerByID(int triggerID) => methodTriggerPool.Get(triggerID);
    public ModelMethodMain? GetModelMethodMainByID(int id) => modelMethodMainPool.Get(id);
    public ModelMethodGroup? GetModelMethodGroupByID(int id) => modelMethodGroupPool.Get(id);
    public ModelMethodUnit? GetModelMethodUnitByID(int id) => modelMethodUnitPool.Get(id);
    public ModelPlayerSkill? GetModelPlayerSkillByID(int id) => modelPlayerSkillPool.Get(id);
    public SkillLearnCost? GetModelPlayerSkillCostByID(int skillLevel) => modelPlayerSkillLearnCostPool.Get(skillLevel);
    public SkillLearn? GetModelPlayerLearnSkillsByID(int profession) => modelPlayerSkillLearnPool.Get(profession);

    public ModelPlayerSkill? GetModelPlayerSkillByMethodGroupID(int groupID) =>
        GetModelMethodGroupByID(groupID) is { } group ? GetModelPlayerSkillByID(group.playerSkillID) : null;
}

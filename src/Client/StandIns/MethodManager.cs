// Stand-in: no skill models are built.
public class MethodManager
{
    public void Init() { }
    /// <summary>
    /// Null for each ID, as with GetModelPlayerSkillByID, so callers must manage without a model.
    /// </summary>
    public ModelMethodMain? GetModelMethodMainByID(int id) => null;
    public ModelPlayerSkill? GetModelPlayerSkillByID(int modelPlayerSkillID) => null;
}

public class ModelPlayerSkill
{
    public GlobalDefine.SkillType skillType;
    public int skillId;
    /// <summary>
    /// Gives 0 for each talent, whatever skillId holds.
    /// </summary>
    public int GetMethodGroupId(int talent) => 0;
}

public class ModelMethodMain;

// Stand-in: no skill models are built.
public class MethodManager
{
    public readonly Dictionary<int, ModelPlayerSkill> modelPlayerSkillPool = [];
    public void Init() { }
    public ModelMethodMain? GetModelMethodMainByID(int id) => null;
    /// <summary>
    /// An ID that is not in the dictionary gives null, so callers must check the result.
    /// </summary>
    public ModelPlayerSkill? GetModelPlayerSkillByID(int modelPlayerSkillID) => modelPlayerSkillPool.GetValueOrDefault(modelPlayerSkillID);
}

public class ModelPlayerSkill
{
    public GlobalDefine.SkillType skillType;
    public short skillID;
    public int skillGroupID;
    /// <summary>
    /// The talent does not change the result: with a skillGroupID of 12, talents 0 and 3 both give
    /// 12.
    /// </summary>
    public int GetMethodGroupId(int talent) => skillGroupID;
}

public class ModelMethodMain
{
    public int methodMainID;
}

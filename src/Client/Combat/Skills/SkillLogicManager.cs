// Stand-in: skills are neither learned nor cooled down.
public class SkillLogicManager
{
    public int[] OwnSkillInfo { get; } = [.. Enumerable.Repeat(-1, GlobalDefine.MAX_SKILLNUM)];
    public Dictionary<short, object> SkillLearnList { get; } = [];
    public void Update(float delta) { }
    public short GetSkillLevel(int skillId) => 0;
    public int GetSkillTalent(int skillId) => 0;
    public bool IsSkillConfiged(int skillId) => skillId >= 0 && OwnSkillInfo.Contains(skillId);
    public bool IsSkillIndexConfig(int skillIndex) => skillIndex >= 0 && skillIndex < OwnSkillInfo.Length && OwnSkillInfo[skillIndex] >= 0;
}

using GCGame.Table;

namespace Server.Combat;

/// <summary>What the tables say of learning skills.</summary>
static class SkillBook
{
    /// <summary>Talent 0 is the skill itself; others put a group of their own in its place.</summary>
    public static int GroupOf(Tab_PlayerSkill skill, int talent) =>
        talent > 0 && talent <= skill.SkillTalentGroupIDsLength ? skill.SkillTalentGroupIDs[talent - 1] : skill.SkillGroupID;

    public static bool CanRise(Tab_PlayerSkill skill, int skillLevel, int playerLevel) =>
        skillLevel < skill.SkillLevelNum && playerLevel >= Rules.Growth.NeededLevel(skill.SkillLevelReq, skill.SkillLevelReqStep, skillLevel + 1);
}

using GCGame.Table;

namespace Server.Combat;

/// <summary>The rules for learning skills.</summary>
static class SkillBook
{
    /// <summary>
    /// Returns the ID of the group of steps that the skill uses with a talent. Talent 0 is the skill itself, and other talents replace its steps.
    /// </summary>
    public static int GroupOf(Tab_PlayerSkill skill, int talent) =>
        talent > 0 && talent <= skill.SkillTalentGroupIDsLength ? skill.SkillTalentGroupIDs[talent - 1] : skill.SkillGroupID;

    public static bool CanRise(Tab_PlayerSkill skill, int skillLevel, int playerLevel) =>
        skillLevel < skill.SkillLevelNum && playerLevel >= Rules.Growth.NeededLevel(skill.SkillLevelReq, skill.SkillLevelReqStep, skillLevel + 1);
}

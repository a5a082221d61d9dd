using Engine;
using static GlobalDefine;

// Chooses the next skill for monsters and auto-combat.
public partial class ClientCha
{
    /// <summary>If above 0, the character only uses this skill group.</summary>
    public int AIMustUseMethodGroupID;

    /// <summary>A check that lets the tutorial forbid skills. Returns false for skills that must not be used.</summary>
    public Predicate<int>? XinShouGuan_UserCheckCanUseSkill;

    readonly List<ModelMethodGroup> canRandSkillGroups = [], canRandNormalAttackGroups = [];

    /// <summary>Picks a usable skill at random, using the weights in the table. Normal attacks are only used if there is nothing else.</summary>
    public ModelMethodGroup? AIChooseSkill()
    {
        if (AIMustUseMethodGroupID > 0) return Models.GetModelMethodGroupByID(AIMustUseMethodGroupID);
        canRandSkillGroups.Clear();
        canRandNormalAttackGroups.Clear();
        foreach (var id in OwnGroups ?? [])
        {
            if (Models.GetModelMethodGroupByID(id) is not { } group) continue;
            var isNormalAttack = false;
            if (bMainPlayer && !IsForAutoFight(group, out isNormalAttack)) continue;
            if (!CanUseSkill(id, true) || XinShouGuan_UserCheckCanUseSkill?.Invoke(id) == false) continue;
            if (group is { aiUseSkillType: AIUseSkillType.AI_USESKILLTYPE_NORMAL, aiUseSkillProbability: > 0 })
                (isNormalAttack ? canRandNormalAttackGroups : canRandSkillGroups).Add(group);
        }
        return Draw(canRandSkillGroups) ?? Draw(canRandNormalAttackGroups);
    }

    /// <summary>Whether auto-combat may use a skill group. The player must have learned the skill, and the group must belong to the selected talent.</summary>
    bool IsForAutoFight(ModelMethodGroup group, out bool isNormalAttack)
    {
        isNormalAttack = false;
        if (clientCI?.SkillManager is not { } book || !book.IsSkillLearn(group.playerSkillID)
            || Models.GetModelPlayerSkillByID(group.playerSkillID) is not { } skill
            || skill.GetMethodGroupId(book.GetSkillTalent(skill.skillID)) != group.methodGroupID) return false;
        isNormalAttack = skill.skillType == SkillType.SKILLTYPE_ATTACK;
        return skill.skillType switch
        {
            SkillType.SKILLTYPE_NORMAL_SKILL => PlayerPreferenceData.AutoFightUseSkill && book.IsAutoFightSkillConfig(skill.skillID),
            SkillType.SKILLTYPE_EX_SKILL => PlayerPreferenceData.AutoFightUseEX,
            _ => true,
        };
    }

    static ModelMethodGroup? Draw(List<ModelMethodGroup> groups)
    {
        var sum = 0;
        foreach (var group in groups) sum += group.aiUseSkillProbability;
        var drawn = sum > 0 ? Dice.Range(0, sum) : 0;
        foreach (var group in groups)
            if ((drawn -= group.aiUseSkillProbability) < 0) return group;
        return null;
    }

    /// <summary>Returns the range in which auto-combat searches for enemies. <see cref="int.MaxValue"/> means no limit.</summary>
    public int GetAutoFightRange() => bMainPlayer && PlayerPreferenceData.AutoFightRange is >= 0 and var range ? range : int.MaxValue;
}

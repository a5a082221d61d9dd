/*
 * Copies one row of the skill table into read-only fields and answers questions about the skill by
 * talent and level. A talent number first selects a method group, and MethodManager looks that
 * group up. The group supplies the base mana, rage and cooldown values. The row supplies the
 * increases per level for mana and cooldown, and Growth combines base and increase. An unknown
 * group yields zero costs instead of an error, so callers need no check of their own.
 */
using GCGame.Table;
using Rules;
using Scripting;
using static GlobalDefine;

/// <summary>A skill that players can learn, with its talents. Talent 0 is the basic skill. Other talents replace its skill group.</summary>
public partial class ModelPlayerSkill(Tab_PlayerSkill row, MethodManager methods)
{
    public readonly short skillID = row.SkillId;
    public readonly string skillName = row.SkillName;
    public readonly int skillGroupID = row.SkillGroupID;
    public readonly string skillDesc = Text(row.SkillDesc), skillExplainDesc = Text(row.SkillExplainDesc);
    public readonly SkillType skillType = (SkillType)row.SkillType;
    [HideFromScripts] public readonly short skillLevelReq = row.SkillLevelReq, skillLevelReqStep = row.SkillLevelReqStep;
    public readonly short skillLevelNum = row.SkillLevelNum;
    public readonly string skillIconID = row.SkillIcon;

    // One entry per talent. Index 0 is talent 1.
    public readonly int[] skillTalentGroupIDs = row.SkillTalentGroupIDs;
    public readonly string[] skillTalentNames = row.SkillTalentNames;
    public readonly int[] skillTalentDescs = row.SkillTalentDescs, skillTalentLevelReqs = row.SkillTalentLevelReqs;
    public readonly string[] skillTalentIcons = row.SkillTalentIcons;

    public readonly float skillComboShift = row.SkillComboShift;
    public readonly short skillComboLimit = row.SkillComboLimit;

    // Increases per skill level.
    public readonly short skillManaCostIncrease = row.ManaCostIncrease, skillCoolDownIncrease = row.CoolDownIncrease;
    public readonly short hitDamageStep = row.HitDamageStep, hitDamageCentStep = row.HitDamageCentStep;
    public readonly short hitDamageAPStep = row.HitDamageAPStep, hitDamageCentAPStep = row.HitDamageCentAPStep;

    public readonly string skillLearnIconID = row.SkillLearnIcon;
    public readonly int[] skillLabel = row.SkillLabel;

    /// <summary>
    /// Wraps the ID as a dictionary key, so 1203 becomes "#{1203}". The doubled braces in the
    /// format stand for literal ones.
    /// </summary>
    static string Text(int id) => StrDictionary.GetClientDictionaryString($"#{{{id}}}");

    /// <summary>
    /// Talent 0, a negative talent or one beyond the list falls back to the basic skill's group.
    /// </summary>
    public int GetMethodGroupId(int talent) => OfTalent(skillTalentGroupIDs, talent, skillGroupID);
    public ModelMethodGroup? GetModelMethodGroup(int talent) => methods.GetModelMethodGroupByID(GetMethodGroupId(talent));
    public string GetTalentName(int talent) => OfTalent(skillTalentNames, talent, "");
    /// <summary>
    /// The list holds text IDs, so the bounds check must come before the lookup. Without a talent
    /// there is no ID to translate.
    /// </summary>
    public string GetTalentDesc(int talent) => HasTalent(skillTalentDescs, talent) ? Text(skillTalentDescs[talent - 1]) : "";
    /// <summary>
    /// Returns -1 if the talent does not exist, which keeps it distinct from a requirement of 0.
    /// </summary>
    public int GetTalentLevelReq(int talent) => OfTalent(skillTalentLevelReqs, talent, -1);
    public string GetTalentIcon(int talent) => OfTalent(skillTalentIcons, talent, "");

    /// <summary>
    /// Talents count from 1 and the arrays from 0. With three entries, talent 3 reads index 2,
    /// while talents 0 and 4 are rejected.
    /// </summary>
    static bool HasTalent<T>(T[] list, int talent) => talent > 0 && talent <= list.Length;
    static T OfTalent<T>(T[] list, int talent, T without) => HasTalent(list, talent) ? list[talent - 1] : without;

    /// <summary>Returns the number of talents for which all data is present.</summary>
    public int GetTalentNum() => new[]
    {
        skillTalentGroupIDs.Length, skillTalentNames.Length, skillTalentDescs.Length, skillTalentLevelReqs.Length, skillTalentIcons.Length,
    }.Min();

    public int[] GetSkillLabel() => skillLabel;

    public bool IsCouldConfig() => skillType == SkillType.SKILLTYPE_NORMAL_SKILL;
    public bool IsHasTalent() => skillType == SkillType.SKILLTYPE_NORMAL_SKILL;
    public bool IsCouldLearn() =>
        skillType is not (SkillType.SKILLTYPE_QIBAO_SKILL or SkillType.SKILLTYPE_SIDEWAY or SkillType.SKILLTYPE_DEFEND_SKILL);

    /// <summary>Returns the character level required for a skill level.</summary>
    public int getSkillNextLevelReq(int nextLevel) => Growth.NeededLevel(skillLevelReq, skillLevelReqStep, nextLevel);
    public bool IsSkillMaxed(int level) => level >= skillLevelNum;

    /// <summary>
    /// The cast drops any fraction of the grown cost. The cooldown below keeps its fraction.
    /// </summary>
    public int getSkillManaCost(int level, int talent) =>
        GetModelMethodGroup(talent) is { } group ? (int)Growth.Cost(group.manaPointCost, skillManaCostIncrease, level) : 0;
    /// <summary>
    /// Rage comes straight from the talent's group, so the skill level does not change it.
    /// </summary>
    public int getSkillRageCost(int level, int talent) => GetModelMethodGroup(talent)?.ragePointCost ?? 0;
    public float getSkillCoolDown(int level, int talent) =>
        GetModelMethodGroup(talent) is { } group ? Growth.Cost(group.coolDown, skillCoolDownIncrease, level) : 0f;
}

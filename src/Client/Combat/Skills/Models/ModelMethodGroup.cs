using GCGame.Table;
using Rules;
using static GlobalDefine;

/// <summary>The steps and costs of a skill, and whether it can interrupt other skills. A player skill has one group for each talent.</summary>
public partial class ModelMethodGroup(Tab_MethodGroup row, MethodManager methods)
{
    public readonly int methodGroupID = row.GroupId;

    /// <summary>The number of the cooldown timer. Groups with the same number share their cooldown.</summary>
    public readonly int coolDownIndex = row.CoolDownIdx;

    /// <summary>The cooldown in seconds at the first level.</summary>
    public readonly float coolDown = row.CoolDown;

    /// <summary>Whether the steps follow each other automatically, without further button presses.</summary>
    public readonly bool autoPlaySkill = row.AutoPlaySkill != 0;
    public readonly bool forceUseSkill = row.ForceUseSkill != 0, breakOtherSkill = row.BreakOtherSkill != 0;
    public readonly bool canNotBreakByOtherSkill = row.CanNotBreakByOtherSkill != 0;

    /// <summary>Whether the character can walk while using the skill.</summary>
    public readonly bool canMove = row.CanMove != 0;

    public readonly int aiUseSkillProbability = row.AIUseSkillProbability;
    public readonly float aiUseSkillDistance = row.AIUseSkillDistance;
    public readonly AIUseSkillType aiUseSkillType = (AIUseSkillType)(int)row.AIUseSkillType;
    public readonly int manaPointCost = row.ManaPointCost, ragePointCost = row.RagePointCost;
    public readonly int playerSkillID = row.SkillId;
    public readonly int[] methodMainIDs = row.Methods;

    ModelPlayerSkill? Skill => methods.GetModelPlayerSkillByID(playerSkillID);

    /// <summary>Returns the mana cost at a skill level. Only players' skills cost mana.</summary>
    public int GetMethodGroupManaCost(int level) => Skill is { } skill ? (int)Growth.Cost(manaPointCost, skill.skillManaCostIncrease, level) : 0;

    public float GetMethodGroupCoolDown(int level) => Growth.Cost(coolDown, Skill?.skillCoolDownIncrease ?? 0, level);

    public int GetLastMethodMainID() => methodMainIDs.Length > 0 ? methodMainIDs[^1] : -1;
}

using GCGame.Table;
using Rules;
using static GlobalDefine;

/// <summary>A skill as characters use it: its steps, what it costs, and what it may interrupt.</summary>
public partial class ModelMethodGroup(Tab_MethodGroup row, MethodManager methods)
{
    public readonly int methodGroupID = row.GroupId;

    /// <summary>Groups of one timer cool down together.</summary>
    public readonly int coolDownIndex = row.CoolDownIdx;

    /// <summary>Seconds.</summary>
    public readonly float coolDown = row.CoolDown;

    /// <summary>Steps follow each other without a further press.</summary>
    public readonly bool autoPlaySkill = row.AutoPlaySkill != 0;
    public readonly bool forceUseSkill = row.ForceUseSkill != 0, breakOtherSkill = row.BreakOtherSkill != 0;
    public readonly bool canNotBreakByOtherSkill = row.CanNotBreakByOtherSkill != 0;

    /// <summary>The caster may walk meanwhile.</summary>
    public readonly bool canMove = row.CanMove != 0;

    public readonly int aiUseSkillProbability = row.AIUseSkillProbability;
    public readonly float aiUseSkillDistance = row.AIUseSkillDistance;
    public readonly AIUseSkillType aiUseSkillType = (AIUseSkillType)(int)row.AIUseSkillType;
    public readonly int manaPointCost = row.ManaPointCost, ragePointCost = row.RagePointCost;
    public readonly int playerSkillID = row.SkillId;
    public readonly int[] methodMainIDs = row.Methods;

    ModelPlayerSkill? Skill => methods.GetModelPlayerSkillByID(playerSkillID);

    /// <summary>Only players' skills cost mana.</summary>
    public int GetMethodGroupManaCost(int level) => Skill is { } skill ? (int)Growth.Cost(manaPointCost, skill.skillManaCostIncrease, level) : 0;

    public float GetMethodGroupCoolDown(int level) => Growth.Cost(coolDown, Skill?.skillCoolDownIncrease ?? 0, level);

    public int GetLastMethodMainID() => methodMainIDs.Length > 0 ? methodMainIDs[^1] : -1;
}

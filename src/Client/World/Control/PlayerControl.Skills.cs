using Engine;
using static GlobalDefine;

public partial class PlayerControl
{
    enum Press { None, Slot, NewBie, Test }

    const int NormalAttack = 8, LightSkill = 9, Ultimate = 10, SideStep = 11;
    const int TestSideStep = 7, NoManaNotice = 6340;

    /// <summary>A skill that could not be used and is tried again for a short time. What the index refers to depends on <see cref="waiting"/>.</summary>
    public int needReuseSkillIndex = -1;
    public bool reuseSkillScanTarget = true;
    public float reuseSkillTime;
    Press waiting;

    /// <summary>Uses the skill in a slot. If the direction is zero, it is chosen automatically.</summary>
    public bool OnSkillButton(int skillIndex, bool scanTarget, bool isReuseSkill, Vector3 forceUseDir) =>
        clientCha != null && OwnSkill(skillIndex) is { } skill && Use(GroupOf(skill), Press.Slot, skillIndex, scanTarget, isReuseSkill, forceUseDir);

    /// <summary>Like <see cref="OnSkillButton"/>, but takes a skill ID.</summary>
    public bool OnNewBieSkillButton(int skillId, bool scanTarget, bool isReuseSkill, Vector3 forceUseDir) =>
        clientCha != null && skillId >= 0 && Model(skillId) is { } skill && Use(GroupOf(skill), Press.NewBie, skillId, scanTarget, isReuseSkill, forceUseDir);

    /// <summary>Like <see cref="OnSkillButton"/>, but takes an index in the character's own skill list.</summary>
    public bool OnTestSkillButton(int skillId, bool scanTarget, bool isReuseSkill, Vector3 forceUseDir) =>
        clientCha != null && Use(clientCha.GetMethodGroupIDByIndex(skillId), Press.Test, skillId, scanTarget, isReuseSkill, forceUseDir);

    /// <summary>Called when a button on the skill bar is pressed. Shows a notice if there is not enough mana.</summary>
    public bool PressSkillButton(int skillIndex, bool scanTarget)
    {
        if (isInTestScnen)
        {
            OnTestSkillButton(skillIndex, scanTarget, false, Vector3.Zero);
            return true;
        }
        if (!HasSkillInSlot(skillIndex)) return false;
        if (OnSkillButton(skillIndex, scanTarget, false, Vector3.Zero)) return true;
        if (UseSkillManaPointState(skillIndex) == 0) CentreNoticeLogic.AddNotice(NoManaNotice, []);
        return false;
    }

    public bool OnDodgeSkillButton(Vector3 dodgeDirection)
    {
        if (isInTestScnen) return OnTestSkillButton(TestSideStep, false, true, dodgeDirection);
        if (GameManager.gameManager.RunningScene != (int)SCENE_DEFINE.SCENE_NEWGUIDE) return OnSkillButton(SideStep, false, true, dodgeDirection);
        return NewBieSkillBarLogic.Instance.Lives(out var bar) && OnNewBieSkillButton(bar.MySkillBarInfo[SideStep].SkillIndex, false, true, dodgeDirection);
    }

    public void OnDefButton(bool press) { }

    public bool IsSkillBtnConfiged(int skillIndex) => OwnSkill(skillIndex) != null;
    public bool IsSkillBtnCofiged(int skillIndex) => clientCha != null && IsSkillBtnConfiged(skillIndex);

    /// <summary>Returns 1 if there is enough mana for the skill, 0 if not, and -1 if the slot is empty.</summary>
    public int UseSkillManaPointState(int skillIndex) =>
        clientCha == null || OwnSkill(skillIndex) is not { } skill ? -1 : clientCha.IsUseSkillManaPointOk(GroupOf(skill)) ? 1 : 0;

    bool Use(int group, Press kind, int number, bool scanTarget, bool isRetry, Vector3 direction)
    {
        if (direction == Vector3.Zero) direction = GetUseSkillDirection(group, scanTarget);
        if (clientCha.SendSkill(group, direction, 0, -1))
        {
            ForgetPress();
            return true;
        }
        if (!isRetry) (waiting, needReuseSkillIndex, reuseSkillScanTarget, reuseSkillTime) = (kind, number, scanTarget, TRY_REUSE_SKILL_TIME);
        return false;
    }

    void UpdateReuseSkill(float seconds)
    {
        if (needReuseSkillIndex < 0 || reuseSkillTime <= 0f) return;
        reuseSkillTime -= seconds;
        if (reuseSkillTime <= 0f)
        {
            ForgetPress();
            return;
        }
        _ = waiting switch
        {
            Press.NewBie => OnNewBieSkillButton(needReuseSkillIndex, reuseSkillScanTarget, true, Vector3.Zero),
            Press.Test => OnTestSkillButton(needReuseSkillIndex, reuseSkillScanTarget, true, Vector3.Zero),
            _ => OnSkillButton(needReuseSkillIndex, reuseSkillScanTarget, true, Vector3.Zero),
        };
    }

    void ForgetPress() => (waiting, needReuseSkillIndex, reuseSkillScanTarget, reuseSkillTime) = (Press.None, -1, true, 0f);

    static bool HasSkillInSlot(int slot) =>
        ClientCI.GetClientCI() is { } data && slot >= 0 && slot < data.SkillManager.OwnSkillInfo.Length && data.SkillManager.OwnSkillInfo[slot] >= 0;

    static ModelPlayerSkill? OwnSkill(int slot) => HasSkillInSlot(slot) ? Model(ClientCI.GetClientCI()!.SkillManager.OwnSkillInfo[slot]) : null;
    static ModelPlayerSkill? Model(int skillId) => GameManager.gameManager.MethodManager?.GetModelPlayerSkillByID(skillId);

    static int GroupOf(ModelPlayerSkill skill) => skill.GetMethodGroupId(ClientCI.GetClientCI()?.SkillManager.GetSkillTalent(skill.skillID) ?? 0);
}

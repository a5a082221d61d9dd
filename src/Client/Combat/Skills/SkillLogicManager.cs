using GCGame.Table;
using Scripting;
using static GlobalDefine;

/// <summary>The main player's learned skills, skill bar slots and cooldowns. Most of this data is set by scripts.</summary>
public class SkillLogicManager
{
    public class SPlayerSkillUnit(short level, short talent)
    {
        public short iLevel = level;

        /// <summary>The selected talent. 0 is the basic skill.</summary>
        public short iTalent = talent;
        public bool iAutoFightSkillConfig;
    }

    public const int MAX_COOLDOWN_TIMER_NUM = 16;

    /// <summary>The number of updates between two checks for skills that can be learned.</summary>
    const int UpdatesPerLook = 20;
    const int LevelTooLow = 5399, ItemsMissing = 5401, MoneyMissing = 7813;

    /// <summary>The remaining cooldowns in seconds. Skill groups with the same index share one.</summary>
    readonly float[] coolDownTimer = new float[MAX_COOLDOWN_TIMER_NUM];
    readonly Dictionary<short, SPlayerSkillUnit> m_SkillLearnList = [];
    readonly Dictionary<short, bool> m_AutoFightSkillConfigList = [];
    readonly int[] m_OwnSkillInfo = new int[MAX_SKILLNUM];
    int count;

    public SkillLogicManager() => CleanUpOwnSkillInfo();

    public Dictionary<short, SPlayerSkillUnit> SkillLearnList => m_SkillLearnList;
    public Dictionary<short, bool> AutoFightSkillConfigList => m_AutoFightSkillConfigList;

    /// <summary>Gets or sets the skill ID in each slot, or -1 if it is empty. If the new list is shorter, the remaining slots are emptied.</summary>
    public int[] OwnSkillInfo
    {
        get => m_OwnSkillInfo;
        set
        {
            int[] slots = [.. value.Take(MAX_SKILLNUM)];
            CleanUpOwnSkillInfo();
            slots.CopyTo(m_OwnSkillInfo, 0);
        }
    }

    [HideFromScripts] public void CleanUpOwnSkillInfo() => Array.Fill(m_OwnSkillInfo, -1);
    public bool IsSkillConfiged(int skillId) => skillId >= 0 && m_OwnSkillInfo.Contains(skillId);
    public bool IsSkillIndexConfig(int skillIndex) => (uint)skillIndex < MAX_SKILLNUM && m_OwnSkillInfo[skillIndex] >= 0;
    public void ReadConfigSkills() => Scripts.Call("SkillDataManager.ReadSkill");

    /// <summary>Returns the entry of a skill, creating it if there is none. Setting a talent therefore also marks the skill as learned.</summary>
    SPlayerSkillUnit Learned(short skillId) =>
        m_SkillLearnList.TryGetValue(skillId, out var unit) ? unit : m_SkillLearnList[skillId] = new SPlayerSkillUnit(1, 0);

    SPlayerSkillUnit? Find(int skillId) => m_SkillLearnList.GetValueOrDefault((short)skillId);

    public void SetSkillLevel(short skillId, short level)
    {
        Learned(skillId).iLevel = level;
        PrepareEffects(skillId);
    }

    public void SetSkillTalent(short skillId, short talent)
    {
        Learned(skillId).iTalent = talent;
        PrepareEffects(skillId);
    }

    void PrepareEffects(short skillId)
    {
        if (Models?.GetModelPlayerSkillByID(skillId)?.GetModelMethodGroup(GetSkillTalent(skillId)) is { } group) group.PrepareEffects();
    }

    /// <summary>Preloads the effects of all learned skills. This is repeated in each scene, because scene changes unload effects.</summary>
    internal void PrepareEffects()
    {
        foreach (var id in m_SkillLearnList.Keys) PrepareEffects(id);
    }

    public short GetSkillLevel(int skillId) => Find(skillId)?.iLevel ?? 0;
    public short GetSkillTalent(int skillId) => Find(skillId)?.iTalent ?? 0;
    public bool IsSkillLearn(int skillId) => GetSkillLevel(skillId) > 0;
    public void SetAutoFightSkillConfig(short skillId, bool isConfig) => m_AutoFightSkillConfigList[skillId] = isConfig;
    public bool IsAutoFightSkillConfig(int skillId) => m_AutoFightSkillConfigList.GetValueOrDefault((short)skillId);

    static MethodManager? Models => GameManager.gameManager != null ? GameManager.gameManager.MethodManager : null;

    public bool IsCareerSkill(int skillId, int career) => Models?.GetModelPlayerLearnSkillsByID(career)?.IsSkillCouldOwn(skillId) == true;

    public bool SetCoolDown(int index, float seconds)
    {
        if ((uint)index >= MAX_COOLDOWN_TIMER_NUM) return false;
        coolDownTimer[index] = MathF.Max(seconds, 0f);
        return true;
    }

    public float GetCoolDown(int index) => (uint)index < MAX_COOLDOWN_TIMER_NUM ? coolDownTimer[index] : 0f;

    public void Update(float delta)
    {
        for (var i = 0; i < coolDownTimer.Length; i++)
            if (coolDownTimer[i] > 0f) coolDownTimer[i] = MathF.Max(coolDownTimer[i] - delta, 0f);
        if (++count < UpdatesPerLook) return;
        count = 0;
        UpdateSkill();
    }

    /// <summary>Checks whether any skill can be learned or upgraded, for the marker on the skill window's button.</summary>
    public void UpdateSkill()
    {
        if (ClientCI.GetClientCI() is not { } player || Models is not { } models
            || models.GetModelPlayerLearnSkillsByID(player.GetAtb(CharAtb.ChgAtb_Profesion)) is not { } own) return;
        player.isHaveSkillLearnOrUp = false;
        foreach (var id in own.skillsListCached)
        {
            if (models.GetModelPlayerSkillByID(id) is not { } skill || !skill.IsCouldLearn() || !IsCouldLevelUp(skill, false)) continue;
            player.isHaveSkillLearnOrUp = true;
            return;
        }
    }

    /// <summary>Whether the player meets the requirements for the next level of a skill.</summary>
    /// <param name="isTip">Whether to show the player what is missing.</param>
    public bool IsCouldLevelUp(ModelPlayerSkill? skill, bool isTip)
    {
        if (skill is null || ClientCI.GetClientCI() is not { } player) return false;
        int level = GetSkillLevel(skill.skillID), next = level + 1;
        if (skill.IsSkillMaxed(level)) return false;
        if (player.GetAtb(CharAtb.ChgAtb_Level) < skill.getSkillNextLevelReq(next))
        {
            if (isTip) CentreNoticeLogic.AddNotice(LevelTooLow);
            return false;
        }
        // Levels that are missing from the cost table cannot be learned.
        if (Models?.GetModelPlayerSkillCostByID(next) is not { } cost) return false;
        var missing = cost.moneyCost - player.GetBigtAtb(CharBigAtb.ChgBigAtb_Money);
        if (missing > 0)
        {
            if (isTip) MessageBoxLogic.OpenOKCancelBox(StrDictionary.GetClientDictionaryString(MoneyMissing), "", () => Scripts.Call("UISkill.OkBtnHandler", missing));
            return false;
        }
        if (cost.GetSkillLearnItemCost(player.GetAtb(CharAtb.ChgAtb_Profesion)) is not { } items || player.GetItemNum(items.itemId) >= items.itemCount) return true;
        if (isTip) CentreNoticeLogic.AddNotice(ItemsMissing);
        return false;
    }
}

/// <summary>The skills that the main player's profession can learn.</summary>
public class PlayerOwnSkill : Singleton<PlayerOwnSkill>
{
    public readonly List<ModelPlayerSkill> PlayerSkills = [];

    public void Init()
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        foreach (var id in TableManager.GetPlayerLearnSkillByID(player.GetAtb(CharAtb.ChgAtb_Profesion), 0)?.LearnSkill ?? [])
        {
            if (GameManager.gameManager.MethodManager.GetModelPlayerSkillByID(id) is not { } skill) return;
            PlayerSkills.Add(skill);
        }
    }
}

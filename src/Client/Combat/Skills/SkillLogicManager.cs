using GCGame.Table;
using Scripting;
using static GlobalDefine;

/// <summary>
/// The main player's skill book: what he has learned, what lies in the slots of his bar, and what still cools down. The scripts fill it.
/// </summary>
public class SkillLogicManager
{
    public class SPlayerSkillUnit(short level, short talent)
    {
        public short iLevel = level;

        /// <summary>0 is the skill itself.</summary>
        public short iTalent = talent;
        public bool iAutoFightSkillConfig;
    }

    public const int MAX_COOLDOWN_TIMER_NUM = 16;

    /// <summary>Updates from one look at what can be learned to the next.</summary>
    const int UpdatesPerLook = 20;
    const int LevelTooLow = 5399, ItemsMissing = 5401, MoneyMissing = 7813;

    /// <summary>Seconds. Groups of skills with the same number cool down together.</summary>
    readonly float[] coolDownTimer = new float[MAX_COOLDOWN_TIMER_NUM];
    readonly Dictionary<short, SPlayerSkillUnit> m_SkillLearnList = [];
    readonly Dictionary<short, bool> m_AutoFightSkillConfigList = [];
    readonly int[] m_OwnSkillInfo = new int[MAX_SKILLNUM];
    int count;

    public SkillLogicManager() => CleanUpOwnSkillInfo();

    public Dictionary<short, SPlayerSkillUnit> SkillLearnList => m_SkillLearnList;
    public Dictionary<short, bool> AutoFightSkillConfigList => m_AutoFightSkillConfigList;

    /// <summary>A skill by slot, -1 for none. A shorter list leaves the remaining slots empty.</summary>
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

    /// <summary>A talent alone makes a skill learned, too.</summary>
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

    /// <summary>Of everything that is learned: a new scene has closed them.</summary>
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

    /// <summary>Notes whether there is anything to learn, for the mark on the skill window's button.</summary>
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

    /// <summary>Whether the player can pay for the next level.</summary>
    /// <param name="skill">Learned or not.</param>
    /// <param name="isTip">Tells him what is missing.</param>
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
        // What has no price isn't for sale.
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

/// <summary>The skills of the main player's profession, for whoever wants them as a list.</summary>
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

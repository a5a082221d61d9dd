using Engine;
using WidgetKit;
using static GlobalDefine;

/// <summary>A button of the skill bar, with its parts and its skill.</summary>
public struct SkillBarInfo()
{
    public SceneObject? buttonInfo;
    /// <summary>The cover that shrinks while the skill cools down.</summary>
    public Sprite? CDPicInfo;
    /// <summary>The cover for a skill that costs more mana or rage than the player has.</summary>
    public SceneObject? grayPicInfo;
    /// <summary>The cover that is visible while skills are disabled.</summary>
    public Sprite? cannotUsePic;
    /// <summary>The ID of the skill, or -1 if the slot is empty.</summary>
    public int SkillIndex = -1;
    public bool IsPress;
    public int iSkillGroupID = -1;
    /// <summary>The highlight effect of the button and the ID of its instance, or 0 if there is none.</summary>
    public int effectID, effectGlobalID;
}

// The assignment of skills to buttons.
public partial class SkillBarLogic
{
    const string NoSkill = "skill_common_empty_0";

    static readonly int[] groups = [3, 5, 2, 4, 17, 18, -1, -1];

    readonly HashSet<string> missingPictures = [];

    static SkillBarInfo[] NewSlots()
    {
        var slots = new SkillBarInfo[SlotCount];
        Array.Fill(slots, new SkillBarInfo());
        return slots;
    }

    void BuildSlots()
    {
        m_MySkillBarInfo =
        [
            Slot(m_Skill1Bt, m_Skill1CDPic, m_Skill1GrayPic, 0), Slot(m_Skill2Bt, m_Skill2CDPic, m_Skill2GrayPic, 1),
            Slot(m_Skill3Bt, m_Skill3CDPic, m_Skill3GrayPic, 2), Slot(m_Skill4Bt, m_Skill4CDPic, m_Skill4GrayPic, 3),
            Slot(m_Skill5Bt, m_Skill5CDPic, m_Skill5GrayPic, 4), Slot(m_Skill6Bt, m_Skill6CDPic, m_Skill6GrayPic, 5),
            Slot(m_Skill7Bt, m_Skill7CDPic, m_Skill7GrayPic, 6), Slot(m_Skill8Bt, m_Skill8CDPic, m_Skill8GrayPic, 7),
            new() { buttonInfo = m_SkillAttackBt, grayPicInfo = m_SkillNormalAttackGrayPic },
            new() { buttonInfo = m_SkillLightBt, grayPicInfo = m_SkillLightGrayPic, cannotUsePic = m_SkillCannotUsePic.ElementAtOrDefault(8) },
            new() { buttonInfo = m_SkillBiSha1, grayPicInfo = m_SkillBiSha1GrayPic, cannotUsePic = m_SkillCannotUsePic.ElementAtOrDefault(9) },
            new() { buttonInfo = m_SkillSideWays, CDPicInfo = m_SkillSideWayCDPic, grayPicInfo = m_SkillSideWayGrayPic, cannotUsePic = m_SideWayCannotUsePic },
            new() { buttonInfo = m_FangyuBt, CDPicInfo = m_SkillDefendCDPic, grayPicInfo = m_SkillDefendGrayPic },
        ];
        foreach (var slot in m_MySkillBarInfo) Empty(slot.CDPicInfo);
    }

    SkillBarInfo Slot(SceneObject? button, Sprite? cooling, SceneObject? grey, int number) => new()
    {
        buttonInfo = button, CDPicInfo = cooling, grayPicInfo = grey, cannotUsePic = m_SkillCannotUsePic.ElementAtOrDefault(number), iSkillGroupID = groups[number],
    };

    static void Empty(Sprite? cover)
    {
        if (cover == null) return;
        cover.FillAmount = 0f;
        Show(cover.Object, false);
    }

    /// <summary>Makes the next update fill the slots again.</summary>
    public void ResetSkillUpdate() => m_bFirstUpdate = false;

    public void UpdateSkillBarInfo()
    {
        if (Player == null || ClientCI.GetClientCI() is not { } player) return;
        m_bFirstUpdate = true;
        for (var i = 0; i < SlotCount; i++)
        {
            var skill = player.SkillManager.OwnSkillInfo[i];
            if (skill < 0)
            {
                Clear(i);
                continue;
            }
            SetSkillBarInfo(i, skill);
            if (i is SideStep or Guard) Show(m_MySkillBarInfo[i].buttonInfo, true);
        }
        m_Turntable.UpdateSkillBarShow();
    }

    /// <summary>
    /// Empties a slot. Only the buttons for the treasure skill, sidestep and guard are hidden. The others are kept for skills that the player learns
    /// later.
    /// </summary>
    void Clear(int slot)
    {
        ref var info = ref m_MySkillBarInfo[slot];
        info.SkillIndex = -1;
        Empty(info.CDPicInfo);
        if (slot is Treasure or SideStep or Guard)
        {
            Show(info.buttonInfo, false);
            return;
        }
        SetPicture(slot, NoSkill);
        Show(m_Effect, false);
    }

    public void SetSkillBarInfo(int slot, int skillId)
    {
        if ((uint)slot >= SlotCount || ClientCI.GetClientCI() is not { } player || ModelOf(skillId) is not { } skill) return;
        if (!player.SkillManager.IsCareerSkill(skillId, player.GetAtb(CharAtb.ChgAtb_Profesion))) return;
        m_MySkillBarInfo[slot].SkillIndex = skillId;
        Empty(m_MySkillBarInfo[slot].CDPicInfo);
        SetPicture(slot, skill.skillIconID);
    }

    void SetPicture(int slot, string picture)
    {
        if (m_MySkillBarInfo[slot].buttonInfo.Lives(out var o) && o.Get<Button>().Lives(out var button))
        {
            picture = PictureFor(button, picture);
            button.hoverSprite = button.pressedSprite = button.disabledSprite = picture;
            button.NormalSprite = picture;
        }
        if (slot < WheelSlots && m_WaitingPics.ElementAtOrDefault(slot).Lives(out var small)) small.SpriteName = picture;
    }

    /// <summary>
    /// Returns the icon's name, or the name of the icon for empty slots if the atlas does not contain the icon. Each missing icon is logged once.
    /// </summary>
    string PictureFor(Button button, string picture)
    {
        if (button.tweenTarget == null || !button.tweenTarget.Get<Sprite>().Lives(out var icon) || !icon.Atlas.Lives(out var atlas) || atlas.Find(picture) != null) return picture;
        if (missingPictures.Add(picture)) DebugLogger.LogError($"Cannot show the skill icon \"{picture}\": it is not in the atlas {atlas.Name}.");
        return NoSkill;
    }

    static ModelPlayerSkill? ModelOf(int skill) => GameManager.gameManager.MethodManager?.GetModelPlayerSkillByID(skill);

    public void SetSkillButtonsActive(bool on)
    {
        for (var i = 0; i < 4; i++) Show(m_MySkillBarInfo[i].buttonInfo, on);
    }

    public void HideSkillButtons()
    {
        SetSkillButtonsActive(false);
        Show(m_SkillSideWays, false);
        Show(m_FangyuBt, false);
        if (m_SkillBiSha1Btn != null) m_SkillBiSha1Btn.SetState(ButtonState.Disabled, true);
    }
}

using Engine;
using WidgetKit;
using static GlobalDefine;

// The actions of the skill buttons, and reports to the guide.
public partial class NewBieSkillBarLogic
{
    const float FinisherRage = 2000f, TreasureRage = 1000f;

    public override void OnFrame()
    {
        if (!PlayerControl.Instance.Lives(out var hand)) return;
        if (normalAttackPressing) UseSlot(Attack);
        hand.OnDefButton(defButtonPressing);
        if (bIsCheckBiShaAndQiBao) CheckBiShaAndQiBao();
        if (!Player.Lives(out var cha)) return;
        if (ClientCI.GetClientCI() is { } player) ShowCoolDowns(player.SkillManager);
        ShowUsable(cha.IsEnbleFlag(RoleFlagType.USESKILL));
        if (cha.bIsInUse && cha.buffManager is { } buffs) ShowHighlights(buffs);
    }

    void ShowCoolDowns(SkillLogicManager book)
    {
        foreach (ref readonly var info in m_MySkillBarInfo.AsSpan())
        {
            if (!info.CDPicInfo.Lives(out var cover) || ModelOf(info.SkillIndex)?.GetModelMethodGroup(book.GetSkillTalent(info.SkillIndex)) is not { } group) continue;
            float left = book.GetCoolDown(group.coolDownIndex), whole = group.GetMethodGroupCoolDown(book.GetSkillLevel(info.SkillIndex));
            if (whole > 0f && left > 0f)
            {
                if (cover.FillAmount == 0f) Show(cover.Object, true);
                cover.FillAmount = left / whole;
            }
            else if (cover.Object.ActiveInTree)
            {
                Empty(cover);
            }
        }
    }

    void ShowUsable(bool usable)
    {
        for (var i = 0; i < SlotCount; i++)
        {
            ref readonly var info = ref m_MySkillBarInfo[i];
            if (info.SkillIndex > 0 && info.cannotUsePic.Lives(out var cover)) cover.Alpha = usable ? 0f : 1f;
            if (i is Treasure or Finisher or Guard || !info.buttonInfo.Lives(out var o) || !o.Get<Button>().Lives(out var button)) continue;
            if (button.Enabled != usable) button.Enabled = usable;
        }
    }

    /// <summary>Highlights the skill buttons that are marked by an active buff.</summary>
    void ShowHighlights(BuffManager buffs)
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        foreach (ref var info in m_MySkillBarInfo.AsSpan(0, WheelSlots))
        {
            if (!info.buttonInfo.Lives(out var button)) continue;
            var wanted = info.SkillIndex > 0 ? SkillBarLogic.HighlightOf(info.SkillIndex, buffs) : 0;
            if (wanted == info.effectID) continue;
            if (info.effectGlobalID != 0) effects.StopEffect(info.effectGlobalID);
            (info.effectID, info.effectGlobalID) = (0, 0);
            if (wanted > 0 && effects.PlayEffect(wanted, button, Vector3.Zero, Quaternion.Identity, -1f, out var playing, button.Layer, true, 1f))
                (info.effectID, info.effectGlobalID) = (wanted, playing);
        }
    }

    public void ChangeRage(int nCurRage, int nMaxRage)
    {
        if (m_nuqiSp != null) m_nuqiSp.FillAmount = nMaxRage <= 0 ? 0f : (float)nCurRage / nMaxRage;
    }

    public void CheckBiShaAndQiBao()
    {
        if (Player is not { ragePoint: var rage }) return;
        if (rage >= FinisherRage)
        {
            if (m_SkillQiBaoBt is not { Active: true }) Show(m_SkillBiSha1, true);
            return;
        }
        Show(m_SkillBiSha1, false);
        if (rage < TreasureRage) ShowQiBaoButton(false);
    }

    public void ShowQiBaoButton(bool bShow)
    {
        Show(m_SkillQiBaoBt, bShow);
        if (bShow) Show(m_SkillBiSha1, false);
    }

    public void UseSkill(SceneObject button)
    {
        if (m_Turntable is not { Turning: true }) DemoUseSkill(button);
    }

    public void DemoUseSkill(SceneObject button)
    {
        int? slot = button.Name switch
        {
            "AttackButton" => Attack,
            "QiBaoButton" => Treasure,
            "BiSha1Button" => Finisher,
            "DodgeButton" => SideStep,
            "DefineButton" => Guard,
            "Skill1Button" => 0,
            "Skill2Button" => 1,
            "Skill3Button" => 2,
            "Skill4Button" => 3,
            "Skill5Button" => 4,
            "Skill6Button" => 5,
            "Skill7Button" => 6,
            "Skill8Button" => 7,
            _ => null
        };
        if (slot is { } asked) UseSlot(asked);
    }

    void UseSlot(int slot)
    {
        if (PlayerControl.Instance.Lives(out var hand) && hand.OnNewBieSkillButton(m_MySkillBarInfo[slot].SkillIndex, slot is not (SideStep or Guard), false, Vector3.Zero)
            && IsAskedFor(slot)) NotifyGuide();
    }

    bool IsAskedFor(int slot) => (NewPlayerGuideEnum)NewPlayerGuide_Step switch
    {
        NewPlayerGuideEnum.NormalAttack => slot == Attack,
        NewPlayerGuideEnum.SkillS => slot < OwnSkills,
        NewPlayerGuideEnum.SkillBiSha => slot == Finisher,
        NewPlayerGuideEnum.SideWays => slot == SideStep,
        NewPlayerGuideEnum.QiBao => slot == Treasure,
        NewPlayerGuideEnum.Fangyu => slot == Guard,
        >= NewPlayerGuideEnum.Skill1 and <= NewPlayerGuideEnum.Skill4 and var skill => slot == skill - NewPlayerGuideEnum.Skill1,
        _ => false
    };

    /// <summary>Treats a key like a click on its button, including for guides that wait for that click.</summary>
    internal void PressKey(int slot)
    {
        if (!m_MySkillBarInfo[slot].buttonInfo.Lives(out var button) || !button.ActiveInTree) return;
        UseSlot(slot);
        NewBieGuideManager.Instance.HandleClick(button);
    }

    void NotifyGuide()
    {
        NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.NewBieSkillBarLogic, NewPlayerGuide_Step);
        NewPlayerGuide_Step = (int)NewPlayerGuideEnum.Invalid;
    }

    public void OnPressBegin() => normalAttackPressing = true;
    public void OnPressEnd() => normalAttackPressing = false;

    public void OnDefBegin()
    {
        defButtonPressing = true;
        if (NewPlayerGuide_Step == (int)NewPlayerGuideEnum.Fangyu) NotifyGuide();
    }

    public void OnDefEnd() => defButtonPressing = false;
    public void ReleaseTouch() => defButtonPressing = normalAttackPressing = false;
}

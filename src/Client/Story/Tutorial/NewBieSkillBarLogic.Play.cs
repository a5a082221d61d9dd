using Engine;
using WidgetKit;
using static GlobalDefine;

// What the buttons do, and what they tell.
public partial class NewBieSkillBarLogic
{
    const float FinisherRage = 2000f, TreasureRage = 1000f;

    public override void OnFrame()
    {
        if (!PlayerControl.Instance.Lives(out var hand)) return;
        if (normalAttackPressing) UseSlot(Attack, true, NewPlayerGuideEnum.NormalAttack);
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

    /// <summary>A buff may ask for a skill: its button lights up.</summary>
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
        switch (button.Name)
        {
            case "AttackButton": UseSlot(Attack, true, NewPlayerGuideEnum.NormalAttack); break;
            case "QiBaoButton": UseSlot(Treasure, true, NewPlayerGuideEnum.QiBao); break;
            case "BiSha1Button": UseSlot(Finisher, true, NewPlayerGuideEnum.SkillBiSha); break;
            case "DodgeButton": UseSlot(SideStep, false, NewPlayerGuideEnum.SideWays); break;
            case "DefineButton": UseSlot(Guard, false, NewPlayerGuideEnum.Fangyu); break;
            case "Skill1Button": UseSlot(0, true, NewPlayerGuideEnum.Skill1, NewPlayerGuideEnum.SkillS); break;
            case "Skill2Button": UseSlot(1, true, NewPlayerGuideEnum.Skill2, NewPlayerGuideEnum.SkillS); break;
            case "Skill3Button": UseSlot(2, true, NewPlayerGuideEnum.Skill3, NewPlayerGuideEnum.SkillS); break;
            case "Skill4Button": UseSlot(3, true, NewPlayerGuideEnum.Skill4, NewPlayerGuideEnum.SkillS); break;
            case "Skill5Button": UseSlot(4, true); break;
            case "Skill6Button": UseSlot(5, true); break;
            case "Skill7Button": UseSlot(6, true); break;
            case "Skill8Button": UseSlot(7, true); break;
        }
    }

    void UseSlot(int slot, bool scanTarget, params ReadOnlySpan<NewPlayerGuideEnum> completes)
    {
        if (PlayerControl.Instance.Lives(out var hand) && hand.OnNewBieSkillButton(m_MySkillBarInfo[slot].SkillIndex, scanTarget, false, Vector3.Zero)
            && completes.Contains((NewPlayerGuideEnum)NewPlayerGuide_Step)) TellGuide();
    }

    void TellGuide()
    {
        NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.NewBieSkillBarLogic, NewPlayerGuide_Step);
        NewPlayerGuide_Step = (int)NewPlayerGuideEnum.Invalid;
    }

    public void OnPressBegin() => normalAttackPressing = true;
    public void OnPressEnd() => normalAttackPressing = false;

    public void OnDefBegin()
    {
        defButtonPressing = true;
        if (NewPlayerGuide_Step == (int)NewPlayerGuideEnum.Fangyu) TellGuide();
    }

    public void OnDefEnd() => defButtonPressing = false;
    public void ReleaseTouch() => defButtonPressing = normalAttackPressing = false;
}

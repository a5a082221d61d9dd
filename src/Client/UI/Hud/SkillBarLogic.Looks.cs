/*
 * Refreshes the look of the skill bar from the player's state. OnFrame calls Look on one frame in
 * three, and Look passes rage, mana, cooldowns, buffs and the skill flag to helpers that each
 * handle one kind of cover, glow or highlight. The helpers read and update the slots in
 * m_MySkillBarInfo. Look also repeats a held attack and passes on the guard, using flags that the
 * press handlers set.
 */
using Engine;
using WidgetKit;
using static GlobalDefine;

// Shows which skills are cooling down, too expensive, disabled or highlighted.
public partial class SkillBarLogic
{
    const int FramesPerLook = 3;

    /// <summary>The rage that the finisher and the treasure skill cost.</summary>
    const int FinisherRage = 2000, TreasureRage = 1000;

    /// <summary>The fill amount at which the visible part of the ring begins.</summary>
    const float EmptyRing = 0.367f;

    /// <summary>
    /// The count goes 2, 1, 0: Look runs at 2, nothing happens at 1, and 0 sets it back to 3.
    /// </summary>
    public override void OnFrame()
    {
        // Only update every third frame.
        if (--count > 1) Look();
        else if (count <= 0) count = FramesPerLook;
    }

    void Look()
    {
        if (Player is not { bIsInUse: true } cha || !PlayerControl.Instance.Lives(out var hand) || ClientCI.GetClientCI() is not { } player) return;
        // Repeats the attack while its button is held. OnPressBegin makes the first use itself, so
        // a short tap counts even if it ends before the next run.
        if (normalAttackPressing) UseIndexSkill(Attack, true, NewPlayerGuideEnum.NormalAttack);
        hand.OnDefButton(defButtonPressing);
        if (player.SkillManager.IsSkillIndexConfig(Finisher)) Show(m_BiShaButtonBack, true);
        var usable = cha.IsEnbleFlag(RoleFlagType.USESKILL);
        ShowRage(cha, player.SkillManager, usable);
        ShowCoolDowns(player.SkillManager);
        ShowCosts(cha, player.SkillManager);
        ShowUsable(cha, usable);
        ShowHighlights(cha);
        Show(m_TurnButton, m_Turntable.CanTurn());
        // UpdateSkillBarInfo sets the flag once it has a player, so this fills the slots once
        // after ResetSkillUpdate, or if the player did not exist yet in OnStart.
        if (!m_bFirstUpdate) UpdateSkillBarInfo();
    }

    public void ChangeRage(int rage, int max)
    {
        // The visible ring runs from 0.367 to 1, so half rage gives 0.5 * 0.633 + 0.367 = 0.6835.
        // The cast keeps the fraction in the division, and a maximum of zero or less gives an
        // empty ring.
        if (m_nuqiSp != null) m_nuqiSp.FillAmount = max <= 0 ? EmptyRing : (float)rage / max * (1f - EmptyRing) + EmptyRing;
    }

    void ShowRage(ClientCha cha, SkillLogicManager book, bool usable)
    {
        var glows = cha.ragePoint >= FinisherRage && usable && !IsTreasureShown && book.IsSkillIndexConfig(Finisher);
        Show(m_Effect, glows && EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.SceneSmallObjDisable) > 1);
        // Each run below 1000 rage takes one off the show count, so a button that was shown three
        // times disappears on the third run.
        if (cha.ragePoint < TreasureRage) ShowQiBaoButton(false);
    }

    /// <summary>Called when decorative effects are switched on or off, for example because the quality level has changed.</summary>
    public void RefreshEffectQuanlity(bool isClose)
    {
        if (Player.Lives(out var cha) && cha.ragePoint >= FinisherRage && !IsTreasureShown && cha.IsEnbleFlag(RoleFlagType.USESKILL)
            && GCGame.Utils.IsSkillIndexConfiged(Finisher, null)) Show(m_Effect, !isClose);
    }

    void ShowCoolDowns(SkillLogicManager book)
    {
        for (var i = 0; i < SlotCount; i++)
        {
            ref readonly var info = ref m_MySkillBarInfo[i];
            // The cover of the treasure skill is not part of its slot, because scripts can start its cooldown too.
            if (info.SkillIndex < 0 || !(i == Treasure ? m_SkillLightCDPic : info.CDPicInfo).Lives(out var cover)) continue;
            if (ModelOf(info.SkillIndex)?.GetModelMethodGroup(book.GetSkillTalent(info.SkillIndex)) is not { } group) continue;
            float left = book.GetCoolDown(group.coolDownIndex), whole = group.GetMethodGroupCoolDown(book.GetSkillLevel(info.SkillIndex));
            if (left > 0f && whole > 0f)
            {
                Show(cover.Object, true);
                // The fill is the share of the cooldown that is left: 3 of 12 gives 0.25.
                cover.FillAmount = left / whole;
            }
            else if (cover.Object.Active)
            {
                // An active cover with no time left means that the cooldown is over. Hiding it
                // keeps this branch from running again, so the flash starts only once.
                Empty(cover);
                if (m_ReadyPics.ElementAtOrDefault(i).Lives(out var flash)) PlayCDZeroEffect(flash);
            }
        }
        foreach (var flash in m_ReadyPics)
            if (flash != null && !flash.IsPlaying) Show(flash.Object, false);
    }

    public void PlayCDZeroEffect(SpriteAnimation flash)
    {
        Show(flash.Object, true);
        flash.ResetToBeginning();
    }

    void ShowCosts(ClientCha cha, SkillLogicManager book)
    {
        foreach (ref readonly var info in m_MySkillBarInfo.AsSpan())
        {
            // An empty slot loses its cover, while a slot whose skill has no model keeps the cover
            // as it was.
            if (info.SkillIndex < 0) Show(info.grayPicInfo, false);
            else if (ModelOf(info.SkillIndex) is { } skill)
            {
                int level = book.GetSkillLevel(info.SkillIndex), talent = book.GetSkillTalent(info.SkillIndex);
                Show(info.grayPicInfo, cha.manaPoint < skill.getSkillManaCost(level, talent) || cha.ragePoint < skill.getSkillRageCost(level, talent));
            }
        }
    }

    void ShowUsable(ClientCha cha, bool usable)
    {
        for (var i = 0; i < SlotCount; i++)
        {
            ref readonly var info = ref m_MySkillBarInfo[i];
            if (info.SkillIndex > 0 && info.cannotUsePic.Lives(out var cover)) cover.Alpha = usable ? 0f : 1f;
            if (i == Treasure || !info.buttonInfo.Lives(out var o) || !o.Get<Button>().Lives(out var button)) continue;
            // Release the button first, because a disabled one receives no more events.
            if (!usable && button.Enabled && o.Get<EventTrigger>().Lives(out var trigger)) trigger.Run(trigger.onRelease);
            // The finisher needs 2000 rage and a hidden treasure button, so at 1500 rage it is
            // disabled. This check also enables it again after ShowQiBaoButton has disabled it.
            var enabled = usable && (i != Finisher || cha.ragePoint >= FinisherRage && !IsTreasureShown);
            if (button.Enabled != enabled) button.Enabled = enabled;
        }
    }

    /// <summary>Highlights the buttons of skills that are marked by a buff.</summary>
    void ShowHighlights(ClientCha cha)
    {
        if (cha.buffManager is not { } buffs || !GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        for (var i = 0; i < WheelSlots; i++)
        {
            // Taken by reference, because the effect IDs written below must reach the array and
            // not a copy of the struct.
            ref var info = ref m_MySkillBarInfo[i];
            if (!info.buttonInfo.Lives(out var button)) continue;
            var wanted = info.SkillIndex > 0 ? HighlightOf(info.SkillIndex, buffs) : 0;
            if (wanted == info.effectID) continue;
            if (info.effectGlobalID != 0) effects.StopEffect((uint)info.effectGlobalID);
            // Cleared before the new effect starts. If PlayEffect fails, the ID still differs from
            // the wanted one, and the next run tries again.
            info.effectID = info.effectGlobalID = 0;
            if (wanted > 0 && effects.PlayEffect(wanted, button, Vector3.Zero, Quaternion.Identity, -1f, out var playing, button.Layer, true, 1f))
                (info.effectID, info.effectGlobalID) = (wanted, (int)playing);
        }
    }

    /// <summary>
    /// The first match in the order of the buff list wins, and 0 means that no buff marks the
    /// skill.
    /// </summary>
    internal static int HighlightOf(int skill, BuffManager buffs)
    {
        foreach (var buff in buffs.allCurrentBuffSortByTime)
            foreach (var handler in buff.allEffectLogicHandler)
                if (handler is HighLightEffectHandler { highLightEffectID: > 0 } highlight && highlight.highLightSkillID.Contains(skill)) return highlight.highLightEffectID;
        return 0;
    }

    bool IsTreasureShown => m_SkillLightBt is { Active: true };

    /// <summary>
    /// Reads the count and not the button, so it can be true while the button is hidden because no
    /// treasure skill is configured.
    /// </summary>
    public bool IsShowQibao() => ShowQiBaoFlag > 0;

    /// <summary>
    /// Shows or hides the treasure skill in place of the finisher. Calls are counted, so it stays visible until each call to show it is matched by a
    /// call to hide it.
    /// </summary>
    public void ShowQiBaoButton(bool show)
    {
        // The count stops at zero, so a surplus call to hide does not cancel a later call to show.
        if (show) ShowQiBaoFlag++;
        else if (ShowQiBaoFlag > 0) ShowQiBaoFlag--;
        var shown = ShowQiBaoFlag > 0 && GCGame.Utils.IsSkillIndexConfiged(Treasure, null);
        Show(m_SkillLightBt, shown);
        if (shown && m_SkillBiSha1Btn != null) m_SkillBiSha1Btn.Enabled = false;
    }

    public void ResetQiBaoButton()
    {
        ShowQiBaoFlag = 0;
        Show(m_SkillLightBt, false);
    }

    public void BeginLightCD()
    {
        m_fLightSkillCDTime = Clock.Now;
        if (m_SkillLightCDPic == null || !m_bIsLightSkillPage) return;
        m_SkillLightCDPic.FillAmount = 1f;
        Show(m_SkillLightCDPic.Object, true);
    }

    /// <summary>
    /// Leaves the count alone, so the next call to ShowQiBaoButton sets the button's visibility
    /// from the count again.
    /// </summary>
    public void ShowLightButton(bool show)
    {
        if (m_SkillLightBt == null || m_SkillLightCDPic == null) return;
        Show(m_SkillLightBt, show);
        Show(m_SkillLightCDPic.Object, show);
    }
}

/*
 * Puts name, title, guild, icons, health and rising gains on the plate. With a plate, a method
 * passes its values to headInfoLogic. Without one, most methods store a command through Record,
 * and ReplayStoredCalls calls them again later, while some simply do nothing.
 * RefreshClientChaNameBoard fills the whole plate from the character. It and
 * RefreshNameBoardNotClientCha set nameBoardType, from which the other methods choose styles and
 * depths, so one of them must run first.
 */
using Engine;
using GCGame;
using Scripting;
using static HeadInfoHolderData;

// The contents of the name plate.
public partial class UIHeadInfoHolder
{
    public void RefreshClientChaNameBoard()
    {
        if (headInfoLogic == null)
        {
            // No values are stored, because the replay reads them from the character as it is
            // then.
            Record(CommandType.RefreshClientChaNameBoard);
            return;
        }
        if (!Cha.Lives(out var cha)) return;
        // This must be set before the calls below, since RefreshTitle, RefreshTongAndPost and
        // RefreshTongFlag read the field.
        nameBoardType = !cha.IsPlayer() ? NameBordType.NPC : cha.IsMainPlayer() ? NameBordType.MainPlayer : NameBordType.OtherPlayer;
        var plate = headInfoLogic;
        // The false here and below postpones the layout to the single UpdateLayout call. NameStyle
        // prefers the character's own style unless it is dead: another player with style 20 gets
        // 20 while alive and 13 when dead.
        if (cha.Name.Length > 0) plate.RefreshName(cha.Name, false, NameStyle(nameBoardType, cha.NameStyle), GetNameDepth(nameBoardType), Colour.White);
        if (cha.Title.Length > 0) RefreshTitle(cha.Title, cha.TitleStyle, false);
        // IsCaptain only refers to the player's own team. The server reports the leaders of other teams.
        if (cha.IsMainPlayer() && cha.IsCaptain()) plate.RefreshCaption(true, false);
        if (cha.IsPlayer() && cha.vipLevel > 0) plate.RefreshVIP(cha.vipLevel, false);
        if (cha.TongInfo.tongId > 0)
        {
            RefreshTongAndPost(cha.TongInfo, false);
            RefreshTongFlag(cha.TongInfo, false);
        }
        if (nameBoardType == NameBordType.NPC && IsGuildBuilding(cha)) ShowNameAndBlood();
        plate.SetNeedRunMoveUpLogic(nameBoardType == NameBordType.MainPlayer);
        plate.UpdateLayout();
        // This comes last so that a dead guild building loses the health bar that was shown for it
        // above. The name stays.
        if (cha.isDie) plate.SetNameBoardAndBloodState(true, false);
        else if (ShowsBloodOfAll) ShowNameAndBlood();
    }

    /// <summary>Whether the scene is one of the arenas that show everybody's health.</summary>
    static bool ShowsBloodOfAll => ClientCI.GetClientCI() is { iCurScnID: 33 or 34 or 35 };

    static bool IsGuildBuilding(ClientCha cha)
    {
        var guilds = GameManager.gameManager.TongMgr;
        // The list is read only after this call, and the null-forgiving operator below relies on
        // that order.
        guilds.InitTongBuildingAttrId();
        return guilds.allTongBuildingAttrId!.Contains(cha.objAttrID);
    }

    void ShowNameAndBlood()
    {
        // Needs an existing plate. The bar is made visible first, then RefreshBlood(false) sets
        // its current value.
        headInfoLogic!.SetNameBoardAndBloodState(true, true);
        RefreshBlood(false);
    }

    public void RefreshNameBoardNotClientCha(NameBordType nameBoardType, string name, int nameFontStyle, Colour targetColor, bool bUseSetedColor)
    {
        if (headInfoLogic == null)
        {
            var record = Record(CommandType.RefreshNameBoardNotClientCha);
            (record.nameBoardType, record.name, record.nameFont, record.nameColor) = ((int)nameBoardType, name, nameFontStyle, targetColor);
            return;
        }
        // The parameter hides the field of the same name. The field must be set for later calls
        // such as RefreshTitle.
        this.nameBoardType = nameBoardType;
        headInfoLogic.RefreshName(name, false, NameStyle(nameBoardType, nameFontStyle), GetNameDepth(nameBoardType), bUseSetedColor ? targetColor : Colour.White);
    }

    /// <summary>
    /// Replaying CreateHeadInfo_WithNameAndTitle ends here, with the values that CreateHeadInfo
    /// recorded for a dropped item. A direct call without a plate is not stored.
    /// </summary>
    public void SetNameAndNameColorSize(string name, Colour nameColor, int nameFontSize)
    {
        if (headInfoLogic != null) headInfoLogic.SetNameAndNameColorSize(name, nameColor, nameFontSize);
    }

    public void SetNameSuffix(string suffix)
    {
        if (headInfoLogic == null) Record(CommandType.SetNameSuffix).NameSuffix = suffix;
    }

    public void RefreshTitle(string? title, int fontstyleid, bool refreshLayout)
    {
        // Nothing is stored here. For a character, the replay of RefreshClientChaNameBoard reads
        // the title again.
        if (headInfoLogic == null) return;
        // The preference affects other players only. The main player and NPCs keep their titles.
        if (nameBoardType == NameBordType.OtherPlayer && PlayerPreferenceData.HidePlayerTitle) title = null;
        // A style below 1 means the default for the type: 0 becomes 3 for the main player and 6
        // for another player.
        headInfoLogic.RefreshTitle(title, refreshLayout, fontstyleid < 1 ? GetDefaultTitleFontStyle(nameBoardType) : fontstyleid, GetTitleDepth(nameBoardType));
    }

    public void RefreshTongAndPost(ClientChaTongInfo? tongInfo, bool bRefreshLayout)
    {
        if (headInfoLogic != null)
            headInfoLogic.RefreshTongAndPost(tongInfo, bRefreshLayout, GetDefaultTongAndPostFontStyle(nameBoardType), GetTongAndPostDepth(nameBoardType));
    }

    public void RefreshTongFlag(ClientChaTongInfo? tongInfo, bool bRefreshLayout)
    {
        if (headInfoLogic == null) return;
        // Unlike the title preference, this one covers every type except the main player. A hidden
        // flag is passed on as null.
        var hidden = PlayerPreferenceData.HidePlayerTongFlag && nameBoardType != NameBordType.MainPlayer;
        headInfoLogic.RefreshTongFlagPreview(hidden ? null : tongInfo, bRefreshLayout);
    }

    public void RefreshVIP(int vipLevel, bool isRefresh)
    {
        if (headInfoLogic != null) headInfoLogic.RefreshVIP(vipLevel, isRefresh);
    }

    public void RefreshEscortIcon(int EscortStatus, bool bIsSafe, bool isRefresh)
    {
        if (headInfoLogic != null)
        {
            headInfoLogic.RefreshEscortIcon(EscortStatus, bIsSafe, isRefresh);
            return;
        }
        // The record has one set of fields for each kind of call. If two calls are stored, both
        // are replayed with the values of the later one. isRefresh is not kept, as the replay
        // passes true.
        var record = Record(CommandType.RefreshEscortIcon);
        (record.escortStatus, record.escortSafe) = (EscortStatus, bIsSafe);
    }

    public void RefreshCaption(bool isCaption)
    {
        // Passes true to update the layout at once, whereas RefreshClientChaNameBoard passes false
        // and does it at the end.
        if (headInfoLogic != null) headInfoLogic.RefreshCaption(isCaption, true);
        else Record(CommandType.RefreshCaption).bIsCaption = isCaption;
    }

    public void RefreshSpeechBubble(string? speechText, ScriptTable? chatInfo)
    {
        if (headInfoLogic != null)
        {
            headInfoLogic.RefreshSpeechBubble(speechText, chatInfo);
            return;
        }
        var record = Record(CommandType.RefreshSpeechBubble);
        (record.speechBubbleText, record.chatBubbleInfo) = (speechText, chatInfo);
    }

    /// <param name="create">Whether to show the health bar. If not, a visible one is updated.</param>
    public void RefreshBlood(bool create)
    {
        if (headInfoLogic == null)
        {
            // Only showing the bar is stored as a command. The share is not stored, because it is
            // calculated from the hit points during the replay.
            if (create) Record(CommandType.CreateBlood);
            else ValidCommandQueue();
            return;
        }
        // A missing character or a maximum of 0 gives an empty bar, which also avoids dividing by
        // zero.
        var share = Cha.Lives(out var cha) && cha.maxHitPoint > 0f ? cha.hitPoint / cha.maxHitPoint : 0f;
        if (!create)
        {
            headInfoLogic.RefreshBlood(share);
            return;
        }
        headInfoLogic.SetNameBoardAndBloodState(true, true);
        headInfoLogic.InitBlood(share);
    }

    /// <summary>
    /// The character's isDie must already be true, because RestyleName reads it to choose the
    /// style: 13 for another player who is dead, but 4 or 7 for a living one.
    /// </summary>
    public void Die()
    {
        if (headInfoLogic == null || Cha == null) return;
        RestyleName();
        headInfoLogic.SetNameBoardAndBloodState(true, false);
    }

    /// <summary>Updates the plate when the character has become an enemy or is no longer one.</summary>
    public void RefreshPkModel()
    {
        if (headInfoLogic == null || Cha == null) return;
        // The bar is only ever hidden here. A character that becomes an enemy gets a new name
        // style, but its bar does not appear until something else shows it.
        if (headInfoLogic.BloodRoot.Active && !CheckIsEnemy()) headInfoLogic.SetNameBoardAndBloodState(true, false);
        RestyleName();
    }

    void RestyleName()
    {
        // The ref parameter needs a variable, but its result is not used: the default style is
        // applied in any case, even over the character's own NameStyle.
        var enforced = false;
        headInfoLogic!.ChangeNameColorAndStyle(Colour.White, GetDefaultNameFontStyle(nameBoardType, ref enforced));
    }

    /// <summary>Updates the plate of a character. For the main player, all plates are updated, because anyone may have become an enemy.</summary>
    public static void RefreshPKModel(ClientCha? cha)
    {
        if (cha == null) return;
        if (!cha.IsMainPlayer())
        {
            // The instance method differs from this static one only in the case of one letter.
            cha.headInfoHodler?.RefreshPkModel();
            return;
        }
        foreach (var other in ObjManager.Instance.allClientChaIdInScene.Values)
            if (other is ClientCha { headInfoHodler: { } holder } && other != null) holder.RefreshPkModel();
    }

    public void ShowAtbChange(int num, GlobalDefine.CharAtb atbType) => ShowAtbChange(num, atbType, 0);

    /// <summary>Shows a gain that rises above the head.</summary>
    public void ShowAtbChange(int num, GlobalDefine.CharAtb atbType, int changeType)
    {
        // These values of changeType matter for health only. Other values, such as the 0 from the
        // shorter overload, give the general health text.
        const int drainLife = 4, thorns = 5;
        // Losses and zero are not shown, and a gain without a plate is dropped rather than stored.
        if (headInfoLogic == null || num < 1) return;
        (int Text, int Style)? gain = (atbType, changeType) switch
        {
            (GlobalDefine.CharAtb.ChgAtb_MP, _) => (8472, 40),
            (GlobalDefine.CharAtb.ChgAtb_HP, drainLife) => (14909, 17),
            (GlobalDefine.CharAtb.ChgAtb_HP, thorns) => (14910, 18),
            (GlobalDefine.CharAtb.ChgAtb_HP, _) => (8471, 41),
            _ => null,
        };
        // A null gain does not match the pattern, so other attributes show nothing. A health gain
        // of 120 with changeType 5 shows text 14910 in style 18.
        if (gain is var (text, style)) headInfoLogic.ShowMoveUpLogicNew(Utils.GetDicByID(text), num, style);
    }
}

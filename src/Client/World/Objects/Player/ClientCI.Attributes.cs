/*
 * Stores attribute and flag values in the player's arrays, then passes them on to the character,
 * the scripts and the open windows. The setters ignore an index outside their array and store
 * before they notify, so that a handler that reads the value back gets the new one. SetFlag also
 * runs ReactToFlag for flags with effects of their own. The combat strength methods are separate:
 * they only convert an attribute change using a table.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

// Applies changes from the server and notifies the scripts.
public partial class ClientCI
{
    const int SinWarning = 5322, BonusPerStep = 20;

    /// <summary>
    /// Kept apart from iAtb, which already holds the new value by the time the two are compared.
    /// </summary>
    int lastSinValue;

    /// <param name="iBaseData">The new base value, or -1 to leave it unchanged.</param>
    public void SetAtb(int iType, int iData, int iBaseData)
    {
        // The cast turns a negative index into a very large number, so one comparison rejects both
        // ends of the range.
        if ((uint)iType >= AttributeCount) return;
        iAtb[iType] = iData;
        if (iBaseData != -1) iBaseAtb[iType] = iBaseData;
        if (clientCha != null) clientCha.SetChaAtb(iType, iData, false);
        Scripts.RaiseUIEvent("AtbChangedManager", "OnAtbChangedHandeler", (CharAtb)iType, iData);
        switch ((CharAtb)iType)
        {
            case CharAtb.ChgAtb_Sin:
                // An unchanged value warns again, but a falling one does not: with a limit of 9,
                // going from 11 to 11 shows the notice, while 12 to 11 stays silent.
                if (iData >= lastSinValue) ShowSinTips();
                lastSinValue = iData;
                break;
            case CharAtb.ChgAtb_Dander or CharAtb.ChgAtb_MaxDander:
                // Both values are read back from the array, so a change to either one sends the
                // bars a complete pair.
                ShowRage(GetAtb(CharAtb.ChgAtb_Dander), GetAtb(CharAtb.ChgAtb_MaxDander));
                break;
        }
    }

    internal static void ShowRage(int rage, int most)
    {
        if (SkillBarLogic.Instance().Lives(out var bar)) bar.ChangeRage(rage, most);
        if (NewBieSkillBarLogic.Instance.Lives(out var first)) first.ChangeRage(rage, most);
    }

    public void ShowSinTips()
    {
        if (IsBigSin()) CentreNoticeLogic.AddNotice(SinWarning, []);
    }

    public void SetBigtAtb(int iType, long iData)
    {
        if ((uint)iType >= BigAttributeCount) return;
        // Compared before the store, since afterwards the two would be equal. An unchanged value
        // counts as not rising.
        var rises = iData > iBigAtb[iType];
        iBigAtb[iType] = iData;
        Scripts.RaiseUIEvent("BigAtbChangeManager", "OnBigAtbChangedHandeler", (CharBigAtb)iType, iData.ToString(System.Globalization.CultureInfo.InvariantCulture), rises);
    }

    public void SetWorldFlag(int index, int value)
    {
        if ((uint)index >= WorldMaxFlagNum) return;
        worldFlag[index] = value;
        Scripts.Call("WorldFlagManager.SetFlag", index, value);
    }

    public void SetFlag(int index, byte value)
    {
        if ((uint)index >= PlayerMaxFlagNum) return;
        bFlag[index] = value;
        Scripts.Call("ClientCIFlagManager.SyncFlagFromNative", index, value);
        Scripts.RaiseUIEvent("FlagChangedManager", "OnFlagChangedHandeler", (WlpFlag)index, value);
        if (index == (int)WlpFlag.HongYanFirstLevel || index is >= (int)WlpFlag.FunctionOpenBegin and <= (int)WlpFlag.FunctionOpenEnd)
            FunctionOpenManager.Instance.HandleFunctionFlagChanged(index, value);
        ReactToFlag((WlpFlag)index, value);
    }

    /// <summary>
    /// Runs after the flag is stored, so cases that depend on several flags can read them all with
    /// GetFlag.
    /// </summary>
    void ReactToFlag(WlpFlag flag, byte value)
    {
        switch (flag)
        {
            case WlpFlag.NewPlayerSkillGuide:
                Scripts.Call("SkillGuideManager.SetSkillGuideFlag", value);
                break;
            case WlpFlag.AbandonMissionEndTimeTick:
                // Joins four consecutive flags, lowest byte first: 1, 2, 0, 0 gives 1 + 2 * 256 =
                // 513. Only a change to this case's flag triggers the call, so the script gets the
                // four bytes as they stand at that moment.
                Scripts.Call("MissionManager.SetMissionTongAbandonTime", GetFlags(WlpFlag.AbandonMissionStartTimeTick, 4));
                break;
            case WlpFlag.AbandonMissionTongCount:
                Scripts.Call("MissionManager.SetMissionTongAbandonCount", value);
                break;
            // Points and claims share a case because either can change whether a bonus is open.
            case >= WlpFlag.ActivePoint and <= WlpFlag.ActiveBonus5:
                Scripts.Call("FunctionRootLogic.OnChangeActiveBonusRedPoint", HasOpenBonus());
                break;
            case WlpFlag.VipLevel:
                Scripts.Call("PlayerFrameLogic.ChangeVIP");
                if (clientCha != null) clientCha.headInfoHodler?.RefreshVIP(value, true);
                break;
            case >= WlpFlag.VIPLevelDataFlagStart and <= WlpFlag.VIPLevelDataFlagEnd:
                Scripts.Call("VIPUILogic.RefreshVIPUnit");
                break;
            case WlpFlag.LingYunBuffID or WlpFlag.FaXiangBuffID:
                ShowRefineEffect(GetFlag(WlpFlag.LingYunBuffID), GetFlag(WlpFlag.FaXiangBuffID));
                break;
            case WlpFlag.BeautyQuestionCountFlag:
                if (UIManager.Instance.Lives(out var windows) && windows.IsUIShow(UIInfo.Beauty)) Scripts.Call("Beauty.SetRedPointState");
                break;
            case WlpFlag.TongSign:
                Scripts.Call("TongMain.SetRedPacketNum");
                Scripts.Call("TongWalfare.RefreshTongSign");
                break;
        }
    }

    /// <summary>Whether the player has enough points for a bonus that has not been claimed.</summary>
    bool HasOpenBonus()
    {
        // Integer division counts only full steps: 59 points earn 2 bonuses, so the flags of the
        // first two are checked, and a 0 there means unclaimed.
        var earned = GetFlag(WlpFlag.ActivePoint) / BonusPerStep;
        for (var i = 0; i < earned; i++)
            if (GetFlag((int)WlpFlag.ActiveBonus1 + i) == 0) return true;
        return false;
    }

    static void ShowRefineEffect(int lingYun, int faXiang)
    {
        if (EquipPosModuelManager.Instance.Lives(out var panel)) panel.SetRefineEffect(lingYun, faXiang);
        // The panel has been updated by now; without a current role there is just no record to
        // keep in step.
        if (GameManager.gameManager.PlayerDataPool.currentRoleData is not { } role) return;
        role.nLingYunBuffID = lingYun;
        role.nFaXiangBuffID = faXiang;
    }

    /// <summary>Adds the combat power gained by a change to an attribute. Returns false if the attribute does not affect it.</summary>
    public static bool CalcComBatStrengthByAtbChange(int atbType, int atbValue, ref long diff, bool ignoreType)
    {
        if (StrengthOf(atbType, ignoreType) is not { } row) return false;
        // The cast drops the fraction on each call: a ratio of 0.5 and a change of 3 add 1, not
        // 1.5. Two such calls add 2, where the float overload adds 3.
        diff += (long)(row.ConverRatio * atbValue);
        return true;
    }

    public static bool CalcComBatStrengthByAtbChange(int atbType, int atbValue, ref float diff, bool ignoreType)
    {
        if (StrengthOf(atbType, ignoreType) is not { } row) return false;
        diff += row.ConverRatio * atbValue;
        return true;
    }

    /// <summary>
    /// Returns the first matching row in ID order. The search relies on IDs lying between 1 and the
    /// row count, and skips any that have no row. Unless ignoreType is set, only rows with
    /// IsRoleCount 1 match.
    /// </summary>
    static Tab_CombatStrength? StrengthOf(int atbType, bool ignoreType)
    {
        var count = TableManager.GetCombatStrength().Count;
        for (var id = 1; id <= count; id++)
            if (TableManager.GetCombatStrengthByID(id, 0) is { } row && row.AtbId == atbType && (ignoreType || row.IsRoleCount == 1)) return row;
        return null;
    }
}

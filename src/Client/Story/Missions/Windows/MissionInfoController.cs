/*
 * Fills one window either with an NPC's line or with a mission and its rewards. The static Show
 * methods pass their request through UIManager as a single object, and the callback unpacks it
 * once the window is open. MissionUI and DoShowNPCDialog both start with CleanUp, so nothing from
 * an earlier request stays visible. MissionUI also stores the mission in m_CurMissionID, which the
 * accept and complete handlers read later.
 */
using Engine;
using Games.Mission;
using GCGame.Table;
using WidgetKit;

/// <summary>Shows what an NPC says, or a mission that can be accepted or turned in.</summary>
public class MissionInfoController : UIControllerBase<MissionInfoController>
{
    public enum MissionUIType { TYPE_NONE = 0, TYPE_ACCETP = 1, TYPE_COMPLETE = 2 }

    /// <summary>
    /// Packs the two values of a request into one object, because the callback of ShowUI receives
    /// only one parameter.
    /// </summary>
    public class MissionUIInfo
    {
        public int _nMissionID;
        public MissionUIType _type;
    }

    public const int MaxItemNum = 2;
    const int LooksAroundEvery = 15;

    public SceneObject? m_GameObj, m_AcceptButton, m_CompleteButton, m_MissionInfoAward;
    public Label? m_NpcName, m_MissionAwardInfo, m_MissionConent, lb_Exp, lb_Tong, lb_Money, lb_Gold;
    public TextureWidget? m_NpcSprite;
    public GridLayout? m_MissionItemGrid;
    public SceneObject?[] m_MissionEconomicAwardItem = [], m_MissionBonusItem = [], m_MissionItemCell = [];
    public EngineObject? ItemCell_BackPack;
    /// <summary>
    /// Filled in OnWake and empty before that. MakeCells leaves out places that are null, so an
    /// index here can differ from the index in m_MissionItemCell.
    /// </summary>
    List<ItemCell> ItemCellLogic = [];
    int m_CurMissionID = -1;

    public override void OnWake()
    {
        SetInstance(this);
        ItemCellLogic = MissionRewards.MakeCells(m_MissionItemCell, ItemCell_BackPack);
    }

    public override void OnStart()
    {
        m_GameObj.SetShown(true);
    }

    public override void OnDisabled() => CleanUp();

    public static void ShowNpcDialogUI(int nDialogID) => UIManager.ShowUI(UIInfo.MissionInfoController, OnShowNpcDialogUI, nDialogID);

    static void OnShowNpcDialogUI(bool success, object? param)
    {
        if (IsOpen(success, out var window) && param is int dialogue) window.DoShowNPCDialog(dialogue);
    }

    static void OnShowMissionDialogUI(bool success, object? param)
    {
        if (IsOpen(success, out var window) && param is MissionUIInfo wanted) window.MissionUI(wanted._nMissionID, wanted._type);
    }

    /// <summary>
    /// Gives the window only if opening succeeded and the instance is alive. Only a failed opening
    /// is logged. A missing instance just returns false, and the callbacks then do nothing.
    /// </summary>
    static bool IsOpen(bool success, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out MissionInfoController? window)
    {
        window = null;
        if (success) return Instance().Lives(out window);
        DebugLogger.LogError("load MissionInfoController fail");
        return false;
    }

    /// <summary>Opens the mission, if it can be accepted from or turned in to the current NPC.</summary>
    public static void ShowMissionDialogUI(int nMissionID)
    {
        var talk = NPCDialogManager.Instance;
        // Both the NPC and its character must still be alive, and the NPC must have this mission.
        // Otherwise no window opens.
        if (TableManager.GetMissionBaseNewByID(nMissionID, 0) is null || TableManager.GetMissionDictionaryByID(nMissionID, 0) is not { } text
            || !talk.CareNPC.Lives(out var talker) || !talk.CareCha.Lives(out var who) || !talker.IsHaveMission(nMissionID)) return;
        var book = MissionRows.Book;
        // A mission that the player has can only be turned in, so an unfinished one opens nothing.
        // A failed one counts as not held and goes to the branch for accepting it again.
        if (book.IsHaveMission(nMissionID) && book.GetMissionState(nMissionID) != (byte)MissionState.Mission_Failed)
        {
            // The NPC that completes a mission can differ from the one that gives it, so each
            // branch compares its own NPC ID with the current character.
            if (book.GetMissionState(nMissionID) == (byte)MissionState.Mission_Completed && text.CompleteNpcDataID == who.objAttrID) ShowMissionDialogUI(nMissionID, MissionUIType.TYPE_COMPLETE);
        }
        else if (text.AcceptNpcDataID == who.objAttrID && book.CanAcceptMission(nMissionID))
        {
            ShowMissionDialogUI(nMissionID, MissionUIType.TYPE_ACCETP);
        }
    }

    public static void ShowMissionDialogUI(int nMissionID, MissionUIType type) =>
        UIManager.ShowUI(UIInfo.MissionInfoController, OnShowMissionDialogUI, new MissionUIInfo { _nMissionID = nMissionID, _type = type });

    public void MissionAccept()
    {
        // The ID is copied before the window closes, so the request does not depend on what
        // closing does to the window's state.
        var mission = m_CurMissionID;
        OnCloseClick();
        MissionRows.Book.AcceptMission(mission);
    }

    public void MissionComplete()
    {
        var mission = m_CurMissionID;
        OnCloseClick();
        MissionRows.Book.CompleteMission(mission);
    }

    public void OnCloseClick() => UIManager.CloseUI(UIInfo.MissionInfoController);
    public void HandleCloseUI() => OnCloseClick();
    public bool ShowSpecialMissionItem(int first, int second, int third) => false;

    void MissionUI(int mission, MissionUIType type)
    {
        CleanUp();
        if (mission < 0) return;
        m_CurMissionID = mission;
        if (TableManager.GetMissionDictionaryByID(mission, 0) is not { } text) return;
        // For TYPE_NONE the buttons, the award panel and the text stay as CleanUp left them.
        if (type != MissionUIType.TYPE_NONE)
        {
            var handsIn = type == MissionUIType.TYPE_COMPLETE;
            m_AcceptButton.SetShown(!handsIn);
            m_CompleteButton.SetShown(handsIn);
            m_MissionInfoAward.SetShown(true);
            Say(handsIn ? text.MissionDoneDesc : text.MissionDesc);
            if (handsIn) PlaySound(text);
        }
        if (TableManager.GetMissionBaseNewByID(mission, 0) is not { } row) return;
        Rewards.Show(row);
        // Rewards.Show turns cells on and off, so the grid is laid out after it.
        if (m_MissionItemGrid != null) m_MissionItemGrid.Reposition();
        NpcDialogUI();
    }

    /// <summary>
    /// The ID of the playing sound is kept in the mission manager and not in this window. A new
    /// completion can therefore stop the previous sound even if the window was closed in between.
    /// The sound is placed at the completing NPC's x and z, with a height of 0.
    /// </summary>
    static void PlaySound(Tab_MissionDictionary text)
    {
        var sounds = GameManager.gameManager.SoundManager;
        if (sounds == null) return;
        sounds.StopSoundEffectByGlobalID(MissionRows.Book.SoundUnitID);
        MissionRows.Book.SoundUnitID = sounds.PlaySoundEffectAtPos(text.AchievementSound, new Vector3(text.CompleteNpcPosX, 0f, text.CompleteNpcPosZ), 1f);
    }

    void DoShowNPCDialog(int dialogue)
    {
        CleanUp();
        // Without a table row the text stays empty, but the speaker is still shown. The mission
        // buttons were hidden by CleanUp, so nothing can be accepted here.
        if (TableManager.GetNPCDialogNewByID(dialogue, 0) is { } row) Say(row.Dialog);
        NpcDialogUI();
    }

    void Say(string words)
    {
        m_MissionConent.SetText(StrDictionary.GetClientString_WithNameSex(words));
    }

    void NpcDialogUI() => NPCDialogManager.ShowSpeaker(m_NpcName, m_NpcSprite, "Texture/NpcDialog/");

    /// <summary>
    /// Built anew on each use, because a ref struct cannot be stored in a field of a class.
    /// </summary>
    MissionRewards Rewards => new(lb_Exp, lb_Tong, lb_Money, lb_Gold, m_MissionEconomicAwardItem, ItemCellLogic);

    void CleanUp()
    {
        foreach (var part in (ReadOnlySpan<SceneObject?>)[m_MissionInfoAward, m_AcceptButton, m_CompleteButton]) part.SetShown(false);
        m_MissionConent.SetText("");
        // Passing null writes 0 to the four labels, then empties and hides the item cells. The
        // objects in m_MissionEconomicAwardItem keep their state until the next mission is shown.
        Rewards.Show(null);
        if (m_MissionItemGrid != null) m_MissionItemGrid.Reposition();
    }

    /// <summary>Ends the dialogue when the player walks away.</summary>
    public override void OnFixedStep()
    {
        if (Clock.Frame % LooksAroundEvery != 0 && !NPCDialogManager.Instance.IsInDialogArea()) OnCloseClick();
    }
}

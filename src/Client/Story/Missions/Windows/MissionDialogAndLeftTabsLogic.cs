/*
 * Keeps the mission rows on the main screen in step with the player's data. Enabling the component
 * hides the existing rows and fills them again in the order of MissionListSortList, creating a row
 * only when none exists at that index. Later changes arrive through UpDateMissionFollow, where a
 * string chooses between rebuilding the list, removing one row and refreshing one row. The methods
 * share m_MissionItemsList, in which a row's place decides its object name and its blink index. A
 * clicked row passes its own mission ID to the mission manager's path finder.
 */
using Engine;
using Games.Mission;
using GCGame.Table;
using WidgetKit;

/// <summary>The list of up to ten missions on the main screen. Clicking one leads the player to its next objective.</summary>
public class MissionDialogAndLeftTabsLogic : Component
{
    const int MaxRows = 10;

    /// <summary>The index at which new rows are inserted. If the main mission is already at this index, they go below it.</summary>
    const int m_CommpletedItemCount = 0;

    static MissionDialogAndLeftTabsLogic? m_Instance;

    /// <summary>
    /// Hidden rows stay in this list so that they can be filled again. InitMissionItemList uses one
    /// index for both the missions and the rows, so the two orders must match.
    /// </summary>
    readonly List<MissionItemLogic> m_MissionItemsList = [];
    bool m_TabsFold;
    /// <summary>
    /// The grid's position minus the saved one. It stays zero until InitMissionScrollViewPos finds
    /// a saved position, and DoRepotionLater then applies it again.
    /// </summary>
    Vector3 vOffset;

    public GridLayout? m_MissionsList;
    public Sprite? sp_red;
    public MissionItemLogic? missionItem;
    public ScrollArea? m_dragPanel;
    public string SoundAcceptMission = "UI_Interface_Mission_Accept_1", SoundCompleteMission = "UI_Interface_Mission_Accomplish_1";

    static MissionDialogAndLeftTabsLogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static MissionDialogAndLeftTabsLogic? Instance() => m_Instance.Lives(out var tracker) ? tracker : null;

    static PlayerData Data => GameManager.gameManager.PlayerDataPool;

    public override void OnWake()
    {
        m_Instance = this;
        if (m_dragPanel != null) m_dragPanel.ResetPosition();
    }

    public override void OnStart() => ShowRedMark(false);
    public override void OnEnabled() => InitMissionFollow();

    public override void OnDestroyed()
    {
        // Clears the reference only if it still points here, so that destroying an old list does
        // not unregister a newer one that is already awake.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        // Data reads through GameManager, which can already be gone at this point, so it is
        // checked first.
        if (m_MissionsList != null && GameManager.gameManager != null) Data.MissionGridLastPos = m_MissionsList.Transform.Position;
    }

    internal void ShowRedMark(bool isShown)
    {
        sp_red.SetShown(isShown);
    }

    public void InitMissionFollow() => OnLoadMissionItem(missionItem);

    /// <summary>
    /// The parameter only tells whether loading succeeded. New rows are made from missionItem,
    /// whatever object is passed here.
    /// </summary>
    public void OnLoadMissionItem(EngineObject? resItem)
    {
        // The new list can be shorter than the old one. With six rows and four missions, the last
        // two rows stay hidden.
        foreach (var row in m_MissionItemsList) row.Object.Active = false;
        if (resItem == null)
        {
            DebugLogger.LogError("load missionitem fail");
            return;
        }
        if (MissionRows.Book.GetAllMissionID().Count > 0 && Data.MissionListSortList is { Count: > 0 } missions) InitMissionItemList(missions);
    }

    void InitMissionItemList(List<int> missions)
    {
        for (var i = 0; i < Math.Min(missions.Count, MaxRows); i++)
        {
            // A bad entry ends the loop instead of being skipped, because RowAt adds new rows at
            // the end. Skipping index 2 would put the row for index 3 in place 2.
            if (missions[i] < 0 || TableManager.GetMissionDictionaryByID(missions[i], 0) is not { } text) break;
            if (!MissionRows.RowAt(m_MissionItemsList, i, missionItem, m_MissionsList).Lives(out var row)) break;
            row.Object.Active = true;
            // The ID must be set before Fill, which reads it to find the mission's state, quality
            // and progress.
            row.MissionID = missions[i];
            Fill(row, text);
            UpdateMissionFollowBlink(i, MissionRows.IsComplete(missions[i]));
        }
        MissionRows.Rename(m_MissionItemsList);
        Reposition();
    }

    static void Fill(MissionItemLogic row, Tab_MissionDictionary text)
    {
        row.MissionTile = MissionRows.Title(text, row.MissionID);
        Count(row, text);
    }

    /// <summary>
    /// Writes only the progress text. An unfinished mission with a count of 3 gets the Plain
    /// colour, then FollowText filled with the Short colour and 3. A complete one uses Done in both
    /// places.
    /// </summary>
    static void Count(MissionItemLogic row, Tab_MissionDictionary text)
    {
        var (isComplete, count) = (MissionRows.IsComplete(row.MissionID), MissionRows.Book.GetMissionParam(row.MissionID, 0));
        row.MissionInfo = (isComplete ? MissionRows.Done : MissionRows.Plain) + MissionRows.Progress(text, isComplete ? MissionRows.Done : MissionRows.Short, count);
    }

    void Reposition()
    {
        if (m_MissionsList != null) m_MissionsList.Reposition();
    }

    public void UpDateMissionFollow(int nMissionID, string strOpt)
    {
        switch (strOpt)
        {
            case "add":
                InitMissionFollow();
                // Rows stop at MaxRows, so the mark tells the player that there is more. With
                // eleven missions, the last one has no row.
                if (MissionRows.Book.GetAllMissionID().Count > MaxRows) ShowRedMark(true);
                LoadAndPlaySound(SoundAcceptMission, nMissionID);
                return;
            case "Del":
                DelMissionItem(nMissionID);
                LoadAndPlaySound(SoundCompleteMission, nMissionID);
                // The remaining rows close the gap before the scroll area is reset, so the reset
                // works on the new layout.
                Reposition();
                // If the list was scrolled down, the remaining rows could be outside the visible area.
                if (m_dragPanel != null) m_dragPanel.ResetPosition();
                return;
            case "state":
                UpdateMissionItem(nMissionID);
                break;
        }
        Reposition();
    }

    /// <summary>
    /// Inserts a single row without refilling the others. A negative ID, a mission without a
    /// dictionary row and a mission that is already listed are refused.
    /// </summary>
    public bool AddMissionItem(int nMissionID, EngineObject? resItem)
    {
        if (nMissionID < 0 || TableManager.GetMissionDictionaryByID(nMissionID, 0) is not { } text || m_MissionItemsList.Exists(row => row.MissionID == nMissionID)) return false;
        var at = m_CommpletedItemCount;
        // The main mission keeps the top place. If it is at index 0, the new row goes to index 1,
        // otherwise to index 0.
        if (at < m_MissionItemsList.Count && IsMain(at)) at++;
        if (m_MissionItemsList.Count >= MaxRows && !(at < m_MissionItemsList.Count && IsMain(at))) return false;
        if (!GCGame.Utils.BindObjToParent(resItem, m_MissionsList != null ? m_MissionsList.Object : null, "MissionItem-1").Lives(out var made)) return true;
        if (!made.Get<MissionItemLogic>().Lives(out var item)) return false;
        item.MissionID = nMissionID;
        item.MissionTile = MissionRows.Title(text, MissionRows.Book.GetColorByQuality(MissionRows.Book.GetMissionQuality(nMissionID)), MissionRows.Plain);
        item.MissionInfo = MissionRows.Plain + MissionRows.Progress(text, MissionRows.Short, 0);
        m_MissionItemsList.Insert(Math.Min(at, m_MissionItemsList.Count), item);
        MissionRows.Rename(m_MissionItemsList);
        return true;

        bool IsMain(int index) => MissionRows.Book.GetMissionType(m_MissionItemsList[index].MissionID) == (int)MISSIONTYPE.MISSION_MAIN;
    }

    public bool DelMissionItem(int nMissionID)
    {
        // Rows without a mission hold -1, so a negative ID is turned away before the search could
        // match one of them.
        var at = nMissionID < 0 ? -1 : m_MissionItemsList.FindIndex(row => row.MissionID == nMissionID);
        if (at < 0) return false;
        // The object is destroyed before its entry is removed, while the index still leads to it.
        // Renaming afterwards keeps the names numbered without gaps.
        DestroyNow(m_MissionItemsList[at].Object);
        m_MissionItemsList.RemoveAt(at);
        MissionRows.Rename(m_MissionItemsList);
        return true;
    }

    public bool UpdateMissionItem(int nMissionID)
    {
        var at = nMissionID < 0 ? -1 : m_MissionItemsList.FindIndex(row => row.MissionID == nMissionID);
        if (at < 0) return false;
        var isComplete = MissionRows.IsComplete(nMissionID);
        UpdateMissionFollowBlink(at, isComplete);
        if (TableManager.GetMissionDictionaryByID(nMissionID, 0) is not { } text || MissionRows.Book.GetMissionParam(nMissionID, 0) == 0) return true;
        // Completion changes the colour of the title as well, so the whole row is written.
        // Otherwise only the progress text is.
        if (isComplete) Fill(m_MissionItemsList[at], text);
        else Count(m_MissionItemsList[at], text);
        return true;
    }

    public void UpdateMissionFollowBlink(int nIndex, bool enabled)
    {
        // The cast to uint checks both ends of the range at once: -1 becomes 4294967295, which is
        // never below the count.
        if ((uint)nIndex < (uint)m_MissionItemsList.Count) m_MissionItemsList[nIndex].UpdateMissionFollowBlink(enabled);
    }

    public void CloseMissionInfoRoot() => UIManager.CloseUI(UIInfo.MissionInfoController);
    public void AfterTabsControlButtonClicked() => m_TabsFold = !m_TabsFold;
    /// <summary>
    /// Switches between 1 and 0. Any stored value other than 1 becomes 1.
    /// </summary>
    public void LeftControlClick() => PlayerPreferenceData.LeftTabControl = PlayerPreferenceData.LeftTabControl == 1 ? 0 : 1;

    public void UpDateMissionSortList()
    {
        // ConvertAll makes a new list, so sorting it leaves the rows in their current order.
        var missions = m_MissionItemsList.ConvertAll(static row => row.MissionID);
        missions.Sort(new SortMissionCamparer());
        Data.MissionSortList = missions;
    }

    /// <summary>Restores the scroll position from the previous scene.</summary>
    public void InitMissionScrollViewPos()
    {
        // A saved position of zero counts as no saved position.
        if (m_MissionsList == null || Data.MissionGridLastPos == Vector3.Zero) return;
        // With the grid at y = 100 and a saved y of 120, the offset is -20, so the panel is told
        // to move by +20.
        vOffset = m_MissionsList.Transform.Position - Data.MissionGridLastPos;
        if (m_dragPanel != null) m_dragPanel.MoveRelative(-vOffset);
    }

    /// <summary>
    /// Resetting first makes the offset apply from the start position, so repeated calls do not add
    /// up.
    /// </summary>
    public void DoRepotionLater()
    {
        if (m_dragPanel == null) return;
        m_dragPanel.ResetPosition();
        m_dragPanel.MoveRelative(-vOffset);
    }

    /// <summary>
    /// Moves the rows on screen only. The order of m_MissionItemsList, and with it each index,
    /// stays the same.
    /// </summary>
    public void DoRepositionForce() =>
        MissionRows.Arrange(m_MissionsList, m_dragPanel, static row => row.Get<MissionItemLogic>().Lives(out var item) ? item.MissionID : null);

    public void OnUpDateMissionFollowLoadItem(EngineObject? resItem, object? info)
    {
        if (resItem != null) Reposition();
        OnLoadMissionItem(resItem);
    }

    public void LoadAndPlaySound(string pathData, int missionID) => BundleManager.LoadSoundInQueue("Sounds/UI/" + pathData, true, OnLoadSound);

    /// <summary>
    /// Runs when the clip has loaded, so the sound manager and the effects switch are checked at
    /// that moment and not when the sound was requested.
    /// </summary>
    static void OnLoadSound(string path, EngineObject? clip, object? param1, object? param2, object? param3)
    {
        var sounds = GameManager.gameManager.SoundManager;
        if (clip is AudioClip sound && sound != null && sounds != null && sounds.EnableSFX) AudioSource.PlayAt(sound, sounds.Transform.Position, sounds.m_sfxVolume, spatialBlend: 0f);
    }
}

public class MissionItemLogic : Component
{
    /// <summary>
    /// The tween group that StopTitle acts on. Tweens of other groups on the title are left alone.
    /// </summary>
    const int TitleTweens = 2;

    public Label? m_MissionTitle, m_MissionInfo;
    public TweenScale? m_EffectSprite;
    /// <summary>
    /// -1 means that the row has no mission yet.
    /// </summary>
    int m_MissionID = -1;

    public int MissionID { get => m_MissionID; set => m_MissionID = value; }
    public string MissionTile { get => m_MissionTitle != null ? m_MissionTitle.Text : ""; set => m_MissionTitle.SetText(value); }
    public string MissionInfo { get => m_MissionInfo != null ? m_MissionInfo.Text : ""; set => m_MissionInfo.SetText(value); }

    public override void OnWake() => UpdateMissionFollowBlink(false);
    public override void OnStart() => StopTitle(false);
    public override void OnDisabled() => StopTitle(true);

    /// <summary>
    /// Stops the title's fading. On start the tweens stop where they are. On disabling they are
    /// rewound first, so that the title does not come back half faded.
    /// </summary>
    void StopTitle(bool rewind)
    {
        if (m_MissionTitle == null) return;
        var tweens = new List<TweenAlpha>();
        m_MissionTitle.Object.GetAll(tweens);
        foreach (var tween in tweens.Where(static tween => tween.Group == TitleTweens))
        {
            if (rewind) tween.Rewind();
            tween.Enabled = false;
        }
    }

    public void MissionItemClicked() => MissionRows.Book.MissionPathFinder(MissionID, true);

    public void UpdateMissionFollowBlink(bool enabled)
    {
        if (m_EffectSprite == null) return;
        // The object is activated before the tween starts. To stop it, the tween is rewound before
        // it is disabled, so the next blink begins at its first frame.
        m_EffectSprite.Object.Active = enabled;
        if (enabled)
        {
            m_EffectSprite.Forward();
            return;
        }
        m_EffectSprite.Rewind();
        m_EffectSprite.Enabled = false;
    }
}

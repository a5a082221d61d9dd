/*
 * Lists the player's missions and shows the details of the selected one. SetMissionListData hides
 * the old rows, fills them again from MissionListSortList, picks a selection and passes it to
 * UpdateItemContent, which writes the details. A clicked row reaches the same method by sending a
 * message up from its object. curMissionID and curIndex hold the selection: the first drives the
 * travel button, the second the highlight. Changes to missions arrive through UpDateMissionFollow
 * as a string and end in a rebuild.
 */
using Engine;
using Games.Mission;
using GCGame.Table;
using WidgetKit;

/// <summary>
/// Describes a selection. With both values at -1, UpdateItemContent shows nothing.
/// </summary>
public class MissionListItemData
{
    public int MissionId = -1, Index = -1;
}

/// <summary>The list of all missions, with the details of the selected one.</summary>
public class MissionListLogic : Component
{
    /// <summary>
    /// Title to GoBack are IDs for GetDicByID. ScrollsFrom is a number of missions.
    /// </summary>
    const int Title = 5292, Who = 5293, Target = 5294, HandInHere = 5296, Go = 5297, GoBack = 5298, ScrollsFrom = 10;

    static MissionListLogic? m_Instance;

    /// <summary>
    /// Rows beyond the current missions are hidden and kept for reuse. The row at index i shows the
    /// mission at index i of the sorted list.
    /// </summary>
    readonly List<MissionListItemLogic> m_MissionList = [];
    List<ItemCell> ItemCellLogic = [];
    int curMissionID = -1, curIndex = -1;
    TopBarLogic? m_TopBar;

    public GridLayout? gr_Grid;
    public ScrollArea? scrollView;
    public MissionListItemLogic? missionItem;
    public Label? lb_MissionTitle, lb_MissionContent, lb_MissionNPC, lb_MissionTarget, lb_MissionReward, lb_Goto, lb_GotoBtn, lb_Exp, lb_Tong, lb_Money, lb_Gold;
    public SceneObject? btnGoto;
    public EngineObject? m_TopBarPrefab, ItemCell_BackPack;
    public SceneObject?[] rewardObj = [], rewardItemObj = [];

    static MissionListLogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static MissionListLogic? Instance() => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake() => m_Instance = this;

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
        // The cells must exist before SetMissionListData, which selects a mission and puts its
        // rewards into them.
        ItemCellLogic = MissionRewards.MakeCells(rewardItemObj, ItemCell_BackPack);
        UpdateTopBar();
        SetMissionListData();
    }

    public void OnDestory()
    {
        foreach (var cell in ItemCellLogic) cell.SetData(null);
        MissionRows.Book.SetAllMissionView();
    }

    public void UpdateTopBar()
    {
        m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
        if (m_TopBar == null) return;
        m_TopBar.SetUIPathData(UIInfo.MissionList);
        m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, GCGame.Utils.GetDicByID(Title));
    }

    public void UpDateMissionFollow(int nMissionID, string strOpt)
    {
        if (strOpt == "add")
        {
            OnUpDateMissionFollowLoadItem(missionItem, null);
            // The call above has already refilled the list, so going on would do it a second time.
            return;
        }
        if (strOpt == "Del") DelMissionItem(nMissionID);
        else if (strOpt == "state") UpdateMissionItem(nMissionID);
        // If only a mission's progress has changed, keep the selection, because the buttons apply to the selected mission.
        Refill(strOpt == "state" ? curMissionID : -1);
    }

    void Refill(int selectedMission = -1)
    {
        // Without a grid no row can be placed, so the rebuild is skipped.
        if (gr_Grid == null) return;
        gr_Grid.Reposition();
        SetMissionListData(selectedMission);
    }

    public void OnUpDateMissionFollowLoadItem(EngineObject? resItem, object? info)
    {
        if (resItem == null) DebugLogger.LogError("load missionitem fail");
        else Refill();
    }

    public void ClearUpMissionFollow()
    {
        // Rows are hidden and not destroyed, so that RowAt can hand them out again.
        foreach (var row in m_MissionList) row.Object.Active = false;
    }

    public void UpDateMissionSortList() => SetMissionListData();

    public void SetMissionListData() => SetMissionListData(-1);

    /// <param name="selectedMission">The mission that stays selected. If it is not in the list, a default row is selected and scrolled into view.</param>
    void SetMissionListData(int selectedMission)
    {
        ClearUpMissionFollow();
        if (MissionRows.Book.GetAllMissionID().Count == 0 || GameManager.gameManager.PlayerDataPool.MissionListSortList is not { Count: > 0 } missions) return;
        InitMissionItemList(missions);
        // The selection is kept by mission ID, because the same mission can move to another index
        // when the list is sorted again.
        var selected = missions.IndexOf(selectedMission);
        var isKept = selected >= 0;
        // Nine missions select index 0. Twelve select index 11, the last one, and the area is then
        // scrolled to its end.
        if (!isKept) selected = missions.Count < ScrollsFrom ? 0 : missions.Count - 1;
        if (scrollView != null && !isKept)
        {
            // Rows may have been removed, so the selected one could be outside the visible area.
            scrollView.ResetPosition();
            if (selected > 0) scrollView.SetDragAmount(0f, 1f);
        }
        // Filling can stop early, so there can be fewer rows than missions. If only four of twelve
        // rows were made, index 11 has no row and nothing is selected.
        if (selected >= m_MissionList.Count) return;
        m_MissionList[selected].MarkSeen();
        // Forces UpdateItemContent to redraw the highlights. If index 0 was selected before and is
        // selected again, it would otherwise see no change.
        curIndex = -1;
        UpdateItemContent(new MissionListItemData { MissionId = missions[selected], Index = selected });
    }

    void InitMissionItemList(List<int> missions)
    {
        for (var i = 0; i < missions.Count; i++)
        {
            // Ends at the first bad entry, because rows and missions share one index and skipping
            // would shift the rows that follow.
            if (missions[i] < 0 || TableManager.GetMissionDictionaryByID(missions[i], 0) is not { } text) break;
            if (!MissionRows.RowAt(m_MissionList, i, missionItem, gr_Grid).Lives(out var row)) break;
            row.Object.Active = true;
            // The ID comes before SetMissionListItemData, which shows the completion mark only for
            // a row that has a mission.
            row.MissionID = missions[i];
            row.MissionTile = MissionRows.Title(text, missions[i]);
            row.SetMissionListItemData(i, MissionRows.IsComplete(missions[i]), MissionRows.Book.GetMissionIsView(missions[i]));
        }
        MissionRows.Rename(m_MissionList);
        if (gr_Grid != null) gr_Grid.Reposition();
    }

    /// <summary>
    /// Called directly after a rebuild or an update, and by its name through SendUp when a row is
    /// clicked. Renaming it or changing its parameter affects both ways.
    /// </summary>
    public void UpdateItemContent(MissionListItemData? data)
    {
        if (data == null) return;
        var before = curIndex;
        (curIndex, curMissionID) = (data.Index, data.MissionId);
        if (curIndex == -1 && curMissionID == -1 || TableManager.GetMissionDictionaryByID(curMissionID, 0) is not { } text) return;
        // Only a change of index touches the highlights, so refreshing the selected mission leaves
        // them as they are.
        if (curIndex != before)
            foreach (var row in m_MissionList) row.ShowSelected(row.Index == curIndex);
        var count = MissionRows.Book.GetMissionParam(curMissionID, 0);
        lb_MissionContent.SetText(StrDictionary.GetClientString_WithNameSex(text.MissionDesc));
        lb_MissionTitle.SetText(MissionRows.Title(text, MissionRows.Done, MissionRows.Done));
        // A count of 3 is written in the Done colour. Zero and negative counts are written in the
        // Short colour, and a negative one is shown as 0.
        lb_MissionTarget.SetText(GCGame.Utils.GetDicByID(Target) + MissionRows.Plain + MissionRows.Progress(text, count > 0 ? MissionRows.Done : MissionRows.Short, Math.Max(0, count)));
        // The target's ID belongs to the table of collectable items or to that of characters,
        // depending on the type of mission. The name is null if the table has no such row, and the
        // label is then hidden.
        var name = text.MissionType == (int)TableType.Table_CollectItem ? TableManager.GetCollectAttrByID(text.TargetNpcDataID, 0)?.Name
            : TableManager.GetRoleAttrByID(text.TargetNpcDataID, 0)?.Name;
        lb_MissionNPC.SetText(GCGame.Utils.GetDicByID(Who) + name);
        lb_MissionNPC.SetShown(name != null);
        btnGoto.SetShown(text.IsAcceptAutoFindPath);
        // An unfinished mission gets Go. A complete one gets GoBack if the NPC that completes it
        // has a table row, and HandInHere if not.
        lb_GotoBtn.SetText(GCGame.Utils.GetDicByID(!MissionRows.IsComplete(curMissionID) ? Go : TableManager.GetRoleAttrByID(text.CompleteNpcDataID, 0) != null ? GoBack : HandInHere));
        if (TableManager.GetMissionBaseNewByID(curMissionID, 0) is { } row2)
            new MissionRewards(lb_Exp, lb_Tong, lb_Money, lb_Gold, rewardObj, ItemCellLogic).Show(row2);
    }

    public void GotoBtnClickHandler()
    {
        // Uses the stored selection, so the path leads to the mission whose details are on
        // display.
        MissionRows.Book.MissionPathFinder(curMissionID, true);
        UIManager.CloseUI(UIInfo.MissionList);
    }

    public void OnClickItemHandler(object? obj) { }

    /// <summary>
    /// Adds a row at the end without sorting or selecting it. Missions that are already listed are
    /// refused, so that searching by ID finds a single row.
    /// </summary>
    public bool AddMissionItem(int nMissionID, EngineObject? resItem)
    {
        if (nMissionID < 0 || TableManager.GetMissionDictionaryByID(nMissionID, 0) is not { } text || m_MissionList.Exists(row => row.MissionID == nMissionID)) return false;
        if (!GCGame.Utils.BindObjToParent(resItem, gr_Grid != null ? gr_Grid.Object : null, "MissionItem-1").Lives(out var made)) return true;
        if (!made.Get<MissionListItemLogic>().Lives(out var item)) return false;
        item.MissionID = nMissionID;
        item.MissionTile = MissionRows.Title(text, MissionRows.Book.GetColorByQuality(MissionRows.Book.GetMissionQuality(nMissionID)), MissionRows.Plain);
        m_MissionList.Add(item);
        return true;
    }

    public bool DelMissionItem(int nMissionID)
    {
        // An empty row holds -1, so negative IDs are turned away before the search.
        var at = nMissionID < 0 ? -1 : m_MissionList.FindIndex(row => row.MissionID == nMissionID);
        if (at < 0) return false;
        DestroyNow(m_MissionList[at].Object);
        m_MissionList.RemoveAt(at);
        MissionRows.Rename(m_MissionList);
        return true;
    }

    public bool UpdateMissionItem(int nMissionID)
    {
        var at = nMissionID < 0 ? -1 : m_MissionList.FindIndex(row => row.MissionID == nMissionID);
        if (at < 0) return false;
        var (row, isComplete) = (m_MissionList[at], MissionRows.IsComplete(nMissionID));
        // Only completion changes the colour of the title, so an unfinished mission keeps the
        // title it has.
        if (isComplete && TableManager.GetMissionDictionaryByID(nMissionID, 0) is { } text) row.MissionTile = MissionRows.Title(text, nMissionID);
        row.SetMissionListItemData(at, isComplete, MissionRows.Book.GetMissionIsView(nMissionID));
        // The details are written again only if they belong to this mission. Otherwise an update
        // would replace what the player is reading.
        if (nMissionID == curMissionID) UpdateItemContent(new MissionListItemData { MissionId = nMissionID, Index = at });
        return true;
    }

    /// <summary>
    /// A child without a row component yields null, which Arrange sorts behind complete missions
    /// and the main story.
    /// </summary>
    public void DoRepositionForce() =>
        MissionRows.Arrange(gr_Grid, scrollView, static row => row.Get<MissionListItemLogic>().Lives(out var item) ? item.MissionID : null);
}

public class MissionListItemLogic : Component
{
    public Label? m_MissionTitle;
    public Sprite? sp_complete, sp_red, sp_HighLight;
    int m_MissionID = -1;

    /// <summary>
    /// The row's place in the list. The window compares it with curIndex to decide which row is
    /// highlighted.
    /// </summary>
    public int Index;
    public int MissionID { get => m_MissionID; set => m_MissionID = value; }

    public string MissionTile
    {
        get => m_MissionTitle != null ? m_MissionTitle.Text : "";
        set
        {
            m_MissionTitle.SetText(value);
        }
    }

    public override void OnWake() => sp_red.SetShown(false);

    public void SetMissionListItemData(int index, bool isCompleted, bool isView)
    {
        Index = index;
        sp_complete.SetShown(isCompleted && MissionID != -1);
        sp_red.SetShown(!isView);
    }

    internal void ShowSelected(bool isSelected) => sp_HighLight.SetShown(isSelected);

    /// <summary>
    /// Hides the mark at once and also records the view in the mission manager, since a rebuild
    /// sets the mark again from the manager's answer.
    /// </summary>
    internal void MarkSeen()
    {
        sp_red.SetShown(false);
        MissionRows.Book.SetMissionIsView(MissionID);
    }

    public void ItemClickHandler()
    {
        MarkSeen();
        // The row holds no reference to the window. The message goes up from its object, and
        // nameof keeps the method's name correct if it is renamed.
        Object.SendUp(nameof(MissionListLogic.UpdateItemContent), new MissionListItemData { MissionId = MissionID, Index = Index });
    }
}

/*
 * Runs the achievement window: a top bar, group buttons, and a list that shows either the open or
 * the completed achievements of the chosen group. A button or a switch between the two leads to
 * HandleSetSelectedType, which filters the data into CurrentSelectedData, hands it to the row
 * recycler and then fills the fixed pool of rows. Long lists reuse rows while scrolling, short
 * ones use a plain grid. The recycler asks GetSourceDataByUIItemIndex for the data of an index and
 * passes it to AchievementItemLogic, so CurrentSelectedData has to be current before a row is
 * refreshed.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The window for achievements and titles, with its top bar.</summary>
public class UIAchievementManager : Component
{
    const int Title = 5554, NoHelp = -1;

    public UIAchievementLogic? AchievementLogic;
    public UIAchievementTitleLogic? AchievementTitleLogic;
    public Sprite? AchievementHight, TitleHight, AchievementBg, TitleBg;
    public EngineObject? TopBarPrefab;
    public TopBarLogic? m_TopBar;

    public void ShowTopBar()
    {
        // The present bar is passed in and the result stored, so that a later call can work with
        // the same bar.
        m_TopBar = TopBarLogic.Ensure(m_TopBar, TopBarPrefab, Object);
        if (m_TopBar == null) return;
        m_TopBar.SetUIPathData(UIInfo.Archievement);
        m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, GCGame.Utils.GetDicByID(Title));
        // Assigned, not added, so that opening the window again does not stack up handlers.
        if (m_TopBar.CloseTrigger != null) m_TopBar.CloseTrigger.Clicked = CloseHandler;
    }

    public void CloseHandler(SceneObject obj)
    {
        UIManager.CloseUI(UIInfo.Archievement);
        HelpUILogic.SetHelpUIDictionaryID(NoHelp);
    }
}

/// <summary>A button that selects a group of achievements.</summary>
public class UIAchievementButton : Component
{
    public AchievementCommand CommondType;
    public Sprite? HighLightSprite;
    public UIAchievementLogic? AchievementLogic;

    public void OnClick()
    {
        if (AchievementLogic != null) AchievementLogic.SetSelectedType(this);
    }

    public void ShowHighLight() => Light(true);
    public void HideHighLight() => Light(false);

    void Light(bool on)
    {
        HighLightSprite.SetShown(on);
    }
}

/// <summary>Lists the achievements of a group, either those still to be completed or those already completed.</summary>
public class UIAchievementLogic : TabPanel, IRecycleItemManagerLogic<AchievementData>
{
    const float RestingHeight = 10f;

    public static UIAchievementLogic? Instance;

    public Sprite? UnCompleteSprite, CompleteSprite;
    public string normalSpriteName = "", selectedSpriteName = "";
    public UIAchievementButton? CurrentSelectedButton;
    /// <summary>
    /// The filtered achievements in display order. A row index is a position in this list.
    /// </summary>
    public List<AchievementData> CurrentSelectedData = [];
    public SceneObject? ItemsParent;
    public GridLayout? ItemsLayout;
    public ScrollArea? ItemScrollView;
    public bool bShowCompleted;
    public WrapList? wrapContentLogic;
    /// <summary>
    /// The fixed pool of rows. Its length decides whether the list wraps or is laid out as a grid.
    /// </summary>
    public AchievementItemLogic[] allItems = [];
    RecycleItemAndIndexLocation<AchievementData>? recycleLogic;

    static UIAchievementLogic() => GameStatics.EndWithGame(static () => Instance = null);

    RecycleItemAndIndexLocation<AchievementData> Rows => recycleLogic ??= new() { itemManager = this };

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public override void ShowPanel()
    {
        // Asks for fresh data when the panel opens; until it arrives the lists show what the
        // manager already holds.
        AchievementDataManager.Instance.RequestAllAchievementInfo();
        base.ShowPanel();
    }

    /// <summary>
    /// Choosing a group goes back to the open achievements, even if the completed ones were on
    /// show.
    /// </summary>
    public void SetSelectedType(UIAchievementButton? button) => Show(button, completed: false);
    public void ShowUnCompletedAchievement() => Show(CurrentSelectedButton, completed: false);
    public void ShowCompletedAchievement() => Show(CurrentSelectedButton, completed: true);

    void Show(UIAchievementButton? button, bool completed)
    {
        bShowCompleted = completed;
        if (UnCompleteSprite != null) UnCompleteSprite.SpriteName = completed ? normalSpriteName : selectedSpriteName;
        if (CompleteSprite != null) CompleteSprite.SpriteName = completed ? selectedSpriteName : normalSpriteName;
        HandleSetSelectedType(button);
    }

    void HandleSetSelectedType(UIAchievementButton? button)
    {
        // The old button is dimmed even if the new one is null; in that case the selection and the
        // list stay as they are.
        if (CurrentSelectedButton != null && CurrentSelectedButton != button) CurrentSelectedButton.HideHighLight();
        if (button == null) return;
        CurrentSelectedButton = button;
        button.ShowHighLight();
        CurrentSelectedData = [.. AchievementDataManager.Instance.GetAchievementDataByType((int)button.CommondType)
            .Where(achievement => achievement.hasComplete == bShowCompleted)];
        // The recycler needs the new list before either layout starts to refresh rows.
        Rows.InitSourceIds(CurrentSelectedData);
        // With 8 rows, 8 achievements wrap and 7 are laid out, which leaves one row hidden.
        if (CurrentSelectedData.Count >= allItems.Length) Wrap();
        else LayOut();
    }

    /// <summary>Called if there are enough achievements to fill all rows. Rows that are scrolled out of view are reused on the other side.</summary>
    void Wrap()
    {
        // The grid must not place rows while the wrapping list moves them.
        if (ItemsLayout != null) ItemsLayout.Enabled = false;
        foreach (var row in allItems) row.Object.Active = true;
        if (wrapContentLogic != null)
        {
            wrapContentLogic.Enabled = true;
            wrapContentLogic.OnItem = InitItem;
            (wrapContentLogic.LowestIndex, wrapContentLogic.HighestIndex) = (1 - CurrentSelectedData.Count, 0);
            // Called after the range and the callback are set, so that rows filled from here on
            // use the new list. The range runs downwards from 0: 20 achievements give -19 to 0.
            wrapContentLogic.SortAlphabetically();
        }
        if (ItemScrollView == null) return;
        // The move is relative, so the distance to the resting height is passed. From a height of
        // 130 that is -120, which ends at 10.
        ItemScrollView.MoveRelative(new Vector3(0f, RestingHeight - ItemScrollView.Transform.LocalPosition.y, 0f));
        ItemScrollView.InvalidateBounds();
    }

    void LayOut()
    {
        if (ItemsLayout != null) ItemsLayout.Enabled = true;
        // The callback is removed too, so that the wrapping list cannot refill rows that the grid
        // now owns.
        if (wrapContentLogic != null) (wrapContentLogic.Enabled, wrapContentLogic.OnItem) = (false, null);
        for (var i = 0; i < allItems.Length; i++)
        {
            allItems[i].Object.Active = i < CurrentSelectedData.Count;
            if (i < CurrentSelectedData.Count) Rows.RefreshItemUI(i, allItems[i]);
        }
        // Comes after rows have been shown or hidden, since the grid has to arrange the final set.
        if (ItemsLayout != null) ItemsLayout.Reposition();
        if (ItemScrollView == null) return;
        ItemScrollView.ResetPosition();
        ItemScrollView.RestrictWithinPanel = true;
    }

    void InitItem(SceneObject go, int wrapIndex, int realIndex)
    {
        // The indexes of the wrapping list are zero or negative here, so the sign is turned: -19
        // is the achievement at position 19.
        if (go.Get<AchievementItemLogic>().Lives(out var row)) Rows.RefreshItemUI(-realIndex, row);
    }

    /// <summary>
    /// Takes the id of an achievement, not a row index. The recycler finds the row by the id it was
    /// given.
    /// </summary>
    public void UpdateAchievementState(int achievementId) => Rows.RefreshItemUI(achievementId);

    /// <summary>
    /// Returns null and the id -1 for an index outside the list, including a negative one, which
    /// the cast makes very large.
    /// </summary>
    public AchievementData? GetSourceDataByUIItemIndex(int index, out int sourceDataId)
    {
        var achievement = (uint)index < (uint)CurrentSelectedData.Count ? CurrentSelectedData[index] : null;
        sourceDataId = achievement?.GetDataSourceId() ?? -1;
        return achievement;
    }
}

/// <summary>A row with an achievement, its progress and its reward.</summary>
public class AchievementItemLogic : Component, IRecycleItemLogic<AchievementData>
{
    public new Label? Name;
    public Label? Description, RewardAchievementNumber, RewardNumber, Time, ProgressLabel;
    public Sprite? RewardSprite, AlreadyReceive;
    public ProgressBar? ProgressBarLogic;
    public ItemCell? ItemCellLogic;
    public int achieveMentId;
    public SceneObject? ItemCell_Parent;
    public EngineObject? ItemCell_BackPack;
    public Vector3 ItemCell_Position;
    /// <summary>
    /// The data of the last successful fill, kept so that OnStart can add the reward once the item
    /// cell exists.
    /// </summary>
    AchievementData? shown;

    public SceneObject cachedGameObject => Object;
    public Transform cachedTransform => Transform;
    public int GetCurrentItemDataSourceId() => achieveMentId;

    public override void OnStart()
    {
        if (GCGame.Utils.BindObjToParent(ItemCell_BackPack, ItemCell_Parent, null).Lives(out var made))
        {
            made.SetLayer(Object.Layer, true);
            made.Transform.LocalPosition = ItemCell_Position;
            ItemCellLogic = made.Get<ItemCell>();
        }
        // If the row was filled before its first frame, the reward is still missing.
        if (shown?.AchievementTableInfo is { } row) ShowReward(row);
    }

    public void SetCurrentItemDataSource(AchievementData? dataSource)
    {
        // Without a table row nothing is changed, so the previous contents and id stay.
        if (dataSource?.AchievementTableInfo is not { } row) return;
        shown = dataSource;
        achieveMentId = row.Id;
        Name.SetText(row.Name);
        Description.SetText(row.Description);
        RewardAchievementNumber.SetText(row.Point.ToString(CultureInfo.InvariantCulture));
        ShowReward(row);
        if (Time != null) Time.Enabled = dataSource.hasComplete;
        if (AlreadyReceive != null) AlreadyReceive.Enabled = dataSource.hasComplete;
        // A completed row shows its date. An open one needs a target of at least 1, otherwise the
        // progress has no meaning and the bar and label are left alone.
        if (dataSource.hasComplete) Time.SetText(dataSource.time);
        else if (AchievementData.TargetOf(row) < 1)
        {
            DebugLogger.LogError($"{row.Id} achievement table value is zero");
            return;
        }
        if (ProgressBarLogic != null) ProgressBarLogic.Value = dataSource.Percent;
        ProgressLabel.SetText($"{dataSource.CurrentValue}/{row.Value}");
    }

    void ShowReward(Tab_WLPAchievement row)
    {
        // The cell is created in OnStart, which shows the reward itself if this call came too
        // early.
        if (ItemCellLogic == null) return;
        // Uses the first reward and its amount. An empty list gives a null item, which is still
        // passed on so that a reused row does not keep the reward of its previous achievement.
        var item = row.RewardID is [var model, ..] ? SItemUnitClient.GetSItemDataByModelID((uint)model) : null;
        if (item != null) item.Num = (ushort)row.Num.FirstOrDefault();
        ItemCellLogic.SetData(item);
        ItemCellLogic.UpdateCell();
    }
}

/*
 * Runs the rank panel: the points, a card for the current rank, and cards for the ranks after it.
 * Opening it shows the known points and requests newer data; UpdateAchievementInfo then redraws
 * the current card and rebuilds currentTitles, the ids that the recycler turns into table rows
 * through GetSourceDataByUIItemIndex. Few ranks use a grid and enough of them a wrapping list.
 * UIAchievementTitleInfo draws both kinds of card, and bUseCopareModel decides whether it
 * describes a rank by itself or against the player's current one.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>Shows the player's rank, and the ranks that can still be bought with points.</summary>
public class UIAchievementTitleLogic : TabPanel, IRecycleItemManagerLogic<Tab_WLPTitle>
{
    const int OfRanks = 1;
    static readonly Vector3 resting = new(243f, -24f, 0f);

    public static UIAchievementTitleLogic? Instance;

    public Label? AchievementPoint;
    public ProgressBar? ProgressBarLogic;
    public UIAchievementTitleInfo? CurrentTitleInfo;
    public UIAchievementTitleInfo[] RecyclyItems = [];
    public ScrollArea? TargetScrollView;
    public GridLayout? LayoutLogic;
    public WrapList? WrapContentLogic;
    public List<int> currentTitles = [];
    public CentreOnChild? CenterOnChild;
    RecycleItemAndIndexLocation<Tab_WLPTitle>? recycleLogic;

    static UIAchievementTitleLogic() => GameStatics.EndWithGame(static () => Instance = null);

    static AchievementDataManager Achievements => AchievementDataManager.Instance;
    RecycleItemAndIndexLocation<Tab_WLPTitle> Rows => recycleLogic ??= new() { itemManager = this };

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public override void ShowPanel()
    {
        UpdateAchievementPoint();
        Achievements.RequestAchievementTitleInfo(OfRanks);
        // The titles are requested only while the current one is unknown.
        if (Achievements.CurrentTitleId == AchievementDataManager.UnknownTitle) Achievements.RequestAllHeadTitle();
        base.ShowPanel();
    }

    /// <summary>Updates the progress bar. It is full at the last rank.</summary>
    public void UpdateAchievementPoint()
    {
        if (ProgressBarLogic == null) return;
        long need = Achievements.GetUpgrateAchievementTitleNeedPoint(), points = Achievements.CurrentAchievementPoint;
        // Without a next rank the cost of the current one is used. If that is missing as well,
        // need is 0 and the bar stays empty.
        if (need < 1) need = Achievements.GetCurrentAchievementTitleTableData()?.Point ?? 0;
        // The cast prevents an integer division, which would turn 300 of 500 points into 0 instead
        // of 0.6.
        ProgressBarLogic.Value = need > 0 ? (float)points / need : 0f;
        AchievementPoint.SetText($"{points}/{need}");
    }

    public void RefreshAllData() => UpdateAchievementPoint();

    public void UpdateAchievementInfo()
    {
        if (CurrentTitleInfo == null) return;
        if (Achievements.GetCurrentAchievementTitleTableData() is { } rank)
        {
            CurrentTitleInfo.SetCurrentItemDataSource(rank);
            // Overrides the power that the call above wrote, so that this card shows the player's
            // real power even in comparison mode.
            CurrentTitleInfo.UpdateBattalePower(UIAchievementTitleInfo.PlayersPower);
            // A NextID below 1 marks the last rank, which has nothing to upgrade to.
            if (rank.NextID < 1 && CurrentTitleInfo.UpgrateButton != null) CurrentTitleInfo.UpgrateButton.Object.Active = false;
        }
        else
        {
            CurrentTitleInfo.SetNoTitle();
        }
        UpdateAchievementTitleList();
    }

    void UpdateAchievementTitleList()
    {
        // Skips the current rank and those before it: at index 2 the first three are left out, and
        // an index of -1 would leave out none.
        currentTitles = [.. Achievements.AllAchievementTitle.Skip(Achievements.GetCurrentAchievementTitleIndex() + 1).Select(static row => row.Id)];
        Rows.InitSourceIds(currentTitles);
        // As many ranks as rows already wrap; the grid is for fewer.
        if (currentTitles.Count < RecyclyItems.Length) LayOut();
        else Wrap();
    }

    /// <summary>Called if there are fewer ranks than rows. Hides the first rows instead of the last ones so that each rank stays in the same row.</summary>
    void LayOut()
    {
        if (LayoutLogic != null) LayoutLogic.Enabled = true;
        if (WrapContentLogic != null) WrapContentLogic.Enabled = false;
        // With 6 rows and 4 ranks, rows 0 and 1 are hidden and row 2 shows the first rank. After
        // an upgrade 3 ranks remain and row 2 is hidden too, while the last rank is still in row
        // 5.
        var hidden = RecyclyItems.Length - currentTitles.Count;
        for (var i = 0; i < RecyclyItems.Length; i++)
        {
            if (i < hidden) RecyclyItems[i].Object.Active = false;
            else Rows.RefreshItemUI(i - hidden, RecyclyItems[i]);
        }
        if (LayoutLogic != null) LayoutLogic.Reposition();
        if (TargetScrollView != null) TargetScrollView.ResetPosition();
    }

    void Wrap()
    {
        // Centring is off while the rows and the scroll area are moved, so that it cannot pull
        // against them, and is switched on again at the end.
        if (CenterOnChild != null) CenterOnChild.Enabled = false;
        if (LayoutLogic != null) LayoutLogic.Enabled = false;
        foreach (var row in RecyclyItems) row.Object.Active = true;
        if (WrapContentLogic != null)
        {
            WrapContentLogic.Enabled = true;
            WrapContentLogic.OnItem = InitItem;
            (WrapContentLogic.LowestIndex, WrapContentLogic.HighestIndex) = (0, currentTitles.Count - 1);
            WrapContentLogic.SortAlphabetically();
        }
        if (TargetScrollView != null)
        {
            // Moves by the difference from the current position, so the area ends at the resting
            // position wherever it was scrolled to.
            TargetScrollView.MoveRelative(resting - TargetScrollView.Transform.LocalPosition);
            TargetScrollView.InvalidateBounds();
        }
        if (CenterOnChild != null) CenterOnChild.Enabled = true;
    }

    void InitItem(SceneObject go, int wrapIndex, int realIndex)
    {
        // The range starts at 0 and rises, so the index is used without a change of sign, unlike
        // in UIAchievementLogic.
        if (go.Get<UIAchievementTitleInfo>().Lives(out var card)) Rows.RefreshItemUI(realIndex, card);
    }

    public void UpgradeAchievementTitle() => Achievements.RequestUpgradeAchievementTitle();

    public Tab_WLPTitle? GetSourceDataByUIItemIndex(int index, out int sourceDataId)
    {
        // -1 marks an index outside the list and is tested below, so it cannot be used as the id
        // of a rank.
        sourceDataId = (uint)index < (uint)currentTitles.Count ? currentTitles[index] : -1;
        return sourceDataId == -1 ? null : TableManager.GetWLPTitleByID(sourceDataId, 0);
    }
}

/// <summary>A card that describes a rank, or how it differs from the player's rank.</summary>
public class UIAchievementTitleInfo : Component, IRecycleItemLogic<Tab_WLPTitle>
{
    /// <summary>
    /// The first three are text ids for a plain card. Adding ToCompare gives the ids for comparison
    /// mode, so 5461 becomes 5464, and the two sets have to stay in the same order.
    /// </summary>
    const int Name_ = 5461, Heading = 5462, Power = 5463, ToCompare = 3;
    const string None = "無", Line = "[D5D5D5]{0}:[-][CEBA96]{1}[-]\n", Less = "[D5D5D5]{0}:[-][CEBA96]{1}[-][00D10F](-{2})[-]\n",
        More = "[D5D5D5]{0}:[-][CEBA96]{1}[-][00D10F](+{2})[-]\n";

    public Label? Title, Property, FightingNum, PropertLabel;
    public Button? UpgrateButton;

    /// <summary>Whether to show the differences from the player's rank.</summary>
    public bool bUseCopareModel;
    Tab_WLPTitle? achievementTitleData;

    public SceneObject cachedGameObject => Object;
    public Transform cachedTransform => Transform;
    public int GetCurrentItemDataSourceId() => achievementTitleData?.Id ?? -1;

    static AchievementDataManager Achievements => AchievementDataManager.Instance;
    internal static long PlayersPower => ClientCI.GetClientCI()?.GetFlags(WlpFlag.BattlePower, 4) ?? 0;

    public void SetCurrentItemDataSource(Tab_WLPTitle? dataSource)
    {
        if (dataSource == null)
        {
            SetNoTitle();
            return;
        }
        achievementTitleData = dataSource;
        ShowHeadings(dataSource.Name);
        // In comparison mode this is the power the player would have with the rank: its own power
        // replaces that of the current rank. With 10000 in total, 300 from the current rank and
        // 500 from this one, it shows 10200.
        UpdateBattalePower(bUseCopareModel
            ? Achievements.GetAchievementTitlePower(dataSource.Id) + PlayersPower - Achievements.GetCurrentAchievementTitlePower()
            : PlayersPower);
        PropertLabel.SetText(bUseCopareModel ? GetProperty() : GetSelfProperty());
    }

    public void SetNoTitle()
    {
        ShowHeadings(Captions.Of(None));
        PropertLabel.SetText("");
        UpdateBattalePower(PlayersPower);
    }

    void ShowHeadings(string name)
    {
        Title.SetText(Text(Name_, name));
        Property.SetText(Text(Heading));
    }

    public void UpdateBattalePower(long power)
    {
        FightingNum.SetText(Text(Power, power));
    }

    string Text(int id, params object?[] args) => GCGame.Utils.GetDicByID(bUseCopareModel ? id + ToCompare : id, args);

    /// <summary>
    /// Lists the attributes that have a name and a value of at least 0. A missing value counts as 0
    /// and is still listed, whereas Compare leaves out zeros.
    /// </summary>
    public string GetSelfProperty() => achievementTitleData is { } rank
        ? string.Concat(rank.Attr.Select((atb, i) => rank.Num.ElementAtOrDefault(i) is >= 0 and var value && AttributeName(atb) is { } name ? Fill(Line, name, value) : ""))
        : "";

    public string GetProperty()
    {
        // Without a current rank there is nothing to compare with, so the plain list is shown.
        if (achievementTitleData is not { } shown || Achievements.GetCurrentAchievementTitleTableData() is not { } current) return GetSelfProperty();
        // Takes the attributes from the current rank and pairs the values by position, so both
        // rows need the same column order.
        return string.Concat(current.Attr.Select((atb, i) => Compare(atb, shown.Num.ElementAtOrDefault(i), current.Num.ElementAtOrDefault(i))));
    }

    static string Compare(int atb, int shown, int current)
    {
        if (shown <= 0 || AttributeName(atb) is not { } name) return "";
        // Tested before the comparison, so that an attribute the current rank lacks appears as a
        // plain line without a difference.
        if (current <= 0) return Fill(Line, name, shown);
        // Against a current value of 100, 120 shows (+20), 80 shows (-20), and 100 gives no line
        // at all.
        return shown == current ? "" : shown < current ? Fill(Less, name, shown, current - shown) : Fill(More, name, shown, shown - current);
    }

    /// <summary>
    /// Null if the attribute is not in the table; both callers then leave its line out.
    /// </summary>
    static string? AttributeName(int atb) => TableManager.GetGameAtbByID(atb, 0)?.TraitCentName;
    /// <summary>
    /// The caption is looked up with its placeholders still in it and filled afterwards, so the
    /// lookup key does not depend on the values.
    /// </summary>
    static string Fill(string line, params object?[] args) => string.Format(CultureInfo.InvariantCulture, Captions.Of(line), args);

    public void UpgrateAchievementTitle() => Achievements.RequestUpgradeAchievementTitle();
}

public class UIAchievementTitleDesc : Component
{
    public Label? descLabel;
}

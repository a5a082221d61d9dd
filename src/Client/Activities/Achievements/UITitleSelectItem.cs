/*
 * Fills a list of titles, shows the text of the chosen one and sends the choice through
 * AchievementDataManager. Init is the centre: OnStart calls it if the data is there,
 * OnCancleSelect calls it to go back, and it picks one of two ways to fill the rows. LayOut gives
 * each title its own row, while Wrap lets the rows be reused as the list scrolls, with InitItem
 * filling them. Both read allTitleIds, so it must be set first, and OnSelectTitle has to know
 * which way is active to turn a row back into a title.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A list for choosing the title above the player's head. The first entry removes the title.</summary>
public class UITitleSelectItem : Component
{
    const int NoTitle = 0;

    public static UITitleSelectItem? Instance;

    public Label? CurrentTitle, Description;
    /// <summary>
    /// The first is the title passed to the last Init, which cancelling returns to. The second
    /// follows the player's choice.
    /// </summary>
    public int forwardSelectedTitleId, currentSelectedToggleTitleId;
    public EngineObject? itemPrefab;
    public ScrollArea? ScrollViewLogic;
    public WrapList? wrapContentLogic;
    public GridLayout? ItemsLayout;
    public List<int> allTitleIds = [];
    public SceneObject[] allUIItems = [];
    public SceneObject? ItemsParent;
    /// <summary>
    /// Maps a row to its index in the wrapped list, which is 0 or negative, and not to a title ID.
    /// </summary>
    readonly Dictionary<SceneObject, int> UIItem2TitleId = [];
    SceneObject? currentSelectedItem;

    static UITitleSelectItem() => GameStatics.EndWithGame(static () => Instance = null);

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        // A newer list may already have taken over Instance, and it must stay registered.
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    /// <summary>Shows the titles if they have been received, because servers only send them once. Otherwise, they are requested.</summary>
    public override void OnStart()
    {
        if (AchievementDataManager.Instance.CurrentTitleId is not AchievementDataManager.UnknownTitle and var worn) Init(worn);
        else AchievementDataManager.Instance.RequestAllHeadTitle();
    }

    public void Init(int currentTitle)
    {
        (forwardSelectedTitleId, currentSelectedToggleTitleId) = (currentTitle, currentTitle);
        CurrentTitle.SetText(NameOf(currentTitle));
        Describe(currentTitle);
        var owned = AchievementDataManager.Instance.CurrentTitles;
        Description.SetShown(owned.Count > 0);
        allTitleIds = [NoTitle, .. owned];
        if (ScrollViewLogic != null) ScrollViewLogic.Enabled = false;
        // The comparison is strict: with 10 rows, 9 entries are laid out, but 10 are wrapped.
        if (allTitleIds.Count < allUIItems.Length) LayOut(currentTitle);
        else Wrap();
        if (ScrollViewLogic == null) return;
        ScrollViewLogic.Enabled = true;
        ScrollViewLogic.ResetPosition();
    }

    static string NameOf(int title) => TableManager.GetHeadTitleByID(title, 0)?.Name ?? Captions.Of("無");

    void LayOut(int currentTitle)
    {
        if (wrapContentLogic != null) (wrapContentLogic.Enabled, wrapContentLogic.OnItem) = (false, null);
        for (var i = 0; i < allUIItems.Length; i++)
        {
            var row = allUIItems[i];
            row.Active = i < allTitleIds.Count;
            if (!row.Active) continue;
            Write(row, allTitleIds[i]);
            if (allTitleIds[i] != currentTitle) continue;
            if (row.Get<Toggle>().Lives(out var toggle)) toggle.Value = true;
            currentSelectedItem = row;
        }
        if (ItemsLayout == null) return;
        ItemsLayout.Enabled = true;
        ItemsLayout.Reposition();
    }

    void Wrap()
    {
        if (ItemsLayout != null) ItemsLayout.Enabled = false;
        foreach (var row in allUIItems) row.Active = true;
        if (wrapContentLogic == null) return;
        wrapContentLogic.Enabled = true;
        // InitItem receives indices that run down from 0, so 12 entries use -11 to 0.
        wrapContentLogic.OnItem = InitItem;
        (wrapContentLogic.LowestIndex, wrapContentLogic.HighestIndex) = (1 - allTitleIds.Count, 0);
        wrapContentLogic.SortAlphabetically();
    }

    static void Write(SceneObject row, int title)
    {
        if (row.GetInTree<Label>(true).Lives(out var label)) label.Text = NameOf(title);
    }

    void InitItem(SceneObject go, int wrapIndex, int realIndex)
    {
        // Index -3 stands for entry 3. A positive index becomes a huge unsigned number after the
        // negation, so one test rejects both ends.
        if ((uint)-realIndex >= (uint)allTitleIds.Count) return;
        UIItem2TitleId[go] = realIndex;
        go.Active = true;
        var title = allTitleIds[-realIndex];
        Write(go, title);
        if (!go.Get<Toggle>().Lives(out var toggle)) return;
        // Compares with the choice and not with the worn title, so a choice survives when its row
        // scrolls away and back.
        if (title == currentSelectedToggleTitleId)
        {
            toggle.Set(true);
            currentSelectedItem = go;
        }
        else if (toggle.Value)
        {
            // The row may still be on from the title it showed before.
            toggle.Set(false);
        }
    }

    public void OnSelectTitle(SceneObject item)
    {
        if (!item.Get<Toggle>().Lives(out var toggle) || !toggle.Value) return;
        currentSelectedItem = item;
        // A wrapped row has its stored index negated, and a fixed row's position is its entry. An
        // unknown row gives -1, which the unsigned test below rejects.
        var entry = wrapContentLogic is { Enabled: true } ? UIItem2TitleId.TryGetValue(item, out var index) ? -index : -1 : Array.IndexOf(allUIItems, item);
        if ((uint)entry >= (uint)allTitleIds.Count) return;
        currentSelectedToggleTitleId = allTitleIds[entry];
        Describe(currentSelectedToggleTitleId);
    }

    void Describe(int title) => Description.SetText(TableManager.GetHeadTitleByID(title, 0)?.Describe ?? "");

    public void OnSaveSelectedTitle()
    {
        // Nothing is sent if no row was selected or the choice is already worn.
        if (currentSelectedItem != null && currentSelectedToggleTitleId != AchievementDataManager.Instance.CurrentTitleId)
            AchievementDataManager.Instance.SendChangeTitle(currentSelectedToggleTitleId);
    }

    /// <summary>
    /// Selects the title that the player had when the list was last filled. If the player's title has changed since then, requests the old one again.
    /// </summary>
    public void OnCancleSelect()
    {
        Init(forwardSelectedTitleId);
        if (forwardSelectedTitleId > 0 && forwardSelectedTitleId != AchievementDataManager.Instance.CurrentTitleId)
            AchievementDataManager.Instance.SendChangeTitle(forwardSelectedTitleId);
    }
}

/*
 * Builds the tabs of the rankings from the configuration and tracks which list is selected.
 * RankNavigationBar copies a template for each category, and each RankingCategory copies one for
 * each of its lists. Clicks travel upwards through callbacks: a RankingSubCategory loads its list
 * and tells its tab, which deselects the other lists, and a tab tells the bar, which collapses the
 * other tabs. Expanding is animated, so a tab settles its next direction in OnPlayTweenFinished,
 * and the bar repositions the tabs in OnFrame until then.
 */
using Assets.KRMain.KRScript.RankingList;
using Engine;
using WidgetKit;

/// <summary>The tabs of the rankings. Only one is expanded at a time.</summary>
public class RankNavigationBar : Component
{
    static RankNavigationBar? _Instance;

    public RankingCategory? prototype;
    public readonly OrderedDictionary<string, RankingCategory> Categories = [];
    /// <summary>
    /// The list that OnStart opens. Navigate overwrites it, so a request made before OnStart is
    /// still honoured there.
    /// </summary>
    int init_type_id_ = -1;
    bool moves;

    static RankNavigationBar() => GameStatics.EndWithGame(static () => _Instance = null);

    public static RankNavigationBar? Instance => _Instance.Lives(out var bar) ? bar : null;

    public override void OnWake()
    {
        _Instance = this;
        Init(RankingListManager.Instance.Config);
    }

    public override void OnStart() => Navigate(init_type_id_);

    public override void OnDestroyed()
    {
        if (ReferenceEquals(_Instance, this)) _Instance = null;
    }

    /// <summary>Moves the tabs below one that is expanding or collapsing.</summary>
    public override void OnFrame()
    {
        // One more layout after the last animation has ended puts the tabs at their final
        // positions.
        var moved = moves;
        moves = false;
        foreach (var (_, tab) in Categories) moves |= tab != null && !tab.isPlayTweenFinised;
        if ((moves || moved) && Get<ChildLayout>().Lives(out var column)) column.Reposition();
    }

    public void Init(OrderedDictionary<string, List<CategoryConfig>> cfg)
    {
        foreach (var (name, lists) in cfg) AddCategory(name, lists);
    }

    public void AddCategory(string name, List<CategoryConfig> cfgList)
    {
        if (prototype == null || !GCGame.Utils.BindObjToParent(prototype.Object, Object, null).Lives(out var made) || !made.Get<RankingCategory>().Lives(out var tab)) return;
        tab.Init(name, cfgList, OnCategoryClick);
        made.Active = true;
        Categories[name] = tab;
    }

    /// <summary>Opens the tab that contains a list, or the first tab if the ID is -1.</summary>
    public static void NavigateTo(int rankingListId)
    {
        if (Instance.Lives(out var bar)) bar.Navigate(rankingListId);
    }

    void Navigate(int rankingListId)
    {
        init_type_id_ = rankingListId;
        // Loops over a copy, because a click runs callbacks, and a change to Categories would
        // break the enumeration.
        foreach (var tab in Categories.Values.ToArray())
        {
            if (tab == null) continue;
            if (rankingListId >= 0)
            {
                // Tabs without this list return false and stay as they are.
                tab.ShowSubCategory(rankingListId);
                continue;
            }
            tab.OnClick();
            return;
        }
    }

    /// <summary>
    /// Reverse only affects tabs whose next move is to collapse, so a tab that has already
    /// collapsed ignores it.
    /// </summary>
    public void OnCategoryClick(RankingCategory category)
    {
        foreach (var tab in Categories.Values)
            if (tab != null && tab != category) tab.Toggle(RankingCategory.Direction.Reverse);
    }
}

/// <summary>A tab that expands to show its lists.</summary>
public class RankingCategory : Component
{
    public enum Direction { Reverse = -1, Toggle = 0, Forward = 1 }

    public delegate void ButtonOnClickEvent(RankingCategory category);

    public Label? label;
    public Button? button;
    public Sprite? spriteJiantou;
    public TweenScale? tweener;
    public TweenPlayer? playTween;
    public TableLayout? table;
    public RankingSubCategory? prototype;

    /// <summary>The text colours for the expanded and the collapsed state.</summary>
    public Colour[]? labelColors;
    /// <summary>
    /// False from the start of an animation until OnPlayTweenFinished. The bar repositions the tabs
    /// while it is false.
    /// </summary>
    public bool isPlayTweenFinised = true;
    public readonly OrderedDictionary<int, RankingSubCategory> SubCategories = [];
    string _categoryName = "";
    /// <summary>
    /// The list that a click on the tab opens: the first one added, or the last one chosen. It is
    /// -1 while the tab has no lists.
    /// </summary>
    int _currSubTypeId = -1;
    ButtonOnClickEvent? _OnClickEvent;

    /// <summary>What the next click will do.</summary>
    Direction playDirection = Direction.Reverse;

    public string CategoryName => _categoryName;
    public int CurrentSubRankTypeID => _currSubTypeId;

    public override void OnWake()
    {
        if (playTween != null) playTween.WhenDisabled = EnableTarget.DoNothing;
        playDirection = Direction.Reverse;
        if (tweener != null) tweener.Rewind();
    }

    public void Init(string name, List<CategoryConfig> list, ButtonOnClickEvent? callback)
    {
        // This must come first, because it also clears the callback and the selected list, which
        // are set below.
        CleanUp();
        _categoryName = name;
        label.SetText(name);
        labelColors ??= [new Colour(100f / 255f, 35f / 255f, 0f), new Colour(177f / 255f, 87f / 255f, 22f / 255f)];
        _OnClickEvent = callback;
        for (var i = 0; i < list.Count; i++) AddSubRank(i, list[i]);
    }

    public void CleanUp()
    {
        foreach (var list in SubCategories.Values)
            if (list != null) Destroy(list.Object);
        SubCategories.Clear();
        _currSubTypeId = -1;
        _OnClickEvent = null;
    }

    public void AddSubRank(int index, CategoryConfig cfg)
    {
        if (prototype == null || table == null || !GCGame.Utils.BindObjToParent(prototype.Object, table.Object, null).Lives(out var made)
            || !made.Get<RankingSubCategory>().Lives(out var list)) return;
        list.Init(index, cfg, OnSubCategoryClick);
        made.Active = true;
        SubCategories[cfg.Id] = list;
        if (_currSubTypeId < 0) _currSubTypeId = cfg.Id;
    }

    public void OnClick()
    {
        // Collapsing leaves this object inactive, so it has to be shown again before it can
        // expand.
        tweener.SetShown(true);
        // The bar collapses the other tabs here, before this tab starts to move.
        _OnClickEvent?.Invoke(this);
        Toggle(Direction.Toggle);
        // The list is also opened when the click collapses the tab, but it is reloaded only if
        // another list was shown.
        if (SubCategories.TryGetValue(_currSubTypeId, out var list) && list != null) list.OnClick();
    }

    public void Toggle(Direction direction)
    {
        // An explicit direction works only if it is the next move. For example, Reverse does
        // nothing while playDirection is Forward.
        if (playTween == null || direction != Direction.Toggle && direction != playDirection) return;
        // A tab that has never been expanded cannot collapse.
        if (playDirection == Direction.Reverse && tweener != null && tweener.Factor <= 0f && isPlayTweenFinised)
        {
            // playDirection starts as Reverse although the tab is collapsed, so the first call
            // corrects it. A click then goes on to expand the tab, while Reverse only hides its
            // lists.
            playDirection = Direction.Forward;
            if (direction == Direction.Reverse)
            {
                tweener.Object.Active = false;
                return;
            }
        }
        isPlayTweenFinised = false;
        // playDirection is flipped when the animation ends, so another click before then plays the
        // same direction again.
        playTween.Play(playDirection == Direction.Forward);
    }

    /// <summary>
    /// Must run at the end of each animation. Otherwise, playDirection would never change and the
    /// bar would reposition the tabs in every frame.
    /// </summary>
    public void OnPlayTweenFinished()
    {
        isPlayTweenFinised = true;
        var isUnfolded = playDirection == Direction.Forward;
        playDirection = isUnfolded ? Direction.Reverse : Direction.Forward;
        if (spriteJiantou != null)
        {
            // The turns are relative and cancel each other out, so the arrow is back in its first
            // position after expanding and collapsing once.
            spriteJiantou.Transform.Rotate(new Vector3(0f, 0f, isUnfolded ? -180f : 180f), world: false);
            spriteJiantou.Object.Active = true;
        }
        // With fewer than two colours, the label keeps the one it has.
        if (label != null && labelColors is [var unfolded, var folded, ..]) label.Colour = isUnfolded ? unfolded : folded;
        // The lists stay visible until they have collapsed completely.
        if (!isUnfolded && tweener != null) tweener.Object.Active = false;
    }

    /// <summary>Opens a list. Returns false if it is in another tab.</summary>
    public bool ShowSubCategory(int subTypeId)
    {
        if (!SubCategories.ContainsKey(subTypeId)) return false;
        _currSubTypeId = subTypeId;
        OnClick();
        return true;
    }

    /// <summary>
    /// The clicked list calls this after selecting itself. Comparing IDs clears the previous
    /// selection.
    /// </summary>
    public void OnSubCategoryClick(int rankType)
    {
        _currSubTypeId = rankType;
        foreach (var (id, list) in SubCategories)
            if (list != null) list.SetSelected(id == rankType);
    }
}

/// <summary>The button for a list in a tab.</summary>
public class RankingSubCategory : Component
{
    public delegate void ButtonOnClickEvent(int rankType);

    public RankingInfoList? RankInfoList;
    public Label? label;
    public Button? button;
    /// <summary>The column headings of the list.</summary>
    public Label?[] title_labels = [];
    public Sprite? spriteSelected;

    /// <summary>The text colours for the normal and the selected state.</summary>
    public Colour[] labelColors = [new(129f / 255f, 74f / 255f, 7f / 255f), new(1f, 238f / 255f, 217f / 255f)];
    /// <summary>
    /// Uses the same order as labelColors. SetSelected reads index 0 or 1 from both, so each needs
    /// two entries.
    /// </summary>
    public TextEffect[] lableEffectStyles = [TextEffect.None, TextEffect.Outline];
    public CategoryConfig Config;
    int index_, _type_id;
    ButtonOnClickEvent? _OnClickEvent;

    public int Index => index_;
    public int RankTypeID => _type_id;

    public void Init(int index, CategoryConfig cfg, ButtonOnClickEvent? callback)
    {
        (index_, _type_id, Config, _OnClickEvent) = (index, cfg.Id, cfg, callback);
        label.SetText(cfg.Name);
        SetSelected(false);
    }

    public void SetSelected(bool selected)
    {
        spriteSelected.SetShown(selected);
        if (label == null) return;
        var look = selected ? 1 : 0;
        (label.Colour, label.Effect) = (labelColors[look], lableEffectStyles[look]);
    }

    public void OnClick()
    {
        SetSelected(true);
        ReadOnlySpan<string> titles = [Config.TitleName1, Config.TitleName2, Config.TitleName3, Config.TitleName4, Config.TitleName5];
        // Stops at the shorter of the two, so a template may have fewer than five headings.
        for (var i = 0; i < titles.Length && i < title_labels.Length; i++)
            if (title_labels[i].Lives(out var title)) title.Text = titles[i];
        // Clicking the list that is already shown does not reload it, but the tab is still told
        // below.
        if (RankInfoList != null && RankInfoList.CurrType != (RanklistType)_type_id)
        {
            RankInfoList.CurrType = (RanklistType)_type_id;
            RankInfoList.ResetContent(true);
        }
        _OnClickEvent?.Invoke(_type_id);
    }
}

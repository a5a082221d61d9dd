/*
 * Checks tab bars, page dots, a loading bar and two tween animations. Each test creates a
 * GameFixture before any scene object, builds the widget in code and calls its methods directly,
 * reading the result straight afterwards without stepping frames. The Tabs helper builds a bar
 * with its pages, and Lit sums up its state as text.
 */
using Engine;
using WidgetKit;

public class SmallWidgetTests
{
    static (TabController Bar, TabButton[] Tabs) Tabs(int count, int start)
    {
        var bar = new SceneObject("Tabs");
        var grid = ListStage.Child(bar, "Grid");
        TabButton[] tabs = [.. Enumerable.Range(0, count).Select(i =>
        {
            var tab = ListStage.Child(grid, $"{i}").Add<TabButton>();
            (tab.objHighLight, tab.objNormal, tab.targetObject) = (new SceneObject("lit"), new SceneObject("unlit"), new SceneObject($"page {i}"));
            return tab;
        })];
        // The bar is inactive while the controller is added, so that startSelectTab is set before
        // activation starts the controller and makes it select a tab.
        bar.Active = false;
        var controller = bar.Add<TabController>();
        controller.startSelectTab = start;
        bar.Active = true;
        return (controller, tabs);
    }

    /// <summary>
    /// Lists only tabs whose highlight and page are on and whose normal look is off. Two selected
    /// tabs would give "0 1", so a single name also shows that no other tab is fully selected.
    /// </summary>
    static string Lit(TabButton[] tabs) =>
        string.Join(' ', tabs.Where(static tab => tab.objHighLight!.Active && !tab.objNormal!.Active && tab.targetObject!.Active).Select(static tab => tab.Name));

    [Fact]
    public void One_tab_is_selected_and_shows_its_page()
    {
        using var game = new GameFixture();
        var (bar, tabs) = Tabs(3, start: 1);
        var told = new List<string>();
        bar.delTabChanged = tab => told.Add(tab.Name);
        Assert.Equal("1", Lit(tabs));
        // This tab is already selected, so the click must not call the delegate. Only the next
        // click is recorded.
        tabs[1].OnTabClick();
        tabs[2].OnTabClick();
        Assert.Equal(("2", "2"), (Lit(tabs), string.Join(' ', told)));
        // ChangeTab even works for the selected tab and while clicks are disabled.
        bar.EnableClick(false);
        tabs[0].OnTabClick();
        Assert.Equal("page 2", bar.ChangeTab("2")!.Name);
        Assert.Equal(("2", "2 2"), (Lit(tabs), string.Join(' ', told)));
        // An unknown name gives null and reports one error, and that is the only error of the
        // whole test.
        Assert.Null(bar.ChangeTab("9"));
        Assert.Single(game.TakeErrors());
    }

    [Fact]
    public void No_tab_is_selected_if_the_start_index_is_too_high()
    {
        using var game = new GameFixture();
        var (bar, tabs) = Tabs(2, start: 5);
        // A start index of 5 with two tabs selects nothing and must not break the bar: the click
        // below still works.
        Assert.Equal(("", null), (Lit(tabs), bar.GetHighlightTab()));
        tabs[1].OnTabClick();
        Assert.Equal("1", Lit(tabs));
    }

    [Fact]
    public void Page_dots_follow_the_current_page()
    {
        using var game = new GameFixture();
        var dots = new SceneObject("Dots").Add<PageSignGroup>();
        var dot = new SceneObject("Dot").Add<Sprite>();
        (dot.Width, dot.Height) = (12, 14);
        dots.Init(5, dot.Object);
        // The cell size is taken from the dot that is passed in, 12 × 14.
        Assert.Equal((12f, 14f, Pivot.Centre), (dots.signGrid!.cellWidth, dots.signGrid.cellHeight, dots.signGrid.pivot));
        var first = dots.signSprites[0];
        dots.SetPage(3);
        Assert.Equal("00010", Shown());
        // Starting again with fewer dots keeps the existing sprites, removes the two extra ones
        // and goes back to the first page.
        dots.Init(3, dot.Object);
        Assert.Equal(("100", 3, first), (Shown(), dots.Transform.ChildCount, dots.signSprites[0]));
        // Page 9 of three is limited to the last index, 2. Changing the number of pages afterwards
        // returns to the first.
        dots.SetPage(9);
        Assert.Equal(("001", 2), (Shown(), dots.currPageIndex));
        dots.ChangePageNum(4);
        Assert.Equal("1000", Shown());
        dots.Clear();
        dots.Init(2, dot.Object);
        Assert.Equal("10", Shown());
        string Shown() => string.Concat(dots.signSprites.Select(static sprite => sprite.Enabled ? '1' : '0'));
    }

    [Fact]
    public void A_loading_bar_advances_slowly_and_faster_at_the_end()
    {
        using var game = new GameFixture();
        var bar = new SceneObject("Bar").Add<KRClipSlider>();
        bar.LoadingBarTotalLength = 400;
        bar.LoadingCursor = new SceneObject("Cursor").Add<Sprite>();
        bar.SetProgress(0.25f, false);
        // The cursor is placed from the centre of the bar: 0.25 × 400 - 200 = -100.
        Assert.Equal(new Vector3(-100f, -2f, 0f), bar.LoadingCursor.Transform.LocalPosition);
        bar.SetNextProgress(0.5f);
        // Going from 0.25 to 0.5 in about 500 frames is 0.0005 per frame. The last half takes
        // about 25 frames, or 0.02 each. The ranges allow for rounding in the repeated additions.
        Assert.InRange(FramesUntil(0.5f), 499, 501);
        bar.SetNextProgress(1f);
        Assert.InRange(FramesUntil(1f), 25, 26);
        int FramesUntil(float value)
        {
            var frames = 0;
            // The limit of 1000 frames makes a bar that never arrives fail the test instead of
            // hanging it.
            for (; bar.m_curProgressValue < value && frames < 1000; frames++) bar.OnFrame();
            return frames;
        }
    }

    [Fact]
    public void Position_and_size_animations_reach_their_values()
    {
        using var game = new GameFixture();
        var thrown = KRTweenPosition.Begin(new SceneObject("Stone"), 1f, new Vector3(10f, 10f, 10f));
        thrown.Easing = 1;
        thrown.Sample(0.5f, false);
        var at = thrown.Transform.LocalPosition;
        Assert.Equal((5f, 5f), (at.x, at.z));
        // Halfway through, x and z have covered half the distance, but y follows 1 - sin(45°) and
        // is only at about 2.93 of 10.
        Assert.Equal(10f * (1f - MathF.Sin(MathF.PI / 4f)), at.y, 3);

        var sprite = new SceneObject("Board").Add<Sprite>();
        // A duration of 0 applies the final size at once and leaves the tween disabled. It can
        // still be sampled by hand: halfway between 10 × 20 and 30 × 60 is 20 × 40.
        var size = UITweenSpriteSize.Begin(sprite.Object, 0f, new Vector2(10f, 20f), new Vector2(30f, 60f));
        Assert.Equal((30, 60, false), (sprite.Width, sprite.Height, size.Enabled));
        size.Sample(0.5f, false);
        Assert.Equal((20, 40), (sprite.Width, sprite.Height));
    }
}

/*
 * Checks lists that move a handful of objects around to show entries from a much longer range. A
 * test records in a dictionary which entry each object was last filled with, then jumps, scrolls
 * or swipes, and compares the entries of the visible objects with those that the geometry
 * predicts. Index limits and callbacks are set before the first step. Vertical lists built on
 * wrapped content count downwards from 0, so their lowest index is negative.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for lists that show many entries with only a few objects.</summary>
public sealed class RecyclingListTests
{
    /// <summary>The list jumps to each of these entries in turn.</summary>
    [Theory]
    [InlineData(false, 3)]
    [InlineData(false, 9, 500, 4, 0)]
    [InlineData(true, 12, 990, 13)]
    public void A_list_can_jump_to_an_entry(bool sideways, params int[] entries)
    {
        using var stage = new ListStage(sideways);
        // Entries are 0, 1, 2 in the test but 0, -1, -2 in a vertical list. Multiplying by this
        // converts in both directions.
        var way = sideways ? 1 : -1;
        stage.Fill(7, sideways ? 100f : 0f, sideways ? 0f : -100f);
        var list = stage.Content.Add<UIWrapContentEx>();
        (list.LowestIndex, list.HighestIndex) = sideways ? (0, 999) : (-999, 0);
        var filled = new Dictionary<SceneObject, int>();
        list.OnItem = (o, _, real) => filled[o] = real * way;
        stage.Run.Step();
        foreach (var entry in entries)
        {
            list.SetScrollPositionIndex(entry * way);
            // Items extend 50 to each side, and 49 leaves out those that merely touch the edge.
            // With an entry in the centre of 400 units, two neighbours on either side are partly
            // visible: entry 500 shows 498 to 502, while entry 0 has none before it and shows 0 to
            // 2.
            var seen = filled.Where(f => f.Key.Active && stage.Shows(f.Key.Transform, 49f, 49f)).Select(static f => f.Value).Order().ToArray();
            // The first entry is in the centre of the view initially.
            Assert.Equal(Enumerable.Range(Math.Max(0, entry - 2), Math.Min(entry, 2) + 3), seen);
            Assert.True(stage.Area.Enabled);
        }
        // The copy is needed because the dictionary is cleared next. UpdateData must then fill the
        // same objects with the same entries, without any scrolling.
        var before = filled.ToDictionary();
        filled.Clear();
        list.UpdateData();
        Assert.Equal(before, filled);
    }

    [Fact]
    public void A_refilled_list_starts_at_the_top()
    {
        using var stage = new ListStage();
        stage.Fill(7, 0f, -100f);
        var list = stage.Content.Add<UIWrapContentEx>();
        var logic = stage.Content.Add<UILogicRandomList>();
        (logic.ItemScrollView, logic.WrapContentLogic) = (stage.Area, list);
        // The area starts at 10 instead of 0, so the test can tell a return to the starting
        // position from a plain reset to zero.
        stage.Area.Transform.LocalPosition = new Vector3(0f, 10f, 0f);
        stage.Run.Step();
        logic.ResetUI(99, null);
        // Scrolls far enough for the objects to hold later entries. The second ResetUI must then
        // refill all seven from entry 0 in order, once each.
        stage.Scroll(2000f);
        var filled = new List<int>();
        logic.ResetUI(20, (_, _, real) => filled.Add(-real));
        Assert.Equal(10f, stage.Area.Transform.LocalPosition.y, 0.01f);
        Assert.Equal(Enumerable.Range(0, 7), filled);
        Assert.Equal((-20, 0), (list.LowestIndex, list.HighestIndex));
    }

    [Theory]
    [InlineData(40)]
    [InlineData(37)]
    [InlineData(3)]
    public void A_grid_recycles_whole_rows_within_its_entries(int entries)
    {
        using var stage = new ListStage(length: 300f);
        stage.Fill(20, 0f, 0f, 50);
        // RowNum is the number of items in a row: child 5 is the second item of the second row, at
        // 50 across and 100 down. The lowest index is 1 - entries, so 40 entries run from -39 to
        // 0.
        var grid = stage.Content.Add<UIMultiRowWrapContent>();
        (grid.RowNum, grid.itemWidth, grid.itemHeight, grid.LowestIndex, grid.HighestIndex) = (4, 50, 100, 1 - entries, 0);
        var filled = new Dictionary<SceneObject, int>();
        grid.OnItem = (o, _, real) => filled[o] = real;
        stage.Run.Step();
        Assert.Equal(new Vector3(50f, -100f, 0f), stage.Content.Transform.Child(5).LocalPosition);
        Assert.Equal(Enumerable.Range(0, 20), filled.Values);

        // Rounds up to whole rows: 37 entries make 10 rows. Going to row 2, then to the last row
        // and back to row 1 recycles in both directions.
        var rows = (entries + 3) / 4;
        foreach (var row in (int[])[2, rows - 1, 1])
        {
            stage.Scroll(100f * row - stage.Area.Transform.LocalPosition.y);
            var seen = filled.Where(f => f.Key.Active && stage.Shows(f.Key.Transform, 0f, 0f)).Select(static f => f.Value).Order().ToArray();
            // The 20 objects fill five rows, which stay in use even for 3 entries. Whole rows also
            // mean that 37 entries show items up to 39. The view is three rows high, so a row is
            // seen together with its direct neighbours.
            var last = Math.Max(rows, 5) - 1;
            Assert.Equal(Enumerable.Range(0, (last + 1) * 4).Where(i => Math.Abs(i / 4 - row) <= 1), seen);
        }
    }

    [Fact]
    public void The_second_type_of_list_always_stays_within_its_panel()
    {
        using var stage = new ListStage();
        stage.Fill(7, 0f, -100f);
        var list = stage.Content.Add<UIWrapContentEx2>();
        (list.LowestIndex, list.HighestIndex) = (-99, 0);
        stage.Run.Step();
        // The list has to switch this back on by itself while it scrolls.
        stage.Area.RestrictWithinPanel = false;
        stage.Scroll(1000f);
        Assert.True(stage.Area.RestrictWithinPanel);
    }

    /// <summary>
    /// The first item is centred at 0 with its top at 50, and the view's top is at 200, so the list
    /// rests at 150. At the other end, the last of 20 entries reaches down to -1950 and the view to
    /// -200, which gives 1750.
    /// </summary>
    [Theory]
    [InlineData(0f, -120f, 150f)]
    [InlineData(1700f, 120f, 1750f)]
    public void A_list_pulled_beyond_its_end_returns(float from, float pull, float rests)
    {
        using var stage = new ListStage();
        var rows = stage.Fill(7, 0f, -100f);
        foreach (var row in rows) row.Add<DragToScroll>();
        var list = stage.Content.Add<WrapList>();
        (list.LowestIndex, list.HighestIndex) = (-19, 0);
        stage.Run.Step();
        stage.Scroll(from);
        // Pulls several times so that the end is passed for certain. The touched row is looked up
        // anew each time, because rows move and are reused between pulls.
        for (var i = 0; i < 4; i++)
        {
            var at = ListStage.At(rows.First(row => row.Active && stage.Shows(row.Transform, 0f, 0f)));
            stage.Run.Drag(at, at + new Vector2(0f, pull));
            stage.Run.Step(60);
        }
        Assert.Equal(rests, stage.Area.Transform.LocalPosition.y, 1f);
    }

    /// <summary>Each short swipe turns one page. The test swipes through more pages than there are objects, and then back again.</summary>
    [Fact]
    public void A_swipe_turns_one_page_of_a_recycled_list()
    {
        using var stage = new ListStage(sideways: true);
        foreach (var page in stage.Fill(4, 400f, 0f, 390)) page.Add<DragToScroll>();
        // The item size must equal the spacing of the pages, 400, although each page is only 390
        // wide. Ten pages share four objects.
        var list = stage.Content.Add<WrapList>();
        (list.ItemSize, list.LowestIndex, list.HighestIndex) = (400, 0, 9);
        var pages = stage.Content.Add<UICenterOnChildEx>();
        pages.nextPageThreshold = 20f;
        stage.Run.Step(30);
        var seen = new List<int>();
        for (var swipe = 0; swipe < 14; swipe++)
        {
            var middle = ListStage.At(pages.CentredObject!);
            stage.Run.Drag(middle, middle + new Vector2(swipe < 7 ? -60f : 60f, 0f), 30);
            stage.Run.Step(90);
            // Pages lie 400 apart, so the position of the centred object tells the page: 2800 is
            // page 7. The object itself would not, since it is reused for several pages.
            seen.Add(Maths.Nearest(pages.CentredObject!.Transform.LocalPosition.x / 400f));
        }
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 6, 5, 4, 3, 2, 1, 0], seen);
    }

    [Fact]
    public void Items_below_a_header_are_recycled_in_both_directions()
    {
        using var stage = new ListStage();
        // Puts the top of the content at the top of the 400 unit view, so that a scroll position
        // equals the distance from the top of the header.
        stage.Content.Transform.LocalPosition = new Vector3(0f, 200f, 0f);
        var header = ListStage.Child(stage.Content, "header");
        stage.Fill(7, 0f, 0f);
        var list = stage.Content.Add<ForDoubleScrollView>();
        (list.specialItem, list.specialItemHeight, list.itemHeight) = (header.Transform, 150, 100);
        var filled = new Dictionary<SceneObject, int>();
        list.onInitializeItem = (o, entry) => filled[o] = entry;
        list.Init(3);
        // Child 0 is the header, so the seven items start at child 1. Three entries need only
        // three of them, and the rest are hidden.
        Assert.Equal([true, true, true, false, false, false, false], Enumerable.Range(1, 7).Select(i => stage.Content.Transform.Child(i).Object.Active));
        list.Init(40);
        foreach (var place in (float[])[100f, 1250f, 3750f, 2650f, 0f])
        {
            stage.Scroll(place - stage.Area.Transform.LocalPosition.y);
            var seen = filled.Where(f => stage.Shows(f.Key.Transform, 49f, 49f)).Select(static f => f.Value).Order();
            // Entry i covers 150 + 100i to 250 + 100i below the top, less one unit at each edge.
            // At 100, the view ends at 500 and shows entries 0 to 3. The full length is 150 + 4000
            // = 4150, so 3750 is the very end and shows 36 to 39.
            Assert.Equal(Enumerable.Range(0, 40).Where(i => 150 + i * 100 + 99 > place && 150 + i * 100 + 1 < place + 400f), seen);
        }
    }
}

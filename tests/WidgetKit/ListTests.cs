/*
 * Checks where lists, grids, tables and scroll areas put their children, mostly by reading local
 * positions after a layout or a scroll. Tests of the wrapping list get their view from MakeList,
 * then move it directly, without input. An item's index is its height divided by 44, so the
 * indexes run 0, -1, -2 down the list and the lowest index is the last item. Dragging and the
 * mouse wheel are tested through simulated input instead.
 */
using Engine;
using WidgetKit;
using static WidgetKitTests.KitStage;

namespace WidgetKitTests;

public class ListTests
{
    /// <summary>Creates a list of 300 × 200 units with rows that are 44 units high.</summary>
    static (ScrollArea Area, WrapList List) MakeList(KitStage stage, int rows, Action<WrapList> limits, Action<SceneObject, int, int>? fill = null)
    {
        var view = stage.Part("List");
        // The grid layout has to go before the list takes over its object, or two components would
        // place the same rows.
        DestroyNow(Find(view, "Grid").Get<GridLayout>());
        var list = Find(view, "Grid").Add<WrapList>();
        list.ItemSize = 44;
        // Limits and callback are set before the first frame, because the list reports its initial
        // rows during the steps below.
        limits(list);
        list.OnItem = fill;
        // Row i starts at -44 × i, matching ItemSize, so its position already equals its index.
        for (var i = 0; i < rows; i++) stage.Part("Row", list.Object, y: -44f * i);
        stage.Run.Step(2);
        return (view.Get<ScrollArea>()!, list);
    }

    static void DestroyNow(EngineObject? o) => EngineObject.DestroyNow(o);

    [Fact]
    public void Ten_thousand_rows_need_eight_objects_and_allocate_no_memory()
    {
        // The texts are built in advance, so the callback only assigns existing strings and adds
        // no allocation of its own.
        var texts = Enumerable.Range(0, 10_000).Select(static i => $"第{i}行").ToArray();
        using var stage = new KitStage();
        // Indexes run from 0 down to -9,999, so -real covers the array exactly.
        var (area, list) = MakeList(stage, 8, static l => (l.LowestIndex, l.HighestIndex) = (-9_999, 0), (row, _, real) => Text(row).Text = texts[-real]);
        var objects = list.Transform.ChildCount;

        // Scroll far down and back first so that every character has been drawn once.
        for (var i = 0; i < 400; i++) Scroll(20f);
        // Scrolling 8,000 units down and 7,800 back leaves the list at 200. The measured 2,000
        // units then end at 2,200, inside the stretch that was already shown.
        for (var i = 0; i < 390; i++) Scroll(-20f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Scroll(20f);
        // This is an average that includes the frame itself: less than 10,000 bytes over the 100
        // scrolls passes.
        var each = (GC.GetAllocatedBytesForCurrentThread() - before) / 100;
        Assert.True(each < 100, $"{each} bytes are allocated in each frame.");

        Assert.Equal(objects, list.Transform.ChildCount);
        // Turns the heights of the active rows into item numbers, so -2,200 becomes 50. Comparing
        // them with an unbroken range finds both gaps and duplicates.
        var shown = Enumerable.Range(0, objects).Select(list.Transform.Child).Where(static r => r.Object.Active)
            .Select(static r => -Maths.Nearest(r.LocalPosition.y / 44f)).Order().ToArray();
        Assert.Equal(Enumerable.Range(shown[0], shown.Length), shown);
        // The smallest negated height belongs to the topmost label, which must show the text of
        // the first visible item.
        Assert.Equal(texts[shown[0]], Text(list.Transform.Child(0).Parent!.Object.GetAllInTree<Label>().MinBy(l => -l.Transform.Position.y)!.Object).Text);

        // A positive distance moves the content up, towards later items.
        void Scroll(float by)
        {
            area.MoveRelative(new Vector3(0f, by, 0f));
            stage.Run.Step();
        }
    }

    /// <summary>The limits, the distance to scroll, and the expected item indexes of the five rows.</summary>
    [Theory]
    [InlineData(null, null, 0f, new[] { 0, -1, -2, -3, -4 })]
    [InlineData(null, null, 132f, new[] { -5, -6, -7, -3, -4 })]
    [InlineData(null, null, -132f, new[] { 0, -1, 3, 2, 1 })]
    [InlineData(-5, 0, 264f, new[] { -5, -1, -2, -3, -4 })]
    [InlineData(-5, 0, -264f, new[] { 0, -1, -2, -3, -4 })]
    [InlineData(0, 0, 264f, new[] { 0, -1, -2, -3, -4 })]
    public void Rows_are_reused_within_the_limits(int? lowest, int? highest, float scrolled, int[] expected)
    {
        using var stage = new KitStage();
        var reported = new List<int>();
        var (area, list) = MakeList(stage, 5, l =>
        {
            // Limits of 0 and 0 differ from unset ones: without limits the rows wrap on without
            // end, while with both at 0 no row moves.
            if (lowest is { } low) l.LowestIndex = low;
            if (highest is { } high) l.HighestIndex = high;
        }, (_, _, real) => reported.Add(real));
        // The initial fill reports the five rows once, from top to bottom.
        Assert.Equal([0, -1, -2, -3, -4], reported);

        // Twelve moves stay shorter than a row: 132 units become steps of 11. Those 132 units are
        // three rows, so the top three drop by five places, from 0, -1, -2 to -5, -6, -7. With a
        // lowest index of -5 only the first may do so. No frame runs before the check, so the rows
        // must wrap during the moves themselves.
        for (var way = 0f; MathF.Abs(way) < MathF.Abs(scrolled); way += scrolled / 12f) area.MoveRelative(new Vector3(0f, scrolled / 12f, 0f));
        Assert.Equal(expected, Enumerable.Range(0, 5).Select(i => Maths.Nearest(list.Transform.Child(i).LocalPosition.y / 44f)));
        // Only rows that were moved are filled again.
        Assert.Equal(expected.Where((real, i) => real != -i).Order(), reported.Skip(5).Distinct().Order());
    }

    [Theory]
    [InlineData(false, new[] { -5, -6, -7, -3, -4 })]
    [InlineData(true, new[] { -5, -1, -2, -3, -4 })]
    public void A_copied_list_keeps_its_limits(bool limited, int[] expected)
    {
        using var stage = new KitStage();
        var (original, _) = MakeList(stage, 5, l =>
        {
            if (limited) (l.LowestIndex, l.HighestIndex) = (-5, 0);
        });
        // The original has already run for two frames, so this copies a list in use. Only the copy
        // is scrolled, by 12 × 11 = 132 units, and whether its second and third rows stop at -5
        // shows if the limits came along.
        var copy = SceneObject.Copy(original.Object, stage.Root.Transform)!;
        DestroyNow(original.Object);
        stage.Run.Step(2);
        for (var i = 0; i < 12; i++) copy.Get<ScrollArea>()!.MoveRelative(new Vector3(0f, 11f, 0f));
        var list = copy.GetInTree<WrapList>()!.Transform;
        Assert.Equal(expected, Enumerable.Range(0, 5).Select(i => Maths.Nearest(list.Child(i).LocalPosition.y / 44f)));
    }

    [Theory]
    [InlineData(Pivot.TopLeft, Arrangement.Horizontal, 2, "0,0 100,0 0,-50 100,-50 0,-100")]
    [InlineData(Pivot.TopLeft, Arrangement.Vertical, 2, "0,0 0,-50 100,0 100,-50 200,0")]
    [InlineData(Pivot.Centre, Arrangement.Horizontal, 0, "-200,0 -100,0 0,0 100,0 200,0")]
    [InlineData(Pivot.BottomRight, Arrangement.Horizontal, 3, "-200,50 -100,50 0,50 -200,0 -100,0")]
    public void A_grid_fills_one_line_after_another(Pivot pivot, Arrangement arrangement, int perLine, string expected)
    {
        using var stage = new KitStage();
        var grid = stage.Add<GridLayout>();
        (grid.pivot, grid.arrangement, grid.maxPerLine, grid.cellWidth, grid.cellHeight) = (pivot, arrangement, perLine, 100f, 50f);
        for (var i = 0; i < 5; i++) stage.Add<Sprite>(grid.Object);
        // A sixth, inactive child must not take a cell. If it did, the centred line would start at
        // -250 instead of -200.
        stage.Add<Sprite>(grid.Object).Object.Active = false;
        grid.Reposition();
        Assert.Equal(expected, string.Join(' ', grid.ChildList().Select(static t => $"{t.LocalPosition.x},{t.LocalPosition.y}")));
    }

    [Fact]
    public void Tables_sort_rows_by_name_and_support_different_heights()
    {
        using var stage = new KitStage();
        var table = stage.Add<TableLayout>();
        // The padding applies above and below a row. The 20-unit row fills 30 units with its
        // centre at -15, the next fills 50 and is centred at -30 - 25 = -55, and the last fills 70
        // and is centred at -80 - 35 = -115.
        table.padding = new Vector2(0f, 5f);
        foreach (var (name, height) in new[] { ("000710", 40), ("000700", 20), ("000720", 60) })
        {
            var sprite = stage.Add<Sprite>(table.Object);
            sprite.Object.Name = name;
            sprite.SetSize(100, height);
        }
        table.Reposition();
        Assert.Equal([("000700", -15f), ("000710", -55f), ("000720", -115f)], table.ChildList().Select(static t => (t.Name, t.LocalPosition.y)));
    }

    [Fact]
    public void A_dragged_area_stops_with_one_child_in_the_centre()
    {
        using var stage = new KitStage();
        var view = stage.Add<Panel>();
        (view.Clipping, view.BaseClip) = (Clipping.Clip, new Vector4(0f, 0f, 200f, 100f));
        var area = view.Object.Add<ScrollArea>();
        area.Movement = Movement.Horizontal;
        var pages = stage.Add<CentreOnChild>(view.Object);
        for (var i = 0; i < 4; i++)
        {
            var page = stage.Add<Sprite>(pages.Object, i * 200f);
            page.SetSize(200, 100);
            // The pointer needs a collider to hit, and DragToScroll on the same object passes the
            // drag on to the area.
            page.Object.Add<BoxCollider>();
            page.Object.Add<DragToScroll>();
        }
        stage.Run.Step(2);
        var middle = At(view.Object);
        // At 640 units for 720 pixels, 130 pixels are about 116 units. That is more than half a
        // page, so the second page is nearest to the centre.
        stage.Run.Drag(middle, middle - new Vector2(130f, 0f), 20);
        stage.Run.Step(90);
        Assert.Equal(pages.Transform.Child(1).Object, pages.CentredObject);
        // Scrolling moves the view itself, so centring the page at 200 puts the view at -200.
        Assert.Equal(-200f, view.Transform.LocalPosition.x, 1f);
    }

    [Fact]
    public void The_mouse_wheel_also_works_between_the_rows_of_a_list()
    {
        using var stage = new KitStage();
        var list = stage.Part("List");
        var grid = list.Transform.Find("Grid")!.Object;
        // Cells of 80 units around rows of 44 leave gaps of 36 units.
        grid.Get<GridLayout>()!.cellHeight = 80f;
        for (var i = 0; i < 12; i++) stage.Part("Row", grid);
        grid.Get<GridLayout>()!.Reposition();
        stage.Run.Step(2);
        var start = list.Transform.LocalPosition.y;
        // The pointer stays here while the content moves 60 units per notch. Against the 80-unit
        // cells that gives four different offsets, each met twice in eight notches, and the wheel
        // has to work at all of them.
        InputFeed.PointerMoved(At(list));
        for (var i = 1; i <= 8; i++)
        {
            InputFeed.Wheel(-1f);
            stage.Run.Step(2);
            Assert.Equal(start + 60f * i, list.Transform.LocalPosition.y, 1f);
        }
    }
}

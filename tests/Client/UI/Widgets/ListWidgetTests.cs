/*
 * Exercises popup lists, a grid that snaps to cell edges, a ring that turns by swipes, a zooming
 * row and an item that picks the scroll direction. Most tests build a ListStage, fill its content
 * with items, add the component under test and step some frames so that it can start. They then
 * scroll, tap or call the input handlers directly, and step again before reading positions,
 * because movements take several frames.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for drop-down lists, and for lists that snap or turn when dragged.</summary>
public sealed class ListWidgetTests
{
    /// <summary>
    /// A null value and one that is not among the options both mark the first cell, while "c" marks
    /// the third. The row with speed 0.05 slows the clock, and the list must still be open and in
    /// place after the same 20 frames.
    /// </summary>
    [Theory]
    [InlineData(PopupPosition.Below, 1f, null, 0)]
    [InlineData(PopupPosition.Above, 0.05f, "c", 2)]
    [InlineData(PopupPosition.Auto, 1f, "gone", 0)]
    public void The_options_of_a_popup_grid_are_arranged_in_cells(PopupPosition position, float speed, string? value, int marked)
    {
        using var stage = new ListStage();
        stage.Root.Add<Panel>();
        var popup = ListStage.Child(stage.Root, "Popup", 0f, -20f).Add<UIPopupGrid>();
        popup.Object.Add<Widget>().SetSize(120, 40);
        popup.Object.Add<BoxCollider>();
        (popup.font, popup.position, popup.highlight2DSprite, popup.background2DSprite) = (Font(), position, new Picture(), new Picture());
        popup.gridOffset = new Vector2(10f, 10f);
        popup.showCurrentSelect = true;
        foreach (var entry in "abcde") popup.AddItem(entry.ToString());
        popup.Set(value, notify: false);
        Clock.Scale = speed;
        stage.Run.Step(2);
        stage.Run.Tap(ListStage.At(popup.Object));
        stage.Run.Step(20);

        var list = SceneObject.Find("Drop-down List")!.Transform;
        var cells = list.Find("Grid")!;
        // Five options in two columns make three rows of cells 135 wide and 50 high, centred on
        // the list, so the columns lie at -67.5 and 67.5. The background adds the offset of 10 on
        // each side: 2 × 135 + 20 = 290 and 3 × 50 + 20 = 170.
        Assert.Equal([(-67.5f, 50f), (67.5f, 50f), (-67.5f, 0f), (67.5f, 0f), (-67.5f, -50f)],
            Enumerable.Range(0, 5).Select(i => (cells.Child(i).LocalPosition.x, cells.Child(i).LocalPosition.y)));
        Vector2 mark = list.Find("Highlight")!.Position, cell = cells.Child(marked).Position;
        Assert.Equal(0f, (mark - cell).Length, 0.001f);
        var back = list.Find("Background")!.Get<Widget>()!;
        Assert.Equal((290, 170), (back.Width, back.Height));
        // The list must open next to the control instead of covering it.
        var box = Widget.BoundsOf(back.Transform, stage.Root.Transform);
        Assert.Equal(position == PopupPosition.Below ? -40f : 0f, position == PopupPosition.Below ? box.Max.y : box.Min.y, 1f);

        stage.Run.Tap(ListStage.At(cells.Child(3).Object));
        stage.Run.Step(2);
        Assert.Equal(("d", false), (popup.Value, PopupList.IsOpen));
        // The clock scale is static and would otherwise slow down later tests.
        Clock.Scale = 1f;
    }

    /// <summary>
    /// Reads a font installed on the machine, so the popup test can run only where this file
    /// exists.
    /// </summary>
    static KitFont Font() => new(new FontFace(File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")));

    [Fact]
    public void Choosing_the_same_option_again_raises_the_event_again()
    {
        using var run = Headless.Create();
        var popup = new SceneObject("popup").Add<UIPopupListEx>();
        var told = 0;
        popup.onChange.Add(() => told++);
        // Both calls with "a" raise the event, even though the second changes nothing. Null does
        // not raise it, and neither does the call with notify: false, which leaves the count at 2.
        foreach (var value in (string?[])["a", "a", null]) popup.Set(value);
        popup.Set("a", notify: false);
        Assert.Equal((2, "a"), (told, popup.Value));
    }

    /// <summary>Cells of 50 units in a view of 200 units. The last two values are how far the content is dragged and where it stops.</summary>
    [Theory]
    [InlineData(false, 3, 40f, 0f)]
    [InlineData(false, 10, 110f, 100f)]
    [InlineData(false, 10, 420f, 300f)]
    [InlineData(true, 10, -110f, -100f)]
    [InlineData(true, 10, -420f, -300f)]
    public void A_list_snaps_to_the_edge_of_a_cell(bool sideways, int cells, float dragged, float rests)
    {
        using var stage = new ListStage(sideways, length: 200f);
        // Moves the first cell's centre to 75, so that its outer edge lies at 100, the edge of the
        // 200 unit view. Resting positions are then multiples of 50: 110 goes back to 100. Ten
        // cells are 500 long, so 420 stops at 500 - 200 = 300. Three cells fit into the view and
        // return to 0.
        stage.Content.Transform.LocalPosition = sideways ? new Vector3(-75f, 0f, 0f) : new Vector3(0f, 75f, 0f);
        stage.Fill(cells, sideways ? 50f : 0f, sideways ? 0f : -50f, 50);
        var grid = stage.Content.Add<UITopGrid>();
        stage.Run.Step(60);
        stage.Scroll(dragged);
        // Scroll moves the area without a touch, so the end of the drag has to be announced by
        // hand. This is what starts the snapping.
        stage.Area.DragFinished!();
        stage.Run.Step(90);
        var at = stage.Area.Transform.LocalPosition;
        Assert.Equal(rests, sideways ? at.x : at.y, 0.1f);

        stage.Scroll(sideways ? -60f : 60f);
        // The flag is a request that the grid carries out and then clears itself. Both the area
        // and its clip offset must return to zero, since moving only one would shift the visible
        // part.
        grid.recenterTopNow = true;
        stage.Run.Step(3);
        Assert.Equal((Vector3.Zero, Vector2.Zero, false), (stage.Area.Transform.LocalPosition, stage.Area.Panel.ClipOffset, grid.recenterTopNow));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_returns_after_a_swipe_beyond_its_end(bool aligns)
    {
        using var stage = new ListStage(length: 200f);
        stage.Content.Transform.LocalPosition = new Vector3(0f, 75f, 0f);
        foreach (var cell in stage.Fill(10, 0f, -50f, 50)) cell.Add<DragToScroll>();
        stage.Content.Add<UITopGrid>().IsRecenterOnDragFinished = aligns;
        stage.Run.Step(2);
        stage.Scroll(100f);
        var middle = ListStage.At(stage.Content.Transform.Child(2).Object);
        // A quick downward swipe carries the list past its start. It must come back whether or not
        // the grid aligns cells after a drag.
        stage.Run.Drag(middle, middle - new Vector2(0f, 80f), 2);
        stage.Run.Step(120);
        Assert.Equal(0f, stage.Area.Transform.LocalPosition.y, 1f);
    }

    /// <summary>
    /// Five cells at two per line need three rows, or 150 units, and the view must be larger than
    /// that: 150 fails and 151 passes. With 0 per line, the cells share a single row. An empty grid
    /// reports false at any size.
    /// </summary>
    [Theory]
    [InlineData(5, 2, 150f, false)]
    [InlineData(5, 2, 151f, true)]
    [InlineData(5, 0, 51f, true)]
    [InlineData(0, 2, 151f, false)]
    public void A_grid_reports_whether_its_rows_fit(int cells, int perLine, float view, bool fits)
    {
        using var stage = new ListStage(length: view);
        stage.Fill(cells, 0f, -50f, 50);
        stage.Content.Add<GridLayout>().maxPerLine = perLine;
        Assert.Equal(fits, stage.Content.Add<UITopGrid>().IsAllChildRestrictInPanel());
    }

    [Fact]
    public void A_ring_turns_by_one_item_per_swipe_until_the_last_one()
    {
        using var run = Headless.Create();
        // The ring stays inactive until its items and tween are assigned, because activating it
        // lets the component start and lay out the items.
        var ring = new SceneObject("ring") { Active = false }.Add<UIRoundGrid>();
        for (var i = 0; i < 3; i++)
        {
            var item = new SceneObject("item");
            item.Transform.SetParent(ring.Transform, false);
            ring.itemList.Add(item);
        }
        ring.tween = ring.Object.Add<TweenRotation>();
        (ring.tween.Enabled, ring.tween.Duration) = (false, 0.1f);
        ring.tween.Finished.Add(ring.OnRotationFinished);
        ring.Object.Active = true;
        run.Step();
        Assert.Equal(new Vector3(0f, -300f, 0f), ring.itemList[0].Transform.LocalPosition);

        var turned = new List<int>();
        // A turn is 20 degrees, so 340 and 320 are one and two steps. The first swipe has no
        // earlier item to go to, -3 is too short, and the fifth finds the last of three items
        // already reached. The drag is sent to both an item and the ring, and still only one step
        // may follow.
        foreach (var swipe in (float[])[20f, -3f, -20f, -20f, -20f, 20f])
        {
            ObjectListener.On(ring.itemList[1]).OnDrag(new Vector2(swipe, 0f));
            ObjectListener.On(ring.Object).OnDrag(new Vector2(swipe, 0f));
            run.Step(10);
            turned.Add(Maths.Nearest(ring.Transform.LocalEuler.z) % 360);
        }
        Assert.Equal([0, 0, 340, 320, 320, 340], turned);
    }

    [Fact]
    public void Items_grow_near_the_focus_line()
    {
        using var stage = new ListStage(sideways: true);
        stage.Fill(4, 90f, 0f);
        var zoom = stage.Content.Add<ScrollViewZoom>();
        // The items lie at 0, 90, 180 and 270. The one at 90 is on the focus line and gets 1.2,
        // its neighbours get 1.1, and the one 180 away keeps 1. Scrolling by -90 moves the pattern
        // on by one item.
        zoom.focusOffset = 90f;
        stage.Run.Step();
        Assert.Equal([1.1f, 1.2f, 1.1f, 1f], Scales());
        stage.Scroll(-90f);
        Assert.Equal([1f, 1.1f, 1.2f, 1.1f], Scales());

        IEnumerable<float> Scales() => Enumerable.Range(0, 4).Select(i => MathF.Round(stage.Content.Transform.Child(i).LocalScale.x, 3));
    }

    /// <summary>
    /// If only one flag is set, it decides, even against the finger's movement. If both flags are
    /// equal, the larger part of the first drag decides.
    /// </summary>
    [Theory]
    [InlineData(true, true, 3f, 9f, Movement.Vertical)]
    [InlineData(false, false, 9f, 3f, Movement.Horizontal)]
    [InlineData(true, false, 3f, 9f, Movement.Horizontal)]
    [InlineData(false, true, 9f, 3f, Movement.Vertical)]
    public void A_drag_keeps_its_initial_direction(bool horizontal, bool vertical, float x, float y, Movement expected)
    {
        // The stage starts with the movement opposite to the expected one in each row, so the test
        // cannot pass if the item leaves it alone.
        using var stage = new ListStage(sideways: vertical);
        var item = stage.Fill(1, 0f, 0f)[0].Add<UIScrollViewHorAndVer>();
        (item.isHorizontal, item.isVertical) = (horizontal, vertical);
        item.OnPress(true);
        item.OnDragStart();
        item.OnDrag(new Vector2(x, y));
        // The second drag swaps the two distances and so points the other way. It must not change
        // a direction that has already been chosen.
        item.OnDrag(new Vector2(y, x));
        Assert.Equal(expected, stage.Area.Movement);
        item.OnPress(false);
        item.OnDragEnd();
        Assert.Equal(expected == Movement.Horizontal ? 0.13f : 0f, stage.Area.Momentum.x);
    }
}

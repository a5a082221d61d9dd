/*
 * Checks how the root scales the view, how anchors place rectangles, and how panels clip, own and
 * draw their widgets. Tests change a small scene, then run a whole frame or only Panel.UpdateAll,
 * and read the resulting positions or draw calls. A frame updates anchors as well as panels, while
 * UpdateAll alone refreshes the panels at once, before objects passed to Destroy are gone.
 * Assertions without either in between check that a setter takes effect immediately.
 */
using Engine;
using WidgetKit;
using static WidgetKitTests.KitStage;

namespace WidgetKitTests;

public class PanelTests
{
    /// <summary>
    /// Units per pixel are the chosen height divided by the screen's: 640 / 720 = 0.8889 and 640 /
    /// 1125 = 0.5689. The width has no influence.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 640, 0.8889f)]
    [InlineData(1024, 768, 720, 0.9375f)]
    [InlineData(2436, 1125, 640, 0.5689f)]
    public void The_view_has_a_fixed_height_in_units(int width, int height, int units, float perPixel)
    {
        using var stage = new KitStage(width, height);
        var root = stage.Root.Get<KitRoot>()!;
        root.manualHeight = units;
        stage.Run.Step();
        Assert.Equal(perPixel, root.UnitsPerPixel, 0.0001f);
        // Corner 0 is the lower left and corner 2 the upper right, so the root's panel must cover
        // the screen exactly, from 0, 0 to its width and height.
        var corners = stage.Root.Get<Panel>()!.WorldCorners;
        var camera = KitCamera.All[0].Camera;
        Vector2 low = camera.WorldToScreen(corners[0]), high = camera.WorldToScreen(corners[2]);
        Assert.Equal((0, 0, width, height), (Maths.Nearest(low.x), Maths.Nearest(low.y), Maths.Nearest(high.x), Maths.Nearest(high.y)));
    }

    /// <summary>The offset and softness of the region, the bounds of the content, and how far the content has to move.</summary>
    [Theory]
    [InlineData(0f, 0f, 0f, -50f, -50f, 50f, 50f, 0f, 0f)]
    [InlineData(0f, 0f, 0f, 60f, 10f, 160f, 30f, -60f, 0f)]
    [InlineData(0f, 40f, 0f, -50f, -70f, 50f, -30f, 0f, 10f)]
    [InlineData(0f, 0f, 10f, -100f, -90f, 0f, 90f, 10f, 0f)]
    // Content that is larger than the region moves until its nearer end is at the edge.
    [InlineData(0f, 0f, 0f, -100f, -300f, 100f, 40f, 0f, 60f)]
    [InlineData(0f, 0f, 0f, -100f, -40f, 100f, 300f, 0f, -60f)]
    [InlineData(0f, 0f, 0f, -100f, -300f, 100f, 300f, 0f, 0f)]
    public void Content_is_moved_into_the_clip_region(float offsetX, float offsetY, float soft, float x0, float y0, float x1, float y1, float pushX, float pushY)
    {
        // The region spans -100 to 100 on both axes. Content from 60 to 160 is 60 too far right
        // and needs -60. An offset of 40 puts the lower edge at -60, so content starting at -70
        // needs 10. Softness of 10 narrows the usable region to ±90, so content starting at -100
        // needs 10.
        using var stage = new KitStage();
        var panel = stage.Add<Panel>();
        (panel.Clipping, panel.BaseClip, panel.ClipOffset, panel.ClipSoftness) =
            (Clipping.Clip, new Vector4(0f, 0f, 200f, 200f), new Vector2(offsetX, offsetY), new Vector2(soft, soft));
        // Softness doesn't shrink the final clip; it counts only when content is fitted.
        Assert.Equal(new Vector4(offsetX, offsetY, 200f, 200f), panel.FinalClip);
        Assert.Equal(new Vector2(pushX, pushY), panel.OffsetToShow(new Vector2(x0, y0), new Vector2(x1, y1)));
    }

    [Fact]
    public void Each_change_of_the_clip_region_is_reported_once()
    {
        using var stage = new KitStage();
        var panel = stage.Add<Panel>();
        var changes = 0;
        panel.OnClipMove = _ => changes++;
        panel.Clipping = Clipping.Clip;
        panel.ClipOffset = new Vector2(0f, 5f);
        panel.ClipOffset = new Vector2(0f, 5f);
        panel.BaseClip = new Vector4(0f, 0f, 50f, 50f);
        // Clipping, offset and base region count once each. The repeated offset changes nothing
        // and isn't reported, and no frame is needed for the reports.
        Assert.Equal(3, changes);
    }

    [Fact]
    public void Edges_follow_their_anchors()
    {
        using var stage = new KitStage();
        var frame = stage.Add<Sprite>(x: 30f);
        frame.SetSize(200, 100);
        var edge = stage.Add<Sprite>();
        // The offsets are left, bottom, right and top, measured from the frame's edges. The frame
        // spans -70 to 130 and -50 to 50, so the sprite spans -60 to 120 and -70 to 50: 180 × 120
        // with its centre at 30, -10.
        edge.AnchorTo(frame.Object, 10, -20, -10, 0);
        Assert.Equal((180, 120, 30f, -10f), (edge.Width, edge.Height, edge.Transform.LocalPosition.x, edge.Transform.LocalPosition.y));

        // From here on a frame is enough to follow the target. The frame now spans -150 to 150 and
        // 0 to 100, which gives -140 to 140 and -20 to 100.
        edge.AnchorUpdate = AnchorUpdate.EveryFrame;
        frame.SetSize(300, 100);
        frame.Transform.LocalPosition = new Vector3(0f, 50f, 0f);
        stage.Run.Step();
        Assert.Equal((280, 120, 0f, 40f), (edge.Width, edge.Height, edge.Transform.LocalPosition.x, edge.Transform.LocalPosition.y));
    }

    [Fact]
    public void A_rectangle_updated_before_its_parent_ends_up_in_the_right_place()
    {
        using var stage = new KitStage();
        var frame = stage.Add<Sprite>();
        frame.AnchorTo(stage.Root, 0, 0, -400, -300);
        var text = stage.Add<Sprite>(frame.Object);
        text.AnchorTo(stage.Root, 20, 20, -420, -320);

        frame.leftAnchor.absolute = 10;
        frame.MarkAnchors();
        text.MarkAnchors();
        // The child is updated while its parent still has its old place. When the parent moves in
        // the step below, it carries the child along, so the child's own anchors have to correct
        // that.
        text.UpdateAnchors();
        stage.Run.Step();
        // The child's corner is converted to the parent's space. Left edges at 20 and 10 from the
        // root leave a gap of 10.
        Vector3 frameCorner = frame.LocalCorners[0], corner = text.LocalCorners[0] + text.Transform.LocalPosition;
        Assert.Equal(10f, corner.x - frameCorner.x, 0.01f);
    }

    [Theory]
    [InlineData(Pivot.TopRight, 1280, 720, 569f, 320f)]
    [InlineData(Pivot.Left, 1280, 720, -569f, 0f)]
    [InlineData(Pivot.Bottom, 960, 720, 0f, -320f)]
    public void Anchored_objects_stay_at_their_side_of_the_screen(Pivot side, int width, int height, float x, float y)
    {
        using var stage = new KitStage(width, height);
        var anchor = stage.Add<ScreenAnchor>();
        (anchor.side, anchor.pixelOffset) = (side, new Vector2(5f, -3f));
        stage.Run.Step();
        // The offset counts in units, not pixels: scaled by 0.8889, the 5 would become 4.4 and
        // miss the tolerance. The edges follow from a height of 640 units, so 1,280 pixels are
        // 1,138 units wide, half of which is 569.
        Assert.Equal(x + 5f, anchor.Transform.LocalPosition.x, 0.2f);
        Assert.Equal(y - 3f, anchor.Transform.LocalPosition.y, 0.2f);
    }

    [Fact]
    public void A_new_panel_takes_over_the_widgets_below_and_draws_them_by_depth()
    {
        using var stage = new KitStage();
        Block low = stage.Add<Block>(), high = stage.Add<Block>(low.Object);
        Assert.Equal(stage.Root, high.Panel!.Object);
        // Both widgets change panels as soon as the component is added, before any frame runs.
        var panel = low.Object.Add<Panel>();
        Assert.Equal((panel, panel), (low.Panel, high.Panel));
        (low.Depth, high.Depth) = (5, 2);
        stage.Run.Step();
        // Widgets are sorted by ascending depth, so the child with depth 2 comes before its parent
        // with depth 5.
        Assert.Equal([high, low], panel.Widgets);

        // Both widgets share one draw call, which is removed with them.
        Assert.Single(panel.DrawCalls);
        // Destroy takes effect later, so the panel on this same object can still be read.
        // UpdateAll must already leave out the doomed widgets.
        EngineObject.Destroy(low.Object);
        Panel.UpdateAll();
        Assert.Empty(panel.DrawCalls);
    }

    [Fact]
    public void A_widget_created_outside_a_panel_is_drawn_once_it_is_added_to_one()
    {
        using var stage = new KitStage();
        // Without a parent there is no panel to join, so even a full frame creates no draw call.
        var block = new SceneObject("row") { Layer = Layer }.Add<Block>();
        stage.Run.Step();
        Assert.Null(block.DrawCall);
        block.Transform.SetParent(stage.Root.Transform, false);
        Panel.UpdateAll();
        Assert.NotNull(block.DrawCall);
    }

    [Fact]
    public void Changing_the_material_of_a_widget_does_not_affect_others()
    {
        using var stage = new KitStage();
        Block plain = stage.Add<Block>(), special = stage.Add<Block>(), after = stage.Add<Block>();
        // The callback changes the material it is given, so this widget needs one of its own. The
        // widgets before and after it still have to share theirs.
        special.OnRender = static m => m.Colour = Colour.Red;
        stage.Run.Step();
        Assert.Equal(Colour.Red, special.DrawCall!.Material!.Colour);
        Assert.NotEqual(Colour.Red, plain.DrawCall!.Material!.Colour);
        Assert.Same(plain.DrawCall.Material, after.DrawCall!.Material);
    }

    [Fact]
    public void Widgets_that_are_about_to_be_destroyed_are_not_drawn()
    {
        using var stage = new KitStage();
        var block = stage.Add<Block>();
        stage.Run.Step();
        Assert.NotNull(block.DrawCall);
        EngineObject.Destroy(block.Object);
        Panel.UpdateAll();
        Assert.Null(block.DrawCall);
        // The block was the only widget, so the bounds must be empty once it no longer counts.
        Assert.Equal(default, Widget.BoundsOf(stage.Root.Transform).Size);
    }

    [Fact]
    public void Widgets_that_move_after_the_update_are_drawn_in_their_new_position()
    {
        using var stage = new KitStage();
        var mover = stage.Add<LateMover>();
        var block = stage.Add<Block>(mover.Object);
        stage.Run.Step(3);
        // The block is 100 units wide, so its left corner plus 50 is its centre. Geometry that is
        // one frame old would be 7 units off.
        Assert.Equal(mover.Transform.LocalPosition.x, block.Panel!.DrawCalls[0].CornerAt(0).x + 50f, 0.01f);
    }

    sealed class LateMover : Component
    {
        /// <summary>
        /// Runs in the same phase as PanelTicker, so the move can come after the panels were
        /// updated for this frame.
        /// </summary>
        public override void OnFrameEnd() => Transform.LocalPosition += new Vector3(7f, 0f, 0f);
    }
}

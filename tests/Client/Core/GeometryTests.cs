/*
 * Checks the geometry, timing and comparison helpers of GlobalFunction against values worked out
 * by hand, then its helpers that change or search scene objects. The numeric tests call static
 * functions and need no game world. The last two tests build scene objects, so each creates its
 * own fixture first and disposes of it at the end.
 */
using Engine;

public class GeometryTests
{
    [Theory]
    [InlineData(-5, 5, 2)]
    [InlineData(0, 5, 1)]
    [InlineData(-1, 1, 0)]
    [InlineData(5, 5, 0)]
    public void A_segment_intersects_a_circle(float from, float to, int crossings)
    {
        // Both points start at (9, 9), which is no possible answer here, so a point the function
        // leaves alone can be recognised.
        Vector2 near = new(9f, 9f), far = new(9f, 9f);
        Assert.Equal(crossings, GlobalFunction.LineInterCircle(new(from, 0f), new(to, 0f), default, 3f, ref near, ref far));
        // The circle has radius 3 around the origin. From -5 to 5 the segment enters at -3 and
        // exits at 3. From 0 to 5 it starts inside, so only the exit is set, in far. A segment
        // wholly inside or without length sets neither point.
        Assert.Equal(crossings == 2 ? new Vector2(-3f, 0f) : new Vector2(9f, 9f), near);
        Assert.Equal(crossings > 0 ? new Vector2(3f, 0f) : new Vector2(9f, 9f), far);
    }

    /// <summary>
    /// The first row crosses the diagonals of a square at (2, 2). For segments that overlap on one
    /// line, the reported point is the shared one nearest to the third point: with 0 to 4 and 9 to
    /// 2 it is 4. Parallel segments, or a first segment without length, return false and hand back
    /// the third point.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 4, 4, 0, 4, 4, 0, true, 2, 2)]
    [InlineData(0, 0, 4, 0, 2, 0, 9, 0, true, 2, 0)]
    [InlineData(0, 0, 4, 0, -2, 0, 2, 0, true, 0, 0)]
    [InlineData(0, 0, 4, 0, 9, 0, 2, 0, true, 4, 0)]
    [InlineData(0, 0, 4, 0, -1, 0, 9, 0, false, -1, 0)]
    [InlineData(0, 0, 4, 0, 0, 1, 4, 1, false, 0, 1)]
    [InlineData(0, 0, 0, 0, 5, 1, 4, 1, false, 5, 1)]
    public void Two_segments_intersect(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy, bool meet, float x, float y)
    {
        Assert.Equal(meet, GlobalFunction.LineInterLine(new(ax, ay), new(bx, by), new(cx, cy), new(dx, dy), out var at));
        Assert.Equal(new Vector2(x, y), at);
    }

    /// <summary>
    /// At constant speed 2, a distance of 10 takes 5. Slowing by 1 from speed 2, motion stops after
    /// 2 * 2 / 2 = 2 units, so 10 is never reached and the result is 0, while a distance of exactly
    /// 2 is reached after 2.
    /// </summary>
    [Theory]
    [InlineData(10, 2, 0, 5)]
    [InlineData(10, 2, -1, 0)]
    [InlineData(2, 2, -1, 2)]
    public void Accelerated_motion_takes_the_expected_time(float distance, float speed, float acceleration, float seconds) =>
        Assert.Equal(seconds, GlobalFunction.GetAccMotionTime(distance, speed, acceleration), 4);

    [Fact]
    public void Nearly_equal_values_count_as_equal()
    {
        // A difference of 0.00005 is still equal and one of 0.0001 is not. Colours are compared
        // more loosely: 0.0005 in every channel still counts as the same.
        Assert.True(GlobalFunction.FloatEqual(1f, 1.00005f));
        Assert.False(GlobalFunction.FloatEqual(1f, 1.0001f));
        Assert.True(GlobalFunction.IsSameColor(Colour.White, new Colour(0.9995f, 0.9995f, 0.9995f, 0.9995f)));
        Assert.False(GlobalFunction.IsSameColor(Colour.Black, Colour.White));
    }

    [Fact]
    public void A_disabled_button_gets_its_label_colour_back_when_enabled()
    {
        using var world = new GameFixture(start: false);
        var button = new SceneObject("button");
        var collider = button.Add<BoxCollider>();
        var text = new SceneObject("Label");
        // SetBtnEnabled receives only the button's transform, so the label must be its child to be
        // affected.
        text.Transform.SetParent(button.Transform, false);
        var label = text.Add<WidgetKit.Label>();
        label.Colour = Colour.Red;
        GlobalFunction.SetBtnEnabled(button.Transform, false);
        Assert.Equal((true, false), (label.Grey, collider.Enabled));
        GlobalFunction.SetBtnEnabled(button.Transform, true);
        Assert.Equal((Colour.Red, false, true), (label.Colour, label.Grey, collider.Enabled));
    }

    [Fact]
    public void Children_are_found_by_name_and_cached()
    {
        using var world = new GameFixture(start: false);
        var owner = new SceneObject("hero");
        var character = owner.Add<ClientCha>();
        var hand = new SceneObject("hand");
        hand.Transform.SetParent(owner.Transform, false);
        Assert.True(GlobalFunction.FindChildByName(owner.Transform, "", false) == owner.Transform);
        // The name differs from "hand" only in case and must not match.
        Assert.True(GlobalFunction.FindChildByName(owner.Transform, "Hand", false) == null);
        Assert.True(GlobalFunction.FindClientChaChildByName(character, "hand", false) == hand.Transform);

        // The lookup before this cached the child. A destroyed child must not be returned from the
        // cache, and the miss must not hide a new child of the same name.
        EngineObject.DestroyNow(hand);
        Assert.True(GlobalFunction.FindClientChaChildByName(character, "hand", false) == null);
        hand = new SceneObject("hand");
        hand.Transform.SetParent(owner.Transform, false);
        Assert.True(GlobalFunction.FindClientChaChildByName(character, "hand", false) == hand.Transform);

        // The child is detached at once and also marked for destruction, so the count is already 0
        // when the call returns.
        GCGame.Utils.CleanGrid(owner);
        Assert.Equal((0, true), (owner.Transform.ChildCount, hand.IsDoomed));
    }
}

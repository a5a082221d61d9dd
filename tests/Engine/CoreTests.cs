/*
 * Checks the engine's arithmetic (rotations, vectors, rounding, colours, curves and random
 * numbers) and the hierarchy of transforms. The arithmetic tests call static functions and value
 * types directly and need no running engine. The tests that create scene objects first create a
 * Headless run, which also collects the errors that the engine reports instead of throwing.
 * Rotations are mostly compared by the direction or angles they produce, within a tolerance,
 * because different numbers can describe the same rotation.
 */
using Engine;

namespace EngineTests;

public sealed class CoreTests
{
    static void Near(Vector3 expected, Vector3 actual) => Assert.True((expected - actual).Length < 0.001f, $"expected {expected}, got {actual}");

    [Theory]
    [InlineData(0f, 0f, 0f, 0f, 0f, 1f)]
    [InlineData(0f, 90f, 0f, 1f, 0f, 0f)]
    [InlineData(90f, 0f, 0f, 0f, -1f, 0f)] // positive pitch looks down
    [InlineData(30f, 180f, 0f, 0f, -0.5f, -0.866f)]
    [InlineData(-45f, 90f, 77f, 0.7071f, 0.7071f, 0f)]
    public void Euler_angles_give_the_expected_direction(float pitch, float yaw, float roll, float x, float y, float z) =>
        Near(new Vector3(x, y, z), Quaternion.FromEuler(pitch, yaw, roll) * Vector3.Forward);

    [Theory]
    [InlineData(10f, 20f, 30f, 10f, 20f, 30f)]
    [InlineData(-10f, -20f, 350f, 350f, 340f, 350f)]
    [InlineData(0f, 720f, 0f, 0f, 0f, 0f)]
    [InlineData(100f, 0f, 0f, 80f, 180f, 180f)]
    [InlineData(89.9f, 45f, 0f, 89.9f, 45f, 0f)]
    [InlineData(90f, 45f, 0f, 90f, 45f, 0f)]
    [InlineData(-90f, 45f, 0f, 270f, 45f, 0f)]
    public void Euler_angles_are_returned_between_0_and_360(float x, float y, float z, float ex, float ey, float ez)
    {
        var back = Quaternion.FromEuler(x, y, z).Euler;
        // DeltaAngle treats 359.99 and 0 as neighbours, so rounding at the wrap does not fail the
        // test. The range itself is checked separately below.
        Assert.True(MathF.Abs(Maths.DeltaAngle(ex, back.x)) < 0.05f && MathF.Abs(Maths.DeltaAngle(ey, back.y)) < 0.05f && MathF.Abs(Maths.DeltaAngle(ez, back.z)) < 0.05f,
            $"{back}");
        Assert.True(back.x is >= 0f and < 360f && back.y is >= 0f and < 360f && back.z is >= 0f and < 360f);
    }

    [Fact]
    public void Rotations_are_calculated_correctly()
    {
        // A zero vector has no direction, so the result is no rotation instead of NaN.
        Assert.Equal(Quaternion.Identity, Quaternion.Look(default));
        Near(Vector3.Right, Quaternion.Look(new Vector3(5f, 0f, 0f)) * Vector3.Forward);
        // Looking straight up, and turning to the exact opposite in the next line, are special
        // cases: the cross product that would normally supply an axis is zero.
        Near(Vector3.Up, Quaternion.Look(Vector3.Up) * Vector3.Forward);
        Near(new Vector3(0f, 0f, -1f), Quaternion.FromTo(Vector3.Forward, new Vector3(0f, 0f, -1f)) * Vector3.Forward);
        Quaternion a = Quaternion.Identity, b = Quaternion.FromEuler(0f, 90f, 0f);
        Assert.Equal(90f, Quaternion.Angle(a, b), 2);
        Assert.Equal(30f, Quaternion.RotateTowards(a, b, 30f).Euler.y, 2);
        // A step larger than the remaining angle stops at the target. Slerp likewise limits its
        // factor, so 7 acts as 1.
        Assert.Equal(90f, Quaternion.RotateTowards(a, b, 300f).Euler.y, 2);
        Assert.Equal(45f, Quaternion.Slerp(a, b, 0.5f).Euler.y, 2);
        Assert.Equal(90f, Quaternion.Slerp(a, b, 7f).Euler.y, 2);
        var mixed = Quaternion.Lerp(a, b, 0.3f);
        // A straight mix of two unit quaternions is shorter than 1, so Lerp must normalise its
        // result. The constructor below, in contrast, keeps its values as given.
        Assert.Equal(1f, Quaternion.Dot(mixed, mixed), 4);
        Assert.Equal(4f, new Quaternion(0f, 0f, 0f, 4f).w);
    }

    [Fact]
    public void Vectors_are_calculated_correctly()
    {
        // A vector this short counts as zero, which avoids a division by almost nothing.
        Assert.Equal(default, new Vector3(1e-6f, 0f, 0f).Normalised);
        Assert.Equal(1f, new Vector3(3f, 4f, 0f).Normalised.Length, 5);
        // Equality has a tolerance: a difference of 0.000005 is still equal, 0.00002 is not.
        Assert.True(new Vector3(1f, 1f, 1f) == new Vector3(1.000005f, 1f, 1f));
        Assert.False(new Vector3(1f, 1f, 1f) == new Vector3(1.00002f, 1f, 1f));
        Assert.Equal("(1.0, -2.5)", new Vector2(1f, -2.5f).ToString());
        Assert.Equal("(1.0, 2.0, 0.3)", new Vector3(1f, 2f, 0.26f).ToString());
        Near(new Vector3(2f, 0f, 0f), Vector3.MoveTowards(default, new Vector3(5f, 0f, 0f), 2f));
    }

    [Theory]
    [InlineData(0.5f, 0)]
    [InlineData(1.5f, 2)]
    [InlineData(2.5f, 2)]
    [InlineData(-1.5f, -2)]
    [InlineData(2.4999f, 2)]
    public void Halves_are_rounded_to_the_nearest_even_number(float v, int expected) => Assert.Equal(expected, Maths.Nearest(v));

    [Fact]
    public void Unusual_limits_and_negative_values_are_supported()
    {
        // With the limits reversed, the lower limit is tested first: 3 is below 5 and gives 5. 7
        // is not below 5 but is above 1, which gives 1.
        Assert.Equal(5f, Maths.Clamp(3f, 5f, 1f));
        Assert.Equal(1f, Maths.Clamp(7f, 5f, 1f));
        Assert.Equal(350f, Maths.Repeat(-10f, 360f));
        // The shorter way from 10 to 350 is backwards: 340 - 360 = -20.
        Assert.Equal(-20f, Maths.DeltaAngle(10f, 350f), 3);
        Assert.Equal(1f, Maths.PingPong(3f, 2f));
    }

    [Fact]
    public void Colours_survive_a_conversion_to_HSV_and_back()
    {
        // The colours cover the branches of the conversion: blue, red and green as the largest
        // channel, a grey without hue, and a red with more blue than green, whose hue would be
        // negative without wrapping.
        foreach (var c in new[] { new Colour(0.2f, 0.4f, 0.6f), new Colour(1f, 0f, 0f), new Colour(0.1f, 0.9f, 0.3f), new Colour(0.5f, 0.5f, 0.5f), new Colour(0.9f, 0.1f, 0.8f) })
        {
            c.ToHsv(out var h, out var s, out var v);
            Assert.True(Colour.FromHsv(h, s, v) == c);
        }
        Assert.Null(Colour.Parse("12345"));
        Assert.Null(Colour.Parse("GG0000"));
    }

    [Fact]
    public void Curves_interpolate_and_wrap()
    {
        var curve = Curve.EaseInOut(0f, 0f, 2f, 10f);
        // Outside its keys the curve holds the nearest end value by default: time -1 gives 0 and
        // time 9 gives 10.
        Assert.Equal((0f, 5f, 10f, 0f, 10f), (curve.Evaluate(0f), curve.Evaluate(1f), curve.Evaluate(2f), curve.Evaluate(-1f), curve.Evaluate(9f)));
        curve = Curve.Linear(0f, 0f, 2f, 10f);
        Assert.Equal(2.5f, curve.Evaluate(0.5f), 4);
        curve.After = CurveWrap.Loop;
        curve.Before = CurveWrap.PingPong;
        // With Loop, time 2.5 wraps to 0.5 in a curve of length 2, and 0.5 * 5 = 2.5.
        Assert.Equal(2.5f, curve.Evaluate(2.5f), 4);
        Assert.Equal(5f, curve.Evaluate(-1f), 4);
        Assert.Equal(0f, new Curve().Evaluate(1f));
    }

    [Fact]
    public void Random_numbers_can_be_seeded_saved_and_restored()
    {
        Dice.Seed(7);
        var state = Dice.State;
        // ToArray draws the numbers now. A lazy sequence would be drawn only during the
        // comparison, after the state has been restored.
        var first = Enumerable.Range(0, 20).Select(static _ => Dice.Range(0, 1000)).ToArray();
        Dice.State = state;
        Assert.Equal(first, Enumerable.Range(0, 20).Select(static _ => Dice.Range(0, 1000)));
        // The upper limit of whole numbers is exclusive, so 5 to 5 is an empty range. Empty and
        // reversed ranges return the lower limit.
        Assert.Equal(5, Dice.Range(5, 5));
        Assert.Equal(5, Dice.Range(5, 2));
        var rolls = Enumerable.Range(0, 2000).Select(static _ => Dice.Range(1, 4)).ToArray();
        Assert.Equal([1, 2, 3], rolls.Distinct().Order());
        for (var i = 0; i < 1000; i++) Assert.True(Dice.InCircle().Length <= 1.0001f && Dice.InSphere().Length <= 1.0001f && Dice.Range(-2f, 3f) is >= -2f and <= 3f);
    }

    [Fact]
    public void A_transform_keeps_its_world_pose_when_its_parent_changes()
    {
        using var run = Headless.Create();
        Transform a = new SceneObject("a").Transform, b = new SceneObject("b").Transform;
        a.Position = new Vector3(1f, 2f, 3f);
        a.Euler = new Vector3(0f, 90f, 0f);
        a.LocalScale = Vector3.One * 2f;
        b.Position = new Vector3(5f, 5f, 5f);
        b.SetParent(a, true);
        Near(new Vector3(5f, 5f, 5f), b.Position);
        // The offset (4, 3, 2) is turned back by a yaw of 90, which gives (-2, 3, 4), and divided
        // by the scale of 2.
        Near(new Vector3(-1f, 1.5f, 2f), b.LocalPosition);
        Near(new Vector3(0.5f, 0.5f, 0.5f), b.LocalScale);
        b.SetParent(null, false);
        // With false as the second argument the local values stay and the world pose changes, so
        // the former local position is now the world position.
        Near(new Vector3(-1f, 1.5f, 2f), b.Position);
        b.SetParent(a, false);
        Near(a.ToWorld(b.LocalPosition), b.Position);
        Near(b.LocalPosition, a.ToLocal(b.Position));
        a.LookAt(a.Position + new Vector3(0f, 0f, -3f));
        Near(new Vector3(0f, 0f, -1f), a.Forward);
        // b is a child of a at this point, so this would close a loop. It must be refused with a
        // single error.
        a.SetParent(b, true);
        Assert.Contains("Cannot move a below itself", Assert.Single(run.TakeErrors()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_depth_of_the_hierarchy_is_limited(bool fromTheTop)
    {
        using var run = Headless.Create(new HeadlessOptions());
        Transform NewTree() => new SceneObject("level").Transform;
        var last = NewTree();
        for (var i = 0; i < 1000; i++)
        {
            var next = NewTree();
            // Trees grow in both directions because the check must count the levels above the new
            // parent as well as those below the moved transform.
            if (fromTheTop) next.SetParent(last, false);
            else last.SetParent(next, false);
            last = next;
        }
        // The first tree has one level, so 999 moves reach 1000 levels and only the last of the
        // 1000 moves is refused. A single error therefore fixes the limit exactly.
        Assert.Contains("would have 1001 levels", Assert.Single(run.TakeErrors()));
    }
}

/*
 * Checks tweens, tween players and fading by advancing a KitStage in steps of known length, then
 * reading positions, alpha values and the number of times that handlers ran. Timings leave a
 * margin, because a tween's first step does not yet move it forward. The handler counts matter as
 * much as the final values: an end must be reported once, even if the stage keeps running.
 */
using Engine;
using WidgetKit;

namespace WidgetKitTests;

public class TweenTests
{
    [Fact]
    public void A_tween_moves_to_its_end_and_runs_its_handlers_once()
    {
        using var stage = new KitStage();
        var o = stage.Add<Block>(x: 10f).Object;
        var tween = TweenPosition.Begin(o, 1f, new Vector3(110f, 0f, 0f));
        var ended = 0;
        tween.Finished.Add(() => ended++);
        stage.Run.Step(1, 0.1f);
        stage.Run.Step(5, 0.1f);
        // Six steps of 0.1 seconds have run, but the first only starts the tween. Half of the way
        // from 10 to 110 is 60.
        Assert.Equal(60f, o.Transform.LocalPosition.x, 0.1f);
        stage.Run.Step(8, 0.1f);
        Assert.Equal((110f, 1, false), (o.Transform.LocalPosition.x, ended, tween.Enabled));

        // Starting the tween again reuses it. Without a duration, it ends immediately.
        Assert.Equal(tween, TweenPosition.Begin(o, 0f, default));
        // No step runs in between, so Begin itself must have set the end position and disabled the
        // tween.
        Assert.Equal((0f, false), (o.Transform.LocalPosition.x, tween.Enabled));
    }

    [Theory]
    [InlineData(0, 0.25f, 0.25f)]
    [InlineData(1, 0.5f, 0.293f)]
    [InlineData(2, 0.5f, 0.707f)]
    [InlineData(3, 0.5f, 0.5f)]
    [InlineData(4, 1f, 1f)]
    [InlineData(5, 0.3636f, 1f)]
    [InlineData(5, 0.5454f, 0.75f)]
    [InlineData(9, 0.5f, 4.5f)]
    public void Easing_curves_change_the_progress(int easing, float factor, float expected)
    {
        using var stage = new KitStage();
        // Only easings that are not built in reach this function. Number 9 gives 9 × 0.5 = 4.5,
        // which also shows that progress is not limited to 1.
        Tween.OtherEasings = static (n, f) => n == 0 ? f : n * f;
        // The movement goes from 0 to 1 on x, so the position is the eased progress itself. For
        // example, 0.293 is 1 − cos(π/4) and 0.707 is sin(π/4).
        var tween = stage.Add<Block>().Object.Add<TweenPosition>();
        (tween.Easing, tween.to) = (easing, new Vector3(1f, 0f, 0f));
        tween.Sample(factor, false);
        Assert.Equal(expected, tween.Transform.LocalPosition.x, 0.002f);
        // The field is static and would otherwise stay set for later tests.
        Tween.OtherEasings = null;
    }

    [Fact]
    public void A_tween_player_ends_with_the_last_tween_of_its_group()
    {
        using var stage = new KitStage();
        var player = stage.Add<TweenPlayer>();
        player.Group = 10;
        var ended = 0;
        player.Finished.Add(() => ended++);
        player.Play();
        // With no tween in the group there is nothing to wait for, so Play reports the end at
        // once.
        Assert.Equal(1, ended);

        foreach (var (group, seconds) in new[] { (10, 0.2f), (10, 0.5f), (11, 5f) })
        {
            var tween = player.Object.Add<TweenPosition>();
            (tween.Group, tween.Duration, tween.Enabled) = (group, seconds, false);
        }
        // Playing backwards and then forwards before any step must count as one run, so the total
        // ends at 2. The tween of 5 seconds is in group 11 and must not delay it.
        player.Play(forward: false);
        player.Play();
        stage.Run.Step(4, 0.1f);
        Assert.Equal(1, ended);
        stage.Run.Step(6, 0.1f);
        Assert.Equal(2, ended);
        Assert.False(player.IsPlaying);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tween_player_does_not_wait_for_tweens_that_cannot_end(bool destroyed)
    {
        using var stage = new KitStage();
        var player = stage.Add<TweenPlayer>();
        (player.Group, player.Children) = (1, true);
        var ended = 0;
        player.Finished.Add(() => ended++);
        foreach (var seconds in new[] { 0.2f, 5f })
        {
            var tween = stage.Add<Block>(player.Object).Object.Add<TweenPosition>();
            (tween.Group, tween.Duration, tween.Enabled) = (1, seconds, false);
        }
        player.Play();
        stage.Run.Step(4, 0.1f);
        Assert.Equal(0, ended);
        // The second child has the tween of 5 seconds, the only one still running after four
        // steps.
        var last = player.Transform.Child(1).Object;
        if (destroyed) EngineObject.Destroy(last);
        else last.Active = false;
        stage.Run.Step(2);
        Assert.Equal(1, ended);
        // Six more seconds outlast the longer tween, so a second report of the end would show up.
        stage.Run.Step(60, 0.1f);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Fading_a_panel_affects_everything_below_it()
    {
        using var stage = new KitStage();
        var panel = stage.Add<Panel>();
        Block outer = stage.Add<Block>(panel.Object), inner = stage.Add<Block>(outer.Object);
        outer.Alpha = 0.5f;
        TweenAlpha.Begin(panel.Object, 0f, 0.5f);
        // Alpha values multiply down the tree: 0.5 × 0.5 × 1. A tween without a duration applies
        // at once, so no step is needed.
        Assert.Equal(0.25f, inner.FinalAlpha);
        stage.Run.Step();
        Assert.NotNull(inner.DrawCall);
        panel.Alpha = 0f;
        stage.Run.Step();
        Assert.Null(inner.DrawCall);
    }

    [Fact]
    public void Destroying_an_object_ends_its_tweens()
    {
        using var stage = new KitStage();
        var o = stage.Add<Block>().Object;
        // The handler destroys the object while its other tween, of equal length, is still
        // attached, so the stage has to cope with tweens that vanish during an update.
        TweenPosition.Begin(o, 0.2f, new Vector3(50f, 0f, 0f)).Finished.Add(() => EngineObject.DestroyNow(o));
        TweenAlpha.Begin(o, 0.2f, 0f);
        stage.Run.Step(10, 0.05f);
        // The variable still refers to an object, so this relies on the == operator of
        // EngineObject, which treats destroyed objects as null. Assert.Null would not do the same.
        Assert.True(o == null);
    }
}

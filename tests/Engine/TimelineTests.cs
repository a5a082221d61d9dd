/*
 * Plays a small cutscene built from JSON and checks which callbacks run, in which order, during
 * playing, seeking, pausing, skipping and previewing. The loader creates the event items, so they
 * cannot be handed a list; they write to the static list seen, which the constructor clears for
 * each test. Make loads the scene and adds the player's own callbacks to the same list. The last
 * test is separate and moves an object along a camera path.
 */
using Engine;

namespace EngineTests;

public sealed class TimelineTests : IDisposable
{
    static readonly List<string> seen = [];
    readonly Headless run = Headless.Create();

    public TimelineTests()
    {
        seen.Clear();
        ComponentTypes.Offer(typeof(TimelineTests).Assembly);
    }

    public void Dispose() => run.Dispose();

    /// <summary>
    /// The JSON below gives its full name, with the enclosing class, so moving or renaming it means
    /// changing that text too.
    /// </summary>
    public sealed class Player : CutscenePlayer;

    public sealed class Flash : GlobalEvent
    {
        public override void Trigger() => seen.Add("flash");
        public override void Reverse() => seen.Add("flash back");
        public override void Stop() => seen.Add("flash stop");
    }

    public sealed class Walk : ActorAction
    {
        public override void Initialize(SceneObject actor) => seen.Add("walk ready");
        public override void Trigger(SceneObject actor) => seen.Add($"{actor.Name} walks");
        public override void UpdateTime(SceneObject actor, float time, float delta) => seen.Add($"walk {time:F1}");
        public override void End(SceneObject actor) => seen.Add("walk end");
        public override void ReverseEnd(SceneObject actor) => seen.Add("walk end back");
        public override void ReverseTrigger(SceneObject actor) => seen.Add("walk back");
        public override void Pause(SceneObject actor) => seen.Add("walk pause");
    }

    /// <summary>
    /// The cutscene lasts 1 second. Flash fires once at 0.25, walk covers 0 to 0.5, and the second
    /// group finds its actor by a path from the root.
    /// </summary>
    const string Scene = """
        { "name": "scene", "components": [ { "type": "EngineTests.TimelineTests.Player", "duration": 1 } ], "children": [
          { "name": "effects", "components": [ "TrackGroup" ], "children": [ { "name": "track", "components": [ "Track" ], "children": [
            { "name": "flash", "components": [ { "type": "Flash", "fireTime": 0.25 } ] } ] } ] },
          { "name": "hero group", "components": [ { "type": "ActorTrackGroup", "actor": "@/hero" } ], "children": [ { "name": "track", "components": [ "Track" ], "children": [
            { "name": "walk", "components": [ { "type": "Walk", "fireTime": 0, "duration": 0.5 } ] } ] } ] },
          { "name": "hero" } ] }
        """;

    Player Make()
    {
        var player = SceneObject.Copy(TemplateLoader.Load(Scene))!.Get<Player>()!;
        player.playCallBack = () => seen.Add("play");
        player.stopCallBack = () => seen.Add("stop");
        player.CutsceneFinished += (_, _) => seen.Add("finished");
        return player;
    }

    [Fact]
    public void Items_are_called_in_order()
    {
        var player = Make();
        player.SetArriveTimeCallBack(0.7f, () => seen.Add("arrived"), false);
        player.Play();
        // Play only requests the start; the callbacks wait for the next frame.
        Assert.Empty(seen);
        // The first frame starts the cutscene at time 0 without advancing it, so ten frames reach
        // 0.9. Flash, due at 0.25, comes in the frame that arrives at 0.3. The two frames further
        // down pass the end.
        run.Step(10, 0.1f);
        Assert.Equal(["walk ready", "play", "hero walks", "walk 0.1", "walk 0.2", "flash", "walk 0.3", "walk 0.4", "walk end", "arrived"], seen);
        seen.Clear();
        run.Step(2, 0.1f);
        Assert.Equal(["flash stop", "stop", "finished"], seen);
        Assert.Equal(CutscenePlayer.CutsceneState.Inactive, player.State);
    }

    [Fact]
    public void Seeking_triggers_everything_in_between()
    {
        var player = Make();
        player.Play();
        run.Step(3, 0.1f);
        seen.Clear();
        player.SetRunningTime(0.9f);
        // The jump from 0.2 to 0.9 passes 0.25 and 0.5, so both items get their call, but walk
        // gets no updates for the times between.
        Assert.Equal(["flash", "walk end"], seen);
        player.SetRunningTime(0.3f);
        player.SetRunningTime(0.1f);
        // Going back undoes events in reverse: 0.3 lies before the end of walk, and 0.1 lies
        // before flash.
        Assert.Equal(["flash", "walk end", "walk end back", "flash back"], seen);
        player.Pause();
        Assert.Equal("walk pause", seen[^1]);
        run.Step(5, 0.1f);
        Assert.Equal(0.1f, player.RunningTime, 3);
        player.Play();
        // Resuming does not spend a frame on starting, unlike the first Play, so one frame moves
        // the time from 0.1 to 0.2.
        run.Step(1, 0.1f);
        Assert.Equal(0.2f, player.RunningTime, 3);
        player.Skip();
        Assert.Equal(["flash stop", "stop", "finished"], seen[^3..]);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0, 2)]
    [InlineData(3, 1)]
    public void Pausing_before_the_start_only_delays_it(int framesPaused, int pauses)
    {
        var player = Make();
        player.Play();
        // A second Pause must not act as a switch that resumes playing.
        for (var i = 0; i < pauses; i++) player.Pause();
        run.Step(framesPaused, 0.1f);
        Assert.Equal((0f, CutscenePlayer.CutsceneState.Paused), (player.RunningTime, player.State));
        Assert.Empty(seen);
        player.Play();
        run.Step(4, 0.1f);
        Assert.Equal(0.3f, player.RunningTime, 3);
        Assert.Equal(["walk ready", "play", "hero walks", "walk 0.1", "walk 0.2", "flash", "walk 0.3"], seen);
    }

    [Fact]
    public void An_exception_in_a_callback_does_not_stop_the_cutscene()
    {
        static void Fail() => throw new InvalidOperationException("deaf");
        var player = Make();
        player.playCallBack = player.stopCallBack = Fail;
        player.CutsceneFinished = static (_, _) => Fail();
        // Invoking the combined delegate directly would stop at the first handler's exception, so
        // "finished" shows that the handlers are called one by one.
        player.CutsceneFinished += (_, _) => seen.Add("finished");
        player.SetArriveTimeCallBack(0.7f, Fail, false);
        player.Play();
        run.Step(15, 0.1f);
        Assert.Equal(("finished", true, CutscenePlayer.CutsceneState.Inactive), (seen[^1], player.IsFreshPlay, player.State));
        // One error for each failing callback: play, arrival, stop and the first finished handler.
        Assert.Equal(4, run.TakeErrors().Count(static error => error.Contains("deaf")));
    }

    [Fact]
    public void A_preview_does_not_call_the_start_callbacks()
    {
        var player = Make();
        player.ScrubToTime(0.3f);
        run.Step(3, 0.1f);
        player.PreviewPlay();
        run.Step(3, 0.1f);
        player.ExitPreviewMode();
        // Neither "play", "stop" nor "finished" appears. Scrubbing to 0.3 in one jump lists flash
        // before the start of walk, although it fires later.
        Assert.Equal(["walk ready", "flash", "hero walks", "walk 0.3", "walk 0.4", "walk end", "flash stop"], seen);
        player.Play();
        run.Step(4, 0.1f);
        Assert.Contains("play", seen);
    }

    [Fact]
    public void Camera_paths_have_constant_speed()
    {
        var o = new SceneObject("path");
        var path = o.Add<CameraPath>();
        // The points are unevenly spaced on purpose. Half of the time must give half of the
        // length, x = 5; going by point number would give x = 1.
        foreach (var x in new[] { 0f, 1f, 10f })
        {
            var point = new SceneObject("point");
            point.Transform.SetParent(o.Transform, false);
            point.Transform.LocalPosition = new Vector3(x, 0f, 0f);
            point.Add<CameraPathPoint>();
        }
        path.Interpolation = PathInterpolation.Linear;
        var animator = o.Add<CameraPathAnimator>();
        (animator.AnimatedObject, animator.TotalTime, animator.followpath) = (new SceneObject("camera").Transform, 1f, true);
        animator.Play();
        run.Step(5, 0.1f);
        Assert.Equal(5f, animator.AnimatedObject!.Position.x, 2);
        Assert.True(animator.AnimatedObject.Forward == Vector3.Right);
        animator.Seek(0.25f);
        Assert.Equal(2.5f, animator.AnimatedObject.Position.x, 2);
        // From 0.25, ten frames run past the total time of 1. The object must stop exactly on the
        // last point, and the animator must stop playing.
        run.Step(10, 0.1f);
        Assert.Equal((10f, false), (animator.AnimatedObject.Position.x, animator.Playing));
        path.Interpolation = PathInterpolation.Smooth;
        // The path is measured again after the interpolation changes and before it is sampled.
        path.Measure();
        Assert.True(path.At(0f).Position == default && path.At(1f).Position == new Vector3(10f, 0f, 0f));
    }
}

/*
 * Drives the headless engine one frame at a time and checks what depends on time: tasks, delayed
 * calls, the clocks, scene changes and platform messages. Worker supplies the task bodies and
 * methods to be called, and records progress in Seen and ticks, which the tests compare after each
 * run.Step. An integer given to Step is a number of frames, but a float is the length of a single
 * frame in seconds: Step(5) and Step(5f) differ greatly. Clock, Scenes and FrameLoop are static,
 * so the order of the statements within a test matters.
 */
using System.Collections;
using Engine;

namespace EngineTests;

public sealed class TimeTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    /// <summary>
    /// Its work is done from the start, so a task that waits for it shows the least time an
    /// Operation can take.
    /// </summary>
    sealed class Now : Operation
    {
        protected override bool WorkDone => true;
    }

    public sealed class Worker : Component
    {
        public readonly List<string> Seen = [];
        public int ticks;
        public bool disposed;

        /// <summary>
        /// Called by its name, from strings in the tests, so renaming it breaks them without a
        /// compile error.
        /// </summary>
        void Tick() => ticks++;
        void TickAndStop()
        {
            // Cancels the repetition from within one of its own calls. With an interval of 0.001
            // more calls are already due in that frame, and they must not happen either.
            if (++ticks == 2) CancelCalls("TickAndStop");
        }

        public IEnumerator Frames(string name)
        {
            for (var i = 0; ; i++)
            {
                Seen.Add(name + i);
                yield return Wait.Frame;
            }
        }

        /// <summary>
        /// Needs four frames after its start: one for the first Inner, one for the second, one for
        /// the operation and the frame end that follows it, and one more because a wait begun at a
        /// frame's end lasts until the end of the next.
        /// </summary>
        public IEnumerator Chain()
        {
            Seen.Add("begun");
            yield return Inner();
            Seen.Add("after inner");
            var other = StartTask(Inner());
            yield return other;
            yield return other;
            Seen.Add("after other");
            yield return new Now();
            Seen.Add("after operation");
            yield return Wait.FrameEnd;
            Seen.Add("end");
            yield return Wait.FrameEnd;
            Seen.Add("end again");
        }

        static IEnumerator Inner()
        {
            yield return Wait.Frame;
        }

        public IEnumerator Fails()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("oops");
        }

        /// <summary>
        /// Stopping a running task does not interrupt it: the code goes on to its next yield and is
        /// not resumed after that. The finally block then runs only because the enumerator is
        /// disposed.
        /// </summary>
        public IEnumerator EndsItself()
        {
            try
            {
                yield return Wait.Frame;
                StopTask(nameof(EndsItself));
                Seen.Add("still here");
                yield return Wait.Frame;
                Seen.Add("never");
            }
            finally
            {
                disposed = true;
            }
        }

        public IEnumerator After(TaskHandle other)
        {
            yield return other;
            Seen.Add("went on");
        }

        public IEnumerator Sleep(float seconds)
        {
            yield return Wait.Seconds(seconds);
            Seen.Add("awake");
        }
    }

    static Worker Make() => new SceneObject("worker").Add<Worker>();

    [Fact]
    public void Tasks_run_immediately_to_their_first_wait()
    {
        var w = Make();
        var task = w.StartTask(w.Chain());
        Assert.Equal(["begun"], w.Seen);
        run.Step();
        Assert.Equal(["begun", "after inner"], w.Seen);
        run.Step();
        // Waiting for a finished task does not take a frame. An operation never completes in the frame in which it was started.
        Assert.Equal("after other", w.Seen[^1]);
        run.Step();
        Assert.Equal(["after operation", "end"], w.Seen[^2..]);
        Assert.False(task.Done);
        run.Step();
        Assert.Equal("end again", w.Seen[^1]);
        Assert.True(task.Done);
    }

    [Fact]
    public void Tasks_end_when_the_object_is_deactivated_but_not_the_component()
    {
        var w = Make();
        w.StartTask(w.Frames("a"));
        w.StartTask("Frames", "b");
        w.Enabled = false;
        run.Step();
        Assert.Equal(["a0", "b0", "a1", "b1"], w.Seen);
        // One name stops both tasks, the one started from an enumerator and the one started by
        // name.
        w.StopTask("Frames");
        run.Step();
        Assert.Equal(4, w.Seen.Count);

        var first = w.StartTask(w.Frames("c"));
        w.StartTask(w.After(first));
        w.Object.Active = false;
        w.Object.Active = true;
        run.Step();
        // Had the tasks survived, "c1" or "went on" would be last. Deactivating ends them for
        // good, and activating the object again in the same frame does not bring them back.
        Assert.Equal("c0", w.Seen[^1]);
        Assert.True(first.Done);

        w.Object.Active = false;
        // A task started on an inactive object is refused with an error, and its handle counts as
        // finished at once, so nothing can wait for it forever.
        Assert.True(w.StartTask(w.Frames("d")).Done);
        Assert.Contains("inactive", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void A_task_can_stop_itself_and_an_exception_ends_only_one_task()
    {
        var w = Make();
        w.StartTask("EndsItself");
        w.StartTask("Fails");
        w.StartTask(w.Frames("x"));
        run.Step(3);
        // Tasks resume in the order in which they were started, so "still here" comes before "x1".
        // The exception in between does not keep the later task from running.
        Assert.Equal(["x0", "still here", "x1", "x2", "x3"], w.Seen);
        Assert.True(w.disposed);
        Assert.Contains("oops (Worker.Fails on \"worker\")", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Delayed_calls_catch_up_and_continue_on_inactive_objects()
    {
        var w = Make();
        w.CallRepeatedly("Tick", 0.05f, 0.01f);
        run.Step(0.049f);
        Assert.Equal(0, w.ticks);
        // The object stays inactive until it is destroyed below, so the later counts also hold for
        // inactive objects.
        w.Object.Active = false;
        run.Step(0.0515f);
        Assert.Equal(6, w.ticks); // at 0.05, 0.06 ... 0.1
        w.CancelCalls("Tick");
        Assert.False(w.IsCallPending());
        run.Step();
        Assert.Equal(6, w.ticks);

        w.ticks = 0;
        w.CallRepeatedly("Tick", -1000f, 0.01f); // Overdue calls are skipped.
        run.Step(0.05f);
        // Catching up from 1000 seconds ago would make about 100000 calls. Only those due within
        // this frame of 0.05 seconds may happen, about five.
        Assert.InRange(w.ticks, 1, 6);
        w.CancelCalls("Tick");

        w.ticks = 0;
        w.CallRepeatedly("TickAndStop", 0f, 0.001f);
        run.Step(2);
        Assert.Equal(2, w.ticks);
        w.CallLater("Tick", 0.1f);
        // Delayed calls follow the scaled clock, so at scale 0 the call stays pending however many
        // frames pass.
        Clock.Scale = 0f;
        run.Step(10);
        Assert.Equal(2, w.ticks);
        Clock.Scale = 1f;
        run.Step(10);
        Assert.Equal(3, w.ticks);
        w.CallLater("Tick", 0.01f);
        EngineObject.DestroyNow(w.Object);
        run.Step();
        Assert.Equal(3, w.ticks);
        w = Make();
        w.CallLater("Nothing", 1f);
        // The missing method is reported by CallLater itself, without waiting for the call to fall
        // due.
        Assert.Contains("no method Nothing", Assert.Single(run.TakeErrors()));
    }

    sealed class ClockReader : Component
    {
        public readonly List<(float Now, float Delta)> Steps = [];
        public override void OnFixedStep() => Steps.Add((Clock.Now, Clock.Delta));
    }

    [Fact]
    public void Clocks_advance_correctly()
    {
        var reader = new SceneObject("a").Add<ClockReader>();
        run.Step(0.05f);
        // During a fixed step the clock shows the time and length of that step, not of the frame.
        // A frame of 0.05 holds two steps of 0.02, and the remaining 0.01 carries over.
        Assert.Equal([(0.02f, 0.02f), (0.04f, 0.02f)], reader.Steps);
        Assert.Equal((0.05f, 0.05f, 1), (Clock.Now, Clock.Delta, Clock.Frame));
        run.Step(5f);
        // A long frame advances the game by at most a third of a second, while the unscaled clocks
        // take all 5 seconds. Game time is then about 0.383, which holds 19 fixed steps in total.
        Assert.Equal(1f / 3f, Clock.Delta, 5);
        Assert.Equal((5f, 5.05f), (Clock.UnscaledDelta, Clock.RealNow));
        Assert.Equal(19, reader.Steps.Count);
        Clock.Scale = 0.5f;
        run.Step(0.1f);
        Assert.Equal(0.05f, Clock.Delta, 5);
        Clock.Scale = 0f;
        var now = Clock.Now;
        run.Step(0.1f);
        Assert.Equal((now, 0f), (Clock.Now, Clock.Delta));
    }

    [Fact]
    public void Drawing_during_a_frame_advances_animations_but_not_the_game()
    {
        run.Step(0.02f);
        var (now, water, drawn) = (Clock.Now, Clock.SinceSceneLoad, 0);
        FrameLoop.Hook(FramePhase.Draw, () => drawn++);
        // Hooked only after the normal frame above, whose own fixed step would otherwise trigger
        // it.
        FrameLoop.Hook(FramePhase.FixedBegin, static () => Assert.Fail("The game goes on."));
        for (var i = 0; i < 10; i++) FrameLoop.DrawIntermediateFrame(0.1f);
        Assert.Equal((now, 10), (Clock.Now, drawn));
        Assert.Equal(water + 1f, Clock.SinceSceneLoad, 0.001f);
    }

    /// <summary>
    /// NaN fails every comparison, so a plain "less than the minimum" test would let it through. A
    /// rejected value must leave the previous step length in force.
    /// </summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(-1f)]
    [InlineData(1e-9f)]
    [InlineData(float.NaN)]
    public void Fixed_steps_that_are_too_short_are_rejected(float seconds)
    {
        Assert.Throws<ArgumentOutOfRangeException>(() => Clock.FixedDelta = seconds);
        Assert.Equal(0.02f, Clock.FixedDelta);
    }

    [Fact]
    public void Scenes_change_at_the_beginning_of_the_next_frame()
    {
        // A source returns null for names it does not know, which leads to the "no scene nowhere"
        // error at the end.
        Scenes.Sources.Add(static name => name.StartsWith("s") ? scene => Scenes.Adopt(new SceneObject("in " + name), scene) : null);
        var old = new SceneObject("old");
        var kept = new SceneObject("kept");
        var child = new SceneObject("child");
        child.Transform.SetParent(kept.Transform, false);
        var freed = new SceneObject("freed");
        freed.Transform.SetParent(kept.Transform, false);
        kept.Survive();
        // Detached only after Survive was called on its parent, so it must have been marked along
        // with the other children and keep that mark.
        freed.Transform.SetParent(null, false);
        run.Step();
        Scenes.Load("s1");
        Assert.True(old != null);
        run.Step();
        // The variable still holds a reference, but a destroyed engine object compares equal to
        // null. That is why these checks use the operators and not Assert.Null.
        Assert.True(old == null && kept != null && child != null && freed != null && SceneObject.Find("in s1") != null && SceneObject.Find("child") != null);
        Assert.Equal((0f, "s1"), (Clock.SinceSceneLoad, Scenes.Active.Name));

        run.Step();
        var load = Scenes.LoadAsync("s2", add: true);
        // Holds the loaded scene back: progress stops short of 1 and Done stays false until
        // activation is allowed.
        load.AllowActivation = false;
        run.Step(3);
        Assert.True(!load.Done && load.Progress is >= 0.8f and < 1f);
        load.AllowActivation = true;
        run.Step();
        Assert.True(load.Done && SceneObject.Find("in s1") != null && SceneObject.Find("in s2") != null);
        Assert.True(Clock.SinceSceneLoad > 0f);
        Scenes.SetActive(Scenes.Get("s2")!);
        var unload = Scenes.Unload("s1");
        Assert.False(unload.Done);
        run.Step(2);
        Assert.True(unload.Done && SceneObject.Find("in s1") == null && SceneObject.Find("in s2") != null);

        Scenes.Load("nowhere");
        run.Step(2);
        Assert.Contains("no scene nowhere", Assert.Single(run.TakeErrors()));
        Assert.Equal("s2", Scenes.Active.Name);
    }

    [Fact]
    public void Nothing_is_left_behind_after_many_scene_changes()
    {
        // Each scene leaves an endless task and a repeating call running. If either kept its
        // Worker alive through a scene change, more than one would be found.
        Scenes.Sources.Add(static name => _ =>
        {
            var w = new SceneObject(name).Add<Worker>();
            w.StartTask(w.Frames(""));
            w.CallRepeatedly("Tick", 0f, 0.1f);
        });
        for (var i = 0; i < 10; i++)
        {
            foreach (var name in new[] { "login", "field" })
            {
                Scenes.Load(name);
                run.Step(3);
                Assert.Equal(name, Assert.Single(SceneObject.FindAll<Component>(true).OfType<Worker>()).Name);
            }
        }
    }

    [Fact]
    public void Platform_messages_arrive_in_the_next_frame()
    {
        var w = Make();
        PhoneMessages.Post("worker", "Tick", "");
        Assert.Equal(0, w.ticks);
        run.Step();
        Assert.Equal(1, w.ticks);
        // Whether the receiver exists is checked on delivery, so the error is read after the next
        // frame.
        PhoneMessages.Post("nobody", "Tick", "");
        run.Step();
        Assert.Contains("there is no object nobody", Assert.Single(run.TakeErrors()));
    }
}

using System.Collections;
using Engine;

namespace EngineTests;

public sealed class LifecycleTests : IDisposable
{
    private readonly Headless run = Headless.Create();
    private static readonly List<string> seen = [];

    public LifecycleTests() => seen.Clear();
    public void Dispose() => run.Dispose();

    private sealed class Witness : Component
    {
        public override void OnWake() => seen.Add($"wake {Name}");
        public override void OnEnabled() => seen.Add($"on {Name}");
        public override void OnStart() => seen.Add($"start {Name}");
        public override void OnDisabled() => seen.Add($"off {Name}");
        public override void OnDestroyed() => seen.Add($"end {Name}");
        public override void OnFrame() => seen.Add($"frame {Name}");

        public IEnumerator Work()
        {
            seen.Add("begun");
            yield return Wait.Frame;
            seen.Add("next");
            yield return Inner();
            seen.Add("after inner");
            yield return Wait.FrameEnd;
            seen.Add("end of frame");
        }

        private static IEnumerator Inner()
        {
            yield return Wait.Seconds(0.05f);
            seen.Add("inner");
        }
    }

    [Fact]
    public void ComponentsWakeInsideTheCallAndStartWithTheNextFrame()
    {
        var o = new SceneObject("a");
        o.Add<Witness>();
        Assert.Equal(["wake a", "on a"], seen);
        run.Step();
        Assert.Equal(["wake a", "on a", "start a", "frame a"], seen);
        seen.Clear();

        EngineObject.Destroy(o);
        Assert.True(o != null && o.IsDoomed);
        run.Step();
        Assert.Equal(["frame a", "off a", "end a"], seen);
        Assert.True(o == null);
    }

    [Fact]
    public void InactiveObjectsWakeWithTheirFirstActivation()
    {
        var o = new SceneObject("a") { Active = false };
        o.Add<Witness>();
        run.Step();
        Assert.Empty(seen);
        o.Active = true;
        Assert.Equal(["wake a", "on a"], seen);
    }

    [Fact]
    public void TasksRunAtOnceUpToTheirFirstWait()
    {
        var w = new SceneObject("a").Add<Witness>();
        seen.Clear();
        var task = w.StartTask(w.Work());
        Assert.Equal(["begun"], seen);
        run.Step(0.02f);
        Assert.Contains("next", seen);
        run.Step(0.02f);
        run.Step(0.02f);
        Assert.DoesNotContain("inner", seen);
        run.Step(0.02f);
        Assert.Equal(["inner", "after inner", "end of frame"], seen[^3..]);
        Assert.True(task.Done);
    }
}

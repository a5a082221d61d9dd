/*
 * Checks when game events take effect, how long a trigger stays blocked after firing, and how time
 * differences are calculated. Scene change events go through the shared EventSystem, and their
 * outcome is read from LoadingWindow.NextSceneID. The tests let time pass by stepping the fixture,
 * which is created before the event system is fetched.
 */
using Engine;
using Games.Events;
using static Games.GlobeDefine.GameDefine_Globe;

public sealed class EventTests : IDisposable
{
    readonly GameFixture world = new();
    readonly EventSystem events = EventSystem.Instance;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// A delay of 0 still sets IsDelay, so such an event waits in the queue, while null leaves the
    /// event undelayed.
    /// </summary>
    static GameEvent GoTo(int scene, float? delay = null)
    {
        var change = new GameEvent(EVENT_DEFINE.EVENT_CHANGESCENE);
        change.AddIntParam(scene);
        if (delay is not { } seconds) return change;
        change.IsDelay = true;
        change.DelayTime = seconds;
        return change;
    }

    static int Scene => LoadingWindow.NextSceneID;

    [Fact]
    public void Events_are_delivered_at_once_or_when_they_are_due()
    {
        events.PushEvent(GoTo(5));
        Assert.Equal(5, Scene);

        events.PushEvent(GoTo(8, 1f));
        events.PushEvent(GoTo(6, 0f));
        events.PushEvent(GoTo(7, 0f));
        // An update in the same frame delivers nothing, even with a delay of 0. After one step the
        // result is 7, the later of the two events without a waiting time.
        events.UpdateDelayEventQueue();
        Assert.Equal(5, Scene);
        world.Step();
        Assert.Equal(7, Scene);
        world.Step(40);
        Assert.Equal(8, Scene);
    }

    [Fact]
    public void A_scene_change_without_a_scene_is_rejected()
    {
        events.PushEvent(new GameEvent(EVENT_DEFINE.EVENT_ENTERGAME));
        Assert.Equal(0, GameManager.gameManager.RunningScene);
        Assert.Equal(["The event EVENT_ENTERGAME does not specify a scene."], world.TakeErrors());
    }

    sealed class Trigger : EventTrigger
    {
        public void Arm(GameEvent e) => m_TriggerEvent = e;
        public void Pull() => TriggerEvent();
    }

    [Fact]
    public void A_trigger_has_a_cooldown()
    {
        var trigger = new SceneObject("trigger").Add<Trigger>();
        trigger.Object.Survive();
        trigger.m_CoolDown = 2f;
        trigger.Arm(GoTo(3));
        trigger.Pull();
        Assert.False(trigger.CanTrigger);
        world.Step(30);
        Assert.False(trigger.CanTrigger);
        world.Step(32);
        Assert.True(trigger.CanTrigger);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(3600, 0)]
    [InlineData(3723.5, 123)]
    public void Time_differences_leave_out_whole_hours(double seconds, int difference)
    {
        // 3723.5 seconds are 1 h 2 min 3.5 s. Without the hour and the fraction, 2 * 60 + 3 = 123
        // remain, whichever time comes first.
        var ticks = (long)(seconds * TimeSpan.TicksPerSecond);
        Assert.Equal((difference, difference), (DataUtil.DateDiff(ticks, 0), DataUtil.DateDiff(0, ticks)));
    }
}

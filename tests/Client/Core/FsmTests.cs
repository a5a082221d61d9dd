/*
 * Checks the state machines that FsmManager creates, from creation through transitions and events
 * to destruction. One list of strings is both the owner of the machines and the record that Step's
 * callbacks write to, so a test can compare the full order of calls. First, Second and Foreign
 * differ only in their type, because a state is chosen by its type. A machine gets its states when
 * it is created and must be started before it accepts events.
 */
using Engine;
using KRCommon;

public sealed class FsmTests : IDisposable
{
    readonly GameFixture world = new(start: false);
    /// <summary>
    /// Field initialisers run from top to bottom, so the fixture exists before this scene object is
    /// created.
    /// </summary>
    readonly FsmManager machines = new SceneObject("machines").Add<FsmManager>();
    readonly List<string> seen = [];

    public void Dispose() => world.Dispose();

    /// <summary>
    /// GetType() yields the derived type, so one set of overrides writes "enter First" or "enter
    /// Second" as the case may be.
    /// </summary>
    class Step(List<string> seen) : FsmState<List<string>>
    {
        protected internal override void OnInit(IFsm<List<string>> fsm) => seen.Add("init " + GetType().Name);
        protected internal override void OnEnter(IFsm<List<string>> fsm) => seen.Add("enter " + GetType().Name);
        protected internal override void OnLeave(IFsm<List<string>> fsm, bool isShutdown) => seen.Add($"leave {GetType().Name} {isShutdown}");
        protected internal override void OnDestroy(IFsm<List<string>> fsm) => seen.Add("destroy " + GetType().Name);
        /// <summary>
        /// Hands the call on to the inherited ChangeState, so that a test can start a transition
        /// from outside the state.
        /// </summary>
        public void Go<T>(IFsm<List<string>> fsm) where T : Step => ChangeState<T>(fsm);
        public void On(int id, FsmEventHandler<List<string>> handler) => SubscribeEvent(id, handler);
        public void Off(int id, FsmEventHandler<List<string>> handler) => UnsubscribeEvent(id, handler);
    }

    sealed class First(List<string> seen) : Step(seen);
    sealed class Second(List<string> seen) : Step(seen);
    sealed class Foreign(List<string> seen) : Step(seen);
    sealed class Number : Variable<int>;
    sealed class Word : Variable<string>;

    [Fact]
    public void A_state_machine_moves_between_its_states()
    {
        var first = new First(seen);
        var fsm = machines.CreateFsm(seen, first, new Second(seen));
        Assert.False(fsm.IsRunning);
        fsm.Start<First>();
        Assert.Equal("FSM is running, can not start again.", Assert.Throws<InvalidOperationException>(fsm.Start<First>).Message);
        world.Step(2, 0.1f);
        // Two steps of 0.1 add up to 0.2. The comparison is rounded to three decimals because
        // float sums are inexact.
        Assert.Equal(0.2f, fsm.CurrentStateTime, 3);
        // Changing to the state that is already current is a full transition: it leaves, enters
        // again and sets the state time back to 0.
        first.Go<First>(fsm);
        Assert.Equal(0f, fsm.CurrentStateTime);
        first.Go<Second>(fsm);
        // Foreign was not passed to CreateFsm. The refused change leaves Second current, which is
        // why Second is the state left on destruction.
        Assert.Contains("can not change state to", Assert.Throws<ArgumentException>(() => first.Go<Foreign>(fsm)).Message);
        Assert.True(machines.DestroyFsm(fsm));
        Assert.False(machines.DestroyFsm(fsm));
        // The flag in a leave line is False for a change of state and True when the machine is
        // destroyed. All states are initialised at creation and destroyed at the end, in the order
        // in which they were passed.
        Assert.Equal(
            ["init First", "init Second", "enter First", "leave First False", "enter First", "leave First False", "enter Second",
             "leave Second True", "destroy First", "destroy Second"], seen);
        Assert.True(fsm.IsDestroyed);
        Assert.Contains("can not start state", Assert.Throws<ArgumentException>(fsm.Start<First>).Message);
    }

    [Fact]
    public void State_machines_are_unique_by_owner_type_and_name()
    {
        machines.CreateFsm("a", seen, new First(seen));
        machines.CreateFsm("b", seen, new First(seen));
        Assert.StartsWith("Already exist FSM '", Assert.Throws<ArgumentException>(() => machines.CreateFsm("a", seen, new First(seen))).Message);
        // Two states of the same type in one machine are refused, since a type could then no
        // longer select one of them.
        Assert.Throws<ArgumentException>(() => machines.CreateFsm("c", seen, new First(seen), new First(seen)));
        Assert.Equal("FSM states is invalid.", Assert.Throws<ArgumentException>(() => machines.CreateFsm("c", seen)).Message);
        // Only "a" and "b" count; the two refused attempts leave no machine named "c" behind.
        Assert.Equal((2, false), (machines.Count, machines.HasFsm<List<string>>("c")));
        machines.Shutdown();
        Assert.Equal(0, machines.Count);
    }

    [Fact]
    public void Events_reach_the_current_state_and_data_is_stored_by_name()
    {
        var first = new First(seen);
        var fsm = machines.CreateFsm(seen, first);
        Assert.Equal("Current state is invalid.", Assert.Throws<InvalidOperationException>(() => fsm.FireEvent(this, 1)).Message);
        fsm.Start<First>();
        seen.Clear();
        // The first handler appends the event's data, so firing event 1 with 5 records "a5"; the
        // second ignores it. They run in the order of subscription.
        FsmEventHandler<List<string>> a = (_, _, data) => seen.Add("a" + data), b = (_, _, _) => seen.Add("b");
        first.On(1, a);
        first.On(1, b);
        fsm.FireEvent(this, 1, 5);
        first.Off(1, a);
        first.Off(1, b);
        // Nothing was subscribed under id 2, and removing a handler there must not throw.
        first.Off(2, b);
        fsm.FireEvent(this, 1);
        Assert.Equal(["a5", "b"], seen);

        fsm.SetData("n", new Number { Value = 3 });
        Assert.Equal(3, fsm.GetData<Number>("n")!.Value);
        // The stored value is a Number, so asking for it as a Word throws instead of returning
        // null.
        Assert.Throws<InvalidCastException>(() => fsm.GetData<Word>("n"));
        Assert.Equal("<Null>", new Word().ToString());
        Assert.True(fsm.RemoveData("n"));
        Assert.False(fsm.RemoveData("n"));
        Assert.Throws<ArgumentException>(() => fsm.HasData(""));
    }
}

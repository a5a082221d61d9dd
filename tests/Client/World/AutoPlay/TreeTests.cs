/*
 * Runs small behaviour trees one update at a time and compares the calls they make with an
 * expected string. Act is a step with scripted answers that records its calls in the shared list,
 * When turns a function into a condition, and With builds a parent from its children. Turn
 * evaluates a tree before it updates it, and makes a transition instead if the evaluation fails.
 * Progress is kept in the working data, so consecutive turns with the same data continue each
 * other.
 */
using Quorvel;
using static Quorvel.TBTActionParallel.ECHILDREN_RELATIONSHIP;

/// <summary>
/// Tests for behaviour trees. The result of an update is written as a string: <c>a+</c> enters step a, <c>a</c> executes it, <c>a-1</c> leaves it
/// with status 1, and <c>=1</c> is the status of the whole tree. <c>=x</c> means that the tree's conditions were not met.
/// </summary>
public sealed class TreeTests
{
    readonly List<string> seen = [];
    readonly TBTWorkingData character = new();

    sealed class Act(TreeTests test, string name, params int[] answers) : TBTActionLeaf
    {
        /// <summary>
        /// Belongs to the step and not to the working data, so characters that share a tree also
        /// share the position in the answers.
        /// </summary>
        int turn;

        public bool Applies { get; set; } = true;
        protected override bool onEvaluate(TBTWorkingData wData) => Applies;
        protected override void onEnter(TBTWorkingData wData) => test.seen.Add(name + "+");

        protected override int onExecute(TBTWorkingData wData)
        {
            test.seen.Add(name);
            // The answers repeat: with six of them, the seventh execution gives the first again.
            return answers[turn++ % answers.Length];
        }

        protected override void onExit(TBTWorkingData wData, int runningStatus) => test.seen.Add($"{name}-{runningStatus}");
    }

    sealed class When(Func<bool> condition) : TBTPreconditionLeaf
    {
        public override bool IsTrue(TBTWorkingData wData) => condition();
    }

    static T With<T>(T parent, params TBTTreeNode[] children) where T : TBTTreeNode
    {
        // Children are added in the given order, which selectors use as priority and sequences as
        // order of execution.
        foreach (var child in children) parent.AddChild(child);
        return parent;
    }

    string Turn(TBTAction root, TBTWorkingData? who = null)
    {
        seen.Clear();
        who ??= character;
        var status = "x";
        // Update is only called after a successful evaluation. Otherwise the transition gives a
        // step that is still running the chance to leave.
        if (root.Evaluate(who)) status = $"{root.Update(who)}";
        else root.Transition(who);
        return $"{string.Join(' ', seen)} ={status}";
    }

    [Fact]
    public void A_step_is_entered_once_and_left_when_it_ends()
    {
        var act = new Act(this, "a", 0, 2, 100, 1, -1, 1000);
        // 0, 2 and 100 keep the step running, so it is not entered again. 1, -1 and 1000 end it,
        // and the next turn enters it anew.
        Assert.Equal(["a+ a =0", "a =2", "a =100", "a a-1 =1", "a+ a a--1 =-1", "a+ a a-1000 =1000"], Enumerable.Range(0, 6).Select(_ => Turn(act)));
        // The seventh execution answers 0, so the step is running when it stops applying. The
        // transition then leaves it with status 2, and a second one finds nothing to leave.
        Turn(act);
        act.Applies = false;
        Assert.Equal("a-2 =x", Turn(act));
        Assert.Equal(" =x", Turn(act));
    }

    [Fact]
    public void A_child_with_higher_priority_takes_over_unless_the_selector_ignores_priority()
    {
        foreach (var ignoresPriority in (bool[])[false, true])
        {
            var first = new Act(this, "a", 0) { Applies = false };
            var selector = With(ignoresPriority ? new TBTActionNonPrioritizedSelector() : new TBTActionPrioritizedSelector(), first, new Act(this, "b", 0));
            Assert.Equal("b+ b =0", Turn(selector));
            first.Applies = true;
            // Both children apply now. By priority, b is interrupted with status 2 and a starts in
            // the same update. Without priority, b goes on.
            Assert.Equal(ignoresPriority ? "b =0" : "b-2 a+ a =0", Turn(selector));
        }
    }

    [Theory]
    [InlineData(false, "a+ a a-1 =0, b+ b b--1 =-1, a+ a a-1 =0")]
    [InlineData(true, "a+ a a-1 =0, b+ b b--1 =0, c+ c c-1 =1")]
    public void A_sequence_runs_one_step_per_update(bool continues, string turns)
    {
        // After a, the sequence reports 0 because steps remain. The -1 from b ends it, so the
        // third turn starts again at a, unless errors are ignored and c follows.
        var sequence = With(new TBTActionSequence().SetContinueIfErrorOccors(continues), new Act(this, "a", 1), new Act(this, "b", -1), new Act(this, "c", 1));
        Assert.Equal(turns, string.Join(", ", Enumerable.Range(0, 3).Select(_ => Turn(sequence))));
    }

    [Theory]
    [InlineData(OR, "a+ a a-1 b+ b =1", "a+ a a-1 b b-1 =1")]
    [InlineData(AND, "a+ a a-1 b+ b =0", "b b-1 =1")]
    public void A_parallel_node_ends_when_one_or_all_of_its_children_have_ended(TBTActionParallel.ECHILDREN_RELATIONSHIP ends, string first, string second)
    {
        // With OR, the end of a ends the node, but b does not leave, so its next turn continues
        // without "b+". With AND, a is not run again while the node waits for b.
        var parallel = With(new TBTActionParallel().SetRunningStatusRelationship(ends), new Act(this, "a", 1), new Act(this, "b", 0, 1));
        Assert.Equal((first, second), (Turn(parallel), Turn(parallel)));
    }

    [Fact]
    public void A_parallel_node_runs_if_all_or_any_of_its_children_apply()
    {
        var checks = 0;
        var inapplicable = new Act(this, "a", 1) { Applies = false };
        var other = new Act(this, "b", 1);
        other.SetPrecondition(new When(() => ++checks > 0));
        // By default all children must apply. The first one does not, so the condition of the
        // second is never asked and the count stays 0.
        Assert.Equal((" =x", 0), (Turn(With(new TBTActionParallel(), inapplicable, other)), checks));
        Assert.Equal("b+ b b-1 =1", Turn(With(new TBTActionParallel().SetEvaluationRelationship(OR), inapplicable, other)));
    }

    [Fact]
    public void A_loop_runs_a_set_number_of_times_and_has_only_one_child()
    {
        var loop = With(new TBTActionLoop().SetLoopCount(2), new Act(this, "a", 1), new Act(this, "b", 1));
        // The second pass ends the loop with 1. The third turn is refused because the count is
        // used up, and the transition that follows lets the fourth start over.
        Assert.Equal(["a+ a a-1 =0", "a+ a a-1 =1", " =x", "a+ a a-1 =0"], Enumerable.Range(0, 4).Select(_ => Turn(loop)));
        // The second child was not accepted. Nodes without children do not apply.
        Assert.Equal((1, " =x", " =x", " =x"), (loop.GetChildCount(), Turn(new TBTActionLoop()), Turn(new TBTActionSequence()), Turn(new TBTActionParallel())));
    }

    [Fact]
    public void Several_characters_can_share_a_tree()
    {
        // Both steps only answer 1, so the shared position in their answers does not matter here.
        // Each character still goes through a and then b.
        var sequence = With(new TBTActionSequence(), new Act(this, "a", 1), new Act(this, "b", 1));
        var other = new TBTWorkingData();
        Assert.Equal(["a+ a a-1 =0", "a+ a a-1 =0", "b+ b b-1 =1", "b+ b b-1 =1"], [Turn(sequence), Turn(sequence, other), Turn(sequence, other), Turn(sequence)]);
    }

    [Fact]
    public void Conditions_are_only_checked_if_they_can_change_the_result()
    {
        var checks = 0;
        TBTPrecondition yes = new TBTPreconditionTRUE(), no = new TBTPreconditionFALSE(), counted = new When(() => ++checks > 0);
        Assert.False(new TBTPreconditionAND(no, counted).IsTrue(character) || new TBTPreconditionNOT(yes).IsTrue(character));
        Assert.True(new TBTPreconditionOR(yes, counted).IsTrue(character));
        // The count is read first, before the XOR conditions run. XOR needs both sides, so it does
        // ask the counted condition, which is true.
        Assert.Equal((0, false, true), (checks, new TBTPreconditionXOR(yes, counted).IsTrue(character), new TBTPreconditionXOR(no, counted).IsTrue(character)));
    }

    [Fact]
    public void The_blackboard_stores_values_without_allocating_memory()
    {
        var blackboard = new TBlackBoard();
        blackboard.SetValue("time", 1f);
        blackboard.SetValue("name", "ada");
        blackboard.SetValue<string?>("name", null);
        // A stored null is returned as it is. The default is only used for a name that was never
        // set.
        Assert.Equal((1f, null, 7), (blackboard.GetValue("time", 0f), blackboard.GetValue("name", "none"), blackboard.GetValue("other", 7)));
        // The entry already exists, so the loop measures reading and replacing a number. Boxing
        // the float would show up as an allocation.
        Assert.Equal(0, Allocations.Of(() =>
        {
            for (var i = 0; i < 100; i++) blackboard.SetValue("time", blackboard.GetValue("time", 0f) + 1f);
        }));
        Assert.True(blackboard.Remove("time"));
        Assert.Equal(5f, blackboard.GetValue("time", 5f));
    }
}

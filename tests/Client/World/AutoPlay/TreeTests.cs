using Quorvel;
using static Quorvel.TBTActionParallel.ECHILDREN_RELATIONSHIP;

/// <summary>
/// Behaviour trees. The result of an update is written as a text: <c>a+</c> enters step a, <c>a</c> executes it, <c>a-1</c> leaves it with status 1,
/// and <c>=1</c> is the status of the whole tree. <c>=x</c> means that the tree did not apply.
/// </summary>
public sealed class TreeTests
{
    readonly List<string> seen = [];
    readonly TBTWorkingData somebody = new();

    sealed class Act(TreeTests test, string name, params int[] answers) : TBTActionLeaf
    {
        int turn;

        public bool Applies { get; set; } = true;
        protected override bool onEvaluate(TBTWorkingData wData) => Applies;
        protected override void onEnter(TBTWorkingData wData) => test.seen.Add(name + "+");

        protected override int onExecute(TBTWorkingData wData)
        {
            test.seen.Add(name);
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
        foreach (var child in children) parent.AddChild(child);
        return parent;
    }

    string Turn(TBTAction root, TBTWorkingData? who = null)
    {
        seen.Clear();
        who ??= somebody;
        var status = "x";
        if (root.Evaluate(who)) status = $"{root.Update(who)}";
        else root.Transition(who);
        return $"{string.Join(' ', seen)} ={status}";
    }

    [Fact]
    public void A_step_is_entered_once_and_left_when_it_ends()
    {
        var act = new Act(this, "a", 0, 2, 100, 1, -1, 1000);
        Assert.Equal(["a+ a =0", "a =2", "a =100", "a a-1 =1", "a+ a a--1 =-1", "a+ a a-1000 =1000"], Enumerable.Range(0, 6).Select(_ => Turn(act)));
        Turn(act);
        act.Applies = false;
        Assert.Equal("a-2 =x", Turn(act));
        Assert.Equal(" =x", Turn(act));
    }

    [Fact]
    public void What_stands_first_takes_over_unless_the_selector_is_loyal()
    {
        foreach (var isLoyal in (bool[])[false, true])
        {
            var first = new Act(this, "a", 0) { Applies = false };
            var selector = With(isLoyal ? new TBTActionNonPrioritizedSelector() : new TBTActionPrioritizedSelector(), first, new Act(this, "b", 0));
            Assert.Equal("b+ b =0", Turn(selector));
            first.Applies = true;
            Assert.Equal(isLoyal ? "b =0" : "b-2 a+ a =0", Turn(selector));
        }
    }

    [Theory]
    [InlineData(false, "a+ a a-1 =0, b+ b b--1 =-1, a+ a a-1 =0")]
    [InlineData(true, "a+ a a-1 =0, b+ b b--1 =0, c+ c c-1 =1")]
    public void A_sequence_takes_a_step_each_turn(bool continues, string turns)
    {
        var sequence = With(new TBTActionSequence().SetContinueIfErrorOccors(continues), new Act(this, "a", 1), new Act(this, "b", -1), new Act(this, "c", 1));
        Assert.Equal(turns, string.Join(", ", Enumerable.Range(0, 3).Select(_ => Turn(sequence))));
    }

    [Theory]
    [InlineData(OR, "a+ a a-1 b+ b =1", "a+ a a-1 b b-1 =1")]
    [InlineData(AND, "a+ a a-1 b+ b =0", "b b-1 =1")]
    public void Side_by_side_one_or_all_must_end(TBTActionParallel.ECHILDREN_RELATIONSHIP ends, string first, string second)
    {
        var parallel = With(new TBTActionParallel().SetRunningStatusRelationship(ends), new Act(this, "a", 1), new Act(this, "b", 0, 1));
        Assert.Equal((first, second), (Turn(parallel), Turn(parallel)));
    }

    [Fact]
    public void Side_by_side_all_must_apply_unless_one_is_enough()
    {
        var asked = 0;
        var unwilling = new Act(this, "a", 1) { Applies = false };
        var other = new Act(this, "b", 1);
        other.SetPrecondition(new When(() => ++asked > 0));
        Assert.Equal((" =x", 0), (Turn(With(new TBTActionParallel(), unwilling, other)), asked));
        Assert.Equal("b+ b b-1 =1", Turn(With(new TBTActionParallel().SetEvaluationRelationship(OR), unwilling, other)));
    }

    [Fact]
    public void Loops_count_and_have_one_child()
    {
        var loop = With(new TBTActionLoop().SetLoopCount(2), new Act(this, "a", 1), new Act(this, "b", 1));
        Assert.Equal(["a+ a a-1 =0", "a+ a a-1 =1", " =x", "a+ a a-1 =0"], Enumerable.Range(0, 4).Select(_ => Turn(loop)));
        Assert.Equal((1, " =x", " =x", " =x"), (loop.GetChildCount(), Turn(new TBTActionLoop()), Turn(new TBTActionSequence()), Turn(new TBTActionParallel())));
    }

    [Fact]
    public void One_tree_serves_many()
    {
        var sequence = With(new TBTActionSequence(), new Act(this, "a", 1), new Act(this, "b", 1));
        var other = new TBTWorkingData();
        Assert.Equal(["a+ a a-1 =0", "a+ a a-1 =0", "b+ b b-1 =1", "b+ b b-1 =1"], [Turn(sequence), Turn(sequence, other), Turn(sequence, other), Turn(sequence)]);
    }

    [Fact]
    public void Conditions_ask_no_more_than_needed()
    {
        var asked = 0;
        TBTPrecondition yes = new TBTPreconditionTRUE(), no = new TBTPreconditionFALSE(), counted = new When(() => ++asked > 0);
        Assert.False(new TBTPreconditionAND(no, counted).IsTrue(somebody) || new TBTPreconditionNOT(yes).IsTrue(somebody));
        Assert.True(new TBTPreconditionOR(yes, counted).IsTrue(somebody));
        Assert.Equal((0, false, true), (asked, new TBTPreconditionXOR(yes, counted).IsTrue(somebody), new TBTPreconditionXOR(no, counted).IsTrue(somebody)));
    }

    [Fact]
    public void What_is_kept_in_mind_makes_no_litter()
    {
        var mind = new TBlackBoard();
        mind.SetValue("time", 1f);
        mind.SetValue("name", "ada");
        mind.SetValue<string?>("name", null);
        Assert.Equal((1f, null, 7), (mind.GetValue("time", 0f), mind.GetValue("name", "none"), mind.GetValue("other", 7)));
        Assert.Equal(0, Litter.Of(() =>
        {
            for (var i = 0; i < 100; i++) mind.SetValue("time", mind.GetValue("time", 0f) + 1f);
        }));
        Assert.True(mind.Remove("time"));
        Assert.Equal(5f, mind.GetValue("time", 5f));
    }
}

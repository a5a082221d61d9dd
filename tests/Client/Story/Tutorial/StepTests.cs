/*
 * Checks the order in which a LogicGroup starts, informs and ends its steps, how NewbieLogic
 * switches its second group, and what the tutorial's step lists contain. The recording Step writes
 * its calls into the test's list. Reading Notes returns that list and empties it, so an assertion
 * sees only the calls since the previous reading.
 */
using Engine;
using NewbieLogicScripts;
using static NewbieLogicScripts.Environment_Sensor;

/// <summary>Tests for the sequence of tutorial steps.</summary>
public sealed class StepTests
{
    /// <summary>
    /// With isShort, the step ends itself from within Excute, so its end is noted before
    /// StartExcute or Update returns.
    /// </summary>
    sealed class Step(List<string> notes, string name, bool isShort = false) : ILogicImpl
    {
        public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
        {
            notes.Add(name);
            if (isShort) logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
            return true;
        }

        public override void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type) => notes.Add($"{name} receives {(int)sensor_type}");
        public override void Release(ILogicOwner logicOwner) => notes.Add(name + " ends");
    }

    readonly List<string> notes = [];

    string Notes
    {
        get
        {
            var taken = string.Join(", ", notes);
            notes.Clear();
            return taken;
        }
    }

    [Fact]
    public void Each_step_starts_in_its_own_frame()
    {
        var group = new LogicGroup();
        group.Init("", [new Step(notes, "a", true), new Step(notes, "b", true), new Step(notes, "c")]);
        group.Update();
        Assert.Equal("", Notes);
        group.StartExcute();
        // The second call must not start b: once a has ended, b waits for the next Update.
        group.StartExcute();
        Assert.Equal("a, a ends", Notes);
        // The ended step still receives events until Update moves on to the next one.
        group.OnEvent(Environment_Sensor_Type.Sensor_StoryDialogEnded);
        Assert.Equal("a receives 5", Notes);
        group.Update();
        Assert.Equal("b, b ends", Notes);
        group.Update();
        group.Update();
        Assert.Equal("c", Notes);
        // c is the last step, so the index stays at 2 and neither of the following calls runs
        // anything again.
        group.PopCurrentLogicImplAndExcuteNextImpl();
        group.Update();
        group.StartExcute();
        Assert.Equal(("c ends", 2, false), (Notes, group.currentLogicIndex, group.bCurrentLogicImplRunComplete));
        Assert.All(group.preDefinedataContext, Assert.Null);
    }

    /// <summary>When a group is switched on again, it continues after the interrupted step.</summary>
    [Theory]
    [InlineData("a", "a, a ends, a ends")]
    [InlineData("ab", "a, a ends, b")]
    public void The_second_group_can_be_switched_off_and_on(string steps, string expected)
    {
        using var game = new GameFixture();
        var night = new SceneObject("night").Add<NewbieLogic>();
        night.secondGroup = new LogicGroup();
        night.secondGroup.Init("", [.. steps.Select(s => new Step(notes, s.ToString()))]);
        night.secondGroupStart = true;
        night.secondGroupStart = false;
        night.secondGroupStart = true;
        night.secondGroup.Update();
        // With one step, nothing is left to run after the interruption, yet switching off again
        // releases a once more, hence the second "a ends".
        if (steps.Length == 1) night.secondGroupStart = false;
        Assert.Equal(expected, Notes);
        game.TakeErrors();
    }

    [Fact]
    public void The_tutorial_has_47_steps_and_a_parallel_one()
    {
        using var game = new GameFixture();
        var steps = NewbieLogic.MainSteps();
        Assert.Equal((47, 1), (steps.Count, NewbieLogic.SecondSteps().Count));
        Assert.Equal([0, 1, 2, 3, 4], steps.OfType<Guide_GenMonster>().Select(static s => (int)s.genMonsterType));
        // Indices start at 0, so 35 is the 36th step and 46 the last of the 47.
        Assert.IsType<Guide_SkillOpen>(steps[35]);
        Assert.IsType<Guide_ExitNewbieCopyScene>(steps[46]);
    }
}

/*
 * Exercises the state manager of a single character and the counters behind its action flags,
 * without a fight or a model. Tests put the character into a state by force, then ask for a normal
 * change or pass time with OnUpdate, and read the resulting state, flags or height. The flag tests
 * use their own ChaStateFlagManager, which is pooled, so disposed managers come back to later
 * callers.
 */
using Engine;
using static GlobalDefine;

/// <summary>Tests for changes between character states, and for the actions that each state allows.</summary>
public sealed class StateTests : IDisposable
{
    /// <summary>
    /// The error is expected because one case below asks for flag 4000. The fixture is also created
    /// before the character, as fields are initialised in this order.
    /// </summary>
    readonly GameFixture game = new() { ExpectedErrors = ["Unknown role flag"] };
    readonly ClientCha cha = new SceneObject("somebody").Add<ClientCha>();

    StateManager States => cha.stateManager!;
    RoleState Now => States.GetCurrStateType();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(RoleState.STATE_IDLE, RoleState.STATE_IDLE, false)]
    [InlineData(RoleState.STATE_SKILL, RoleState.STATE_SKILL, true)]
    [InlineData(RoleState.STATE_SKILL, RoleState.STATE_RUN, false)]
    [InlineData(RoleState.STATE_DIE, RoleState.STATE_FLOAT, false)]
    [InlineData(RoleState.STATE_END_SKILL, RoleState.STATE_IDLE, false)]
    [InlineData(RoleState.STATE_END_SKILL, RoleState.STATE_RUN, true)]
    [InlineData(RoleState.STATE_RUN, RoleState.STATE_DEF_BEHIT, false)]
    [InlineData(RoleState.STATE_IDLE, RoleState.STATE_HITBACK, false)]
    public void Only_some_states_can_be_interrupted(RoleState from, RoleState to, bool allowed)
    {
        // The last argument forces the change, so any starting state can be reached whatever the
        // rules say.
        Assert.True(States.ChangeState(from, 5f, true));
        Assert.Equal(allowed, States.ChangeState(to, 1f, false));
        // A refused change must also leave the old state untouched.
        Assert.Equal(allowed ? to : from, Now);
    }

    /// <summary>
    /// If the previous state had a time limit, its timer keeps running during a cast. It interrupts the cast state once, and the next update of the
    /// cast enters that state again.
    /// </summary>
    [Theory]
    [InlineData(RoleState.STATE_IDLE, RoleState.STATE_CAST)]
    [InlineData(RoleState.STATE_BEHIT, RoleState.STATE_IDLE)]
    public void A_cast_that_starts_during_a_hit_is_interrupted_once(RoleState before, RoleState after)
    {
        States.ChangeState(before, 5f, true);
        States.ChangeState(RoleState.STATE_CAST, 0f, false);
        // A tenth of a second is far less than the 5 seconds of the earlier state, so the
        // interruption does not wait for that time to run out.
        States.OnUpdate(0.1f);
        Assert.Equal(after, Now);
    }

    [Fact]
    public void Helpless_characters_cannot_act_until_they_stand_up()
    {
        States.ChangeState(RoleState.STATE_HITDOWN, 1f, true);
        // Both flags must be off: the assertion fails if either action is allowed.
        Assert.False(cha.IsEnbleFlag(RoleFlagType.MOVE) || cha.IsEnbleFlag(RoleFlagType.USESKILL));
        // Slightly more than the one second given above, so the state ends by itself and standing
        // up follows.
        States.OnUpdate(1.1f);
        Assert.Equal(RoleState.STATE_GROUND_STANDUP, Now);
        States.OnUpdate(2.1f);
        Assert.Equal(RoleState.STATE_IDLE, Now);
        Assert.True(cha.IsEnbleFlag(RoleFlagType.MOVE) && cha.IsEnbleFlag(RoleFlagType.USESKILL));
    }

    [Theory]
    [InlineData(1.6f, 0.02f)]
    [InlineData(1.6f, 0.3f)]
    [InlineData(0.6f, 0.02f)]
    [InlineData(0.2f, 0.02f)]
    public void A_thrown_character_lands(float seconds, float frame)
    {
        States.ChangeState(RoleState.STATE_FLOAT, seconds, true);
        var highest = 0f;
        // Stops at least 0.05 seconds before the end, when the character must already be on the
        // ground. With 1.6 seconds and frames of 0.3 there are five updates, 1.5 seconds in all.
        for (var t = frame; t < seconds - 0.05f; t += frame)
        {
            States.OnUpdate(frame);
            Assert.InRange(cha.chaFloatHeight, 0f, 4.5f);
            highest = MathF.Max(highest, cha.chaFloatHeight);
        }
        // Throws of 0.6 seconds or less must stay at or below a height of 1.
        Assert.Equal(seconds > 0.6f, highest > 1f);
        Assert.Equal(0f, cha.chaFloatHeight);
    }

    [Theory]
    [InlineData(RoleFlagType.MOVE, "--+", 0)]
    [InlineData(RoleFlagType.MOVE, "--+++", 1)]
    [InlineData(RoleFlagType.ESCORT, "++-", 1)]
    [InlineData(RoleFlagType.ESCORT, "-+-", 0)]
    [InlineData(RoleFlagType.SCALE, "++", 1)]
    [InlineData(RoleFlagType.SCALE, "++---", -1)]
    [InlineData(RoleFlagType.DEFEND, "--+", 1)]
    [InlineData((RoleFlagType)4000, "+", 0)]
    public void Flags_count_how_often_they_are_set(RoleFlagType flag, string switches, int state)
    {
        var manager = new ChaStateFlagManager();
        foreach (var c in switches)
        {
            if (c == '+') manager.GetFlagOperationByType(flag).EnbleFlag();
            else manager.GetFlagOperationByType(flag).DisEnbleFlag();
        }
        // MOVE starts at 1, may fall below 0 but stops at 1: "--+" gives 0, -1, 0, and two more
        // switches end at 1, not 2. ESCORT starts at 0 and does not fall below it: "-+-" gives 0,
        // 1, 0.
        Assert.Equal(state, manager.GetFlagOperationByType(flag).GetFlagState());
    }

    [Fact]
    public void Reused_flags_have_their_default_values()
    {
        var used = new ChaStateFlagManager();
        used.GetFlagOperationByType(RoleFlagType.DEFEND).DisEnbleFlag();
        used.GetFlagOperationByType(RoleFlagType.MOVE).DisEnbleFlag();
        used.GetFlagOperationByType(RoleFlagType.ESCORT).EnbleFlag();
        // The second call must not put the manager into the pool again, or two later callers would
        // share one object.
        for (var i = 0; i < 2; i++) used.Dispose();
        var next = ChaStateFlagManager.CreateChaStateFlagManager();
        Assert.Same(used, next);
        Assert.NotSame(next, ChaStateFlagManager.CreateChaStateFlagManager());
        RoleFlagType[] flags = [RoleFlagType.DEFEND, RoleFlagType.MOVE, RoleFlagType.ESCORT];
        // The three flags were moved away from these values above, so a manager that is reused
        // without a reset fails here.
        Assert.Equal([1, 1, 0], flags.Select(flag => next.GetFlagOperationByType(flag).GetFlagState()));
    }
}

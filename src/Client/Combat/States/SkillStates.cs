/*
 * Defines the states for running, awaiting and ending a skill, and for the start and end of a
 * flight. StateManager.ChangeState compares levels, asks OnCanChangeState unless the change is
 * forced, and then enters the shared state object. The base enter method switches the Held flags
 * off and the base exit method switches them on again. States that set enableTimeUpdate fall back
 * to idle when their time is up; the others last until another state replaces them.
 */
using Engine;
using static GlobalDefine;

/// <summary>The state while a skill is running. The skill itself plays the animations.</summary>
public class Skill_State() : State(RoleState.STATE_SKILL, 3, true)
{
    static readonly RoleFlagType[] held = [RoleFlagType.ROTATION, RoleFlagType.MOUNT];
    protected override RoleFlagType[] Held => held;

    /// <summary>
    /// Does not compare state types, so one skill can directly follow another. A character without
    /// a current state passes even during an escort.
    /// </summary>
    public override bool OnCanChangeState(StateManager manager, float stateTime) => manager.currState is null || !IsExcludedFromCombat(manager.ownerCha);
}

/// <summary>The state while waiting for the server to confirm a skill.</summary>
public class Prepare_Skill_State() : State(RoleState.STATE_PREPARE_SKILL, 2)
{
    static readonly RoleFlagType[] held = [RoleFlagType.MOVE, RoleFlagType.ROTATION];
    protected override RoleFlagType[] Held => held;

    public override bool OnCanChangeState(StateManager manager, float stateTime) => !IsExcludedFromCombat(manager.ownerCha);

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        // Must follow the base call, which turns the timer off. Without it, the wait would have no
        // time limit of its own.
        manager.enableTimeUpdate = true;
    }
}

public class End_Skill_State() : State(RoleState.STATE_END_SKILL, 0)
{
    /// <summary>
    /// At level 0, an unforced change already fails against any current state of a higher level;
    /// this list also refuses states that the level check lets through.
    /// </summary>
    public override bool OnCanChangeState(StateManager manager, float stateTime) => base.OnCanChangeState(manager, stateTime)
        && !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_RUN);

    /// <summary>
    /// The base method is not needed, because Held is empty here and the timer has to run.
    /// </summary>
    public override void OnEnterState(StateManager manager) => manager.enableTimeUpdate = true;
}

public abstract class FlightState(RoleState type) : State(type, 3)
{
    static readonly RoleFlagType[] held = [RoleFlagType.MOVE, RoleFlagType.MOUNT, RoleFlagType.USESKILL, RoleFlagType.FORCE_MOVE, RoleFlagType.CANCAST];
    protected override RoleFlagType[] Held => held;

    /// <summary>
    /// An empty name counts as missing, just like null.
    /// </summary>
    protected static string? Chosen(string? own, string? usual) => string.IsNullOrEmpty(own) ? usual : own;
}

public class QingGongBegin_State() : FlightState(RoleState.STATE_QINGGONG_BEGIN)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) => manager.currState is null || !IsExcludedFromCombat(manager.ownerCha);

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        var cha = manager.ownerCha;
        if (cha.animationController == null || ModelOf(cha) is not { } model) return;
        var flight = cha.Get<QingGongControl>();
        // The opening clip plays once and the flying clip then loops, since this state has no
        // timer to end it.
        cha.animationController.PlayAnimationGroup(
        [
            Clip(Chosen(flight != null ? flight.animationBegin : null, model.RunAnim), WrapMode.Once),
            Clip(Chosen(flight != null ? flight.animationFly : null, model.IdleAnim), WrapMode.Loop),
        ]);
    }

    static AnimationParameter Clip(string? name, WrapMode wrap) => new() { animationName = name ?? "", wrapMode = wrap, crossFadeTime = 0.1f, replayAniamtion = true };
}

public class QingGongEnd_State() : FlightState(RoleState.STATE_QINGGONG_END)
{
    /// <summary>
    /// Accepts even a repeat of itself, but an unforced change must still pass the level
    /// comparison.
    /// </summary>
    public override bool OnCanChangeState(StateManager manager, float stateTime) => true;

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        manager.enableTimeUpdate = true;
        var cha = manager.ownerCha;
        var flight = cha.Get<QingGongControl>();
        var clip = Chosen(flight != null ? flight.animationEnd : null, ModelOf(cha)?.IdleAnim);
        // The speed is twice the clip's length, so a clip of length 1.5 plays at speed 3 and clips
        // of different lengths finish in about the same time. ClampForever then holds the last
        // pose until the timer ends the state.
        Play(cha, clip, WrapMode.ClampForever, 0.05f, 2f * LengthOf(cha, clip));
    }
}

/*
 * Controls how a character flinches, guards, flies, lies, stands up and dies after hits. On entry,
 * the states derive their timings from manager.stateTime or from clip lengths and store them on
 * the character; OnUpdate then compares manager.currTime with them to start the next clip. States
 * that divide up stateTime need it to be set before they are entered. When Float_State or
 * HitDown_State runs out of time, Helpless.StandUpOrDie leads on to Ground_StandUp_State or
 * Die_State, and Die_State checks where the character came from to avoid a second fall.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>The common base of states in which a character reacts to a hit. Plays a hit animation, then a loop until the time is up.</summary>
public abstract class ReelingState(RoleState type, int level, bool synchronised) : State(type, level, synchronised)
{
    protected static void Reel(StateManager manager)
    {
        var cha = manager.ownerCha;
        // The clip is picked once and used for both the length and the playback, so that the loop
        // in OnUpdate starts when this very clip is over. Without a clip the time is 0, which
        // turns the loop off.
        var clip = AnyOf(ModelOf(cha)?.HitAnim);
        cha.beHitFrontTime = clip is null ? 0f : LengthOf(cha, clip);
        // Replay restarts the clip when another hit lands while it is still playing.
        if (clip is not null) Play(cha, clip, WrapMode.Once, 0.07f, replay: true);
    }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        if (cha.beHitFrontTime > 0f && manager.currTime > cha.beHitFrontTime) Play(cha, ModelOf(cha)?.HitHurtAnim, WrapMode.Loop, 0.05f);
    }
}

public class BeHit_State() : ReelingState(RoleState.STATE_BEHIT, 0, false)
{
    /// <summary>
    /// A character without a current state may always enter. Otherwise it must be open to combat
    /// and not mounted, as the &amp;&amp; binds before the ||.
    /// </summary>
    public override bool OnCanChangeState(StateManager manager, float stateTime) =>
        manager.currState is null || !IsExcludedFromCombat(manager.ownerCha) && !manager.ownerCha.IsOnMount();

    public override void OnEnterState(StateManager manager)
    {
        manager.enableTimeUpdate = true;
        Reel(manager);
    }
}

public class Def_BeHit_State() : State(RoleState.STATE_DEF_BEHIT, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) => !IsExcludedFromCombat(manager.ownerCha) && !IsAny(manager, RoleState.STATE_RUN);

    public override void OnEnterState(StateManager manager)
    {
        manager.enableTimeUpdate = true;
        var clip = ModelOf(manager.ownerCha)?.DefHitAnim;
        Play(manager.ownerCha, clip, WrapMode.ClampForever, 0.05f, replay: true);
        // The guard lasts exactly as long as its clip, whatever duration was requested.
        manager.stateTime = LengthOf(manager.ownerCha, clip);
    }
}

public class True_BeHit_State() : ReelingState(RoleState.STATE_TRUE_BEHIT, 6, true)
{
    protected override RoleFlagType[] Held => Helpless.Held;
    public override bool OnCanChangeState(StateManager manager, float stateTime) => !IsExcludedFromCombat(manager.ownerCha);

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        manager.enableTimeUpdate = true;
        BreakSkill(manager.ownerCha);
        Reel(manager);
        Helpless.OfferBurst(manager.ownerCha, true);
    }

    public override void OnExitState(StateManager manager, State nextState)
    {
        base.OnExitState(manager, nextState);
        Helpless.OfferBurst(manager.ownerCha, false);
    }
}

/// <summary>Code shared by the states in which a character cannot act.</summary>
static class Helpless
{
    const float FullRage = 1000f;

    public static readonly RoleFlagType[] Held = [RoleFlagType.MOVE, RoleFlagType.ROTATION, RoleFlagType.MOUNT, RoleFlagType.USESKILL, RoleFlagType.CANCAST];

    /// <summary>Shows or hides the button that lets players with full rage break free.</summary>
    public static void OfferBurst(ClientCha cha, bool show)
    {
        if (cha == ObjManager.Instance.PlayerCha && cha.ragePoint >= FullRage && SkillBarLogic.Instance().Lives(out var bar)) bar.ShowQiBaoButton(show);
    }

    /// <summary>Removes the buffs that mark the character as off balance. Online, the server does this.</summary>
    public static void LoseBalance(ClientCha cha)
    {
        if (GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine) return;
        cha.buffManager?.RemoveBuff(BuffType.BUFFTYPE_PZ, false);
        cha.buffManager?.RemoveBuff(BuffType.BUFFTYPE_FORCEFLOAT_PZ, false);
    }

    /// <summary>
    /// Ends a fall. The living get HITDOWN_STAND_TIME, which Ground_StandUp_State splits into lying
    /// and rising; the dead go to Die_State, which leaves them lying as they are.
    /// </summary>
    public static bool StandUpOrDie(StateManager manager) => manager.ownerCha.IsDie()
        ? manager.ChangeState(RoleState.STATE_DIE, 0f, false)
        : manager.ChangeState(RoleState.STATE_GROUND_STANDUP, HITDOWN_STAND_TIME, false);
}

/// <summary>The state of a character that was launched into the air. It rises, hovers, falls and lands.</summary>
public class Float_State() : State(RoleState.STATE_FLOAT, 6, true)
{
    const float Touchdown = 0.04f;

    /// <summary>
    /// Built once and shared, because an array expression in the Held property would create a new
    /// array on each read.
    /// </summary>
    static readonly RoleFlagType[] held = [.. Helpless.Held, RoleFlagType.CHANGE_PZ_POINT];
    protected override RoleFlagType[] Held => held;

    public override bool OnCanChangeState(StateManager manager, float stateTime) => !IsExcludedFromCombat(manager.ownerCha);

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        manager.enableTimeUpdate = true;
        var cha = manager.ownerCha;
        BreakSkill(cha);
        // The last part of the state is reserved for the landing clip, so only the rest is flight
        // time. If the state is shorter than the landing, the flight time is 0.
        var flight = MathF.Max(manager.stateTime - FLOAT_LAYDOWN_TIME, 0f);
        // If there is no time to rise, the character starts with the landing.
        cha.floatVelocity = flight > 0f ? FLOAT_GRAVITY_ACCEL / 2f * flight - cha.chaFloatTrueHeight / flight : 0f;
        // The fall runs slightly past the calculated landing, so that rounding does not leave the
        // character just above the ground.
        cha.floatDownTime = flight > 0f ? flight + Touchdown : 0f;
        cha.floatUpTime = MathF.Max(cha.floatVelocity / FLOAT_GRAVITY_ACCEL, 0f);
        cha.playedFloatStayAnim = cha.playedFloatDownAnim = false;
        // The clip is stretched or squeezed to fill the rise: a clip of 0.5 seconds over a rise of
        // 1 second plays at half speed. The check for a positive rise time also prevents a
        // division by zero.
        if (cha.floatUpTime > 0f && AnyOf(ModelOf(cha)?.FloatUpAnim) is { } up)
            Play(cha, up, WrapMode.ClampForever, 0.12f, LengthOf(cha, up) / cha.floatUpTime, true);
        Helpless.OfferBurst(cha, true);
    }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        // After long frames or very short launches, the character may still be in the air when the landing starts, so let it fall further.
        if (manager.currTime <= cha.floatDownTime || cha.chaFloatTrueHeight > 0f)
        {
            // The height must be updated before the velocity. In this order the step is exact for
            // constant gravity, so one long frame and several short ones lead to the same height.
            cha.chaFloatTrueHeight += cha.floatVelocity * delta - FLOAT_GRAVITY_ACCEL / 2f * delta * delta;
            cha.floatVelocity -= FLOAT_GRAVITY_ACCEL * delta;
        }
        if (ModelOf(cha) is { } model)
        {
            // The landing is tested first. The second branch is therefore reached only between
            // floatUpTime and floatDownTime, which keeps the duration it passes above zero. A long
            // frame may skip the hover clip altogether.
            if (manager.currTime >= cha.floatDownTime) Once(cha, ref cha.playedFloatDownAnim, model.FloatDownAnim, FLOAT_LAYDOWN_TIME);
            else if (manager.currTime >= cha.floatUpTime) Once(cha, ref cha.playedFloatStayAnim, model.FloatStayAnim, cha.floatDownTime - cha.floatUpTime);
        }
        cha.chaFloatHeight = Maths.Clamp(cha.chaFloatTrueHeight, 0f, FLOAT_MAX_HEIGHT);
    }

    static void Once(ClientCha cha, ref bool played, string? clip, float seconds)
    {
        if (played) return;
        // Without the flag, the replay below would restart the clip on each update.
        played = true;
        Play(cha, clip, WrapMode.ClampForever, 0.12f, LengthOf(cha, clip) / seconds, true);
    }

    public override bool OnTimeUp(StateManager manager) => Helpless.StandUpOrDie(manager);

    public override void OnExitState(StateManager manager, State nextState)
    {
        base.OnExitState(manager, nextState);
        var cha = manager.ownerCha;
        // A character that is launched again in mid-air keeps its height, and OnEnterState
        // calculates the new flight from there. Any other state starts on the ground.
        if (nextState != this) cha.chaFloatTrueHeight = cha.chaFloatHeight = 0f;
        // Rage is not checked here, so the button also disappears if rage fell below the limit
        // during the flight.
        if (cha == ObjManager.Instance.PlayerCha && SkillBarLogic.Instance().Lives(out var bar)) bar.ShowQiBaoButton(false);
    }
}

/// <summary>A state for knocked-down characters. The animation speeds depend on the duration of the state.</summary>
public abstract class LyingState(RoleState type) : State(type, 9, true)
{
    protected override RoleFlagType[] Held => Helpless.Held;

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        manager.enableTimeUpdate = true;
        Helpless.LoseBalance(manager.ownerCha);
        BreakSkill(manager.ownerCha);
        // The subclasses divide by stateTime, so LieDown is not called when it is 0.
        if (manager.stateTime > 0f && ModelOf(manager.ownerCha) is { } model) LieDown(manager, manager.ownerCha, model);
    }

    protected abstract void LieDown(StateManager manager, ClientCha cha, Tab_RoleModel model);
}

public class HitDown_State() : LyingState(RoleState.STATE_HITDOWN)
{
    /// <summary>
    /// Short states speed the clip up, but long ones do not slow it down. A clip of 1.5 seconds
    /// plays at 1.5 times its speed in a state of 1 second, and at normal speed in one of 3
    /// seconds, where it then holds its last frame.
    /// </summary>
    protected override void LieDown(StateManager manager, ClientCha cha, Tab_RoleModel model) =>
        Play(cha, model.HitDownAnim, WrapMode.ClampForever, 0.1f, MathF.Max(LengthOf(cha, model.HitDownAnim) / manager.stateTime, 1f), true);

    public override bool OnTimeUp(StateManager manager) => Helpless.StandUpOrDie(manager);
}

/// <summary>A state in which the character lies on the ground for a while, and then stands up before the state ends.</summary>
public class Ground_StandUp_State() : LyingState(RoleState.STATE_GROUND_STANDUP)
{
    public override void OnEnterState(StateManager manager)
    {
        // Must come before the base call, which runs LieDown and may set a new time. It also
        // clears a value left by an earlier fall.
        manager.ownerCha.groundTime = 0f;
        base.OnEnterState(manager);
    }

    protected override void LieDown(StateManager manager, ClientCha cha, Tab_RoleModel model)
    {
        var rising = LengthOf(cha, model.StandUpAnim);
        // If there is too little time to stand up at normal speed, the character skips lying and
        // rises faster. groundTime stays 0, so OnUpdate does not start the clip again.
        if (rising > manager.stateTime)
        {
            Play(cha, model.StandUpAnim, WrapMode.ClampForever, 0.1f, rising / manager.stateTime, true);
            return;
        }
        // With a state of 3 seconds and a clip of 1 second, the character lies for 2 seconds, and
        // OnUpdate then starts the rise so that it ends with the state.
        cha.groundTime = manager.stateTime - rising;
        Play(cha, model.GroundAnim, WrapMode.Loop, 0.05f, replay: true);
    }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        if (cha.groundTime > 0f && manager.currTime >= cha.groundTime) Play(cha, ModelOf(cha)?.StandUpAnim, WrapMode.ClampForever, 0.1f);
    }
}

public class Die_State() : State(RoleState.STATE_DIE, 15, true)
{
    protected override RoleFlagType[] Held => Helpless.Held;

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        var cha = manager.ownerCha;
        BreakSkill(cha);
        if (cha.animationController == null || ModelOf(cha) is not { } model) return;
        // Relies on prevState already being the state that the character has just left.
        var before = manager.prevState?.stateType;
        if (cha.IsCreateDead() || before is null or RoleState.STATE_DIE)
        {
            Play(cha, model.DeadAnim, WrapMode.ClampForever, 0f);
            // Characters that were already dead appear in the final pose instead of falling again.
            // The jump to the end applies to the current animation, so it has to follow Play.
            cha.animationController.SetCurrAnimationNormalizedTime(1f);
        }
        else if (before is not (RoleState.STATE_HITDOWN or RoleState.STATE_FLOAT))
        {
            Play(cha, model.DeadAnim, WrapMode.ClampForever, 0.3f);
        }
    }
}

/*
 * Picks the animations of characters that idle, talk, run, cast, act or pose. The states have no
 * instance fields; they work on values of manager.ownerCha, so timers and clip names survive a
 * change of state. OnCanChangeState decides whether a state may be entered, OnEnterState prepares
 * it, and OnUpdate requests the clip again and again while it lasts. PlayAct_State differs in that
 * it picks its clip once, on entry. When the character is mounted, the idle and run states drive
 * the clips of rider and mount together.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

public class Idle_State() : State(RoleState.STATE_IDLE, 0)
{
    const int Chance = 90;

    public override bool OnCanChangeState(StateManager manager, float stateTime) => base.OnCanChangeState(manager, stateTime)
        && !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT, RoleState.STATE_PLAY_POSE, RoleState.STATE_END_SKILL);

    /// <summary>Plays the idle animation, and occasionally a different one for variety.</summary>
    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        cha.RadomActionTime += delta;
        cha.RadomCoolDown += delta;
        if (MountOf(cha) is { } mount) RestMounted(cha, mount);
        else if (cha.animationController != null && ModelOf(cha) is { } model) Rest(cha, cha.animationController, model);
    }

    /// <summary>
    /// Works as a small state machine whose state is the name of the clip that is playing. The
    /// normal clip loops until a roll succeeds, the variation then plays once, and its end leads
    /// back to the normal clip. Any other clip, such as one left over from running, is replaced by
    /// the normal one.
    /// </summary>
    static void Rest(ClientCha cha, AnimationController player, Tab_RoleModel model)
    {
        // A standby animation replaces both clips. The comparisons below still use the names from
        // the model, so while a differently named standby clip plays, the last branch keeps
        // requesting it and no roll takes place.
        var stands = !string.IsNullOrEmpty(cha.standbyAnimation);
        string? rest = stands ? cha.standbyAnimation : model.IdleAnim, other = stands ? cha.standbyAnimation : model.Idle1Anim;
        // With two equal names the clip would count as normal and as variation at once, so the
        // variation is turned off.
        var varies = model.IdleAnim != model.Idle1Anim;
        if (varies && player.currAnimationName == model.IdleAnim && IsRollDue(cha))
        {
            // After a failed roll nothing is requested, and the current loop simply goes on.
            if (Roll(cha)) Play(player, other, WrapMode.ClampForever, 0.3f);
        }
        else if (varies && player.currAnimationName == model.Idle1Anim)
        {
            if (HasEnded(player)) Play(player, rest, WrapMode.Loop, 0.3f);
        }
        else
        {
            Play(player, rest, WrapMode.Loop, 0.2f);
        }
    }

    /// <summary>Plays the idle animations of the mount and its rider together.</summary>
    static void RestMounted(ClientCha cha, MountMng mount)
    {
        // The mount has rows in two tables: the role model holds the clips of the animal, and the
        // mount model those of its rider.
        if (TableManager.GetRoleModelByID(mount.mountModelID, 0) is not { } beast || TableManager.GetMountModelByID(mount.mountID, 0) is not { } rider) return;
        var player = mount.animationController!;
        var varies = beast.RideRest != beast.Ride01Rest;
        // The clip of the mount alone decides when to switch, and the rider follows in the same
        // step, so the two cannot drift into different phases.
        if (varies && player.currAnimationName == beast.RideRest && IsRollDue(cha))
        {
            if (!Roll(cha)) return;
            Play(cha, rider.RideAnimIdle02, WrapMode.ClampForever, 0.3f);
            Play(player, beast.Ride01Rest, WrapMode.ClampForever, 0.3f);
        }
        else if (!varies || player.currAnimationName != beast.Ride01Rest || HasEnded(player))
        {
            Play(cha, rider.RideAnimIdle, WrapMode.ClampForever, 0.3f);
            Play(player, beast.RideRest, WrapMode.Loop, 0.3f);
        }
    }

    /// <summary>
    /// Both timers must have run out: one spaces the rolls, the other keeps a minimum time between
    /// two variations.
    /// </summary>
    static bool IsRollDue(ClientCha cha) => cha.RadomActionTime > RANDOM_IDLE_INTERVAL && cha.RadomCoolDown > RANDOM_IDLE_COOLDOWN;

    static bool Roll(ClientCha cha)
    {
        // The roll timer restarts whatever the result, but the cooldown only restarts on success.
        // After a roll of 90 or less, the next try therefore comes after RANDOM_IDLE_INTERVAL,
        // without another full cooldown.
        cha.RadomActionTime = 0f;
        if (Dice.Range(0, 100) <= Chance) return false;
        cha.RadomCoolDown = 0f;
        return true;
    }

    /// <summary>
    /// A missing animation state also counts as ended, so the idle state cannot get stuck waiting
    /// for a clip that is gone.
    /// </summary>
    static bool HasEnded(AnimationController player) => player.currAnimationState is not { NormalTime: < 1f };
}

/// <summary>The idle state of an NPC that a player is talking to.</summary>
public class Idle02_State() : State(RoleState.STATE_IDLE02, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) => base.OnCanChangeState(manager, stateTime)
        && !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT);

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        manager.enableTimeUpdate = true;
        // The duration is the length of the clip that OnUpdate plays, so both places must use the
        // same clip.
        manager.stateTime = LengthOf(manager.ownerCha, ModelOf(manager.ownerCha)?.Idle2Anim);
    }

    public override void OnUpdate(StateManager manager, float delta) => Play(manager.ownerCha, ModelOf(manager.ownerCha)?.Idle2Anim, WrapMode.ClampForever, 0.3f);
}

public class Run_State() : State(RoleState.STATE_RUN, 0)
{
    const float DefaultReferenceSpeed = 3.5f;

    /// <summary>Matches the animation to the movement speed so that the feet do not slide.</summary>
    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        // Written on each update, so after the run it holds the time of the last running update.
        cha.LastStopRunTime = Clock.Now;
        if (MountOf(cha) is { } mount && TableManager.GetMountModelByID(mount.mountID, 0) is { } rider
            && TableManager.GetRoleModelByID(mount.mountModelID, 0) is { } beast)
        {
            // Rider and mount share one speed, which is based on the mount's model and scale, so
            // that their clips stay in step.
            var speed = ClipSpeed(cha, beast, mount.visualManager != null ? mount.visualManager.Object : null);
            Play(cha, rider.RideAnimRun, WrapMode.Loop, 0.3f, speed);
            Play(mount.animationController, beast.Ride, WrapMode.Loop, 0.3f, speed);
        }
        else if (ModelOf(cha) is { } model)
        {
            Play(cha, model.RunAnim, WrapMode.Loop, 0.3f, ClipSpeed(cha, model, cha.modelObj));
        }
    }

    /// <summary>
    /// Divides the movement speed by the speed the clip was made for and by the body scale, since a
    /// larger body covers more ground per step. With a speed of 7, a ReferenceSpeed of 350 and a
    /// scale of 2, the result is 7 / 3.5 / 2 = 1. The table stores hundredths, and 0 selects the
    /// default. A scale of zero or less counts as 1 to avoid dividing by zero or playing backwards.
    /// </summary>
    static float ClipSpeed(ClientCha cha, Tab_RoleModel model, SceneObject? body)
    {
        var reference = model.ReferenceSpeed == 0 ? DefaultReferenceSpeed : model.ReferenceSpeed / 100f;
        var scale = body != null ? body.Transform.LocalScale.x : 1f;
        return cha.GetSpeed() / reference / (scale > 0f ? scale : 1f);
    }
}

/// <summary>The state for casts such as gathering, mining and repairing. The type of the cast determines the animation.</summary>
public class Cast_State() : State(RoleState.STATE_CAST, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) => true;
    public override void OnEnterState(StateManager manager) { }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        if (cha.castManager is not { } cast || ModelOf(cha) is not { } model || TableManager.GetCastTypeByID(cast.typeID, 0) is not { } kind) return;
        var clip = kind.AnimationType switch
        {
            0 => model.MiningAnim,
            1 => model.RepairAnim,
            2 => model.CutWoodAnim,
            3 => model.CollectAnim,
            4 => model.Meditation,
            _ => null,
        };
        // An unknown animation type leaves the current animation alone.
        if (clip is not null) Play(cha, clip, WrapMode.Loop, 0.3f);
    }
}

public class PlayAct_State() : State(RoleState.STATE_PLAY_ACT, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) =>
        base.OnCanChangeState(manager, stateTime) && !IsAny(manager, RoleState.STATE_BEHIT);

    /// <summary>
    /// Reads actToPlay only here, so it must be set before the change to this state; a later change
    /// has no effect on the running act. Acts without a case of their own loop the idle clip.
    /// </summary>
    public override void OnEnterState(StateManager manager)
    {
        var cha = manager.ownerCha;
        if (ModelOf(cha) is not { } model) return;
        var (clip, wrap) = cha.actToPlay switch
        {
            PlayActType.PlayAct_Dizzy => (model.HitHurtAnim, WrapMode.Loop),
            PlayActType.PlayAct_DuelStart => (model.Salute, WrapMode.ClampForever),
            PlayActType.PlayAct_DuelWin => (model.Victory, WrapMode.ClampForever),
            PlayActType.PlayAct_DuelJieBai => (model.Sworn, WrapMode.ClampForever),
            PlayActType.PlayAct_JieHun1 => (model.GetJieHunbyIndex(0), WrapMode.ClampForever),
            PlayActType.PlayAct_JieHun2 => (model.GetJieHunbyIndex(1), WrapMode.ClampForever),
            _ => (model.IdleAnim, WrapMode.Loop),
        };
        Play(cha, clip, wrap, 0.3f);
    }

    public override void OnExitState(StateManager manager, State nextState) => Play(manager.ownerCha, ModelOf(manager.ownerCha)?.IdleAnim, WrapMode.Loop, 0.3f);
}

public class PlayPose_State() : State(RoleState.STATE_PLAY_POSE, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) =>
        !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_RUN);

    public override void OnEnterState(StateManager manager) { }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        // The name is read on each update, so a pose can be swapped without leaving the state.
        Play(cha, string.IsNullOrEmpty(cha.poseAnimName) ? ModelOf(cha)?.IdleAnim : cha.poseAnimName, WrapMode.Loop, 0.3f);
    }

    public override void OnExitState(StateManager manager, State nextState)
    {
        // Cleared so that the next pose does not start with the old clip if no new name is set.
        manager.ownerCha.poseAnimName = "";
        Play(manager.ownerCha, ModelOf(manager.ownerCha)?.IdleAnim, WrapMode.Loop, 0.3f);
    }
}

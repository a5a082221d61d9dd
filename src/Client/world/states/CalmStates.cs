/*
 * Chooses the clips of a character that stands, listens, runs, casts, acts or poses. Each class
 * decides in OnCanChangeState whether it may begin, then takes a clip name from the row that
 * ModelOf returns and hands it to Play. Most of the work is repeated in OnUpdate, whereas
 * PlayAct_State picks its clip once on entry, so actToPlay must be set before the change. The
 * states keep no data of their own: timers, pose names and mounts belong to the character.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

public class Idle_State() : State(RoleState.STATE_IDLE, 0)
{
    const float RANDOM_IDLE_INTERVAL = 0.5f, RANDOM_IDLE_COOLDOWN = 10f;
    const int Chance = 90;

    public override bool OnCanChangeState(StateManager manager, float stateTime) => base.OnCanChangeState(manager, stateTime)
        && !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT, RoleState.STATE_PLAY_POSE, RoleState.STATE_END_SKILL);

    /// <summary>Now and then the character does something else than stand.</summary>
    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        // Both timers run on before any return, so time spent resting on a mount counts as well.
        cha.RadomActionTime += delta;
        cha.RadomCoolDown += delta;
        if (cha.animationController == null || ModelOf(cha) is not { } model) return;
        if (cha.mountManager is { mountID: > 0 } mount && mount.UpdateRest(cha)) return;
        // A standby animation takes the place of both clips. Since it normally matches neither
        // model clip, the last branch below keeps it looping and no variation is drawn.
        var stands = !string.IsNullOrEmpty(cha.standbyAnimation);
        string? rest = stands ? cha.standbyAnimation : model.IdleAnim, other = stands ? cha.standbyAnimation : model.Idle1Anim;
        var playing = cha.animationController.currAnimationName;
        var varies = model.IdleAnim != model.Idle1Anim;
        if (varies && playing == model.IdleAnim && cha.RadomActionTime > RANDOM_IDLE_INTERVAL && cha.RadomCoolDown > RANDOM_IDLE_COOLDOWN)
        {
            // Reset before the draw, so a failed draw waits another half second. A draw of 90 or
            // less keeps the character standing; a higher one plays the other clip and starts the
            // ten-second cooldown.
            cha.RadomActionTime = 0f;
            if (Dice.Range(0, 100) <= Chance) return;
            Play(cha, other, WrapMode.ClampForever, 0.3f);
            cha.RadomCoolDown = 0f;
        }
        else if (varies && playing == model.Idle1Anim)
        {
            // ClampForever holds the last pose, so the way back has to be taken here. At a
            // NormalTime of 0.4 the clip goes on; at 1 or more, or without a state, the resting
            // clip returns.
            if (cha.animationController.currAnimationState is not { NormalTime: < 1f }) Play(cha, rest, WrapMode.Loop, 0.3f);
        }
        else
        {
            Play(cha, rest, WrapMode.Loop, 0.2f);
        }
    }
}

/// <summary>Someone who is talked to.</summary>
public class Idle02_State() : State(RoleState.STATE_IDLE02, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) => base.OnCanChangeState(manager, stateTime)
        && !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT);

    public override void OnEnterState(StateManager manager)
    {
        base.OnEnterState(manager);
        manager.enableTimeUpdate = true;
        // The time of the state is taken from the same clip that OnUpdate plays, so the two have
        // to be changed together.
        manager.stateTime = LengthOf(manager.ownerCha, ModelOf(manager.ownerCha)?.Idle2Anim);
    }

    public override void OnUpdate(StateManager manager, float delta) => Play(manager.ownerCha, ModelOf(manager.ownerCha)?.Idle2Anim, WrapMode.ClampForever, 0.3f);
}

public class Run_State() : State(RoleState.STATE_RUN, 0)
{
    const float DefaultReferenceSpeed = 3.5f;

    /// <summary>The clip keeps step with the ground.</summary>
    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        // Stamped on each update, mounted or not, so after the run it holds the moment of the last
        // running update.
        cha.LastStopRunTime = Clock.Now;
        if (ModelOf(cha) is not { } model) return;
        if (cha.mountManager is { mountID: > 0 } mount && mount.UpdateRide(cha)) return;
        Play(cha, model.RunAnim, WrapMode.Loop, 0.3f, ClipSpeed(cha.GetSpeed(), model, cha.modelObj != null ? cha.modelObj.Transform.LocalScale.x : 1f));
    }

    /// <summary>
    /// ReferenceSpeed is in hundredths, and 0 stands for the default of 3.5. A larger figure takes
    /// longer steps and needs a slower clip: speed 7 with reference 350 and scale 2 gives 7 / 3.5 /
    /// 2 = 1. A scale of 0 or less counts as 1.
    /// </summary>
    public static float ClipSpeed(float speed, Tab_RoleModel model, float scale) =>
        speed / (model.ReferenceSpeed == 0 ? DefaultReferenceSpeed : model.ReferenceSpeed / 100f) / (scale > 0f ? scale : 1f);
}

/// <summary>Gathering, mining, repairing: the cast's kind chooses the clip.</summary>
public class Cast_State() : State(RoleState.STATE_CAST, 0)
{
    /// <summary>
    /// Casting may begin from any state; the check of the base class is not asked.
    /// </summary>
    public override bool OnCanChangeState(StateManager manager, float stateTime) => true;
    public override void OnEnterState(StateManager manager) { }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        if (cha.castManager is not { } cast || ModelOf(cha) is not { } model || TableManager.GetCastTypeByID(cast.typeID, 0) is not { } kind) return;
        // A kind outside 0 to 4 gives null, which leaves the present clip running.
        var clip = kind.AnimationType switch
        {
            0 => model.MiningAnim, 1 => model.RepairAnim, 2 => model.CutWoodAnim, 3 => model.CollectAnim, 4 => model.Meditation, _ => null,
        };
        if (clip is not null) Play(cha, clip, WrapMode.Loop, 0.3f);
    }
}

public class PlayAct_State() : State(RoleState.STATE_PLAY_ACT, 0)
{
    public override bool OnCanChangeState(StateManager manager, float stateTime) =>
        base.OnCanChangeState(manager, stateTime) && !IsAny(manager, RoleState.STATE_BEHIT);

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

    /// <summary>
    /// Several acts end in ClampForever and would hold their last pose, so leaving the state puts
    /// the idle clip back.
    /// </summary>
    public override void OnExitState(StateManager manager, State nextState) => Play(manager.ownerCha, ModelOf(manager.ownerCha)?.IdleAnim, WrapMode.Loop, 0.3f);
}

public class PlayPose_State() : State(RoleState.STATE_PLAY_POSE, 0)
{
    /// <summary>
    /// The base check is left out here, so these five states are the sole obstacles.
    /// </summary>
    public override bool OnCanChangeState(StateManager manager, float stateTime) =>
        !IsAny(manager, RoleState.STATE_BEHIT, RoleState.STATE_CAST, RoleState.STATE_PLAY_ACT, RoleState.STATE_DEF_BEHIT, RoleState.STATE_RUN);

    public override void OnEnterState(StateManager manager) { }

    public override void OnUpdate(StateManager manager, float delta)
    {
        var cha = manager.ownerCha;
        // The name is read on each update, so a pose that is changed meanwhile takes effect
        // without entering the state again.
        Play(cha, string.IsNullOrEmpty(cha.poseAnimName) ? ModelOf(cha)?.IdleAnim : cha.poseAnimName, WrapMode.Loop, 0.3f);
    }

    public override void OnExitState(StateManager manager, State nextState)
    {
        // Cleared so that a later pose without a name falls back to the idle clip instead of
        // repeating this one.
        manager.ownerCha.poseAnimName = "";
        Play(manager.ownerCha, ModelOf(manager.ownerCha)?.IdleAnim, WrapMode.Loop, 0.3f);
    }
}

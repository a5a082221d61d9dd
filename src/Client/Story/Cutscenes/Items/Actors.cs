/*
 * Carries out what a cutscene's tracks order an actor to do: move, animate, use skills, change its
 * looks, ride or collapse. Trigger starts an action on the scene object it is given, and Stop,
 * Pause and Resume are overridden where the action must be undone or held. Some events also look
 * up their ActorTrackGroup, which holds state they share: currentAnim names the animation event
 * that may pause and resume, and initActor tells whether the actor is the player's and still
 * available.
 */
using Engine;
using static GlobalDefine;

// Actions of the actors in a cutscene. They have no effect on actors that are not characters.

public class CharacterMaterialEffectEvent : ActorEvent
{
    public enum EffectType { None = 0, Ice = 1, Rimlight = 2, Dissolve = 3 }

    const int Body = 0;

    public EffectType effectType;
    public bool isReverse;
    public float during = 1f;
    public Colour destColor = Colour.Clear;

    /// <summary>
    /// Gives null both for an actor without a character and for a character without a controller,
    /// so Trigger and Stop need a single check.
    /// </summary>
    static MaterialEffectController? Looks(SceneObject actor) => actor.Get<ClientCha>().Lives(out var cha) ? cha.materialeffectController : null;

    public override void Trigger(SceneObject actor)
    {
        if (Looks(actor) is not { } looks) return;
        // isReverse matters only for Ice and Rimlight; Dissolve runs the same way with or without
        // it, and None matches no case.
        switch (effectType)
        {
            case EffectType.Ice when isReverse: looks.IceFadingBack(Body, during); break;
            case EffectType.Ice: looks.FadeToIce(Body, during); break;
            // Reversing keeps the hue and sets the opacity to 0: (1, 0.5, 0, 1) becomes (1, 0.5,
            // 0, 0).
            case EffectType.Rimlight: looks.EnableRimLightEffect(isReverse ? new Colour(destColor.r, destColor.g, destColor.b, 0f) : destColor, Body, during); break;
            case EffectType.Dissolve: looks.EnableDissolveEffect(Body, during); break;
        }
    }

    public override void Stop(SceneObject actor)
    {
        if (Looks(actor) is not { } looks) return;
        if (effectType == EffectType.Ice) looks.IceFadingBackDone(Body);
        else if (effectType == EffectType.Rimlight) looks.DisableRimLightEffect(Body);
        else if (effectType == EffectType.Dissolve) looks.DisableDissovleEffect(Body);
    }
}

/// <summary>
/// Starts a run and keeps no record of it, so nothing in this class ends it.
/// InitActor.StopAllAction has the StopRun call that does.
/// </summary>
public class CharacterMoveEvent : ActorEvent
{
    public Vector3 targetPos;

    public override void Trigger(SceneObject actor)
    {
        if (actor.Get<ClientCha>().Lives(out var cha)) cha.RunTo(targetPos);
    }
}

public class CharacterPlayAnimEvent : ActorEvent
{
    public string clipName = "";
    public bool replayAnim;
    public WrapMode wrapMode;
    public float crossFadeTime = 0.3f, playSpeed = 1f;
    public RoleState animState;
    /// <summary>
    /// Both are real times. Resume moves triggerTime forward by the length of the pause, so that
    /// pausedTime - triggerTime is the time actually played.
    /// </summary>
    float triggerTime, pausedTime;

    /// <summary>
    /// A clip name is used only in the STATE_PLAY_ACT state. In other states the state change alone
    /// sets the animation.
    /// </summary>
    bool PlaysClip => animState == RoleState.STATE_PLAY_ACT && clipName.Length > 0;

    /// <summary>Whether this is the actor's current animation. Only that one is paused and resumed.</summary>
    bool IsCurrent => GetInParents<ActorTrackGroup>().Lives(out var group) && group.currentAnim == this;

    public override void Trigger(SceneObject actor)
    {
        if (!actor.Get<ClientCha>().Lives(out var cha) || cha.stateManager is not { } states) return;
        cha.BreakCurMethod();
        states.ChangeState(animState, 0f, true);
        PlayClip(cha);
        // The latest event takes over. If A is triggered and then B, a pause reaches B only, and A
        // ignores both Pause and Resume.
        if (GetInParents<ActorTrackGroup>().Lives(out var group)) group.currentAnim = this;
        triggerTime = Clock.RealNow;
    }

    void PlayClip(ClientCha cha)
    {
        if (PlaysClip && cha.animationController.Lives(out var animations)) animations.PlayAnimation(clipName, replayAnim, wrapMode, crossFadeTime, playSpeed, 0);
    }

    public override void Pause(SceneObject actor)
    {
        if (!IsCurrent || !actor.Get<ClientCha>().Lives(out var cha)) return;
        // The character goes into STATE_PLAY_ACT whatever animState is, which is why Resume has to
        // put animState back.
        cha.stateManager?.ChangeState(RoleState.STATE_PLAY_ACT, 0f, false);
        if (cha.animationController.Lives(out var animations)) animations.StopAniamtion();
        pausedTime = Clock.RealNow;
    }

    public override void Resume(SceneObject actor)
    {
        if (!IsCurrent || !actor.Get<ClientCha>().Lives(out var cha)) return;
        // Such a state is simply entered again from its beginning. No clip position is restored,
        // so the times are not adjusted.
        if (animState != RoleState.STATE_PLAY_ACT)
        {
            cha.stateManager?.ChangeState(animState, 0f, true);
            return;
        }
        PlayClip(cha);
        // Set after PlayClip, which has started the clip again. Triggered at 100, paused at 103
        // and resumed at 110, the clip continues at 3 and triggerTime becomes 107. A second pause
        // at 112 then gives 5.
        if (cha.animationController.Lives(out var animations) && animations.currAnimationState is { } playing) playing.Time = pausedTime - triggerTime;
        triggerTime += Clock.RealNow - pausedTime;
    }
}

public class CharacterPlaySkillEvent : ActorEvent
{
    public int skillID = -1;
    public bool useDirection;

    /// <summary>Skills for the player's own character. The one that belongs to the player's profession is used.</summary>
    public int[] skillArray = [];
    public Vector3 direction;

    public override void Trigger(SceneObject actor)
    {
        if (!actor.Get<ClientCha>().Lives(out var cha)) return;
        var isPlayer = GetInParents<ActorTrackGroup>().Lives(out var group) && group.initActor != null && group.initActor.isMainPlayer;
        // The last matching entry wins. FindLast returns 0 if none matches, which becomes -1
        // rather than falling back to skillID. If only 2001 in [1001, 2001] belongs to the
        // character, 2001 is used. Other actors, and a player with an empty skillArray, use
        // skillID.
        var skill = isPlayer && skillArray.Length > 0 ? Array.FindLast(skillArray, cha.IsMyMethodGroup) is > 0 and var own ? own : -1 : skillID;
        cha.UseSkill(skill, GlobalFunction.IgnoreXZRotation(useDirection ? Quaternion.FromEuler(direction) : cha.chaRotation), 0, -1);
    }
}

/// <summary>Turns the actor into a ragdoll. Ragdolls cannot be reused, so the actor is destroyed when the cutscene stops.</summary>
public class CharacterRagdollEvent : ActorEvent
{
    const float FastSpin = 90f;

    public float torque = 300f, forceEnergy = 20f;
    public bool useGravity = true;
    public Vector3 forcePoint;

    public override void Trigger(SceneObject actor)
    {
        // An actor collapses only once, because the flag is cleared below and is set again when
        // InitActorObject creates a new actor. The extra null comparison uses the engine's own
        // check, which the pattern does not.
        if (!GetInParents<ActorTrackGroup>().Lives(out var group) || group.initActor is not { IsActorAvailable: true } own || own == null) return;
        own.IsActorAvailable = false;
        // Runs before the bodies are collected, so that any it adds or activates also get the
        // push.
        if (actor.GetInTree<RagdollEnabler>(true).Lives(out var ragdoll)) ragdoll.ActivateRagdoll();
        ListPool.Instance.Get(out List<Body> bodies, 20);
        actor.GetAllInTree(inactive: true, bodies);
        // A model without bodies cannot fall, so it keeps its collider and its animation.
        if (bodies.Count > 0)
        {
            if (actor.Get<CapsuleCollider>().Lives(out var capsule)) capsule.Enabled = false;
            if (actor.Get<ClientCha>().Lives(out var cha) && cha.animationController.Lives(out var animations)) animations.StopAniamtion();
        }
        // Points from forcePoint to the actor, with a strength that does not depend on the
        // distance. From (0, 0, 0) to an actor at (3, 0, 4), the direction is (0.6, 0, 0.8), and a
        // forceEnergy of 20 gives (12, 0, 16). Each body receives this full push.
        var push = (actor.Transform.Position - forcePoint).Normalised * forceEnergy;
        foreach (var body in bodies)
        {
            (body.MaximumSpin, body.Gravity) = (FastSpin, useGravity);
            body.Force(push);
            // Spins around the actor's own upward axis, so a tilted actor spins around a tilted
            // axis.
            body.Torque(actor.Transform.Rotation * Vector3.Up * torque);
        }
        // The list goes back to the pool and must not be used after this.
        ListPool.Instance.Remove(bodies);
    }
}

public class CharacterShowEquipEvent : ActorEvent
{
    public bool showEquip;
    public EquipVisual equipType;

    public override void Trigger(SceneObject actor)
    {
        if (actor.Get<ClientCha>().Lives(out var cha) && cha.visualManager != null) cha.visualManager.EnableEquipVisual(equipType, showEquip);
    }
}

public class CharacterTransformEvent : ActorEvent
{
    public Vector3 targetPos, targetRotation;
    public bool fixedHeight = true;

    public override void Trigger(SceneObject actor)
    {
        if (!actor.Get<ClientCha>().Lives(out var cha)) return;
        cha.SetPositionWLP(targetPos.x, targetPos.z);
        // Replaces the whole position, including the height that the call above was not given.
        // With fixedHeight set, targetPos.y has no effect.
        if (!fixedHeight) cha.Transform.Position = targetPos;
        cha.SetChaRotation(targetRotation, false, false);
    }

    public void RecordTransform(Vector3 pos, Vector3 rot) => (targetPos, targetRotation) = (pos, rot);

    /// <summary>
    /// Stores where the group's actor is now as the target of a later Trigger. Without a living
    /// actor, the old target is kept.
    /// </summary>
    public void RecordCurrentTransform()
    {
        if (GetInParents<ActorTrackGroup>().Lives(out var group) && group.Actor.Lives(out var actor)) RecordTransform(actor.Position, actor.Euler);
    }
}

/// <summary>Attaches the actor to a moving object, such as a boat or a cart.</summary>
public class CharacterAboardEvent : ActorEvent
{
    public Transform? carrier;

    /// <summary>The position on the carrier. The actor faces the same way as the carrier.</summary>
    public Vector3 place;

    public override void Trigger(SceneObject actor)
    {
        if (carrier == null || !actor.Get<ClientCha>().Lives(out var cha)) return;
        actor.Transform.SetParent(carrier, true);
        // Converts from the carrier's space: with an unrotated, unscaled carrier at (10, 0, 0), a
        // place of (0, 1, 2) becomes (10, 1, 2).
        actor.Transform.Position = carrier.ToWorld(place);
        cha.SetChaRotation(carrier.Rotation, true, true);
    }

    /// <summary>Puts the actor back in its position on the carrier.</summary>
    public override void Resume(SceneObject actor)
    {
        // The parent is checked so that an actor that has since been detached or put on another
        // carrier is not pulled back.
        if (actor.Transform.Parent == carrier) Trigger(actor);
    }

    public override void Stop(SceneObject actor)
    {
        // Lets go only if the actor is still on this carrier. Without this, an actor returned to
        // the preload cache would remain the carrier's child.
        if (carrier != null && actor.Transform.Parent == carrier) actor.Transform.SetParent(null, true);
    }
}

/// <summary>Leaves an afterimage of the actor behind.</summary>
public class CharacterGhostEvent : ActorAction
{
    public override void Trigger(SceneObject actor)
    {
        if (actor.Get<ClientCha>().Lives(out var cha)) SkillTrigger.LeaveGhost(cha, actor, Duration);
    }

    /// <summary>
    /// Nothing to undo, because LeaveGhost was already given the duration at the start.
    /// </summary>
    public override void End(SceneObject actor) { }
}

/*
 * Drives one cutscene actor with a small state machine until the event ends. Initialize takes the
 * actor from its track group and enters idle; UpdateTime then looks for a target and updates the
 * current state, which calls ChangeState to move on. In autobattle the path is idle, pathfinding,
 * battle and back to pathfinding when the target gets too far away. In walkaround it alternates
 * between idle and randomwalk. The states keep no reference to an actor: they reach it, its target
 * and its settings through the event passed to each call.
 */
using Engine;
using GCGame.Table;

public enum CinemaAIType { autobattle = 0, walkaround = 1 }
public enum CinemaAIState { idle = 0, pathfinding = 1, battle = 2, randomwalk = 3 }

/// <summary>Lets an actor fight or walk around by itself for a while.</summary>
public class CharacterAIEvent : ActorAction
{
    const int Nobody = -1;

    InitActor? initActor;
    public int[] skillIDs = [];
    public int targetID = Nobody;
    /// <summary>
    /// Distances are in world units and times in seconds. battleRange also decides when a random
    /// walk has arrived, and maxDelayTime limits both the first idle wait and the pauses between
    /// skills.
    /// </summary>
    public float battleRange = 2f, walkRange = 5f, walkDelayTime = 2f, maxDelayTime = 1f;
    public CinemaAIType aiType;
    float curDelayTime, randDelayTime;
    CinemaActorAIState? currentState;

    public InitActor? Actor { get => initActor; set => initActor = value; }
    public Vector3 Destination { get; set; }
    internal ClientCha? Self => initActor != null ? initActor.ClientChar : null;
    internal ClientCha? Target => initActor != null && initActor.TargetActor.Lives(out var other) ? other.ClientChar : null;

    public override void Initialize(SceneObject actor)
    {
        if (GetInParents<ActorTrackGroup>().Lives(out var group)) initActor = group.initActor;
        // Must come after initActor is set, because entering idle stops the actor's current
        // actions.
        ChangeState(CinemaAIState.idle, Dice.Range(0f, maxDelayTime));
        // Skills already listed on the event win; the role table is read only when the list is
        // empty.
        if (skillIDs.Length == 0 && initActor != null && TableManager.GetRoleMethodGroupByID(initActor.npcID, 0) is { } row && row.getMethodGroupIDListCount() > 0)
            skillIDs = [.. Enumerable.Range(0, row.getMethodGroupIDListCount()).Select(row.GetMethodGroupIDListbyIndex)];
    }

    public override void Trigger(SceneObject actor) { }

    public override void UpdateTime(SceneObject actor, float time, float delta)
    {
        // The search repeats on each update while no id has been set, so a target that appears
        // later is still found.
        if (targetID == Nobody) SetTarget(Nobody);
        currentState?.UpdateState(this);
    }

    public override void End(SceneObject actor)
    {
        if (initActor != null) initActor.StopAllAction();
    }

    public override void Stop(SceneObject actor) => End(actor);

    public void SetTarget(int id)
    {
        targetID = id;
        // A target the actor already has is kept, which makes repeated calls cheap.
        if (initActor == null || initActor.TargetActor != null || !GetInParents<Cutscene>().Lives(out var cutscene)) return;
        initActor.TargetActor = cutscene.GetNearestTarget(initActor);
        if (Self.Lives(out var self) && Target.Lives(out var target)) self.SetTargetChaID(target.objID);
    }

    /// <summary>
    /// The old state leaves before the new one enters. A value without a state object leaves
    /// currentState null, and UpdateTime then does nothing.
    /// </summary>
    public void ChangeState(CinemaAIState state, float delay)
    {
        currentState?.OnExitState(this);
        currentState = CinemaAIStateFactory.CreateState(state);
        currentState?.OnEnterState(this, delay);
    }

    /// <summary>
    /// Counts frame time only when called. With a delay of 0.5 and frames of 0.2, three calls
    /// return true while the count reaches 0.6; the fourth returns false, clears the count and
    /// draws the next delay.
    /// </summary>
    bool IsDelayed()
    {
        if (curDelayTime <= randDelayTime)
        {
            curDelayTime += Clock.Delta;
            return true;
        }
        (curDelayTime, randDelayTime) = (0f, Dice.Range(0f, maxDelayTime));
        return false;
    }

    internal void TryUseSkill()
    {
        var skill = skillIDs.Length > 0 ? skillIDs[Dice.Range(0, skillIDs.Length - 1)] : 0;
        // IsDelayed stays last because it changes the timer: the pause runs down only while the
        // skill could be used.
        if (!Self.Lives(out var self) || !Target.Lives(out var target) || !self.CanUseSkill(skill, false) || IsDelayed()) return;
        var way = target.Transform.Position - self.Transform.Position;
        // Two characters on the same spot give no direction to look in, so the current rotation is
        // kept.
        self.UseSkill(skill, way != Vector3.Zero ? GlobalFunction.IgnoreXZRotation(Quaternion.Look(way)) : self.chaRotation, 0, -1);
    }
}

/// <summary>A state of the actors' AI. There is one object per state, so all actors in the same state share its timers.</summary>
public abstract class CinemaActorAIState
{
    public float stateTime, curstateTime;

    public virtual void OnEnterState(CharacterAIEvent ai, float time) => (stateTime, curstateTime) = (time, 0f);
    public virtual void UpdateState(CharacterAIEvent ai) => curstateTime += Clock.Delta;
    public virtual void OnExitState(CharacterAIEvent ai) { }
    /// <summary>
    /// A wait of 0 is over at the first update.
    /// </summary>
    public virtual bool CanChangeState(CharacterAIEvent ai) => stateTime <= curstateTime;

    /// <summary>
    /// Null means that the actor or the target is gone. A number guarantees that both were there,
    /// which pathfinding relies on when it uses them without another check.
    /// </summary>
    protected static float? Away(CharacterAIEvent ai) =>
        ai.Self.Lives(out var self) && ai.Target.Lives(out var target) ? Vector3.Distance(self.Transform.Position, target.Transform.Position) : null;
}

public class CinemaIdleState : CinemaActorAIState
{
    public override void OnEnterState(CharacterAIEvent ai, float time)
    {
        base.OnEnterState(ai, time);
        if (ai.Actor != null) ai.Actor.StopAllAction();
    }

    public override void UpdateState(CharacterAIEvent ai)
    {
        base.UpdateState(ai);
        if (!CanChangeState(ai)) return;
        if (ai.aiType == CinemaAIType.autobattle) ai.ChangeState(CinemaAIState.pathfinding, 0f);
        else ai.ChangeState(CinemaAIState.randomwalk, ai.walkDelayTime);
    }
}

public class CinemaPathFindingState : CinemaActorAIState
{
    /// <summary>
    /// Runs to the target's current position on each update, so a moving target is followed.
    /// Without a target it falls back to idle with no wait, which leads here again.
    /// </summary>
    public override void UpdateState(CharacterAIEvent ai)
    {
        base.UpdateState(ai);
        if (Away(ai) is not { } far) ai.ChangeState(CinemaAIState.idle, 0f);
        else if (far < ai.battleRange) ai.ChangeState(CinemaAIState.battle, 0f);
        else ai.Self!.RunTo(ai.Target!.Transform.Position);
    }
}

public class CinemaBattleState : CinemaActorAIState
{
    public override void UpdateState(CharacterAIEvent ai)
    {
        base.UpdateState(ai);
        // Exactly battleRange counts as too far, matching the strict comparison in pathfinding, so
        // the two states never both claim a distance.
        if (Away(ai) is not { } far || far >= ai.battleRange) ai.ChangeState(CinemaAIState.pathfinding, 0f);
        else ai.TryUseSkill();
    }
}

public class CinemaRandomWalkState : CinemaActorAIState
{
    public override void OnEnterState(CharacterAIEvent ai, float time)
    {
        base.OnEnterState(ai, time);
        // Picks a point in a square around the actor at its own height. With walkRange 5, x and z
        // each shift by at most 5 either way.
        if (ai.Self.Lives(out var self))
            ai.Destination = self.Transform.Position + new Vector3(Dice.Range(-ai.walkRange, ai.walkRange), 0f, Dice.Range(-ai.walkRange, ai.walkRange));
    }

    public override void UpdateState(CharacterAIEvent ai)
    {
        base.UpdateState(ai);
        // Arrival means closer than battleRange. With a range of 2, an offset of (1, 0, 1) is only
        // about 1.41 away, so the walk ends at once and idle follows.
        if (ai.Self.Lives(out var self) && ai.Destination != Vector3.Zero && Vector3.Distance(self.Transform.Position, ai.Destination) >= ai.battleRange) self.RunTo(ai.Destination);
        else ai.ChangeState(CinemaAIState.idle, ai.walkDelayTime);
    }
}

public static class CinemaAIStateFactory
{
    /// <summary>
    /// The order must match the numbers of CinemaAIState, because CreateState uses the enum value
    /// as an index.
    /// </summary>
    static readonly CinemaActorAIState[] states = [new CinemaIdleState(), new CinemaPathFindingState(), new CinemaBattleState(), new CinemaRandomWalkState()];

    static CinemaAIStateFactory() => GameStatics.EndWithGame(static () => Array.ForEach(states, static state => (state.stateTime, state.curstateTime) = (0f, 0f)));

    public static CinemaActorAIState? CreateState(CinemaAIState state) => states.ElementAtOrDefault((int)state);
}

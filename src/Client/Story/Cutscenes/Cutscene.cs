/*
 * Runs a cutscene whose actors are created on demand. PrepareActors first collects and creates the
 * actors of all actor track groups, then waits for them under a time limit. BeforeFirstFrame then
 * frees the camera and triggers the registered first shot, and AfterFirstFrame lifts the black
 * screen. Each ActorTrackGroup finds its actor through its InitActor, which it also resets on
 * resume and may destroy on stop.
 */
using System.Collections;
using Engine;

/// <summary>A cutscene's timeline and its actors.</summary>
public class Cutscene : CutscenePlayer
{
    /// <summary>
    /// MAXDISTANCE bounds the search for a nearest target; ActorSeconds is the time limit for
    /// loading all actors together.
    /// </summary>
    const float MAXDISTANCE = 9999f, ActorSeconds = 10f;

    /// <summary>Whether the first camera path starts at the camera's current position.</summary>
    public bool firstPointPosFromCurrentCamera;
    public CameraPathShot? firstShot;
    public readonly List<InitActor> initActorList = [];

    public void RegistFirstShot(CameraPathShot shot) => firstShot = shot;

    IEnumerable<ActorTrackGroup> ActorGroups => TrackGroups.OfType<ActorTrackGroup>();

    public void GetAllActors()
    {
        // The list is rebuilt from scratch, so repeated calls add no duplicates. Two groups that
        // share an InitActor yield one entry, which keeps it from being initialised twice.
        initActorList.Clear();
        foreach (var group in ActorGroups)
            if (group.initActor != null && !initActorList.Contains(group.initActor)) initActorList.Add(group.initActor);
    }

    public void GenerateAllActors()
    {
        GetAllActors();
        foreach (var actor in initActorList) actor.InitActorObject();
    }

    /// <summary>Waits until all actors have loaded. After a time limit, the cutscene starts without the missing ones.</summary>
    public IEnumerator CanCutscenePlay()
    {
        // One deadline is shared by all groups: if the first takes 7 of the 10 seconds, the others
        // have 3 left.
        var until = Clock.RealNow + ActorSeconds;
        foreach (var group in ActorGroups)
            while (group.initActor != null && !group.initActor.IsActorLoaded() && Clock.RealNow < until) yield return Wait.Frame;
        if (Clock.RealNow >= until) DebugLogger.LogError($"The cutscene {Name} starts without some of its actors, because they did not load in time.");
    }

    protected override IEnumerator PrepareActors()
    {
        // Creation has to come first, because the wait only checks whether actors have loaded and
        // starts no loading itself.
        GenerateAllActors();
        yield return CanCutscenePlay();
    }

    protected override void BeforeFirstFrame()
    {
        // Without a registered first shot the camera is left alone, and isPlayingCutscene is not
        // set here.
        if (firstShot == null) return;
        if (MainCameraControl.Instance().Lives(out var camera))
        {
            DramaAnimManager.isPlayingCutscene = true;
            camera.InvalidMainCameraParam();
        }
        firstShot.Trigger();
    }

    protected override void AfterFirstFrame()
    {
        if (DramaAnimManager.Instance.Lives(out var drama)) drama.DisableBlackScreen();
    }

    /// <summary>
    /// Searches initActorList, so it finds nothing before GetAllActors has run. Returns null for an
    /// unknown id.
    /// </summary>
    public InitActor? GetActor(int actorID) => initActorList.Find(actor => actor.actorID == actorID);

    public InitActor? GetNearestTarget(InitActor self)
    {
        // Without a living character of its own there is no position to measure from.
        if (!self.ClientChar.Lives(out var own)) return null;
        InitActor? nearest = null;
        var best = MAXDISTANCE;
        foreach (var actor in initActorList)
        {
            // Skips itself, actors without a living character, and anything not strictly nearer.
            // With distances 5, 3 and 3 the second actor wins, since an equal distance does not
            // replace it; at 9999 or more nobody is chosen.
            if (actor == self || !actor.ClientChar.Lives(out var other) || Vector3.Distance(own.Transform.Position, other.Transform.Position) is var far && far >= best) continue;
            (nearest, best) = (actor, far);
        }
        return nearest;
    }
}

/// <summary>The tracks of an actor that is created when the cutscene starts.</summary>
public class ActorTrackGroup : Engine.ActorTrackGroup
{
    public InitActor? initActor;
    public CharacterPlayAnimEvent? currentAnim;
    public int ActorID;

    public override Transform? Actor
    {
        get
        {
            // Looked up on reading, because the actor object does not exist until InitActorObject
            // has made it. Once found, it is kept.
            if (actor == null && initActor != null && initActor.actor != null) actor = initActor.actor.Transform;
            return actor;
        }
        set => actor = value;
    }

    public override void OnWake()
    {
        // An InitActor that is already assigned takes precedence over the one on this object.
        if (initActor == null) initActor = Get<InitActor>();
    }

    public override void Initialize()
    {
        currentAnim = null;
        // Forces the idle state before the base class sets up the tracks, so they start from a
        // known pose.
        if (initActor != null && initActor.ClientChar.Lives(out var cha)) cha.stateManager?.ChangeState(GlobalDefine.RoleState.STATE_IDLE, 0f, true);
        base.Initialize();
    }

    /// <summary>Moves the actor back to its starting position. This is also called when the cutscene starts.</summary>
    public override void Resume()
    {
        // The actor is put back before the base class resumes the tracks.
        if (initActor != null) initActor.BackToPlace();
        base.Resume();
    }

    public override void Stop()
    {
        base.Stop();
        currentAnim = null;
        // Comes after base.Stop, so the tracks are stopped before their actor is destroyed. An
        // actor that is still available is kept.
        if (initActor != null && !initActor.IsActorAvailable) initActor.ForceDestroyActorObject();
    }
}

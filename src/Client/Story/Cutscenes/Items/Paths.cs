/*
 * Two timeline events move an actor or the camera along a path, using a path and an animator on
 * the event's own object. OnWake must run first, since it fetches or adds these components and the
 * other methods use them unchecked. Initialize chooses what is moved, Trigger starts the animator,
 * and End, Stop and Pause are passed straight on to it. Resume and SetTime go through PathRun,
 * which turns cutscene time into time on the path.
 */
using Engine;

/// <summary>Moves the actor of its track group along a path.</summary>
public class ActorPathCurve : GlobalAction
{
    CameraPath cameraPath = null!;
    CameraPathAnimator cameraPathAnimator = null!;
    bool initialized;

    /// <summary>
    /// CutTime and ShotLength are other names for FireTime and Duration and store nothing
    /// themselves.
    /// </summary>
    public float CutTime { get => FireTime; set => FireTime = value; }
    public float ShotLength { get => Duration; set => Duration = value; }

    public override void OnWake()
    {
        (cameraPath, cameraPathAnimator) = PathRun.Of(Object);
        cameraPathAnimator.IsCamera = false;
    }

    public override void Initialize() => CheckAnimator();

    /// <summary>
    /// Runs at Initialize and again at Trigger, so an actor that was missing at first can still be
    /// picked up. The actor is assigned anew each time, but the path is set up once.
    /// </summary>
    void CheckAnimator()
    {
        if (!GetInParents<ActorTrackGroup>().Lives(out var group) || !group.Actor.Lives(out var actor)) return;
        cameraPathAnimator.AnimatedObject = actor;
        // Placing the path again would shift it to wherever the actor stands by then.
        if (initialized) return;
        initialized = true;
        cameraPath.Transform.Position = actor.Position;
        (cameraPathAnimator.fixedHeight, cameraPathAnimator.followpath, cameraPath.Interpolation) = (true, true, PathInterpolation.Linear);
    }

    public override void Trigger()
    {
        CheckAnimator();
        cameraPathAnimator.Play();
    }

    public override void End() => cameraPathAnimator.Stop();
    public override void Stop() => cameraPathAnimator.Stop();
    public override void Pause() => cameraPathAnimator.Pause();
    public override void Resume() => PathRun.Resume(this, cameraPathAnimator);
    public override void SetTime(float time, float delta) => PathRun.Seek(this, cameraPathAnimator, time);
}

/// <summary>Moves the camera along a path.</summary>
public class CameraPathShot : GlobalAction
{
    /// <summary>
    /// In seconds. A shot that starts earlier than this counts as the cutscene's first: 0 does,
    /// 0.01 does not.
    /// </summary>
    const float AtOnce = 0.01f;

    CameraPath cameraPath = null!;
    CameraPathAnimator cameraPathAnimator = null!;

    public float CutTime { get => FireTime; set => FireTime = value; }
    public float ShotLength { get => Duration; set => Duration = value; }

    public override void OnWake()
    {
        (cameraPath, cameraPathAnimator) = PathRun.Of(Object);
        cameraPathAnimator.IsCamera = true;
    }

    public override void Initialize()
    {
        // An object that was assigned beforehand is kept.
        if (CutsceneInit.MainCamera.Lives(out var camera) && cameraPathAnimator.AnimatedObject == null) cameraPathAnimator.AnimatedObject = camera.Transform;
        if (FireTime >= AtOnce || !GetInParents<Cutscene>().Lives(out var cutscene)) return;
        cutscene.RegistFirstShot(this);
        // Starts the path at the camera's present place, so the first shot begins without a jump.
        if (cutscene.firstPointPosFromCurrentCamera && camera != null) cameraPath.SetFirstPoint(camera.Transform.Position, camera.Transform.LocalRotation);
    }

    public override void Trigger() => cameraPathAnimator.Play();
    public override void End() => cameraPathAnimator.Stop();
    public override void Stop() => cameraPathAnimator.Stop();
    public override void Pause() => cameraPathAnimator.Pause();
    public override void Resume() => PathRun.Resume(this, cameraPathAnimator);
    public override void SetTime(float time, float delta) => PathRun.Seek(this, cameraPathAnimator, time);
}

/// <summary>Marks a point of a path on the timeline.</summary>
public class CameraPathPointItem : GlobalEvent
{
    public CameraPathPoint? controlPoint;
    public CameraPathShot? cameraPathShot;

    public CameraPathPoint? ControlPoint { get => controlPoint; set => controlPoint = value; }
    public CameraPathShot? CameraPathShot { get => cameraPathShot; set => cameraPathShot = value; }
    /// <summary>
    /// The point has no effect when the timeline reaches it; it only holds its links to the path
    /// and the shot.
    /// </summary>
    public override void Trigger() { }
}

/// <summary>Keeps a path animation in sync with the timeline.</summary>
static class PathRun
{
    /// <summary>
    /// Reuses components that are already on the object, which preserves a path set up there, and
    /// adds only what is missing.
    /// </summary>
    public static (CameraPath, CameraPathAnimator) Of(SceneObject item) => (item.Get<CameraPath>().Lives(out var path) ? path : item.Add<CameraPath>(),
        item.Get<CameraPathAnimator>().Lives(out var animator) ? animator : item.Add<CameraPathAnimator>());

    public static void Resume(GlobalAction item, CameraPathAnimator animator)
    {
        // The limit is the animator's TotalTime, not the item's Duration. Nothing restarts unless
        // the cutscene is playing.
        if (item.GetInParents<Cutscene>().Lives(out var cutscene) && cutscene.RunningTime is var now && now >= item.FireTime && now <= item.FireTime + animator.TotalTime
            && cutscene.State == CutscenePlayer.CutsceneState.Playing) animator.Play();
    }

    public static void Seek(GlobalAction item, CameraPathAnimator animator, float time)
    {
        // With FireTime 4 and a TotalTime of 3, time 5.5 seeks to 1.5 seconds. Time 7 is already
        // past the end, and the animator stays where it was.
        if (time >= item.FireTime && time < item.FireTime + animator.TotalTime) animator.Seek(time - item.FireTime);
    }
}

/*
 * Two timeline events play an animation on an object that is inactive while not in use.
 * SpecialActorAnim brings the object to the camera or to a fixed place, while MaxExportAnim works
 * the other way round and hangs the camera on a point inside the animated object. Initialize finds
 * the animation player and hides the object, Trigger shows it and starts the clip, and End and
 * Stop both undo this. MaxExportAnim also records the camera's parent and field of view so that it
 * can return them.
 */
using Engine;

/// <summary>Plays an animation on a separate object, which can be attached to the camera.</summary>
public class SpecialActorAnim : GlobalAction
{
    public SceneObject? actorObject;
    public Vector3 Positon, Rotation;
    public string animName = "";
    public float animSpeed = 1f;
    public bool attachToCamera = true;
    ClipPlayer? anim;

    public override void OnWake() => Prepare();
    public override void Initialize() => Prepare();

    void Prepare()
    {
        if (actorObject == null) return;
        // Looked up once, since both OnWake and Initialize come here.
        if (anim == null) anim = actorObject.GetInTree<ClipPlayer>(true);
        PutAway();
    }

    void PutAway()
    {
        if (actorObject == null) return;
        actorObject.Active = false;
        // Taking the object back under this event also detaches it from the camera.
        actorObject.Transform.SetParent(Transform, false);
    }

    public override void Trigger()
    {
        if (actorObject == null || anim == null) return;
        // If no camera is found, the object is placed in the world even when attachToCamera is
        // set.
        if (attachToCamera && MainCameraControl.Instance().Lives(out var camera))
        {
            actorObject.Transform.SetParent(camera.Transform, false);
            // On the camera only Rotation applies; the object sits at the camera's own position
            // and keeps its scale.
            actorObject.Transform.SetLocal(Vector3.Zero, Quaternion.FromEuler(Rotation), actorObject.Transform.LocalScale);
        }
        else
        {
            actorObject.Transform.SetParent(null, false);
            (actorObject.Transform.Position, actorObject.Transform.Rotation) = (Positon, Quaternion.FromEuler(Rotation));
        }
        actorObject.Active = true;
        anim.Play(animName);
        // A name without a clip gives null, and the speed is then left alone.
        if (anim[animName] is { } clip) clip.Speed = animSpeed;
    }

    public override void End() => PutAway();
    public override void Stop() => PutAway();
}

/// <summary>Plays an animation that moves the camera.</summary>
public class MaxExportAnim : GlobalAction
{
    public SceneObject? actorObject;
    public string cameraAttachPoint = "CameraTrackObj";
    public Vector3 cameraRotation = new(0f, -90f, 0f);
    public float cameraFOV = 45f;
    SceneObject? cameraObject;
    ClipPlayer? objectAnim;
    string animName = "";
    Camera? camComponent;
    Transform? cameraParent;
    float cameraOldFOV = 45f;
    /// <summary>
    /// Whether cameraParent holds the camera's real parent. It keeps a second Attach from recording
    /// the attach point instead.
    /// </summary>
    bool isAttached;

    public override void OnWake()
    {
        if (actorObject != null) actorObject.Active = false;
    }

    public override void Initialize()
    {
        if (actorObject == null) return;
        camComponent = CutsceneInit.MainCamera;
        // The clip name is what follows the last slash: "shots/cam01" gives "cam01". Without a
        // slash LastIndexOf returns -1, so the cut starts at 0 and keeps the whole name.
        if (objectAnim == null && actorObject.Get<ClipPlayer>().Lives(out var player))
        {
            (objectAnim, animName, player.Always) = (player, player.Default != null ? player.Default.Name[(player.Default.Name.LastIndexOf('/') + 1)..] : "", true);
        }
        cameraObject = PlayerShadowProjector.findTargetObject(actorObject, cameraAttachPoint);
        // Read before Attach changes it, so that Release can restore it.
        if (camComponent != null) cameraOldFOV = camComponent.FieldOfView;
        actorObject.Active = false;
    }

    public override void Trigger()
    {
        if (actorObject == null) return;
        actorObject.Active = true;
        if (objectAnim != null) objectAnim.Play(animName);
        actorObject.SetLayer(Layers.Number("DramaActor"), true);
        Attach();
    }

    /// <summary>
    /// Called by both Trigger and SetTime, so it must be repeatable. Without a camera or an attach
    /// point the animation plays but the camera stays where it is.
    /// </summary>
    void Attach()
    {
        if (camComponent == null || cameraObject == null) return;
        if (!isAttached) (cameraParent, isAttached) = (camComponent.Transform.Parent, true);
        camComponent.Transform.SetParent(cameraObject.Transform, false);
        camComponent.Transform.SetLocal(Vector3.Zero, Quaternion.FromEuler(cameraRotation), Vector3.One);
        camComponent.FieldOfView = cameraFOV;
    }

    void Release()
    {
        // An event stopped before it ever took the camera must not touch it.
        if (isAttached && camComponent != null)
        {
            camComponent.Transform.SetParent(cameraParent, true);
            camComponent.FieldOfView = cameraOldFOV;
        }
        isAttached = false;
        if (actorObject != null) actorObject.Active = false;
    }

    public override void End() => Release();
    public override void Stop() => Release();

    public override void Pause()
    {
        if (objectAnim != null) objectAnim.Stop();
    }

    public override void Resume()
    {
        // Restarts only while the cutscene is playing and inside this event's time. With FireTime
        // 3 and a running time of 4.5, the clip continues at 1.5 seconds.
        if (GetInParents<Cutscene>().Lives(out var cutscene) && cutscene is { State: CutscenePlayer.CutsceneState.Playing, RunningTime: var now } && now >= FireTime && now < FireTime + Duration)
            PlayFrom(now - FireTime);
    }

    public override void SetTime(float time, float delta)
    {
        if (actorObject == null || time <= FireTime || time >= FireTime + Duration) return;
        // A jump can land in the middle of the event, so the object is shown here without relying
        // on Trigger.
        actorObject.Active = true;
        PlayFrom(time - FireTime);
        Attach();
    }

    void PlayFrom(float seconds)
    {
        if (objectAnim == null) return;
        objectAnim.Play(animName);
        // Set after Play, so the clip starts at the wanted time whatever Pause did to it.
        if (objectAnim[animName] is { } clip) clip.Time = seconds;
    }
}

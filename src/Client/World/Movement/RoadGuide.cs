/*
 * Places an arrow beside startTransform and turns it towards targetPosition. The model loads
 * asynchronously and the setters may run before or after that, so each of them ends in Check,
 * which sets bIsValid once a direction, a start and the arrow exist. From then on, OnFrame shows,
 * hides and moves the arrow.
 */
using Engine;

/// <summary>An arrow next to the player that points to a destination. Controlled by scripts.</summary>
public class RoadGuide : Component
{
    const string Arrow = "yingdao_jiantou";
    const float Height = 2f;

    public static RoadGuide? Instance;

    public Transform? startTransform;
    public Vector3 targetPosition;
    public bool bIsValid;
    public SceneObject? arrowObject;
    public Transform? arrowTransform;
    public Vector3 dir = Vector3.Forward;
    public float r = 1f;

    /// <summary>The squared distance to the destination below which the arrow is hidden.</summary>
    public float minLength = 100f;

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        // A newer guide may already have replaced this one, and its reference must survive.
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public override void OnStart() => BundleManager.LoadEffectInQueue(Arrow, false, (_, template, _, _, _) =>
    {
        if (this == null || template == null) return;
        arrowObject = SceneObject.Copy(template, Transform);
        if (arrowObject == null) return;
        arrowTransform = arrowObject.Transform;
        arrowTransform.LocalRotation = Quaternion.Identity;
        arrowTransform.LocalScale = Vector3.One;
        Check();
    });

    void Check()
    {
        var isReady = dir != Vector3.Zero && startTransform != null && arrowObject != null;
        // Uses bIsValid from before this call. When everything first becomes ready, the arrow is
        // therefore hidden until OnFrame has checked the distance.
        if (isReady) arrowObject!.Active = bIsValid;
        bIsValid = isReady;
    }

    public void SetStartTransform(Transform transform)
    {
        startTransform = transform;
        Check();
    }

    public void SetTargetPosition(Vector3 point)
    {
        targetPosition = point;
        if (startTransform != null) dir = point - startTransform.Position;
        Check();
    }

    public void SetDir(Vector3 way)
    {
        // Affects the arrow's position for one shown frame only, as OnFrame then recalculates dir
        // from targetPosition.
        dir = way;
        Check();
    }

    public void SetInvalid()
    {
        // Lasts until the next setter call, because Check makes the guide valid again if nothing
        // is missing.
        bIsValid = false;
        arrowObject.SetShown(false);
    }

    public override void OnFrame()
    {
        if (!bIsValid || startTransform == null || arrowObject == null) return;
        var start = startTransform.Position;
        arrowObject.Active = (targetPosition - start).LengthSquared >= minLength;
        if (!arrowObject.Active) return;
        var way = dir.Normalised;
        // With r = 1, the arrow is 2 units away when it points along the z axis and 1 unit away
        // when it points sideways.
        arrowTransform!.Position = start + way * (r * (1f + MathF.Abs(Vector3.Dot(way, Vector3.Forward)))) + new Vector3(0f, Height, 0f);
        dir = targetPosition - start;
        if (dir != Vector3.Zero) arrowTransform.Rotation = GlobalFunction.IgnoreXZRotation(Quaternion.Look(dir));
    }
}
